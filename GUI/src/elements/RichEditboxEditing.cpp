// Editing in a rich edit box: carat, selection, typing, keys and touches.
#include <algorithm>

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Font.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/System.h"
#include "GUI/include/TextUtils.h"
#include "GUI/src/elements/Tell.h"

namespace GUI {

namespace {

using TextPtr = std::shared_ptr<RichEditboxTextComponent>;

// Returns null if the component is not plain text.
RichEditboxTextComponent* asText(const RichEditbox::ComponentPtr& component) {
    return component->canSplit() ? static_cast<RichEditboxTextComponent*>(component.get())
                                 : nullptr;
}

// The code of an emoticon: "#" and its number. A digit that would make the number higher than
// getMaxEmotionID() does not belong to the code. `id` stays -1 if there is no valid number, or no
// d_EmotionFrameFunc, which supplies the images.
struct EmotionCode {
    size_t end;  // index behind the last digit
    int id = -1;

    EmotionCode(const String& text, size_t start) : end(start + 1) {
        const System& system = System::getSingleton();
        const int last = system.d_EmotionFrameFunc ? system.getMaxEmotionID() : -1;
        for (; end < text.length() && text[end] >= '0' && text[end] <= '9'; ++end) {
            const int64_t longer = std::max<int64_t>(id, 0) * 10 + (text[end] - '0');
            if (longer > last) break;
            id = static_cast<int>(longer);
        }
    }
    // Whether one more typed digit could give the number of another emoticon.
    bool mayGoOn(const String& text) const {
        return end == text.length() && id <= System::getSingleton().getMaxEmotionID() / 10;
    }
};

// The first `count` characters of the text. The code of an emoticon counts as one character.
String firstCharacters(const String& text, size_t count) {
    String::size_type end = 0;
    for (; count > 0 && end < text.length(); --count)
        end = text[end] == '#' ? EmotionCode(text, end).end : TextUtils::getNextCharIdx(text, end);
    return text.substr(0, end);
}

}  // namespace

// --- Carat

RichEditbox::CaratPos RichEditbox::endOf(size_t component) const {
    return {component, d_content[component]->GetMaxIndex()};
}

RichEditbox::CaratPos RichEditbox::endBefore(size_t component) const {
    return component == 0 ? CaratPos() : endOf(component - 1);
}

RichEditbox::CaratPos RichEditbox::nearestValid(const CaratPos& position) const {
    if (d_content.empty()) return {};
    const CaratPos end = endOf(std::min(position.component, d_content.size() - 1));
    return {end.component, std::min(position.index, end.index)};
}

bool RichEditbox::isPosValid(const CaratPos& position) const {
    return position == nearestValid(position);
}

void RichEditbox::setCaratPos(const CaratPos& position) {
    const CaratPos valid = nearestValid(position);
    if (valid == d_carat) return;
    d_carat = valid;
    invalidate();
    fire(EventCaratMoved);
}

void RichEditbox::SetCaratEnd() {
    setCaratPos(endBefore(d_content.size()));
}

bool RichEditbox::isCaratOnEnd() const {
    return d_carat == endBefore(d_content.size());
}

RichEditbox::CaratPos RichEditbox::getPositionRight() const {
    if (isCaratOnEnd()) return d_carat;
    if (d_carat.index < endOf(d_carat.component).index)
        return {d_carat.component, d_carat.index + 1};
    return {d_carat.component + 1, 1};
}

RichEditbox::CaratPos RichEditbox::getPositionLeft() const {
    CaratPos position = d_carat.index > 0 ? d_carat : endBefore(d_carat.component);
    if (position.index > 0) --position.index;
    return position;
}

Vector2 RichEditbox::GetCaratDrawPos() const {
    const int line = GetLineIndexByComponent(d_carat.component);
    if (line < 0) return {};
    const float inside = d_content[d_carat.component]->GetOffsetOfIndex(d_carat.index).d_width;
    return {getWidthBefore(d_carat.component) + inside, d_lines[line].offset};
}

// --- Selection

void RichEditbox::setSelection(const CaratPos& start, const CaratPos& end) {
    const auto [first, last] = std::minmax({nearestValid(start), nearestValid(end)});
    if (first == d_selectionStart && last == d_selectionEnd) return;
    d_selectionStart = first;
    d_selectionEnd = last;
    invalidate();
    fire(EventTextSelectionChanged);
}

void RichEditbox::clearSelection() {
    d_selectionAnchor = d_carat;
    setSelection(d_carat, d_carat);
}

size_t RichEditbox::getSelectionLength() const {
    const auto& [first, from] = d_selectionStart;
    const auto& [last, to] = d_selectionEnd;
    if (!hasSelection()) return 0;
    const size_t before = d_content[first]->GetCharNumByIndex(from);
    size_t end = d_content[last]->GetCharNumByIndex(to);
    for (size_t i = first; i < last; ++i) end += d_content[i]->GetCharCount();
    return end > before ? end - before : 0;
}

bool RichEditbox::GetSelectDrawPos(size_t component, size_t& from, size_t& to) const {
    const auto& [first, start] = d_selectionStart;
    const auto& [last, end] = d_selectionEnd;
    if (!hasSelection() || component < first || component > last) return false;
    const bool whole = !d_content[component]->canSplit();
    from = component == first && !whole ? start : 0;
    to = component == last && !whole ? end : d_content[component]->GetMaxIndex();
    return true;
}

void RichEditbox::DeleteSelectText() {
    if (!hasSelection()) return;
    eraseSelection();
    textChanged();
}

void RichEditbox::eraseSelection() {
    if (!hasSelection()) return;
    const CaratPos start = d_selectionStart, end = d_selectionEnd;
    RichEditboxTextComponent* const first = asText(d_content[start.component]);
    RichEditboxTextComponent* const last = asText(d_content[end.component]);

    // The beginning of the first component and the end of the last one may remain.
    const bool frontStays = first && start.index > 0;
    const bool restStays = last && end.index < last->GetMaxIndex();
    const TextPtr rest = restStays ? last->cutOff(end.index) : nullptr;
    if (frontStays) first->cutOff(start.index);
    if (frontStays && restStays && first == last) {
        first->setText(first->getText() + rest->getText());
    } else {
        if (restStays) d_content[end.component] = rest;
        eraseComponents(start.component + frontStays, end.component + !restStays);
    }
    setCaratPos(frontStays ? start : endBefore(start.component));
    clearSelection();
}

// Erases the components from `first` up to, but not including, `behind`. Clears the lines, so that
// the next layout computes all of them.
void RichEditbox::eraseComponents(size_t first, size_t behind) {
    d_lines.clear();
    d_content.erase(d_content.begin() + first, d_content.begin() + behind);
}

// --- Inserting

void RichEditbox::textChanged() {
    tell(this, &RichEditbox::onTextChanged);
}

void RichEditbox::onTextChanged(WindowEventArgs& e) {
    format();
    clearSelection();
    Window::onTextChanged(e);
    ++e.handled;
}

void RichEditbox::InsertText(const String& text) {
    if (!d_readOnly) InsertTextInCarat(text, colour(0xFFFFFFFF));
}

// The number of code units that can be inserted in place of the selection.
size_t RichEditbox::getRoom() const {
    const size_t kept = d_charCount - std::min(getSelectionLength(), d_charCount);
    return d_maxTextLength - std::min(kept, d_maxTextLength);
}

void RichEditbox::InsertTextInCarat(const String& inserted, const ColourRect& colours) {
    const String text = TextUtils::getOneLine(inserted);
    const size_t room = getRoom();
    const bool tooLong = text.length() > room;
    if (tooLong) fire(EventEditboxFullEvent);
    const String fitting = tooLong ? firstCharacters(text, room) : text;
    if (fitting.empty()) return;
    InsertComponentInCarat(std::make_shared<RichEditboxTextComponent>(fitting, getFont(), colours),
                           false);
}

// With `checkLength`, the end of a text that is too long for an editable box is cut off, and any
// other component that does not fit is refused.
void RichEditbox::InsertComponentInCarat(const ComponentPtr& component, bool checkLength) {
    if (!component) return;
    const size_t room = getRoom();
    const bool tooLong = !d_readOnly && checkLength && component->GetCharCount() > room;
    if (tooLong && (room == 0 || !component->canSplit())) return fire(EventEditboxFullEvent);
    if (tooLong) asText(component)->cutOff(room);
    eraseSelection();
    placeAtCarat(component);
    // In a read-only box, textChanged() may lay out only the last lines, so all are laid out first.
    if (d_readOnly) layOut(Everything);
    textChanged();
    if (tooLong) fire(EventEditboxFullEvent);
}

// Merges a text into the text at the carat if both have the same colour. Any other component is
// placed at the carat, which may split the text there.
void RichEditbox::placeAtCarat(const ComponentPtr& component) {
    const auto place = [this](size_t index, const ComponentPtr& what) {
        d_content.insert(d_content.begin() + index, what);
    };
    size_t at = d_carat.component;
    if (!d_content.empty()) {
        const ComponentPtr here = d_content[at];
        const ComponentPtr rest = here->InsertComponent(d_carat.index, *component);
        if (!rest && here->canSplit() && component->canSplit())
            return setCaratPos({at, d_carat.index + component->GetMaxIndex()});
        if (d_carat.index > 0)
            ++at;
        else if (rest)
            d_content.erase(d_content.begin() + at);  // empty now: `rest` holds all of its text
        if (rest && rest->GetMaxIndex() > 0) place(at, rest);
    }
    place(at, component);
    setCaratPos(endOf(at));
}

void RichEditbox::onCharacter(KeyEventArgs& e) {
    fireEvent(EventCharacterKey, e, Window::EventNamespace);
    if (e.handled || d_readOnly) return;
    Font* const font = getFont();
    if (!font || !font->isCodepointAvailable(e.codepoint)) return;
    if (getRoom() == 0 && !hasSelection()) return fire(EventEditboxFullEvent);

    eraseSelection();
    placeAtCarat(
        std::make_shared<RichEditboxTextComponent>(String() + e.codepoint, font, d_colours));
    textChanged();
    ++e.handled;
}

// --- Erasing

void RichEditbox::handleBackspace() {
    if (d_readOnly) return;
    if (hasSelection())
        eraseSelection();
    else if (!isCaratOnAllTop())
        eraseBeforeCarat();
    else
        return;
    textChanged();
}

void RichEditbox::handleDelete() {
    if (d_readOnly) return;
    if (!hasSelection()) {
        if (isCaratOnEnd()) return;
        setCaratPos(getPositionRight());
    }
    handleBackspace();
}

void RichEditbox::eraseBeforeCarat() {
    // The start of a component is the same place in the text as the end of the component before it.
    if (d_carat.index == 0) d_carat = endBefore(d_carat.component);
    const size_t at = d_carat.component;
    const size_t length = endOf(at).index;
    if (d_content[at]->HandleBackSpace(d_carat.index)) {
        eraseComponents(at, at + 1);
        return setCaratPos(endBefore(at));
    }
    d_carat.index -= length - endOf(at).index;
    if (d_carat.index == 0 && at > 0) setCaratPos(endBefore(at));
}

// --- Emoticons that are typed as codes

void RichEditbox::convertEmotionCodes(bool force) {
    d_emotionCodePending = false;
    for (size_t i = 0; i < d_content.size(); ++i) {
        RichEditboxTextComponent* const text = asText(d_content[i]);
        if (!text) continue;
        const String& words = text->getText();
        size_t start = words.find('#');
        while (start < words.length() && EmotionCode(words, start).id < 0)
            start = words.find('#', start + 1);
        if (start >= words.length()) continue;

        const EmotionCode code(words, start);
        if (!force && code.mayGoOn(words)) {
            d_emotionCodePending = true;
            continue;
        }
        replaceByEmotion(i, start, code.end, code.id);
    }
}

// A carat in this component moves to the end of the text that follows the emoticon, or behind the
// emoticon if no text follows.
void RichEditbox::replaceByEmotion(size_t component, size_t from, size_t to, int id) {
    RichEditboxTextComponent* const text = asText(d_content[component]);
    const auto emotion = std::make_shared<RichEditboxEmotionComponent>(id);
    emotion->SetScale(d_emotionScale);

    std::vector<ComponentPtr> pieces{emotion};
    if (const TextPtr rest = text->cutOff(to); rest->GetMaxIndex() > 0) pieces.push_back(rest);
    text->cutOff(from);
    if (from > 0) pieces.insert(pieces.begin(), d_content[component]);

    const size_t added = pieces.size() - 1;
    const auto place = d_content.erase(d_content.begin() + component);
    d_content.insert(place, pieces.begin(), pieces.end());
    if (d_carat.component > component)
        d_carat.component += added;
    else if (d_carat.component == component)
        d_carat = endOf(component + added);
}

void RichEditbox::convertPendingEmotionCode() {
    if (d_readOnly || !d_emotionCodePending) return;
    convertEmotionCodes(true);
    Refresh();
}

void RichEditbox::SetColourRect(const ColourRect& colours) {
    convertPendingEmotionCode();
    d_colours = colours;
}

void RichEditbox::onTextAcceptedEvent(WindowEventArgs& e) {
    convertPendingEmotionCode();
    fireEvent(EventTextAccepted, e, EventNamespace);
}

// --- Clipboard

void RichEditbox::HandleCopyToClipBord() const {
    if (const auto copy = System::getSingleton().d_CopyToClipboardFunc)
        copy(GenerateSelectPureText());
}

void RichEditbox::HandlePasteFromClipBord() {
    if (const auto paste = System::getSingleton().d_PasteFromClipboardFunc) InsertText(paste());
}

// --- Keys

void RichEditbox::onKeyDown(KeyEventArgs& e) {
    fireEvent(EventKeyDown, e, Window::EventNamespace);
    if (e.handled || d_readOnly) return;
    switch (e.scancode) {
        case Key::Backspace:
            handleBackspace();
            break;
        case Key::Delete:
            handleDelete();
            break;
        case Key::Return:
        case Key::NumpadEnter:
            handleEnter();
            break;
        case Key::LeftShift:
        case Key::RightShift:
            clearSelection();
            break;
        case Key::ArrowLeft:
            handleCharLeft(e.sysKeys);
            break;
        case Key::ArrowRight:
            handleCharRight(e.sysKeys);
            break;
        case Key::ArrowUp:
            fire(EventUpKeyDown);
            break;
        case Key::ArrowDown:
            fire(EventDownKeyDown);
            break;
        case Key::Home:
        case Key::End:
        case Key::PageUp:
        case Key::PageDown:  // these four keys do nothing, but count as handled
            break;
        default:
            return;
    }
    ++e.handled;
}

void RichEditbox::onKeyUp(KeyEventArgs& e) {
    if (e.scancode == Key::Return || e.scancode == Key::NumpadEnter) d_enterHeld = false;
    if (d_readOnly) return Window::onKeyUp(e);
    fireEvent(EventKeyUp, e, Window::EventNamespace);
    ++e.handled;
}

// Ignores the repeated events while Enter is held down.
void RichEditbox::handleEnter() {
    if (d_enterHeld) return;
    d_enterHeld = true;
    const bool breaksLine =
        d_acceptMode == EnterBreaksLine || (d_acceptMode == EnterBreaksWrappedLine && d_wordWrap);
    if (breaksLine) return;
    tell(this, &RichEditbox::onTextAcceptedEvent);
}

size_t RichEditbox::getNextTokenLength(const String& text, size_t start) {
    if (start >= text.length()) return 0;
    const size_t end = std::min<size_t>(text.find_first_of(TextUtils::DefaultWrapDelimiters, start),
                                        text.length());
    return std::max<size_t>(end - start, 1);
}

void RichEditbox::moveCarat(const CaratPos& position, uint32_t sysKeys) {
    setCaratPos(position);
    if (sysKeys & Shift)
        setSelection(d_selectionAnchor, d_carat);
    else
        clearSelection();
}

// --- Touches. Handlers of a component's events may change or even destroy this box. The component
// itself stays alive until the handler has returned.

RichEditbox::ComponentPtr RichEditbox::getPressed(const Vector2& screenPoint) const {
    const ComponentPtr component = GetComponentByPos(screenPoint);
    return component || !d_lineBrushMode ? component : GetLinkTextOnPos(screenPoint);
}

void RichEditbox::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (isDestructionStarted()) return;
    if (e.button == LeftButton && captureInput()) {
        d_selecting = true;
        setCaratPos(getComponentInfFromPosition(e.position));
        clearSelection();
    }
    const ComponentPtr component = getPressed(e.position);
    setHoverComponent(component);
    if (component && component->onMouseButtonDown(e)) {
        invalidate();
        ++e.handled;
    } else if (d_passClicksThrough) {
        e.handled = 0;
    }
}

void RichEditbox::onMouseButtonUp(MouseEventArgs& e) {
    const ComponentPtr component = getPressed(e.position);
    if (component && component->onMouseButtonUp(e)) invalidate();
    if (isDestructionStarted()) return;
    Window::onMouseButtonUp(e);
    if (e.button != LeftButton) return;
    releaseInput();
    d_selecting = false;
    d_selectionAnchor = d_carat;
    ++e.handled;
}

bool RichEditbox::onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) {
    Window::onMouseDrag(recognizer);
    if (d_readOnly && recognizer->getState() == Gesture::Began)
        setHoverComponent(nullptr);  // so that the end of the drag clicks no link
    if (d_readOnly && d_wordWrap) {
        getVertScrollbar()->onMouseDrag(recognizer);
    } else if (d_selecting && !d_readOnly) {
        const auto* const e = dynamic_cast<MouseEventArgs*>(recognizer->GetEvent(0));
        if (e) setSelection(d_selectionAnchor, getComponentInfFromPosition(e->position));
    }
    if (!isDestructionStarted()) UpdataMouseOnComponent();
    return true;
}

void RichEditbox::UpdataMouseOnComponent() {
    const Vector2& pointer = MouseCursor::getSingleton().getPosition();
    setHoverComponent(GetComponentByPos(getUnprojectedPosition(pointer)));
}

void RichEditbox::setHoverComponent(const ComponentPtr& component) {
    const ComponentPtr former = d_hoverComponent.lock();
    if (component == former) return;
    d_hoverComponent = component;
    if (former) former->onMouseLeave();
    if (component) component->onMouseEnter();
    invalidate();
}

void RichEditbox::onMouseLeaves(MouseEventArgs& e) {
    d_enterHeld = false;
    setHoverComponent(nullptr);
    Window::onMouseLeaves(e);
}

void RichEditbox::onCaptureLost(WindowEventArgs& e) {
    d_enterHeld = d_selecting = false;
    setHoverComponent(nullptr);
    Window::onCaptureLost(e);
    ++e.handled;
}

}  // namespace GUI
