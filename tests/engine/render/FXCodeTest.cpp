// Compiles the HLSL sources that FXCode returns, converts them to GLSL, and draws with them.
#include "engine/render/FXCode.h"

#include <functional>

#include "tests/platform/Command.h"
#include "tests/platform/GlTest.h"

namespace Vendrake {
namespace {

namespace gl = platform::gl;
using platform::Rgba;

// The expected values below depend on this size. Pixel x, y has its centre at 100 * x + 50, 100 *
// y + 50, so pixel 4, 3 is the point 450, 350 on the screen.
constexpr int Side = 8;
constexpr Rgba Clear{0, 0, 0, 0};
constexpr Rgba Brown{200, 100, 40, 255};

// The fragment shaders get positions on a screen of 800 x 800 units. The pictures have 8 x 8
// pixels, so a pixel is 100 units wide.
constexpr const char* VertexShader = R"(
attribute vec2 corner, texel;
attribute vec4 colour;
varying vec4 vertex, screen;
varying vec2 place;
void main() {
    gl_Position = vec4(2.0 * texel.x - 1.0, 1.0 - 2.0 * texel.y, 0, 1);
    vertex = colour;
    place = texel;
    screen = vec4(800.0 * corner, 0, 1);
})";

using Getter = std::function<void(std::string&)>;

// A test hands draw a function that writes HLSL. The text goes through toGlsl and link, one
// rectangle is drawn with the program, and expectPixel checks the picture that comes back. The
// helpers keep no state in the fixture, so one test can draw many times.
class FXCodeTest : public platform::GlTest {
protected:
    void SetUp() override {
        GlTest::SetUp();
        // The shell returns a nonzero status if either tool is missing. A skip in SetUp also keeps
        // the test body from running.
        if (std::system("command -v glslangValidator >/dev/null && command -v spirv-cross "
                        ">/dev/null") != 0)
            GTEST_SKIP() << "no compiler of HLSL here";
    }

    static std::string toGlsl(const std::string& hlsl) {
        // The quotes around END stop the shell from expanding anything in the HLSL. Compiler
        // messages go to stderr, so stdout holds only what spirv-cross prints. The shift moves
        // uniform blocks away from the low bindings. GLSL 100 has no uniform blocks, so
        // --flatten-ubo turns them into arrays of vec4, which draw fills with glUniform4fv.
        return platform::outputOf(
            "f=$(mktemp); glslangValidator -D -V --stdin -S frag -e main --hlsl-dx9-compatible "
            "--shift-UBO-binding 8 --auto-map-bindings --quiet -o $f >&2 <<'END'\n" +
            hlsl + "\nEND\nspirv-cross --es --version 100 --flatten-ubo $f; rm $f");
    }

    static GLuint link(const std::string& fragments) {
        const GLuint program = glCreateProgram();
        for (const auto& [kind, text] :
             {std::pair{GL_VERTEX_SHADER, VertexShader}, {GL_FRAGMENT_SHADER, fragments.c_str()}}) {
            const GLuint shader = glCreateShader(kind);
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
        }
        // Attribute locations take effect at the next link, so they must be bound before
        // glLinkProgram.
        glBindAttribLocation(program, gl::Position, "corner");
        glBindAttribLocation(program, gl::Color, "colour");
        glBindAttribLocation(program, gl::TexCoord, "texel");
        glLinkProgram(program);
        return program;
    }

    // Returns a texture that is transparent to the left of the column, and brown from there on.
    static std::shared_ptr<platform::Texture> brownFrom(int column) {
        platform::Picture picture{platform::PixelFormat::Rgba8888, Side, Side, {}, {}};
        // Pixels are stored row by row, so i % Side is the column. Each pixel adds four bytes.
        // Column 0 leaves nothing transparent.
        for (int i = 0; i < Side * Side; ++i)
            for (uint8_t byte : i % Side < column ? Clear : Brown) picture.pixels.push_back(byte);
        return platform::Texture::create(picture);
    }

    // Draws with a shader, which can use two pictures. The first is brown in its right half only,
    // and the second everywhere.
    static platform::Picture draw(const Getter& get, const std::vector<float>& registers) {
        std::string hlsl;
        get(hlsl);
        const GLuint program = link(toGlsl(hlsl));
        const auto picture = brownFrom(Side / 2), second = brownFrom(0);
        const auto target = platform::RenderTexture::create(Side, Side);
        target->begin(0, 0, 0, 0);
        // One and zero replace what is in the target, so colour and alpha arrive as the shader
        // wrote them.
        gl::blendFunc(GL_ONE, GL_ZERO);
        gl::bindTexture(1, second->name());
        gl::bindTexture(0, picture->name());
        // The glUniform calls act on the program in use, so this has to come before them. A
        // sampler that is not set reads unit 0, which holds the half brown picture.
        gl::useProgram(program);
        glUniform1i(glGetUniformLocation(program, "second"), 1);
        // A register is four floats, hence the division. GL ignores the location -1, so shaders
        // that lack one of these names can go through the same calls.
        glUniform4fv(glGetUniformLocation(program, "_Global"), GLsizei(registers.size() / 4),
                     registers.data());
        // The shader sees this colour as 0.2, 0.2, 0.2 with an alpha of 0.4.
        drawRectangle(1, 1, {51, 51, 51, 102});
        platform::Picture seen = gl::capture({0, 0, Side, Side});
        target->end();
        return seen;
    }

    // Each channel may be off by 2 of 255, which leaves room for rounding.
    static void expectPixel(const platform::Picture& seen, int x, int y, const Rgba& expected) {
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(pixel(seen, x, y)[i], expected[i], 2) << x << ", " << y << ": " << i;
    }
};

TEST_F(FXCodeTest, JoinsPictureAndVertexByEachOperation) {
    // Red shows how the entries come about, with 200 in the picture and 51 in the vertex: product
    // 200 * 51 / 255 = 40 (entry 0), sum 251 (3), difference 149 (4), sum less product 211 (5),
    // sum less 128 = 123 (6), twice the product 80 (7). Results below zero stop there, as 40 - 51
    // does for blue in entry 4.
    constexpr Rgba Joined[] = {{40, 20, 8, 102},    {200, 100, 40, 102}, {51, 51, 51, 255},
                               {251, 151, 91, 102}, {149, 49, 0, 102},   {211, 131, 83, 102},
                               {123, 23, 0, 102},   {80, 40, 16, 102}};
    for (int operation = 0; operation < 8; ++operation) {
        SCOPED_TRACE(operation);
        const auto get = [=](auto& out) { FXCode::GetColorBanlanceShaderStr(operation, out); };
        expectPixel(draw(get, {0, 0, 0, 0, 1, 0, -1000, -1000}), 6, 3, Joined[operation]);
    }
    // These are the numbers next to both ends of the range 0 to 7.
    for (const int unknown : {-1, 8}) {
        std::string text = "old";
        FXCode::GetColorBanlanceShaderStr(unknown, text);
        EXPECT_EQ(text, "");
    }
}

// Some values can be checked by hand. For emboss, column 4 less its transparent left neighbour
// plus 0.2 * 255 is 200 - 0 + 51 = 251, while column 6 equals its neighbour and leaves 51. Grey is
// (200 + 100 + 40) / 3 = 113, and below 400 units only red keeps it.
TEST_F(FXCodeTest, EachEffectDoesWhatItsNameSays) {
    struct Pixel {
        int x, y;
        Rgba colour;
    };
    struct Case {
        const char* name;
        Getter get;
        std::vector<float> registers;
        std::vector<Pixel> pixels;
    };
    const auto fadingIn = [](auto& out) { FXCode::GetColorBanlanceShaderStr(1, out); };
    const auto fadingOut = [](auto& out) { FXCode::GetColorBanlanceShaderStr_2(1, out); };
    // The last two numbers put the light on the centre of pixel 4, 3. There fading in gives 150 of
    // red and fading out 50, which add up to the 200 of brown. At 4, 6 they give 0 and 200.
    const std::vector<float> blackAwayFromLight{-1, -1, -1, 0, 1, 0, 450, 350};
    // Texel is the width of one pixel as a share of the picture. The swirl turns by more than half
    // a turn, so pixel 3, 3 shows brown although the picture is transparent there. The corners lie
    // outside its radius of 0.5 and stay as they were.
    constexpr float Texel = 1.f / Side, HalfTurn = 3.14159f;
    // clang-format off
    const Case cases[] = {
        {"tint", fadingIn, {-0.5f, 0, 0.5f, 0.1f, 0.5f, 0.2f, -1000, -1000},
         {{6, 3, {114, 114, 137, 102}}}},
        {"fading in", fadingIn, blackAwayFromLight,
         {{4, 3, {150, 75, 30, 102}}, {7, 3, {40, 20, 8, 102}}, {4, 6, {0, 0, 0, 102}}}},
        {"fading out", fadingOut, blackAwayFromLight,
         {{4, 3, {50, 25, 10, 102}}, {4, 6, {200, 100, 40, 102}}}},
        {"radial blur", FXCode::GetRadialblurShaderStr, {Texel / 2, 0.5f, 1, 0},
         {{7, 3, {100, 50, 20, 128}}, {2, 3, Clear}}},
        {"emboss", FXCode::GetEmbosspicShaderStr, {-Texel, 0, 0.2f, 0},
         {{4, 3, {251, 151, 91, 255}}, {6, 3, {51, 51, 51, 255}}}},
        {"grey", FXCode::GetGrayShaderStr, {1, 1, 1, 1, 1, 0, 0, 1, 400, 0, 0, 0},
         {{6, 3, {113, 113, 113, 255}}, {6, 4, {113, 0, 0, 255}}}},
        {"alpha", FXCode::GetAlphaPicShaderStr, {}, {{6, 3, {255, 0, 0, 255}}, {1, 3, Clear}}},
        {"swirl", FXCode::GetDistortionShaderStr, {0.5f, 0.5f, 0.5f, 1.2f * HalfTurn, 0, 0, 0, 0},
         {{3, 3, {200, 100, 40, 255}}, {7, 0, Brown}, {0, 0, Clear}}},
        {"wave", FXCode::GetDistortionShaderStr, {0.75f, 0.5f, 0.5f, 0, 8, 0, HalfTurn / 2, 0},
         {{5, 3, Clear}, {0, 3, Clear}, {6, 3, Brown}}},
        {"outline", FXCode::GetOutlineShaderStr, {Texel, Texel, 0, 0, 0, 1, 0, 1},
         {{2, 3, Clear}, {3, 3, {0, 255, 0, 255}}, {4, 3, Clear}}},
        {"soft light", FXCode::GetGaussianBlurBlendShaderStr, {Texel, Texel, 0, 0},
         {{4, 3, {208, 75, 14, 255}}}},
        {"overlay", FXCode::GetGaussianBlurBlendShaderStr, {Texel, Texel, 1, 0},
         {{4, 3, {210, 59, 9, 255}}}},
        {"two pictures", FXCode::Get2TextureBlendStr, {0.25f, 0, 0, 0},
         {{1, 3, {50, 25, 10, 64}}}}};
    // clang-format on
    for (const auto& [name, get, registers, pixels] : cases) {
        SCOPED_TRACE(name);
        const platform::Picture seen = draw(get, registers);
        for (const auto& [x, y, colour] : pixels) expectPixel(seen, x, y, colour);
    }
}

}  // namespace
}  // namespace Vendrake
