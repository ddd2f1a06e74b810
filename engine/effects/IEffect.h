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
    EFFECT_NOT_LOADED = 3
};

enum VKEFFECT_SCALE_TYPE {
    EFFECT_SCALE_NONE = 0,
    EFFECT_SCALE_POSITION = 1,  // the position follows the scale of the world
    EFFECT_SCALE_ALL = 2        // the position and the size follow the scale of the world
};

// Where an effect belongs on a sprite. 1: at ISprite::GetEffectPos(); -1: unknown.
using VKEFFECT_BIND_TYPE = int;

// Listens to changes of an effect. A listener may be removed or deleted while it is called.
class IEffectNotify {
public:
    virtual ~IEffectNotify() = default;
    virtual void OnStop(IEffect*) {}
    virtual void OnEnd(IEffect*) {}  // at the end of each pass
    virtual void OnDelete(IEffect*) {}
    virtual void OnAsyncLoaded(IEffect*, bool) {}
};

// An animation, particles, or several of them, shown in the world, on a sprite or on the user
// interface. The EffectManager creates effects. Their owner has to update and draw them.
class IEffect {
public:
    virtual ~IEffect() = default;

    virtual bool Play() = 0;  // starts a stopped effect; otherwise returns false
    virtual bool Stop() = 0;
    virtual bool Pause() = 0;
    virtual bool Resume() = 0;
    virtual VKEffectState GetPlayState() const = 0;
    virtual void SetPlayState(VKEffectState state) = 0;
    // `delta` is in milliseconds. Returns false when the effect ends by itself in this update.
    virtual bool Update(unsigned delta) = 0;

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
