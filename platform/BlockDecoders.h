// Decodes block-compressed pixels to RGBA, for picture files and for drivers that do not support a
// format. Any thread.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "platform/Picture.h"

namespace platform {

// Decodes a whole picture. `blocks` holds pictureSize() bytes; `rgba` has room for four bytes a
// pixel.
void decodeBlocks(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba);

// The separate alpha of an ETC1 picture, one byte for each pixel; empty when it has none.
std::vector<uint8_t> alphaPlane(const Picture& picture);

// Decodes the picture if the driver does not support its compressed format. `forms` has a bit for
// each compressed PixelFormat that the driver supports. Texture::create() would do the same, but on
// the GL thread.
void decodeForDriver(Picture& picture, unsigned forms);

using Texel = std::array<uint8_t, 4>;
// Four rows of four texels.
using Block = std::array<Texel, 16>;

// Decodes a DXT1 block, which has 8 bytes. Its two stored colours have 5 or 6 bits for each
// channel. The missing low bits become 0, so white becomes 248, 252, 248.
void decodeDxt1Block(const uint8_t* bytes, Block& texels);
// A block of the other DXT formats has 8 bytes for the alpha, then 8 for the colours.
// decodeDxtColors() gets the last 8 bytes and sets only the colours of the texels. The other two
// functions get the first 8 bytes and set only the alpha.
void decodeDxtColors(const uint8_t* bytes, Block& texels);
void decodeExplicitAlpha(const uint8_t* bytes, Block& texels);
void decodeInterpolatedAlpha(const uint8_t* bytes, Block& texels);

// littleWord() reads four bytes as a little-endian number. fourLetters("DDS ") is the number that
// littleWord() reads from the text "DDS ".
inline uint32_t littleWord(const uint8_t* bytes) {
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | uint32_t(bytes[3]) << 24;
}
constexpr uint32_t fourLetters(const char (&text)[5]) {
    return text[0] | text[1] << 8 | text[2] << 16 | text[3] << 24;
}

// The pixel format for the four-letter code of a DDS file, "DXT1" to "DXT5"; none for any other
// code.
std::optional<PixelFormat> ddsFormat(uint32_t letters);

// decodeBlocks() for the two PVRTC formats.
void decodePvrtc(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba);

}  // namespace platform
