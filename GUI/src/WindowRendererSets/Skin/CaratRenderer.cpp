#include "GUI/src/WindowRendererSets/Skin/CaratRenderer.h"

#include "GUI/include/skin/ImagerySection.h"

namespace GUI {

float getCaratWidth(const Window& box, const Rect& area) {
    const ImagerySection* const carat = findLookSection(box, "Carat");
    return carat ? carat->getBoundingRect(box, Rect({}, area.getSize())).getWidth() : 0;
}

void drawCarat(Window& box, const Rect& place, const Rect& clip, const ColourRect* colours) {
    if (const ImagerySection* const carat = findLookSection(box, "Carat"))
        carat->render(box, place, colours, &clip);
}

}  // namespace GUI
