/*
 * Shows a message in a rich text child for a limited time and then destroys itself. A change of
 * text refills the child and fits the window to it, while updateSelf() advances the age, fade-in
 * and rise in each frame. SetTipsType() picks the size, and for a board tip also the lifetime.
 */
#include "GUI/include/elements/MessageTip.h"

#include <algorithm>

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

const String TextFont("simhei-12");
constexpr float TipWidth = 320, TipHeight = 20, BoardHeight = 40;  // pixels

}  // namespace

RichEditbox* MessageTip::getRichEditbox() const {
    return getOwnChild<RichEditbox>(*this, RichEditboxNameSuffix);
}

void MessageTip::initialiseComponents() {
    RichEditbox* const box = getRichEditbox();
    box->SetBackGroundEnable(false);
    box->setReadOnly(true);
    box->setShowVertScrollbar(false);
    box->d_hideVertScrollbar = true;
    // The text box receives presses on the text, so the tip has to listen there as well.
    box->subscribeEvent(EventMouseButtonDown, {&MessageTip::handleTextPressed, this});
    performChildWindowLayout();
}

void MessageTip::SetTipsType(TipType type) {
    d_tipType = type;
    if (type != FloatingTip && type != BoardTip) return;
    getRichEditbox()->setFont(TextFont);
    if (type == FloatingTip) return setSize({{0, TipWidth}, {0, TipHeight}});
    // InitSysMsgParamter() sets the lifetime back to 2, so it has to run before this.
    d_life = 4;
    disable();
    setSize({{0, getParentPixelWidth() - 200}, {0, BoardHeight}});
}

void MessageTip::InitSysMsgParamter() {
    // Both start heights lie above 0.5, so the tip does not rise until a smaller target is set.
    d_targetHeight = 0.5f;
    d_rise = 0;
    d_elapsed = 0;
    d_life = 2;
    d_fadeInTime = 0.2f;
    d_fading = false;
    setText({});
}

void MessageTip::StayOn() {
    // A tip of age 1.7 with a fade-in of 0.2 goes back to 0.2. One still fading in keeps its age.
    d_elapsed = std::min(d_elapsed, d_fadeInTime);
    d_fading = false;
}

Size MessageTip::getTextSize() const {
    const Size text = getRichEditbox()->GetExtendSize();
    if (d_tipType != FloatingTip) return {text.d_width + 14, text.d_height + 14};
    if (isDisabled()) return {text.d_width + 14, text.d_height + 7};
    return {TipWidth, text.d_height + 10};
}

void MessageTip::sizeSelf() {
    const Size size = getTextSize();
    setSize({{0, size.d_width}, {0, size.d_height}});
}

void MessageTip::onTextChanged(WindowEventArgs& e) {
    if (!getText().empty()) {
        RichEditbox* const box = getRichEditbox();
        // The parsed text is appended, so the former text has to go first.
        box->Clear();
        box->AppendParseText(getText());
        box->Refresh();
    }
    sizeSelf();
    Window::onTextChanged(e);
}

// --- Each frame

void MessageTip::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    d_elapsed += elapsed;
    // Told once, in the last second of life, because onStartFade() sets d_fading.
    if (d_life - d_elapsed < 1 && !d_fading) tell(this, &MessageTip::onStartFade);
    if (d_elapsed >= d_life) return destroy();
    setAlpha(d_elapsed / d_fadeInTime);

    constexpr float RiseInFrame = 0.007f;
    const float start = d_tipType == BoardTip ? 0.2f : 0.41f;
    // A floating tip with target 0.3 takes 16 steps from 0.41, then stays at 0.3.
    const bool rises = start - d_rise > d_targetHeight;
    if (rises) d_rise += RiseInFrame;
    setYPosition({rises ? start - d_rise : d_targetHeight, 0});
}

void MessageTip::onStartFade(WindowEventArgs& e) {
    d_fading = true;
    fireEvent(EventStartFade, e, EventNamespace);
}

// --- A tap destroys a floating tip

void MessageTip::onMouseClicked(MouseEventArgs& e) {
    Window::onMouseClicked(e);
    if (d_tipType == FloatingTip) destroy();
}

bool MessageTip::handleTextPressed(const EventArgs&) {
    if (d_tipType == FloatingTip) destroy();
    return true;
}

}  // namespace GUI
