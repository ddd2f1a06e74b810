// Pictures in memory: decoding files to pixels, encoding pixels to PNG. Any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace platform {

// The pixel formats that a texture can have. Packed 16-bit pixels have red in the top bits.
enum class PixelFormat {
    Rgba8888,
    Rgb888,
    Rgb565,
    Rgba4444,
    Pvrtc2,  // both PVRTC formats need sides that are powers of two
    Pvrtc4,
    Etc1,
    Atc,              // with 4 bits of alpha for each pixel
    AtcInterpolated,  // with alpha interpolated between two values
    Dxt1,
    Dxt3,
    Dxt5,
};

struct Picture {
    PixelFormat format = PixelFormat::Rgba8888;
    int width = 0;
    int height = 0;
    // The blocks of a compressed format, or else the pixels, the top row first and without padding.
    // Uncompressed pixels may be left out: if this is empty, all their bytes are 0.
    std::vector<uint8_t> pixels;
    // For ETC1 only: one byte for each pixel, or a second ETC1 picture whose green is the alpha.
    std::vector<uint8_t> alpha;
};

// The longest side that a picture can have, since many phones allow no larger textures. So the
// number of bytes of a picture always fits into 32 bits.
constexpr int LongestSide = 8192;

bool isCompressed(PixelFormat format);
// The number of bytes that the pixels take; 0 when the format allows no picture with these sides.
uint64_t pictureSize(PixelFormat format, int width, int height);
// Whether the sides are valid, and pixels and alpha have enough bytes for them. Uncompressed pixels
// may be left out, and so may the alpha.
bool isComplete(const Picture& picture);

// The decoders return Rgb888 or Rgba8888, and do not multiply the colours by alpha. They return
// nothing for an unsupported file, and for one that is cut off within its pixels.
std::optional<Picture> decodeJpeg(const void* data, size_t size);
std::optional<Picture> decodePng(const void* data, size_t size);
std::optional<Picture> decodeTga(const void* data, size_t size);
// Reads the picture's size and format but not its pixels, which is quick.
std::optional<Picture> readTgaHeader(const void* data, size_t size);
// The first picture of a DDS file; DDSCodec.h gives all of them.
std::optional<Picture> decodeDds(const void* data, size_t size);
// Decodes a file of any of these kinds. PNG, JPEG and DDS files are recognised by their first
// bytes; any other file is read as TGA.
std::optional<Picture> decodePicture(const void* data, size_t size);

// Reads a compressed texture without decoding it: PVR with PVRTC or ETC1, ATC, or DDS with DXT2 to
// DXT5. Returns nothing for a file that is too short, and for any other kind. A PVR file that is
// not ETC1 counts as PVRTC.
std::optional<Picture> readBlocks(const void* data, size_t size);

// These take an Rgb888 or Rgba8888 picture. When they fail they return no bytes, or false.
std::vector<uint8_t> encodePng(const Picture& picture);
bool savePng(const Picture& picture, const std::string& path);

}  // namespace platform
