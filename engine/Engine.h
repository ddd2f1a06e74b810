#pragma once

#include <mutex>
#include <optional>
#include <vector>

#include "engine/AniManager.h"
#include "engine/ConfigManager.h"
#include "engine/CTimerManager.h"
#include "engine/EffectManager.h"
#include "engine/EngineBase.h"
#include "engine/EngineEffects.h"
#include "engine/EngineLayer.h"
#include "engine/FileIOManager.h"
#include "engine/IEngine.h"
#include "engine/IRunnable.h"
#include "engine/PathFinder.h"
#include "engine/Renderer.h"

namespace Vendrake {

// The engine: starts the game one step a frame, so that a loading screen can be seen meanwhile, and
// then runs the frame loop. It owns all its parts.
class Engine : public IEngine, public EngineBase {
public:
    void SetAdapter(iadapter* adapter) override { adapter_ = adapter; }
    iadapter* GetAdapter() const override { return adapter_; }
    void SetEngineLayer(EngineLayer* layer) override { layer_ = layer; }
    EngineLayer* GetEngineLayer() const override { return layer_; }

    bool Run(const EngineParameter& parameter) override;
    void OnIdle() override;
    void Draw() override;
    bool Exit() override;
    int OnWindowsMessage(unsigned id, unsigned code, int x, int y) override;

    void PutTask(std::unique_ptr<IRunnable> task) override;
    int ScheduleTimer(ITimer* timer, int period) override {
        return timers_.Schedule(timer, period);
    }
    int CancelTimer(ITimer* timer) override { return timers_.Cancel(timer); }

    IApp* GetApp() override { return application_; }
    IWorld* GetWorld() override { return nullptr; }
    Renderer* GetRenderer() override { return renderer_.get(); }
    FileIOManager* GetFileIOManager() override { return files_ ? &*files_ : nullptr; }
    ConfigManager* GetConfigManager() override { return &config_; }
    AniManager* GetAniManager() override { return animations_ ? &*animations_ : nullptr; }
    EffectManager* GetEffectManager() override { return effects_ ? &*effects_ : nullptr; }
    astar::AFinder* GetPathFinder() override { return &paths_; }
    uint32_t GetTick() const override { return tick_; }
    bool IsAsyncRead() const override { return asyncRead_; }
    void SetGameTimeSpeedScale(float scale) override { speed_ = scale; }
    float GetGameTimeSpeedScale() const override { return speed_; }

    int CaptureWorld() override { return 0; }
    std::unique_ptr<platform::Picture> CaptureAll() override;

    IEffect* CreateEffect(const std::wstring& name, bool async) override {
        return shownEffects_.Create(name, async);
    }
    void DrawEffect(IEffect* effect) override { shownEffects_.Draw(effect); }
    void ReleaseEffect(IEffect* effect) override { shownEffects_.Release(effect); }
    bool HoldEffect(const std::wstring& name) override { return shownEffects_.Hold(name); }
    void ReleaseEffect(const std::wstring& name) override { shownEffects_.Release(name); }

    // No sprite can be made yet, so every id is unknown.
    uint32_t CreateEngineSprite(const std::wstring&) override { return 0; }
    bool SetEngineSpriteModel(uint32_t, const std::wstring&, bool) override { return false; }
    bool ReleaseEngineSprite(uint32_t) override { return false; }
    bool RendererEngineSprite(uint32_t) override { return false; }
    bool SetEngineSpriteLoc(uint32_t, const CPOINT&) override { return false; }
    bool SetEngineSpriteDirection(uint32_t, VKDIRECTION) override { return false; }
    bool SetEngineSpriteDirection(uint32_t, const CPOINT&) override { return false; }
    bool SetEngineSpriteRotationTimePerPI(uint32_t, float) override { return false; }
    bool SetEngineSpriteIncline(uint32_t, float) override { return false; }
    bool SetEngineSpriteDefaultAction(uint32_t, const std::wstring&) override { return false; }
    bool SetEngineSpriteAction(uint32_t, const std::wstring&) override { return false; }
    bool SetEngineSpriteComponent(uint32_t, int, const std::wstring&, VKCOLOR) override {
        return false;
    }
    bool EnableEngineSpriteShadow(uint32_t, bool) override { return false; }
    bool SetEngineSpriteScale(uint32_t, float) override { return false; }
    IEffect* SetEngineSpriteDurativeEffect(uint32_t, const std::wstring&, int, unsigned) override {
        return nullptr;
    }
    IEffect* SetEngineSpriteDurativeEffect(uint32_t, const std::wstring&, const CPOINT&,
                                           const std::wstring&, bool) override {
        return nullptr;
    }
    bool RemoveEngineSpriteDurativeEffect(uint32_t, IEffect*) override { return false; }
    bool PlayEngineSpriteEffect(uint32_t, const std::wstring&, int, int, int, unsigned,
                                uint8_t) override {
        return false;
    }
    bool PlayEngineSpriteEffect(uint32_t, const std::wstring&, const CPOINT&, int,
                                const std::wstring&, bool) override {
        return false;
    }
    int GetEngineSpriteBubbleItemOffset(uint32_t) override { return 0; }
    bool GetEngineSpriteSocketPos(uint32_t, const std::wstring&, CPOINT&) override { return false; }
    bool AttachSprite(uint32_t, uint32_t, const std::wstring&, const std::wstring&,
                      const VKVECTOR3&, bool) override {
        return false;
    }
    bool DetachSprite(uint32_t, uint32_t) override { return false; }

private:
    enum class State { Stopped, Starting, Running };

    void MainLoop();
    void RunUserTask();

    State state_ = State::Stopped;
    int step_ = 0;  // the next of the application's start-up steps
    int stepCount_ = 0;
    bool asyncRead_ = false;
    uint32_t tick_ = 0;
    float speed_ = 1;

    EngineApp platformApplication_{this};
    iadapter* adapter_ = nullptr;
    EngineLayer* layer_ = nullptr;
    IApp* application_ = nullptr;
    CTimerManager timers_;
    ConfigManager config_;
    astar::AFinder paths_;
    std::unique_ptr<Renderer> renderer_;
    std::optional<FileIOManager> files_;
    std::optional<AniManager> animations_;
    std::optional<EffectManager> effects_;
    EngineEffects shownEffects_{*this};

    std::mutex taskLock_;
    std::vector<std::unique_ptr<IRunnable>> pendingTasks_;
};

}  // namespace Vendrake
