#pragma once

#include <array>
#include <vector>

#include "engine/render/Renderer.h"
#include "platform/GlState.h"
#include "platform/Shaders.h"
#include "platform/Texture.h"

namespace Vendrake {

// Sets the vertices for the next draw call of GL.
void setVertices(const TCT1VERTEX* vertices);
// Draws quads immediately, with the current state of GL. Each quad has four vertices, in the order
// of its outline. `count` is the number of vertices.
void drawQuads(const TCT1VERTEX* vertices, size_t count);

// Draws pictures with few draw calls. Successive pictures with the same Look and the same transform
// are drawn together; the order of drawing never changes.
class QuadBatch final : platform::gl::HeldDrawing {
public:
    struct Look {
        platform::gl::Blend blend;
        GLuint texture;
        GLuint alpha;  // texture with the alpha channel, or 0
        bool grey;
        float greyLimit;                  // grey where the texture coordinate v is less than this
        GLuint mask = 0;                  // texture whose alpha masks the picture, or 0
        std::array<float, 4> maskPart{};  // used part of the mask, 0 to 1: left, top, right, bottom
        bool operator==(const Look& o) const {
            return blend == o.blend && texture == o.texture && alpha == o.alpha && grey == o.grey &&
                   greyLimit == o.greyLimit && mask == o.mask && maskPart == o.maskPart;
        }
    };

    ~QuadBatch() { platform::gl::drawHeld(); }

    // Adds a quad, and returns its four vertices. The caller fills them in.
    TCT1VERTEX* add(const Look& look);

private:
    void begin(const Look& look);
    void draw() override;

    std::vector<TCT1VERTEX> vertices_;
    Look look_{};
    uint64_t transform_ = 0;
};

}  // namespace Vendrake
