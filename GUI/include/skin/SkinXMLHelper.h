#pragma once

#include "GUI/include/skin/Dimensions.h"
#include "GUI/include/skin/Formatting.h"
#include "GUI/include/skin/ImageryComponents.h"
#include "GUI/include/Window.h"

namespace GUI {

// Converts the enumerations of looks from and to text. Case matters. An unknown text gives the
// first value, but Invalid for DimensionType and HorzExtent for FontMetricType.
class SkinXMLHelper {
public:
    template <class Enum> static Enum fromString(const String& text);
    template <class Enum> static const String& toString(Enum value);

    // The value of the window's property; `otherwise` if the property's name is empty.
    template <class Enum>
    static Enum fromProperty(const Window& window, const String& property, Enum otherwise) {
        return property.empty() ? otherwise : fromString<Enum>(window.getProperty(property));
    }

    static constexpr auto stringToVertFormat = &fromString<VerticalFormatting>;
    static constexpr auto stringToHorzFormat = &fromString<HorizontalFormatting>;
    static constexpr auto stringToVertAlignment = &fromString<VerticalAlignment>;
    static constexpr auto stringToHorzAlignment = &fromString<HorizontalAlignment>;
    static constexpr auto stringToDimensionType = &fromString<DimensionType>;
    static constexpr auto stringToVertTextFormat = &fromString<VerticalTextFormatting>;
    static constexpr auto stringToHorzTextFormat = &fromString<HorizontalTextFormatting>;
    static constexpr auto stringToFontMetricType = &fromString<FontMetricType>;
    static constexpr auto stringToDimensionOperator = &fromString<DimensionOperator>;
    static constexpr auto stringToFrameImageComponent = &fromString<FrameImageComponent>;

    static constexpr auto vertFormatToString = &toString<VerticalFormatting>;
    static constexpr auto horzFormatToString = &toString<HorizontalFormatting>;
    static constexpr auto vertAlignmentToString = &toString<VerticalAlignment>;
    static constexpr auto horzAlignmentToString = &toString<HorizontalAlignment>;
    static constexpr auto dimensionTypeToString = &toString<DimensionType>;
    static constexpr auto vertTextFormatToString = &toString<VerticalTextFormatting>;
    static constexpr auto horzTextFormatToString = &toString<HorizontalTextFormatting>;
    static constexpr auto fontMetricTypeToString = &toString<FontMetricType>;
    static constexpr auto dimensionOperatorToString = &toString<DimensionOperator>;
    static constexpr auto frameImageComponentToString = &toString<FrameImageComponent>;
};

}  // namespace GUI
