#pragma once

#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class IEffect;

enum VKParticleEffectCycleMode : int;  // Effect.h lists them

// What only a particle effect can do. IEffect::TryConvertToParticle gives it.
class IParticleEffect {
public:
    virtual ~IParticleEffect() = default;

    // These reach the particles with the next update.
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

    // For systems that spread a picture over a shape.
    virtual bool SetSpecialPsTexture(int picture, float uExtent, float vExtent) = 0;
    virtual int GetSpecialPSTextureHandle() const = 0;
    virtual void SetSpecialPsScale(float x, float y) = 0;
    virtual void SetSilentTime(float seconds) = 0;

    virtual IEffect* ConvertToIEffect() = 0;
};

}  // namespace Vendrake
