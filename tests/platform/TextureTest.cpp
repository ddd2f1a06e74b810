/*
 * Uploads pictures as textures, draws them with look() and compares the pixels with the bytes that
 * went in. It covers raw and compressed formats, separate alpha, refused sizes, partial updates, a
 * lost context, a driver short of memory and the cache of files. The two replaced GL functions
 * share `largestSide` and `isOutOfMemory`: an upload sets the flag and the next glGetError()
 * reports and clears it. With the usual `largestSide` they hand everything on to the driver.
 */
#include "platform/Texture.h"

#include <dlfcn.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <random>
#include <utility>

#include "platform/BlockDecoders.h"
#include "platform/TextureCache.h"
#include "tests/platform/GlTest.h"

// The two GL functions below replace those of the driver. They pretend that it has no memory for
// pictures with a side longer than `largestSide`.
namespace {
// Shared by all tests in the process, so a test that lowers it must raise it again.
int largestSide = 1 << 20;
bool isOutOfMemory = false;
}  // namespace

extern "C" void glTexImage2D(GLenum target, GLint level, GLint form, GLsizei width, GLsizei height,
                             GLint border, GLenum channels, GLenum type, const void* pixels) {
    // RTLD_NEXT finds the next definition after this one, which is the driver's. A plain call by
    // name would come back here without end. __func__ is the exact symbol to look for, because
    // extern "C" leaves the name as it is.
    static const auto driver =
        reinterpret_cast<decltype(&glTexImage2D)>(dlsym(RTLD_NEXT, __func__));
    // Set anew by each upload, so one that fits also clears an error that nobody has read. When
    // the picture is too large the driver is not called, and the texture gets no storage.
    isOutOfMemory = std::max(width, height) > largestSide;
    if (!isOutOfMemory) driver(target, level, form, width, height, border, channels, type, pixels);
}

extern "C" GLenum glGetError() {
    static const auto driver = reinterpret_cast<decltype(&glGetError)>(dlsym(RTLD_NEXT, __func__));
    // Reading the error resets it, as in GL itself, so the pretended failure is reported once.
    // Errors of the driver come through at other times.
    return std::exchange(isOutOfMemory, false) ? GL_OUT_OF_MEMORY : driver();
}

namespace platform {
namespace {

class Textures : public GlTest {};

using Bytes = std::vector<uint8_t>;

TEST_F(Textures, ShowRawPixelsInEveryForm) {
    struct Case {
        PixelFormat format;
        // The 16-bit formats have their low byte first: 0, 0xF8 is 0xF800, pure red in Rgb565. In
        // Rgba4444 the bytes 0x34, 0x12 make 0x1234, and each digit is widened by 17 to 17, 34,
        // 51, 68. A picture without bytes is valid and shows as transparent black.
        Bytes pixels;
        Bytes seen;
    };
    // The pictures are three pixels wide, so that in some formats the second row does not begin at
    // a multiple of 4 bytes.
    const Case cases[] = {
        {PixelFormat::Rgba8888,
         {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24},
         {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24}},
        {PixelFormat::Rgb888,
         {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18},
         {1,  2,  3,  255, 4,  5,  6,  255, 7,  8,  9,  255,
          10, 11, 12, 255, 13, 14, 15, 255, 16, 17, 18, 255}},
        {PixelFormat::Rgb565,
         {0, 0xF8, 0xE0, 7, 31, 0, 255, 255, 0, 0, 0, 0},
         {255, 0,   0,   255, 0, 255, 0, 255, 0, 0, 255, 255,
          255, 255, 255, 255, 0, 0,   0, 255, 0, 0, 0,   255}},
        {PixelFormat::Rgba4444,
         {0x34, 0x12, 0, 0xF0, 0, 0, 0, 0, 0, 0, 0xFF, 0xFF},
         {17, 34, 51, 68, 255, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 255, 255, 255, 255}},
        {PixelFormat::Rgba8888, {}, Bytes(24)},
    };
    for (const Case& c : cases) {
        const auto texture = Texture::create({c.format, 3, 2, c.pixels, {}});
        ASSERT_TRUE(texture);
        EXPECT_EQ(look(*texture).pixels, c.seen) << int(c.format);
    }
}

// The drawn texture must have the texels that decodeBlocks() gives, even if the driver decodes the
// format itself.
TEST_F(Textures, ShowCompressedPicturesInEveryForm) {
    struct Case {
        PixelFormat format;
        int tolerance;  // decodeBlocks() gives slightly darker DXT colours than drivers
    };
    const Case cases[] = {{PixelFormat::Pvrtc2, 0},
                          {PixelFormat::Pvrtc4, 0},
                          {PixelFormat::Etc1, 0},
                          {PixelFormat::Atc, 0},
                          {PixelFormat::AtcInterpolated, 0},
                          {PixelFormat::Dxt1, 8},
                          {PixelFormat::Dxt3, 8},
                          {PixelFormat::Dxt5, 8}};
    constexpr int Side = 32;
    // The fixed seed gives the same blocks in every run, so that a failure can be repeated.
    std::mt19937 random(1);
    for (const Case& c : cases) {
        Picture picture{c.format, Side, Side, Bytes(pictureSize(c.format, Side, Side)), {}};
        for (uint8_t& byte : picture.pixels) byte = static_cast<uint8_t>(random());
        if (c.format == PixelFormat::Etc1) {
            // Keeps the blocks valid: a colour plus its difference must stay in range.
            for (size_t i = 0; i < picture.pixels.size(); ++i) {
                // The first three bytes of a block hold a base of five bits and a signed
                // difference of three bits for each colour. The mask keeps the base within 4..15,
                // and with a difference of -4..3 the sum stays within 0..18, inside the allowed
                // 0..31. For example 0x04 becomes 0x24, base 4 and difference -4, which gives 0.
                if (i % 8 < 3) picture.pixels[i] = (picture.pixels[i] & 0x7F) | 0x20;
            }
        }
        Bytes expected(size_t(Side) * Side * 4);
        // Must come before the picture is moved into the texture, which takes its bytes away.
        decodeBlocks(c.format, Side, Side, picture.pixels.data(), expected.data());
        const auto texture = Texture::create(std::move(picture));
        ASSERT_TRUE(texture);
        const Bytes seen = look(*texture).pixels;
        int furthest = 0;
        for (size_t i = 0; i < seen.size(); ++i) {
            furthest = std::max(furthest, std::abs(seen[i] - expected[i]));
        }
        EXPECT_LE(furthest, c.tolerance) << int(c.format);
    }
}

TEST_F(Textures, TakeTheAlphaOfEtcAsBytesOrAsASecondPicture) {
    // The digit 8 of the green byte widens to 136, and the block's smallest step adds 2 to every
    // channel.
    const Bytes green{0, 0x88, 0, 0, 0, 0, 0, 0,
                      0, 0x88, 0, 0, 0, 0, 0, 0};  // decodes to 2, 138, 2
    // Four bytes more than the 32 pixels need. The first is 0, yet the alpha at 0,0 must be 138,
    // so it must not be taken for the alpha of the first pixel.
    Bytes padded(36, 138);
    padded[0] = 0;
    // Three forms of the same alpha: a byte for each of the 8 * 4 pixels, a second ETC picture
    // whose green is the alpha, and bytes with something before them.
    for (const Bytes& alpha : {Bytes(32, 138), green, padded}) {
        Picture picture{PixelFormat::Etc1, 8, 4, green, alpha};
        const auto texture = Texture::create(picture);
        ASSERT_TRUE(texture);
        const Rgba expected{2, 138, 2, 138};
        EXPECT_EQ(pixel(look(*texture, "ShaderPositionTextureColorEtc"), 0, 0), expected);
        // Does on the processor what the shader did with two textures: colour and alpha end up in
        // one picture of 8 * 4 * 4 = 128 bytes.
        decodeForDriver(picture, 0);
        EXPECT_EQ(pixel(picture, 0, 0), expected);
        EXPECT_EQ(picture.pixels.size(), 128u);
    }
    EXPECT_EQ(Texture::create({PixelFormat::Etc1, 8, 4, green, {}})->alphaName(), 0u);
}

TEST_F(Textures, RefuseWhatTheBytesDoNotFill) {
    // Each entry breaks one rule. The product of -1 and -4 is positive, so the signs must be
    // checked on their own, and 1 << 30 squared overflows 32 bits. A Dxt5 picture 5 wide takes two
    // whole blocks, 32 bytes. Compressed pictures may not be empty, and Pvrtc4 refuses 12 by 12,
    // no power of two, however many bytes there are.
    const Picture cases[] = {
        {PixelFormat::Rgba8888, 2, 2, Bytes(15), {}},
        {PixelFormat::Rgba8888, 0, 2, Bytes(16), {}},
        {PixelFormat::Rgba8888, -1, -4, Bytes(16), {}},
        {PixelFormat::Rgba8888, 1 << 30, 1 << 30, Bytes(16), {}},
        {PixelFormat::Rgba8888, gl::maxTextureSize() + 1, 1, {}, {}},
        {PixelFormat::Dxt5, 5, 4, Bytes(31), {}},
        {PixelFormat::Dxt1, 4, 4, {}, {}},
        {PixelFormat::Pvrtc4, 8, 8, Bytes(31), {}},
        {PixelFormat::Pvrtc4, 12, 12, Bytes(999), {}},
        {PixelFormat::Etc1, 8, 8, Bytes(32), Bytes(31)},
    };
    for (const Picture& picture : cases) {
        EXPECT_FALSE(Texture::create(picture))
            << int(picture.format) << ' ' << picture.width << ' ' << picture.height;
    }
    EXPECT_FALSE(Texture::decode({'B', 'M', 0}));
}

TEST_F(Textures, UpdateReplacesAPart) {
    const auto texture = Texture::create({PixelFormat::Rgb888, 3, 2, {}, {}});
    const Bytes part{1, 2, 3, 4, 5, 6};
    // The rows of the part are 3 bytes long and follow each other without padding, so the second
    // begins at the 4. Reading rows at multiples of 4 bytes would put 5 first.
    EXPECT_TRUE(texture->update(2, 0, 1, 2, part.data(), part.size()));
    const Picture seen = look(*texture);
    EXPECT_EQ(pixel(seen, 1, 1), (Rgba{0, 0, 0, 255}));
    EXPECT_EQ(pixel(seen, 2, 1), (Rgba{4, 5, 6, 255}));

    // Rows 1 and 2 are asked for, but the picture ends at row 1.
    EXPECT_FALSE(texture->update(2, 1, 1, 2, part.data(), part.size())) << "out of the picture";
    EXPECT_FALSE(texture->update(-1, 0, 1, 1, part.data(), part.size()));
    EXPECT_FALSE(texture->update(0, 0, 3, 1, part.data(), part.size())) << "too few bytes";
    EXPECT_EQ(look(*texture).pixels, seen.pixels);
}

TEST_F(Textures, NamesCanBeGivenOutAgain) {
    auto texture = Texture::create({PixelFormat::Rgba8888, 1, 1, {}, {}});
    const GLuint name = texture->name();
    gl::bindTexture(0, name);
    texture.reset();
    // GL unbinds a texture when it is deleted. If bindTexture() still remembered the name as bound
    // and skipped the call, the binding would stay 0.
    gl::bindTexture(0, name);
    GLint bound = 0;
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &bound);
    EXPECT_EQ(GLuint(bound), name);
    gl::deleteTexture(name);
}

// A picture file of one pixel.
Bytes pngOf(const Rgba& color) {
    return encodePng({PixelFormat::Rgba8888, 1, 1, {color.begin(), color.end()}, {}});
}

TEST_F(Textures, AllComeBackAfterALostContext) {
    constexpr Rgba Color{1, 2, 3, 4};
    const Picture onePixel{PixelFormat::Rgba8888, 1, 1, {Color.begin(), Color.end()}, {}};
    int asked = 0;
    const auto source = [&] {
        ++asked;
        return std::optional(onePixel);
    };

    // Each entry has its pixels from another place: memory, a source, a file, an update over
    // nothing, an update over a source, and a compressed picture with separate alpha.
    std::vector<std::shared_ptr<Texture>> textures{
        Texture::create(onePixel),
        Texture::create(onePixel, source),
        Texture::decode(pngOf(Color)),
        Texture::create({PixelFormat::Rgba8888, 1, 1, {}, {}}),
        Texture::create({PixelFormat::Rgba8888, 1, 1, {9, 9, 9, 9}, {}}, source),
        Texture::create({PixelFormat::Etc1, 4, 4, Bytes(8), Bytes(16, 77)})};
    textures[3]->update(0, 0, 1, 1, Color.data(), 4);
    textures[4]->update(0, 0, 1, 1, Color.data(), 4);
    const auto target = RenderTexture::create(1, 1);
    // An exception from a source must not escape from the restoring. This texture is left
    // transparent and the others still come back.
    const auto unlucky = Texture::create(onePixel, []() -> std::optional<Picture> {
        throw std::runtime_error("the file has gone");
    });
    asked = 0;

    // The new context gives out the same texture names again. They must not be taken for the old
    // textures.
    ASSERT_TRUE(window->loseContext());
    // Only textures[1] may ask. For textures[4] the pixel could not tell, because its source gives
    // the same colour as its update.
    EXPECT_EQ(asked, 1) << "what was updated is no longer what the source gives";
    for (size_t i = 0; i < 5; ++i) EXPECT_EQ(pixel(look(*textures[i]), 0, 0), Color) << i;
    EXPECT_EQ(pixel(look(*textures[5], "ShaderPositionTextureColorEtc"), 0, 0),
              (Rgba{2, 2, 2, 77}));
    EXPECT_EQ(pixel(look(*unlucky), 0, 0), (Rgba{0, 0, 0, 0}));
    // Drawing into the target after the loss shows that it works again, not just its texture.
    target->begin(1, 0, 0, 1);
    target->end();
    EXPECT_EQ(pixel(look(*target->texture()), 0, 0), (Rgba{255, 0, 0, 255}));
}

TEST_F(Textures, WhatTheDriverHadNoMemoryForComesLater) {
    constexpr Rgba Color{1, 2, 3, 255};
    Picture square{PixelFormat::Rgba8888, 2, 2, {}, {}};
    for (int i = 0; i < 4; ++i)
        square.pixels.insert(square.pixels.end(), Color.begin(), Color.end());
    largestSide = 1;
    Texture::create(square);  // destroyed at once, so tryMissingAgain() must skip it
    const auto kept = Texture::create(square);
    const auto read = Texture::create(square, [&] { return std::optional(square); });
    EXPECT_FALSE(RenderTexture::create(2, 2));
    // Raised before the first ASSERT, which could leave the test early and spoil the ones after
    // it.
    largestSide = 1 << 20;
    // Unlike the render texture, these exist and know their size although the driver has no pixels
    // for them. Until then they show as transparent.
    ASSERT_TRUE(kept && read);
    EXPECT_EQ(kept->pixelsWide(), 2);
    EXPECT_EQ(pixel(look(*kept), 1, 1), (Rgba{0, 0, 0, 0}));
    // The update comes while the texture is missing, and must be part of what is uploaded later.
    kept->update(0, 0, 1, 1, Rgba{9, 9, 9, 255}.data(), 4);

    Texture::tryMissingAgain(100);
    EXPECT_TRUE(read->isMissing()) << "one a frame";
    Texture::tryMissingAgain(100);
    EXPECT_EQ(pixel(look(*kept), 0, 0), (Rgba{9, 9, 9, 255}));
    for (const auto& texture : {kept, read}) EXPECT_EQ(pixel(look(*texture), 1, 1), Color);
}

TEST_F(Textures, CacheReadsEachFileOnce) {
    const std::string path = testing::TempDir() + "TextureCache.png";
    const auto write = [&](const Rgba& color) {
        const Bytes file = pngOf(color);
        // The stream is a temporary and closes at the end of the statement, so the file is
        // complete before it is loaded.
        std::ofstream(path, std::ios::binary)
            .write(reinterpret_cast<const char*>(file.data()), file.size());
    };
    TextureCache& cache = TextureCache::shared();
    EXPECT_FALSE(cache.load(path + ".missing"));
    write({1, 2, 3, 4});
    const auto texture = cache.load(path);
    ASSERT_TRUE(texture);
    write({5, 6, 7, 8});
    // The file has changed, but the cache must return the same object with the old pixels. Only
    // reload() reads the file again, and it does so in place, for everyone who holds the texture.
    EXPECT_EQ(cache.load(path), texture);
    EXPECT_EQ(pixel(look(*texture), 0, 0), (Rgba{1, 2, 3, 4}));
    texture->reload();
    EXPECT_EQ(pixel(look(*texture), 0, 0), (Rgba{5, 6, 7, 8}));
    std::remove(path.c_str());
    // The texture stays in the cache, which is destroyed after the window. That must not crash the
    // process at its end.
}

}  // namespace
}  // namespace platform
