/*
 * Holds a text as a flat list of components, with lines that are ranges of it. Each line stores
 * the index of its first component and a count, and the lines cover the list in order without
 * gaps, which split and renumberLines depend on. Appending, clearing and splitting give the text a
 * new revision, so a holder of an older number can tell that the content has changed. Drawing and
 * measuring work on one line at a time.
 */
#include "GUI/include/RenderedString.h"

#include <algorithm>
#include <iterator>

#include "GUI/include/Exceptions.h"
#include "GUI/include/RenderedStringComponents.h"

namespace GUI {

RenderedString::RenderedString() = default;
RenderedString::RenderedString(RenderedString&&) noexcept = default;
RenderedString& RenderedString::operator=(RenderedString&&) noexcept = default;
RenderedString::~RenderedString() = default;

// A copy has the same lines, so it keeps the revision.
RenderedString::RenderedString(const RenderedString& other)
    : d_lines(other.d_lines), d_hasWindows(other.d_hasWindows), d_revision(other.d_revision) {
    // Components are owned by one text each, so they are cloned.
    d_components.reserve(other.d_components.size());
    for (const ComponentPtr& component : other.d_components)
        d_components.push_back(component->clone());
}

RenderedString& RenderedString::operator=(const RenderedString& other) {
    // The copy is complete before anything is replaced, so assigning a text to itself works, and
    // an exception while cloning leaves this text as it was.
    return *this = RenderedString(other);
}

uint64_t RenderedString::nextRevision() {
    // One counter serves all texts, so changing two texts in different ways can't give them equal
    // revisions.
    static uint64_t last = 0;
    return ++last;
}

void RenderedString::appendComponent(const RenderedStringComponent& component) {
    appendComponent(component.clone());
}

void RenderedString::appendComponent(ComponentPtr component) {
    // The count of the last line is raised below, so there must be a line.
    if (d_lines.empty()) appendLineBreak();
    d_hasWindows |= component->isWindow();
    d_components.push_back(std::move(component));
    ++d_lines.back().count;
    d_revision = nextRevision();
}

void RenderedString::appendLineBreak() {
    // The new line is empty and begins behind the last component.
    d_lines.push_back({d_components.size(), 0});
    d_revision = nextRevision();
}

// Taken by value, so a text can be appended to itself.
void RenderedString::appendLines(RenderedString lines) {
    for (const Line& line : lines.d_lines)
        d_lines.push_back({d_components.size() + line.first, line.count});
    std::move(lines.d_components.begin(), lines.d_components.end(),
              std::back_inserter(d_components));
    d_hasWindows |= lines.d_hasWindows;
    d_revision = nextRevision();
}

void RenderedString::clearComponents() {
    d_components.clear();
    d_lines.clear();
    d_hasWindows = false;
    d_revision = nextRevision();
}

const RenderedString::Line& RenderedString::lineAt(size_t line, const char* operation) const {
    if (line < d_lines.size()) return d_lines[line];
    throw InvalidRequestException(String("RenderedString::") + operation +
                                  ": line number specified is invalid.");
}

Size RenderedString::getPixelSize(size_t line) const {
    const Line& range = lineAt(line, "getPixelSize");
    Size size;
    for (size_t i = range.first; i < range.first + range.count; ++i) {
        const Size component = d_components[i]->getPixelSize();
        size.d_width += component.d_width;
        // Components stand side by side, so widths add up and the tallest sets the height.
        size.d_height = std::max(size.d_height, component.d_height);
    }
    return size;
}

size_t RenderedString::getSpaceCount(size_t line) const {
    const Line& range = lineAt(line, "getSpaceCount");
    size_t count = 0;
    for (size_t i = range.first; i < range.first + range.count; ++i)
        count += d_components[i]->getSpaceCount();
    return count;
}

void RenderedString::draw(size_t line, GeometryBuffer& buffer, const Vector2& position,
                          const ColourRect* modColours, const Rect* clip, float spaceExtra) const {
    const Line& range = lineAt(line, "draw");
    // Every component gets the height of the whole line, in which it aligns or stretches itself.
    const float height = getPixelSize(line).d_height;
    Vector2 pen = position;
    for (size_t i = range.first; i < range.first + range.count; ++i) {
        const RenderedStringComponent& component = *d_components[i];
        component.draw(buffer, pen, modColours, clip, height, spaceExtra);
        pen.d_x += component.getPixelSize().d_width;
        // Must match what the component adds while drawing: with an extra of 3, a text with two
        // spaces moves the pen 6 further.
        if (spaceExtra != 0) pen.d_x += spaceExtra * static_cast<float>(component.getSpaceCount());
    }
}

// Leaves the revision unchanged.
void RenderedString::SetBorderInf(bool border, const colour& borderColour) const {
    for (const ComponentPtr& component : d_components)
        component->SetBorderInf(border, borderColour);
}

// Moves this many components from the beginning of this text to the last line of the other text.
void RenderedString::moveFront(size_t components, RenderedString& to) {
    const auto end = d_components.begin() + components;
    // The other text needs at least one line already. The lines of this text are not adjusted; the
    // caller does that.
    std::move(d_components.begin(), end, std::back_inserter(to.d_components));
    d_components.erase(d_components.begin(), end);
    to.d_lines.back().count += components;
}

void RenderedString::renumberLines() {
    size_t first = 0;
    for (Line& line : d_lines) {
        // Derives the starts from the counts alone, so callers only have to keep the counts right.
        line.first = first;
        first += line.count;
    }
    d_revision = nextRevision();
}

// Moves everything before the split point to `left`, and this text keeps the rest. Lines before
// `line` move as a whole.
void RenderedString::split(size_t line, float splitPoint, RenderedString& left) {
    left.clearComponents();
    lineAt(line, "split");
    if (d_components.empty()) return;
    // Taken over for the whole text, so `left` may be marked even if the windows stay here.
    left.d_hasWindows = d_hasWindows;

    // Always takes the first line, as the next one moves up. The starts of the lines are wrong
    // from here until renumberLines.
    for (; line > 0; --line) {
        left.appendLineBreak();
        moveFront(d_lines.front().count, left);
        d_lines.erase(d_lines.begin());
    }

    // Finds the component that reaches the split point. `before` is the width of the components
    // before it.
    Line& range = d_lines.front();
    size_t index = 0;
    float before = 0, width = 0;
    for (; index < range.count; ++index) {
        width = d_components[index]->getPixelSize().d_width;
        // With widths of 30, 50 and 40 and a split point of 100, the third component is found,
        // `before` is 80, and the component is divided at 20.
        if (before + width >= splitPoint) break;
        before += width;
    }
    left.appendLineBreak();
    // The line is narrower than the split point, so nothing has to be divided.
    if (index == range.count) {
        moveFront(range.count, left);
        d_lines.erase(d_lines.begin());
        return renumberLines();
    }

    moveFront(index, left);
    range.count -= index;
    RenderedStringComponent& divided = *d_components.front();
    if (divided.canSplit()) {
        // For the first component of a line, the flag forces at least one character across.
        // Otherwise, a caller that splits repeatedly at a narrow width would make no progress.
        if (ComponentPtr part = divided.split(splitPoint - before, index == 0))
            left.appendComponent(std::move(part));
        // An empty remainder would otherwise begin the next line.
        if (divided.isEmpty()) {
            d_components.erase(d_components.begin());
            --range.count;
        }
    } else if (width >= splitPoint) {
        // The component is as wide as a whole line or wider, so it gets a line of its own.
        left.appendLineBreak();
        // A narrower component that cannot be split is not moved at all and begins the first line
        // that remains here.
        moveFront(1, left);
        --range.count;
    }
    renumberLines();
}

}  // namespace GUI
