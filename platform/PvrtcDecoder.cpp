// Decodes PVRTC. Each block of 8 bytes stores two colours, and the proportions in which its texels
// mix them. The colours blend smoothly into those of the blocks around it.
#include <algorithm>
#include <cstring>
#include <vector>

#include "platform/BlockDecoders.h"

namespace platform {

namespace {

// Red, green, blue and alpha of a block's first colour, then of its second. A vector, so that one
// instruction works on all eight.
using ColorPair [[gnu::vector_size(16)]] = int16_t;

ColorPair pvrtcColors(uint32_t word) {
    ColorPair pair{};
    for (int i = 0; i < 8; i += 4, word >>= 16) {
        const int c = word & 0xFFFF;
        // In the first colour, the lowest bit of blue belongs to the block's mode.
        const bool isFirst = i == 0;
        if (c & 0x8000) {
            pair[i] = c >> 10 & 31;
            pair[i + 1] = c >> 5 & 31;
            pair[i + 2] = isFirst ? (c & 30) | (c >> 4 & 1) : c & 31;
            pair[i + 3] = 30;
        } else {
            const auto widen4 = [](int v) { return int16_t(v << 1 | v >> 3); };
            pair[i] = widen4(c >> 8 & 15);
            pair[i + 1] = widen4(c >> 4 & 15);
            pair[i + 2] = isFirst ? (c & 14) << 1 | (c & 14) >> 2 : widen4(c & 15);
            pair[i + 3] = c >> 10 & 28;
        }
    }
    return pair;
}

// Converts channels of 5 bits, multiplied by 32, to 8 bits. Alpha needs a formula of its own to
// reach 255, since the lowest of its 5 bits is always 0.
ColorPair widen(ColorPair pair) {
    constexpr ColorPair Alpha{0, 0, 0, -1, 0, 0, 0, -1};
    return (pair >> 2) + ((pair >> 7) & ~Alpha) + ((pair >> 6) & Alpha);
}

// Writes a texel mixed from both colours, with `second` eighths of the second one.
void storeMixed(ColorPair pair, int16_t second, uint8_t* rgba) {
    using Bytes [[gnu::vector_size(8)]] = uint8_t;
    pair *= ColorPair{8, 8, 8, 8} + second * ColorPair{-1, -1, -1, -1, 1, 1, 1, 1};
    pair += __builtin_shufflevector(pair, pair, 4, 5, 6, 7, 0, 1, 2, 3);
    const auto texel = __builtin_convertvector(pair >> 3, Bytes);
    std::memcpy(rgba, &texel, 4);
}

// Where the block at (x, y) is stored. Blocks lie in Morton order: in the index, the bits of x and
// y alternate, beginning with the lowest bit of y. Above these bits lie the remaining bits of the
// longer side.
size_t mortonIndex(unsigned x, unsigned y, unsigned columns, unsigned rows) {
    size_t index = 0;
    int shift = 0;
    for (; 1u << shift < std::min(columns, rows); ++shift) {
        index |= size_t(y >> shift & 1) << (2 * shift) | size_t(x >> shift & 1) << (2 * shift + 1);
    }
    return index | size_t((columns > rows ? x : y) >> shift) << (2 * shift);
}

// For each texel the weight of the block's second colour, in eighths. A texel without a weight of
// its own is a gap. It is marked with Sides, AboveBelow or both: the neighbours whose average
// weight it gets.
class PvrtcWeights {
public:
    enum : uint8_t { Transparent = 0x10, Sides = 0x20, AboveBelow = 0x40 };

    PvrtcWeights(int width, int height)
        : width_(width), height_(height), weights_(size_t(width) * height) {}

    uint8_t& at(int x, int y) { return weights_[size_t(y) * width_ + x]; }

    void read4(int left, int top, uint32_t bits, bool punchThrough) {
        static constexpr uint8_t Steps[2][4] = {{0, 3, 5, 8}, {0, 4, 4 | Transparent, 8}};
        for (int i = 0; i < 16; ++i, bits >>= 2) {
            at(left + i % 4, top + i / 4) = Steps[punchThrough][bits & 3];
        }
    }

    void read2(int left, int top, uint32_t bits, bool everySecond) {
        if (!everySecond) {
            for (int i = 0; i < 32; ++i, bits >>= 1) {
                at(left + i % 8, top + i / 8) = bits & 1 ? 8 : 0;
            }
            return;
        }
        // Every second texel is a gap without a weight. The low bit of the first texel tells how
        // fillGaps() computes it:
        // - 0: from all four neighbours
        // - 1: from two, and the low bit of the middle texel tells which: 0 means the sides, 1 the
        //   texels above and below
        // A texel whose low bit is used for this stores only the high bit of its own weight.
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

    // Gives each gap the average weight of its neighbours, which are never gaps themselves. The
    // picture wraps around at its edges. Its width and height are powers of two, so a mask is
    // enough for that.
    void fillGaps() {
        for (int y = 0; y < height_; ++y) {
            const uint8_t* above = &at(0, (y - 1) & (height_ - 1));
            const uint8_t* below = &at(0, (y + 1) & (height_ - 1));
            uint8_t* row = &at(0, y);
            for (int x = ~y & 1; x < width_; x += 2) {
                const int sides = row[(x - 1) & (width_ - 1)] + row[(x + 1) & (width_ - 1)];
                const int ends = above[x] + below[x];
                switch (row[x]) {
                    case Sides:
                        row[x] = uint8_t((sides + 1) / 2);
                        break;
                    case AboveBelow:
                        row[x] = uint8_t((ends + 1) / 2);
                        break;
                    case Sides | AboveBelow:
                        row[x] = uint8_t((sides + ends + 2) / 4);
                        break;
                    default:
                        break;
                }
            }
        }
    }

private:
    int width_;
    int height_;
    std::vector<uint8_t> weights_;
};

template <int BlockWidth> void decode(int width, int height, const uint8_t* bytes, uint8_t* rgba) {
    const int columns = std::max(width / BlockWidth, 2);
    const int rows = std::max(height / 4, 2);
    std::vector<ColorPair> colors(size_t(columns) * rows);
    PvrtcWeights weights(columns * BlockWidth, rows * 4);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const uint8_t* block = bytes + 8 * mortonIndex(column, row, columns, rows);
            const uint32_t word = littleWord(block + 4);
            colors[size_t(row) * columns + column] = pvrtcColors(word);
            const auto read = BlockWidth == 4 ? &PvrtcWeights::read4 : &PvrtcWeights::read2;
            (weights.*read)(column * BlockWidth, row * 4, littleWord(block), word & 1);
        }
    }
    if (BlockWidth == 8) weights.fillGaps();

    // A block's colours are pure at its centre, and blend into those of its neighbours from there.
    // `line` holds the colours for one row of texels, already blended between the blocks above and
    // below. It begins with the last block and ends with the first, as the picture wraps around.
    std::vector<ColorPair> line(columns + 2);
    for (int y = 0; y < height; ++y) {
        const ColorPair* above = &colors[size_t((y + 2) / 4 + rows - 1) % rows * columns];
        const ColorPair* below = &colors[size_t((y + 2) / 4) % rows * columns];
        const int down = (y + 2) % 4;
        for (int column = 0; column < columns; ++column) {
            line[column + 1] = above[column] * int16_t(4 - down) + below[column] * int16_t(down);
        }
        line.front() = line[columns];
        line.back() = line[1];

        const uint8_t* weight = &weights.at(0, y);
        for (unsigned x = BlockWidth / 2; x < width + BlockWidth / 2u; ++x, ++weight, rgba += 4) {
            const ColorPair* near = &line[x / BlockWidth];
            const auto along = int16_t(x % BlockWidth);
            const ColorPair sum = near[0] * int16_t(BlockWidth - along) + near[1] * along;
            const ColorPair pair = widen(sum * int16_t(8 / BlockWidth));
            storeMixed(pair, int16_t(*weight & 0xF), rgba);
            if (*weight & PvrtcWeights::Transparent) rgba[3] = 0;
        }
    }
}

}  // namespace

void decodePvrtc(PixelFormat format, int width, int height, const uint8_t* blocks, uint8_t* rgba) {
    (format == PixelFormat::Pvrtc2 ? decode<8> : decode<4>)(width, height, blocks, rgba);
}

}  // namespace platform
