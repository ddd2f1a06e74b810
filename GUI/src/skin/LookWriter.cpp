// Writes looks as XML that Skin_xmlHandler can read. Many values that are the reader's defaults are
// omitted.
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/skin/SkinXMLHelper.h"
#include "GUI/include/skin/WidgetLookFeel.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

namespace {

// Adds to the element that was opened last, so it must be called before a child element is opened.
void writeIfSet(XMLSerializer& xml, const char* attribute, const String& value) {
    if (!value.empty()) xml.attribute(attribute, value);
}

// The whole element is written and closed here, so the caller's own element is the open one again
// afterwards.
void writeElement(XMLSerializer& xml, const char* element, const char* attribute,
                  const String& value) {
    xml.openTag(element).attribute(attribute, value).closeTag();
}

void writeElementIfSet(XMLSerializer& xml, const char* element, const String& name) {
    if (!name.empty()) writeElement(xml, element, "name", name);
}

// Each part writes and closes its own element, in the order of the container.
template <class Parts> void writeAll(XMLSerializer& xml, const Parts& parts) {
    for (const auto& part : parts) part.writeXMLToStream(xml);
}
// Needed because iterating over a map yields pairs, which have no writeXMLToStream(). Overload
// resolution prefers this more specialised template for such maps. The keys are not written here.
template <class T>
void writeAll(XMLSerializer& xml, const std::map<String, T, String::FastLessCompare>& parts) {
    for (const auto& [name, part] : parts) part.writeXMLToStream(xml);
}

// Leaves the element open so that FrameComponent can add the type attribute. Every caller has to
// close it.
void writeImage(XMLSerializer& xml, const Image& image) {
    xml.openTag("Image")
        .attribute("imageset", image.getImagesetName())
        .attribute("image", image.getName());
}

}  // namespace

// --- Components

void ColourSource::writeXMLToStream(XMLSerializer& xml) const {
    // The same choice as in get(): a property wins, and the stored colours are then not written.
    if (!property.empty())
        return writeElement(xml, propertyIsRect ? "ColourRectProperty" : "ColourProperty", "name",
                            property);
    if (colours == ColourRect(0xFFFFFFFF)) return;
    // This pointer to the function works with auto only as long as colourToString() has a single
    // overload.
    const auto text = PropertyHelper::colourToString;
    xml.openTag("Colours")
        .attribute("topLeft", text(colours.d_top_left))
        .attribute("topRight", text(colours.d_top_right))
        .attribute("bottomLeft", text(colours.d_bottom_left))
        .attribute("bottomRight", text(colours.d_bottom_right))
        .closeTag();
}

// Shared by frames, images and texts, whose formatting enums may differ, hence the template. The
// vertical value comes first, in the call as in the XML. A property that supplies a formatting
// replaces the stored value, so just one element is written for each axis.
template <class Vertical, class Horizontal>
void SkinComponentBase::writeFormattingXML(XMLSerializer& xml, Vertical vertical,
                                           Horizontal horizontal) const {
    d_colours.writeXMLToStream(xml);
    if (d_vertFormattingPropertySource.empty())
        writeElement(xml, "VertFormat", "type", SkinXMLHelper::toString(vertical));
    else
        writeElement(xml, "VertFormatProperty", "name", d_vertFormattingPropertySource);
    if (d_horzFormattingPropertySource.empty())
        writeElement(xml, "HorzFormat", "type", SkinXMLHelper::toString(horizontal));
    else
        writeElement(xml, "HorzFormatProperty", "name", d_horzFormattingPropertySource);
}

void FrameComponent::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("FrameComponent");
    d_area.writeXMLToStream(xml);
    // The index in the array is the FrameImageComponent, so the cast gives back the part's type.
    // Missing images write nothing.
    for (size_t part = 0; part < d_frameImages.size(); ++part)
        if (const Image* const image = d_frameImages[part]) {
            writeImage(xml, *image);
            xml.attribute("type", SkinXMLHelper::toString(static_cast<FrameImageComponent>(part)));
            xml.closeTag();
        }
    writeFormattingXML(xml, d_backgroundVertFormatting, d_backgroundHorzFormatting);
    xml.closeTag();
}

void ImageryComponent::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("ImageryComponent");
    d_area.writeXMLToStream(xml);
    // Follows render_impl(), where the property also wins over the stored image. With neither, no
    // image element is written.
    if (isImageFetchedFromProperty()) {
        writeElement(xml, "ImageProperty", "name", d_imagePropertySource);
    } else if (d_image) {
        writeImage(xml, *d_image);
        xml.closeTag();
    }
    writeFormattingXML(xml, d_vertFormatting, d_horzFormatting);
    xml.closeTag();
}

void TextComponent::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("TextComponent");
    d_area.writeXMLToStream(xml);
    // The Text element appears if at least one of its two attributes does.
    if (!d_font.empty() || !d_text.empty()) {
        xml.openTag("Text");
        writeIfSet(xml, "font", d_font);
        writeIfSet(xml, "string", d_text);
        xml.closeTag();
    }
    writeElementIfSet(xml, "TextProperty", d_textPropertySource);
    writeElementIfSet(xml, "FontProperty", d_fontPropertySource);
    writeElementIfSet(xml, "BorderEnableProperty", d_borderEnablePropertySource);
    writeElementIfSet(xml, "BorderColourProperty", d_borderColourPropertySource);
    writeElementIfSet(xml, "DefaultBorderEnableProperty", d_defaultBorderEnablePropertySource);
    writeElementIfSet(xml, "DefaultColourEnableProperty", d_defaultColourEnablePropertySource);
    writeFormattingXML(xml, d_vertFormatting, d_horzFormatting);
    xml.closeTag();
}

// --- Sections and states

void ImagerySection::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("ImagerySection").attribute("name", d_name);
    d_masterColours.writeXMLToStream(xml);
    writeAll(xml, d_frameComponents);
    writeAll(xml, d_imageryComponents);
    writeAll(xml, d_textComponents);
    xml.closeTag();
}

void SectionSpecification::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Section");
    writeIfSet(xml, "look", d_ownerLook);
    xml.attribute("section", d_sectionName);
    writeIfSet(xml, "controlProperty", d_renderControlProperty);
    // White override colours produce no element. This does not change the drawing, because
    // renderIn() also starts from white when there is no override.
    if (d_usingOverrideColours) d_overrideColours.writeXMLToStream(xml);
    xml.closeTag();
}

void LayerSpecification::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Layer");
    // A layer without the attribute stands for priority 0.
    if (d_layerPriority != 0)
        xml.attribute("priority", PropertyHelper::intToString(static_cast<int>(d_layerPriority)));
    writeAll(xml, d_sections);
    xml.closeTag();
}

void StateImagery::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("StateImagery").attribute("name", d_stateName);
    if (d_clippedToDisplay) xml.attribute("clipped", "false");
    writeAll(xml, d_layers);
    xml.closeTag();
}

// --- Looks

void NamedArea::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("NamedArea").attribute("name", d_areaName);
    d_area.writeXMLToStream(xml);
    xml.closeTag();
}

void PropertyInitialiser::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Property")
        .attribute("name", d_targetProperty)
        .attribute("value", d_value)
        .closeTag();
}

// Writes only attributes, into the element that the derived class has just opened. The derived
// class may add attributes of its own and then closes the element. A flag that is false is not
// written.
void PropertyDefinitionBase::writeXMLAttributes(XMLSerializer& xml) const {
    xml.attribute("name", d_name);
    writeIfSet(xml, "initialValue", d_default);
    if (d_writeCausesRedraw) xml.attribute("redrawOnWrite", "true");
    if (d_writeCausesLayout) xml.attribute("layoutOnWrite", "true");
}

void PropertyDefinition::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("PropertyDefinition");
    writeXMLAttributes(xml);
    xml.closeTag();
}

void PropertyLinkDefinition::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("PropertyLinkDefinition");
    writeXMLAttributes(xml);
    writeIfSet(xml, "widget", d_widgetNameSuffix);
    writeIfSet(xml, "targetProperty", d_targetProperty);
    xml.closeTag();
}

void WidgetComponent::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Child")
        .attribute("type", d_baseWidgetType)
        .attribute("nameSuffix", d_widgetNameSuffix);
    writeIfSet(xml, "look", d_widgetLookName);
    writeIfSet(xml, "renderer", d_windowRendererType);
    d_area.writeXMLToStream(xml);
    // The alignments are written whatever their values, unlike the look and the renderer, which
    // are left out when empty.
    writeElement(xml, "VertAlignment", "type", SkinXMLHelper::toString(d_vertAlignment));
    writeElement(xml, "HorzAlignment", "type", SkinXMLHelper::toString(d_horzAlignment));
    writeAll(xml, d_propertyInitialisers);
    xml.closeTag();
}

// The imagery sections are written ahead of the states, whose Section elements refer to sections
// by name.
void WidgetLookFeel::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("WidgetLook").attribute("name", d_lookName);
    writeAll(xml, d_propertyDefinitions);
    writeAll(xml, d_propertyLinkDefinitions);
    writeAll(xml, d_propertyInitialisers);
    writeAll(xml, d_namedAreas);
    writeAll(xml, d_childWidgets);
    writeAll(xml, d_imagerySections);
    writeAll(xml, d_stateImagery);
    xml.closeTag();
}

}  // namespace GUI
