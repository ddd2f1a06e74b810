/*
 * Runs the scene of map, objects, camera and battle background. In a frame, OnTick() removes what
 * is gone and moves objects and camera, UpdateBeforeRender() advances the time of day, the effects
 * and the map and then sorts, and Render() draws in the sorted order. Render() can also list what
 * it draws in canvas_, which SelectObjs() searches later. There may be no map, so methods check
 * map_ first. An unloaded map waits in oldMaps_ until DropOldMaps() destroys it.
 */
#include "engine/world/World.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/IParticleManager.h"
#include "engine/sprites/EntitativeObj.h"

namespace Vendrake {

World::World(EngineBase& engine)
    : engine_(engine),
      pictures_(engine),
      loader_(engine, *this),
      objects_(engine),
      painter_(engine),
      warBackgrounds_(*engine.GetRenderer()) {
    tiles_.Load();
    FitView();
}

World::~World() {
    UnloadMap();
}

// --- Updating and drawing a frame

void World::OnTick(int now, int delta) {
    // canvas_ holds plain pointers to drawn objects, and the camera one to its sprite. Both must
    // let go before DeleteRemoved().
    canvas_.clear();
    painter_.Clear();
    if (objects_.IsDeleted(camera_.GetSprite())) camera_.Attach(nullptr);
    objects_.DeleteRemoved();
    DropOldMaps();

    FitView();
    objects_.Tick(delta);
    camera_.Update(now, delta, IsWar());
    // Comes after the camera's update, so that the regions fit the new view.
    if (map_) HoldRegions();
    objects_.UpdateSpriteAction();
}

void World::OnTimer() {
    if (map_ && engine_.GetConfigManager()->IsDynamicMapLoading()) HoldRegions();
}

void World::UpdateBeforeRender(unsigned delta) {
    constexpr unsigned Longest = 200;
    if (loader_.IsAwaited()) return;
    // After a long pause, time and effects go on by 200 at most instead of jumping.
    delta = std::min(delta, Longest);
    gameTime_ = (gameTime_ + toWhole<uint32_t>(float(delta) * gameSpeed_) % Day) % Day;
    if (camera_.IsChanged()) {
        IParticleManager* particles = engine_.GetRenderer()->GetParticleManager();
        if (particles) particles->OnViewportUpdate(camera_.GetView());
        camera_.SetKnown();
    }
    // Listeners of effects may unload the map, so each step checks map_ again.
    if (map_ && IsWar()) objects_.UpdateEffects(5, 7, delta);
    if (map_ && mode_ != WORLD_WAR_ONLY) {
        map_->SetView(camera_.GetView());
        map_->Update(delta);
        objects_.UpdateEffects(0, 4, delta);
    }
    // Sorting comes last, after the updates above. In war it needs no map.
    if (IsWar()) {
        painter_.SortWar(objects_);
    } else if (map_) {
        painter_.SortMid(*map_, objects_);
    }
}

void World::Render(bool isHitTested) {
    if (loader_.IsAwaited()) return;
    // Without hit testing, canvas_ keeps the list of an earlier call.
    Canvas* canvas = isHitTested ? &canvas_ : nullptr;
    // OnTick() clears the canvas too, but is not called while the game's time stands still.
    if (canvas) canvas->clear();
    const bool hasGround = map_ && mode_ != WORLD_WAR_ONLY;
    if (hasGround) painter_.RenderGround(*map_);
    if (!IsWar()) {
        for (const auto& object : objects_.GetImmovables()) object->Render(canvas);
        engine_.GetRenderer()->BatchDrawParticles();
    }
    if (!map_) return;

    if (!IsWar()) painter_.RenderMiddle(objects_, canvas);
    // Static layer 9 is drawn here only in war.
    if (hasGround)
        for (int layer = IsWar() ? 9 : 10; layer < SubMap::MapObjs::LayerCount; ++layer)
            painter_.RenderStaticLayer(*map_, layer);
    if (IsWar()) {
        // Drawn after the ground and the static layers, so it lies over them. The objects of the
        // battle follow between effect layers 5 and 7.
        warBackgrounds_.Render(camera_.GetShake());
        painter_.RenderEffects(objects_, 5);
        painter_.RenderWar(canvas);
        painter_.RenderEffects(objects_, 7);
        painter_.RenderOnTop(objects_, 3, canvas);
    } else {
        painter_.RenderEffects(objects_, 4);
        for (int layer = 0; layer < Map::SortedLayers; ++layer)
            painter_.RenderOnTop(objects_, layer, canvas);
    }
    // The mask comes after the objects, so it covers them as well as the ground.
    painter_.RenderMask(*map_);
    painter_.RenderMaze(map_->maze, mazeColours_);
}

void World::OnRendererRestore() {
    pictures_.Restore();
    if (map_) map_->LoadHeldPictures(false);
}

void World::FreeAllPicReses() {
    CancelPrefetch();
    // Only moves the map to oldMaps_. DropOldMaps() below is what destroys it and lets its
    // pictures go, without waiting for the next OnTick().
    UnloadMap();
    painter_.Release();
    DropOldMaps();
    warBackgrounds_.FreeAll();
}

// Goes through the drawn objects from the last to the first, so the topmost one comes first.
bool World::SelectObjs(const CPOINT& point, std::vector<ISelectableObj*>& objects) {
    objects.clear();
    std::vector<const Renderable*> tested;
    for (auto drawn = canvas_.rbegin(); drawn != canvas_.rend(); ++drawn) {
        // An object can be in the canvas several times. It is tested only once, at its topmost
        // entry that contains the point.
        if (!drawn->place.Contains(point) ||
            std::find(tested.begin(), tested.end(), drawn->object) != tested.end())
            continue;
        tested.push_back(drawn->object);
        auto* object = dynamic_cast<EntitativeObj*>(drawn->object);
        if (object && object->TestPoint(point)) objects.push_back(object);
    }
    return !objects.empty();
}

// --- The map

void World::SetMap(std::unique_ptr<Map> map, const std::wstring& name) {
    UnloadMap();
    map_ = std::move(map);
    // UnloadMap() clears the name, so it is set afterwards.
    mapName_ = name;
    UseMapMaze();
}

void World::BeginView(const CPOINT& centre) {
    if (!map_) return;
    camera_.Reset(centre, map_->GetSize());
    // The false stands where HoldRegions() passes IsAsyncRead(): the first view does not wait for
    // background reads.
    map_->AssureRegionResource(camera_.GetView(), false);
}

bool World::UnloadMap() {
    if (!map_) return true;
    // The map is not destroyed here, because a listener may call this while UpdateBeforeRender()
    // is still running.
    oldMaps_.push_back(std::move(map_));
    mapName_.clear();
    canvas_.clear();
    objects_.LeaveMap();
    UseMapMaze();
    return true;
}

void World::DropOldMaps() {
    if (oldMaps_.empty()) return;
    // The maps go first, since their references would make DropUnused() keep the pictures.
    oldMaps_.clear();
    pictures_.DropUnused();
}

bool World::GetMapSize(CPOINT& size) const {
    if (map_) size = map_->GetSize();
    return map_ != nullptr;
}

bool World::GetWaterDepth(const CPOINT& place, uint32_t& depth) const {
    depth = 0;
    // Without a map, this succeeds with a depth of 0.
    return !map_ || map_->GetWaterDepth(place, depth);
}

// --- The view

void World::HoldRegions() {
    // Needs a map, so callers check map_ first.
    map_->AssureRegionResource(camera_.GetView(), engine_.IsAsyncRead(),
                               engine_.GetConfigManager()->IsSyncBeforeWater());
}

void World::FitView() {
    const XDisplayMode screen = engine_.GetRenderer()->GetDisplayMode();
    const CPOINT size{screen.width, screen.height};
    // Stores the new size and compares the old one, so SetViewSize() is called only after a
    // change.
    if (std::exchange(screenSize_, size) != size) SetViewSize(size.x, size.y);
}

int World::GetSurfaceCacheCountByView(const CRECT& view) {
    constexpr int Around = 4;
    // A view one pixel wider than a region gives 1 + 4 = 5 columns. On each axis, the 4 allows for
    // partly visible regions at both ends and at least two more.
    return ((view.Width() - 1) / Map::RegionSize + Around) *
           ((view.Height() - 1) / Map::RegionSize + Around);
}

CRECT World::GetViewAround(const CPOINT& centre, const CPOINT& mapSize) const {
    const CRECT& view = camera_.GetView();
    const CPOINT start = camera_.GetLTPosFromCenterPos(centre, mapSize);
    return {start.x, start.y, start.x + view.Width(), start.y + view.Height()};
}

void World::SetViewport(const CPOINT& centre, bool assure) {
    if (!map_) return;
    camera_.SetPosition(camera_.GetLTPosFromCenterPos(centre, map_->GetSize()));
    if (assure) HoldRegions();
    if (ISprite* sprite = camera_.GetSprite()) sprite->SetLocation(centre);
}

void World::SetViewportLT(int x, int y) {
    const CRECT& view = camera_.GetView();
    if (map_) {
        // If the map is smaller than the view, the upper limit is negative and wins: a map 600
        // wide in a view of 800 always gives -200. std::clamp() must not be used here, as it
        // requires the lower limit not to exceed the upper one.
        x = std::min(std::max(x, 0), map_->GetSize().x - view.Width());
        y = std::min(std::max(y, 0), map_->GetSize().y - view.Height());
    }
    camera_.SetPosition({x, y});
    if (map_) HoldRegions();
}

void World::AttachCameraTo(ISprite* sprite) {
    // Null detaches the camera. A sprite that objects_ does not have is ignored.
    if (!sprite || objects_.HasSprite(sprite)) camera_.Attach(sprite);
}

// --- Where sprites can walk

void World::UseMapMaze() {
    astar::AFinder* finder = engine_.GetPathFinder();
    if (!finder) return;
    // Emptied first, so that no search uses the maze of an unloaded map. SetMapMaze() calls this
    // again after it has loaded another maze.
    finder->map = {};
    if (map_) map_->maze.SetPathFinderMaze(*finder);
}

bool World::SetMapMaze(const void* data, int length) {
    if (!map_ || !data || length < 0 || !map_->maze.Load(XBuffer(data, length))) return false;
    UseMapMaze();
    return true;
}

bool World::SetMazeMask(const uint8_t* mask, const CRECT& cells) {
    if (!map_ || !mask) return false;
    Maze& maze = map_->maze;
    // `mask` has a byte for each of `cells`, row by row, also for those outside the map. If
    // `cells` goes from column -2 to 3, each row skips 2 bytes and copies 3 to columns 0 to 2.
    const CRECT inside{std::max(cells.left, 0), std::max(cells.top, 0),
                       std::min(cells.right, maze.width), std::min(cells.bottom, maze.height)};
    if (inside.left >= inside.right || inside.top >= inside.bottom) return false;
    for (int row = inside.top; row < inside.bottom; ++row) {
        const uint8_t* from =
            mask + ptrdiff_t(row - cells.top) * cells.Width() + (inside.left - cells.left);
        std::copy_n(from, inside.Width(),
                    maze.cells.begin() + ptrdiff_t(row) * maze.width + inside.left);
    }
    return true;
}

int World::GetMazeMask(int x, int y) const {
    constexpr int Outside = -1;
    if (!map_) return Outside;
    const Maze& maze = map_->maze;
    // Turns a place on the map into a cell. Outside the maze, or without a map, the result is -1.
    const CPOINT cell{x / Maze::CellSize, y / Maze::CellSize};
    return CRECT{0, 0, maze.width, maze.height}.Contains(cell)
               ? maze.cells[size_t(cell.y) * maze.width + cell.x]
               : Outside;
}

bool World::GetAStartPath(std::list<astar::Point>& path, const CPOINT& start,
                          const CPOINT& target) {
    const astar::Point from{float(start.x), float(start.y), {}};
    std::vector<astar::Grid> cells;
    std::vector<astar::Point> points;
    const int limit = engine_.GetConfigManager()->GetSpriteMoveSmoothLimit();
    astar::AFinder& finder = *engine_.GetPathFinder();
    finder.map.UseWholeMap();
    if (finder.find(from, target.x, target.y, limit, cells, points, 0) == astar::NO_PATH)
        return false;
    // The path begins with `start` itself, followed by the finder's points. If there is no way,
    // `path` keeps its old content.
    path = {from};
    path.insert(path.end(), points.begin(), points.end());
    return true;
}

// --- The time of day

void World::SetGameTime(float time) {
    // Only the fraction of a day counts: 1.25 and -0.75 both give a quarter of Day. If rounding
    // reaches Day itself, the remainder makes it 0.
    gameTime_ = toWhole<uint32_t>((time - std::floor(time)) * double{Day}) % Day;
}

void World::SetGameTimeCycle(int milliseconds) {
    // `milliseconds` is how long a whole game day lasts. Half of Day gives a speed of 2. Zero and
    // negative values keep the old speed.
    if (milliseconds > 0) gameSpeed_ = float(Day) / float(milliseconds);
}

uint32_t World::GetGameTime() const {
    constexpr uint32_t NoonFlag = 2, NightFlag = 4, Noon = 3'750'000, Night = 150'000;
    const uint32_t flags = map_ ? map_->GetFlags() : 0;
    // Noon wins if both flags are set. gameTime_ goes on underneath, so a later map without the
    // flags shows the time that has been reached.
    if (flags & NoonFlag) return Noon;
    return flags & NightFlag ? Night : gameTime_;
}

// --- Counts for statistics

int World::GetAllSpriteCount() const {
    size_t count = 0;
    for (int layer = 0; layer < SPRITE_LAYER_COUNT; ++layer)
        count += objects_.GetSprites(layer).size();
    return int(count);
}

// Adds to the counts that are already in the map, without clearing it first.
void World::GetAllSpriteDetail(std::map<std::wstring, int>& countsByModel) const {
    for (int layer = 0; layer < SPRITE_LAYER_COUNT; ++layer)
        for (const auto& sprite : objects_.GetSprites(layer))
            ++countsByModel[sprite->GetModelName()];
}

int World::GetAllEffectCount() const {
    std::map<std::wstring, int> counts;
    // Uses the detailed count, so that the total agrees with it.
    GetAllEffectDetail(counts);
    int all = 0;
    for (const auto& [name, count] : counts) all += count;
    return all;
}

void World::GetAllEffectDetail(std::map<std::wstring, int>& countsByName) const {
    objects_.CountEffects(countsByName);
    if (map_) map_->CountShownEffects(countsByName);
}

}  // namespace Vendrake
