#pragma once

#include <vector>

#include "engine/world/MapSections.h"

namespace Vendrake {

class PicResrc;

// A picture behind the map. The picture consists of cells. Where it repeats, the numbers of its
// columns and rows go on in both directions, also below 0.
struct MovingBackground {
    // Where the picture's top left corner lies on the map while the map is seen through `view`.
    CPOINT StartAt(const CRECT& view) const;
    // The columns and rows of the cells that lie in the view, or in a margin around it.
    CRECT CellsIn(const CRECT& view, int margin, const CPOINT& mapSize) const;
    PicResrc* PictureAt(int column, int row) const;  // null where there is none
    void AddPictures(const CRECT& cells, std::vector<PicResrc*>& found) const;

    SubMap::PBackGoundInfo info;
    std::vector<PicResrc*> pictures;  // row by row
    CRECT heldCells;                  // the map keeps their pictures in memory
};

}  // namespace Vendrake
