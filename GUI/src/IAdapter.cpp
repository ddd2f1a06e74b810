/*
 * Maps a rectangle from logical to display coordinates, using the ratio of the heights for both
 * axes so that shapes keep their proportions.
 */
#include "GUI/include/IAdapter.h"

#include <cmath>

namespace GUI {

Rect IAdapter::LogicToScreen(const Rect& area) {
    const float logicHeight = static_cast<float>(GetLogicHeight());
    const float factor = logicHeight > 0 ? static_cast<float>(GetDisplayHeight()) / logicHeight : 1;
    const float x = std::trunc(area.d_left * factor + static_cast<float>(GetDisplayOffsetX()));
    const float y = std::trunc(area.d_top * factor + static_cast<float>(GetDisplayOffsetY()));
    // The size is truncated apart from the position, so areas of equal size stay equal wherever
    // they lie.
    return {x, y, x + std::trunc(area.getWidth() * factor),
            y + std::trunc(area.getHeight() * factor)};
}

}  // namespace GUI
