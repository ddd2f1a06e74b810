#pragma once
// Lines wrap at any character, which suits Chinese. A text in Latin letters must bring its own line
// breaks; these find the ones that do not, and report them as flaws (platform/Flaws.h).
#include "GUI/include/String.h"

namespace GUI {

class Window;

// For a line that was wrapped between these two texts.
void reportBrokenWord(const String& before, const String& behind);

// In the visible rich edit boxes of a tree of windows, but for those that the player writes in.
void reportBrokenWords(const Window& root);

}  // namespace GUI
