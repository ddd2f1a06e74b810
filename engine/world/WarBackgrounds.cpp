/*
 * Keeps loaded battle backgrounds by id and draws the one chosen with Set(). Ids start at 1, so 0
 * can mean a failed load or no background. Render() looks the chosen id up each time, so freeing
 * the background that is shown just ends its drawing.
 */
#include "engine/world/WarBackgrounds.h"

#include <algorithm>

#include "engine/render/Renderer.h"

namespace Vendrake {

uint32_t WarBackgrounds::Load(const std::wstring& name) {
    // A second load of a name returns the same id and counts no users, so a single Free() ends it
    // for every caller.
    for (const auto& [id, background] : backgrounds_)
        if (background.name == name) return id;
    const int picture = renderer_.LoadPicture(name);
    if (!picture) return 0;
    PictureInfo info;
    // PlaceOf() divides by the width or the height, so neither may be 0.
    if (!renderer_.GetPictureInfo(picture, info) || info.width <= 0 || info.height <= 0) {
        renderer_.FreePicture(picture);
        return 0;
    }
    backgrounds_[++lastId_] = {name, picture, float(info.width), float(info.height)};
    return lastId_;
}

void WarBackgrounds::Free(uint32_t id) {
    const auto found = backgrounds_.find(id);
    if (found == backgrounds_.end()) return;
    renderer_.FreePicture(found->second.picture);
    backgrounds_.erase(found);
}

void WarBackgrounds::FreeAll() {
    while (!backgrounds_.empty()) Free(backgrounds_.begin()->first);
}

bool WarBackgrounds::Set(uint32_t id, VKWAR_BACKGROUND_TYPE type) {
    const bool isKnown = backgrounds_.count(id) > 0;
    current_ = isKnown ? id : 0;
    if (isKnown) type_ = type;
    return isKnown;
}

FRECT WarBackgrounds::PlaceOf(const Background& background) const {
    const XDisplayMode screen = renderer_.GetDisplayMode();
    const auto width = float(screen.width), height = float(screen.height);
    // Keeps the picture's own size. If it is 1000 wide on a screen of 800, it starts at -100.
    if (type_ == WAR_BACKGROUND_CENTRED) {
        const float left = (width - background.width) / 2, top = (height - background.height) / 2;
        return {left, top, left + background.width, top + background.height};
    }
    if (type_ != WAR_BACKGROUND_COVER) return {};

    // Scales the picture until it covers the screen and `edge` pixels on each side. If it is then
    // wider than that, its middle lies `edge` pixels to the right of the screen's middle. If it is
    // higher, its middle lies `edge` pixels below the screen's middle.
    const FPOINT filled{width + 2 * edge, height + 2 * edge};
    // Compares the proportions without dividing. On a screen of 800 x 600 with an edge of 50,
    // `filled` is 900 x 700. A picture of 1600 x 1000 is wider in proportion, so it becomes 1120 x
    // 700 and reaches from -110 to 1010 across and from -50 to 650 down.
    if (background.width * filled.y > background.height * filled.x) {
        const float scaled = background.width * filled.y / background.height;
        return {(filled.x - scaled) / 2, -edge, (filled.x + scaled) / 2, height + edge};
    }
    const float scaled = background.height * filled.x / background.width;
    return {-edge, (filled.y - scaled) / 2, width + edge, (filled.y + scaled) / 2};
}

void WarBackgrounds::Render(const CPOINT& shake) const {
    const auto found = backgrounds_.find(current_);
    if (found == backgrounds_.end()) return;
    const FRECT place = PlaceOf(found->second);
    const auto x = float(shake.x), y = float(shake.y);
    // The picture moves against the shake: a shake.x of 10 draws it 10 pixels further left.
    renderer_.DrawPicture(found->second.picture,
                          {place.left - x, place.top - y, place.right - x, place.bottom - y});
}

}  // namespace Vendrake
