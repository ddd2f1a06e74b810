#include "GUI/include/elements/ScrolledItemListBase.h"

#include "GUI/include/elements/ClippedContainer.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

using List = ScrolledItemListBase;

// clang-format off
MemberProperty<&List::isVertScrollbarAlwaysShown, &List::setShowVertScrollbar> forceVertScrollbar("ForceVertScrollbar", "False");
MemberProperty<&List::isHorzScrollbarAlwaysShown, &List::setShowHorzScrollbar> forceHorzScrollbar("ForceHorzScrollbar", "False");
// clang-format on

// Scrolls a row into view, but may leave a few pixels at its end hidden. The row begins at
// `rowStart` in the content pane. The list shows its rows from `areaStart` to `areaEnd`.
void reveal(Scrollbar& bar, float rowStart, float rowSize, float areaStart, float areaEnd) {
    const float position = bar.getScrollPosition(), page = areaEnd - areaStart;
    const float start = rowStart - position;
    if (start < areaStart || rowSize > page)
        bar.setScrollPosition(position + start);
    else if (start + rowSize >= areaEnd)
        bar.setScrollPosition(position + start + rowSize - page);
}

}  // namespace

ScrolledItemListBase::ScrolledItemListBase(const String& type, const String& name)
    : ItemListBase(type, name) {
    addProperties({&forceVertScrollbar, &forceHorzScrollbar});
}

Scrollbar* ScrolledItemListBase::getVertScrollbar() const {
    return getOwnChild<Scrollbar>(*this, VertScrollbarNameSuffix);
}
Scrollbar* ScrolledItemListBase::getHorzScrollbar() const {
    return getOwnChild<Scrollbar>(*this, HorzScrollbarNameSuffix);
}

void ScrolledItemListBase::initialiseComponents() {
    if (!d_pane) {
        auto* const pane =
            static_cast<ClippedContainer*>(WindowManager::getSingleton().createWindow(
                ClippedContainer::WidgetTypeName, getName() + ContentPaneNameSuffix));
        pane->setClipperWindow(this);
        addChildWindow(pane);
        d_pane = pane;
    }
    ItemListBase::initialiseComponents();
    for (Scrollbar* bar : {getVertScrollbar(), getHorzScrollbar()}) {
        bar->setAlwaysOnTop(true);
        bar->hide();
        bar->subscribeEvent(Scrollbar::EventScrollPositionChanged,
                            {&ScrolledItemListBase::handleScrolled, this});
    }
    handleScrolled({});  // moves the rows to the start, where the scroll bars of a new look are
}

bool ScrolledItemListBase::handleScrolled(const EventArgs&) {
    if (!d_pane) return false;
    d_pane->setPosition({{0, -getHorzScrollbar()->getScrollPosition()},
                         {0, -getVertScrollbar()->getScrollPosition()}});
    return true;
}

void ScrolledItemListBase::setShowVertScrollbar(bool setting) {
    if (setting == d_forceVertScroll) return;
    d_forceVertScroll = setting;
    tell(this, &ScrolledItemListBase::onVertScrollbarModeChanged);
}

void ScrolledItemListBase::setShowHorzScrollbar(bool setting) {
    if (setting == d_forceHorzScroll) return;
    d_forceHorzScroll = setting;
    tell(this, &ScrolledItemListBase::onHorzScrollbarModeChanged);
}

void ScrolledItemListBase::configureScrollbars(const Size& content) {
    auto* const pane = static_cast<ClippedContainer*>(d_pane.get());
    if (!pane) return;
    const UVector2 size({0, std::max(content.d_width, getItemRenderArea().getWidth())},
                        {0, content.d_height});
    pane->setMinSize(size);
    pane->setMaxSize(size);
    getVertScrollbar()->setVisible(d_forceVertScroll);
    getHorzScrollbar()->setVisible(d_forceHorzScroll);

    const Rect area = getItemRenderArea();
    pane->setClipArea(area);
    layPage(*getVertScrollbar(), content.d_height, area.getHeight());
    layPage(*getHorzScrollbar(), content.d_width, area.getWidth());
}

// Scrolls by one row for each notch of the wheel.
void ScrolledItemListBase::onMouseWheel(MouseEventArgs& e) {
    ItemListBase::onMouseWheel(e);
    Scrollbar* const bar = getVertScrollbar();
    if (!bar->isVisible() || getItemCount() == 0 || !d_pane) return;
    const float row = d_pane->getPixelSize().d_height / getItemCount();
    bar->setScrollPosition(bar->getScrollPosition() - e.wheelChange * row);
    ++e.handled;
}

void ScrolledItemListBase::ensureItemIsVisibleVert(const ItemEntry& item) {
    const Rect area = getItemRenderArea();
    reveal(*getVertScrollbar(), item.getYPosition().asAbsolute(getPixelSize().d_height),
           item.getPixelSize().d_height, area.d_top, area.d_bottom);
}

void ScrolledItemListBase::ensureItemIsVisibleHorz(const ItemEntry& item) {
    const Rect area = getItemRenderArea();
    reveal(*getHorzScrollbar(), item.getXPosition().asAbsolute(getPixelSize().d_width),
           item.getPixelSize().d_width, area.d_left, area.d_right);
}

}  // namespace GUI
