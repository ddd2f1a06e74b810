#pragma once

#include <cmath>

#include "engine/core/Types.h"

namespace Vendrake {

// The types of input messages. Each message has a detail and a position in logic coordinates.
enum EngineInput : unsigned {
    INPUT_TOUCH_BEGAN = 0,
    INPUT_TOUCH_ENDED = 1,
    INPUT_TOUCH_MOVED = 4,
    INPUT_LONG_PRESS = 5,
    INPUT_CLICK = 6,
    INPUT_DOUBLE_CLICK = 7,
    INPUT_SLIDE = 8,  // detail: 1 right, 2 left, 4 up, 8 down
    INPUT_DRAG = 9    // detail: 1 start, 2 move, 3 end
};

// The distance that a finger has moved, in logic coordinates. Below Tremble, the finger counts as
// resting. From DragTravel on, it counts as dragging.
inline float TravelOf(const FPOINT& way) {
    return std::abs(way.x) + std::abs(way.y);
}
constexpr float Tremble = 5;
constexpr float DragTravel = 30;

// Describes how the game's logic coordinates are mapped to the screen. The logic area fills the
// display rectangle, which is given in pixels.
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

    // Whether a point in logic coordinates is inside the game, not in the border around it.
    bool contains(int x, int y) {
        return x >= 0 && y >= 0 && x < get_logic_w() && y < get_logic_h();
    }
};

}  // namespace Vendrake
