// The shader programs, by name, and the stack that says which one draws. GL thread only.
//
//   ShaderPositionColor             vertex colour
//   ShaderPositionTextureColor      vertex colour x texel
//   ShaderPositionTextureColorEtc   the same; the texel's alpha comes from the texture on unit 1
//   ShaderPositionTextureColorGray  the same; where v is below "u_f_verticle" the texel is grey
//   ShaderPositionTextureColorX     vertex colour and texel joined by "u_tss_color_op" (ColorOp)
//   ShaderPositionTextureColorXEtc  the same; the texel's alpha comes from the texture on unit 1
#pragma once

#include <GLES2/gl2.h>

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
    constexpr Program(std::string_view name, const char* texel, const char* join)
        : name_(name), texel_(texel), join_(join) {}

    std::string_view name() const { return name_; }

    // Cheapest between push and pop. The value stays until it is set again.
    void set(const char* uniform, float value);
    void set(const char* uniform, ColorOp value);

private:
    friend void useCurrentMatrices();
    friend void reloadShaders();

    void use();
    void build();
    template <class Set> void withUniform(const char* uniform, Set set);

    std::string_view name_;
    const char* texel_;
    const char* join_;
    GLuint id_ = 0;
    GLint matrix_ = -1;
    uint64_t transform_ = 0;
};

// Lives as long as the process, so hot code may keep it. An unknown name is the caller's mistake:
// std::out_of_range.
Program& shader(std::string_view name);

// The program draws, with the current matrices, until it is popped again.
void pushShader(Program& program);
inline void pushShader(std::string_view name) {
    pushShader(shader(name));
}
void popShader();

// For who changes the matrices between pushShader() and drawing.
void useCurrentMatrices();

// Builds the programs anew in the current context.
void reloadShaders();

}  // namespace platform
