// Creates fighters from the troops of players, and from the table of battle NPCs, which are called
// figures here.
#include <algorithm>

#include "config/battle.h"
#include "config/item.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"

namespace server {
namespace {

constexpr Stats PlainFigure{380, 62, 40, 50, 25};
// At this many levels above level 1, all stats of a figure except its speed have doubled.
constexpr double LevelsToDouble = 9;
constexpr double BossArmy = 4;
constexpr double BossAttack = 1.4;
constexpr int Middle = 2;

// Weakens the troop of a rival. Rivals have full equipment at every level, which players of a low
// level do not have yet. So the troop has half of its strength up to level 15, then more with each
// level, and all of it from level 35 on.
void weaken(Side& troop, int level) {
    constexpr double HalfUpTo = 15, WholeFrom = 35;
    const double loss = std::clamp((WholeFrom - level) / (WholeFrom - HalfUpTo), 0.0, 1.0) / 2;
    for (const auto stat : {&Stats::army, &Stats::attack, &Stats::defence, &Stats::wisdom})
        troop.strengthen(stat, -loss);
}

template <class Slots> int freeSlot(const Slots& slots, int wanted) {
    if (wanted >= 1 && wanted <= SlotCount && !slots.count(wanted)) return wanted;
    for (int slot = 1; slot <= SlotCount; ++slot)
        if (!slots.count(slot)) return slot;
    return 0;
}

bool isBoss(int npcId) {
    return battle::GetcbattlenpcconfigTableInstance().getRecorder(npcId).battletype == 1;
}

// Returns the skill of a hero, since the record of a figure names none. The figure's id decides
// which hero this is.
Skill skillOfFigure(int npcId) {
    const auto& heroes = item::GetcheroconfigTableInstance();
    const std::vector<int> ids = idsOf(heroes);
    return {ids.empty() ? 0 : heroes.getRecorder(ids[npcId % ids.size()]).bindskill};
}

// The figures of one kind share all but the last digit of their ids.
std::vector<int> followersOf(int leaderId) {
    std::vector<int> followers;
    for (const int id : idsOf(battle::GetcbattlenpcconfigTableInstance()))
        if (id / 10 == leaderId / 10 && !isBoss(id)) followers.push_back(id);
    return followers;
}

}  // namespace

void Side::add(Fighter fighter, int slot) {
    if (const int free = freeSlot(slots, slot))
        slots.emplace(free, std::move(fighter));
    else
        reserves.push_back(std::move(fighter));
}

// --- Players

std::map<int32_t, int32_t> formationOf(Player& player) {
    std::map<int32_t, int> wanted;
    for (const auto& [slot, key] : player.state<Formation>().slots) wanted.emplace(key, slot);

    std::map<int32_t, int32_t> slots;
    for (const bool hasPlace : {true, false}) {
        for (const Troop& place : player.role.troops) {
            if ((wanted[place.heroKey] != 0) != hasPlace) continue;
            if (const int slot = freeSlot(slots, wanted[place.heroKey]))
                slots[slot] = place.heroKey;
        }
    }
    return slots;
}

void Side::strengthen(double Stats::*stat, double share) {
    for (auto& [slot, fighter] : slots) fighter.stats.*stat *= 1 + share;
    for (Fighter& fighter : reserves) fighter.stats.*stat *= 1 + share;
}

Fighter fighterOf(Player& player, const Troop& place) {
    const Hero& hero = ownHero(player, place.heroKey);
    const int ownSkill = item::GetcheroconfigTableInstance().getRecorder(hero.heroId).bindskill;
    Fighter fighter{hero.heroId,
                    colorOf(hero),
                    hero.evolution,
                    statsOf(player, place),
                    {{ownSkill, skillDataOf(hero.skillTips).level}}};
    for (const int key : place.skillKeys)
        if (const Item* book = findItem(player, item::BagTypes::Skills, key))
            fighter.skills.push_back({book->itemId, skillDataOf(book->tips).level});
    return fighter;
}

Side sideOf(Player& player) {
    std::map<int32_t, int> slotOf;
    for (const auto& [slot, key] : formationOf(player)) slotOf[key] = slot;
    Side side;
    for (const Troop& place : player.role.troops) {
        if (const int slot = slotOf[place.heroKey])
            side.add(fighterOf(player, place), slot);
        else
            side.reserves.push_back(fighterOf(player, place));
    }
    if (player.kind == Player::Rival) weaken(side, player.role.level);
    return side;
}

Fighter captainOf(Player& player) {
    const std::list<Troop>& troops = player.role.troops;
    require(!troops.empty());
    const auto captain = std::find_if(troops.begin(), troops.end(),
                                      [](const Troop& place) { return place.isCaptain == 1; });
    return fighterOf(player, captain != troops.end() ? *captain : troops.front());
}

// --- Figures

Fighter npcFighter(int npcId, int level) {
    const auto& record = recordOf(battle::GetcbattlenpcconfigTableInstance(), npcId);
    Fighter fighter{npcId, record.color, 0, {}, {}};
    fighter.stats.add(PlainFigure, (1 + (level - 1) / LevelsToDouble) * (0.9 + 0.1 * record.color));
    fighter.stats.speed = PlainFigure.speed + npcId % 10;
    if (record.color > 1) fighter.skills = {skillOfFigure(npcId)};
    if (isBoss(npcId)) {
        fighter.stats.army *= BossArmy;
        fighter.stats.attack *= BossAttack;
    }
    return fighter;
}

// A boss is drawn large, so its wave has at most three figures.
std::vector<Side> npcWaves(int leaderId, int level, int waves, int size) {
    constexpr int Places[SlotCount] = {Middle, 1, 3, 5, 4, 6};
    constexpr int WithBoss = 3;
    const std::vector<int> followers = followersOf(leaderId);
    std::vector<Side> sides(followers.empty() ? 1 : std::clamp(waves, 1, 3));
    sides.back().add(npcFighter(leaderId, level), Middle);
    if (followers.empty()) return sides;

    for (Side& side : sides) {
        // A later wave begins with a later follower, so that the waves differ.
        size_t next = &side - sides.data();
        const bool hasBoss = &side == &sides.back() && isBoss(leaderId);
        const int count = hasBoss ? std::min(size, WithBoss) : std::max(size, 1);
        for (int i = static_cast<int>(side.slots.size()); i < count; ++i)
            side.add(npcFighter(followers[next++ % followers.size()], level),
                     Places[i % SlotCount]);
    }
    return sides;
}

}  // namespace server
