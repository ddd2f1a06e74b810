#pragma once
// The ways to place images and texts in their areas. SkinXMLHelper.h converts these values from and
// to their names in look files.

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
