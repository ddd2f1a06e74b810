/*
 * Plays whole battles from made-up scripts and checks when each part begins, who stands where and
 * what is drawn. A test puts fighters and waves of attacks into `script`, Send hands it to the
 * manager, and frames of 25 ms then run until a condition holds, so times are counted in frames
 * and not read from a clock. The script stays for the next Send in the same test. Tables are read
 * once, when the manager is first used, so records must be added before that.
 */
#include "tests/game/role/battle/BattleStage.h"
#include "tests/game/role/battle/RandomScript.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class CBattleManagerTest : public BattleStage {
protected:
    // An attack by fighter 0 stands for a change of fighters: in each target the first number is
    // the place and the second the reserve's id, as {2, 13, 0} lets 13 take over from 2.
    static Demo Replace(std::list<dravel::gsp::fight::TargetDemo> places) {
        return Attack(0, std::move(places));
    }
    // The button is drawn on top of all else, so it is the last quad; its three pictures begin
    // with 'b'. Runs a frame first, so each call also moves the battle on by 25 ms.
    std::string Button() {
        Frame();
        const bool isShown = !renderer.drawn.empty() && renderer.drawn.back().picture[0] == 'b';
        return isShown ? renderer.drawn.back().picture : "";
    }
    void TouchButton() { Battle().Touch(300, 900); }
};

TEST_F(CBattleManagerTest, EntersAndEndsWithoutAnAttack) {
    Stand({1, 2, 7});
    script.result.outcome = 2;
    script.battleKind = 3;
    Send();
    EXPECT_EQ(UntilItPlays(1, eActionEnterDropTurn), 525);
    EXPECT_EQ(Fighter(2).GetActionKind(), eActionEnterDrop);
    EXPECT_EQ(Fighter(7).GetActionKind(), eActionEnterFade);
    EXPECT_THAT(Fighter(2).GetTrueLocation(), IsAt(-280, 0));
    EXPECT_THAT(Fighter(7).GetTrueLocation(), IsAt(0, 230.5));

    EXPECT_EQ(UntilTheEnd(), 1925 + 800 + 25 + 1525);  // entry, pause, the wave, ending
    EXPECT_EQ(results, 1);
    EXPECT_TRUE(Battle().IsWon());
    EXPECT_EQ(Battle().GetBattleKind(), 3);
    EXPECT_EQ(Battle().GetBattler(1), nullptr);
    EXPECT_EQ(CPictureManager::GetPictureManagerPtr()->GetRef(L"/image/rolered.tga"), 0);
}

TEST_F(CBattleManagerTest, TheFallenLeaveBetweenWavesAndAnEmptyWaveIsTheLast) {
    Stand({1, 7, 8, 9});
    // This wave is not played: fighter 9 ends with 1000 - 300 = 700, and in the second battle it
    // loses nothing at all.
    script.demos0 = {Attack(1, {{9, -1, 0}})};
    script.demos1 = {Attack(1, {{7, -1000, Falls}})};
    script.demos2 = {Attack(1, {{8, -20, 0}})};
    script.demos3 = {Attack(1, {{9, -300, 0}})};
    script.demos3.front().round = 12;
    Send();
    UntilItPlays(8, eActionRecoilVertical);
    EXPECT_EQ(Battle().GetBattler(7), nullptr);
    UntilItPlays(9, eActionRecoilVertical);
    EXPECT_EQ(Battle().getBattleCount(), L"回合:12/30");
    Wait(200);
    EXPECT_EQ(Fighter(9).GetStrength(), 700);
    UntilTheEnd();

    script.demos2.clear();
    Send();
    EXPECT_EQ(Battle().getBattleCount(), L"回合:1/30") << "before the first attack";
    // The order matters: once the battle has ended there is no fighter 9, and Fighter(9) would
    // dereference a null pointer.
    Until([&] { return !IsPlaying() || Fighter(9).GetStrength() != 1000; });
    EXPECT_FALSE(IsPlaying());
}

TEST_F(CBattleManagerTest, EachPartOfABattleTakesItsTime) {
    constexpr int Enter = 1900, Attack = 1400, Frames = 5 * FrameTime;
    Stand({1, 7});
    // The constant Attack above hides the method of this name, hence the qualified call.
    script.demos1 = {CBattleManagerTest::Attack(1, {{7, -1, 0}})};
    script.demos2 = script.demos3 = script.demos1;
    Send();
    EXPECT_NEAR(UntilItPlays(1, eActionPulse), 500 + Enter + 800, Frames);
    for (int wave = 2; wave <= 3; ++wave) {
        Until([&] { return Fighter(1).IsIdle(); });
        EXPECT_NEAR(UntilItPlays(1, eActionPulse), 800 + 1000, Frames) << wave;
    }
    EXPECT_NEAR(UntilTheEnd(), Attack + 1500, Frames);
}

TEST_F(CBattleManagerTest, TheSurvivorsStandStillBetweenWavesWhileTheirPicturesAreDealtAnew) {
    Stand({3, 7});
    Stand({8}, Boss);
    script.demos1 = {Attack(3, {{7, -1000, Falls}})};
    script.demos2 = {Attack(3, {{8, -1, 0}})};
    Send();
    Until([&] { return !Battle().GetBattler(7); });
    for (int passed = 0; passed < 1000; passed += FrameTime, Frame()) {
        EXPECT_THAT(Fighter(3).GetTrueLocation(), IsAt(400, 512)) << passed;
        EXPECT_THAT(Fighter(8).GetTrueLocation(), IsAt(197.5, 119.5)) << passed;
    }

    Battle().BeginRelocation();
    // Two ticks of 100 ms, with no frame between them. After the first, 3 is at half of (400,
    // 512). Half way from (-120, -120) to its place puts the boss at (-120 + 197.5) / 2 = 38.75
    // and (-120 + 119.5) / 2 = -0.25.
    Battle().RelocationTick(int(now), 100);
    EXPECT_THAT(Fighter(3).GetTrueLocation(), IsAt(200, 256));
    EXPECT_THAT(Fighter(8).GetTrueLocation(), IsAt(38.75, -0.25)) << "a boss begins further out";
    Battle().RelocationTick(int(now), 100);
    EXPECT_THAT(Fighter(3).GetTrueLocation(), IsAt(400, 512));
}

TEST_F(CBattleManagerTest, AHerosPictureHoldsUpAnAttackOfTheFirstWaveOnly) {
    MakeEffect("cg/cg101");
    MakeEffect("skill/skillname/fire");
    Add("item.cskillconfig", "id='1' action1='5' action2='2' namevpk='fire'");
    Stand({1, 7});
    // Both waves have the same attack with flag 1, so the difference that follows comes from the
    // wave: the first holds the attack up for 1500 ms, the second shows the skill's name while the
    // attack already plays.
    script.demos1 = script.demos2 = {Attack(1, {{7, -1, 0}}, 1, 1)};
    Send();
    Until([&] { return !Quads("cg1010").empty(); });
    EXPECT_THAT(Places("cg1010"), ElementsAre(IsAt(250, 480)));
    EXPECT_THAT(Places("fire0"), ElementsAre(IsAt(335, 480)));
    EXPECT_EQ(UntilItPlays(1, eActionPulse), 1500);
    Frame();
    EXPECT_THAT(Quads("fire0"), IsEmpty()) << "it has been shown";

    Until([&] { return !Quads("fire0").empty(); });
    EXPECT_THAT(Quads("cg1010"), IsEmpty());
    EXPECT_EQ(Fighter(1).GetActionKind(), eActionPulse);

    Send();
    Until([&] { return !Quads("cg1010").empty(); });
    // Ends the battle while its picture still holds up the attack. The next one must show the
    // skill's name again, so nothing of this state may be carried over.
    Battle().OnBattleEnd();  // as when the player skips the battle
    script.demos1.front().flag = 0;
    Send();
    UntilItPlays(1, eActionPulse);
    Frame();
    EXPECT_THAT(Quads("fire0"), testing::SizeIs(1)) << "of the next battle's first attack";
}

TEST_F(CBattleManagerTest, AReserveTakesOverSideAndPlaceAndKeepsItsId) {
    Stand({2, 7, 9});
    Stand({13}, Hero);
    Stand({14}, Boss);
    Stand({15});
    Stand({16}, Hero);
    // Fighter 9 stays: -1 brings nobody, and 15 does not come in for it either. So 15 keeps its
    // 1000 when the next attack names it, while 14 drops to 990. The last entry names place 2
    // although 13 stands there by then: places go by the fighter who had them first.
    script.demos1 = {Replace({{2, 13, 0}, {7, 14, 0}, {9, -1, 0}, {9, 15, 0}}),
                     Attack(13, {{14, -10, 0}, {15, -10, 0}}), Replace({{2, 16, 0}})};
    Send();
    UntilItPlays(2, eActionFadeOut);
    EXPECT_NEAR(UntilItPlays(13, eActionArrive), 500 + 500, 2 * FrameTime);
    EXPECT_TRUE(Fighter(13).IsFriendSide());
    EXPECT_EQ(Fighter(13).GetHorizonFightPos(), 1);
    EXPECT_THAT(Fighter(13).GetLocation(), IsAt(200, 512));
    EXPECT_THAT(Fighter(14).GetLocation(), IsAt(197.5, 119.5));
    EXPECT_THAT(Battle().GetStageBattlers(), ElementsAre(&Fighter(13), &Fighter(14), &Fighter(9)));

    UntilItPlays(13, eActionPulse);
    Wait(200);
    EXPECT_EQ(Fighter(14).GetStrength(), 990);
    EXPECT_EQ(Fighter(15).GetStrength(), 1000);
    UntilItPlays(13, eActionFadeOut);
    EXPECT_NEAR(UntilItPlays(16, eActionArrive), 500, 4 * FrameTime) << "only the first waits";
    EXPECT_EQ(Fighter(16).GetHorizonFightPos(), 1) << "another reserve replaces the first";
    UntilTheEnd();

    Send();
    UntilItPlays(2, eActionFadeOut);
    EXPECT_NEAR(UntilItPlays(13, eActionArrive), 500 + 500, 2 * FrameTime) << "in each battle";
}

TEST_F(CBattleManagerTest, IsSkippedOnceItsTimeHasPassedAndAReplayAtOnce) {
    script.skipSeconds = 1;
    Send();
    EXPECT_EQ(Button(), "");
    // A tap shows the hidden button. With the button shown, a tap beside it or on a disabled one
    // hides it, and a tap on an enabled one ends the battle.
    TouchButton();
    EXPECT_EQ(Button(), "bluedisable");
    TouchButton();
    EXPECT_EQ(Button(), "");
    Wait(1000);
    Battle().Touch(0, 0);
    EXPECT_EQ(Button(), "bluenormal");
    Battle().Touch(240 + 170, 900);
    EXPECT_EQ(Button(), "");
    EXPECT_TRUE(IsPlaying()) << "the tap was beside the button";
    TouchButton();
    TouchButton();
    EXPECT_FALSE(IsPlaying());
    EXPECT_EQ(results, 1);

    script.skipSeconds = 255;
    Send();
    TouchButton();
    Frame(300'000);
    EXPECT_EQ(Button(), "bluedisable");
    UntilTheEnd();
    Battle().Replay();
    TouchButton();
    EXPECT_EQ(Button(), "bluenormal");
}

TEST_F(CBattleManagerTest, ARaidBossHasNoResult) {
    script.battleKind = dravel::gsp::fight::BattleType::RaidBoss;
    Send();
    UntilTheEnd();
    EXPECT_EQ(results, 0);
}

TEST_F(CBattleManagerTest, DropsAScriptAtTheLoginAndOneThatAScreenRefuses) {
    Battle().Replay();
    EXPECT_FALSE(IsPlaying());

    script.result.money = 5;
    Battle().m_isRefused = [] { return true; };
    Send();
    EXPECT_FALSE(IsPlaying());

    Battle().m_isRefused = nullptr;
    // Has to follow the first use of Battle(), which sets the world state when it creates the
    // manager and would undo this.
    GetGameApplication()->SetGameState(CGameApplication::StateLogin);
    Send();
    EXPECT_FALSE(IsPlaying());
    EXPECT_EQ(Battle().GetResult().money, 0);
}

TEST_F(CBattleManagerTest, ReadsItsFilesBeforeTheFirstAttack) {
    MakeEffect("skill/cut/cut");
    MakeEffect("number/subhp/7");
    Add("item.cskillconfig", "id='1' action1='5' action2='2' vpk2='cut'");
    Stand({1, 7});
    script.demos1 = {Attack(1, {{7, -1, 0}})};
    script.demos2 = {Attack(1, {{7, -7, 0}}, 1)};
    Send();
    Until([&] { return !Battle().IsLoading(); });
    EXPECT_TRUE(Fighter(1).IsIdle());
    // Once loaded, the effects must last the battle: the files are deleted and the collector is
    // told that an hour has passed, yet the second wave still shows both.
    std::filesystem::remove_all(root / "effect");
    animations.GarbageCollection(now + 3'600'000);
    Until([&] { return !Quads("cut0").empty() && !Quads("70").empty(); });
}

// A battle whose files load late, as they may on a phone.
class BattleLoadingTest : public CBattleManagerTest {
protected:
    BattleLoadingTest() {
        MakeEffect("skill/cut/cut");
        Add("item.cskillconfig", "id='1' action1='5' action2='2' vpk2='cut'");
        Stand({1, 7});
        script.demos1 = {Attack(1, {{7, -7, 0}}, 1)};
    }
    ~BattleLoadingTest() override { LetRead(); }

    bool IsAsyncRead() const override { return true; }

    // Puts a task into the file queue that waits for m_gate, so that the reads requested after it
    // wait too. The gate is locked before the task is added, or the task might slip through.
    // LetRead has to come before another HoldUp: locking this mutex twice on one thread is
    // undefined.
    void HoldUp() {
        struct Wait : Vendrake::Executor::Task {
            explicit Wait(std::mutex& gate) : Task(3), gate(gate) {}
            void Execute() override { const std::lock_guard pass(gate); }
            void OnReady() override {}
            std::mutex& gate;
        };
        m_held = std::unique_lock(m_gate);
        files.AddTask(std::make_shared<Wait>(m_gate));
    }
    void LetRead() {
        if (m_held) m_held.unlock();
    }
    // Runs frames until the fighter plays this action. Before each frame, waits for the files that
    // were requested.
    int UntilItPlays(int id, enumActions kind) {
        return Until([&] {
            // Waits in real time, not in the battle's, so slow reading adds no frames. With the
            // gate shut it would never return: call LetRead first.
            files.WaitUntilIdle();
            return Fighter(id).GetActionKind() == kind;
        });
    }
    bool IsInMemory(const std::string& picture) const {
        return std::any_of(renderer.pictures.begin(), renderer.pictures.end(),
                           [&](const auto& known) { return known.second == picture; });
    }

private:
    std::mutex m_gate;
    std::unique_lock<std::mutex> m_held;
};

TEST_F(BattleLoadingTest, NobodyEntersBeforeAllPicturesAreThereNorAttacksBeforeTheEffects) {
    HoldUp();
    Send();
    Wait(5000);
    EXPECT_TRUE(Fighter(1).IsIdle());
    EXPECT_THAT(renderer.drawn, IsEmpty());

    LetRead();
    // The 500 ms before the entry have passed during the loading and are not added to it.
    EXPECT_LE(UntilItPlays(1, eActionEnterDropTurn), 2 * FrameTime);
    for (const char* layer : {"roleyellow", "roleorange", "rolered"})
        EXPECT_THAT(Quads(layer), testing::SizeIs(8)) << layer << " of both bars, in four pieces";

    // Shut again once the entry has begun, so now the effects are what is missing. The 5000 ms
    // outlast the entry (1900) and the pause (800), which leaves only the files to keep the
    // fighter idle.
    HoldUp();
    Wait(5000);
    EXPECT_TRUE(Fighter(1).IsIdle());
    EXPECT_THAT(Quads("rolered"), testing::SizeIs(testing::Gt(1u)));
    LetRead();
    EXPECT_LE(UntilItPlays(1, eActionPulse), 8 * FrameTime);
    Until([&] { return !Quads("cut0").empty(); });
}

TEST_F(BattleLoadingTest, ABattleThatEndsMeanwhileLeavesNothingAndTheNextIsWhole) {
    HoldUp();
    Send();
    Battle().EndBattle();
    LetRead();
    files.WaitUntilIdle();
    Frame();
    EXPECT_FALSE(IsInMemory("rolered"));

    HoldUp();
    Send();
    Send();
    LetRead();
    UntilItPlays(1, eActionEnterDropTurn);
    EXPECT_TRUE(IsInMemory("rolered"));
    UntilTheEnd();
    EXPECT_FALSE(IsInMemory("rolered"));
    Frame();
    // For the effects the test asks less than for the bars: their pictures need only be gone once
    // the collector runs with a time an hour ahead.
    animations.GarbageCollection(now + 3'600'000);
    EXPECT_FALSE(IsInMemory("cut0"));
}

TEST_F(BattleLoadingTest, MissingFilesHoldUpNobody) {
    std::filesystem::remove_all(root / "image");
    std::filesystem::remove_all(root / "effect/ani");
    Send();
    EXPECT_LE(UntilItPlays(1, eActionPulse), 500 + 1900 + 800 + 8 * FrameTime);
    UntilTheEnd();
}

class EveryBattleEnds : public CBattleManagerTest, public testing::WithParamInterface<bool> {};

TEST_P(EveryBattleEnds, WhateverItsScriptAndItsTablesHold) {
    RandomScript random(1);
    MakeEffect("skill/cut/cut");
    for (int id = 0; id < 64; ++id) {
        std::string skill = "id='" + std::to_string(id) + "' vpk2='cut' namevpk='none'";
        for (const auto& [field, limit] : std::map<std::string, int>{{"action1", 18},
                                                                     {"action2", 18},
                                                                     {"deadTypes", 9},
                                                                     {"aimTypes", 11},
                                                                     {"effecttype", 5},
                                                                     {"fanzhuan", 3}})
            skill += " " + field + "='" + std::to_string(random.Below(limit) - 1) + "'";
        Add("item.cskillconfig", skill + " waittime='" + std::to_string(random.Any()) + "'");
    }
    const bool hasParameters = GetParam();
    // Has to precede the first Send, which writes and reads the tables. The constructor of
    // BattleStage has filled this one.
    if (!hasParameters) tables.erase("para.cparaconfig");

    constexpr int Battles = 150;
    for (int battle = 0; battle < Battles; ++battle) {
        script = random.Make();
        Send();  // the next battle may cut this one short
        Wait(random.Below(9000));
        script = random.Make();
        Send();
        // Taken after the second Send: the first battle may have ended and been counted or may
        // have been cut short. From here on exactly one result is due.
        const int before = results;
        for (int frames = 0; IsPlaying(); ++frames) {
            // Without this limit a battle that never ends would hang the test; 5000 frames of 60
            // ms are 300 seconds of battle.
            ASSERT_LT(frames, 5000) << "battle " << battle;
            // One frame in a hundred lasts 100 seconds, as after a return from the background.
            Frame(random.Below(100) ? 60 : 100'000);
        }
        EXPECT_EQ(results, before + 1);
    }
}
INSTANTIATE_TEST_SUITE_P(WithAndWithoutParameters, EveryBattleEnds, testing::Bool());

}  // namespace
