#pragma once

#include <cstdint>

#include "engine/core/Types.h"

namespace Vendrake {

class IEffect;
class IParticleEffect;

enum VKEffectState {
    EFFECT_PLAYING = 0,
    EFFECT_PAUSED = 1,
    EFFECT_STOPPED = 2,
    EFFECT_NOT_LOADED = 3  // its files are not in memory
};

enum VKEFFECT_SCALE_TYPE {
    EFFECT_SCALE_NONE = 0,
    EFFECT_SCALE_POSITION = 1,  // follows the world's scale
    EFFECT_SCALE_ALL = 2        // its size follows too
};

using VKEFFECT_BIND_TYPE = int;  // kept for its users; -1 is none

// Hears what becomes of an effect. It may leave, or be destroyed, while it is told.
class IEffectNotify {
public:
    virtual ~IEffectNotify() = default;
    virtual void OnStop(IEffect*) {}
    virtual void OnEnd(IEffect*) {}  // of each pass
    virtual void OnDelete(IEffect*) {}
    virtual void OnAsyncLoaded(IEffect*, bool) {}
};

// A short show on the world, a sprite or the user interface. Made by the EffectManager; its owner
// updates and draws it each frame.
class IEffect {
public:
    virtual ~IEffect() = default;

    virtual bool Play() = 0;  // from the start, when stopped
    virtual bool Stop() = 0;
    virtual bool Pause() = 0;
    virtual bool Resume() = 0;
    virtual VKEffectState GetPlayState() const = 0;
    virtual void SetPlayState(VKEffectState state) = 0;
    virtual bool Update(unsigned delta) = 0;  // milliseconds; false when it has ended

    virtual void SetLocation(const CPOINT& location) = 0;
    virtual CPOINT GetLocation() const = 0;
    virtual void SetDirection(VKDIRECTION direction) = 0;
    virtual void SetDirection(const FPOINT& vector) = 0;
    virtual VKDIRECTION GetDirection() const = 0;
    virtual void SetRotationRadian(float radian) = 0;
    virtual float GetRotationRadian() const = 0;
    virtual void SetScale(float x, float y) = 0;
    void SetScale(const FPOINT& scale) { SetScale(scale.x, scale.y); }
    virtual FPOINT GetScale() const = 0;
    virtual void SetVertexColor(VKCOLOR colour) = 0;
    virtual VKCOLOR GetVertexColor() const = 0;
    virtual CRECT GetRelBouningBox() const = 0;
    virtual void SetEffectBindType(VKEFFECT_BIND_TYPE type) = 0;
    virtual VKEFFECT_BIND_TYPE GetEffectBindType() const = 0;
    virtual void SetSoundType(uint8_t) {}
    virtual uint8_t GetSoundType() const { return 0; }
    virtual void SetSoundPriority(short) {}
    virtual short GetSoundPriority() const { return 0; }

    virtual IParticleEffect* TryConvertToParticle() { return nullptr; }

    // Listeners are not owned.
    virtual void AddNotify(IEffectNotify* notify) = 0;
    virtual void RemoveNotify(IEffectNotify* notify) = 0;
    virtual void ClearNotify() = 0;
};

}  // namespace Vendrake
