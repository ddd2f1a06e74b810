#pragma once
// Finds texts that do not fit into their windows or lack a value, and reports them as flaws
// (platform/Flaws.h). Lines wrap between any two characters, which suits Chinese. A text in Latin
// letters needs line breaks of its own.
#include "GUI/include/String.h"

namespace GUI {

class FormattedRenderedString;
class Window;
struct Size;

// To be called when a line was wrapped between these two texts. Reports a break inside a word.
void reportBrokenWord(const String& before, const String& behind);

// Reports lines that are larger than the room in which they are drawn.
void reportCutText(const Window& window, const FormattedRenderedString& lines, const Size& room);

// Searches the visible windows of a tree for texts that still show "$parameter1$", and for words
// that are broken in read-only rich edit boxes.
void reportFlawsOfTexts(const Window& root);

}  // namespace GUI
