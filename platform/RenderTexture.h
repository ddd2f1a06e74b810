// A texture to draw into. After a lost context it comes back transparent. GL thread only.
#pragma once

#include <memory>
#include <vector>

#include "platform/GlContext.h"
#include "platform/GlState.h"
#include "platform/Texture.h"

namespace platform {

class RenderTexture final : GlObject {
public:
    // RGBA, transparent. Null when GL cannot make one of this size.
    static std::unique_ptr<RenderTexture> create(int width, int height);
    ~RenderTexture();

    const std::shared_ptr<Texture>& texture() const { return texture_; }

    // Until end(), drawing goes here: the viewport is the texture, and the matrices make one unit a
    // pixel, with (0, 0) where the texture coordinates are (0, 0). May be nested,
    // within itself too.
    void begin();
    void begin(float red, float green, float blue, float alpha);
    // Brings back the framebuffer, viewport and matrices that begin() found.
    void end();

private:
    struct Outer {
        GLint framebuffer;
        gl::Rect viewport;
    };

    explicit RenderTexture(std::shared_ptr<Texture> texture);
    bool build();
    void restore() override;

    std::shared_ptr<Texture> texture_;
    GLuint framebuffer_ = 0;
    std::vector<Outer> outers_;  // one for each begin() that has not ended
};

}  // namespace platform
