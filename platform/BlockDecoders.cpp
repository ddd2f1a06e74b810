/*
 * Turns block-compressed pictures into RGBA bytes for drivers that cannot read their format.
 * decodeForDriver decides whether this is needed, and decodeBlocks then decodes one block of 4 by
 * 4 texels after another and copies the part that lies inside the picture. Formats with 16-byte
 * blocks pair an alpha decoder with a colour decoder that leaves alpha alone, so both can write to
 * the same texels. PVRTC takes its own path, because its texels also depend on neighbouring
 * blocks.
 */
#include "platform/BlockDecoders.h"

#include <algorithm>
#include <cstring>

namespace platform {

namespace {

// Reads up to four bytes, lowest first, whatever the processor's byte order: 0x34, 0x12 gives
// 0x1234.
uint32_t little(const uint8_t* bytes, int count) {
    uint32_t value = 0;
    for (int i = count; i-- > 0;) value = value << 8 | bytes[i];
    return value;
}

// Repeats the top bits in the free low bits, so that the full range is reached: 31 becomes 248 + 7
// = 255, and 16 becomes 128 + 4 = 132.
uint8_t widen5(uint32_t c) {
    return static_cast<uint8_t>(c << 3 | c >> 2);
}
uint8_t widen6(uint32_t c) {
    return static_cast<uint8_t>(c << 2 | c >> 4);
}

// Returns the average of two colours, weighted by wa and wb. The result is opaque.
Texel mix(const Texel& a, int wa, const Texel& b, int wb) {
    Texel mixed{0, 0, 0, 255};
    for (int i = 0; i < 3; ++i) {
        mixed[i] = static_cast<uint8_t>((a[i] * wa + b[i] * wb) / (wa + wb));
    }
    return mixed;
}

// The palette of a DXT block: its two stored colours and two mixtures of them.
std::array<Texel, 4> dxtPalette(const uint8_t* bytes) {
    std::array<Texel, 4> palette;
    for (int i = 0; i < 2; ++i) {
        const uint32_t c = little(bytes + 2 * i, 2);
        palette[i] = {static_cast<uint8_t>(c >> 11 << 3), static_cast<uint8_t>((c >> 5 & 63) << 2),
                      static_cast<uint8_t>((c & 31) << 3), 255};
    }
    palette[2] = mix(palette[0], 2, palette[1], 1);
    palette[3] = mix(palette[0], 1, palette[1], 2);
    return palette;
}

// Gives each texel the palette colour that its two bits of `choices` select. Without WithAlpha, the
// texels keep the alpha that they have.
template <bool WithAlpha>
void paint(const std::array<Texel, 4>& palette, uint32_t choices, Block& texels) {
    for (Texel& texel : texels) {
        const Texel& color = palette[choices & 3];
        std::copy_n(color.begin(), WithAlpha ? 4 : 3, texel.begin());
        choices >>= 2;
    }
}

void decodeEtc1Block(const uint8_t* bytes, Block& texels) {
    static constexpr int Steps[8][2] = {{2, 8},   {5, 17},  {9, 29},   {13, 42},
                                        {18, 60}, {24, 80}, {33, 106}, {47, 183}};
    const bool differential = bytes[3] & 2;
    // Whether the block's halves lie one above the other, not side by side.
    const bool stacked = bytes[3] & 1;

    std::array<std::array<int, 3>, 2> base;
    for (int i = 0; i < 3; ++i) {
        const int c = bytes[i];
        if (differential) {
            // The low three bits are a signed number from -4 to 3. For c = 0x87 the first colour
            // is 16 and the difference -1, so the second is 15; they widen to 132 and 123.
            const int difference = (c & 7) - (c & 4 ? 8 : 0);
            base[0][i] = widen5(c >> 3);
            base[1][i] = widen5(((c >> 3) + difference) & 31);
        } else {
            // Multiplying by 17 repeats the four bits, so 15 becomes 255.
            base[0][i] = (c >> 4) * 17;
            base[1][i] = (c & 15) * 17;
        }
    }

    // Bit i of both numbers belongs to texel i: `low` selects the step's size and `high` its sign.
    // These bytes are stored highest first, unlike those that little() reads.
    const int high = bytes[4] << 8 | bytes[5];
    const int low = bytes[6] << 8 | bytes[7];
    for (int i = 0; i < 16; ++i) {  // texels are stored column by column
        const int x = i / 4;
        const int y = i % 4;
        const int half = (stacked ? y : x) / 2;
        // The top three bits of byte 3 choose the row for the first half, the next three the row
        // for the second. In row 0, with both of the texel's bits set, the step is -8.
        const int size = Steps[bytes[3] >> (half ? 2 : 5) & 7][low >> i & 1];
        const int step = high >> i & 1 ? -size : size;
        Texel& texel = texels[y * 4 + x];
        for (int c = 0; c < 3; ++c) {
            texel[c] = static_cast<uint8_t>(std::clamp(base[half][c] + step, 0, 255));
        }
        texel[3] = 255;
    }
}

void decodeAtcColors(const uint8_t* bytes, Block& texels) {
    const uint32_t c0 = little(bytes, 2);
    const uint32_t c1 = little(bytes + 2, 2);
    const Texel low{widen5(c0 >> 10 & 31), widen5(c0 >> 5 & 31), widen5(c0 & 31), 255};
    const Texel high{widen5(c1 >> 11), widen6(c1 >> 5 & 63), widen5(c1 & 31), 255};
    // The top bit of the first colour selects the palette, which is why that colour has just five
    // bits of green. The first palette has black and a darkened colour: low 100 and high 200 give
    // 100 - 50 = 50.
    if (c0 & 0x8000) {
        Texel dark{0, 0, 0, 255};
        for (int i = 0; i < 3; ++i) {
            dark[i] = static_cast<uint8_t>(std::max(low[i] - high[i] / 4, 0));
        }
        paint<false>({{{0, 0, 0, 255}, dark, low, high}}, little(bytes + 4, 4), texels);
    } else {
        paint<false>({{low, mix(low, 5, high, 3), mix(low, 3, high, 5), high}},
                     little(bytes + 4, 4), texels);
    }
}

// The size of a format's blocks in bytes, and the function that decodes one of them.
struct BlockForm {
    int bytes;
    void (*decode)(const uint8_t* bytes, Block& texels);
};

// The first 8 bytes hold alpha, the next 8 the colours. `Colors` must keep the texels' alpha, as
// paint<false> does.
template <auto Alpha, auto Colors> void decodeBoth(const uint8_t* bytes, Block& texels) {
    Alpha(bytes, texels);
    Colors(bytes + 8, texels);
}

BlockForm blockForm(PixelFormat format) {
    switch (format) {
        case PixelFormat::Atc:
            return {16, decodeBoth<decodeExplicitAlpha, decodeAtcColors>};
        case PixelFormat::AtcInterpolated:
            return {16, decodeBoth<decodeInterpolatedAlpha, decodeAtcColors>};
        case PixelFormat::Dxt1:
            return {8, decodeDxt1Block};
        case PixelFormat::Dxt3:
            return {16, decodeBoth<decodeExplicitAlpha, decodeDxtColors>};
        case PixelFormat::Dxt5:
            return {16, decodeBoth<decodeInterpolatedAlpha, decodeDxtColors>};
        // Takes in every other format, so PVRTC and uncompressed pictures must be sorted out
        // before this call.
        default:
            return {8, decodeEtc1Block};
    }
}

}  // namespace

void decodeDxt1Block(const uint8_t* bytes, Block& texels) {
    std::array<Texel, 4> palette = dxtPalette(bytes);
    // The order of the two stored colours selects the mode. If the first is not greater, the block
    // has a single mixture and a transparent black. decodeDxtColors skips this test, so it uses
    // four colours in either order.
    if (little(bytes, 2) <= little(bytes + 2, 2)) {
        palette[2] = mix(palette[0], 1, palette[1], 1);
        palette[3] = {0, 0, 0, 0};
    }
    paint<true>(palette, little(bytes + 4, 4), texels);
}

void decodeDxtColors(const uint8_t* bytes, Block& texels) {
    paint<false>(dxtPalette(bytes), little(bytes + 4, 4), texels);
}

void decodeExplicitAlpha(const uint8_t* bytes, Block& texels) {
    for (int i = 0; i < 16; ++i) {
        // The even texel has the low half of the byte: 0xF3 gives alpha 51, then 255.
        texels[i][3] = static_cast<uint8_t>((bytes[i / 2] >> i % 2 * 4 & 15) * 17);
    }
}

void decodeInterpolatedAlpha(const uint8_t* bytes, Block& texels) {
    const int a0 = bytes[0];
    const int a1 = bytes[1];
    const int parts = a0 > a1 ? 7 : 5;
    std::array<uint8_t, 8> palette{bytes[0], bytes[1], 0, 0, 0, 0, 0, 255};
    // Fills the entries from 2 up to `parts`. With a0 = 200 and a1 = 60 there are 7 parts, and
    // entry 2 is (6 * 200 + 60) / 7 = 180. With 5 parts, entries 6 and 7 keep 0 and 255.
    for (int k = 1; k < parts; ++k) {
        palette[k + 1] = static_cast<uint8_t>(((parts - k) * a0 + k * a1) / parts);
    }
    // Sixteen choices of three bits take 48 bits, hence the 64-bit number.
    uint64_t choices = little(bytes + 2, 4) | uint64_t(little(bytes + 6, 2)) << 32;
    for (Texel& texel : texels) {
        texel[3] = palette[choices & 7];
        choices >>= 3;
    }
}

void decodeBlocks(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba) {
    if (format == PixelFormat::Pvrtc2 || format == PixelFormat::Pvrtc4) {
        return decodePvrtc(format, width, height, blocks, rgba);
    }
    const BlockForm form = blockForm(format);
    Block texels;
    for (int top = 0; top < height; top += 4) {
        for (int left = 0; left < width; left += 4, blocks += form.bytes) {
            form.decode(blocks, texels);
            // Blocks at the right and bottom edges can reach outside the picture. At a width of 6,
            // the second block of a row supplies 2 texels, 8 bytes.
            const size_t bytes = size_t(std::min(width - left, 4)) * 4;
            for (int y = 0; y < std::min(height - top, 4); ++y) {
                std::memcpy(rgba + (size_t(top + y) * width + left) * 4, &texels[y * 4], bytes);
            }
        }
    }
}

std::vector<uint8_t> alphaPlane(const Picture& picture) {
    const size_t count = size_t(picture.width) * picture.height;
    // With at least one byte per texel, the plane is the last `count` bytes, and bytes before it
    // are skipped. Smaller data is decoded as ETC1, with green as the alpha; if it is too short
    // even for that, there is no plane.
    if (picture.alpha.size() >= count) return {picture.alpha.end() - count, picture.alpha.end()};
    if (picture.alpha.size() < pictureSize(PixelFormat::Etc1, picture.width, picture.height)) {
        return {};
    }
    std::vector<uint8_t> rgba(count * 4);
    decodeBlocks(PixelFormat::Etc1, picture.width, picture.height, picture.alpha.data(),
                 rgba.data());
    std::vector<uint8_t> plane(count);
    for (size_t i = 0; i < count; ++i) plane[i] = rgba[i * 4 + 1];
    return plane;
}

void decodeForDriver(Picture& picture, unsigned forms) {
    if (!isCompressed(picture.format)) return;
    // Done before the format is tested, so a picture that stays compressed also leaves with one
    // alpha byte per texel.
    if (!picture.alpha.empty()) picture.alpha = alphaPlane(picture);
    // Bit n of `forms` stands for the format with the value n; a set bit leaves the pixels
    // compressed.
    if (forms & 1u << int(picture.format)) return;

    std::vector<uint8_t> rgba(pictureSize(PixelFormat::Rgba8888, picture.width, picture.height));
    decodeBlocks(picture.format, picture.width, picture.height, picture.pixels.data(), rgba.data());
    // A separate plane replaces the decoded alpha. Without one the loop does nothing, and the
    // alpha from the blocks stays.
    for (size_t i = 0; i < picture.alpha.size(); ++i) rgba[i * 4 + 3] = picture.alpha[i];
    picture = {PixelFormat::Rgba8888, picture.width, picture.height, std::move(rgba), {}};
}

}  // namespace platform
