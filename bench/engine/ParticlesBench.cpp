// Measures a frame of 20,000 particles in ten systems, in which old particles die and new ones
// appear.
#include <benchmark/benchmark.h>

#include "engine/particles/CGeneralParticleSystem.h"
#include "engine/render/Engine2DRenderer.h"
#include "platform/GlWindow.h"
#include "platform/Matrix.h"
#include "tests/engine/Screen.h"

namespace Vendrake {
namespace {

// Particles sets up ten systems that share one description and one picture, and runs them until
// births and deaths go on side by side. One benchmark then times only the updates and the other
// updates followed by drawing, so their difference is the cost of drawing. Both report the number
// of living particles at the end, which shows whether the load was the intended 20,000.
constexpr int Systems = 10;
constexpr int ParticlesInSystem = 2000;
constexpr CRECT View{0, 0, 1136, 640};
// In seconds, the unit in which the emission rate below is meant as well.
constexpr float FrameTime = 1 / 60.f;

class Particles {
public:
    Particles() {
        // The particles lie outside the visible area, so that filling pixels is not measured.
        platform::projection().load(platform::Matrix::orthographic(-64, 0, 64, 0));
        platform::modelView().loadIdentity();
        const std::vector<uint32_t> pixels(16 * 16, 0x80FFFFFF);
        const int picture = renderer.NewPicture(16, 16, nullptr, TEXTURE_FORMAT_NONE);
        renderer.SetPictureData(picture, pixels.data(), 16 * 16 * 4, nullptr);

        // All systems share this object, so a change to it later would affect all ten.
        const auto psl = std::make_shared<PSL>();
        psl->maxParticles = ParticlesInSystem;
        psl->particleLife = {2, 2};
        // At this rate a system reaches its limit of 2000 after about one second, before its first
        // particles reach the age of 2. After that, new particles depend on old ones making room.
        psl->emissionRate = ParticlesInSystem;
        psl->directionSpread = 360;
        psl->gravity.value = 5;
        psl->radial.value = 2;
        psl->spin.random = 90;
        PSParameter parameter;
        parameter.cycle = true;
        // Made from the finished description, so the fields of psl have to be set before this
        // call.
        const auto layout = PSTEXTUREINFOSTRUCT::Make(
            renderer, *psl, {std::make_shared<PSPICHANDLESTRUCT>(renderer, picture, 0)});
        for (int i = 0; i < Systems; ++i) {
            auto& system = systems.emplace_back(
                std::make_unique<CGeneralParticleSystem>(psl, parameter, View, renderer));
            system->SetParticleSysResouce(layout);
        }
        // 200 steps of 1/60 are about 3.3 seconds, longer than the 2 set as particle life, so
        // measuring starts after the first generation has begun to die.
        for (int i = 0; i < 200; ++i) Update();
    }

    void Update() {
        for (const auto& system : systems) system->Update(FrameTime, View);
    }
    void Draw() {
        for (const auto& system : systems) system->Render(true);
        window->swap();
    }
    // Adds up the systems' own counts. It is called after the timed loops, so it does not affect
    // the times.
    int Count() const {
        int count = 0;
        for (const auto& system : systems) count += system->GetNumActiveParticles();
        return count;
    }

private:
    // Declared first so that it is created before the renderer and destroyed after the systems and
    // the renderer.
    std::unique_ptr<platform::GlWindow> window =
        platform::GlWindow::create("bench", 64, 64, platform::GlWindow::Hidden);
    Screen screen{View.right, View.bottom};
    Engine2DRenderer renderer{screen};
    std::vector<std::unique_ptr<CGeneralParticleSystem>> systems;
};

void particles_update(benchmark::State& state) {
    Particles particles;
    for (auto _ : state) particles.Update();
    state.counters["particles"] = particles.Count();
}
BENCHMARK(particles_update)->Unit(benchmark::kMillisecond);

void particles_update_and_draw(benchmark::State& state) {
    Particles particles;
    // Each iteration is one whole frame: all systems advance, then all are drawn, then the window
    // swaps once.
    for (auto _ : state) {
        particles.Update();
        particles.Draw();
    }
    state.counters["particles"] = particles.Count();
}
BENCHMARK(particles_update_and_draw)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Vendrake
