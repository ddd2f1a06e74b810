/*
 * Holds the parts of the renderer interface that need no graphics calls of their own: they convert
 * or check their parameters and pass the work to virtual functions. Particles without rhw go
 * through a small buffer on the stack, and batch pictures only change the blending state.
 */
#include "engine/render/Renderer.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "engine/render/PictureFile.h"
#include "engine/render/StateManager.h"

namespace Vendrake {
namespace {

struct BatchBlend {
    VKTEXCOLORBLEND_TYPE colour;
    VKALPHABLEND_TYPE source;
    VKALPHABLEND_TYPE destination;
};
// The blending for each DrawBatchPictureParam::blend. PictureBlend.h names most of these numbers.
constexpr BatchBlend BatchBlends[] = {
    {VKTOP_MODULATE, ALPHABLEND_SRCALPHA, ALPHABLEND_INVSRCALPHA},
    {VKTOP_MODULATE, ALPHABLEND_ONE, ALPHABLEND_ONE},
    {VKTOP_MODULATE, ALPHABLEND_ONE, ALPHABLEND_ZERO},
    {VKTOP_MODULATE, ALPHABLEND_SRCALPHA, ALPHABLEND_ONE},
    {VKTOP_MODULATE2, ALPHABLEND_SRCALPHA, ALPHABLEND_INVSRCALPHA},
    {VKTOP_MODULATE2, ALPHABLEND_ONE, ALPHABLEND_ONE},
    {VKTOP_MODULATE, ALPHABLEND_DESTCOLOR, ALPHABLEND_ZERO},
    {VKTOP_MODULATE, ALPHABLEND_DESTCOLOR, ALPHABLEND_INVSRCALPHA}};

}  // namespace

bool IBaseRenderer::DrawParticles(int picture, const UTCT1VERTEX* vertices, int count) {
    if (!vertices || count <= 0) return false;
    std::array<TCT1VERTEX, 1024> piece;  // a multiple of 4, so that no quad is split
    for (const UTCT1VERTEX* const end = vertices + count; vertices != end;) {
        // 2500 vertices are passed on in pieces of 1024, 1024 and 452. If one piece fails, the
        // earlier ones have already been handed over.
        const int size = std::min(int(end - vertices), int(piece.size()));
        std::transform(vertices, vertices + size, piece.begin(), [](const UTCT1VERTEX& from) {
            return TCT1VERTEX{from.x, from.y, from.z, 1, from.colour, from.u, from.v};
        });
        if (!DrawParticles(picture, piece.data(), size)) return false;
        vertices += size;
    }
    return true;
}

int Renderer::LoadPictureFile(const PictureFile& file, PictureInfo* info, VKTEXTURE_FORMAT format,
                              VKPOOL_TYPE pool) {
    // This default uses only the file's bytes and not its decoded picture; a subclass can override
    // it to use that.
    return LoadPictureFromMem(file.bytes.constbegin(), int(file.bytes.size()), info, format, pool);
}

bool Renderer::DrawBatchPicture(const DrawBatchPictureParam& param) {
    constexpr int Most = 2048;
    PictureInfo info;
    if (!param.destinations || param.count < 1 || param.count > Most ||
        !GetPictureInfo(param.picture, info))
        return false;
    // The conversion turns a negative number into a huge one, so a single comparison catches both
    // ends. An unknown number still counts as success but leaves the blending as it was, whereas
    // bad parameters above return false.
    if (size_t(param.blend) >= std::size(BatchBlends)) return true;
    const BatchBlend& blend = BatchBlends[param.blend];
    SetTextureColorBlendType(blend.colour);
    SetAlphaBlendSrcType(blend.source);
    SetAlphaBlendDstType(blend.destination);
    return true;
}

}  // namespace Vendrake
