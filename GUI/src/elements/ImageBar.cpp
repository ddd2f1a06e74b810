#include "GUI/src/elements/ImageBar.h"

#include "GUI/include/ImagesetManager.h"

namespace GUI {

void requireBar(const BarImages& names) {
    const Imageset& images = ImagesetManager::getSingleton().get(names.imageset);
    for (const char* name : {names.left, names.middle, names.right}) images.getImage(name);
}

void drawBar(GeometryBuffer& buffer, const BarImages& names, const Rect& place, const Rect* clip,
             const ColourRect& colours) {
    const Imageset* const images = ImagesetManager::getSingleton().find(names.imageset);
    if (!images) return;
    const Image *const left = images->findImage(names.left),
                       *const middle = images->findImage(names.middle),
                       *const right = images->findImage(names.right);
    if (!left || !middle || !right) return;

    const float start = place.d_left + left->getWidth(), end = place.d_right - right->getWidth();
    const auto draw = [&](const Image& image, float from, float to) {
        image.draw(buffer, Rect(from, place.d_top, to, place.d_bottom), clip, colours);
    };
    draw(*left, place.d_left, start);
    draw(*middle, start, end);
    draw(*right, end, place.d_right);
}

}  // namespace GUI
