#pragma once
// The imagery of a look. Each StateImagery describes one state of the widget and holds layers.
// Layers refer to sections, and sections hold components, such as images and texts.
#include <vector>

#include "GUI/include/skin/ImageryComponents.h"

namespace GUI {

class ImagerySection {
public:
    explicit ImagerySection(const String& name = String()) : d_name(name) {}

    const String& getName() const { return d_name; }

    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const {
        renderIn(nullptr, window, modColours, clipper);
    }
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const {
        renderIn(&baseRect, window, modColours, clipper);
    }

    // The smallest rectangle that holds all components and the point (0, 0).
    Rect getBoundingRect(const Window& window) const { return boundingRect(window, nullptr); }
    Rect getBoundingRect(const Window& window, const Rect& container) const {
        return boundingRect(window, &container);
    }

    void addFrameComponent(const FrameComponent& c) { d_frameComponents.push_back(c); }
    void addImageryComponent(const ImageryComponent& c) { d_imageryComponents.push_back(c); }
    void addTextComponent(const TextComponent& c) { d_textComponents.push_back(c); }
    void clearFrameComponents() { d_frameComponents.clear(); }
    void clearImageryComponents() { d_imageryComponents.clear(); }
    void clearTextComponents() { d_textComponents.clear(); }

    // The colours of all components are multiplied by these.
    const ColourRect& getMasterColours() const { return d_masterColours.colours; }
    void setMasterColours(const ColourRect& colours) { d_masterColours.colours = colours; }
    void setMasterColoursPropertySource(const String& name) { d_masterColours.property = name; }
    void setMasterColoursPropertyIsColourRect(bool setting) {
        d_masterColours.propertyIsRect = setting;
    }

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    template <class Function> void forEachComponent(Function function) const;
    void renderIn(const Rect* baseRect, Window& window, const ColourRect* modColours,
                  const Rect* clipper) const;
    Rect boundingRect(const Window& window, const Rect* container) const;

    String d_name;
    ColourSource d_masterColours;
    std::vector<FrameComponent> d_frameComponents;
    std::vector<ImageryComponent> d_imageryComponents;
    std::vector<TextComponent> d_textComponents;
};

// Refers to an imagery section of this or another look. If the section does not exist, nothing is
// drawn.
class SectionSpecification {
public:
    SectionSpecification(const String& owner, const String& section, const String& controlProperty)
        : d_ownerLook(owner), d_sectionName(section), d_renderControlProperty(controlProperty) {}
    SectionSpecification(const String& owner, const String& section, const String& controlProperty,
                         const ColourRect& overrideColours)
        : SectionSpecification(owner, section, controlProperty) {
        setOverrideColours(overrideColours);
        setUsingOverrideColours(true);
    }

    // The control property is a Boolean property of the window: while it is false, this draws
    // nothing. The overload with a base rectangle ignores it.
    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const {
        renderIn(&baseRect, window, modColours, clipper);
    }

    const String& getOwnerWidgetLookFeel() const { return d_ownerLook; }
    const String& getSectionName() const { return d_sectionName; }
    void setRenderControlPropertySource(const String& name) { d_renderControlProperty = name; }

    // The section's colours are multiplied by the override colours, if these are in use.
    const ColourRect& getOverrideColours() const { return d_overrideColours.colours; }
    void setOverrideColours(const ColourRect& colours) { d_overrideColours.colours = colours; }
    bool isUsingOverrideColours() const { return d_usingOverrideColours; }
    void setUsingOverrideColours(bool setting) { d_usingOverrideColours = setting; }
    void setOverrideColoursPropertySource(const String& name) { d_overrideColours.property = name; }
    void setOverrideColoursPropertyIsColourRect(bool b) { d_overrideColours.propertyIsRect = b; }

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    void renderIn(const Rect* baseRect, Window& window, const ColourRect* modColours,
                  const Rect* clipper) const;
    const ImagerySection* findSection() const;

    String d_ownerLook;
    String d_sectionName;
    String d_renderControlProperty;
    ColourSource d_overrideColours;
    bool d_usingOverrideColours = false;
    // The section as it was last looked up, and the looks' revision at that time. When looks have
    // changed since, it is looked up again.
    mutable const ImagerySection* d_section = nullptr;
    mutable uint32_t d_sectionRevision = 0;
};

class LayerSpecification {
public:
    explicit LayerSpecification(uint32_t priority) : d_layerPriority(priority) {}

    uint32_t getLayerPriority() const { return d_layerPriority; }
    bool operator<(const LayerSpecification& other) const {
        return d_layerPriority < other.d_layerPriority;
    }

    void addSectionSpecification(const SectionSpecification& s) { d_sections.push_back(s); }
    void clearSectionSpecifications() { d_sections.clear(); }
    const std::vector<SectionSpecification>& getSections() const { return d_sections; }

    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    std::vector<SectionSpecification> d_sections;
    uint32_t d_layerPriority;
};

// The look of a widget in one state, such as pressed or disabled.
class StateImagery {
public:
    explicit StateImagery(const String& name) : d_stateName(name) {}

    const String& getName() const { return d_stateName; }

    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;

    // Layers with a smaller priority are drawn first. Layers of equal priority are drawn in the
    // order in which they were added.
    void addLayer(const LayerSpecification& layer);
    void clearLayers() { d_layers.clear(); }

    // Has no effect on drawing. It is kept so that a look can be written back to a file.
    bool isClippedToDisplay() const { return d_clippedToDisplay; }
    void setClippedToDisplay(bool setting) { d_clippedToDisplay = setting; }

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    String d_stateName;
    std::vector<LayerSpecification> d_layers;
    bool d_clippedToDisplay = false;
};

}  // namespace GUI
