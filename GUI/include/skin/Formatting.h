#pragma once
// How looks and texts fill their areas. The values' texts, as look files and window properties have
// them, are in SkinXMLHelper.h.

namespace GUI {

enum VerticalFormatting {
    VF_TOP_ALIGNED,
    VF_CENTRE_ALIGNED,
    VF_BOTTOM_ALIGNED,
    VF_STRETCHED,
    VF_TILED
};

enum HorizontalFormatting {
    HF_LEFT_ALIGNED,
    HF_CENTRE_ALIGNED,
    HF_RIGHT_ALIGNED,
    HF_STRETCHED,
    HF_TILED
};

enum VerticalTextFormatting { VTF_TOP_ALIGNED, VTF_CENTRE_ALIGNED, VTF_BOTTOM_ALIGNED };

enum HorizontalTextFormatting {
    HTF_LEFT_ALIGNED,
    HTF_RIGHT_ALIGNED,
    HTF_CENTRE_ALIGNED,
    HTF_JUSTIFIED,
    HTF_WORDWRAP_LEFT_ALIGNED,
    HTF_WORDWRAP_RIGHT_ALIGNED,
    HTF_WORDWRAP_CENTRE_ALIGNED,
    HTF_WORDWRAP_JUSTIFIED
};

}  // namespace GUI
