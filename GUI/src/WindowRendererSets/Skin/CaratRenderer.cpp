/*
 * Measures, places and draws the carat of edit boxes from the look's imagery; without that section
 * the width is 0 and nothing is drawn.
 */
#include "GUI/src/WindowRendererSets/Skin/CaratRenderer.h"

#include <algorithm>

#include "GUI/include/skin/ImagerySection.h"

namespace GUI {

float getCaratWidth(const Window& box, const Rect& area) {
    const ImagerySection* const carat = findLookSection(box, "Carat");
    return carat ? carat->getBoundingRect(box, Rect({}, area.getSize())).getWidth() : 0;
}

void drawCarat(Window& box, Rect place, const Rect& clip, const ColourRect* colours) {
    if (place.d_left <= clip.d_right)
        place.offset({std::min(clip.d_right - place.d_right, 0.f), 0});
    if (const ImagerySection* const carat = findLookSection(box, "Carat"))
        carat->render(box, place, colours, &clip);
}

float keepInSight(float carat, float width, float room, float formerStart) {
    // With carat 120, width 150 and room 100, a former start of 0 gives first = -50 and the result
    // -20, which puts the carat at 100.
    const float first = std::max(-carat, std::min(room - width, 0.f));
    return std::min(std::max(formerStart, first), std::max(room, 0.f) - carat);
}

}  // namespace GUI
