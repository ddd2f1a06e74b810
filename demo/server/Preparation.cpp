/*
 * Lends the player one extra fighter for a battle and lets the player rearrange the troop. An
 * offer, a choice and a change of formation come as separate requests, and each leaves its result
 * in the player's HelpState: a fresh offer replaces the whole state, a choice copies one entry out
 * of the offer, and a change of formation stores the helper's slot. The fight then reads that
 * state through sideWithHelper(), and rewardHelp() reads it again after a victory. In both, a
 * helper counts only when it is chosen and has a slot.
 */
#include "demo/server/Preparation.h"

#include <algorithm>
#include <optional>

#include "config/battle.h"
#include "demo/server/Friendships.h"
#include "demo/server/Goods.h"
#include "protocols/Form.h"
#include "protocols/Helper.h"

namespace server {
namespace {

constexpr size_t LendersOffered = 4;
constexpr int FirstMercenary = 18001;
constexpr int Mercenaries = 20;
constexpr int8_t CampaignHelp = 1;
constexpr int FriendsPoints = 10;
constexpr int StrangersPoints = 5;
constexpr int SilverPerLevel = 10;  // for a victory with a lent hero, per level of the lender

struct Helper {
    helper::Helpers shown;
    // Copied when the offer is made, so what the lender does with the hero afterwards does not
    // change the helper.
    Fighter fighter;
};

struct HelpState {
    std::vector<Helper> offer;
    std::optional<Helper> chosen;
    // 0: the helper stays out of the battle. A new choice does not reset this, so another helper
    // from the same offer takes over the slot.
    int slot = 0;
};

// --- The offer

Helper helperOf(const Fighter& fighter, const std::wstring& name, int16_t level) {
    helper::Helpers shown;
    shown.name = name;
    shown.level = shown.heroLevel = level;
    shown.heroId = fighter.id;
    // The colour goes into the upper four bits and the grade into the lower four: colour 3 and
    // grade 2 give 0x32.
    shown.heroLook = static_cast<uint8_t>(fighter.color << 4 | fighter.grade);
    shown.power = fighter.stats.score();
    return {shown, fighter};
}

Helper lentBy(Player& lender, Player& borrower) {
    Helper helper = helperOf(captainOf(lender), lender.role.roleName, lender.role.level);
    helper.shown.roleId = lender.role.roleId;
    helper.shown.helperType = helper::HelperTypes::Role;
    helper.shown.isFriend = areFriends(borrower, lender.role.roleId);
    return helper;
}

// Neighbouring values of `which` give different mercenaries, also where the remainder wraps. At
// level 19 the helper is 18001 + 19 = 18020, and the reserve, with 20 % 20 = 0, is 18001.
Fighter mercenary(int which, const Player& player) {
    return npcFighter(FirstMercenary + which % Mercenaries, player.role.level);
}

Helper mercenaryFor(const Player& player) {
    const Fighter fighter = mercenary(player.role.level, player);
    return helperOf(fighter, recordOf(battle::GetcbattlenpcconfigTableInstance(), fighter.id).name,
                    player.role.level);
}

// Chooses the roles that lend a helper, at most LendersOffered: friends before others, and similar
// levels before different ones.
std::vector<Player*> lendersFor(Player& player) {
    std::vector<Player*> lenders;
    for (Player& other : player.world.players())
        if (&other != &player && !other.role.troops.empty()) lenders.push_back(&other);
    // The pair compares friendship first, and false sorts before true. For a player of level 30, a
    // friend of level 50 gives (false, 20) and so comes before a stranger of level 31 with (true,
    // 1).
    const auto distance = [&](const Player* other) {
        return std::pair(!areFriends(player, other->role.roleId),
                         std::abs(other->role.level - player.role.level));
    };
    std::stable_sort(lenders.begin(), lenders.end(),
                     [&](const Player* a, const Player* b) { return distance(a) < distance(b); });
    // The minimum keeps resize() from filling a short list with null pointers, which
    // offerHelpers() would dereference.
    lenders.resize(std::min(lenders.size(), LendersOffered));
    return lenders;
}

void offerHelpers(Player& player, const helper::msg::CHelpers&) {
    // This also drops the former choice and its slot, so after each offer a helper must be chosen
    // and placed again.
    HelpState& help = player.state<HelpState>() = {};
    for (Player* lender : lendersFor(player)) help.offer.push_back(lentBy(*lender, player));
    help.offer.push_back(mercenaryFor(player));

    helper::msg::SHelpers reply;
    for (const Helper& helper : help.offer) reply.helpers.push_back(helper.shown);
    reply.helperKind = CampaignHelp;
    player.send(reply);
}

void chooseHelper(Player& player, const helper::msg::CSaveSelectHelpers& request) {
    HelpState& help = player.state<HelpState>();
    // A mercenary's entry keeps the default role id and type, so the search needs no special case
    // for it.
    const auto found = std::find_if(help.offer.begin(), help.offer.end(), [&](const Helper& one) {
        return one.shown.roleId == request.roleId && one.shown.helperType == request.helperType;
    });
    require(found != help.offer.end() && request.helperKind == CampaignHelp);
    help.chosen = *found;
    player.send(helper::msg::SSelectHelpers());
}

void describeHelper(Player& player, const helper::msg::CGetHelperInfo&) {
    const std::optional<Helper>& helper = player.state<HelpState>().chosen;
    const Player* const lender = helper ? player.world.find(helper->shown.roleId) : nullptr;
    if (!lender) refuse();
    helper::msg::SGetHelperInfo reply;
    reply.roleId = lender->role.roleId;
    reply.name = lender->role.roleName;
    reply.camp = lender->role.camp;
    reply.heroLevel = helper->shown.heroLevel;
    reply.heroId = helper->shown.heroId;
    // The same formula as in rewardHelp(), with the level from the time of the offer: a lender of
    // level 35 brings 350 silver.
    reply.reward = SilverPerLevel * helper->shown.heroLevel;
    reply.isFriend = areFriends(player, reply.roleId);
    player.send(reply);
}

// --- The formation

void sendFormation(Player& player, const form::msg::CGetForm&) {
    form::msg::SGetFrom reply;
    reply.slots = formationOf(player);
    player.send(reply);
}

bool isSlot(int slot) {
    return slot >= 1 && slot <= SlotCount;
}

std::multiset<int32_t> heroesIn(const std::map<int32_t, int32_t>& slots) {
    std::multiset<int32_t> keys;
    for (const auto& [slot, key] : slots) keys.insert(key);
    return keys;
}

void changeFormation(Player& player, const form::msg::CChangeForm& request) {
    HelpState& help = player.state<HelpState>();
    for (const auto& [slot, key] : request.slots) require(isSlot(slot));
    // Heroes may only change places. From {1: 7, 2: 9} the player may go to {3: 9, 5: 7}, but not
    // leave out 9 or use 7 twice; a plain set would miss some repeated keys.
    require(heroesIn(request.slots) == heroesIn(formationOf(player)));
    if (const int slot = request.helperSlot)
        require(help.chosen && isSlot(slot) && !request.slots.count(slot));
    // The checks come before the first write, so a refused request leaves both the troop and the
    // helper's slot as they were.
    player.state<Formation>().slots = request.slots;
    help.slot = request.helperSlot;
    player.send(form::msg::SChangeFrom());
}

}  // namespace

Side sideWithHelper(Player& player) {
    const HelpState& help = player.state<HelpState>();
    Side side = sideOf(player);
    if (help.slot && help.chosen) side.add(help.chosen->fighter, help.slot);
    return side;
}

Fighter reserveOf(const Player& player) {
    return mercenary(player.role.level + 1, player);
}

int rewardHelp(Player& player) {
    const HelpState& help = player.state<HelpState>();
    if (!help.slot || !help.chosen) return 0;
    const helper::Helpers& helper = help.chosen->shown;
    const int points = areFriends(player, helper.roleId) ? FriendsPoints : StrangersPoints;
    // A mercenary earns points too, but the return below then skips the silver and reports 0.
    player.state<Friendships>().points += points;
    if (helper.helperType != helper::HelperTypes::Role) return 0;
    give(player, Currency::Silver, SilverPerLevel * helper.heroLevel);
    return points;
}

void addPreparationRules(Rules& rules) {
    rules.on(offerHelpers);
    rules.on(chooseHelper);
    rules.on(describeHelper);
    rules.on(sendFormation);
    rules.on(changeFormation);
}

}  // namespace server
