#pragma once

#include "engine/sprites/AniManager.h"
#include "engine/sprites/EntitativeObj.h"

namespace Vendrake {

// An object that the game can put on the map. It does not move by itself, and plays its animation
// endlessly.
class IImmovableObj : public virtual ISelectableObj {};

class ImmovableObj final : public IImmovableObj, public EntitativeObj {
public:
    // `name` is the path of the animation without ".vpk". A time factor of 2 halves the speed.
    ImmovableObj(EngineBase& engine, const std::wstring& name, VKCOLOR colour, float timeFactor);

    void SetLocation(const CPOINT& location) override { location_ = location; }
    CPOINT GetLocation() const override { return location_; }
    void SetDirection(VKDIRECTION direction) override { direction_ = direction; }
    VKDIRECTION GetDirection() const override { return direction_; }
    CPOINT GetTitleLocation() const override;
    bool TestPoint(const CPOINT& point) const override;
    void RenderEntity(Canvas* canvas) override;

private:
    XHardRef<XAni> GetAni() const { return ani_.Get(*engine_.GetAniManager()); }
    int FrameOf(const XAni& ani) const;

    CPOINT location_;
    VKDIRECTION direction_ = DIR_UP;
    const VKCOLOR colour_;
    const float timeFactor_;
    const uint32_t start_;
    mutable AniRef ani_;
};

}  // namespace Vendrake
