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
    // Makes a transparent RGBA texture. Null when that fails, for example because the size is too
    // large.
    static std::unique_ptr<RenderTexture> create(int width, int height);
    ~RenderTexture();

    const std::shared_ptr<Texture>& texture() const { return texture_; }

    // Sends drawing into this texture until end(). One unit is one pixel, and (0, 0) is where the
    // texture coordinates are (0, 0). Calls may be nested, even for the same texture. With a
    // colour, the texture is first cleared to it.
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
