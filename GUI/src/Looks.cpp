// There are no looks yet: each of these answers as when none is loaded.
#include "GUI/src/Looks.h"

#include "GUI/include/Exceptions.h"

namespace GUI {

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
const String* findInitialiser(const String&, const String&) {
    return nullptr;
}
const String* findChildInitialiser(const String&, const String&, const String&) {
    return nullptr;
}

}  // namespace GUI
