#pragma once

#include <map>

#include "GUI/include/Window.h"

namespace GUI {

// A window with click areas of any shape, given pixel by pixel. Areas have numbers above 0, and an
// event each.
class AreaMap : public Window {
public:
    using AreaInf = std::map<int, int>;  // the area of each pixel, by y * width + x

    void SetAreaInf(int width, int height, const AreaInf& areas);
    int GetAreaIDByScreenPos(const Vector2& point) const;  // 0 for none
    // Instead of the area's earlier subscribers.
    void subscribeAreaClickEvent(int areaID, const SubscriberSlot& slot);

protected:
    // The name of each event is the prefix with the area's number behind it.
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
