// The shader programs, by name, and the stack that says which one draws. GL thread only.
//
//   ShaderPositionColor                vertex colour
//   ShaderPositionTextureColor         vertex colour x texel
//   ShaderPositionTextureColorEtc      the same; the texel's alpha comes from the texture on unit 1
//   ShaderPositionTextureColorGray     the same; where v is below "u_f_verticle" the texel is grey
//   ShaderPositionTextureColorGrayEtc  the same; the texel's alpha comes from the texture on unit 1
//   ShaderPositionTextureColorMask     vertex colour x texel x the alpha of the texture on unit 2,
//                                      whose part "u_mask_part" lies over the whole of the first
//   ShaderPositionTextureColorMaskEtc  the same; the texel's alpha comes from the texture on unit 1
//   ShaderPositionTextureColorX        vertex colour and texel joined by "u_tss_color_op" (ColorOp)
//   ShaderPositionTextureColorXEtc     the same; the texel's alpha comes from the texture on unit 1
#pragma once

#include <GLES2/gl2.h>

#include <array>
#include <cstdint>
#include <string_view>

namespace platform {

// Alpha is multiplied whatever the operation.
enum class ColorOp : int {
    Modulate,
    Texture,
    Vertex,
    Add,
    Subtract,  // the vertex colour from the texel
    AddSmooth,
    AddSigned,
    Modulate2,
};

class Program {
public:
    constexpr Program(std::string_view name, const char* texel, const char* color)
        : name_(name), texel_(texel), color_(color) {}

    std::string_view name() const { return name_; }

    // From now on this program draws, with the current matrices. pushShader() and popShader() do
    // it by themselves; more is needed only when the matrices change before the drawing.
    void use();
    // These use the program too. A value stays until it is set again.
    void set(const char* uniform, float value);
    void set(const char* uniform, ColorOp value);
    void set(const char* uniform, const std::array<float, 4>& value);

private:
    friend void reloadShaders();

    void build();

    std::string_view name_;
    const char* texel_;  // GLSL: vec4 texel()
    const char* color_;  // GLSL: vec4 color()
    GLuint id_ = 0;
    GLint matrix_ = -1;
    uint64_t transform_ = 0;
};

// Lives as long as the process, so hot code may keep it. An unknown name is the caller's mistake:
// std::out_of_range.
Program& shader(std::string_view name);

void pushShader(Program& program);
inline void pushShader(std::string_view name) {
    pushShader(shader(name));
}
// Back to the program before it.
void popShader();
// Back to the pushed program, after another one was used without being pushed.
void useTopShader();

// Forgets the programs of a lost context; each is built anew when it is next used.
void reloadShaders();

}  // namespace platform
