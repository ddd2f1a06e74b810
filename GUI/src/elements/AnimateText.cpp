/*
 * Reveals a text gradually, at 16 characters a second. Each update computes the visible length
 * from the time since the last Reset(), and show() cuts the text there and marks the parsed string
 * as stale. getRenderedString() then parses only the visible part.
 */
#include "GUI/include/elements/AnimateText.h"

#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/TextUtils.h"

namespace GUI {

void AnimateText::setText(const String& text, uint32_t colour, bool fireEvent) {
    if (text != getText()) Reset();
    Window::setText(text, colour, fireEvent);
}

void AnimateText::Reset() {
    d_completed = false;
    d_elapsed = 0;
    show(0);
}

void AnimateText::ShowAllText() {
    d_completed = true;
    show(getText().length());
}

void AnimateText::show(String::size_type count) {
    d_shownText = getText().substr(0, count);
    d_renderedStringValid = false;
    invalidate();
}

const RenderedString& AnimateText::getRenderedString() const {
    // The flag is shared with Window, so a change of font or parser also renews the visible part.
    if (!d_renderedStringValid) {
        d_shownString = getRenderedStringParser().parse(d_shownText, getFont(), nullptr);
        d_renderedStringValid = true;
    }
    return d_shownString;
}

void AnimateText::updateSelf(float elapsed) {
    constexpr float CharactersPerSecond = 16;
    Window::updateSelf(elapsed);
    if (d_completed || getText().empty()) return;
    d_elapsed += elapsed;
    const String& text = getText();
    const auto next = isTextParsingEnabled() ? getNextShownIdx : TextUtils::getNextCharIdx;
    String::size_type end = 0;
    // Counting starts anew from the total time, so a slow frame loses nothing: after 0.5 seconds,
    // 8 steps are taken.
    for (auto count = toWhole<uint32_t>(d_elapsed * CharactersPerSecond);
         count > 0 && end < text.length(); --count)
        end = next(text, end);
    if (end == text.length())
        ShowAllText();
    else if (end != d_shownText.length())
        show(end);
}

void AnimateText::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button == LeftButton) fireEvent(EventAnimateTextClicked, e, EventNamespace);
}

}  // namespace GUI
