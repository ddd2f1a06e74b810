// Achievements, the presents of a role's first days, and the rewards for the days of a month.
#include <ctime>

#include "config/task.h"
#include "demo/server/Friendships.h"
#include "demo/server/Goods.h"
#include "demo/server/Stats.h"
#include "protocols/Task.h"

namespace server {
namespace {

// --- Achievements

using task::AchievementStates;
using task::ClaimStates;
using Pages = task::AchievementPages;

// The hundreds digit of an achievement's id tells what it counts.
enum Measure { Level = 1, Power, Heroes, SilverSpent, GoldSpent, VipLevel, Friends };

struct AchievementClaims {
    std::set<std::pair<int, int>> taken;  // page and id
};

// Kept by the world: the first player to reach each achievement, by camp and id. Camp 0 stands for
// the whole server.
struct Firsts {
    std::map<std::pair<int, int>, Player*> players;
};

int64_t measure(Player& player, int achievement) {
    switch (achievement / 100) {
        case Level:
            return player.role.level;
        case Power:
            return powerOf(player);
        case Heroes:
            return static_cast<int64_t>(player.state<KnownHeroes>().ids.size());
        case SilverSpent:
            return player.state<Spending>().total[Currency::Silver];
        case GoldSpent:
            return player.state<Spending>().total[Currency::Gold];
        case VipLevel:
            return player.role.vipLevel;
        case Friends:
            return static_cast<int64_t>(player.state<Friendships>().friends.size());
        default:
            return 0;
    }
}

// Returns the player who is shown as the achiever, or null. On the personal page this is `player`,
// on the others the first player of the camp or of the server who reached the achievement.
template <class Record> Player* achieverOf(Player& player, int page, const Record& record) {
    const bool isReached = measure(player, record.id) >= record.needvalue;
    if (page == Pages::Personal) return isReached ? &player : nullptr;
    const int camp = page == Pages::Camp ? player.role.camp : 0;
    Player*& first = player.world.state<Firsts>().players[{camp, record.id}];
    if (!first && isReached) first = &player;
    return first;
}

template <class Table> std::vector<task::GlobalAchievementInfo> achievementsOf(Player& player,
                                                                               int page,
                                                                               const Table& table) {
    std::vector<task::GlobalAchievementInfo> all;
    for (const int id : idsOf(table)) {
        const Player* const achiever = achieverOf(player, page, table.getRecorder(id));
        if (!achiever) {
            all.push_back({id, AchievementStates::NotReached, {}, 0});
            continue;
        }
        const bool isTaken = player.state<AchievementClaims>().taken.count({page, id}) > 0;
        const int state = achiever != &player ? AchievementStates::ReachedByOther
                          : isTaken           ? AchievementStates::Claimed
                                              : AchievementStates::Claimable;
        all.push_back({id, state, achiever->role.roleName, achiever->role.camp});
    }
    return all;
}

std::vector<task::GlobalAchievementInfo> achievementsOf(Player& player, int page) {
    if (page == Pages::Personal)
        return achievementsOf(player, Pages::Personal, task::GetcgerenchengjiuTableInstance());
    if (page == Pages::Camp)
        return achievementsOf(player, Pages::Camp, task::GetccampchengjiuTableInstance());
    require(page == Pages::Global);
    return achievementsOf(player, Pages::Global, task::GetcquanfuchengjiuTableInstance());
}

// Records which achievements the player is the first to have reached: achievementsOf() does that
// for each achievement that it lists.
void settleFirsts(Player& player) {
    achievementsOf(player, Pages::Global);
    achievementsOf(player, Pages::Camp);
}

void sendPage(Player& player, int page) {
    task::SSendGlobalAchievementInfo ofServer;
    task::SSendPersonalAchievementInfo ofRole;
    task::SSendCampAchievementInfo ofCamp;
    ofServer.achievements = achievementsOf(player, page);
    for (const auto& entry : ofServer.achievements) {
        ofRole.achievements.push_back({entry.id, entry.state});
        ofCamp.achievements.push_back({entry.id, entry.state, entry.name});
    }
    const aio::Protocol* const pages[] = {&ofServer, &ofRole, &ofCamp};
    player.send(*pages[page]);
}

void sendAchievements(Player& player, const task::CGetAchievementInfo& request) {
    sendPage(player, request.page);
}

Gains giveAwards(Player& player, int page, int id) {
    if (page == Pages::Personal) {
        const auto& record = task::GetcgerenchengjiuTableInstance().getRecorder(id);
        return {giveItem(player, record.itemid, 1, record.itemcolor)};
    }
    if (page == Pages::Camp) {
        const auto& record = task::GetccampchengjiuTableInstance().getRecorder(id);
        return {giveItem(player, record.itemid1, 1, record.itemcolor1)};
    }
    const auto& record = task::GetcquanfuchengjiuTableInstance().getRecorder(id);
    return {giveItem(player, record.itemid1, 1, record.itemcolor1),
            giveItem(player, record.itemid2, 1, record.itemcolor2)};
}

void announceAchievements(Player& player) {
    for (const int page : {Pages::Personal, Pages::Global, Pages::Camp})
        for (const auto& entry : achievementsOf(player, page))
            if (entry.state == AchievementStates::Claimable)
                return player.send(task::SIsAchievementExist());
}

void takeAward(Player& player, const task::CGetAchievementAward& request) {
    int state = AchievementStates::NotReached;
    for (const auto& entry : achievementsOf(player, request.page))
        if (entry.id == request.id) state = entry.state;
    require(state != AchievementStates::Claimed, refusal::AlreadyTaken);
    require(state == AchievementStates::Claimable);
    player.state<AchievementClaims>().taken.insert({request.page, request.id});
    sendPage(player, request.page);
    showGains(player, giveAwards(player, request.page, request.id));
    announceAchievements(player);
}

// --- The presents of the first days, which stay available until they are taken

constexpr int VeteransDays = 3;

struct RookieState {
    int day = 1;
    std::set<int> taken;

    uint8_t stateOf(int id) const {
        return taken.count(id) ? ClaimStates::Taken
               : id <= day     ? ClaimStates::Open
                               : ClaimStates::Closed;
    }
};

void announcePresents(Player& player) {
    bool isWaiting = false;
    for (const int id : idsOf(task::GetCRookieConfigTableInstance()))
        isWaiting |= player.state<RookieState>().stateOf(id) == ClaimStates::Open;
    setNews(player, NewsIds::Rewards, isWaiting);
}

void sendPresents(Player& player, const task::CGetRookieActivity& = {}) {
    task::SGetRookieActivity reply;
    for (const int id : idsOf(task::GetCRookieConfigTableInstance()))
        reply.rewards.push_back({id, player.state<RookieState>().stateOf(id)});
    player.send(reply);
}

void takePresent(Player& player, const task::CGetRookieActivityAward& request) {
    const auto& present = recordOf(task::GetCRookieConfigTableInstance(), request.id);
    RookieState& state = player.state<RookieState>();
    require(state.stateOf(present.id) != ClaimStates::Taken, refusal::AlreadyTaken);
    require(state.stateOf(present.id) == ClaimStates::Open);
    state.taken.insert(present.id);
    sendPresents(player);
    showGains(player, {giveItem(player, present.itemId)});
    announcePresents(player);
    // The client removed its mark for the presents when the player opened their page, even if more
    // can be claimed. So the marks are sent again.
    sendNews(player);
}

// --- The rewards for the days of a month. The ids of single days are their numbers.

constexpr int MakeUpPrice = 20;  // gold, for the reward of a missed day
// For this time after midnight, the reward of the day before is still free, since the player may
// have tapped on it in time. This does not hold on the first day of a month.
constexpr int64_t MidnightGrace = 10 * World::Second;

struct MonthState {
    std::set<int> taken;
    int days = 0;  // how many of the taken rewards are for single days
};

int dayOfMonth(int64_t time) {
    const std::time_t seconds = time / World::Second;
    std::tm date{};
    gmtime_r(&seconds, &date);
    return date.tm_mday;
}

task::DengluActivity dayOf(Player& player, const task::csigninconfig& reward) {
    const MonthState& state = player.state<MonthState>();
    const int today = dayOfMonth(player.world.now());
    if (state.taken.count(reward.id)) return {reward.id, 0, ClaimStates::Taken};
    if (reward.needtime > 0)
        return {reward.id, 0,
                state.days >= reward.needtime ? ClaimStates::Open : ClaimStates::Closed};
    if (reward.id < today) return {reward.id, MakeUpPrice, ClaimStates::Expired};
    return {reward.id, 0, reward.id == today ? ClaimStates::Open : ClaimStates::Closed};
}

void sendMonth(Player& player, const task::CGetDengluActivity& = {}) {
    const auto& rewards = task::GetcsigninconfigTableInstance();
    task::SGetDengluActivity reply;
    for (const int id : idsOf(rewards))
        reply.days.push_back(dayOf(player, rewards.getRecorder(id)));
    player.send(reply);
}

void takeDay(Player& player, const task::CGetDengluActivityReward& request) {
    const auto& reward = recordOf(task::GetcsigninconfigTableInstance(), request.id);
    const task::DengluActivity day = dayOf(player, reward);
    require(day.state != ClaimStates::Taken, refusal::AlreadyTaken);
    require(day.state != ClaimStates::Closed);
    const bool wasToday = reward.id == dayOfMonth(player.world.now() - MidnightGrace);
    take(player, Currency::Gold, wasToday ? 0 : day.price);
    MonthState& state = player.state<MonthState>();
    state.taken.insert(reward.id);
    state.days += reward.needtime == 0;
    sendMonth(player);
    showGains(player, {giveItem(player, reward.itemId)});
}

void beginDay(Player& player) {
    ++player.state<RookieState>().day;
    announcePresents(player);
    if (dayOfMonth(player.world.now()) == 1) player.state<MonthState>() = {};
}

void ageVeterans(Player& player) {
    if (player.kind != Player::Newcomer) player.state<RookieState>().day = VeteransDays;
}

}  // namespace

void addRewardsRules(Rules& rules) {
    rules.on(sendAchievements);
    rules.on(takeAward);
    rules.on(sendPresents);
    rules.on(takePresent);
    rules.on(sendMonth);
    rules.on(takeDay);
    rules.created.push_back(ageVeterans);
    rules.created.push_back(settleFirsts);
    rules.answered.push_back(settleFirsts);
    rules.entered.push_back(announceAchievements);
    rules.entered.push_back(announcePresents);
    rules.gainedLevel.push_back(announceAchievements);
    rules.newDay.push_back(beginDay);
}

}  // namespace server
