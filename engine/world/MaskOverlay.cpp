/*
 * Finds the mask for a time of day, blends its opacity towards that of the next mask and draws one
 * picture over the map. The day is a circle, so the last mask lasts until the first one begins.
 * SetPicture() keeps the picture loaded between frames.
 */
#include "engine/world/MaskOverlay.h"

#include <algorithm>

#include "engine/render/Renderer.h"

namespace Vendrake {
namespace {

using Masks = MaskOverlay::Masks;

// The mask before the first one of the day is the last one of the day.
Masks::const_iterator before(const Masks& masks, Masks::const_iterator mask) {
    return std::prev(mask == masks.begin() ? masks.end() : mask);
}

// The opacity at a time between two masks.
int opacityBetween(Masks::const_iterator from, Masks::const_iterator to, int time) {
    constexpr int Day = 7'200'000;
    const auto since = [&from](int64_t then) { return (then - from->first + Day) % Day; };
    // Measures from the start of `from`, so a span may cross the end of the day. From 7'000'000 to
    // 200'000 it is 400'000, and time 100'000 lies 300'000 into it: an opacity going from 40 to
    // 200 is then 160.
    const int64_t span = std::max<int64_t>(since(to->first), 1);
    const int first = from->second.opacityOut;
    const int64_t change = since(time) * (to->second.opacityIn - first) / span;
    return int(std::clamp<int64_t>(first + change, 0, 255));
}

VKCOLOR colourOf(uint32_t blend, uint32_t opacity) {
    switch (blend) {
        case 0:
        case 3:
        case 4:
            return opacity << 24 | 0xFFFFFF;
        case 7:
            return opacity * 0x01010101;
        default:
            return 0xFFFFFFFF;
    }
}

}  // namespace

void MaskOverlay::Render(const Masks& masks, int time, const FRECT& seen, const FRECT& place) {
    if (masks.empty()) return;
    auto next = masks.lower_bound(time);
    if (next == masks.end()) next = masks.begin();
    const bool isBetween = masks.size() > 1 && next->first != time;
    auto current = isBetween ? before(masks, next) : next;
    const int opacity =
        isBetween ? opacityBetween(current, next, time) : current->second.opacityOut;
    // Taken before the loop, which may go back to an earlier mask for a picture but must not
    // change blend or opacity. The loop ends after one round if no mask has a picture.
    const uint32_t blend = current->second.blend;
    for (size_t i = 0; i < masks.size() && current->second.picture.empty(); ++i)
        current = before(masks, current);
    SetPicture(current->second.picture);

    const VKCOLOR colour = colourOf(blend, opacity);
    DrawPictureParam param;
    param.picture = picture_;
    param.destination = &place;
    param.source = &seen;
    param.colours = &colour;
    param.colourCount = 1;
    param.blend = int(blend);
    if (picture_) renderer_.DrawPicture(param);
}

void MaskOverlay::SetPicture(const std::wstring& name) {
    if (name == name_) return;
    if (picture_) renderer_.FreePicture(picture_);
    picture_ = name.empty() ? 0 : renderer_.LoadPicture(name);
    // Stored even if loading gave 0, so a failed picture is not requested again in each frame.
    name_ = name;
}

}  // namespace Vendrake
