/*
 * Lays out a rendered string in lines for a given width and draws them aligned, with or without
 * wrapping. Lines are computed when they are first asked for and kept until the text, the fonts,
 * the width or the display changes. Wrapping produces a second string with shorter lines, and the
 * same alignment classes serve both kinds.
 */
#include "GUI/include/FormattedRenderedString.h"

#include <algorithm>

#include "GUI/include/Font.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/System.h"

namespace GUI {

bool FormattedRenderedString::State::operator==(const State& other) const {
    return text == other.text && fonts == other.fonts && width == other.width &&
           defaultFont == other.defaultFont && display == other.display;
}

bool FormattedRenderedString::isOutdated() const {
    const System& system = System::getSingleton();
    // The default font and the display size are part of the state because they can change without
    // a new revision of the text.
    const State now{d_renderedString->getRevision(), Font::getRevision(), d_width,
                    system.getDefaultFont(), system.getRenderer().getDisplaySize()};
    if (now == d_formatted) return false;
    // Asking also records the new state, so a change is reported only once. The caller has to
    // recompute its lines right after a true result.
    d_formatted = now;
    return true;
}

// --- Lines that are not wrapped

const std::vector<AlignedRenderedString::Line>& AlignedRenderedString::lines() const {
    if (!isOutdated()) return d_lines;
    d_lines.clear();
    for (size_t i = 0; i < d_renderedString->getLineCount(); ++i) {
        Line line;
        line.size = d_renderedString->getPixelSize(i);
        // The room is negative if the line is wider than the width. A line of 220 in a width of
        // 300 leaves 80.
        place(line, d_width - line.size.d_width, i);
        d_lines.push_back(line);
    }
    return d_lines;
}

void AlignedRenderedString::draw(GeometryBuffer& buffer, const Vector2& position,
                                 const ColourRect* modColours, const Rect* clip) const {
    Vector2 pen = position;
    // This refers to d_lines itself, so after a recomputation in the middle of the loop, size()
    // and all[i] give the new lines.
    const std::vector<Line>& all = lines();
    for (size_t i = 0; i < all.size(); ++i) {
        // A copy, because drawing moves the windows in the text, and a handler of such a move may
        // cause the lines to be computed anew.
        const Line line = all[i];
        d_renderedString->draw(i, buffer, pen + Vector2(line.x, 0), modColours, clip,
                               line.spaceExtra);
        pen.d_y += line.size.d_height;
    }
}

float AlignedRenderedString::getHorizontalExtent() const {
    float widest = 0;
    // A justified line counts with its stretch: 220 + 80 = 300.
    for (const Line& line : lines()) widest = std::max(widest, line.size.d_width + line.stretch);
    return widest;
}

float AlignedRenderedString::getVerticalExtent() const {
    float height = 0;
    for (const Line& line : lines()) height += line.size.d_height;
    return height;
}

void JustifiedRenderedString::place(Line& line, float room, size_t number) const {
    const size_t spaces = d_renderedString->getSpaceCount(number);
    // Lines from d_firstKept on keep their natural spacing, as the end of a paragraph should. The
    // test for zero spaces also prevents a division by zero below.
    if (room <= 0 || spaces == 0 || number >= d_firstKept) return;
    line.stretch = room;
    // A room of 80 and 4 spaces give each space 20 more.
    line.spaceExtra = room / static_cast<float>(spaces);
}

// --- Lines that are wrapped at the width

size_t FormattedRenderedString::wrap(RenderedString& wrapped) const {
    wrapped.clearComponents();
    // Works on a copy, because split takes lines away and the original is needed for the next
    // width.
    RenderedString rest = *d_renderedString, front;
    // While a window is being laid out, it may have no width yet. Then its text is not wrapped.
    for (size_t line = 0; d_width > 0 && line < rest.getLineCount();) {
        if (rest.getPixelSize(line).d_width <= d_width) {
            ++line;
            continue;
        }
        rest.split(line, d_width, front);
        wrapped.appendLines(std::move(front));
        // What is left of the split line now comes first in the rest, so counting starts again.
        // The loop ends only if each split takes something away, even when a single word is wider
        // than the width.
        line = 0;
    }
    const size_t firstOfRest = wrapped.getLineCount();
    wrapped.appendLines(std::move(rest));
    // The number of the first line behind the last split. Nothing was broken off after it.
    return firstOfRest;
}

// --- Creation by the kind of formatting

namespace {

template <class T>
std::unique_ptr<FormattedRenderedString> make(const RenderedString& string, bool wrapped) {
    if (wrapped) return std::make_unique<RenderedStringWordWrapper<T>>(string);
    return std::make_unique<T>(string);
}

}  // namespace

std::unique_ptr<FormattedRenderedString> makeFormattedString(HorizontalTextFormatting formatting,
                                                             const RenderedString& string) {
    // Relies on the order of the enum: the wrapped kinds have to follow all the plain ones.
    const bool wrapped = formatting >= HorizontalTextFormatting::WordWrapLeftAligned;
    switch (formatting) {
        case HorizontalTextFormatting::RightAligned:
        case HorizontalTextFormatting::WordWrapRightAligned:
            return make<RightAlignedRenderedString>(string, wrapped);
        case HorizontalTextFormatting::CentreAligned:
        case HorizontalTextFormatting::WordWrapCentreAligned:
            return make<CentredRenderedString>(string, wrapped);
        case HorizontalTextFormatting::Justified:
        case HorizontalTextFormatting::WordWrapJustified:
            return make<JustifiedRenderedString>(string, wrapped);
        // Both left-aligned kinds end here, and `wrapped` still tells them apart.
        default:
            return make<LeftAlignedRenderedString>(string, wrapped);
    }
}

}  // namespace GUI
