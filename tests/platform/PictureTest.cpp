/*
 * Checks the decoders and encoders of pictures with tiny files that are built in memory. Helpers
 * write TGA, DDS, PNG and JPEG files byte by byte or with the libraries, the tests decode them,
 * and the pixels are compared with lists written by hand. Most files show the same 2 x 2 pixels,
 * so the cases differ in their layout and not in their picture. Many files are then cut short or
 * changed and have to be refused. The table of TGA cases also serves the tests of false headers
 * and of random damage at the end.
 */
#include "platform/Picture.h"

#include <gtest/gtest.h>
#include <jpeglib.h>
#include <png.h>

#include <array>
#include <cstdlib>
#include <numeric>
#include <random>

#include "platform/DDSCodec.h"

namespace platform {
namespace {

using Bytes = std::vector<uint8_t>;

std::optional<Picture> decode(const Bytes& file) {
    return decodePicture(file.data(), file.size());
}

// Writes the value with its lowest byte first, as DDS headers need it. The four bytes have to
// exist already, since the vector does not grow.
void putWord(Bytes& bytes, size_t at, uint32_t value) {
    for (int i = 0; i < 4; ++i) bytes[at + i] = static_cast<uint8_t>(value >> 8 * i);
}

// 2 x 2 pixels, with the top row first: red, green / blue, white.
const Bytes RgbPixels{255, 0, 0, 0, 255, 0, 0, 0, 255, 255, 255, 255};
// The same colours, with alpha 1 to 4, so that an alpha that ends up at the wrong pixel is
// noticed.
const Bytes RgbaPixels{255, 0, 0, 1, 0, 255, 0, 2, 0, 0, 255, 3, 255, 255, 255, 4};

struct TgaCase {
    const char* what;
    uint8_t type;
    uint8_t bits;
    uint8_t descriptor;  // alpha bits; + 0x10: rows begin at the right; + 0x20: top row first
    Bytes data;          // the file's palette and pixels
    Bytes pixels;
    uint8_t paletteBits = 0;
    uint8_t paletteFirst = 0;
    uint8_t paletteLength = 0;
};

// Builds the header of 18 bytes for 2 x 2 pixels, with the numbers of two bytes lowest byte first.
// The leading 3 announces the text "id.", which lies between the header and the data and has to be
// skipped.
Bytes tgaFile(const TgaCase& c) {
    Bytes file{3,      c.paletteBits != 0,
               c.type, c.paletteFirst,
               0,      c.paletteLength,
               0,      c.paletteBits,
               0,      0,
               0,      0,
               2,      0,
               2,      0,
               c.bits, c.descriptor,
               'i',    'd',
               '.'};
    file.insert(file.end(), c.data.begin(), c.data.end());
    return file;
}

// Colours are stored blue first. With 16 bits, 0x7C00 is red, 0x03E0 green and 0x001F blue, and
// the highest bit is alpha if the descriptor announces it. In runs, 0x82 repeats the next pixel 3
// times, while 0 announces one single pixel; the first run ends in the second row. The palette
// that begins at 5 gives its first colour to index 5. The position matters, as a later test uses
// TgaCases[9].
const TgaCase TgaCases[] = {
    {"24 bit, bottom first", 2, 24, 0, {255, 0, 0, 255, 255, 255, 0, 0, 255, 0, 255, 0}, RgbPixels},
    {"24 bit, top first", 2, 24, 0x20, {0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255}, RgbPixels},
    {"24 bit, mirrored", 2, 24, 0x30, {0, 255, 0, 0, 0, 255, 255, 255, 255, 255, 0, 0}, RgbPixels},
    {"32 bit",
     2,
     32,
     0x28,
     {0, 0, 255, 1, 0, 255, 0, 2, 255, 0, 0, 3, 255, 255, 255, 4},
     RgbaPixels},
    {"16 bit", 2, 16, 0x20, {0, 0x7C, 0xE0, 3, 31, 0, 255, 255}, RgbPixels},
    {"16 bit with alpha",
     2,
     16,
     0x21,
     {0, 0x7C, 0xE0, 0x83, 31, 0, 255, 255},
     {255, 0, 0, 0, 0, 255, 0, 255, 0, 0, 255, 0, 255, 255, 255, 255}},
    {"gray", 3, 8, 0x20, {1, 2, 3, 4}, {1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4}},
    {"gray with alpha",
     3,
     16,
     0x28,
     {1, 5, 2, 6, 3, 7, 4, 8},
     {1, 1, 1, 5, 2, 2, 2, 6, 3, 3, 3, 7, 4, 4, 4, 8}},
    {"palette",
     1,
     8,
     0x20,
     {0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 5, 6, 7, 8},
     RgbPixels,
     24,
     5,
     4},
    {"runs over the end of a row",
     10,
     24,
     0x20,
     {0x82, 9, 8, 7, 0, 3, 2, 1},
     {7, 8, 9, 7, 8, 9, 7, 8, 9, 1, 2, 3}},
    {"gray runs, bottom first", 11, 8, 0, {1, 3, 4, 0x81, 1}, {1, 1, 1, 1, 1, 1, 3, 3, 3, 4, 4, 4}},
    {"palette runs",
     9,
     8,
     0x20,
     {1, 2, 3, 4, 5, 6, 7, 8, 0x81, 1, 0x81, 0},
     {7, 6, 5, 8, 7, 6, 5, 8, 3, 2, 1, 4, 3, 2, 1, 4},
     32,
     0,
     2},
    {"palette of 15 bits",
     1,
     8,
     0x20,
     {0, 0x7C, 0xE0, 3, 31, 0, 255, 0x7F, 0, 1, 2, 3},
     RgbPixels,
     15,
     0,
     4},
};

TEST(Picture, DecodesEveryKindOfTga) {
    for (const TgaCase& c : TgaCases) {
        const Bytes file = tgaFile(c);
        const auto picture = decode(file);
        ASSERT_TRUE(picture) << c.what;
        EXPECT_EQ(picture->pixels, c.pixels) << c.what;
        // The header read alone must promise the same format that decoding then gives.
        const auto header = readTgaHeader(file.data(), file.size());
        ASSERT_TRUE(header) << c.what;
        EXPECT_EQ(header->format, picture->format) << c.what;
        // Calls the TGA decoder directly. Every case ends with its last pixel, so a single missing
        // byte has to be noticed.
        EXPECT_FALSE(decodeTga(file.data(), file.size() - 1)) << c.what << ", cut off";
    }
}

// Builds the 128 bytes before the data: the mark, then a header of 124 bytes with height and width
// 2. The fields for pitch, depth and number of levels stay 0, and tests set them with putWord
// where they need them.
Bytes ddsFile(uint32_t flags, uint32_t bits, std::array<uint32_t, 4> masks, const Bytes& data) {
    Bytes file(128);
    file[0] = file[1] = 'D';
    file[2] = 'S';
    file[3] = ' ';
    putWord(file, 4, 124);
    putWord(file, 12, 2);
    putWord(file, 16, 2);
    putWord(file, 76, 32);
    putWord(file, 80, flags);
    // Counts only if the flags contain 4. The files with masks carry it too, and it must not
    // mislead the decoder there.
    putWord(file, 84, 0x35545844);  // DXT5
    putWord(file, 88, bits);
    for (size_t i = 0; i < 4; ++i) putWord(file, 92 + 4 * i, masks[i]);
    file.insert(file.end(), data.begin(), data.end());
    return file;
}

TEST(Picture, DecodesDds) {
    struct Case {
        const char* what;
        Bytes file;
        Bytes pixels;
    };
    // The 24 bit file has an alpha mask but no alpha flag, so the mask must be ignored. With 4
    // bits a channel, the bytes 0x34, 0x12 are 0x1234: alpha 1, red 2, green 3, blue 4, and each
    // becomes the upper half of its byte, as in 0x20 for red. The DXT5 block has alpha 9 and the
    // colour 0xF800, whose red of 31 becomes 248. Only 2 x 2 of its 4 x 4 pixels are used.
    const Case cases[] = {
        {"32 bit",
         ddsFile(0x41, 32, {0xFF0000, 0xFF00, 0xFF, 0xFF000000},
                 {0, 0, 255, 1, 0, 255, 0, 2, 255, 0, 0, 3, 255, 255, 255, 4}),
         RgbaPixels},
        {"24 bit",
         ddsFile(0x40, 24, {0xFF0000, 0xFF00, 0xFF, 0xFF000000},
                 {0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255}),
         RgbPixels},
        {"4 bits a channel",
         ddsFile(0x41, 16, {0xF00, 0xF0, 0xF, 0xF000}, {0x34, 0x12, 0, 0xF0, 0, 0, 0, 0}),
         {0x20, 0x30, 0x40, 0x10, 0, 0, 0, 0xF0, 0, 0, 0, 0, 0, 0, 0, 0}},
        {"DXT5",
         ddsFile(0x4, 0, {}, {9, 9, 0, 0, 0, 0, 0, 0, 0, 0xF8, 0, 0, 0, 0, 0, 0}),
         {248, 0, 0, 9, 248, 0, 0, 9, 248, 0, 0, 9, 248, 0, 0, 9}},
    };
    for (const Case& c : cases) {
        const auto picture = decode(c.file);
        ASSERT_TRUE(picture) << c.what;
        EXPECT_EQ(picture->pixels, c.pixels) << c.what;
        // 100 bytes end inside the header. The other size lacks only the last byte of the data.
        for (const size_t size : {size_t{100}, c.file.size() - 1})
            EXPECT_FALSE(decodeDds(c.file.data(), size)) << c.what << ", cut off at " << size;
    }
    // Each row has 6 bytes of pixels in a pitch of 8, so the two sevens must be skipped. The last
    // row has no padding, and the file still has to be accepted.
    Bytes padded = ddsFile(0x40, 24, {0xFF0000, 0xFF00, 0xFF, 0},
                           {0, 0, 255, 0, 255, 0, 7, 7, 255, 0, 0, 255, 255, 255});
    putWord(padded, 8, 0x8);
    putWord(padded, 20, 8);
    EXPECT_EQ(decode(padded)->pixels, RgbPixels);
    // The flag says that there is a pitch, but the pitch is 0. Rows then follow each other without
    // padding.
    Bytes withoutPitch = cases[1].file;
    putWord(withoutPitch, 8, 0x8);
    const auto picture = decode(withoutPitch);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->pixels, RgbPixels);
}

TEST(Picture, RefusesDdsLayoutsThatItDoesNotKnow) {
    // Enough bytes for each of these layouts, so that a refusal is due to the header and not to
    // the size.
    const Bytes data(64);
    Bytes wrongSize = ddsFile(0x4, 0, {}, data);
    putWord(wrongSize, 76, 24);
    EXPECT_FALSE(decode(wrongSize));
    EXPECT_FALSE(decode(ddsFile(0x41, 16, {0x7C00, 0x3E0, 0x1F, 0x8000}, data))) << "1-5-5-5";
    EXPECT_FALSE(decode(ddsFile(0x20001, 16, {0xFF, 0, 0, 0xFF00}, data))) << "grey with alpha";
    EXPECT_FALSE(decode(ddsFile(0x40, 32, {0xFF0000, 0xFF00, 0xFF, 0}, data))) << "a spare byte";
}

// Goes to the codec itself, which gives all levels, faces and slices, while decode gives one
// picture.
std::optional<dds::CDDSImage> decodeAll(const Bytes& file) {
    dds::MemStream stream{file.data(), file.size()};
    dds::CDDSImage image;
    return dds::DDSCodec().decode(stream, image) ? std::optional(image) : std::nullopt;
}

// The files store red first, so the decoded bytes must be the same as the stored ones.
TEST(DDSCodec, DecodesEveryLevelFaceAndSlice) {
    // Counts the pixels of two levels. A flat image has 4 + 1 = 5 and a cube six times as many,
    // 30. A volume of 4 slices halves its depth as well: 4 * 4 + 2 * 1 = 18.
    const struct {
        uint32_t caps, depth, flags;
        size_t pixels;
    } cases[] = {{0, 0, 0, 5},
                 {0x200, 0, dds::CDDSImage::CubeMap, 30},
                 {0x200000, 4, dds::CDDSImage::Volume, 18}};
    for (const auto& c : cases) {
        Bytes data(c.pixels * 3);
        // At most 90 bytes, so each has a value of its own and any mix-up of levels, faces or
        // slices shows.
        std::iota(data.begin(), data.end(), 0);
        Bytes file = ddsFile(0x40, 24, {0xFF, 0xFF00, 0xFF0000, 0}, data);
        putWord(file, 24, c.depth);
        putWord(file, 28, 2);
        putWord(file, 108, 0x400000);
        putWord(file, 112, c.caps);
        const auto image = decodeAll(file);
        ASSERT_TRUE(image) << c.flags;
        EXPECT_EQ(image->flags, c.flags);
        EXPECT_EQ(image->data, data);
        EXPECT_EQ(dds::calculateSize(image->mipmaps, c.caps == 0x200 ? 6 : 1, 2, 2, image->depth,
                                     image->format),
                  data.size());
        file.pop_back();
        EXPECT_FALSE(decodeAll(file)) << "cut off";
        // The largest depth and number of levels. Their sizes must not wrap around to something
        // small that would seem to fit.
        putWord(file, 24, ~0u);
        putWord(file, 28, ~0u);
        EXPECT_FALSE(decodeAll(file)) << "more than any file holds";
    }
    Bytes uncounted = ddsFile(0x40, 24, {0xFF, 0xFF00, 0xFF0000, 0}, Bytes(12));
    // The file claims to have levels but gives their number as 0. Its 12 bytes are just the one
    // level of 2 x 2 pixels.
    putWord(uncounted, 108, 0x400000);
    EXPECT_TRUE(decodeAll(uncounted)) << "no levels are one";
}

TEST(DDSCodec, EachLevelHasHalfThePitch) {
    constexpr size_t Pitch = 32;
    // The levels are 8, 4, 2 and 1 pixels high with pitches of 32, 16, 8 and 4 bytes: 256 + 64 +
    // 16 + 4 = 340 bytes. The 77 is the first byte of the last level, at 336. A reader that got
    // any pitch wrong would look for it elsewhere.
    Bytes data(8 * Pitch + 4 * Pitch / 2 + 2 * Pitch / 4 + Pitch / 8);
    data[data.size() - Pitch / 8] = 77;
    Bytes file = ddsFile(0x40, 24, {0xFF, 0xFF00, 0xFF0000, 0}, data);
    for (const auto& [at, word] :
         {std::pair(8, 0x8), {12, 8}, {16, 8}, {20, Pitch}, {28, 4}, {108, 0x400000}})
        putWord(file, at, word);
    const auto image = decodeAll(file);
    ASSERT_TRUE(image);
    // The last level is a single pixel of three bytes, so its first byte is the third from the
    // end.
    EXPECT_EQ(image->data.end()[-3], 77);
}

TEST(DDSCodec, Dxt1HasAlphaWhenAnyBlockNeedsIt) {
    // A width of 5 needs two blocks side by side, and the second one gives only the last column.
    // The first is opaque red, so the second alone decides whether the image needs alpha.
    const auto image = [](const Bytes& secondBlock) {
        Bytes file = ddsFile(0x4, 0, {}, {0, 0xF8, 0, 0, 0, 0, 0, 0});
        file.insert(file.end(), secondBlock.begin(), secondBlock.end());
        putWord(file, 16, 5);
        putWord(file, 84, 0x31545844);
        return decodeAll(file).value();
    };
    // The first colour, 0x1F, is greater than the second, 0, which means a block without
    // transparency. The last two pixels are red from the first block and blue from the second.
    const dds::CDDSImage opaque = image({0x1F, 0, 0, 0, 0, 0, 0, 0});
    EXPECT_EQ(opaque.format, dds::PF_B8G8R8);
    EXPECT_EQ(Bytes(opaque.data.end() - 6, opaque.data.end()), (Bytes{248, 0, 0, 0, 0, 248}));
    // Two equal colours choose the mode with transparency, and bytes of 255 give every pixel the
    // index 3, which is the transparent one. The whole image then gets an alpha channel.
    const dds::CDDSImage holed = image({0, 0, 0, 0, 255, 255, 255, 255});
    EXPECT_EQ(holed.format, dds::PF_A8B8G8R8);
    EXPECT_EQ(holed.data.back(), 0);
}

TEST(DdsFormats, AreFoundByTheirMasksAndKnowTheirSizes) {
    using namespace dds;
    EXPECT_EQ(convertPixelFormat(32, {0xFF0000, 0xFF00, 0xFF, 0}), PF_X8R8G8B8);
    EXPECT_EQ(convertPixelFormat(16, {0xF800, 0x7E0, 0x1F, 0}), PF_R5G6B5);
    EXPECT_EQ(convertPixelFormat(16, {1, 2, 4, 0}), PF_UNKNOWN);
    EXPECT_EQ(convertFourCCFormat(113), PF_FLOAT16_RGBA);
    // Blocks cover 4 x 4 pixels, so 5 x 5 pixels need 2 x 2 blocks, of 8 bytes for DXT1 and 16 for
    // DXT5.
    EXPECT_EQ(getMemorySize(5, 5, 1, PF_DXT1), 32u);
    EXPECT_EQ(getMemorySize(5, 5, 1, PF_DXT5), 64u);
    // 16 pixels of 2 bits would be 4 bytes, but this format has a smallest size of 32.
    EXPECT_EQ(getMemorySize(4, 4, 1, PF_PVRTC_RGB2), 32u);
    // 2^32 pixels of 16 bytes are 2^36 bytes, which a 32 bit size would lose.
    EXPECT_EQ(getMemorySize(65536, 65536, 1, PF_FLOAT32_RGBA), uint64_t{1} << 36);
    EXPECT_EQ(getNumElemBits(PF_COUNT), 0u);
}

TEST(Picture, ReadsBlocksAsTheyLieInTheirFile) {
    // A header of 52 bytes for 16 x 8 pixels, followed by the blocks. Whatever is not set holds
    // sevens, so a reader that relies on another field of the header meets nonsense.
    const auto pvr = [](uint32_t type, uint32_t bits, uint32_t alphaSize, size_t size) {
        Bytes file(52 + size, 7);
        const std::pair<size_t, uint32_t> words[] = {{4, 8},     {8, 16},         {16, type},
                                                     {24, bits}, {28, alphaSize}, {44, 0x21525650}};
        for (const auto& [at, value] : words) putWord(file, at, value);
        return file;
    };
    Bytes atc(16 + 128);
    putWord(atc, 0, 0x11111111);
    putWord(atc, 4, 16);
    putWord(atc, 8, 8);
    Bytes dds = ddsFile(0x4, 0, {}, Bytes(128));
    putWord(dds, 12, 8);
    putWord(dds, 16, 16);
    // The picture has 128 pixels: 64 bytes at 4 bits each, 32 at 2 bits and 128 at 8. Files that
    // give their bits as 0 must be understood by their type alone. The Etc1 files carry a separate
    // alpha plane of one byte per pixel behind the colours.
    const struct {
        PixelFormat format;
        Bytes file;
        size_t pixels;
        size_t alpha;
    } cases[] = {{PixelFormat::Pvrtc4, pvr(0x19, 4, 0, 64), 64, 0},
                 {PixelFormat::Pvrtc2, pvr(0x18, 2, 0, 32), 32, 0},
                 {PixelFormat::Pvrtc2, pvr(0x18, 0, 0, 32), 32, 0},
                 {PixelFormat::Etc1, pvr(0x36, 4, 128, 64 + 128), 64, 128},
                 {PixelFormat::Etc1, pvr(0x36, 0, 128, 64 + 128), 64, 128},
                 {PixelFormat::Atc, atc, 128, 0},
                 {PixelFormat::Dxt5, dds, 128, 0}};
    for (const auto& c : cases) {
        const auto picture = readBlocks(c.file.data(), c.file.size());
        ASSERT_TRUE(picture) << int(c.format);
        EXPECT_EQ(picture->format, c.format);
        EXPECT_EQ(picture->width, 16);
        EXPECT_EQ(picture->height, 8);
        EXPECT_EQ(picture->pixels.size(), c.pixels);
        EXPECT_EQ(picture->alpha.size(), c.alpha);
        EXPECT_FALSE(readBlocks(c.file.data(), c.file.size() - 1)) << int(c.format) << ", cut off";
    }
    // An empty file, an alpha size that would wrap around if it were added to another 32 bit size,
    // and a DDS file that holds plain pixels and no blocks.
    const Bytes others[] = {
        {}, pvr(0x36, 4, ~0u, 64), ddsFile(0x40, 24, {0xFF0000, 0xFF00, 0xFF, 0}, RgbPixels)};
    for (const Bytes& file : others) EXPECT_FALSE(readBlocks(file.data(), file.size()));
}

TEST(Picture, PngKeepsColorsUnderTransparency) {
    // The first pixel has alpha 0 and still has to keep its colour, so nothing on the way may
    // multiply by alpha or clear hidden pixels.
    const Picture clear{PixelFormat::Rgba8888, 2, 1, {200, 100, 50, 0, 200, 100, 50, 128}, {}};
    const Picture solid{PixelFormat::Rgb888, 2, 2, RgbPixels, {}};
    for (const Picture& picture : {clear, solid}) {
        const Bytes file = encodePng(picture);
        const auto decoded = decode(file);
        ASSERT_TRUE(decoded);
        EXPECT_EQ(decoded->format, picture.format);
        EXPECT_EQ(decoded->pixels, picture.pixels);
        // The closing chunk of a PNG file takes 12 bytes, so cutting off 20 also damages the pixel
        // data.
        EXPECT_FALSE(decodePng(file.data(), file.size() - 20));
    }
    // 2 x 2 pixels of three bytes need 12 bytes. With 11 the encoder must refuse and not read past
    // the end.
    EXPECT_TRUE(encodePng({PixelFormat::Rgb888, 2, 2, Bytes(11), {}}).empty());
    EXPECT_FALSE(savePng(solid, "/no/such/folder/a.png"));
}

// A grey PNG file. Each byte of `rows` fills one row.
Bytes greyPng(int width, const Bytes& rows, int depth, int interlace, double gamma = 0) {
    Bytes bytes;
    png_structp file = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(file);
    // Appends to the vector that png_set_write_fn was given. It captures nothing, since libpng
    // takes a plain function pointer.
    const auto write = [](png_structp file, png_bytep data, size_t size) {
        Bytes& to = *static_cast<Bytes*>(png_get_io_ptr(file));
        to.insert(to.end(), data, data + size);
    };
    png_set_write_fn(file, &bytes, write, [](png_structp) {});
    png_set_IHDR(file, info, width, rows.size(), depth, PNG_COLOR_TYPE_GRAY, interlace, 0, 0);
    if (gamma > 0) png_set_gAMA(file, info, gamma);
    png_write_info(file, info);
    // An interlaced file is written in several passes, and libpng wants every row in each of them.
    // The buffer has two bytes per pixel, enough for the greatest depth, 16 bits.
    for (int pass = png_set_interlace_handling(file); pass > 0; --pass)
        for (const uint8_t value : rows) png_write_row(file, Bytes(width * 2, value).data());
    png_write_end(file, info);
    png_destroy_write_struct(&file, &info);
    return bytes;
}

TEST(Picture, PngGivesItsRowsAsTheyAreStored) {
    const Bytes rows{10, 40, 90, 200};
    Bytes expected;
    // Two pixels of three equal channels make 6 bytes a row. With 16 bits both bytes of a sample
    // are the same, so the 8 bits that remain are the stored value.
    for (const uint8_t value : rows) expected.insert(expected.end(), 6, value);
    EXPECT_EQ(decode(greyPng(2, rows, 16, PNG_INTERLACE_ADAM7)).value().pixels, expected);
    // The file names a gamma of 1 / 1.8. The decoder must not correct the values for it.
    EXPECT_EQ(decode(greyPng(2, rows, 8, PNG_INTERLACE_NONE, 0.55556)).value().pixels, expected);
}

// A JPEG file of one colour, sixteen pixels high.
Bytes jpegFile(int width = 16) {
    jpeg_compress_struct file{};
    jpeg_error_mgr errors{};
    file.err = jpeg_std_error(&errors);
    jpeg_create_compress(&file);
    unsigned char* memory = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&file, &memory, &size);
    file.image_width = width;
    file.image_height = 16;
    file.input_components = 3;
    file.in_color_space = JCS_RGB;
    jpeg_set_defaults(&file);
    jpeg_start_compress(&file, TRUE);
    Bytes row;
    for (int i = 0; i < width; ++i) row.insert(row.end(), {200, 100, 50});
    JSAMPROW pixels = row.data();
    // One row serves all sixteen lines, as the picture has a single colour.
    for (int i = 0; i < 16; ++i) jpeg_write_scanlines(&file, &pixels, 1);
    jpeg_finish_compress(&file);
    // The memory and its size are final only after jpeg_finish_compress. The library allocated it
    // with malloc and leaves it to the caller, so it is copied and then freed.
    Bytes result(memory, memory + size);
    jpeg_destroy_compress(&file);
    std::free(memory);
    return result;
}

TEST(Picture, DecodesJpeg) {
    const Bytes file = jpegFile();
    const auto picture = decode(file);
    ASSERT_TRUE(picture);
    ASSERT_EQ(picture->pixels.size(), 16u * 16 * 3);
    // 765 is 255 * 3, the start of the last of the 256 pixels. JPEG is lossy, hence the tolerance
    // of 3.
    EXPECT_NEAR(picture->pixels[765], 200, 3);
    EXPECT_NEAR(picture->pixels[766], 100, 3);
    EXPECT_NEAR(picture->pixels[767], 50, 3);
    // The end marker takes two bytes, so this also cuts into the data before it.
    EXPECT_FALSE(decodeJpeg(file.data(), file.size() - 4)) << "cut off";
}

// A side longer than LongestSide is refused, since many phones allow no larger textures.
TEST(Picture, IsNoWiderThanATexture) {
    for (const int width : {LongestSide, LongestSide + 1}) {
        const bool fits = width == LongestSide;
        EXPECT_EQ(bool(decode(greyPng(width, {1, 2}, 1, PNG_INTERLACE_NONE))), fits);
        EXPECT_EQ(bool(decode(jpegFile(width))), fits);
        // One grey row whose data is there in full, so only the width can be the reason for a
        // refusal.
        Bytes tga(18 + width);
        tga[2] = 3;  // grey pixels
        tga[12] = uint8_t(width);
        tga[13] = uint8_t(width >> 8);
        tga[14] = 1;
        tga[16] = 8;
        EXPECT_EQ(bool(decode(tga)), fits);
    }
}

// Writes the checksum of a PNG file's header, so that a changed header is still accepted.
void sign(Bytes& png) {
    // CRC-32 over bytes 12 to 28, which are the name of the header chunk and its 13 bytes. Before
    // them lie the signature of 8 bytes and the length of 4. The result is stored behind them with
    // its highest byte first.
    uint32_t sum = ~0u;
    for (size_t at = 12; at < 29; ++at) {
        sum ^= png[at];
        for (int bit = 0; bit < 8; ++bit) sum = sum >> 1 ^ (sum & 1 ? 0xEDB88320 : 0);
    }
    for (int i = 0; i < 4; ++i) png[29 + i] = static_cast<uint8_t>(~sum >> (24 - 8 * i));
}

// Each header claims more than 10 GB of pixels. The decoders must not even try to allocate them.
TEST(Picture, BelievesNoHeaderBeyondItsBytes) {
    Bytes png = encodePng({PixelFormat::Rgb888, 2, 2, RgbPixels, {}});
    png[18] = png[22] = 0xFF;  // 65282 x 65282
    // Without a matching checksum the file would be refused for that reason, and the claimed size
    // would not be tested.
    sign(png);
    EXPECT_FALSE(decode(png));

    Bytes jpeg = jpegFile();
    // Looks for the marker that begins the frame header. The height follows 5 bytes after its
    // start and the width 7, highest byte first, so 16 becomes 0xFE10 = 65040 for both.
    for (size_t i = 0; i + 9 < jpeg.size(); ++i) {
        if (jpeg[i] == 0xFF && jpeg[i + 1] == 0xC0) jpeg[i + 5] = jpeg[i + 7] = 0xFE;
    }
    EXPECT_FALSE(decode(jpeg));

    // This case is stored in runs, where a few bytes may stand for many pixels. The decoder
    // therefore cannot just compare the claimed size with that of the file as it can for plain
    // pixels.
    Bytes tga = tgaFile(TgaCases[9]);
    tga[13] = tga[15] = 0xFF;
    EXPECT_FALSE(decode(tga));
}

TEST(Picture, StandsDamageAnywhere) {
    std::vector<Bytes> files{jpegFile(), encodePng({PixelFormat::Rgba8888, 2, 2, RgbaPixels, {}}),
                             ddsFile(0x41, 32, {0xFF0000, 0xFF00, 0xFF, 0xFF000000}, RgbaPixels),
                             ddsFile(0x4, 0, {}, Bytes(16))};
    for (const TgaCase& c : TgaCases) files.push_back(tgaFile(c));

    // A fixed seed gives the same damage in every run, so a failure can be repeated.
    std::mt19937 random(1);
    for (const Bytes& file : files) {
        for (int i = 0; i < 500; ++i) {
            Bytes broken = file;
            for (int change = 0; change < 3; ++change)
                broken[random() % broken.size()] = uint8_t(random());
            const auto picture = decode(broken);
            // Some damage only changes colours, so both a refusal and a picture are right. A
            // picture must have all the bytes that its format and size call for, or those who use
            // it would read past the end.
            EXPECT_TRUE(!picture || isComplete(*picture));
        }
    }
    EXPECT_FALSE(decode({}));
}

}  // namespace
}  // namespace platform
