// How the six camps stand to each other. Camps count from 1; the tables' rows and columns from 0.
#pragma once

namespace dravel::gsp::camps {

constexpr int Count = 6;

constexpr bool IsCamp(int camp) {
    return camp >= 1 && camp <= Count;
}

// How near another camp is, as seen from each: the own one, its friend, and so on.
constexpr int Nearness[Count][Count] = {{0, 1, 2, 3, 4, 5}, {1, 0, 2, 2, 5, 4}, {4, 5, 0, 1, 2, 2},
                                        {5, 4, 1, 0, 2, 2}, {2, 2, 4, 5, 0, 1}, {2, 2, 5, 4, 1, 0}};
// The quality colour of a camp's things, by its nearness.
constexpr int Colors[Count] = {4, 4, 3, 3, 2, 1};

// The camps whose variants of an item are the first, the second and so on for each camp.
constexpr int Variants[Count][Count] = {{1, 2, 3, 4, 5, 6}, {2, 1, 4, 3, 6, 5}, {3, 4, 5, 6, 1, 2},
                                        {4, 3, 6, 5, 2, 1}, {5, 6, 1, 2, 3, 4}, {6, 5, 2, 1, 4, 3}};

// The hundreds of an item's or a hero's id name its camp. Without a camp or a variant, it stays.
constexpr int VariantOf(int id, int ownCamp, int variant) {
    if (!IsCamp(ownCamp) || !IsCamp(variant)) return id;
    return id / 1000 * 1000 + Variants[ownCamp - 1][variant - 1] * 100 + id % 100;
}

}  // namespace dravel::gsp::camps
