// Functions that the screens of several play modes use.
#pragma once

#include <string>

namespace GUI {
class Window;
}

// Shows or hides the status bar, for a mode that is no page of the bottom bar. Deselects all
// buttons of the bottom bar, because a tap on a selected one would do nothing.
void ShowBarsOfMode(bool withStatusBar = true);

// The text of a button that leads to another page: the page's name, moved down below the button's
// picture.
std::wstring PageButtonText(int nameMessage);

// Shows how much vigour the role has. Null is ignored, for layouts that lack the window.
void ShowVigour(GUI::Window* window);
