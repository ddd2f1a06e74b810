#pragma once

#include <cmath>

#include "engine/core/Types.h"

namespace Vendrake {

// The input messages of the engine; each comes with a detail and a point in logic coordinates.
enum EngineInput : unsigned {
    INPUT_TOUCH_BEGAN = 0,
    INPUT_TOUCH_ENDED = 1,
    INPUT_TOUCH_MOVED = 4,
    INPUT_LONG_PRESS = 5,
    INPUT_CLICK = 6,
    INPUT_DOUBLE_CLICK = 7,
    INPUT_SLIDE = 8,  // the detail is its direction
    INPUT_DRAG = 9    // 1 start, 2 move, 3 end
};

// How far a finger has gone, in logic coordinates. One that rests may tremble; one that taps may
// slip, until it drags.
inline float TravelOf(const FPOINT& way) {
    return std::abs(way.x) + std::abs(way.y);
}
constexpr float Tremble = 5;
constexpr float DragTravel = 30;

// How the game's logic space lies on the screen: it is drawn into the display rectangle, in pixels.
class iadapter {
public:
    virtual ~iadapter() = default;
    virtual bool init() = 0;  // reads the GL viewport
    virtual int get_screen_w() = 0;
    virtual int get_screen_h() = 0;
    virtual int get_logic_w() = 0;
    virtual int get_logic_h() = 0;
    virtual int get_display_x() = 0;
    virtual int get_display_y() = 0;
    virtual int get_display_w() = 0;
    virtual int get_display_h() = 0;
    virtual int GetScreenType() = 0;

    // Whether a point in logic coordinates lies in the game, and not in the border around it.
    bool contains(int x, int y) {
        return x >= 0 && y >= 0 && x < get_logic_w() && y < get_logic_h();
    }
};

}  // namespace Vendrake
