/*
 * Starts the engine in small steps, then updates and draws the game frame by frame. Run() prepares
 * the files and the renderer; after that, each OnIdle() does one step of the engine, then one of
 * the game, and finally whole rounds of MainLoop(), as state_ directs. Frames, drawing and input
 * messages run inside CallOut(), so the game may call Exit() from within them: the parts are
 * deleted only when the outermost call is over. The functions for engine sprites look up their
 * sprite by its id at each call and pass the work on to it.
 */
#include "engine/Engine.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/core/IApp.h"
#include "engine/particles/ParticleManager.h"
#include "engine/render/Engine2DRenderer.h"
#include "platform/AtEnd.h"
#include "platform/Flaws.h"
#include "platform/GlState.h"
#include "platform/Guard.h"
#include "platform/Log.h"
#include "platform/Picture.h"

namespace Vendrake {
namespace {

// The engine's own start-up steps. The sprite models are read in batches between these two groups.
enum FirstStep { STEP_SETTINGS, STEP_ANIMATIONS, STEP_MODEL_LIST, FIRST_STEPS };
// Counted from the end of the model batches, whose number is known only after STEP_MODEL_LIST.
enum LastStep { STEP_ACTION_TYPES, STEP_EFFECTS, STEP_WORLD, LAST_STEPS };

constexpr size_t ModelsInBatch = 64;

// Converts real time to the game's time, in milliseconds.
int scaledTime(uint32_t passed, float speed) {
    // Converting a float beyond the range of int is undefined, so the result is limited to a value
    // that fits.
    constexpr float Longest = 1e9f;
    const float scaled = static_cast<float>(passed) * speed;
    // A speed that is 0, negative or not a number gives 0. Fractions are cut off: 33 ms at speed
    // 0.5 give 16.
    return scaled > 0 ? static_cast<int>(std::min(scaled, Longest)) : 0;
}

}  // namespace

IEngine* GetEngine() {
    // The engine is never deleted, since the scene and the game may still call it while the process
    // ends. Only its background work is stopped then.
    static Engine* const engine = [] {
        // The inner GetEngine() is for the process's end, when the static is set. Calling it right
        // here would enter the unfinished initialisation again.
        platform::atEnd([] {
            if (FileIOManager* files = GetEngine()->GetFileIOManager()) files->Finish();
        });
        return new Engine;
    }();
    return engine;
}

bool Engine::Run(const EngineParameter& parameter) {
    // The adapter must be set before this call. While an end is still pending, a new start is
    // refused, as TearDown() would delete its parts.
    if (state_ != State::STOPPED || isEnding_ || !parameter.application || !adapter_) return false;
    if (!files_.emplace().Init()) return false;
    platform::log(platform::LogPriority::Debug, "main", "fileio init pass .\n");
    application_ = parameter.application;
    stepCount_ = parameter.applicationStepCount;
    asyncRead_ = parameter.asyncRead;
    tick_ = GetMilliSeconds();
    if (!platformApplication_.run()) return false;
    InitRenderer();
    step_ = 0;
    modelBatches_ = -1;
    // Set last, so that after a failure above the engine is still STOPPED: frames do nothing, and
    // Run() can be tried again.
    state_ = State::STARTING_ENGINE;
    return true;
}

// Needs files_, which the particle manager gets by reference. The renderer takes over the particle
// manager.
void Engine::InitRenderer() {
    auto renderer = std::make_unique<Engine2DRenderer>(*adapter_);
    auto particles = std::make_unique<ParticleManager>(*renderer, *files_);
    particles->SetParticlePath(L"/effect/particle/");
    renderer->SetParticleManager(std::move(particles));
    renderer_ = std::move(renderer);
}

// Runs work in which the game may call Exit(). The engine's parts are deleted only after the work
// of the outermost CallOut(), which may still use them.
template <class Work> void Engine::CallOut(const char* where, Work work) {
    ++callDepth_;
    platform::guarded(where, work);
    // If the game calls Exit() in its tick, the depth goes from 1 to 2 and back to 1, and nothing
    // is deleted yet. Only when OnIdle()'s own call brings it to 0 does TearDown() run. The flag
    // is cleared first, so that Run() can be used again.
    if (--callDepth_ == 0 && std::exchange(isEnding_, false)) TearDown();
}

void Engine::OnIdle() {
    CallOut("a frame", [this] { Step(); });
}

void Engine::Step() {
    // The increment is complete before Init() begins, so the 0 that the last step writes to step_
    // is kept.
    if (state_ == State::STARTING_ENGINE) return Init(step_++);
    if (state_ == State::STARTING_GAME && step_ < stepCount_) {
        platform::log(platform::LogPriority::Debug, "main", "enter engine app init \n");
        // Guarded on its own, so that a step that fails is still counted below and start-up goes
        // on with the next one.
        platform::guarded("a start-up step", [this] { application_->OnInit(step_); });
        ++step_;
        return;
    }
    // Reached once all of the game's steps are done, or at once if it has none. The first round of
    // MainLoop() follows in the same frame.
    if (state_ == State::STARTING_GAME) state_ = State::RUNNING;
    if (state_ == State::RUNNING) MainLoop();
}

// If the list of models cannot be read, modelBatches_ stays -1, so STEP_ACTION_TYPES is skipped.
void Engine::Init(int step) {
    // Below 0 during the batches, then a LastStep. With 2 batches, steps 3 and 4 give -2 and -1,
    // and step 5 gives 0. The first three steps are told by their own number, since the count of
    // batches is not known yet.
    const int lastStep = step - FIRST_STEPS - modelBatches_;
    if (step == STEP_SETTINGS) {
        InitSettings();
    } else if (step == STEP_ANIMATIONS) {
        animations_.emplace(*this);
    } else if (step == STEP_MODEL_LIST) {
        // Rounds up: 130 models make 3 batches, the last with 2 models. No models make 0 batches,
        // and STEP_ACTION_TYPES comes next.
        if (catalogue_.PreInit())
            modelBatches_ = int((catalogue_.GetPendingCount() + ModelsInBatch - 1) / ModelsInBatch);
        else
            platform::reportFlaw("the list of sprites, models.xml, is missing or damaged");
    } else if (lastStep < 0) {
        // The first argument is the index where the batch begins: 0 for step 3, 64 for step 4.
        catalogue_.Init(size_t(step - FIRST_STEPS) * ModelsInBatch, ModelsInBatch);
    } else if (lastStep == STEP_ACTION_TYPES) {
        catalogue_.PostInit();
    } else if (lastStep == STEP_EFFECTS) {
        effects_.emplace(*this);
    } else {
        // If this throws, the state stays the same and the next frame comes here again, as the
        // else takes all later step numbers too.
        world_.emplace(*this);
        step_ = 0;
        state_ = State::STARTING_GAME;
    }
}

void Engine::InitSettings() {
    constexpr int ShownFrameStates = 3;
    constexpr VKCOLOR Colours[] = {0xFFFFFF00, 0xFFFF0000, 0xFF00FF00, 0xFFFF00FF, 0xFFFFFFFF};
    config_.SetConsoleInfo(~0u, true);
    for (int type = 0; type < int(std::size(Colours)); ++type) {
        config_.SetFrameStateInfo(type, type < ShownFrameStates);
        config_.SetFrameStateColor(type, Colours[type]);
    }
}

// With 2 batches this is 3 + 2 + 3 = 8. Without a list it is 3 - 1 + 3 = 5, which is right as
// well, since one step is skipped.
int Engine::OwnSteps() const {
    return FIRST_STEPS + modelBatches_ + LAST_STEPS;
}

void Engine::InitNotify() {
    tick_ = GetMilliSeconds();  // start-up does not count as the game's time
    // step_ begins at 0 again for the game's steps, so the engine's are added. With 8 own steps
    // and 10 of the game, 4 finished game steps are reported as 12 of 18. The total is -1 while
    // the number of batches is unknown.
    const int done = state_ == State::STARTING_ENGINE ? step_ : OwnSteps() + step_;
    application_->OnRenderInit(int(tick_), done, modelBatches_ < 0 ? -1 : OwnSteps() + stepCount_);
}

// Each part may end the game; the remaining parts are then skipped.
void Engine::MainLoop() {
    const auto run = [this](const char* part, auto work) {
        if (state_ == State::RUNNING) platform::guarded(part, work);
    };
    run("the timers", [&] { timers_.Tick(); });
    const uint32_t now = GetMilliSeconds();
    // The unsigned subtraction stays right when the millisecond counter wraps round to 0.
    const int delta = scaledTime(now - tick_, speed_);
    tick_ = now;
    const auto tickGame = [&](int passed) {
        run("the game's tick", [&] { application_->OnTick(int(now), passed); });
    };
    // After a long break the game gets nearly all the time before the tasks and files are handled,
    // and the last millisecond after them: 5000 ms would be split into 4999 and 1. The world,
    // sprites and effects get the whole delta at once.
    const bool hasPaused = delta > IApp::LongBreak;
    if (hasPaused) tickGame(delta - 1);
    run("the tasks", [&] { RunUserTask(); });
    run("the files", [&] { files_->OnUpdate(); });
    // With no game time passed, for example at speed 0, nothing in here moves, but timers, tasks
    // and files still go on.
    if (delta != 0) {
        run("the effects' files", [&] { effects_->OnTick(); });
        tickGame(hasPaused ? 1 : delta);
        run("the world", [&] { world_->OnTick(int(now), delta); });
        run("the sprites", [&] { shownSprites_.Update(delta); });
        run("the effects", [&] { shownEffects_.Update(delta); });
    }
    run("the world", [&] { world_->UpdateBeforeRender(delta); });
    run("the animations", [&] { animations_->GarbageCollection(tick_); });
}

void Engine::Draw() {
    if (state_ != State::STOPPED) CallOut("a frame's drawing", [this] { Render(); });
}

void Engine::Render() {
    if (state_ != State::RUNNING) platform::guarded("the loading screen", [this] { InitNotify(); });
    if (world_) platform::guarded("the world's drawing", [this] { world_->Render(true); });
    // Checked again because the loading screen's call may have ended the game. The parts still
    // exist then, but the game is not asked to draw any more.
    if (state_ != State::STOPPED) application_->OnRenderUI(int(tick_));
}

bool Engine::Exit() {
    // Further calls, such as one from OnExit(), change nothing while the end is pending.
    if (std::exchange(isEnding_, true)) return true;
    state_ = State::STOPPED;
    // Outside any other CallOut(), this one is the outermost, so the parts are gone when Exit()
    // returns.
    CallOut("the game's end", [this] {
        if (application_) application_->OnExit();
    });
    return true;
}

// The renderer and the file manager's object stay until the next Run() replaces them. The
// catalogue is emptied in place, so its address stays the same.
void Engine::TearDown() {
    if (files_) files_->Destroy();
    shownSprites_.Clear();
    shownEffects_.Clear();
    world_.reset();
    effects_.reset();
    animations_.reset();
    catalogue_ = {};
}

int Engine::OnWindowsMessage(unsigned id, unsigned code, int x, int y) {
    // Stays 0 if there is no game or its handler fails, so the message then counts as not taken.
    int answer = 0;
    if (application_)
        CallOut("an input message",
                [&] { answer = application_->OnWindowsMessage(id, code, x, y); });
    return answer & InputTaken ? 1 : 0;
}

// Takes ownership of the task; null is ignored. The lock lets other threads add tasks while the
// main thread collects them.
void Engine::PutTask(std::unique_ptr<IRunnable> task) {
    if (!task) return;
    const std::lock_guard lock(taskLock_);
    pendingTasks_.push_back(std::move(task));
}

// Tasks that are added meanwhile run in the next frame. If a task ends the game, the remaining ones
// are deleted.
void Engine::RunUserTask() {
    {
        // Held only while the tasks are moved. A running task may call PutTask(), which would
        // block for ever on a lock still held here.
        const std::lock_guard lock(taskLock_);
        for (auto& task : pendingTasks_) runningTasks_.push_back(std::move(task));
        pendingTasks_.clear();
    }
    // A task stays at the front while it runs, so GetTaskListCount() includes it, and is deleted
    // straight after.
    for (; !runningTasks_.empty(); runningTasks_.pop_front())
        if (state_ == State::RUNNING)
            platform::guarded("a task", [this] { runningTasks_.front()->Run(); });
}

int Engine::GetAllSpriteCount() const {
    std::map<std::wstring, int> counts;
    GetAllSpriteDetail(counts);
    int all = 0;
    for (const auto& [model, count] : counts) all += count;
    return all;
}

void Engine::GetAllSpriteDetail(std::map<std::wstring, int>& countsByModel) const {
    // Counts left in the caller's map are dropped, not added to.
    countsByModel.clear();
    shownSprites_.CountByModel(countsByModel);
    if (world_) world_->GetAllSpriteDetail(countsByModel);
}

int Engine::CaptureWorld() {
    // 0 means no picture, since there is no world or it has no map.
    if (!world_ || !world_->GetMap()) return 0;
    const XDisplayMode screen = renderer_->GetDisplayMode();
    const int picture = renderer_->CreateRenderTarget(screen.width, screen.height);
    if (renderer_->PushRenderTarget(picture)) {
        // Guarded here so that the target is taken off again even if the drawing fails.
        platform::guarded("the world's drawing", [this] { world_->Render(false); });
        renderer_->PopRenderTarget();
    }
    return picture;
}

std::unique_ptr<platform::Picture> Engine::CaptureAll() {
    if (!adapter_) return nullptr;
    return std::make_unique<platform::Picture>(
        platform::gl::captureScreen({0, 0, GetScreenWidth(), GetScreenHeight()}));
}

// The functions below are for the sprites of CreateEngineSprite(). For an unknown id, they do
// nothing and return false, null or 0.

template <class Use> bool Engine::WithSprite(uint32_t id, Use use) {
    Sprite* sprite = shownSprites_.Find(id);
    if (sprite) use(*sprite);
    return sprite;
}

bool Engine::RendererEngineSprite(uint32_t id) {
    return WithSprite(id, [](Sprite& sprite) { sprite.Render(nullptr); });
}

// False also if the sprite itself reports failure, not only for an unknown id.
bool Engine::SetEngineSpriteModel(uint32_t id, const std::wstring& model) {
    Sprite* sprite = shownSprites_.Find(id);
    return sprite && sprite->SetModel(model);
}

bool Engine::SetEngineSpriteComponent(uint32_t id, int layer, const std::wstring& component,
                                      VKCOLOR colour) {
    Sprite* sprite = shownSprites_.Find(id);
    return sprite && sprite->SetComponent(layer, component, colour);
}

bool Engine::SetEngineSpriteLoc(uint32_t id, const CPOINT& location) {
    return WithSprite(id, [&](Sprite& sprite) { sprite.SetLocation(location); });
}

bool Engine::SetEngineSpriteDirection(uint32_t id, VKDIRECTION direction) {
    return WithSprite(id, [&](Sprite& sprite) { sprite.SetDirection(direction); });
}

bool Engine::SetEngineSpriteDirection(uint32_t id, const CPOINT& towards) {
    return WithSprite(id, [&](Sprite& sprite) { sprite.SetDirection(towards.x, towards.y); });
}

bool Engine::EnableEngineSpriteShadow(uint32_t id, bool enable) {
    return WithSprite(id, [&](Sprite& sprite) { sprite.EnableShadow(enable); });
}

bool Engine::SetEngineSpriteScale(uint32_t id, float scale) {
    return WithSprite(id, [&](Sprite& sprite) { sprite.SetScale(scale); });
}

// Keeps the animations of the default action in memory, since the sprite returns to it after each
// played action.
bool Engine::SetEngineSpriteDefaultAction(uint32_t id, const std::wstring& action) {
    Sprite* sprite = shownSprites_.Find(id);
    if (!sprite) return false;
    // Gives back the hold on the old default, so that holds do not pile up. This must come before
    // SetDefaultAction(), after which GetDefaultAction() would name the new action.
    sprite->ReleaseAction(sprite->GetDefaultAction());
    sprite->HoldAction(action);
    return sprite->SetDefaultAction(action, ACTION_LOAD_NOW, 1, false);
}

bool Engine::SetEngineSpriteAction(uint32_t id, const std::wstring& action) {
    Sprite* sprite = shownSprites_.Find(id);
    return sprite && sprite->PlayAction(action, ACTION_LOAD_NOW, 1);
}

IEffect* Engine::SetEngineSpriteDurativeEffect(uint32_t id, const std::wstring& effect,
                                               const CPOINT& offset, unsigned flags) {
    Sprite* sprite = shownSprites_.Find(id);
    return sprite ? sprite->SetDurativeEffect(effect, offset, flags) : nullptr;
}

// True whenever the sprite exists, whether or not it had this effect.
bool Engine::RemoveEngineSpriteDurativeEffect(uint32_t id, IEffect* effect) {
    return WithSprite(id, [&](Sprite& sprite) { sprite.RemoveDurativeEffect(effect); });
}

bool Engine::PlayEngineSpriteEffect(uint32_t id, const std::wstring& effect, const CPOINT& offset,
                                    int loops, unsigned flags, uint8_t soundType) {
    return WithSprite(
        id, [&](Sprite& sprite) { sprite.PlayEffect(effect, offset, loops, flags, soundType); });
}

// A result of 0 can be a real offset or an unknown id.
int Engine::GetEngineSpriteBubbleItemOffset(uint32_t id) {
    Sprite* sprite = shownSprites_.Find(id);
    return sprite ? sprite->GetBubbleItemOffset() : 0;
}

}  // namespace Vendrake
