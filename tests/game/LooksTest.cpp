// Checks how the demo's dialogs and tips look. scripts/pictures runs the tests of the dialogs to
// save a picture of each.
#include <gmock/gmock.h>

#include <cstdlib>

#include "app/GameWindows.h"
#include "config/message.h"
#include "game/home/shared/Screens.h"
#include "game/shell/ui/CMessageManager.h"
#include "GUI/include/elements/Checkbox.h"
#include "tests/game/AllScreens.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

namespace {

using BoxesTest = ScreenTest;
using TipsTest = ScreenTest;

// Draws all buttons as small as they are while a finger holds them. Their captions do not shrink,
// so they may be cut off. Checkboxes do not shrink.
void ShrinkButtons(Screens& game) {
    constexpr float Held = 0.9F;
    for (const auto& window : app::windows::visible()) {
        auto* const button = dynamic_cast<GUI::ButtonBase*>(&game.WindowOf(window.name));
        if (button && !dynamic_cast<GUI::Checkbox*>(button)) button->SetClickAniScale(Held);
    }
    game.Frames();
}

// `game` throws for a missing picture, a text that is cut off, or a word that is split at the end
// of a line. A picture of the screen is saved only if DRAVEL_SCREEN is set, because saving takes
// time.
void ExpectNoFlaw(Screens& game, const Screen& screen) {
    SCOPED_TRACE(screen.layout);
    game.LookForCutTexts();
    EXPECT_NO_THROW({
        screen.open();
        game.Wait(Screens::MillisecondsToSlideIn);
    });
    if (std::getenv("DRAVEL_SCREEN")) game.Picture(screen.layout);
    EXPECT_NO_THROW(ShrinkButtons(game));
}

TEST(Looks, EveryDialogOfTheShellShowsWithoutAFlaw) {
    for (const Screen& screen : ShellScreens()) {
        Screens game;
        ExpectNoFlaw(game, screen);
    }
}

TEST(Looks, EveryDialogOfTheWorldShowsWithoutAFlaw) {
    Screens game;
    for (const Screen& screen : AllScreens()) {
        game.Enter("master");
        ExpectNoFlaw(game, screen);
    }
}

TEST_F(BoxesTest, AMessageBoxShowsItsTextsAndTakesItsAnswer) {
    Enter();
    bool agreed = false;
    ASSERT_TRUE(CMessageManager::GetInstance()->AddMessageBox(L"Ferry", L"Cross now?",
                                                              [&agreed] { agreed = true; }));
    Frames();
    EXPECT_EQ(TextOf("*specialmessagebox/title"), "Ferry");
    EXPECT_EQ(TextOf("*specialmessagebox/text"), "Cross now?");
    Tap("*specialmessagebox/ok");
    EXPECT_TRUE(agreed);
    EXPECT_FALSE(IsShown("*specialmessagebox"));
}

TEST_F(TipsTest, AnyMessageFloatsWithItsWordsWhole) {
    Enter();
    const auto& messages = dravel::gsp::message::GetcmessageTableInstance();
    const std::vector<int> ids = idsOf(messages);
    ASSERT_FALSE(ids.empty());
    for (const int id : ids) {
        // Texts with this markup belong to pages, not to tips.
        if (messages.getRecorder(id).msg.find(L"<T") != std::wstring::npos) continue;
        SCOPED_TRACE(id);
        ShowTip(id, {L"Harbourlight Cutlass shard", L"1234567", L"Old Tam"});
        EXPECT_NO_THROW(Frames());
        EXPECT_THAT(LastTip(), testing::Not(testing::HasSubstr("\\n")));
    }

    const std::string sentence = "The grey tide climbs the rivers, and what walks in it remembers.";
    ShowTip(s2ws(sentence));
    EXPECT_EQ(LastTip(), sentence);
}

}  // namespace
