#pragma once

#include <string>

namespace Vendrake {

// The pixel shaders of the picture effects as HLSL source. They are for editors that use that
// language; the game itself uses the shaders in platform/Shaders.h.
//
// The entry point of each shader is "main". It reads the picture from sampler 0. Its parameters are
// in the constant registers from c0 on; comments in the source explain them. Positions are parts of
// the picture's size, except for those on the screen.
class FXCode {
public:
    // Combines the picture with the vertex colour as the VKTEXCOLORBLEND_TYPE says, and tints the
    // result. With growing distance from a light, the first shader tints more, and the second less.
    // `out` is empty for an unknown operation.
    static void GetColorBanlanceShaderStr(int operation, std::string& out);
    static void GetColorBanlanceShaderStr_2(int operation, std::string& out);

    static void GetRadialblurShaderStr(std::string& out);
    static void GetEmbosspicShaderStr(std::string& out);
    static void GetGrayShaderStr(std::string& out);
    static void GetAlphaPicShaderStr(std::string& out);  // red where it is visible
    static void GetDistortionShaderStr(std::string& out);
    static void GetOutlineShaderStr(std::string& out);
    static void GetGaussianBlurBlendShaderStr(std::string& out);
    static void Get2TextureBlendStr(std::string& out);  // blends it with the picture of sampler 1
};

}  // namespace Vendrake
