// The screens of the campaign, and what they do with the server's answers. The role "veteran" has
// all stars of the chapters 101 to 103, and stands before the first battle of chapter 104.
#include "config/task.h"
#include "demo/server/Fight.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/CJuqingDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/CStageInfoShowDlg.h"
#include "game/stages/CStagesDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Image.h"
#include "GUI/include/Window.h"
#include "protocols/Attr.h"
#include "protocols/Form.h"
#include "protocols/Friends.h"
#include "protocols/Helper.h"
#include "protocols/Msg.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

using Texts = std::vector<std::string>;

constexpr const char* Sweep = "stageimageexp/list/saodang";
constexpr const char* Reset = "stageimageexp/list/reload";
constexpr const char* Fight = "*/list/sure";
// The rows of a stage count down from its last battle. Chapter 101 has the battles 1011 to 1019,
// so row 0 is 1019 and battle 1016 stands in row 1019 - 1016 = 3. Both constants must change
// together.
constexpr int Raid = 1016;  // id of a battle that allows five fights a day, each for five stamina
constexpr int RaidRow = 3;

// The helpers work from two sides. ShowStage, Choose and FightOn act as the player does, while
// SetBattle and SetStamina set up what the screens get to know before a tap. Windows are found by
// name, and a leading number in a name is the row in its list.
class CampaignScreensTest : public ScreenTest {
protected:
    void ShowStage(int id) {
        Show(&CStageInfoDlg::InitData, id);
        Frames();
    }

    void Choose(int row) { Tap(std::to_string(row) + "createcopylevelitem/back"); }

    // Hands the client a battle's record as if the server had sent it. Nothing is written into
    // Role() here, so a test that goes on to ask the server for something must see to it that both
    // sides agree.
    void SetBattle(int16_t id, uint8_t stars, int16_t fights) {
        stage::SRefreshStageBattle message;
        message.battle = {id, stars, fights};
        Receive(message);
    }

    // Empties the purse first, so the role ends with exactly the given amount whatever it had
    // before. The change is made in the server's role, and the frames afterwards let the client
    // take notice of it.
    void SetStamina(int amount) {
        server::take(Role(), server::Currency::Stamina, Role().role.tili);
        server::give(Role(), server::Currency::Stamina, amount);
        Frames();
    }

    GUI::ScrollablePane& ListOfBattles() {
        return static_cast<GUI::ScrollablePane&>(WindowOf("createcopylevel/case/equiplist"));
    }

    // Goes on from the choice of a helper to the battle's result.
    void FightOn() {
        // The list of helpers must be open already, so a story that comes before the battle has to
        // be read first. Row 0 of the list is taken as the helper.
        Tap("0ZhuZhanXuanZeHaoYouItem/*ItemButton");
        Tap("zhenxing1/kaishizhandou");
        SkipBattle();
    }

    // Ends the battle by calling the manager directly instead of waiting for the fight to play
    // out. The new level is cleared before the next frames run, so they do not find a level gained
    // in this battle.
    void SkipBattle() {
        Frames(3);
        CBattleManager::GetInstance()->OnBattleEnd();
        MainRole().m_nNewLevel = 0;
        Frames();
    }
};

// --- Chapters

// A map is cut into nine pictures, one for each battle. The last picture belongs to the first
// battle.
TEST_F(CampaignScreensTest, EachPairOfCampsHasAMapForOddChaptersAndOneForEvenOnes) {
    // Camps go in pairs, and each pair owns two maps, the odd one for odd chapters. Camp 3 belongs
    // to the second pair: battle 1029 lies in the even chapter 102, hence map 4, and battle 1033
    // in chapter 103 would give map 3. The picture's number is 10 less the battle's last digit, so
    // 1029 has picture 1 and 1021 picture 9.
    const struct {
        int8_t camp;
        int battle, map, number;
    } cases[] = {{1, 1011, 1, 9}, {2, 1017, 1, 3}, {2, 1021, 2, 9}, {3, 1029, 4, 1},
                 {4, 1033, 3, 7}, {5, 1034, 5, 6}, {6, 1046, 6, 4}, {6, 1047, 6, 3}};
    Enter();
    for (const auto& [camp, battle, map, number] : cases) {
        AlteredRecords tables;
        // The record for a picture's position has the id 10 * map + number, as 19 for picture 9 of
        // map 1. The value 77 is planted there, and since left starts at 0, it can come back only
        // through the lookup of that record.
        tables.Alter(task::GetcguankapositionTableInstance(), 10 * map + number).position = 77;
        MainRole().GetRoleDetail().camp = camp;
        int left = 0;
        const GUI::Image* const picture = MainRole().getImageStrWithGuankaId(battle, left);
        ASSERT_TRUE(picture) << battle;
        EXPECT_EQ(picture->getName(), std::to_string(map) + "p" + std::to_string(number));
        EXPECT_EQ(left, 77);
    }
}

// The rows run from the newest chapter to the oldest: row 0 is chapter 105, which cannot be
// entered yet, row 2 is 103 and row 4 is 101.
TEST_F(CampaignScreensTest, ChaptersShowWhatCanBeEnteredAndClaimed) {
    Enter();
    Open<CStagesDlg>();
    EXPECT_EQ(TextOf("0createcopyitem/back/name11"), "");
    EXPECT_EQ(TextOf("0createcopyitem/back/go"), MessageText(179));
    EXPECT_FALSE(IsEnabled("0createcopyitem/back/go"));
    EXPECT_EQ(TextOf("2createcopyitem/back/name11"), "Stars: 27/27");
    EXPECT_FALSE(IsShown("1createcopyitem/back/reward"));

    // The stamina is read from the server's role, so the 20 points prove that the claim was
    // granted and not merely drawn on the screen.
    const int stamina = Role().role.tili;
    Tap("4createcopyitem/back/reward");
    EXPECT_EQ(Role().role.tili, stamina + 20);
    EXPECT_FALSE(IsShown("4createcopyitem/back/reward"));

    Tap("2createcopyitem/back/name");
    EXPECT_TRUE(IsShown("2*/clearancetext"));
    Tap("2createcopyitem/back/clearance");
    EXPECT_EQ(Sent<stage::CgetStageAward>().at(0).stageId, 103);
    EXPECT_FALSE(IsShown("*/clearance"));
}

TEST_F(CampaignScreensTest, AChapterUnfoldsWhatItPaysAndDrops) {
    Enter();
    Open<CStagesDlg>();
    EXPECT_EQ(Filled::In("1createcopyitem"), R"(/back/clearance: hidden
/back/item: icon=rolehead/9706
/back/list: hidden
/back/name: Sinking Meadow
/back/name11: Stars: 0/27
/back/reward: hidden
)");
    // A tap on the name unfolds the row. The same item windows serve two ends: chapter 103 still
    // has its clearing reward to claim and lists that, with clearancetext shown, while chapter 101
    // has none left and lists what its battles drop.
    Tap("2createcopyitem/back/name");
    EXPECT_EQ(Filled::In("2createcopyitem"), R"(/back/item: icon=rolehead/9705
/back/list/clearancetext: shown
/back/list/exp: 1620
/back/list/info: A beacon burns that nobody lit. The hill folk want it
out before their sheep follow it.
/back/list/item1: frame=newcontrol11/wupinkuang2 icon=newicon1/1506
/back/list/item2: frame=newcontrol11/wupinkuang4 icon=newicon0/1010
/back/list/item3: frame=newcontrol11/wupinkuang3 icon=newicon0/1001
/back/list/name1: Recruit's Bundle
/back/list/name2: Ten Gold
/back/list/name3: Hot Stew
/back/list/shengwang1: hidden
/back/list/yinliang: 9000
/back/name: Hob's Hill
/back/name11: Stars: 27/27
)") << "the reward for clearing it";
    Tap("4createcopyitem/back/name");
    EXPECT_EQ(Filled::In("4createcopyitem"), R"(/back/clearance: hidden
/back/item: icon=rolehead/9703
/back/list/exp: 60
/back/list/info: The river is low and the fish are gone. Something
upstream is drinking it.
/back/list/item1: frame=newcontrol11/wupinkuang4 icon=newicon0/1125
/back/list/item2: frame=newcontrol11/wupinkuang4 icon=rolehead/9108
/back/list/item3: frame=newcontrol11/wupinkuang4 icon=newicon1/1402
/back/list/name1: Forgefire Plate shard
/back/list/name2: Soul of Dorrin
/back/list/name3: Wall of Ember shard
/back/list/yinliang: 1000
/back/name: Kettle Ford
/back/name11: Stars: 27/27
)") << "what its battles drop";
}

TEST_F(CampaignScreensTest, AStageLeadsBackToItsUnfoldedChapter) {
    Enter();
    ShowStage(101);
    Tap("createcopylevel/case/back/return");
    // Chapter 101 is row 4, the lowest one here, so its unfolded details would hang below the
    // visible list unless the list scrolls. Comparing the two lower edges shows that it did.
    const GUI::Rect list = WindowOf("createcopy/case/equiplist").getUnclippedOuterRect();
    const GUI::Rect detail = WindowOf("4createcopyitem/back/list").getUnclippedOuterRect();
    EXPECT_TRUE(IsShown("4createcopyitem/back/list"));
    EXPECT_LE(detail.d_bottom, list.d_bottom);
}

TEST_F(CampaignScreensTest, AChapterStaysInPlaceWhenOneAboveItFolds) {
    Enter();
    Open<CStagesDlg>().SetStageTop(104);
    Play("show 4createcopyitem/back/item\n");
    // Position 1 is the end of the list. From there, folding chapter 104 shortens the content
    // above row 4, so the scroll position has to shrink by the same height or the tapped row would
    // jump.
    WindowOf("createcopy/case/equiplist").setProperty("VertScrollPosition", "1");
    const auto top = [&] { return WindowOf("4createcopyitem").getUnclippedOuterRect().d_top; };
    const float before = top();
    Tap("4createcopyitem/back/item");
    // One info text in the whole list means that chapter 104 was folded when chapter 101 unfolded.
    EXPECT_EQ(TextsOf("*/back/list/info").size(), 1U);
    EXPECT_TRUE(IsShown("4*/shengwang1"));
    EXPECT_EQ(TextOf("4*/list/exp"), "60");
    EXPECT_NEAR(top(), before, 1);
}

TEST_F(CampaignScreensTest, NewsOfAChapterLeavesTheListWhereItWas) {
    Enter();
    stage::SRefreshStage refresh;
    // The message itself is the loop's counter. It sends the chapters 104 to 111 and is left at
    // 112, which is why stageId is set back to 104 before the message is used again.
    for (refresh.stageId = 104; refresh.stageId < 112; ++refresh.stageId) Receive(refresh);
    Open<CStagesDlg>();
    auto& list = static_cast<GUI::ScrollablePane&>(WindowOf("createcopy/case/equiplist"));
    list.setVerticalScrollPosition(0.25F);
    const float top = WindowOf("4createcopyitem").getUnclippedOuterRect().d_top;
    refresh.stageId = 104;
    Receive(refresh);
    EXPECT_GT(list.getVerticalScrollPosition(), 0);
    EXPECT_NEAR(WindowOf("4createcopyitem").getUnclippedOuterRect().d_top, top, 1);
}

TEST_F(CampaignScreensTest, AChapterAboveTheRolesLevelIsNotEntered) {
    Enter("novice");
    Open<CStagesDlg>();
    Tap("0createcopyitem/back/go");
    EXPECT_EQ(LastTip(), MessageText(463, {L"21"}));
    Tap("4createcopyitem/back/go");
    EXPECT_TRUE(IsShown("createcopylevel"));
    // Chapter 101 opens from what the client already has, without a request. CEnterStage is sent
    // in another case, when the player goes on to a chapter newly opened by clearing the one
    // before it.
    EXPECT_TRUE(Sent<stage::CEnterStage>().empty());
}

TEST_F(CampaignScreensTest, AChapterIsEnteredFromItsLevelOn) {
    Enter();
    const int needed = task::GetcfubenconfigTableInstance().getRecorder(102).levlimit;
    // One level short must be refused and the exact level must be let in, which pins the limit as
    // inclusive. The level is written straight into the client's role without any message, so the
    // dialog is closed and opened anew to read it.
    for (const int missing : {1, 0}) {
        MainRole().GetRoleDetail().level = static_cast<int16_t>(needed - missing);
        CStagesDlg::CloseDialog();
        Open<CStagesDlg>();
        Tap("3createcopyitem/back/go");
        EXPECT_EQ(IsShown("createcopylevel"), missing == 0);
    }
}

TEST_F(CampaignScreensTest, NothingBlinksInAStageThatIsWon) {
    Enter();
    ShowStage(103);
    // The light needs some frames to appear. Without them this check would pass even if a battle
    // were about to blink.
    Frames(5);
    EXPECT_FALSE(IsShown("*/showpanel"));
}

TEST_F(CampaignScreensTest, NothingBlinksAtTheFirstLevel) {
    Enter();
    // The same stage is shown at both levels, so the level alone decides whether the light comes
    // on.
    for (const int16_t level : {1, 2}) {
        MainRole().GetRoleDetail().level = level;
        ShowStage(104);
        Frames(5);
        EXPECT_EQ(IsShown("*/showpanel"), level == 2);
    }
}

// --- A stage

TEST_F(CampaignScreensTest, AStageShowsHowEachBattleStands) {
    Enter();
    AlteredRecords tables;
    // A picture's place is 10 * map + number, and row 3 shows picture 4 of map 1, hence place 14.
    // A position of 0 stands for a signpost that has no place of its own.
    for (const int place : {14, 15, 16})  // those of the rows 3 to 5
        tables.Alter(task::GetcguankapositionTableInstance(), place).position = 0;
    ShowStage(101);
    // Nine battles of three stars make 27. Battle 1015 loses one star, 1016 two and 1019 three,
    // which leaves the 21 expected below.
    SetBattle(1015, 2, 3);
    SetBattle(Raid, 1, 4);
    SetBattle(1019, 0, 1);
    EXPECT_EQ(Filled::In("createcopylevel"), R"(/case/back/item: icon=rolehead/9703
/case/back/name: Kettle Ford
/case/back/step: Stars: 21/27
)");
    EXPECT_EQ(Filled::In("0createcopylevelitem"), R"(/back: Image=fubenimg0/1p1
/back/go: Image=newcontrol11/ditubiao3lock
/back/name: Stone Bridge
/back/pro: 1/3
/showpanel: shown
/star1: Image=newbutton2/starhui
/star11: Image=newbutton2/starhui
/star111: Image=newbutton2/starhui
)");
    EXPECT_EQ(Filled::In("3createcopylevelitem"), R"(/back: Image=fubenimg0/1p4
/back/go: Image=newcontrol11/ditubiao2
/back/name: Old Ford
/back/pro: 4/5
/star1: Image=newbutton2/star
/star11: Image=newbutton2/starhui
/star111: Image=newbutton2/starhui
)");
    EXPECT_EQ(Filled::In("4createcopylevelitem"), R"(/back: Image=fubenimg0/1p5
/back/go: Image=newcontrol11/ditubiao
/back/name: Eel Traps
/back/pro: 3/10
/star1: Image=newbutton2/star
/star11: Image=newbutton2/star
/star111: Image=newbutton2/starhui
)");
    EXPECT_GT(WindowOf("0createcopylevelitem").getUnclippedOuterRect().d_bottom,
              WindowOf("1createcopylevelitem").getUnclippedOuterRect().d_top)
        << "the road has no gaps";
    // Rows 3 to 5 had their positions cleared and step from column to column by 195. Row 6 uses
    // place 17, which was left alone, so its 160 still comes from the table.
    std::vector<float> lefts;
    for (const std::string row : {"3", "4", "5", "6"})
        lefts.push_back(
            WindowOf(row + "createcopylevelitem/back/dituback").getXPosition().d_offset);
    EXPECT_EQ(lefts, (std::vector<float>{0, 195, 390, 160}))
        << "signposts without a position stand in three columns";
}

TEST_F(CampaignScreensTest, NewsOfABattleLeavesTheRoadWhereItWas) {
    Enter();
    ShowStage(101);
    ListOfBattles().setVerticalScrollPosition(0.4F);
    SetBattle(1017, 2, 4);
    EXPECT_NEAR(ListOfBattles().getVerticalScrollPosition(), 0.4, 0.01);
}

// Stage 101 with nine rows is on the screen first. The remembered position must then hold for the
// shorter road of stage 104, not for the length of the road that stood there before.
TEST_F(CampaignScreensTest, ARoadOfFiveBattlesReturnsToItsPlace) {
    Enter();
    for (int16_t id = 1041; id <= 1045; ++id) SetBattle(id, 0, 0);
    ShowStage(101);
    // ShowLastStage goes by these two statics. They are set by hand here, in place of a battle
    // that would have left them behind.
    CStageInfoDlg::m_nLastStageID = 104;
    CStageInfoDlg::m_fLastPos = 0.1F;
    CStageInfoDlg::ShowLastStage();
    Frames();
    EXPECT_NEAR(ListOfBattles().getVerticalScrollPosition(), 0.1, 0.01);
}

TEST_F(CampaignScreensTest, TheNextBattleBlinksAndItsRowMayBeMissingInAnotherStage) {
    Enter();
    CStageInfoDlg::m_nLastStageID = 101;
    // With 1016 to 1019 unwon, the next battle is the lowest of them, 1016 in row 3.
    for (int16_t id = 1016; id <= 1019; ++id) SetBattle(id, 0, 0);
    CStageInfoDlg::ShowLastStage();
    Frames(5);
    EXPECT_EQ(TextsOf("*/showpanel").size(), 1U);
    const GUI::Window& light = WindowOf("3createcopylevelitem/showpanel");
    // Waits for dark, bright and dark again, with at most 30 frames for each change. Asking for
    // the phase rather than for a frame count keeps this independent of the exact speed of the
    // blinking.
    for (const bool isBright : {false, true, false}) {
        for (int frame = 0; frame < 30 && (light.getAlpha() > 0.5F) != isBright; ++frame) Frames();
        EXPECT_EQ(light.getAlpha() > 0.5F, isBright);
    }
    // Opening another battle leaves the light on. Opening the battle that blinks puts it out, and
    // it stays out after the details are closed.
    Choose(4);
    Tap("*/list/canel");
    EXPECT_TRUE(IsShown("3createcopylevelitem/showpanel"));
    Choose(3);
    Tap("*/list/canel");
    EXPECT_FALSE(IsShown("*/showpanel"));
    // Winning 1016 makes 1017 the next battle, so the light moves up the list from row 3 to row 2.
    SetBattle(1016, 3, 1);
    Frames(5);
    EXPECT_FALSE(IsShown("3createcopylevelitem/showpanel"));
    EXPECT_TRUE(IsShown("2createcopylevelitem/showpanel"));

    // Chapter 104 has just its first battle so far, which is row 0, while the light was last on
    // row 2. That row does not exist in this stage.
    ShowStage(104);
    Frames(5);
    EXPECT_FALSE(IsShown("*/showpanel"));
    // No chapter 999 exists, so the missing record is expected to be reported, and the report is
    // allowed beforehand. The old stage's rows must be gone as well.
    Allow("there is no record");
    ShowStage(999);
    EXPECT_FALSE(IsShown("*createcopylevelitem"));
}

TEST_F(CampaignScreensTest, AStageShowsEachBattleOnceAndPaysForAllItsStars) {
    Enter();
    ShowStage(101);
    SetBattle(1015, 3, 2);
    SetBattle(1017, 1, 4);
    const auto& battles = task::GetcguankaconfigTableInstance();
    Texts names, fights;
    // Built from the highest id down, in the order of the rows on the screen. The two used counts
    // repeat those of the SetBattle calls above, and the star total follows from them too: only
    // 1017 falls short, by two stars, so 27 - 2 = 25.
    for (int id = 1019; id >= 1011; --id) {
        names.push_back(ws2s(battles.getRecorder(id).name));
        const int used = id == 1015 ? 2 : id == 1017 ? 4 : 0;
        fights.push_back(std::to_string(used) + "/" +
                         std::to_string(battles.getRecorder(id).times));
    }
    EXPECT_EQ(TextsOf("*createcopylevelitem/back/name"), names);
    EXPECT_EQ(TextsOf("*createcopylevelitem/back/pro"), fights);
    EXPECT_EQ(TextOf("createcopylevel/case/back/name"),
              ws2s(task::GetcfubenconfigTableInstance().getRecorder(101).name));
    EXPECT_EQ(TextOf("createcopylevel/case/back/step"), "Stars: 25/27");

    ShowStage(102);
    const int stamina = Role().role.tili;
    Tap("createcopylevel/case/back/gettili");
    EXPECT_EQ(Role().role.tili, stamina + 20);
    EXPECT_FALSE(IsShown("createcopylevel/case/back/gettili"));
    ShowStage(104);
    EXPECT_FALSE(IsShown("createcopylevel/case/back/gettili"));

    ShowStage(103);
    Tap("createcopylevel/case/back/gettili");
    EXPECT_FALSE(IsShown("createcopylevel/case/back/gettili"));
    Tap("createcopylevel/case/back/cleatance");
    EXPECT_EQ(Sent<stage::CgetStageAward>().at(0).stageId, 103);
    EXPECT_FALSE(IsShown("createcopylevel/case/back/cleatance"));
}

TEST_F(CampaignScreensTest, TheCampaignOpensWhereThePlayerHasLastFought) {
    Enter();
    ShowStage(101);
    SetStamina(10);
    ListOfBattles().setVerticalScrollPosition(0.3F);
    Choose(RaidRow);
    // Read again after the choice, since opening a battle may itself move the list. The assertion
    // keeps the position well away from 0, or a list that merely opened at its top could pass the
    // last check.
    const float position = ListOfBattles().getVerticalScrollPosition();
    ASSERT_GT(position, 0.1F);
    Tap(Fight);
    EXPECT_FALSE(IsShown(Fight)) << "the helpers' list takes its place";
    FightOn();
    Tap("battlereward/sure");
    Tap("battlereward/close1");
    Tap("maincontrol/home");
    EXPECT_EQ(PropertyOf("maincontrol/ladder", "Selected"), "False");
    Tap("maincontrol/ladder");
    EXPECT_TRUE(IsShown("3createcopylevelitem"));
    EXPECT_EQ(TextOf("createcopylevel/case/back/name"),
              ws2s(task::GetcfubenconfigTableInstance().getRecorder(101).name));
    EXPECT_NEAR(ListOfBattles().getVerticalScrollPosition(), position, 0.01);
}

TEST_F(CampaignScreensTest, AStageOpensAtItsNextBattle) {
    Enter();
    // Rows below the next one are won and the others are not: for 6, the rows 7 and 8 get three
    // stars, and for 8 none do.
    for (const int next : {8, 6, 3, 0}) {
        SCOPED_TRACE(next);
        for (int row = 0; row <= 8; ++row)
            SetBattle(static_cast<int16_t>(1019 - row), row > next ? 3 : 0, 0);
        // News of a battle leaves an open road where it is, so the stage must be closed and opened
        // again to choose its position anew.
        CStageInfoDlg::CloseDialog();
        ShowStage(101);
        EXPECT_TRUE(IsInView(std::to_string(next) + "createcopylevelitem/back/go"));
        // Row 8 is the far end of the road. It may be seen while the next battle is close to it,
        // but must be out of view for 3 and 0, which proves that the road has scrolled.
        EXPECT_EQ(IsInView("8createcopylevelitem/back/go"), next >= 6);
    }
}

TEST_F(CampaignScreensTest, ClearingAStageOpensItsPrizeAndTheNextOne) {
    Enter();
    for (int battle = 1; battle <= 9; ++battle) {
        SetStamina(10);
        // The value -1 stands for no story left to tell. Without it a story could open after the
        // tap on Fight, and FightOn would not find the list of helpers.
        MainRole().GetRoleDetail().juqingRecord = -1;
        ShowStage(104);
        EXPECT_FALSE(IsShown("*/nextguan"));
        // A battle gets its row once it is reached, and the newest one is on top. Row 0 is
        // therefore the next battle in each of the nine rounds.
        Choose(0);
        Tap(Fight);
        FightOn();
        Tap("battlereward/sure");
        Tap("battlereward/close1");
    }
    EXPECT_TRUE(IsShown("*/cleatance"));
    Tap("*/nextguan");
    EXPECT_EQ(Sent<stage::CEnterStage>().at(0).stageId, 105);
    EXPECT_EQ(TextsOf("*/back/pro"), Texts{"0/10"});
}

// --- A battle's details

TEST_F(CampaignScreensTest, RefusesWithoutAskingTheServer) {
    // Each case breaks one condition and meets the others, so the tip names the right reason. In
    // order: the battle before is not won, all five fights are used, a star is missing, the sweeps
    // are used up, there is nothing to reset, the resets are used up.
    const struct {
        const char* button;
        uint8_t stars;
        int16_t fights;
        uint8_t starsBefore;
        int usedToday;
        std::string tip;
    } cases[] = {
        {Fight, 3, 0, 0, 0, MessageText(456)},       {Fight, 3, 5, 1, 0, MessageText(123)},
        {Sweep, 2, 0, 3, 0, "关卡不满三星不能扫荡"}, {Sweep, 3, 0, 3, 1, "本天扫荡次数已用完"},
        {Reset, 3, 0, 3, 0, "当前状态不需要重置"},   {Reset, 3, 2, 3, 1, "本天重置次数已用完"},
    };
    Enter();
    ShowStage(101);
    ForgetSent();
    for (const auto& refusal : cases) {
        // The counters hold what was used today. They must be 0 when the remaining times are read,
        // because then these equal the whole day's allowance, 20 sweeps and one reset, and storing
        // them as used leaves none.
        MainRole().m_nMopUpNum = MainRole().m_nResetNum = 0;
        if (refusal.usedToday) {
            MainRole().m_nMopUpNum = CStageInfoShowDlg::GetSaodangRemainTimes();
            MainRole().m_nResetNum = CStageInfoShowDlg::GetResetRemainTimes();
        }
        SetBattle(Raid, refusal.stars, refusal.fights);
        SetBattle(Raid - 1, refusal.starsBefore, 0);
        Choose(RaidRow);
        Tap(refusal.button);
        EXPECT_EQ(LastTip(), refusal.tip);
        Tap("*/list/canel");
    }
    EXPECT_TRUE(SentTypes().empty());
}

TEST_F(CampaignScreensTest, ABattleShowsWhatItCostsPaysAndDrops) {
    Enter();
    AlteredRecords tables;
    // Three kinds of battle: Raid has type 1 and two drops, 1015 is ordinary with one drop, 1014
    // is ordinary without any. Adding the id makes the rewards differ, as 1200 + 1016 = 2216
    // silver and 340 + 1016 = 1356 experience, so a row that shows another battle's record is
    // noticed.
    for (const int id : {Raid, Raid - 1, Raid - 2}) {
        task::cguankaconfig& battle = tables.Alter(task::GetcguankaconfigTableInstance(), id);
        battle.type = id == Raid ? 1 : 0;
        battle.moneyreward = 1200 + id;
        battle.expreward = 340 + id;
        battle.costtili = 7;
        battle.drop1 = id == Raid - 2 ? 0 : 3001;
        battle.drop2 = id == Raid ? 3208 : 0;
    }
    ShowStage(101);
    Choose(RaidRow);
    EXPECT_EQ(Filled::In("createcopylevelitem/list", "stageimageitem"), R"(/list/chongzhinum: 剩余:1
/list/exp: 1356
/list/guankaname: Old Ford
/list/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1001
/list/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014
/list/name1: Hot Stew
/list/name2: Training Pill
/list/saodangnum: 剩余:20
/list/tilicostnum: 7
/list/yinliang: 2216
)");
    // The messages carry what was used, the screen shows what is left: 20 - 3 = 17 sweeps and 1 -
    // 1 = 0 resets.
    attr::SRefreshMopUp sweeps;
    sweeps.mopUpNum = 3;
    Receive(sweeps);
    EXPECT_EQ(TextOf("createcopylevelitem/list/saodangnum"), "剩余:17");
    attr::SRefreshResetNum resets;
    resets.resetNum = 1;
    Receive(resets);
    EXPECT_EQ(TextOf("createcopylevelitem/list/chongzhinum"), "剩余:0");
    Tap("createcopylevelitem/list/canel");
    EXPECT_FALSE(IsShown("createcopylevelitem/list"));

    Choose(RaidRow + 1);
    // The counters arrive while an ordinary battle is open. It offers neither sweep nor reset, so
    // the news must not bring those parts of the dialog into view.
    Receive(sweeps);
    Receive(resets);
    EXPECT_EQ(Filled::In("createcopylevelitem/list", "stageimageitem"), R"(/list/exp: 1355
/list/guankaname: Eel Traps
/list/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1001
/list/item2: hidden
/list/name1: Hot Stew
/list/name2: hidden
/list/tilicostnum: 7
/list/yinliang: 2215
stageimageexp/list/reload: hidden
stageimageexp/list/saodang: hidden
)");
    Tap("createcopylevelitem/list/canel");

    Choose(RaidRow + 2);
    EXPECT_EQ(Filled::In("stageimageexp"), R"(/list/exp: 1354
/list/guankaname: Washing Stones
/list/tilicostnum: 7
/list/yinliang: 2214
)");
    Tap("stageimageexp/list/canel");
    EXPECT_FALSE(IsShown("stageimageexp"));

    SetBattle(Raid - 3, 0, 0);
    Choose(RaidRow + 2);
    Tap("stageimageexp/list/sure");
    EXPECT_EQ(LastTip(), MessageText(456)) << "the battle before it is not won";
}

TEST_F(CampaignScreensTest, ASweepNeedsTheStaminaOfAllFightsLeftAndAResetGivesThemBack) {
    Enter();
    ShowStage(101);
    SetBattle(Raid, 3, 2);
    // Three of five fights are left at five stamina each, so a sweep costs 15. With 14 the dialog
    // asks instead of sending, with 15 the request goes out.
    SetStamina(14);
    Choose(RaidRow);
    Tap(Sweep);
    ASSERT_TRUE(CConfirm2Dlg::m_sSingletonDlg) << "three fights are left";
    CConfirm2Dlg::CloseDialog();
    SetStamina(15);
    // With the answers off, the request is counted but nothing comes back, so the dialog and the
    // numbers stay as they are for the next step.
    SetAnswers(Answers::Off);
    Tap(Sweep);
    EXPECT_EQ(Sent<stage::CMopUpStageBattle>().size(), 1U);
    SetAnswers(Answers::On);

    SetBattle(Raid, 3, 0);
    SetStamina(24);
    Choose(RaidRow);
    Tap(Sweep);
    ASSERT_TRUE(CConfirm2Dlg::m_sSingletonDlg);
    CConfirm2Dlg::CloseDialog();

    SetStamina(25);
    const int64_t silver = Role().role.money;
    Tap(Sweep);
    EXPECT_EQ(Role().role.tili, 0);
    EXPECT_EQ(TextOf("*/list/yinliang"), std::to_string(Role().role.money - silver));
    Tap(Reset);  // in the dialog with the rewards, this button closes the dialog
    EXPECT_EQ(TextOf("3*/back/pro"), "5/5");

    Choose(RaidRow);
    Tap(Reset);
    EXPECT_FALSE(IsShown(Reset));
    EXPECT_EQ(TextOf("3*/back/pro"), "0/5");
    EXPECT_EQ(MainRole().m_nResetNum, 1);

    Choose(RaidRow);
    EXPECT_EQ(TextOf("*/chongzhinum"), "剩余:0");
    // The detail stays open while the server's day changes. The number on it must be renewed
    // without the player opening the battle again.
    const std::string left = TextOf("*/saodangnum");
    Wait(server::World::Day);
    EXPECT_NE(TextOf("*/saodangnum"), left);
}

TEST_F(CampaignScreensTest, ALateSweepRewardTakesThePlaceOfAnOpenDetail) {
    Enter();
    AlteredRecords tables;
    tables.Alter(task::GetcguankaconfigTableInstance(), Raid).drop2 = 0;
    ShowStage(101);
    Choose(RaidRow);
    EXPECT_TRUE(IsShown("*/list/item1"));
    EXPECT_FALSE(IsShown("*/list/item2"));
    fight::msg::SSendMopUpScript reward;
    // The entry in the middle has the item id 0. It leaves its place empty, and the third item
    // does not move up into item2.
    reward.items = {{0, 3001, 2}, {0, 0, 1}, {0, 3208, 1}};
    Receive(reward);
    EXPECT_EQ(TextOf("*/guankaname"), "扫荡奖励");
    EXPECT_TRUE(IsShown("*/list/item1"));
    EXPECT_FALSE(IsShown("*/list/item2"));

    // The first number of an entry decides whether its amount is drawn: the item with 0 shows its
    // 2, the one with -1 shows none although its amount is 4.
    reward.items = {{0, 3001, 2}, {-1, 3208, 4}};
    reward.money = 77;
    reward.exp = 55;
    Receive(reward);
    EXPECT_EQ(Filled::In("createcopylevelitem/list", "stagerewarditem"), R"(/list/exp: 55
/list/guankaname: 扫荡奖励
/list/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1001 number=2
/list/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014
/list/name1: Hot Stew
/list/name2: Training Pill
/list/yinliang: 77
)");
}

TEST_F(CampaignScreensTest, TheServerRefusesWhatTheScreensWouldNotAsk) {
    Enter();
    // A request counts as refused if the server sent a notice and took neither silver nor stamina.
    // The role is copied before sending, since a reference would show the changed values on both
    // sides of the comparison.
    const auto refuses = [&](const aio::Protocol& request) {
        bool isTold = false;
        const auto hears = onMessage<msg::SSendMsgNotify>([&](const auto&) { isTold = true; });
        const RoleDetail before = Role().role;
        SendToServer(request);
        Frames(3);
        return isTold && Role().role.money == before.money && Role().role.tili == before.tili;
    };
    // Each request breaks a rule that the screens keep themselves: a battle beyond the next one, a
    // sweep of a battle that is not a raid, a reward without the stars for it, and a formation
    // with the same entry in two slots.
    stage::CFightStageBattle notReached;
    notReached.battleId = 1042;
    EXPECT_TRUE(refuses(notReached));
    stage::CMopUpStageBattle ordinary;
    ordinary.battleId = 1011;
    EXPECT_TRUE(refuses(ordinary));
    stage::CGetStageReward withoutStars;
    withoutStars.stageId = 104;
    EXPECT_TRUE(refuses(withoutStars));
    form::msg::CChangeForm twins;
    twins.slots = server::formationOf(Role());
    twins.slots[2] = twins.slots[1];
    EXPECT_TRUE(refuses(twins));
}

// --- The story and the last chapter

TEST_F(CampaignScreensTest, TheStoryComesOnceBeforeItsBattle) {
    Enter();
    ShowStage(104);
    Choose(0);
    Tap(Fight);
    EXPECT_EQ(PropertyOf("juqing/head", "Image"), "set:zuozhe image:1") << "the camp's adviser";
    // The last line has its own hint, which announces the battle. The list of helpers must not be
    // asked for before that line is tapped away.
    for (const char* hint : {"点击任意位置继续", "点击任意位置继续", "点击任意位置继续战斗"}) {
        EXPECT_EQ(TextOf("juqing/tishi"), hint);
        EXPECT_TRUE(Sent<helper::msg::CHelpers>().empty());
        Tap("juqing");
    }
    EXPECT_EQ(Role().role.juqingRecord, 1051);
    Tap("ZhuZhanXuanZeHaoYou/*/back");

    // The record has moved on to the next story, so the second tap on Fight leads straight to the
    // helpers and FightOn can start at once.
    Choose(0);
    Tap(Fight);
    FightOn();
    EXPECT_EQ(Sent<stage::CFightStageBattle>().at(0).battleId, 1041);
}

TEST_F(CampaignScreensTest, WhoTapsFightTwiceReadsTheStoryFromItsFirstLine) {
    server::Player& role = RoleOf("veteran");
    const auto untold = role.role.juqingRecord;
    // The story opens while the second tap lasts, or just before it.
    for (const char* second :
         {"wait 100\n hold 440 578 0.3\n", "wait 250\n tap 440 578\n wait 300\n"}) {
        // The first round moves the record on, so it is put back on the server's side before the
        // role enters again. Otherwise the second round would have no story here.
        role.role.juqingRecord = untold;
        Enter();
        ShowStage(104);
        Choose(0);
        Wait(500);
        PlayAtOnce(std::string("tap 440 578\n") + second);
        // The first two hints are alike. If the second tap had skipped a line, the third hint
        // would come one turn too early.
        for (const char* hint : {"点击任意位置继续", "点击任意位置继续", "点击任意位置继续战斗"}) {
            EXPECT_EQ(TextOf("juqing/tishi"), hint);
            Tap("juqing");
        }
    }
}

TEST_F(CampaignScreensTest, WhoTapsThroughTheStoryInHasteChoosesNoHelper) {
    Enter();
    ShowStage(104);
    Choose(0);
    Tap(Fight);
    // Three taps finish the story, and the other three fall on the list of helpers that takes its
    // place. They must not choose anybody, while the deliberate tap afterwards must work.
    for (int tap = 0; tap < 6; ++tap) PlayAtOnce("tap 320 650\nwait 200\n");
    EXPECT_FALSE(IsShown("zhenxing"));
    Tap("4ZhuZhanXuanZeHaoYouItem/*ItemButton");
    EXPECT_TRUE(IsShown("zhenxing"));
}

TEST_F(CampaignScreensTest, EachStoryLeadsToTheNextUntilTheCampsLast) {
    Enter();
    SetAnswers(Answers::Off);
    Allow("there is no record 77");
    // Story 1091 is followed by 1101, which ends the row with -1. A story without a record leaves
    // the role's record as it was, here 77.
    for (const auto& [story, next] : {std::pair(1091, 1101), {1101, -1}, {77, 77}}) {
        Show(&CJuqingDlg::onInitDataWithRecord, story);
        while (IsShown("juqing")) Tap("juqing");
        EXPECT_EQ(MainRole().GetRoleDetail().juqingRecord, next);
    }
}

TEST_F(CampaignScreensTest, TheStoryStaysInFrontOfHelpersWhoAreOfferedMeanwhile) {
    Enter();
    SetAnswers(Answers::Off);
    Show(&CJuqingDlg::onInitDataWithRecord, 1091);
    Frames();
    Receive(helper::msg::SHelpers());
    EXPECT_TRUE(IsShown("ZhuZhanXuanZeHaoYou"));
    EXPECT_TRUE(IsInView("juqing"));
}

TEST_F(CampaignScreensTest, ALongLineOfTheStoryIsReadFromItsBeginningToItsEnd) {
    Enter();
    SetAnswers(Answers::Off);
    AlteredRecords tables;
    const auto& stories = task::GetcjuqingconfigTableInstance();
    // Five rows fit on a page, and the tap on the last page closes the dialog. Five rows therefore
    // need one tap, six need two and twelve need three.
    for (const auto& [rows, taps] : {std::pair(1, 1), {5, 1}, {6, 2}, {12, 3}}) {
        std::wstring line = L"1";
        for (int row = 2; row <= rows; ++row) line += L"\\n" + std::to_wstring(row);
        tables.Alter(stories, 1091).desc = line;
        Show(&CJuqingDlg::onInitDataWithRecord, 1091);
        Frames();
        auto& text = static_cast<GUI::RichEditbox&>(WindowOf("juqing/text"));
        for (int tap = 1; tap <= taps; ++tap) {
            ASSERT_TRUE(IsShown("juqing")) << rows;
            const float before = text.getVertScrollbar()->getScrollPosition();
            Tap("juqing");
            // The last tap closes the dialog, so its text box must not be used after it.
            if (tap == taps) break;
            EXPECT_LT(text.getVertScrollbar()->getScrollPosition(),
                      before + text.getVertScrollbar()->getPageSize())
                << "a row that was cut off is seen whole on the next page";
        }
        EXPECT_FALSE(IsShown("juqing")) << rows;
        GetGameApplication()->CancelWaitingState();  // ends the wait for the list of helpers
    }
}

TEST_F(CampaignScreensTest, NoChapterIsLookedForAfterTheLast) {
    Enter();
    const std::vector<int> chapters = idsOf(task::GetcfubenconfigTableInstance());
    stage::SRefreshStage refresh;
    // The last chapter in the table comes first, as the one that has no successor to open. The
    // first chapter follows as the ordinary case.
    for (const int chapter : {chapters.back(), chapters.front()}) {
        refresh.stageId = chapter;
        Receive(refresh);
    }
    EXPECT_TRUE(MainRole().GetStages().GetStage(chapters.back()));
}

// --- The guide

TEST_F(CampaignScreensTest, TheGuideLeadsThroughTheFirstBattle) {
    Enter("somebody");
    CNewRoleGuideManager& guide = *CNewRoleGuideManager::GetInstance();
    guide.ClearCurGuide();
    // Marks the steps before the first battle as done, so the guide goes on with step 4.
    for (const int step : {1, 2, 3}) guide.SetGuideState(step, true);
    // Gives the guide a second to reach its next step, checks that it is the expected one and then
    // does what the step asks for. The calls must therefore follow the guide's own order.
    const auto follow = [&](int step, const char* name) {
        Wait(1000);
        EXPECT_EQ(guide.GetCurGuideID(), step);
        Tap(name);
    };
    Tap("maincontrol/ladder");
    follow(4, "0createcopylevelitem/back/go");
    follow(5, Fight);
    while (IsShown("juqing")) Tap("juqing");
    follow(6, "0ZhuZhanXuanZeHaoYouItem/*ItemButton");
    follow(7, "zhenxing1/kaishizhandou");
    SkipBattle();
    follow(8, "battlereward/sure");
    follow(9, "*/invite");
    follow(10, "battlereward/close1");
    EXPECT_EQ(guide.GetCurGuideID(), 11);
}

TEST_F(CampaignScreensTest, ABattleThatIsTappedBeforeTheAdviserSpeaksCanBeFought) {
    const struct {
        int lastStep;
        const char* touch;
    } cases[] = {{3, "tap 496 315"},
                 {25, "hold 410 315 0.3"}};  // the guide's next step begins during the touch
    for (const auto& [lastStep, touch] : cases) {
        Enter("captain after step " + std::to_string(lastStep));
        CNewRoleGuideManager& guide = *CNewRoleGuideManager::GetInstance();
        guide.ClearCurGuide();
        for (int step = 1; step <= lastStep; ++step) guide.SetGuideState(step, true);
        // After step 25 the guide turns to the second battle, 1012, which a new role has not
        // reached yet.
        if (lastStep == 25) SetBattle(1012, 0, 0);
        // Both touches are played as one script, because the pauses between them decide whether
        // the guide's step begins before, during or after the touch.
        PlayAtOnce(std::string("tap 230 910\nwait 500\n") + touch + "\nwait 1000\n");
        Tap(Fight);
    }
}

TEST_F(CampaignScreensTest, TheGuideScrollsToTheBattleThatItPointsAt) {
    const struct {
        int step;
        const char* battle;
    } cases[] = {{GuideFirstBattle, "Toll House"}, {GuideSecondBattle, "Willow Bend"}};
    for (const auto& [step, battle] : cases) {
        SCOPED_TRACE(step);
        Enter("scout" + std::to_string(step));
        CNewRoleGuideManager& guide = *CNewRoleGuideManager::GetInstance();
        guide.ClearCurGuide();
        for (int done = 1; done < step; ++done) guide.SetGuideState(done, true);
        // With the first eight battles won, the stage opens at 1019 on top of the list. The
        // battles that the guide means lie at the other end, so it has to scroll to them.
        for (int16_t id = 1011; id < 1019; ++id) SetBattle(id, 3, 0);
        SetBattle(1019, 0, 0);
        Tap("maincontrol/ladder");
        // The rectangle is read after the screen has come to rest, since the tap goes to fixed
        // coordinates taken from it.
        Wait(MillisecondsToSlideIn);
        ASSERT_EQ(guide.GetCurGuideID(), step);
        const auto [x, y] = guide.GetClickRect(step).getCentre();
        Play("tap " + std::to_string(int(x)) + " " + std::to_string(int(y)));
        EXPECT_EQ(TextOf("*/list/guankaname"), battle);
    }
}

// --- The helper's reward

TEST_F(CampaignScreensTest, AHelperCanBeBefriendedAndTakenAgain) {
    Enter();
    ShowStage(101);
    // Ten stamina pay for two fights of five: the first one and its repetition. The third try at
    // the end finds none left, so it opens the confirm dialog and the number of requests stays at
    // 2.
    SetStamina(10);
    Choose(RaidRow);
    Tap(Fight);
    const std::string lender = TextOf("0*HaoYouItem/name");
    FightOn();
    Tap("battlereward/sure");
    EXPECT_EQ(TextOf("*/FriendName"), lender);
    EXPECT_EQ(TextOf("*/reward1"), "5");
    Tap("battlereward/TryAgain1");
    SkipBattle();
    const auto again = Sent<stage::CFightStageBattle>().at(1);
    EXPECT_EQ(again.battleId, Raid);
    EXPECT_EQ(again.again, 1);

    Tap("battlereward/sure");
    SetAnswers(Answers::Off);
    Tap("*/invite");
    EXPECT_FALSE(IsEnabled("*/invite"));
    // The name is widened byte by byte, which holds for names in plain ASCII.
    EXPECT_EQ(World().find(Sent<friends::CSendFriendReq>().at(0).roleId)->role.roleName,
              std::wstring(lender.begin(), lender.end()));
    Tap("battlereward/TryAgain1");
    EXPECT_TRUE(CConfirm2Dlg::m_sSingletonDlg);
    EXPECT_EQ(Sent<stage::CFightStageBattle>().size(), 2U);
}

TEST_F(CampaignScreensTest, AFriendIsNotAskedAgain) {
    Enter();
    helper::msg::SGetHelperInfo info;
    // The name carries markup on purpose. Parsing must be off where it is shown, so that a
    // player's name cannot colour or alter the text.
    info.name = L"[colour='FFFF0000']Ada";
    info.heroId = 9101;
    info.camp = 2;
    info.isFriend = 1;
    info.heroLevel = 77;
    info.reward = 12;
    Receive(info);
    // A friend brings 10 here, where the helper in the test above, who could still be invited,
    // brought 5.
    EXPECT_EQ(TextOf("*/reward1"), "10");
    EXPECT_EQ(TextOf("*/reward2"), "12");
    EXPECT_EQ(TextOf("*/CardLevel"), "77");
    EXPECT_EQ(CellOf("battlereward/case/CardImage").GetImage()->getName(), "9101");
    EXPECT_EQ(PropertyOf("battlereward/case/ZhenYingIcon", "Image"),
              CMainRoleDataManager::GetCampIcon(2));
    EXPECT_FALSE(WindowOf("battlereward/case/FriendName").isTextParsingEnabled());
    EXPECT_FALSE(IsShown("*/invite"));
    Tap("*/close2");
    EXPECT_FALSE(IsShown("friendshipreward"));

    SetAnswers(Answers::Off);
    // No battle was fought here, so the id that the button repeats is set by hand.
    MainRole().m_nLastBattleId = Raid;
    Receive(info);
    Tap("*/TryAgain2");
    EXPECT_EQ(Sent<stage::CFightStageBattle>().at(0).battleId, Raid);
}

}  // namespace
