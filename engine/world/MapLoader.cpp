#include "engine/world/MapLoader.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/core/FileIOManager.h"
#include "engine/core/IApp.h"
#include "engine/world/MapEffect.h"
#include "engine/world/World.h"
#include "pfs/CBaseFile.h"

namespace Vendrake {
namespace {

constexpr int PicturesLoaded = 96;  // the progress when all pictures are loaded, in percent

constexpr int FileCount = 4;

// One of the files of a map, and the member of MapFiles for its contents.
struct MapFile {
    std::wstring path;
    XBuffer MapFiles::*bytes;
    bool isOptional;  // true: a missing file is not reported as a flaw

    XBuffer Read() const {
        XBuffer file;
        if (!isOptional || PFS::CFile::IsFileExisting(path))
            FileIOManager::GetFileImage(path, file);
        return file;
    }
};

std::array<MapFile, FileCount> filesOf(const std::wstring& name, const std::wstring& maze) {
    const std::wstring root = L"/map/";
    return {{{root + name + L"/map.rmp", &MapFiles::map, false},
             {root + maze, &MapFiles::maze, true},
             {root + name + L"/sound.mps", &MapFiles::sounds, true},
             {root + name + L"/ssm.ssm", &MapFiles::stepSounds, true}}};
}

MapFiles readFiles(const std::wstring& name, const std::wstring& maze) {
    MapFiles files;
    for (const MapFile& file : filesOf(name, maze)) files.*file.bytes = file.Read();
    return files;
}

// Scales a progress of 0 to 100 percent to the range from `start` to 100.
int percentFrom(int start, int percent) {
    return start + (100 - start) * percent / 100;
}

}  // namespace

class MapLoader::ReadMapTask : public Executor::Task {
public:
    ReadMapTask(MapLoader& loader, MapFile file)
        : loader_(loader), coming_(loader.coming_), file_(std::move(file)) {}

private:
    void Execute() override { bytes_ = file_.Read(); }
    void OnReady() override {
        const std::shared_ptr<Coming> coming = coming_.lock();
        if (!coming) return;
        coming->files.*file_.bytes = std::move(bytes_);
        loader_.PrefetchMapNotify(coming);
    }

    MapLoader& loader_;
    const std::weak_ptr<Coming> coming_;
    const MapFile file_;
    XBuffer bytes_;
};

bool MapLoader::NotifyLoadmapProgress(int percent) const {
    IApp* game = engine_.GetApp();
    return !game || game->LoadingMapNotify(percent);
}

std::unique_ptr<Map> MapLoader::Build(const MapFiles& files, int from) const {
    return Map::Load(engine_, world_.GetPictures(), world_.GetTiles(), files,
                     [this, from](int percent) { return NotifyLoadmapProgress(from + percent); });
}

// --- Loading at once

bool MapLoader::LoadMap(const std::wstring& name, const std::wstring& maze, const CPOINT& centre,
                        int base, bool async) {
    // `prefetched` keeps the pictures of a prefetched map in memory until the map is shown.
    const bool isPrefetched = coming_ && coming_->map && coming_->name == name;
    const std::shared_ptr<Coming> prefetched = isPrefetched ? coming_ : nullptr;
    CancelPrefetch();
    if (async && !isPrefetched) {
        const bool isComing = PrefetchMapRes(name, maze, centre, true);
        if (coming_) coming_->isAwaited = true;
        return isComing;
    }
    const auto percent = [base](int part) { return percentFrom(std::clamp(base, 0, 100), part); };
    NotifyLoadmapProgress(percent(1));
    world_.UnloadMap();
    NotifyLoadmapProgress(percent(5));
    std::unique_ptr<Map> map =
        isPrefetched ? std::move(prefetched->map) : Build(readFiles(name, maze), 0);
    if (!map) return false;
    if (!NotifyLoadmapProgress(percent(21))) {
        world_.SetMap(std::move(map), name);
        return false;
    }
    const CRECT view = world_.GetViewAround(centre, map->GetSize());
    PictureHold pictures;
    pictures.Set(map->GetPictures(view));
    LoadResources(pictures, map->GetEffects(view), percent(22));
    world_.SetMap(std::move(map), name);
    world_.BeginView(centre);
    NotifyLoadmapProgress(percent(99));
    NotifyLoadmapProgress(100);
    return true;
}

// Reports the progress to the game about 64 times at most.
void MapLoader::LoadResources(const PictureHold& pictures, const std::vector<MapEffect*>& effects,
                              int from) const {
    constexpr int Parts = 64;
    const auto total = int64_t(pictures.Get().size() + effects.size());
    int64_t done = 0, told = 0;
    const auto countOne = [&] {
        if (++done * Parts <= (told + 1) * total) return;
        told = done * Parts / total;
        if (from + told < PicturesLoaded) NotifyLoadmapProgress(from + int(told));
    };
    NotifyLoadmapProgress(from);
    for (const XHardRef<PicResrc>& picture : pictures.Get()) {
        picture->Load();
        countOne();
    }
    for (MapEffect* effect : effects) {
        effect->SetNear(true, false);
        countOne();
    }
    NotifyLoadmapProgress(std::max(from, PicturesLoaded));
}

// --- Loading in the background

bool MapLoader::PrefetchMapRes(const std::wstring& name, const std::wstring& maze,
                               const CPOINT& centre, bool show) {
    const bool isComing = coming_ && !name.empty() && coming_->name == name;
    if (isComing && !coming_->map) return false;  // the map is still being read or built
    // `last` keeps the pictures of the previous prefetch in memory for now, since some of them may
    // be needed again.
    const std::shared_ptr<Coming> last = std::exchange(coming_, std::make_shared<Coming>());
    coming_->centre = centre;
    coming_->isShownThen = show;
    if (isComing) {
        coming_->name = name;
        coming_->isAwaited = last->isAwaited;
        coming_->map = std::move(last->map);
    } else if (!name.empty() && name != world_.GetMapName()) {
        coming_->name = name;
        return AskForFiles(maze);
    }
    Map* map = isComing ? coming_->map.get() : world_.GetMap();
    if (map) {
        AskForResources(*map, 0);
    } else {
        CancelPrefetch();
    }
    return map;
}

bool MapLoader::AskForFiles(const std::wstring& maze) {
    for (const MapFile& file : filesOf(coming_->name, maze))
        if (!engine_.GetFileIOManager()->AddTask(std::make_shared<ReadMapTask>(*this, file)))
            return false;
    return true;
}

// The game may cancel, or load another map, whenever the progress is reported to it. Then `coming`
// is no longer the same as coming_.
void MapLoader::PrefetchMapNotify(const std::shared_ptr<Coming>& coming) {
    constexpr int PercentOfFile = 3, Built = 33;
    if (++coming->filesRead < FileCount) {
        NotifyLoadmapProgress(coming->filesRead * PercentOfFile);
        return;
    }
    coming->map = Build(std::exchange(coming->files, {}), FileCount * PercentOfFile);
    if (coming != coming_) return;
    if (coming->map) return AskForResources(*coming->map, Built);
    CancelPrefetch();
    if (IApp* game = engine_.GetApp()) game->LoadingMapFaildNotify();
}

// The effects are requested before the pictures, because loading ends when the pictures have
// arrived, even if effects are still missing.
void MapLoader::AskForResources(Map& map, int from) {
    const std::shared_ptr<Coming> coming = coming_;
    const CRECT view = world_.GetViewAround(coming->centre, map.GetSize());
    coming->effects = map.PrefetchEffects(view, engine_.IsAsyncRead());
    coming->pictures.Set(map.GetPictures(view));
    const auto arrive = [this, asker = std::weak_ptr(coming), from] {
        NotifyALoadItemFin(asker.lock(), from);
    };
    if (engine_.IsAsyncRead()) {
        for (const XHardRef<PicResrc>& picture : coming->pictures.Get())
            coming->asked += picture->LoadLater(arrive);
    } else {
        LoadResources(coming->pictures, {}, from);
    }
    if (coming->asked > 0) return;
    // No picture is awaited. So arrive() is called as if a single one had been loaded.
    coming->asked = 1;
    arrive();
}

void MapLoader::NotifyALoadItemFin(const std::shared_ptr<Coming>& coming, int from) {
    if (!coming || coming != coming_) return;
    ++coming->arrived;
    NotifyLoadmapProgress(from + (PicturesLoaded - from) * coming->arrived / coming->asked);
    if (coming == coming_ && coming->arrived == coming->asked && coming->isShownThen) Finish();
}

void MapLoader::Finish() {
    if (coming_->map) {
        LoadMap(coming_->name, {}, coming_->centre, PicturesLoaded, false);
    } else {
        world_.SetViewport(coming_->centre, true);
        CancelPrefetch();
    }
}

}  // namespace Vendrake
