/*
 * Walks a window tree and reports texts of read-only rich edit boxes that wrap in the middle of a
 * word. Hidden windows are skipped with all their children.
 */
#include "GUI/include/BrokenWords.h"

#include "GUI/include/elements/RichEditbox.h"
#include "platform/Flaws.h"

namespace GUI {
namespace {

// Only ASCII letters, digits and the apostrophe count, so a break beside a hyphen is not reported.
bool isOfWord(utf32 unit) {
    return (unit >= 'a' && unit <= 'z') || (unit >= 'A' && unit <= 'Z') ||
           (unit >= '0' && unit <= '9') || unit == '\'';
}

String textOf(const RichEditboxComponent& component) {
    return component.GeneratePureText(0, component.GetMaxIndex());
}

void reportIn(const RichEditbox& box) {
    const auto& components = box.GetComponents();
    // line.first indexes the line's first component, so the one before it ends the previous line.
    // Index 0 has no predecessor.
    for (const RichEditbox::LineInfo& line : box.GetLines())
        if (line.first > 0 && line.first < components.size())
            reportBrokenWord(textOf(*components[line.first - 1]), textOf(*components[line.first]));
}

}  // namespace

void reportBrokenWord(const String& before, const String& behind) {
    if (before.empty() || behind.empty()) return;
    if (!isOfWord(before[before.size() - 1]) || !isOfWord(behind[0])) return;
    platform::reportFlaw(std::string("a text wraps inside a word: \"") + before.c_str() + " / " +
                         behind.c_str() + '"');
}

void reportBrokenWords(const Window& root) {
    if (!root.isVisible(true)) return;
    const auto* box = dynamic_cast<const RichEditbox*>(&root);
    if (box && box->isReadOnly()) reportIn(*box);
    for (const Window* child : root.getChildren()) reportBrokenWords(*child);
}

}  // namespace GUI
