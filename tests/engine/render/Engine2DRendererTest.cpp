// Tests the renderer, mostly by the pixels that its pictures and particles leave on the screen.
#include "engine/render/Engine2DRenderer.h"

#include <functional>

#include "engine/particles/ParticlePictures.h"
#include "engine/particles/PSL.h"
#include "engine/render/PictureBlend.h"
#include "engine/render/PictureFile.h"
#include "engine/render/QuadBatch.h"
#include "tests/engine/Screen.h"
#include "tests/platform/Allocations.h"
#include "tests/platform/GlTest.h"
#include "tests/TemporaryFolder.h"

namespace Vendrake {
namespace {

namespace gl = platform::gl;
using platform::Rgba;

constexpr Rgba Black{0, 0, 0, 255};
constexpr Rgba Red{255, 0, 0, 255};
constexpr Rgba Green{0, 255, 0, 255};
constexpr Rgba White{255, 255, 255, 255};
// Rectangles are left, top, right, bottom, so this one covers the whole test screen.
constexpr FRECT All{0, 0, 64, 64};

// Uses a screen of 64 x 64 pixels, where one pixel is one logic unit.
class RendererTest : public platform::GlTest {
protected:
    // GoogleTest constructs the fixture, and with it the renderer, before this runs. The
    // projection puts y = 0 at the top, so the coordinates given to draw() and to at() agree. The
    // ground is cleared to opaque black, which is why pixels that nothing touched compare equal to
    // Black, alpha included.
    void SetUp() override {
        GlTest::SetUp();
        platform::projection().load(platform::Matrix::orthographic(0, 64, 64, 0));
        platform::pushShader("ShaderPositionTextureColor");
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    void TearDown() override {
        platform::popShader();
        GlTest::TearDown();
    }
    // Makes a picture from pixels given row by row from the top and returns the number by which
    // the renderer knows it. The size is passed in bytes, and the null area stands for the whole
    // picture.
    int picture(int width, int height, const std::vector<Rgba>& pixels) {
        const int made = renderer.NewPicture(width, height);
        EXPECT_TRUE(renderer.SetPictureData(made, pixels.data(), int(pixels.size() * sizeof(Rgba)),
                                            nullptr));
        return made;
    }
    // Fills in the picture and its place, then lets the caller change any other setting through
    // how. The parameters hold a pointer to place, which is often a temporary of the calling line,
    // so the renderer may not use that pointer after DrawPicture returns.
    void draw(int picture, const FRECT& place,
              const std::function<void(DrawPictureParam&)>& how = {}) {
        DrawPictureParam param;
        param.picture = picture;
        param.destination = &place;
        if (how) how(param);
        EXPECT_TRUE(renderer.DrawPicture(param));
    }
    // Captures the whole screen for one pixel. The tests read straight after drawing, so they rely
    // on the capture showing pictures that the renderer still holds back. Collected particles are
    // different: they appear only after BatchDrawParticles.
    static Rgba at(int x, int y) { return pixel(gl::capture({0, 0, 64, 64}), x, y); }

    // The order of these members matters: the renderer is built on the screen, and the reference
    // needs the renderer. The tests make their calls through the base type Renderer.
    Screen screen{64, 64};
    Engine2DRenderer engineRenderer{screen};
    Renderer& renderer = engineRenderer;
};

TEST_F(RendererTest, DrawsAPartOfAPictureOntoARectangle) {
    const int halves = picture(4, 1, {Red, Red, Green, Green});
    // Source rectangles are fractions of the picture, from 0 to 1, and may reach beyond it. The
    // last three share no area with the picture: two lie wholly outside it and one has no width.
    const FRECT rightHalf{0.5f, 0, 1, 1}, around{-1, -1, 2, 2}, beside{1.5f, 0, 2.5f, 1},
        below{0, 1.5f, 1, 2.5f}, none{1, 0, 1, 1};
    draw(halves, {0, 0, 20, 20}, [&](auto& param) { param.source = &rightHalf; });
    // The source is three pictures wide and high, and the target is 30 pixels, so the picture
    // itself gets 10 of them: x from 40 to 50 and y from 10 to 20.
    draw(halves, {30, 0, 60, 30}, [&](auto& param) { param.source = &around; });
    for (const FRECT* empty : {&beside, &below, &none})
        draw(halves, {20, 40, 40, 60}, [&](auto& param) { param.source = empty; });
    EXPECT_EQ(at(5, 5), Green);
    EXPECT_EQ(at(19, 19), Green);
    EXPECT_EQ(at(39, 15), Black) << "the picture fills only the middle third";
    EXPECT_EQ(at(41, 15), Red);
    EXPECT_EQ(at(49, 11), Green);
    EXPECT_EQ(at(51, 15), Black);
    // Besides the target itself, this looks to its left and above it. If the source were merely
    // cut at the edge of the picture, beside would run from 1.5 back to 1, and the target from 20
    // back to 10, which is an inside-out rectangle over x = 15. In the same way below would cover
    // y = 35.
    for (const auto& [x, y] : {std::pair(30, 50), {15, 50}, {30, 35}})
        EXPECT_EQ(at(x, y), Black) << x << ',' << y;
}

TEST_F(RendererTest, MovesCornersByTheMatrixAndTintsThem) {
    const int white = picture(1, 1, {White});
    // Points are multiplied as rows, so (x, y) goes to (64 - y, x). The rectangle of 20 x 40 lands
    // on x from 24 to 64 and y from 0 to 20. Its top edge becomes the right edge, which is why x =
    // 62 is red, x = 25 is green and x = 22 is outside.
    const VKMATRIX3 turned{{{0, 1, 0}, {-1, 0, 0}, {64, 0, 1}}};  // 90 degrees clockwise
    // GL reads the lowest byte of a colour as red.
    const VKCOLOR colours[] = {0xFF0000FF, 0xFF0000FF, 0xFF00FF00, 0xFF00FF00};
    draw(white, {0, 0, 20, 40}, [&](auto& param) {
        param.matrix = &turned;
        param.colours = colours;
        param.colourCount = 4;
    });
    // The two colours here are red and green. The picture must come out evenly red, without a
    // gradient.
    draw(white, {0, 40, 10, 50}, [&](auto& param) {
        param.colours = colours + 1;
        param.colourCount = 2;
    });
    EXPECT_GT(at(62, 10)[0], 240) << "what was the top edge";
    EXPECT_GT(at(25, 10)[1], 240);
    EXPECT_EQ(at(22, 10), Black);
    EXPECT_EQ(at(5, 45), Red) << "only the first of fewer than four colours counts";
}

TEST_F(RendererTest, ColoursMeetFromTheTopRightToTheBottomLeft) {
    // The colours of the corners, row by row.
    const VKCOLOR colours[] = {0xFF000000, 0xFFFFFFFF, 0xFFFFFFFF, 0xFF000000};
    draw(picture(1, 1, {White}), {0, 0, 40, 40}, [&](auto& param) {
        param.colours = colours;
        param.colourCount = 4;
    });
    // The centre of pixel (x, 40 - x) is half a pixel off the line in both directions, which costs
    // about 1/40 of the brightness: 249 of 255 remains.
    for (const int x : {8, 20, 32}) EXPECT_GT(at(x, 40 - x)[0], 230) << x;
}

TEST_F(RendererTest, BlendsAsThePictureSays) {
    const int grey = picture(1, 1, {{100, 100, 100, 128}});
    // The order of the cases matters, because blend 4 takes over what BLEND_COPY set just before
    // it. The values follow from grey 100 with alpha 128, which is about one half. Alpha gives 100
    // / 2 + 50 / 2 = 75 for green, adding with alpha gives 100 / 2 + 50 = 100, and multiplying
    // gives 100 * 100 / 255 = 39 for red.
    const struct {
        int blend;
        Rgba seen;  // expected result on a ground of 100, 50, 0
    } cases[] = {
        {BLEND_ALPHA, {100, 75, 50, 255}},
        {BLEND_ADD, {200, 150, 100, 255}},
        {BLEND_COPY, {100, 100, 100, 128}},
        {4, {100, 100, 100, 128}},  // keeps the blending of the picture before it
        {BLEND_ADD_ALPHA, {150, 100, 50, 255}},
        {BLEND_MULTIPLY, {39, 20, 0, 128}},
    };
    const int ground = picture(1, 1, {{100, 50, 0, 255}});
    std::vector<Rgba> seen;
    for (const auto& c : cases) {
        // The index of the case gives its column, ten pixels wide, so six cases fit on the screen
        // of 64.
        const float x = float(&c - cases) * 10;
        // The ground covers the whole screen, so it is drawn only once, before the pictures.
        if (x == 0) draw(ground, All, [](auto& param) { param.blend = BLEND_COPY; });
        draw(grey, {x, 0, x + 10, 10}, [&](auto& param) { param.blend = c.blend; });
    }
    for (const auto& c : cases) {
        const Rgba pixel = at(int(&c - cases) * 10 + 5, 5);
        for (int i = 0; i < 4; ++i) EXPECT_NEAR(pixel[i], c.seen[i], 1) << c.blend << ' ' << i;
    }
}

TEST_F(RendererTest, QuadsThatLookTheSameWaitToBeDrawnTogether) {
    QuadBatch quads;
    const QuadBatch::Look look{{GL_ONE, GL_ZERO}, 0, 0, false, 0};
    // The batch hands out the place where the vertices of a quad are to be written. Had the second
    // call drawn the first quad, the buffer would start again and the same address would come
    // back.
    const TCT1VERTEX* const first = quads.add(look);
    EXPECT_NE(quads.add(look), first) << "the first one is not drawn yet";
}

// The picture of a glow may be completely white, so that only its alpha holds the shape. It must
// not be drawn as a white block.
TEST_F(RendererTest, PngsAreAddedInTheirShape) {
    const std::vector<uint8_t> png = platform::encodePng(
        {platform::PixelFormat::Rgba8888, 2, 1, {255, 255, 255, 0, 255, 255, 255, 128}, {}});
    const int glow = renderer.LoadPictureFromMem(png.data(), int(png.size()));
    ASSERT_NE(glow, 0);
    // Copies the glow into a render target, colours and alpha unchanged. ShapeLike then tells the
    // renderer to treat the target as it treats the glow, so both must pass the same checks below.
    const int atlas = renderer.CreateRenderTarget(2, 1);
    ASSERT_TRUE(renderer.PushRenderTarget(atlas));
    draw(glow, {0, 0, 2, 1}, [](auto& param) { param.blend = BLEND_COPY; });
    renderer.PopRenderTarget();
    renderer.ShapeLike(atlas, glow);

    constexpr VKCOLOR Faded = 0x40FFFFFF;  // additive blending must ignore this alpha
    const int ground = picture(1, 1, {Red});
    // The left half of the glow has alpha 0 and must leave the ground red. The right half has
    // alpha 128 and adds 128 of green to none. If the alpha of Faded counted too, only about 32
    // would arrive. The ground is drawn again at the end, so the next check starts from plain red.
    const auto expectGlow = [&](const char* what) {
        EXPECT_EQ(at(10, 10), Red) << what;
        EXPECT_NEAR(at(60, 10)[1], 128, 1) << what;
        draw(ground, All);
    };
    draw(ground, All);
    for (const int shape : {glow, atlas}) {
        draw(shape, All, [&](auto& param) {
            param.blend = BLEND_ADD;
            param.colours = &Faded;
            param.colourCount = 1;
        });
        expectGlow("a picture");
        const TCT1VERTEX quad[] = {{64, 0, 0, 1, Faded, 1, 0},
                                   {64, 64, 0, 1, Faded, 1, 1},
                                   {0, 64, 0, 1, Faded, 0, 1},
                                   {0, 0, 0, 1, Faded, 0, 0}};
        renderer.CollectParticles(shape, VKTOP_MODULATE, {ALPHABLEND_ONE, ALPHABLEND_ONE}, quad, 4);
        renderer.BatchDrawParticles();
        // To add a glow in its shape the renderer may need another blending than the ONE, ONE it
        // was asked for. Afterwards GL must still hold the requested one, since later drawing
        // builds on it.
        EXPECT_EQ(gl::blendFunc().source, GLenum{GL_ONE}) << "as it was set for what follows";
        expectGlow("particles");
        draw(shape, All);
        expectGlow("laid over");
    }
}

// Some PVR files contain plain pixels. These are not supported, and must not be treated as
// compressed.
TEST_F(RendererTest, APvrFileIsCompressedOnlyWithTwoOrFourBits) {
    // The header takes 13 words, which are the 52 bytes written into its first word. After it come
    // 256 bytes of data, more than 8 x 8 pixels need at either depth, so a refusal cannot be due
    // to a short file.
    std::vector<uint32_t> file(13 + 64);
    file[0] = 52;
    file[1] = file[2] = 8;
    file[4] = 0x19;
    file[11] = 0x21525650;  // "PVR!"
    PictureInfo info;
    for (const uint32_t bits : {4, 8}) {
        file[6] = bits;
        EXPECT_EQ(renderer.LoadPictureFromMem(file.data(), int(file.size() * 4), &info) != 0,
                  bits == 4);
    }
    // The loop ends with the refused file of 8 bits, so this looks at the info after a failure. It
    // must not keep the format of the picture that loaded before.
    EXPECT_EQ(info.format, TEXTURE_FORMAT_NONE);
}

// If the driver knows ETC1, the alpha of such a picture is a second texture.
TEST_F(RendererTest, EachCompressedPictureIsDrawnWithItsOwnAlpha) {
    // After the 13 words of the header come 4 words of colour, two blocks of 8 bytes for 8 x 4
    // pixels, and then 8 words with the 32 bytes of alpha. That is why load() writes the alpha
    // from word 17 on.
    std::vector<uint32_t> file(13 + 4 + 8);
    file[0] = 52;
    file[1] = 4;  // height
    file[2] = 8;  // width
    file[4] = 0x36;
    file[6] = 4;                   // bits for each pixel
    file[7] = 32;                  // bytes of alpha
    file[11] = 0x21525650;         // "PVR!"
    file[13] = file[15] = 0x8800;  // two green blocks
    const auto load = [&](uint32_t alpha) {
        std::fill_n(file.begin() + 17, 8, alpha);
        return renderer.LoadPictureFile({XBuffer(file.data(), file.size() * 4), ~0u});
    };
    const int clear = load(0), solid = load(~0u), white = picture(1, 1, {White});
    EXPECT_TRUE(renderer.IsTextureEtc(clear));
    EXPECT_FALSE(renderer.IsTextureEtc(white));
    const FRECT whole{0, 0, 1, 1};
    // Plain, grey and masked drawing must each respect the alpha. The solid and the clear picture
    // follow one another with the same settings, so they differ only in their textures. If they
    // were drawn together with one alpha, either the left half would stay red or the right half
    // would be covered.
    for (const std::string way : {"plain", "grey", "masked"}) {
        const auto how = [&](DrawPictureParam& param) {
            param.grey = way == "grey";
            param.greyLimit = 1;
            param.mask = way == "masked" ? white : 0;
            param.maskSource = &whole;
        };
        draw(picture(1, 1, {Red}), All);
        draw(solid, {0, 0, 32, 64}, how);
        draw(clear, {32, 0, 64, 64}, how);
        // The limit is 100 and not 0, because a green turned grey also has some red.
        EXPECT_LT(at(16, 32)[0], 100) << way;
        EXPECT_EQ(at(48, 32), Red) << way;
    }
}

TEST_F(RendererTest, GreysTheUpperPartOfWhatIsShown) {
    const int red = picture(1, 1, {Red});
    const FRECT lowerHalf{0, 0.5f, 1, 1};
    // The limit counts from the top of the part that is shown, not of the whole picture: a quarter
    // of 40 pixels is 10, so y = 8 is grey and y = 12 is not. Grey is the mean of the three
    // colours, 255 / 3 = 85.
    draw(red, {0, 0, 40, 40}, [&](auto& param) {
        param.source = &lowerHalf;
        param.grey = true;
        param.greyLimit = 0.25f;
    });
    // Drawn straight after the grey one, to show that the grey does not carry over to the next
    // picture.
    draw(red, {40, 0, 60, 40});
    EXPECT_EQ(at(20, 8), (Rgba{85, 85, 85, 255}));
    EXPECT_EQ(at(20, 12), Red);
    EXPECT_EQ(at(50, 8), Red);
}

// The renderer delays pictures, to draw similar ones together. A picture must still cover those
// that were drawn before it.
TEST_F(RendererTest, EverythingIsDrawnInTheOrderOfTheCalls) {
    const int red = picture(1, 1, {Red}), green = picture(1, 1, {Green});
    draw(red, All);
    draw(green, {0, 0, 30, 30});
    draw(red, {0, 0, 20, 20});
    EXPECT_EQ(at(10, 10), Red);
    EXPECT_EQ(at(25, 25), Green);

    draw(red, All);
    // The red picture may still be waiting to be drawn when its pixels change. It has to be drawn
    // with the old ones first.
    renderer.SetPictureData(red, &White, 4, nullptr);
    EXPECT_EQ(at(10, 10), Red) << "changed only after it was drawn";
    draw(red, All);
    // The picture holds white by now. Freeing it must not lose the drawing that was asked for
    // before.
    renderer.FreePicture(red);
    EXPECT_EQ(at(10, 10), White);

    draw(green, All);
    drawRectangle(64, 64, Black);
    EXPECT_EQ(at(10, 10), Black) << "drawn without the renderer";

    // The matrix is reset before anything is read, so the picture must keep the one that was set
    // at the time of its call.
    platform::modelView().translate(32, 0, 0);
    draw(green, {0, 0, 1, 1});
    platform::modelView().loadIdentity();
    EXPECT_EQ(at(32, 0), Green);
}

TEST_F(RendererTest, RenderTargetsArePictures) {
    const int green = picture(1, 1, {Green});
    const int target = renderer.CreateRenderTarget(8, 8);
    ASSERT_NE(target, 0);
    // Drawn for the screen just before the target changes. If it were still held back after the
    // push, it would land in the target instead.
    draw(green, {0, 0, 32, 32});
    ASSERT_TRUE(renderer.PushRenderTarget(target));
    // Inside the target one unit is one of its own pixels, so this fills the left half of its 8 x
    // 8. Drawn at x from 32 to 64 later, the green ends at 48.
    draw(green, {0, 0, 4, 8});
    EXPECT_TRUE(renderer.PopRenderTarget());
    // There is nothing left to return to, so a pop without a push reports failure.
    EXPECT_FALSE(renderer.PopRenderTarget());
    draw(target, {32, 32, 64, 64});
    EXPECT_EQ(at(16, 16), Green);
    EXPECT_EQ(at(40, 40), Green);
    EXPECT_EQ(at(60, 40), Black);

    // Plain pictures and targets are both drawn by number, but a plain picture can neither be
    // drawn into nor be freed as a target. A target can be freed once.
    EXPECT_FALSE(renderer.PushRenderTarget(green));
    EXPECT_FALSE(renderer.FreeRenderTarget(green));
    EXPECT_TRUE(renderer.FreeRenderTarget(target));
    EXPECT_FALSE(renderer.FreeRenderTarget(target));
}

TEST_F(RendererTest, PicturesKeepTheirNumbersAndRefuseWhatDoesNotFit) {
    PictureInfo info;
    const int first = renderer.NewPicture(30, 2, &info);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(info.format, TEXTURE_FORMAT_ARGB8888);
    const std::vector<uint32_t> pixels(60);
    // The picture of 30 x 2 pixels needs 30 * 2 * 4 = 240 bytes. Refused are one byte too few, no
    // data, and areas that begin before the picture, end after it or have their right edge left of
    // their left one. The last case is the single pixel in the bottom right corner, where the ends
    // 30 and 2 are still allowed because they are exclusive.
    const struct {
        const void* data;
        int size;
        CRECT area;
        bool taken;
    } cases[] = {
        {pixels.data(), 240, {0, 0, 30, 2}, true},  {pixels.data(), 239, {0, 0, 30, 2}, false},
        {nullptr, 240, {0, 0, 30, 2}, false},       {pixels.data(), 240, {-1, 0, 1, 1}, false},
        {pixels.data(), 240, {0, 0, 31, 1}, false}, {pixels.data(), 240, {2, 0, 1, 1}, false},
        {pixels.data(), 240, {0, 1, 1, 3}, false},  {pixels.data(), 4, {29, 1, 30, 2}, true},
    };
    for (const auto& c : cases)
        EXPECT_EQ(renderer.SetPictureData(first, c.data, c.size, &c.area), c.taken) << &c - cases;

    int pitch = 0, width = 0, height = 0;
    EXPECT_TRUE(renderer.GetPictureInfo(first, pitch, width, height));
    // The pitch is the length of a row in bytes: 30 * 4 = 120.
    EXPECT_EQ(std::tuple(pitch, width, height), std::tuple(120, 30, 2));

    EXPECT_TRUE(renderer.FreePicture(first));
    EXPECT_FALSE(renderer.FreePicture(first));
    EXPECT_FALSE(renderer.GetPictureInfo(first, info));
    EXPECT_FALSE(renderer.GetPictureInfo(first, pitch, width, height));
    EXPECT_FALSE(renderer.DrawPicture(first, All));
    const int largest = gl::maxTextureSize();
    // The number 1 was freed but is not given out again, so an old number cannot suddenly mean
    // another picture.
    EXPECT_EQ(renderer.NewPicture(1, largest), 2);
    ASSERT_TRUE(renderer.GetPictureInfo(renderer.CreateRenderTarget(6, 4), pitch, width, height));
    EXPECT_EQ(std::tuple(pitch, width, height), std::tuple(24, 6, 4));
    // A failure gives 0, which is never the number of a picture: the first one is 1.
    for (const auto& [width, height] : {std::pair(0, 1), {1, -1}, {1, largest + 1}}) {
        EXPECT_EQ(renderer.NewPicture(width, height), 0);
        EXPECT_EQ(renderer.CreateRenderTarget(width, height), 0);
    }
}

TEST_F(RendererTest, ReplacesAPartOfAPicture) {
    const int corners = picture(2, 2, {Red, Red, Red, Red});
    // Areas are in pixels, with right and bottom exclusive, so this is one pixel and needs 4
    // bytes.
    const CRECT topRight{1, 0, 2, 1};
    ASSERT_TRUE(renderer.SetPictureData(corners, &Green, sizeof Green, &topRight));
    draw(corners, All);
    EXPECT_EQ(at(63, 0), Green);
    for (const auto& [x, y] : {std::pair(0, 0), {0, 63}, {63, 63}})
        EXPECT_EQ(at(x, y), Red) << x << ',' << y;
}

TEST_F(RendererTest, LoadsPictureFiles) {
    const auto png =
        platform::encodePng({platform::PixelFormat::Rgba8888, 1, 1, {0, 255, 0, 255}, {}});
    PictureInfo info;
    const int green = renderer.LoadPictureFromMem(png.data(), int(png.size()), &info);
    ASSERT_NE(green, 0);
    EXPECT_EQ(info.width, 1);
    EXPECT_EQ(info.format, TEXTURE_FORMAT_ARGB8888);
    draw(green, All);
    EXPECT_EQ(at(32, 32), Green);
    // The file is the same as before, but now the caller names the format and the pool. The info
    // reports these instead of the ones chosen by default.
    ASSERT_NE(renderer.LoadPictureFromMem(png.data(), int(png.size()), &info,
                                          TEXTURE_FORMAT_ARGB4444, POOL_DEFAULT),
              0);
    EXPECT_EQ(info.format, TEXTURE_FORMAT_ARGB4444);
    EXPECT_EQ(info.pool, POOL_DEFAULT);
    const TemporaryFolder folder;
    const std::string path = folder.path / "green.png";
    // The stream is a temporary, so the file is written out and closed at the end of this
    // statement, before it is loaded.
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
    // The screen is still green from the first picture. Without this red ground, the check below
    // would pass even if nothing were loaded from the path.
    draw(picture(1, 1, {Red}), All);
    draw(renderer.LoadPictureFromNativePath(path), All);
    EXPECT_EQ(at(32, 32), Green);
    EXPECT_EQ(renderer.LoadPictureFromMem("BM", 2), 0);
    EXPECT_EQ(renderer.LoadPictureFromMem(nullptr, 0), 0);
    EXPECT_EQ(renderer.LoadPicture(L"/none.png"), 0);
    EXPECT_EQ(renderer.LoadPictureFromNativePath("/none.png"), 0);
    EXPECT_EQ(renderer.LoadPictureFromNativePath("/"), 0) << "a folder";
}

TEST(PictureFile, FirstBytesTellTheKindAndSuggestAFormat) {
    // Builds the start of a file: the first bytes, zeros up to the wanted size, and then a few
    // bytes placed at a given offset.
    const auto file = [](std::string start, size_t size, size_t at = 0,
                         const std::string& more = "") {
        start.resize(size);
        return start.replace(at, more.size(), more);
    };
    const struct {
        std::string bytes;
        int type;  // -1: unknown
        // Also expected for unknown files, whose info must still hold this format after the
        // refusal.
        uint32_t format = 21;
    } cases[] = {{file("", 2), IMAGE_TGA},
                 {file("", 1), -1},
                 {"GIF89a", -1},
                 {"\xFF\xD8", IMAGE_JPEG},
                 {file("BM", 30, 28, "\x10"), IMAGE_BMP, 26},
                 {file("BM", 30, 28, "\x18"), IMAGE_BMP},
                 {file("\x89P", 32, 24, "\4"), IMAGE_PNG, 26},
                 {file("\x89P", 31), -1},
                 {file("DD", 98, 80, "\4   DXT5"), IMAGE_DDS, 0x35545844},
                 {file("DD", 97), -1}};
    for (const auto& c : cases) {
        VKIMAGE_INFO info;
        const bool isKnown =
            GetCreateTextureFormatFromFileInMemory(c.bytes.data(), c.bytes.size(), info);
        EXPECT_EQ(isKnown ? info.type : -1, c.type) << &c - cases;
        EXPECT_EQ(info.format, c.format) << &c - cases;
    }
}

TEST(PictureFile, FormatsHaveTheirPixelsAndTheirLengthOfARow) {
    using platform::PixelFormat;
    EXPECT_EQ(GetPlatformPixelFormat(PIXEL_RGBA8888), PixelFormat::Rgba8888);
    EXPECT_EQ(GetPlatformPixelFormat(PIXEL_RGB565), PixelFormat::Rgb565);
    EXPECT_EQ(GetPlatformPixelFormat(PIXEL_RGBA4444), PixelFormat::Rgba4444);
    EXPECT_EQ(GetPlatformPixelFormat(TEXTURE_FORMAT_ARGB8888), PixelFormat::Rgba8888);
    EXPECT_EQ(GetPlatformPixelFormat(TEXTURE_FORMAT_RGB565), PixelFormat::Rgb565);
    EXPECT_EQ(GetPlatformPixelFormat(TEXTURE_FORMAT_ARGB4444), PixelFormat::Rgba4444);
    constexpr uint32_t Dxt1 = 0x31545844, Dxt5 = 0x35545844;  // with blocks of 4 x 4 pixels
    // A row of 5 pixels shows the rounding. With 16 bits it has 10 bytes, rounded up to 12, a
    // multiple of four. Compressed rows need two blocks for 5 pixels, of 8 bytes each in DXT1 and
    // 16 in DXT5. A result of 0 means that there is no length for the format.
    for (const auto& [format, bytes] : {std::pair<uint32_t, int>{TEXTURE_FORMAT_ARGB8888, 20},
                                        {TEXTURE_FORMAT_ARGB4444, 12},
                                        {TEXTURE_FORMAT_RGB565, 0},
                                        {Dxt1, 16},
                                        {Dxt5, 32},
                                        {Dxt5 + 1, 0}})
        EXPECT_EQ(RowBytes(VKTEXTURE_FORMAT(format), 5), bytes) << format;
}

TEST_F(RendererTest, APictureOfSixteenBitsAsksForTwoBytesAPixel) {
    const int coarse = renderer.NewPicture(2, 2, nullptr, TEXTURE_FORMAT_ARGB4444);
    const uint16_t pixels[4]{};
    // This area is 2 x 2 pixels like the picture, so 8 bytes would be enough. It is refused only
    // for its position, as it ends at row 3 of 2.
    const CRECT tooLow{0, 1, 2, 3};
    EXPECT_FALSE(renderer.SetPictureData(coarse, pixels, 7, nullptr));
    EXPECT_FALSE(renderer.SetPictureData(coarse, pixels, 8, &tooLow));
    EXPECT_TRUE(renderer.SetPictureData(coarse, pixels, 8, nullptr));
}

TEST(FreqCountableTest, CountsFramesBetweenBeats) {
    // Plays one beat of the timer, with the given number of frames counted before it.
    struct Counter : FreqCountable {
        void Second(int frames) {
            for (int i = 0; i < frames; ++i) CountFrame();
            OnSourceTimer();
        }
    } counter;
    EXPECT_EQ(counter.GetFPS(), 0);
    counter.Second(30);
    counter.Second(10);
    // The rate is the mean of the beats, (30 + 10) / 2 = 20, while the latest rate is that of the
    // last beat alone. After the reset the old beats no longer count; otherwise the mean would be
    // 28 instead of 45.
    EXPECT_EQ(counter.GetFPS(), 20);
    EXPECT_EQ(counter.GetLatestFPS(), 10);
    counter.ResetFPSCounter();
    counter.Second(45);
    EXPECT_EQ(counter.GetFPS(), 45);
    EXPECT_EQ(counter.GetLatestFPS(), 45);
}

TEST_F(RendererTest, DrawsThroughAPartOfAMask) {
    constexpr Rgba Clear{0, 0, 0, 0};
    // The left half of these shades goes from white to clear and the right half is white
    // throughout. Used as a row and as a column, they test both directions.
    const std::vector<Rgba> shades{White, Clear, White, White};
    const int red = picture(1, 1, {Red}), row = picture(4, 1, shades),
              column = picture(1, 4, shades);
    const FRECT left{0, 0, 0.5f, 1}, right{0.5f, 0, 1, 1}, upper{0, 0, 1, 0.5f},
        lower{0, 0.5f, 1, 1};
    // The result keeps a reference to part, so the rectangle must outlive the drawing. The four
    // used here are locals of the test.
    const auto through = [](int mask, const FRECT& part) {
        return [mask, &part](DrawPictureParam& param) {
            param.mask = mask;
            param.maskSource = &part;
        };
    };
    draw(red, {0, 0, 64, 10}, through(row, left));
    draw(red, {0, 10, 64, 20}, through(row, right));
    // Drawn without a mask between masked pictures. Its right end must be red, so the mask before
    // it is not applied to it.
    draw(red, {0, 20, 64, 30});
    draw(red, {0, 30, 10, 64}, through(column, upper));
    draw(red, {10, 30, 20, 64}, through(column, lower));
    EXPECT_GT(at(0, 5)[0], 240);
    EXPECT_LT(at(63, 5)[0], 15);
    EXPECT_GT(at(5, 30)[0], 240);
    EXPECT_LT(at(5, 63)[0], 15);
    // These pixels lie at the start of the white half, right next to the clear shade. Smoothing
    // the mask across the border of the part would let them fade.
    for (const auto& [x, y] : {std::pair(0, 15), {15, 30}})
        EXPECT_EQ(at(x, y), Red) << "nothing of the part beside it";
    EXPECT_EQ(at(63, 25), Red);
}

TEST_F(RendererTest, ABatchOnlySetsItsBlendingAndABoxIsAnOutline) {
    DrawBatchPictureParam batch;
    batch.picture = picture(1, 1, {Red});
    batch.destinations = &All;
    batch.blend = 7;
    // This count is refused, and the blending must stay as it was although blend 7 was already
    // given.
    batch.count = 2049;
    EXPECT_FALSE(renderer.DrawBatchPicture(batch));
    EXPECT_EQ(renderer.GetAlphaBlendSrcType(), ALPHABLEND_SRCALPHA);
    batch.count = 1;
    EXPECT_TRUE(renderer.DrawBatchPicture(batch));
    EXPECT_EQ(renderer.GetAlphaBlendSrcType(), ALPHABLEND_DESTCOLOR);
    batch.blend = 5;
    // The batch reports success and changes the blending and the colour operation, but it draws
    // nothing: the middle of the screen is still black afterwards, although the destination covers
    // all of it.
    EXPECT_TRUE(renderer.DrawBatchPicture(batch));
    EXPECT_EQ(renderer.GetAlphaBlendDstType(), ALPHABLEND_ONE);
    EXPECT_EQ(renderer.GetTextureColorBlendType(), VKTOP_MODULATE2);
    EXPECT_TRUE(renderer.DrawBox(All, ~0u, FILL_SOLID));
    EXPECT_FALSE(renderer.DrawBox(All, ~0u, VKFILLMODE(2)));
    EXPECT_EQ(at(32, 32), Black);
    // Drawing a box must also work in a new context. The projection is set again first, because
    // the positions below depend on it.
    ASSERT_TRUE(window->loseContext());
    platform::projection().load(platform::Matrix::orthographic(0, 64, 64, 0));
    // The halves put the lines through the centres of pixels, so the edges fall exactly on columns
    // 10 and 40 and on rows 20 and 50. Even with FILL_SOLID the inside stays empty.
    EXPECT_TRUE(renderer.DrawBox({10.5f, 20.5f, 40.5f, 50.5f}, 0xFF00FF00, FILL_SOLID));
    for (const auto& [x, y] : {std::pair(10, 30), {40, 30}, {30, 20}, {30, 50}})
        EXPECT_EQ(at(x, y), Green) << x << ',' << y;
    EXPECT_EQ(at(30, 30), Black);
}

TEST_F(RendererTest, DrawsParticlesOfTheShortForm) {
    // These vertices have no fourth coordinate, unlike TCT1VERTEX. The 2000 empty ones form 500
    // quads without area ahead of the visible one, so a wrong vertex size or a lost remainder
    // would misplace or drop it.
    std::vector<UTCT1VERTEX> vertices(2000);
    vertices.insert(vertices.end(), {{0, 0, 0, ~0u, 0, 0},
                                     {64, 0, 0, ~0u, 1, 0},
                                     {64, 64, 0, ~0u, 1, 1},
                                     {0, 64, 0, ~0u, 0, 1}});
    const int halves = picture(2, 1, {Red, Green});
    EXPECT_FALSE(renderer.DrawParticles(halves, vertices.data(), 0));
    EXPECT_TRUE(renderer.DrawParticles(halves, vertices.data(), int(vertices.size())));
    EXPECT_EQ(at(2, 32), Red);
    EXPECT_EQ(at(62, 32), Green);
}

TEST_F(RendererTest, CollectedParticlesAreDrawnByPictureWithTheirBlending) {
    const auto particle = [](float left, VKCOLOR colour) {
        return std::vector<TCT1VERTEX>{{left, 0, 0, 1, colour, 0, 0},
                                       {left + 10, 0, 0, 1, colour, 1, 0},
                                       {left + 10, 10, 0, 1, colour, 1, 1},
                                       {left, 10, 0, 1, colour, 0, 1}};
    };
    const int green = picture(1, 1, {Green}), red = picture(1, 1, {Red});
    const PSL_RENDSTATE over{ALPHABLEND_ONE, ALPHABLEND_ZERO}, add{ALPHABLEND_ONE, ALPHABLEND_ONE};
    const auto collect = [&](int picture, VKTEXCOLORBLEND_TYPE blend, PSL_RENDSTATE state,
                             float x) {
        // The vertices are a temporary that is gone after this statement, so the renderer has to
        // copy them to draw them later.
        renderer.CollectParticles(picture, blend, state, particle(x, 0xFFFFFFFF).data(), 4);
    };
    for (int frame = 0; frame < 2; ++frame) {
        // At x = 0 green is collected after red, yet red wins: particles are drawn grouped by
        // picture, in the order of the numbers, and red was made later.
        collect(red, VKTOP_MODULATE, over, 0);
        collect(green, VKTOP_MODULATE, over, 0);
        collect(red, VKTOP_MODULATE, add, 20);
        // VKTOP_SELECTARG2 takes the colour of the vertices instead of the picture's, so the red
        // picture appears white.
        collect(red, VKTOP_SELECTARG2, over, 40);
        // Collecting alone draws nothing. In the second frame the pixel is red only because the
        // screen is not cleared in between.
        EXPECT_EQ(at(5, 5), frame == 0 ? Black : Red);
        EXPECT_TRUE(renderer.BatchDrawParticles());
        EXPECT_EQ(at(5, 5), Red) << "the newer picture comes last";
        EXPECT_EQ(at(25, 5), Red);
        EXPECT_EQ(at(45, 5), White);
    }
    EXPECT_FALSE(renderer.DrawParticles(green, particle(0, 0).data(), 0));
    // A picture that was made but never given any pixels is refused too.
    EXPECT_FALSE(renderer.DrawParticles(renderer.NewPicture(1, 1), particle(0, 0).data(), 4));
}

TEST_F(RendererTest, SeveralParticlePicturesShareOneAndComeBackWithTheContext) {
    PSTEXTUREINFOSTRUCT::Pictures pictures;
    for (const Rgba& colour : {Red, Green, White})
        pictures.push_back(std::make_shared<PSPICHANDLESTRUCT>(
            renderer, picture(2, 2, {colour, colour, colour, colour}), 0));
    const auto layout = PSTEXTUREINFOSTRUCT::Make(renderer, {}, pictures);
    ASSERT_TRUE(layout);
    // Three pictures share one of two by two places, filled row by row: red, green, then white
    // below red. The second round checks the same places after the context was lost. DrawAtlas has
    // to paint the shared picture again from the single ones, as the contents of a render target
    // do not outlive the context.
    for (int i = 0; i < 2; ++i) {
        draw(layout->Picture(), All);
        EXPECT_EQ(at(16, 16), Red);
        EXPECT_EQ(at(48, 16), Green);
        EXPECT_EQ(at(16, 48), White);
        ASSERT_TRUE(window->loseContext());
        platform::projection().load(platform::Matrix::orthographic(0, 64, 64, 0));
        layout->DrawAtlas();
    }
}

TEST_F(RendererTest, AFrameAllocatesNothingOnceItIsWarm) {
    const int red = picture(1, 1, {Red}), green = picture(1, 1, {Green});
    const std::vector<TCT1VERTEX> particles(400);
    const auto frame = [&] {
        const size_t before = countAllocations();
        // The pictures alternate as one green and two red, so the renderer must switch between
        // them many times within a frame.
        for (int i = 0; i < 2000; ++i) renderer.DrawPicture(i % 3 ? red : green, {0, 0, 5, 5});
        renderer.CollectParticles(red, VKTOP_MODULATE, {}, particles.data(), 400);
        renderer.BatchDrawParticles();
        // Draws what is still held back, so that its cost is counted in this frame and not in the
        // next.
        gl::drawHeld();
        return countAllocations() - before;
    };
    for (int i = 0; i < 5; ++i) frame();  // the first frames allocate memory that later ones reuse
    EXPECT_EQ(frame(), 0u);
}

// Uses more vertices than the renderer draws with one call of GL.
TEST_F(RendererTest, DrawsAnyNumberOfParticles) {
    std::vector<TCT1VERTEX> vertices(30'000);
    // Only the last of the 7500 quads has an area, and it covers the screen. The start of this
    // loop is a multiple of four, so i % 4 runs through the corners from the top left clockwise.
    // If the renderer lost the end of the list, the screen would stay black.
    for (size_t i = vertices.size() - 4; i < vertices.size(); ++i)
        vertices[i] = {
            i % 4 == 0 || i % 4 == 3 ? 0.f : 64.f, i % 4 < 2 ? 0.f : 64.f, 0, 1, ~0u, 0, 0};
    EXPECT_TRUE(
        renderer.DrawParticles(picture(1, 1, {Green}), vertices.data(), int(vertices.size())));
    EXPECT_EQ(at(32, 32), Green);
}

}  // namespace
}  // namespace Vendrake
