#include "engine/world/MapLoader.h"

#include <utility>

#include "engine/core/IApp.h"
#include "engine/world/World.h"

namespace Vendrake {
namespace {

constexpr int PicturesLoaded = 96;  // percent

std::wstring mapFile(const std::wstring& name) {
    return L"/map/" + name + L"/map.rmp";
}
std::wstring mazeFile(const std::wstring& name) {
    return L"/map/" + name;
}

// Of what is left after some percent, so many percent.
int percentFrom(int start, int percent) {
    return start + (100 - start) * percent / 100;
}

}  // namespace

class MapLoader::ReadMapTask : public Executor::Task {
public:
    ReadMapTask(MapLoader& loader, const std::shared_ptr<Coming>& coming, const std::wstring& maze)
        : loader_(loader), coming_(coming), name_(coming->name), mazeName_(maze) {}

private:
    void Execute() override {
        FileIOManager::GetFileImage(mapFile(name_), map_);
        FileIOManager::GetFileImage(mazeFile(mazeName_), maze_);
    }
    void OnReady() override { loader_.OnFilesRead(coming_, map_, maze_); }

    MapLoader& loader_;
    const std::weak_ptr<Coming> coming_;
    const std::wstring name_;
    const std::wstring mazeName_;
    XBuffer map_;
    XBuffer maze_;
};

bool MapLoader::Notify(int percent) const {
    IApp* game = engine_.GetApp();
    return !game || game->LoadingMapNotify(percent);
}

std::unique_ptr<Map> MapLoader::Build(const XBuffer& map, const XBuffer& maze, int from) const {
    return Map::Load(engine_, world_.GetPictures(), world_.GetTiles(), map, maze,
                     [this, from](int percent) { return Notify(from + percent); });
}

// --- At once

bool MapLoader::LoadMap(const std::wstring& name, const std::wstring& maze, const CPOINT& centre,
                        bool async) {
    if (coming_ && coming_->map && coming_->name == name)
        return Show(std::move(coming_->map), name, centre, PicturesLoaded);
    CancelPrefetch();
    if (async) {
        const bool isComing = PrefetchMapRes(name, maze, centre, true);
        if (coming_) coming_->isAwaited = true;
        return isComing;
    }
    Notify(1);
    XBuffer mapBytes, mazeBytes;
    FileIOManager::GetFileImage(mapFile(name), mapBytes);
    FileIOManager::GetFileImage(mazeFile(maze), mazeBytes);
    Notify(5);
    std::unique_ptr<Map> map = Build(mapBytes, mazeBytes, 0);
    return map && Show(std::move(map), name, centre, 0);
}

bool MapLoader::Show(std::unique_ptr<Map> map, const std::wstring& name, const CPOINT& centre,
                     int from) {
    const std::shared_ptr<Coming> finished = std::exchange(coming_, nullptr);  // with its pictures
    if (!Notify(percentFrom(from, 21))) return false;
    PictureHold pictures;
    LoadPictures(*map, centre, percentFrom(from, 22), pictures);
    world_.SetMap(std::move(map), name, centre);
    Notify(percentFrom(from, 99));
    Notify(100);
    return true;
}

void MapLoader::LoadPictures(const Map& map, const CPOINT& centre, int from,
                             PictureHold& pictures) const {
    pictures.Set(map.GetPictures(world_.GetViewAround(centre, map.GetSize())));
    const auto total = int(pictures.Get().size());
    int told = from, done = 0;
    for (const XHardRef<PicResrc>& picture : pictures.Get()) {
        picture->Load();
        const int percent = from + (PicturesLoaded - from) * ++done / total;
        if (percent > told + 1) Notify(told = percent);
    }
}

// --- In the background

bool MapLoader::PrefetchMapRes(const std::wstring& name, const std::wstring& maze,
                               const CPOINT& centre, bool show) {
    const bool isComing = coming_ && !name.empty() && coming_->name == name;
    if (isComing && !coming_->map) return false;  // its files are still being read
    // Some of the last pictures may be needed again.
    const std::shared_ptr<Coming> last = std::exchange(coming_, std::make_shared<Coming>());
    coming_->centre = centre;
    coming_->isShownThen = show;
    if (isComing) {
        coming_->name = name;
        coming_->isAwaited = last->isAwaited;
        coming_->map = std::move(last->map);
    } else if (!name.empty() && name != world_.GetMapName()) {
        coming_->name = name;
        return engine_.GetFileIOManager()->AddTask(
            std::make_shared<ReadMapTask>(*this, coming_, maze));
    }
    const Map* map = isComing ? coming_->map.get() : world_.GetMap();
    if (map) {
        AskForPictures(*map, 0);
    } else {
        CancelPrefetch();
    }
    return map;
}

// The game may cancel, or load another map, whenever it is told something.
void MapLoader::OnFilesRead(const std::weak_ptr<Coming>& coming, const XBuffer& map,
                            const XBuffer& maze) {
    constexpr int filesRead = 12;
    const std::shared_ptr<Coming> current = coming.lock();
    if (!current) return;
    current->map = Build(map, maze, filesRead);
    if (current != coming_) return;
    if (current->map) return AskForPictures(*current->map, 33);
    CancelPrefetch();
    if (IApp* game = engine_.GetApp()) game->LoadingMapFaildNotify();
}

void MapLoader::AskForPictures(const Map& map, int from) {
    const std::weak_ptr<Coming> coming = coming_;
    coming_->pictures.Set(map.GetPictures(world_.GetViewAround(coming_->centre, map.GetSize())));
    coming_->asked = 1;
    coming_->arrived = 0;
    for (const XHardRef<PicResrc>& picture : coming_->pictures.Get())
        if (picture->LoadLater([this, coming, from] { OnPictureArrived(coming, from); }))
            ++coming_->asked;
    OnPictureArrived(coming, from);
}

void MapLoader::OnPictureArrived(const std::weak_ptr<Coming>& coming, int from) {
    const std::shared_ptr<Coming> current = coming.lock();
    if (!current) return;
    ++current->arrived;
    Notify(from + (PicturesLoaded - from) * current->arrived / current->asked);
    if (current == coming_ && current->arrived == current->asked && current->isShownThen) Finish();
}

void MapLoader::Finish() {
    if (coming_->map) {
        Show(std::move(coming_->map), coming_->name, coming_->centre, PicturesLoaded);
    } else {
        world_.SetViewport(coming_->centre, true);
        CancelPrefetch();
    }
}

}  // namespace Vendrake
