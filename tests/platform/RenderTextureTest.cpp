/*
 * Draws plain rectangles into render textures and reads the pixels back, from the texture through
 * look() or from the window through gl::capture(). Between begin() and end() drawing goes to the
 * texture, measured in its own pixels. end() must bring back the target, matrices and clear colour
 * that begin() found, also when the pairs nest. SetUp() sets blending to ONE, ZERO, so that a fill
 * replaces what was there.
 */
#include "platform/RenderTexture.h"

#include "tests/platform/GlTest.h"

namespace platform {
namespace {

class RenderTextures : public GlTest {
protected:
    void SetUp() override {
        GlTest::SetUp();
        gl::blendFunc(GL_ONE, GL_ZERO);
    }

    static void fill(float width, float height, const Rgba& color) {
        pushShader("ShaderPositionColor");
        drawRectangle(width, height, color);
        popShader();
    }
};

constexpr Rgba Red{255, 0, 0, 255};
constexpr Rgba Green{0, 255, 0, 255};
constexpr Rgba Blue{0, 0, 255, 255};
constexpr Rgba None{0, 0, 0, 0};

TEST_F(RenderTextures, PixelsLandWhereTheTextureCoordinatesFindThem) {
    const auto target = RenderTexture::create(8, 4);
    ASSERT_TRUE(target);
    target->begin();
    fill(3, 1, Red);
    target->end();
    const Picture seen = look(*target->texture());
    EXPECT_EQ(pixel(seen, 2, 0), Red);
    EXPECT_EQ(pixel(seen, 3, 0), None);
    EXPECT_EQ(pixel(seen, 2, 1), None);
}

TEST_F(RenderTextures, TheirAlphaTellsWhatIsCovered) {
    // One target serves all three calls, and begin() without a colour keeps its contents, so their
    // order matters. The alpha goes from 0 to 128, stays at 128 when light is added, and then
    // becomes 128 + 128 * 127 / 255 = 192. Weighting the first alpha by itself would give 64.
    const auto target = RenderTexture::create(4, 4);
    const auto alphaAfter = [&](GLenum source, GLenum destination) {
        target->begin();
        gl::blendFunc(source, destination);
        fill(4, 4, {255, 0, 0, 128});
        gl::blendFunc(GL_ONE, GL_ZERO);
        target->end();
        return pixel(look(*target->texture()), 1, 1)[3];
    };
    EXPECT_NEAR(alphaAfter(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA), 128, 1);
    EXPECT_NEAR(alphaAfter(GL_SRC_ALPHA, GL_ONE), 128, 1) << "light covers nothing";
    EXPECT_NEAR(alphaAfter(GL_ONE, GL_ONE_MINUS_SRC_ALPHA), 192, 1);
}

TEST_F(RenderTextures, NestAndBringBackWhatTheyFound) {
    const auto outer = RenderTexture::create(16, 16);
    const auto inner = RenderTexture::create(4, 4);
    projection().load(Matrix::orthographic(0, 64, 64, 0));
    gl::setViewport({0, 0, 64, 64});
    glClearColor(0, 0, 1, 1);
    // This scissor of one pixel is on when both targets are cleared, so the pixels at 3,3 and
    // 15,15 show whether begin() let it cut them.
    gl::setScissor({true, {0, 0, 1, 1}});

    outer->begin(0, 1, 0, 1);
    inner->begin(1, 0, 0, 1);
    inner->end();
    gl::setScissor({});
    fill(2, 2, Blue);
    outer->end();
    // Clears with the blue set before the nesting, not with the green or red given to begin().
    glClear(GL_COLOR_BUFFER_BIT);
    fill(32, 32, Red);

    EXPECT_EQ(pixel(look(*inner->texture()), 3, 3), Red) << "no scissor cuts the clearing";
    EXPECT_EQ(pixel(look(*outer->texture()), 1, 1), Blue);
    EXPECT_EQ(pixel(look(*outer->texture()), 15, 15), Green);
    const Picture screen = gl::capture({0, 0, 64, 64});
    EXPECT_EQ(pixel(screen, 31, 31), Red);
    EXPECT_EQ(pixel(screen, 32, 32), Blue);
}

TEST_F(RenderTextures, NestWithinThemselves) {
    const auto target = RenderTexture::create(4, 4);
    projection().load(Matrix::orthographic(0, 64, 64, 0));
    target->begin();
    target->begin();
    target->end();
    target->end();
    // Reaches the window only if the outer end() goes back to it, although the inner begin() found
    // the texture itself as the target.
    fill(64, 64, Red);
    EXPECT_EQ(pixel(gl::capture({0, 0, 64, 64}), 63, 0), Red);
    EXPECT_EQ(pixel(look(*target->texture()), 0, 0), None);
}

TEST_F(RenderTextures, ImpossibleSizesAreRefused) {
    EXPECT_FALSE(RenderTexture::create(0, 4));
    EXPECT_FALSE(RenderTexture::create(4, gl::maxTextureSize() + 1));
}

}  // namespace
}  // namespace platform
