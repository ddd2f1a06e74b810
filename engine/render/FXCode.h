#pragma once

#include <string>

namespace Vendrake {

// The pixel shaders of the picture effects as HLSL source. The game itself draws with the GLSL
// shaders in platform/Shaders.h.
//
// The entry point of each shader is "main". It reads the picture from sampler 0. Its parameters are
// in the constant registers from c0 on; the source explains them. Positions in the picture go from
// 0 to 1; those on the screen are in pixels.
class FXCode {
public:
    // Combines the picture with the vertex colour by `operation`, a VKTEXCOLORBLEND_TYPE, and then
    // changes brightness, contrast and colour balance. The farther a pixel is from a light, the
    // stronger is this change in the first shader, and the weaker in the second. `out` is empty for
    // an unknown operation.
    static void GetColorBanlanceShaderStr(int operation, std::string& out);
    static void GetColorBanlanceShaderStr_2(int operation, std::string& out);

    static void GetRadialblurShaderStr(std::string& out);
    static void GetEmbosspicShaderStr(std::string& out);
    static void GetGrayShaderStr(std::string& out);
    static void GetAlphaPicShaderStr(std::string& out);  // red where the picture is visible
    static void GetDistortionShaderStr(std::string& out);
    static void GetOutlineShaderStr(std::string& out);
    static void GetGaussianBlurBlendShaderStr(std::string& out);
    static void Get2TextureBlendStr(std::string& out);  // blends the pictures of samplers 0 and 1
};

}  // namespace Vendrake
