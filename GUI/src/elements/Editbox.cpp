#include "GUI/include/elements/Editbox.h"

#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/Font.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/System.h"
#include "GUI/include/TextUtils.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&Editbox::isReadOnly, &Editbox::setReadOnly> readOnly("ReadOnly", "False");
MemberProperty<&Editbox::isTextMasked, &Editbox::setTextMasked> maskText("MaskText", "False");
MemberProperty<&Editbox::getMaskCodePoint, &Editbox::setMaskCodePoint, ValueText<uint32_t>> maskCodepoint("MaskCodepoint", "42");
MemberProperty<&Editbox::getValidationString, &Editbox::setValidationString> validationString("ValidationString", ".*");
MemberProperty<&Editbox::getCaratIndex, &Editbox::setCaratIndex> caratIndex("CaratIndex", "0");
MemberProperty<&Editbox::getSelectionStartIndex, &Editbox::setSelectionStart> selectionStart("SelectionStart", "0");
MemberProperty<&Editbox::getSelectionLength, &Editbox::setSelectionLength> selectionLength("SelectionLength", "0");
MemberProperty<&Editbox::getMaxTextLength, &Editbox::setMaxTextLength> maxTextLength("MaxTextLength", "1073741824");
MemberProperty<&Editbox::isFrameEnabled, &Editbox::SetFrameEnabled> frameEnable("BackGroundEnable", "True");
MemberProperty<&Editbox::isTabKeySupported, &Editbox::setTabKeySupported> supportTabKey("SupportTabKey", "False");
MemberProperty<&Editbox::getTabOrderID, &Editbox::setTabOrderID> tabOrderID("TabOrderID", "0");
// clang-format on

}  // namespace

Editbox::Editbox(const String& type, const String& name) : Window(type, name) {
    addProperties({&readOnly, &maskText, &maskCodepoint, &validationString, &caratIndex,
                   &selectionStart, &selectionLength, &maxTextLength, &frameEnable, &supportTabKey,
                   &tabOrderID});
    d_acceptsKeyboardInput = true;
    setTextParsingEnabled(false);
    setValidationString(".*");
}

// --- Settings

void Editbox::setReadOnly(bool setting) {
    if (setting == d_readOnly) return;
    d_readOnly = setting;
    tell(&Editbox::onReadOnlyChanged);
    d_acceptsKeyboardInput = !setting;
}

void Editbox::setTextMasked(bool setting) {
    if (setting == d_masked) return;
    d_masked = setting;
    tell(&Editbox::onMaskedRenderingModeChanged);
}

void Editbox::setMaskCodePoint(utf32 unit) {
    if (unit == d_maskCodePoint) return;
    d_maskCodePoint = unit;
    tell(&Editbox::onMaskCodePointChanged);
}

void Editbox::setValidationString(const String& pattern) {
    if (pattern == getValidationString()) return;
    PCRERegexMatcher validator;
    validator.setRegexString(pattern);
    d_validator = std::move(validator);
    tell(&Editbox::onValidationStringChanged);
    if (!isTextValid()) tell(&Editbox::onTextInvalidatedEvent);
}

void Editbox::setMaxTextLength(uint32_t length) {
    if (length == d_maxTextLength) return;
    d_maxTextLength = length;
    tell(&Editbox::onMaximumTextLengthChanged);
    if (getText().length() <= length) return;
    setText(TextUtils::getWholeChars(getText(), length));
    tell(&Editbox::onTextChanged);
    if (!isTextValid()) tell(&Editbox::onTextInvalidatedEvent);
}

void Editbox::SetOnlyNumberMode(bool setting, int64_t limit, bool keepTypedForm) {
    d_numberMode = setting;
    d_numberLimit = limit;
    d_keepTypedForm = keepTypedForm;
    setValidationString(setting ? "\\d*" : ".*");
}

void Editbox::SetFrameEnabled(bool setting) {
    d_frameEnabled = setting;
    invalidate();
}

void Editbox::SetNormalColourRect(const ColourRect& colours) {
    d_normalColours = colours;
    invalidate();
}

// --- The tab key

std::optional<int> Editbox::getTabOrder() const {
    if (d_readOnly || getFactoryType() != WidgetTypeName) return {};
    return d_tabOrderID;
}

Editbox* Editbox::FindNextInputBox() const {
    return getParent() ? static_cast<Editbox*>(getParent()->GetNextEditBox(d_tabOrderID)) : nullptr;
}

void Editbox::HandleTab() {
    if (d_readOnly || !d_supportTabKey) return;
    if (Editbox* const next = FindNextInputBox()) next->activate();
}

void Editbox::activate() {
    Window::activate();
    setCaratIndex(getText().length());
}

// --- Carat and selection

void Editbox::setCaratIndex(uint32_t index) {
    index = std::min(index, getText().length());
    if (index == d_caratPos) return;
    d_caratPos = index;
    tell(&Editbox::onCaratMoved);
}

uint32_t Editbox::getSelectionStartIndex() const {
    return getSelectionLength() == 0 ? d_caratPos : d_selectionStart;
}

uint32_t Editbox::getSelectionEndIndex() const {
    return getSelectionLength() == 0 ? d_caratPos : d_selectionEnd;
}

void Editbox::setSelection(uint32_t start, uint32_t end) {
    const uint32_t length = getText().length();
    const auto [first, last] = std::minmax({std::min(start, length), std::min(end, length)});
    if (first == d_selectionStart && last == d_selectionEnd) return;
    d_selectionStart = first;
    d_selectionEnd = last;
    tell(&Editbox::onTextSelectionChanged);
}

void Editbox::setSelectionStart(uint32_t index) {
    index = std::min(index, getText().length());
    setSelection(index, index + getSelectionLength());
}

void Editbox::setSelectionLength(uint32_t length) {
    const uint32_t start = getSelectionStartIndex();
    setSelection(start, start + std::min(length, getText().length()));
}

void Editbox::clearSelection() {
    if (getSelectionLength() != 0) setSelection(0, 0);
}

String Editbox::GetSelectText() const {
    return getText().substr(d_selectionStart, getSelectionLength());
}

size_t Editbox::getTextIndexFromPosition(const Vector2& screenPoint) const {
    if (const auto* renderer = dynamic_cast<const EditboxWindowRenderer*>(getWindowRenderer()))
        return renderer->getTextIndexFromPosition(screenPoint);
    throw InvalidRequestException(
        "Editbox::getTextIndexFromPosition: This function must be implemented by the window "
        "renderer");
}

// --- Editing

// The one way in which typing changes the text: as a whole, or not at all.
bool Editbox::replace(uint32_t start, uint32_t end, const String& inserted) {
    String text = getText();
    text.erase(start, end - start).insert(start, inserted);
    if (!isStringValid(text)) {
        tell(&Editbox::onInvalidEntryAttempted);
        return false;
    }
    setCaratIndex(start);
    clearSelection();
    d_caratPos = start + inserted.length();
    setText(text);
    return true;
}

void Editbox::InsertStringInCarat(const String& text) {
    if (d_readOnly || text.empty()) return;
    const uint32_t kept = getText().length() - getSelectionLength();
    const uint32_t room = kept < d_maxTextLength ? d_maxTextLength - kept : 0;
    if (text.length() > room) tell(&Editbox::onEditboxFullEvent);
    const String fitting = TextUtils::getWholeChars(text, room);
    if (!fitting.empty()) replace(getSelectionStartIndex(), getSelectionEndIndex(), fitting);
}

void Editbox::onCharacter(KeyEventArgs& e) {
    if (d_refuseSpaces && e.codepoint == ' ') return;
    fireEvent(EventCharacterKey, e, Window::EventNamespace);
    if (e.handled || d_readOnly) return;
    const Font* const font = getFont();
    if (!font || !font->isCodepointAvailable(e.codepoint)) return;

    if (getText().length() - getSelectionLength() >= d_maxTextLength)
        tell(&Editbox::onEditboxFullEvent);
    else if (replace(getSelectionStartIndex(), getSelectionEndIndex(), String() + e.codepoint))
        ++e.handled;
}

void Editbox::handleBackspace() {
    if (getSelectionLength() != 0)
        replace(d_selectionStart, d_selectionEnd, {});
    else if (d_caratPos > 0)
        replace(TextUtils::getPreviousCharIdx(getText(), d_caratPos), d_caratPos, {});
}

void Editbox::handleDelete() {
    if (getSelectionLength() != 0)
        replace(d_selectionStart, d_selectionEnd, {});
    else if (d_caratPos < getText().length())
        replace(d_caratPos, TextUtils::getNextCharIdx(getText(), d_caratPos), {});
}

void Editbox::onTextChanged(WindowEventArgs& e) {
    static EditboxStringParser parser;
    String plain;
    if (!isTextParsingEnabled() && parser.parse(getText(), plain)) setText(plain, 0, false);
    if (d_numberMode && !getText().empty()) keepNumber();

    Window::onTextChanged(e);
    clearSelection();
    setCaratIndex(d_caratPos);
    ++e.handled;
}

void Editbox::keepNumber() {
    const int64_t value = PropertyHelper::stringToInt64(getText());
    if (d_numberLimit >= 0 && value > d_numberLimit)
        setText(PropertyHelper::int64_tToString(d_numberLimit));
    else if (!d_keepTypedForm)
        setText(PropertyHelper::int64_tToString(value));
}

void Editbox::HandleCopyToClipBoard() const {
    const auto copy = System::getSingleton().hooks.copyToClipboard;
    if (copy && !d_masked && getSelectionLength() != 0) copy(GetSelectText());
}

void Editbox::HandlePasteFromClipBoard() {
    if (const auto paste = System::getSingleton().hooks.pasteFromClipboard)
        InsertStringInCarat(paste());
}

// --- Keys

void Editbox::onKeyDown(KeyEventArgs& e) {
    fireEvent(EventKeyDown, e, Window::EventNamespace);
    if (e.handled || d_readOnly) return;

    const String& text = getText();
    const bool words = e.sysKeys & Control;
    switch (e.scancode) {
        case Key::Backspace:
            handleBackspace();
            break;
        case Key::Delete:
            handleDelete();
            break;
        case Key::Tab:
            HandleTab();
            break;
        case Key::Return:
        case Key::NumpadEnter:
            tell(&Editbox::onTextAcceptedEvent);
            break;
        case Key::LeftShift:
        case Key::RightShift:
            if (getSelectionLength() == 0) d_dragAnchorIdx = d_caratPos;
            break;
        case Key::Home:
            moveCarat(0, e.sysKeys);
            break;
        case Key::End:
            moveCarat(text.length(), e.sysKeys);
            break;
        case Key::ArrowLeft:
            moveCarat(words ? TextUtils::getWordStartIdx(text, d_caratPos)
                            : TextUtils::getPreviousCharIdx(text, d_caratPos),
                      e.sysKeys);
            break;
        case Key::ArrowRight:
            moveCarat(words ? TextUtils::getNextWordStartIdx(text, d_caratPos)
                            : TextUtils::getNextCharIdx(text, d_caratPos),
                      e.sysKeys);
            break;
        case Key::C:
        case Key::V:
        case Key::Space:  // their characters come by themselves
            break;
        default:
            return;
    }
    ++e.handled;
}

void Editbox::moveCarat(uint32_t index, uint32_t sysKeys) {
    setCaratIndex(index);
    if (sysKeys & Shift)
        setSelection(d_caratPos, d_dragAnchorIdx);
    else
        clearSelection();
}

// --- Mouse

void Editbox::onMouseButtonDown(MouseEventArgs& e) {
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

void Editbox::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    if (d_dragging) {
        setCaratIndex(getTextIndexFromPosition(e.position));
        setSelection(d_caratPos, d_dragAnchorIdx);
    }
    ++e.handled;
}

void Editbox::onMouseButtonUp(MouseEventArgs& e) {
    Window::onMouseButtonUp(e);
    if (e.button != LeftButton) return;
    releaseInput();
    ++e.handled;
}

void Editbox::onCaptureLost(WindowEventArgs& e) {
    d_dragging = false;
    Window::onCaptureLost(e);
}

void Editbox::onMouseDoubleClicked(MouseEventArgs& e) {
    Window::onMouseDoubleClicked(e);
    if (e.button != LeftButton) return;
    const String& text = getText();
    if (d_masked) {
        d_dragAnchorIdx = 0;
        setCaratIndex(text.length());
    } else {
        d_dragAnchorIdx = TextUtils::getWordStartIdx(text, std::min(d_caratPos + 1, text.length()));
        d_caratPos = TextUtils::getNextWordStartIdx(text, d_caratPos);
    }
    setSelection(d_dragAnchorIdx, d_caratPos);
    ++e.handled;
}

void Editbox::onMouseTripleClicked(MouseEventArgs& e) {
    Window::onMouseTripleClicked(e);
    if (e.button != LeftButton) return;
    d_dragAnchorIdx = 0;
    setCaratIndex(getText().length());
    SelectAll();
    ++e.handled;
}

// --- Events

void Editbox::onShown(WindowEventArgs& e) {
    setCaratIndex(getText().length());
    Window::onShown(e);
}

void Editbox::tell(void (Editbox::*handler)(WindowEventArgs&)) {
    WindowEventArgs e(this);
    (this->*handler)(e);
}

void Editbox::fireAndRedraw(const String& event, WindowEventArgs& e) {
    invalidate();
    fire(event, e);
}

void Editbox::onMaskCodePointChanged(WindowEventArgs& e) {
    if (d_masked) invalidate();
    fire(EventMaskCodePointChanged, e);
}

// clang-format off
void Editbox::onReadOnlyChanged(WindowEventArgs& e) { fireAndRedraw(EventReadOnlyModeChanged, e); }
void Editbox::onMaskedRenderingModeChanged(WindowEventArgs& e) { fireAndRedraw(EventMaskedRenderingModeChanged, e); }
void Editbox::onCaratMoved(WindowEventArgs& e) { fireAndRedraw(EventCaratMoved, e); }
void Editbox::onTextSelectionChanged(WindowEventArgs& e) { fireAndRedraw(EventTextSelectionChanged, e); }
void Editbox::onValidationStringChanged(WindowEventArgs& e) { fire(EventValidationStringChanged, e); }
void Editbox::onMaximumTextLengthChanged(WindowEventArgs& e) { fire(EventMaximumTextLengthChanged, e); }
void Editbox::onTextInvalidatedEvent(WindowEventArgs& e) { fire(EventTextInvalidated, e); }
void Editbox::onInvalidEntryAttempted(WindowEventArgs& e) { fire(EventInvalidEntryAttempted, e); }
void Editbox::onEditboxFullEvent(WindowEventArgs& e) { fire(EventEditboxFull, e); }
void Editbox::onTextAcceptedEvent(WindowEventArgs& e) { fire(EventTextAccepted, e); }
// clang-format on

}  // namespace GUI
