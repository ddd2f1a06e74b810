#include "protocols/Chips.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/RaidBoss.h"
#include "protocols/Task.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

class ChecklistTest : public ServerTest {
protected:
    // Expects that the last request brought the page of the checklist with these values. `goals`
    // has a 1 for each goal that is reached, and a 0 for each other goal.
    void expectPage(int rewardState, const std::list<int32_t>& goals) {
        const auto pages = received<attr::SStronger>();
        ASSERT_EQ(pages.size(), 1u);
        EXPECT_EQ(pages[0].rewardState, rewardState);
        EXPECT_EQ(pages[0].goals, goals);
    }
};

TEST_F(ChecklistTest, EachGoalIsTickedAndAllFiveTogetherPayOnceADay) {
    constexpr int Piece = 4157;
    Player& player = enter("veteran");
    chips::msg::CRefreshChipsRoleInfo search;
    search.itemId = Piece;
    search.itemKey = giveItem(player, Piece).itemKey;
    request(search);
    // With default values, the opponent is the computer's fighter, who is always offered.
    const chips::msg::CChipsFight snatch;
    task::CBeginHeroTimeTask training;
    training.heroKey = player.role.troops.front().heroKey;
    training.taskId = training.slot = 1;
    fight::msg::CBeginBloodFight battle;
    battle.opponent = 1;
    const play::explore::CExplore exploration;
    const play::raidboss::CMainView bossPage;

    std::list<int32_t> goals(5);
    auto next = goals.begin();
    for (const aio::Protocol* goal : std::initializer_list<const aio::Protocol*>{
             &training, &snatch, &battle, &exploration, &bossPage}) {
        EXPECT_EQ(request(attr::CGetStrongerAward()), refusal::Impossible);
        EXPECT_EQ(request(*goal), 0);
        *next++ = 1;
        request(attr::CStronger());
        expectPage(
            next == goals.end() ? attr::RewardStates::Claimable : attr::RewardStates::NotReached,
            goals);
    }
    const int gold = player.role.yuanbao;
    EXPECT_EQ(request(attr::CGetStrongerAward()), 0);
    expectPage(attr::RewardStates::Claimed, goals);
    EXPECT_EQ(request(attr::CGetStrongerAward()), refusal::AlreadyTaken);
    EXPECT_EQ(player.role.yuanbao, gold + 50);

    world.advanceTo(world.now() + World::Day);
    request(attr::CStronger());
    expectPage(attr::RewardStates::NotReached, std::list<int32_t>(5));
}

}  // namespace
}  // namespace server
