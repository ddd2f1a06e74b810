/*
 * Shows a tip at the pointer for a component of a rich edit box, fades it in, and removes it when
 * its time is over or its component is gone. SetTargetCompnent() picks the layer, the size and the
 * position and restarts the time, which updateSelf() then counts.
 */
#include "GUI/include/elements/CompnentTip.h"

#include "GUI/include/elements/RichEditboxComponent.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/FormattedRenderedString.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/System.h"

namespace GUI {

CompnentTip::CompnentTip(const String& type, const String& name) : Tip(type, name) {
    setMousePassThroughEnabled(true);
}

void CompnentTip::SetTargetCompnent(RichEditboxComponent* component, bool inChatLayer) {
    d_inChatLayer = inChatLayer;
    if (!component) return disappear();
    if (d_target.lock().get() != component) {
        d_target = component->weak_from_this();
        // A weak pointer that was never set counts as expired too, so this flag tells a component
        // that is gone from none at all.
        d_hasTarget = true;
        const System& system = System::getSingleton();
        Window* const chat = inChatLayer ? system.getChatOutWindow() : nullptr;
        if (Window* const layer = chat ? chat : system.getGUISheet()) enterLayer(*layer);
        show();
        moveToFront();
    }
    // The size has to come first, because positionSelf() uses it to keep the tip inside its
    // parent.
    sizeSelf();
    positionSelf();
    d_elapsed = 0;
}

void CompnentTip::disappear() {
    d_target.reset();
    d_hasTarget = false;
    d_elapsed = 0;
    setAlpha(0);
    leaveLayer();
    setText({});
    hide();
}

Size CompnentTip::getTextSize() const {
    const auto* renderer = dynamic_cast<const CompnentTipWindowRenderer*>(getWindowRenderer());
    return renderer ? renderer->getTextSize() : getTextSize_impl();
}

Size CompnentTip::getTextSize_impl() const {
    const LeftAlignedRenderedString text(getRenderedString());
    return {text.getHorizontalExtent(), text.getVerticalExtent()};
}

void CompnentTip::sizeSelf() {
    const Size size = getTextSize();
    setSize({{0, size.d_width}, {0, size.d_height}});
}

void CompnentTip::positionSelf() {
    constexpr float BelowPointer = 32;
    const Vector2& pointer = MouseCursor::getSingleton().getPosition();
    const Size &size = getPixelSize(), room = getParentPixelSize();
    // In a room 800 wide, a tip 200 wide moves from 700 back to 600. A tip wider than the room
    // starts at 0.
    const float x = std::max(std::min(pointer.d_x, room.d_width - size.d_width), 0.f);
    const float above = pointer.d_y - size.d_height, below = pointer.d_y + BelowPointer;
    // With a room 600 high, a tip 100 high and the pointer at 550, the place below would end at
    // 682, so the tip goes up to 450. If there is no room above, it stays below.
    const bool goesAbove = d_inChatLayer || below + size.d_height > room.d_height;
    const float y = goesAbove && above >= 0 ? above : below;
    setPosition({{0, x}, {0, y}});
}

void CompnentTip::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    if (!isVisible(true)) return;
    d_elapsed += elapsed;
    if (d_elapsed >= d_displayTime || (d_hasTarget && d_target.expired())) return disappear();
    setAlpha(d_elapsed / d_fadeInTime);
}

}  // namespace GUI
