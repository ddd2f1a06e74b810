// Block-compressed pixels to RGBA, for drivers that lack a form and for picture files. Any thread.
#pragma once

#include <array>
#include <cstdint>

#include "platform/Picture.h"

namespace platform {

// A whole compressed picture. `blocks` holds pictureSize() bytes, `rgba` takes width x height x 4.
void decodeBlocks(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba);

using Texel = std::array<uint8_t, 4>;
// Four rows of four.
using Block = std::array<Texel, 16>;

// The parts of DXT, 8 bytes each. The low bits of a colour stay 0, so white becomes 248, 252, 248.
void decodeDxt1Block(const uint8_t* bytes, Block& texels);
// These write the colours or the alpha alone.
void decodeDxtColors(const uint8_t* bytes, Block& texels);
void decodeExplicitAlpha(const uint8_t* bytes, Block& texels);
void decodeInterpolatedAlpha(const uint8_t* bytes, Block& texels);

// decodeBlocks() for the two PVRTC forms.
void decodePvrtc(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba);

}  // namespace platform
