// The shader programs, by name. pushShader() selects one for drawing, and popShader() returns to
// the one before. GL thread only.
//
//   ShaderPositionColor             vertex colour
//   ShaderPositionTextureColor      vertex colour x texel
//   ShaderPositionTextureColorGray  the same, but the texel is grey where the texture coordinate v
//                                   is below "u_f_verticle"
//   ShaderPositionTextureColorMask  vertex colour x texel; the alpha is also multiplied by the
//                                   mask's. The mask is the part "u_mask_part" of the texture on
//                                   unit 2
//   ShaderPositionTextureColorX     vertex colour and texel, joined by "u_tss_color_op" (ColorOp)
//
// Each of the last four also exists with "Etc" at the end of its name. It then takes the texel's
// alpha from the texture on unit 1.
#pragma once

#include <GLES2/gl2.h>

#include <array>
#include <cstdint>
#include <string_view>

namespace platform {

// How ShaderPositionTextureColorX joins the colours of texel and vertex. It always multiplies their
// alphas.
enum class ColorOp : int {
    Modulate,
    Texture,
    Vertex,
    Add,
    Subtract,  // texel minus vertex colour
    AddSmooth,
    AddSigned,
    Modulate2,
};

class Program {
public:
    constexpr Program(std::string_view name, const char* texel, const char* color)
        : name_(name), texel_(texel), color_(color) {}

    std::string_view name() const { return name_; }

    // Selects this program for drawing, with the current matrices. pushShader() and popShader() do
    // that for the program on top of the stack. If the matrices change before you draw, call use()
    // again.
    void use();
    // These set a uniform, and select the program too. The uniform keeps the value until the next
    // set() or a lost context.
    void set(const char* uniform, float value);
    void set(const char* uniform, ColorOp value);
    void set(const char* uniform, const std::array<float, 4>& value);

private:
    friend void reloadShaders();

    void build();

    std::string_view name_;
    const char* texel_;  // GLSL source of vec4 texel(); empty when color() uses no texture
    const char* color_;  // GLSL source of vec4 color()
    GLuint id_ = 0;
    GLint matrix_ = -1;
    uint64_t transform_ = 0;
};

// The program is never destroyed, so callers may keep the reference. Throws std::out_of_range for
// an unknown name.
Program& shader(std::string_view name);

void pushShader(Program& program);
inline void pushShader(std::string_view name) {
    pushShader(shader(name));
}
// Removes the last pushed program from the stack, and selects the one below it, if any.
void popShader();
// Selects the program on top of the stack again, if any, after Program::use() has selected another
// one.
void useTopShader();

// Forgets the programs of a lost context; each is built anew when it is next used.
void reloadShaders();

}  // namespace platform
