/*
 * Checks a dialog with three pages, for battle, rewards and ranking, which are changed with two
 * buttons. A page appears when the server's answer arrives and not when the button is tapped, so
 * most tests hand in a page as a message and then read what the windows show. The fixture enters
 * and opens the dialog before each test, and those that need it closed close it first. The other
 * tests follow a new day, the buying of lives and boosts, and values beyond what there are windows
 * for.
 */
#include "game/stages/modes/CXuezhanDlg.h"

#include "config/task.h"
#include "GUI/include/WindowManager.h"
#include "protocols/Role.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using namespace dravel::gsp::fight::msg;

namespace {

using Texts = std::vector<std::string>;

class CXuezhanDlgTest : public ScreenTest, protected AlteredRecords {
protected:
    void SetUp() override {
        Enter();
        Open<CXuezhanDlg>();
    }
};

TEST_F(CXuezhanDlgTest, ThePageChangesWithTheAnswerAndNotWithTheButton) {
    // Holds the answer back, so the state between tap and answer can be seen. Turning the answers
    // on again lets it through.
    SetAnswers(Answers::Held);
    Tap("xuezhan/case/down");
    EXPECT_EQ(TextOf("xuezhan/case/name1"), "Battle");
    SetAnswers(Answers::On);
    Frames(3);
    EXPECT_EQ(TextOf("xuezhan/case/name1"), "Rewards");
    EXPECT_FALSE(IsShown("xuezhan/case/image/zhandou/text2"));
    // The pages form a ring. Down leads from Battle to Rewards, Ranking and back to Battle, and up
    // goes the other way.
    for (const auto& [button, page] : {std::pair("down", "Ranking"),
                                       {"down", "Battle"},
                                       {"up", "Ranking"},
                                       {"up", "Rewards"},
                                       {"up", "Battle"}}) {
        Tap(std::string("xuezhan/case/") + button);
        EXPECT_EQ(TextOf("xuezhan/case/name1"), page);
    }
}

TEST_F(CXuezhanDlgTest, OffersANewLifeAsLongAsItHasAPrice) {
    // The counter holds the lives used, so the text names the next one: 2 gives life number 3.
    // After 6 there is no price left and the button is disabled. The case with 0 comes last to
    // show that it is enabled again, which the tap below also needs.
    const struct {
        int8_t counter;
        const char* text;
        bool enabled;
    } cases[] = {{2, "Life number 3 costs 20 gold.", true},
                 {5, "Life number 6 costs 160 gold.", true},
                 {6, "No more lives today*", false},
                 {0, "You have fallen*", true}};
    SEnterBloodFight page;
    for (const auto& c : cases) {
        page.reviveCounter = c.counter;
        Receive(page);
        Play(std::string("expect xuezhan/case/image/zhandou/text ") + c.text);
        EXPECT_EQ(IsEnabled("xuezhan/case/image/shibai/fuhuo1"), c.enabled) << c.text;
    }
    SetAnswers(Answers::Off);
    Tap("xuezhan/case/image/shibai/fuhuo1");
    EXPECT_EQ(Sent<CReliveBloodFight>().size(), 1u);
    // With a negative counter nobody has fallen, so the whole panel disappears.
    page.reviveCounter = -1;
    Receive(page);
    EXPECT_FALSE(IsShown("xuezhan/case/image/zhandou/textback2"));
}

TEST_F(CXuezhanDlgTest, ShowsAsManyStarsAsThereAreWindows) {
    // There are three windows for each kind of difficulty star and nine for the reward. The second
    // number follows the difficulty too, larger values stop at the number of windows, and negative
    // ones show none.
    const struct {
        int16_t difficulty, reward;
        size_t shown[3];
    } cases[] = {{2, 5, {2, 2, 5}}, {0, 4, {0, 0, 4}}, {7, 900, {3, 3, 9}}, {-1, -5, {0, 0, 0}}};
    SEnterBloodEffect page;
    page.info = {4, 2, 0.125F, 0, 0, 0};
    page.boosts = {{2, 1.5F}};
    for (const auto& c : cases) {
        page.difficultyStars = c.difficulty;
        page.rewardStars = c.reward;
        Receive(page);
        EXPECT_EQ(TextsOf("xuezhan/*/nandustar*").size(), c.shown[0]);
        EXPECT_EQ(TextsOf("xuezhan/*/pingjiastar*").size(), c.shown[1]);
        EXPECT_EQ(TextsOf("xuezhan/*/rewardstar*").size(), c.shown[2]);
    }
    // The total is a fraction and is multiplied by 100, so 0.125 becomes 12.5%. An offered boost
    // is a percentage already, so 1.5 stays 1.5%. A kind that is not offered shows +0%.
    EXPECT_EQ(TextOf("xuezhan/caseback/case4/bingtext"), "+12.5%");
    EXPECT_EQ(TextOf("xuezhan/case/image/buff/gongjitext"), "+1.5%");
    EXPECT_EQ(TextOf("xuezhan/case/image/buff/jilvetext"), "+0%");

    page.info.counter2 = 1;
    Receive(page);
    EXPECT_FALSE(IsShown("xuezhan/case/image/buff/top"));
    // The stars stop at 0, but here the reward is written as a number and keeps its sign.
    EXPECT_EQ(TextOf("xuezhan/case/image/buff/top1/pingjia111"), "-5");
}

TEST_F(CXuezhanDlgTest, EachBoostIsAskedForWithItsOwnButton) {
    SetAnswers(Answers::Off);
    SEnterBloodEffect page;
    // The values can be held exactly in binary and all differ, so neither rounding nor a mix-up of
    // two kinds can hide.
    page.info = {4, 2, 0.125F, 0.25F, 0.375F, 0.5F};
    page.boosts = {{1, 1.5F}, {2, 2.5F}, {3, 3.5F}, {4, 4.5F}};
    const struct {
        std::string button, total, offer, totalText, offerText;
    } boosts[] = {{"binglitisheng", "bingtext", "binglitext", "+12.5%", "+1.5%"},
                  {"gongjitisheng", "gongtext", "gongjitext", "+25%", "+2.5%"},
                  {"fangyutisheng", "fangtext", "fangyutext", "+37.5%", "+3.5%"},
                  {"jilvetisheng", "jitext", "jilvetext", "+50%", "+4.5%"}};
    for (int kind = 1; kind <= 4; ++kind) {
        const auto& boost = boosts[kind - 1];
        // The tap at the end of a round leaves the dialog waiting, and handing in the page again
        // makes it ready for the next button.
        Receive(page);
        EXPECT_EQ(TextOf("xuezhan/case/image/zhandou/title"), "属性提升");
        EXPECT_EQ(TextOf("xuezhan/caseback/case4/" + boost.total), boost.totalText);
        EXPECT_EQ(TextOf("xuezhan/case/image/buff/" + boost.offer), boost.offerText);
        ForgetSent();
        Tap("xuezhan/case/image/buff/" + boost.button);
        ASSERT_EQ(Sent<CAddBloodEffect>().size(), 1u) << kind;
        EXPECT_EQ(Sent<CAddBloodEffect>()[0].kind, kind);
        EXPECT_TRUE(IsWaiting());
    }
}

// The names of the page and of its two neighbours come from the dialog itself, so they are there
// without an answer.
TEST_F(CXuezhanDlgTest, ShowsItsPagesNameBeforeTheServerAnswers) {
    CXuezhanDlg::CloseDialog();
    SetAnswers(Answers::Off);
    Open<CXuezhanDlg>();
    EXPECT_EQ(TextOf("xuezhan/case/name1"), "Battle");
    EXPECT_EQ(TextOf("xuezhan/case/up"), " \n \nRanking");
    EXPECT_EQ(TextOf("xuezhan/case/down"), " \n \nRewards");
}

TEST_F(CXuezhanDlgTest, ListsWaitingAwardsThenTheNextThenThoseThatRepeat) {
    // Switches off the third repeatable award, which must then be missing from the list although
    // the page counts it.
    Alter(task::GetcxuezhanxunhuanTableInstance(), 3).enable = 0;
    SEnterBloodAward page;
    page.points = 40;
    // 250 is no known award and is left out. The waiting ones keep the order in which they were
    // sent, so 40 points stand before 10.
    page.fixedAwards = {3, 250, 1};
    // Pairs of award and times earned: 40 points at 8 each make 5 for award 2.
    page.repeatableAwards = {{2, 5}, {3, 1}};
    Receive(page);
    EXPECT_EQ(TextsOf("*xuezhanitem/text"),
              Texts({"Once, for 40 points", "Once, for 10 points", "Once, for 60 points",
                     "For each 5 points", "For each 8 points"}));
    std::string enabled;
    for (const char* row : {"0", "1", "2", "3", "4"})
        if (IsEnabled(row + std::string("xuezhanitem/buy"))) enabled += row;
    // Rows 0 and 1 wait to be collected and row 4 has been earned. Row 2 is the next goal at 60
    // points, and row 3 has nothing to give.
    EXPECT_EQ(enabled, "014");

    const int pills = server::countItems(Role(), 3208);
    Tap("4xuezhanitem/buy");
    EXPECT_EQ(Sent<CGetBloodAward>().at(0).repeatable, 1);
    EXPECT_EQ(Sent<CGetBloodAward>().at(0).awardId, 2);
    // The page was made up by the test, so the server knows of no earned award and gives no item.
    EXPECT_EQ(server::countItems(Role(), 3208), pills) << "it has earned nothing";
}

TEST_F(CXuezhanDlgTest, ANewDayPaysForTheRankAndBeginsANewChain) {
    Tap("xuezhan/case/image/zhandou/choose0");
    Play("tap zhenxing1/kaishizhandou\nuntil battlereward 120\ntap battlereward/sure");
    const int gold = Role().role.yuanbao;
    Wait(server::World::Day);
    // The 60 gold are the payment for yesterday's rank. The best chain survives the new day,
    // today's starts at 0.
    EXPECT_EQ(Role().role.yuanbao, gold + 60);
    CXuezhanDlg::CloseDialog();
    Open<CXuezhanDlg>();
    EXPECT_EQ(TextOf("xuezhan/case/case4/text"), "Best: 1 won");
    EXPECT_EQ(TextOf("xuezhan/case/case4/text1"), "Today: 0 won");
}

TEST_F(CXuezhanDlgTest, ANewDayBeginsAnewOnEachPage) {
    // Each round begins with the battle page from the message, so down leads to the rewards and up
    // to the ranking.
    for (const char* button : {"down", "up"}) {
        SEnterBloodFight yesterday;
        yesterday.info = {4, 2, 0.125F, 0, 0, 0};
        Receive(yesterday);
        Tap(std::string("xuezhan/case/") + button);
        EXPECT_EQ(TextOf("xuezhan/case/case4/text1"), "Today: 2 won");
        const std::string page = TextOf("xuezhan/case/name1");
        Wait(server::World::Day);
        // The new day must refresh the numbers without throwing the player back to the battle
        // page.
        EXPECT_EQ(TextOf("xuezhan/case/name1"), page);
        EXPECT_EQ(TextOf("xuezhan/case/case4/text1"), "Today: 0 won");
        EXPECT_EQ(TextOf("xuezhan/caseback/case4/bingtext"), "+0%");
    }
    EXPECT_EQ(TextOf("xuezhan/case/case4/text"), "Best: 4 won");
}

TEST_F(CXuezhanDlgTest, ARankingOpensTheDialogWhichAsksForItsBattle) {
    CXuezhanDlg::CloseDialog();
    ForgetSent();
    SSendBloodRankList page;
    // The list arrives while the dialog is closed and opens it. An empty one gives a tip, and the
    // battle is requested since the dialog does not have its data yet.
    Receive(page);
    EXPECT_EQ(LastTip(), MessageText(446));
    EXPECT_EQ(Sent<CEnterBloodBattle>().size(), 1u);

    SetAnswers(Answers::Off);
    // More than 32 bits, so an id cut short on its way to the request would differ.
    constexpr int64_t LargeId = int64_t{1} << 33;
    page.roles = {{LargeId, L"Ada", 30, 12, {{1, 1}, {9106, 200}}}};
    Receive(page);
    EXPECT_EQ(TextOf("0xuezhanrole/back/reward"), "500 gold and 50000 silver");
    EXPECT_EQ(TextOf("0xuezhanrole/back/name"), "Ada");
    EXPECT_EQ(TextOf("0xuezhanrole/back/level"), "30");
    EXPECT_EQ(TextOf("0xuezhanrole/back/num"), "1");
    EXPECT_EQ(TextOf("0xuezhanrole/back/num1"), "12");
    EXPECT_FALSE(IsShown("0xuezhanrole/back/item1")) << "only the first hero is shown";
    EXPECT_FALSE(IsShown("0xuezhanrole/back/item2"));
    SetAnswers(Answers::Held);
    Tap("0xuezhanrole/back/go");
    EXPECT_EQ(Sent<CWatchRole>().at(0).roleId, LargeId);
    SetAnswers(Answers::Off);

    // A new page of twenty creates the rows that are visible first. The last one must not exist
    // until its part of the list is opened.
    page.roles.resize(20);
    Receive(page);
    EXPECT_FALSE(GUI::WindowManager::getSingleton().isWindowPresent("19xuezhanrole"))
        << "its page is not shown yet";
}

}  // namespace
