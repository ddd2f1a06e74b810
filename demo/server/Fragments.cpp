// Fragments, from which a role composes items. To get more fragments of a kind that it has, a role
// fights others who hold this kind. Rivals (played by the server) and the computer's hired swords
// hold every kind, and lose nothing. A player who is attacked and beaten loses a fragment, but at
// most five a day and none under a truce.
#include <algorithm>

#include "config/chips.h"
#include "config/item.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"
#include "demo/server/Mail.h"
#include "protocols/Chips.h"

namespace server {
namespace {

// Using this item runs addSnatch(), which allows one more fight.
constexpr int SnatchItem = 3005;
constexpr int64_t Truce = 8 * World::Hour;
// The hired swords have consecutive ids, 18001 to 18020.
constexpr int FirstHiredSword = 18001;
constexpr int HiredSwords = 20;
// The hired sword comes on top of these, so a full list has four holders.
constexpr size_t RivalsOffered = 3;
constexpr int PassOverChance = 50;  // percent, for each rival who could be offered
constexpr int SnatchedLetter = 614;
constexpr int SkipSeconds = 2;
constexpr int MostLosses = 5;

struct FragmentState {
    // Falls below 0 when extra fights are added before any are fought.
    int fights = 0;  // today's fights, less the extra fights from items and purchases
    int losses = 0;  // fragments lost to other players today
    int64_t truceEnd = 0;
    int wanted = 0;  // id of the fragment for which `holders` were found; 0: none yet
    // The offer last made to the player. snatch() accepts only opponents from this list.
    std::list<chips::ChipsRoleInfo> holders;
};

// Answers a request, and is also called without one whenever the counts or the truce change.
void sendCounts(Player& player, const chips::msg::CGetChipsInfo& = {}) {
    chips::msg::SGetChipsInfo info;
    const FragmentState& state = player.state<FragmentState>();
    info.fights = state.fights;
    info.losses = state.losses;
    info.truceEnd = state.truceEnd;
    player.send(info);
}

// --- Who holds a fragment

chips::ChipsRoleInfo describe(int16_t kind, int level, const Fighter& leader) {
    // The role's id and name are left unset here. findHolders() fills them in for players and
    // rivals; a hired sword has neither.
    chips::ChipsRoleInfo holder;
    holder.kind = kind;
    holder.level = static_cast<int16_t>(level);
    holder.heroId = leader.id;
    holder.grade = leader.grade;
    holder.color = static_cast<int8_t>(leader.color);
    return holder;
}

// Tells whether a player can be robbed of this fragment now. Four losses today still allow a
// fifth, and a truce no longer protects at the very moment it ends.
bool canLose(Player& holder, int fragment) {
    const FragmentState& state = holder.state<FragmentState>();
    return countItems(holder, fragment) > 0 && state.losses < MostLosses &&
           state.truceEnd <= holder.world.now();
}

// Finds a hired sword, and some players and rivals whose level is not above the player's.
std::list<chips::ChipsRoleInfo> findHolders(Player& player) {
    Dice& dice = player.world.dice;
    const int level = player.role.level;
    const int npcId = FirstHiredSword + dice.between(0, HiredSwords - 1);
    // The hired sword is added without conditions, so the list is never empty and the player
    // always has an opponent.
    std::list<chips::ChipsRoleInfo> holders{
        describe(chips::HolderKinds::Computer, level, npcFighter(npcId, level))};

    // Read from the state, so the caller must store the wanted fragment before calling this.
    const int wanted = player.state<FragmentState>().wanted;
    auto& players = player.world.players();
    for (auto other = players.rbegin(); other != players.rend(); ++other) {
        const RoleDetail& role = other->role;
        // The size includes the hired sword: at four entries, the three places for others are
        // taken.
        if (holders.size() > RivalsOffered || role.level > level) continue;
        // Rivals hold every fragment, so only chance decides about them, which also varies the
        // offer. Players are offered if they can really lose the piece, and nobody is offered a
        // role of their own account.
        const bool isOffered = other->kind == Player::Rival
                                   ? !dice.chance(PassOverChance)
                                   : other->account != player.account && canLose(*other, wanted);
        if (!isOffered) continue;
        auto& holder =
            holders.emplace_back(describe(chips::HolderKinds::Role, role.level, captainOf(*other)));
        holder.roleId = role.roleId;
        holder.name = role.roleName;
    }
    return holders;
}

// Serves two requests. The plain one repeats the stored offer as long as the fragment is the same;
// the refresh always looks for new holders.
template <class Request> void sendHolders(Player& player, const Request& request) {
    requireFeature(player, Feature::Fragments);
    // The player must own a fragment of this kind to seek more of it, and the key and id in the
    // request must belong together. Only then is the id stored.
    require(ownItem(player, item::BagTypes::Fragments, request.itemKey).itemId == request.itemId);
    FragmentState& state = player.state<FragmentState>();
    const bool wantsOthers = std::is_same_v<Request, chips::msg::CRefreshChipsRoleInfo>;
    // Stores the new id, which findHolders() reads, and compares the old one. At first the old id
    // is 0, so the first request finds holders.
    const bool isNewKind = std::exchange(state.wanted, request.itemId) != request.itemId;
    if (wantsOthers || isNewKind) state.holders = findHolders(player);

    chips::msg::SGetChipsRoleInfo reply;
    reply.roles = state.holders;
    player.send(reply);
}

// --- Snatching and composing

Battle battleWith(Player& player, const chips::ChipsRoleInfo& holder) {
    constexpr int Band = 3;
    Battle battle{sideOf(player), {}, BattleType::Plain, 0, {}, SkipSeconds};
    if (holder.kind == chips::HolderKinds::Computer) {
        // For a hired sword, heroId holds the id of the battle NPC, as describe() copied it from
        // the fighter. So the entry is enough to build its side anew.
        battle.waves = npcWaves(holder.heroId, holder.level, 1, Band);
    } else {
        // Built from the owner's troop as it is now, which may have changed since the offer was
        // made.
        battle.waves = {sideOf(*player.world.find(holder.roleId))};
        battle.kind = BattleType::Duel;
    }
    return battle;
}

// Expects that canLose() has been checked. Counting the loss here is what brings the victim to the
// daily limit.
void losePiece(Player& victim, const Player& winner, int fragment) {
    takeItems(victim, fragment, 1);
    ++victim.state<FragmentState>().losses;
    sendCounts(victim);
    sendMail(victim, SnatchedLetter, {winner.role.roleName, nameOf(fragment)});
}

void snatch(Player& player, const chips::msg::CChipsFight& request) {
    FragmentState& state = player.state<FragmentState>();
    // The request only selects an entry; level and NPC id come from the stored offer. Kind and
    // role must both match.
    const auto holder = std::find_if(state.holders.begin(), state.holders.end(), [&](auto& one) {
        return one.kind == request.kind && one.roleId == request.roleId;
    });
    require(holder != state.holders.end());
    // Extra fights count as negative ones: with a limit of 10, a count of -1 leaves 11 fights.
    require(state.fights < recordOf(chips::GetCChipInfoTableInstance(), 1).fightTimes,
            refusal::NoMoreToday);
    Player* const owner = player.world.find(holder->roleId);
    const bool loses = owner && owner->kind != Player::Rival;
    // Checked again because the owner may have lost the fragment, reached the limit or begun a
    // truce since the offer. A refusal at this point does not use up a fight.
    require(!loses || canLose(*owner, state.wanted));

    Outcome outcome = runBattle(battleWith(player, *holder), player.world.dice);
    // Counts defeats as well as victories.
    ++state.fights;
    if (outcome.won) {
        if (loses) losePiece(*owner, player, state.wanted);
        const item::ShowItemData piece = giveItem(player, state.wanted);
        outcome.script.result.itemKey = piece.itemKey;
        outcome.script.result.itemId = piece.itemId;
        outcome.script.result.itemNum = piece.itemNum;
        // Replaces the list that `holder` points into, so `holder` must not be used after this.
        // After a defeat the old offer stays, and the player can try the same opponent again.
        state.holders = findHolders(player);
    }
    player.send(outcome.script);
    player.send(chips::msg::SChipsFight());
}

void compose(Player& player, const chips::msg::CChipsCompose& request) {
    const chips::CChips& set = recordOf(chips::GetCChipsTableInstance(), request.itemId);
    const item::citemattr& piece = recordOf(item::GetcitemattrTableInstance(), request.itemId);
    // The number of fragments needed, indexed by color minus 1. The order is not that of the
    // names: color 1 needs num4, color 4 needs num1 and color 5 needs num5.
    const int byColor[] = {set.num4, set.num3, set.num2, set.num1, set.num5};
    const int color = colorFor(player.role.camp, piece.camp, piece.color);
    // Keeps the index below within the array, and comes before anything is taken.
    require(color >= 1 && color <= static_cast<int>(std::size(byColor)));
    takeItems(player, set.id, byColor[color - 1]);
    showGains(player, {giveItem(player, set.itemSn)});
    player.send(chips::msg::SChipsCompose());
}

// Lowers the count of fights instead of raising the limit, so forgetFights() also ends an extra
// fight that is not used on the same day.
void addSnatch(Player& player) {
    --player.state<FragmentState>().fights;
    sendCounts(player);
}

void addTruce(Player& player) {
    int64_t& end = player.state<FragmentState>().truceEnd;
    // A running truce is extended from its end, while an expired one starts again from now. With
    // three hours left, the new truce lasts eleven hours; with none left, eight.
    end = std::max(end, player.world.now()) + Truce;
    sendCounts(player);
}

void forgetFights(Player& player) {
    FragmentState& state = player.state<FragmentState>();
    // Clears only the daily counts. A truce runs on past the change of day.
    state.fights = state.losses = 0;
    sendCounts(player);
}

}  // namespace

void addFragmentsRules(Rules& rules) {
    rules.on(sendCounts);
    rules.on(sendHolders<chips::msg::CGetChipsRoleInfo>);
    rules.on(sendHolders<chips::msg::CRefreshChipsRoleInfo>);
    rules.on(snatch);
    rules.on(compose);
    rules.uses[SnatchItem] = addSnatch;
    rules.uses[KnownItems::TruceCard] = addTruce;
    rules.newDay.push_back(forgetFights);
}

}  // namespace server
