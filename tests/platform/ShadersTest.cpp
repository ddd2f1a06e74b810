/*
 * Draws single texels through the named shaders and compares the pixels that come out with values
 * worked out by hand. texelWith() makes the texture, look() draws it with a shader and a vertex
 * colour, and expectNear() lets each channel be off by one for rounding. Uniforms must be set on a
 * shader before look() draws with it. The last tests cover the stack of shaders and the lookup by
 * name.
 */
#include "platform/Shaders.h"

#include "tests/platform/GlTest.h"

namespace platform {
namespace {

class Shaders : public GlTest {};

constexpr Rgba Texel{200, 100, 50, 128};
constexpr Rgba VertexColor{128, 204, 255, 204};

std::shared_ptr<Texture> texelWith(uint8_t alphaBeside = 0) {
    Picture picture{PixelFormat::Rgba8888, 1, 1, {Texel.begin(), Texel.end()}, {}};
    // Zero means no second picture, so the texture then has only the alpha of its texel.
    if (alphaBeside) picture.alpha = {alphaBeside};
    return Texture::create(std::move(picture));
}

void expectNear(const Rgba& seen, const Rgba& expected, const std::string& what) {
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(seen[i], expected[i], 1) << what << ", channel " << i;
}

TEST_F(Shaders, JoinTexelAndVertexColor) {
    struct Case {
        const char* shader;
        ColorOp operation;
        Rgba seen;
    };
    // In red, where texel and vertex have 200 and 128, Modulate gives 200 * 128 / 255 = 100,
    // Subtract 72, AddSmooth 200 + 128 - 100 = 228, AddSigned 200 + 128 - 127.5 = 200.5 and
    // Modulate2 201. Results are cut to 0..255. The alpha of textured cases is 128 * 204 / 255 =
    // 102 whatever the operation.
    const Case cases[] = {
        {"ShaderPositionColor", {}, VertexColor},
        {"ShaderPositionTextureColor", {}, {100, 80, 50, 102}},
        {"ShaderPositionTextureColorX", ColorOp::Modulate, {100, 80, 50, 102}},
        {"ShaderPositionTextureColorX", ColorOp::Texture, {200, 100, 50, 102}},
        {"ShaderPositionTextureColorX", ColorOp::Vertex, {128, 204, 255, 102}},
        {"ShaderPositionTextureColorX", ColorOp::Add, {255, 255, 255, 102}},
        {"ShaderPositionTextureColorX", ColorOp::Subtract, {72, 0, 0, 102}},
        {"ShaderPositionTextureColorX", ColorOp::AddSmooth, {228, 224, 255, 102}},
        {"ShaderPositionTextureColorX", ColorOp::AddSigned, {200, 176, 178, 102}},
        {"ShaderPositionTextureColorX", ColorOp::Modulate2, {201, 160, 100, 102}},
    };
    const auto texture = texelWith();
    for (const Case& c : cases) {
        if (c.shader == std::string("ShaderPositionTextureColorX")) {
            shader(c.shader).set("u_tss_color_op", c.operation);
        }
        expectNear(pixel(look(*texture, c.shader, VertexColor), 0, 0), c.seen,
                   c.shader + std::to_string(int(c.operation)));
    }
}

TEST_F(Shaders, TakeAlphaFromTheSecondTexture) {
    const auto texture = texelWith(51);
    shader("ShaderPositionTextureColorXEtc").set("u_tss_color_op", ColorOp::Texture);
    // The alpha is 51 * 204 / 255 = 41. The texel's own 128 would give 102.
    expectNear(pixel(look(*texture, "ShaderPositionTextureColorEtc", VertexColor), 0, 0),
               {100, 80, 50, 41}, "Etc");
    expectNear(pixel(look(*texture, "ShaderPositionTextureColorXEtc", VertexColor), 0, 0),
               {200, 100, 50, 41}, "XEtc");
}

TEST_F(Shaders, GrayEndsAtItsLimit) {
    Picture picture{PixelFormat::Rgba8888, 1, 4, {}, {}};
    for (int i = 0; i < 4; ++i) picture.pixels.insert(picture.pixels.end(), {200, 100, 0, 255});
    const auto texture = Texture::create(std::move(picture));
    // The rows have their centres at 0.125, 0.375, 0.625 and 0.875, so this limit falls between
    // rows 1 and 2. Gray is the plain mean, (200 + 100 + 0) / 3 = 100.
    shader("ShaderPositionTextureColorGray").set("u_f_verticle", 0.5f);
    const Picture seen = look(*texture, "ShaderPositionTextureColorGray");
    expectNear(pixel(seen, 0, 1), {100, 100, 100, 255}, "above");
    expectNear(pixel(seen, 0, 2), {200, 100, 0, 255}, "below");
}

TEST_F(Shaders, PopGoesBackWithTheMatricesOfThatMoment) {
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    gl::blendFunc(GL_ONE, GL_ZERO);
    pushShader("ShaderPositionColor");
    pushShader("ShaderPositionTextureColor");
    projection().load(Matrix::orthographic(0, 64, 64, 0));
    // The projection changed after the first shader was pushed. That shader must now draw with the
    // new one for the rectangle to cover exactly 10 by 10 pixels.
    popShader();
    drawRectangle(10, 10, VertexColor);
    popShader();
    const Picture seen = gl::capture({0, 0, 64, 64});
    expectNear(pixel(seen, 9, 9), VertexColor, "inside");
    expectNear(pixel(seen, 10, 10), {0, 0, 0, 0}, "outside");
}

TEST_F(Shaders, UnknownNamesAreRefused) {
    EXPECT_THROW(shader("Shader"), std::out_of_range);
}

}  // namespace
}  // namespace platform
