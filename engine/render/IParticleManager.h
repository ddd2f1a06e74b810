#pragma once

#include <string>

#include "engine/core/Types.h"

namespace Vendrake {

struct PSINFO;
struct PSL;
struct PSModifyParam;
struct PSParameter;
class XBuffer;

// OnReady() is called when the pictures of a particle system have been read in the background.
// `isReady` is false when they cannot be used.
class ParticleLoadingNotify {
public:
    virtual ~ParticleLoadingNotify() = default;
    virtual void OnReady(bool isReady) = 0;
};

// These are called when the state of a particle system changes during an update.
class IParticleNotify {
public:
    virtual ~IParticleNotify() = default;
    virtual void OnParticleSystemEnd() = 0;    // its lifetime is over, and no particle is left
    virtual void OnParticleSystemCycle() = 0;  // it has started again
};

// Manages all particle systems. Each has a number; 0 stands for none. Main thread only.
class IParticleManager {
public:
    virtual ~IParticleManager() = default;

    // Creates a particle system from the description `name` in the folder "psl" of the particle
    // path. `name` may omit the extension ".psl". Without `ensureNow`, EnsureParticleSystemResouce
    // must be called to load its pictures.
    virtual int CreateParticleSystem(const std::wstring& name, const PSParameter& parameter,
                                     bool ensureNow, bool segmented = false) = 0;
    virtual bool LoadPSLFromMem(const XBuffer& file, PSL& psl) = 0;  // false: invalid file
    virtual bool DeleteParticleSystem(int system) = 0;
    virtual bool ResetParticleSystem(int system) = 0;
    virtual bool ReleaseParticleSystemRes(int system) = 0;
    // Returns 0 when the pictures are loaded, 1 while they are loading, and 2 when they cannot be
    // loaded.
    virtual int EnsureParticleSystemResouce(int system, bool async,
                                            ParticleLoadingNotify* notify) = 0;

    // UpdateParticleSystem() returns false when the system ends or cannot be updated, for example
    // because its pictures are not loaded.
    virtual bool UpdateParticleSystem(int system, float seconds) = 0;
    virtual bool RenderParticleSystem(int system, bool alreadyUpdated, bool drawNow) = 0;
    virtual void RenderParticleSystemByLayer(int layer) = 0;
    virtual bool ModifyParticleSystem(int system, const PSParameter& parameter) = 0;
    virtual bool ModifyParticleSystem(int system, const PSModifyParam& parameter) = 0;
    virtual void SetStopFlag(int system, bool stop) = 0;
    virtual bool SetKeyPointIndex(int system, int index) = 0;
    virtual bool InsertParticleNotify(int system, IParticleNotify* notify) = 0;
    virtual bool RemoveParticleNotify(int system, IParticleNotify* notify) = 0;

    virtual int GetParticleSystemCount() const = 0;
    virtual int GetTotalNumActiveParticles() const = 0;
    virtual int GetNumActiveParticles(int system) const = 0;
    virtual PSINFO GetParticleSystemInfo(int system) const = 0;
    virtual PSModifyParam* GetParticleSystemParameter(int system) = 0;
    virtual float GetSysLife(int system) const = 0;
    virtual float GetParticleMaxLife(int system) const = 0;
    virtual int GetEffectBindType(int system) const = 0;

    virtual bool SetSpecialPsTexture(int system, int picture, float uExtent, float vExtent) = 0;
    virtual int GetSpecialPSTextureHandle(int system) const = 0;
    virtual bool SetSpecialPsScale(int system, float x, float y) = 0;
    virtual bool SetSilentTime(int system, float seconds) = 0;

    virtual void OnViewportUpdate(const CRECT& viewport) = 0;
    virtual void SetParticlePath(const std::wstring& path) = 0;
    virtual void SetLogPath(const std::wstring& folder) = 0;  // empty: no log
    virtual void SetSystemConfig(int level) = 0;
    virtual int GetLastError() const = 0;

    virtual void GarbageCollect() = 0;
    virtual void SetGCParam(float megabytes, float minutes) = 0;
    virtual void OnResetDevice() = 0;
    virtual void ClearAllResouce() = 0;
};

}  // namespace Vendrake
