#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class IEffect;

enum VKParticleEffectCycleMode : int;  // its values are in Effect.h

// The functions that only particle effects have. IEffect::TryConvertToParticle returns this
// interface.
class IParticleEffect {
public:
    virtual ~IParticleEffect() = default;

    // These take effect with the next update, except for ModifyObjectPoint(): its point is only
    // stored.
    virtual void ModifyObjectPoint(const FPOINT& point) = 0;
    virtual void ModifyLineLength(float length) = 0;
    virtual void ModifyRectWH(float width, float height) = 0;
    virtual void SetRctBlindAreas(const std::vector<CRECT>& areas) = 0;

    virtual bool SetCycleMode(VKParticleEffectCycleMode mode) = 0;
    virtual VKParticleEffectCycleMode GetCycleMode() const = 0;
    virtual bool SetSysLife(float seconds) = 0;
    virtual float GetSysLife() const = 0;
    virtual bool SetEmitterLinkPoint(const FPOINT& point, int index) = 0;  // index 0 or 1
    virtual bool GetEmitterLinkPoint(FPOINT& point, int index) const = 0;
    virtual int GetNumActiveParticles() const = 0;
    virtual float GetParticleMaxLife() const = 0;

    // The next four functions work only with particle systems that break a picture into pieces.
    virtual bool SetSpecialPsTexture(int picture, float uExtent, float vExtent) = 0;
    virtual int GetSpecialPSTextureHandle() const = 0;
    virtual void SetSpecialPsScale(float x, float y) = 0;
    virtual void SetSilentTime(float seconds) = 0;

    virtual IEffect* ConvertToIEffect() = 0;
};

}  // namespace Vendrake
