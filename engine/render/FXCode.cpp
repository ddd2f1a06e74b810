/*
 * Supplies the source of pixel shaders in HLSL as text. Each method replaces what `out` held. The
 * two for colour balance join a common beginning, one line for the colour operation and an ending,
 * while the others return a fixed text. A caller has to bind the picture to sampler s0 and fill
 * the constant registers that the text names, since the shaders set no defaults.
 */
#include "engine/render/FXCode.h"

#include <iterator>

namespace Vendrake {
namespace {

constexpr const char* s_lpPSColorBalanceBegin = R"(
sampler2D picture : register(s0);
float4 pulls : register(c0);   // change of red, green and blue, -1 to 1; added brightness
float4 shaping : register(c1); // contrast: scale, offset; light: x and y on the screen

float3 balanced(float3 colour) {
    float3 room = lerp(colour, 1 - colour, step(0, pulls.rgb));
    return saturate((colour + pulls.rgb * room + pulls.a) * shaping.x + shaping.y);
}

float remoteness(float2 screen) {
    return clamp(length((screen - shaping.zw) / float2(1.5, 1)) / 250, 0.25, 1);
}

float4 main(float4 vertex : COLOR0, float2 place : TEXCOORD0, float4 screen : VPOS) : COLOR0 {
    float4 texel = tex2D(picture, place);
)";

// The line of the shader that combines the texel with the vertex colour, for each
// VKTEXCOLORBLEND_TYPE.
constexpr const char* s_lpPSColorOps[] = {
    "    float4 colour = texel * vertex;",
    "    float4 colour = float4(texel.rgb, vertex.a);",
    "    float4 colour = float4(vertex.rgb, texel.a);",
    "    float4 colour = float4(texel.rgb + vertex.rgb, texel.a * vertex.a);",
    "    float4 colour = float4(texel.rgb - vertex.rgb, texel.a * vertex.a);",
    "    float4 colour = float4(lerp(texel.rgb, 1, vertex.rgb), texel.a * vertex.a);",
    "    float4 colour = float4(texel.rgb + vertex.rgb - 0.5, texel.a * vertex.a);",
    "    float4 colour = texel * vertex * float4(2, 2, 2, 1);"};

// The operations can leave the range from 0 to 1, so the colour is limited before it is balanced.
// The balance works fully far from the light and by a quarter close to it.
constexpr const char* s_lpPSColorBalanceEnd = R"(
    colour = saturate(colour);
    return float4(lerp(colour.rgb, balanced(colour.rgb), remoteness(screen.xy)), colour.a);
}
)";

// The reverse of the ending above: three quarters of the balance close to the light, none far from
// it.
constexpr const char* s_lpPSColorBalanceEnd_2 = R"(
    colour = saturate(colour);
    return float4(lerp(balanced(colour.rgb), colour.rgb, remoteness(screen.xy)), colour.a);
}
)";

std::string colourBalance(int operation, const char* end) {
    // The cast turns a negative operation into a huge number, so one test covers both ends. An
    // unknown operation gives an empty text.
    if (size_t(operation) >= std::size(s_lpPSColorOps)) return {};
    return std::string(s_lpPSColorBalanceBegin) + s_lpPSColorOps[operation] + end;
}

}  // namespace

void FXCode::GetColorBanlanceShaderStr(int operation, std::string& out) {
    out = colourBalance(operation, s_lpPSColorBalanceEnd);
}

void FXCode::GetColorBanlanceShaderStr_2(int operation, std::string& out) {
    out = colourBalance(operation, s_lpPSColorBalanceEnd_2);
}

// Averages eight texels on the way to the centre, the first being the pixel's own. With a length
// of 0.1 and a distance of 0.7 they lie 0.01 apart. The product with blur.z comes before the
// division, which keeps i / 7 from being a division of integers.
void FXCode::GetRadialblurShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
float4 blur : register(c0);  // x and y of the centre; length, as a part of the distance to it

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    float4 sum = 0;
    for (int i = 0; i < 8; ++i) sum += tex2D(picture, lerp(place, blur.xy, blur.z * i / 7));
    return sum / 8;
}
)";
}

// Equal texels cancel out and leave the grey alone, while edges turn lighter or darker: 0.8 beside
// 0.6 with a grey of 0.5 gives 0.7. The alpha stays that of the picture.
void FXCode::GetEmbosspicShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
float4 emboss : register(c0);  // offset of the texel that is subtracted; grey of flat areas

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    float4 texel = tex2D(picture, place);
    return float4(texel.rgb - tex2D(picture, place + emboss.xy).rgb + emboss.z, texel.a);
}
)";
}

// The grey is the plain mean of the three colours. A pixel exactly on the border takes the lower
// tint, because step() is 1 for equal values.
void FXCode::GetGrayShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
float4 upper : register(c0);  // tint of the grey above the border
float4 lower : register(c1);  // tint of the grey below the border
float4 border : register(c2); // y of the border on the screen

float4 main(float2 place : TEXCOORD0, float4 screen : VPOS) : COLOR0 {
    float4 texel = tex2D(picture, place);
    float grey = (texel.r + texel.g + texel.b) / 3;
    return float4(grey, grey, grey, texel.a) * lerp(upper, lower, step(border.x, screen.y));
}
)";
}

// Any alpha above zero, however small, gives opaque red, and zero gives a fully clear pixel.
void FXCode::GetAlphaPicShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    return float4(1, 0, 0, 1) * sign(tex2D(picture, place).a);
}
)";
}

// Turn and wave both fade with the nearness, which is 1 at the centre and 0 from the radius
// outwards, so the picture joins its surroundings without a seam. The max() keeps a radius of zero
// from dividing by zero.
void FXCode::GetDistortionShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
float4 area : register(c0);  // x and y of the centre; radius; rotation at the centre in radians
float4 wave : register(c1);  // height as a part of the distance; number of crests; phase

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    float2 way = place - area.xy;
    float nearness = saturate(1 - length(way) / max(area.z, 0.000001));
    float turn = area.w * nearness;
    way = float2(way.x * cos(turn) - way.y * sin(turn), way.x * sin(turn) + way.y * cos(turn));
    way *= 1 + wave.x * nearness * sin(6.283185 * wave.y * nearness + wave.z);
    return tex2D(picture, area.xy + way);
}
)";
}

// Adds up the alpha of the eight neighbours and takes off nine times the pixel's own. An opaque
// pixel gets at most 8 - 9 and so no outline, while a clear one with a single opaque neighbour
// gets the full colour.
void FXCode::GetOutlineShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
float4 texelSize : register(c0);
float4 outline : register(c1);  // colour of the outline

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    float around = 0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x)
            if (x != 0 || y != 0) around += tex2D(picture, place + float2(x, y) * texelSize.xy).a;
    return outline * saturate(around - 9 * tex2D(picture, place).a);
}
)";
}

// Blends the picture with its own blur from nine texels. The weights add up to almost exactly 1,
// so the blur keeps the brightness, and an even grey of 0.5 comes out unchanged in both modes.
// Values of blur.z between 0 and 1 mix the two.
void FXCode::GetGaussianBlurBlendShaderStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
float4 blur : register(c0);  // width and height of a texel; 0: soft light, 1: overlay

float3 pair(float2 place, float2 way) {
    return tex2D(picture, place + way * blur.xy).rgb + tex2D(picture, place - way * blur.xy).rgb;
}

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    float4 texel = tex2D(picture, place);
    float3 base = texel.rgb;
    float3 top = 0.250131 * base +
                 0.125 * (pair(place, float2(1, 0)) + pair(place, float2(0, 1))) +
                 0.062467 * (pair(place, float2(1, 1)) + pair(place, float2(1, -1)));
    float3 softLight = (1 - 2 * top) * base * base + 2 * top * base;
    float3 overlay = lerp(2 * base * top, 1 - 2 * (1 - base) * (1 - top), step(0.5, base));
    return float4(lerp(softLight, overlay, blur.z), texel.a);
}
)";
}

// Reads both pictures at the same coordinates and mixes their alpha too. A share of 0.25 keeps
// three quarters of the first.
void FXCode::Get2TextureBlendStr(std::string& out) {
    out = R"(
sampler2D picture : register(s0);
sampler2D second : register(s1);
float4 share : register(c0);  // weight of the second picture, 0 to 1

float4 main(float2 place : TEXCOORD0) : COLOR0 {
    return lerp(tex2D(picture, place), tex2D(second, place), share.x);
}
)";
}

}  // namespace Vendrake
