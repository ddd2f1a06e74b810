#include "GUI/include/elements/TextField.h"

#include <algorithm>

#include "GUI/include/Font.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/TextUtils.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&TextField::isReadOnly, &TextField::setReadOnly> readOnly("ReadOnly", "False");
MemberProperty<&TextField::getCaratIndex, &TextField::setCaratIndex> caratIndex("CaratIndex", "0", false);
MemberProperty<&TextField::getSelectionStartIndex, &TextField::setSelectionStart> selectionStart("SelectionStart", "0", false);
MemberProperty<&TextField::getSelectionLength, &TextField::setSelectionLength> selectionLength("SelectionLength", "0", false);
MemberProperty<&TextField::getMaxTextLength, &TextField::setMaxTextLength> maxTextLength("MaxTextLength", "1073741824");
// clang-format on

}  // namespace

TextField::TextField(const String& type, const String& name) : Window(type, name) {
    addProperties({&readOnly, &caratIndex, &selectionStart, &selectionLength, &maxTextLength});
    d_acceptsKeyboardInput = true;
    setTextParsingEnabled(false);
    setWantsMultiClickEvents(true);
}

// A layout has to set these properties in this order. SelectionLength selects text from the carat
// on, SelectionStart moves the selection, and CaratIndex moves the carat.
int TextField::writePropertiesXML(XMLSerializer& xml) const {
    return writeBehind(Window::writePropertiesXML(xml),
                       {&selectionLength, &selectionStart, &caratIndex}, *this, xml);
}

void TextField::setReadOnly(bool setting) {
    if (setting == d_readOnly) return;
    d_readOnly = setting;
    tell(this, &TextField::onReadOnlyChanged);
    d_acceptsKeyboardInput = !setting;
}

void TextField::setMaxTextLength(uint32_t length) {
    if (length == d_maxTextLength) return;
    d_maxTextLength = length;
    tell(this, &TextField::onMaximumTextLengthChanged);
    if (getText().length() <= length) return;
    setText(TextUtils::getWholeChars(getText(), length));
    onTextCut();
}

// --- Carat and selection

void TextField::setCaratIndex(uint32_t index) {
    index = inside(index);
    if (index == d_caratPos) return;
    d_caratPos = index;
    tell(this, &TextField::onCaratMoved);
}

uint32_t TextField::getSelectionStartIndex() const {
    return getSelectionLength() == 0 ? getCaratIndex() : d_selectionStart;
}

uint32_t TextField::getSelectionEndIndex() const {
    return getSelectionLength() == 0 ? getCaratIndex() : inside(d_selectionEnd);
}

void TextField::setSelection(uint32_t start, uint32_t end) {
    const auto [first, last] = std::minmax({inside(start), inside(end)});
    if (first == d_selectionStart && last == d_selectionEnd) return;
    d_selectionStart = first;
    d_selectionEnd = last;
    tell(this, &TextField::onTextSelectionChanged);
}

void TextField::setSelectionStart(uint32_t index) {
    index = inside(index);
    setSelection(index, index + getSelectionLength());
}

void TextField::setSelectionLength(uint32_t length) {
    const uint32_t start = getSelectionStartIndex();
    setSelection(start, start + std::min(length, getLastIndex()));
}

void TextField::clearSelection() {
    if (d_selectionStart != d_selectionEnd) setSelection(0, 0);
}

void TextField::select(uint32_t anchor, uint32_t carat) {
    d_dragAnchorIdx = anchor;
    setCaratIndex(carat);
    setSelection(anchor, carat);
}

void TextField::moveCarat(uint32_t index, uint32_t sysKeys) {
    setCaratIndex(index);
    if (sysKeys & Shift)
        setSelection(d_caratPos, d_dragAnchorIdx);
    else
        clearSelection();
}

// --- Typing

bool TextField::replace(uint32_t start, uint32_t end, const String& inserted) {
    String text = getText();
    text.erase(start, end - start).insert(start, inserted);
    if (!isStringValid(text)) {
        onTextRefused();
        return false;
    }
    setCaratIndex(start);
    clearSelection();
    d_caratPos = start + inserted.length();
    setText(text);
    return true;
}

void TextField::onCharacter(KeyEventArgs& e) {
    fireEvent(EventCharacterKey, e, Window::EventNamespace);
    if (e.handled || d_readOnly) return;
    const Font* const font = getFont();
    if (!font || !font->isCodepointAvailable(e.codepoint)) return;

    if (getLastIndex() - getSelectionLength() >= d_maxTextLength)
        tell(this, &TextField::onEditboxFullEvent);
    else if (replaceSelection(String() + e.codepoint))
        ++e.handled;
}

void TextField::removeControlStrings() {
    static EditboxStringParser parser;
    String plain;
    if (!isTextParsingEnabled() && parser.parse(getText(), plain)) setText(plain, 0, false);
}

// --- Keys

void TextField::onKeyDown(KeyEventArgs& e) {
    fireEvent(EventKeyDown, e, Window::EventNamespace);
    if (!e.handled && !d_readOnly && handleKey(e)) ++e.handled;
}

bool TextField::handleKey(const KeyEventArgs& e) {
    const String& text = getText();
    const uint32_t carat = getCaratIndex();
    const bool words = e.sysKeys & Control;
    switch (e.scancode) {
        case Key::Backspace:
            erase(TextUtils::getPreviousCharIdx(text, carat), carat);
            return true;
        case Key::Delete:
            erase(carat, std::min(TextUtils::getNextCharIdx(text, carat), getLastIndex()));
            return true;
        case Key::LeftShift:
        case Key::RightShift:
            if (getSelectionLength() == 0) d_dragAnchorIdx = carat;
            return true;
        case Key::ArrowLeft:
            moveCarat(words ? TextUtils::getWordStartIdx(text, carat)
                            : TextUtils::getPreviousCharIdx(text, carat),
                      e.sysKeys);
            return true;
        case Key::ArrowRight:
            moveCarat(words ? TextUtils::getNextWordStartIdx(text, carat)
                            : TextUtils::getNextCharIdx(text, carat),
                      e.sysKeys);
            return true;
        default:
            return false;
    }
}

// Erases the selected text, or the given part if nothing is selected.
void TextField::erase(uint32_t start, uint32_t end) {
    if (getSelectionLength() != 0)
        replaceSelection({});
    else if (start < end)
        replace(start, end, {});
}

// --- The finger

void TextField::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    if (captureInput()) {
        clearSelection();
        d_dragging = true;
        d_dragAnchorIdx = getTextIndexFromPosition(e.position);
        setCaratIndex(d_dragAnchorIdx);
    }
    ++e.handled;
}

void TextField::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    if (d_dragging) {
        setCaratIndex(getTextIndexFromPosition(e.position));
        setSelection(d_caratPos, d_dragAnchorIdx);
    }
    ++e.handled;
}

void TextField::onMouseButtonUp(MouseEventArgs& e) {
    Window::onMouseButtonUp(e);
    if (e.button != LeftButton) return;
    releaseInput();
    ++e.handled;
}

void TextField::onCaptureLost(WindowEventArgs& e) {
    d_dragging = false;
    Window::onCaptureLost(e);
}

void TextField::onMouseDoubleClicked(MouseEventArgs& e) {
    Window::onMouseDoubleClicked(e);
    if (e.button != LeftButton) return;
    selectWord();
    ++e.handled;
}

void TextField::onMouseTripleClicked(MouseEventArgs& e) {
    Window::onMouseTripleClicked(e);
    if (e.button != LeftButton) return;
    selectParagraph();
    ++e.handled;
}

void TextField::selectWord() {
    const String& text = getText();
    const uint32_t carat = getCaratIndex();
    select(TextUtils::getWordStartIdx(text, std::min(carat + 1, text.length())),
           TextUtils::getNextWordStartIdx(text, carat));
}

}  // namespace GUI
