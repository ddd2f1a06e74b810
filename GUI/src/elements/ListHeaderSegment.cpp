#include "GUI/include/elements/ListHeaderSegment.h"

#include <algorithm>
#include <cmath>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

using Segment = ListHeaderSegment;
using SortDirectionText = NamedText<Segment::SortDirection, Segment::SortDirections>;

// clang-format off
MemberProperty<&Segment::isClickable, &Segment::setClickable> clickable("Clickable", "True");
MemberProperty<&Segment::isSizingEnabled, &Segment::setSizingEnabled> sizable("Sizable", "True");
MemberProperty<&Segment::isDragMovingEnabled, &Segment::setDragMovingEnabled> dragable("Dragable", "True");
MemberProperty<&Segment::getSortDirection, &Segment::setSortDirection, SortDirectionText> sortDirection("SortDirection", "None");
MemberProperty<&Segment::getSizingCursorImage, byImage(&Segment::setSizingCursorImage)> sizingCursorImage("SizingCursorImage", "");
MemberProperty<&Segment::getMovingCursorImage, byImage(&Segment::setMovingCursorImage)> movingCursorImage("MovingCursorImage", "");
// clang-format on

}  // namespace

ListHeaderSegment::ListHeaderSegment(const String& type, const String& name) : Window(type, name) {
    addProperties(
        {&clickable, &sizable, &dragable, &sortDirection, &sizingCursorImage, &movingCursorImage});
    setWantsMultiClickEvents(true);
}

void ListHeaderSegment::redrawAndTell(Handler handler) {
    invalidate();
    tell(this, handler);
}

// --- Settings

void ListHeaderSegment::setSizingEnabled(bool setting) {
    if (setting == d_sizingEnabled) return;
    d_sizingEnabled = setting;
    if (!setting && d_dragSizing) releaseInput();
    tell(this, &Segment::onSizingSettingChanged);
}

void ListHeaderSegment::setDragMovingEnabled(bool setting) {
    if (setting == d_movingEnabled) return;
    d_movingEnabled = setting;
    tell(this, &Segment::onMovableSettingChanged);
}

void ListHeaderSegment::setSizingCursorImage(const String& imageset, const String& image) {
    setSizingCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void ListHeaderSegment::setMovingCursorImage(const String& imageset, const String& image) {
    setMovingCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void ListHeaderSegment::setClickable(bool setting) {
    if (setting == d_clickable) return;
    d_clickable = setting;
    tell(this, &Segment::onClickableSettingChanged);
}

void ListHeaderSegment::setSortDirection(SortDirection direction) {
    if (direction == d_sortDirection) return;
    d_sortDirection = direction;
    redrawAndTell(&Segment::onSortDirectionChanged);
}

// --- Hovering: the pointer may be over the segment or over its splitter

void ListHeaderSegment::updateHover(const Vector2& point) {
    constexpr float SplitterSize = 8;
    const Size& size = getPixelSize();
    const bool inside = Rect({}, size).isPointInRect(point);
    const bool splitter =
        inside && d_sizingEnabled && !d_segmentPushed && point.d_x > size.d_width - SplitterSize;
    setHover(splitter, inside && !splitter && d_clickable);
}

void ListHeaderSegment::setHover(bool splitter, bool segment) {
    if (splitter != d_splitterHover)
        MouseCursor::getSingleton().setImage(splitter ? d_sizingCursor : getMouseCursor());
    if (splitter != d_splitterHover || segment != d_segmentHover) invalidate();
    d_splitterHover = splitter;
    d_segmentHover = segment;
}

void ListHeaderSegment::onMouseLeaves(MouseEventArgs& e) {
    Window::onMouseLeaves(e);
    d_dragSizing = false;
    setHover(false, false);
}

// --- Dragging and clicking

void ListHeaderSegment::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    ++e.handled;
    if (!captureInput()) return;
    d_dragPoint = CoordConverter::screenToWindow(*this, e.position);
    updateHover(d_dragPoint);  // a finger sends no move event before its press
    d_dragSizing = d_splitterHover;
    d_segmentPushed = !d_splitterHover;
}

void ListHeaderSegment::onMouseMove(MouseEventArgs& e) {
    constexpr float Threshold = 12;
    Window::onMouseMove(e);
    ++e.handled;
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    if (d_dragSizing) return doDragSizing(point.d_x);
    if (d_dragMoving) return doDragMoving(point);
    updateHover(point);
    const Vector2 way = point - d_dragPoint;
    if (d_segmentPushed && std::max(std::fabs(way.d_x), std::fabs(way.d_y)) > Threshold)
        startMoving();
}

void ListHeaderSegment::startMoving() {
    if (!d_movingEnabled) return;
    d_dragMoving = true;
    d_segmentPushed = d_segmentHover = false;
    d_dragPosition = {};
    MouseCursor::getSingleton().setImage(d_movingCursor);
    redrawAndTell(&Segment::onSegmentDragStart);
}

void ListHeaderSegment::doDragMoving(const Vector2& point) {
    d_dragPosition += point - d_dragPoint;
    d_dragPoint = point;
    redrawAndTell(&Segment::onSegmentDragPositionChanged);
}

void ListHeaderSegment::doDragSizing(float x) {
    const float display = System::getSingleton().getRenderer().getDisplaySize().d_width;
    const float former = getPixelSize().d_width;
    const float width =
        std::max(std::min(former + x - d_dragPoint.d_x, getMaxSize().d_x.asAbsolute(display)),
                 getMinSize().d_x.asAbsolute(display));
    setWidth(getWidth() + UDim(0, pixelAligned(width - former)));
    d_dragPoint.d_x += getPixelSize().d_width - former;
    redrawAndTell(&Segment::onSegmentSized);
}

void ListHeaderSegment::onMouseButtonUp(MouseEventArgs& e) {
    const bool clicked = d_segmentPushed && d_segmentHover, moved = d_dragMoving;
    Window::onMouseButtonUp(e);  // resets d_segmentPushed and d_dragMoving
    if (e.button != LeftButton) return;
    ++e.handled;
    if (clicked) tell(this, &Segment::onSegmentClicked);
    if (!moved) return;
    MouseCursor::getSingleton().setImage(getMouseCursor());
    redrawAndTell(&Segment::onSegmentDragStop);
}

void ListHeaderSegment::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    d_dragSizing = d_segmentPushed = d_dragMoving = false;
    ++e.handled;
}

void ListHeaderSegment::onMouseDoubleClicked(MouseEventArgs& e) {
    Window::onMouseDoubleClicked(e);
    if (e.button != LeftButton || !d_splitterHover) return;
    tell(this, &Segment::onSplitterDoubleClicked);
    ++e.handled;
}

}  // namespace GUI
