/*
 * Draws the imagery of a look, from a whole widget state down to single components. A StateImagery
 * passes the drawing on to its layers in sorted order, a layer to its section references, and a
 * reference to the ImagerySection that it finds by name. On the way down the colours are
 * multiplied: override colours and the window's alpha at the reference, master colours at the
 * section. A base rectangle, if given, is handed down unchanged.
 */
#include "GUI/include/skin/ImagerySection.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/Window.h"

namespace GUI {

// --- Sections

template <class Function> void ImagerySection::forEachComponent(Function function) const {
    // The order decides what covers what: the texts are drawn last, over the frames and images.
    for (const FrameComponent& frame : d_frameComponents) function(frame);
    for (const ImageryComponent& image : d_imageryComponents) function(image);
    for (const TextComponent& text : d_textComponents) function(text);
}

void ImagerySection::renderIn(const Rect* baseRect, Window& window, const ColourRect* modColours,
                              const Rect* clipper) const {
    ColourRect colours = d_masterColours.get(window);
    if (modColours) colours *= *modColours;
    // Multiplying by opaque white changes nothing, so null is passed on and the components skip
    // the multiplication.
    const bool white = colours.isMonochromatic() && colours.d_top_left.getARGB() == 0xFFFFFFFF;
    const ColourRect* const passedOn = white ? nullptr : &colours;
    forEachComponent([&](const SkinComponentBase& component) {
        if (baseRect)
            component.render(window, *baseRect, passedOn, clipper);
        else
            component.render(window, passedOn, clipper);
    });
}

Rect ImagerySection::boundingRect(const Window& window, const Rect* container) const {
    Rect bounds;
    forEachComponent([&](const SkinComponentBase& component) {
        const ComponentArea& area = component.getComponentArea();
        const Rect rect =
            container ? area.getPixelRect(window, *container) : area.getPixelRect(window);
        bounds = {std::min(bounds.d_left, rect.d_left), std::min(bounds.d_top, rect.d_top),
                  std::max(bounds.d_right, rect.d_right), std::max(bounds.d_bottom, rect.d_bottom)};
    });
    return bounds;
}

// --- References to sections

const ImagerySection* SectionSpecification::findSection() const {
    const uint32_t revision = WidgetLookManager::getRevision();
    // The pointer is reused while the revision stays the same. A failed search is remembered in
    // the same way, as null, so it is not repeated at every drawing.
    if (d_sectionRevision == revision) return d_section;
    d_sectionRevision = revision;
    const WidgetLookFeel* const look =
        WidgetLookManager::getSingleton().findWidgetLook(d_ownerLook);
    d_section = look ? look->findImagerySection(d_sectionName) : nullptr;
    if (!d_section)
        logOnce(Errors, "SectionSpecification::render - There is no imagery section '",
                d_sectionName, "' in look '", d_ownerLook, "'.");
    return d_section;
}

void SectionSpecification::render(Window& window, const ColourRect* modColours,
                                  const Rect* clipper) const {
    // A reference without a control property is drawn unconditionally. The test is made here and
    // not in renderIn().
    if (d_renderControlProperty.empty() ||
        PropertyHelper::stringToBool(window.getProperty(d_renderControlProperty)))
        renderIn(nullptr, window, modColours, clipper);
}

void SectionSpecification::renderIn(const Rect* baseRect, Window& window,
                                    const ColourRect* modColours, const Rect* clipper) const {
    const ImagerySection* const section = findSection();
    if (!section) return;
    try {
        // Without override colours the start is opaque white, so the window's alpha and the
        // caller's colours apply alone. For an alpha of 0.5 and no other colours, the section gets
        // white at half opacity.
        ColourRect colours =
            d_usingOverrideColours ? d_overrideColours.get(window) : ColourRect(0xFFFFFFFF);
        colours.modulateAlpha(window.getEffectiveAlpha());
        if (modColours) colours *= *modColours;
        if (baseRect)
            section->render(window, *baseRect, &colours, clipper);
        else
            section->render(window, &colours, clipper);
    } catch (const Exception&) {
        // The exception has already been logged. The rest of the widget is still drawn.
    }
}

// --- Layers and states

void LayerSpecification::render(Window& window, const ColourRect* modColours,
                                const Rect* clipper) const {
    for (const SectionSpecification& section : d_sections)
        section.render(window, modColours, clipper);
}

void LayerSpecification::render(Window& window, const Rect& baseRect, const ColourRect* modColours,
                                const Rect* clipper) const {
    for (const SectionSpecification& section : d_sections)
        section.render(window, baseRect, modColours, clipper);
}

void StateImagery::addLayer(const LayerSpecification& layer) {
    // The layers stay sorted at every insertion. upper_bound() puts a new layer behind those that
    // compare equal, so equals are drawn in the order in which they were added.
    d_layers.insert(std::upper_bound(d_layers.begin(), d_layers.end(), layer), layer);
}

void StateImagery::render(Window& window, const ColourRect* modColours, const Rect* clipper) const {
    for (const LayerSpecification& layer : d_layers) layer.render(window, modColours, clipper);
}

void StateImagery::render(Window& window, const Rect& baseRect, const ColourRect* modColours,
                          const Rect* clipper) const {
    for (const LayerSpecification& layer : d_layers)
        layer.render(window, baseRect, modColours, clipper);
}

}  // namespace GUI
