#include "engine/sprites/Action.h"

#include <algorithm>

#include "engine/core/Shapes.h"

namespace Vendrake {
namespace {

constexpr int32_t Version = 8;

}  // namespace

void Action::Frame::SetOrder(int direction, const std::vector<int>& layers) {
    order[direction] = 0;
    for (size_t i = 0; i < layers.size() && i < Layers; ++i)
        order[direction] |= uint32_t(layers[i] & 15) << 4 * i;
}

void Action::marshal(XOStream& to) const {
    to(Version, duration, second, third, directions, layers, sixth, frames);
    to << int32_t{!links.empty()};
    for (const Link& link : links) to << link;
    for (const CRECT& box : boxes) to << box;
}

void Action::unmarshal(const XIStream& from) {
    int32_t version = 0;
    from(version, duration, second, third, directions, layers);
    constexpr size_t oldPoints = 5 * 2 * sizeof(int32_t);
    if (version < 8) from.skip(oldPoints);
    from(sixth, frames);

    int32_t hasLinks = 0;
    if (version >= 6) from >> hasLinks;
    links.assign(hasLinks ? frames.size() : 0, {});
    for (Link& link : links) from >> link;

    boxes = {};
    if (version < 7) return;
    for (CRECT& box : boxes) {
        from >> box;
        LimitPlace(box);
        if (box.left > box.right) std::swap(box.left, box.right);
        if (box.top > box.bottom) std::swap(box.top, box.bottom);
    }
}

}  // namespace Vendrake
