#pragma once

namespace Vendrake {

// The values of DrawPictureParam::blend: how a picture is combined with the screen. Any other
// number keeps the current blending of GL.
enum PictureBlend {
    BLEND_ALPHA = 0,
    BLEND_ADD = 1,
    BLEND_COPY = 2,
    BLEND_ADD_ALPHA = 3,  // adds the colour multiplied by the alpha
    BLEND_HIGHLIGHT = 4,  // for highlighted objects; keeps the current blending
    BLEND_MULTIPLY = 6
};

}  // namespace Vendrake
