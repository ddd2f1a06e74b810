#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Shapes.h"

namespace Vendrake {

struct TopologySortBase {
    uint32_t key = 0;      // that no other object of the list has
    void* user = nullptr;  // the caller's
    SortBaseRectType base;
};

// Sorts objects from the back to the front. Where nothing speaks against it, they keep the order of
// the last frame. Of two that are each behind the other, the one that moved or came last is in
// front.
class RectTopologyList {
public:
    // Without sort, new objects only follow those of the last frame. False when some stand behind
    // one another in a circle, which is then cut somewhere.
    bool Dump(std::vector<TopologySortBase>& objects, bool sort);

private:
    struct Known {
        uint32_t key;
        int place;
        SortBaseRectType base;
        uint64_t arrival;
    };
    struct Link {
        uint32_t front;  // the object that is drawn later
        uint32_t next;   // of the same object behind
    };

    void RestoreOrder(std::vector<TopologySortBase>& objects);
    bool RectTopologySort(std::vector<TopologySortBase>& objects);
    void FindLinks(const std::vector<TopologySortBase>& objects);
    void LinkPair(const std::vector<TopologySortBase>& objects, uint32_t one, uint32_t other);
    void AddLink(uint32_t back, uint32_t front);
    void Rearrange(std::vector<TopologySortBase>& objects);

    std::vector<Known> lastFrame_;    // by key
    std::vector<uint64_t> arrivals_;  // when each object came to where it stands
    uint64_t lastArrival_ = 0;

    // Kept from frame to frame only for their memory.
    std::vector<std::pair<int, uint32_t>> ranks_;  // of the objects, for sorting them
    std::vector<uint32_t> order_;
    std::vector<TopologySortBase> rearranged_;
    std::vector<uint64_t> rearrangedArrivals_;
    std::vector<Link> links_;
    std::vector<uint32_t> firstLink_;  // of each object behind others
    std::vector<uint32_t> behind_;     // how many are behind each object and not yet drawn
};

}  // namespace Vendrake
