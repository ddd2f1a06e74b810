/*
 * Puts the objects of the world into drawing order and draws them layer by layer. SortMid() or
 * SortWar() has to run first, and each empties the lists of the other. RenderMiddle() or
 * RenderWar() then draws the sorted lists, and LocalSort() applies their order to a list of the
 * caller. The lists hold bare pointers, so they must be filled anew before drawing once an object
 * in them has been destroyed. The ground, the mask and the maze are drawn without sorting.
 */
#include "engine/world/WorldPainter.h"

#include <algorithm>
#include <utility>

#include "engine/render/Shapes.h"
#include "engine/world/MapEffect.h"

namespace Vendrake {
namespace {

// The numbers are compared with what GetSpriteTranslucentType() returns, so they cannot be changed
// here alone. RenderSortedLayer() treats the first and the last alike.
enum TranslucentType {
    TRANSLUCENT_NEVER = 0,
    TRANSLUCENT_IN_FRONT = 1,
    TRANSLUCENT_BY_PICTURE = 2
};

// For example, with view.left = 1000 and a scale of 2, a place from 1010 to 1030 lands at 20 to 60
// on the screen.
FRECT toScreen(const CRECT& place, const CRECT& view, float scale) {
    return {float(place.left - view.left) * scale, float(place.top - view.top) * scale,
            float(place.right - view.left) * scale, float(place.bottom - view.top) * scale};
}

}  // namespace

// --- Sorting

void WorldPainter::Clear() {
    for (SortedLayer& layer : middle_) layer.objects.clear();
    war_.objects.clear();
}

void WorldPainter::Release() {
    Clear();
    mask_.Release();
}

// The key must not contain PicEleWithBase::KeyBit, by which RenderSortedLayer() recognises
// pictures. The stored pointer is one to Renderable, the type that the drawing methods cast it
// back to.
void WorldPainter::Add(SortedLayer& layer, Renderable& object, const SortBaseRectType& base) const {
    layer.objects.push_back({uint32_t(object.GetGUID()), &object, base});
}

void WorldPainter::AddMapObjects(const Map& map, int sorted) {
    SortedLayer& layer = middle_[sorted];
    const CRECT view = engine_.GetViewport();
    for (const PicEleWithBase* picture : map.GetSorted(sorted))
        if (IsRectCross(picture->element.place, view))
            layer.objects.push_back(
                {picture->key, const_cast<PicEleWithBase*>(picture), *picture->base});
    for (MapObject* object : map.GetObjects(Map::FirstSortedLayer + sorted))
        if (IsRectCross(object->place, view)) Add(layer, *object, object->GetBase());
}

void WorldPainter::AddObjects(SortedLayer& layer, const WorldObjects& objects, int sprites,
                              int effects) const {
    const CRECT view = engine_.GetViewport();
    for (const auto& sprite : objects.GetSprites(sprites))
        if (sprite->TestViewport(view)) Add(layer, *sprite, sprite->GetBase());
    for (const auto& effect : objects.GetEffects(effects)) Add(layer, *effect, BaseOf(*effect));
}

void WorldPainter::Sort(SortedLayer& layer) const {
    // Without sorting, objects keep the order in which they were added: in a middle layer, map
    // pictures, map objects, sprites, effects.
    if (engine_.GetConfigManager()->IsSortMapObjects()) layer.order.Dump(layer.objects, true);
}

void WorldPainter::SortMid(const Map& map, const WorldObjects& objects) {
    Clear();
    for (int i = 0; i < Map::SortedLayers; ++i) {
        AddMapObjects(map, i);
        // The odd effect layers are sorted in among the sprites, and RenderMiddle() draws the even
        // ones beneath. Sorted layer 0 thus contains effect layer 1 and lies on effect layer 0.
        AddObjects(middle_[i], objects, i, 1 + 2 * i);
        Sort(middle_[i]);
    }
}

void WorldPainter::SortWar(const WorldObjects& objects) {
    Clear();
    // No map pictures are added here, and RenderWar() relies on that when it casts each entry to
    // Renderable.
    AddObjects(war_, objects, 3, 6);
    Sort(war_);
}

// Puts `objects` into the order of the last sorting. Example: that order is 5, 9, 2, and the given
// keys are 2, 7, 5. The first loop yields 5, 2. Key 7 is new: if its base.foot equals only that of
// 2, it goes in before 2, giving 5, 7, 2. If it equals none, 7 is left out. For an unknown layer,
// `objects` comes back empty.
void WorldPainter::LocalSort(std::vector<TopologySortBase>& objects, int layer) const {
    constexpr int WarLayer = 3;
    std::vector<TopologySortBase> rest = std::exchange(objects, {});
    if (layer != WarLayer && (layer < 0 || layer >= Map::SortedLayers)) return;
    for (const TopologySortBase& last : (layer == WarLayer ? war_ : middle_[layer]).objects) {
        const auto known = std::find_if(rest.begin(), rest.end(), [&](const TopologySortBase& one) {
            return one.key == last.key;
        });
        if (known == rest.end()) continue;
        objects.push_back(*known);
        rest.erase(known);
    }
    for (const TopologySortBase& object : rest) {
        const auto partner = std::find_if(
            objects.begin(), objects.end(),
            [&](const TopologySortBase& one) { return one.base.foot == object.base.foot; });
        if (partner != objects.end()) objects.insert(partner, object);
    }
}

// --- Drawing

void WorldPainter::Draw(const PicEle& element, float alpha) const {
    const CRECT view = engine_.GetViewport();
    const int picture = element.picture->GetHandle();
    if (!picture || !IsRectCross(element.place, view)) return;
    const FRECT place = toScreen(element.place, view, engine_.GetWorldScale());
    // Below an alpha of 1, a single colour made from the element's first one replaces all its
    // colours. `translucent` and `place` must live until DrawPicture() returns, as `param` only
    // points to them.
    const VKCOLOR translucent = Translucent(element.colours[0], alpha);
    DrawPictureParam param;
    param.picture = picture;
    param.destination = &place;
    param.colours = alpha < 1 ? &translucent : element.colours.data();
    param.colourCount = alpha < 1 ? 1 : int(element.colours.size());
    engine_.GetRenderer()->DrawPicture(param);
}

void WorldPainter::RenderPictures(const Map& map, int list) const {
    for (const PicEle* element : map.GetElements(list)) Draw(*element);
}

// What is drawn later covers what came before, hence the water between the two loops over lists.
// The last loop stops before the first sorted layer, since RenderMiddle() draws the sorted ones.
// RenderStaticLayer() adds GroundLists again, hence the subtraction.
void WorldPainter::RenderGround(Map& map) const {
    constexpr int Water = Map::ListsBelowWater;
    constexpr int End = Map::GroundLists + Map::FirstSortedLayer;
    for (const MovingBackground& background : map.GetBackgrounds())
        RenderMovingBackground(background, map.GetSize());
    for (int list = 0; list < Water; ++list) RenderPictures(map, list);
    map.RenderWater(engine_.GetViewport(), engine_.GetWorldScale());
    for (int list = Water; list < End; ++list) RenderStaticLayer(map, list - Map::GroundLists);
}

// Effects are drawn only if they are in the view. Other objects near the view are drawn too, since
// plants and flags may reach beyond their `place`.
void WorldPainter::RenderStaticLayer(const Map& map, int layer) const {
    RenderPictures(map, Map::GroundLists + layer);
    const CRECT view = engine_.GetViewport();
    for (MapObject* object : map.GetObjects(layer))
        if (!dynamic_cast<MapEffect*>(object) || IsRectCross(object->place, view))
            object->Render(nullptr);
}

void WorldPainter::RenderEffects(const WorldObjects& objects, int layer) const {
    for (const auto& effect : objects.GetEffects(layer)) effect->Render(nullptr);
}

void WorldPainter::RenderMovingBackground(const MovingBackground& background,
                                          const CPOINT& mapSize) const {
    constexpr VKCOLOR White = 0xFFFFFFFF;
    const CRECT view = engine_.GetViewport();
    const CRECT cells = background.CellsIn(view, 0, mapSize);
    const CPOINT start = background.StartAt(view), size = background.info.cell;
    for (int row = cells.top; row < cells.bottom; ++row) {
        for (int column = cells.left; column < cells.right; ++column) {
            // `at` is in map coordinates, which Draw() converts. With start.x = -30 and cells 100
            // wide, column 2 covers 170 to 270.
            const CPOINT at = start + CPOINT{column * size.x, row * size.y};
            if (PicResrc* picture = background.PictureAt(column, row))
                Draw({picture,
                      {at.x, at.y, at.x + size.x, at.y + size.y},
                      {White, White, White, White}});
        }
    }
}

// With TRANSLUCENT_IN_FRONT, the layer is drawn twice, the second time with translucent pictures.
// So sprites are visible through the pictures in front of them. The first time, the pictures are
// left out if IsRenderSolidMask() is not set.
void WorldPainter::RenderSortedLayer(const SortedLayer& layer, Canvas* canvas) const {
    const ConfigManager& config = *engine_.GetConfigManager();
    const int type = config.GetSpriteTranslucentType();
    if (type < TRANSLUCENT_NEVER || type > TRANSLUCENT_BY_PICTURE) return;
    const auto render = [&layer](auto drawPicture, auto drawObject) {
        for (const TopologySortBase& object : layer.objects) {
            if (object.key & PicEleWithBase::KeyBit) {
                drawPicture(static_cast<const PicEleWithBase*>(object.user)->element);
            } else {
                drawObject(*static_cast<Renderable*>(object.user));
            }
        }
    };
    if (type != TRANSLUCENT_IN_FRONT)
        return render([this](const PicEle& picture) { Draw(picture); },
                      [canvas](Renderable& object) { object.Render(canvas); });
    render(
        [&](const PicEle& picture) {
            if (config.IsRenderSolidMask()) Draw(picture);
        },
        [](Renderable& object) { object.RenderBeforeMid(); });
    // This pass keeps the order of the first, so a picture in front of a sprite is laid over it
    // with the configured alpha, while a sprite in front of a picture covers it.
    render([&](const PicEle& picture) { Draw(picture, config.GetMaskAlpha()); },
           [canvas](Renderable& object) { object.RenderMid(canvas); });
}

void WorldPainter::RenderMiddle(const WorldObjects& objects, Canvas* canvas) {
    for (size_t i = 0; i < middle_.size(); ++i) {
        RenderEffects(objects, 2 * int(i));
        RenderSortedLayer(middle_[i], canvas);
    }
}

void WorldPainter::RenderWar(Canvas* canvas) {
    for (const TopologySortBase& object : war_.objects)
        static_cast<Renderable*>(object.user)->RenderMid(canvas);
}

void WorldPainter::RenderOnTop(const WorldObjects& objects, int spriteLayer, Canvas* canvas) const {
    for (const auto& sprite : objects.GetSprites(spriteLayer))
        if (sprite->IsVisiable() && sprite->IsEntityVisible()) sprite->RenderOnTop(canvas);
}

// --- What lies over the map

void WorldPainter::RenderMask(const Map& map) {
    if (!engine_.GetConfigManager()->IsEnableMaskPic()) return;
    const CRECT view = engine_.GetViewport();
    const auto width = float(map.GetSize().x), height = float(map.GetSize().y);
    // The first rectangle is the view as a fraction of the map: 1000 to 2000 on a map 4000 wide
    // gives 0.25 to 0.5. The second is the view relative to itself, so it starts at 0, 0 and has
    // the scaled size of the view.
    mask_.Render(map.GetMasks(), int(engine_.GetGameTime()),
                 {float(view.left) / width, float(view.top) / height, float(view.right) / width,
                  float(view.bottom) / height},
                 toScreen(view, view, engine_.GetWorldScale()));
}

// Outlines cells of the maze. Each gets the first colour whose mask bits are all set in the cell. A
// cell without such a colour is left out.
void WorldPainter::RenderMaze(const Maze& maze, const std::vector<VKMazeColor>& colours) const {
    const ConfigManager& config = *engine_.GetConfigManager();
    if (config.GetMazeMask() == 0) return;
    const CRECT view = engine_.GetViewport();
    // Only the width is scaled: with a factor of 0.5, a cell is half as wide as it is high.
    const float width = Maze::CellSize * config.GetLogicToWorldScaleX(), height = Maze::CellSize;
    // The limits keep the index into `cells` within the maze. If the view lies to the right of it,
    // firstColumn exceeds lastColumn and no cell is drawn.
    const int firstColumn = std::max(toWhole(float(view.left) / width), 0);
    const int lastColumn = std::min(toWhole(float(view.right) / width), maze.width - 1);
    for (int row = std::max(view.top / Maze::CellSize, 0);
         row <= std::min(view.bottom / Maze::CellSize, maze.height - 1); ++row) {
        for (int column = firstColumn; column <= lastColumn; ++column) {
            const uint32_t cell = maze.cells[size_t(row) * maze.width + column];
            // The order of the colours matters. With the masks 3 and 1 that World starts with, a
            // cell of 3 or 7 gets the first colour, a cell of 1 the second, and a cell of 2 none.
            // If mask 1 came first, it would also take the cells of 3.
            const auto colour = std::find_if(
                colours.begin(), colours.end(),
                [cell](const VKMazeColor& one) { return (cell & one.mask) == one.mask; });
            if (colour == colours.end()) continue;
            const float left = float(column) * width - float(view.left);
            const float top = float(row) * height - float(view.top);
            engine_.GetRenderer()->DrawBox({left, top, left + width, top + height}, colour->colour);
        }
    }
}

}  // namespace Vendrake
