// A screen on which one pixel is one logic unit.
#pragma once

#include "engine/core/EngineInput.h"

namespace Vendrake {

// Answers the engine's size queries from one pair of numbers, so that the screen, logic and
// display sizes agree; a test that changes width or height later changes all three at once.
struct Screen : iadapter {
    Screen(int width, int height) : width(width), height(height) {}
    bool init() override { return true; }
    int get_screen_w() override { return width; }
    int get_screen_h() override { return height; }
    int get_logic_w() override { return width; }
    int get_logic_h() override { return height; }
    int get_display_x() override { return 0; }
    int get_display_y() override { return 0; }
    int get_display_w() override { return width; }
    int get_display_h() override { return height; }
    int GetScreenType() override { return 0; }
    int width;
    int height;
};

}  // namespace Vendrake
