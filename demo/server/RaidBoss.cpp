// The raid boss. Each role meets bosses of its own: the first when it first opens the boss's page,
// later ones after it has spent some stamina. A boss keeps its wounds until it falls or escapes.
// Each attack earns honour, which buys awards.
#include "demo/server/RaidBoss.h"

#include <algorithm>

#include "config/game.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"
#include "protocols/Play.h"
#include "protocols/RaidBoss.h"

namespace server {
namespace {

using namespace play;

constexpr int Bosses = 4;
constexpr int HighestLevel = 60;
constexpr int64_t Stay = World::Hour;
constexpr int StaminaBetweenBosses = 10;
// The honour for the boss's whole army. An attack earns a share for the part that it destroys, at
// least 1.
constexpr int HonourOfBoss = 200;
constexpr int Rounds = 5;
constexpr int SkipSeconds = 2;
constexpr size_t RankingLength = 20;

struct RaidState {
    int bossId = 0;  // 0: none
    int level = 0;
    int armyLeft = 0;  // the boss's army after the last attack; 0: not attacked yet
    int64_t escapeTime = 0;
    int64_t nextBossAt = 0;  // total of spent stamina at which the next boss comes
    // Earned in total. It decides the rank and is not reduced by buying awards.
    int honour = 0;
    // Grows together with `honour` in attack(); buyAward() pays from it.
    int unspent = 0;
    Gains prize;  // to be shown after the battle
};

int64_t staminaSpent(Player& player) {
    return player.state<Spending>().total[Currency::Stamina];
}

// Not a mere question: it also removes a boss whose time is over. A new role has escapeTime and
// nextBossAt 0, so its first boss is due at once.
bool isBossDue(Player& player) {
    RaidState& raid = player.state<RaidState>();
    if (player.world.now() >= raid.escapeTime) raid.bossId = 0;
    return raid.bossId == 0 && staminaSpent(player) >= raid.nextBossAt;
}

void meetBoss(Player& player) {
    if (!isBossDue(player)) return;
    RaidState& raid = player.state<RaidState>();
    raid.bossId = player.world.dice.between(1, Bosses);
    // The level is fixed when the boss comes, so a role that gains levels meanwhile still fights
    // the same army. A role of level 72 gets a boss of level 60.
    raid.level = std::min<int>(player.role.level, HighestLevel);
    raid.armyLeft = 0;
    raid.escapeTime = player.world.now() + Stay;
    // Counted from the boss's arrival, not from its end. If it comes at 25 spent stamina, the next
    // is due at 35, or when this one is gone if that is later.
    raid.nextBossAt = staminaSpent(player) + StaminaBetweenBosses;
}

// --- The ranking

int honourOf(const Player& player) {
    return player.state<RaidState>().honour;
}

std::vector<Player*> ranking(World& world) {
    std::vector<Player*> players;
    for (Player& player : world.players()) players.push_back(&player);
    // Roles with equal honour keep the order of the world's list, so they get different ranks that
    // do not change from call to call.
    std::stable_sort(players.begin(), players.end(),
                     [](const Player* a, const Player* b) { return honourOf(*a) > honourOf(*b); });
    return players;
}

int rankOf(Player& player) {
    const std::vector<Player*> players = ranking(player.world);
    const auto place = std::find(players.begin(), players.end(), &player);
    return static_cast<int>(place - players.begin()) + 1;
}

RankInfo rowOf(Player& player) {
    RankInfo row{player.role.roleId, player.role.level, honourOf(player), player.role.roleName, {}};
    for (const Troop& place : player.role.troops) {
        const Fighter hero = fighterOf(player, place);
        row.heroes[hero.id] = static_cast<int8_t>(hero.color);
    }
    return row;
}

void sendRanking(Player& player, const raidboss::CRankView&) {
    raidboss::SRankView view;
    // The rank comes from the full list, so a role below the rows shown still learns its place.
    view.rank = rankOf(player);
    view.honour = honourOf(player);
    for (Player* other : ranking(player.world))
        if (view.roles.size() < RankingLength) view.roles.push_back(rowOf(*other));
    player.send(view);
}

// --- The boss

void sendBoss(Player& player, const raidboss::CMainView& = {}) {
    requireFeature(player, Feature::RaidBoss);
    // Must come before the status and the view, so that both describe the boss that has just
    // arrived.
    meetBoss(player);
    sendRaidBossStatus(player);

    RaidState& raid = player.state<RaidState>();
    raidboss::SMainView view;
    view.rank = rankOf(player);
    view.honour = raid.honour;
    view.bossId = raid.bossId;
    view.bossLevel = raid.level;
    view.escapeTime = raid.escapeTime;
    player.send(view);
    // The exchange empties the prize, so it is shown once, on the first visit to the page after
    // the victory.
    if (!raid.prize.empty()) showGains(player, std::exchange(raid.prize, {}));
}

void answerStatus(Player& player, const CPlayStatus& request) {
    require(request.playId == PlayType::RaidBoss);
    sendRaidBossStatus(player);
}

void attack(Player& player, const raidboss::CAttack&) {
    RaidState& raid = player.state<RaidState>();
    // The time is tested here as well, since an escaped boss keeps its bossId until isBossDue()
    // runs.
    require(raid.bossId != 0 && player.world.now() < raid.escapeTime);
    // The key joins boss and level: boss 3 at level 45 is record 3045. HighestLevel keeps the
    // level below 1000, so keys of different bosses cannot overlap.
    const auto& record =
        recordOf(game::GetCZhanMoBossGuanLianBiaoTableInstance(), raid.bossId * 1000 + raid.level);
    take(player, Currency::Vigour, 1);

    Fighter boss = npcFighter(record.BattleNpcID, raid.level);
    // At least 1, because the honour is divided by it below.
    const int army = std::max(static_cast<int>(boss.stats.army), 1);
    boss.armyLeft = raid.armyLeft > 0 ? raid.armyLeft : army;
    Side lair;
    lair.add(boss, 2);
    const Outcome outcome =
        runBattle({sideOf(player), {lair}, BattleType::RaidBoss, 0, {}, SkipSeconds, Rounds},
                  player.world.dice);

    // Damage beyond what is left of the army earns nothing.
    const int64_t wounds = std::min<int64_t>(outcome.damage, boss.armyLeft);
    // `wounds` has 64 bits, so the product does not overflow before the division. With an army of
    // 8000, 1000 wounds earn 200 * 1000 / 8000 = 25 honour; 30 wounds would round down to 0 and
    // earn 1.
    const int honour = std::max(static_cast<int>(HonourOfBoss * wounds / army), 1);
    raid.honour += honour;
    raid.unspent += honour;
    // Must not reach 0, which stands for a boss not attacked yet: the next attack would then meet
    // the full army again.
    raid.armyLeft = std::max(static_cast<int>(boss.armyLeft - wounds), 1);
    if (outcome.won) {
        raid.bossId = 0;
        // The item is given now, but its display waits in `prize` until sendBoss() runs.
        raid.prize = {giveItem(player, record.AwardID)};
    }
    player.send(outcome.script);
}

// --- Awards for honour

void sendAwards(Player& player, const raidboss::CExchangeView& = {}) {
    raidboss::SExchangeView view;
    view.rank = rankOf(player);
    // Despite its name, this field carries the honour that is left to spend, not the total behind
    // the rank.
    view.totalHonour = player.state<RaidState>().unspent;
    const auto& awards = game::GetchuodongduihuanTableInstance();
    for (const int id : idsOf(awards))
        if (awards.getRecorder(id).huodongtype == ExchangeKinds::RaidBoss)
            view.awardIds.push_back(id);
    player.send(view);
}

void buyAward(Player& player, const CExchange& request) {
    const auto& award = recordOf(game::GetchuodongduihuanTableInstance(), request.awardId);
    // The table also holds awards of other kinds, so the record's own kind is checked besides the
    // one that the request claims.
    require(request.kind == ExchangeKinds::RaidBoss &&
            award.huodongtype == ExchangeKinds::RaidBoss);
    int& honour = player.state<RaidState>().unspent;
    require(honour >= award.tiaojianshuliang, refusal::NoPoints);
    // Deducted before sendAwards(), which reads the same field and so shows the new balance.
    honour -= award.tiaojianshuliang;
    sendAwards(player);
    showGains(player, {giveItem(player, award.jiangliid, award.jianglinum)});
}

}  // namespace

void sendRaidBossStatus(Player& player) {
    const RaidState& raid = player.state<RaidState>();
    // Runs before raid.bossId is read below, because it clears an escaped boss; `raid` is a
    // reference and sees that change.
    const bool isDue = isBossDue(player);
    SPlayStatus message;
    message.playId = PlayType::RaidBoss;
    message.status = hasFeature(player, Feature::RaidBoss) && (isDue || raid.bossId != 0);
    // A boss that is due has no escape time yet, so the client gets the one it would have if the
    // player met it now.
    message.time = isDue ? player.world.now() + Stay : raid.escapeTime;
    player.send(message);
}

void addRaidBossRules(Rules& rules) {
    rules.on(sendBoss);
    rules.on(sendRanking);
    rules.on(sendAwards);
    rules.on(answerStatus);
    rules.on(attack);
    rules.on(buyAward);
    rules.entered.push_back(sendRaidBossStatus);
    rules.gainedLevel.push_back(sendRaidBossStatus);
    rules.created.push_back([](Player& player) {
        const int level = player.role.level;
        // Gives rivals a place in the ranking from the start: level 40 yields 1600 / 8 = 200
        // honour.
        if (player.kind == Player::Rival) player.state<RaidState>().honour = level * level / 8;
    });
}

}  // namespace server
