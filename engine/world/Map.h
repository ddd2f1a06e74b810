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

// A picture at its place on the map: a tile of the ground, a piece of a picture that stands on the
// ground, or a cell of a moving background.
struct PicEle {
    PicResrc* picture;
    CRECT place;
    std::array<VKCOLOR, 4> colours;  // of the corners, row by row
};

// A picture that is sorted among the sprites, so that it can hide them or be hidden.
struct PicEleWithBase {
    static constexpr uint32_t KeyBit = 0x80000000;  // set only in the keys of pictures

    PicEle element;
    const SortBaseRectType* base;
    uint32_t key;
};

// The contents of a map's files. All but `map` may be empty.
struct MapFiles {
    XBuffer map;
    XBuffer maze;
    XBuffer sounds;
    XBuffer stepSounds;
};

// A loaded map. Its pictures are stored by region, so that those near the view are found quickly.
class Map {
public:
    static constexpr int RegionSize = 256;
    // Pictures are kept in lists, which are drawn in ascending order. The first lists are the
    // ground. Then each layer of objects has a list, but the pictures of layer 1 are in the list of
    // layer 0.
    static constexpr int GroundLists = 7;
    static constexpr int ListCount = GroundLists + SubMap::MapObjs::LayerCount;
    static constexpr int ListsBelowWater = GroundLists + 2;
    // The layers 8 and 9 are sorted together with the sprites of the map. Their pictures are not in
    // the lists.
    static constexpr int FirstSortedLayer = 8;
    static constexpr int SortedLayers = 2;

    // Called with the progress of loading in percent, from 6 to 20. Loading stops when it returns
    // false.
    using Progress = std::function<bool(int)>;

    // Returns null when the map cannot be loaded, or loading was stopped.
    static std::unique_ptr<Map> Load(EngineBase& engine, PictureTable& pictures,
                                     const PPathMap& tiles, const MapFiles& files,
                                     const Progress& progress);

    CPOINT GetSize() const { return size_; }
    uint32_t GetFlags() const { return flags_; }
    // False outside of the map.
    bool GetWaterDepth(const CPOINT& place, uint32_t& depth) const;

    // Selects the pictures and objects near the view, for drawing and for Update().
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

    // Keeps the pictures and effects around the view in memory, and frees the others unless they
    // are prefetched. With `isGroundFirst`, at least the pictures of the ground are loaded at once,
    // even if `async` is set.
    void AssureRegionResource(const CRECT& view, bool async, bool isGroundFirst = false);
    void LoadHeldPictures(bool async);  // loads the held pictures that are not loaded yet
    // The pictures and effects that a view needs in memory, without duplicates. The returned list
    // of pictures is valid until the next call of GetPictures() or AssureRegionResource().
    const std::vector<PicResrc*>& GetPictures(const CRECT& view);
    std::vector<MapEffect*> GetEffects(const CRECT& view) const;
    // Loads the effects around a view that will be shown later. They stay in memory as long as the
    // returned pointer exists and no other view is prefetched.
    std::shared_ptr<const void> PrefetchEffects(const CRECT& view, bool async);
    void CountShownEffects(std::map<std::wstring, int>& byName) const;  // adds to the given counts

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
    bool IsIn(const CRECT& regions, const MapObject& object) const;  // `regions` is in pixels
    CRECT HeldArea(const CRECT& view) const;
    bool MoveHold(const CRECT& view);
    RegionInfo& RegionAt(int x, int y);
    template <class Use> void ForEachRegion(const CRECT& regions, Use use) const;

    CPOINT size_;
    uint32_t flags_ = 0;
    CPOINT regionCount_;
    std::vector<RegionInfo> regions_;  // row by row
    // Where each sorted picture stands; regions_ point into it.
    std::deque<SortBaseRectType> bases_;
    std::array<std::vector<std::unique_ptr<MapObject>>, SubMap::MapObjs::LayerCount> objects_;
    std::vector<MapEffect*> effects_;  // the effects among objects_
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
    std::vector<PicResrc*> needed_;  // the last result of GetPictures()
    std::weak_ptr<const CRECT> prefetchedArea_;
};

}  // namespace Vendrake
