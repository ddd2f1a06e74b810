#pragma once
// The small expressions with which look files describe areas in a window.
#include <memory>

#include "GUI/include/Rect.h"
#include "GUI/include/String.h"
#include "GUI/include/UDim.h"

namespace GUI {

class Window;
class XMLAttributes;
class XMLSerializer;

enum class DimensionType {
    LeftEdge,
    XPosition,
    TopEdge,
    YPosition,
    RightEdge,
    BottomEdge,
    Width,
    Height,
    XOffset,
    YOffset,
    Invalid
};

enum class DimensionOperator { Noop, Add, Subtract, Multiply, Divide };

enum class FontMetricType { LineSpacing, Baseline, HorzExtent };

// A number that is computed for a window. It can be followed by an operator and an operand. The
// operand's own operator is applied first, so a chain is evaluated from right to left, without
// precedence: a * b - c means a * (b - c).
class BaseDim {
public:
    using Ptr = std::unique_ptr<BaseDim>;

    virtual ~BaseDim() = default;

    // The fraction of a UnifiedDim refers to the size of `container`, or to the window's size if
    // `container` is null.
    float getValue(const Window& window, const Rect* container = nullptr) const;

    DimensionOperator getDimensionOperator() const { return d_dimOperator; }
    void setDimensionOperator(DimensionOperator op) { d_dimOperator = op; }
    const BaseDim* getOperand() const { return d_operand.get(); }
    void setOperand(Ptr operand) { d_operand = std::move(operand); }

    Ptr clone() const;  // with all operands
    void writeXMLToStream(XMLSerializer& xml) const;

    // findReader() returns the function that creates a dimension from this XML element of a look
    // file. It returns null if the element is not a dimension.
    using Reader = Ptr (*)(const XMLAttributes& attributes);
    static Reader findReader(const String& element);

protected:
    BaseDim() = default;
    BaseDim(const BaseDim&) {}  // copies neither the operator nor the operand

private:
    virtual float getValue_impl(const Window& window, const Rect* container) const = 0;
    virtual Ptr clone_impl() const = 0;
    virtual void writeXMLElement_impl(XMLSerializer& xml) const = 0;

    DimensionOperator d_dimOperator = DimensionOperator::Noop;
    Ptr d_operand;
};

// Base class of each kind of dimension. It copies the dimension, and writes it as XML. Each kind
// lists its XML attributes in fields().
template <class Kind> class DimKind : public BaseDim {
    Ptr clone_impl() const final { return std::make_unique<Kind>(static_cast<const Kind&>(*this)); }
    void writeXMLElement_impl(XMLSerializer& xml) const final;
};

class AbsoluteDim : public DimKind<AbsoluteDim> {
public:
    static constexpr const char* Element = "AbsoluteDim";
    explicit AbsoluteDim(float value = 0) : d_val(value) {}
    void setValue(float value) { d_val = value; }
    template <class Archive> void fields(Archive& a) { a("value", d_val); }

private:
    float getValue_impl(const Window&, const Rect*) const override { return d_val; }
    float d_val;
};

// A fraction of the window's (or container's) width or height, plus a number of pixels.
class UnifiedDim : public DimKind<UnifiedDim> {
public:
    static constexpr const char* Element = "UnifiedDim";
    UnifiedDim() = default;
    UnifiedDim(const UDim& value, DimensionType type) : d_value(value), d_what(type) {}
    template <class Archive> void fields(Archive& a) {
        a.optional("scale", d_value.d_scale);
        a.optional("offset", d_value.d_offset);
        a("type", d_what);
    }

private:
    float getValue_impl(const Window& window, const Rect* container) const override;
    UDim d_value;
    DimensionType d_what = DimensionType::Invalid;
};

// The size or offset of an image, or an edge of the area that it takes on its texture.
class ImageDim : public DimKind<ImageDim> {
public:
    static constexpr const char* Element = "ImageDim";
    ImageDim() = default;
    ImageDim(const String& imageset, const String& image, DimensionType type)
        : d_imageset(imageset), d_image(image), d_what(type) {}
    void setSourceImage(const String& imageset, const String& image) {
        d_imageset = imageset;
        d_image = image;
    }
    void setSourceDimension(DimensionType type) { d_what = type; }
    template <class Archive> void fields(Archive& a) {
        a("imageset", d_imageset);
        a("image", d_image);
        a("dimension", d_what);
    }

private:
    float getValue_impl(const Window& window, const Rect* container) const override;
    String d_imageset;
    String d_image;
    DimensionType d_what = DimensionType::Invalid;
};

// The size or an edge of the window itself, or of its child widget with the given name suffix.
class WidgetDim : public DimKind<WidgetDim> {
public:
    static constexpr const char* Element = "WidgetDim";
    WidgetDim() = default;
    WidgetDim(const String& widget, DimensionType type) : d_widgetName(widget), d_what(type) {}
    void setWidgetName(const String& suffix) { d_widgetName = suffix; }
    void setSourceDimension(DimensionType type) { d_what = type; }
    template <class Archive> void fields(Archive& a) {
        a.optional("widget", d_widgetName);
        a("dimension", d_what);
    }

private:
    float getValue_impl(const Window& window, const Rect* container) const override;
    String d_widgetName;
    DimensionType d_what = DimensionType::Invalid;
};

// The line spacing or baseline of a font, or the width of a text in that font, plus a padding in
// pixels. If no font or text is given, the widget's own is used.
class FontDim : public DimKind<FontDim> {
public:
    static constexpr const char* Element = "FontDim";
    FontDim() = default;
    FontDim(const String& widget, const String& font, const String& text, FontMetricType metric,
            float padding = 0)
        : d_font(font), d_text(text), d_childSuffix(widget), d_metric(metric), d_padding(padding) {}
    template <class Archive> void fields(Archive& a) {
        a.optional("widget", d_childSuffix);
        a.optional("font", d_font);
        a.optional("string", d_text);
        a.optional("padding", d_padding);
        a("type", d_metric);
    }

private:
    float getValue_impl(const Window& window, const Rect* container) const override;
    String d_font;
    String d_text;
    String d_childSuffix;
    FontMetricType d_metric = FontMetricType::HorzExtent;
    float d_padding = 0;
};

// The value of a window's property. Without a type the property is a plain number; with the type
// Width or Height it is a UDim, a fraction of that size plus pixels.
class PropertyDim : public DimKind<PropertyDim> {
public:
    static constexpr const char* Element = "PropertyDim";
    PropertyDim() = default;
    PropertyDim(const String& widget, const String& property,
                DimensionType type = DimensionType::Invalid)
        : d_property(property), d_childSuffix(widget), d_type(type) {}
    template <class Archive> void fields(Archive& a) {
        a.optional("widget", d_childSuffix);
        a("name", d_property);
        a.optional("type", d_type);
    }

private:
    float getValue_impl(const Window& window, const Rect* container) const override;
    String d_property;
    String d_childSuffix;
    DimensionType d_type = DimensionType::Invalid;
};

// One edge of an area, or its width or height.
class Dimension {
public:
    Dimension() = default;
    Dimension(const BaseDim& value, DimensionType type)
        : d_baseDim(value.clone()), d_dimType(type) {}
    Dimension(const Dimension& other)
        : d_baseDim(other.d_baseDim ? other.d_baseDim->clone() : nullptr),
          d_dimType(other.d_dimType) {}
    Dimension(Dimension&&) = default;
    Dimension& operator=(Dimension other) {
        d_baseDim = std::move(other.d_baseDim);
        d_dimType = other.d_dimType;
        return *this;
    }

    const BaseDim* getBaseDimension() const { return d_baseDim.get(); }
    void setBaseDimension(BaseDim::Ptr value) { d_baseDim = std::move(value); }
    DimensionType getDimensionType() const { return d_dimType; }
    void setDimensionType(DimensionType type) { d_dimType = type; }

    // Returns 0 if no value has been set.
    float getValue(const Window& window, const Rect* container) const {
        return d_baseDim ? d_baseDim->getValue(window, container) : 0;
    }
    void writeXMLToStream(XMLSerializer& xml) const;

private:
    BaseDim::Ptr d_baseDim;
    DimensionType d_dimType = DimensionType::Invalid;
};

// An area of a window. getPixelRect() returns it in pixels, measured from the window's top left
// corner. If a container is given, the area is placed relative to the container.
class ComponentArea {
public:
    Rect getPixelRect(const Window& window) const { return pixelRect(window, nullptr); }
    Rect getPixelRect(const Window& window, const Rect& container) const {
        return pixelRect(window, &container);
    }

    // The area can come from a property of the window instead of the four dimensions. It then
    // ignores the container.
    bool isAreaFetchedFromProperty() const { return !d_areaPropertySource.empty(); }
    const String& getAreaPropertySource() const { return d_areaPropertySource; }
    void setAreaPropertySource(const String& property) { d_areaPropertySource = property; }

    void writeXMLToStream(XMLSerializer& xml) const;

    Dimension d_leftDim;
    Dimension d_topDim;
    Dimension d_rightOrWidthDim;
    Dimension d_bottomOrHeightDim;

private:
    Rect pixelRect(const Window& window, const Rect* container) const;

    String d_areaPropertySource;
};

}  // namespace GUI
