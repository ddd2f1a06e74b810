#include "platform/BlockDecoders.h"

#include <algorithm>
#include <cstring>
#include <vector>

namespace platform {

namespace {

uint32_t little(const uint8_t* bytes, int count) {
    uint32_t value = 0;
    for (int i = count; i-- > 0;) value = value << 8 | bytes[i];
    return value;
}

uint8_t widen5(uint32_t c) {
    return static_cast<uint8_t>(c << 3 | c >> 2);
}
uint8_t widen6(uint32_t c) {
    return static_cast<uint8_t>(c << 2 | c >> 4);
}

// (a x wa + b x wb) / (wa + wb) for each colour channel, opaque.
Texel mix(const Texel& a, int wa, const Texel& b, int wb) {
    Texel mixed{0, 0, 0, 255};
    for (int i = 0; i < 3; ++i)
        mixed[i] = static_cast<uint8_t>((a[i] * wa + b[i] * wb) / (wa + wb));
    return mixed;
}

// The two colours of a DXT block and the two between them.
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

// Two bits choose each texel's colour; the alpha that is there already stays unless asked for.
template <bool WithAlpha>
void paint(const std::array<Texel, 4>& palette, uint32_t choices, Block& texels) {
    for (Texel& texel : texels) {
        const Texel& color = palette[choices & 3];
        std::copy_n(color.begin(), WithAlpha ? 4 : 3, texel.begin());
        choices >>= 2;
    }
}

// How the block forms are laid out: the bytes of a block and the decoder of one.
struct BlockForm {
    int bytes;
    void (*decode)(const uint8_t* bytes, Block& texels);
};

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
        default:
            return {8, decodeEtc1Block};
    }
}

// PVRTC: each block gives two colours, which blend smoothly into those of the blocks around it, and
// for each texel how much of either it takes.

// Red, green, blue and alpha of the first colour, then of the second: 5 bits each, alpha 4.
using ColorPair = std::array<int, 8>;

ColorPair pvrtcColors(uint32_t word) {
    ColorPair pair;
    for (int i = 0; i < 2; ++i, word >>= 16) {
        const int c = word & 0xFFFF;
        // The lowest bit of the first colour's blue is taken by the block's mode.
        const bool isFirst = i == 0;
        int* channels = &pair[4 * i];
        if (c & 0x8000) {
            channels[0] = c >> 10 & 31;
            channels[1] = c >> 5 & 31;
            channels[2] = isFirst ? (c & 30) | (c >> 4 & 1) : c & 31;
            channels[3] = 15;
        } else {
            const auto widen4 = [](int v) { return v << 1 | v >> 3; };
            channels[0] = widen4(c >> 8 & 15);
            channels[1] = widen4(c >> 4 & 15);
            channels[2] = isFirst ? (c & 14) << 1 | (c & 14) >> 2 : widen4(c & 15);
            channels[3] = c >> 11 & 14;
        }
    }
    return pair;
}

// Blocks lie in Morton order, y in the lower bit of each pair. The bits that only the longer side
// has stand above the pairs.
size_t mortonIndex(unsigned x, unsigned y, unsigned columns, unsigned rows) {
    size_t index = 0;
    int shift = 0;
    for (; 1u << shift < std::min(columns, rows); ++shift) {
        index |= size_t(y >> shift & 1) << (2 * shift) | size_t(x >> shift & 1) << (2 * shift + 1);
    }
    return index | size_t((columns > rows ? x : y) >> shift) << (2 * shift);
}

// The weights of the second colour in eighths, or a mark for what the neighbours decide.
class PvrtcWeights {
public:
    enum : uint8_t { Transparent = 0x10, Sides = 0x20, AboveBelow = 0x40 };

    PvrtcWeights(int width, int height)
        : width_(width), height_(height), weights_(size_t(width) * height) {}

    uint8_t& at(int x, int y) { return weights_[size_t(y) * width_ + x]; }

    void read4(int left, int top, uint32_t bits, bool punchThrough) {
        static constexpr uint8_t steps[2][4] = {{0, 3, 5, 8}, {0, 4, 4 | Transparent, 8}};
        for (int i = 0; i < 16; ++i, bits >>= 2) {
            at(left + i % 4, top + i / 4) = steps[punchThrough][bits & 3];
        }
    }

    void read2(int left, int top, uint32_t bits, bool everySecond) {
        if (!everySecond) {
            for (int i = 0; i < 32; ++i, bits >>= 1)
                at(left + i % 8, top + i / 8) = bits & 1 ? 8 : 0;
            return;
        }
        // The low bits of the first and the middle texel say where the gaps take their weights
        // from; these two texels have only their high bit.
        uint8_t gap = Sides | AboveBelow;
        if (bits & 1) {
            gap = bits & 1 << 20 ? AboveBelow : Sides;
            bits = (bits & ~(1u << 20)) | (bits >> 1 & 1 << 20);
        }
        bits = (bits & ~1u) | (bits >> 1 & 1);
        for (int i = 0; i < 32; ++i) {
            const int x = i % 8;
            const int y = i / 8;
            uint8_t& weight = at(left + x, top + y);
            if ((x ^ y) & 1) {
                weight = gap;
            } else {
                weight = std::array<uint8_t, 4>{0, 3, 5, 8}[bits & 3];
                bits >>= 2;
            }
        }
    }

    // The neighbours of a gap are never gaps themselves, also around the edges.
    void fillGaps() {
        for (int y = 0; y < height_; ++y) {
            for (int x = ~y & 1; x < width_; x += 2) {
                uint8_t& weight = at(x, y);
                if (weight < Sides) continue;
                int sum = 0;
                int count = 0;
                if (weight & Sides) {
                    sum += at((x + 1) % width_, y) + at((x + width_ - 1) % width_, y);
                    count += 2;
                }
                if (weight & AboveBelow) {
                    sum += at(x, (y + 1) % height_) + at(x, (y + height_ - 1) % height_);
                    count += 2;
                }
                weight = static_cast<uint8_t>((sum + count / 2) / count);
            }
        }
    }

private:
    int width_;
    int height_;
    std::vector<uint8_t> weights_;
};

template <int BlockWidth>
void decodePvrtc(int width, int height, const uint8_t* bytes, uint8_t* rgba) {
    const int columns = std::max(width / BlockWidth, 2);
    const int rows = std::max(height / 4, 2);
    std::vector<ColorPair> colors(size_t(columns) * rows);
    PvrtcWeights weights(columns * BlockWidth, rows * 4);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const uint8_t* block = bytes + 8 * mortonIndex(column, row, columns, rows);
            const uint32_t word = little(block + 4, 4);
            colors[size_t(row) * columns + column] = pvrtcColors(word);
            const auto read = BlockWidth == 4 ? &PvrtcWeights::read4 : &PvrtcWeights::read2;
            (weights.*read)(column * BlockWidth, row * 4, little(block, 4), word & 1);
        }
    }
    if (BlockWidth == 8) weights.fillGaps();

    // A block's colours are pure at its middle. `line` has them blended for one line of texels,
    // with the last block before the first one and the first after the last.
    std::vector<ColorPair> line(columns + 2);
    for (int y = 0; y < height; ++y) {
        const ColorPair* above = &colors[size_t((y + 2) / 4 + rows - 1) % rows * columns];
        const ColorPair* below = &colors[size_t((y + 2) / 4) % rows * columns];
        const int down = (y + 2) % 4;
        for (int column = 0; column < columns; ++column) {
            for (int i = 0; i < 8; ++i) {
                line[column + 1][i] = (above[column][i] * (4 - down) + below[column][i] * down);
            }
        }
        line.front() = line[columns];
        line.back() = line[1];

        for (int x = 0; x < width; ++x, rgba += 4) {
            const ColorPair& left = line[(x + BlockWidth / 2) / BlockWidth];
            const ColorPair& right = (&left)[1];
            const int along = (x + BlockWidth / 2) % BlockWidth;
            ColorPair pair;  // times 32
            for (int i = 0; i < 8; ++i) {
                pair[i] = (left[i] * (BlockWidth - along) + right[i] * along) * (8 / BlockWidth);
            }
            const int weight = weights.at(x, y) & 0xF;
            for (int i = 0; i < 4; ++i) {
                const auto widen = [i](int v) {
                    return i == 3 ? (v >> 5) + (v >> 1) : (v >> 7) + (v >> 2);
                };
                const int sum = widen(pair[i]) * (8 - weight) + widen(pair[i + 4]) * weight;
                rgba[i] = static_cast<uint8_t>(sum / 8);
            }
            if (weights.at(x, y) & PvrtcWeights::Transparent) rgba[3] = 0;
        }
    }
}

}  // namespace

void decodeEtc1Block(const uint8_t* bytes, Block& texels) {
    static constexpr int steps[8][2] = {{2, 8},   {5, 17},  {9, 29},   {13, 42},
                                        {18, 60}, {24, 80}, {33, 106}, {47, 183}};
    const bool differential = bytes[3] & 2;
    const bool stacked = bytes[3] & 1;  // the halves lie above one another, not side by side

    std::array<std::array<int, 3>, 2> base;
    for (int i = 0; i < 3; ++i) {
        const int c = bytes[i];
        if (differential) {
            const int difference = (c & 7) - (c & 4 ? 8 : 0);
            base[0][i] = widen5(c >> 3);
            base[1][i] = widen5(((c >> 3) + difference) & 31);
        } else {
            base[0][i] = (c >> 4) * 17;
            base[1][i] = (c & 15) * 17;
        }
    }

    const int high = bytes[4] << 8 | bytes[5];
    const int low = bytes[6] << 8 | bytes[7];
    for (int i = 0; i < 16; ++i) {  // column by column
        const int x = i / 4;
        const int y = i % 4;
        const int half = (stacked ? y : x) / 2;
        const int size = steps[bytes[3] >> (half ? 2 : 5) & 7][low >> i & 1];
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
    if (c0 & 0x8000) {
        Texel dark{0, 0, 0, 255};
        for (int i = 0; i < 3; ++i)
            dark[i] = static_cast<uint8_t>(std::max(low[i] - high[i] / 4, 0));
        paint<false>({{{0, 0, 0, 255}, dark, low, high}}, little(bytes + 4, 4), texels);
    } else {
        paint<false>({{low, mix(low, 5, high, 3), mix(low, 3, high, 5), high}},
                     little(bytes + 4, 4), texels);
    }
}

void decodeDxt1Block(const uint8_t* bytes, Block& texels) {
    std::array<Texel, 4> palette = dxtPalette(bytes);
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
        texels[i][3] = static_cast<uint8_t>((bytes[i / 2] >> i % 2 * 4 & 15) * 17);
    }
}

void decodeInterpolatedAlpha(const uint8_t* bytes, Block& texels) {
    const int a0 = bytes[0];
    const int a1 = bytes[1];
    const int parts = a0 > a1 ? 7 : 5;
    std::array<uint8_t, 8> palette{bytes[0], bytes[1], 0, 0, 0, 0, 0, 255};
    for (int k = 1; k < parts; ++k) {
        palette[k + 1] = static_cast<uint8_t>(((parts - k) * a0 + k * a1) / parts);
    }
    uint64_t choices = little(bytes + 2, 4) | uint64_t(little(bytes + 6, 2)) << 32;
    for (Texel& texel : texels) {
        texel[3] = palette[choices & 7];
        choices >>= 3;
    }
}

void decodeBlocks(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba) {
    if (format == PixelFormat::Pvrtc2) return decodePvrtc<8>(width, height, blocks, rgba);
    if (format == PixelFormat::Pvrtc4) return decodePvrtc<4>(width, height, blocks, rgba);

    const BlockForm form = blockForm(format);
    Block texels;
    for (int top = 0; top < height; top += 4) {
        for (int left = 0; left < width; left += 4, blocks += form.bytes) {
            form.decode(blocks, texels);
            const size_t bytes = size_t(std::min(width - left, 4)) * 4;
            for (int y = 0; y < std::min(height - top, 4); ++y) {
                std::memcpy(rgba + (size_t(top + y) * width + left) * 4, &texels[y * 4], bytes);
            }
        }
    }
}

}  // namespace platform
