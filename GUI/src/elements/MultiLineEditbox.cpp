#include "GUI/include/elements/MultiLineEditbox.h"

#include <algorithm>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Font.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/TextUtils.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

constexpr size_t MaxLineCount = 999;

using Box = MultiLineEditbox;

// clang-format off
MemberProperty<&Box::isWordWrapped, &Box::setWordWrapping> wordWrap("WordWrap", "True");
MemberProperty<&Box::getSelectionBrushImage, &Box::setSelectionBrushImage> selectionBrush("SelectionBrushImage", "");
MemberProperty<&Box::isVertScrollbarAlwaysShown, &Box::setShowVertScrollbar> forceVertScrollbar("ForceVertScrollbar", "False");
MemberProperty<&Box::isFrameEnabled, &Box::SetFrameEnable> frameEnable("BackGroundEnable", "True");
// clang-format on

bool endsWithBreak(const String& text) {
    return !text.empty() && text[text.length() - 1] == '\n';
}

}  // namespace

void MultiLineEditboxWindowRenderer::onLookNFeelAssigned() {
    if (!endsWithBreak(d_window->getText())) d_window->appendText("\n");
}

MultiLineEditbox::MultiLineEditbox(const String& type, const String& name) : TextField(type, name) {
    addProperties({&wordWrap, &selectionBrush, &forceVertScrollbar, &frameEnable});
    EnableDrag(true);
}

void MultiLineEditbox::initialiseComponents() {
    for (Scrollbar* bar : {getVertScrollbar(), getHorzScrollbar()})
        bar->subscribeEvent(Scrollbar::EventScrollPositionChanged,
                            {&MultiLineEditbox::handleScrolled, this});
    formatText();
    performChildWindowLayout();
}

Rect MultiLineEditbox::getTextRenderArea() const {
    return getRenderer<MultiLineEditboxWindowRenderer>(*this,
                                                       "MultiLineEditbox::getTextRenderArea - ")
        .getTextRenderArea();
}
Scrollbar* MultiLineEditbox::getVertScrollbar() const {
    return getOwnChild<Scrollbar>(*this, VertScrollbarNameSuffix);
}
Scrollbar* MultiLineEditbox::getHorzScrollbar() const {
    return getOwnChild<Scrollbar>(*this, HorzScrollbarNameSuffix);
}

// --- Settings

void MultiLineEditbox::setWordWrapping(bool setting) {
    if (setting == d_wordWrap) return;
    d_wordWrap = setting;
    formatText();
    fire(EventWordWrapModeChanged);
}

void MultiLineEditbox::setShowVertScrollbar(bool setting) {
    if (setting == d_forceVertScroll) return;
    d_forceVertScroll = setting;
    formatText();
    fire(EventVertScrollbarModeChanged);
}

void MultiLineEditbox::setSelectionBrushImage(const Image* image) {
    d_selectionBrush = image;
    invalidate();
}

void MultiLineEditbox::SetFrameEnable(bool setting) {
    d_frameEnabled = setting;
    invalidate();
}

// --- Text

uint32_t MultiLineEditbox::getLastIndex() const {
    return std::max(getText().length(), 1u) - 1;
}

bool MultiLineEditbox::isEmpty() const {
    return getText().find_first_not_of(" \n") == String::npos;
}

void MultiLineEditbox::eraseSelectedText(bool modifyText) {
    if (getSelectionLength() == 0) return;
    if (modifyText) {
        replaceSelection({});
        return;
    }
    setCaratIndex(getSelectionStartIndex());
    clearSelection();
}

void MultiLineEditbox::InsertText(const String& text) {
    if (isReadOnly() || text.empty()) return;
    const uint64_t length = uint64_t(getLastIndex()) - getSelectionLength() + text.length();
    if (text.length() < getMaxTextLength() && length <= getMaxTextLength())
        replaceSelection(text);
    else
        tell(this, &MultiLineEditbox::onEditboxFullEvent);
}

// Without an event, onTextChanged() is not called, so the lines are computed here. Otherwise the
// old lines could reach beyond the end of the new text.
void MultiLineEditbox::setText(const String& text, uint32_t colour, bool fireEvent) {
    if (fireEvent) return Window::setText(text, colour, true);
    Window::setText(endsWithBreak(text) ? text : text + "\n", colour, false);
    clearSelection();
    formatText();
    setCaratIndex(getCaratIndex());
}

void MultiLineEditbox::onTextChanged(WindowEventArgs& e) {
    if (!endsWithBreak(getText())) return appendText("\n");
    removeControlStrings();
    Window::onTextChanged(e);
    clearSelection();
    formatText();
    performChildWindowLayout();
    setCaratIndex(getCaratIndex());
    ensureCaratIsVisible();
    ++e.handled;
}

// --- Lines

void MultiLineEditbox::onSized(WindowEventArgs& e) {
    formatText();
    Window::onSized(e);
}

// A scroll bar that appears or disappears can change the width for the text. Then wrapped lines are
// computed again.
void MultiLineEditbox::formatText() {
    if (getLookNFeel().empty() || !getFont()) return;
    const float width = getTextRenderArea().getWidth();
    breakLines(width);
    configureScrollbars();
    const float left = getTextRenderArea().getWidth();
    if (d_wordWrap && left != width) {
        breakLines(left);
        configureScrollbars();
    }
    invalidate();
}

void MultiLineEditbox::breakLines(float width) {
    d_lines.clear();
    d_widestExtent = 0;
    const String& text = getText();
    for (uint32_t start = 0; start < text.length();) {
        uint32_t end = std::min(text.find('\n', start), text.length() - 1) + 1;
        if (d_wordWrap && width > 0) end = fitInto(width, start, end);
        const float extent = measure(start, end);
        d_lines.push_back({start, end - start, extent});
        d_widestExtent = std::max(d_widestExtent, extent);
        start = end;
    }
}

// Returns the end of the line that begins at `start`. The line holds as many whole words and spaces
// as fit. If not even the first of them fits, it holds as many characters as fit, but at least one.
uint32_t MultiLineEditbox::fitInto(float width, uint32_t start, uint32_t end) const {
    const String& text = getText();
    uint32_t at = start;
    for (float extent = 0; at < end;) {
        const uint32_t delimiter = text.find_first_of(TextUtils::DefaultWrapDelimiters, at);
        const uint32_t next = std::min(std::max(delimiter, at + 1), end);
        extent += measure(at, next);
        if (extent > width) break;
        at = next;
    }
    if (at > start) return at;

    const uint32_t fitting = getFont()->getCharAtPixel(text, start, width);
    at = std::max(std::min(fitting, end), start + 1);
    return at < end && text[at] == '\n' ? end : at;
}

// The width of a part of the text. A line break at its end has no width.
float MultiLineEditbox::measure(uint32_t start, uint32_t end) const {
    const String& text = getText();
    if (end > start && text[end - 1] == '\n') --end;
    return getFont()->getTextExtent(text.ptr() + start, end - start);
}

size_t MultiLineEditbox::getLineNumberFromIndex(uint32_t index) const {
    if (d_lines.empty()) return 0;
    const auto behind =
        std::upper_bound(d_lines.begin(), d_lines.end(), index,
                         [](uint32_t i, const LineInfo& line) { return i < line.startIdx; });
    return behind - d_lines.begin() - 1;
}

// The distance of a character from the start of its line.
float MultiLineEditbox::getXOf(uint32_t index) const {
    return d_lines.empty() ? 0 : measure(d_lines[getLineNumberFromIndex(index)].startIdx, index);
}

uint32_t MultiLineEditbox::getIndexAt(size_t line, float x) const {
    const LineInfo& info = d_lines[line];
    const String text = getText().substr(info.startIdx, info.length);
    const uint32_t inside = getFont()->getCharAtPixel(text, 0, x);
    return info.startIdx + std::min(inside, info.length - 1);
}

size_t MultiLineEditbox::getTextIndexFromPosition(const Vector2& screenPoint) const {
    if (d_lines.empty()) return 0;
    const Vector2 point =
        CoordConverter::screenToWindow(*this, screenPoint) - getTextRenderArea().getPosition() +
        Vector2(getHorzScrollbar()->getScrollPosition(), getVertScrollbar()->getScrollPosition());
    return getIndexAt(toIndex(point.d_y / getFont()->getLineSpacing(), d_lines.size()), point.d_x);
}

// --- Scrolling

bool MultiLineEditbox::handleScrolled(const EventArgs&) {
    invalidate();
    return true;
}

// Each scroll bar takes room from the text, which may make the other one necessary.
void MultiLineEditbox::configureScrollbars() {
    const Font* const font = getFont();
    if (getLookNFeel().empty() || !font) return;
    Scrollbar &vertical = *getVertScrollbar(), &horizontal = *getHorzScrollbar();
    const Size text(d_widestExtent, d_lines.size() * font->getLineSpacing());
    const auto isTooHigh = [&] {
        return d_forceVertScroll || text.d_height > getTextRenderArea().getHeight();
    };
    const auto isTooWide = [&] { return text.d_width > getTextRenderArea().getWidth(); };
    if (isTooHigh()) {
        vertical.show();
        horizontal.setVisible(isTooWide());
    } else {
        horizontal.setVisible(isTooWide());
        vertical.setVisible(horizontal.isVisible(true) && isTooHigh());
    }
    const Size page = getTextRenderArea().getSize();
    layPage(vertical, text.d_height, page.d_height);
    layPage(horizontal, text.d_width, page.d_width);
}

void MultiLineEditbox::ensureCaratIsVisible() {
    constexpr float Margin = 50;
    const Font* const font = getFont();
    if (d_lines.empty() || !font) return;
    Scrollbar &vertical = *getVertScrollbar(), &horizontal = *getHorzScrollbar();
    const Size page = getTextRenderArea().getSize();
    const float height = font->getLineSpacing();
    const float top = getLineNumberFromIndex(getCaratIndex()) * height;
    const float y = top - vertical.getScrollPosition();
    if (y < 0)
        vertical.setScrollPosition(top);
    else if (y + height > page.d_height)
        vertical.setScrollPosition(top + 2 * height - page.d_height);

    const float left = getXOf(getCaratIndex());
    const float x = left - horizontal.getScrollPosition();
    if (x < 0)
        horizontal.setScrollPosition(left - Margin);
    else if (x > page.d_width)
        horizontal.setScrollPosition(left - page.d_width + Margin);
}

void MultiLineEditbox::onMouseWheel(MouseEventArgs& e) {
    Window::onMouseWheel(e);
    turnWheel({getVertScrollbar(), getHorzScrollbar()}, e.wheelChange);
    ++e.handled;
}

// --- Keys

bool MultiLineEditbox::handleKey(const KeyEventArgs& e) {
    const uint32_t carat = getCaratIndex();
    const size_t line = getLineNumberFromIndex(carat);
    const LineInfo info = d_lines.empty() ? LineInfo{0, 1, 0} : d_lines[line];
    const bool wholeText = e.sysKeys & Control;
    switch (e.scancode) {
        case Key::Return:
        case Key::NumpadEnter:
            handleNewLine();
            return true;
        case Key::Home:
            moveCarat(wholeText ? 0 : info.startIdx, e.sysKeys);
            return true;
        case Key::End:
            moveCarat(wholeText ? getLastIndex() : info.startIdx + info.length - 1, e.sysKeys);
            return true;
        case Key::ArrowUp:
            if (line > 0) moveCarat(getIndexAt(line - 1, getXOf(carat)), e.sysKeys);
            return true;
        case Key::ArrowDown:
            if (line + 1 < d_lines.size())
                moveCarat(getIndexAt(line + 1, getXOf(carat)), e.sysKeys);
            return true;
        case Key::PageUp:
        case Key::PageDown:
            handlePage(e.scancode == Key::PageDown, e.sysKeys);
            return true;
        default:
            return TextField::handleKey(e);
    }
}

void MultiLineEditbox::handleNewLine() {
    const uint32_t length = getLastIndex() - getSelectionLength();
    if (length < getMaxTextLength() && d_lines.size() < MaxLineCount) replaceSelection("\n");
}

// Moves the carat a page up, to the start of a line, or a page down, to the end of a line. With
// Shift, the selection then begins at the carat after a move up, and ends there after a move down.
void MultiLineEditbox::handlePage(bool down, uint32_t sysKeys) {
    if (d_lines.empty()) return;
    const size_t page =
        toWhole<size_t>(getTextRenderArea().getHeight() / getFont()->getLineSpacing());
    const size_t line = getLineNumberFromIndex(getCaratIndex());
    const uint32_t start = getSelectionStartIndex(), end = getSelectionEndIndex();
    const LineInfo& target = down ? d_lines[std::min(line + page, d_lines.size() - 1)]
                                  : d_lines[line - std::min(page, line)];
    setCaratIndex(down ? target.startIdx + target.length - 1 : target.startIdx);
    if (!(sysKeys & Shift))
        clearSelection();
    else if (down)
        setSelection(start, getCaratIndex());
    else
        setSelection(getCaratIndex(), end);
}

void MultiLineEditbox::selectParagraph() {
    const String& text = getText();
    const uint32_t start =
        d_lines.empty() ? 0 : d_lines[getLineNumberFromIndex(getCaratIndex())].startIdx;
    const uint32_t before = text.rfind('\n', start);
    select(before == String::npos ? 0 : before, std::min(text.find('\n', start), getLastIndex()));
}

// --- Events

void MultiLineEditbox::fire(const String& event) {
    WindowEventArgs e(this);
    fireEvent(event, e, EventNamespace);
}

void MultiLineEditbox::onReadOnlyChanged(WindowEventArgs& e) {
    invalidate();
    fireEvent(EventReadOnlyModeChanged, e, EventNamespace);
}

void MultiLineEditbox::onCaratMoved(WindowEventArgs& e) {
    ensureCaratIsVisible();
    invalidate();
    fireEvent(EventCaratMoved, e, EventNamespace);
}

void MultiLineEditbox::onTextSelectionChanged(WindowEventArgs& e) {
    invalidate();
    fireEvent(EventTextSelectionChanged, e, EventNamespace);
}

// clang-format off
void MultiLineEditbox::onMaximumTextLengthChanged(WindowEventArgs& e) { fireEvent(EventMaximumTextLengthChanged, e, EventNamespace); }
void MultiLineEditbox::onEditboxFullEvent(WindowEventArgs& e) { fireEvent(EventEditboxFull, e, EventNamespace); }
// clang-format on

}  // namespace GUI
