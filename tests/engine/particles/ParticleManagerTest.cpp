// The particle manager: its systems, the files that they share, and its log.
#include <gmock/gmock.h>

#include "platform/Clock.h"
#include "platform/Flaws.h"
#include "tests/engine/particles/ParticleStage.h"

namespace Vendrake {
namespace {

// Exercises the particle manager through its public calls, with descriptions and pictures that the
// tests write to disk and a renderer that keeps its pictures in a map. A system is created from a
// description, which yields its number. Its pictures are loaded then or later by
// EnsureParticleSystemResouce, which answers 0 for ready, 1 for pending and 2 for failed. A
// pending load reports to an Awaiting while Wait pumps files.OnUpdate(). The tests of collection
// by age move a ManualClock by hand. BeginLog must come before the calls that a test wants to find
// through Log.
class ManagerTest : public ParticleStage {
protected:
    // Collects the answers as text, so that a test sees their number as well as their kind: two
    // successes would read "ready ready ". It must outlive the request, because the manager keeps
    // its address.
    struct Awaiting : ParticleLoadingNotify {
        void OnReady(bool isReady) override {
            answers += isReady ? "ready " : "failed ";
            // Runs inside the callback, after the answer is recorded, so a test can change the
            // manager while it is still handing out answers. An empty std::function would throw
            // when called, hence the check.
            if (then) then();
        }
        std::string answers;
        std::function<void()> then;
    };
    // The first false leaves the pictures unloaded, so this succeeds even when a picture is
    // missing. The result is the number of the system, or 0 if it could not be made.
    int Create(const std::wstring& name) {
        return manager.CreateParticleSystem(name, {}, false, false);
    }
    // Has no time limit: if no answer ever comes, the test hangs here. The callback changes
    // `answers` from within OnUpdate, which ends the loop.
    void Wait(const Awaiting& awaiting) {
        while (awaiting.answers.empty()) files.OnUpdate();
    }
    void BeginLog() {
        std::filesystem::create_directory(root / "log");
        manager.SetLogPath(Native("log/"));
    }
    // Reads the first entry of the folder, so something must have been logged before, and the
    // folder must hold no other file. With an empty folder, the iterator would have nothing to
    // point to.
    std::string Log() const {
        return ReadDisk(
            "log/" + std::filesystem::directory_iterator(root / "log")->path().filename().string());
    }
};

TEST_F(ManagerTest, NumbersGoOnlyToWhatIsMade) {
    Describe("a", "nPSConfigReq=3\nnSkillEffectSpritePoint=4");
    // The same key twice makes a description invalid, so this file exists but yields no system,
    // just like the file that is absent.
    Describe("broken", "fSysLife=1\nfSysLife=1");
    platform::FlawWatcher flaws;
    for (const wchar_t* name : {L"none", L"broken"}) {
        EXPECT_EQ(Create(name), 0);
        // take() also empties the watcher. Otherwise the second round would count two flaws.
        EXPECT_EQ(flaws.take().size(), 1u);
        EXPECT_EQ(manager.GetLastError(), ParticleManager::NO_DESCRIPTION);
    }
    // The two failures above used up no number, so the first system is 1. Upper case and an added
    // extension both lead to the same file, a.psl.
    EXPECT_EQ(Create(L"A"), 1);
    EXPECT_EQ(Create(L"a.psl"), 2);
    EXPECT_EQ(manager.GetEffectBindType(2), 4);
    EXPECT_TRUE(manager.DeleteParticleSystem(1));
    EXPECT_FALSE(manager.DeleteParticleSystem(1));
    EXPECT_EQ(manager.EnsureParticleSystemResouce(1, false, nullptr), 2) << "it has failed";
    // -1 tells a system that does not exist from one that has no particles, which gives 0.
    EXPECT_EQ(manager.GetNumActiveParticles(1), -1);

    // Loads the picture first, so that the refusal below can only come from the level: the
    // description asks for 3. A level equal to the demand is enough, as the last update shows.
    manager.EnsureParticleSystemResouce(2, false, nullptr);
    EXPECT_FALSE(manager.UpdateParticleSystem(2, 0.1f)) << "the machine is too slow for it";
    manager.SetSystemConfig(3);
    EXPECT_TRUE(manager.UpdateParticleSystem(2, 0.1f));
}

TEST_F(ManagerTest, TellsWhatItsSystemsAreLike) {
    PSParameter parameter;
    parameter.emitter = {30, 40};
    parameter.cycle = true;
    // The text ends with an unfinished nMoveType=, which each Make below completes with 1 or 2.
    const std::string keys =
        "rctMaxBoxL=-1\nrctMaxBoxT=-2\nrctMaxBoxR=3\nrctMaxBoxB=4\nnPSConfigReq=1\nfSysLife=6\n"
        "fParticleLifeMax=7\nbEmitterType=0\nnSysMaxParticles=8\nnPosType=2\nnMoveType=";
    const int one = Make(keys + "1", parameter);
    const PSINFO info = manager.GetParticleSystemInfo(one);
    EXPECT_EQ(info.box, (CRECT{-1, -2, 3, 4}));
    EXPECT_EQ(info.emitter.x, 30);
    EXPECT_EQ(info.emitter.y, 40);
    EXPECT_EQ(info.moveType, 1);
    EXPECT_EQ(info.positionType, 2);
    EXPECT_EQ(info.systemLevel, 1);
    EXPECT_TRUE(info.cycle);
    // The parameter has no life of its own yet, so the 6 of the description holds. Further down, a
    // life of 5 in the parameter takes precedence over it.
    EXPECT_EQ(manager.GetSysLife(one), 6);
    EXPECT_EQ(manager.GetParticleMaxLife(one), 7);

    parameter.life = 5;
    const int other = Make(keys + "2", parameter);
    // With move type 2 the box from the description is not used; a fixed one of 1000 to each side
    // is returned instead.
    EXPECT_EQ(manager.GetParticleSystemInfo(other).box, (CRECT{-1000, -1000, 1000, 1000}));
    EXPECT_EQ(manager.GetSysLife(other), 5);
    // An update of 0 seconds is enough to release a burst. Both systems emit their 8 particles at
    // once, which makes 16.
    for (const int system : {one, other}) manager.UpdateParticleSystem(system, 0);
    EXPECT_EQ(manager.GetTotalNumActiveParticles(), 16);

    parameter.cycle = false;
    manager.ModifyParticleSystem(one, parameter);
    EXPECT_EQ(manager.GetSysLife(one), 5);
    EXPECT_FALSE(manager.GetParticleSystemInfo(one).cycle);

    // Releasing drops the pictures and the 8 particles, but the system keeps its number and can be
    // loaded again. The particles then start anew with the next update.
    EXPECT_TRUE(manager.ReleaseParticleSystemRes(one));
    EXPECT_EQ(manager.GetTotalNumActiveParticles(), 8);
    EXPECT_FALSE(manager.UpdateParticleSystem(one, 0)) << "without its pictures";
    EXPECT_EQ(manager.EnsureParticleSystemResouce(one, false, nullptr), 0);
    EXPECT_TRUE(manager.UpdateParticleSystem(one, 0));
    EXPECT_EQ(manager.GetNumActiveParticles(one), 8);
}

TEST_F(ManagerTest, AnswersAndLogsCallsForSystemsThatItDoesNotHave) {
    const int system = Make("");
    BeginLog();
    // The order of these calls is the order of the expected log. RenderParticleSystem is missing
    // there, since it fails without writing a line.
    manager.SetStopFlag(77, true);
    EXPECT_FALSE(manager.SetKeyPointIndex(77, 0));
    EXPECT_FALSE(manager.InsertParticleNotify(77, nullptr));
    EXPECT_FALSE(manager.RemoveParticleNotify(77, nullptr));
    EXPECT_FALSE(manager.RenderParticleSystem(77, true, true));
    EXPECT_EQ(manager.GetNumActiveParticles(77), -1);
    EXPECT_EQ(manager.GetParticleSystemInfo(77).box, (CRECT{0, 0, 200, 200}));
    EXPECT_EQ(manager.GetParticleSystemParameter(77), nullptr);
    EXPECT_EQ(manager.GetSysLife(77), 0);
    EXPECT_EQ(manager.GetParticleMaxLife(77), 0);
    EXPECT_EQ(manager.GetEffectBindType(77), 0);
    EXPECT_FALSE(manager.SetSpecialPsTexture(77, 1, 1, 1));
    EXPECT_EQ(manager.GetSpecialPSTextureHandle(77), 0);
    EXPECT_FALSE(manager.SetSpecialPsScale(77, 1, 1));
    EXPECT_FALSE(manager.SetSilentTime(77, 1));
    // Returns nothing, so its failure shows in the log alone.
    manager.SetSpecialPsVertexs(77, {});

    // `system` exists, but has no pieces.
    EXPECT_FALSE(manager.SetSpecialPsTexture(system, 1, 1, 1));
    EXPECT_EQ(manager.GetSpecialPSTextureHandle(system), 0);
    EXPECT_FALSE(manager.SetSpecialPsScale(system, 1, 1));
    EXPECT_FALSE(manager.SetSilentTime(system, 1));

    std::istringstream log(Log());
    std::string told;
    // Keeps what follows "::", which cuts off the time and the class name. A line without "::"
    // would still lose its first character, because npos + 2 wraps around to 1.
    for (std::string line; std::getline(log, line);) told += line.substr(line.find("::") + 2) + ' ';
    EXPECT_EQ(told,
              "SetStopFlag(77)--Failed SetKeyPointIndex(77)--Failed "
              "InsertParticleNotify(77)--Failed RemoveParticleNotify(77)--Failed "
              "GetNumActiveParticles(77)--Failed GetParticleSystemInfo(77)--Failed "
              "GetParticleSystemParameter(77)--Failed GetSysLife(77)--Failed "
              "GetParticleMaxLife(77)--Failed GetEffectBindType(77)--Failed "
              "SetShapePsTexture(77)--Failed GetShapePSTextureHandle(77)--Failed "
              "SetShapeScale(77)--Failed SetSilentTime(77)----Failed "
              "SetSpecialPsVertexs(77)--Failed GetShapePSTextureHandle(1)--Failed "
              "SetSilentTime(1)---Failed ");
}

TEST_F(ManagerTest, PicturesComeOnceForAllWhoWait) {
    Describe("a", "");
    Awaiting first, second;
    const int one = Create(L"a"), two = Create(L"a");
    for (int i = 0; i < 2; ++i)  // whoever asks twice still gets one answer
        EXPECT_EQ(manager.EnsureParticleSystemResouce(one, true, &first), 1);
    EXPECT_EQ(manager.EnsureParticleSystemResouce(two, true, &second), 1);
    // Deletes the second system while the answers are being given. The manager must neither answer
    // for it afterwards nor stumble over the changed list of those who wait.
    first.then = [&] { manager.DeleteParticleSystem(two); };
    Wait(first);
    EXPECT_EQ(first.answers, "ready ");
    EXPECT_EQ(second.answers, "") << "deleted by the first";
    EXPECT_EQ(particleRenderer.pictures.size(), 1u);
    EXPECT_EQ(manager.EnsureParticleSystemResouce(one, true, &first), 0);
    EXPECT_TRUE(manager.UpdateParticleSystem(one, 0.1f));
}

TEST_F(ManagerTest, AMissingPictureCanBeAskedForAgain) {
    Describe("a", "");
    const std::string picture = "effect/particle/texture/dot.tga";
    std::filesystem::remove(root / picture);
    const int system = Create(L"a");
    Awaiting first, second;
    platform::FlawWatcher flaws;
    EXPECT_EQ(manager.EnsureParticleSystemResouce(system, false, nullptr), 2);
    EXPECT_EQ(flaws.take().size(), 1u) << "what is missing is not called damaged too";
    // The stage's renderer accepts data that begins with a digit. This text does not, so the file
    // is found but its picture is refused.
    WriteDisk(picture, "damaged");
    EXPECT_EQ(manager.EnsureParticleSystemResouce(system, false, nullptr), 2);
    EXPECT_EQ(flaws.take().size(), 1u);
    std::filesystem::remove(root / picture);
    // Make loads at once, so the missing picture makes the creation fail, and the half-made system
    // must be removed again. The count of 1 below is the older system.
    EXPECT_EQ(Make(""), 0);
    EXPECT_EQ(manager.GetParticleSystemCount(), 1) << "only the first, which may still get it";
    EXPECT_EQ(manager.GetLastError(), ParticleManager::NO_PICTURE);
    // Asked for in the background, the failure arrives through the listener and not through the
    // returned value.
    manager.EnsureParticleSystemResouce(system, true, &first);
    Wait(first);
    EXPECT_EQ(first.answers, "failed ");
    WriteDisk(picture, "10x10");
    manager.EnsureParticleSystemResouce(system, true, &second);
    Wait(second);
    EXPECT_EQ(second.answers, "ready ");

    std::filesystem::remove(root / picture);
    EXPECT_NE(Make(""), 0) << "the picture that others have read serves this one too";
    // Discards the flaws of the failed loads above, so that the count below belongs to the damaged
    // description alone.
    flaws.take();
    EXPECT_EQ(Make("fSysLife=1\nfSysLife=1"), 0);
    ASSERT_EQ(flaws.take().size(), 1u) << "a damaged description";
}

TEST_F(ManagerTest, NothingComesForWhatWasCleared) {
    Describe("a", "");
    Awaiting gone, there;
    manager.EnsureParticleSystemResouce(Create(L"a"), true, &gone);
    manager.ClearAllResouce();
    // Lets the reading finish and then delivers it, although its system has been cleared in the
    // meantime.
    files.WaitUntilIdle();
    files.OnUpdate();
    EXPECT_EQ(particleRenderer.pictures.size(), 1u) << "it arrives, but nobody waits for it";
    manager.ClearAllResouce();
    EXPECT_TRUE(particleRenderer.pictures.empty());

    manager.EnsureParticleSystemResouce(Create(L"a"), true, &gone);
    manager.ClearAllResouce();
    // Numbers start again at 1 after clearing, so this system has the number of the one that
    // `gone` waited for. The old request must not be answered on its behalf.
    EXPECT_EQ(Create(L"a"), 1);
    manager.EnsureParticleSystemResouce(1, true, &there);
    Wait(there);
    EXPECT_EQ(gone.answers, "");
    EXPECT_EQ(there.answers, "ready ");
}

TEST_F(ManagerTest, SeveralPicturesBecomeOne) {
    for (int i = 0; i < 5; ++i) WriteDisk("effect/particle/texture/" + std::to_string(i), "64x64");
    Save("effect/particle/psl/five.psl",
         Text("[ParticleSystem 3.00]\nTextureNum=5\nTexture0=0\nTexture1=1\nTexture2=2\n"
              "Texture3=3\nTexture4=4\n"));
    const int system = manager.CreateParticleSystem(L"five", {}, true, false);
    ASSERT_NE(system, 0);
    ASSERT_EQ(particleRenderer.drawn.size(), 5u);
    // The target is 256 wide, which holds four pictures of 64 in a row. The fifth therefore begins
    // the second row, at 0, 64.
    const FRECT& last = particleRenderer.drawn[4].place;
    EXPECT_EQ(last.left, 0);
    EXPECT_EQ(last.top, 64);
    EXPECT_EQ(last.right, 64);
    EXPECT_EQ(last.bottom, 128);
    UpdateAndDraw(system, 0.1f);
    EXPECT_EQ(particleRenderer.pictures.at(particleRenderer.picture), "256x128");
    manager.OnResetDevice();
    EXPECT_EQ(particleRenderer.drawn.size(), 10u) << "its content was lost";

    platform::ManualClock clock;
    manager.DeleteParticleSystem(system);
    clock.advance(10'000'000);
    // The clock has moved far beyond three minutes, so size alone decides. The five pictures and
    // the joined one count as more than 0.9 but not more than 1.1, hence all six stay here and go
    // below.
    manager.SetGCParam(1.1f, 3);
    manager.GarbageCollect();
    EXPECT_EQ(particleRenderer.pictures.size(), 6u);
    manager.SetGCParam(0.9f, 3);
    manager.GarbageCollect();
    EXPECT_EQ(particleRenderer.pictures.size(), 0u) << "the large one counts as a megabyte";
}

TEST_F(ManagerTest, WhatNobodyUsesIsCollected) {
    platform::ManualClock clock;
    Describe("a", "");
    // A limit of 0 leaves no room for unused pictures, so their age alone decides from here on.
    manager.SetGCParam(0, 3);
    const int system = manager.CreateParticleSystem(L"a", {}, true, false);
    const auto picturesAfter = [&](double minutes) {
        clock.advance(minutes * 60);
        manager.GarbageCollect();
        return particleRenderer.pictures.size();
    };
    EXPECT_EQ(picturesAfter(4), 1u);
    manager.DeleteParticleSystem(system);
    // No time passes after the deletion, yet the picture goes: its age runs from its last use,
    // four minutes ago, and not from the deletion.
    EXPECT_EQ(picturesAfter(0), 0u);
    Describe("a", "nSkillEffectSpritePoint=4");
    const int another = Create(L"a");
    EXPECT_EQ(manager.GetEffectBindType(another), 4) << "its description is read again";
    manager.DeleteParticleSystem(another);
    // Eight minutes pass in all, but the second use renews the age. Two minutes later the picture
    // is still younger than the limit of three.
    for (int use = 0; use < 2; ++use) {
        clock.advance(4 * 60);
        manager.DeleteParticleSystem(manager.CreateParticleSystem(L"a", {}, true, false));
    }
    EXPECT_EQ(picturesAfter(2), 1u) << "it was used just now";
    manager.SetGCParam(10, 3);
    EXPECT_EQ(picturesAfter(9), 1u) << "there is room for it";
    manager.SetGCParam(0, 12);
    EXPECT_EQ(picturesAfter(0), 1u) << "it was used eleven minutes ago";

    // By itself, the manager collects after ten minutes of updates.
    manager.SetGCParam(0, 3);
    // This system names the same picture but never loads it, so it does not keep it alive. Its
    // updates merely feed the manager's own timer.
    Describe("b", "");
    const int updated = Create(L"b");
    for (int round = 0; round < 2; ++round) {
        manager.DeleteParticleSystem(manager.CreateParticleSystem(L"a", {}, true, false));
        clock.advance(4 * 60);
        // The timer adds up the seconds that are passed to updates, not those of the clock: 400 is
        // too little, 400 + 201 exceeds 600. The second round shows that it starts over after
        // collecting.
        manager.UpdateParticleSystem(updated, 400);
        EXPECT_EQ(particleRenderer.pictures.size(), 1u) << round;
        manager.UpdateParticleSystem(updated, 201);
        EXPECT_EQ(particleRenderer.pictures.size(), 0u) << round;
    }
}

TEST_F(ManagerTest, WritesALogWhenItHasAFolder) {
    manager.UpdateParticleSystem(7, 0);
    BeginLog();
    manager.UpdateParticleSystem(8, 0);
    manager.SetLogPath(L"");
    manager.UpdateParticleSystem(9, 0);
    const auto file = *std::filesystem::directory_iterator(root / "log");
    // The backslash is part of the file name here, not a separator, so it shows up in filename().
    const std::string name = file.path().filename();
    EXPECT_EQ(name.substr(0, 13), "\\psParamInfo_");
    const std::string line = ReadDisk("log/" + name);
    EXPECT_EQ(line.substr(0, 3), "0, ");
    EXPECT_EQ(line.substr(line.find('\t') + 1),
              "ParticleManager::UpdateParticleSystem(8)--Failed\n");
}

TEST_F(ManagerTest, LogsWhatBecomesOfItsFilesAndSystems) {
    BeginLog();
    const int system = Make("");
    PSParameter parameter;
    parameter.screenVertices = false;
    EXPECT_TRUE(manager.ModifyParticleSystem(system, parameter));
    EXPECT_FALSE(manager.ModifyParticleSystem(77, parameter));
    // From here on, each failing call provokes one of the expected lines, in the same order as in
    // the table below.
    manager.CreateParticleSystem(L"none", {}, false, false);
    Make("fSysLife=1\nfSysLife=1");
    Make("nPosType=4\nstrFullPathFile=Lost");
    Save("effect/particle/psl/two.psl",
         Text("[ParticleSystem 4.00]\nTextureNum=2\nTexture0=dot.tga\nTexture1=dot.tga\n"));
    EXPECT_EQ(manager.CreateParticleSystem(L"two", {}, true, false), 0);
    // `system` still exists at this point, so its description and pictures are destroyed while in
    // use, which the last three lines report.
    manager.ClearAllResouce();

    const std::string log = Log();
    size_t at = 0;
    for (const char* line :
         {"LoadPSLFromMem()--3.00 \n", "\tmade1.psl---Create: m_bVertexRHWflag: true\n",
          "\tmade1.psl---Modify: m_bVertexRHWflag: true\n",
          "ModifyParticleSystem()--ParticleSystemHandle 77\n",
          "LoadPSLFromFile()--ReadPFSFile failed, fileName: /effect/particle/psl/none.psl\n",
          "LoadPSLFromMem()--\n",
          "LoadPSLFromMem failed, fileName: /effect/particle/psl/made2.psl\n",
          "LoadPathFromFile()--ReadPFSFile failed, fileName: /effect/particle/path/lost\n",
          "InsertPslTexture(textureNum:2, nVesion:4)--Failed\n", "Destroy()--PSL-HardRef: 1\n",
          "Destroy()--TEXTURESTRUCT--HardRef: 1\n", "Destroy()--PSPICHANDLESTRUCT--HardRef: 1\n"}) {
        // Searches from the place of the previous hit, so the lines must occur in this order, with
        // others allowed between them.
        at = log.find(line, at);
        ASSERT_NE(at, log.npos) << line << "in\n" << log;
    }
}

}  // namespace
}  // namespace Vendrake
