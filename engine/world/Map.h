#pragma once

#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "engine/world/MapElements.h"
#include "engine/world/MapFile.h"
#include "engine/world/MapObject.h"
#include "engine/world/MaskOverlay.h"
#include "engine/world/MovingBackground.h"
#include "engine/world/PicResrc.h"
#include "engine/world/VpkBatch.h"

namespace Vendrake {

class MapEffect;

// A picture of the ground, or a piece of one that stands on it.
struct PicEle {
    PicResrc* picture;
    CRECT place;
    std::array<VKCOLOR, 4> colours;  // of the corners, row by row
};

// A picture that stands among the sprites.
struct PicEleWithBase {
    static constexpr uint32_t KeyBit = 0x80000000;  // which no key of an object has

    PicEle element;
    const SortBaseRectType* base;
    uint32_t key;
};

// The files that a map is made of. All but the first may be empty.
struct MapFiles {
    XBuffer map;
    XBuffer maze;
    XBuffer sounds;
    XBuffer stepSounds;
};

// A map as it is shown: cut into regions, so that a view finds what lies in it.
class Map {
public:
    static constexpr int RegionSize = 256;
    // The lists of pictures in the order in which they are drawn: those of the ground, and then one
    // for each layer of objects.
    static constexpr int GroundLists = 7;
    static constexpr int ListCount = GroundLists + SubMap::MapObjs::LayerCount;
    static constexpr int ListsBelowWater = GroundLists + 2;
    // The layers of objects that stand among the sprites.
    static constexpr int FirstSortedLayer = 8;
    static constexpr int SortedLayers = 2;

    // Hears how far the loading is, from 6 to 20; false stops it.
    using Progress = std::function<bool(int)>;

    // Null when there is no such map, or the loading was stopped.
    static std::unique_ptr<Map> Load(EngineBase& engine, PictureTable& pictures,
                                     const PPathMap& tiles, const MapFiles& files,
                                     const Progress& progress);

    CPOINT GetSize() const { return size_; }
    uint32_t GetFlags() const { return flags_; }
    // False outside of the map.
    bool GetWaterDepth(const CPOINT& place, uint32_t& depth) const;

    // Chooses what is drawn and moves: all that is near the view.
    void SetView(const CRECT& view);
    const std::vector<const PicEle*>& GetElements(int list) const { return elementsInView_[list]; }
    const std::vector<const PicEleWithBase*>& GetSorted(int layer) const {
        return sortedInView_[layer];
    }
    const std::vector<MapObject*>& GetObjects(int layer) const { return objectsInView_[layer]; }
    const std::vector<MovingBackground>& GetBackgrounds() const { return backgrounds_; }
    const MaskOverlay::Masks& GetMasks() const { return masks_; }
    void Update(unsigned delta);
    void RenderWater(const CRECT& view, float scale);

    // Keeps the pictures and effects around the view in memory, and drops others. The ground need
    // not wait for what is loaded in the background.
    void AssureRegionResource(const CRECT& view, bool async, bool isGroundFirst = false);
    void LoadHeldPictures(bool async);  // those of them that are not there yet
    // What is kept in memory around a view, each once. The pictures' list holds until the next
    // call.
    const std::vector<PicResrc*>& GetPictures(const CRECT& view);
    std::vector<MapEffect*> GetEffects(const CRECT& view) const;
    // Loads the effects around a view that is to come, and keeps them while the answer lives.
    std::shared_ptr<const void> PrefetchEffects(const CRECT& view, bool async);
    void CountShownEffects(std::map<std::wstring, int>& byName) const;  // adds to them

    Maze maze;

private:
    class Builder;

    struct WaterArea {
        uint32_t depth;
        uint32_t edgeWidth;
        CRECT place;
    };
    struct RegionInfo {
        std::array<std::vector<PicEle>, ListCount> pictures;
        std::array<std::vector<PicEleWithBase>, SortedLayers> sorted;
    };

    explicit Map(EngineBase& engine)
        : water_{VpkBatch(engine), VpkBatch(engine), VpkBatch(engine)} {}

    CRECT RegionsAround(const CRECT& view, int margin) const;
    bool IsIn(const CRECT& regions, const MapObject& object) const;  // regions in pixels
    CRECT HeldArea(const CRECT& view) const;
    bool MoveHold(const CRECT& view);
    RegionInfo& RegionAt(int x, int y);
    template <class Use> void ForEachRegion(const CRECT& regions, Use use) const;

    CPOINT size_;
    uint32_t flags_ = 0;
    CPOINT regionCount_;
    std::vector<RegionInfo> regions_;     // row by row
    std::deque<SortBaseRectType> bases_;  // of what is sorted
    std::array<std::vector<std::unique_ptr<MapObject>>, SubMap::MapObjs::LayerCount> objects_;
    std::vector<MapEffect*> effects_;  // among those
    std::vector<MovingBackground> backgrounds_;
    MaskOverlay::Masks masks_;
    std::vector<XHardRef<PicResrc>> pictures_;
    std::vector<WaterArea> waterAreas_;

    std::array<VpkBatch, 3> water_;
    PictureHold waterMask_;
    std::vector<uint8_t> waterCells_;
    int waterColumns_ = 0;

    CRECT shownRegions_;
    std::array<std::vector<const PicEle*>, ListCount> elementsInView_;
    std::array<std::vector<const PicEleWithBase*>, SortedLayers> sortedInView_;
    std::array<std::vector<MapObject*>, SubMap::MapObjs::LayerCount> objectsInView_;
    CRECT heldRegions_;
    PictureHold held_;
    std::vector<PicResrc*> needed_;  // kept only for its memory
    std::weak_ptr<const CRECT> prefetchedArea_;
};

}  // namespace Vendrake
