/*
 * Finds what a loaded map needs near a view, and draws its water. A view is first widened to whole
 * regions clamped to the map; the stored pictures of those regions are then taken directly, while
 * objects are tested one by one against the same area. SetView() fills the lists that Update() and
 * the drawing code read, so it has to run before them. AssureRegionResource() works on a wider
 * area and separate state: it remembers the last held regions and background cells, and does
 * nothing until one of them changes.
 */
#include "engine/world/Map.h"

#include <algorithm>
#include <utility>

#include "engine/render/Shapes.h"
#include "engine/world/MapEffect.h"

namespace Vendrake {
namespace {

// How far around the view the pictures and effects of the map are kept in memory.
constexpr int HeldRegions = 2;
// GetPictures() and MoveHold() have to use the same margin, or a change of the needed cells could
// go unnoticed.
constexpr int HeldBackground = 256;  // pixels

// The right and bottom sides stay exclusive: regions 0 to 2 become pixels 0 to 512. The result may
// reach beyond the border of the map, whose last regions can be partly outside.
CRECT toPixels(const CRECT& regions) {
    return {regions.left * Map::RegionSize, regions.top * Map::RegionSize,
            regions.right * Map::RegionSize, regions.bottom * Map::RegionSize};
}

}  // namespace

// A point outside of the map gets the nearest border region, so a picture whose middle lies
// outside is still stored and found.
Map::RegionInfo& Map::RegionAt(int x, int y) {
    const int column = std::clamp(x / RegionSize, 0, regionCount_.x - 1);
    const int row = std::clamp(y / RegionSize, 0, regionCount_.y - 1);
    return regions_[size_t(row) * regionCount_.x + column];
}

// The columns and rows of the regions that the area touches, and of `margin` more regions on each
// side.
CRECT Map::RegionsAround(const CRECT& area, int margin) const {
    const auto first = [&](int start, int count) {
        return std::clamp(start / RegionSize - margin, 0, count - 1);
    };
    // `last` is exclusive, hence the - 1: an area that ends at 512 touches region 1 but not region
    // 2. Clamping before the final + 1 leaves at least one region even for an area wholly outside
    // of the map.
    const auto end = [&](int last, int count) {
        return std::clamp((last - 1) / RegionSize + margin, 0, count - 1) + 1;
    };
    return {first(area.left, regionCount_.x), first(area.top, regionCount_.y),
            end(area.right, regionCount_.x), end(area.bottom, regionCount_.y)};
}

// An object outside of the map belongs to the regions at the nearest border, since its picture may
// reach into them.
bool Map::IsIn(const CRECT& regions, const MapObject& object) const {
    // The object's place is widened to whole regions first: one from 500 to 520 counts as 256 to
    // 768.
    return IsRectCross(toPixels(RegionsAround(object.place, 0)), regions);
}

bool Map::GetWaterDepth(const CPOINT& place, uint32_t& depth) const {
    depth = 0;
    if (!CRECT{0, 0, size_.x, size_.y}.Contains(place)) return false;
    for (const WaterArea& area : waterAreas_) {
        const CRECT& water = area.place;
        // An area that is no deeper than the depth found so far cannot raise it.
        if (area.depth <= depth || !water.Contains(place)) continue;
        const uint32_t toBorder = std::min({place.x - water.left, water.right - place.x,
                                            place.y - water.top, water.bottom - place.y});
        // The bottom slopes down from the border: with depth 40 and edge width 20, a point 5
        // pixels inside has 40 * 5 / 20 = 10. An edge width of 0 takes the first branch, so there
        // is no division by zero. The product needs 64 bits.
        const uint64_t here = toBorder >= area.edgeWidth
                                  ? area.depth
                                  : uint64_t{area.depth} * toBorder / area.edgeWidth;
        // The shallow edge of a deep area may lie over a shallower area that is deeper at this
        // point.
        depth = std::max(depth, uint32_t(here));
    }
    // Dry ground on the map also gives true, with depth 0.
    return true;
}

// Does not check bounds, so `regions` must come from RegionsAround().
template <class Use> void Map::ForEachRegion(const CRECT& regions, Use use) const {
    for (int row = regions.top; row < regions.bottom; ++row)
        for (int column = regions.left; column < regions.right; ++column)
            use(regions_[size_t(row) * regionCount_.x + column]);
}

void Map::SetView(const CRECT& view) {
    const CRECT regions = RegionsAround(view, 1);
    // The lists depend on the regions alone, so they stay valid while the view moves within them.
    // They point into regions_ and objects_, whose contents must therefore stay in place.
    if (regions == shownRegions_) return;
    shownRegions_ = regions;
    for (auto& list : elementsInView_) list.clear();
    for (auto& layer : sortedInView_) layer.clear();
    ForEachRegion(regions, [this](const RegionInfo& region) {
        for (int list = 0; list < ListCount; ++list)
            for (const PicEle& element : region.pictures[list])
                elementsInView_[list].push_back(&element);
        for (int layer = 0; layer < SortedLayers; ++layer)
            for (const PicEleWithBase& element : region.sorted[layer])
                sortedInView_[layer].push_back(&element);
    });
    // Pictures are drawn faster when the same one repeats. The tiles of one list do not overlap, so
    // they may be drawn in any order.
    for (int list = 0; list < GroundLists; ++list)
        std::sort(elementsInView_[list].begin(), elementsInView_[list].end(),
                  [](const PicEle* a, const PicEle* b) { return a->picture < b->picture; });

    const CRECT area = toPixels(regions);
    for (size_t layer = 0; layer < objects_.size(); ++layer) {
        objectsInView_[layer].clear();
        for (const auto& object : objects_[layer])
            if (IsIn(area, *object)) objectsInView_[layer].push_back(object.get());
    }
}

// Objects outside of the shown regions stand still, but the water animations run on.
void Map::Update(unsigned delta) {
    for (const auto& layer : objectsInView_)
        for (MapObject* object : layer) object->Update(delta);
    for (VpkBatch& water : water_) water.Update(delta);
}

void Map::RenderWater(const CRECT& view, float scale) {
    constexpr int Cell = SubMap::WaterCell;
    const int mask = waterMask_.Get().empty() ? 0 : waterMask_.Get().front()->GetHandle();
    for (VpkBatch& water : water_) {
        water.SetMask(mask);
        water.ClearRects();
    }
    // Rounds down, so an incomplete last row is not drawn.
    const int rows = int(waterCells_.size()) / waterColumns_;
    for (int row = std::max(view.top / Cell, 0); row < std::min(view.bottom / Cell + 1, rows);
         ++row) {
        for (int column = std::max(view.left / Cell, 0);
             column < std::min(view.right / Cell + 1, waterColumns_); ++column) {
            // The upper four bits number the animation from 1, with 0 for no water; the lower four
            // go to the batch. 0x25 uses water_[1] and passes 5.
            const uint8_t water = waterCells_[row * waterColumns_ + column];
            const int animation = water >> 4;
            if (animation < 1 || animation > int(water_.size())) continue;
            const float left = float(column * Cell - view.left) * scale;
            const float top = float(row * Cell - view.top) * scale;
            water_[animation - 1].PushARect({left, top, left + Cell * scale, top + Cell * scale},
                                            water & 0xF);
        }
    }
    for (VpkBatch& water : water_) water.Render();
}

const std::vector<PicResrc*>& Map::GetPictures(const CRECT& view) {
    std::vector<PicResrc*>& pictures = needed_;
    pictures.clear();
    const CRECT regions = RegionsAround(view, HeldRegions);
    ForEachRegion(regions, [&pictures](const RegionInfo& region) {
        for (const auto& list : region.pictures)
            for (const PicEle& element : list) pictures.push_back(element.picture);
        for (const auto& layer : region.sorted)
            for (const PicEleWithBase& one : layer) pictures.push_back(one.element.picture);
    });
    const CRECT area = toPixels(regions);
    for (const auto& layer : objects_)
        for (const auto& object : layer)
            if (IsIn(area, *object)) object->AddPictures(pictures);
    for (const MovingBackground& background : backgrounds_)
        background.AddPictures(background.CellsIn(view, HeldBackground, size_), pictures);
    // std::unique() removes only neighbouring duplicates, so equal pointers must be brought
    // together first.
    std::sort(pictures.begin(), pictures.end());
    pictures.erase(std::unique(pictures.begin(), pictures.end()), pictures.end());
    return pictures;
}

CRECT Map::HeldArea(const CRECT& view) const {
    return toPixels(RegionsAround(view, HeldRegions));
}

std::vector<MapEffect*> Map::GetEffects(const CRECT& view) const {
    const CRECT area = HeldArea(view);
    std::vector<MapEffect*> effects;
    std::copy_if(effects_.begin(), effects_.end(), std::back_inserter(effects),
                 [&](const MapEffect* effect) { return IsIn(area, *effect); });
    return effects;
}

// The map keeps just a weak pointer to the area, so the caller's pointer decides how long it
// counts. Dropping it frees nothing at once: the effects are judged again when
// AssureRegionResource() next sees a change.
std::shared_ptr<const void> Map::PrefetchEffects(const CRECT& view, bool async) {
    for (MapEffect* effect : GetEffects(view)) effect->SetNear(true, async);
    const auto area = std::make_shared<const CRECT>(HeldArea(view));
    prefetchedArea_ = area;
    return area;
}

void Map::CountShownEffects(std::map<std::wstring, int>& byName) const {
    for (const MapEffect* effect : effects_)
        if (IsIn(toPixels(shownRegions_), *effect)) ++byName[effect->GetEffect().GetName()];
}

// Returns false when this view needs the same regions and backgrounds as the last one.
bool Map::MoveHold(const CRECT& view) {
    const auto change = [](CRECT& held, const CRECT& needed) {
        return std::exchange(held, needed) != needed;
    };
    bool isMoved = change(heldRegions_, RegionsAround(view, HeldRegions));
    // With |= the change is stored for each background, even when an earlier one has already
    // moved; || would skip the rest.
    for (MovingBackground& background : backgrounds_)
        isMoved |= change(background.heldCells, background.CellsIn(view, HeldBackground, size_));
    return isMoved;
}

void Map::AssureRegionResource(const CRECT& view, bool async, bool isGroundFirst) {
    if (!MoveHold(view)) return;
    held_.Set(GetPictures(view));
    // Covers the ground lists and the list of object layers 0 and 1. MoveHold() has already set
    // heldRegions_ to the new regions.
    if (isGroundFirst) {
        ForEachRegion(heldRegions_, [](const RegionInfo& region) {
            for (int list = 0; list < ListsBelowWater; ++list)
                for (const PicEle& element : region.pictures[list]) element.picture->Load();
        });
    }
    LoadHeldPictures(async);
    const CRECT area = HeldArea(view);
    const std::shared_ptr<const CRECT> prefetched = prefetchedArea_.lock();
    // Effects outside of both areas are told so as well, which is how they are released.
    for (MapEffect* effect : effects_)
        effect->SetNear(IsIn(area, *effect) || (prefetched && IsIn(*prefetched, *effect)), async);
}

// Useful after AssureRegionResource() too, since that returns early for an unchanged view and then
// loads nothing, even without `async`.
void Map::LoadHeldPictures(bool async) {
    for (const XHardRef<PicResrc>& picture : held_.Get()) {
        if (async) {
            picture->LoadLater({});
        } else {
            picture->Load();
        }
    }
}

}  // namespace Vendrake
