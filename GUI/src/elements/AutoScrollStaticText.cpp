/*
 * Moves a text through its window at a steady speed until it reaches its last position, and starts
 * again whenever the text is set.
 */
#include "GUI/include/elements/AutoScrollStaticText.h"

#include <algorithm>

#include "GUI/include/Font.h"

namespace GUI {

void AutoScrollStaticText::setText(const String& text, uint32_t colour, bool fireEvent) {
    Reset();
    Window::setText(text, colour, fireEvent);
}

void AutoScrollStaticText::Reset() {
    d_stopped = false;
    d_elapsed = 0;
    invalidate();
}

void AutoScrollStaticText::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    Font* const font = getFont();
    if (d_stopped || getText().empty() || !font) return;

    d_elapsed += elapsed;
    const float way = d_velocity * d_elapsed;
    const float room = getPixelSize().d_width, text = font->getTextExtent(getText());
    // With 100 pixels of room and a text of 40, a text from the right runs from 100 to -40, or to
    // 0 if it stops at the edge. From the left, it runs from -40 to 100, or to 60.
    const float offset = d_fromLeft ? way - text : room - way;
    const float last =
        d_fromLeft ? (d_stopAtEdge ? room - text : room) : (d_stopAtEdge ? 0 : -text);
    d_stopped = d_fromLeft ? offset > last : offset < last;
    d_leftOffset = d_stopped ? last : offset;
    invalidate();
}

}  // namespace GUI
