#pragma once
// How looks and texts fill their areas. The values' texts, as look files and window properties have
// them, are in SkinXMLHelper.h.

namespace GUI {

enum class VerticalFormatting { TopAligned, CentreAligned, BottomAligned, Stretched, Tiled };

enum class HorizontalFormatting { LeftAligned, CentreAligned, RightAligned, Stretched, Tiled };

enum class VerticalTextFormatting { TopAligned, CentreAligned, BottomAligned };

enum class HorizontalTextFormatting {
    LeftAligned,
    RightAligned,
    CentreAligned,
    Justified,
    WordWrapLeftAligned,
    WordWrapRightAligned,
    WordWrapCentreAligned,
    WordWrapJustified
};

}  // namespace GUI
