/*
 * Assembles the GLSL programs from one vertex shader and from interchangeable fragment pieces:
 * texel() reads the texture, color() joins it with the vertex colour, and a common main() writes
 * the result. A program is built when it is first used, and an id_ of 0 means that it is not built
 * in this context. The stack holds pointers into the fixed array of programs, and its top is what
 * pushShader() and popShader() select.
 */
#include "platform/Shaders.h"

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/GlState.h"
#include "platform/Log.h"
#include "platform/Matrix.h"

namespace platform {

namespace {

constexpr char VertexSource[] = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_matrix;
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = u_matrix * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
})";

constexpr char FragmentHead[] = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform sampler2D u_alpha;
)";
constexpr char FragmentMain[] = "void main() { gl_FragColor = color(); }";

constexpr char NoTexel[] = "";
constexpr char PlainTexel[] = "vec4 texel() { return texture2D(u_texture, v_texCoord); }\n";
constexpr char EtcTexel[] = R"(vec4 texel() {
    return vec4(texture2D(u_texture, v_texCoord).rgb, texture2D(u_alpha, v_texCoord).a);
}
)";

constexpr char VertexColor[] = "vec4 color() { return v_color; }\n";
constexpr char Multiplied[] = "vec4 color() { return v_color * texel(); }\n";
// For example, the texel (0.9, 0.3, 0.0) becomes a grey of 1.2 x 0.333, about 0.4. A uniform
// starts at 0 after linking, so nothing turns grey until the limit is set.
constexpr char Grayed[] = R"(uniform float u_f_verticle;
vec4 color() {
    vec4 t = texel();
    if (v_texCoord.y < u_f_verticle) t.rgb = vec3((t.r + t.g + t.b) * 0.333);
    return v_color * t;
}
)";
// The mask part is given by two opposite corners, xy and zw. With the part (0.5, 0, 1, 0.5), the
// texture coordinate (0.5, 0.5) reads the mask at (0.75, 0.25).
constexpr char Masked[] = R"(uniform sampler2D u_mask;
uniform vec4 u_mask_part;
vec4 color() {
    float seen = texture2D(u_mask, mix(u_mask_part.xy, u_mask_part.zw, v_texCoord)).a;
    return v_color * texel() * vec4(1.0, 1.0, 1.0, seen);
}
)";
// The numbers are the values of ColorOp, so both must change together. Modulate, 0, has no branch
// and keeps the product. For a = b = 0.5, AddSmooth gives 0.75 and AddSigned gives 0.5.
constexpr char Joined[] = R"(uniform int u_tss_color_op;
vec4 color() {
    vec4 t = texel();
    vec3 a = t.rgb;
    vec3 b = v_color.rgb;
    vec3 c = a * b;
    if (u_tss_color_op == 1) c = a;
    else if (u_tss_color_op == 2) c = b;
    else if (u_tss_color_op == 3) c = a + b;
    else if (u_tss_color_op == 4) c = a - b;
    else if (u_tss_color_op == 5) c = a + b - a * b;
    else if (u_tss_color_op == 6) c = a + b - 0.5;
    else if (u_tss_color_op == 7) c = a * b * 2.0;
    return vec4(c, t.a * v_color.a);
}
)";

std::array<Program, 9> programs{{
    {"ShaderPositionTextureColor", PlainTexel, Multiplied},
    {"ShaderPositionTextureColorEtc", EtcTexel, Multiplied},
    {"ShaderPositionTextureColorGray", PlainTexel, Grayed},
    {"ShaderPositionTextureColorGrayEtc", EtcTexel, Grayed},
    {"ShaderPositionTextureColorMask", PlainTexel, Masked},
    {"ShaderPositionTextureColorMaskEtc", EtcTexel, Masked},
    {"ShaderPositionTextureColorX", PlainTexel, Joined},
    {"ShaderPositionTextureColorXEtc", EtcTexel, Joined},
    {"ShaderPositionColor", NoTexel, VertexColor},
}};

std::vector<Program*> stack;

void attach(GLuint program, GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    // The result is not checked here: a shader that does not compile makes the link in build()
    // fail, which is logged there.
    glCompileShader(shader);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // GL frees it together with the program
}

}  // namespace

void Program::build() {
    id_ = glCreateProgram();
    attach(id_, GL_VERTEX_SHADER, VertexSource);
    attach(id_, GL_FRAGMENT_SHADER, std::string(FragmentHead) + texel_ + color_ + FragmentMain);
    // Attribute locations take effect only at the next link, so they are bound before it.
    glBindAttribLocation(id_, gl::Position, "a_position");
    glBindAttribLocation(id_, gl::Color, "a_color");
    glBindAttribLocation(id_, gl::TexCoord, "a_texCoord");
    glLinkProgram(id_);

    GLint linked = GL_FALSE;
    glGetProgramiv(id_, GL_LINK_STATUS, &linked);
    // id_ stays set after a failure, so the program is not built and logged again at each use.
    // reloadShaders() gives it another try.
    if (!linked) {
        std::array<char, 512> why{};
        glGetProgramInfoLog(id_, why.size(), nullptr, why.data());
        log(LogPriority::Error, "main", "%s does not link: %s", name_.data(), why.data());
        return;
    }
    matrix_ = glGetUniformLocation(id_, "u_matrix");
    // A newly linked program has no matrix yet, so the version uploaded to its predecessor no
    // longer counts.
    transform_ = 0;
    gl::useProgram(id_);
    // Samplers start at unit 0, which suits u_texture. A program that does not use one of these
    // two gets location -1, which GL ignores.
    glUniform1i(glGetUniformLocation(id_, "u_alpha"), 1);
    glUniform1i(glGetUniformLocation(id_, "u_mask"), 2);
}

void Program::use() {
    if (id_ == 0) build();
    gl::useProgram(id_);
    const Transform& transform = currentTransform();
    // Each program has its own copy of the matrix uniform, and so remembers for itself which
    // version it holds. Drawing again with unchanged matrices uploads nothing.
    if (transform.version == transform_) return;
    glUniformMatrix4fv(matrix_, 1, GL_FALSE, transform.matrix.m.data());
    transform_ = transform.version;
}

void Program::set(const char* uniform, float value) {
    // glUniform calls act on the selected program, so it must be built and selected first.
    use();
    glUniform1f(glGetUniformLocation(id_, uniform), value);
}

void Program::set(const char* uniform, ColorOp value) {
    use();
    glUniform1i(glGetUniformLocation(id_, uniform), static_cast<GLint>(value));
}

void Program::set(const char* uniform, const std::array<float, 4>& value) {
    use();
    glUniform4fv(glGetUniformLocation(id_, uniform), 1, value.data());
}

Program& shader(std::string_view name) {
    for (Program& program : programs) {
        if (program.name() == name) return program;
    }
    throw std::out_of_range("no shader " + std::string(name));
}

void pushShader(Program& program) {
    stack.push_back(&program);
    program.use();
}

void popShader() {
    if (stack.empty()) return;
    stack.pop_back();
    useTopShader();
}

void useTopShader() {
    if (!stack.empty()) stack.back()->use();
}

void reloadShaders() {
    // The ids died with their context, so they are dropped without being deleted. The stack stays,
    // and its top program is rebuilt at once.
    for (Program& program : programs) program.id_ = 0;
    useTopShader();
}

}  // namespace platform
