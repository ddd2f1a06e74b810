/*
 * Decodes compressed texture blocks and compares the texels, four bytes each for red, green, blue
 * and alpha, with known values. Whole PVRTC pictures are checked against long reference data,
 * because there neighbouring blocks influence each other. The other formats are checked block by
 * block, with blocks whose texels are all equal, so that one expected texel is enough. A last
 * picture, whose sides are no multiples of four, shows where blocks are cut.
 */
#include "platform/BlockDecoders.h"

#include <gmock/gmock.h>

#include <string>

namespace platform {
namespace {

using testing::Each;

// Two digits make one byte, so "38b4" gives 0x38 and 0xB4. The text needs an even number of
// digits; stoi throws where it finds none.
std::vector<uint8_t> fromHex(const std::string& text) {
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i < text.size(); i += 2) {
        bytes.push_back(static_cast<uint8_t>(std::stoi(text.substr(i, 2), nullptr, 16)));
    }
    return bytes;
}

// The blocks cover every mode of PVRTC, opaque and translucent colours, and the edges, where the
// colours of the opposite edge are mixed in.
TEST(BlockDecoders, PvrtcGivesTheTexelsOfItsTools) {
    struct Case {
        PixelFormat format;
        int width;
        int height;
        const char* blocks;
        const char* texels;
    };
    const Case cases[] = {
        {PixelFormat::Pvrtc4, 8, 8,
         "38b4e652e4cda772370d9e260f2713e550a4a3a6d1ff5c0c332f8b1224083fd2",
         "a7657d908d6796c0777788f697518799a7657d90b6787488bf7da97faf74a192ba8f6ac78f7b73c94c927d"
         "f2807f80c7ba8f6ac7ba8a9a97d290aa00ba8a9a00979484aa8d9858e24f9a54f44c968ab2777fa077e7d8"
         "71ffe6a4ad00c4a094009a8193aaa67560cc777065dc8f7b73c9a1848b00ba8a9a97d290aa00ba8a9a0098"
         "73b7bb8f6393b8777788f6975187999873b7bbb6787488b96fe77fb67874889e53a99ba665aaeb7d1ec872"
         "882cac66a96dc2ddac75daceac6eb98f9d48754c9c3bb900c354b5ffa021cda19e2ec300b967ceff9f54bd"
         "a58c214a009f54bda59e53a9009748aba88f3dad00882cac66a059afab9d48754cab64936f9d48754c"},
        {PixelFormat::Pvrtc2, 16, 8,
         "2b902f8910e81818f8c98d5d5d1831957504c90e95dde268f54ef781cd75f6b6",
         "6b817bbb676c7fb0a745b9aa5e42889bb129b5905e42889ba745b9aaa152bbb69c60bdc38d78adcd868ea3"
         "d87cb284dd7bd66be57cb284dd868ea3d8798c89c7b349ade1b73baadabb2ea7d4bf21a3ce731e8c59bf21"
         "a3cebb2ea7d47968718997648bbdaf55b0e7a0769ce098918fe39a969cf1a770b6f4ab63b3eeaf55b0e78c"
         "7f56778c6464618c48714c8c2c7e37d6008cff8c2c7e37d01894ffcd2598ffb24e81cca96c74c5a08e62c4"
         "ac847ae3bd63adffa6946bda8cb73ba18c9b498c7b806999b73baadabb2ea7d475368269c314a0c7bf21a3"
         "cebb2ea7d479687189827971a28f7e7dbf84a762be81ca4ec893af7fe9a770b6f4ab63b3eeaf55b0e79c60"
         "bdc39258acb47c5097a667408d9b5a2d8c90853c9f9c635784a575658eb19c60bdc37e8792c9868ea3d877"
         "c06fda7bd66be58d8ac3e973ac73d08d78adcd7b7abeb3776bb5ab675ca4b2664ca3a87b3cb282984ccb6c"
         "675ca4b254708dd7707daec16b8fa6d2729bb7d66db78fec73ca90f273a3d1df67a68fe7738bb6c7618bc6"
         "b45c7abcb6396796ff505badb58c52de22705eca6c526ab1bf4f77abda4a84a0ff5d98c2d05da9cad45eb6"
         "c7e96bbdb5ff59beded45aa0abff5d98c2d06a7ea6c8776bb5ab675ca4b2484d8ccd7b3cb2827a4cb39078"
         "5bb49e776bb5ab707daec1738bb6c7729bb7d673a3d1df73ca90f273a3d1df6ba19fe06b8fa6d2"},
    };
    for (const Case& c : cases) {
        const std::vector<uint8_t> blocks = fromHex(c.blocks);
        // decodeBlocks receives a bare pointer and no size, so a wrong length has to stop the test
        // before it reads. Both pictures take four blocks of 8 bytes: 4 x 4 texels each in the
        // first, 8 x 4 in the second.
        ASSERT_EQ(blocks.size(), pictureSize(c.format, c.width, c.height));
        std::vector<uint8_t> texels(size_t(c.width) * c.height * 4);
        decodeBlocks(c.format, c.width, c.height, blocks.data(), texels.data());
        EXPECT_EQ(texels, fromHex(c.texels)) << c.width;
    }
}

// Each block decodes to sixteen equal texels.
TEST(BlockDecoders, BlocksGiveTheirColors) {
    using Bytes = std::vector<uint8_t>;
    struct Case {
        const char* what;
        PixelFormat format;
        Bytes block;
        Texel texel;
    };
    // Colours are stored low byte first: 0, 0xF8 is 0xF800, full red in five bits, which DXT
    // widens to 248. 0xAA picks index 2 for each texel. With the larger colour first that is (2 *
    // 248 + 0) / 3 = 165, with the smaller first (0 + 248) / 2 = 124. DXT3 ignores this order, so
    // index 3 there gives 165 and not transparency; its alpha digit 8 becomes 8 * 17 = 136. In
    // DXT5, 0x92, 0x24, 0x49 repeats the three-bit index 2, hence 6 * 255 / 7 = 218.
    const Case cases[] = {
        {"DXT1 white", PixelFormat::Dxt1, {255, 255, 0, 0, 0, 0, 0, 0}, {248, 252, 248, 255}},
        {"DXT1 two thirds",
         PixelFormat::Dxt1,
         {0, 0xF8, 0, 0, 0xAA, 0xAA, 0xAA, 0xAA},
         {165, 0, 0, 255}},
        {"DXT1 half", PixelFormat::Dxt1, {0, 0, 0, 0xF8, 0xAA, 0xAA, 0xAA, 0xAA}, {124, 0, 0, 255}},
        {"DXT1 transparent",
         PixelFormat::Dxt1,
         {0, 0xF8, 0, 0xF8, 255, 255, 255, 255},
         {0, 0, 0, 0}},
        {"DXT3 alpha, opaque mode only",
         PixelFormat::Dxt3,
         {0x88, 0x88, 0x88, 0x88, 0x88, 0x88, 0x88, 0x88, 0, 0, 0, 0xF8, 255, 255, 255, 255},
         {165, 0, 0, 136}},
        {"DXT5 six sevenths",
         PixelFormat::Dxt5,
         {255, 0, 0x92, 0x24, 0x49, 0x92, 0x24, 0x49, 0, 0xF8, 0, 0, 0, 0, 0, 0},
         {248, 0, 0, 218}},
        {"DXT5 full beside five steps",
         PixelFormat::Dxt5,
         {10, 20, 255, 255, 255, 255, 255, 255, 0, 0xF8, 0, 0, 0, 0, 0, 0},
         {248, 0, 0, 255}},
        {"ATC between",
         PixelFormat::Atc,
         {255, 255, 255, 255, 255, 255, 255, 255, 0, 0x7C, 0, 0, 0x55, 0x55, 0x55, 0x55},
         {159, 0, 0, 255}},
        {"ATC dark mode",
         PixelFormat::AtcInterpolated,
         {7, 7, 0, 0, 0, 0, 0, 0, 0, 0xFC, 0, 0xF8, 0x55, 0x55, 0x55, 0x55},
         {192, 0, 0, 7}},
        {"ETC1", PixelFormat::Etc1, {0x88, 0x44, 0, 0, 0, 0, 0, 0}, {138, 70, 2, 255}},
        {"ETC1 by difference, darker",
         PixelFormat::Etc1,
         {0x80, 0x80, 0, 0xFE, 255, 255, 0, 0},
         {85, 85, 0, 255}},
    };
    // The ETC1 cases work out like this: the digits 8, 4 and 0 double to 0x88, 0x44 and 0, and the
    // smallest step adds 2, giving 138, 70 and 2. By difference, the five-bit value 16 widens to
    // 132 and the step of -47 leaves 85, while blue is held at 0.
    for (const Case& c : cases) {
        std::array<Texel, 16> texels{};
        // The texels lie one after another in memory, so a pointer to the first one covers the
        // whole picture.
        decodeBlocks(c.format, 4, 4, c.block.data(), texels[0].data());
        EXPECT_THAT(texels, Each(c.texel)) << c.what;
    }
}

TEST(BlockDecoders, EdgeBlocksAreCut) {
    // 6 x 5 texels in DXT1, cut from a red, a green, a blue and a white block.
    const std::vector<uint8_t> blocks{0,  0xF8, 0, 0, 0, 0, 0, 0, 0xE0, 7,   0, 0, 0, 0, 0, 0,
                                      31, 0,    0, 0, 0, 0, 0, 0, 255,  255, 0, 0, 0, 0, 0, 0};
    // The picture has 30 texels; the one after it is a guard. The filler has alpha 4, which these
    // opaque blocks cannot produce, so an untouched texel is recognised.
    std::vector<Texel> texels(31, Texel{1, 2, 3, 4});
    decodeBlocks(PixelFormat::Dxt1, 6, 5, blocks.data(), texels[0].data());
    EXPECT_EQ(texels[3], (Texel{248, 0, 0, 255}));
    // The second block starts at column 4, and just two of its columns fit into the width of 6.
    EXPECT_EQ(texels[4], (Texel{0, 252, 0, 255}));
    // Row 4 is the last one, so the lower blocks give a single row: blue at 24 to 27, white at 28
    // and 29.
    EXPECT_EQ(texels[4 * 6], (Texel{0, 0, 248, 255}));
    EXPECT_EQ(texels[4 * 6 + 5], (Texel{248, 252, 248, 255}));
    EXPECT_EQ(texels[30], (Texel{1, 2, 3, 4})) << "nothing is written past the picture";
}

}  // namespace
}  // namespace platform
