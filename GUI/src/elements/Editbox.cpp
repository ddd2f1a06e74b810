/*
 * Runs a one-line text field with masking, validation by a regular expression, a number mode and
 * tab movement between boxes. The setters store a value and then call the matching handler through
 * tell(), and the handlers fire the event for subscribers. Pasted text goes through
 * InsertStringInCarat(), which applies the rules on spaces and length. A changed text is cleaned
 * in onTextChanged() and, in number mode, rewritten by keepNumber() before Window::onTextChanged()
 * runs.
 */
#include "GUI/include/elements/Editbox.h"

#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/System.h"
#include "GUI/include/TextUtils.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&Editbox::isTextMasked, &Editbox::setTextMasked> maskText("MaskText", "False");
MemberProperty<&Editbox::getMaskCodePoint, &Editbox::setMaskCodePoint, ValueText<uint32_t>> maskCodepoint("MaskCodepoint", "42");
MemberProperty<&Editbox::getValidationString, &Editbox::setValidationString> validationString("ValidationString", ".*");
MemberProperty<&Editbox::isFrameEnabled, &Editbox::SetFrameEnabled> frameEnable("BackGroundEnable", "True");
MemberProperty<&Editbox::isTabKeySupported, &Editbox::setTabKeySupported> supportTabKey("SupportTabKey", "False");
MemberProperty<&Editbox::getTabOrderID, &Editbox::setTabOrderID> tabOrderID("TabOrderID", "0");
// clang-format on

String withoutSpaces(String text) {
    // The search goes on from the same index after an erase, because the next character has moved
    // there: "a  b" turns into "a b" and then "ab". Tabs stay.
    for (String::size_type at = 0; (at = text.find(' ', at)) != String::npos;) text.erase(at, 1);
    return text;
}

}  // namespace

Editbox::Editbox(const String& type, const String& name) : TextField(type, name) {
    addProperties(
        {&maskText, &maskCodepoint, &validationString, &frameEnable, &supportTabKey, &tabOrderID});
    setValidationString(".*");
}

// --- Settings

void Editbox::setTextMasked(bool setting) {
    if (setting == d_masked) return;
    d_masked = setting;
    tell(this, &Editbox::onMaskedRenderingModeChanged);
}

void Editbox::setMaskCodePoint(utf32 unit) {
    if (unit == d_maskCodePoint) return;
    d_maskCodePoint = unit;
    tell(this, &Editbox::onMaskCodePointChanged);
}

// The new matcher is built aside, so the old one stays in force if setRegexString() throws. The
// validity test comes after the swap, so it judges the present text by the new pattern; the text
// itself is not altered here.
void Editbox::setValidationString(const String& pattern) {
    if (pattern == getValidationString()) return;
    PCRERegexMatcher validator;
    validator.setRegexString(pattern);
    d_validator = std::move(validator);
    tell(this, &Editbox::onValidationStringChanged);
    if (!isTextValid()) tell(this, &Editbox::onTextInvalidatedEvent);
}

// A negative limit means no upper limit, as keepNumber() tests it. Leaving the mode sets the
// pattern to ".*", whatever it was before the mode was entered. The digit pattern also matches an
// empty text, so the field can be cleared.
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
    // A read-only box, or one made under another factory type, has no place in the tab order, and
    // the empty result says so.
    if (isReadOnly() || getFactoryType() != WidgetTypeName) return {};
    return d_tabOrderID;
}

Editbox* Editbox::FindNextInputBox() const {
    return getParent() ? static_cast<Editbox*>(getParent()->GetNextEditBox(d_tabOrderID)) : nullptr;
}

void Editbox::HandleTab() {
    if (isReadOnly() || !d_supportTabKey) return;
    if (Editbox* const next = FindNextInputBox()) next->activate();
}

void Editbox::activate() {
    Window::activate();
    setCaratIndex(getText().length());
}

// --- Text

String Editbox::GetSelectText() const {
    return getText().substr(getSelectionStartIndex(), getSelectionLength());
}

size_t Editbox::getTextIndexFromPosition(const Vector2& screenPoint) const {
    // Where a character lies depends on how the text is drawn, so the renderer must answer. With
    // no renderer, or one of another class, the cast gives null and the call throws.
    if (const auto* renderer = dynamic_cast<const EditboxWindowRenderer*>(getWindowRenderer()))
        return renderer->getTextIndexFromPosition(screenPoint);
    throw InvalidRequestException(
        "Editbox::getTextIndexFromPosition: This function must be implemented by the window "
        "renderer");
}

// A text that the matcher cannot read, such as half of a surrogate pair, is not valid.
bool Editbox::isStringValid(const String& text) const try {
    return d_validator.matchRegex(text);
} catch (const InvalidRequestException&) {
    return false;
}

// Replaces the selection with as much of the text as fits. With a maximum of 10, a text of 8 and 3
// of it selected, 5 are kept and 5 more have room, so inserting 7 reports a full box and at most 5
// go in.
void Editbox::InsertStringInCarat(const String& inserted) {
    const String line = TextUtils::getOneLine(inserted);
    const String text = d_refuseSpaces ? withoutSpaces(line) : line;
    // The test for an empty text comes after the spaces are gone, so a paste of nothing but
    // refused spaces leaves the selection alone.
    if (isReadOnly() || text.empty()) return;
    const uint32_t kept = getText().length() - getSelectionLength();
    // The comparison guards the unsigned subtraction: a text of 12 under a maximum of 10 would
    // otherwise wrap round to a huge room.
    const uint32_t room = kept < getMaxTextLength() ? getMaxTextLength() - kept : 0;
    if (text.length() > room) tell(this, &Editbox::onEditboxFullEvent);
    const String fitting = TextUtils::getWholeChars(text, room);
    if (!fitting.empty()) replaceSelection(fitting);
}

void Editbox::onCharacter(KeyEventArgs& e) {
    if (!d_refuseSpaces || e.codepoint != ' ') TextField::onCharacter(e);
}

void Editbox::onTextRefused() {
    tell(this, &Editbox::onInvalidEntryAttempted);
}

// A cut that breaks the pattern is reported, not refused. The test runs last because
// onTextChanged() can still rewrite the text.
void Editbox::onTextCut() {
    tell(this, &Editbox::onTextChanged);
    if (!isTextValid()) tell(this, &Editbox::onTextInvalidatedEvent);
}

void Editbox::onTextChanged(WindowEventArgs& e) {
    removeControlStrings();
    if (d_numberMode && !getText().empty()) keepNumber();

    Window::onTextChanged(e);
    clearSelection();
    // The new text can be shorter than the old one, so the index goes through its setter again.
    setCaratIndex(getCaratIndex());
    ++e.handled;
}

// With a limit of 100, "250" becomes "100", and "007" becomes "7" unless the typed form is kept.
// The caller leaves out an empty text, which holds no number to convert.
void Editbox::keepNumber() {
    const int64_t value = PropertyHelper::stringToInt64(getText());
    if (d_numberLimit >= 0 && value > d_numberLimit)
        setText(PropertyHelper::int64_tToString(d_numberLimit));
    else if (!d_keepTypedForm)
        setText(PropertyHelper::int64_tToString(value));
}

void Editbox::HandleCopyToClipBoard() const {
    const auto copy = System::getSingleton().d_CopyToClipboardFunc;
    // A masked text is not copied, since that would reveal it. An empty selection leaves the
    // clipboard as it was.
    if (copy && !d_masked && getSelectionLength() != 0) copy(GetSelectText());
}

void Editbox::HandlePasteFromClipBoard() {
    if (const auto paste = System::getSingleton().d_PasteFromClipboardFunc)
        InsertStringInCarat(paste());
}

// --- Keys

bool Editbox::handleKey(const KeyEventArgs& e) {
    switch (e.scancode) {
        case Key::Tab:
            HandleTab();
            return true;
        case Key::Return:
        case Key::NumpadEnter:
            tell(this, &Editbox::onTextAcceptedEvent);
            return true;
        case Key::Home:
            moveCarat(0, e.sysKeys);
            return true;
        case Key::End:
            moveCarat(getText().length(), e.sysKeys);
            return true;
        case Key::C:
        case Key::V:
        case Key::Space:  // onCharacter() inserts these characters
            return true;
        default:
            return TextField::handleKey(e);
    }
}

// In a masked text, this selects everything, because the selection of a word would show where the
// hidden words end.
void Editbox::selectWord() {
    if (d_masked)
        selectParagraph();
    else
        TextField::selectWord();
}

// --- Events

void Editbox::onShown(WindowEventArgs& e) {
    setCaratIndex(getText().length());
    Window::onShown(e);
}

void Editbox::fireAndRedraw(const String& event, WindowEventArgs& e) {
    invalidate();
    fire(event, e);
}

void Editbox::onMaskCodePointChanged(WindowEventArgs& e) {
    // The mask shows in masked mode alone, so a plain text needs no redraw.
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
