// Measures a frame of 2,000 pictures, drawn by the renderer and, for comparison, by a plain loop of
// GL calls.
#include <benchmark/benchmark.h>

#include "engine/render/Engine2DRenderer.h"
#include "platform/GlWindow.h"
#include "platform/Matrix.h"
#include "tests/engine/Screen.h"

namespace Vendrake {
namespace {

namespace gl = platform::gl;

constexpr int PicturesInFrame = 2000;
constexpr int Side = 64;

struct Stage {
    Stage() {
        platform::projection().load(platform::Matrix::orthographic(0, Side, Side, 0));
        platform::modelView().loadIdentity();
        platform::pushShader("ShaderPositionTextureColor");
    }
    ~Stage() { platform::popShader(); }

    std::unique_ptr<platform::GlWindow> window =
        platform::GlWindow::create("bench", Side, Side, platform::GlWindow::Hidden);
};

// A place outside the screen, so that filling pixels is not measured.
FRECT placeOf(int i) {
    const auto x = float(i % 60 + 1000), y = float(i / 60 % 60);
    return {x, y, x + 4, y + 4};
}

// The argument is the number of different pictures, which are drawn in turn. If there is only one,
// the renderer can draw the whole frame in one call.
void renderer(benchmark::State& state) {
    Stage stage;
    Screen screen(Side, Side);
    Engine2DRenderer renderer(screen);
    std::vector<int> pictures;
    const std::vector<uint32_t> pixels(16 * 16, 0x80FFFFFF);
    for (int i = 0; i < state.range(0); ++i) {
        pictures.push_back(renderer.NewPicture(16, 16, nullptr, TEXTURE_FORMAT_NONE));
        renderer.SetPictureData(pictures.back(), pixels.data(), 16 * 16 * 4, nullptr);
    }
    Renderer& asSeen = renderer;
    for (auto _ : state) {
        for (int i = 0; i < PicturesInFrame; ++i)
            asSeen.DrawPicture(pictures[i % pictures.size()], placeOf(i));
        gl::drawHeld();
        stage.window->swap();
    }
}
BENCHMARK(renderer)->Arg(1)->Arg(50);

void plain_loop(benchmark::State& state) {
    Stage stage;
    std::vector<std::shared_ptr<platform::Texture>> textures;
    for (int i = 0; i < state.range(0); ++i)
        textures.push_back(platform::Texture::create(
            {platform::PixelFormat::Rgba8888, 16, 16, std::vector<uint8_t>(1024, 128), {}}));
    gl::blendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    gl::enableAttributes(gl::PositionColorTexCoord);
    constexpr uint32_t Colours[] = {~0u, ~0u, ~0u, ~0u};
    constexpr float TexCoords[] = {0, 0, 1, 0, 0, 1, 1, 1};
    for (auto _ : state) {
        for (int i = 0; i < PicturesInFrame; ++i) {
            const FRECT to = placeOf(i);
            const float corners[] = {to.left, to.top,    to.right, to.top,
                                     to.left, to.bottom, to.right, to.bottom};
            glBindTexture(GL_TEXTURE_2D, textures[i % textures.size()]->name());
            glVertexAttribPointer(gl::Position, 2, GL_FLOAT, GL_FALSE, 0, corners);
            glVertexAttribPointer(gl::Color, 4, GL_UNSIGNED_BYTE, GL_TRUE, 0, Colours);
            glVertexAttribPointer(gl::TexCoord, 2, GL_FLOAT, GL_FALSE, 0, TexCoords);
            glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
        }
        stage.window->swap();
    }
    gl::invalidate();
}
BENCHMARK(plain_loop)->Arg(1)->Arg(50);

}  // namespace
}  // namespace Vendrake
