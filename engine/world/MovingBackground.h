#pragma once

#include <vector>

#include "engine/world/MapSections.h"

namespace Vendrake {

class PicResrc;

// A picture behind the map, in cells. Where it repeats, its columns and rows go on without end.
struct MovingBackground {
    // Where on the map its first cell lies while this is the view.
    CPOINT StartAt(const CRECT& view) const;
    // The columns and rows that are seen, or lie within a margin around the view.
    CRECT CellsIn(const CRECT& view, int margin, const CPOINT& mapSize) const;
    PicResrc* PictureAt(int column, int row) const;  // null where there is none
    void AddPictures(const CRECT& cells, std::vector<PicResrc*>& found) const;

    SubMap::PBackGoundInfo info;
    std::vector<PicResrc*> pictures;  // row by row
    CRECT heldCells;                  // whose pictures the map keeps in memory
};

}  // namespace Vendrake
