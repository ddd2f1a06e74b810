// Tests the rewards for the days of a month, the presents of the first days, the awards for
// achievements, the lucky wheel, the free draws of heroes, and the hero catalogue.
#include <gmock/gmock.h>

#include "protocols/Heroes.h"
#include "protocols/Role.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
namespace turntable = play::turntable;

class RewardsTest : public ServerTest {
protected:
    // If no item was shown, at() throws and the test fails.
    int shownItem() const { return received<item::SShowAddItem>().at(0).items.at(0).itemId; }
};

TEST_F(RewardsTest, ThreeSignedDaysOpenTheRewardForThree) {
    // The clock starts on the tenth of a month.
    const Player& player = enter("veteran");
    const int gold = player.role.yuanbao;
    task::CGetDengluActivityReward claim;
    // Each entry reads as id, price in gold and state: 1 can be taken, 2 is taken, 3 can be made
    // up for gold, 4 is closed. Claims are answered with a new list, so this also works after
    // them.
    const auto month = [&] { return told<task::SGetDengluActivity>().at(0); };
    request(task::CGetDengluActivity());
    EXPECT_THAT(month(), HasSubstr("(9 20 3) (10 0 1) (11 0 4)"));
    // Today is free, while the two days before it cost 20 gold each. The reward for three days,
    // 101, must stay closed until the third claim.
    for (const int day : {10, 9, 8}) {
        EXPECT_THAT(month(), HasSubstr("(101 0 4) (102 0 4)"));
        claim.id = day;
        EXPECT_EQ(request(claim), 0);
    }
    EXPECT_THAT(month(), HasSubstr("(7 20 3) (8 0 2) (9 0 2) (10 0 2) (11 0 4)"));
    EXPECT_THAT(month(), HasSubstr("(101 0 1) (102 0 4)"));
    EXPECT_EQ(player.role.yuanbao, gold - 2 * 20);
    claim.id = 102;
    EXPECT_EQ(request(claim), refusal::Impossible);
    claim.id = 101;
    EXPECT_EQ(request(claim), 0);
    EXPECT_EQ(shownItem(), 3801);
    EXPECT_THAT(month(), HasSubstr("(101 0 2) (102 0 4)"));

    // 10 + 21 = 31, which is a first only because this month has 30 days.
    world.advanceTo(world.now() + 21 * World::Day);  // the first of the next month
    request(task::CGetDengluActivity());
    EXPECT_THAT(month(), HasSubstr("{(1 0 1) (2 0 4)"));
    EXPECT_THAT(month(), HasSubstr("(101 0 4)"));
}

TEST_F(RewardsTest, TheMarkOfThePresentsGoesWithTheLastOfThem) {
    enter("veteran");  // the first three presents are open
    for (int id = 1; id <= 3; ++id) {
        request(task::CGetRookieActivity());
        EXPECT_THAT(told<task::SGetRookieActivity>().at(0),
                    HasSubstr("(" + std::to_string(id) + " 1)"));
        task::CGetRookieActivityAward claim;
        claim.id = id;
        EXPECT_EQ(request(claim), 0);
        // The mark for rewards comes first in the list while a present is open. After the third
        // claim another mark must be in front, since front() needs a list that is not empty.
        EXPECT_EQ(received<SNotifyNew>().back().ids.front() == NewsIds::Rewards, id < 3);
    }
    EXPECT_THAT(told<task::SGetRookieActivity>(),
                ElementsAre("{(1 2) (2 2) (3 2) (4 4) (5 4) (6 4) (7 4)}"));
    // The fourth present opens with the new day, and the mark comes back without a request.
    world.advanceTo(world.now() + World::Day);
    EXPECT_EQ(received<SNotifyNew>().back().ids.front(), int{NewsIds::Rewards});
}

TEST_F(RewardsTest, AFirstOfItsCampIsAnnouncedUntilItsAwardIsTaken) {
    Player& player = enter("ann");
    player.role.level = 75;  // above the level of all rivals
    task::CGetAchievementAward claim;
    for (const int page : {task::AchievementPages::Global, task::AchievementPages::Personal}) {
        claim.page = page;
        // Takes whatever is open on the other two pages and ignores the refusals. An award left
        // there could be announced too and spoil the check for silence at the end.
        for (claim.id = 100; claim.id < 800; ++claim.id) request(claim);
    }
    enter("ann");
    // The count below must cover the next login alone.
    messages.clear();
    enter("ann");
    EXPECT_EQ(received<task::SIsAchievementExist>().size(), 1u);
    claim.page = task::AchievementPages::Camp;
    claim.id = 101;
    EXPECT_EQ(request(claim), 0);
    EXPECT_THAT(told<task::SSendCampAchievementInfo>().at(0), HasSubstr("(101 2 ann)"));
    EXPECT_EQ(shownItem(), 3803);
    EXPECT_EQ(received<item::SShowAddItem>().at(0).items.size(), 1u);
    messages.clear();
    enter("ann");
    EXPECT_TRUE(received<task::SIsAchievementExist>().empty());
}

TEST_F(RewardsTest, EightDrawsEmptyAWheelTheSpecialOnesFromTheBestPrizeOn) {
    const Player& player = enter("veteran");
    const int64_t silver = player.role.money;
    turntable::CMainView look;
    look.wheel = 1;
    turntable::CTurnTable draw;
    draw.kind = turntable::DrawKinds::Special;
    // One bit for each place that is still full, with place 1 as the highest of the eight.
    unsigned open = 0xFF;
    for (int number = 1; number <= 8; ++number) {
        EXPECT_EQ(request(draw), 0);
        // A copy, because the request for the view below brings new messages.
        const auto result = received<turntable::STurnTable>().at(0);
        // Places 4 to 8 come up in the first five draws, and places 1 to 3 in the last three.
        EXPECT_EQ(result.place > 3, number <= 5) << int{result.place};
        EXPECT_EQ(ownItem(*client->player(), bagOf(result.itemId), result.itemKey).itemId,
                  result.itemId);
        request(look);
        // Place 4 clears 1 << 4, so 255 becomes 239. Subtracting instead of masking makes a place
        // that is drawn twice spoil the number. After the eighth draw the wheel is full again,
        // hence 0xFF rather than 0.
        open -= 1U << (8 - result.place);
        EXPECT_THAT(told<turntable::SMainView>(),
                    ElementsAre("1 1 " + std::to_string(number < 8 ? open : 0xFF)));
    }
    // Each draw costs 20,000 more than the one before, 720,000 in all.
    EXPECT_EQ(silver - player.role.money, 20'000 * (1 + 2 + 3 + 4 + 5 + 6 + 7 + 8));
}

TEST_F(RewardsTest, TheNextFreeDrawsAreToldAtEachLogin) {
    enter("veteran");
    hero::SSendFreeSelectTime times;
    times.copperDraws = 1;
    // Kind 1 fills the gold time, 2 the silver and 3 the copper, so the order here must follow the
    // kinds.
    int64_t* const fields[] = {&times.goldTime, &times.silverTime, &times.copperTime};
    for (int kind = 1; kind <= 3; ++kind) {
        hero::CSelectHero draw;
        draw.kind = static_cast<uint8_t>(kind);
        request(draw);
        *fields[kind - 1] = received<hero::SSelectHero>().at(0).freeTime;
    }
    EXPECT_EQ(times.goldTime, world.now() + 48 * World::Hour);
    EXPECT_EQ(times.silverTime, world.now() + 24 * World::Hour);
    EXPECT_EQ(times.copperTime, world.now() + 10 * World::Minute);
    messages.clear();
    enter("veteran");
    // The whole text is compared, so the times told at login must be the very ones that the draws
    // returned.
    EXPECT_THAT(told<hero::SSendFreeSelectTime>(), ElementsAre(textOf(times)));
}

TEST_F(RewardsTest, TheHandbookMarksEachHeroThatARoleHasHad) {
    // In the hero catalogue, the new role's own hero is the sixth, and the two heroes below are the
    // second and the 34th.
    Player& player = enter("new");
    giveHero(player, 9102);
    giveHero(player, 9502);
    request(hero::CTuJianHeros());
    const auto marks = received<hero::STuJianHeros>().at(0).collected;
    // Each number marks 32 heroes from its highest bit down. The second hero is 0x4000'0000 and
    // the sixth 0x0400'0000, together 0x4400'0000; the 34th is the second bit of the next number.
    EXPECT_THAT(marks, ElementsAre(0x4400'0000, 0x4000'0000));
}

}  // namespace
}  // namespace server
