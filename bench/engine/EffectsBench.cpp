// Measures a frame in which 200 composite effects of three parts each move and are drawn.
#include <benchmark/benchmark.h>

#include <fstream>

#include "engine/effects/EffectManager.h"
#include "engine/render/Engine2DRenderer.h"
#include "engine/sprites/AniManager.h"
#include "pfs/CEnv.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Matrix.h"
#include "platform/Picture.h"
#include "platform/Shaders.h"
#include "tests/engine/Screen.h"
#include "tests/platform/Allocations.h"
#include "tests/TemporaryFolder.h"
#include "util/StringCover.h"

namespace Vendrake {
namespace {

// Stage plays the engine for the effects: it owns a hidden window, the renderer and the managers,
// and mounts a temporary folder as /effect. The benchmark first lets it write one animation and
// one effect description, then creates all effects from that description. A frame updates and
// renders each effect in turn and ends with a single swap.
constexpr int Effects = 200;
constexpr int Side = 64;

class Stage : public EngineBase {
public:
    // The members are already constructed here, so the window exists before the shader is pushed.
    Stage() {
        PFS::CEnv::Mount(L"/effect", s2ws(folder_.path.string()), PFS::FS_NATIVE, 0);
        platform::projection().load(platform::Matrix::orthographic(0, Side, Side, 0));
        platform::modelView().loadIdentity();
        platform::pushShader("ShaderPositionTextureColor");
    }
    // The shader is popped while the window still exists, since members are destroyed only after
    // this body.
    ~Stage() override {
        platform::popShader();
        PFS::CEnv::Unmount(L"/effect", false);
    }

    Renderer* GetRenderer() override { return &renderer_; }
    AniManager* GetAniManager() override { return &animations_; }
    EffectManager* GetEffectManager() override { return &effects_; }

    // Must be called after the constructor has mounted the folder and before the first effect is
    // created, because effects are found by these files.
    void WriteFiles() const {
        PAniPack pack;
        pack.parts = pack.frames = pack.layout = 1;
        pack.playTime = 1000;
        // The rectangle from -8 to 8 is 16 by 16 around the origin, the size of the picture
        // written below.
        pack.sections = {{{-8, -8, 8, 8}, L".png", {0, 0, 1, 1}, {}}};
        XBuffer file;
        pack.SaveToMem(file);
        Write("ani.vpk", file.constbegin(), file.size());
        // 16 * 16 pixels of four bytes make the 1024 bytes. Each byte is 128, which gives a half
        // transparent grey, so drawing it involves blending.
        const platform::Picture dot{
            platform::PixelFormat::Rgba8888, 16, 16, std::vector<uint8_t>(1024, 128), {}};
        const std::vector<uint8_t> picture = platform::encodePng(dot);
        Write("ani.png", picture.data(), picture.size());

        // The position and alpha keys of each part have different values, so the parts both move
        // and fade while the effect plays.
        std::string text = R"(<effect total_frames="20">)";
        for (int part = 0; part < 3; ++part)
            text +=
                R"(<clip res_file="ani" end_frame="20"><pos_keys><k x="0"/><k frame="10" x="9"/>)"
                R"(</pos_keys><alpha_keys><k a="0"/><k frame="20" a="1"/></alpha_keys></clip>)";
        text += "</effect>";
        Write("geffect.efct.xml", text.data(), text.size());
    }
    // Draws that were held back are carried out first, so that they belong to this frame and not
    // to a later one.
    void Swap() {
        platform::gl::drawHeld();
        window_->swap();
    }

private:
    void Write(const char* name, const void* data, size_t size) const {
        std::ofstream(folder_.path / name, std::ios::binary)
            .write(static_cast<const char*>(data), std::streamsize(size));
    }

    // The order of the members matters: the renderer needs the window and the screen, and
    // destruction runs backwards, so the managers go before the renderer and the window last.
    const TemporaryFolder folder_;
    std::unique_ptr<platform::GlWindow> window_ =
        platform::GlWindow::create("bench", Side, Side, platform::GlWindow::Hidden);
    Screen screen_{Side, Side};
    Engine2DRenderer renderer_{screen_};
    AniManager animations_{*this};
    EffectManager effects_{*this};
};

void effects(benchmark::State& state) {
    Stage stage;
    stage.WriteFiles();
    // Declared after stage, so the effects are destroyed while its managers still exist.
    std::vector<std::unique_ptr<Effect>> shown;
    for (int i = 0; i < Effects; ++i) {
        shown.push_back(stage.GetEffectManager()->CreateEffect(L"geffect", true));
        shown.back()->AssureResource(false);
        // This place is outside the screen, so that filling pixels is not measured.
        shown.back()->SetLocation({1000, 0});
    }
    const auto frame = [&] {
        for (const auto& effect : shown) {
            effect->Update(16);
            effect->Render(nullptr);
        }
        stage.Swap();
    };
    // The first frames may load or allocate things that later ones reuse, so they are not counted.
    for (int i = 0; i < 3; ++i) frame();
    const size_t before = countAllocations();
    for (auto _ : state) frame();
    // The total for all iterations; it grows with their number.
    state.counters["allocations"] = double(countAllocations() - before);
}
BENCHMARK(effects);

}  // namespace
}  // namespace Vendrake
