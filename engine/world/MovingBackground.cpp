/*
 * Places a background that moves at its own rate as the view moves, and finds which of its cells
 * are needed. StartAt() gives the position, CellsIn() turns the view into a range of cells
 * relative to it, and AddPictures() collects the pictures of that range. Cell numbers stay
 * unwrapped until PictureAt().
 */
#include "engine/world/MovingBackground.h"

#include <algorithm>

#include "engine/render/Shapes.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// Rounds down also below 0, where plain division rounds towards 0: with a divisor of 64, -1 gives
// -1, not 0. The divisor must be positive.
int divideDown(int number, int divisor) {
    return (number >= 0 ? number : number - divisor + 1) / divisor;
}

int wrapped(int cell, int count) {
    return (cell % count + count) % count;
}

CPOINT sizeOf(const SubMap::PBackGoundInfo& info) {
    return {info.cell.x * info.size.x, info.cell.y * info.size.y};
}

}  // namespace

CPOINT MovingBackground::StartAt(const CRECT& view) const {
    // With the anchor at 1000, the centre of the view at 1400 and a factor of 0.5, the background
    // moves by 200, if LimitPlace() leaves that unchanged. A picture 800 wide then starts at 1000
    // + 200 - 400 = 800.
    const CPOINT centre{(view.left + view.right) / 2, (view.top + view.bottom) / 2};
    CPOINT moved{toWhole(float(centre.x - info.anchor.x) * info.factor.x),
                 toWhole(float(centre.y - info.anchor.y) * info.factor.y)};
    LimitPlace(moved);
    const CPOINT size = sizeOf(info);
    return info.anchor + moved - CPOINT{size.x / 2, size.y / 2};
}

// Along an axis on which the background repeats, its cells fill the whole of info.area, but not
// beyond the map.
CRECT MovingBackground::CellsIn(const CRECT& view, int margin, const CPOINT& mapSize) const {
    const CPOINT start = StartAt(view), size = sizeOf(info);
    const CPOINT first{info.repeatX ? 0 : start.x, info.repeatY ? 0 : start.y};
    const CPOINT end{info.repeatX ? mapSize.x : start.x + size.x,
                     info.repeatY ? mapSize.y : start.y + size.y};
    const CRECT seen{std::max({first.x, view.left - margin, info.area.left}),
                     std::max({first.y, view.top - margin, info.area.top}),
                     std::min({end.x, view.right + margin, info.area.right}),
                     std::min({end.y, view.bottom + margin, info.area.bottom})};
    if (seen.left >= seen.right || seen.top >= seen.bottom) return {};
    // The right and bottom ends are exclusive. If start.x is 0 and cells are 64 wide, seen.right =
    // 128 gives 127 / 64 + 1 = 2, so the last column is 1.
    return {divideDown(seen.left - start.x, info.cell.x),
            divideDown(seen.top - start.y, info.cell.y),
            divideDown(seen.right - 1 - start.x, info.cell.x) + 1,
            divideDown(seen.bottom - 1 - start.y, info.cell.y) + 1};
}

PicResrc* MovingBackground::PictureAt(int column, int row) const {
    return pictures[size_t(wrapped(row, info.size.y)) * info.size.x + wrapped(column, info.size.x)];
}

void MovingBackground::AddPictures(const CRECT& cells, std::vector<PicResrc*>& found) const {
    // After info.size columns or rows the same cells come again, so going further would only add
    // duplicates.
    for (int row = 0; row < std::min(cells.Height(), info.size.y); ++row)
        for (int column = 0; column < std::min(cells.Width(), info.size.x); ++column)
            if (PicResrc* picture = PictureAt(cells.left + column, cells.top + row))
                found.push_back(picture);
}

}  // namespace Vendrake
