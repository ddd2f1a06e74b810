// Pictures in memory: decoding files to pixels, encoding pixels to PNG. Any thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace platform {

// The forms that a texture takes. Packed 16-bit pixels have red in the top bits.
enum class PixelFormat {
    Rgba8888,
    Rgb888,
    Rgb565,
    Rgba4444,
    Pvrtc2,  // both PVRTC forms: sides are powers of two
    Pvrtc4,
    Etc1,
    Atc,              // with explicit alpha
    AtcInterpolated,  // with interpolated alpha
    Dxt1,
    Dxt3,
    Dxt5,
};

struct Picture {
    PixelFormat format = PixelFormat::Rgba8888;
    int width = 0;
    int height = 0;
    // The top row first, without gaps. None at all stands for transparent black.
    std::vector<uint8_t> pixels;
    // Only beside ETC1: one byte for each pixel, or a second ETC1 picture whose green is the alpha.
    std::vector<uint8_t> alpha;
};

// The longest side of a picture: what a texture on a phone can have. The bytes of one stay
// countable in 32 bits.
constexpr int LongestSide = 8192;

bool isCompressed(PixelFormat format);
// How many bytes of pixels a picture has; 0 when the sides make no such picture.
uint64_t pictureSize(PixelFormat format, int width, int height);
// Whether the sides are sound, and pixels and alpha enough for them.
bool isComplete(const Picture& picture);

// All decoders give Rgb888 or, for files with alpha, Rgba8888, with colours not multiplied by
// alpha. Broken, cut off and unsupported files give nothing.
std::optional<Picture> decodeJpeg(const void* data, size_t size);
std::optional<Picture> decodePng(const void* data, size_t size);
std::optional<Picture> decodeTga(const void* data, size_t size);
// A quick look that leaves the pixels out: whether there is a picture at all, and of which size.
std::optional<Picture> readTgaHeader(const void* data, size_t size);
// The first picture of a DDS file; DDSCodec.h gives all of them.
std::optional<Picture> decodeDds(const void* data, size_t size);
// Finds the kind by the first bytes.
std::optional<Picture> decodePicture(const void* data, size_t size);

// The blocks of a compressed texture as they lie in its file: PVR with PVRTC or ETC1, ATC, or DDS
// with DXT2 to DXT5. Nothing for any other file, and for a broken one.
std::optional<Picture> readBlocks(const void* data, size_t size);

// They take an Rgb888 or Rgba8888 picture, and answer empty or false when it cannot be done.
std::vector<uint8_t> encodePng(const Picture& picture);
bool savePng(const Picture& picture, const std::string& path);

}  // namespace platform
