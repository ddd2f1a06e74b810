// The blood battle: each day a chain of battles, with a boost after each victory and a few
// revivals. A victory earns its stars times its difficulty in points. Awards require a number of
// points, but do not spend them.
#include "demo/server/BloodBattle.h"

#include <algorithm>
#include <cwchar>

#include "config/attr.h"
#include "config/battle.h"
#include "config/task.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"

namespace server {
namespace {

using namespace fight::msg;
using fight::BloodBaseInfo;

// Also the limit for prizes, since payForRank looks the player up in the same shortened list.
constexpr size_t ListedRanks = 50;
// A victory with 3 stars at difficulty 2 gives 6 points and so 1200 silver.
constexpr int SilverPerPoint = 200;
// The opponents' level, in per cent of the role's, is the sum of a basis, a part for each victory
// and a part for each degree of difficulty.
constexpr int FirstStrength = 20;
constexpr int StrengthPerVictory = 30;
constexpr int StrengthPerDifficulty = 50;

// The effect of each kind of boost. Requests number the kinds from 1.
constexpr struct {
    // The sum of the boosts taken so far, as a fraction, kept in the info that the client
    // receives.
    float BloodBaseInfo::*bonus;
    double Stats::*stat;
    float percentPerPoint;
} Boosts[] = {{&BloodBaseInfo::armyBonus, &Stats::army, 1},
              {&BloodBaseInfo::attackBonus, &Stats::attack, 0.5},
              {&BloodBaseInfo::defendBonus, &Stats::defence, 1},
              {&BloodBaseInfo::wisdomBonus, &Stats::wisdom, 1.5}};

// The progress of one day. A fight leads from Choosing to Boosting or Fallen; takeBoost and revive
// lead back to Choosing. Each request checks the step, so a boost cannot be skipped or taken
// twice.
struct Chain {
    enum Step { Choosing, Boosting, Fallen };

    Step step = Choosing;
    BloodBaseInfo info;  // counter2 is the number of victories
    // Revivals already used today, the free one included.
    int revivals = 0;
    int difficulty = 0;  // of the last victory
    int points = 0;      // of the last victory
};

// Unlike Chain, this outlasts the day. The points only grow; what has been claimed is kept apart,
// as a set of ids and as a count for each id.
struct Record {
    int best = 0;
    int points = 0;
    std::set<int> fixedTaken;
    std::map<int, int> repeatableTaken;
};

int opponentOf(const Chain& chain, int difficulty) {
    constexpr int Stride = 7;
    const std::vector<int> ids = choiceOf(battle::GetcbattlexuezhanTableInstance());
    // The choice has no chance in it, so the page and the battle name the same opponent. After 2
    // victories, difficulties 1 to 3 give 49, 56 and 63, which in a list of 50 are the places 49,
    // 6 and 13. The list must not be empty, as its size is the divisor.
    return ids[(3 * chain.info.counter2 + difficulty) * Stride % ids.size()];
}

void offerBoosts(Player& player, const Chain& chain) {
    SEnterBloodEffect page;
    page.info = chain.info;
    page.difficultyStars = static_cast<int16_t>(chain.difficulty);
    page.rewardStars = static_cast<int16_t>(chain.points);
    int kind = 0;
    for (const auto& boost : Boosts)
        page.boosts[++kind] = boost.percentPerPoint * float(chain.points);
    player.send(page);
}

// Picks the page by the step of the chain, so handlers call it after they have changed the step.
// Entering again during Boosting shows the same offer.
void sendPage(Player& player, const CEnterBloodBattle& = {}) {
    Chain& chain = player.state<Chain>();
    chain.info.counter1 = static_cast<int16_t>(bestBloodBattleOf(player));
    if (chain.step == Chain::Boosting) return offerBoosts(player, chain);
    SEnterBloodFight page;
    page.info = chain.info;
    page.opponent1 = static_cast<uint8_t>(opponentOf(chain, 1));
    page.opponent2 = static_cast<uint8_t>(opponentOf(chain, 2));
    page.opponent3 = static_cast<uint8_t>(opponentOf(chain, 3));
    // -1 tells that the role has not fallen; otherwise this is the number of revivals used, where
    // 0 means that the next is free.
    page.reviveCounter = static_cast<int8_t>(chain.step == Chain::Fallen ? chain.revivals : -1);
    player.send(page);
}

// --- The chain

Battle battleFor(Player& player, const Chain& chain, int difficulty) {
    Side own = sideOf(player);
    for (const auto& boost : Boosts) own.strengthen(boost.stat, chain.info.*boost.bonus);
    // After 2 victories, difficulty 2 gives 20 + 60 + 100 = 180 per cent, so a role of level 20
    // meets level 36. Fractions of a level are dropped.
    const int strength = FirstStrength + StrengthPerVictory * chain.info.counter2 +
                         StrengthPerDifficulty * difficulty;
    const int leader =
        recordOf(battle::GetcbattlexuezhanTableInstance(), opponentOf(chain, difficulty)).battle;
    const int places = recordOf(attr::GetclevelconfigTableInstance(), player.role.level).canzhan;
    // Difficulty shifts the last argument around the role's own number of places: with 5 places it
    // is 4, 5 or 6.
    return {own, npcWaves(leader, player.role.level * strength / 100, 1, places - 2 + difficulty)};
}

void beginFight(Player& player, const CBeginBloodFight& request) {
    Chain& chain = player.state<Chain>();
    // The request carries the difficulty from 1 to 3, not the id of an opponent.
    const int difficulty = request.opponent;
    requireFeature(player, Feature::BloodBattle);
    require(chain.step == Chain::Choosing && difficulty >= 1 && difficulty <= 3);

    Outcome outcome = runBattle(battleFor(player, chain, difficulty), player.world.dice);
    chain.step = outcome.won ? Chain::Boosting : Chain::Fallen;
    if (outcome.won) {
        Record& record = player.state<Record>();
        chain.difficulty = difficulty;
        chain.points = difficulty * outcome.stars;
        record.points += chain.points;
        // The victory is counted here, after the battle has been built, because the opponent and
        // its strength depend on the count.
        record.best = std::max<int>(record.best, ++chain.info.counter2);
        // The reward must be in the script before it is sent. A defeat adds no points or silver.
        outcome.script.result.reward = chain.points;
        outcome.script.result.money = SilverPerPoint * chain.points;
        give(player, Currency::Silver, outcome.script.result.money);
    }
    player.send(outcome.script);
    sendPage(player);
}

void takeBoost(Player& player, const CAddBloodEffect& request) {
    Chain& chain = player.state<Chain>();
    require(chain.step == Chain::Boosting);
    require(request.kind >= 1 && request.kind <= std::size(Boosts));
    const auto& boost = Boosts[request.kind - 1];
    // Boosts add up over the chain. With 6 points, attack grows by 0.5 * 6 / 100 = 0.03.
    chain.info.*boost.bonus += boost.percentPerPoint * float(chain.points) / 100;
    chain.step = Chain::Choosing;
    sendPage(player);
}

// The first revival of a day is free.
void revive(Player& player, const CReliveBloodFight&) {
    Chain& chain = player.state<Chain>();
    const auto& prices = recordOf(task::GetchuifuconfigTableInstance(), LifePrices).price;
    require(chain.step == Chain::Fallen);
    // One more revival than there are prices is allowed. With prices of 10 and 20, the revivals
    // cost 0, 10 and 20, and a fourth is refused. Victories and boosts are kept.
    require(static_cast<size_t>(chain.revivals) <= prices.size(), refusal::NoMoreToday);
    if (chain.revivals > 0) take(player, Currency::Gold, prices[chain.revivals - 1]);
    ++chain.revivals;
    chain.step = Chain::Choosing;
    sendPage(player);
}

// --- Awards

SEnterBloodAward awardsOf(Record& record) {
    SEnterBloodAward awards;
    awards.points = record.points;
    const auto& fixed = task::GetcxuezhangudingTableInstance();
    for (const int id : idsOf(fixed))
        if (fixed.getRecorder(id).price <= record.points && !record.fixedTaken.count(id))
            awards.fixedAwards.push_back(static_cast<uint8_t>(id));
    const auto& repeatable = task::GetcxuezhanxunhuanTableInstance();
    for (const int id : idsOf(repeatable)) {
        const auto& award = repeatable.getRecorder(id);
        // With 250 points, a price of 100 and one taken, 2 - 1 = 1 is due. The lower limit of 1
        // prevents a division by zero.
        const int due = record.points / std::max(award.price, 1) - record.repeatableTaken[id];
        if (award.enable == 1 && due > 0) awards.repeatableAwards[static_cast<uint8_t>(id)] = due;
    }
    return awards;
}

void sendAwards(Player& player, const CEnterBloodAward& = {}) {
    player.send(awardsOf(player.state<Record>()));
}

void claimAward(Player& player, const CGetBloodAward& request) {
    Record& record = player.state<Record>();
    // What is due is worked out anew from the record, so the request only selects an award and
    // cannot set an amount.
    SEnterBloodAward due = awardsOf(record);
    const uint8_t id = request.awardId;
    Lot lot;
    if (request.repeatable) {
        // A repeatable award is claimed as often as it is due, all at once. An id that is not due
        // yields a count of 0, which the check below refuses.
        lot = {recordOf(task::GetcxuezhanxunhuanTableInstance(), id).item,
               due.repeatableAwards[id]};
        require(lot.count > 0);
        record.repeatableTaken[id] += lot.count;
    } else {
        lot = {recordOf(task::GetcxuezhangudingTableInstance(), id).item, 1};
        require(std::count(due.fixedAwards.begin(), due.fixedAwards.end(), id) > 0);
        record.fixedTaken.insert(id);
    }
    const Gains gains{giveItem(player, lot.id, lot.count)};
    sendAwards(player);
    showGains(player, gains);
}

// --- The ranking

std::vector<Player*> ranking(World& world) {
    std::vector<Player*> players;
    for (Player& player : world.players())
        if (bestBloodBattleOf(player) > 0) players.push_back(&player);
    // More victories come first, then the higher level. Players equal in both keep their order in
    // the world, so the ranking does not waver between calls.
    std::stable_sort(players.begin(), players.end(), [](Player* a, Player* b) {
        return std::pair(bestBloodBattleOf(*a), a->role.level) >
               std::pair(bestBloodBattleOf(*b), b->role.level);
    });
    players.resize(std::min(players.size(), ListedRanks));
    return players;
}

void sendRanking(Player& player, const CGetBloodRankList&) {
    SSendBloodRankList reply;
    for (Player* const other : ranking(player.world)) {
        const Fighter captain = captainOf(*other);
        reply.roles.push_back({other->role.roleId,
                               other->role.roleName,
                               other->role.level,
                               static_cast<int16_t>(bestBloodBattleOf(*other)),
                               {{captain.id, static_cast<uint8_t>(captain.color)}}});
    }
    player.send(reply);
}

// The table describes the prizes only in words, so the amounts are read from the text.
void payForRank(Player& player) {
    const std::vector<Player*> players = ranking(player.world);
    const auto found = std::find(players.begin(), players.end(), &player);
    // Places count from 1. For a player who is not listed this looks up the place after the last,
    // but the test for end() below prevents a payment.
    const auto* const prize = findRecord(task::GetcxuezhanpaimingTableInstance(),
                                         static_cast<int>(found - players.begin()) + 1);
    int gold = 0;
    int silver = 0;
    // Both numbers must be read, or nothing is paid. A text that begins "100 gold and 5000" pays
    // 100 and 5000; other wording before the second number, or separators within the numbers,
    // would break this.
    if (found == players.end() || !prize ||
        std::swscanf(prize->describe.c_str(), L"%d gold and %d", &gold, &silver) != 2)
        return;
    give(player, Currency::Gold, gold);
    give(player, Currency::Silver, silver);
}

void endDay(Player& player) {
    // Replaces the chain with a fresh one and tests the old one in the same step. Only players
    // with a victory that day are paid, though their place depends on their lasting best.
    if (std::exchange(player.state<Chain>(), {}).info.counter2 > 0) payForRank(player);
}

void makeUpRecord(Player& player) {
    constexpr int LevelsPerVictory = 6;
    // A rival of level 40 gets a best of 6. Below level 6 it gets 0 and so stays out of the
    // ranking.
    if (player.kind == Player::Rival)
        player.state<Record>().best = player.role.level / LevelsPerVictory;
}

}  // namespace

int bestBloodBattleOf(Player& player) {
    return player.state<Record>().best;
}

void addBloodBattleRules(Rules& rules) {
    rules.on(sendPage);
    rules.on(beginFight);
    rules.on(takeBoost);
    rules.on(revive);
    rules.on(sendAwards);
    rules.on(claimAward);
    rules.on(sendRanking);
    rules.created.push_back(makeUpRecord);
    rules.newDay.push_back(endDay);
}

}  // namespace server
