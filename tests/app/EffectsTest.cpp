// Effects on the user interface, in the whole program on the demo's resources.
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "app/Program.h"
#include "engine/IEngine.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "util/StringCover.h"

namespace app {
namespace {

// No server is set, as these tests need no more than the login page. `program` is constructed
// before the constructor's body plays its first script on it.
class EffectsTest : public testing::Test {
protected:
    EffectsTest() { play("until logindialog/LoginBtn"); }

    void play(const std::string& lines) {
        std::istringstream script(lines);
        std::ostringstream output;
        app::play(script, program, output);
    }

    Program program{[] {
        Options options;
        options.resources = BINARY_DIR "/demo";
        options.headless = true;
        return options;
    }()};
};

TEST_F(EffectsTest, EveryEffectOfTheTablesCanBeShown) {
    std::ifstream list(BINARY_DIR "/demo-build/tables/pictures.txt");
    int count = 0;
    for (std::string name; std::getline(list, name);) {
        if (name.rfind("geffect", 0) != 0) continue;
        // Cuts at the first tab: "geffect/a", a tab and "3" give "geffect/a". Without a tab, find
        // returns npos and the whole line stays.
        name = name.substr(0, name.find('\t'));  // details may follow the name
        Vendrake::IEffect* const effect = Vendrake::GetEngine()->CreateEffect(s2ws(name), false);
        EXPECT_TRUE(effect) << name;
        Vendrake::GetEngine()->ReleaseEffect(effect);
        ++count;
    }
    // If the list could not be opened, the loop would not run once and the test would pass without
    // having tested anything.
    EXPECT_GT(count, 0);
}

TEST_F(EffectsTest, NothingCanBeTouchedBeforeAFullScreenEffectHasEnded) {
    const auto show = [](const wchar_t* name) {
        return CTexiaoDlg::GetSingletonDialogAndShowIt()->PlayTexiaoEffect(name);
    };
    EXPECT_TRUE(show(L"geffect/ui/wujiangtexiao/wujiangtexiao"));
    play("until texiao\nframes 30");
    EXPECT_NE(program.obstacle("logindialog/LoginBtn"), "");
    // This tap, in the middle of the effect, must neither reach the page below nor end the effect,
    // so its dialog still has to exist afterwards.
    play("tap 320 800\nframes 5");
    EXPECT_TRUE(CTexiaoDlg::m_sSingletonDlg);
    play("gone texiao\nuntil logindialog/LoginBtn");
    // An effect that does not exist must be reported as false, and its dialog must not stay behind
    // to block the page; the script gives it a short limit to vanish.
    EXPECT_FALSE(show(L"geffect/missing"));
    play("gone texiao 1");
}

TEST_F(EffectsTest, OnlyTheLastLevelUpLeadsToItsNoticeAndNoneAfterALogout) {
    CMainRoleDataManager& role = *CMainRoleDataManager::GetInstance();
    int notices = 0;
    const auto observer = role.m_eventLevelUpShown.Observe([&notices] { ++notices; });
    // The level-ups follow each other after three frames, while the effect of the one before is
    // still running. The 200 frames after the loop give the last one time to end.
    for (int level = 0; level < 3; ++level) {
        role.onPlayLevelUpEffect();
        play("frames 3");
    }
    play("frames 200");
    EXPECT_EQ(notices, 1);

    role.onPlayLevelUpEffect();
    // The exit is requested while the effect runs. The count must stay at 1, although as many
    // frames pass as were enough for the notice before.
    GetGameApplication()->WantExitGame();
    play("frames 200");
    EXPECT_EQ(notices, 1);
}

}  // namespace
}  // namespace app
