#include "engine/world/RectTopologyList.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace Vendrake {
namespace {

constexpr uint32_t None = ~0u;

}  // namespace

bool RectTopologyList::Dump(std::vector<TopologySortBase>& objects, bool sort) {
    RestoreOrder(objects);
    const bool isSorted = !sort || RectTopologySort(objects);
    lastFrame_.clear();
    for (const TopologySortBase& object : objects)
        lastFrame_.push_back(
            {object.key, int(lastFrame_.size()), object.base, arrivals_[lastFrame_.size()]});
    std::sort(lastFrame_.begin(), lastFrame_.end(),
              [](const Known& a, const Known& b) { return a.key < b.key; });
    return isSorted;
}

// Restores the order of the last frame, with new objects at the end. Also numbers the objects by
// when they last moved or were added. An object whose foot has not moved keeps its number. All
// objects that have moved get the same new number, and each new object gets a higher one of its
// own.
void RectTopologyList::RestoreOrder(std::vector<TopologySortBase>& objects) {
    ranks_.clear();
    arrivals_.clear();
    const uint64_t moved = ++lastArrival_;
    for (TopologySortBase& object : objects) {
        const auto known =
            std::lower_bound(lastFrame_.begin(), lastFrame_.end(), object.key,
                             [](const Known& entry, uint32_t key) { return entry.key < key; });
        const bool isKnown = known != lastFrame_.end() && known->key == object.key;
        const bool stays = isKnown && known->base.foot == object.base.foot;
        if (stays) object.base = known->base;
        arrivals_.push_back(stays ? known->arrival : isKnown ? moved : ++lastArrival_);
        ranks_.emplace_back(isKnown ? known->place : std::numeric_limits<int>::max(),
                            ranks_.size());
    }
    std::sort(ranks_.begin(), ranks_.end());
    order_.clear();
    for (const auto& [place, object] : ranks_) order_.push_back(object);
    Rearrange(objects);
}

void RectTopologyList::Rearrange(std::vector<TopologySortBase>& objects) {
    rearranged_.clear();
    rearrangedArrivals_.clear();
    for (uint32_t object : order_) {
        rearranged_.push_back(objects[object]);
        rearrangedArrivals_.push_back(arrivals_[object]);
    }
    objects.swap(rearranged_);
    arrivals_.swap(rearrangedArrivals_);
}

// Repeatedly takes the first object that has no unsorted objects behind it. If there is none, takes
// one with the fewest.
bool RectTopologyList::RectTopologySort(std::vector<TopologySortBase>& objects) {
    FindLinks(objects);
    order_.resize(objects.size());
    std::iota(order_.begin(), order_.end(), 0);
    bool isSorted = true;
    for (auto next = order_.begin(); next != order_.end(); ++next) {
        auto chosen = next;
        for (auto other = next; behind_[*chosen] > 0 && other != order_.end(); ++other)
            if (behind_[*other] < behind_[*chosen]) chosen = other;
        if (behind_[*chosen] > 0) isSorted = false;
        std::rotate(next, chosen, chosen + 1);
        for (uint32_t link = firstLink_[*next]; link != None; link = links_[link].next)
            --behind_[links_[link].front];
    }
    Rearrange(objects);
    return isSorted;
}

// Compares only objects that overlap horizontally.
void RectTopologyList::FindLinks(const std::vector<TopologySortBase>& objects) {
    links_.clear();
    firstLink_.assign(objects.size(), None);
    behind_.assign(objects.size(), 0);
    ranks_.clear();
    for (const TopologySortBase& object : objects)
        ranks_.emplace_back(object.base.bounds.left, ranks_.size());
    std::sort(ranks_.begin(), ranks_.end());
    for (auto one = ranks_.begin(); one != ranks_.end(); ++one) {
        const int right = objects[one->second].base.bounds.right;
        for (auto other = one + 1; other != ranks_.end() && other->first < right; ++other)
            LinkPair(objects, one->second, other->second);
    }
}

// If two objects are each behind the other and have the same arrival number, they are linked both
// ways, which makes a circle.
void RectTopologyList::LinkPair(const std::vector<TopologySortBase>& objects, uint32_t one,
                                uint32_t other) {
    if (arrivals_[one] > arrivals_[other]) std::swap(one, other);
    const bool isBehind = objects[one].base.IsBehind(objects[other].base);
    if (isBehind) AddLink(one, other);
    if (isBehind && arrivals_[one] < arrivals_[other]) return;
    if (objects[other].base.IsBehind(objects[one].base)) AddLink(other, one);
}

void RectTopologyList::AddLink(uint32_t back, uint32_t front) {
    links_.push_back({front, firstLink_[back]});
    firstLink_[back] = uint32_t(links_.size() - 1);
    ++behind_[front];
}

}  // namespace Vendrake
