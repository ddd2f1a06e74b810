#pragma once

#include <memory>
#include <vector>

#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/XMLHandler.h"

namespace GUI {

// Reads a file of looks, and adds each look to the manager. The elements are nested like the parts
// of a look: a layer, for example, stands inside a state. An element outside the one that it
// belongs to is skipped, and usually logged.
class Skin_xmlHandler : public XMLHandler {
public:
    explicit Skin_xmlHandler(WidgetLookManager& manager) : d_manager(manager) {}

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;

private:
    struct Element;
    static const Element Elements[];
    static const Element* find(const String& name);

    SkinComponentBase& openComponent() const;
    void assignArea();
    void assignColours(const ColourRect& colours);
    void assignColourProperty(const String& property, bool isRect);
    void assignVertFormat(const String& type);
    void assignHorzFormat(const String& type);
    void finishDimension();

    WidgetLookManager& d_manager;

    // The parts whose elements are open. A part is null while its element is not open.
    std::unique_ptr<WidgetLookFeel> d_look;
    std::unique_ptr<WidgetComponent> d_child;
    std::unique_ptr<ImagerySection> d_section;
    std::unique_ptr<StateImagery> d_state;
    std::unique_ptr<LayerSpecification> d_layer;
    std::unique_ptr<SectionSpecification> d_reference;
    std::unique_ptr<FrameComponent> d_frame;
    std::unique_ptr<ImageryComponent> d_image;
    std::unique_ptr<TextComponent> d_text;
    std::unique_ptr<NamedArea> d_namedArea;
    std::unique_ptr<ComponentArea> d_area;
    DimensionType d_edge = DimensionType::Invalid;
    // The dimensions whose elements are open. Each is the operand of the one before it.
    std::vector<BaseDim::Ptr> d_dimensions;
};

}  // namespace GUI
