/*
 * Reads a DDS file from front to back through a MemStream: readHeader() checks the header and
 * settles format and sides, then readSlice() turns one two-dimensional picture at a time into rows
 * of RGB or RGBA bytes. DDSCodec::decode() goes through faces, levels and slices in file order,
 * while decodeDds() stops after the first picture. No offsets are computed: the stream's position
 * is the shared state, so a picture is reached by reading those before it. When the file is too
 * short, take() returns null and the readers pass that on as failure.
 */
#include "platform/DDSCodec.h"

#include <algorithm>
#include <array>
#include <limits>
#include <utility>

#include "platform/BlockDecoders.h"
#include "platform/Picture.h"

namespace platform::dds {
namespace {

// Extracts one channel of an uncompressed pixel, as 8 bits. The low bits of a narrower channel
// become 0.
class Channel {
public:
    // Counts the shifts that bring the mask's highest bit to bit 31: 20 for 0xF00. A mask of 0
    // would never get a bit there, so the loop skips it and the channel reads as 0.
    explicit Channel(uint32_t mask) : mask_(mask) {
        while (mask && !(mask & 0x80000000)) {
            mask <<= 1;
            ++left_;
        }
    }
    uint8_t operator()(uint32_t pixel) const {
        // With pixel 0x0A50 and mask 0xF00, 0xA00 << 20 is 0xA0000000, and >> 24 leaves 0xA0.
        return static_cast<uint8_t>((pixel & mask_) << left_ >> 24);
    }

private:
    uint32_t mask_;
    int left_ = 0;
};

struct Header {
    CDDSImage image;                              // without pixels
    std::optional<platform::PixelFormat> blocks;  // none: the pixels are not compressed
    uint32_t pitch = 0;  // bytes per row of the first level; some programs write 0 or too few
};

// Offsets of the header's fields in the file, and the size of the whole header.
enum Word {
    Magic = 0,
    // Must hold 124, the header's length without the four bytes of Magic.
    Size = 4,
    Flags = 8,
    Height = 12,
    Width = 16,
    Pitch = 20,
    Depth = 24,
    Levels = 28,
    FormatSize = 76,
    FormatFlags = 80,
    FourCC = 84,
    Bits = 88,
    // Four words in a row: red at 92, green at 96, blue at 100 and alpha at 104.
    Masks = 92,
    Caps = 108,
    MoreCaps = 112,
    HeaderSize = 128
};

bool readFormat(const uint8_t* bytes, Header& header) {
    enum : uint32_t { HasAlpha = 0x1, HasFourCC = 0x4 };
    const auto word = [bytes](int at) { return littleWord(bytes + at); };
    PixelFormat& format = header.image.format;
    if (word(FormatFlags) & HasFourCC) {
        // decodeBlocks() writes red, green, blue and alpha, which is this format's order from the
        // lowest byte up.
        format = PF_A8B8G8R8;
        header.blocks = ddsFormat(word(FourCC));
        return header.blocks.has_value();
    }
    // Without the flag the alpha mask is ignored. The colour masks of PF_A8R8G8B8 then lead to
    // PF_X8R8G8B8, which the list below refuses.
    const uint32_t alpha = word(FormatFlags) & HasAlpha ? word(Masks + 12) : 0;
    format = convertPixelFormat(word(Bits), {word(Masks), word(Masks + 4), word(Masks + 8), alpha});
    return format == PF_A4R4G4B4 || format == PF_R8G8B8 || format == PF_B8G8R8 ||
           format == PF_A8R8G8B8;
}

std::optional<Header> readHeader(MemStream& file) {
    enum : uint32_t { HasPitch = 0x8, HasLevels = 0x400000, IsCube = 0x200, IsVolume = 0x200000 };
    const uint8_t* bytes = file.take(HeaderSize);
    const auto word = [bytes](int at) { return littleWord(bytes + at); };
    Header header;
    // The null test must come first, because word() and readFormat() read through the same
    // pointer.
    if (!bytes || word(Magic) != fourLetters("DDS ") || word(Size) != 124 ||
        word(FormatSize) != 32 || !readFormat(bytes, header))
        return std::nullopt;

    CDDSImage& image = header.image;
    image.width = word(Width);
    image.height = word(Height);
    if (word(Flags) & HasPitch) header.pitch = word(Pitch);
    if (word(Caps) & HasLevels) {
        constexpr uint32_t Most = std::numeric_limits<uint16_t>::max();
        // Stored counts of 0 and 1 both give no further levels. The upper bound keeps the result
        // within 16 bits: 100000 gives 65534.
        image.mipmaps = uint16_t(std::clamp(word(Levels), 1u, Most) - 1);
    }
    if (word(MoreCaps) & IsCube) {
        image.flags = CDDSImage::CubeMap;
    } else if (word(MoreCaps) & IsVolume) {
        image.flags = CDDSImage::Volume;
        image.depth = word(Depth);
    }
    // Later steps convert the sides to int and multiply them, so sides without a positive picture
    // size must be refused here.
    const bool hasSides =
        pictureSize(platform::PixelFormat::Rgba8888, int(image.width), int(image.height)) > 0;
    return hasSides && image.depth > 0 ? std::optional(header) : std::nullopt;
}

// The width, height, depth or pitch of a mipmap level, from that of the first level.
uint32_t atLevel(uint32_t length, int level) {
    // Shifting a 32-bit number by 32 or more is undefined, and a header can claim far more levels
    // than that. A side of 5 becomes 5, 2, 1, 1.
    return std::max(level < 32 ? length >> level : 0, 1u);
}

// Returns the start of the `count` new bytes. The vector may move its storage, so pointers from
// earlier calls become invalid.
uint8_t* grow(std::vector<uint8_t>& pixels, size_t count) {
    pixels.resize(pixels.size() + count);
    return pixels.data() + pixels.size() - count;
}

// readBlockSlice() and readPlainSlice() append one two-dimensional picture to `pixels`. They
// allocate memory only when the file holds the data for it.
bool readBlockSlice(MemStream& file, platform::PixelFormat format, int width, int height,
                    std::vector<uint8_t>& pixels) {
    const uint8_t* blocks = file.take(pictureSize(format, width, height));
    if (blocks)
        decodeBlocks(format, width, height, blocks, grow(pixels, size_t(width) * height * 4));
    return blocks;
}

bool readPlainSlice(MemStream& file, PixelFormat format, int width, int height, size_t pitch,
                    std::vector<uint8_t>& pixels) {
    const size_t pixelBytes = getNumElemBytes(format);
    const size_t row = width * pixelBytes;
    pitch = std::max(pitch, row);
    // The last row counts without its padding: two rows of 9 bytes with a pitch of 12 need 12 + 9
    // = 21 bytes. The product has 64 bits, so a huge pitch cannot wrap around and pass as a small
    // size.
    const uint8_t* from = file.take(uint64_t{pitch} * (height - 1) + row);
    if (!from) return false;
    // Skips the padding, which may be missing after the last row of a file.
    file.take(std::min(pitch - row, file.left));

    const auto masks = getBitMasks(format);
    const std::array channels{Channel(masks[0]), Channel(masks[1]), Channel(masks[2]),
                              Channel(masks[3])};
    const int count = hasAlpha(format) ? 4 : 3;
    uint8_t* to = grow(pixels, size_t(width) * height * count);
    for (int y = 0; y < height; ++y) {
        for (size_t x = y * pitch; x < y * pitch + row; x += pixelBytes) {
            uint32_t pixel = 0;
            // The file is little-endian, so the last byte goes highest: FF 80 00 becomes 0x0080FF.
            for (size_t i = pixelBytes; i-- > 0;) pixel = pixel << 8 | from[x + i];
            for (int i = 0; i < count; ++i) *to++ = channels[i](pixel);
        }
    }
    return true;
}

bool readSlice(MemStream& file, const Header& header, int level, std::vector<uint8_t>& pixels) {
    const auto width = int(atLevel(header.image.width, level));
    const auto height = int(atLevel(header.image.height, level));
    if (header.blocks) return readBlockSlice(file, *header.blocks, width, height, pixels);
    return readPlainSlice(file, header.image.format, width, height, atLevel(header.pitch, level),
                          pixels);
}

// A DXT1 block has no transparent texels if its first colour is the greater number.
bool isOpaqueBlock(const uint8_t* block) {
    const uint32_t colors = littleWord(block);
    // The first colour is in the low half of the word. Equal colours do not count as opaque.
    return (colors & 0xFFFF) > colors >> 16;
}

void dropAlphaIfOpaque(CDDSImage& image) {
    std::vector<uint8_t>& pixels = image.data;
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        if (pixels[alpha] != 255) return;
    const size_t size = pixels.size() / 4 * 3;
    // Works in place from front to back. The source index i + i / 3 is never below i, so no byte
    // is overwritten before it is read. Byte 3, the red of the second pixel, comes from byte 4.
    for (size_t i = 0; i < size; ++i) pixels[i] = pixels[i + i / 3];
    pixels.resize(size);
    image.format = PF_B8G8R8;
}

}  // namespace

// Returns the next `count` bytes and moves past them; on failure the stream stays where it was.
const uint8_t* MemStream::take(uint64_t count) {
    if (count > left) return nullptr;
    left -= count;
    return std::exchange(next, next + count);
}

bool DDSCodec::decode(MemStream& file, CDDSImage& image) const {
    const std::optional<Header> header = readHeader(file);
    if (!header) return false;
    // Discards the pixels that the caller's image held. If a slice fails later, the image keeps
    // those read before it.
    image = header->image;
    // Must be taken before the loops move file.next, as isOpaqueBlock() needs the first block
    // afterwards.
    const uint8_t* const first = file.next;
    const int faces = image.flags & CDDSImage::CubeMap ? 6 : 1;
    for (int face = 0; face < faces; ++face)
        for (int level = 0; level <= image.mipmaps; ++level)
            for (uint32_t slice = 0; slice < atLevel(image.depth, level); ++slice)
                if (!readSlice(file, *header, level, image.data)) return false;
    // If the first block may have transparent texels, the picture keeps its alpha, even if each
    // value is 255.
    if (header->blocks == platform::PixelFormat::Dxt1 && isOpaqueBlock(first))
        dropAlphaIfOpaque(image);
    return true;
}

}  // namespace platform::dds

namespace platform {

std::optional<PixelFormat> ddsFormat(uint32_t letters) {
    switch (letters) {
        case fourLetters("DXT1"):
            return PixelFormat::Dxt1;
        // DXT2 and DXT4 have the block layouts of DXT3 and DXT5, but their colours are already
        // multiplied by alpha. The result does not tell them apart.
        case fourLetters("DXT2"):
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
    dds::MemStream file{static_cast<const uint8_t*>(data), size};
    const std::optional<dds::Header> header = dds::readHeader(file);
    if (!header) return std::nullopt;
    const dds::CDDSImage& image = header->image;
    // hasAlpha() also decides in readPlainSlice() between three and four bytes a pixel, so format
    // and data agree. A compressed file gives RGBA here, even an opaque DXT1.
    const PixelFormat format =
        dds::hasAlpha(image.format) ? PixelFormat::Rgba8888 : PixelFormat::Rgb888;
    Picture picture{format, int(image.width), int(image.height), {}, {}};
    if (!dds::readSlice(file, *header, 0, picture.pixels)) return std::nullopt;
    return picture;
}

}  // namespace platform
