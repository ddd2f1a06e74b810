#include "GUI/include/elements/ScrolledContainer.h"

#include <algorithm>

#include "GUI/include/RenderingSurface.h"
#include "GUI/src/elements/RectText.h"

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
MemberProperty<&ScrolledContainer::getContentArea, &ScrolledContainer::setContentArea, SixDecimalRect> contentArea("ContentArea", NoArea);
ChildExtentsArea childExtentsArea("ChildExtentsArea", NoArea, false);
// clang-format on

}  // namespace

ScrolledContainer::ScrolledContainer(const String& type, const String& name) : Window(type, name) {
    addProperties({&contentPaneAutoSized, &contentArea, &childExtentsArea});
}

// --- As large as its rows

void ScrolledContainer::setContentArea(const Rect& area) {
    if (d_autoSizePane) return;
    d_contentArea = area;
    contentChanged();
}

void ScrolledContainer::setContentPaneAutoSized(bool setting) {
    if (setting == d_autoSizePane) return;
    d_autoSizePane = setting;
    WindowEventArgs e(this);
    onAutoSizeSettingChanged(e);
    if (d_autoSizePane) contentChanged();
}

Rect ScrolledContainer::getChildExtentsArea() const {
    Rect all;
    for (const Window* child : getChildren()) {
        if (!child->isVisible(true)) continue;
        const Rect area = child->getArea().asAbsolute(getPixelSize());
        all = {std::min(all.d_left, area.d_left), std::min(all.d_top, area.d_top),
               std::max(all.d_right, area.d_right), std::max(all.d_bottom, area.d_bottom)};
    }
    return all;
}

void ScrolledContainer::contentChanged() {
    if (isDestructionStarted()) return;
    WindowEventArgs e(this);
    onContentChanged(e);
}

void ScrolledContainer::onContentChanged(WindowEventArgs& e) {
    if (d_autoSizePane) d_contentArea = getChildExtentsArea();
    fireEvent(EventContentChanged, e, EventNamespace);
}

void ScrolledContainer::onChildAdded(WindowEventArgs& e) {
    Window::onChildAdded(e);
    const SubscriberSlot slot(&ScrolledContainer::handleChildChanged, this);
    Window& child = *e.window;
    d_childConnections[&child] = {
        child.subscribeEvent(EventSized, slot), child.subscribeEvent(EventMoved, slot),
        child.subscribeEvent(EventShown, slot), child.subscribeEvent(EventHidden, slot)};
    contentChanged();
}

void ScrolledContainer::onChildRemoved(WindowEventArgs& e) {
    Window::onChildRemoved(e);
    d_childConnections.erase(e.window);
    contentChanged();
}

bool ScrolledContainer::handleChildChanged(const EventArgs&) {
    contentChanged();
    return true;
}

void ScrolledContainer::onParentSized(WindowEventArgs& e, const Size& previousParentSize) {
    Window::onParentSized(e, previousParentSize);
    contentChanged();
}

// --- Its rows are laid out and clipped as if they lay in the pane itself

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

}  // namespace GUI
