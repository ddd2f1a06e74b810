/*
 * Checks that the bar at the top of the screen keeps up with the role. The tests change the role
 * on the server or push a message, let frames pass and read the windows. Stamina and experience
 * are measured by position, because they fill by moving a picture. The remaining tests cover the
 * marks for news, the hidden bar and the page from which the mail is opened.
 */
#include "game/home/CTopControlDialog.h"

#include <cmath>

#include "demo/server/Stats.h"
#include "game/home/shared/Screens.h"
#include "game/social/CNewEmailDlg.h"
#include "GUI/include/Window.h"
#include "protocols/Msg.h"
#include "protocols/Task.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

class CTopControlDialogTest : public ScreenTest {
protected:
    CTopControlDialogTest() { Enter("veteran"); }

    // Needs an open bar, which entering the world provides.
    static CTopControlDialog& Bar() { return *CTopControlDialog::m_sSingletonDlg; }
    GUI::Vector2 PlaceOf(const std::string& name) {
        return WindowOf("topcontrol/di/di1/" + name).GetScreenPos();
    }
};

TEST_F(CTopControlDialogTest, FollowsTheRole) {
    EXPECT_EQ(TextOf("topcontrol/diban1/name"), "Old Tam");
    EXPECT_EQ(TextOf("topcontrol/diban1/leveltext"), "等级 30");
    EXPECT_EQ(TextOf("topcontrol/diban1/viptext"), std::to_string(Role().role.vipLevel));
    EXPECT_EQ(TextOf("topcontrol/zhandouli"),
              "战斗力 " + std::to_string(MainRole().getAllBattleNum()));
    // At full stamina the picture lies exactly at the place of its frame, and the shifts below are
    // measured from there.
    const float full = PlaceOf("leftproimg").d_x;
    EXPECT_EQ(full, PlaceOf("leftpro").d_x);

    Role().role.troops.resize(2);
    server::refreshTroops(Role());
    Frames(3);
    EXPECT_EQ(TextOf("topcontrol/zhandouli"), "战斗力 " + std::to_string(server::powerOf(Role())));

    // Leaves 45 of 90 stamina, which moves the picture 93 pixels to the left, half of a full way
    // of 186. Likewise 8000 of 16000 experience lowers the ring by 45 of its 90 pixels.
    server::take(Role(), server::Currency::Stamina, 45);
    server::take(Role(), server::Currency::Gold, 1);
    server::give(Role(), server::Currency::Silver, 1);
    server::giveExperience(Role(), 8000);
    Frames(3);
    EXPECT_EQ(WindowOf("topcontrol/di/di1/leftpro/leftname").getText(),
              GUI::String(L"  体力 45/90"));
    EXPECT_EQ(PlaceOf("leftproimg").d_x, full - 93);
    EXPECT_EQ(TextOf("topcontrol/textyuanbao"), "19999");
    EXPECT_EQ(TextOf("topcontrol/textyinliang"), "2500001");
    EXPECT_EQ(TextOf("topcontrol/di/di1/expnum"), "经验 8000/16000");
    EXPECT_EQ(PlaceOf("EXPpro").d_y, PlaceOf("EXPback").d_y + 45) << "the ring is half full";

    // Gives far more than the maximum of 90. The picture must stop at its full position and not
    // slide out on the right.
    server::give(Role(), server::Currency::Stamina, 500);
    Frames(3);
    EXPECT_EQ(PlaceOf("leftproimg").d_x, full);
}

TEST_F(CTopControlDialogTest, TheRingFillsFromTheBottomAndIgnoresWhatIsNoRatio) {
    const float top = PlaceOf("EXPback").d_y;
    // The ring is lowered by 90 * (1 - ratio), so 0 gives 90 and 0.5 gives 45. The last three
    // values are ignored and leave the ring where 0.5 has put it, so that row must stay directly
    // before them.
    const std::pair<float, float> hidden[] = {{0, 90},  {1, 0},     {0.5F, 45},
                                              {-1, 45}, {1.5F, 45}, {NAN, 45}};
    for (const auto& [ratio, pixels] : hidden) {
        Bar().onSetProgress(ratio);
        EXPECT_EQ(PlaceOf("EXPpro").d_y, top + pixels) << ratio;
        // The inner picture is shifted against its parent. It stands still while the moving parent
        // uncovers it from below.
        EXPECT_EQ(PlaceOf("EXPpro/huan").d_y, top) << ratio;
    }
}

TEST_F(CTopControlDialogTest, ShowsTheBadgeOfTheRolesCard) {
    for (const int card : {0, 1, 2}) {
        MainRole().GetRoleDetail().monthCard = card;
        Bar().InitData();
        EXPECT_EQ(IsShown("topcontrol/diban1/zhouka"), card == 1);
        EXPECT_EQ(IsShown("topcontrol/diban1/yueka"), card == 2);
    }
    // Without answers the server cannot announce the end of the card, which is still 2 from the
    // loop. The bar has to notice by itself that the last day has passed.
    SetAnswers(Answers::Off);
    MainRole().GetRoleDetail().monthCardDays = 1;
    Wait(server::World::Day);
    EXPECT_FALSE(IsShown("topcontrol/diban1/yueka")) << "the card has run out";
}

TEST_F(CTopControlDialogTest, TheMarkForMailStaysUntilItIsRead) {
    // A new bar starts without marks, whatever has set them since the login.
    CTopControlDialog::CloseDialog();
    Open<CTopControlDialog>();
    EXPECT_FALSE(IsShown("topcontrol/di/di1/n*"));
    Receive(msg::SNotifyNewSysMsg());
    EXPECT_TRUE(IsShown("topcontrol/di/di1/n"));
    Tap("topcontrol/di/di1/youjian");
    EXPECT_FALSE(IsShown("topcontrol/di/di1/n"));
}

TEST_F(CTopControlDialogTest, TheMarkForAchievementsStaysUntilTheyAreAskedFor) {
    // With the answers off, the mark has to go when the request is sent and not when a reply
    // comes.
    SetAnswers(Answers::Off);
    Receive(task::SIsAchievementExist());
    EXPECT_TRUE(IsShown("topcontrol/di/di1/nchengjiu"));
    Tap("topcontrol/di/di1/chengjiu");
    EXPECT_FALSE(IsShown("topcontrol/di/di1/nchengjiu"));
    EXPECT_EQ(Sent<task::CGetAchievementInfo>().size(), 1u);
}

TEST_F(CTopControlDialogTest, HiddenItTakesNoTouches) {
    Bar().ShowInfoWnd(false);
    GUI::Window& root = *WindowOf("topcontrol").getParent();
    // Probes the place of the player's picture. Null means that no window there would take the
    // touch.
    EXPECT_EQ(root.getTargetChildAtPosition({56, 80}), nullptr);
}

TEST_F(CTopControlDialogTest, ShowsWhatHasChangedWhileTheConnectionWasLost) {
    // Both values change without a message to the game, so they can arrive only with the new
    // connection. The name contains markup, which must appear as plain text and not colour it.
    Role().role.yuanbao = 7;
    Role().role.roleName = L"[colour='FFFF0000']Tam";
    Reconnect();
    EXPECT_EQ(TextOf("topcontrol/textyuanbao"), "7");
    EXPECT_FALSE(WindowOf("topcontrol/diban1/name").isTextParsingEnabled());
}

TEST_F(CTopControlDialogTest, TheMailKnowsThePageFromWhichItWasOpened) {
    // The names of the buttons do not match the constants: ladder gives FromStage, and battle
    // gives FromLadder.
    const std::pair<std::string, int> pages[] = {{"ladder", CNewEmailDlg::FromStage},
                                                 {"battle", CNewEmailDlg::FromLadder},
                                                 {"home", CNewEmailDlg::FromHome},
                                                 {"richang", CNewEmailDlg::FromElsewhere}};
    for (const auto& [page, way] : pages) {
        Tap("maincontrol/" + page);
        // Makes sure that the bar is there to be tapped, whichever page has just opened.
        Bar().ShowInfoWnd(true);
        Tap("topcontrol/di/di1/youjian");
        ASSERT_TRUE(CNewEmailDlg::m_sSingletonDlg) << page;
        EXPECT_EQ(CNewEmailDlg::m_sSingletonDlg->m_iEnterWay, way) << page;
        EXPECT_EQ(PropertyOf("maincontrol/" + page, "Selected"), "False");
    }
}

}  // namespace
