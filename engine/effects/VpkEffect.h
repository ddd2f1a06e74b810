#pragma once

#include <string>

#include "engine/effects/Effect.h"
#include "engine/sprites/AniManager.h"

namespace Vendrake {

// An effect that plays one animation.
class VpkEffect : public Effect {
public:
    VpkEffect(EngineBase& engine, const std::wstring& name)
        : Effect(engine), animation_(L"/effect/" + name + L".vpk") {}

    VKEFFECT_TYPE GetType() const override { return EFFECT_ANIMATION; }
    VKEFFECT_RESOURCE AssureResource(bool async) override;
    void Release() override;
    void HoldRes() override;
    int LoadAttribute(const XMLIO::CINode& node) override;

    // The bind type belongs to the animation, so setting it affects all effects that show this
    // animation. It is -1 while this effect is not loaded.
    void SetEffectBindType(VKEFFECT_BIND_TYPE type) override;
    VKEFFECT_BIND_TYPE GetEffectBindType() const override;

    // Sets the speed of this effect only. 0 or below: changes nothing.
    void SetFps(float framesPerSecond);
    void SetFrame(int frame) { frame_ = frame; }  // until the next update
    void Render(Canvas* canvas) override;

private:
    bool LoadLater();
    void OnLoadAniReady();
    bool UpdatePass(unsigned delta) override;
    void StartNextPass(unsigned delta) override;
    int TimeToPlay() const { return GetPlayMode() == PLAY_TIME ? GetPlayTime() : passTime_; }
    XHardRef<XAni> Ani() const { return animation_.Get(*engine_.GetAniManager()); }
    VKMATRIX3 Placement(const XAni& ani) const;

    mutable AniRef animation_;
    XHardRef<const void> loading_;  // not null while this effect waits for its animation
    XHardRef<XAni> held_;
    bool isHeld_ = false;
    int frameTime_ = 0;  // milliseconds; 0: as the animation says
    int frame_ = 0;
};

}  // namespace Vendrake
