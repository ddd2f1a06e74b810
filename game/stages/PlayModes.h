// What the screens of the play modes do alike.
#pragma once

#include <string>

namespace GUI {
class Window;
}

// For a mode that is no page of the bottom bar. With no button selected, each one leads away.
void ShowBarsOfMode(bool withStatusBar = true);

// For a button that turns the page: the page's name stands below the button's picture.
std::wstring PageButtonText(int nameMessage);

// For a mode that costs vigour. Null for a layout that does not tell how much there is.
void ShowVigour(GUI::Window* window);
