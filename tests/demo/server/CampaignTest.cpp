// Tests the campaign: its battles and chapters, the sweeps (rewards of a mastered battle without a
// fight), and the help of a captain who is lent for a battle.
#include <gmock/gmock.h>

#include "demo/server/Fight.h"
#include "demo/server/Friendships.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Helper.h"
#include "protocols/Stage.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using testing::ElementsAre;

// Sends requests that name a battle by its id and reads the answers. A request returns 0 when it
// is granted and the number of a refusal otherwise. The messages that can be read afterwards are
// those of the last request.
class CampaignTest : public ServerTest {
protected:
    template <class Request> int ask(int id) {
        Request message;
        message.battleId = static_cast<int16_t>(id);
        return request(message);
    }
    int fight(int battle) { return ask<stage::CFightStageBattle>(battle); }
    // Has to be called before the next request, whose messages replace these. If no script has
    // come, at(0) throws and the test fails, rather than going on with an empty result.
    fight::BattleResult result() const {
        return received<fight::msg::SSendBattleScript>().at(0).result;
    }
};

TEST_F(CampaignTest, EachFirstVictoryOpensTheNextBattleAndTheLastOneTheNextChapter) {
    Player& player = enter("veteran");
    give(player, Currency::Stamina, 100);
    for (int number = 1; number <= 9; ++number) {
        const std::string battle = std::to_string(1040 + number);
        const std::string next = std::to_string(1041 + number);
        const std::string stars = std::to_string(3 * number);
        // An assertion that ends the test, because a lost battle would leave the next one closed
        // and make the later rounds fail as well.
        ASSERT_EQ(fight(1040 + number), 0);
        // Battle 1041 brings "104 0 3 0", its own entry with 3 stars and 1 fight, and (1042 0 0)
        // for the battle that is now open. After the ninth, the chapter has 9 * 3 = 27 stars and
        // its second value turns to 1. Chapter 105 then appears instead of a tenth battle.
        if (number < 9) {
            EXPECT_THAT(told<stage::SRefreshStage>(), ElementsAre("104 0 " + stars + " 0"));
            EXPECT_THAT(told<stage::SRefreshStageBattle>(),
                        ElementsAre("(" + battle + " 3 1)", "(" + next + " 0 0)"));
        } else {
            EXPECT_THAT(told<stage::SRefreshStage>(), ElementsAre("104 1 27 0", "105 0 0 0"));
            EXPECT_THAT(told<stage::SRefreshStageBattle>(), ElementsAre("(1049 3 1)"));
        }
    }
    // A battle that is won again only raises its count of fights. The chapter stays at 27 stars,
    // and 1043 is not announced a second time.
    EXPECT_EQ(fight(1042), 0);
    EXPECT_THAT(told<stage::SRefreshStage>(), ElementsAre("104 1 27 0"));
    EXPECT_THAT(told<stage::SRefreshStageBattle>(), ElementsAre("(1042 3 2)"));

    stage::CEnterStage visit;
    visit.stageId = 104;
    request(visit);
    EXPECT_THAT(told<stage::SEnterStage>(),
                ElementsAre("104 {(1049 3 1) (1048 3 1) (1047 3 1) (1046 3 1) (1045 3 1) "
                            "(1044 3 1) (1043 3 1) (1042 3 2) (1041 3 1)}"));
}

TEST_F(CampaignTest, AVictoryPaysWhatItsResultShows) {
    Player& player = enter("veteran");
    // A copy, since player.role itself changes with the fight.
    const RoleDetail before = player.role;
    EXPECT_EQ(fight(1012), 0);
    EXPECT_EQ(std::tuple(player.role.money - before.money, player.role.exp - before.exp,
                         before.tili - player.role.tili),
              std::tuple(270, 44, 5));
    const fight::BattleResult shown = result();
    EXPECT_EQ(std::tuple(shown.money, shown.reward, shown.itemNum), std::tuple(270, 44, 1));
    // Looks the prize up by the key from the result, which shows that the item really lies in the
    // bag and is of the announced kind.
    EXPECT_EQ(ownItem(player, bagOf(shown.itemId), shown.itemKey).itemId, shown.itemId);
    const auto script = received<fight::msg::SSendBattleScript>().at(0);
    EXPECT_EQ(script.battleNo, 2);
    EXPECT_EQ(script.battleName, L"Kettle Ford");
}

TEST_F(CampaignTest, AChapterWaitsForItsLevel) {
    enter("novice");
    EXPECT_EQ(fight(1011), 0);
    EXPECT_EQ(fight(1021), refusal::LevelTooLow);
    EXPECT_EQ(fight(1042), refusal::Impossible) << "the battle before it is not won";
}

TEST_F(CampaignTest, ASweepPaysAllFightsOfTheDayThatAreLeft) {
    Player& player = enter("veteran");
    EXPECT_EQ(fight(1013), 0);
    // Copied after the first fight, so that the differences below hold the sweep's rewards alone.
    const RoleDetail before = player.role;
    EXPECT_EQ(ask<stage::CMopUpStageBattle>(1013), 0);
    // A day has five fights for this battle. One is used up, so the sweep pays four: 4 * 330 =
    // 1320 silver, 224 experience, and 20 stamina spent.
    EXPECT_EQ(std::tuple(player.role.money - before.money, player.role.exp - before.exp,
                         before.tili - player.role.tili),
              std::tuple(4 * 330, 4 * 56, 4 * 5));
    const auto script = received<fight::msg::SSendMopUpScript>().at(0);
    // Adds up the counts, because equal items may share one entry of the script.
    int items = 0;
    for (const fight::MopUpItem& item : script.items) items += item.count;
    EXPECT_EQ(std::tuple(script.money, script.exp, items), std::tuple(4 * 330, 4 * 56, 4));
    EXPECT_THAT(told<attr::SRefreshMopUp>(), ElementsAre("1"));
    EXPECT_THAT(told<stage::SRefreshStageBattle>(), ElementsAre("(1013 3 5)"));
    EXPECT_EQ(ask<stage::CMopUpStageBattle>(1013), refusal::NoMoreToday);
    EXPECT_EQ(ask<stage::CMopUpStageBattle>(1012), refusal::Impossible) << "an ordinary battle";

    // The reset brings the count of fights from 5 back to 0 and keeps the 3 stars. It is granted
    // once a day.
    EXPECT_EQ(ask<stage::CResetStageBattleFightNum>(1013), 0);
    EXPECT_THAT(told<attr::SRefreshResetNum>(), ElementsAre("1"));
    EXPECT_THAT(told<stage::SRefreshStageBattle>(), ElementsAre("(1013 3 0)"));
    // Raises the count again, so that the second reset has something to clear and is refused just
    // because the day's reset is spent.
    EXPECT_EQ(fight(1013), 0);
    EXPECT_EQ(ask<stage::CResetStageBattleFightNum>(1013), refusal::NoMoreToday);
    // Moving the clock is not a request, so the old messages have to be dropped by hand. What is
    // read next then comes from the change of the day.
    messages.clear();
    world.advanceTo(world.now() + World::Day);
    EXPECT_THAT(told<attr::SRefreshResetNum>(), ElementsAre("0"));
    EXPECT_THAT(told<stage::SRefreshStageBattle>(), ElementsAre("(1013 3 0)"));
}

TEST_F(CampaignTest, AStoryThatWasToldStaysToldAtTheNextLogin) {
    enter("veteran");
    stage::CSavejuqingRecord story;
    story.storyRecord = 1042;
    request(story);
    EXPECT_EQ(enter("veteran").role.juqingRecord, 1042);
}

TEST_F(CampaignTest, ALentHelperIsDescribedAndThankedWithSilverAndPoints) {
    Player& player = enter("veteran");
    request(helper::msg::CHelpers());
    // Copied, because the later requests replace the messages while the chosen helper is still
    // needed.
    const auto offer = received<helper::msg::SHelpers>().at(0).helpers;
    ASSERT_EQ(offer.size(), 5u);
    const helper::Helpers shown = offer.front();
    Player& lender = *world.find(shown.roleId);
    const Fighter captain = captainOf(lender);
    // The eighth value packs two numbers into a byte, with the colour in the upper four bits and
    // the grade in the lower four: colour 5 and grade 2 give 5 * 16 + 2 = 82.
    const helper::Helpers expected{lender.role.roleId,
                                   lender.role.level,
                                   helper::HelperTypes::Role,
                                   lender.role.roleName,
                                   0,
                                   0,
                                   captain.id,
                                   static_cast<uint8_t>(captain.color << 4 | captain.grade),
                                   lender.role.level,
                                   captain.stats.score()};
    EXPECT_EQ(textOf(shown), textOf(expected));

    // The choice comes first, since the request for the description does not say which helper is
    // meant.
    helper::msg::CSaveSelectHelpers choice;
    choice.helperKind = 1;
    choice.roleId = shown.roleId;
    choice.helperType = shown.helperType;
    request(choice);
    request(helper::msg::CGetHelperInfo());
    helper::msg::SGetHelperInfo description;
    description.roleId = lender.role.roleId;
    description.name = lender.role.roleName;
    description.camp = lender.role.camp;
    description.heroLevel = lender.role.level;
    description.heroId = captain.id;
    description.reward = 10 * lender.role.level;
    EXPECT_THAT(told<helper::msg::SGetHelperInfo>(), ElementsAre(textOf(description)));

    form::msg::CChangeForm formation;
    // Leaves the troop where it stands and looks for the first slot that is free for the helper.
    // The slot is raised before each look-up, so with 1, 2, 3, 4 and 6 taken the search ends at 5.
    formation.slots = formationOf(player);
    while (formation.slots.count(++formation.helperSlot)) continue;
    EXPECT_EQ(request(formation), 0);
    // Read just before the fight, which pays 210 silver of its own plus 10 for each level of the
    // lender. A lender of level 30 would thus add 300.
    const int64_t silver = player.role.money;
    const int points = player.state<Friendships>().points;
    EXPECT_EQ(fight(1011), 0);
    EXPECT_EQ(result().helperValue, 5);
    EXPECT_EQ(player.state<Friendships>().points, points + 5);
    EXPECT_EQ(player.role.money, silver + 210 + description.reward);
}

}  // namespace
}  // namespace server
