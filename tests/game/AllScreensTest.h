#pragma once
// The fixture for tests that go through all screens. By default the role of "master" is in the
// world.
#include <algorithm>
#include <string>

#include "demo/server/Fight.h"
#include "demo/server/World.h"
#include "game/home/shared/CShowItemsDlg.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "game/social/CTypeshareDlg.h"
#include "game/stages/CJuqingDlg.h"
#include "tests/game/AllScreens.h"
#include "tests/game/ScreenTest.h"

// Removes all digits, so that the numbered rows of a list get equal names.
inline std::string WithoutDigits(std::string text) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    text.erase(std::remove_if(text.begin(), text.end(), isDigit), text.end());
    return text;
}

class AllScreensTest : public ScreenTest {
protected:
    enum Start { InTheWorld, AtTheLogin };

    explicit AllScreensTest(Start start = InTheWorld) {
        IgnoreBrokenWords();
        if (start == InTheWorld) Enter("master");
    }

    // Opens the screen anew, and runs one frame, in which the server answers its requests.
    void OpenScreen(const Screen& screen) {
        screen.close();
        screen.open();
        Frames();
    }

    // A battle of three waves.
    dravel::gsp::fight::msg::SSendBattleScript SomeBattle() {
        constexpr int Boss = 11094, Level = 3;
        server::Battle battle{
            {}, server::npcWaves(Boss, Level, 3, 6), dravel::gsp::fight::BattleType::Campaign};
        battle.own = server::sideOf(RoleOf("master"));
        return server::runBattle(battle, World().dice).script;
    }

    static bool IsInBattle() {
        return GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
    }

    // Checks that the game does not wait for an answer, and that the player can open a page.
    void ExpectToGetOn() {
        EXPECT_FALSE(IsWaiting());
        // These dialogs stay open when the page changes, so they are closed here.
        CJuqingDlg::CloseDialog();
        CShowItemsDlg::CloseDialog();
        CTypeshareDlg::CloseDialog();
        PlayAtOnce("tap maincontrol/ladder\n until createcopylevel");
    }
};
