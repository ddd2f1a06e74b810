#pragma once
// Finds the texts that do not fit their windows, and reports them as flaws (platform/Flaws.h).
// Lines wrap at any character, which suits Chinese: a text in Latin letters must bring its own
// breaks.
#include "GUI/include/String.h"

namespace GUI {

class FormattedRenderedString;
class Window;
struct Size;

// For a line that was wrapped between these two texts.
void reportBrokenWord(const String& before, const String& behind);

// For lines that are drawn into less room than they take.
void reportCutText(const Window& window, const FormattedRenderedString& lines, const Size& room);

// In the visible rich edit boxes of a tree of windows, but for those that the player writes in.
void reportBrokenWords(const Window& root);

}  // namespace GUI
