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

bool isVertical(DimensionType type) {
    return type == DT_TOP_EDGE || type == DT_Y_POSITION || type == DT_BOTTOM_EDGE ||
           type == DT_HEIGHT || type == DT_Y_OFFSET;
}

[[noreturn]] void throwUnknown(const char* kind, const char* what = "DimensionType") {
    throw InvalidRequestException(String(kind) + "::getValue - unknown or unsupported " + what +
                                  " encountered.");
}

// The two sides of a kind's fields().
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
    // What the reader assumes for a missing one is left out.
    template <class T> void optional(const char* name, const T& value) const {
        T missing;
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

template <class Kind> void DimKind<Kind>::writeXMLElement_impl(XMLSerializer& xml) const {
    xml.openTag(Kind::Element);
    AttributeWriter writer{xml};
    Kind(static_cast<const Kind&>(*this)).fields(writer);
}

BaseDim::Reader BaseDim::findReader(const String& element) {
    static const std::pair<const char*, Reader> readers[] = {
        {AbsoluteDim::Element, read<AbsoluteDim>}, {UnifiedDim::Element, read<UnifiedDim>},
        {ImageDim::Element, read<ImageDim>},       {WidgetDim::Element, read<WidgetDim>},
        {FontDim::Element, read<FontDim>},         {PropertyDim::Element, read<PropertyDim>},
    };
    for (const auto& [name, reader] : readers)
        if (element == name) return reader;
    return nullptr;
}

float BaseDim::getValue(const Window& window, const Rect* container) const {
    const float value = getValue_impl(window, container);
    if (!d_operand || d_dimOperator == DOP_NOOP) return value;
    const float operand = d_operand->getValue(window, container);
    switch (d_dimOperator) {
        case DOP_ADD:
            return value + operand;
        case DOP_SUBTRACT:
            return value - operand;
        case DOP_MULTIPLY:
            return value * operand;
        case DOP_DIVIDE:
            return operand == 0 ? 0 : value / operand;
        default:
            return value;
    }
}

BaseDim::Ptr BaseDim::clone() const {
    Ptr copy = clone_impl();
    copy->d_dimOperator = d_dimOperator;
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
    if (d_what == DT_INVALID) throwUnknown("UnifiedDim");
    const Size size = container ? container->getSize() : window.getPixelSize();
    return d_value.asAbsolute(isVertical(d_what) ? size.d_height : size.d_width);
}

float ImageDim::getValue_impl(const Window&, const Rect*) const {
    const Image* const found = ImagesetManager::getSingleton().findImage(d_imageset, d_image);
    if (!found) {
        logOnce(Errors, "ImageDim::getValue - There is no image '", d_image, "' in imageset '",
                d_imageset, "'.");
        return 0;
    }
    const Image& image = *found;
    switch (d_what) {
        case DT_WIDTH:
            return image.getWidth();
        case DT_HEIGHT:
            return image.getHeight();
        case DT_X_OFFSET:
            return image.getOffsets().d_x;
        case DT_Y_OFFSET:
            return image.getOffsets().d_y;
        case DT_LEFT_EDGE:
        case DT_X_POSITION:
            return image.getSourceTextureArea().d_left;
        case DT_TOP_EDGE:
        case DT_Y_POSITION:
            return image.getSourceTextureArea().d_top;
        case DT_RIGHT_EDGE:
            return image.getSourceTextureArea().d_right;
        case DT_BOTTOM_EDGE:
            return image.getSourceTextureArea().d_bottom;
        default:
            throwUnknown("ImageDim");
    }
}

float WidgetDim::getValue_impl(const Window& window, const Rect*) const {
    const Window& widget = getWidget(window, d_widgetName);
    const URect& area = widget.getArea();
    switch (d_what) {
        case DT_WIDTH:
            return widget.getPixelSize().d_width;
        case DT_HEIGHT:
            return widget.getPixelSize().d_height;
        case DT_LEFT_EDGE:
        case DT_X_POSITION:
            return area.d_min.d_x.asAbsolute(widget.getParentPixelWidth());
        case DT_TOP_EDGE:
        case DT_Y_POSITION:
            return area.d_min.d_y.asAbsolute(widget.getParentPixelHeight());
        case DT_RIGHT_EDGE:
            return area.d_max.d_x.asAbsolute(widget.getParentPixelWidth());
        case DT_BOTTOM_EDGE:
            return area.d_max.d_y.asAbsolute(widget.getParentPixelHeight());
        case DT_X_OFFSET:
        case DT_Y_OFFSET:
            logLine(Standard, "WigetDim::getValue - Nonsensical DimensionType of DT_",
                    d_what == DT_X_OFFSET ? "X" : "Y", "_OFFSET specified!  returning 0.0f");
            return 0;
        default:
            throwUnknown("WidgetDim");
    }
}

float FontDim::getValue_impl(const Window& window, const Rect*) const {
    const Window& widget = getWidget(window, d_childSuffix);
    Font* const font =
        d_font.empty() ? widget.getFont() : FontManager::getSingleton().findForDrawing(d_font);
    if (!font) return d_padding;
    switch (d_metric) {
        case FMT_LINE_SPACING:
            return font->getLineSpacing() + d_padding;
        case FMT_BASELINE:
            return font->getBaseline() + d_padding;
        case FMT_HORZ_EXTENT:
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
        case DT_INVALID:
            return PropertyHelper::stringToFloat(value);
        case DT_WIDTH:
            return PropertyHelper::stringToUDim(value).asAbsolute(size.d_width);
        case DT_HEIGHT:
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
    area.d_right = d_rightOrWidthDim.getValue(window, container) +
                   (d_rightOrWidthDim.getDimensionType() == DT_WIDTH ? area.d_left : origin.d_x);
    area.d_bottom = d_bottomOrHeightDim.getValue(window, container) +
                    (d_bottomOrHeightDim.getDimensionType() == DT_HEIGHT ? area.d_top : origin.d_y);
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
