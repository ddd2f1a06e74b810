/*
 * Collects quads that share one state of GL and draws them with indexed calls. A new quad joins
 * the waiting ones if its Look and the transform match; otherwise the state is set up first and
 * the batch is registered as held drawing. When it is drawn, the list is emptied, which forces a
 * fresh setup for the next quad.
 */
#include "engine/render/QuadBatch.h"

#include <algorithm>
#include <array>

#include "platform/Matrix.h"

namespace Vendrake {

namespace gl = platform::gl;

namespace {

// The highest index is 6000 * 4 - 1 = 23999, which fits into the 16 bits of an index.
constexpr size_t MaxQuads = 6000;  // per draw call

std::array<uint16_t, MaxQuads * 6> quadIndices() {
    std::array<uint16_t, MaxQuads * 6> indices;
    for (size_t quad = 0; quad < MaxQuads; ++quad)
        for (size_t i = 0; i < 6; ++i)
            indices[quad * 6 + i] = uint16_t(quad * 4 + std::array{0, 1, 2, 2, 3, 0}[i]);
    return indices;
}

platform::Program& programFor(const QuadBatch::Look& look) {
    static platform::Program* const programs[] = {
        &platform::shader("ShaderPositionTextureColor"),
        &platform::shader("ShaderPositionTextureColorEtc"),
        &platform::shader("ShaderPositionTextureColorGray"),
        &platform::shader("ShaderPositionTextureColorGrayEtc"),
        &platform::shader("ShaderPositionTextureColorMask"),
        &platform::shader("ShaderPositionTextureColorMaskEtc")};
    // Each pair holds the program without and with a separate alpha texture. A mask takes
    // precedence over grey: mask and alpha give 4 + 1 = 5.
    return *programs[(look.mask ? 4 : look.grey ? 2 : 0) + (look.alpha ? 1 : 0)];
}

}  // namespace

void setVertices(const TCT1VERTEX* vertices) {
    constexpr GLsizei Stride = sizeof *vertices;
    // GL keeps only these addresses, so the vertices must stay in place until the draw call.
    glVertexAttribPointer(gl::Position, 3, GL_FLOAT, GL_FALSE, Stride, &vertices->x);
    glVertexAttribPointer(gl::Color, 4, GL_UNSIGNED_BYTE, GL_TRUE, Stride, &vertices->colour);
    glVertexAttribPointer(gl::TexCoord, 2, GL_FLOAT, GL_FALSE, Stride, &vertices->u);
}

void drawQuads(const TCT1VERTEX* vertices, size_t count) {
    static const auto Indices = quadIndices();
    if (!gl::needsPixels()) return;
    // Each round moves the vertex pointer, so the indices can start from 0 again. Fewer than four
    // remaining vertices are ignored.
    while (count >= 4) {
        const size_t quads = std::min(count / 4, MaxQuads);
        gl::enableAttributes(gl::PositionColorTexCoord);
        setVertices(vertices);
        if (quads == 1) {
            glDrawArrays(GL_TRIANGLE_FAN, 0, 4);
        } else {
            glDrawElements(GL_TRIANGLES, GLsizei(quads * 6), GL_UNSIGNED_SHORT, Indices.data());
        }
        vertices += quads * 4;
        count -= quads * 4;
    }
}

TCT1VERTEX* QuadBatch::add(const Look& look) {
    const bool joins =
        !vertices_.empty() && look == look_ && transform_ == platform::currentTransform().version;
    if (!joins) begin(look);
    vertices_.resize(vertices_.size() + 4);
    // The pointer is valid only until the next add(), which may move the vertices.
    return &vertices_.back() - 3;
}

void QuadBatch::begin(const Look& look) {
    gl::blendFunc(look.blend.source, look.blend.destination);
    if (look.mask) gl::bindTexture(2, look.mask);
    if (look.alpha) gl::bindTexture(1, look.alpha);
    gl::bindTexture(0, look.texture);
    platform::Program& program = programFor(look);
    program.use();
    if (look.grey) program.set("u_f_verticle", look.greyLimit);
    if (look.mask) program.set("u_mask_part", look.maskPart);
    look_ = look;
    transform_ = platform::currentTransform().version;
    gl::hold(this);
}

void QuadBatch::draw() {
    drawQuads(vertices_.data(), vertices_.size());
    vertices_.clear();
    platform::useTopShader();
}

}  // namespace Vendrake
