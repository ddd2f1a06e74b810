/*
 * Checks the bar on which notices and tips cross the screen one line at a time. Most tests do not
 * wait: they move the role's server time forward and call CMessagetipsDlg::Run(), which advances
 * the line by the time that has passed. A line crosses in 17000 milliseconds and fades in 300,
 * then the next one begins, with the waiting notices in m_vecMsgs going before the tips from the
 * message table.
 */
#include "game/home/CMessagetipsDlg.h"

#include <gmock/gmock.h>

#include "config/message.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CGameApplication.h"
#include "GUI/include/Window.h"
#include "tests/game/ScreenTest.h"

namespace {

using testing::_;

class CMessagetipsDlgTest : public ScreenTest {
protected:
    CMessagetipsDlgTest() {
        Enter("veteran");
        // Assigned after entering, so that these two replace whatever notices were there.
        CMessagetipsDlg::m_vecMsgs = {L"First", L"Second"};
    }

    static void RunAfter(int64_t milliseconds) {
        MainRole().GetRoleDetail().serverTime += milliseconds;
        CMessagetipsDlg::Run();
    }
    static void RunToNextLine() {
        // The first step starts the line, 17001 takes it just past its crossing, 301 just past its
        // fading, and the last step sets up the next text.
        for (const int time : {0, 17001, 301, 0}) RunAfter(time);
    }
    static void Fight() {
        GetGameApplication()->SetGameState(CGameApplication::StateBattle);
        // A minute is longer than a line needs, so a line that kept moving in battle would be over
        // afterwards.
        for (int second = 0; second < 60; ++second) RunAfter(1000);
        GetGameApplication()->SetGameState(CGameApplication::StateWorld);
    }
    GUI::Window& Line() { return WindowOf("MessageTips/Text"); }
};

TEST_F(CMessagetipsDlgTest, BeginsAWhileAfterTheFirstEntry) {
    Frames(450);
    EXPECT_FALSE(IsShown("MessageTips"));
    Frames(60);
    EXPECT_EQ(TextOf("MessageTips/Text"), "First");
}

TEST_F(CMessagetipsDlgTest, ALineCrossesTheBarAndFades) {
    RunAfter(0);
    RunAfter(0);
    EXPECT_EQ(Line().getXPosition().d_offset, 640);
    EXPECT_EQ(WindowOf("MessageTips").getAlpha(), 1);
    EXPECT_EQ(WindowOf("MessageTips").GetScreenPos().d_x, 0) << "the bar itself does not slide in";
    // Half of the crossing: the line moves from 640 to 0 in 8500 milliseconds. Another 8501 end it
    // and start the fading, of which 150 out of 300 give an alpha of 0.5.
    RunAfter(8500);
    EXPECT_EQ(Line().getXPosition().d_offset, 0);
    RunAfter(8501);
    RunAfter(150);
    EXPECT_FLOAT_EQ(WindowOf("MessageTips").getAlpha(), 0.5F);
}

TEST_F(CMessagetipsDlgTest, NoticesComeInOrderAndBeforeAnyTip) {
    RunAfter(0);
    EXPECT_EQ(Line().getText(), "First");
    RunToNextLine();
    EXPECT_EQ(Line().getText(), "Second");
    EXPECT_TRUE(WindowOf("MessageTips").isVisible());

    const auto& table = dravel::gsp::message::GetcTishiMessageTableInstance();
    std::vector<GUI::String> tips;
    for (const int id : idsOf(table)) tips.emplace_back(table.getRecorder(id).msg);
    std::set<GUI::String> shown;
    // The notices are used up, so these ten lines are tips. The set allows repeats but asks for at
    // least three different texts.
    for (int line = 0; line < 10; ++line) {
        RunToNextLine();
        shown.insert(Line().getText());
    }
    EXPECT_GT(shown.size(), 2u);
    EXPECT_THAT(shown, testing::IsSubsetOf(tips));
}

TEST_F(CMessagetipsDlgTest, AClockThatIsSetBackDoesNotHoldItUp) {
    RunAfter(0);
    RunAfter(0);
    // The clock goes back an hour while the first line is on its way. A line that waited for the
    // old time to return would still be there after the next steps.
    RunAfter(-server::World::Hour);
    RunToNextLine();
    EXPECT_EQ(Line().getText(), "Second");
}

TEST_F(CMessagetipsDlgTest, ALineStandsStillDuringABattle) {
    // for how many milliseconds the first line was on its way, and where it goes on
    for (const auto& [shown, x] : {std::pair(0, 640), std::pair(8500, 0)}) {
        CMessagetipsDlg::openMsg();
        CMessagetipsDlg::m_vecMsgs = {L"First", L"Second"};
        // With 0 the battle begins before the line has started, so it later starts at 640. With
        // 8500 it has to go on from 0.
        if (shown > 0)
            for (const int time : {0, 0, shown}) RunAfter(time);
        Fight();
        for (const int time : {0, 0}) RunAfter(time);
        EXPECT_EQ(Line().getText(), "First");
        EXPECT_EQ(Line().getXPosition().d_offset, x);
        RunToNextLine();
        EXPECT_EQ(Line().getText(), "Second");
    }
}

TEST_F(CMessagetipsDlgTest, NoticesAreSeenBetweenQuickBattles) {
    // Takes the notices away for now, so that the first line is a tip. They arrive while it is
    // still crossing.
    const auto notices = std::exchange(CMessagetipsDlg::m_vecMsgs, {});
    for (const int time : {0, 0}) RunAfter(time);
    std::vector<GUI::String> lines = {Line().getText()};
    CMessagetipsDlg::m_vecMsgs = notices;
    for (int battle = 0; battle < 10; ++battle) {
        Fight();
        // Each break lasts 4 seconds, so a line needs several of them. Ten breaks give 40 seconds,
        // enough for both notices and the start of a fourth line only if the first tip gives way
        // early.
        for (int tenth = 0; tenth < 40; ++tenth) {
            RunAfter(100);
            if (Line().getText() != lines.back()) lines.push_back(Line().getText());
        }
    }
    EXPECT_THAT(lines, testing::ElementsAre(_, "First", "Second", _));
}

TEST_F(CMessagetipsDlgTest, ANewLineLeavesTheActiveWindowActive) {
    RunAfter(0);
    WindowOf("topcontrol").activate();
    RunToNextLine();
    EXPECT_TRUE(WindowOf("topcontrol").isActive());

    // The page bar is put in front on purpose, and the line has to stay above it.
    KeepInFront(WindowOf("maincontrol"));
    EXPECT_TRUE(WindowOf("MessageTips").isTopOfZOrder()) << "the page bar would cover it";
}

}  // namespace
