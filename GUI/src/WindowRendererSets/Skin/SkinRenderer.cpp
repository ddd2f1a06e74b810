#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/skin/WidgetLookFeel.h"

namespace GUI {

namespace {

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
    if (!horizontal && !vertical) return {};
    return String(horizontal ? "H" : "") + (vertical ? "V" : "") + "Scroll";
}

void drawBar(Window& window, const BarImages& names, const Rect& place, const Rect& clip,
             const ColourRect& colours) {
    const Imageset* const images = ImagesetManager::getSingleton().find(names.imageset);
    if (!images) return;
    const Image *const left = images->findImage(names.left),
                       *const middle = images->findImage(names.middle),
                       *const right = images->findImage(names.right);
    if (!left || !middle || !right) return;

    const float start = place.d_left + left->getWidth(), end = place.d_right - right->getWidth();
    const auto draw = [&](const Image& image, float from, float to) {
        image.draw(window.getGeometryBuffer(), Rect(from, place.d_top, to, place.d_bottom), &clip,
                   colours);
    };
    draw(*left, place.d_left, start);
    draw(*middle, start, end);
    draw(*right, end, place.d_right);
}

}  // namespace GUI
