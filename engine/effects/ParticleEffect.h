/*
 * Wraps a particle system, which lives in the IParticleManager, as an effect. Calls either go
 * straight to the manager with system_ or change parameter_, from which the system gets its
 * settings. After construction, IsValid() tells whether there is a system, and AssureResource()
 * has to load its files before it can play.
 */
#pragma once

#include <string>

#include "engine/effects/Effect.h"
#include "engine/effects/IParticleEffect.h"
#include "engine/particles/PSParameter.h"
#include "engine/render/IParticleManager.h"

namespace Vendrake {

// An effect that consists of one particle system.
class ParticleEffect : public Effect, public IParticleEffect, private ParticleLoadingNotify {
public:
    // Copies `parameter` but keeps a reference to `particles`, which must outlive the effect
    // because the destructor still uses it.
    ParticleEffect(EngineBase& engine, IParticleManager& particles, const std::wstring& name,
                   const PSParameter& parameter);
    // Also passes 0 after a failed load, so the manager has to accept that.
    ~ParticleEffect() override { particles_.DeleteParticleSystem(system_); }
    // Turns false as well when loading fails, since the system is then deleted.
    bool IsValid() const { return system_ != 0; }

    VKEFFECT_TYPE GetType() const override { return EFFECT_PARTICLES; }
    IParticleEffect* TryConvertToParticle() override { return this; }
    IEffect* ConvertToIEffect() override { return this; }

    VKEFFECT_RESOURCE AssureResource(bool async) override;
    void Release() override;
    int LoadAttribute(const XMLIO::CINode& node) override;
    bool Play() override;
    // SetLoopNum(), SetPlayTime() and a successful SetCycleMode() replace the course that the
    // others have set, so the last call counts.
    void SetLoopNum(int passes) override;
    void SetPlayTime(int milliseconds) override;
    void Render(Canvas* canvas) override;
    void CollectRender();  // lets its particles be drawn later, with those of other effects
    void SetEffectBindType(VKEFFECT_BIND_TYPE) override {}  // only the particle file can set it

    PSINFO GetParticleSystemInfo() const { return particles_.GetParticleSystemInfo(system_); }
    // Refers to the live parameter_, so later setters change what the caller sees.
    const PSParameter& GetParticleSystemParameter() const { return parameter_; }

    void SetLocation(const CPOINT& location) override;
    void SetScreenCrood(bool onScreen) override;
    void SetScaleType(VKEFFECT_SCALE_TYPE type) override;

    // clang-format off
    void ModifyObjectPoint(const FPOINT& point) override { parameter_.track = point; }
    void ModifyLineLength(float length) override { parameter_.lineLength = length; }
    void ModifyRectWH(float width, float height) override { parameter_.rectWidth = width; parameter_.rectHeight = height; }
    void SetRctBlindAreas(const std::vector<CRECT>& areas) override { parameter_.blindAreas = areas; }
    // Replaces the whole list; an empty one clears it.
    void SetBlockLines(const std::vector<LINE>& lines) { parameter_.blockLines = lines; }
    void SetReflectLines(const std::vector<LINE>& lines) { parameter_.reflectLines = lines; }

    // May differ from parameter_.life, which can hold a marker instead of a time.
    float GetSysLife() const override { return particles_.GetSysLife(system_); }
    int GetNumActiveParticles() const override { return particles_.GetNumActiveParticles(system_); }
    float GetParticleMaxLife() const override { return particles_.GetParticleMaxLife(system_); }
    bool SetSpecialPsTexture(int picture, float uExtent, float vExtent) override { return particles_.SetSpecialPsTexture(system_, picture, uExtent, vExtent); }
    int GetSpecialPSTextureHandle() const override { return particles_.GetSpecialPSTextureHandle(system_); }
    void SetSpecialPsScale(float x, float y) override { particles_.SetSpecialPsScale(system_, x, y); }
    void SetSilentTime(float seconds) override { particles_.SetSilentTime(system_, seconds); }
    // clang-format on

    bool SetCycleMode(VKParticleEffectCycleMode mode) override;
    VKParticleEffectCycleMode GetCycleMode() const override { return cycleMode_; }
    bool SetSysLife(float seconds) override;  // works only with CYCLE_LIFE
    bool SetEmitterLinkPoint(const FPOINT& point, int index) override;
    bool GetEmitterLinkPoint(FPOINT& point, int index) const override;

private:
    void SetCourse(VKParticleEffectCycleMode mode, float life);
    void Delete();
    bool UpdatePass(unsigned delta) override;
    void StartNextPass(unsigned delta) override;
    // A negative count stands for endless play, so only 0 matters here, and only with PLAY_PASSES.
    bool HasNothingToPlay() const override {
        return GetPlayMode() == PLAY_PASSES && GetLoopNum() == 0;
    }
    void OnReady(bool isReady) override;

    IParticleManager& particles_;
    // The system learns of changes only when ModifyParticleSystem() sends them.
    PSParameter parameter_;
    // 0 means that there is no system, because creating or loading it failed.
    int system_ = 0;
    // Kept beside parameter_.cycle, which is false for both CYCLE_LIFE and CYCLE_NONE and cannot
    // tell them apart.
    VKParticleEffectCycleMode cycleMode_ = CYCLE_NONE;
};

}  // namespace Vendrake
