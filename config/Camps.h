// Relations between the six camps. Camps count from 1, but rows and columns of these tables from 0.
#pragma once

namespace dravel::gsp::camps {

constexpr int Count = 6;

constexpr bool IsCamp(int camp) {
    return camp >= 1 && camp <= Count;
}

// How far the camp of a column is from the camp of a row: from 0 (the same camp) to 5.
constexpr int Nearness[Count][Count] = {{0, 1, 2, 3, 4, 5}, {1, 0, 2, 2, 5, 4}, {4, 5, 0, 1, 2, 2},
                                        {5, 4, 1, 0, 2, 2}, {2, 2, 4, 5, 0, 1}, {2, 2, 5, 4, 1, 0}};
// The quality colour of a camp's heroes and items. The index is the camp's Nearness to the role's
// camp.
constexpr int Colors[Count] = {4, 4, 3, 3, 2, 1};

// An item or hero can have six variants, one for each camp. The row for a role's camp lists the
// camps of the variants 1 to 6.
constexpr int Variants[Count][Count] = {{1, 2, 3, 4, 5, 6}, {2, 1, 4, 3, 6, 5}, {3, 4, 5, 6, 1, 2},
                                        {4, 3, 6, 5, 2, 1}, {5, 6, 1, 2, 3, 4}, {6, 5, 2, 1, 4, 3}};

// Returns the id of an item's or hero's variant. The hundreds digit of an id is the camp. Without a
// valid camp or variant, the id stays the same.
constexpr int VariantOf(int id, int ownCamp, int variant) {
    if (!IsCamp(ownCamp) || !IsCamp(variant)) return id;
    return id / 1000 * 1000 + Variants[ownCamp - 1][variant - 1] * 100 + id % 100;
}

}  // namespace dravel::gsp::camps
