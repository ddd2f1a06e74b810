#pragma once
// What windows and the System ask of fonts, images, texts and looks.
#include <optional>

#include "GUI/include/Rect.h"
#include "GUI/include/String.h"

namespace GUI {

class Font;
class Image;
class RenderedStringParser;
class Window;

Font& getFontNamed(const String& name);  // throws when there is none
bool isFontDefined(const String& name);
const String& getFontName(const Font& font);

const Image* findImage(const String& imageset, const String& image);

RenderedStringParser& markupParser();
RenderedStringParser& plainTextParser();

// The look of that name on a window.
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
