#include "GUI/include/elements/ScrolledContainer.h"

#include <algorithm>
#include <utility>

#include "GUI/include/RenderingSurface.h"
#include "GUI/src/elements/RectText.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

class ChildExtentsArea : public Property {
public:
    using Property::Property;
    String get(const PropertyReceiver* receiver) const override {
        return SixDecimalRect::write(
            static_cast<const ScrolledContainer*>(receiver)->getChildExtentsArea());
    }
    void set(PropertyReceiver*, const String&) override {}
};

constexpr char NoArea[] = "l:0.000000 t:0.000000 r:0.000000 b:0.000000";

// clang-format off
MemberProperty<&ScrolledContainer::isContentPaneAutoSized, &ScrolledContainer::setContentPaneAutoSized> contentPaneAutoSized("ContentPaneAutoSized", "True");
MemberProperty<&ScrolledContainer::getContentArea, &ScrolledContainer::setContentArea, SixDecimalRect> contentArea("ContentArea", NoArea, false);
ChildExtentsArea childExtentsArea("ChildExtentsArea", NoArea, false);
// clang-format on

// Only rows in view are drawn. When a dialog slides in, more rows of its pane come into view, so
// the container is redrawn whenever its area on the screen changes.
bool redraw(const EventArgs& e) {
    static_cast<const WindowEventArgs&>(e).window->invalidate();
    return true;
}

}  // namespace

ScrolledContainer::ScrolledContainer(const String& type, const String& name) : Window(type, name) {
    addProperties({&contentPaneAutoSized, &contentArea, &childExtentsArea});
    subscribeEvent(EventScreenAreaChange, SubscriberSlot(redraw));
}

// The content area is written last, because a container ignores it until auto-sizing is off.
int ScrolledContainer::writePropertiesXML(XMLSerializer& xml) const {
    return writeBehind(Window::writePropertiesXML(xml), {&contentArea}, *this, xml);
}

// --- The size of the content

void ScrolledContainer::setContentArea(const Rect& area) {
    if (d_autoSizePane) return;
    d_contentArea = area;
    contentChanged();
}

void ScrolledContainer::setContentPaneAutoSized(bool setting) {
    if (setting == d_autoSizePane) return;
    d_autoSizePane = setting;
    tell(this, &ScrolledContainer::onAutoSizeSettingChanged);
    if (d_autoSizePane) contentChanged();
}

void ScrolledContainer::contentChanged() {
    tell(this, &ScrolledContainer::onContentChanged);
}

void ScrolledContainer::onContentChanged(WindowEventArgs& e) {
    if (d_autoSizePane) d_contentArea = getChildExtentsArea();
    fireEvent(EventContentChanged, e, EventNamespace);
}

void ScrolledContainer::onChildAdded(WindowEventArgs& e) {
    Window& child = *e.window;
    const SubscriberSlot slot(&ScrolledContainer::handleChildChanged, this);
    d_rows[&child].connections = {
        child.subscribeEvent(EventSized, slot), child.subscribeEvent(EventMoved, slot),
        child.subscribeEvent(EventShown, slot), child.subscribeEvent(EventHidden, slot)};
    handleChildChanged(e);
    Window::onChildAdded(e);
}

void ScrolledContainer::onChildRemoved(WindowEventArgs& e) {
    auto row = d_rows.extract(e.window);
    if (row && !isDestructionStarted()) {
        setRowArea(row.mapped(), {});
        contentChanged();
    }
    Window::onChildRemoved(e);
}

bool ScrolledContainer::handleChildChanged(const EventArgs& e) {
    const Window& child = *static_cast<const WindowEventArgs&>(e).window;
    const bool counts = child.isVisible(true);
    setRowArea(d_rows[&child], counts ? child.getArea().asAbsolute(getPixelSize()) : Rect());
    invalidate();  // the row may have come into view
    contentChanged();
    return true;
}

// Makes `d_extents` include the new area of the row. If `d_extents` may have to shrink, it is
// computed anew from all rows.
void ScrolledContainer::setRowArea(Row& row, const Rect& area) {
    const Rect former = std::exchange(row.area, area);
    const auto add = [this](const Rect& more) {
        d_extents = {std::min(d_extents.d_left, more.d_left), std::min(d_extents.d_top, more.d_top),
                     std::max(d_extents.d_right, more.d_right),
                     std::max(d_extents.d_bottom, more.d_bottom)};
    };
    const bool drawsBack =
        former.d_left < 0 || former.d_top < 0 ||
        (former.d_right == d_extents.d_right && area.d_right < former.d_right) ||
        (former.d_bottom == d_extents.d_bottom && area.d_bottom < former.d_bottom);
    if (!drawsBack) return add(area);
    d_extents = {};
    for (const auto& [child, other] : d_rows) add(other.area);
}

void ScrolledContainer::onParentSized(WindowEventArgs& e, const Size& previousParentSize) {
    Window::onParentSized(e, previousParentSize);
    contentChanged();
}

// --- The rows are laid out and clipped as if they were children of the pane itself

Rect ScrolledContainer::getUnclippedInnerRect_impl() const {
    if (!getParent()) return Window::getUnclippedInnerRect_impl();
    return Rect(getUnclippedOuterRect().getPosition(),
                getParent()->getUnclippedInnerRect().getSize());
}

Rect ScrolledContainer::getInnerRectClipper_impl() const {
    const RenderingSurface* const surface = getRenderingSurface();
    const bool hasOwnTexture = surface && surface->isRenderingWindow();
    return getParent() && !hasOwnTexture ? getParent()->getInnerRectClipper()
                                         : Window::getInnerRectClipper_impl();
}

Rect ScrolledContainer::getHitTestRect_impl() const {
    return getParent() ? getParent()->getHitTestRect() : Window::getHitTestRect_impl();
}

// A row may draw outside its own area. So it also counts as in view while it is less than its own
// width or height away from the visible area.
bool ScrolledContainer::isChildInView(const Window& child) const {
    const Rect& row = child.getUnclippedOuterRect();
    const float width = row.getWidth(), height = row.getHeight();
    if (!child.isClippedByParent() || width <= 0 || height <= 0) return true;
    const Rect& view = getInnerRectClipper();
    return row.d_left - width < view.d_right && row.d_right + width > view.d_left &&
           row.d_top - height < view.d_bottom && row.d_bottom + height > view.d_top;
}

}  // namespace GUI
