// A fixture with a world, and with a map that the test fills.
#pragma once

#include "engine/core/IApp.h"
#include "engine/sprites/SpriteManager.h"
#include "engine/world/World.h"
#include "tests/engine/effects/EffectStage.h"

namespace Vendrake {

// The folder "map" of the test is mounted as "/map". A picture's file contains only the name by
// which the renderer records the picture.
class MapStage : public EffectStage {
public:
    struct Game : IApp {
        bool LoadingMapNotify(int percent) override {
            heard.push_back(percent);
            if (then) then(percent);
            return percent != stopAt;
        }
        void LoadingMapFaildNotify() override { heard.push_back(-1); }

        std::vector<int> heard;
        int stopAt = -1;
        std::function<void(int)> then;
    };

    MapStage() {
        WriteDisk("map/tiles/pro.xml",
                  "<r><small><item key=\"1\" name=\"grass\"/></small>"
                  "<middle><item key=\"1\" name=\"sand\"/></middle>"
                  "<big><item key=\"1\" name=\"hill\"/></big></r>");
        WriteDisk("map/tiles/smalltile/grass/0-2.png", "grass");
        WriteDisk("map/tiles/midtile/sand/2.png", "sand");
        WriteDisk("map/tiles/bigtile/hill/3.png", "hill");
        Mount(L"/map", Native("map"));
        world.emplace(*this);
        map.Init(2048, 1024);
    }

    IApp* GetApp() override { return &game; }
    World* GetVKWorld() override { return &*world; }
    astar::AFinder* GetPathFinder() override { return &paths; }
    SpriteManager* GetSpriteManager() override { return &sprites; }
    CRECT GetViewport() const override { return world->GetViewport(); }
    float GetWorldScale() const override { return world->GetScale(); }
    uint32_t GetGameTime() override { return world->GetGameTime(); }
    bool IsAsyncRead() const override { return isAsync; }

    // Writes an image of equal pieces, which the renderer records as "<name>0", "<name>1" and so
    // on, row by row.
    void AddPieces(const std::string& name, int columns, int rows, const CPOINT& piece) const {
        PImg image;
        image.columns = columns;
        image.rows = rows;
        image.width = columns * piece.x;
        image.height = rows * piece.y;
        for (int i = 0; i < columns * rows; ++i) {
            const CPOINT at{i % columns * piece.x, i / columns * piece.y};
            image.pieces.push_back({at.x, at.y, at.x + piece.x, at.y + piece.y});
            WriteDisk("map/" + name + "_" + std::to_string(i), name + std::to_string(i));
        }
        Save("map/" + name + ".img", image);
    }
    // Writes an image with one piece, which stands on its lower edge. The renderer records it by
    // `name`.
    void AddImage(const std::string& name, int width, int height) const {
        PImg image;
        image.rows = image.columns = 1;
        image.width = width;
        image.height = height;
        image.pieces = {{0, 0, width, height}};
        image.basePoints[1] = {0, height};
        image.basePoints[3] = {width, height};
        Save("map/" + name + ".img", image);
        WriteDisk("map/" + name + "_0", name);
    }
    // Adds an object to the map at `place`. In the map it is called "/map/<name>", or "<name>" if
    // it is an effect.
    void Put(PMap::MAP_OBJ_TYPE kind, int layer, const std::string& name, const CRECT& place) {
        SubMap::MapObjs& objects = map.objects[kind];
        const auto id = uint32_t(std::hash<std::string>()(name));
        objects.names[id] = (kind == PMap::EFFECTS ? L"" : L"/map/") + Wide(name);
        SubMap::ObjInfo object;
        object.id = id;
        object.rect = place;
        object.point = {place.left, place.top};
        objects.layers[layer].push_back(object);
    }
    void PutImage(int layer, const std::string& name, const CRECT& place) {
        AddImage(name, place.Width(), place.Height());
        Put(PMap::ELEMENTS, layer, name, place);
    }
    void PutFlag(int layer, const CRECT& place) {
        AddImage("flag", place.Width(), place.Height());
        PDistortionObject flag;
        flag.picture = L"/map/flag.img";
        Save("map/flag.dst", flag);
        Put(PMap::DISTORTION_OBJECTS, layer, "flag.dst", place);
    }

    bool Load(const std::string& name = "field", const CPOINT& centre = {0, 0},
              bool async = false) {
        const VKLoadmapParam param{centre};
        return world->LoadMap(Wide(name), L"maze", &param, async);
    }
    bool SaveAndLoad() {
        Save("map/field/map.rmp", map);
        return Load();
    }

    // Runs a frame, and returns the names of the drawn pictures.
    std::string Frame(int delta = 20) {
        now += delta;
        files.OnUpdate();
        world->OnTick(int(now), delta);
        world->UpdateBeforeRender(delta);
        return Drawn();
    }
    std::string Drawn() {
        return EffectStage::Drawn([this] { world->Render(true); });
    }
    // Runs frames until the condition is met. Meanwhile, files are read in the background.
    template <class Condition> void FramesUntil(Condition isMet) {
        using namespace std::chrono_literals;
        for (int i = 0; i < 2000 && !isMet(); ++i) {
            Frame();
            std::this_thread::sleep_for(1ms);
        }
        EXPECT_TRUE(isMet());
    }

    PMap map;
    Game game;
    astar::AFinder paths;
    SpriteManager sprites;
    bool isAsync = false;
    std::optional<World> world;
};

}  // namespace Vendrake
