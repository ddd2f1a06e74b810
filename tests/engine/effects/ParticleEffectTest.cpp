// Particle systems as effects: what they pass to the particle manager. Also tests how effects of
// all kinds load in the background.
#include <mutex>
#include <thread>

#include "engine/effects/EngineEffects.h"
#include "engine/effects/GEffect.h"
#include "engine/effects/IParticleEffect.h"
#include "engine/particles/PSParameter.h"
#include "engine/render/IParticleManager.h"
#include "engine/sprites/SpriteEffects.h"
#include "tests/engine/effects/EffectStage.h"
#include "tests/engine/particles/ParticleStage.h"

namespace Vendrake {
namespace {

// A fake manager. By default, its systems live 3 seconds, and particles up to 2.
class Particles : public IParticleManager {
public:
    // What the manager was told about one system. The tests read it to see what the effect passed
    // on.
    struct System {
        std::wstring name;
        PSParameter parameter;
        float seconds = 0;  // since it began or was reset
        ParticleLoadingNotify* notify = nullptr;
    };
    // By number. A number that is not in here makes at() throw, so a test fails if an effect uses
    // a system that it has deleted.
    std::map<int, System> systems;
    // With 0 the effects play at once. Tests set EFFECT_MISSING to let loading fail, or
    // EFFECT_LOADING to let the effects wait for a call of the listener kept in the system.
    int resource = 0;  // the result of EnsureParticleSystemResouce()
    bool wasAskedLater = false;
    // Counts only calls that pass a whole PSParameter.
    int changes = 0;
    int drawn = 0;
    int released = 0;

    int CreateParticleSystem(const std::wstring& name, const PSParameter& parameter, bool,
                             bool) override {
        // 0 is the answer for a failure, and CreateEffect() then returns no effect. Real numbers
        // start at 1, since the counter is raised before its use, and none is given out twice.
        if (name.find(L"missing") != std::wstring::npos) return 0;
        systems[++last_] = {name, parameter};
        return last_;
    }
    bool LoadPSLFromMem(const XBuffer&, PSL&) override { return false; }
    bool DeleteParticleSystem(int system) override { return systems.erase(system) > 0; }
    bool ResetParticleSystem(int system) override { return systems.at(system).seconds = 0, true; }
    int EnsureParticleSystemResouce(int system, bool async,
                                    ParticleLoadingNotify* notify) override {
        wasAskedLater = async;
        // Kept so that a test can report later, in an order of its choice, whether the files have
        // come.
        systems.at(system).notify = notify;
        return resource;
    }
    bool UpdateParticleSystem(int system, float seconds) override {
        return systems.at(system).seconds += seconds, true;
    }
    bool RenderParticleSystem(int, bool, bool) override { return ++drawn; }
    bool ModifyParticleSystem(int system, const PSParameter& parameter) override {
        ++changes;
        return systems.at(system).parameter = parameter, true;
    }
    // Replaces only the PSModifyParam part of the stored parameters and leaves the rest, such as
    // life and cycle, as it was.
    bool ModifyParticleSystem(int system, const PSModifyParam& parameter) override {
        return static_cast<PSModifyParam&>(systems.at(system).parameter) = parameter, true;
    }
    PSINFO GetParticleSystemInfo(int) const override { return {}; }
    float GetSysLife(int system) const override {
        // A life of -1 stands for the one in the description of the system, here 3 seconds. With
        // the 2 seconds of the last particles, a default pass takes 5000 ms.
        const float life = systems.at(system).parameter.life;
        return life == -1 ? 3 : life;
    }
    float GetParticleMaxLife(int) const override { return 2; }

    // clang-format off
    bool ReleaseParticleSystemRes(int) override { return ++released; }
    // The methods from here on keep no record, and mostly answer with nothing or a refusal.
    void RenderParticleSystemByLayer(int) override {}
    void SetStopFlag(int, bool) override {}
    bool SetKeyPointIndex(int, int) override { return false; }
    bool InsertParticleNotify(int, IParticleNotify*) override { return false; }
    bool RemoveParticleNotify(int, IParticleNotify*) override { return false; }
    int GetParticleSystemCount() const override { return 0; }
    int GetTotalNumActiveParticles() const override { return 0; }
    int GetNumActiveParticles(int) const override { return 0; }
    PSModifyParam* GetParticleSystemParameter(int) override { return nullptr; }
    // An arbitrary number that a test finds again through the effect, which proves that the effect
    // asks the manager.
    int GetEffectBindType(int) const override { return 7; }
    bool SetSpecialPsTexture(int, int, float, float) override { return false; }
    int GetSpecialPSTextureHandle(int) const override { return 0; }
    bool SetSpecialPsScale(int, float, float) override { return false; }
    bool SetSilentTime(int, float) override { return false; }
    void OnViewportUpdate(const CRECT&) override {}
    void SetParticlePath(const std::wstring&) override {}
    void SetLogPath(const std::wstring&) override {}
    void SetSystemConfig(int) override {}
    int GetLastError() const override { return 0; }
    void GarbageCollect() override {}
    void SetGCParam(float, float) override {}
    void OnResetDevice() override {}
    void ClearAllResouce() override {}
    // clang-format on

private:
    int last_ = 0;
};

class ParticleEffectTest : public EffectStage {
protected:
    ParticleEffectTest() { renderer.particles = &particles; }
    // The fake manager is a member of this class and is destroyed before the effect manager in the
    // base class. Parts that wait there for the next tick to be deleted still need it, so the tick
    // comes first.
    ~ParticleEffectTest() override { effects.OnTick(); }
    // The system with the lowest number. There must be at least one, and it is the one meant as
    // long as a test has a single effect alive.
    Particles::System& system() { return particles.systems.begin()->second; }

    Particles particles;
};

// The folder is cut off the front while the ending stays: "particle/psl/smoke.psl" becomes
// "smoke.psl". "parts/smoke" merely starts with similar letters and is passed on whole.
TEST_F(ParticleEffectTest, TheFolderOfAllParticlesIsNoPartOfTheirName) {
    for (const auto& [name, known] : std::vector<std::pair<std::wstring, std::wstring>>{
             {L"particle/psl/smoke.psl", L"smoke.psl"},
             {L"parts/smoke", L"parts/smoke"},
             {L"par/particle/psl/smoke", L"psl/smoke"}}) {
        const auto effect = effects.CreateEffect(name, false);
        // The effect of the previous round has taken its system along, so this one is the first in
        // the map.
        EXPECT_EQ(system().name, known);
    }
    EXPECT_TRUE(particles.systems.empty()) << "they go with their effects";
    EXPECT_FALSE(effects.CreateEffect(L"par/missing", false));
}

// Location and offset add up to the emitter, 100 + 0.5. Red is halved from 0x80 to 0x40, green
// stays 0x80, and blue, 0x80 * 9, stops at 0xFF.
TEST_F(ParticleEffectTest, TheSystemFollowsTheEffect) {
    const auto effect = Play(L"par/smoke", true);
    effect->SetLocation({100, 200});
    effect->SetOffset({0.5f, 0});
    effect->SetRotationRadian(2);
    effect->SetScale(3, 1);
    effect->SetVertexColor(0xFF808080);
    effect->Colorate({0.5f, 1, 9, 1});
    effect->Render(nullptr);
    EXPECT_EQ(particles.drawn, 0) << "before the first update";
    // The first update only starts the effect, so these 1000 ms are not passed on. The manager
    // counts in seconds, and the 500 ms that follow reach it as 0.5.
    effect->Update(1000);
    effect->Update(500);
    effect->Render(nullptr);
    EXPECT_EQ(particles.drawn, 1);
    EXPECT_EQ(system().seconds, 0.5f);
    // Refers to the stored parameters themselves, so the checks further down see each later
    // change.
    const PSParameter& parameter = system().parameter;
    EXPECT_EQ(parameter.emitter.x, 100.5f);
    EXPECT_EQ(parameter.emitter.y, 200);
    EXPECT_EQ(parameter.emitterAngle, 2);
    EXPECT_EQ(parameter.scale, 3);
    EXPECT_EQ(parameter.vertexColour, 0xFF4080FF);
    EXPECT_TRUE(parameter.cycle);

    particles.changes = 0;
    // Both are the values in force already. Setting them again must not bother the manager.
    effect->SetScreenCrood(false);
    effect->SetScaleType(EFFECT_SCALE_NONE);
    EXPECT_EQ(particles.changes, 0) << "nothing new";
    // True comes first, since false is what the effect has now. So both rounds are real changes.
    for (const bool isOnScreen : {true, false}) {
        effect->SetScreenCrood(isOnScreen);
        EXPECT_EQ(parameter.onScreen, isOnScreen);
    }
    for (const auto type : {EFFECT_SCALE_ALL, EFFECT_SCALE_NONE}) {
        effect->SetScaleType(type);
        EXPECT_EQ(parameter.positionScaleMode, type);
    }
    EXPECT_EQ(effect->GetRelBouningBox(), (CRECT{0, 0, 200, 200}));
    EXPECT_EQ(effect->GetEffectBindType(), 7);
}

// A pass is the life of the system plus the 2 seconds of its last particles: 3 + 2 gives 5000 ms.
// A play time is turned round the same way: 6000 ms leave a life of 4 seconds. For 500 ms nothing
// would be left, so the life becomes 0.1 seconds, and the pass takes 2100 ms.
TEST_F(ParticleEffectTest, PlaysAsOftenOrLongAsItIsTold) {
    struct Case {
        std::function<void(Effect&)> set;
        float life;
        bool cycle;
        int passTime;
        // age of the particle system after the pass; -1: the effect has ended
        float secondsAfterPass;
    };
    // Wraps a mode as a setter for the table. The conversion must succeed, since the effect is a
    // particle system.
    const auto mode = [](VKParticleEffectCycleMode mode) {
        return [mode](Effect& e) { EXPECT_TRUE(e.TryConvertToParticle()->SetCycleMode(mode)); };
    };
    // At the end of a pass that is followed by another, a system with a single life is reset and
    // has the age 0. One that cycles by itself is left running and is 5 seconds old.
    for (const auto& [set, life, cycle, passTime, secondsAfterPass] :
         std::vector<Case>{{[](Effect& e) { e.SetLoopNum(1); }, -1, false, 5000, -1},
                           {[](Effect& e) { e.SetLoopNum(2); }, -1, false, 5000, 0},
                           {[](Effect& e) { e.SetLoopNum(-1); }, -1, true, 5000, 5},
                           {[](Effect& e) { e.SetPlayTime(500); }, 0.1f, false, 2100, -1},
                           {[](Effect& e) { e.SetPlayTime(6000); }, 4, false, 6000, -1},
                           {mode(CYCLE_ENDLESS), -1, true, 5000, 5},
                           {mode(CYCLE_LIFE), -1, false, 5000, 0}}) {
        const auto effect = Play(L"par/smoke");
        set(*effect);
        EXPECT_EQ(system().parameter.life, life);
        EXPECT_EQ(system().parameter.cycle, cycle);
        EXPECT_EQ(effect->GetPlayOnceTime(), passTime);
        effect->Update(0);
        // One millisecond short of the pass it must still play. The next update completes the pass
        // exactly.
        EXPECT_TRUE(effect->Update(passTime - 1));
        EXPECT_EQ(effect->Update(1), secondsAfterPass >= 0);
        if (secondsAfterPass < 0) continue;
        EXPECT_NEAR(system().seconds, secondsAfterPass, 0.01);
        EXPECT_TRUE(effect->Update(passTime - 1)) << "the next pass is as long";
    }
}

// The refused call leaves the age of the system at half a second. Only Play() after a stop resets
// it, which shows before any further update.
TEST_F(ParticleEffectTest, PlayedAgainItBeginsAnew) {
    const auto effect = Play(L"par/smoke");
    effect->Update(0);
    effect->Update(500);
    EXPECT_FALSE(effect->Play()) << "it is still playing";
    EXPECT_EQ(system().seconds, 0.5f);
    effect->Stop();
    EXPECT_TRUE(effect->Play());
    EXPECT_EQ(system().seconds, 0);
}

// Effects made here are repeated until they are released. The system must not cycle by itself, or
// its life would have no end that could close a pass.
TEST_F(ParticleEffectTest, BesideTheWorldItsSystemLivesOnceInEachPass) {
    EngineEffects shown(*this);
    IEffect* effect = shown.Create(L"par/smoke", false);
    EXPECT_FALSE(system().parameter.cycle);
    shown.Release(effect);
}

// No pass is left to play, so even an update of 0 ms ends it.
TEST_F(ParticleEffectTest, WithoutAPassItEndsAtOnce) {
    const auto effect = Play(L"par/smoke");
    effect->SetLoopNum(0);
    EXPECT_FALSE(effect->Update(0));
    EXPECT_EQ(effect->GetPlayState(), EFFECT_STOPPED);
}

// While the effect plays, Release() does nothing: the manager is not called. After Stop() the
// files are given back once, and the effect has to be loaded again before it can play.
TEST_F(ParticleEffectTest, ItsFilesAreReleasedOnlyAfterItsEnd) {
    const auto effect = Play(L"par/smoke");
    effect->Release();
    EXPECT_EQ(particles.released, 0);
    effect->Stop();
    effect->Release();
    EXPECT_EQ(particles.released, 1);
    EXPECT_EQ(effect->GetPlayState(), EFFECT_NOT_LOADED);
}

// The parser of each kind has its own reading of values that make no sense. With -2 passes,
// animations and composites play once and particles without end. With mode 3, it is the animations
// that play without end, and the others play once.
TEST_F(ParticleEffectTest, EachKindOfPartReadsOddModesInItsOwnWay) {
    MakeComposite("inner", "", "");
    const struct {
        std::string part;
        int negativePasses, unknownMode;
    } cases[] = {{"ani/burn", 1, -1}, {"geffect/inner", 1, 1}, {"par/smoke", -1, 1}};
    for (const auto& c : cases) {
        const std::string clip = "<clip res_file='" + c.part + "' play_mode=";
        // Four clips with the same part: 0 has the negative number of passes, 1 the unknown mode,
        // 2 a proper number of passes and a position, and 3 a play time.
        MakeComposite("fire", "",
                      clip + "'1' loop_num='-2'/>" + clip + "'3'/>" + clip +
                          "'1' loop_num='4' rel_x='7'/>" + clip + "'2' play_time='500'/>");
        // Made directly, since the test needs GetClip() to look at the parts.
        GEffect whole(*this);
        ASSERT_EQ(whole.LoadEffect(L"geffect/fire"), 0);
        EXPECT_EQ(whole.GetClip(0)->GetEffect()->GetLoopNum(), c.negativePasses) << c.part;
        EXPECT_EQ(whole.GetClip(1)->GetEffect()->GetLoopNum(), c.unknownMode) << c.part;
        EXPECT_EQ(whole.GetClip(2)->GetEffect()->GetLoopNum(), 4) << c.part;
        EXPECT_EQ(whole.GetClip(2)->GetEffect()->GetLocation().x, 7) << c.part;
        EXPECT_EQ(whole.GetClip(3)->GetEffect()->GetPlayTime(), 500) << c.part;
    }
}

// A life can only be set while the system has one that ends. In the endless mode the call is
// refused, and CYCLE_NONE is no mode that can be chosen.
TEST_F(ParticleEffectTest, OnlyASingleLifeCanBeSet) {
    const auto effect = Play(L"par/smoke");
    IParticleEffect& particle = *effect->TryConvertToParticle();
    EXPECT_FALSE(particle.SetCycleMode(CYCLE_NONE));
    particle.SetCycleMode(CYCLE_ENDLESS);
    EXPECT_FALSE(particle.SetSysLife(9));
    particle.SetCycleMode(CYCLE_LIFE);
    EXPECT_TRUE(particle.SetSysLife(9));
    EXPECT_EQ(particle.GetSysLife(), 9);
}

TEST_F(ParticleEffectTest, IsStretchedBetweenTwoPoints) {
    // A life of -1 leaves the system its own single life, whereas 0 makes it cycle.
    for (const float life : {-1.f, 0.f}) {
        const auto chain = effects.CreateLinkedEffect(L"par/chain", {}, {}, life);
        EXPECT_EQ(system().parameter.cycle, life == 0);
    }
    // The location is the middle of the two ends, rounded to whole pixels: (1.5, 2.5) becomes (2,
    // 3).
    const auto effect = effects.CreateLinkedEffect(L"par/chain", {0, 0}, {3, 5}, 1);
    EXPECT_EQ(effect->GetLocation(), (CPOINT{2, 3}));
    EXPECT_EQ(effect->GetName(), L"par/chain");
    const auto isLinked = [&](float fromX, float fromY, float toX, float toY) {
        // The ends are read after an update, which passes them on to the manager.
        effect->Update(0);
        const FPOINT(&link)[2] = system().parameter.link;
        return link[0].x == fromX && link[0].y == fromY && link[1].x == toX && link[1].y == toY;
    };
    effect->AssureResource(false);
    EXPECT_TRUE(isLinked(0, 0, 3, 5));
    // Moving the effect moves both ends by the same distance. From (2, 3) to (12, 3) is 10 to the
    // right, so they are at (10, 0) and (13, 5).
    effect->SetLocation({12, 3});
    EXPECT_TRUE(isLinked(10, 0, 13, 5));
    // Moving one end leaves the other alone, but changes the middle: between (20, 8) and (13, 5)
    // lies (16.5, 6.5), rounded to (17, 7).
    EXPECT_TRUE(effect->TryConvertToParticle()->SetEmitterLinkPoint({20, 8}, 0));
    EXPECT_TRUE(isLinked(20, 8, 13, 5));
    EXPECT_EQ(effect->GetLocation(), (CPOINT{17, 7}));
    // There are just the ends 0 and 1. Reading below checks -1 as well.
    EXPECT_FALSE(effect->TryConvertToParticle()->SetEmitterLinkPoint({0, 0}, 2));
    FPOINT end;
    EXPECT_TRUE(effect->TryConvertToParticle()->GetEmitterLinkPoint(end, 1));
    EXPECT_EQ(end.x, 13);
    for (const int index : {-1, 2})
        EXPECT_FALSE(effect->TryConvertToParticle()->GetEmitterLinkPoint(end, index));
    // An effect that was not created as a link has no ends to set.
    EXPECT_FALSE(effects.CreateEffect(L"par/smoke", true)
                     ->TryConvertToParticle()
                     ->SetEmitterLinkPoint({0, 0}, 0));
}

TEST_F(ParticleEffectTest, AsPartOfACompositeItsColourIsBlackUnlessNamed) {
    // Without the attribute the colour is 0, so alpha is 0 too. 4278190081 is 0xFF000001, which is
    // read as plain white, while 4294901760 is 0xFFFF0000 and is taken as it stands.
    for (const auto& [attribute, colour] :
         std::vector<std::pair<std::string, VKCOLOR>>{{"", 0},
                                                      {"vertex_color='4278190081'", 0xFFFFFFFF},
                                                      {"vertex_color='4294901760'", 0xFFFF0000}}) {
        MakeComposite("fire", "total_frames='8'", "<clip res_file='par/smoke' " + attribute + "/>");
        const auto effect = Play(L"geffect/fire");
        effect->Update(0);
        EXPECT_EQ(system().parameter.vertexColour, colour) << attribute;
    }
}

// After a failure, the effect deletes its particle system. If another system has the same number
// later, the effect must not delete that one.
TEST_F(ParticleEffectTest, AfterAFailureTheSystemIsForgotten) {
    particles.resource = EFFECT_MISSING;
    auto effect = effects.CreateEffect(L"par/smoke", false);
    EXPECT_EQ(effect->AssureResource(false), EFFECT_MISSING);
    EXPECT_TRUE(particles.systems.empty());
    // The fake never gives out a number twice, so the test puts another system under the number 1
    // of the deleted one.
    particles.systems[1].name = L"another";
    effect.reset();
    EXPECT_EQ(particles.systems.size(), 1u);
}

// Nothing is ready at once here. Particle systems wait until the test calls Report(), and
// animations until ReadAnimations() delivers their files, so each test decides in which order the
// parts arrive.
class LoadingTest : public ParticleEffectTest {
protected:
    LoadingTest() {
        particles.resource = EFFECT_LOADING;
        MakeAnimation("burn");
        MakeComposite("fire", "total_frames='8'",
                      "<clip res_file='par/smoke'/><clip res_file='par/sparks'/>");
    }
    bool IsAsyncRead() const override { return true; }
    void Report(const std::wstring& name, bool isReady) {
        // Returns right after the call, since a failure can delete the system and with it the map
        // entry on which the loop stands.
        for (auto& [number, system] : particles.systems)
            if (system.name == name) return system.notify->OnReady(isReady);
        ADD_FAILURE() << "no such system";
    }
    // Reads the animations, and then their pictures.
    void ReadAnimations() {
        // The pictures are requested only when OnUpdate() delivers the pack, so a single round
        // would leave them unread.
        for (int i = 0; i < 2; ++i) {
            files.WaitUntilIdle();
            while (files.GetFinishedCount() > 0) files.OnUpdate();
        }
    }
    Listener listener;
};

// The listener hears one result, and only after the last part has reported. One part that loaded
// is enough for "loaded ", and the composite fails only when none is left.
TEST_F(LoadingTest, ACompositePlaysWhenAllPartsHaveReported) {
    for (const auto& [smoke, sparks] :
         std::vector<std::pair<bool, bool>>{{true, true}, {true, false}, {false, false}}) {
        const auto effect = effects.CreateEffect(L"geffect/fire", false);
        effect->AddNotify(&listener);
        EXPECT_EQ(effect->AssureResource(true), EFFECT_LOADING);
        // Asking again while the parts load must neither start them anew nor spoil the count of
        // those still awaited.
        EXPECT_EQ(effect->AssureResource(true), EFFECT_LOADING) << "asked twice";
        Report(L"par/smoke", smoke);
        EXPECT_EQ(effect->AssureResource(true), EFFECT_LOADING) << "and before the last came";
        EXPECT_EQ(listener.take(), "");
        Report(L"par/sparks", sparks);
        EXPECT_EQ(listener.take(), smoke ? "loaded " : "failed ");
        EXPECT_EQ(effect->GetPlayState(), smoke ? EFFECT_PLAYING : EFFECT_NOT_LOADED);
        EXPECT_EQ(particles.systems.size(), size_t(smoke + sparks)) << "those that failed are gone";
        // Otherwise the end of this round would add "delete " to what the next round hears.
        effect->ClearNotify();
    }
}

// Success must be counted afresh for each load. On the second try both parts fail, and their
// success in the first one must not make the effect play.
TEST_F(LoadingTest, ACompositePlaysOnlyWithPartsThatAreReadyNow) {
    const auto play = [this](Effect& effect, bool isReady) {
        effect.AddNotify(&listener);
        EXPECT_EQ(effect.AssureResource(true), EFFECT_LOADING);
        for (const wchar_t* name : {L"par/smoke", L"par/sparks"}) Report(name, isReady);
        effect.ClearNotify();
        return listener.take();
    };
    const auto fire = effects.CreateEffect(L"geffect/fire", false);
    EXPECT_EQ(play(*fire, true), "loaded ");
    fire->Stop();
    fire->Release();
    EXPECT_EQ(play(*fire, false), "failed ") << "its parts were ready before";

    // The inner composite has no files to wait for and is ready at once. It alone makes the whole
    // playable, though both particle systems fail.
    MakeComposite("inner", "", "");
    MakeComposite("mixed", "",
                  "<clip res_file='par/smoke'/><clip res_file='par/sparks'/>"
                  "<clip res_file='geffect/inner'/>");
    EXPECT_EQ(play(*effects.CreateEffect(L"geffect/mixed", false), false), "loaded ");
}

TEST_F(LoadingTest, AnAnimationPlaysWhenItsPicturesHaveCome) {
    const auto ask = [this](const wchar_t* name) {
        auto effect = effects.CreateEffect(name, false);
        effect->AddNotify(&listener);
        EXPECT_EQ(effect->AssureResource(true), EFFECT_LOADING);
        EXPECT_EQ(effect->AssureResource(true), EFFECT_LOADING) << "asked twice";
        return effect;
    };
    const auto burn = ask(L"ani/burn");
    // The result is dropped, so this effect dies while it waits for the same animation as "burn".
    // The later "loaded " must come from "burn" alone.
    ask(L"ani/burn");
    EXPECT_EQ(listener.take(), "delete ") << "and it is not told later";
    EXPECT_TRUE(renderer.pictures.empty());
    ReadAnimations();
    EXPECT_EQ(listener.take(), "loaded ");
    EXPECT_EQ(renderer.pictures.size(), 4u);
    burn->Update(0);
    EXPECT_EQ(Shown(*burn), "burn0 ");
    burn->Stop();
    burn->Release();
    // No collection took place since the release, so the effect is ready on the spot. It then
    // reports no second "loaded ", just the "stop " from before.
    EXPECT_EQ(burn->AssureResource(true), EFFECT_READY) << "they are still in memory";
    EXPECT_EQ(listener.take(), "stop ");
    EXPECT_EQ(effects.CreateEffect(L"ani/burn", false)->AssureResource(true), EFFECT_READY);

    // In the background, even a missing pack is answered with EFFECT_LOADING first. The failure is
    // known only when the reading is done.
    const auto missing = ask(L"ani/missing");
    ReadAnimations();
    EXPECT_EQ(listener.take(), "failed ");
    for (const auto* effect : {&burn, &missing}) (*effect)->ClearNotify();

    // Needs a new name, because "burn" is in memory and would not have to wait.
    MakeAnimation("flash");
    const auto flash = ask(L"ani/flash");
    // Loads the same animation without waiting and is gone at once. The effect that asked before
    // must still get its answer.
    Play(L"ani/flash");
    ReadAnimations();
    EXPECT_EQ(listener.take(), "loaded ") << "although another one did not wait for it";
    flash->ClearNotify();
}

// The first task reads the pack, and the second blocks on the mutex. Delivering the pack queues
// the pictures behind the blocked task, so nothing may be heard yet. If they were read during the
// delivery, "loaded " would come too early.
TEST_F(LoadingTest, ThePicturesOfAnAnimationAreReadInTheBackgroundToo) {
    struct OtherWork : Executor::Task {
        explicit OtherWork(std::mutex& gate) : gate(gate) {}
        void Execute() override { const std::lock_guard hold(gate); }
        void OnReady() override {}
        std::mutex& gate;
    };
    std::mutex gate;
    // Locked before the task is added, so that the task cannot slip through.
    std::unique_lock hold(gate);
    const auto burn = effects.CreateEffect(L"ani/burn", false);
    burn->AddNotify(&listener);
    burn->AssureResource(true);
    files.AddTask(std::make_shared<OtherWork>(gate));
    while (files.GetFinishedCount() == 0) std::this_thread::yield();
    files.OnUpdate();
    EXPECT_EQ(listener.take(), "") << "they wait behind other work";
    hold.unlock();
    ReadAnimations();
    EXPECT_EQ(listener.take(), "loaded ");
    burn->ClearNotify();
}

// A list waits for all three parts, whether they fail or not, and then plays with those that came.
// Here that is the animation and one particle system.
TEST_F(LoadingTest, AListPlaysWhatArrives) {
    const auto create = [this] {
        auto list = effects.CreateListEffect(L"par/smoke", L"ani/burn", L"par/sparks", 0, 0, true);
        list->AddNotify(&listener);
        EXPECT_EQ(list->GetPlayState(), EFFECT_NOT_LOADED);
        return list;
    };
    auto list = create();
    Report(L"par/smoke", false);
    EXPECT_EQ(listener.take(), "");
    // A part that failed is removed in the tick. The list must go on waiting for the other two.
    effects.OnTick();
    Report(L"par/sparks", true);
    EXPECT_EQ(listener.take(), "");
    ReadAnimations();
    EXPECT_EQ(listener.take(), "loaded ");
    list->Update(0);
    // Only the animation is seen here, since particles are drawn through their own manager.
    EXPECT_EQ(Shown(*list), "burn0 ");
    list.reset();
    EXPECT_EQ(listener.take(), "delete ");

    // The list is dropped at once, while both particle systems are still awaited.
    create();
    EXPECT_TRUE(particles.systems.empty()) << "deleted while its parts load";

    // A new name again, since an animation in memory would be ready without any waiting. The empty
    // names stand for no part.
    MakeAnimation("glow");
    list = effects.CreateListEffect(L"", L"ani/glow", L"", 0, false, true);
    EXPECT_EQ(list->AssureResource(true), EFFECT_LOADING) << "one part alone is awaited too";
    EXPECT_EQ(list->GetPlayState(), EFFECT_NOT_LOADED);
    ReadAnimations();
    EXPECT_EQ(list->GetPlayState(), EFFECT_PLAYING);

    list = create();
    Report(L"par/smoke", false);
    // The list goes before the tick in which the failed part would have been removed. Neither
    // system may be left over.
    list.reset();
    effects.OnTick();
    EXPECT_TRUE(particles.systems.empty()) << "deleted before a part that failed";
}

// The only part fails, so nothing is left to play. The listener must be told, or it would wait
// forever.
TEST_F(LoadingTest, AListWithoutAnyPartSaysSo) {
    const auto list = effects.CreateListEffect(L"par/smoke", L"", L"", 0, false, true);
    list->AddNotify(&listener);
    Report(L"par/smoke", false);
    EXPECT_EQ(listener.take(), "failed ");
    list->ClearNotify();
}

TEST_F(LoadingTest, ASpriteLoadsALastingEffectWithAnyFlagInTheBackground) {
    SpriteEffects worn(*this);
    // This flag says nothing about loading, yet any flag other than 0 makes the sprite load in the
    // background.
    worn.Set(L"par/smoke", {}, SPRITE_EFFECT_TURNS);
    EXPECT_TRUE(particles.wasAskedLater);
    worn.Set(L"par/smoke", {}, 0);
    EXPECT_FALSE(particles.wasAskedLater);
}

// The caller keeps the pointer from Set(), so it must stay valid after a failure and an update.
// Only Remove() followed by an update makes the sprite forget it.
TEST_F(LoadingTest, ASpriteKeepsWhatTheGameKnowsUntilItIsRemoved) {
    SpriteEffects worn(*this);
    const SpriteEffects::Wearer wearer{{}, DIR_DOWN, 0, {}};
    IEffect* smoke = worn.Set(L"par/smoke", {}, SPRITE_EFFECT_ASYNC);
    ASSERT_TRUE(smoke);
    Report(L"par/smoke", false);
    worn.Update(wearer, 10);
    EXPECT_TRUE(worn.ChangeOffset(smoke, {1, 1})) << "though its files are missing";
    worn.Remove(smoke);
    worn.Update(wearer, 10);
    EXPECT_FALSE(worn.ChangeOffset(smoke, {}));
}

// Uses the real particle manager.
class ParticlesInGameTest : public ParticleStage {
protected:
    ParticlesInGameTest() { renderer.particles = &manager; }
    EffectManager* GetEffectManager() override { return &effects; }
    bool IsAsyncRead() const override { return true; }

    EffectManager effects{*this};
};

TEST_F(ParticlesInGameTest, FlyWhereTheirCompositeIs) {
    // Without speed, and with a life of 10 seconds, the particles stay where they are born, so
    // their place gives that of the emitter.
    Describe("smoke", "nEmissionRate=10\nfSpeedMax=0\nfParticleLifeMin=10\nfParticleLifeMax=10");
    WriteDisk("effect/geffect/fire.efct.xml",
              "<effect total_frames=\"80\"><clip res_file=\"particle/psl/smoke\" rel_x=\"30\" "
              "vertex_color=\"4278190081\"/></effect>");
    // The part lies 30 to the right of its composite: (250 + 30) * 2 is 560, and 50 * 2 is 100.
    // The colour 4278190081 stands for white. Without it, the alpha would be 0 and the last check
    // would fail.
    const auto effect = effects.CreateEffect(L"geffect/fire", true);
    effect->SetLocation({250, 50});
    effect->SetScaleType(EFFECT_SCALE_ALL);
    scale = 2;
    manager.OnViewportUpdate({0, 0, 320, 240});
    ASSERT_EQ(effect->AssureResource(true), EFFECT_LOADING);
    while (effect->GetPlayState() != EFFECT_PLAYING) files.OnUpdate();
    // The first update only starts the effect, so the system runs for 300 ms. At 10 particles a
    // second, that is enough for some to appear.
    for (int i = 0; i < 4; ++i) effect->Update(100);
    effect->Render(nullptr);
    ASSERT_FALSE(particleRenderer.particles.empty());
    EXPECT_NEAR(particleRenderer.particles[0].place.x, 560, 1);
    EXPECT_NEAR(particleRenderer.particles[0].place.y, 100, 1);
    EXPECT_GT(particleRenderer.particles[0].colour >> 24, 0xF0u);
}

}  // namespace
}  // namespace Vendrake
