/*
 * Lays out the frames of a particle description as a grid of equal cells. Make() takes the frame
 * size from the first picture, and then either divides a single picture into cells or draws
 * several pictures into an atlas. The layout owns the atlas and keeps the source pictures, so that
 * DrawAtlas() can fill it again later.
 */
#include "engine/particles/ParticlePictures.h"

#include "engine/particles/PSL.h"
#include "engine/render/PictureBlend.h"

namespace Vendrake {
namespace {

constexpr size_t MaxPictures = 32;  // in an atlas

}  // namespace

XHardRef<PSTEXTUREINFOSTRUCT> PSTEXTUREINFOSTRUCT::Make(Renderer& renderer, const PSL& psl,
                                                        Pictures pictures) {
    if (pictures.empty() || pictures.size() > MaxPictures) return nullptr;
    XHardRef<PSTEXTUREINFOSTRUCT> layout(new PSTEXTUREINFOSTRUCT(renderer, std::move(pictures)));
    PictureInfo info;
    if (!renderer.GetPictureInfo(layout->pictures.front()->picture, info)) return nullptr;
    layout->frameWidth = info.width;
    layout->frameHeight = info.height;
    const bool isOne = layout->pictures.size() == 1;
    // From this version on, the description itself gives the grid, so exactly one picture is
    // accepted. Before it, a single picture is one whole frame and needs no further step.
    if (psl.version >= PSL::VersionWithFrames) {
        if (!isOne || !layout->DivideIntoFrames(psl)) return nullptr;
    } else if (!isOne && !layout->GenPSTextureInfo()) {
        return nullptr;
    }
    return layout;
}

bool PSTEXTUREINFOSTRUCT::DivideIntoFrames(const PSL& psl) {
    if (psl.rows <= 0 || psl.columns <= 0 || psl.frames <= 0) return false;
    rows = psl.rows;
    columns = psl.columns;
    frames = psl.frames;
    // A remainder is dropped: 100 pixels in 3 columns give frames 33 pixels wide.
    frameWidth /= columns;
    frameHeight /= rows;
    return true;
}

// Draws all pictures into one atlas. Its columns and rows are doubled in turn, until there is a
// cell for each picture.
bool PSTEXTUREINFOSTRUCT::GenPSTextureInfo() {
    constexpr float BitsPerPixel = 32, Megabyte = 1 << 20;
    // Five pictures, for example, turn the grid from 1 x 1 into 2 x 1, 2 x 2 and then 4 x 2 cells,
    // so three cells stay empty.
    frames = int(pictures.size());
    while (columns * rows < frames) (columns > rows ? rows : columns) *= 2;
    const int width = frameWidth * columns, height = frameHeight * rows;
    atlas = renderer.CreateRenderTarget(width, height);
    // In megabits, but it is added to sizes in megabytes. So garbage collection begins early.
    size = float(width) * float(height) * BitsPerPixel / Megabyte;
    if (atlas != 0) DrawAtlas();
    return atlas != 0;
}

void PSTEXTUREINFOSTRUCT::DrawAtlas() const {
    if (atlas == 0 || !renderer.PushRenderTarget(atlas)) return;
    for (int i = 0; i < frames; ++i) {
        // In a grid of 4 columns, frame 5 is in column 1 of row 1, both counted from 0.
        const auto left = float(i % columns * frameWidth), top = float(i / columns * frameHeight);
        const FRECT place{left, top, left + float(frameWidth), top + float(frameHeight)};
        DrawPictureParam param;
        param.picture = pictures[i]->picture;
        param.destination = &place;
        param.blend = BLEND_COPY;
        renderer.DrawPicture(param);
        renderer.ShapeLike(atlas, param.picture);
    }
    renderer.PopRenderTarget();
}

}  // namespace Vendrake
