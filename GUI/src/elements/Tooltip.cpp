#include "GUI/include/elements/Tooltip.h"

#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/RenderedString.h"
#include "GUI/include/System.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&Tooltip::getHoverTime, &Tooltip::setHoverTime, SixDecimals> hoverTime("HoverTime", "0.400000");
MemberProperty<&Tooltip::getDisplayTime, &Tooltip::setDisplayTime, SixDecimals> displayTime("DisplayTime", "7.500000");
MemberProperty<&Tooltip::getFadeTime, &Tooltip::setFadeTime, SixDecimals> fadeTime("FadeTime", "0.330000");
// clang-format on

}  // namespace

Tooltip::Tooltip(const String& type, const String& name) : Tip(type, name) {
    addProperties({&hoverTime, &displayTime, &fadeTime});
    setClippedByParent(false);
    setDestroyedByParent(false);
    setAlwaysOnTop(true);
    setMousePassThroughEnabled(true);
    setAlpha(0);
    hide();
}

void Tooltip::setTargetWindow(Window* window) {
    if (window != this) {
        d_target = window;
        if (window) showTextOf(*window);
    }
    resetTimer();
}

// Takes the window's tooltip text, and moves the tooltip into the root window, or into the chat's
// layer if the window belongs to the chat. If there is a text, a hidden tooltip appears after the
// hover time.
void Tooltip::showTextOf(Window& window) {
    const System& system = System::getSingleton();
    Window* layer = window.isInChatOutWnd() ? system.getChatOutWindow() : nullptr;
    if (!layer) layer = system.getGUISheet();
    const String& text = window.getTooltipText();
    if (layer && (!text.empty() || getParent() != layer)) enterLayer(*layer);
    setText(text);
    positionSelf();
}

void Tooltip::resetTimer() {
    if (d_state != State::FadeIn && d_state != State::FadeOut) d_elapsed = 0;
}

void Tooltip::setTime(float& time, float seconds, void (Tooltip::*handler)(WindowEventArgs&)) {
    if (seconds == time) return;
    time = seconds;
    tell(this, handler);
}

// clang-format off
void Tooltip::setHoverTime(float seconds) { setTime(d_hoverTime, seconds, &Tooltip::onHoverTimeChanged); }
void Tooltip::setDisplayTime(float seconds) { setTime(d_displayTime, seconds, &Tooltip::onDisplayTimeChanged); }
void Tooltip::setFadeTime(float seconds) { setTime(d_fadeTime, seconds, &Tooltip::onFadeTimeChanged); }
// clang-format on

// --- Size and position

Size Tooltip::getTextSize() const {
    const auto* renderer = dynamic_cast<const TooltipWindowRenderer*>(getWindowRenderer());
    return renderer ? renderer->getTextSize() : getTextSize_impl();
}

Size Tooltip::getTextSize_impl() const {
    const RenderedString& text = getRenderedString();
    Size all;
    for (size_t line = 0; line < text.getLineCount(); ++line) {
        const Size size = text.getPixelSize(line);
        all.d_width = std::max(all.d_width, size.d_width);
        all.d_height += size.d_height;
    }
    return all;
}

void Tooltip::sizeSelf() {
    const Size size = getTextSize();
    setSize({{0, size.d_width}, {0, size.d_height}});
}

// Places the tooltip to the left of the pointer and above it, if there is room. The finger does not
// hide it there.
void Tooltip::positionSelf() {
    const auto place = [](float pointer, float length, float room) {
        constexpr float Gap = 5;
        const float start = pointer - length - (pointer > room ? Gap : 0);
        return start < 0 ? pointer : start;
    };
    const Vector2& pointer = MouseCursor::getSingleton().getPosition();
    const Size &size = getPixelSize(), room = getParentPixelSize();
    setPosition({{0, place(pointer.d_x, size.d_width, room.d_width)},
                 {0, place(pointer.d_y, size.d_height, room.d_height)}});
}

void Tooltip::onMouseEnters(MouseEventArgs& e) {
    positionSelf();
    Window::onMouseEnters(e);
}

void Tooltip::onTextChanged(WindowEventArgs& e) {
    Window::onTextChanged(e);
    sizeSelf();
    positionSelf();
}

// --- Each frame

void Tooltip::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    switch (d_state) {
        case State::Inactive:
            return doInactiveState(elapsed);
        case State::Active:
            return doActiveState(elapsed);
        case State::FadeIn:
            return doFadeInState(elapsed);
        case State::FadeOut:
            return doFadeOutState(elapsed);
    }
}

bool Tooltip::hasText() const {
    return d_target && !d_target->getTooltipText().empty();
}

// Returns the part of the fade that has passed, from 0 to 1.
float Tooltip::fade(float elapsed) {
    d_elapsed += elapsed;
    return d_elapsed < d_fadeTime ? d_elapsed / d_fadeTime : 1;
}

void Tooltip::doInactiveState(float elapsed) {
    if (!hasText()) return;
    d_elapsed += elapsed;
    if (d_elapsed >= d_hoverTime) switchToFadeInState();
}

void Tooltip::doActiveState(float) {
    if (!hasText()) switchToInactiveState();
}

void Tooltip::doFadeInState(float elapsed) {
    if (!hasText()) return switchToInactiveState();
    const float part = fade(elapsed);
    setAlpha(part);
    if (part == 1) switchToActiveState();
}

void Tooltip::doFadeOutState(float elapsed) {
    const float part = fade(elapsed);
    if (!hasText() || part == 1) return switchToInactiveState();
    setAlpha(1 - part);
}

void Tooltip::switchToActiveState() {
    d_state = State::Active;
    d_elapsed = 0;
}

void Tooltip::switchToFadeOutState() {
    d_state = State::FadeOut;
    d_elapsed = 0;
}

void Tooltip::switchToFadeInState() {
    positionSelf();
    d_state = State::FadeIn;
    d_elapsed = 0;
    show();
    tell(this, &Tooltip::onTooltipActive);
}

void Tooltip::switchToInactiveState() {
    setAlpha(0);
    d_state = State::Inactive;
    d_elapsed = 0;
    leaveLayer();
    tell(this, &Tooltip::onTooltipInactive);
    d_target = {};
    hide();
}

}  // namespace GUI
