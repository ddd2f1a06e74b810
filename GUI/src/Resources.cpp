// There are no fonts and looks yet: those answer as when none is loaded.
#include "GUI/src/Resources.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/RenderedString.h"
#include "GUI/include/RenderedStringParser.h"

namespace GUI {

namespace {

// Gives an empty result for any text. It holds no state, so one instance can serve all callers.
class NothingParser : public RenderedStringParser {
public:
    RenderedString parse(const String&, Font*, const ColourRect*) override { return {}; }
};

}  // namespace

Font& getFontNamed(const String& name) {
    throw UnknownObjectException("There is no font named '" + name + "'.");
}
bool isFontDefined(const String&) {
    return false;
}
// Returns a reference, so the empty string is static and outlives the call.
const String& getFontName(const Font&) {
    static const String none;
    return none;
}

// An unknown imageset gives null instead of an exception, so callers have to check the result.
const Image* findImage(const String& imageset, const String& image) {
    const Imageset* const found = ImagesetManager::getSingleton().find(imageset);
    return found ? found->findImage(image) : nullptr;
}

RenderedStringParser& markupParser() {
    static NothingParser parser;
    return parser;
}
RenderedStringParser& plainTextParser() {
    return markupParser();
}

// Giving a window a look fails loudly, while cleanUpLook() quietly does nothing, so a window
// without a look can still be cleaned up.
void initialiseLook(const String& look, Window&) {
    throw UnknownObjectException("There is no widget look named '" + look + "'.");
}
void cleanUpLook(const String&, Window&) {}
bool layoutLookChildren(const String&, const Window&) {
    return false;
}
void renameLookChildren(const String&, const Window&, const String&) {}
std::optional<Rect> getLookInnerRect(const String&, const Window&) {
    return {};
}
// Null means that the look sets no value, which is different from an empty value.
const String* findInitialiser(const String&, const String&) {
    return nullptr;
}
const String* findChildInitialiser(const String&, const String&, const String&) {
    return nullptr;
}

}  // namespace GUI
