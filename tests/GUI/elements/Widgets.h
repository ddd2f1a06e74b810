/*
 * Lets a test build widgets from looks put together in code and register them with the library's
 * managers. addType registers a look through addLook and maps a window type of the same name to
 * it; from then on add can create that type by its name on the sheet. The mapping stores names,
 * and the managers are singletons, so what a test registers there does not belong to the fixture
 * object. Time passes for these widgets when wait moves the clock and injects the matching pulses.
 */
#pragma once
// Widgets with small looks. The looks have the parts that the widgets need, but draw nothing.
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowFactoryManager.h"
#include "GUI/include/WindowRenderer.h"
#include "tests/GUI/Writing.h"

namespace GUI {

class Widgets : public Writing {
protected:
    // The second argument is the widget class that the renderer asks for. Being the base class,
    // "Window" does not tie it to one kind of widget.
    struct Plain : WindowRenderer {
        explicit Plain(const String& name) : WindowRenderer(name, "Window") {}
        void render() override {}
    };
    // A window that a look adds to its widget. The areas here and in Look are relative to the
    // widget.
    struct Child {
        String type;
        String nameSuffix;
        URect area;
    };
    struct Look {
        std::vector<Child> children = {};
        std::vector<std::pair<String, URect>> areas = {};
        std::vector<std::pair<String, String>> properties = {};
    };

    // Runs before any test body, because addType names "Plain" by default and a window of such a
    // type needs this factory.
    Widgets() { WindowRendererManager::getSingleton().addFactory<Plain>("Plain"); }

    static void addLook(const String& name, const Look& parts) {
        WidgetLookFeel look(name);
        for (const auto& [type, suffix, place] : parts.children) {
            WidgetComponent child(type, "", suffix, "");
            child.setComponentArea(toLookArea(place));
            look.addWidgetComponent(child);
        }
        for (const auto& [areaName, place] : parts.areas) {
            NamedArea area(areaName);
            area.setArea(toLookArea(place));
            look.addNamedArea(area);
        }
        // The two false values switch off the redraw and the new layout when the property is
        // written.
        for (const auto& [property, value] : parts.properties)
            look.addPropertyDefinition({property, value, false, false});
        // The look is moved away here, so everything must have been added to it before.
        WidgetLookManager::getSingleton().addWidgetLook(std::move(look));
    }
    // Adds a window type, and a look of the same name.
    static void addType(const String& type, const String& widget, const Look& look,
                        const String& renderer = "Plain") {
        addLook(type, look);
        // The type is passed twice, as the name of the new window type and as the name of the look
        // that addLook has just registered.
        WindowFactoryManager::getSingleton().addSkinWindowMapping(type, widget, type, renderer);
    }

    // The cast is unchecked. Whoever passes another type must make sure that it is mapped to
    // Widget or to a class derived from it.
    template <class Widget>
    Widget* add(const String& name, const Rect& area, const String& type = Widget::WidgetTypeName) {
        return static_cast<Widget*>(make(name, sheet, area, type));
    }
    // Lets time pass in frames of ten milliseconds.
    void wait(float seconds) {
        // Rounds to whole frames: 0.25 s gives 25 frames, 0.004 s gives none. The clock moves
        // before the pulse, so handlers of the pulse already see the new time.
        for (int frame = std::lround(seconds * 100); frame > 0; --frame) {
            clock.advance(0.01);
            system().injectTimePulse(0.01f);
        }
    }

private:
    // Gives the two corners as four edges, not as a position and a size. Horizontal values scale
    // with the widget's width and vertical ones with its height, so a right edge of {1, -10} lies
    // ten pixels inside the widget's right side.
    static ComponentArea toLookArea(const URect& place) {
        ComponentArea area;
        const auto dimension = [](const UDim& value, DimensionType base, DimensionType type) {
            return Dimension(UnifiedDim(value, base), type);
        };
        area.d_leftDim = dimension(place.d_min.d_x, DimensionType::Width, DimensionType::LeftEdge);
        area.d_topDim = dimension(place.d_min.d_y, DimensionType::Height, DimensionType::TopEdge);
        area.d_rightOrWidthDim =
            dimension(place.d_max.d_x, DimensionType::Width, DimensionType::RightEdge);
        area.d_bottomOrHeightDim =
            dimension(place.d_max.d_y, DimensionType::Height, DimensionType::BottomEdge);
        return area;
    }
};

}  // namespace GUI
