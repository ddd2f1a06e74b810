#pragma once

#include <memory>
#include <string>

#include "engine/world/Map.h"

namespace Vendrake {

class World;

// A new map is first shown around `centre`.
struct VKLoadmapParam {
    CPOINT centre;
};

// Loads maps, at once or in the background, and reports the progress to the game in percent. If the
// new map cannot be built, loading at once leaves no map, and loading in the background keeps the
// old one.
class MapLoader {
public:
    MapLoader(EngineBase& engine, World& world) : engine_(engine), world_(world) {}

    // `base`: the progress, in percent, from which loading at once starts.
    bool LoadMap(const std::wstring& name, const std::wstring& maze, const CPOINT& centre, int base,
                 bool async);
    // Loads a map in the background, and moves to it at the end if `show` is set. If the name is
    // empty or that of the current map, it loads another place of the current map.
    bool PrefetchMapRes(const std::wstring& name, const std::wstring& maze, const CPOINT& centre,
                        bool show);
    void CancelPrefetch() { coming_.reset(); }

    // Whether LoadMap() is loading a map in the background. The world is not drawn meanwhile.
    bool IsAwaited() const { return coming_ && coming_->isAwaited; }

private:
    // The map, or the place of the current map, that is loaded in the background.
    struct Coming {
        std::wstring name;
        CPOINT centre;
        bool isShownThen = false;
        bool isAwaited = false;
        // Null until the map is built, and for a place of the current map.
        std::unique_ptr<Map> map;
        MapFiles files;
        PictureHold pictures;
        std::shared_ptr<const void> effects;  // keeps the effects in memory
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
    std::shared_ptr<Coming> coming_;  // null when nothing is prefetched
};

}  // namespace Vendrake
