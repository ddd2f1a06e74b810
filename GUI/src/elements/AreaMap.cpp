/*
 * Translates a point on the screen into the ID of an area through a table of pixels, and gives
 * each area ID an event of its own.
 */
#include "GUI/include/elements/AreaMap.h"

#include <cmath>

#include "GUI/include/CoordConverter.h"

namespace GUI {

void AreaMap::SetAreaInf(int width, int height, const AreaInf& areas) {
    d_width = width;
    d_height = height;
    d_areas = areas;
}

int AreaMap::GetAreaIDByScreenPos(const Vector2& point) const {
    const Vector2 inside = CoordConverter::screenToWindow(*this, point);
    const int x = toWhole<int>(std::floor(inside.d_x)), y = toWhole<int>(std::floor(inside.d_y));
    if (x < 0 || x >= d_width || y < 0 || y >= d_height) return 0;
    // The key counts pixels row by row: with a width of 100, pixel (5, 2) has the key 205. A pixel
    // without an entry yields 0, like a point outside the map.
    const auto area = d_areas.find(y * d_width + x);
    return area == d_areas.end() ? 0 : area->second;
}

void AreaMap::subscribeAreaClickEvent(int areaID, const SubscriberSlot& slot) {
    removeEvent(getEventName(areaID));
    subscribeEvent(getEventName(areaID), slot);
}

void AreaMap::fireAreaClicked(int areaID, const String& eventNamespace, MouseEventArgs& e) {
    fireEvent(getEventName(areaID), e, eventNamespace);
}

}  // namespace GUI
