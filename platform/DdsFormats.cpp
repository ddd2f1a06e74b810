/*
 * Answers questions about DDS pixel formats from one constant table that has a row for each
 * enumerator. The two convert functions search for the format that matches a file's code or masks.
 * The small getters look up a row through describe(), and getMemorySize() and calculateSize()
 * build byte counts on top of them. Nothing here changes after compilation, so the functions share
 * no mutable state and need no order of calls.
 */
#include "platform/DdsFormats.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "platform/BlockDecoders.h"

namespace platform::dds {
namespace {

// The bits combine: PF_A4L4 is Alpha | Packed | Grey, which is 0x31.
enum Flag : uint32_t {
    Alpha = 0x1,
    Compressed = 0x2,
    Float = 0x4,
    Depth = 0x8,
    Packed = 0x10,
    Grey = 0x20
};

// A row of the table below, found by using the format's number as the index. The rows must
// therefore stay in the order of the enumeration: the static_assert notices a missing row, but not
// two that are swapped.
struct Description {
    // Per pixel, with unused bits included. It is 0 for a compressed format, whose size
    // getMemorySize() works out from blocks or bits.
    uint32_t bytes;
    uint32_t flags;
    std::array<int, 4> bits;  // of red, green, blue and alpha
    // All 0 where the table gives no masks, as for the float formats. PF_X8R8G8B8 has an alpha
    // mask although its alpha has 0 bits; the mask then covers the unused byte.
    std::array<uint32_t, 4> masks;
};

// clang-format off
constexpr Description Descriptions[] = {
    {0, 0, {}, {}},  // PF_UNKNOWN
    {1, Packed | Grey, {8, 0, 0, 0}, {0xFF, 0, 0, 0}},  // PF_L8
    {2, Packed | Grey, {16, 0, 0, 0}, {0xFFFF, 0, 0, 0}},  // PF_L16
    {1, Alpha | Packed, {0, 0, 0, 8}, {0, 0, 0, 0xFF}},  // PF_A8
    {1, Alpha | Packed | Grey, {4, 0, 0, 4}, {0xF, 0, 0, 0xF0}},  // PF_A4L4
    {2, Alpha | Grey, {8, 0, 0, 8}, {}},  // PF_BYTE_LA
    {2, Packed, {5, 6, 5, 0}, {0xF800, 0x7E0, 0x1F, 0}},  // PF_R5G6B5
    {2, Packed, {5, 6, 5, 0}, {0x1F, 0x7E0, 0xF800, 0}},  // PF_B5G6R5
    {2, Alpha | Packed, {4, 4, 4, 4}, {0xF00, 0xF0, 0xF, 0xF000}},  // PF_A4R4G4B4
    {2, Alpha | Packed, {5, 5, 5, 1}, {0x7C00, 0x3E0, 0x1F, 0x8000}},  // PF_A1R5G5B5
    {3, Packed, {8, 8, 8, 0}, {0xFF0000, 0xFF00, 0xFF, 0}},  // PF_R8G8B8
    {3, Packed, {8, 8, 8, 0}, {0xFF, 0xFF00, 0xFF0000, 0}},  // PF_B8G8R8
    {4, Alpha | Packed, {8, 8, 8, 8}, {0xFF0000, 0xFF00, 0xFF, 0xFF000000}},  // PF_A8R8G8B8
    {4, Alpha | Packed, {8, 8, 8, 8}, {0xFF, 0xFF00, 0xFF0000, 0xFF000000}},  // PF_A8B8G8R8
    {4, Alpha | Packed, {8, 8, 8, 8}, {0xFF00, 0xFF0000, 0xFF000000, 0xFF}},  // PF_B8G8R8A8
    {4, Alpha | Packed, {10, 10, 10, 2}, {0x3FF00000, 0xFFC00, 0x3FF, 0xC0000000}},  // PF_A2R10G10B10
    {4, Alpha | Packed, {10, 10, 10, 2}, {0x3FF, 0xFFC00, 0x3FF00000, 0xC0000000}},  // PF_A2B10G10R10
    {0, Alpha | Compressed, {}, {}},  // PF_DXT1
    {0, Alpha | Compressed, {}, {}},  // PF_DXT2
    {0, Alpha | Compressed, {}, {}},  // PF_DXT3
    {0, Alpha | Compressed, {}, {}},  // PF_DXT4
    {0, Alpha | Compressed, {}, {}},  // PF_DXT5
    {6, Float, {16, 16, 16, 0}, {}},  // PF_FLOAT16_RGB
    {8, Alpha | Float, {16, 16, 16, 16}, {}},  // PF_FLOAT16_RGBA
    {12, Float, {32, 32, 32, 0}, {}},  // PF_FLOAT32_RGB
    {16, Alpha | Float, {32, 32, 32, 32}, {}},  // PF_FLOAT32_RGBA
    {4, Packed, {8, 8, 8, 0}, {0xFF0000, 0xFF00, 0xFF, 0xFF000000}},  // PF_X8R8G8B8
    {4, Packed, {8, 8, 8, 0}, {0xFF, 0xFF00, 0xFF0000, 0xFF000000}},  // PF_X8B8G8R8
    {4, Alpha | Packed, {8, 8, 8, 8}, {0xFF000000, 0xFF0000, 0xFF00, 0xFF}},  // PF_R8G8B8A8
    {4, Depth, {}, {}},  // PF_DEPTH
    {8, Alpha, {16, 16, 16, 16}, {}},  // PF_SHORT_RGBA
    {1, Packed, {3, 3, 2, 0}, {0xE0, 0x1C, 0x3, 0}},  // PF_R3G3B2
    {2, Float, {16, 0, 0, 0}, {}},  // PF_FLOAT16_R
    {4, Float, {32, 0, 0, 0}, {}},  // PF_FLOAT32_R
    {4, Packed, {16, 16, 0, 0}, {0xFFFF, 0xFFFF0000, 0, 0}},  // PF_SHORT_GR
    {4, Float, {16, 16, 0, 0}, {}},  // PF_FLOAT16_GR
    {8, Float, {32, 32, 0, 0}, {}},  // PF_FLOAT32_GR
    {6, 0, {16, 16, 16, 0}, {}},  // PF_SHORT_RGB
    {0, Compressed, {}, {}},  // PF_PVRTC_RGB2
    {0, Alpha | Compressed, {}, {}},  // PF_PVRTC_RGBA2
    {0, Compressed, {}, {}},  // PF_PVRTC_RGB4
    {0, Alpha | Compressed, {}, {}},  // PF_PVRTC_RGBA4
    {1, Packed, {8, 0, 0, 0}, {0xFF0000, 0, 0, 0}},  // PF_R8
    {2, Packed, {8, 8, 0, 0}, {0xFF0000, 0xFF00, 0, 0}},  // PF_RG8
};
// clang-format on
static_assert(std::size(Descriptions) == PF_COUNT);

// Maps a number outside the table to the row of PF_UNKNOWN, which has no bytes, flags or masks.
// The getters can therefore take a number cast from elsewhere.
const Description& describe(PixelFormat format) {
    return Descriptions[format >= 0 && format < PF_COUNT ? format : PF_UNKNOWN];
}

}  // namespace

// The float formats have plain numbers as codes instead of four letters. This covers more codes
// than ddsFormat(), which knows the DXT ones.
PixelFormat convertFourCCFormat(uint32_t fourCC) {
    constexpr std::pair<uint32_t, PixelFormat> Codes[] = {{fourLetters("DXT1"), PF_DXT1},
                                                          {fourLetters("DXT2"), PF_DXT2},
                                                          {fourLetters("DXT3"), PF_DXT3},
                                                          {fourLetters("DXT4"), PF_DXT4},
                                                          {fourLetters("DXT5"), PF_DXT5},
                                                          {111, PF_FLOAT16_R},
                                                          {112, PF_FLOAT16_GR},
                                                          {113, PF_FLOAT16_RGBA},
                                                          {114, PF_FLOAT32_R},
                                                          {115, PF_FLOAT32_GR},
                                                          {116, PF_FLOAT32_RGBA}};
    for (const auto& [code, format] : Codes)
        if (code == fourCC) return format;
    return PF_UNKNOWN;
}

// An alpha mask of 0 also matches a format that leaves its alpha bits unused, since files need not
// name these bits.
PixelFormat convertPixelFormat(uint32_t bits, const std::array<uint32_t, 4>& masks) {
    // The first match wins, so the order of the table matters. With 32 bits and the masks
    // 0xFF0000, 0xFF00, 0xFF and 0xFF000000, both PF_A8R8G8B8 and PF_X8R8G8B8 fit, and the earlier
    // PF_A8R8G8B8 is returned. With an alpha mask of 0, only PF_X8R8G8B8 fits.
    for (int index = PF_UNKNOWN + 1; index < PF_COUNT; ++index) {
        const Description& known = Descriptions[index];
        const bool sameColors = std::equal(masks.begin(), masks.begin() + 3, known.masks.begin());
        const bool sameAlpha = masks[3] == known.masks[3] || (masks[3] == 0 && known.bits[3] == 0);
        if (known.bytes * 8 == bits && sameColors && sameAlpha) return PixelFormat(index);
    }
    return PF_UNKNOWN;
}

// Tells what the format can hold, not what a picture uses: PF_DXT1 counts as having alpha even if
// the picture is opaque.
bool hasAlpha(PixelFormat format) {
    return describe(format).flags & Alpha;
}
bool isCompressed(PixelFormat format) {
    return describe(format).flags & Compressed;
}
uint32_t getNumElemBytes(PixelFormat format) {
    return describe(format).bytes;
}
// Counts unused bits too: 32 for PF_X8R8G8B8, although its depths add up to 24.
uint32_t getNumElemBits(PixelFormat format) {
    return describe(format).bytes * 8;
}
std::array<uint32_t, 4> getBitMasks(PixelFormat format) {
    return describe(format).masks;
}
std::array<int, 4> getBitDepths(PixelFormat format) {
    return describe(format).bits;
}

uint64_t getMemorySize(uint32_t width, uint32_t height, uint32_t depth, PixelFormat format) {
    if (!isCompressed(format)) return uint64_t{width} * height * depth * getNumElemBytes(format);
    // Relies on the enumeration, where the DXT formats come before the PVRTC ones. A new
    // compressed format must go on the right side of PF_DXT5.
    if (format <= PF_DXT5) {
        // Partly filled blocks count as whole ones: 5 by 5 pixels take 2 * 2 = 4 blocks, which are
        // 32 bytes in DXT1 and 64 in the others. The sides are widened before 3 is added, so that
        // a side near the 32-bit limit does not wrap around.
        const uint64_t blocks = (uint64_t{width} + 3) / 4 * ((uint64_t{height} + 3) / 4);
        return blocks * depth * (format == PF_DXT1 ? 8 : 16);
    }
    // PVRTC has a smallest size: 16 by 8 pixels at 2 bits and 8 by 8 at 4 bits. A 4 by 4 picture
    // at 2 bits thus takes 16 * 8 * 2 / 8 = 32 bytes.
    const uint32_t bits = format == PF_PVRTC_RGB2 || format == PF_PVRTC_RGBA2 ? 2 : 4;
    return (uint64_t{std::max(width, 32 / bits)} * std::max(height, 8u) * bits + 7) / 8;
}

uint64_t calculateSize(uint32_t mipmaps, uint32_t faces, uint32_t width, uint32_t height,
                       uint32_t depth, PixelFormat format) {
    uint64_t size = 0;
    // The counter has 64 bits because a 32-bit one could never exceed the largest `mipmaps`, and
    // the loop would not end.
    for (uint64_t level = 0; level <= mipmaps; ++level) {
        size += faces * getMemorySize(width, height, depth, format);
        // Sides stop at 1 while the others go on halving. One face of 8 by 2 pixels with 4 bytes
        // each and 3 further levels takes 64 + 16 + 8 + 4 = 92 bytes.
        for (uint32_t* side : {&width, &height, &depth}) *side = std::max(*side / 2, 1u);
    }
    return size;
}

}  // namespace platform::dds
