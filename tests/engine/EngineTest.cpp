// Tests the engine's start-up, frames and input, with a game that records its calls.
#include "engine/Engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <map>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "engine/core/EngineInput.h"
#include "engine/core/IApp.h"
#include "engine/Env.h"
#include "engine/particles/PSParameter.h"
#include "engine/render/IParticleManager.h"
#include "platform/Clock.h"
#include "platform/Director.h"
#include "platform/Flaws.h"
#include "tests/engine/ResourceRoot.h"
#include "tests/platform/GlTest.h"

namespace Vendrake {
namespace {

const std::map<unsigned, std::string> Inputs = {
    {INPUT_TOUCH_BEGAN, "began"}, {INPUT_TOUCH_MOVED, "moved"},
    {INPUT_TOUCH_ENDED, "ended"}, {INPUT_LONG_PRESS, "longPress"},
    {INPUT_CLICK, "click"},       {INPUT_DOUBLE_CLICK, "doubleClick"},
    {INPUT_SLIDE, "slide"},       {INPUT_DRAG, "drag"},
};

// Writes the calls whose order matters as words with a trailing space into `heard`, so a test
// compares a whole frame as one string. Progress and cancelled touches are kept apart and do not
// show up there.
struct Game : IApp {
    int OnInit(int step) override {
        heard << "init" << step << ' ';
        // Step 1 fails in each start that gets so far, and the start must go on with step 2 all
        // the same.
        if (step == 1) throw std::runtime_error("expected by the test");
        return 0;
    }
    void OnExit() override { heard << "exit "; }
    void OnTick(int, int delta) override { heard << "tick" << delta << ' '; }
    void OnRenderUI(int) override {
        if (draw) draw();
    }
    void OnRenderInit(int, int current, int total) override {
        progress.emplace_back(current, total);
    }
    void applicationEnterForeground() override { heard << "foreground "; }
    void applicationDidEnterBackground() override { heard << "background "; }
    int OnWindowsMessage(unsigned detail, unsigned code, int x, int y) override {
        heard << Inputs.at(code);
        if (detail != 0) heard << ':' << detail;
        heard << '@' << x << ',' << y << ' ';
        return answer;
    }
    void OnTouchCancelled() override { ++cancelled; }
    std::string take() {
        std::string text = heard.str();
        heard.str("");
        return text;
    }

    std::ostringstream heard;
    std::vector<std::pair<int, int>> progress;
    int answer = 2;
    int cancelled = 0;
    std::function<void()> draw;
};

// A screen of 40 x 64 pixels. The game leaves a border of 2 pixels above and below.
struct Adapter : iadapter {
    bool init() override { return true; }
    int get_screen_w() override { return 40; }
    int get_screen_h() override { return 64; }
    // 640 units over 40 pixels, and 960 over 60, make 16 logic units per pixel in both directions.
    // With the border of 2, the pixel (x, y) is the logic point (16 * x, 16 * (y - 2)). The
    // expected coordinates below follow from this.
    int get_logic_w() override { return 640; }
    int get_logic_h() override { return 960; }
    int get_display_x() override { return 0; }
    int get_display_y() override { return 2; }
    int get_display_w() override { return width; }
    int get_display_h() override { return 60; }
    int GetScreenType() override { return 0; }
    int width = 40;
};

// Drives a real engine frame by frame with a manual clock. A test writes its files first, then
// calls run(), and then compares what frame() returns, because the engine reads mounts and models
// while it starts.
class EngineTest : public platform::GlTest {
protected:
    void SetUp() override {
        GlTest::SetUp();
        platform::GlView::shared()->setFrameSize(40, 64);
        engine.SetAdapter(&adapter);
    }
    void TearDown() override {
        director.runWithScene(nullptr);
        GlTest::TearDown();
    }
    // Starts the engine with a game that has `steps` start-up steps. Runs frames until the engine's
    // own steps are done; those of the game are still to come.
    bool run(int steps) {
        // A refused start ends here. Otherwise each frame() below also empties the game's log, so
        // a test sees only what comes after run().
        if (!engine.Run(parameterFor(steps))) return false;
        while (!engine.GetWorld()) frame();
        return true;
    }
    EngineParameter parameterFor(int steps) {
        EngineParameter parameter;
        parameter.application = &game;
        parameter.applicationStepCount = steps;
        return parameter;
    }
    // Moves the clock first and draws then, so the default of 0.02 seconds is heard as tick20 in
    // the same frame. The result also holds what the game heard since the last frame, such as the
    // word of an Exit() in between.
    std::string frame(double seconds = 0.02) {
        clock.advance(seconds);
        director.drawFrame();
        return game.take();
    }
    // Lets the engine find the files of one folder in artres under a path of the same name. It
    // writes the whole mount file, so a second call replaces the first, and it must come before
    // run().
    void mount(const std::string& folder) const {
        resources.write("artres/cfg/mount_ios.xml", "<mounts><mount dir=\"/" + folder +
                                                        "\" device=\"/knrp/" + folder +
                                                        "\" mt=\"2\"/></mounts>");
    }
    void writePng(const std::string& name, const platform::Picture& picture) const {
        const std::vector<uint8_t> png = platform::encodePng(picture);
        resources.write(name, {png.begin(), png.end()});
    }
    void save(const std::string& name, const PObject& object) const {
        XBuffer file;
        object.SaveToMem(file);
        resources.write(name, {file.constbegin(), file.constend()});
    }

    // Members are destroyed in reverse order. `engine` comes last, so it goes while the game, the
    // adapter and the clock still exist.
    ResourceRoot resources;
    platform::ManualClock clock;
    platform::Director& director = platform::Director::instance();
    Game game;
    Adapter adapter;
    Engine engine;
};

TEST_F(EngineTest, StartsStepByStepAndThenTicks) {
    EXPECT_FALSE(engine.Run({})) << "without a game";
    EXPECT_EQ(frame(), "");
    director.setOpenGLView(nullptr);
    platform::FlawWatcher flaws;
    ASSERT_TRUE(run(3));
    EXPECT_THAT(flaws.take().at(0).text, testing::HasSubstr("models.xml"));
    EXPECT_EQ(director.openGLView(), platform::GlView::shared().get());
    EXPECT_TRUE(engine.GetEngineLayer());
    EXPECT_NEAR(director.animationInterval(), 1.0 / 45, 1e-6);
    EXPECT_EQ(frame(), "init0 ");
    EXPECT_EQ(frame(), "init1 ");
    EXPECT_EQ(frame(), "init2 ") << "although the step before failed";
    EXPECT_EQ(frame(), "tick20 ") << "the start takes none of the game's time";
    engine.SetGameTimeSpeedScale(0.5f);
    EXPECT_EQ(frame(), "tick10 ");
    // A frame in which no time has passed makes no tick, and neither does a negative speed.
    EXPECT_EQ(frame(0), "");
    engine.SetGameTimeSpeedScale(-1);
    EXPECT_EQ(frame(), "");
    // The huge factor must not overflow the int of OnTick: the frame is cut to 1,000,000,000 ms. A
    // long frame comes as two ticks, the last one of 1 ms, hence 999999999 and 1.
    engine.SetGameTimeSpeedScale(1e30f);
    EXPECT_EQ(frame(), "tick999999999 tick1 ");
    EXPECT_TRUE(engine.Exit());
    EXPECT_FALSE(engine.GetAniManager() || engine.GetEffectManager());
    // Exit() itself called OnExit, so this frame only hands over the word, and no tick follows it.
    EXPECT_EQ(frame(), "exit ");
    EXPECT_TRUE(run(1));
    EXPECT_TRUE(engine.GetAniManager());
    EXPECT_EQ(frame(), "init0 ") << "a new start";
}

TEST_F(EngineTest, KnowsTheSpritesBeforeTheGameStarts) {
    mount("sprite");
    resources.write("artres/sprite/models.xml", "<r><model name=\"hero\" des=\"x\"/></r>");
    resources.write("artres/sprite/hero/layerdef.xml", "<r/>");
    ASSERT_TRUE(run(1));
    EXPECT_EQ(frame(), "init0 ");
    const uint32_t id = engine.CreateEngineSprite(L"");
    EXPECT_TRUE(engine.SetEngineSpriteModel(id, L"hero"));
    EXPECT_FALSE(engine.SetEngineSpriteModel(id, L"nobody"));
    EXPECT_FALSE(engine.SetEngineSpriteLoc(id + 1, {}));

    // This sprite is released at once and must not be counted. The two that remain are the one
    // with `id`, which has the hero model by now, and the one in the world.
    engine.ReleaseEngineSprite(engine.CreateEngineSprite(L"hero"));
    engine.GetWorld()->NewSprite(VKSPRITE_LAYER(2), L"hero");
    std::map<std::wstring, int> counts{{L"stale", 1}};
    engine.GetAllSpriteDetail(counts);
    EXPECT_EQ(counts, (std::map<std::wstring, int>{{L"hero", 2}}));
    EXPECT_EQ(engine.GetAllSpriteCount(), 2);
    engine.Exit();
    EXPECT_EQ(engine.GetAllSpriteCount(), 0);

    resources.write("artres/sprite/models.xml", "<r/>");
    ASSERT_TRUE(run(1));
    EXPECT_FALSE(engine.GetSpriteManager()->GetModel(L"hero")) << "that was in the first run";
    engine.Exit();
}

TEST_F(EngineTest, ASpriteOnTheScreenWearsComponentsAndPlaysActions) {
    mount("sprite");
    resources.write("artres/sprite/models.xml", "<r><model name=\"hero\" des=\"x\"/></r>");
    resources.write("artres/sprite/hero/layerdef.xml", "<r><layer id=\"1\" name=\"body\"/></r>");
    resources.write("artres/sprite/hero/body/body.xml", "<r><body name=\"bare\"/></r>");
    resources.write("artres/sprite/hero/action/action.xml",
                    "<r><action name=\"stand\"/><action name=\"hit\"/></r>");
    resources.write("artres/sprite/acttype.xml", "<r><t id=\"3\"><a name=\"hit\"/></t></r>");
    Action action;
    action.duration = 400;
    action.directions = 0xFF;
    action.layers = 1;
    action.frames.resize(1);
    for (int direction = 0; direction < 8; ++direction) action.frames[0].SetOrder(direction, {0});
    PAniPack pack;
    pack.layout = pack.frames = pack.parts = 1;
    pack.playTime = 400;
    pack.sections = {{{0, 0, 320, 320}, L"/0.png", {0, 0, 1, 1}, {}}};
    const platform::Rgba red{255, 0, 0, 255}, green{0, 255, 0, 255}, black{0, 0, 0, 255};
    for (const auto& [name, colour] : {std::pair("stand", red), {"hit", green}}) {
        const std::string animation = "hero/body/bare/" + std::string(name);
        save("artres/sprite/hero/action/" + std::string(name) + ".act", action);
        save("artres/sprite/" + animation + ".vpk", pack);
        writePng("artres/sprite/" + animation + "/0.png",
                 {platform::PixelFormat::Rgba8888, 1, 1, {colour.begin(), colour.end()}, {}});
    }
    ASSERT_TRUE(run(0));
    const uint32_t hero = engine.CreateEngineSprite(L"hero"), nobody = hero + 1;
    for (const uint32_t id : {hero, nobody}) {
        EXPECT_EQ(engine.SetEngineSpriteComponent(id, 0, L"bare", ~0u), id == hero);
        EXPECT_EQ(engine.SetEngineSpriteDefaultAction(id, L"stand"), id == hero);
        EXPECT_EQ(engine.SetEngineSpriteLoc(id, {320, 480}), id == hero);
    }
    game.draw = [&] { EXPECT_TRUE(engine.RendererEngineSprite(hero)); };
    // Takes pixels of the screen. (25, 40) is the logic point (400, 608), inside the square of 320
    // units that starts at the sprite's place (320, 480). (15, 40) has the logic x 240, to the
    // left of it, and stays black.
    const auto seen = [&](int x, int y) {
        frame();
        frame();
        return pixel(*engine.CaptureAll(), x, y);
    };
    EXPECT_EQ(seen(25, 40), red);
    EXPECT_EQ(seen(15, 40), black);
    // Unused pictures are kept for no time from here on, and the file of the red one is deleted.
    // Red can appear again only if the picture stayed in memory for the default action.
    engine.GetAniManager()->picturesKept = 0;
    std::filesystem::remove(resources.path / "artres/sprite/hero/body/bare/stand/0.png");
    EXPECT_FALSE(engine.SetEngineSpriteAction(nobody, L"hit"));
    EXPECT_TRUE(engine.SetEngineSpriteAction(hero, L"hit"));
    EXPECT_EQ(seen(25, 40), green);
    EXPECT_NE(engine.GetSpriteManager()->GetActionType(L"hit"), 0);

    ISprite& other = *engine.GetWorld()->NewSprite(VKSPRITE_LAYER(2), L"hero");
    other.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    EXPECT_TRUE(other.PlayAction(L"hit", ACTION_LOAD_NOW, 1));
    // Half a second is longer than the 400 ms of the action, so `hit` ends for both sprites and
    // the default action returns.
    frame(0.5);
    EXPECT_EQ(seen(25, 40), red) << "the action is over, and the default one still in memory";
    EXPECT_EQ(other.GetCurActionName(), L"") << "in the world too";

    // With another default action nothing holds the red picture any more. Going back to `stand`
    // would have to read the deleted file, so the place stays black.
    EXPECT_TRUE(engine.SetEngineSpriteDefaultAction(hero, L"hit"));
    EXPECT_EQ(seen(25, 40), green);
    engine.SetEngineSpriteDefaultAction(hero, L"stand");
    EXPECT_EQ(seen(25, 40), black) << "the former one was freed, and its file is gone";
    engine.Exit();
}

TEST_F(EngineTest, ItsOwnStepsCountInTheProgress) {
    mount("sprite");
    std::string models;
    for (int i = 0; i < 191; ++i)
        models += "<model name=\"m" + std::to_string(i) + "\" des=\"x\"/>";
    resources.write("artres/sprite/models.xml", "<r>" + models + "</r>");
    resources.write("artres/sprite/m190/layerdef.xml", "<r/>");
    // The engine adds 9 steps of its own to the 8 of the game, which makes 17. During the first
    // two, -1 is reported in place of the total; from step 3 on it is final.
    std::vector<std::pair<int, int>> expected{{1, -1}, {2, -1}};
    for (int step = 3; step <= 17; ++step) expected.emplace_back(step, 17);
    for (const char* start : {"first", "second"}) {
        game.progress.clear();
        ASSERT_TRUE(engine.Run(parameterFor(8)));
        for (int i = 0; i < 20; ++i) frame();
        EXPECT_EQ(game.progress, expected) << start;
        EXPECT_TRUE(engine.GetSpriteManager()->GetModel(L"m190"));
        engine.Exit();
    }
}

TEST_F(EngineTest, MayBeEndedByTheListenerOfAnEffect) {
    mount("effect");
    resources.write("artres/effect/geffect/short.efct.xml", "<effect total_frames=\"0\"/>");
    // Ends the engine from inside a callback of one of its own effects. The effect must stay alive
    // until OnEnd has returned, which the order of the words shows: exit, returned, deleted. The
    // listener is a local of the test and the engine lives longer, so both effects have to be gone
    // before the test returns.
    struct Quitter : IEffectNotify {
        void OnEnd(IEffect*) override {
            engine->Exit();
            game->heard << "returned ";
        }
        void OnDelete(IEffect*) override { game->heard << "deleted "; }
        IEngine* engine;
        Game* game;
    } quitter;
    quitter.engine = &engine;
    quitter.game = &game;
    ASSERT_TRUE(run(0));
    auto unused = engine.GetEffectManager()->CreateEffect(L"geffect/short", false);
    unused->AddNotify(&quitter);
    engine.GetEffectManager()->DeleteLater(std::move(unused));
    EXPECT_EQ(frame(), "deleted tick20 ");
    engine.CreateEffect(L"geffect/short", false)->AddNotify(&quitter);
    frame();
    EXPECT_EQ(frame(), "tick20 exit returned deleted ");
    EXPECT_FALSE(engine.GetWorld());
}

TEST_F(EngineTest, TheFacadeReachesEachSettingWhereItLives) {
    Env facade(engine);
    IEnv& env = facade;
    EXPECT_FALSE(env.EnableRenderDuringLoading(false)) << "without a world";
    // Set before the start, this value has no effect: after run() the default of 20'000 holds.
    // Once the engine runs, a new value is kept, as further down with 9.
    env.SetAniPicGCTime(5);
    ASSERT_TRUE(run(0));
    EXPECT_TRUE(env.EnableRenderDuringLoading(false));
    EXPECT_FALSE(env.IsRenderDuringLoading());
    EXPECT_EQ(env.GetAniPicGCTime(), 20'000);
    env.SetAniVpkGCTime(5);
    EXPECT_EQ(engine.GetAniManager()->packsKept, 5);
    const ConfigManager& config = *engine.GetConfigManager();
    // Both values in turn, so that a setter that ignores its argument is noticed. Three of the
    // flags are read from the ConfigManager to see that the facade passed them on.
    for (const bool isOn : {false, true}) {
        env.SetEnableWade(isOn);
        env.ShowMapGrid(isOn);
        env.ShowSpritePath(isOn);
        env.ShowSpriteTrail(isOn);
        for (const bool isSeenOn : {env.IsEnableWade(), config.IsShowMazeGrid(),
                                    config.IsShowSpritePath(), config.IsShowSpriteTrail()})
            EXPECT_EQ(isSeenOn, isOn);
    }
    env.SetActionSoundType(L"hit", 3);
    EXPECT_EQ(env.GetActionSoundType(L"hit"), 3);
    EXPECT_EQ(env.GetActionSoundType(L"walk"), 0);
    env.SetMapMazeMask(6);
    EXPECT_EQ(config.GetMazeMask(), 6u);
    env.SetTaskExecuteTime(VKWINDOW_STATE(1), 7);
    EXPECT_EQ(engine.GetTaskExecuteTime(VKWINDOW_STATE(1)), 7);
    env.SetIOUpdateExecuteTime(8);
    EXPECT_EQ(engine.GetFileIOManager()->updateExecuteTime, 8);
    env.SetAniPicGCTime(9);
    EXPECT_EQ(engine.GetAniManager()->picturesKept, 9);
    env.SetUnloadMapBGSoundFadeOutTime(-4);
    EXPECT_EQ(env.GetUnloadMapBGSoundFadeOutTime(), 0);

    EXPECT_TRUE(env.TestConsoleInfo(1u << 31));
    env.SetConsoleInfo(1u << 31, false);
    EXPECT_FALSE(env.TestConsoleInfo(1u << 31));
    EXPECT_TRUE(env.TestConsoleInfo(1u << 30));
    // 35, 5 and -1 are outside their ranges and must change nothing. 35 is 32 + 3, so a shift that
    // wraps at 32 bits would switch on 3, which is expected to be off.
    env.SetFrameStateInfo(35, true);
    env.SetFrameStateInfo(4, true);
    env.SetFrameStateColor(5, 1);
    env.SetControlFPS(VKWINDOW_STATE(-1), 1);
    EXPECT_TRUE(env.TestFrameStateInfo(2));
    EXPECT_FALSE(env.TestFrameStateInfo(3));
    EXPECT_TRUE(env.TestFrameStateInfo(4));
    EXPECT_EQ(env.GetFrameStateColor(1), 0xFFFF0000);
    EXPECT_EQ(env.GetFrameStateColor(5), 0u);
    env.SetFrameStateColor(3, 0xFF102030);
    EXPECT_EQ(env.GetFrameStateColor(3), 0xFF102030);
    EXPECT_EQ(env.GetControlFPS(VKWINDOW_STATE(2)), 30);
    env.SetControlFPS(VKWINDOW_STATE(2), 25);
    EXPECT_EQ(env.GetControlFPS(VKWINDOW_STATE(2)), 25);
}

TEST_F(EngineTest, ReadsInTheBackgroundOnlyIfTheGameWantsThat) {
    for (const bool isWanted : {true, false}) {
        EngineParameter parameter = parameterFor(0);
        parameter.asyncRead = isWanted;
        ASSERT_TRUE(engine.Run(parameter));
        EXPECT_EQ(engine.IsAsyncRead(), isWanted);
        engine.Exit();
        frame();
    }
}

TEST_F(EngineTest, WorkInTheBackgroundIsCompletedByTheNextFrame) {
    // Execute is for the worker, while OnReady is called in a frame. That is why OnReady may write
    // to the game's log without a lock.
    struct Work : Executor::Task {
        explicit Work(Game& game) : game(game) {}
        void Execute() override {}
        void OnReady() override { game.heard << "ready "; }
        Game& game;
    };
    run(0);
    engine.GetFileIOManager()->AddTask(std::make_shared<Work>(game));
    // Without the wait the frame might come before Execute has run, and the result would depend on
    // the threads.
    engine.GetFileIOManager()->WaitUntilIdle();
    EXPECT_EQ(frame(), "ready tick20 ");
}

TEST_F(EngineTest, ReportsOnlyPicturesThatAreDamaged) {
    writePng("artres/cfg/good.png", {platform::PixelFormat::Rgba8888, 1, 1, {255, 0, 0, 255}, {}});
    resources.write("artres/cfg/bad.png", "no picture");
    run(0);
    platform::FlawWatcher flaws;
    EXPECT_NE(engine.GetRenderer()->LoadPicture(L"/knrp/cfg/good.png"), 0);
    EXPECT_TRUE(flaws.take().empty());
    EXPECT_EQ(engine.GetRenderer()->LoadPicture(L"/knrp/cfg/bad.png"), 0);
    EXPECT_EQ(flaws.take().at(0).text, "the file /knrp/cfg/bad.png is damaged");
}

TEST_F(EngineTest, APictureOfTheScreenIsOpaque) {
    run(0);
    const int picture = engine.GetRenderer()->NewPicture(1, 1);
    constexpr uint8_t Veil[] = {255, 0, 0, 128};
    engine.GetRenderer()->SetPictureData(picture, Veil, 4, nullptr);
    game.draw = [&] { engine.GetRenderer()->DrawPicture(picture, {0, 0, 640, 960}); };
    frame();
    EXPECT_EQ(pixel(*engine.CaptureAll(), 10, 10), (platform::Rgba{128, 0, 0, 255}));
}

TEST_F(EngineTest, StandsStillWithoutItsResources) {
    std::filesystem::remove(resources.path / "artres/cfg/mount_ios.xml");
    std::string told;
    resources.java.add("com/kestrom/orvel/dravel/SystemUIUtil", "showDefaultAlert",
                       [&told](std::string text) { told = std::move(text); });
    EXPECT_FALSE(run(1));
    EXPECT_THAT(told, testing::HasSubstr((resources.path / "artres/cfg/mount_ios.xml").string()));
    EXPECT_EQ(frame(), "");
    resources.write("artres/cfg/mount_ios.xml", "<mounts/>");
    EXPECT_TRUE(run(1)) << "the failed start has left nothing behind";
}

TEST_F(EngineTest, TheProcessMayEndWithoutAnyWarning) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    struct Reader : Executor::Task {
        // The 2000 reads keep the worker busy while the process ends. The words on stderr come
        // last, so they appear only if the exit waits for the task.
        void Execute() override {
            hasBegun = true;
            XBuffer file;
            for (int i = 0; i < 2000; ++i)
                FileIOManager::GetFileImage(L"/knrp/cfg/mount_ios.xml", file);
            std::fputs("the task in hand is done", stderr);
        }
        void OnReady() override {}
        std::atomic<bool> hasBegun{false};
    };
    const auto playAndLeave = [this] {
        EngineParameter parameter;
        parameter.application = &game;
        // Uses the shared engine, not the one of the fixture: std::exit destroys static objects
        // but does not unwind the stack, so the fixture's engine would not be taken down.
        GetEngine()->SetAdapter(&adapter);
        if (!GetEngine()->Run(parameter)) std::exit(1);
        frame();
        const auto reader = std::make_shared<Reader>();
        GetEngine()->GetFileIOManager()->AddTask(reader);
        while (!reader->hasBegun) std::this_thread::yield();
        // The exit may come only when the task has begun. A task still waiting in the queue might
        // be dropped, and its words would be missing.
        std::exit(0);
    };
    EXPECT_EXIT(playAndLeave(), testing::ExitedWithCode(0), "the task in hand is done");
}

TEST_F(EngineTest, StandsStillInTheBackground) {
    run(0);
    auto& application = *platform::Application::current();
    application.applicationDidEnterBackground();
    // No tick comes in the background, though 20 ms go by. They are not lost: the first tick
    // afterwards has them together with its own, 20 + 20 = 40.
    EXPECT_EQ(frame(), "background ");
    application.applicationWillEnterForeground();
    EXPECT_EQ(frame(), "foreground tick40 ");
    director.runWithScene(nullptr);
    EXPECT_FALSE(engine.GetEngineLayer()) << "it has gone with its scene";
}

TEST_F(EngineTest, RunsTimersBeforeTheGameUntilTheyAreCancelled) {
    struct Timer : ITimer {
        explicit Timer(Game& game) : game(game) {}
        void OnTimer() override { game.heard << "timer "; }
        Game& game;
    } timer(game);
    run(0);
    // The timer is due after 50 ms: not at 40, but at 40 + 20 = 60, and it runs ahead of the tick
    // of that frame. The engine gets a plain pointer to a local object, so the timer has to be
    // cancelled before the test ends.
    EXPECT_TRUE(engine.ScheduleTimer(&timer, 50));
    EXPECT_EQ(frame(0.04), "tick40 ");
    EXPECT_EQ(frame(0.02), "timer tick20 ");
    EXPECT_TRUE(engine.CancelTimer(&timer));
    EXPECT_EQ(frame(0.06), "tick60 ");
}

TEST_F(EngineTest, RunsTasksOfAnyThreadOnceAndInOrder) {
    struct Task : IRunnable {
        explicit Task(std::function<void()> work) : work(std::move(work)) {}
        void Run() override { work(); }
        std::function<void()> work;
    };
    run(0);
    const auto put = [this](std::function<void()> work) {
        engine.PutTask(std::make_unique<Task>(std::move(work)));
    };
    std::thread([&] {
        put([&] {
            game.heard << "first ";
            // A task put by a running task waits for the next frame; otherwise one that puts
            // itself again would never let the frame end.
            put([&] { game.heard << "later "; });
        });
        put([] { throw std::runtime_error("expected by the test"); });
        put([&] { game.heard << "second "; });
    }).join();
    engine.PutTask(nullptr);
    EXPECT_EQ(frame(), "first second tick20 ");
    EXPECT_EQ(frame(), "later tick20 ");
    EXPECT_EQ(frame(), "tick20 ");
    put([&] { game.heard << "during a call "; });
    // The minute is split into a long tick and one of 1 ms, and tasks run between the two. So the
    // task already finds the game's time up to date.
    EXPECT_EQ(frame(60), "tick59999 during a call tick1 ") << "it finds the time as it is";
    // The second Exit() also returns true but does not call OnExit again. The task that is still
    // queued is dropped, and the frame has no tick.
    put([&] {
        for (int i = 0; i < 2; ++i) EXPECT_TRUE(engine.Exit());
    });
    put([&] { game.heard << "too late "; });
    EXPECT_EQ(frame(), "exit ");
}

TEST_F(EngineTest, DrawsInLogicCoordinatesIntoTheDisplayRectangle) {
    run(0);
    const int picture = engine.GetRenderer()->NewPicture(1, 1);
    constexpr uint8_t Colour[] = {255, 0, 0, 255};
    engine.GetRenderer()->SetPictureData(picture, Colour, 4, nullptr);
    // Half of the logic size covers the pixels 0 to 19 across and, below the border, 2 to 31 down.
    // The points tested are two opposite corners inside, then one pixel above, to the right and
    // below.
    game.draw = [&] { engine.GetRenderer()->DrawPicture(picture, {0, 0, 320, 480}); };
    frame();
    const platform::Picture seen = *engine.CaptureAll();
    const platform::Rgba red{255, 0, 0, 255}, black{0, 0, 0, 255};
    EXPECT_EQ(pixel(seen, 0, 2), red);
    EXPECT_EQ(pixel(seen, 19, 31), red);
    for (const auto& [x, y] : {std::pair(0, 1), {20, 31}, {19, 32}})
        EXPECT_EQ(pixel(seen, x, y), black) << x << ',' << y;
}

TEST_F(EngineTest, DrawsTheWorldBehindTheGame) {
    mount("map");
    resources.write("artres/map/tiles/pro.xml", "<r><big><item key=\"1\" name=\"red\"/></big></r>");
    writePng("artres/map/tiles/bigtile/red/0.png",
             {platform::PixelFormat::Rgba8888, 1, 1, {255, 0, 0, 255}, {}});
    PMap map;
    map.Init(1024, 1024);
    // 1 << 5 refers to the tile with the key 1 from pro.xml. Only the first cell gets a tile, so
    // the far corner of the screen keeps another colour.
    map.ground.big[0] = 1 << 5;
    save("artres/map/field/map.rmp", map);

    ASSERT_TRUE(run(0));
    frame();
    EXPECT_EQ(engine.CaptureWorld(), 0) << "without a map";
    VKLoadmapParam start;
    ASSERT_TRUE(engine.GetWorld()->LoadMap(L"field", L"", &start, false));
    frame();
    const platform::Rgba red{255, 0, 0, 255};
    EXPECT_EQ(pixel(*engine.CaptureAll(), 10, 10), red);

    // The world is captured before the map goes, and the picture must still show the tile
    // afterwards, so it cannot depend on the loaded map.
    const int world = engine.CaptureWorld();
    engine.GetWorld()->UnloadMap();
    game.draw = [&] { engine.GetRenderer()->DrawPicture(world, {0, 0, 640, 960}); };
    frame();
    EXPECT_EQ(pixel(*engine.CaptureAll(), 10, 10), red);
    EXPECT_NE(pixel(*engine.CaptureAll(), 39, 60), red) << "beyond the tile";
    engine.Exit();
}

// The pictures of these particles are drawn into a texture, whose pixels are lost with the context.
// They are half transparent, so only half of their red is added to the screen.
TEST_F(EngineTest, ParticlesComeBackAfterTheContextWasLost) {
    mount("effect");
    writePng("artres/effect/particle/texture/red.png",
             {platform::PixelFormat::Rgba8888,
              2,
              2,
              {255, 0, 0, 128, 255, 0, 0, 128, 255, 0, 0, 128, 255, 0, 0, 128},
              {}});
    // The description is written with two bytes for a character. A zero byte follows each one,
    // which is UTF-16 in little-endian order for plain ASCII.
    std::string description;
    for (const char unit :
         std::string("[ParticleSystem 3.00]\nTextureNum=2\nTexture0=red.png\nTexture1=red.png\n"
                     "bEmitterType=0\nnSysMaxParticles=1\nfSpeedMax=0\nfPSLzoom=2000\n"
                     "nParColorStrtG=255\nnParColorStrtB=255\nnParColorEndG=255\n"
                     "nParColorEndB=255\nnParAlphaMid=255\nnParAlphaEnd=255\n"
                     "nDestBlendMode=3\n"))
        description += {unit, '\0'};
    resources.write("artres/effect/particle/psl/red.psl", description);
    ASSERT_TRUE(run(0));
    IParticleManager& particles = *engine.GetRenderer()->GetParticleManager();
    const int system = particles.CreateParticleSystem(L"red", {}, true, false);
    ASSERT_TRUE(particles.UpdateParticleSystem(system, 0));
    game.draw = [&] { particles.RenderParticleSystem(system, true, true); };
    for (int i = 0; i < 2; ++i) {
        frame();
        EXPECT_EQ(pixel(*engine.CaptureAll(), 20, 30), (platform::Rgba{128, 0, 0, 255})) << i;
        ASSERT_TRUE(window->loseContext());
        EXPECT_TRUE(engine.GetRenderer()->OnResetDevice());
    }
    engine.Exit();
}

TEST_F(EngineTest, TouchesAndGesturesAreMessagesInLogicCoordinates) {
    run(0);
    platform::GlView& view = *platform::GlView::shared();
    // 10 * 16 = 160, and the pixel row 2 is the first of the display, hence 0. Nothing moves the
    // clock between the two taps, so the second is a double click, which replaces the click.
    view.touchBegan(0, 10, 2);
    view.touchEnded(0, 10, 2);
    EXPECT_EQ(game.take(), "began@160,0 ended@160,0 click@160,0 ");
    view.touchBegan(0, 10, 2);
    view.touchEnded(0, 10, 2);
    EXPECT_EQ(game.take(), "began@160,0 ended@160,0 doubleClick@160,0 ");

    view.touchBegan(0, 10, 2);
    view.touchMoved(0, 10, 4);
    view.touchCancelled(0, 10, 4);
    EXPECT_EQ(game.take(), "began@160,0 moved@160,32 drag:1@160,32 ")
        << "2 pixels are 32 of the game, and a cancelled drag has no end";
    EXPECT_EQ(game.cancelled, 1);

    clock.advance(1);
    // A touch in the border gets a negative place: (0 - 2) * 16 = -32. Then 32 becomes 480 and 42
    // becomes 640. The detail of the drag is 1 while it goes on and 3 at its end, where the quick
    // movement also counts as a slide.
    view.touchBegan(0, 0, 0);
    clock.advance(0.05);
    view.touchMoved(0, 0, 32);
    view.touchEnded(0, 0, 42);
    EXPECT_EQ(game.take(),
              "began@0,-32 moved@0,480 drag:1@0,480 ended@0,640 drag:3@0,640 slide:8@0,640 ");

    view.touchBegan(0, 40, 2);
    game.take();
    // The ticks add up to 3150 ms, because no frame was drawn since the clock moved by 1 and 0.05
    // seconds: 1000 + 50 + 2100. The long press comes ahead of them.
    EXPECT_EQ(frame(2.1), "longPress@640,0 tick3149 tick1 ");
    view.touchCancelled(0, 40, 2);

    adapter.width = 0;
    view.touchBegan(0, 1, 1);
    EXPECT_EQ(game.take(), "") << "before there is a display";
}

TEST_F(EngineTest, OneFingerPlaysTheNewestOnTheGame) {
    run(0);
    platform::GlView& view = *platform::GlView::shared();
    view.touchBegan(0, 10, 2);
    game.take();
    // The second finger takes over: from here on the moves and the end of the first are silent,
    // and only the second's end is told.
    view.touchBegan(1, 20, 2);
    view.touchMoved(0, 10, 22);
    EXPECT_EQ(frame(3), "began@320,0 tick2999 tick1 ")
        << "the former is neither a drag nor a long press";
    view.touchEnded(1, 20, 2);
    view.touchEnded(0, 10, 22);
    EXPECT_EQ(game.take(), "ended@320,0 ");

    view.touchBegan(0, 10, 2);
    // Pixel 63 is (63 - 2) * 16 = 976, beyond the 960 units of the display. Such a finger does not
    // take over, not even when it later moves to 50, inside the display, so the first one still
    // gets its click.
    view.touchBegan(1, 10, 63);
    view.touchMoved(1, 10, 50);
    view.touchEnded(0, 10, 2);
    EXPECT_EQ(game.take(), "began@160,0 ended@160,0 click@160,0 ") << "a hand in the border";
    view.touchEnded(1, 10, 50);

    view.touchBegan(0, 10, 2);
    view.touchBegan(1, 20, 2);
    game.take();
    // Naming one finger cancels both: the later end of the other is silent, and the game hears of
    // one cancellation.
    view.touchCancelled(0, 0, 0);
    view.touchEnded(1, 20, 2);
    EXPECT_EQ(game.take(), "") << "the system takes all fingers, and names one";
    EXPECT_EQ(game.cancelled, 1);
}

// One pixel of the screen is 16 logic units wide, so the game gets a touch at 20 as 320.
TEST_F(EngineTest, AFingerThatMovesIsNotDisturbedByAnother) {
    run(0);
    platform::GlView& view = *platform::GlView::shared();
    const auto brush = [&] {
        game.take();
        view.touchBegan(1, 20, 2);
        view.touchEnded(1, 20, 2);
        return game.take();
    };
    view.touchBegan(0, 10, 2);
    view.touchMoved(0, 10, 22);
    clock.advance(0.2);
    EXPECT_EQ(brush(), "");
    // 0.2 pixels are about 3 logic units, too little to count as moving. The last real movement is
    // 0.4 seconds old when the second finger comes, and now it is heard.
    view.touchMoved(0, 10, 22.2F);
    clock.advance(0.2);
    EXPECT_EQ(brush(), "began@320,0 ended@320,0 ") << "a thumb that only trembles takes no tap";
    view.touchEnded(0, 10, 22);

    view.touchBegan(0, 10, 2);
    EXPECT_EQ(brush(), "began@320,0 ended@320,0 ") << "two thumbs in turn";
}

TEST_F(EngineTest, TwoFingersDrawInTurnThoughOneComesBeforeTheOtherHasGone) {
    run(0);
    platform::GlView& view = *platform::GlView::shared();
    view.touchBegan(0, 10, 2);
    view.touchMoved(0, 10, 22);
    // The second finger lands while the first still draws, so it is held back, and its small moves
    // stay silent even after the first has gone. At pixel 12, ten pixels from its start, it is
    // accepted, and the game is then told of the touch at its original place: began@320,0 and then
    // moved@320,160.
    view.touchBegan(1, 20, 2);
    view.touchMoved(1, 20, 4);
    view.touchEnded(0, 10, 22);
    game.take();
    view.touchMoved(1, 20, 3);
    EXPECT_EQ(game.take(), "") << "it may only brush the screen";
    view.touchMoved(1, 20, 12);
    clock.advance(1);
    view.touchMoved(1, 20, 22);
    view.touchEnded(1, 20, 22);
    EXPECT_EQ(game.take(), "began@320,0 moved@320,160 moved@320,320 ended@320,320 ");
}

TEST_F(EngineTest, TellsWhetherAMessageWasTaken) {
    EXPECT_EQ(engine.OnWindowsMessage(0, 0, 0, 0), 0) << "without a game";
    run(0);
    // The answer is read as bits: 2 and 3 contain the bit 2 and count as taken, 0 and 1 do not.
    for (const auto& [answer, taken] : {std::pair(0, 0), {1, 0}, {2, 1}, {3, 1}}) {
        game.answer = answer;
        EXPECT_EQ(engine.OnWindowsMessage(0, 0, 0, 0), taken);
    }
}

}  // namespace
}  // namespace Vendrake
