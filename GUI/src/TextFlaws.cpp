/*
 * Looks for flaws in the texts of the windows and reports them to the platform layer: placeholders
 * left unfilled, words broken by a line wrap, and texts larger than their room.
 * reportFlawsOfTexts() walks down a tree of windows for the first two, while reportCutText()
 * judges a single text that has already been formatted. Nothing here changes a window.
 */
#include "GUI/include/TextFlaws.h"

#include <algorithm>

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/FormattedRenderedString.h"
#include "platform/Flaws.h"

namespace GUI {
namespace {

// Only ASCII letters and digits count, so a break between, say, two Chinese characters is not
// reported. The apostrophe counts because it occurs inside words such as "don't".
bool isOfWord(utf32 unit) {
    return (unit >= 'a' && unit <= 'z') || (unit >= 'A' && unit <= 'Z') ||
           (unit >= '0' && unit <= '9') || unit == '\'';
}

String textOf(const RichEditboxComponent& component) {
    return component.GeneratePureText(0, component.GetMaxIndex());
}

void reportIfUnfilled(const String& text) {
    if (text.find("$parameter") != String::npos)
        platform::reportFlaw(std::string("nobody has filled in \"") + text.c_str() + '"');
}

void reportIn(const RichEditbox& box) {
    const auto& components = box.GetComponents();
    for (const auto& component : components) reportIfUnfilled(textOf(*component));
    // A line starting with component 3 is compared with component 2, the last one before the
    // break. Component 0 has nothing before it, and the upper bound keeps the index valid.
    for (const RichEditbox::LineInfo& line : box.GetLines())
        if (line.first > 0 && line.first < components.size())
            reportBrokenWord(textOf(*components[line.first - 1]), textOf(*components[line.first]));
}

}  // namespace

void reportBrokenWord(const String& before, const String& behind) {
    // Without this check, size() - 1 would wrap around for an empty text.
    if (before.empty() || behind.empty()) return;
    if (!isOfWord(before[before.size() - 1]) || !isOfWord(behind[0])) return;
    constexpr String::size_type QuotedLetters = 20;  // on either side of the break
    // The minimum keeps the subtraction from going below zero: 50 letters are quoted from index
    // 30, 5 letters from index 0.
    const String end = before.substr(before.size() - std::min(before.size(), QuotedLetters));
    const String beginning = behind.substr(0, QuotedLetters);
    platform::reportFlaw(std::string("a text wraps inside a word: \"") + end.c_str() + " / " +
                         beginning.c_str() + '"');
}

void reportCutText(const Window& window, const FormattedRenderedString& lines, const Size& room) {
    // Blank pixels around the letters of a line, which count as part of its size.
    constexpr float BlankBeside = 1, BlankAboveAndBelow = 6;
    if (!platform::flawsAreWatched() || lines.getHorizontalExtent() == 0) return;
    // In a room 100 wide, an extent of 101 still passes and 101.5 is reported.
    if (lines.getHorizontalExtent() > room.d_width + BlankBeside ||
        lines.getVerticalExtent() > room.d_height + BlankAboveAndBelow)
        platform::reportFlaw(std::string("a text is cut off in ") + window.getName().c_str() +
                                 ": \"" + window.getText().c_str() + '"',
                             platform::Flaw::CutText);
}

void reportFlawsOfTexts(const Window& root) {
    // An invisible window ends the descent, so its children are not examined either.
    if (!root.isVisible(true)) return;
    reportIfUnfilled(root.getText());
    const auto* box = dynamic_cast<const RichEditbox*>(&root);
    // Text in an editable box may be typed by the user, so only read-only boxes are examined for
    // it.
    if (box && box->isReadOnly()) reportIn(*box);
    for (const Window* child : root.getChildren()) reportFlawsOfTexts(*child);
}

}  // namespace GUI
