/*
 * Converts the enumeration values used in looks to their names and back. Each enumeration has one
 * table, in which the position of a name is the number of its value, so fromString searches the
 * table and toString indexes it. Neither reports an error: text or a number outside the table
 * gives a fallback. The templates are defined here, and the instantiations at the end provide them
 * to other source files.
 */
#include "GUI/include/skin/SkinXMLHelper.h"

#include <array>
#include <type_traits>

namespace GUI {

namespace {

// The names of the values of an enumeration, in the order of the values.
template <class Enum> struct Names;

template <> struct Names<VerticalFormatting> {
    static inline const std::array<String, 5> All{"TopAligned", "CentreAligned", "BottomAligned",
                                                  "Stretched", "Tiled"};
};
template <> struct Names<HorizontalFormatting> {
    static inline const std::array<String, 5> All{"LeftAligned", "CentreAligned", "RightAligned",
                                                  "Stretched", "Tiled"};
};
template <> struct Names<VerticalAlignment> {
    static inline const std::array<String, 3> All{"TopAligned", "CentreAligned", "BottomAligned"};
};
template <> struct Names<HorizontalAlignment> {
    static inline const std::array<String, 3> All{"LeftAligned", "CentreAligned", "RightAligned"};
};
// Shares the table of VerticalAlignment, so the values of both enumerations must keep the same
// order.
template <> struct Names<VerticalTextFormatting> : Names<VerticalAlignment> {};
// The order differs from HorizontalFormatting: "CentreAligned" is value 2 here but value 1 there.
template <> struct Names<HorizontalTextFormatting> {
    static inline const std::array<String, 8> All{"LeftAligned",           "RightAligned",
                                                  "CentreAligned",         "Justified",
                                                  "WordWrapLeftAligned",   "WordWrapRightAligned",
                                                  "WordWrapCentreAligned", "WordWrapJustified"};
};
// "Invalid" must stay last, because toString takes the last name for a number outside this table.
template <> struct Names<DimensionType> {
    static inline const std::array<String, 11> All{
        "LeftEdge", "XPosition", "TopEdge", "YPosition", "RightEdge", "BottomEdge",
        "Width",    "Height",    "XOffset", "YOffset",   "Invalid"};
};
template <> struct Names<DimensionOperator> {
    static inline const std::array<String, 5> All{"Noop", "Add", "Subtract", "Multiply", "Divide"};
};
template <> struct Names<FontMetricType> {
    static inline const std::array<String, 3> All{"LineSpacing", "Baseline", "HorzExtent"};
};
template <> struct Names<FrameImageComponent> {
    static inline const std::array<String, FrameImageCount> All{
        "Background", "TopLeftCorner", "TopRightCorner", "BottomLeftCorner", "BottomRightCorner",
        "LeftEdge",   "RightEdge",     "TopEdge",        "BottomEdge"};
};

// The fallback is value 0 unless specialised below. For example, unknown text read as a
// DimensionOperator gives the value named "Noop".
template <class Enum> constexpr Enum Unknown = Enum{};
template <> constexpr DimensionType Unknown<DimensionType> = DimensionType::Invalid;
template <> constexpr FontMetricType Unknown<FontMetricType> = FontMetricType::HorzExtent;

}  // namespace

template <class Enum> Enum SkinXMLHelper::fromString(const String& text) {
    const auto& names = Names<Enum>::All;
    for (size_t i = 0; i < names.size(); ++i)
        if (names[i] == text) return static_cast<Enum>(i);
    return Unknown<Enum>;
}

// The result refers to the static table. A negative value turns into a huge index in the cast, so
// the one comparison catches it too.
template <class Enum> const String& SkinXMLHelper::toString(Enum value) {
    const auto& names = Names<Enum>::All;
    const auto index = static_cast<size_t>(value);
    if (index < names.size()) return names[index];
    return std::is_same_v<Enum, DimensionType> ? names.back() : names.front();
}

// An enumeration needs both a Names table and a line here before other source files can link to
// its conversions.
#define INSTANTIATE(Enum)                                         \
    template Enum SkinXMLHelper::fromString<Enum>(const String&); \
    template const String& SkinXMLHelper::toString<Enum>(Enum);
INSTANTIATE(VerticalFormatting)
INSTANTIATE(HorizontalFormatting)
INSTANTIATE(VerticalAlignment)
INSTANTIATE(HorizontalAlignment)
INSTANTIATE(VerticalTextFormatting)
INSTANTIATE(HorizontalTextFormatting)
INSTANTIATE(DimensionType)
INSTANTIATE(DimensionOperator)
INSTANTIATE(FontMetricType)
INSTANTIATE(FrameImageComponent)
#undef INSTANTIATE

}  // namespace GUI
