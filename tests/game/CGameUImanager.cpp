/*
 * Checks that a tap inside a window gives exactly one click, and a tap outside it none.
 */
#include "game/shell/CGameUImanager.h"

#include "engine/EngineInput.h"
#include "GUI/include/elements/PushButton.h"
#include "tests/game/GameUi.h"

namespace {

using CGameUImanagerTest = GameUi;

TEST_F(CGameUImanagerTest, OneTapIsOneClick) {
    GUI::Window* const box = add("DefaultWindow", "box", {100, 100, 200, 200});
    int clicks = 0;
    count(box, GUI::Window::EventMouseClick, clicks);
    tap(150, 150);
    EXPECT_EQ(clicks, 1);
    // This point lies above and to the left of the box, which begins at (100, 100), so the count
    // stays.
    tap(50, 50);
    EXPECT_EQ(clicks, 1);
}

}  // namespace
