// Reads maps, plants and flags from any bytes, and draws them. Also writes the maps again.
#include "engine/effects/EffectManager.h"
#include "engine/world/Distort.h"
#include "engine/world/LkoTree.h"
#include "engine/world/WorldPainter.h"
#include "tests/engine/Stage.h"
#include "tests/TemporaryFolder.h"

namespace {

using namespace Vendrake;

struct Screen : EngineBase {
    Screen() {
        std::ofstream(folder.path / "picture") << "picture";
        PFS::CEnv::Mount(L"/map", s2ws(folder.path.string()), PFS::FS_NATIVE, 0);
        picture->AddUser();
        picture->Load();
    }
    Renderer* GetRenderer() override { return &renderer; }
    FileIOManager* GetFileIOManager() override { return &files; }
    AniManager* GetAniManager() override { return &animations; }
    EffectManager* GetEffectManager() override { return &effects; }
    ConfigManager* GetConfigManager() override { return &config; }
    CRECT GetViewport() const override { return view; }

    const TemporaryFolder folder;
    RecordingRenderer renderer;
    FileIOManager files;
    AniManager animations{*this};
    EffectManager effects{*this};
    ConfigManager config;
    PictureTable pictures{*this};
    const XHardRef<PicResrc> picture = pictures.Get(L"/map/picture");
    CRECT view{0, 0, 640, 480};
};

// Makes a map file of the data, with zeros behind it, so that short inputs can be valid maps too.
XBuffer mapOf(const uint8_t* data, size_t size) {
    XOStream file;
    file.push_byte("RMAP", 4);
    file(uint32_t(38 + data[0] % 13), 128 * (1 + data[1] % 16), 64 * (1 + data[2] % 16));
    file.push_byte(data + 3, size - 3);
    const std::string rest(8192, '\0');
    return file.push_byte(rest.data(), rest.size()).buffer();
}

// A map that can be read can also be written, and the written file gives the same map again.
void checkWritten(const XBuffer& file) {
    PMap map;
    XBuffer first, second;
    if (!map.LoadFromMem(file)) return;
    if (!map.SaveToMem(first) || !map.LoadFromMem(first) || !map.SaveToMem(second) ||
        !std::equal(first.constbegin(), first.constend(), second.constbegin(), second.constend()))
        __builtin_trap();
}

void show(Screen& screen, Map& map) {
    const WorldObjects objects(screen);
    WorldPainter painter(screen);
    for (const CPOINT at : {CPOINT{0, 0}, CPOINT{-900, 300}, CPOINT{5000, 1 << 20}}) {
        screen.view = {at.x, at.y, at.x + 640, at.y + 480};
        map.AssureRegionResource(screen.view, false);
        map.SetView(screen.view);
        map.Update(50);
        painter.SortMid(map, objects);
        painter.RenderGround(map);
        painter.RenderMiddle(objects, nullptr);
        painter.RenderMask(map);
        uint32_t depth = 0;
        map.GetWaterDepth(at, depth);
    }
}

void show(MapObject& object) {
    for (int frame = 0; frame < 3; ++frame) {
        object.Update(700);
        object.RenderMid(nullptr);
    }
}

// Reads the first half of the data as a plant and as a flag, and the second half as the description
// of their image.
void showObjects(Screen& screen, const uint8_t* data, size_t size) {
    LoadingPicResrc image;
    if (!image.form.LoadFromMem(data + size / 2, size - size / 2)) return;
    image.pictures.assign(image.form.pieces.size(), screen.picture.get());
    SubMap::ObjInfo record;
    record.rect = {10, 10, 200, 200};
    PLinkedObject plant;
    if (plant.LoadFromMem(data, size / 2) && !plant.pieces.empty()) {
        const std::vector<const LoadingPicResrc*> images(plant.pieces.size(), &image);
        LkoTree tree(screen, record, plant, images);
        show(tree);
    }
    PDistortionObject banner;
    if (banner.LoadFromMem(data, size / 2)) {
        Distort flag(screen, record, banner, image);
        show(flag);
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static Screen screen;
    if (size < 3) return 0;
    screen.config.SetEnableMaskPic(true);
    const XBuffer bytes(data, size);
    const MapFiles files{mapOf(data, size), bytes, XBuffer("<r/>", 4), bytes};
    const auto map =
        Map::Load(screen, screen.pictures, PPathMap(), files, [](int) { return true; });
    checkWritten(files.map);
    if (map) show(screen, *map);
    screen.view = {0, 0, 640, 480};
    showObjects(screen, data, size);
    screen.renderer.drawn.clear();
    return 0;
}
