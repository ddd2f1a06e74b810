// Tests the activities of the events window: their contents, their rewards, and their news.
#include <gmock/gmock.h>

#include "protocols/Exchange.h"
#include "protocols/Task.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using namespace task;
using testing::ElementsAre;
using testing::IsEmpty;

class ActivitiesTest : public ServerTest {
protected:
    // Reads an activity from the recorded messages. `View` is the type of its payload.
    template <class View> View shown(int id) {
        // Each full list replaces the one before it, and single refreshes are appended after it.
        // The search from the back therefore finds the last refresh of the activity first, and
        // falls back on the latest list if there is none.
        std::vector<ActivityInfo> infos;
        for (const auto& list : received<SSendActivities>()) infos = list.activities;
        for (const auto& refresh : received<SRefreshActivities>())
            infos.push_back(refresh.activity);
        // If nothing was recorded for the id, the test is marked as failed but runs on with a view
        // that nobody has filled in, so later expectations about it mean nothing.
        View view;
        const auto last = std::find_if(infos.rbegin(), infos.rend(),
                                       [id](const ActivityInfo& info) { return info.id == id; });
        if (last == infos.rend())
            ADD_FAILURE() << "nothing about the activity " << id;
        else
            ZERU::Marshal::OctetsStream(last->payload).readFields(view);
        return view;
    }
    template <class View> View listed(int id) {
        request(CRequestActivities());
        return shown<View>(id);
    }
    // The ids and counts of the items in the recorded SShowAddItem messages.
    std::vector<std::pair<int, int>> gains() {
        std::vector<std::pair<int, int>> gains;
        for (const auto& message : received<item::SShowAddItem>())
            for (const auto& gain : message.items) gains.emplace_back(gain.itemId, gain.itemNum);
        return gains;
    }
    void waitUntil(int64_t time) {
        // Clearing first means that whatever `received` returns afterwards was sent during the
        // wait, without a request. Several tests rely on this to show that news arrives unasked.
        messages.clear();
        world.advanceTo(time);
    }
    void waitForMidnight() { waitUntil(world.now() + world.untilNext(World::Day)); }

    // Claims the first two rewards for topping up, or for spending. They are given at 60 and at 300
    // gold, which `addGold` tops up or spends. The count begins anew at `end`.
    template <class View, class Claim>
    void playRound(int id, int newsId, int64_t end, const std::function<void(int)>& addGold) {
        constexpr int FirstPrize = 3801, SecondPrize = 3802;
        const auto claim = [this](int mark) {
            Claim message;
            message.threshold = mark;
            return request(message);
        };
        // Covers both sides of a mark: 59 gold is one short of 60 and is refused, one more reaches
        // it exactly. Another 240 makes 60 + 240 = 300, the second mark. The total must thus be 0
        // at the start, or the first refusal fails.
        const View fresh = listed<View>(id);
        EXPECT_EQ(std::tuple(fresh.total, fresh.endTime), std::tuple(0, end));
        EXPECT_THAT(fresh.claimed, IsEmpty());
        addGold(59);
        EXPECT_EQ(claim(60), refusal::Impossible);
        addGold(1);
        EXPECT_EQ(claim(60), 0);
        EXPECT_THAT(gains(), ElementsAre(std::pair(FirstPrize, 1)));
        EXPECT_EQ(claim(60), refusal::AlreadyTaken);
        addGold(240);
        EXPECT_EQ(listed<View>(id).total, 300);
        // The mark stands while a reached reward is unclaimed, and goes out once 300 is claimed
        // too.
        EXPECT_TRUE(isMarked(newsId));
        EXPECT_EQ(claim(300), 0);
        EXPECT_THAT(gains(), ElementsAre(std::pair(SecondPrize, 1)));
        EXPECT_FALSE(isMarked(newsId));
        // `shown` sends no request here: the claim itself must have brought the updated activity.
        EXPECT_THAT(shown<View>(id).claimed, ElementsAre(60, 300));
    }
};

TEST_F(ActivitiesTest, EachDayServesAMealAtElevenAndOneAtNineteen) {
    const Player& player = enter("veteran");
    EXPECT_EQ(request(CGetLiangCao()), refusal::Impossible) << "it is ten";
    for (int day = 1; day <= 2; ++day) {
        // Cuts the hours off the current time. At the start this gives a midnight already past; on
        // the second day the clock stands at midnight, so the remainder is 0.
        const int64_t midnight = world.now() - world.now() % World::Day;
        for (const int hour : {11, 19}) {
            waitUntil(midnight + hour * World::Hour);
            EXPECT_TRUE(isMarked(NewsIds::Meal)) << hour;
            // `player` refers to the live state, so the old stamina has to be copied before the
            // meal adds 30.
            const int stamina = player.role.tili;
            EXPECT_EQ(request(CGetLiangCao()), 0);
            EXPECT_EQ(player.role.tili, stamina + 30);
            const auto meals = shown<LiangCaoActivity>(ActivityKinds::Meals);
            EXPECT_EQ(meals.claimed1, 1);
            // The later meal is still open at eleven, so the comparison yields 0 then and 1 at
            // nineteen.
            EXPECT_EQ(meals.claimed2, hour == 19);
            EXPECT_FALSE(isMarked(NewsIds::Meal));
        }
        waitForMidnight();
        // The wait has cleared the record, so this activity was sent at midnight of its own
        // accord, with both meals open again.
        const auto meals = shown<LiangCaoActivity>(ActivityKinds::Meals);
        EXPECT_EQ(meals.claimed1 + meals.claimed2, 0);
    }
}

TEST_F(ActivitiesTest, SigningInPaysMoreEachDayOfAWeekAndBeginsAnewAfterAGap) {
    constexpr int Silver = 3007, Silk = 3208, Stew = 3001;
    enter("veteran");
    // After the seventh day the row goes back to 1, although no day was missed. `days` is the day
    // whose reward is due, or the one just claimed, so it is the same before and after the claim.
    for (const int day : {1, 2, 3, 4, 5, 6, 7, 1, 2}) {
        const auto before = listed<QiandaoActivity>(ActivityKinds::SignIn);
        EXPECT_EQ(std::tuple(before.days, before.claimedToday), std::tuple(day, 0));
        EXPECT_EQ(request(CGetQiandaoReward()), 0);
        // Silver and silk grow with the day. By integer division the third item comes once on days
        // 1 to 3 and twice on days 4 to 7.
        EXPECT_THAT(gains(), ElementsAre(std::pair(Silver, day), std::pair(Silk, day),
                                         std::pair(Stew, 1 + day / 4)));
        const auto after = shown<QiandaoActivity>(ActivityKinds::SignIn);
        EXPECT_EQ(std::tuple(after.days, after.claimedToday), std::tuple(day, 1));
        EXPECT_FALSE(isMarked(NewsIds::SignIn));
        waitForMidnight();
        EXPECT_TRUE(isMarked(NewsIds::SignIn));
    }
    // The loop has claimed day 2 and passed a midnight already. This second midnight ends a day
    // without a claim, so the count falls back to 1 instead of going on to 3.
    waitForMidnight();
    EXPECT_EQ(shown<QiandaoActivity>(ActivityKinds::SignIn).days, 1);
}

TEST_F(ActivitiesTest, EachTenLevelsBringAGreaterGift) {
    enter("veteran");
    for (int gift = 1; gift <= 3; ++gift) {
        // `level` is that of the last gift taken: 0 before the first, then 10 and 20. Each claim
        // raises it by 10.
        EXPECT_EQ(listed<ShengjiActivity>(ActivityKinds::LevelGifts).level, 10 * (gift - 1));
        EXPECT_EQ(request(CGetLevelReward()), 0);
        EXPECT_EQ(gains().at(0).second, gift);
        EXPECT_EQ(shown<ShengjiActivity>(ActivityKinds::LevelGifts).level, 10 * gift);
        // A further gift is waiting after the first and second claims. After the third none is
        // left, so the mark goes out and the claim below is refused.
        EXPECT_EQ(isMarked(NewsIds::LevelGift), gift < 3);
    }
    EXPECT_EQ(request(CGetLevelReward()), refusal::Impossible);
}

TEST_F(ActivitiesTest, ToppingUpAndSpendingPayAtEachMarkOnceInThreeDays) {
    Player& player = enter("veteran");
    // The total for topping up follows this sum, which the first callback raises directly.
    // Starting from 0 keeps the marks in `playRound` exact.
    player.role.chargeSum = 0;
    const auto expectRoundUntil = [&](int64_t end) {
        playRound<ChargeActivityView, CGainChargeReward>(
            ActivityKinds::TopUp, NewsIds::TopUp, end,
            [&](int gold) { player.role.chargeSum += gold; });
        playRound<ConsumeActivityView, CGainConsumeReward>(
            ActivityKinds::Spending, NewsIds::Spending, end,
            [&](int gold) { take(player, Currency::Gold, gold); });
    };
    // The running round ends at the second midnight from now. One midnight must therefore leave
    // both totals at 300, and the second must reset them and set an end three days later.
    const int64_t end = world.now() + world.untilNext(World::Day) + World::Day;
    expectRoundUntil(end);
    waitForMidnight();
    EXPECT_EQ(shown<ChargeActivityView>(ActivityKinds::TopUp).total, 300);
    EXPECT_EQ(shown<ConsumeActivityView>(ActivityKinds::Spending).total, 300);
    waitForMidnight();
    expectRoundUntil(end + 3 * World::Day);
}

TEST_F(ActivitiesTest, AMonthCardGivesAPresentEachDay) {
    enter("veteran");
    // The request only opens the purchase; the card takes effect with the payment that follows.
    request(exchange::CBuyMonthCard());
    pay(102);
    EXPECT_EQ(received<SSendActivities>().at(0).openId, ActivityKinds::MonthCard);
    // The second pass shows that midnight makes the present available again after it was taken and
    // a repeated claim was refused.
    for (int day = 1; day <= 2; ++day) {
        EXPECT_TRUE(isMarked(NewsIds::MonthCard)) << day;
        EXPECT_EQ(request(CMonthCardGet()), 0);
        EXPECT_EQ(gains().size(), 1u);
        EXPECT_EQ(received<SMonthCardGet>().size(), 1u);
        EXPECT_FALSE(isMarked(NewsIds::MonthCard));
        EXPECT_EQ(request(CMonthCardGet()), refusal::AlreadyTaken);
        waitForMidnight();
    }
}

}  // namespace
}  // namespace server
