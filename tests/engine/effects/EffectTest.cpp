// Tests how effects play, where they are drawn, and what their listeners are told.
#include <gmock/gmock.h>

#include "engine/effects/VpkEffect.h"
#include "engine/world/VpkBatch.h"
#include "platform/Flaws.h"
#include "tests/engine/effects/EffectStage.h"

namespace Vendrake {
namespace {

using EffectTest = EffectStage;

// The folder at the front of the name picks the kind. An animation is created though no "burn" was
// written, because its files are not read before AssureResource(). A composite is read at once, so
// a missing or unreadable one yields no effect at all.
TEST_F(EffectTest, NamesSayWhatAnEffectIs) {
    MakeComposite("fire", "", "");
    // The text becomes "<effect ><</effect>", which is not well-formed XML.
    MakeComposite("broken", "", "<");
    // Written by hand, since MakeComposite() writes only below "effect/geffect".
    WriteDisk("effect/character/hero.efct.xml", "<effect/>");
    struct Case {
        const wchar_t* name;
        int type;  // -1: no effect is created
    };
    for (const auto& [name, type] : std::vector<Case>{{L"ani/burn", EFFECT_ANIMATION},
                                                      {L"geffect/fire", EFFECT_COMPOSITE},
                                                      {L"character/hero", EFFECT_COMPOSITE},
                                                      {L"geffect/missing", -1},
                                                      {L"geffect/broken", -1},
                                                      {L"particle/smoke", -1},
                                                      {L"/sound/bang", -1},
                                                      {L"", -1}}) {
        const auto effect = effects.CreateEffect(name, false);
        EXPECT_EQ(effect ? effect->GetType() : -1, type) << ws2s(name);
        if (effect) {
            EXPECT_EQ(effect->GetName(), name);
        }
    }
}

// Of the three clips, the sound and the empty name are passed over without a complaint. The absent
// composite leaves two flaws: one for its file, and one for the effect that could not be made.
TEST_F(EffectTest, OnlyWhatShouldBeThereIsMissed) {
    MakeComposite(
        "fire", "",
        "<clip res_file='/sound/bang'/><clip res_file=''/><clip res_file='geffect/smoke'/>");
    WriteDisk("effect/geffect/fire.audio.xml", "<r/>");
    // Watches only from here on, so that the list holds just what creating the effect reports.
    platform::FlawWatcher watcher;
    effects.CreateEffect(L"geffect/fire", false);
    std::string flaws;
    for (const platform::Flaw& flaw : watcher.take()) flaws += flaw.text + "; ";
    EXPECT_EQ(flaws,
              "there is no file /effect/geffect/smoke.efct.xml; "
              "there is no effect geffect/smoke; ");
}

// Y grows downwards, and each direction covers 45 degrees, 22.5 to either side. {-1, 0.5} points
// 26.6 degrees below the left and is thus DOWN_LEFT, while {-1, 0.1}, at 5.7 degrees, is still
// LEFT. A vector without length gives DIR_UP.
TEST_F(EffectTest, FacesTheNearestOfEightDirections) {
    VpkEffect effect(*this, L"ani/burn");
    for (const auto& [vector, direction] :
         std::vector<std::pair<FPOINT, VKDIRECTION>>{{{0.1f, -1}, DIR_UP},
                                                     {{1, -1}, DIR_UP_RIGHT},
                                                     {{1, 0}, DIR_RIGHT},
                                                     {{1, 1}, DIR_DOWN_RIGHT},
                                                     {{0, 1}, DIR_DOWN},
                                                     {{-1, 0.5f}, DIR_DOWN_LEFT},
                                                     {{-1, 0.1f}, DIR_LEFT},
                                                     {{-1, -2}, DIR_UP_LEFT},
                                                     {{0, 0}, DIR_UP}}) {
        effect.SetDirection(vector);
        EXPECT_EQ(effect.GetDirection(), direction) << vector.x << ',' << vector.y;
    }
}

// The animation has four frames of 100 milliseconds.
TEST_F(EffectTest, AnAnimationPlaysAsOftenOrLongAsItIsTold) {
    MakeAnimation("burn");
    struct Case {
        std::function<void(Effect&)> set;
        int steps;
        std::string shown;
        std::string heard;
    };
    // The first update starts the clock, so step n stands at (n - 1) * 100 ms. One pass of 400 ms
    // thus ends in step 5, and two passes end in step 9. Without a limit, ten steps reach 900 ms
    // and go through two ends, but no stop. A play time of 600 ms cuts the second pass after frame
    // 1, and one single end is heard although the frames wrapped at 400 ms.
    for (const auto& [set, steps, shown, heard] :
         std::vector<Case>{{[](Effect& e) { e.SetLoopNum(1); }, 5, "0123", "end stop "},
                           {[](Effect& e) { e.SetLoopNum(2); }, 9, "01230123", "end end stop "},
                           {[](Effect& e) { e.SetLoopNum(-1); }, 10, "0123012301", "end end "},
                           {[](Effect& e) { e.SetPlayTime(600); }, 7, "012301", "end stop "}}) {
        SCOPED_TRACE(heard);
        const auto effect = Play(L"ani/burn");
        set(*effect);
        // Dies before the effect, which is declared earlier and tells its listeners of its
        // deletion. Hence ClearNotify() at the end of the round.
        Listener listener;
        effect->AddNotify(&listener);
        std::string frames;
        for (int step = 1; step <= steps; ++step) {
            // The first update only shows frame 0, however much time has passed.
            const bool goesOn = effect->Update(step == 1 ? 999 : 100);
            // A picture is reported as "burn2 ", so character 4 is the number of the frame. After
            // the end nothing is drawn, and nothing is added.
            if (const std::string picture = Shown(*effect); !picture.empty()) frames += picture[4];
            // The result of Update() must agree with the state, also in the step in which the
            // effect ends.
            EXPECT_EQ(goesOn, effect->GetPlayState() == EFFECT_PLAYING);
        }
        EXPECT_EQ(frames, shown);
        EXPECT_EQ(listener.take(), heard);
        effect->ClearNotify();
    }
}

// Follows one effect through its states. Calls that do not fit the current state return false and
// change nothing, which the pictures and the single "stop " at the end confirm.
TEST_F(EffectTest, StopsPausesAndPlaysAgain) {
    MakeAnimation("burn");
    Listener listener;
    const auto effect = effects.CreateEffect(L"ani/burn", true);
    effect->AddNotify(&listener);
    EXPECT_FALSE(effect->Play()) << "it is not loaded";
    EXPECT_FALSE(effect->Stop());
    effect->AssureResource(false);
    EXPECT_EQ(Shown(*effect), "") << "before the first update";
    effect->Update(0);
    // 250 ms lie in the third frame, from 200 to 300 ms.
    effect->Update(250);
    EXPECT_FALSE(effect->Resume()) << "it plays";
    EXPECT_TRUE(effect->Pause());
    EXPECT_FALSE(effect->Pause());
    // A paused effect still counts as going on, but its clock stands. With these 100 ms it would
    // show frame 3 already.
    EXPECT_TRUE(effect->Update(100));
    EXPECT_EQ(Shown(*effect), "burn2 ");
    EXPECT_TRUE(effect->Resume());
    // Continues from 250 ms, so the clock is at 300 ms, where frame 3 begins.
    effect->Update(50);
    EXPECT_EQ(Shown(*effect), "burn3 ");
    EXPECT_TRUE(effect->Stop());
    EXPECT_FALSE(effect->Stop());
    EXPECT_EQ(Shown(*effect), "");
    EXPECT_TRUE(effect->Play());
    // Playing again starts from scratch: this is a first update once more, and its 250 ms are not
    // counted.
    effect->Update(250);
    EXPECT_EQ(Shown(*effect), "burn0 ");
    // Neither the pause nor the refused calls to Stop() are reported.
    EXPECT_EQ(listener.take(), "stop ");
}

// The effect must cope with a list of listeners that shrinks while it goes through it. Whichever
// of the five is told first removes itself and destroys the other four, so just one "end " may be
// heard. A call to one of the others would reach a deleted object.
TEST_F(EffectTest, ListenersMayLeaveDieAndTakeOthersAlong) {
    MakeAnimation("burn");
    struct Leaver : Listener {
        void OnEnd(IEffect* effect) override {
            Listener::OnEnd(effect);
            effect->RemoveNotify(this);
            for (std::unique_ptr<Leaver>& other : *others) {
                // Resetting its own pointer would destroy the object whose method is running.
                if (other.get() == this) continue;
                // The effect keeps plain pointers, so a listener has to be removed before it is
                // deleted.
                effect->RemoveNotify(other.get());
                other.reset();
            }
        }
        std::vector<std::unique_ptr<Leaver>>* others;
    };
    const auto effect = Play(L"ani/burn", true);
    std::vector<std::unique_ptr<Leaver>> leavers;
    for (int i = 0; i < 5; ++i) {
        leavers.push_back(std::make_unique<Leaver>());
        leavers.back()->others = &leavers;
        effect->AddNotify(leavers.back().get());
    }
    effect->Update(0);
    effect->Update(400);
    // A second pass ends here, but the survivor has removed itself and must not hear of it.
    effect->Update(400);
    std::string heard;
    for (const auto& leaver : leavers)
        if (leaver) heard += leaver->take();
    EXPECT_EQ(heard, "end ");
}

// Stop() comes from within Update(), at the moment when the pass is over. The effect must not
// start its next pass after that, nor draw anything.
TEST_F(EffectTest, WhoeverStopsAnEffectAtItsEndIsObeyed) {
    MakeAnimation("burn");
    struct Stopper : Listener {
        void OnEnd(IEffect* effect) override { effect->Stop(); }
    } stopper;
    for (const bool isEndless : {true, false}) {
        const auto effect = Play(L"ani/burn", isEndless);
        effect->AddNotify(&stopper);
        effect->Update(0);
        // The result depends on whether the effect had passes left, not on the call to Stop():
        // true for the endless one, although it is stopped by now, and false for the other, whose
        // only pass is over.
        EXPECT_EQ(effect->Update(400), isEndless) << "who holds one that is over lets it go";
        EXPECT_EQ(effect->GetPlayState(), EFFECT_STOPPED);
        EXPECT_EQ(Shown(*effect), "");
    }
}

// The picture spans -5 to 5 across and -10 to 0 down, around a point made of location and offset:
// 295 + 5 gives (300, 300). In the world, the corner of the view, (100, 200), is subtracted, which
// leaves (200, 100) and the corners (195, 90) and (205, 100).
TEST_F(EffectTest, AnAnimationIsDrawnWhereTheEffectIs) {
    struct Case {
        const char* what;
        std::function<void(Effect&)> set;
        int layout;
        std::string picture;
        FRECT place;  // the transformed top left and bottom right corners of the picture
    };
    view = {100, 200, 740, 680};
    scale = 2;
    // With the scale of 2, the point (200, 100) moves to (400, 200). EFFECT_SCALE_POSITION leaves
    // the picture 10 wide, from 395 to 405, while EFFECT_SCALE_ALL makes it 20 wide, from 390 to
    // 410. On the screen neither view nor scale matters: 300 - 5 is 295.
    for (const auto& [what, set, layout, picture, place] :
         std::vector<Case>{{"in the world", [](Effect&) {}, 1, "burn0 ", {195, 90, 205, 100}},
                           {"on the screen",
                            [](Effect& e) { e.SetScreenCrood(true); },
                            1,
                            "burn0 ",
                            {295, 290, 305, 300}},
                           {"its place follows the scale",
                            [](Effect& e) { e.SetScaleType(EFFECT_SCALE_POSITION); },
                            1,
                            "burn0 ",
                            {395, 190, 405, 200}},
                           {"its size too",
                            [](Effect& e) { e.SetScaleType(EFFECT_SCALE_ALL); },
                            1,
                            "burn0 ",
                            {390, 180, 410, 200}},
                           {"scaled, then turned",
                            [](Effect& e) {
                                // Doubling the width comes first and moves the corners to (-10,
                                // -10) and (10, 0). The quarter turn maps (x, y) to (-y, x), hence
                                // (10, -10) and (0, 10) around (200, 100). In the opposite order
                                // the height would be doubled.
                                e.SetScale(2, 1);
                                e.SetRotationRadian(1.5707964f);
                            },
                            1,
                            "burn0 ",
                            {210, 90, 200, 110}},
                           {"mirrored",
                            [](Effect& e) { e.SetDirection(DIR_LEFT); },
                            5,
                            "burn8 ",
                            {205, 90, 195, 100}},
                           {"bent down",
                            [](Effect& e) { e.SetDirection(DIR_DOWN); },
                            6,
                            "burn0 ",
                            {213, 96, 200, 104}},
                           {"in one that it mirrors but does not name",
                            [](Effect& e) { e.SetDirection(DIR_DOWN_LEFT); },
                            8,
                            "",
                            {}},
                           {"in a direction that it lacks",
                            [](Effect& e) { e.SetDirection(DIR_RIGHT); },
                            3,
                            "",
                            {}}}) {
        SCOPED_TRACE(what);
        // Each layout gets files of its own, so no case meets an animation of another layout under
        // the same name.
        const std::string name = "burn" + std::to_string(layout);
        MakeAnimation(name, 4, 400, layout);
        const auto effect = Play(Wide("ani/" + name), true);
        effect->SetLocation({300, 295});
        static_cast<Effect&>(*effect).SetOffset({0, 5});
        set(*effect);
        effect->Update(0);
        // The digit of the layout belongs to the name: picture 8 of "burn5" is "burn58". With four
        // frames per direction, number 8 is the first frame of the third stored direction. Its
        // mirroring shows in a left edge, 205, that lies to the right of the right edge, 195.
        EXPECT_EQ(Shown(*effect), picture.empty() ? "" : name + picture.substr(4));
        if (picture.empty()) continue;
        const FRECT drawn = renderer.drawn.front().place;
        EXPECT_NEAR(drawn.left, place.left, 0.01);
        EXPECT_NEAR(drawn.top, place.top, 0.01);
        EXPECT_NEAR(drawn.right, place.right, 0.01);
        EXPECT_NEAR(drawn.bottom, place.bottom, 0.01);
    }
}

// Alpha is 255 * 0.5, cut to 0x7F. Red is halved from 0x80 to 0x40, green stays 0x40, and blue,
// 0x20 * 100, stops at 0xFF instead of running over into green.
TEST_F(EffectTest, AnAnimationHasTheColourOfTheEffectAndItsOwnBlending) {
    MakeAnimation("burn");
    PAniPack pack;
    // MakeAnimation() has no argument for the draw mode, so the pack is read back, changed and
    // saved under the same name.
    ASSERT_TRUE(pack.Load(L"/effect/ani/burn.vpk"));
    pack.drawMode = 3;
    Save("effect/ani/burn.vpk", pack);
    const auto effect = Play(L"ani/burn", true);
    effect->SetVertexColor(0xFF804020);
    effect->SetTransparent(0.5f);
    effect->Colorate({0.5f, 1, 100, 1});
    effect->Update(0);
    Shown(*effect);
    EXPECT_EQ(renderer.drawn.front().colour, 0x7F4040FFu);
    EXPECT_EQ(renderer.drawn.front().blend, 3);
}

// The level is compared whenever the effect is drawn, not when it loads. Once it is raised, the
// same effect appears without a new load or update.
TEST_F(EffectTest, AnAnimationIsDrawnWhenTheMachineIsGoodEnough) {
    MakeAnimation("burn", 4, 400, 1, 3);
    const auto effect = Play(L"ani/burn", true);
    effect->Update(0);
    EXPECT_EQ(Shown(*effect), "");
    config.SetSystemLevel(3);
    EXPECT_EQ(Shown(*effect), "burn0 ");
}

// An animation that lacks a picture shows nothing. It must still end, since other code may wait for
// its end.
TEST_F(EffectTest, WithoutItsPicturesAnAnimationPlaysUnseen) {
    MakeAnimation("burn");
    std::filesystem::remove(root / "effect/ani/burn/3.tga");
    MakeAnimation("empty", 0);
    // "ani/burn" comes twice, so that the second effect meets an animation whose pictures have
    // already failed to load.
    for (const wchar_t* name : {L"ani/burn", L"ani/burn", L"ani/empty"}) {
        const auto effect = Play(name);
        ASSERT_EQ(effect->GetPlayState(), EFFECT_PLAYING) << ws2s(name);
        effect->Update(0);
        EXPECT_EQ(Shown(*effect), "");
        // The pass lasts the 400 ms of the pack, even with no frame in it.
        EXPECT_FALSE(effect->Update(400));
    }
    // A missing pack is different from a missing picture: there is no play time to run through, so
    // loading itself fails.
    EXPECT_EQ(effects.CreateEffect(L"ani/missing", true)->AssureResource(false), EFFECT_MISSING);
}

// Four frames in 3 ms leave 3 / 4 = 0 whole milliseconds for each. A division by that would crash,
// so the animation stays on its first frame.
TEST_F(EffectTest, FramesWithoutTimeDoNoHarm) {
    MakeAnimation("quick", 4, 3);
    const auto effect = Play(L"ani/quick", true);
    effect->Update(0);
    effect->Update(100);
    EXPECT_EQ(Shown(*effect), "quick0 ");
}

// A speed replaces the play time of the pack by frames * 1000 / speed: 16,000 ms at 1 and 5333 ms
// at 3, cut to whole numbers. A speed of 0 means that of the pack.
TEST_F(EffectTest, APassLastsAsThePackSaysUnlessASpeedIsSet) {
    MakeAnimation("burn", 16, 1000);
    VpkEffect effect(*this, L"ani/burn");
    effect.AssureResource(false);
    // The base is not a box but two points, the left one (-5, 1) and the right one (5, 2), side by
    // side in one rectangle.
    const auto [left, top, right, bottom] = effect.GetBase();
    EXPECT_EQ(std::tuple(left, top, right, bottom), std::tuple(-5, 1, 5, 2));
    EXPECT_EQ(effect.GetRelBouningBox(), (CRECT{-5, -10, 5, 0}));
    effect.SetFps(0);
    EXPECT_EQ(effect.GetPlayOnceTime(), 1000);
    effect.SetFps(1);
    EXPECT_EQ(effect.GetPlayOnceTime(), 16'000);
    effect.SetFps(3);
    EXPECT_EQ(effect.GetPlayOnceTime(), 5333);
    effect.Update(0);
    // At 3 frames per second, 700 ms are 2.1 frames, hence frame 2. At the speed of the pack it
    // would be frame 11.
    effect.Update(700);
    EXPECT_EQ(Shown(effect), "burn2 ");
}

// The pack has no sections at all, yet its 16 frames at 8 per second take 2000 ms. The speed is
// set before loading here, and must survive it.
TEST_F(EffectTest, FramesWithoutPicturesTakeTheirTime) {
    PAniPack pack;
    pack.layout = 1;
    pack.frames = 16;
    pack.playTime = 1000;
    Save("effect/ani/pause.vpk", pack);
    VpkEffect effect(*this, L"ani/pause");
    effect.SetFps(8);
    effect.AssureResource(false);
    EXPECT_EQ(effect.GetPlayOnceTime(), 2000);
}

// The value is kept in the animation that both effects share. After its release, an effect has no
// animation to ask and answers -1.
TEST_F(EffectTest, TheBindTypeIsThatOfTheAnimation) {
    MakeAnimation("burn");
    const auto one = Play(L"ani/burn"), other = Play(L"ani/burn");
    one->SetEffectBindType(4);
    EXPECT_EQ(other->GetEffectBindType(), 4);
    one->Stop();
    one->Release();
    EXPECT_EQ(one->GetEffectBindType(), -1);
}

// A hold may be asked for before or after loading, and through a composite it reaches the parts.
// It ends with Release() and does not come back when the files are loaded again.
TEST_F(EffectTest, WhatIsHeldStaysInMemory) {
    MakeAnimation("burn");
    MakeComposite("fire", "total_frames='10'", "<clip res_file='ani/burn'/>");
    for (const auto& [name, isLoadedBefore] :
         {std::pair(L"ani/burn", false), {L"ani/burn", true}, {L"geffect/fire", false}}) {
        SCOPED_TRACE(ws2s(name) + (isLoadedBefore ? " loaded before" : ""));
        const auto effect = effects.CreateEffect(name, true);
        if (isLoadedBefore) effect->AssureResource(false);
        effect->HoldRes();
        effect->AssureResource(true);
        // The collector is given a time far ahead, so whatever is not held has been unused for
        // long enough to go.
        animations.GarbageCollection(now + 400'000);
        EXPECT_EQ(renderer.pictures.size(), 4u);
        effect->Stop();
        effect->Release();
        animations.GarbageCollection(now + 400'000);
        EXPECT_EQ(renderer.pictures.size(), 0u);
        effect->AssureResource(false);
        animations.GarbageCollection(now + 400'000);
        EXPECT_EQ(renderer.pictures.size(), 0u) << "it is held no longer";
        effect->Update(0);
        EXPECT_EQ(Shown(*effect), "burn0 ") << "read again when it is drawn";
    }
}

// One clock serves all rectangles, so they show the same frame in each drawing. Without an
// animation or without rectangles nothing is drawn.
TEST_F(EffectTest, ABatchDrawsOneAnimationInManyPlaces) {
    MakeAnimation("water");
    VpkBatch water(*this);
    const auto drawn = [&] {
        renderer.drawn.clear();
        water.Render();
        std::string text;
        for (const auto& one : renderer.drawn)
            text += one.picture + "@" + std::to_string(int(one.place.left)) + "," +
                    std::to_string(int(one.place.top)) + " ";
        return text;
    };
    EXPECT_EQ(drawn(), "");
    EXPECT_TRUE(water.SetAni(L"ani/water"));
    water.PushARect({0, 0, 128, 128}, 0);
    water.PushARect({128, 64, 256, 192}, 0);
    water.Update(250);
    EXPECT_EQ(drawn(), "water2@0,0 water2@128,64 ");
    // The failed call must not cost the batch its rectangles or its clock. 250 + 200 is 450 ms, 50
    // ms into the second pass, hence frame 0. A clock that began anew would show frame 2.
    EXPECT_FALSE(water.SetAni(L"ani/missing"));
    EXPECT_TRUE(water.SetAni(L"ani/water"));
    water.Update(200);
    EXPECT_EQ(drawn(), "water0@0,0 water0@128,64 ") << "it goes on";
    water.ClearRects();
    EXPECT_EQ(drawn(), "");
}

}  // namespace
}  // namespace Vendrake
