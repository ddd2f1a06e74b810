#pragma once

#include <string>

namespace Vendrake {

// The pixel shaders of the picture effects as HLSL texts, for editors that draw with that language.
// The game itself draws with those of platform/Shaders.h.
//
// Each has the entry "main", and reads its picture from sampler 0. Its parameters are the constant
// registers from c0 on, as its text says. Places are in parts of the picture, unless they are said
// to be on the screen.
class FXCode {
public:
    // Joins picture and vertex colour by a VKTEXCOLORBLEND_TYPE, and tints the result: the first
    // more, the second less with the distance from a light. Empty for an unknown operation.
    static void GetColorBanlanceShaderStr(int operation, std::string& out);
    static void GetColorBanlanceShaderStr_2(int operation, std::string& out);

    static void GetRadialblurShaderStr(std::string& out);
    static void GetEmbosspicShaderStr(std::string& out);
    static void GetGrayShaderStr(std::string& out);
    static void GetAlphaPicShaderStr(std::string& out);  // red wherever the picture covers
    static void GetDistortionShaderStr(std::string& out);
    static void GetOutlineShaderStr(std::string& out);
    static void GetGaussianBlurBlendShaderStr(std::string& out);
    static void Get2TextureBlendStr(std::string& out);  // with the picture of sampler 1
};

}  // namespace Vendrake
