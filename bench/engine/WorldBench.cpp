// Measures a frame of a view that is full of ground, trees, plants and flags. The argument is the
// number of pixels by which the view moves in each frame.
#include <benchmark/benchmark.h>

#include <fstream>
#include <random>

#include "engine/core/FileIOManager.h"
#include "engine/effects/EffectManager.h"
#include "engine/render/Engine2DRenderer.h"
#include "engine/world/World.h"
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

// Stage writes a complete small map with its tiles, pictures and objects into a temporary folder
// mounted as /map, loads it into a World and acts as the engine that this world asks for its
// managers. The map is two views wide and one high, so the view can travel sideways through it.
// Frame moves the view, advances the world's time, updates and draws. The benchmark runs many
// frames before it starts to measure.
constexpr int Width = 1280, Height = 768;
// These are numbers for one view; WriteFiles creates twice as many because the map is twice as
// wide.
constexpr int Elements = 300, Plants = 100, Flags = 10;  // in a view, on average

class Stage : public EngineBase {
public:
    // The order matters: the folder is mounted and filled before the world is created, because
    // LoadMap reads those files.
    Stage() {
        PFS::CEnv::Mount(L"/map", s2ws(folder_.path.string()), PFS::FS_NATIVE, 0);
        platform::projection().load(platform::Matrix::orthographic(0, Width, Height, 0));
        platform::modelView().loadIdentity();
        platform::pushShader("ShaderPositionTextureColor");
        WriteFiles();
        world_.emplace(*this);
        const VKLoadmapParam start{{Width / 2, Height / 2}};
        // Without a map, the benchmark would measure an empty world, so it stops the program
        // instead.
        if (!world_->LoadMap(L"full", L"", &start, false)) std::abort();
    }
    // The world goes first, while the shader, the mounted folder and the managers it uses are
    // still there.
    ~Stage() override {
        world_.reset();
        platform::popShader();
        PFS::CEnv::Unmount(L"/map", false);
    }

    Renderer* GetRenderer() override { return &renderer_; }
    AniManager* GetAniManager() override { return &animations_; }
    EffectManager* GetEffectManager() override { return &effects_; }
    ConfigManager* GetConfigManager() override { return &config_; }
    FileIOManager* GetFileIOManager() override { return &files_; }
    // This and the next two methods read world_, so they may be called only while it holds a
    // world.
    CRECT GetViewport() const override { return world_->GetViewport(); }
    float GetWorldScale() const override { return world_->GetScale(); }
    uint32_t GetGameTime() override { return world_->GetGameTime(); }

    void Frame(int step) {
        constexpr int Delta = 16;
        const CRECT view = world_->GetViewport();
        // At the right edge the view jumps back to the start: with a step of 8 and a view from
        // 1280 to 2560, 2568 is too far, so the step becomes -1280 and the left side 0. A full
        // pass has 161 positions.
        if (view.right + step > 2 * Width) step = -view.left;
        world_->SetViewportLT(view.left + step, 0);
        // The time is advanced before it is passed on, so the first tick gets 16.
        world_->OnTick(now_ += Delta, Delta);
        world_->UpdateBeforeRender(Delta);
        world_->Render(true);
        platform::gl::drawHeld();
        window_->swap();
    }

private:
    // Names may contain folders, such as full/map.rmp, so the parent directory is created first.
    void Save(const std::string& name, const XBuffer& bytes) const {
        std::filesystem::create_directories((folder_.path / name).parent_path());
        std::ofstream(folder_.path / name, std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.constbegin()), int(bytes.size()));
    }
    void Save(const std::string& name, const PObject& object) const {
        XBuffer bytes;
        object.SaveToMem(bytes);
        Save(name, bytes);
    }
    void WriteFiles() const {
        const platform::Picture dot{
            platform::PixelFormat::Rgba8888, 16, 16, std::vector<uint8_t>(1024, 128), {}};
        const std::vector<uint8_t> png = platform::encodePng(dot);
        const XBuffer picture(png.data(), png.size());
        constexpr std::string_view Tiles = "<r><small><item key=\"1\" name=\"a\"/></small></r>";
        Save("tiles/pro.xml", XBuffer(Tiles.data(), Tiles.size()));
        for (int tile = 0; tile < 16; ++tile)
            Save("tiles/smalltile/a/0-" + std::to_string(tile) + ".png", picture);

        // One piece covers the whole image of 128 by 128. The plant's three pieces and the flag
        // refer to this same image file.
        PImg image;
        image.width = image.height = 128;
        image.pieces = {{0, 0, 128, 128}};
        image.basePoints[1] = {0, 128};
        image.basePoints[3] = {128, 128};
        Save("tree.img", image);
        Save("tree_0", picture);
        PLinkedObject plant;
        plant.basePoints = image.basePoints;
        plant.pieces.resize(3);
        for (PLANTPICINFO& piece : plant.pieces) piece.picture = L"/map/tree.img";
        Save("plant", plant);
        PDistortionObject flag;
        flag.picture = L"/map/tree.img";
        Save("flag", flag);

        // The generator has its default seed, so each run builds the same map and results can be
        // compared.
        std::mt19937 random;
        PMap map;
        map.Init(2 * Width, Height);
        // The values run from 0x100 to 0x10F, sixteen different ones, as many as there are tile
        // pictures.
        for (auto& layer : map.ground.small)
            for (uint16_t& tile : layer) tile = uint16_t(0x100 + random() % 16);
        // Spreads 2 * count objects of one kind evenly at random over the map. Their id 1 refers
        // to names[1], set here, so each kind has a single name. The point x, y is the middle of
        // the lower edge: 100, 200 gives the rectangle 36, 72, 164, 200. Objects near an edge may
        // reach beyond the map.
        const auto put = [&](PMap::MAP_OBJ_TYPE kind, const wchar_t* name, int layer, int count) {
            map.objects[kind].names[1] = name;
            for (int i = 0; i < 2 * count; ++i) {
                const int x = int(random() % (2 * Width)), y = int(random() % Height);
                SubMap::ObjInfo object;
                object.id = 1;
                object.rect = {x - 64, y - 128, x + 64, y};
                map.objects[kind].layers[layer].push_back(object);
            }
        };
        put(PMap::ELEMENTS, L"/map/tree", 8, Elements);
        put(PMap::LINKED_OBJECTS, L"/map/plant", 8, Plants);
        put(PMap::DISTORTION_OBJECTS, L"/map/flag", 3, Flags);
        // The folder name is the map name that the constructor passes to LoadMap.
        Save("full/map.rmp", map);
    }

    const TemporaryFolder folder_;
    std::unique_ptr<platform::GlWindow> window_ =
        platform::GlWindow::create("bench", 64, 64, platform::GlWindow::Hidden);
    Screen screen_{Width, Height};
    Engine2DRenderer renderer_{screen_};
    FileIOManager files_;
    ConfigManager config_;
    AniManager animations_{*this};
    EffectManager effects_{*this};
    // Optional because the world can only be created once the files are written, and has to be
    // destroyed before the rest.
    std::optional<World> world_;
    int now_ = 0;
};

void world(benchmark::State& state) {
    Stage stage;
    const int step = int(state.range(0));
    // With a step of 8, 300 frames are nearly two passes over the map, so resources first needed
    // along the way are met before measuring.
    for (int i = 0; i < 300; ++i) stage.Frame(step);
    const size_t before = countAllocations();
    for (auto _ : state) stage.Frame(step);
    // The counter is divided by the number of iterations, so it shows allocations per frame.
    state.counters["allocations"] =
        benchmark::Counter(double(countAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(world)->Arg(0)->Arg(8)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Vendrake
