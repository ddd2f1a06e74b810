#pragma once
// Finds texts that are cut off, break inside a word or lack a value, and reports them as flaws
// (platform/Flaws.h). Labels and rich texts wrap between any two characters, which suits Chinese,
// but can divide an English word.
#include "GUI/include/String.h"

namespace GUI {

class FormattedRenderedString;
class Window;
struct Size;

// Reports a flaw if a line break between these two texts divides a word.
void reportBrokenWord(const String& before, const String& behind);

// Reports lines that are larger than the room in which they are drawn.
void reportCutText(const Window& window, const FormattedRenderedString& lines, const Size& room);

// Reports texts in the visible windows of a tree that still show a placeholder such as
// "$parameter1$", and words that a line break divides in a read-only rich edit box.
void reportFlawsOfTexts(const Window& root);

}  // namespace GUI
