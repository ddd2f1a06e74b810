#include "platform/FrameStatistics.h"

#include <GLES2/gl2.h>

#include "platform/GlState.h"

namespace platform {
namespace {

// The seven strokes of a digit, in pixels from its lower left corner: top, upper right, lower
// right, bottom, lower left, upper left, middle.
constexpr gl::Rect Strokes[] = {{0, 18, 10, 2}, {8, 10, 2, 10}, {8, 0, 2, 10}, {0, 0, 10, 2},
                                {0, 0, 2, 10},  {0, 10, 2, 10}, {0, 9, 10, 2}};
// The strokes of the digits 0 to 9, one bit for each stroke, with the top stroke in the lowest bit.
constexpr unsigned Digits[] = {0x3F, 0x06, 0x5B, 0x4F, 0x66, 0x6D, 0x7D, 0x07, 0x7F, 0x6F};

}  // namespace

void FrameStatistics::count(double now) {
    ++counted_;
    if (now - since_ < 1) return;
    shown_ = counted_;
    counted_ = 0;
    since_ = now;
}

void FrameStatistics::draw() const {
    const gl::Scissor outer = gl::scissor();
    glClearColor(1, 1, 1, 1);
    int x = 50;
    int rest = shown_;
    do {
        for (unsigned stroke = 0; stroke < 7; ++stroke) {
            if (!(Digits[rest % 10] >> stroke & 1)) continue;
            const gl::Rect& box = Strokes[stroke];
            gl::setScissor({true, {x + box.x, 8 + box.y, box.width, box.height}});
            glClear(GL_COLOR_BUFFER_BIT);
        }
        x -= 14;
        rest /= 10;
    } while (rest > 0);
    glClearColor(0, 0, 0, 1);
    gl::setScissor(outer);
}

}  // namespace platform
