#include "GUI/include/elements/ScrollablePane.h"

#include <algorithm>
#include <cmath>

#include "GUI/include/elements/Panelbox.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/RowView.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/ScrolledContainer.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/elements/RectText.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

using Pane = ScrollablePane;

// clang-format off
MemberProperty<&Pane::isHorzScrollbarAlwaysShown, &Pane::setShowHorzScrollbar> forceHorzScrollbar("ForceHorzScrollbar", "False");
MemberProperty<&Pane::isVertScrollbarAlwaysShown, &Pane::setShowVertScrollbar> forceVertScrollbar("ForceVertScrollbar", "False");
MemberProperty<&Pane::isContentPaneAutoSized, &Pane::setContentPaneAutoSized> contentPaneAutoSized("ContentPaneAutoSized", "True");
MemberProperty<&Pane::getContentPaneArea, &Pane::setContentPaneArea, SixDecimalRect> contentArea("ContentArea", "l:0.000000 t:0.000000 r:0.000000 b:0.000000");
MemberProperty<&Pane::getHorizontalStepSize, &Pane::setHorizontalStepSize, SixDecimals> horzStepSize("HorzStepSize", "0.100000");
MemberProperty<&Pane::getHorizontalOverlapSize, &Pane::setHorizontalOverlapSize, SixDecimals> horzOverlapSize("HorzOverlapSize", "0.010000");
MemberProperty<&Pane::getHorizontalScrollPosition, &Pane::setHorizontalScrollPosition, SixDecimals> horzScrollPosition("HorzScrollPosition", "0.000000");
MemberProperty<&Pane::getVerticalStepSize, &Pane::setVerticalStepSize, SixDecimals> vertStepSize("VertStepSize", "0.100000");
MemberProperty<&Pane::getVerticalOverlapSize, &Pane::setVerticalOverlapSize, SixDecimals> vertOverlapSize("VertOverlapSize", "0.010000");
MemberProperty<&Pane::getVerticalScrollPosition, &Pane::setVerticalScrollPosition, SixDecimals> vertScrollPosition("VertScrollPosition", "0.000000");
// clang-format on

uint64_t paneCount = 0;

// Returns the vertical scroll bar if the window is a list, a tree or a text that scrolls with the
// finger by itself; otherwise null.
const Scrollbar* findOwnBar(const Window& window) {
    const auto* const text = dynamic_cast<const RichEditbox*>(&window);
    const bool follows =
        text ? text->isReadOnly() && text->isWordWrapped()
             : dynamic_cast<const RowView*>(&window) && !dynamic_cast<const Panelbox*>(&window);
    return follows ? dynamic_cast<Scrollbar*>(findChildWidget(window, VertScrollbarNameSuffix))
                   : nullptr;
}

// Whether the touched window scrolls by itself and has not yet reached its end in this direction.
bool movesAlone(const Window* touched, float way) {
    const Scrollbar* const bar = touched ? findOwnBar(*touched) : nullptr;
    if (!bar) return false;
    const float position = bar->getScrollPosition();
    return way > 0 ? position > 0 : position + bar->getPageSize() < bar->getDocumentSize();
}

float fractionOf(const Scrollbar& bar) {
    return bar.getDocumentSize() > 0 ? bar.getScrollPosition() / bar.getDocumentSize() : 0;
}

void configureBar(Scrollbar& bar, float document, float page, float step, float overlap) {
    bar.hide();
    bar.setOverlapSize(std::max(1.0f, page * overlap));
    layPage(bar, std::fabs(document), page, page * step);
}

}  // namespace

ScrollablePane::ScrollablePane(const String& type, const String& name)
    : Window(type, name), d_mark("FollowedByPane" + std::to_string(++paneCount)) {
    addProperties({&forceHorzScrollbar, &forceVertScrollbar, &contentPaneAutoSized, &contentArea,
                   &horzStepSize, &horzOverlapSize, &horzScrollPosition, &vertStepSize,
                   &vertOverlapSize, &vertScrollPosition});
    Window* const container = WindowManager::getSingleton().createWindow(
        ScrolledContainer::WidgetTypeName, name + ScrolledContainerNameSuffix);
    addChildWindow(container);
    container->subscribeEvent(EventChildAdded, d_childAddedSlot);
    subscriberEventDrag(d_dragSlot);
    d_handlesSlides = true;
}

void ScrollablePane::initialiseComponents() {
    for (Scrollbar* bar : {getVertScrollbar(), getHorzScrollbar()}) {
        bar->setAlwaysOnTop(true);
        bar->subscribeEvent(Scrollbar::EventScrollPositionChanged,
                            {&ScrollablePane::handleScrolled, this});
    }
    getHorzScrollbar()->setVertical(false);

    ScrolledContainer* const container = getContentPane();
    container->setSize({{1, 0}, {1, 0}});
    d_contentChanged = container->subscribeEvent(ScrolledContainer::EventContentChanged,
                                                 {&ScrollablePane::handleContentChanged, this});
    d_autoSizeChanged = container->subscribeEvent(ScrolledContainer::EventAutoSizeSettingChanged,
                                                  {&ScrollablePane::handleAutoSizeChanged, this});
    configureScrollbars();

    // The scroll bars of a new look begin at 0, but the rows have not moved, so the bars are set to
    // the position of the rows.
    const UVector2 rows = container->getPosition();
    getHorzScrollbar()->setScrollPosition(-rows.d_x.d_offset - d_contentRect.d_left);
    getVertScrollbar()->setScrollPosition(-rows.d_y.d_offset - d_contentRect.d_top);
    updateContainerPosition();
}

// --- Parts

ScrolledContainer* ScrollablePane::getContentPane() const {
    return getOwnChild<ScrolledContainer>(*this, ScrolledContainerNameSuffix);
}
Scrollbar* ScrollablePane::getVertScrollbar() const {
    return getOwnChild<Scrollbar>(*this, VertScrollbarNameSuffix);
}
Scrollbar* ScrollablePane::getHorzScrollbar() const {
    return getOwnChild<Scrollbar>(*this, HorzScrollbarNameSuffix);
}
Scrollbar* ScrollablePane::getActiveScrollbar() const {
    return d_horizontal ? getHorzScrollbar() : getVertScrollbar();
}
Rect ScrollablePane::getViewableArea() const {
    return getRenderer<ScrollablePaneWindowRenderer>(*this, "ScrollablePane::getViewableArea: ")
        .getViewableArea();
}

bool ScrollablePane::ExistNonAutoChildren() const {
    return getContentPane()->getChildCount() > 0;
}

void ScrollablePane::addChild_impl(Window* window) {
    if (!window->isAutoWindow()) return getContentPane()->addChildWindow(window);
    Window::addChild_impl(window);
    letDragsReachThis(*window);
}

void ScrollablePane::removeChild_impl(Window* window) {
    if (window->isAutoWindow())
        Window::removeChild_impl(window);
    else
        getContentPane()->removeChildWindow(window);
}

const Rect& ScrollablePane::getContentPaneArea() const {
    return getContentPane()->getContentArea();
}
void ScrollablePane::setContentPaneArea(const Rect& area) {
    getContentPane()->setContentArea(area);
}
bool ScrollablePane::isContentPaneAutoSized() const {
    return getContentPane()->isContentPaneAutoSized();
}
void ScrollablePane::setContentPaneAutoSized(bool setting) {
    getContentPane()->setContentPaneAutoSized(setting);
}

// --- Position

float ScrollablePane::getVerticalScrollPosition() const {
    return fractionOf(*getVertScrollbar());
}
float ScrollablePane::getHorizontalScrollPosition() const {
    return fractionOf(*getHorzScrollbar());
}
void ScrollablePane::setVerticalScrollPosition(float position) {
    d_askedPosition.d_y = position;
    getVertScrollbar()->setScrollPosition(position * getVertScrollbar()->getDocumentSize());
}
void ScrollablePane::setHorizontalScrollPosition(float position) {
    d_askedPosition.d_x = position;
    getHorzScrollbar()->setScrollPosition(position * getHorzScrollbar()->getDocumentSize());
}

// A layout sets the scroll position before it adds the rows, so the position is applied again here.
void ScrollablePane::endInitialisation() {
    Window::endInitialisation();
    setVerticalScrollPosition(d_askedPosition.d_y);
    setHorizontalScrollPosition(d_askedPosition.d_x);
}

void ScrollablePane::setShowVertScrollbar(bool setting) {
    if (setting == d_forceVertScroll) return;
    configure(d_forceVertScroll, setting);
    tell(this, &ScrollablePane::onVertScrollbarModeChanged);
}

void ScrollablePane::setShowHorzScrollbar(bool setting) {
    if (setting == d_forceHorzScroll) return;
    configure(d_forceHorzScroll, setting);
    tell(this, &ScrollablePane::onHorzScrollbarModeChanged);
}

void ScrollablePane::configureScrollbars() {
    const Rect view = getViewableArea();
    configureBar(*getVertScrollbar(), d_contentRect.getHeight(), view.getHeight(), d_vertStep,
                 d_vertOverlap);
    configureBar(*getHorzScrollbar(), d_contentRect.getWidth(), view.getWidth(), d_horzStep,
                 d_horzOverlap);
}

void ScrollablePane::updateContainerPosition() {
    getContentPane()->setPosition(
        {{0, -getHorzScrollbar()->getScrollPosition() - d_contentRect.d_left},
         {0, -getVertScrollbar()->getScrollPosition() - d_contentRect.d_top}});
}

bool ScrollablePane::handleScrolled(const EventArgs&) {
    tell(this, &ScrollablePane::onContentPaneScrolled);
    return true;
}

void ScrollablePane::onContentPaneScrolled(WindowEventArgs& e) {
    updateContainerPosition();
    fireEvent(EventContentPaneScrolled, e, EventNamespace);
}

// When the content grows at its left or top side, the visible part keeps its place on the screen.
bool ScrollablePane::handleContentChanged(const EventArgs&) {
    const Rect former = d_contentRect;
    d_contentRect = getContentPaneArea();
    const Vector2 shift = d_contentRect.getPosition() - former.getPosition();
    configureScrollbars();
    if (shift != Vector2()) {
        Scrollbar &horz = *getHorzScrollbar(), &vert = *getVertScrollbar();
        horz.setScrollPosition(horz.getScrollPosition() - shift.d_x);
        vert.setScrollPosition(vert.getScrollPosition() - shift.d_y);
        updateContainerPosition();
    }
    tell(this, &ScrollablePane::onContentPaneChanged);
    return true;
}

bool ScrollablePane::handleAutoSizeChanged(const EventArgs&) {
    tell(this, &ScrollablePane::onAutoSizeSettingChanged);
    return true;
}

void ScrollablePane::onSized(WindowEventArgs& e) {
    Window::onSized(e);
    configureScrollbars();
    updateContainerPosition();
    ++e.handled;
}

// --- The finger

void ScrollablePane::letDragsReachThis(Window& window) {
    window.subscriberEventDrag(d_dragSlot);
    window.subscribeEvent(EventMouseButtonDown, d_pressSlot);
}

// A layout adds a row first and then the row's children, and this is called for each of them. The
// user string `d_mark` marks the windows whose drags already reach this pane.
bool ScrollablePane::HandleChildAdded(const EventArgs& e) {
    Window& window = *static_cast<const WindowEventArgs&>(e).window;
    if (window.isAutoWindow()) return false;
    if (window.isUserStringDefined(d_mark)) return true;
    window.setUserString(d_mark, {});
    letDragsReachThis(window);
    if (const auto* const pane = dynamic_cast<ScrollablePane*>(&window))
        letDragsReachThis(*pane->getContentPane());
    window.subscribeEvent(EventChildAdded, d_childAddedSlot);
    for (Window* child : window.getChildren()) HandleChildAdded(WindowEventArgs(child));
    return true;
}

void ScrollablePane::EnableAllChildDrag(Window* window) {
    if (!window) return;
    const Window* const container = getContentPane();
    for (Window* child : window->getChildren())
        if (!child->isAutoWindow() || child == container) {
            letDragsReachThis(*child);
            EnableAllChildDrag(child);
        }
}

// Whether a drag of the touched window may scroll this pane. If the window lies in several panes of
// the same direction, only the innermost one whose content does not fit is scrolled. A row that has
// moved to another pane is still connected to this one, so its drags arrive here too.
bool ScrollablePane::followsDragOf(const Window* touched) const {
    const ScrollablePane* follower = nullptr;
    for (const Window* window = touched; window; window = window->getParent()) {
        const auto* const pane = dynamic_cast<const ScrollablePane*>(window);
        if (!pane || pane->d_horizontal != d_horizontal) continue;
        follower = pane;
        const Scrollbar& bar = *pane->getActiveScrollbar();
        if (bar.getDocumentSize() > bar.getPageSize()) break;
    }
    return !follower || follower == this;
}

bool ScrollablePane::HandleMouseDrag(const EventArgs& e) {
    if (!ExistNonAutoChildren()) return true;
    Gesture::GUIGestureRecognizer* const recognizer =
        static_cast<const GestureEventArgs&>(e).recognizer;
    const auto* const touch = dynamic_cast<MouseEventArgs*>(recognizer->GetEvent(0));
    const auto* const pan = static_cast<Gesture::GUIPanGestureRecognizer*>(recognizer);
    if (touch) {
        const bool ended = pan->getState() == Gesture::Ended;
        const Vector2& way = ended ? pan->velocityInView() : touch->moveDelta;
        if (!followsDragOf(touch->window)) return true;
        if (!d_horizontal && movesAlone(touch->window, way.d_y)) return true;
    }
    onMouseDrag(recognizer);
    getActiveScrollbar()->onMouseDrag(recognizer);
    return true;
}

bool ScrollablePane::HandleChildMouseButtonDown(const EventArgs&) {
    getActiveScrollbar()->Stop();
    return true;
}

void ScrollablePane::onMouseButtonDown(MouseEventArgs& e) {
    getActiveScrollbar()->Stop();
    Window::onMouseButtonDown(e);
}

void ScrollablePane::onMouseSlide(MouseEventArgs& e) {
    getVertScrollbar()->onMouseSlide(e);
}

}  // namespace GUI
