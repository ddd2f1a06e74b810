/*
 * Makes text appear literally, either by switching off a window's parsing or by escaping what the
 * parser would read as markup.
 */
#include "game/shell/ui/RichText.h"

#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/TextUtils.h"
#include "GUI/include/Window.h"

void SetPlainText(GUI::Window* window, const GUI::String& text) {
    if (!window) return;
    // Parsing stays off afterwards, so tags in a later setText() on this window appear as
    // characters too.
    if (window->isTextParsingEnabled()) window->setTextParsingEnabled(false);
    window->setText(text);
}

std::wstring EscapeTags(const std::wstring& text) {
    const GUI::String escaped = GUI::escapeControlStrings(text);
    return {escaped.begin(), escaped.end()};
}

std::vector<std::wstring> EscapeTags(std::vector<std::wstring> texts) {
    for (std::wstring& text : texts) text = EscapeTags(text);
    return texts;
}

std::wstring EscapeMarkup(const std::wstring& text) {
    const GUI::String escaped = GUI::escapeMarkup(text);
    return {escaped.begin(), escaped.end()};
}

std::wstring RichText(const std::wstring& text, const std::wstring& colour,
                      const std::wstring& font) {
    // Only the text is escaped. Colour and font are copied as they are and must not contain
    // quotes. "Hi" with the colour FFFFFFFF gives <T t="Hi" c="FFFFFFFF"></T>.
    std::wstring run = L"<T t=\"" + EscapeMarkup(text) + L"\"";
    if (!colour.empty()) run += L" c=\"" + colour + L"\"";
    if (!font.empty()) run += L" f=\"" + font + L"\"";
    return run + L"></T>";
}
