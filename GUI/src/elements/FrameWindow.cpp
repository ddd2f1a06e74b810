/*
 * Runs a framed window whose title bar and close button are child widgets, looked up by name
 * suffix when needed. initialiseComponents() sets both up, so they must exist by then. Resizing is
 * a sequence: a press on the border captures the input and stores d_dragPoint, later mouse moves
 * turn the distance from that point into a shift of one or two edges, and losing the capture ends
 * it. The edge arithmetic works on a copy of the window's area, which dragBorderTo() then applies
 * in one step.
 */
#include "GUI/include/elements/FrameWindow.h"

#include <algorithm>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/Titlebar.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

const String TitleFont("hkhb-14");
constexpr uint32_t TitleColour = 0xFF132842;

// The borders at each sizing location: -1 is the left or top border, and 1 the right or bottom one.
struct Sides {
    int x, y;

    bool operator==(const Sides& other) const { return x == other.x && y == other.y; }
};
// The index of an entry is its SizingLocation, so the order must match that enum. The nine entries
// cover each pair of -1, 0 and 1, so the search in getSizingBorderAtPoint() always finds one.
constexpr Sides SidesOf[] = {{0, 0},  {-1, -1}, {1, -1}, {-1, 1}, {1, 1},
                             {0, -1}, {-1, 0},  {0, 1},  {1, 0}};

using Frame = FrameWindow;

// clang-format off
MemberProperty<&Frame::isSizingEnabled, &Frame::setSizingEnabled> sizingEnabled("SizingEnabled", "True");
MemberProperty<&Frame::isFrameEnabled, &Frame::setFrameEnabled> frameEnabled("FrameEnabled", "True");
MemberProperty<&Frame::isTitleBarEnabled, &Frame::setTitleBarEnabled> titlebarEnabled("TitlebarEnabled");
MemberProperty<&Frame::isCloseButtonEnabled, &Frame::setCloseButtonEnabled> closeButtonEnabled("CloseButtonEnabled", "True");
MemberProperty<&Frame::isRollupEnabled, &Frame::setRollupEnabled> rollUpEnabled("RollUpEnabled", "False");
MemberProperty<&Frame::isRolledup, &Frame::setRolledup> rollUpState("RollUpState", "False");
MemberProperty<&Frame::isDragMovingEnabled, &Frame::setDragMovingEnabled> dragMovingEnabled("DragMovingEnabled", "True");
MemberProperty<&Frame::getSizingBorderThickness, &Frame::setSizingBorderThickness> sizingBorderThickness("SizingBorderThickness", "8");
MemberProperty<&Frame::getNSSizingCursorImage, byImage(&Frame::setNSSizingCursorImage)> nsSizingCursor("NSSizingCursorImage");
MemberProperty<&Frame::getEWSizingCursorImage, byImage(&Frame::setEWSizingCursorImage)> ewSizingCursor("EWSizingCursorImage");
MemberProperty<&Frame::getNWSESizingCursorImage, byImage(&Frame::setNWSESizingCursorImage)> nwseSizingCursor("NWSESizingCursorImage");
MemberProperty<&Frame::getNESWSizingCursorImage, byImage(&Frame::setNESWSizingCursorImage)> neswSizingCursor("NESWSizingCursorImage");
// clang-format on

}  // namespace

FrameWindow::FrameWindow(const String& type, const String& name) : Window(type, name) {
    addProperties({&sizingEnabled, &frameEnabled, &titlebarEnabled, &closeButtonEnabled,
                   &rollUpEnabled, &rollUpState, &dragMovingEnabled, &sizingBorderThickness,
                   &nsSizingCursor, &ewSizingCursor, &nwseSizingCursor, &neswSizingCursor});
}

// --- Title, close button and frame

Titlebar* FrameWindow::getTitlebar() const {
    return getOwnChild<Titlebar>(*this, TitlebarNameSuffix);
}
PushButton* FrameWindow::getCloseButton() const {
    return getOwnChild<PushButton>(*this, CloseButtonNameSuffix);
}

// The title bar lets touches pass, so that the frame gets them.
void FrameWindow::initialiseComponents() {
    Titlebar* const title = getTitlebar();
    title->setFont(TitleFont);
    title->setDraggingEnabled(d_dragMovable);
    title->setMousePassThroughEnabled(true);
    // An empty text is skipped because showTitle() would give the title bar a bare colour tag.
    if (!getText().empty()) showTitle();
    getCloseButton()->subscribeEvent(PushButton::EventClicked,
                                     {&FrameWindow::handleCloseClicked, this});
    performChildWindowLayout();
}

bool FrameWindow::handleCloseClicked(const EventArgs&) {
    tell(this, &FrameWindow::onCloseClicked);
    return true;
}

// The child's own state is the record, so the frame needs no flag that could differ from it.
bool FrameWindow::isTitleBarEnabled() const {
    return !getTitlebar()->isDisabled(true);
}
bool FrameWindow::isCloseButtonEnabled() const {
    return !getCloseButton()->isDisabled(true);
}

void FrameWindow::setTitleBarEnabled(bool setting) {
    getTitlebar()->setEnabled(setting);
    getTitlebar()->setVisible(setting);
    notifyScreenAreaChanged(true);  // the content has more room when there is no title bar
}

void FrameWindow::setCloseButtonEnabled(bool setting) {
    getCloseButton()->setEnabled(setting);
    getCloseButton()->setVisible(setting);
}

void FrameWindow::setFrameEnabled(bool setting) {
    d_frameEnabled = setting;
    notifyScreenAreaChanged(true);
    invalidate();
}

void FrameWindow::setText(const String& text, uint32_t colour, bool fireEvent) {
    Window::setText(text, colour, fireEvent);
    // With the event, onTextChanged() updates the title, so this call covers the silent case.
    if (!fireEvent) showTitle();
}

void FrameWindow::onTextChanged(WindowEventArgs& e) {
    Window::onTextChanged(e);
    showTitle();
    performChildWindowLayout();
}

// All titles have the same colour, except those whose text sets a colour.
void FrameWindow::showTitle() {
    // A tag anywhere in the text counts, not just one at its start. "Shop" gets the colrect tag in
    // front, while a text that contains "[colour" is passed on as it is.
    const String& text = getText();
    const bool coloured =
        text.find("[colour") != String::npos || text.find("[colrect") != String::npos;
    const String markup =
        "[colrect='" + PropertyHelper::colourRectToString(ColourRect(TitleColour)) + "']";
    getTitlebar()->setText(coloured ? text : markup + text);
}

void FrameWindow::redrawTitle() {
    if (Window* const title = findChildWidget(*this, TitlebarNameSuffix)) title->invalidate();
}

void FrameWindow::onActivated(ActivationEventArgs& e) {
    Window::onActivated(e);
    redrawTitle();
}

void FrameWindow::onDeactivated(ActivationEventArgs& e) {
    Window::onDeactivated(e);
    redrawTitle();
}

// --- Rolling up

void FrameWindow::toggleRollup() {
    if (!d_rollupEnabled) return;
    d_rolledup = !d_rolledup;
    tell(this, &FrameWindow::onRollupToggled);
    // The frame now covers a different area, so another window may be under the pointer.
    System::getSingleton().updateWindowContainingMouse();
}

void FrameWindow::setRolledup(bool setting) {
    if (setting != d_rolledup) toggleRollup();
}

void FrameWindow::setRollupEnabled(bool setting) {
    // Unrolling must come first: once the flag is off, toggleRollup() refuses to act and the
    // window would stay rolled up.
    if (!setting) setRolledup(false);
    d_rollupEnabled = setting;
}

void FrameWindow::onRollupToggled(WindowEventArgs& e) {
    invalidate();
    notifyClippingChanged();
    notifyScreenAreaChanged(true);
    fireEvent(EventRollupToggled, e, EventNamespace);
}

bool FrameWindow::isHit(const Vector2& position, bool) const {
    // A rolled-up frame takes no hits. The second argument has no effect.
    return !d_rolledup && Window::isHit(position);
}

// --- Moving and sizing by the finger

void FrameWindow::setDragMovingEnabled(bool setting) {
    if (setting == d_dragMovable) return;
    d_dragMovable = setting;
    getTitlebar()->setDraggingEnabled(setting);
}

void FrameWindow::onDragMove(const Vector2& offset) {
    if (d_dragMovable) offsetPixelPosition(offset);
}

// The point is relative to the window, as the callers convert it. With a border of 8 and an area
// from 0 to 100 across and 0 to 60 down, (5, 30) gives {-1, 0}, entry 6 of SidesOf, and (95, 55)
// gives {1, 1}, entry 4. If the area is so small that both borders overlap, the left or top one
// wins.
FrameWindow::SizingLocation FrameWindow::getSizingBorderAtPoint(const Vector2& point) const {
    const Rect area = getSizingRect();
    if (!isSizingEnabled() || !area.isPointInRect(point)) return SizingNone;
    const auto side = [this](float at, float start, float end) {
        return at < start + d_borderSize ? -1 : at >= end - d_borderSize ? 1 : 0;
    };
    const Sides sides{side(point.d_x, area.d_left, area.d_right),
                      side(point.d_y, area.d_top, area.d_bottom)};
    return static_cast<SizingLocation>(std::find(std::begin(SidesOf), std::end(SidesOf), sides) -
                                       SidesOf);
}

void FrameWindow::setNSSizingCursorImage(const String& imageset, const String& image) {
    setNSSizingCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void FrameWindow::setEWSizingCursorImage(const String& imageset, const String& image) {
    setEWSizingCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void FrameWindow::setNWSESizingCursorImage(const String& imageset, const String& image) {
    setNWSESizingCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void FrameWindow::setNESWSizingCursorImage(const String& imageset, const String& image) {
    setNESWSizingCursorImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void FrameWindow::setCursorForPoint(const Vector2& point) const {
    const Sides border = SidesOf[getSizingBorderAtPoint(point)];
    // Away from the borders the window's own cursor is set, which also undoes a sizing cursor from
    // an earlier move.
    const Image* image = getMouseCursor();
    // Equal signs mean the top left or bottom right corner, which lie on the same diagonal; at the
    // other two corners the signs differ.
    if (border.x != 0 && border.y != 0)
        image = d_sizingCursors[border.x == border.y ? NWSESizing : NESWSizing];
    else if (border.x != 0 || border.y != 0)
        image = d_sizingCursors[border.x != 0 ? EWSizing : NSSizing];
    MouseCursor::getSingleton().setImage(image);
}

void FrameWindow::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    // captureInput() stands last, so the input is captured for a left press on a border and for
    // nothing else. If the capture fails, no sizing starts.
    if (e.button != LeftButton || getSizingBorderAtPoint(point) == SizingNone || !captureInput())
        return;
    d_beingSized = true;
    d_dragPoint = point;
    WindowEventArgs started(this);
    onDragSizingStarted(started);
    ++e.handled;
}

void FrameWindow::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    if (!isSizingEnabled() || System::getSingleton().getWindowContainingMouse() != this) return;
    const Vector2 point = CoordConverter::screenToWindow(*this, e.position);
    if (d_beingSized)
        dragBorderTo(point);
    else
        setCursorForPoint(point);
    ++e.handled;
}

void FrameWindow::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    // The flag is cleared before the handler runs, so the frame no longer counts as being sized
    // there.
    d_beingSized = false;
    WindowEventArgs ended(this);
    onDragSizingEnded(ended);
    ++e.handled;
}

namespace {

// One axis of a window that is being resized. For the vertical axis, Left means Top and Right means
// Bottom, since both enums have the same values.
struct SizedSpan {
    // These refer straight into the caller's URect, which must outlive the span. Offsets count
    // from the side that the window is aligned to, so the same edge movement changes different
    // fields for each alignment.
    UDim& start;
    UDim& end;
    HorizontalAlignment alignment;
    float length, least, most;

    float limited(float wanted) const { return wanted < least ? least : std::min(wanted, most); }

    // moveStart() and moveEnd() return the argument `topLeftSizing` for setArea_impl().
    bool moveStart(float way) {
        // The length is limited, not the distance: with a length of 100, a minimum of 80 and a way
        // of 30, the wanted 70 becomes 80 and the edge moves by 20. A centred window gets half of
        // that at each end, because shrinking around its centre already moves the edge by the
        // other half.
        way = pixelAligned(length - limited(length - way));
        if (alignment == HorizontalAlignment::Left) start.d_offset += way;
        if (alignment == HorizontalAlignment::Right) end.d_offset -= way;
        if (alignment == HorizontalAlignment::Centre) {
            start.d_offset += way / 2;
            end.d_offset -= way / 2;
        }
        return alignment == HorizontalAlignment::Left;
    }
    // Keeps the start edge in place. A right-aligned window that grows by 10 would extend to the
    // left, so start moves by 10 and end by 20; a centred one needs 5 and 15.
    bool moveEnd(float way, float& dragPoint) {
        way = pixelAligned(limited(length + way) - length);
        const float shift = alignment == HorizontalAlignment::Left    ? 0
                            : alignment == HorizontalAlignment::Right ? way
                                                                      : way / 2;
        start.d_offset += shift;
        end.d_offset += way + shift;
        // The point is relative to the window's top left corner, so it must travel with the right
        // or bottom edge. Held at 97 and pulled to 107, it becomes 107, and the next move to 110
        // adds 3. moveStart() needs no such step, because the window's origin moves with its edge.
        dragPoint += way;
        return alignment == HorizontalAlignment::Right;
    }
};

// Converts the window's smallest or largest size, which is relative to the display, to pixels.
Vector2 inPixels(const UVector2& limit) {
    return limit.asAbsolute(System::getSingleton().getRenderer().getDisplaySize());
}

SizedSpan across(const Window& window, URect& area) {
    return {area.d_min.d_x,
            area.d_max.d_x,
            window.getHorizontalAlignment(),
            window.getPixelSize().d_width,
            inPixels(window.getMinSize()).d_x,
            inPixels(window.getMaxSize()).d_x};
}

SizedSpan down(const Window& window, URect& area) {
    return {area.d_min.d_y,
            area.d_max.d_y,
            HorizontalAlignment(window.getVerticalAlignment()),
            window.getPixelSize().d_height,
            inPixels(window.getMinSize()).d_y,
            inPixels(window.getMaxSize()).d_y};
}

}  // namespace

bool FrameWindow::moveLeftEdge(float delta, URect& area) {
    return across(*this, area).moveStart(delta);
}
bool FrameWindow::moveRightEdge(float delta, URect& area) {
    return across(*this, area).moveEnd(delta, d_dragPoint.d_x);
}
bool FrameWindow::moveTopEdge(float delta, URect& area) {
    return down(*this, area).moveStart(delta);
}
bool FrameWindow::moveBottomEdge(float delta, URect& area) {
    return down(*this, area).moveEnd(delta, d_dragPoint.d_y);
}

void FrameWindow::dragBorderTo(const Vector2& point) {
    // The stored point picks the edges, so the grabbed ones stay in use even when the pointer
    // leaves the border.
    const Sides border = SidesOf[getSizingBorderAtPoint(d_dragPoint)];
    const Vector2 way = point - d_dragPoint;
    URect area = getArea();
    bool moves = false;
    // The |= operator evaluates its right side each time, so a corner moves both edges; with ||
    // the second call could be skipped.
    if (border.x < 0) moves |= moveLeftEdge(way.d_x, area);
    if (border.x > 0) moves |= moveRightEdge(way.d_x, area);
    if (border.y < 0) moves |= moveTopEdge(way.d_y, area);
    if (border.y > 0) moves |= moveBottomEdge(way.d_y, area);
    setArea_impl(area.d_min, area.getSize(), moves);
}

}  // namespace GUI
