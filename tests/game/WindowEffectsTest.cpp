// The effects on windows are at the right place from their first frame on, and move with their
// window.
#include <cmath>
#include <map>

#include "engine/effects/IEffect.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "platform/Matrix.h"
#include "tests/game/AllScreensTest.h"

namespace {

struct Place {
    // an effect's position: from the middle of its window, or on the screen if it has none
    float x, y;
};

// Compares positions relative to the window, so that an effect on a sliding window counts as
// standing still.
class WindowEffectsTest : public AllScreensTest {
protected:
    static std::map<const Vendrake::IEffect*, Place> Places() {
        const CGameUImanager& ui = *CGameUImanager::GetInstance();
        std::map<const Vendrake::IEffect*, Place> places;
        const auto add = [&](GUI::Window* window, const GUI::Vector2& middle) {
            for (const Vendrake::IEffect* effect : ui.getUIEffectsByWindow(window)) {
                const auto [x, y] = effect->GetLocation();
                places[effect] = {float(x) - middle.d_x, float(y) - middle.d_y};
            }
        };
        // Effects without a window are filed under null. The zero vector leaves their position on
        // the screen unchanged.
        add(nullptr, {});
        for (const auto& [name, window] : GUI::WindowManager::getSingleton().getIterator())
            add(window, window->GetScreenPosOfCenter());
        return places;
    }
};

TEST_F(WindowEffectsTest, EachIsFirstSeenWhereItThenIs) {
    constexpr float MostInAFrame = 20;  // pixels
    size_t seen = 0;
    for (const Screen& screen : AllScreens()) {
        SCOPED_TRACE(screen.layout);
        // Effects that already run are noted before the screen is opened again, so that only new
        // ones are judged.
        const auto before = Places();
        screen.close();
        screen.open();
        Frames();
        const auto first = Places();
        Frames();
        for (const auto& [effect, place] : Places()) {
            const auto was = first.find(effect);
            // Skips effects that were there before, and those that appeared only in the second
            // frame and have no earlier place to compare.
            if (was == first.end() || before.count(effect) > 0) continue;
            // The distance counts in both directions together: 12 pixels across and 16 down make
            // 20, which is already too much.
            EXPECT_LT(std::hypot(place.x - was->second.x, place.y - was->second.y), MostInAFrame);
            ++seen;
        }
    }
    // Keeps the test from passing when hardly any effects were compared.
    EXPECT_GT(seen, 5u);
}

TEST_F(WindowEffectsTest, TheyGoWithTheirWindow) {
    GUI::Window& window = WindowOf("maininterface/face/equip");
    const Vendrake::IEffect* const effect =
        CGameUImanager::GetInstance()->AddUIEffect(&window, L"geffect/ui/choose", true);
    // Moves the window 30 pixels to the right and 20 up. No frame runs before the checks, so the
    // effect must follow at once.
    window.setPosition(window.getPosition() + GUI::UVector2{{0, 30}, {0, -20}});
    EXPECT_EQ(effect->GetLocation().x, std::lround(window.GetScreenPosOfCenter().d_x));
    EXPECT_EQ(effect->GetLocation().y, std::lround(window.GetScreenPosOfCenter().d_y));
}

TEST_F(WindowEffectsTest, OneThatIsRemovedIsDeleted) {
    // Outlives the effect, which calls it on deletion.
    struct Deletions : Vendrake::IEffectNotify {
        void OnDelete(Vendrake::IEffect*) override { ++count; }
        int count = 0;
    } deletions;
    CGameUImanager& ui = *CGameUImanager::GetInstance();
    ui.AddUIEffect(nullptr, L"geffect/ui/choose", false, 0, 0, &deletions);
    ui.RemoveUIEffect(nullptr);
    // The deletion is counted after frames have passed, so it need not happen within the removal
    // itself.
    Frames(2);
    EXPECT_EQ(deletions.count, 1);
}

TEST_F(WindowEffectsTest, TheyLeaveNothingOnTheStackOfMatrices) {
    CGameUImanager::GetInstance()->AddUIEffect(&WindowOf("maininterface/face/equip"),
                                               L"geffect/ui/choose", true);
    Wait(MillisecondsToSlideIn);
    const platform::Matrix last = platform::Matrix::scaling(2, 3, 4);
    platform::projection().load(last);
    // If an effect had left a matrix behind, this would uncover it, and the top would differ from
    // the one just loaded.
    platform::projection().pop();  // keeps the only matrix
    EXPECT_EQ(platform::projection().top().m, last.m);
}

TEST_F(WindowEffectsTest, EachBeginsWhereItsCallerSaysAndEndsAfterOnePassUnlessItMayGoOn) {
    CGameUImanager& ui = *CGameUImanager::GetInstance();
    Wait(MillisecondsToSlideIn);
    GUI::Window& window = WindowOf("maininterface/face/equip");
    const GUI::Vector2 corner = window.GetScreenPos();
    // Offsets count from the window's upper left corner, or from the screen's without a window.
    // Two zeros mean the middle instead, which is 320, 480 on a screen of 640 by 960.
    const struct {
        GUI::Window* window;
        int dx, dy;
        GUI::Vector2 place;
    } cases[] = {{&window, 0, 0, window.GetScreenPosOfCenter()},
                 {&window, 30, 40, corner + GUI::Vector2(30, 40)},
                 {nullptr, 30, 40, {30, 40}},
                 {nullptr, 0, 0, {320, 480}}};
    for (const auto& each : cases) {
        // Clears effects that the game itself or the case before has put there, since the counts
        // below must be exact.
        ui.RemoveUIEffect(each.window);
        const auto add = [&](bool goesOn) {
            return ui.AddUIEffect(each.window, L"geffect/ui/choose", goesOn, each.dx, each.dy,
                                  nullptr, 2, 3);
        };
        Vendrake::IEffect* const effect = add(true);
        EXPECT_EQ(effect->GetLocation().x, std::lround(each.place.d_x));
        EXPECT_EQ(effect->GetLocation().y, std::lround(each.place.d_y));
        EXPECT_EQ(effect->GetScale().x, 2);
        EXPECT_EQ(effect->GetScale().y, 3);
        add(false);
        EXPECT_EQ(ui.getUIEffectsByWindow(each.window).size(), 2u);
        // Long enough for the effect that may not go on to finish its single pass. The other one
        // must still be there.
        Wait(10'000);
        EXPECT_EQ(ui.getUIEffectsByWindow(each.window), std::vector{effect});
        Vendrake::IEffect* const next = add(true);
        // Naming an effect removes just that one. Without a name, as in the call after the check,
        // the window loses all of them.
        ui.RemoveUIEffect(each.window, effect);
        EXPECT_EQ(ui.getUIEffectsByWindow(each.window), std::vector{next});
        ui.RemoveUIEffect(each.window);
        EXPECT_FALSE(ui.IsWindowHaveEffect(each.window));
    }
}

}  // namespace
