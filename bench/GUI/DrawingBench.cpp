// Measures a frame of a large dialog: 600 windows, each with a panel of three quads and a text of
// eight glyphs. Only the main thread's work is measured, not the rasterising.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>

#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/IAdapter.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/System.h"
#include "GUI/include/Texture.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Matrix.h"
#include "platform/Shaders.h"
#include "platform/Texture.h"

namespace GUI {
namespace {

// Builds a grid of geometry buffers in a hidden window and times frames of it, either unchanged or
// refilled before drawing. Dialog owns the window, the renderer and the interface system, and its
// fill and draw are the two steps that the benchmarks combine. measure does the timing for all
// three benchmarks. The last one sends an equal number of vertices straight to GL. The grid covers
// 20 * 50 by 30 * 20, which is 1000 by 600 pixels.
constexpr int Columns = 20, Rows = 30, Width = 50, Height = 20;

// Reports the same size for the logical, screen and display areas, with no offset, so a unit of
// the dialog is one pixel of the window.
struct WholeWindow : IAdapter {
    int GetLogicWidth() override { return Columns * Width; }
    int GetLogicHeight() override { return Rows * Height; }
    int GetScreenWidth() override { return GetLogicWidth(); }
    int GetScreenHeight() override { return GetLogicHeight(); }
    int GetDisplayOffsetX() override { return 0; }
    int GetDisplayOffsetY() override { return 0; }
    int GetDisplayWidth() override { return GetLogicWidth(); }
    int GetDisplayHeight() override { return GetLogicHeight(); }
};

// Holds plain pointers to buffers and textures that were created by its renderer, so they must not
// be used after the dialog is gone.
class Dialog {
public:
    Dialog() {
        System::create(*renderer, nullptr, nullptr, nullptr, nullptr, "", "").setAdapter(&adapter);
        for (Texture*& texture : textures) {
            texture = &renderer->createTexture();
            // All bits set gives opaque white in each of the 64 * 64 pixels. At four bytes a
            // pixel, the size passed on is 16384 bytes.
            const std::vector<uint32_t> white(64 * 64, ~0u);
            texture->loadFromMemory(white.data(), white.size() * 4, Size(64, 64), Texture::Rgba);
        }
        for (int i = 0; i < Columns * Rows; ++i) {
            buffers.push_back(&renderer->createGeometryBuffer());
            // The remainder gives the column and the quotient gives the row. Buffer 43 is in
            // column 3 of row 2, so it is moved to (150, 40).
            buffers[i]->setTranslation(
                Vector3(float(i % Columns * Width), float(i / Columns * Height), 0));
            // The clipping region is the same whole area for all the buffers, so it cuts nothing
            // off and does not differ from one window to the next.
            buffers[i]->setClippingRegion(Rect(0, 0, Columns * Width, Rows * Height));
            renderer->getDefaultRenderingRoot().addGeometryBuffer(BaseQueue, *buffers[i]);
        }
        fill();
    }
    ~Dialog() { System::destroy(); }

    // Adds 3 + 8 quads to each buffer, which is 66 vertices, or 39600 for the whole dialog. The
    // reset must come first, or each rebuilt frame would add its quads to those of the frame
    // before.
    void fill() {
        for (GeometryBuffer* buffer : buffers) {
            buffer->reset();
            buffer->setActiveTexture(textures[0]);
            for (int i = 0; i < 3; ++i) addQuad(*buffer, float(i * 16), 0, 16, Height - 1);
            // Panel and text use different textures, so drawing the windows strictly one after
            // another would change the texture 1200 times.
            buffer->setActiveTexture(textures[1]);
            // The last glyph starts at 2 + 7 * 5 = 37 and ends at 42, within the panel's width of
            // 48.
            for (int i = 0; i < 8; ++i) addQuad(*buffer, float(2 + i * 5), 4, 5, 10);
        }
    }

    void draw() {
        renderer->beginRendering();
        renderer->getDefaultRenderingRoot().draw();
        renderer->endRendering();
    }

    Texture* textures[2];

private:
    static void addQuad(GeometryBuffer& buffer, float x, float y, float width, float height) {
        const auto vertex = [&](int u, int v) {
            return Vertex{x + float(u) * width,
                          y + float(v) * height,
                          0,
                          255,
                          255,
                          255,
                          200,
                          float(u),
                          float(v)};
        };
        // Two triangles share the diagonal from the first corner to the opposite one, so a quad
        // takes six vertices.
        const Vertex quad[] = {vertex(0, 0), vertex(0, 1), vertex(1, 1),
                               vertex(1, 1), vertex(1, 0), vertex(0, 0)};
        buffer.appendGeometry(quad, std::size(quad));
    }

    // The window is declared before the renderer, so it is created first and destroyed last. The
    // renderer's GL objects need its context during their whole life.
    std::unique_ptr<platform::GlWindow> window = platform::GlWindow::create(
        "bench", Columns* Width, Rows* Height, platform::GlWindow::Hidden);
    WholeWindow adapter;
    std::unique_ptr<Engine2DRenderer> renderer = Engine2DRenderer::bootstrapSystem();
    std::vector<GeometryBuffer*> buffers;
};

// Times one frame per pass and reports it by hand, so a benchmark that calls this has to be
// registered with UseManualTime.
template <class Frame> void measure(benchmark::State& state, Frame frame) {
    using Clock = std::chrono::steady_clock;
    for (auto _ : state) {
        glClear(GL_COLOR_BUFFER_BIT);
        // Waits until earlier GL work is done, so that it cannot slow down the frame that is timed
        // next.
        glFinish();
        const Clock::time_point start = Clock::now();
        frame();
        // The clock is read before the second glFinish, which keeps the wait for the drawing
        // itself out of the result.
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
        glFinish();
    }
}

void unchangedDialog(benchmark::State& state) {
    Dialog dialog;
    measure(state, [&] { dialog.draw(); });
}
BENCHMARK(unchangedDialog)->UseManualTime()->Unit(benchmark::kMicrosecond);

void rebuiltDialog(benchmark::State& state) {
    Dialog dialog;
    measure(state, [&] {
        dialog.fill();
        dialog.draw();
    });
}
BENCHMARK(rebuiltDialog)->UseManualTime()->Unit(benchmark::kMicrosecond);

// Draws as many vertices as the dialog has, in plain GL calls, for comparison. The argument is the
// number of calls, each of which changes the texture. The renderer draws the dialog with 2; 1200 is
// one for each panel and each text.
void plainLoop(benchmark::State& state) {
    const auto window = platform::GlWindow::create("bench", Columns * Width, Rows * Height,
                                                   platform::GlWindow::Hidden);
    const platform::Picture white{
        platform::PixelFormat::Rgba8888, 64, 64, std::vector<uint8_t>(64 * 64 * 4, 255), {}};
    const std::shared_ptr<platform::Texture> textures[] = {platform::Texture::create(white),
                                                           platform::Texture::create(white)};
    std::vector<Vertex> vertices;
    // Makes 20 * 30 * 11 = 6600 quads in rows of 220. The division is done on integers: quad 225
    // is number 5 of row 1 and lands at (20, 20).
    for (int i = 0; i < Columns * Rows * 11; ++i) {
        const float x = float(i % (Columns * 11)) * 4, y = float(i / (Columns * 11) * Height);
        for (const auto& [u, v] : {std::pair(0, 0), {0, 1}, {1, 1}, {1, 1}, {1, 0}, {0, 0}})
            vertices.push_back(
                {x + float(u) * 8, y + float(v) * 12, 0, 255, 255, 255, 200, float(u), float(v)});
    }
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    // The vertices are uploaded once, before the timing, so the loop measures nothing but binding
    // and draw calls.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(),
                 GL_STATIC_DRAW);
    platform::gl::enableAttributes(platform::gl::PositionColorTexCoord);
    // While a buffer is bound to GL_ARRAY_BUFFER, GL takes the pointer argument as a byte offset
    // into that buffer.
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(0));
    // The colour follows three floats, hence offset 12, and its four bytes put the texture
    // coordinates at 16. GL_TRUE scales bytes to the range 0 to 1, so an alpha of 200 becomes
    // about 0.78.
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offset(12));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(16));
    platform::gl::blendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    // Passing the height as the bottom and 0 as the top makes y grow downwards, as in the dialog.
    platform::projection().load(
        platform::Matrix::orthographic(0, Columns * Width, Rows * Height, 0));
    platform::shader("ShaderPositionTextureColor").use();

    const auto calls = int(state.range(0));
    // With 2 calls this is 19800 vertices a call, with 1200 it is 33. Another argument should
    // divide 39600 into a multiple of three, or vertices are left out or triangles are split.
    const auto count = int(vertices.size()) / calls;
    measure(state, [&] {
        for (int i = 0; i < calls; ++i) {
            // Alternating between two textures makes each call bind a different one than the call
            // before. As the number of calls is even, this also holds from one frame to the next.
            platform::gl::bindTexture(textures[i % 2]->name());
            glDrawArrays(GL_TRIANGLES, i * count, count);
        }
    });
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glDeleteBuffers(1, &buffer);
}
BENCHMARK(plainLoop)->Arg(2)->Arg(1200)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace GUI
