/*
 * Checks the ladder, from the rule for its score bags to the dialog with its three tabs for
 * opponents, shop and ranking. LookAtBag is tested alone, with the time handed in, so its cases
 * need no screen. The dialog tests open the ladder from the main screen, and many then switch the
 * answers off and send lists built with Row. The tabs share one dialog and one list window, so
 * several tests make sure that an answer meant for one tab, or a new day, leaves the others as
 * they are.
 */
#include "game/stages/modes/CTiantiDlg.h"

#include "config/game.h"
#include "config/task.h"
#include "demo/server/Ladder.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/modes/LadderRules.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Attr.h"
#include "protocols/Form.h"
#include "protocols/Role.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using namespace dravel::gsp::fight::msg;

namespace {

constexpr int64_t Minute = 60'000;

// A bag fills over maxTime minutes, and a rival may take a share of it that depends on who stands
// higher. LookAtBag gets everything as arguments, so the results depend on nothing else.
TEST(LadderRulesTest, ABagFillsAndIsRobbed) {
    constexpr int64_t Now = 1000 * Minute;
    constexpr int MyRank = 10;
    constexpr struct {
        uint8_t kind;
        int16_t rank;
        int64_t start;
        bool robbed;
        int minutes;
        const wchar_t* text;
        int secondsLeft;
    } cases[] = {
        {1, 11, Now - 61 * Minute, false, 60, L"可抢夺100，总共1000", 0},
        {1, 9, Now - 61 * Minute, false, 60, L"可抢夺250，总共1000", 0},
        {1, 9, Now - 61 * Minute, true, 60, L"已被抢，还剩1000", 0},
        {1, 11, Now - 30 * Minute, false, 60, L"可抢夺30，总共300", 1800},
        {1, 11, Now - 30 * Minute, true, 60, L"已被抢，还剩1000", 900},
        {4, 10, Now - 30 * Minute, true, 60, L"目前积分：300", 900},
        {4, 10, Now - 61 * Minute, false, 60, L"目前积分：1000", 0},
        {1, 11, Now + Minute, false, 0, L"可抢夺100，总共1000", 0},
        {1, 11, INT64_MAX, false, 60, L"可抢夺0，总共0", INT32_MAX},
    };
    for (const auto& c : cases) {
        task::CScoreBagConfig config;
        config.maxTime = c.minutes;
        config.maxScore = 600;
        config.up = 0.25;
        config.down = 0.1;
        fight::LadderRoleInfo owner;
        owner.kind = c.kind;
        owner.rank = c.rank;
        // The last value is the time of the robbery, and 0 means there was none.
        owner.bag = {1000, c.start, 1, c.robbed ? c.start + 1 : 0};
        const BagView bag = LookAtBag(owner, config, MyRank, Now);
        EXPECT_EQ(bag.Text(), c.text);
        // c refers into the array, so the difference of the pointers is the number of the case.
        EXPECT_EQ(bag.secondsLeft, c.secondsLeft) << "case " << &c - cases;
    }
}

class CTiantiDlgTest : public ScreenTest, protected AlteredRecords {
protected:
    // Waits for the first row, so the tests begin with the opponents already listed.
    void OpenLadder() {
        Enter();
        Tap("maincontrol/battle");
        Play("until 0tiantiitem");
    }

    // The name contains what looks like markup and must be shown as it is. The bag holds 50 points
    // and began at time 0, so it has long been full.
    static fight::LadderRoleInfo Row(int16_t rank, int64_t id, uint8_t kind) {
        return {rank, 2, id, L"[b]Ada", 40, 0, kind, {{1, 1}, {9106, 1}}, 0, {50, 0, 1, 0}};
    }
};

TEST_F(CTiantiDlgTest, EachTabAsksOnceAndShowsItsOwnNumbers) {
    OpenLadder();
    // This tab is open already, and tapping it must not send a second request.
    Tap("tianti/case/tiaozhan");
    EXPECT_EQ(Sent<CEnterLadder>().size(), 1u);
    EXPECT_EQ(TextOf("tianti/case/num1"), "8");
    EXPECT_FALSE(IsShown("tianti/case/num"));
    const auto& hero = CellOf("0tiantiitem/back/item");
    EXPECT_EQ(GUI::PropertyHelper::imageToString(hero.GetEquipColorImage()),
              "set:newcontrol11 image:wupinkuang4");

    // The tabs share one scrolling list, so a position left by one would hide the first rows of
    // the next.
    WindowOf("tianti/case/equiplist").setProperty("VertScrollPosition", "1");
    Tap("tianti/case/tiaozhan11");
    EXPECT_EQ(PropertyOf("tianti/case/equiplist", "VertScrollPosition"), "0.000000");
    EXPECT_EQ(Sent<CGetLadderRankList>().size(), 1u);
    EXPECT_EQ(TextOf("tianti/case/num"), std::to_string(server::ladderRankOf(Role())));
    EXPECT_FALSE(IsShown("tianti/case/num1"));
    EXPECT_FALSE(IsShown("tianti/case/num2"));
    EXPECT_EQ(TextsOf("*tiantiitem/back/go").size(), 20u);
    // Rows count from 0, so the first ten places have the special background and the eleventh has
    // none.
    EXPECT_EQ(PropertyOf("9tiantiitem/back", "Image"), "set:newcontrol10 image:qianshi");
    EXPECT_EQ(PropertyOf("10tiantiitem/back", "Image"), "");
    // The result of a fight asks for new opponents on their own tab. On the ranking it must not,
    // so the count stays at 1.
    Receive(SFightLadderRole());
    EXPECT_EQ(Sent<CEnterLadder>().size(), 1u);

    Tap("tianti/case/tiaozhan1");
    Receive(SEnterLadder());
    EXPECT_TRUE(IsShown("0mainpackitem")) << "a late list leaves the shop alone";
    EXPECT_FALSE(IsShown("tianti/case/num1"));

    Tap("maincontrol/home");
    // The page is kept in a static member that outlives the dialog, so leaving has to reset it.
    EXPECT_EQ(CTiantiDlg::m_nCurShowType, CTiantiDlg::NoPage);
}

TEST_F(CTiantiDlgTest, ItsFirstTabIsSelectedBeforeTheOpponentsAreKnown) {
    Enter();
    SetAnswers(Answers::Off);
    Tap("maincontrol/battle");
    EXPECT_EQ(PropertyOf("tianti/case/tiaozhan", "Selected"), "True");
    Tap("tianti/background/title/helpbtn");
    EXPECT_TRUE(IsShown("logininfo"));
}

TEST_F(CTiantiDlgTest, OnlyRealRolesOfTheRankListCanBeWatched) {
    OpenLadder();
    SetAnswers(Answers::Off);
    // The lower 32 bits of this id are all zero. Cut to an int it would become 0, the id of a row
    // without a real role.
    constexpr int64_t LargeId = int64_t{1} << 40;
    // Differs from both rows, so neither of them is taken for the player.
    MainRole().GetRoleDetail().roleId = 42;
    SEnterLadder list;
    list.roles = {Row(1, 0, fight::LadderRowKinds::RankEntry),
                  Row(2, LargeId, fight::LadderRowKinds::RankEntry)};
    Receive(list);
    // A row with id 0 gets its name from the name table and not from the message.
    EXPECT_EQ(TextOf("0tiantiitem/back/name"), "Tessa");
    EXPECT_EQ(TextOf("1tiantiitem/back/name"), "[b]Ada");
    EXPECT_EQ(TextOf("1tiantiitem/back/level"), "40");
    EXPECT_EQ(TextsOf("*tiantiitem/back/num"), (std::vector<std::string>{"1", "2"}));
    EXPECT_EQ(TextOf("1tiantiitem/back/go"), MessageText(324));
    // The first tap must send nothing, so the one request counted below comes from the second row.
    Tap("0tiantiitem/back/go");
    Tap("1tiantiitem/back/go");
    ASSERT_EQ(Sent<CWatchRole>().size(), 1u);
    EXPECT_EQ(Sent<CWatchRole>()[0].roleId, LargeId);
}

TEST_F(CTiantiDlgTest, TheListOpensAtTheOwnRow) {
    OpenLadder();
    SetAnswers(Answers::Off);
    SEnterLadder list;
    for (int16_t rank = 1; rank <= 12; ++rank)
        list.roles.push_back(
            Row(rank, 100 + rank,
                rank == 9 ? fight::LadderRowKinds::OwnRow : fight::LadderRowKinds::Opponent));
    // Spreads the camps over 1 to 6: rank 1 gets camp 2, rank 6 gets camp 1 and rank 9 gets camp
    // 4.
    for (fight::LadderRoleInfo& role : list.roles)
        role.camp = static_cast<uint8_t>(role.rank % 6 + 1);
    list.myRank = 9;
    list.myScore = 345;
    // Eight fights a day less three used leaves the 5 shown in num1.
    list.usedFights = 3;
    Receive(list);
    EXPECT_EQ(Filled::In("tianti"), R"(/case/num1: 5
/case/num2: 345
/case/tiaozhan: Selected=True
)");
    EXPECT_EQ(Filled::In("0tiantiitem"), R"(/back: Image=newcontrol10/qianshi
/back/item: frame=newcontrol11/wupinkuang3 icon=rolehead/9106
/back/item1/bao: Image=newbutton1/white
/back/level: 40
/back/name: [b]Ada
/back/num: 1
/back/num11: 可抢夺15，总共50
/back/toptext1: 00:..
/zhenying: Image=newbattle11/camp2
)");
    EXPECT_EQ(Filled::In("8tiantiitem"), R"(/back: Image=newcontrol10/CreateCopyLvItem
/back/go: hidden
/back/go1: 领取
/back/item: frame=newcontrol11/wupinkuang3 icon=rolehead/9106
/back/item1/bao: Image=newbutton1/white
/back/level: 40
/back/name: [b]Ada
/back/num: hidden
/back/num11: 目前积分：50
/back/textback: shown
/back/textback2: shown
/back/toptext1: 00:..
/zhenying: Image=newbattle11/camp4
)");
    // The own row is the ninth of twelve, so the list must have scrolled down to it, which takes
    // the first row out of sight.
    EXPECT_TRUE(IsInView("8tiantiitem/back/go1"));
    EXPECT_FALSE(IsInView("0tiantiitem/back/go"));
    for (int row = 0; row < 12; ++row)
        EXPECT_EQ(PropertyOf(std::to_string(row) + "tiantiitem/zhenying", "Image"),
                  CMainRoleDataManager::GetCampIcon((row + 1) % 6 + 1));

    Tap("tianti/case/tiaozhan1");
    EXPECT_EQ(Filled::In("tianti"), R"(/case/num1: hidden
/case/num2: 345
/case/text1: hidden
/case/tiaozhan1: Selected=True
)");
    Tap("tianti/case/tiaozhan11");
    // The same message refreshes the ranking tab as well, where the rank 9 is shown and the fights
    // and points are hidden.
    Receive(list);
    EXPECT_EQ(Filled::In("tianti"), R"(/case/num: 9
/case/num1: hidden
/case/num2: hidden
/case/text: shown
/case/text1: hidden
/case/text2: hidden
/case/tiaozhan11: Selected=True
)");
}

TEST_F(CTiantiDlgTest, OnlyTheOpponentsAreRequestedAnewOnANewDay) {
    OpenLadder();
    for (const auto& [tab, requests] : {std::pair("tianti/case/tiaozhan11", 0u),
                                        {"tianti/case/tiaozhan1", 0u},
                                        {"tianti/case/tiaozhan", 1u}}) {
        Tap(tab);
        // Forgotten after the tap, so that requests made by changing the tab are not taken for
        // those of the new day.
        ForgetSent();
        Wait(server::World::Day);
        EXPECT_EQ(Sent<CEnterLadder>().size(), requests) << tab;
    }
}

TEST_F(CTiantiDlgTest, BagsAndGroundsHaveTheirColours) {
    OpenLadder();
    SetAnswers(Answers::Off);
    SEnterLadder list;
    for (int16_t bag = 1; bag <= 4; ++bag) {
        list.roles.push_back(Row(bag, 0, fight::LadderRowKinds::Opponent));
        list.roles.back().bag.bagId = bag;
    }
    // countryInd is global and would change the tests that follow, so it is put back after the
    // loop.
    const int ownCountry = countryInd;
    // Two countries share a sheet, so 1 and 2 use sheet 10, 3 and 4 use 20, and 5 and 6 use 30.
    for (const auto& [country, sheet] :
         {std::pair(1, "10"), {2, "10"}, {3, "20"}, {4, "20"}, {5, "30"}, {6, "30"}}) {
        countryInd = country;
        Receive(list);
        EXPECT_EQ(PropertyOf("0tiantiitem/back", "Image"),
                  std::string("set:newcontrol") + sheet + " image:qianshi");
    }
    countryInd = ownCountry;
    int row = 0;
    // The rows still come from the last list, in which row n has bag n + 1.
    for (const char* colour : {"white", "green", "blue", "purle"})
        EXPECT_EQ(PropertyOf(std::to_string(row++) + "tiantiitem/back/item1/bao", "Image"),
                  std::string("set:newbutton1 image:") + colour);
}

TEST_F(CTiantiDlgTest, TheOwnBagIsCollectedOnlyWhenFull) {
    OpenLadder();
    // Collecting starts the bag anew, so its button is disabled until the bag has filled again,
    // for which 481 minutes are enough.
    Tap("*tiantiitem/back/go1");
    EXPECT_EQ(TextOf("tianti/case/num2"), "60");
    EXPECT_FALSE(IsEnabled("*tiantiitem/back/go1"));
    Wait(481 * Minute);
    EXPECT_TRUE(IsEnabled("*tiantiitem/back/go1"));
}

TEST_F(CTiantiDlgTest, WithoutFightsLeftItOffersMore) {
    OpenLadder();
    // Eight uses up the day's fights and nine goes beyond them, which must not be taken for fights
    // left.
    for (const int used : {8, 9}) {
        attr::SRefreshBiwu fights;
        fights.usedFights = used;
        Receive(fights);
        ForgetSent();
        Tap("0tiantiitem/back/go");
        EXPECT_TRUE(CConfirm2Dlg::m_sSingletonDlg);
        EXPECT_TRUE(SentTypes().empty());
        // Closed so that the next round proves that the dialog opens again.
        CConfirm2Dlg::CloseDialog();
    }
}

TEST_F(CTiantiDlgTest, TheServerRefusesAStaleChallengeAndSellsAFightBack) {
    OpenLadder();
    const auto rank = static_cast<int16_t>(server::ladderRankOf(Role()));
    // Sent past the dialog, because the screen offers no such challenge and the server has to
    // check it by itself.
    CFightLadderRole request;
    request.myRank = rank;
    request.targetRank = 1;
    SendToServer(request);
    Frames(3);
    EXPECT_EQ(LastTip(), MessageText(server::refusal::Impossible));

    // The next place down is a valid target. The fight costs one of eight, and the purchase below
    // gives it back.
    request.targetRank = static_cast<int16_t>(rank + 1);
    SendToServer(request);
    Play("until battlereward 120\ntap battlereward/sure\nexpect tianti/case/num1 7");
    EXPECT_EQ(server::ladderRankOf(Role()), rank) << "a victory downwards keeps the place";
    item::CRequestRecover purchase;
    purchase.kind = 3;
    SendToServer(purchase);
    Play("expect tianti/case/num1 8");
}

TEST_F(CTiantiDlgTest, AChallengeThatLeadsToNoBattleLetsThePlayerGoOn) {
    OpenLadder();
    const std::string rank = TextOf("1tiantiitem/back/num");
    Tap("1tiantiitem/back/go");
    // Switched off after the tap, so the way to the formation screen still has its answers and the
    // challenge itself has none.
    SetAnswers(Answers::Off);
    Tap("zhenxing1/kaishizhandou");
    // The challenge goes out after the formation is confirmed, so without this answer nothing
    // would be sent.
    Receive(form::msg::SChangeFrom());
    ASSERT_EQ(Sent<CFightLadderRole>().size(), 1u);
    EXPECT_EQ(Sent<CFightLadderRole>()[0].myRank, server::ladderRankOf(Role()));
    EXPECT_EQ(std::to_string(Sent<CFightLadderRole>()[0].targetRank), rank);
    // A result without a battle sends the dialog back for new opponents, and the wait ends when
    // their list comes.
    Receive(SFightLadderRole());
    EXPECT_TRUE(IsWaiting()) << "for the new opponents";
    Receive(SEnterLadder());
    EXPECT_FALSE(IsWaiting());
}

TEST_F(CTiantiDlgTest, OpensForAListWithoutRowsNamesOrBags) {
    Enter();
    SetAnswers(Answers::Off);
    Receive(SEnterLadder());
    ASSERT_TRUE(IsShown("tianti"));

    Allow("CScoreBagConfig");
    // Makes the name table yield nothing for the row, which must then be shown without a name.
    Alter(game::GetcrannameTableInstance(), 0).first = L"0";
    SEnterLadder list;
    list.roles = {Row(5, 0, 1)};
    // There are six camps, so 200 has no picture.
    list.roles.front().camp = 200;
    // An unknown bag with a start in the far future still shows its 70 points, but nothing of them
    // can be taken.
    list.roles.front().bag = {70, INT64_MAX, 99, 0};
    Receive(list);
    EXPECT_EQ(TextOf("0tiantiitem/back/name"), "");
    EXPECT_EQ(TextOf("0tiantiitem/back/num11"), "可抢夺0，总共70");
}

}  // namespace
