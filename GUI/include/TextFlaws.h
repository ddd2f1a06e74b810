#pragma once
// Finds the texts that do not fit their windows or lack a value, and reports them as flaws
// (platform/Flaws.h). Lines wrap at any character, which suits Chinese: a text in Latin letters
// must bring its own breaks.
#include "GUI/include/String.h"

namespace GUI {

class FormattedRenderedString;
class Window;
struct Size;

// For a line that was wrapped between these two texts.
void reportBrokenWord(const String& before, const String& behind);

// For lines that are drawn into less room than they take.
void reportCutText(const Window& window, const FormattedRenderedString& lines, const Size& room);

// In a tree of windows: texts that show "$parameter1$", and words that are broken in rich edit
// boxes, but for those that the player writes in.
void reportFlawsOfTexts(const Window& root);

}  // namespace GUI
