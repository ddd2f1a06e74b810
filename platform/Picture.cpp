/*
 * Works out how many bytes a picture needs in each pixel format, and picks a file's decoder by its
 * first bytes. isComplete() builds on pictureSize(), and readBlocks() and encodePng() use it to
 * refuse pictures with too few bytes. Nothing here keeps state between calls.
 */
#include "platform/Picture.h"

#include <algorithm>
#include <cstring>
#include <string_view>

namespace platform {

namespace {

bool isPowerOfTwo(int value) {
    // Also true for 0, which pictureSize() has ruled out before it asks.
    return (value & (value - 1)) == 0;
}

}  // namespace

bool isCompressed(PixelFormat format) {
    // Depends on the order of the enum: the compressed formats must stay together at its end, from
    // Pvrtc2 on.
    return format >= PixelFormat::Pvrtc2;
}

uint64_t pictureSize(PixelFormat format, int width, int height) {
    if (width <= 0 || height <= 0 || width > LongestSide || height > LongestSide) return 0;
    const uint64_t pixels = uint64_t(width) * height;
    // A block covers 4x4 pixels and counts in full at the edges: 5x5 pixels take 2x2 blocks, which
    // are 32 bytes in Dxt1.
    const uint64_t blocks = uint64_t((width + 3) / 4) * ((height + 3) / 4);
    switch (format) {
        case PixelFormat::Rgba8888:
            return pixels * 4;
        case PixelFormat::Rgb888:
            return pixels * 3;
        case PixelFormat::Rgb565:
        case PixelFormat::Rgba4444:
            return pixels * 2;
        case PixelFormat::Pvrtc2:
        case PixelFormat::Pvrtc4: {
            if (!isPowerOfTwo(width) || !isPowerOfTwo(height)) return 0;
            const int bits = format == PixelFormat::Pvrtc2 ? 2 : 4;
            // PVRTC stores at least 2x2 blocks, so a 4x4 picture in Pvrtc4 counts as 8x8 and takes
            // 32 bytes.
            return uint64_t(std::max(width, 32 / bits)) * std::max(height, 8) * bits / 8;
        }
        case PixelFormat::Etc1:
        case PixelFormat::Dxt1:
            return blocks * 8;
        default:
            return blocks * 16;
    }
}

bool isComplete(const Picture& picture) {
    const uint64_t size = pictureSize(picture.format, picture.width, picture.height);
    const bool transparent = picture.pixels.empty() && !isCompressed(picture.format);
    if (size == 0 || (!transparent && picture.pixels.size() < size)) return false;
    // Either form of alpha will do, so the smaller one sets the limit: 8 bytes for 4x4 pixels, but
    // 4 bytes for 2x2.
    const uint64_t alphaBytes =
        std::min(pictureSize(PixelFormat::Etc1, picture.width, picture.height),
                 uint64_t(picture.width) * picture.height);
    return picture.alpha.empty() || picture.alpha.size() >= alphaBytes;
}

std::optional<Picture> decodePicture(const void* data, size_t size) {
    const auto startsWith = [&](std::string_view magic) {
        return size >= magic.size() && std::memcmp(data, magic.data(), magic.size()) == 0;
    };
    if (startsWith("\x89PNG")) return decodePng(data, size);
    if (startsWith("\xFF\xD8")) return decodeJpeg(data, size);
    if (startsWith("DDS ")) return decodeDds(data, size);
    // TGA has no signature at its start, so it can only be the last choice.
    return decodeTga(data, size);
}

}  // namespace platform
