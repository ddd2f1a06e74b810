/*
 * Hands out integer handles for particle systems and keeps the descriptions and pictures they use
 * in maps, so that systems with the same effect share one copy. LoadDescription() reads a
 * description; EnsureParticleSystemResouce() then gets its pictures, at once or in the background,
 * and AttachLayout() gives the system a layout made from them. Pictures from the background arrive
 * in OnPictureRead(), which also answers the waiting listeners. The particle path is put before a
 * file name when the file is requested, so it has to be set before anything is loaded.
 */
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/particles/CGeneralParticleSystem.h"
#include "engine/particles/CSpecialParticleSystem.h"
#include "engine/particles/ParticlePictures.h"
#include "engine/render/IParticleManager.h"

namespace Vendrake {

class FileIOManager;

// Owns all particle systems, and the descriptions and pictures that they share.
class ParticleManager final : public IParticleManager {
public:
    // Kept in lastError_ for GetLastError(), and separate from the numbers that
    // EnsureParticleSystemResouce() returns.
    enum Error { NO_ERROR = 100, NO_DESCRIPTION = 5, NO_PICTURE = 6, NO_PATH = 7, NO_SHAPES = 8 };

    ParticleManager(Renderer& renderer, FileIOManager& files);
    // Clearing in the destructor's body, while the members still exist, lets the remaining use
    // counts be logged.
    ~ParticleManager() override { ClearAllResouce(); }

    CParticleSystem* GetParticleSysByHandle(int system) const;  // null when there is none
    // The result does not enter descriptions_. LoadDescription() is what adds the path or shapes
    // from their own files.
    bool LoadPSLFromMem(const XBuffer& file, PSL& psl) override;
    // `name` is relative to "psl" in the folder that SetParticlePath() has set.
    bool LoadPSLFromFile(const std::wstring& name, PSL& psl);

    int CreateParticleSystem(const std::wstring& name, const PSParameter& parameter, bool ensureNow,
                             bool segmented) override;
    bool DeleteParticleSystem(int system) override;
    bool ResetParticleSystem(int system) override;
    bool ReleaseParticleSystemRes(int system) override;
    // Returns 0 when the pictures are ready, 1 while they are being read and 2 on failure.
    // `notify` is used only after a 1, and may be null.
    int EnsureParticleSystemResouce(int system, bool async, ParticleLoadingNotify* notify) override;

    bool UpdateParticleSystem(int system, float seconds) override;
    bool RenderParticleSystem(int system, bool alreadyUpdated, bool drawNow) override;
    void RenderParticleSystemByLayer(int layer) override;
    bool ModifyParticleSystem(int system, const PSParameter& parameter) override;
    bool ModifyParticleSystem(int system, const PSModifyParam& parameter) override;
    void SetStopFlag(int system, bool stop) override;
    bool SetKeyPointIndex(int system, int index) override;
    bool InsertParticleNotify(int system, IParticleNotify* notify) override;
    bool RemoveParticleNotify(int system, IParticleNotify* notify) override;

    int GetParticleSystemCount() const override { return int(systems_.size()); }
    int GetTotalNumActiveParticles() const override;
    int GetNumActiveParticles(int system) const override;
    PSINFO GetParticleSystemInfo(int system) const override;
    PSModifyParam* GetParticleSystemParameter(int system) override;
    float GetSysLife(int system) const override;
    float GetParticleMaxLife(int system) const override;
    int GetEffectBindType(int system) const override;

    bool SetSpecialPsTexture(int system, int picture, float uExtent, float vExtent) override;
    int GetSpecialPSTextureHandle(int system) const override;
    bool SetSpecialPsScale(int system, float x, float y) override;
    bool SetSilentTime(int system, float seconds) override;
    void SetSpecialPsVertexs(int system, const std::vector<SHAPE>& shapes);

    void OnViewportUpdate(const CRECT& viewport) override { viewport_ = viewport; }
    void SetParticlePath(const std::wstring& path) override;
    void SetLogPath(const std::wstring& folder) override;
    void SetSystemConfig(int level) override { systemLevel_ = level; }
    int GetLastError() const override { return lastError_; }

    void GarbageCollect() override;
    // Nothing is freed below `megabytes`. From there on, pictures and layouts go once they have no
    // other holder and their last use is more than `minutes` ago.
    void SetGCParam(float megabytes, float minutes) override;
    void OnResetDevice() override;
    // Numbering starts at 1 again afterwards, so an old handle may then name a different system
    // and must not be kept.
    void ClearAllResouce() override;

private:
    class ParticleSysResourceReadTask;
    struct System {
        std::wstring name;
        std::unique_ptr<CParticleSystem> particles;
        std::vector<IParticleNotify*> notifies;
    };
    // A system has one entry at most, and must leave the list before it is deleted, because
    // OnPictureRead() uses the result of Find() without a test for null.
    struct Waiting {
        int system;
        ParticleLoadingNotify* notify;
    };

    // Find() returns null for an unknown system, and for one that is not of the type `Kind`. If
    // `caller` is given, an unknown system is logged with this name.
    CParticleSystem* Find(int system, const char* caller = nullptr) const;
    template <class Kind> Kind* Find(int system, const char* caller = nullptr) const {
        return dynamic_cast<Kind*>(Find(system, caller));
    }
    CParticleSystem* FindToModify(int system) const;
    // With the initial level of 2, a description of level 2 passes and one of level 3 does not.
    bool IsShown(const CParticleSystem& system) const {
        return systemLevel_ >= system.Description().systemLevel;
    }
    void TellEvent(int system);

    XHardRef<PSL> LoadDescription(const std::wstring& key);
    bool LoadPathFromFile(PSL& psl);
    bool LoadShapeListFromFile(PSL& psl);
    bool ReadFile(const wchar_t* reader, const std::wstring& path, XBuffer& file) const;
    bool Fail(Error error, const std::wstring& step, const std::wstring& file);

    std::wstring PicturePath(const std::wstring& name) const;
    bool AddPicture(const std::wstring& name, const PictureFile& file);
    bool ReadPictures(const PSL& psl);
    bool IsReading(const PSL& psl) const;
    bool AttachLayout(CGeneralParticleSystem& system);
    void OnPictureRead(const std::wstring& name, const PictureFile& file);
    void StopWaiting(int system);
    float MemoryInUse() const;
    void Log(const std::wstring& text) const;

    Renderer& renderer_;
    FileIOManager& files_;
    std::map<int, System> systems_;
    int nextSystem_ = 1;
    std::map<std::wstring, XHardRef<PSL>> descriptions_;
    // A use count of 1 means that this map is the only holder, which GarbageCollect() relies on.
    std::map<std::wstring, XHardRef<PSPICHANDLESTRUCT>> pictures_;
    std::set<std::wstring> reading_;  // pictures that are being read in the background
    std::vector<Waiting> waiting_;    // systems that wait for pictures

    std::wstring path_;
    std::string log_;  // path of the log file; empty: no log
    CRECT viewport_;
    int systemLevel_ = 2;
    int lastError_ = NO_ERROR;
    float collectionMegabytes_ = 10;
    float collectionMinutes_ = 3;
    // Sum of the seconds passed to UpdateParticleSystem(), for all systems together.
    float sinceCollection_ = 0;
};

}  // namespace Vendrake
