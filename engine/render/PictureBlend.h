#pragma once

namespace Vendrake {

// How a picture is joined with what is on the screen: DrawPictureParam::blend. Any other number
// joins it as the picture before.
enum PictureBlend {
    BLEND_ALPHA = 0,
    BLEND_ADD = 1,
    BLEND_COPY = 2,
    BLEND_ADD_ALPHA = 3,  // adds it in proportion to its alpha
    BLEND_HIGHLIGHT = 4,  // for what is pointed at; nothing of its own in this renderer
    BLEND_MULTIPLY = 6
};

}  // namespace Vendrake
