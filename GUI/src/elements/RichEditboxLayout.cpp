// The layout of a rich edit box: the lines in which its components are arranged, and the component
// at a point.
#include <algorithm>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

constexpr float NoLimit = 1e28f;

RichEditboxWindowRenderer& needRenderer(const RichEditbox& box) {
    return getRenderer<RichEditboxWindowRenderer>(box, "MultiLineEditbox::getTextRenderArea - ");
}

}  // namespace

// Arranges components in lines, one after the other. A component that does not fit is split if that
// is possible.
class RichEditbox::Flow {
public:
    Flow(RichEditbox& box, float width, RichEditboxComponent* carat)
        : d_box(box),
          d_width(width),
          d_room(width),
          d_lineStart(box.d_content.size()),
          d_caratComponent(carat) {}

    void add(ComponentPtr component) {
        if (component->GetType() == RichEditboxComponent::BreakLine) return breakLine(component);
        while (component) {
            const float width = component->getPixelSize().d_width;
            if (width <= d_room) return place(component, width);
            if (component->canSplit()) {
                component = placeFront(component);
            } else {
                if (width > d_width) return;  // left out, as it fits into no line
                closeLine(d_box.d_content.size());
            }
        }
    }
    void end() {
        if (d_lineStart < d_box.d_content.size()) closeLine(d_box.d_content.size());
    }

private:
    void place(const ComponentPtr& component, float width) {
        if (component.get() == d_caratComponent) d_box.d_carat.component = d_box.d_content.size();
        d_box.d_content.push_back(component);
        d_room -= width;
    }

    // Places the part of the component that fits into the current line, and returns the rest for
    // the next line. An empty line takes at least one character.
    ComponentPtr placeFront(const ComponentPtr& component) {
        const bool lineEmpty = d_lineStart == d_box.d_content.size();
        const float room =
            lineEmpty ? std::max(d_room, component->GetOffsetOfIndex(1).d_width) : d_room;
        size_t& carat = d_box.d_carat.index;
        const bool caratMoves =
            component.get() == d_caratComponent && component->GetNewCaratPos(room, carat, carat);
        ComponentPtr rest = component->split(room);
        if (caratMoves) d_caratComponent = rest.get();
        if (component->GetMaxIndex() > 0) place(component, d_room);
        if (rest->GetMaxIndex() == 0) return nullptr;
        closeLine(d_box.d_content.size());
        return rest;
    }

    // In an editable box, a line that has other components does not include its line break, so that
    // a touch does not put the carat on the break.
    void breakLine(const ComponentPtr& component) {
        const bool alone = d_lineStart == d_box.d_content.size();
        place(component, 0);
        const size_t end = d_box.d_content.size();
        closeLine(d_box.d_readOnly || alone ? end : end - 1);
        d_lineStart = end;
    }

    void closeLine(size_t end) {
        LineInfo line{d_lineStart, end - d_lineStart, {}, 0, 0};
        for (size_t i = d_lineStart; i < end; ++i) {
            const Size size = d_box.d_content[i]->getPixelSize();
            line.size.d_width += size.d_width;
            line.size.d_height = std::max(line.size.d_height, size.d_height);
        }
        d_box.d_lines.push_back(line);
        d_box.stackLines(d_box.d_lines.size() - 1);
        d_lineStart = end;
        d_room = d_width;
    }

    RichEditbox& d_box;
    float d_width;
    float d_room;  // the free width of the current line
    size_t d_lineStart;
    RichEditboxComponent* d_caratComponent;
};

void RichEditbox::format() {
    if (d_locked) return;
    if (d_autoEmotionScale) changeEmotionScale({1, 1});
    layOut(d_readOnly && !d_autoEmotionScale ? WhatIsNew : Everything);
    if (d_autoEmotionScale) {
        const Vector2 scale = GetEmotionScaleByLineNum(GetEmotionLineNum(), d_lines.size());
        if (scale != d_emotionScale) {
            changeEmotionScale(scale);
            layOut(Everything);
        }
    }
    configureScrollbars();
}

void RichEditbox::changeEmotionScale(const Vector2& scale) {
    d_emotionScale = scale;
    SetAllEmotionScale(scale);
}

// WhatIsNew lays out only the new content and the last line, which may have room for some of it. So
// the older lines of a long chat are not laid out again.
void RichEditbox::layOut(Extent extent) {
    if (getLookNFeel().empty()) return;
    const Rect area = getTextRenderArea();
    const float width = d_wordWrap ? area.getWidth() : NoLimit;
    if (area.getHeight() < 0 || width <= 0) return;  // there is no room for text

    if (extent == Everything) {
        convertEmotionCodes(d_readOnly);
        d_lines.clear();
    }
    const size_t first = d_lines.empty() ? 0 : d_lines.back().first;
    if (!d_lines.empty()) d_lines.pop_back();

    const auto begin = d_content.begin() + first;
    std::vector<ComponentPtr> work(std::make_move_iterator(begin),
                                   std::make_move_iterator(d_content.end()));
    d_content.erase(begin, d_content.end());
    const bool followsCarat = !d_readOnly && !isCaratOnAllTop();
    Flow flow(*this, width, followsCarat ? work[d_carat.component].get() : nullptr);
    for (ComponentPtr& component : work) flow.add(std::move(component));
    flow.end();

    CheckLineCount();
    d_carat = nearestValid(d_carat);
    clearSelection();  // the selected components may have been split
    if (!d_readOnly) {
        d_charCount = 0;
        for (const ComponentPtr& component : d_content) d_charCount += component->GetCharCount();
        updateEmotionsIn(0, d_content.size());
    }
    forgetStartLine();
    invalidate();
}

// Computes `offset` and `widest` of the lines from the index `from` on.
void RichEditbox::stackLines(size_t from) {
    for (size_t i = from; i < d_lines.size(); ++i) {
        LineInfo& line = d_lines[i];
        const LineInfo above = i > 0 ? d_lines[i - 1] : LineInfo();
        line.offset = above.offset + above.size.d_height;
        line.widest = std::max(above.widest, line.size.d_width);
    }
}

// Removes the oldest lines if there are more than d_maxLines.
void RichEditbox::CheckLineCount() {
    const size_t kept = std::max<size_t>(d_maxLines, 1);
    if (d_lines.size() <= kept) return;
    const auto firstLine = d_lines.end() - kept;
    const size_t removed = firstLine->first;
    d_lines.erase(d_lines.begin(), firstLine);
    d_content.erase(d_content.begin(), d_content.begin() + removed);
    for (LineInfo& line : d_lines) line.first -= removed;
    stackLines(0);
}

void RichEditbox::onSized(WindowEventArgs& e) {
    if (!getLookNFeel().empty()) {
        layOut(Everything);
        configureScrollbars();
        HandleEnd();
    }
    Window::onSized(e);
    ++e.handled;
}

// --- Lines

Rect RichEditbox::getTextRenderArea() const {
    return needRenderer(*this).getTextRenderArea();
}

Size RichEditbox::GetExtendSize() const {
    if (d_lines.empty()) return {};
    const LineInfo& last = d_lines.back();
    return {last.widest, last.offset + last.size.d_height};
}

Size RichEditbox::GetLineSize(size_t line) const {
    return line < d_lines.size() ? d_lines[line].size : Size();
}

float RichEditbox::GetLineVertOffset(size_t line) const {
    return line < d_lines.size() ? d_lines[line].offset : 0;
}

int RichEditbox::GetLineIndexByComponent(size_t component) const {
    const auto behind =
        std::upper_bound(d_lines.begin(), d_lines.end(), component,
                         [](size_t index, const LineInfo& line) { return index < line.first; });
    if (behind == d_lines.begin()) return -1;
    const auto line = behind - 1;
    return component < line->first + line->count ? static_cast<int>(line - d_lines.begin()) : -1;
}

Vector2 RichEditbox::GetLineScreenPos(size_t line) const {
    if (line >= d_lines.size()) return {};
    return GetScreenPos() + Vector2(0, d_lines[line].offset) - getScrollOffset();
}

size_t RichEditbox::GetCpnLineIndex(const RichEditboxComponent* component) const {
    return std::max(GetLineIndexByComponent(indexOf(component)), 0);
}

Vector2 RichEditbox::GetCpnScreenPos(const RichEditboxComponent* component) const {
    const size_t line = GetCpnLineIndex(component);
    return GetLineScreenPos(line) + Vector2(getWidthBefore(indexOf(component)), 0);
}

size_t RichEditbox::indexOf(const RichEditboxComponent* component) const {
    const auto found =
        std::find_if(d_content.begin(), d_content.end(),
                     [&](const ComponentPtr& other) { return other.get() == component; });
    return found - d_content.begin();
}

// The width of the components that stand before this one in its line.
float RichEditbox::getWidthBefore(size_t component) const {
    const int line = GetLineIndexByComponent(component);
    float width = 0;
    if (line >= 0)
        for (size_t i = d_lines[line].first; i < component; ++i)
            width += d_content[i]->getPixelSize().d_width;
    return width;
}

RichEditboxComponent* RichEditbox::GetFirstLinkTextCpn() const {
    const auto found =
        std::find_if(d_content.begin(), d_content.end(), [](const ComponentPtr& component) {
            return component->GetType() == RichEditboxComponent::LinkText ||
                   component->GetType() == RichEditboxComponent::GoTo;
        });
    return found == d_content.end() ? nullptr : found->get();
}

template <class Test>
RichEditbox::ComponentPtr RichEditbox::findInLine(size_t line, Test test) const {
    if (line >= d_lines.size()) return nullptr;
    const auto begin = d_content.begin() + d_lines[line].first;
    const auto end = begin + d_lines[line].count;
    const auto found = std::find_if(begin, end, test);
    return found == end ? nullptr : *found;
}

bool RichEditbox::isPushedLine(size_t line) const {
    const auto isPushed = [](const ComponentPtr& component) { return component->isPushed(); };
    return findInLine(line, isPushed) != nullptr;
}

// --- The content at a point

Vector2 RichEditbox::getScrollOffset() const {
    return {getHorzScrollbar()->getScrollPosition(), getVertScrollbar()->getScrollPosition()};
}

// A text that is wider or higher than its area is not centred in that direction, because its
// beginning would lie outside the area.
Vector2 RichEditbox::GetTextOrigin() const {
    const RichEditboxWindowRenderer& drawer = needRenderer(*this);
    const Rect area = drawer.getTextRenderArea();
    const Size text = GetExtendSize();
    Vector2 origin =
        area.getPosition() - getScrollOffset() + Vector2(drawer.GetLastTestOffest(), 0);
    if (d_centreHorizontally) origin.d_x += std::max(0.f, (area.getWidth() - text.d_width) / 2);
    if (d_centreVertically) origin.d_y += std::max(0.f, (area.getHeight() - text.d_height) / 2);
    return origin;
}

Vector2 RichEditbox::toTextSpace(const Vector2& screenPoint) const {
    return CoordConverter::screenToWindow(*this, screenPoint) - GetTextOrigin();
}

// In an editable box without word wrap, a single line takes the whole height of the box.
bool RichEditbox::GetLineByPos(size_t& line, const Vector2& textPoint) const {
    if (d_lines.size() == 1 && !d_readOnly && !d_wordWrap) {
        line = 0;
        return true;
    }
    const auto found = std::lower_bound(
        d_lines.begin(), d_lines.end(), textPoint.d_y,
        [](const LineInfo& info, float y) { return info.offset + info.size.d_height < y; });
    if (found == d_lines.end()) return false;
    line = found - d_lines.begin();
    return true;
}

RichEditbox::ComponentPtr RichEditbox::GetComponentByPos(const Vector2& screenPoint) const {
    const Vector2 point = toTextSpace(screenPoint);
    size_t line = 0;
    if (point.d_x < 0 || point.d_y < 0 || !GetLineByPos(line, point)) return nullptr;
    float right = 0;
    return findInLine(line, [&](const ComponentPtr& component) {
        right += component->getPixelSize().d_width;
        return right >= point.d_x;
    });
}

RichEditbox::ComponentPtr RichEditbox::GetLinkTextOnPos(const Vector2& screenPoint) const {
    size_t line = 0;
    if (!GetLineByPos(line, toTextSpace(screenPoint))) return nullptr;
    return findInLine(line, [](const ComponentPtr& component) {
        return component->GetType() == RichEditboxComponent::LinkText;
    });
}

// For a point behind the end of a line, this returns the end of that line. For a point below all
// lines, it returns the end of the last line.
RichEditbox::CaratPos RichEditbox::getComponentInfFromPosition(const Vector2& screenPoint) const {
    if (d_lines.empty()) return {};
    const Vector2 point = toTextSpace(screenPoint);
    size_t line = d_lines.size() - 1;
    const bool onLine = GetLineByPos(line, point);
    const size_t end = d_lines[line].first + d_lines[line].count;
    float left = 0;
    for (size_t i = d_lines[line].first; onLine && i < end; ++i) {
        const float width = d_content[i]->getPixelSize().d_width;
        if (point.d_x < left + width) return {i, d_content[i]->GetIndexByWidth(point.d_x - left)};
        left += width;
    }
    return endOf(end - 1);
}

}  // namespace GUI
