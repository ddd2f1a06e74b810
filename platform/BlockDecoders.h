// Block-compressed pixels to RGBA, for drivers that lack a form and for picture files. Any thread.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "platform/Picture.h"

namespace platform {

// A whole compressed picture. `blocks` holds pictureSize() bytes, `rgba` takes width x height x 4.
void decodeBlocks(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba);

// The alpha beside an ETC1 picture, a byte for each pixel; empty when there is none.
std::vector<uint8_t> alphaPlane(const Picture& picture);

// Decodes what a driver does not take that knows these compressed forms, a bit for each
// PixelFormat. Texture::create() would do the same, but on the GL thread.
void decodeForDriver(Picture& picture, unsigned forms);

using Texel = std::array<uint8_t, 4>;
// Four rows of four.
using Block = std::array<Texel, 16>;

// The parts of DXT, 8 bytes each. The low bits of a colour stay 0, so white becomes 248, 252, 248.
void decodeDxt1Block(const uint8_t* bytes, Block& texels);
// These write the colours or the alpha alone.
void decodeDxtColors(const uint8_t* bytes, Block& texels);
void decodeExplicitAlpha(const uint8_t* bytes, Block& texels);
void decodeInterpolatedAlpha(const uint8_t* bytes, Block& texels);

// Four bytes of a file as a number, the lowest first, and the number that four letters are there.
inline uint32_t littleWord(const uint8_t* bytes) {
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | uint32_t(bytes[3]) << 24;
}
constexpr uint32_t fourLetters(const char (&text)[5]) {
    return text[0] | text[1] << 8 | text[2] << 16 | text[3] << 24;
}

// The form that a DDS file names by these letters.
std::optional<PixelFormat> ddsFormat(uint32_t letters);

// decodeBlocks() for the two PVRTC forms.
void decodePvrtc(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba);

}  // namespace platform
