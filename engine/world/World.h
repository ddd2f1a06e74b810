#pragma once

#include "engine/world/Camera.h"
#include "engine/world/IWorld.h"
#include "engine/world/MapLoader.h"
#include "engine/world/WarBackgrounds.h"
#include "engine/world/WorldObjects.h"
#include "engine/world/WorldPainter.h"

namespace Vendrake {

// The engine's only world. The engine calls OnTick, UpdateBeforeRender and Render in each frame,
// but skips OnTick while time stands still. Removed objects, and the old map, live until the next
// OnTick.
class World final : public IWorld {
public:
    static constexpr uint32_t Day = 7'200'000;  // length of a day, in the unit of GetGameTime()

    explicit World(EngineBase& engine);
    ~World() override;

    void OnTick(int now, int delta);
    // Loads the regions around the view, if IsDynamicMapLoading() is set. The engine does not call
    // this, since OnTick() loads them too.
    void OnTimer();
    void UpdateBeforeRender(unsigned delta);
    void Render(bool isHitTested);  // isHitTested: SelectObjs() will find what is drawn
    // Loads the pictures of maps again after the renderer's context was lost, except for those in
    // POOL_MANAGED.
    void OnRendererRestore();
    // Unloads the map, and frees its pictures and the battle backgrounds. Must not be called from a
    // callback of the world.
    void FreeAllPicReses();
    void LocalSort(std::vector<TopologySortBase>& objects, int layer) const {
        painter_.LocalSort(objects, layer);
    }

    // --- Mostly for MapLoader
    PictureTable& GetPictures() { return pictures_; }
    const PPathMap& GetTiles() const { return tiles_; }
    Map* GetMap() const { return map_.get(); }
    const std::wstring& GetMapName() const { return mapName_; }
    CRECT GetViewAround(const CPOINT& centre, const CPOINT& mapSize) const;
    void SetMap(std::unique_ptr<Map> map, const std::wstring& name);
    void BeginView(const CPOINT& centre);  // moves the view there, and loads what lies around it

    // --- The map
    bool LoadMap(const std::wstring& name, const std::wstring& maze, const VKLoadmapParam* param,
                 bool async) override {
        return LoadMap(name, maze, param, 0, async);
    }
    bool LoadMap(const std::wstring& name, const std::wstring& maze, const VKLoadmapParam* param,
                 int progressBase, bool async) {
        return param && loader_.LoadMap(name, maze, param->centre, progressBase, async);
    }
    bool IsMapFull() const { return map_ != nullptr; }  // a map is always built as a whole
    bool UnloadMap() override;
    bool PrefetchMapRes(const std::wstring& name, const std::wstring& maze, const CPOINT& centre,
                        bool show) override {
        return loader_.PrefetchMapRes(name, maze, centre, show);
    }
    void CancelPrefetch() override { loader_.CancelPrefetch(); }
    bool GetMapSize(CPOINT& size) const override;
    void EnableRenderDuringLoading(bool enable) { isRenderedDuringLoading_ = enable; }
    bool IsRenderDuringLoading() const { return isRenderedDuringLoading_; }

    // --- The view
    // Sets the size of the view, which holds until the size of the screen changes.
    void SetViewSize(int width, int height) { camera_.SetSize(width, height); }
    // The number of regions that a cache of drawn regions would have to hold for this view.
    static int GetSurfaceCacheCountByView(const CRECT& view);
    void SetViewport(const CPOINT& centre, bool assure) override;
    void SetViewportLT(int x, int y) override;
    CRECT GetViewport() const override { return camera_.GetView(); }
    void SetScale(float scale) override { camera_.SetScale(scale); }
    float GetScale() const override { return camera_.GetScale(); }
    void AttachCameraTo(ISprite* sprite) override;
    void SetCameraUpdateType(VKCAMERA_UPDATE_TYPE type) override {
        camera_.SetCameraUpdateType(type);
    }
    VKCAMERA_UPDATE_TYPE GetCameraUpdateType() const override {
        return camera_.GetCameraUpdateType();
    }
    void SetShakeScreenController(ShakeScreenController* controller) override {
        camera_.SetShakeScreenController(controller);
    }
    ShakeScreenController* GetShakeScreenController() const override {
        return camera_.GetShakeScreenController();
    }

    // --- Where sprites can walk
    bool SetMapMaze(const void* data, int length) override;
    bool SetMazeMask(const uint8_t* mask, const CRECT& cells) override;
    int GetMazeMask(int x, int y) const override;
    void SetMazeColors(const std::vector<VKMazeColor>& colours) override { mazeColours_ = colours; }
    const std::vector<VKMazeColor>& GetMazeColors() const override { return mazeColours_; }
    bool GetAStartPath(std::list<astar::Point>& path, const CPOINT& start,
                       const CPOINT& target) override;
    bool SetSoundAreas(const XMLIO::CINode&, PStepSoundMap*) override { return map_ != nullptr; }
    bool GetWaterDepth(const CPOINT& place, uint32_t& depth) const;  // false outside of the map

    // --- Sprites. They have no sockets, so they cannot be attached to each other.
    ISprite* NewSprite(VKSPRITE_LAYER layer, const std::wstring& model) override {
        return objects_.NewSprite(layer, model);
    }
    bool AttachSprite(ISprite*, ISprite*, const std::wstring&, const std::wstring&,
                      const VKVECTOR3&, bool) override {
        return false;
    }
    bool DetachSprite(VKSPRITE_LAYER, ISprite*, ISprite*) override { return false; }
    void DeleteSprite(ISprite* sprite) override { objects_.DeleteSprite(sprite); }
    void DeleteAllSprite(VKSPRITE_LAYER layer, bool keepCameraSprite) override {
        objects_.DeleteAllSprite(layer, keepCameraSprite ? camera_.GetSprite() : nullptr);
    }
    void MoveSpriteLayer(ISprite* sprite, VKSPRITE_LAYER from, VKSPRITE_LAYER to) override {
        objects_.MoveSpriteLayer(sprite, from, to);
    }
    void GetSpriteShadowParam(float& x, float& y) const override {
        x = shadow_.x;
        y = shadow_.y;
    }
    void SetSpriteShadowParam(float x, float y) override { shadow_ = {x, y}; }
    int GetAllSpriteCount() const;
    // Adds to the given counts.
    void GetAllSpriteDetail(std::map<std::wstring, int>& countsByModel) const;

    // --- Objects that do not move
    IImmovableObj* NewImmovableObj(const std::wstring& name, int type, VKCOLOR colour,
                                   float scale) override {
        return type == 0 ? objects_.NewImmovableObj(name, colour, scale) : nullptr;
    }
    void DeleteImmovableObj(IImmovableObj* object) override { objects_.DeleteImmovableObj(object); }
    void DeleteAllImmovableObj() override { objects_.DeleteAllImmovableObj(); }
    bool SelectObjs(const CPOINT& point, std::vector<ISelectableObj*>& objects) override;

    // --- Effects
    void PlayEffect(const std::wstring& name, VKEFFECT_LAYER layer, int x, int y, int loops,
                    bool async, uint8_t soundType) override {
        PlayOnceEffect(name, layer, x, y, loops, async, soundType);
    }
    // Returns null on failure. Otherwise the world owns the effect, and deletes it when it has
    // ended.
    IEffect* PlayOnceEffect(const std::wstring& name, VKEFFECT_LAYER layer, int x, int y, int loops,
                            bool async, uint8_t soundType) {
        return objects_.PlayOnceEffect(name, layer, {x, y}, loops, async, soundType);
    }
    IEffect* SetEffect(const std::wstring& name, VKEFFECT_LAYER layer, int x, int y,
                       bool async) override {
        return objects_.SetEffect(name, layer, {x, y}, async);
    }
    IEffect* SetContinueEffect(const std::wstring& first, const std::wstring& middle,
                               const std::wstring& last, int time, VKEFFECT_LAYER layer, int x,
                               int y, bool async) override {
        return objects_.SetContinueEffect(first, middle, last, time, layer, {x, y}, async);
    }
    IEffect* SetLinkedEffect(const std::wstring& name, VKEFFECT_LAYER layer, const CPOINT& from,
                             const CPOINT& to, float life, bool async) override {
        return objects_.SetLinkedEffect(name, layer, from, to, life, async);
    }
    void RemoveEffect(IEffect* effect) override { objects_.RemoveEffect(effect); }
    // Counts the effects that the game has added, those on sprites, and those of the map near the
    // view.
    int GetAllEffectCount() const;
    // Adds to the given counts.
    void GetAllEffectDetail(std::map<std::wstring, int>& countsByName) const;

    // --- Battle backgrounds
    void SetWorldMode(VKWorldMode mode) override { mode_ = mode; }
    VKWorldMode GetWorldMode() const override { return mode_; }
    uint32_t LoadWarBackgound(const std::wstring& name) override {
        return warBackgrounds_.Load(name);
    }
    void FreeWarBackgroundHandle(uint32_t id) override { warBackgrounds_.Free(id); }
    bool SetWarBackground(uint32_t id, VKWAR_BACKGROUND_TYPE type) override {
        return warBackgrounds_.Set(id, type);
    }
    void FreeAllWarBackground() override { warBackgrounds_.FreeAll(); }
    void SetWarBackgroundEdge(float edge) override { warBackgrounds_.edge = edge; }
    float GetWarBackgroundEdge() const override { return warBackgrounds_.edge; }

    // --- The time of day
    void SetGameTime(float time) override;
    uint32_t GetGameTime() const;  // some maps have a fixed time of day
    float GetTempGameTime() const override { return float(gameTime_) / Day; }
    void SetGameTimeCycle(int milliseconds) override;

private:
    bool IsWar() const { return mode_ == WORLD_WAR_ONLY || mode_ == WORLD_WAR; }
    void FitView();      // adopts a new screen size
    void HoldRegions();  // keeps the regions around the view in memory
    void UseMapMaze();
    void DropOldMaps();

    EngineBase& engine_;
    PPathMap tiles_;
    PictureTable pictures_;
    Camera camera_;
    CPOINT screenSize_;
    std::wstring mapName_;
    std::unique_ptr<Map> map_;  // null when no map is loaded
    std::vector<std::unique_ptr<Map>> oldMaps_;
    MapLoader loader_;
    WorldObjects objects_;
    WorldPainter painter_;
    Canvas canvas_;

    bool isRenderedDuringLoading_ = true;
    VKWorldMode mode_ = WORLD_NORMAL;
    WarBackgrounds warBackgrounds_;
    uint32_t gameTime_ = 0;
    float gameSpeed_ = 10;
    FPOINT shadow_{0.7f, 0.7f};
    std::vector<VKMazeColor> mazeColours_{{3, 0x3FFF0000}, {1, 0x3F04FD16}};
};

}  // namespace Vendrake
