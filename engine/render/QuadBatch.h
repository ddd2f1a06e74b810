#pragma once

#include <array>
#include <vector>

#include "engine/render/Renderer.h"
#include "platform/GlState.h"
#include "platform/Shaders.h"
#include "platform/Texture.h"

namespace Vendrake {

// Takes the vertices of what is drawn next from here.
void setVertices(const TCT1VERTEX* vertices);
// Draws quads now, in the state that GL is in. Four vertices each, around the quad.
void drawQuads(const TCT1VERTEX* vertices, size_t count);

// Draws pictures in as few calls as their order allows: those that follow one another and look
// alike go out together.
class QuadBatch final : platform::gl::HeldDrawing {
public:
    struct Look {
        platform::gl::Blend blend;
        GLuint texture;
        GLuint alpha;  // the texture that holds its alpha, or 0
        bool grey;
        float greyLimit;                  // texture coordinate above which it is grey
        GLuint mask = 0;                  // the texture that it is seen through, or 0
        std::array<float, 4> maskPart{};  // left, top, right, bottom
        bool operator==(const Look& o) const {
            return blend == o.blend && texture == o.texture && alpha == o.alpha && grey == o.grey &&
                   greyLimit == o.greyLimit && mask == o.mask && maskPart == o.maskPart;
        }
    };

    ~QuadBatch() { platform::gl::drawHeld(); }

    // The vertices of one more quad, for the caller to fill in.
    TCT1VERTEX* add(const Look& look);

private:
    void begin(const Look& look);
    void draw() override;

    std::vector<TCT1VERTEX> vertices_;
    Look look_{};
    uint64_t transform_ = 0;
};

}  // namespace Vendrake
