#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Shapes.h"

namespace Vendrake {

struct TopologySortBase {
    uint32_t key = 0;      // unique in the list
    void* user = nullptr;  // data of the caller
    SortBaseRectType base;
};

// Sorts objects from the back to the front. As far as possible, they keep the order of the last
// frame. If IsBehind() is true for two objects in both directions, the one that moved or was added
// last is drawn in front.
class RectTopologyList {
public:
    // Sorts the objects if `sort` is set. Otherwise they keep the order of the last frame, with new
    // ones at the end. Returns false when sorting finds some objects that are behind one another in
    // a circle. Then at least one of them is drawn too early.
    bool Dump(std::vector<TopologySortBase>& objects, bool sort);

private:
    struct Known {
        uint32_t key;
        int place;
        SortBaseRectType base;
        uint64_t arrival;
    };
    struct Link {
        uint32_t front;  // the link leads to this object, which is drawn later
        uint32_t next;   // index of the next link from the same object, or None
    };

    void RestoreOrder(std::vector<TopologySortBase>& objects);
    bool RectTopologySort(std::vector<TopologySortBase>& objects);
    void FindLinks(const std::vector<TopologySortBase>& objects);
    void LinkPair(const std::vector<TopologySortBase>& objects, uint32_t one, uint32_t other);
    void AddLink(uint32_t back, uint32_t front);
    void Rearrange(std::vector<TopologySortBase>& objects);

    std::vector<Known> lastFrame_;  // sorted by key
    // For each object, a number that is higher the later it moved or was added.
    std::vector<uint64_t> arrivals_;
    uint64_t lastArrival_ = 0;

    // These are used only during Dump(). The next frame reuses their memory.
    std::vector<std::pair<int, uint32_t>> ranks_;  // sort keys and indexes of the objects
    std::vector<uint32_t> order_;
    std::vector<TopologySortBase> rearranged_;
    std::vector<uint64_t> rearrangedArrivals_;
    std::vector<Link> links_;
    // For each object, the index of its first link to an object in front, or None.
    std::vector<uint32_t> firstLink_;
    // For each object, how many objects behind it are not sorted yet.
    std::vector<uint32_t> behind_;
};

}  // namespace Vendrake
