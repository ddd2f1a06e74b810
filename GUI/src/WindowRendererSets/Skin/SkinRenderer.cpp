/*
 * Looks up named parts of a window's look in order to draw or measure them. The functions for
 * states, areas and sections share findPart(), which tries the names in order and logs a failure.
 * Only drawOptionalState() does its own lookup, because there a missing state is no error.
 */
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

#include "GUI/include/Logger.h"
#include "GUI/include/skin/WidgetLookFeel.h"

namespace GUI {

namespace {

// `find` is the lookup method for one kind of part, so a single loop serves all kinds. A window
// without a look fails like a look without the part. `names` must not be empty, since the message
// reads its last entry.
template <class Part> const Part* findPart(const Window& window, LookNames names,
                                           const Part* (WidgetLookFeel::*find)(const String&)
                                               const) {
    if (const WidgetLookFeel* const look = window.findLook())
        for (const String& name : names)
            if (const Part* const part = (look->*find)(name)) return part;
    logOnce(Errors, "The look '", window.getLookNFeel(), "' has no '", *(names.end() - 1),
            "' for its renderer.");
    return nullptr;
}

}  // namespace

void drawState(Window& window, LookNames names) {
    if (const auto* state = findPart(window, names, &WidgetLookFeel::findStateImagery))
        state->render(window);
}

void drawState(Window& window, LookNames names, const Rect& area, const Rect* clip) {
    if (const auto* state = findPart(window, names, &WidgetLookFeel::findStateImagery))
        state->render(window, area, nullptr, clip);
}

Rect getLookArea(const Window& window, LookNames names) {
    const auto* const area = findPart(window, names, &WidgetLookFeel::findNamedArea);
    return area ? area->getArea().getPixelRect(window) : Rect();
}

const ImagerySection* findLookSection(const Window& window, const String& name) {
    return findPart(window, {name}, &WidgetLookFeel::findImagerySection);
}

void drawOptionalState(Window& window, const String& name) {
    const WidgetLookFeel* const look = window.findLook();
    if (const StateImagery* const state = look ? look->findStateImagery(name) : nullptr)
        state->render(window);
}

String getScrollSuffix(bool horizontal, bool vertical) {
    // Without this early return, a widget that shows no scroll bars would get the suffix "Scroll".
    if (!horizontal && !vertical) return {};
    return String(horizontal ? "H" : "") + (vertical ? "V" : "") + "Scroll";
}

}  // namespace GUI
