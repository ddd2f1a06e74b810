#pragma once

#include <memory>
#include <string>

#include "engine/world/Map.h"

namespace Vendrake {

class World;

// Where a new map is shown first.
struct VKLoadmapParam {
    CPOINT centre;
};

// Brings maps into the world, at once or while the game goes on, and tells the game from 0 to 100
// how far it is. A load at once leaves no map when it fails; one in the background leaves the old.
// When the game stops it at 21, the map is built and stays, but the view does not go there.
class MapLoader {
public:
    MapLoader(EngineBase& engine, World& world) : engine_(engine), world_(world) {}

    // What the game hears begins at the base.
    bool LoadMap(const std::wstring& name, const std::wstring& maze, const CPOINT& centre, int base,
                 bool async);
    // Without a name, or with that of the map that is shown, another place of that map.
    bool PrefetchMapRes(const std::wstring& name, const std::wstring& maze, const CPOINT& centre,
                        bool show);
    void CancelPrefetch() { coming_.reset(); }

    // Nothing is to be seen while a map is loaded in the background that the game waits for.
    bool IsAwaited() const { return coming_ && coming_->isAwaited; }

private:
    // What is being brought in the background.
    struct Coming {
        std::wstring name;
        CPOINT centre;
        bool isShownThen = false;
        bool isAwaited = false;
        std::unique_ptr<Map> map;  // null while its files are read, or for a place of the old one
        MapFiles files;
        PictureHold pictures;
        std::shared_ptr<const void> effects;  // keeps them in memory
        int filesRead = 0;
        int asked = 0;
        int arrived = 0;
    };
    class ReadMapTask;

    bool NotifyLoadmapProgress(int percent) const;
    std::unique_ptr<Map> Build(const MapFiles& files, int from) const;
    void LoadResources(const PictureHold& pictures, const std::vector<MapEffect*>& effects,
                       int from) const;

    bool AskForFiles(const std::wstring& maze);
    void PrefetchMapNotify(const std::shared_ptr<Coming>& coming);
    void AskForResources(Map& map, int from);
    void NotifyALoadItemFin(const std::shared_ptr<Coming>& coming, int from);
    void Finish();

    EngineBase& engine_;
    World& world_;
    std::shared_ptr<Coming> coming_;  // null when nothing is
};

}  // namespace Vendrake
