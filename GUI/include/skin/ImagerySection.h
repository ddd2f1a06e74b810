#pragma once
// How a look's components become the pictures of a widget's states: sections hold components,
// states hold layers, and layers refer to sections.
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

    // Around all components and the origin.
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

    // All components are multiplied by these.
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

// A reference to a section, maybe of another look. A section that does not exist draws nothing.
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

    // Not drawn while the control property is false; in a base rectangle it is drawn always.
    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const {
        renderIn(&baseRect, window, modColours, clipper);
    }

    const String& getOwnerWidgetLookFeel() const { return d_ownerLook; }
    const String& getSectionName() const { return d_sectionName; }
    void setRenderControlPropertySource(const String& name) { d_renderControlProperty = name; }

    // The section is multiplied by these.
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
    // Found once, and again after looks have changed.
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

// What a widget looks like in one state.
class StateImagery {
public:
    explicit StateImagery(const String& name) : d_stateName(name) {}

    const String& getName() const { return d_stateName; }

    void render(Window& window, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;
    void render(Window& window, const Rect& baseRect, const ColourRect* modColours = nullptr,
                const Rect* clipper = nullptr) const;

    // Layers of smaller priority are drawn first; among equals, the first that was added.
    void addLayer(const LayerSpecification& layer);
    void clearLayers() { d_layers.clear(); }

    // Kept for the look's file alone.
    bool isClippedToDisplay() const { return d_clippedToDisplay; }
    void setClippedToDisplay(bool setting) { d_clippedToDisplay = setting; }

    void writeXMLToStream(XMLSerializer& xml) const;

private:
    String d_stateName;
    std::vector<LayerSpecification> d_layers;
    bool d_clippedToDisplay = false;
};

}  // namespace GUI
