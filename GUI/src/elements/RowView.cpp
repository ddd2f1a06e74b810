#include "GUI/include/elements/RowView.h"

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/RowItem.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/skin/WidgetLookFeel.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&RowView::isVertScrollbarAlwaysShown, &RowView::setShowVertScrollbar> forceVertScrollbar("ForceVertScrollbar", "False");
MemberProperty<&RowView::isHorzScrollbarAlwaysShown, &RowView::setShowHorzScrollbar> forceHorzScrollbar("ForceHorzScrollbar", "False");
// clang-format on

}  // namespace

RowView::RowView(const String& type, const String& name, const String& className)
    : Window(type, name), d_className(className) {}

void RowView::addScrollbarProperties() {
    addProperties({&forceVertScrollbar, &forceHorzScrollbar});
}

// --- Scrolling

Scrollbar* RowView::getScrollbar(const String& suffix) const {
    if (d_scrollbarsOutdated) const_cast<RowView*>(this)->configureScrollbars();
    return getOwnChild<Scrollbar>(*this, suffix);
}
Scrollbar* RowView::getVertScrollbar() const {
    return getScrollbar(VertScrollbarNameSuffix);
}
Scrollbar* RowView::getHorzScrollbar() const {
    return getScrollbar(HorzScrollbarNameSuffix);
}

void RowView::initialiseComponents() {
    for (const String& suffix : {VertScrollbarNameSuffix, HorzScrollbarNameSuffix})
        if (Window* const bar = findChildWidget(*this, suffix))
            bar->subscribeEvent(Scrollbar::EventScrollPositionChanged,
                                {&RowView::handleScrolled, this});
    configureScrollbars();
    performChildWindowLayout();
}

void RowView::configureScrollbars() {
    d_scrollbarsOutdated = false;
    if (!getLookNFeel().empty() && !isDestructionStarted()) layScrollbars();
}

void RowView::rowsChanged() {
    d_scrollbarsOutdated = true;
    invalidate();
}

void RowView::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    if (d_scrollbarsOutdated) configureScrollbars();
}

bool RowView::layHiddenBar(float document, float step) {
    getVertScrollbar()->hide();
    const Size page = d_drawnArea.getSize();
    if (page.d_width < 1 || page.d_height < 1) return false;
    layPage(*getVertScrollbar(), document, page.d_height, step);
    return true;
}

bool RowView::handleScrolled(const EventArgs&) {
    invalidate();
    return true;
}

void RowView::setShowVertScrollbar(bool setting) {
    if (setting == d_forceVertScroll) return;
    d_forceVertScroll = setting;
    configureScrollbars();
    invalidate();
    tell(this, &RowView::onVertScrollbarModeChanged);
}

void RowView::setShowHorzScrollbar(bool setting) {
    if (setting == d_forceHorzScroll) return;
    d_forceHorzScroll = setting;
    configureScrollbars();
    invalidate();
    tell(this, &RowView::onHorzScrollbarModeChanged);
}

void RowView::onVertScrollbarModeChanged(WindowEventArgs& e) {
    fire(EventVertScrollbarModeChanged, e);
}
void RowView::onHorzScrollbarModeChanged(WindowEventArgs& e) {
    fire(EventHorzScrollbarModeChanged, e);
}

void RowView::onSized(WindowEventArgs& e) {
    Window::onSized(e);
    configureScrollbars();
    ++e.handled;
}

bool RowView::onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) {
    return getVertScrollbar()->onMouseDrag(recognizer);
}

void RowView::onMouseWheel(MouseEventArgs& e) {
    Window::onMouseWheel(e);
    if (d_scrollbarsOutdated) configureScrollbars();
    const auto find = [this](const String& suffix) {
        return dynamic_cast<Scrollbar*>(findChildWidget(*this, suffix));
    };
    turnWheel({find(VertScrollbarNameSuffix), find(HorzScrollbarNameSuffix)}, e.wheelChange);
}

void RowView::drawRows(const Rect& area) {
    d_drawnArea = area;
    configureScrollbars();
    populateGeometryBuffer();
}

void RowView::drawSection(const char* name, const Rect& place, const Rect& clip) {
    const WidgetLookFeel* const look = findLook();
    if (const ImagerySection* const section = look ? look->findImagerySection(name) : nullptr)
        section->render(*this, place, nullptr, &clip);
}

// --- The row under the pointer

void RowView::markRow(RowItem& row, bool mouseOn) {
    row.SetMouseOn(mouseOn);
}

void RowView::forget(const RowItem& row) {
    if (d_mouseOnRow == &row) d_mouseOnRow = nullptr;
}

void RowView::setMouseOnRow(RowItem* row, MouseEventArgs& e) {
    RowItem* const former = d_mouseOnRow;
    if (row == former) return;
    if (former) markRow(*former, false);
    d_mouseOnRow = row;
    if (row) markRow(*row, true);
    if (d_itemTooltips) setTooltipText(row ? row->getTooltipText() : String());
    invalidate();
    onMouseOnRowChanged(former, e);
}

void RowView::onMouseMove(MouseEventArgs& e) {
    setMouseOnRow(findRowAt(CoordConverter::screenToWindow(*this, e.position)), e);
    Tooltip* const tip = d_itemTooltips ? getTooltip() : nullptr;
    if (tip && tip->getTargetWindow() == this)
        tip->positionSelf();
    else if (tip)
        tip->setTargetWindow(this);
    Window::onMouseMove(e);
}

void RowView::onMouseLeaves(MouseEventArgs& e) {
    setMouseOnRow(nullptr, e);
    Window::onMouseLeaves(e);
}

}  // namespace GUI
