// The demo's guide as a whole, with a connection that breaks on the way.
#include "game/home/CNewRoleGuideManager.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "GUI/include/Window.h"
#include "tests/game/ScreenTest.h"

namespace {

constexpr int LastStep = 26;
constexpr const char* LeaveBattleButton = "createcopylevelitem/list/canel";
constexpr const char* ReconnectButton = "network/image/";

struct Moment {
    int step;
    int sinceTap;  // milliseconds after the step's window was tapped
};

// The moments at which the connection breaks: right after the tap of each step, and also one second
// after the taps of three steps.
std::vector<Moment> Moments() {
    // These steps lead to a story, to a battle and to a new level.
    std::vector<Moment> moments = {{5, 1000}, {7, 1000}, {8, 1000}};
    for (int step = 1; step <= LastStep; ++step) moments.push_back({step, 0});
    return moments;
}

class GuideRoadTest : public ScreenTest, public testing::WithParamInterface<Moment> {
protected:
    static CNewRoleGuideManager& Guide() { return *CNewRoleGuideManager::GetInstance(); }

    void TapAt(const GUI::Rect& rect) {
        const auto [x, y] = rect.getCentre();
        Play("tap " + std::to_string(int(x)) + " " + std::to_string(int(y)));
    }

    void SkipBattle() {
        if (GetGameApplication()->GetGameState() == CGameApplication::StateBattle)
            CBattleManager::GetInstance()->OnBattleEnd();
    }

    // Does what the player has to do between two steps. Returns the next step that is shown; 0 when
    // none comes.
    int NextStep() {
        constexpr int MostRounds = 12;
        for (int round = 0; round < MostRounds; ++round) {
            Wait(400);
            if (Guide().GetCurGuideID() != 0) {
                Wait(600);  // its window may still be sliding in
                return Guide().GetCurGuideID();
            }
            SkipBattle();
            if (IsShown("juqing")) Play("tap 320 100");
            if (IsShown("confirm2/queren")) Tap("confirm2/queren");
        }
        return 0;
    }

    void FollowStep() { TapAt(Guide().GetClickRect(Guide().GetCurGuideID())); }
};

TEST_P(GuideRoadTest, AfterALostConnectionThePlayerComesBackAndCanPlayOn) {
    IgnoreBrokenWords();
    const auto [lastStep, sinceTap] = GetParam();
    RoleOf("newcomer", 9106 + lastStep % 6 * 100);  // uses the six camps in turn
    Enter("newcomer");
    for (int step = 1; step <= lastStep; ++step) {
        ASSERT_EQ(NextStep(), step);
        FollowStep();
    }
    if (sinceTap > 0) Wait(sinceTap);

    Play("lose-connection");
    SkipBattle();
    Wait(4000);  // lets everything open that was about to open
    ASSERT_FALSE(IsShown("*guidedlg")) << "its ring would point past the button";
    Play(std::string("show ") + ReconnectButton);

    Reconnect();
    int reached = 0;
    while (const int step = NextStep()) {
        reached = step;
        FollowStep();
    }
    EXPECT_EQ(reached, lastStep == LastStep ? 0 : LastStep) << "the guide goes on to its end";
    // The guide may end with the details of a battle open.
    if (IsShown(LeaveBattleButton)) Tap(LeaveBattleButton);
    Tap("maincontrol/richang");
    EXPECT_TRUE(IsShown("bianqiang"));
}

std::string NameOf(const testing::TestParamInfo<Moment>& moment) {
    return (moment.param.sinceTap == 0 ? "After" : "LongAfter") + std::to_string(moment.param.step);
}

INSTANTIATE_TEST_SUITE_P(, GuideRoadTest, testing::ValuesIn(Moments()), NameOf);

}  // namespace
