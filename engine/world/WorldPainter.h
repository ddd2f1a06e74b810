#pragma once

#include <array>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/world/Map.h"
#include "engine/world/RectTopologyList.h"
#include "engine/world/WorldObjects.h"

namespace Vendrake {

// Draws a map, and the sprites and effects on it, from the ground up. If
// ConfigManager::IsSortMapObjects() is set, the layers with sprites (two on the map, one in
// battles) are sorted in each frame, so that objects in front hide those behind them.
class WorldPainter {
public:
    explicit WorldPainter(EngineBase& engine) : engine_(engine), mask_(*engine.GetRenderer()) {}

    // Forgets the objects of the last frame. Some of them may be about to be deleted.
    void Clear();
    void Release();  // forgets the objects, and frees the picture that RenderMask() draws
    void SortMid(const Map& map, const WorldObjects& objects);
    void SortWar(const WorldObjects& objects);
    // Arranges the objects in the order in which the layer was last sorted. An object that was not
    // in the layer is put before the first one that stands on the same line. If there is none, it
    // is dropped.
    void LocalSort(std::vector<TopologySortBase>& objects, int layer) const;

    // World::Render() calls these, from the ground up.
    void RenderGround(Map& map) const;
    void RenderMiddle(const WorldObjects& objects, Canvas* canvas);
    void RenderStaticLayer(const Map& map, int layer) const;
    void RenderWar(Canvas* canvas);
    void RenderEffects(const WorldObjects& objects, int layer) const;
    void RenderOnTop(const WorldObjects& objects, int spriteLayer, Canvas* canvas) const;
    void RenderMask(const Map& map);
    void RenderMaze(const Maze& maze, const std::vector<VKMazeColor>& colours) const;

private:
    struct SortedLayer {
        std::vector<TopologySortBase> objects;
        RectTopologyList order;
    };

    void AddMapObjects(const Map& map, int sorted);
    void Add(SortedLayer& layer, Renderable& object, const SortBaseRectType& base) const;
    void AddObjects(SortedLayer& layer, const WorldObjects& objects, int sprites,
                    int effects) const;
    void Sort(SortedLayer& layer) const;
    void RenderSortedLayer(const SortedLayer& layer, Canvas* canvas) const;

    void RenderMovingBackground(const MovingBackground& background, const CPOINT& mapSize) const;
    void RenderPictures(const Map& map, int list) const;
    void Draw(const PicEle& element, float alpha = 1) const;

    EngineBase& engine_;
    std::array<SortedLayer, Map::SortedLayers> middle_;
    SortedLayer war_;
    MaskOverlay mask_;
};

}  // namespace Vendrake
