#pragma once
// What windows ask of their widget look.
#include <optional>

#include "GUI/include/Rect.h"
#include "GUI/include/String.h"

namespace GUI {

class Window;

void initialiseLook(const String& look, Window& window);  // throws when there is none
void cleanUpLook(const String& look, Window& window);
bool layoutLookChildren(const String& look, const Window& window);  // false when there is none
void renameLookChildren(const String& look, const Window& window, const String& newName);
std::optional<Rect> getLookInnerRect(const String& look, const Window& window);

// The value that a look gives to a property, of the window itself or of one of its children.
const String* findInitialiser(const String& look, const String& property);
const String* findChildInitialiser(const String& look, const String& childSuffix,
                                   const String& property);

}  // namespace GUI
