/*
 * Opens nine play-mode pages one after another and checks how the shared bars around them react.
 * One table drives a single loop: a row holds the function that opens a page, whether the status
 * bar belongs to it, which main button it selects and which news it uses up. Each pass starts
 * again from the main interface, so a row does not build on the page before it.
 */
#include "game/stages/PlayModes.h"

#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/CStagesDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CLuckytableDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "protocols/Role.h"
#include "tests/game/ScreenTest.h"

using dravel::gsp::NewsIds;

namespace {

using PlayModesTest = ScreenTest;

TEST_F(PlayModesTest, EachShowsItsBarsAndTakesItsNewsAway) {
    const struct {
        std::function<void()> open;
        bool hasStatusBar;
        std::string page;  // whose button is selected; empty: none
        int news;          // 0: none
    } modes[] = {
        {[] { Show<CStagesDlg>(); }, true, "", 0},
        {[] { Show(&CStageInfoDlg::InitData, 101); }, true, "ladder", 0},
        {[] { Show<CZhenyingFightDlg>(); }, false, "zhenyingzhan", 0},
        {[] { Show<CTiantiDlg>(); }, true, "battle", NewsIds::Ladder},
        {[] { Show<CFragmentDlg>(); }, true, "", NewsIds::Fragments},
        {[] { Show<CLuckytableDlg>(); }, true, "", NewsIds::Wheel},
        {[] { Show<CTanxianDlg>(); }, true, "", 0},
        {[] { Show<CXuezhanDlg>(); }, false, "", 0},
        {[] { Show<CZhanmoDlg>(); }, true, "", 0},
    };
    Enter();
    for (const auto& mode : modes) {
        SCOPED_TRACE(&mode - modes);
        Open<CMainInterfaceNewDlg>();
        // Set to the opposite of what the page wants, so the check below passes only if opening
        // the page changed the bar.
        ShowStatusBar(!mode.hasStatusBar);
        if (mode.news != 0) AddNews(mode.news);
        mode.open();
        Frames(3);
        EXPECT_EQ(IsShown("topcontrol/base"), mode.hasStatusBar);
        for (const std::string page : {"home", "ladder", "zhenyingzhan", "battle"})
            EXPECT_EQ(PropertyOf("maincontrol/" + page, "Selected"),
                      page == mode.page ? "True" : "False")
                << page;
        // RemoveNews is expected to find nothing, because opening the page has already taken the
        // news away. Rows with news 0 skip the call.
        EXPECT_FALSE(mode.news != 0 && RemoveNews(mode.news)) << "the player has seen them";
        if (mode.page.empty()) continue;
        Open<CStagesDlg>();
        EXPECT_EQ(PropertyOf("maincontrol/" + mode.page, "Selected"), "False");
    }
}

}  // namespace
