/*
 * Shows an endlessly repeated animation at a place on the map. The frame follows from the engine's
 * tick and the tick at creation, so no update call is needed, and TestPoint() tests the same frame
 * that RenderEntity() draws in that tick.
 */
#include "engine/world/ImmovableObj.h"

#include "engine/render/PictureBlend.h"
#include "engine/sprites/AniDrawing.h"
#include "util/WholeNumber.h"

namespace Vendrake {

ImmovableObj::ImmovableObj(EngineBase& engine, const std::wstring& name, VKCOLOR colour,
                           float timeFactor)
    : EntitativeObj(engine),
      colour_(colour),
      timeFactor_(timeFactor),
      start_(engine.GetTick()),
      ani_(name + L".vpk") {}

CPOINT ImmovableObj::GetTitleLocation() const {
    return {location_.x, location_.y + GetAni()->box.top};
}

bool ImmovableObj::TestPoint(const CPOINT& point) const {
    // Without a test mode, every point counts as a hit.
    if (GetMouseTestMode() == MOUSE_TEST_NONE) return true;
    const XHardRef<XAni> ani = GetAni();
    return ani->TestDir(direction_) &&
           ani->TestPoint(direction_, FrameOf(*ani), point - location_, GetMouseTestMode());
}

int ImmovableObj::FrameOf(const XAni& ani) const {
    const uint32_t duration = toWhole<uint32_t>(float(ani.playTime) * timeFactor_);
    // Avoids a remainder by zero below. With a duration of 2000 and 8 frames, tick 500 gives frame
    // 500 * 8 / 2000 = 2. The product is made in 64 bits so that it cannot overflow.
    if (duration == 0) return 0;
    return int(uint64_t{(engine_.GetTick() - start_) % duration} * ani.frames / duration);
}

void ImmovableObj::RenderEntity(Canvas* canvas) {
    AniManager& animations = *engine_.GetAniManager();
    const XHardRef<XAni> ani = GetAni();
    animations.SyncLoadAni(*ani);
    if (!ani->TestDir(direction_)) return;

    const CRECT view = engine_.GetViewport();
    AniDrawing drawing;
    drawing.object = this;
    drawing.canvas = canvas;
    drawing.location = location_;
    drawing.worldScale = drawing.scale = engine_.GetWorldScale();
    drawing.place = {float(location_.x - view.left) * drawing.scale,
                     float(location_.y - view.top) * drawing.scale};
    drawing.colour = drawing.frontColour = colour_;
    if (IsHighlight()) drawing.blend = BLEND_HIGHLIGHT;
    drawing.Draw(*engine_.GetRenderer(), *ani, direction_, FrameOf(*ani));
}

}  // namespace Vendrake
