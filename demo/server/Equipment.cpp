// Equipment: wearing, enhancing, selling and recasting it. Skills: carrying and training them.
#include <algorithm>

#include "config/attr.h"
#include "config/item.h"
#include "demo/server/Goods.h"
#include "protocols/Heroes.h"

namespace server {
namespace {

using item::BagTypes;

constexpr int LuckyPercent = 10;
constexpr int MostLevelsByLuck = 5;
constexpr int OneClickLevel = 14;
constexpr int RecastExperience = 20;
constexpr int HighestRecast = 10;
constexpr int SilverForNewPiece = 500;  // multiplied by the piece's cost factor
constexpr size_t SkillsOfHero = 2;      // besides the hero's own skill
constexpr size_t MostMaterials = 6;
constexpr int HighestSkillLevel = 99;

// --- Wearing. When another hero wears the thing, the two heroes swap.

Troop& placeOf(Player& player, size_t place) {
    require(place >= 1 && place <= player.role.troops.size());
    return *std::next(player.role.troops.begin(), static_cast<int>(place) - 1);
}

void wear(Player& player, const hero::CSwitchEquip& request) {
    // The order must match the position column of the equipment table, which counts from 1: 1 is
    // the weapon, 2 the armour, 3 the horse. A position of 0 wraps around to a huge index and is
    // refused.
    constexpr int16_t Troop::*Slots[] = {&Troop::weaponKey, &Troop::armourKey, &Troop::horseKey};
    Troop& wearer = placeOf(player, request.place);
    const Item& piece = ownItem(player, BagTypes::Equipment, request.itemKey);
    const size_t index = recordOf(item::GetcequipconfigTableInstance(), piece.itemId).position - 1;
    require(index < std::size(Slots));
    const auto slot = Slots[index];
    // This has to run before the wearer's slot changes, because the other hero receives the old
    // piece. If A wears 7 and B wears 9, and A puts on 9, B gets 7. If the wearer already has the
    // piece, nothing changes.
    for (Troop& other : player.role.troops)
        if (other.*slot == piece.itemKey) other.*slot = wearer.*slot;
    wearer.*slot = static_cast<int16_t>(piece.itemKey);
    refreshTroops(player);
}

// A slot number beyond the skills that the hero carries stands for the next free slot.
void carry(Player& player, const hero::CSwitchSkill& request) {
    std::list<int32_t>& skills = placeOf(player, request.place).skillKeys;
    const int key = ownItem(player, BagTypes::Skills, request.itemKey).itemKey;
    // A slot of 0 would wrap around and end up as the next free slot, which is why the next line
    // tests request.slot as well.
    const size_t index = std::min<size_t>(request.slot - 1, skills.size());
    require(request.slot >= 1 && index < SkillsOfHero);
    // The 0 stands for an empty slot until the end of the method. Say A carries 5, B carries 8,
    // and A puts 8 in slot 2: A becomes 5, 0, then B's 8 is replaced by 0, A becomes 5, 8, and the
    // last loop removes B's 0.
    if (index == skills.size()) skills.push_back(0);
    int32_t& slot = *std::next(skills.begin(), static_cast<int>(index));
    const int32_t replaced = slot;
    // The hero itself is included, so choosing a skill that it carries in its other slot swaps the
    // two: 5, 8 with 8 put in slot 1 becomes 5, 5 here and 8, 5 after the assignment.
    for (Troop& other : player.role.troops)
        std::replace(other.skillKeys.begin(), other.skillKeys.end(), key, replaced);
    slot = key;
    for (Troop& other : player.role.troops) other.skillKeys.remove(0);
    refreshTroops(player);
}

// --- Enhancing and selling

float costFactorOf(const Item& piece) {
    return static_cast<float>(
        recordOf(item::GetcequipconfigTableInstance(), piece.itemId).costtimes);
}

// The level is the one before the step, so this is the cost of going from it to the next.
int64_t enhancingCost(const Item& piece, int level) {
    const int base = recordOf(attr::GetclevelconfigTableInstance(), level).strengthencost;
    return static_cast<int64_t>(costFactorOf(piece) * static_cast<float>(base));
}

void enhance(Player& player, const item::CRefineEquip& request) {
    requireFeature(player, Feature::Enhancing);
    if (request.oneClick) requireLevel(player, OneClickLevel);
    Item& piece = ownItem(player, BagTypes::Equipment, request.itemKey);
    item::EquipItemData data = equipDataOf(piece);
    // A piece can't be enhanced beyond the level of the player's role.
    const int highest = player.role.level;
    require(data.level < highest, refusal::LevelTooLow, {std::to_wstring(data.level + 1)});

    item::SRefreshRefineEquip reply;
    reply.result = 1;
    int64_t cost = enhancingCost(piece, data.level);
    requireAmount(player, Currency::Silver, cost);
    // A lucky single step gains 2 to 5 levels for the price of one. The gain is cut at the highest
    // level: from 18 with a limit of 20, a roll of 4 gives 2. The check above leaves room for at
    // least one level.
    if (!request.oneClick && player.world.dice.chance(LuckyPercent))
        reply.result = static_cast<int8_t>(
            std::min(player.world.dice.between(2, MostLevelsByLuck), highest - data.level));
    data.level = static_cast<int16_t>(data.level + reply.result);
    // One click goes on from the first step while the silver covers the running total. With 1000
    // silver and steps of 300, 400 and 500, the total reaches 700 and then stops, because 1200 is
    // too much. The silver is taken once, after the loop, so the balance stays the same while it
    // runs.
    for (; request.oneClick && data.level < highest; ++data.level) {
        const int64_t more = cost + enhancingCost(piece, data.level);
        if (more > balance(player, Currency::Silver)) break;
        cost = more;
    }
    take(player, Currency::Silver, cost);
    piece.tips = tipsOf(data);
    refreshItem(player, piece);
    player.send(reply);
}

// The selling price. It includes half of the cost of enhancing.
int64_t priceOf(const Item& piece) {
    int64_t spent = 0;
    const int reached = equipDataOf(piece).level;
    // Stops before the reached level, since that level's cost belongs to a step not yet made. A
    // level 3 piece counts the steps from 1 and from 2, and a level 1 piece counts none.
    for (int level = 1; level < reached; ++level) spent += enhancingCost(piece, level);
    return static_cast<int64_t>(costFactorOf(piece) * SilverForNewPiece) + spent / 2;
}

// Guards selling and skill materials alike, so that a thing in use can't vanish from under the
// hero who has it.
const Item& spareItem(Player& player, int bag, int key) {
    const Item& spare = ownItem(player, bag, key);
    require(!isWorn(player, key), refusal::InUse, {nameOf(spare.itemId)});
    return spare;
}

void sell(Player& player, const item::CSellItem& request) {
    require(request.bag == BagTypes::Equipment && !request.items.empty());
    int64_t silver = 0;
    // The first loop checks and prices the whole request before the second takes anything, so a
    // refusal here leaves the bag and the silver untouched.
    for (const auto& [key, count] : request.items) {
        const Item& piece = spareItem(player, BagTypes::Equipment, key);
        require(count >= 1 && count <= piece.itemNum);
        silver += priceOf(piece) * count;
    }
    for (const auto& [key, count] : request.items)
        takeItem(player, BagTypes::Equipment, key, count);
    give(player, Currency::Silver, silver);
}

// --- Recasting

const Item& recastable(Player& player, int key) {
    requireFeature(player, Feature::Recasting);
    const Item& piece = ownItem(player, BagTypes::Equipment, key);
    require(equipDataOf(piece).refine < HighestRecast);
    return piece;
}

// Looks the piece up by its key again, because the material has left the bag since the first
// check.
void addRecastExperience(Player& player, int key) {
    item::SRefreshRenewEquip reply;
    reply.critical = player.world.dice.chance(LuckyPercent);
    Item& piece = ownItem(player, BagTypes::Equipment, key);
    item::EquipItemData data = equipDataOf(piece);
    int experience = data.third + RecastExperience * (reply.critical ? 2 : 1);
    // One gain can pass several ranks, and the rest is kept. With 15 stored, a normal recast makes
    // 35: if the next rank needs 30, the piece rises and keeps 5. A critical one would start from
    // 55.
    for (; data.refine < HighestRecast; ++data.refine) {
        const int need = recordOf(attr::GetclevelconfigTableInstance(), data.refine + 1).equipexp;
        if (experience < need) break;
        experience -= need;
    }
    data.third = static_cast<int16_t>(experience);
    piece.tips = tipsOf(data);
    refreshItem(player, piece);
    player.send(reply);
}

void recastWithPiece(Player& player, const item::CRenewEquip& request) {
    const int kind = recastable(player, request.itemKey).itemId;
    // Without this the piece could be taken as its own material, and there would be nothing left
    // to improve.
    require(request.materialKey != request.itemKey);
    require(ownItem(player, BagTypes::Equipment, request.materialKey).itemId == kind);
    takeItem(player, BagTypes::Equipment, request.materialKey);
    addRecastExperience(player, request.itemKey);
}

void recastWithIron(Player& player, const item::CRenewEquipByXuanTie& request) {
    recastable(player, request.itemKey);
    takeItems(player, KnownItems::RecastIron, 1);
    addRecastExperience(player, request.itemKey);
}

// --- Training skills

// Takes these skills from the bag, and returns the sum of their experience.
int64_t takeMaterials(Player& player, const std::list<int32_t>& keys) {
    requireFeature(player, Feature::SkillTraining);
    require(!keys.empty() && keys.size() <= MostMaterials);
    // A key listed twice would have its experience counted twice, so the set must be as large as
    // the list.
    require(std::set<int32_t>(keys.begin(), keys.end()).size() == keys.size());
    int64_t experience = 0;
    for (const int key : keys) {
        const Item& material = spareItem(player, BagTypes::Skills, key);
        const item::SkillItemData data = skillDataOf(material.tips);
        experience += data.third;
        // A material gives back what its levels took as well as its stored rest. At level 3 with
        // 40 stored, it yields the needs of levels 1 and 2 plus 40.
        for (int level = 1; level < data.level; ++level)
            experience += skillExperienceFor(player.role.camp, material.itemId, level);
    }
    // Taken only after each material has passed its checks, so a refusal above costs the player
    // nothing.
    for (const int key : keys) takeItem(player, BagTypes::Skills, key);
    return experience;
}

// Works on the packed tips, so it serves a skill in the bag and a hero's own skill alike. The
// caller has to send the refreshed item or hero.
void train(const Player& player, int skillId, ZERU::Octets& tips, int64_t experience) {
    item::SkillItemData data = skillDataOf(tips);
    experience += data.third;
    // With 10 stored, 100 gained and needs of 50 and 80, a level 1 skill starts from 110, reaches
    // level 2 and keeps 60.
    for (; data.level < HighestSkillLevel; ++data.level) {
        const int need = skillExperienceFor(player.role.camp, skillId, data.level);
        if (experience < need) break;
        experience -= need;
    }
    // At the highest level the rest is dropped. Below it, the rest is smaller than the next need,
    // which is an int, so the cast loses nothing.
    data.third = data.level < HighestSkillLevel ? static_cast<int32_t>(experience) : 0;
    tips = tipsOf(data);
}

void trainSkill(Player& player, const item::CLevelUpSkillItem& request) {
    const auto& materials = request.materialKeys;
    // Called for its check alone: a missing skill must be refused before the materials are gone.
    // The skill is looked up again once they have left the bag.
    ownItem(player, BagTypes::Skills, request.itemKey);
    require(std::count(materials.begin(), materials.end(), request.itemKey) == 0);
    const int64_t experience = takeMaterials(player, materials);
    Item& skill = ownItem(player, BagTypes::Skills, request.itemKey);
    train(player, skill.itemId, skill.tips, experience);
    refreshItem(player, skill);
    player.send(item::SLevelUpSkillItem());
}

void trainOwnSkill(Player& player, const item::CLevelUpBindSkill& request) {
    Hero& hero = ownHero(player, request.heroKey);
    const int skillId = recordOf(item::GetcheroconfigTableInstance(), hero.heroId).bindskill;
    // The materials are taken before train begins, so if they are refused, the hero's skill is
    // unchanged.
    train(player, skillId, hero.skillTips, takeMaterials(player, request.materialKeys));
    refreshHero(player, hero);
    player.send(item::SLevelUpSkillItem());
}

}  // namespace

void addEquipmentRules(Rules& rules) {
    rules.on(wear);
    rules.on(carry);
    rules.on(enhance);
    rules.on(sell);
    rules.on(recastWithPiece);
    rules.on(recastWithIron);
    rules.on(trainSkill);
    rules.on(trainOwnSkill);
}

}  // namespace server
