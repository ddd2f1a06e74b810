/*
 * Turns the first picture of a DDS file into plain 8-bit channels. decodeDds() checks the header
 * and the sides, then takes one of two paths: readPixels() picks the channels out of uncompressed
 * pixels by the header's bit masks, while decodeBlocks() unpacks the DXT formats that ddsFormat()
 * knows. Both paths compare the sizes with the bytes of the file before they allocate the result.
 */
#include <algorithm>
#include <array>

#include "platform/BlockDecoders.h"
#include "platform/Picture.h"

namespace platform {

namespace {

// The four letters at the start and the 124 bytes of the header proper, whose own size field
// decodeDds() checks.
constexpr size_t headerSize = 128;

// A channel of an uncompressed pixel: where it lies and how it becomes 8 bits. What a narrow
// channel lacks in bits stays 0.
class Channel {
public:
    explicit Channel(uint32_t mask) : mask_(mask) {
        // Counts the zero bits above the mask. A mask of 0 has no top bit to find, so without the
        // first condition the loop would not end.
        while (mask && !(mask & 0x80000000)) {
            mask <<= 1;
            ++left_;
        }
    }
    uint8_t operator()(uint32_t pixel) const {
        // Moves the channel to the top of the word, then down to the lowest 8 bits. With the mask
        // 0xF800, left_ is 16 and a full channel of 31 becomes 248. A mask of 0 gives 0.
        return static_cast<uint8_t>((pixel & mask_) << left_ >> 24);
    }

private:
    uint32_t mask_;
    int left_ = 0;
};

// Needs a whole header and sides that pictureSize() accepts. The file's rows may be padded, but
// those of the result are not.
bool readPixels(const uint8_t* header, const uint8_t* end, Picture& picture) {
    enum : uint32_t { HasPitch = 0x8, HasAlpha = 0x1 };
    const uint32_t bits = littleWord(header + 88);
    if (bits != 16 && bits != 24 && bits != 32) return false;
    const size_t pixelBytes = bits / 8;
    // The mask counts only if the flag says that there is alpha; otherwise the result is Rgb888.
    const uint32_t alphaMask = littleWord(header + 80) & HasAlpha ? littleWord(header + 104) : 0;
    const std::array<Channel, 4> channels{Channel(littleWord(header + 92)),
                                          Channel(littleWord(header + 96)),
                                          Channel(littleWord(header + 100)), Channel(alphaMask)};

    const size_t row = picture.width * pixelBytes;
    // Some programs write none, or too small a one.
    const size_t pitch =
        std::max<size_t>(row, littleWord(header + 8) & HasPitch ? littleWord(header + 20) : 0);
    const uint8_t* from = header + headerSize;
    const size_t available = end - from;
    // The last row needs no padding after it. With rows of 8 bytes, a pitch of 12 and a height of
    // 3, 32 bytes are enough: (32 - 8) / 12 = 2. Dividing avoids a product that could overflow,
    // and the first test keeps the subtraction from wrapping.
    if (available < row || (available - row) / pitch < size_t(picture.height) - 1) {
        return false;
    }

    picture.format = alphaMask ? PixelFormat::Rgba8888 : PixelFormat::Rgb888;
    picture.pixels.resize(pictureSize(picture.format, picture.width, picture.height));
    const int count = alphaMask ? 4 : 3;
    uint8_t* to = picture.pixels.data();
    for (int y = 0; y < picture.height; ++y, from += pitch) {
        for (size_t x = 0; x < row; x += pixelBytes) {
            uint32_t pixel = 0;
            // The lowest byte is stored first, so this starts at the last one: 11 22 33 becomes
            // 0x332211.
            for (size_t i = pixelBytes; i-- > 0;) pixel = pixel << 8 | from[x + i];
            for (int i = 0; i < count; ++i) *to++ = channels[i](pixel);
        }
    }
    return true;
}

}  // namespace

std::optional<PixelFormat> ddsFormat(uint32_t letters) {
    switch (letters) {
        case fourLetters("DXT1"):
            return PixelFormat::Dxt1;
        case fourLetters("DXT2"):
        // DXT2 and DXT4 lay out their blocks like DXT3 and DXT5, so they share a format.
        case fourLetters("DXT3"):
            return PixelFormat::Dxt3;
        case fourLetters("DXT4"):
        case fourLetters("DXT5"):
            return PixelFormat::Dxt5;
        default:
            return std::nullopt;
    }
}

std::optional<Picture> decodeDds(const void* data, size_t size) {
    constexpr uint32_t hasFourCC = 0x4;
    const auto* header = static_cast<const uint8_t*>(data);
    if (size < headerSize || littleWord(header) != fourLetters("DDS ") ||
        littleWord(header + 4) != 124) {
        return std::nullopt;
    }
    Picture picture;
    picture.height = static_cast<int>(littleWord(header + 12));
    picture.width = static_cast<int>(littleWord(header + 16));
    // The format is still the default Rgba8888, so this tests just the sides. A value too large
    // for an int has become negative and is refused too.
    if (pictureSize(picture.format, picture.width, picture.height) == 0) return std::nullopt;

    if (!(littleWord(header + 80) & hasFourCC)) {
        if (!readPixels(header, header + size, picture)) return std::nullopt;
        return picture;
    }
    const std::optional<PixelFormat> format = ddsFormat(littleWord(header + 84));
    if (!format || pictureSize(*format, picture.width, picture.height) > size - headerSize) {
        return std::nullopt;
    }
    // The picture stays Rgba8888 for each DXT format, even for one without alpha in the file.
    picture.pixels.resize(pictureSize(picture.format, picture.width, picture.height));
    decodeBlocks(*format, picture.width, picture.height, header + headerSize,
                 picture.pixels.data());
    return picture;
}

}  // namespace platform
