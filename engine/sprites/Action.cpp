/*
 * Edits the frames of an action, with their layer orders and links, and reads and writes the
 * action as a versioned stream. Writing uses the newest layout, while reading also accepts older
 * ones, so a change of the fields needs a new version and a branch in unmarshal().
 */
#include "engine/sprites/Action.h"

#include <algorithm>

#include "engine/render/Shapes.h"

namespace Vendrake {
namespace {

constexpr int32_t Version = 8;

}  // namespace

std::vector<int> Action::Frame::GetOrder(int direction, int count) const {
    std::vector<int> layers;
    for (int position = 0; position < count; ++position)
        layers.push_back(GetLayer(direction, position));
    return layers;
}

void Action::Frame::SetOrder(int direction, const std::vector<int>& layers) {
    if (direction < 0 || direction >= Directions) return;
    order[direction] = 0;
    // Each position takes four bits, the first one the lowest: {2, 0, 1} is stored as 0x102.
    // Positions that are not given get layer 0.
    for (size_t i = 0; i < layers.size() && i < Layers; ++i)
        order[direction] |= uint32_t(layers[i] & 15) << 4 * i;
}

void Action::SetFrameCount(int count) {
    frames.resize(std::max(count, 0), frames.empty() ? Frame{} : Frame(frames.back()));
    if (hasLinks) links.resize(frames.size());
}

void Action::SetFrameOrder(int frame, int direction, const std::vector<int>& order) {
    if (HasFrame(frame)) frames[frame].SetOrder(direction, order);
}

std::vector<int> Action::GetFrameOrder(int frame, int direction, int count) const {
    return HasFrame(frame) ? frames[frame].GetOrder(direction, count) : std::vector<int>();
}

bool Action::SetFrameLink(int frame, const std::wstring& name, int linkedFrame) {
    if (!hasLinks || !HasFrame(frame)) return false;
    // The list can be shorter than the frames, so it must grow before the access.
    links.resize(frames.size());
    links[frame] = {name, linkedFrame};
    return true;
}

const Action::Link* Action::GetLink(int frame) const {
    static const Link Empty;
    if (!hasLinks || !HasFrame(frame)) return nullptr;
    return size_t(frame) < links.size() ? &links[frame] : &Empty;
}

std::wstring Action::GetLinkName(int frame) const {
    const Link* link = GetLink(frame);
    return link ? link->name : std::wstring();
}

void Action::marshal(XOStream& to) const {
    to(Version, duration, second, third, directions, layers, sixth, frames, hasLinks);
    // GetLink() returns null after the last frame, or at once without links. It supplies empty
    // links for missing ones, so one is written for each frame, as unmarshal() expects.
    for (int frame = 0; const Link* link = GetLink(frame); ++frame) to << *link;
    for (const CRECT& box : boxes) to << box;
}

void Action::unmarshal(const XIStream& from) {
    int32_t version = 0;
    from(version, duration, second, third, directions, layers);
    constexpr size_t OldPoints = 5 * 2 * sizeof(int32_t);
    // Older files have 40 more bytes here, which must be passed over to reach `sixth`.
    if (version < 8) from.skip(OldPoints);
    from(sixth, frames);

    hasLinks = 0;
    if (version >= 6) from >> hasLinks;
    links.assign(hasLinks ? frames.size() : 0, {});
    for (Link& link : links) from >> link;

    // Clears the boxes of an earlier load, since files before version 7 have none.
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
