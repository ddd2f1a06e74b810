// The activities: meals, signing in, gifts for levels, the daily gift of a week or month card, and
// the rewards for topping up and for spending, which begin anew every few days.
#include "demo/server/Activities.h"

#include <algorithm>

#include "config/task.h"
#include "demo/server/Client.h"
#include "demo/server/Goods.h"
#include "protocols/Task.h"

namespace server {
namespace {

using task::ActivityKinds;

// The times of day at which the two meals begin. The first is served until the second begins, the
// second until midnight.
constexpr int64_t MealTimes[] = {11 * World::Hour, 19 * World::Hour};
constexpr int MealStamina = 30;
constexpr int SignInDays = 7;
constexpr int LevelsApart = 10;
constexpr int64_t Round = 3 * World::Day;

struct Marks {
    // The total of gold that the player had topped up, or spent, when the current round of rewards
    // began.
    int64_t before = 0;
    std::vector<int32_t> claimed;
};

struct ActivityState {
    bool hasEaten[2] = {};
    uint8_t signInDay = 1;
    bool hasSignedIn = false;
    int32_t giftLevel = 0;  // the level of the last gift taken
    // The remaining days of the week or month card, as the client shows them.
    int32_t toldCardDays = 0;
    Marks toppedUp;
    Marks spent;
};

ActivityState& stateOf(Player& player) {
    return player.state<ActivityState>();
}

// --- The state of the activities

// Returns whether the role has eaten the meal that is served now, as a pointer to the flag. Null
// before the day's first meal.
bool* servedMeal(Player& player) {
    const int64_t time = player.world.now() % World::Day;
    return time < MealTimes[0] ? nullptr : &stateOf(player).hasEaten[time >= MealTimes[1]];
}

bool hasLevelGift(Player& player) {
    const int level = stateOf(player).giftLevel + LevelsApart;
    return level <= player.role.level && task::GetcqiandaoconfigTableInstance().hasRecorder(level);
}

int64_t goldSpent(Player& player) {
    return player.state<Spending>().total[Currency::Gold];
}

template <class View> View viewOf(const World& world, const Marks& marks, int64_t gold) {
    return {static_cast<int32_t>(std::min<int64_t>(gold - marks.before, INT32_MAX)),
            world.now() + world.untilNext(Round), marks.claimed};
}

task::ChargeActivityView topUpOf(Player& player) {
    return viewOf<task::ChargeActivityView>(player.world, stateOf(player).toppedUp,
                                            player.role.chargeSum);
}

task::ConsumeActivityView spendingOf(Player& player) {
    return viewOf<task::ConsumeActivityView>(player.world, stateOf(player).spent,
                                             goldSpent(player));
}

template <class View> bool isOpen(const View& view, int mark) {
    return mark <= view.total && std::count(view.claimed.begin(), view.claimed.end(), mark) == 0;
}

template <class Table, class View> bool hasOpenMark(const Table& table, const View& view) {
    const std::vector<int>& marks = table.getRecorder(1).yuanbao;
    return std::any_of(marks.begin(), marks.end(), [&](int mark) { return isOpen(view, mark); });
}

task::ActivityInfo infoOf(Player& player, int id) {
    const ActivityState& state = stateOf(player);
    ZERU::Marshal::OctetsStream payload;
    if (id == ActivityKinds::Meals)
        payload.writeFields(task::LiangCaoActivity{state.hasEaten[0], state.hasEaten[1]});
    if (id == ActivityKinds::SignIn)
        payload.writeFields(task::QiandaoActivity{state.signInDay, state.hasSignedIn});
    if (id == ActivityKinds::LevelGifts)
        payload.writeFields(task::ShengjiActivity{state.giftLevel});
    if (id == ActivityKinds::TopUp) payload.writeFields(topUpOf(player));
    if (id == ActivityKinds::Spending) payload.writeFields(spendingOf(player));
    return {static_cast<uint8_t>(id), payload};
}

// When the days of the week or month card have changed, the whole role is sent first, since no
// smaller message updates them in the game.
void sendList(Player& player, uint8_t openId) {
    if (stateOf(player).toldCardDays != player.role.monthCardDays) sendRole(player);
    refreshActivityNews(player);
    task::SSendActivities reply;
    reply.openId = openId;
    for (const int id : idsOf(task::GetceventconfigTableInstance()))
        reply.activities.push_back(infoOf(player, id));
    player.send(reply);
}

void sendActivities(Player& player, const task::CRequestActivities&) {
    sendList(player, 0);
}

void sendTopUp(Player& player, const task::CRequestChargeActivity& = {}) {
    task::SSendChargeActivity reply;
    reply.activity = topUpOf(player);
    player.send(reply);
}

// --- Claims

void refreshActivity(Player& player, int id) {
    task::SRefreshActivities message;
    message.activity = infoOf(player, id);
    player.send(message);
}

// After a claim the client no longer shows that the activity has news, even if more can be claimed.
// So the server sends all news again.
void tellClaimed(Player& player, int id) {
    refreshActivity(player, id);
    refreshActivityNews(player);
    sendNews(player);
}

void giveGifts(Player& player, int id) {
    const auto& gifts = recordOf(task::GetcqiandaoconfigTableInstance(), id);
    showGains(player,
              {giveItem(player, gifts.item1, gifts.num1), giveItem(player, gifts.item2, gifts.num2),
               giveItem(player, gifts.item3, gifts.num3)});
}

void eat(Player& player, const task::CGetLiangCao&) {
    bool* const hasEaten = servedMeal(player);
    if (!hasEaten) refuse();
    require(!*hasEaten, refusal::AlreadyTaken);
    *hasEaten = true;
    give(player, Currency::Stamina, MealStamina);
    tellClaimed(player, ActivityKinds::Meals);
}

void signIn(Player& player, const task::CGetQiandaoReward&) {
    ActivityState& state = stateOf(player);
    require(!state.hasSignedIn, refusal::AlreadyTaken);
    state.hasSignedIn = true;
    giveGifts(player, state.signInDay);
    tellClaimed(player, ActivityKinds::SignIn);
}

void takeLevelGift(Player& player, const task::CGetLevelReward&) {
    require(hasLevelGift(player));
    giveGifts(player, stateOf(player).giftLevel += LevelsApart);
    tellClaimed(player, ActivityKinds::LevelGifts);
}

template <class Table, class View>
void takeMark(Player& player, const Table& table, const View& view, Marks& marks, int mark) {
    const auto& record = recordOf(table, 1);
    const size_t place =
        std::find(record.yuanbao.begin(), record.yuanbao.end(), mark) - record.yuanbao.begin();
    require(place < std::min(record.yuanbao.size(), record.items.size()) && mark <= view.total);
    require(isOpen(view, mark), refusal::AlreadyTaken);
    marks.claimed.push_back(mark);
    showGains(player, {giveItem(player, record.items[place])});
}

void takeTopUpReward(Player& player, const task::CGainChargeReward& request) {
    takeMark(player, task::GetcchargeconfigTableInstance(), topUpOf(player),
             stateOf(player).toppedUp, request.threshold);
    tellClaimed(player, ActivityKinds::TopUp);
    sendTopUp(player);
}

void takeSpendingReward(Player& player, const task::CGainConsumeReward& request) {
    takeMark(player, task::GetcconsumeconfigTableInstance(), spendingOf(player),
             stateOf(player).spent, request.threshold);
    tellClaimed(player, ActivityKinds::Spending);
}

void takeCardGift(Player& player, const task::CMonthCardGet&) {
    require(player.role.monthCardFlag1, refusal::AlreadyTaken);
    player.role.monthCardFlag1 = 0;
    showGains(player, {giveItem(player, KnownItems::MonthCardGift)});
    player.send(task::SMonthCardGet());
    refreshActivityNews(player);
}

// --- Time

void beginDay(Player& player) {
    ActivityState& state = stateOf(player);
    state.hasEaten[0] = state.hasEaten[1] = false;
    state.signInDay = state.hasSignedIn ? state.signInDay % SignInDays + 1 : 1;
    state.hasSignedIn = false;
    if (state.toldCardDays > 0) --state.toldCardDays;  // the client counts them down, too
    if (player.world.now() % Round == 0) {
        state.toppedUp = {player.role.chargeSum, {}};
        state.spent = {goldSpent(player), {}};
    }
    for (const int id : {ActivityKinds::Meals, ActivityKinds::SignIn, ActivityKinds::TopUp,
                         ActivityKinds::Spending})
        refreshActivity(player, id);
    refreshActivityNews(player);
}

void announceMeals(World& world) {
    world.every(World::Hour, [&world] {
        for (Player& player : world.players())
            if (player.isOnline()) refreshActivityNews(player);
    });
}

}  // namespace

void refreshActivityNews(Player& player) {
    const bool* const hasEaten = servedMeal(player);
    const bool hasTopUpReward = hasOpenMark(task::GetcchargeconfigTableInstance(), topUpOf(player));
    const bool hasSpendingReward =
        hasOpenMark(task::GetcconsumeconfigTableInstance(), spendingOf(player));

    setNews(player, NewsIds::Meal, hasEaten && !*hasEaten);
    setNews(player, NewsIds::SignIn, !stateOf(player).hasSignedIn);
    setNews(player, NewsIds::LevelGift, hasLevelGift(player));
    setNews(player, NewsIds::TopUp, hasTopUpReward);
    setNews(player, NewsIds::MonthCard, player.role.monthCardFlag1 != 0);
    setNews(player, NewsIds::Spending, hasSpendingReward);
}

void showMonthCard(Player& player) {
    sendList(player, ActivityKinds::MonthCard);
}

void addActivitiesRules(Rules& rules) {
    rules.on(sendActivities);
    rules.on(sendTopUp);
    rules.on(eat);
    rules.on(signIn);
    rules.on(takeLevelGift);
    rules.on(takeTopUpReward);
    rules.on(takeSpendingReward);
    rules.on(takeCardGift);
    rules.started.push_back(announceMeals);
    rules.entered.push_back(refreshActivityNews);
    rules.entered.push_back(
        [](Player& player) { stateOf(player).toldCardDays = player.role.monthCardDays; });
    rules.gainedLevel.push_back(refreshActivityNews);
    rules.newDay.push_back(beginDay);
}

}  // namespace server
