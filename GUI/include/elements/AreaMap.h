#pragma once

#include <map>

#include "GUI/include/Window.h"

namespace GUI {

// A window with click areas of any shape, which are given pixel by pixel. Each area has a number
// above 0 and an event of its own.
class AreaMap : public Window {
public:
    using AreaInf = std::map<int, int>;  // key: y * width + x of a pixel; value: its area

    void SetAreaInf(int width, int height, const AreaInf& areas);
    int GetAreaIDByScreenPos(const Vector2& point) const;  // 0 if there is none
    // Replaces the earlier subscribers of the area.
    void subscribeAreaClickEvent(int areaID, const SubscriberSlot& slot);

protected:
    // The name of an area's event is the prefix followed by the area's number.
    AreaMap(const String& type, const String& name, const String& eventPrefix)
        : Window(type, name), d_eventPrefix(eventPrefix) {}

    const AreaInf& getAreas() const { return d_areas; }
    void fireAreaClicked(int areaID, const String& eventNamespace, MouseEventArgs& e);

private:
    String getEventName(int areaID) const { return d_eventPrefix + std::to_string(areaID); }

    const String& d_eventPrefix;
    AreaInf d_areas;
    int d_width = 0;
    int d_height = 0;
};

}  // namespace GUI
