#pragma once

#include <vector>

#include "engine/core/Types.h"
#include "engine/render/Renderer.h"

namespace Vendrake {

struct PSL;

// A picture that particle descriptions share.
struct PSPICHANDLESTRUCT {
    PSPICHANDLESTRUCT(Renderer& renderer, int picture, float size)
        : renderer(renderer), picture(picture), size(size) {}
    ~PSPICHANDLESTRUCT() { renderer.FreePicture(picture); }
    PSPICHANDLESTRUCT(const PSPICHANDLESTRUCT&) = delete;
    PSPICHANDLESTRUCT& operator=(const PSPICHANDLESTRUCT&) = delete;

    Renderer& renderer;
    const int picture;
    const float size;  // of its file, in megabytes
    uint32_t lastUse = 0;
};

// The frames of a particle description, as a grid in one picture. If the description has several
// pictures, these are drawn into a new one, the atlas.
struct PSTEXTUREINFOSTRUCT {
    using Pictures = std::vector<XHardRef<PSPICHANDLESTRUCT>>;

    // Returns null when no frames can be made from these pictures.
    static XHardRef<PSTEXTUREINFOSTRUCT> Make(Renderer& renderer, const PSL& psl,
                                              Pictures pictures);
    ~PSTEXTUREINFOSTRUCT() {
        if (atlas != 0) renderer.FreeRenderTarget(atlas);
    }
    PSTEXTUREINFOSTRUCT(const PSTEXTUREINFOSTRUCT&) = delete;
    PSTEXTUREINFOSTRUCT& operator=(const PSTEXTUREINFOSTRUCT&) = delete;

    int Picture() const { return atlas != 0 ? atlas : pictures.front()->picture; }
    void DrawAtlas() const;  // call it again when the atlas has lost its content

    Renderer& renderer;
    const Pictures pictures;
    int atlas = 0;
    int frameWidth = 0;
    int frameHeight = 0;
    int rows = 1;
    int columns = 1;
    int frames = 1;
    float size = 0;  // of the atlas, in megabits
    uint32_t lastUse = 0;

private:
    PSTEXTUREINFOSTRUCT(Renderer& renderer, Pictures pictures)
        : renderer(renderer), pictures(std::move(pictures)) {}
    bool DivideIntoFrames(const PSL& psl);
    bool GenPSTextureInfo();
};

}  // namespace Vendrake
