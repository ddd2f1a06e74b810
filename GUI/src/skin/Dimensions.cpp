/*
 * Works out the pixel lengths and rectangles that a skin describes, and turns those descriptions
 * into XML and back. A dimension is an object of one kind, such as a share of the window or the
 * width of an image, and may carry an operator and a second dimension as operand. getValue() gets
 * the kind's number from getValue_impl() and then applies the operand, and pixelRect() joins four
 * such results into a rectangle. For XML, findReader() picks a reading function by element name.
 * Reading and writing both go through the kind's fields(), so they share one list of attributes.
 */
#include "GUI/include/skin/Dimensions.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/skin/SkinXMLHelper.h"
#include "GUI/include/Window.h"
#include "GUI/include/XMLHandler.h"
#include "GUI/include/XMLSerializer.h"
#include "GUI/src/skin/ChildWidget.h"

namespace GUI {

namespace {

// Decides whether UnifiedDim scales by the height or the width. Every type not listed counts as
// horizontal, even Invalid, which is why UnifiedDim rejects Invalid before it asks.
bool isVertical(DimensionType type) {
    return type == DimensionType::TopEdge || type == DimensionType::YPosition ||
           type == DimensionType::BottomEdge || type == DimensionType::Height ||
           type == DimensionType::YOffset;
}

[[noreturn]] void throwUnknown(const char* kind, const char* what = "DimensionType") {
    throw InvalidRequestException(String(kind) + "::getValue - unknown or unsupported " + what +
                                  " encountered.");
}

// Each kind of dimension lists its attributes in fields(). This class reads them, and
// AttributeWriter writes them.
struct AttributeReader {
    const XMLAttributes& attributes;

    void operator()(const char* name, String& value) const {
        value = attributes.getValueAsString(name);
    }
    void operator()(const char* name, float& value) const {
        value = attributes.getValueAsFloat(name);
    }
    template <class Enum> void operator()(const char* name, Enum& value) const {
        value = SkinXMLHelper::fromString<Enum>(attributes.getValueAsString(name));
    }
    template <class T> void optional(const char* name, T& value) const { (*this)(name, value); }
};

struct AttributeWriter {
    XMLSerializer& xml;

    void operator()(const char* name, const String& value) const { xml.attribute(name, value); }
    void operator()(const char* name, float value) const {
        xml.attribute(name, PropertyHelper::floatToString(value));
    }
    template <class Enum> void operator()(const char* name, Enum value) const {
        xml.attribute(name, SkinXMLHelper::toString(value));
    }
    // Omits the attribute if its value is the one that a reader assumes for a missing attribute.
    template <class T> void optional(const char* name, const T& value) const {
        T missing;
        // Reading from an empty attribute list yields the reader's own default, so no second table
        // of defaults has to be kept in step. If a missing number reads as 0, a padding of 0 is
        // omitted and one of 2 is written.
        AttributeReader{XMLAttributes()}(name, missing);
        if (!(value == missing)) (*this)(name, value);
    }
};

template <class Kind> BaseDim::Ptr read(const XMLAttributes& attributes) {
    auto dimension = std::make_unique<Kind>();
    AttributeReader reader{attributes};
    dimension->fields(reader);
    return dimension;
}

}  // namespace

// Leaves the element open, so that BaseDim::writeXMLToStream() can nest the operand in it and
// close it. The same fields() also serves the reader, which assigns to the members, so the writer
// is given a copy and this object stays const.
template <class Kind> void DimKind<Kind>::writeXMLElement_impl(XMLSerializer& xml) const {
    xml.openTag(Kind::Element);
    AttributeWriter writer{xml};
    Kind(static_cast<const Kind&>(*this)).fields(writer);
}

// A kind that is not in this table can be written but not read back. Null means that the element
// is no dimension.
BaseDim::Reader BaseDim::findReader(const String& element) {
    static const std::pair<const char*, Reader> Readers[] = {
        {AbsoluteDim::Element, read<AbsoluteDim>}, {UnifiedDim::Element, read<UnifiedDim>},
        {ImageDim::Element, read<ImageDim>},       {WidgetDim::Element, read<WidgetDim>},
        {FontDim::Element, read<FontDim>},         {PropertyDim::Element, read<PropertyDim>},
    };
    for (const auto& [name, reader] : Readers)
        if (element == name) return reader;
    return nullptr;
}

float BaseDim::getValue(const Window& window, const Rect* container) const {
    const float value = getValue_impl(window, container);
    // The operand may have an operand of its own, so a chain is worked out from its far end: 10
    // Subtract (4 Subtract 1) is 10 - 3 = 7, not 5. With Noop the operand is not evaluated at all.
    if (!d_operand || d_dimOperator == DimensionOperator::Noop) return value;
    const float operand = d_operand->getValue(window, container);
    switch (d_dimOperator) {
        case DimensionOperator::Add:
            return value + operand;
        case DimensionOperator::Subtract:
            return value - operand;
        case DimensionOperator::Multiply:
            return value * operand;
        case DimensionOperator::Divide:
            // A zero divisor gives 0, which keeps the infinity or NaN of such a division out of
            // the areas computed from this value.
            return operand == 0 ? 0 : value / operand;
        default:
            return value;
    }
}

BaseDim::Ptr BaseDim::clone() const {
    Ptr copy = clone_impl();
    copy->d_dimOperator = d_dimOperator;
    // The recursion copies the whole chain, so the two dimensions share no operand.
    if (d_operand) copy->d_operand = d_operand->clone();
    return copy;
}

void BaseDim::writeXMLToStream(XMLSerializer& xml) const {
    writeXMLElement_impl(xml);
    if (d_operand) {
        xml.openTag("DimOperator").attribute("op", SkinXMLHelper::toString(d_dimOperator));
        d_operand->writeXMLToStream(xml);
        xml.closeTag();
    }
    xml.closeTag();
}

float UnifiedDim::getValue_impl(const Window& window, const Rect* container) const {
    if (d_what == DimensionType::Invalid) throwUnknown("UnifiedDim");
    // A container takes the place of the window as the reference. For half the size plus 3 pixels
    // in a container of 200 by 80, Width gives 103 and Height gives 43.
    const Size size = container ? container->getSize() : window.getPixelSize();
    return d_value.asAbsolute(isVertical(d_what) ? size.d_height : size.d_width);
}

float ImageDim::getValue_impl(const Window&, const Rect*) const {
    const Image* const found = ImagesetManager::getSingleton().findImage(d_imageset, d_image);
    if (!found) {
        // A missing image counts as 0 instead of throwing, so the areas that depend on it can
        // still be computed.
        logOnce(Errors, "ImageDim::getValue - There is no image '", d_image, "' in imageset '",
                d_imageset, "'.");
        return 0;
    }
    const Image& image = *found;
    switch (d_what) {
        case DimensionType::Width:
            return image.getWidth();
        case DimensionType::Height:
            return image.getHeight();
        case DimensionType::XOffset:
            return image.getOffsets().d_x;
        case DimensionType::YOffset:
            return image.getOffsets().d_y;
        case DimensionType::LeftEdge:
        case DimensionType::XPosition:
            return image.getSourceTextureArea().d_left;
        case DimensionType::TopEdge:
        case DimensionType::YPosition:
            return image.getSourceTextureArea().d_top;
        case DimensionType::RightEdge:
            return image.getSourceTextureArea().d_right;
        case DimensionType::BottomEdge:
            return image.getSourceTextureArea().d_bottom;
        default:
            throwUnknown("ImageDim");
    }
}

float WidgetDim::getValue_impl(const Window& window, const Rect*) const {
    const Window& widget = getWidget(window, d_widgetName);
    const URect& area = widget.getArea();
    switch (d_what) {
        case DimensionType::Width:
            return widget.getPixelSize().d_width;
        case DimensionType::Height:
            return widget.getPixelSize().d_height;
        // The widget's area is relative to its parent, so its edges are resolved against the
        // parent's size and not against the widget's own.
        case DimensionType::LeftEdge:
        case DimensionType::XPosition:
            return area.d_min.d_x.asAbsolute(widget.getParentPixelWidth());
        case DimensionType::TopEdge:
        case DimensionType::YPosition:
            return area.d_min.d_y.asAbsolute(widget.getParentPixelHeight());
        case DimensionType::RightEdge:
            return area.d_max.d_x.asAbsolute(widget.getParentPixelWidth());
        case DimensionType::BottomEdge:
            return area.d_max.d_y.asAbsolute(widget.getParentPixelHeight());
        case DimensionType::XOffset:
        case DimensionType::YOffset:
            logLine(Standard, "WigetDim::getValue - Nonsensical DimensionType of DT_",
                    d_what == DimensionType::XOffset ? "X" : "Y",
                    "_OFFSET specified!  returning 0.0f");
            return 0;
        default:
            throwUnknown("WidgetDim");
    }
}

float FontDim::getValue_impl(const Window& window, const Rect*) const {
    const Window& widget = getWidget(window, d_childSuffix);
    Font* const font =
        d_font.empty() ? widget.getFont() : FontManager::getSingleton().findForDrawing(d_font);
    // Without a font there is nothing to measure, and the padding alone is the result.
    if (!font) return d_padding;
    switch (d_metric) {
        case FontMetricType::LineSpacing:
            return font->getLineSpacing() + d_padding;
        case FontMetricType::Baseline:
            return font->getBaseline() + d_padding;
        case FontMetricType::HorzExtent:
            return font->getTextExtent(d_text.empty() ? widget.getText() : d_text) + d_padding;
        default:
            throwUnknown("FontDim", "FontMetricType");
    }
}

float PropertyDim::getValue_impl(const Window& window, const Rect*) const {
    const Window& widget = getWidget(window, d_childSuffix);
    const String value = widget.getProperty(d_property);
    const Size& size = widget.getPixelSize();
    switch (d_type) {
        // Here Invalid is no error: it marks a property that holds a plain number. Width and
        // Height expect a UDim and scale it by the size of the widget that has the property.
        case DimensionType::Invalid:
            return PropertyHelper::stringToFloat(value);
        case DimensionType::Width:
            return PropertyHelper::stringToUDim(value).asAbsolute(size.d_width);
        case DimensionType::Height:
            return PropertyHelper::stringToUDim(value).asAbsolute(size.d_height);
        default:
            throwUnknown("PropertyDim");
    }
}

void Dimension::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Dim").attribute("type", SkinXMLHelper::toString(d_dimType));
    if (d_baseDim) d_baseDim->writeXMLToStream(xml);
    xml.closeTag();
}

Rect ComponentArea::pixelRect(const Window& window, const Rect* container) const {
    if (isAreaFetchedFromProperty())
        return PropertyHelper::stringToURect(window.getProperty(d_areaPropertySource))
            .asAbsolute(window.getPixelSize());

    const Vector2 origin = container ? container->getPosition() : Vector2();
    Rect area;
    area.d_left = d_leftDim.getValue(window, container) + origin.d_x;
    area.d_top = d_topDim.getValue(window, container) + origin.d_y;
    // A width counts from the left edge just computed, a right edge from the origin. With the
    // origin at 100 and a left dimension of 5, a value of 20 ends at 125 as Width but at 120 as
    // RightEdge. The left and top must therefore be set first.
    area.d_right =
        d_rightOrWidthDim.getValue(window, container) +
        (d_rightOrWidthDim.getDimensionType() == DimensionType::Width ? area.d_left : origin.d_x);
    area.d_bottom =
        d_bottomOrHeightDim.getValue(window, container) +
        (d_bottomOrHeightDim.getDimensionType() == DimensionType::Height ? area.d_top : origin.d_y);
    return area;
}

void ComponentArea::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Area");
    if (isAreaFetchedFromProperty())
        xml.openTag("AreaProperty").attribute("name", d_areaPropertySource).closeTag();
    else
        for (const Dimension* edge :
             {&d_leftDim, &d_topDim, &d_rightOrWidthDim, &d_bottomOrHeightDim})
            edge->writeXMLToStream(xml);
    xml.closeTag();
}

}  // namespace GUI
