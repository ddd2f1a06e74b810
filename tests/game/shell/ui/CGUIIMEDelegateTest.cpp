/*
 * Types through the platform's keyboard and checks which edit box gets the text while boxes are
 * tapped, hidden or lose the focus. Frames are run between these steps, because the order of
 * hiding, activating and frame() decides where the text goes.
 */
#include "game/shell/ui/CGUIIMEDelegate.h"

#include "GUI/include/elements/Editbox.h"
#include "tests/game/GameUi.h"

namespace {

using CGUIIMEDelegateTest = GameUi;

TEST_F(CGUIIMEDelegateTest, TheKeyboardWritesIntoTheEditBoxUntilItIsClosed) {
    auto* box = static_cast<GUI::Editbox*>(add("GameLook/Editbox", "name", {0, 0, 300, 50}));
    tap(100, 20);
    frame();
    platform::InputMethod& keyboard = platform::InputMethod::instance();
    keyboard.insertText("Zo\u00ebs");
    // Takes away the "s", a whole character.
    keyboard.deleteBackward();
    EXPECT_STREQ(box->getText().c_str(), "Zo\u00eb");
    // A line break closes the keyboard, so what follows is dropped.
    keyboard.insertText("\n");
    keyboard.insertText("more");
    EXPECT_STREQ(box->getText().c_str(), "Zo\u00eb");
}

TEST_F(CGUIIMEDelegateTest, TheKeyboardGoesWithItsBoxThoughAnotherHasTheFocus) {
    GUI::Window* const box = add("GameLook/Editbox", "name", {0, 0, 300, 50});
    GUI::Window* const other = add("GameLook/Editbox", "other", {0, 100, 300, 150});
    tap(100, 20);
    frame();
    // No frame lies between hiding the box and activating the other, so the keyboard closes
    // instead of moving on.
    box->hide();
    other->activate();
    frame();
    platform::InputMethod::instance().insertText("more");
    EXPECT_EQ(other->getText(), "");
}

TEST_F(CGUIIMEDelegateTest, TheKeyboardGoesOnWithTheNextBox) {
    GUI::Window* const box = add("GameLook/Editbox", "name", {0, 0, 300, 50});
    GUI::Window* const next = add("GameLook/Editbox", "next", {0, 100, 300, 150});
    tap(100, 20);
    next->activate();
    // This frame lets the keyboard move to the next box before the first is hidden.
    frame();
    box->hide();
    frame();
    platform::InputMethod::instance().insertText("more");
    EXPECT_EQ(next->getText(), "more");
}

TEST_F(CGUIIMEDelegateTest, CountsCharactersNotBytes) {
    CGUIIMEDelegate delegate;
    // Three characters, but four bytes in UTF-8.
    delegate.setString("ab\u00eb");
    EXPECT_EQ(delegate.getCharCount(), 3);
    delegate.setString(nullptr);
    EXPECT_EQ(delegate.getCharCount(), 0);
}

}  // namespace
