#include "GUI/include/elements/Thumb.h"

#include <algorithm>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

struct RangeText {
    static Thumb::Range read(const String& text) {
        float bounds[] = {0, 0};
        PropertyHelper::readNumbers(text, " min:%f max:%f", bounds);
        return {bounds[0], bounds[1]};
    }
    static String write(const Thumb::Range& range) {
        const float bounds[] = {range.first, range.second};
        return PropertyHelper::writeNumbers("min:%f max:%f", bounds);
    }
};

constexpr void (Thumb::*setVertical)(const Thumb::Range&) = &Thumb::setVertRange;
constexpr void (Thumb::*setHorizontal)(const Thumb::Range&) = &Thumb::setHorzRange;

// clang-format off
MemberProperty<&Thumb::isHotTracked, &Thumb::setHotTracked> hotTracked("HotTracked", "True");
MemberProperty<&Thumb::isVertFree, &Thumb::setVertFree> vertFree("VertFree", "False");
MemberProperty<&Thumb::isHorzFree, &Thumb::setHorzFree> horzFree("HorzFree", "False");
MemberProperty<&Thumb::getVertRange, setVertical, RangeText> vertRange("VertRange", "min:0.000000 max:1.000000");
MemberProperty<&Thumb::getHorzRange, setHorizontal, RangeText> horzRange("HorzRange", "min:0.000000 max:1.000000");
// clang-format on

// Moves the position into the range. Returns the range, whose end is never before its start.
Thumb::Range limit(const Thumb::Range& range, UDim& position, float room) {
    const Thumb::Range ordered(range.first, std::max(range.first, range.second));
    const float place = room > 0 ? position.d_scale + position.d_offset / room : 0;
    if (place < ordered.first) position = {ordered.first, 0};
    if (place > ordered.second) position = {ordered.second, 0};
    return ordered;
}

void move(UDim& position, float way, float room, const Thumb::Range& range) {
    if (room > 0)
        position.d_scale = std::clamp(position.d_scale + way / room, range.first, range.second);
}

}  // namespace

Thumb::Thumb(const String& type, const String& name) : PushButton(type, name) {
    d_leaveCancels = false;
    addProperties({&hotTracked, &vertFree, &horzFree, &vertRange, &horzRange});
    leaveToLook(*this, {"VertFree", "HorzFree", "VertRange", "HorzRange"});
}

void Thumb::setVertRange(const Range& range) {
    UVector2 position = getPosition();
    d_vertRange = limit(range, position.d_y, getParentPixelHeight());
    if (position != getPosition()) setPosition(position);
}

void Thumb::setHorzRange(const Range& range) {
    UVector2 position = getPosition();
    d_horzRange = limit(range, position.d_x, getParentPixelWidth());
    if (position != getPosition()) setPosition(position);
}

void Thumb::onMouseButtonDown(MouseEventArgs& e) {
    PushButton::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    d_beingDragged = true;
    d_dragPoint = CoordConverter::screenToWindow(*this, e.position);
    WindowEventArgs started(this);
    onThumbTrackStarted(started);
    ++e.handled;
}

void Thumb::onMouseMove(MouseEventArgs& e) {
    PushButton::onMouseMove(e);
    if (!d_beingDragged) return;

    const Vector2 way = CoordConverter::screenToWindow(*this, e.position) - d_dragPoint;
    UVector2 position = getPosition();
    if (d_horzFree) move(position.d_x, way.d_x, getParentPixelWidth(), d_horzRange);
    if (d_vertFree) move(position.d_y, way.d_y, getParentPixelHeight(), d_vertRange);
    if (position == getPosition()) return;
    setPosition(position);
    WindowEventArgs moved(this);
    if (d_hotTrack) onThumbPositionChanged(moved);
}

void Thumb::onCaptureLost(WindowEventArgs& e) {
    d_beingDragged = false;
    PushButton::onCaptureLost(e);
    WindowEventArgs ended(this);
    onThumbTrackEnded(ended);
}

}  // namespace GUI
