/*
 * Declares the object that owns the engine's parts and gives the game access to them. Run(),
 * OnIdle(), Draw() and Exit() drive it; most other functions only pass a call on to one part.
 * Animations, effects and world are created during start-up and deleted after Exit(), so their
 * getters can return null and their pointers must not be kept beyond the end. Functions that need
 * the world have a fallback for when there is none.
 */
#pragma once

#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/core/ConfigManager.h"
#include "engine/core/CTimerManager.h"
#include "engine/core/EngineBase.h"
#include "engine/core/FileIOManager.h"
#include "engine/core/IRunnable.h"
#include "engine/effects/EffectManager.h"
#include "engine/effects/EngineEffects.h"
#include "engine/EngineLayer.h"
#include "engine/IEngine.h"
#include "engine/render/Renderer.h"
#include "engine/sprites/AniManager.h"
#include "engine/sprites/EngineSprites.h"
#include "engine/sprites/PathFinder.h"
#include "engine/world/World.h"

namespace Vendrake {

// The engine. It starts itself and then the game, one step per frame, so that a loading screen can
// be shown. After that, it updates the game in each frame.
class Engine : public IEngine, public EngineBase {
public:
    // Must be called before Run(), which fails without an adapter. The engine keeps a plain
    // pointer and does not delete it.
    void SetAdapter(iadapter* adapter) override { adapter_ = adapter; }
    iadapter* GetAdapter() const override { return adapter_; }
    // 0 as long as no adapter is set.
    int GetScreenWidth() const { return adapter_ ? adapter_->get_screen_w() : 0; }
    int GetScreenHeight() const { return adapter_ ? adapter_->get_screen_h() : 0; }
    void SetEngineLayer(EngineLayer* layer) override { layer_ = layer; }
    EngineLayer* GetEngineLayer() const override { return layer_; }

    bool Run(const EngineParameter& parameter) override;
    void OnIdle() override;
    void Draw() override;
    // May be called from the game's own callbacks. The parts then live on until the outermost
    // callback has returned.
    bool Exit() override;
    int OnWindowsMessage(unsigned id, unsigned code, int x, int y) override;

    void PutTask(std::unique_ptr<IRunnable> task) override;
    // Timers can be set in any state, but they advance only while the game is RUNNING, as the
    // first part of a frame.
    int ScheduleTimer(ITimer* timer, int period) override {
        return timers_.Schedule(timer, period);
    }
    int CancelTimer(ITimer* timer) override { return timers_.Cancel(timer); }

    IApp* GetApp() override { return application_; }
    // Null until the engine's last start-up step has created the world, and again after the end.
    IWorld* GetWorld() override { return world_ ? &*world_ : nullptr; }
    Renderer* GetRenderer() override { return renderer_.get(); }
    IFileIO* GetFileIO() override { return GetFileIOManager(); }
    // Null only before the first Run(); the end of the game leaves the object in place.
    FileIOManager* GetFileIOManager() override { return files_ ? &*files_ : nullptr; }
    ConfigManager* GetConfigManager() override { return &config_; }
    // Not null in any state, but the catalogue is filled only step by step during start-up.
    SpriteManager* GetSpriteManager() override { return &catalogue_; }
    AniManager* GetAniManager() override { return animations_ ? &*animations_ : nullptr; }
    EffectManager* GetEffectManager() override { return effects_ ? &*effects_ : nullptr; }
    astar::AFinder* GetPathFinder() override { return &paths_; }
    World* GetVKWorld() override { return world_ ? &*world_ : nullptr; }
    float GetWorldScale() const override { return world_ ? world_->GetScale() : 1; }
    CRECT GetViewport() const override { return world_ ? world_->GetViewport() : CRECT{}; }
    uint32_t GetGameTime() override { return world_ ? world_->GetGameTime() : 0; }
    // Asks the world only if there is one and wading is enabled; otherwise the base class answers.
    bool GetWaterDepth(const CPOINT& place, unsigned& depth) const override {
        return world_ && isWading_ ? world_->GetWaterDepth(place, depth)
                                   : EngineBase::GetWaterDepth(place, depth);
    }
    void OnRendererRestore() {
        if (world_) world_->OnRendererRestore();
    }
    void SetEnableWade(bool enable) { isWading_ = enable; }  // false: water has no depth
    bool IsEnableWade() const { return isWading_; }
    // Without a world, x and y keep their values, so the caller should set them beforehand.
    void GetSpriteShadowParam(float& x, float& y) const {
        if (world_) world_->GetSpriteShadowParam(x, y);
    }
    // Real time of the last frame or loading screen, not changed by the speed scale; GetGameTime()
    // is the world's own time.
    uint32_t GetTick() const override { return tick_; }
    bool IsAsyncRead() const override { return asyncRead_; }
    // Applies from the next frame: at 2, a frame of 33 ms counts as 66 ms. 0 or less stops the
    // game's time, though tasks, files and timers still run.
    void SetGameTimeSpeedScale(float scale) override { speed_ = scale; }
    float GetGameTimeSpeedScale() const override { return speed_; }
    void SetCleanColor(VKCOLOR colour) override { cleanColour_ = colour; }
    VKCOLOR GetCleanColor() const override { return cleanColour_; }
    void SetTaskExecuteTime(VKWINDOW_STATE state, int milliseconds) {
        taskTimes_.Set(state, milliseconds);
    }
    int GetTaskExecuteTime(VKWINDOW_STATE state) const { return taskTimes_.Get(state); }

    // Statistics. GetTaskListCount() counts the tasks of this frame that have not ended. The
    // numbers of sprites include those of CreateEngineSprite().
    int GetTaskListCount() const { return int(runningTasks_.size()); }
    // 0 as well when there is no file manager yet.
    int GetQueueOfIOTaskSize() const { return files_ ? files_->GetFinishedCount() : 0; }
    int GetAllSpriteCount() const;
    void GetAllSpriteDetail(std::map<std::wstring, int>& countsByModel) const;

    // Returns the id of a new render target with the world's picture, or 0 without a world or map.
    // The engine does not release the target, so that is left to the caller.
    int CaptureWorld() override;
    // Null if no adapter is set.
    std::unique_ptr<platform::Picture> CaptureAll() override;

    // These effects belong to no world. MainLoop() advances them with the game's time, and the end
    // of the game clears them.
    IEffect* CreateEffect(const std::wstring& name, bool async) override {
        return shownEffects_.Create(name, async);
    }
    void DrawEffect(IEffect* effect) override { shownEffects_.Draw(effect); }
    void ReleaseEffect(IEffect* effect) override { shownEffects_.Release(effect); }
    bool HoldEffect(const std::wstring& name) override { return shownEffects_.Hold(name); }
    void ReleaseEffect(const std::wstring& name) override { shownEffects_.Release(name); }

    // The id is the handle for all the sprite functions below. Render() does not draw these
    // sprites itself; RendererEngineSprite() does, one at a time.
    uint32_t CreateEngineSprite(const std::wstring& model) override {
        return shownSprites_.Create(model);
    }
    bool ReleaseEngineSprite(uint32_t id) override { return shownSprites_.Release(id); }
    bool RendererEngineSprite(uint32_t id) override;
    bool SetEngineSpriteModel(uint32_t id, const std::wstring& model) override;
    bool SetEngineSpriteComponent(uint32_t id, int layer, const std::wstring& component,
                                  VKCOLOR colour) override;
    bool SetEngineSpriteLoc(uint32_t id, const CPOINT& location) override;
    bool SetEngineSpriteDirection(uint32_t id, VKDIRECTION direction) override;
    bool SetEngineSpriteDirection(uint32_t id, const CPOINT& towards) override;
    bool EnableEngineSpriteShadow(uint32_t id, bool enable) override;
    bool SetEngineSpriteScale(uint32_t id, float scale) override;
    bool SetEngineSpriteDefaultAction(uint32_t id, const std::wstring& action) override;
    bool SetEngineSpriteAction(uint32_t id, const std::wstring& action) override;
    // The returned effect is what RemoveEngineSpriteDurativeEffect() takes to end it. Null for an
    // unknown id.
    IEffect* SetEngineSpriteDurativeEffect(uint32_t id, const std::wstring& effect,
                                           const CPOINT& offset, unsigned flags) override;
    bool RemoveEngineSpriteDurativeEffect(uint32_t id, IEffect* effect) override;
    bool PlayEngineSpriteEffect(uint32_t id, const std::wstring& effect, const CPOINT& offset,
                                int loops, unsigned flags, uint8_t soundType) override;
    int GetEngineSpriteBubbleItemOffset(uint32_t id) override;

private:
    // Run() leads from STOPPED to STARTING_ENGINE, the last step of Init() to STARTING_GAME, and
    // Step() to RUNNING when the game's steps are done. Exit() leads back to STOPPED from any of
    // them.
    enum class State { STOPPED, STARTING_ENGINE, STARTING_GAME, RUNNING };

    void InitRenderer();
    void Init(int step);
    void InitSettings();
    void InitNotify();
    int OwnSteps() const;
    void Step();
    void MainLoop();
    void RunUserTask();
    void Render();
    void TearDown();
    // This template and the next are defined in Engine.cpp, so only code there can use them.
    template <class Work> void CallOut(const char* where, Work work);
    template <class Use> bool WithSprite(uint32_t id, Use use);

    State state_ = State::STOPPED;
    int step_ = 0;           // the next start-up step of the current state
    int stepCount_ = 0;      // number of the game's start-up steps
    int modelBatches_ = -1;  // number of batches of sprite models; -1: their list was not read
    int callDepth_ = 0;      // number of nested calls of CallOut()
    bool isEnding_ = false;  // Exit() was called; the outermost CallOut() deletes the parts
    bool asyncRead_ = false;
    // Real time in milliseconds up to which the game has been updated; the next frame's delta
    // counts from here.
    uint32_t tick_ = 0;
    float speed_ = 1;
    VKCOLOR cleanColour_ = 0x0000C090;
    bool isWading_ = true;
    IndexedSetting<int, WINDOW_STATE_COUNT> taskTimes_{{30, 30, 30}};

    // Gets the engine while the members below are not yet constructed, so its constructor must not
    // use them.
    EngineApp platformApplication_{this};
    iadapter* adapter_ = nullptr;
    EngineLayer* layer_ = nullptr;
    // Set by Run() and not owned. It is kept after the end, so the game's object must outlive the
    // calls to the engine.
    IApp* application_ = nullptr;
    CTimerManager timers_;
    ConfigManager config_;
    astar::AFinder paths_;
    // Created in Run() itself and not in a start-up step, so it is there for the first loading
    // screen.
    std::unique_ptr<Renderer> renderer_;
    std::optional<FileIOManager> files_;
    // This and the next two are empty until their start-up step, and emptied again by TearDown().
    std::optional<AniManager> animations_;
    std::optional<EffectManager> effects_;
    std::optional<World> world_;
    EngineEffects shownEffects_{*this};
    SpriteManager catalogue_;
    EngineSprites shownSprites_{*this};

    // Guards pendingTasks_ only; it must not be held while a task runs.
    std::mutex taskLock_;
    std::vector<std::unique_ptr<IRunnable>> pendingTasks_;
    std::deque<std::unique_ptr<IRunnable>> runningTasks_;  // main thread only
};

}  // namespace Vendrake
