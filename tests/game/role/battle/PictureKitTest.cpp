/*
 * Draws pictures, bars, effects and numbers on a stage whose renderer records each quad, and
 * compares the recorded places, colours and texture parts with values worked out by hand.
 * Affectors change a picture for a given time, and an action passes them the time since its start.
 * The times are plain integers handed in by the tests, so the results depend on no clock. Recorded
 * quads pile up from one Draw to the next, which is why some tests index them and others go
 * through Drawn, which yields those of one call.
 */
#include "game/role/battle/Affectors.h"
#include "game/role/battle/BattleParameters.h"
#include "game/role/battle/NameEffectNotify.h"
#include "tests/game/role/battle/BattleStage.h"

namespace {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::Pair;

class PictureKitTest : public BattleStage {
protected:
    // The left and right edge of each piece of this picture.
    std::vector<std::pair<float, float>> Spans(const std::string& picture) const {
        std::vector<std::pair<float, float>> spans;
        for (const Quad& quad : Quads(picture))
            spans.emplace_back(quad.place.left, quad.place.right);
        return spans;
    }
};

// The renderer holds one texture for both references. Drawing through the second after the first
// is released shows that the texture is still there, and only the last release empties the
// renderer's list.
TEST_F(PictureKitTest, PicturesOfOnePathShareATextureUntilTheLastGoes) {
    CPictureRef first(L"/image/rolered.tga"), second(L"/image/rolered.tga");
    EXPECT_EQ(renderer.pictures.size(), 1u);
    first = {};
    second->Draw();
    EXPECT_EQ(Quads("rolered").size(), 1u);
    second = {};
    EXPECT_TRUE(renderer.pictures.empty());
}

TEST_F(PictureKitTest, APictureGrowsAboutItsMiddleAndTurnsAboutItsCentre) {
    const CPictureRef picture(L"/image/rolered.tga");
    picture->SetLocation({100, 200});
    picture->SetScale(1.5f);
    picture->SetAlpha(0.5f);
    picture->Draw();
    // The picture measures 100 by 100, so its middle is at 150, 250. At scale 1.5 it reaches 75 to
    // each side of that, not from its corner. Alpha 0.5 gives 127.5, which is cut to 0x7F.
    EXPECT_THAT(renderer.drawn[0].place, FieldsAre(75, 175, 225, 325));
    EXPECT_EQ(renderer.drawn[0].colour, 0x7FFFFFFFu);

    picture->SetScale(1);
    // The turn is about the given point, here the top left corner, which therefore stays. The
    // opposite corner lies 100, 100 away from it; a quarter turn makes that -100, 100 and puts the
    // corner at 0, 300.
    picture->SetRotate({100, 200}, M_PI / 2);
    picture->Draw();
    const auto [left, top, right, bottom] = renderer.drawn[1].place;
    EXPECT_THAT((SLocation{left, top}), IsAt(100, 200));
    EXPECT_THAT((SLocation{right, bottom}), IsAt(0, 300));

    SPicturePose pose;
    // The part is relative to the source that the pose already has, and the result is written back
    // to the pose. Half of the range 0.5 to 1 begins at 0.75, and half of 0 to 0.5 begins at 0.25.
    // The quad shrinks to the same half, 50 by 50.
    pose.source = {0.5f, 0, 1, 0.5f};
    picture->DrawPart(pose, {0.5f, 0.5f}, {1, 1});
    EXPECT_THAT(pose.source, FieldsAre(0.75, 0.25, 1, 0.5));
    EXPECT_THAT(renderer.drawn[2].place, FieldsAre(0, 0, 50, 50));
    EXPECT_THAT(renderer.drawn[2].part, FieldsAre(0.75, 0.25, 1, 0.5));
}

TEST_F(PictureKitTest, AnImageIsItsPartOfTheTexture) {
    renderer.pictureSize = {256, 512};
    // The image is given in pixels as left, top, width and height, and the source is a fraction of
    // the texture: 64 / 256 = 0.25 to (64 + 32) / 256 = 0.375 across, 128 / 512 = 0.25 to 384 /
    // 512 = 0.75 down.
    const CPictureRef picture(ImageSource({L"cards.tga", 64, 128, 32, 256}));
    EXPECT_THAT(picture->GetPose().source, FieldsAre(0.25, 0.25, 0.375, 0.75));
    EXPECT_THAT(picture->GetSize(), FieldsAre(32, 256));
}

TEST_F(PictureKitTest, APictureIsGreyFromTheTopDown) {
    const CPictureRef picture(L"/image/rolered.tga");
    picture->Draw();
    EXPECT_THAT(renderer.greys, testing::IsEmpty());
    picture->SetGray(true, 0.75f);
    picture->Tick(0, 25);
    picture->Draw();
    // One tick has brought the second value to 0.08. Ten equal steps would make 0.8, but it stops
    // at 0.25, the level that is left of 1 after 0.75.
    for (int i = 0; i < 9; ++i) picture->Tick(0, 25);
    picture->Draw();
    EXPECT_THAT(renderer.greys,
                ElementsAre(Pair(0.25f, testing::FloatEq(0.08f)), Pair(0.25f, 0.25f)));
    EXPECT_EQ(picture->GetGray(), 0.25f);
    EXPECT_EQ(picture->GetRed(), 0.25f);
}

TEST_F(PictureKitTest, AfterImagesComeAtIntervalsAndFade) {
    const CPictureRef picture(L"/image/rolered.tga");
    // An after-image loses a quarter of its alpha per step of 25, as 25 is a quarter of 100: 255,
    // 191, 127, and then it is gone. The second one appears at 75, where the window closes, so no
    // third follows.
    CAffectorTails tails(60, 100, {0, 75});
    std::vector<std::vector<unsigned>> alphas;
    for (int time = 0; time <= 150; time += 25) {
        tails.Affect(picture.get(), time);
        picture->Tick(time, 25);
        Drawn([&] { picture->Draw(); });
        renderer.drawn.pop_back();  // the last quad is the picture itself
        alphas.emplace_back();
        for (const Quad& quad : renderer.drawn) alphas.back().push_back(quad.colour >> 24);
    }
    EXPECT_EQ(alphas, (decltype(alphas){{}, {255}, {191}, {127, 255}, {191}, {127}, {}}));
}

TEST_F(PictureKitTest, AMoveSetsItsEndOnceAndSurvivesAWindowWithoutLength) {
    CPicture picture;
    // The window runs from 100 to 200, so 150 is halfway. The first call beyond the window sets
    // the end exactly, even at 999; later calls leave the picture to whoever moves it next.
    CAffectorMove move({0, 0}, {100, 50}, {100, 200});
    move.Affect(&picture, 150);
    EXPECT_THAT(picture.GetLocation(), IsAt(50, 25));
    move.Affect(&picture, 999);
    EXPECT_THAT(picture.GetLocation(), IsAt(100, 50));
    picture.SetLocation({7, 7});
    move.Affect(&picture, 1000);
    EXPECT_THAT(picture.GetLocation(), IsAt(7, 7));

    // With a window of length 0 there is no share of the time to compute, as that would divide by
    // zero. The picture has to be at its end at once.
    CAffectorMove({0, 0}, {3, 4}, {0, 0}).Affect(&picture, 0);
    EXPECT_THAT(picture.GetLocation(), IsAt(3, 4));
    CAffectorRepulse dash({0, 0}, {5, 6}, {0, 0});
    dash.setAcce(CAffectorRepulse::Dash);
    dash.Affect(&picture, 0);
    EXPECT_THAT(picture.GetLocation(), IsAt(5, 6));
}

TEST_F(PictureKitTest, AThrowIsEvenAheadOfItsTimeOrADash) {
    // At 300, a fifth of the window from 200 to 700 has passed, so Even is at 0.2 of the way.
    // Overshoot is 0.4 of the way ahead of that: 0.6 at 300 and 1.4 at 700, beyond its target. A
    // dash to the left has covered 0.18 by then, while one to the right has already arrived.
    const struct {
        CAffectorRepulse::Mode mode;
        SLocation to;
        int time;
        SLocation place;
    } cases[] = {{CAffectorRepulse::Even, {50, 100}, 300, {10, 20}},
                 {CAffectorRepulse::Overshoot, {50, 100}, 300, {30, 60}},
                 {CAffectorRepulse::Overshoot, {50, 100}, 700, {70, 140}},
                 {CAffectorRepulse::Dash, {-50, -100}, 300, {-9, -18}},
                 {CAffectorRepulse::Dash, {50, -100}, 300, {50, -100}}};
    for (const auto& [mode, to, time, place] : cases) {
        CPicture picture;
        CAffectorRepulse thrown({0, 0}, to, {200, 700});
        thrown.setAcce(mode);
        thrown.Affect(&picture, time);
        EXPECT_THAT(picture.GetLocation(), IsAt(place.x, place.y)) << mode << " at " << time;
    }
}

TEST_F(PictureKitTest, AShakenPictureStaysWithinThreePixelsOfItsPlace) {
    CPicture picture;
    CAffectorShake shake({100, 200}, {0, 300});
    for (int time = 0; time <= 300; time += 20) {
        shake.Affect(&picture, time);
        // The extra 0.01 leaves room for float rounding at the full three pixels.
        EXPECT_NEAR(picture.GetLocation().x, 100, 3.01) << time;
        EXPECT_NEAR(picture.GetLocation().y, 200, 3.01) << time;
    }
}

TEST_F(PictureKitTest, AnActionBeginsAfterItsDelaysAndEndsWithoutThem) {
    struct Owner final : CActionCallBack {
        void OnActionBegin(CPictureAction*) override { heard.emplace_back("begin", time); }
        void OnActionEnd(CPictureAction*) override { heard.emplace_back("end", time); }
        std::vector<std::pair<std::string, int>> heard;
        int time = 0;
    };
    const auto play = [](unsigned start, bool loops) {
        Owner owner;
        CPictureAction action(&owner);
        action.SetDuration(300);
        action.SetLooping(loops);
        action.Start(int(start), 100, 50);
        // The sum is unsigned, so it wraps instead of overflowing when a start close to the limit
        // of int or of unsigned is passed during play.
        for (; owner.time <= 350; owner.time += 50) action.Affect(nullptr, int(start + owner.time));
        return owner.heard;
    };
    // The delays add up to 150 and the beginning is reported once more than that has passed, at
    // the step 200. The end counts the 300 from the start alone, so it comes at 350 and not at
    // 500.
    for (const unsigned start : {1000u, 0x7FFFFFF0u, 0xFFFFFFF0u})
        EXPECT_THAT(play(start, false), ElementsAre(Pair("begin", 200), Pair("end", 350)));
    EXPECT_THAT(play(0, true), ElementsAre(Pair("begin", 200)));
}

TEST_F(PictureKitTest, ALoopingActionBeginsAnewWhenItsTimeIsOver) {
    struct Recorder final : IPictureAffector {
        explicit Recorder(std::vector<int>& times) : times(times) {}
        void Affect(CPicture*, int time) override { times.push_back(time); }
        std::vector<int>& times;
    };
    std::vector<int> times;
    CPictureAction action(nullptr);
    action.AddAffector(std::make_unique<Recorder>(times));
    action.SetDuration(100);
    action.SetLooping(true);
    action.Start(1000, 0, 0);
    // The call at 1150 still hands 150 to the affector, although the duration is 100, and then
    // makes 1150 the new start. The next call therefore gives 50, and 0 is seen only in the first
    // round.
    for (int time = 1000; time <= 1350; time += 50) action.Affect(nullptr, time);
    EXPECT_THAT(times, ElementsAre(0, 50, 100, 150, 50, 100, 150, 50));
}

TEST_F(PictureKitTest, ABarRepeatsItsMiddleBetweenItsCaps) {
    // The caps are 20 wide each, so a texture of 92 has a middle of 52. A full bar of 100 has 60
    // to fill between them: one whole middle from 20 to 72 and a piece of 8. A bar of 25 is too
    // short for both caps, and each gets 12.5. Negative fills and NAN count as 0.
    const struct {
        int textureWidth;
        float fill;
        std::vector<std::pair<float, float>> pieces;
    } cases[] = {
        {92, 1, {{0, 20}, {20, 72}, {72, 80}, {80, 100}}},
        {92, 0.5f, {{0, 20}, {20, 30}, {30, 50}}},
        {92, 0.25f, {{0, 12.5}, {12.5, 25}}},
        {92, -3, {{0, 0}, {0, 0}}},
        {92, NAN, {{0, 0}, {0, 0}}},
        {40, 1, {{0, 20}, {80, 100}}},  // a texture without a middle
    };
    for (const auto& [textureWidth, fill, pieces] : cases) {
        CProgressBar bar;
        bar.SetParts(20, 20);
        bar.SetSize(100);
        bar.SetPath(L"/image/roleyellow.tga", L"", L"", textureWidth, 6);
        bar.topFill = fill;
        Drawn([&] { bar.Draw(0, 0); });
        EXPECT_EQ(Spans("roleyellow"), pieces) << textureWidth << " " << fill;
        EXPECT_EQ(Quads("roleyellow").front().place.Height(), 6);
    }
}

TEST_F(PictureKitTest, AnEffectTravelsDuringItsLife) {
    MakeEffect("spark");
    CEffect effect(L"geffect/spark");
    effect.SetDynamic(true);
    effect.SetPath({0, 0}, {100, 50});
    effect.SetLife(500);
    // 200 of 500 is 0.4 of the way, hence 40, 20. One millisecond past its life the effect draws
    // nothing, yet its state is still playing.
    effect.Update(200);
    effect.Render();
    EXPECT_THAT(Places("spark0"), ElementsAre(IsAt(40, 20)));
    effect.Update(301);
    EXPECT_EQ(Drawn([&] { effect.Render(); }), "");
    EXPECT_EQ(effect.GetPlayState(), Vendrake::EFFECT_PLAYING);

    effect.Load(L"geffect/missing");
    EXPECT_EQ(effect.GetPlayState(), Vendrake::EFFECT_NOT_LOADED);
}

TEST_F(PictureKitTest, AnEffectStopsAndBeginsAnew) {
    MakeAnimation("wink", 4, 400);
    CEffect effect(L"ani/wink");
    // The first update only shows frame 0, however much time has passed.
    const auto show = [&](std::initializer_list<int> updates) {
        for (const int delta : updates) effect.Update(delta);
        return Drawn([&] { effect.Render(); });
    };
    // Four frames in 400 last 100 each, so 250 falls in frame 2. After Stop, Play counts from 0
    // again, and 150 gives frame 1.
    EXPECT_EQ(show({0, 250}), "wink2 ");
    effect.Stop();
    EXPECT_EQ(effect.GetPlayState(), Vendrake::EFFECT_STOPPED);
    EXPECT_EQ(show({}), "");
    effect.Play();
    EXPECT_EQ(show({0, 150}), "wink1 ");
    effect.Restart();
    EXPECT_EQ(show({0}), "wink0 ");
}

TEST_F(PictureKitTest, ANamesNotifierEndsItsEffectAfterOnePass) {
    MakeEffect("name");
    // The effect gets a bare pointer to the notifier, so the notifier is declared first and
    // outlives it.
    NameEffectNotify notifier;
    const auto effect = Play(L"geffect/name", true);
    effect->AddNotify(&notifier);
    for (const unsigned delta : {0, 2500}) effect->Update(delta);
    EXPECT_EQ(effect->GetPlayState(), Vendrake::EFFECT_STOPPED);
}

TEST_F(PictureKitTest, ANumberIsItsDigitsWithoutTheSign) {
    for (const char digit : std::string("0123456789"))
        MakeEffect(std::string("number/subhp/") + digit);
    CNumberEffect number;
    const auto show = [&](int value) {
        number.SetNumber(value);
        number.SetLocation(100, 7);
        number.Tick(0, 25);
        return Drawn([&] { number.Render(); });
    };
    EXPECT_EQ(show(0), "00 ");
    // INT_MIN has no positive counterpart in an int, so its digits cannot come from a plain
    // negation. Each name drawn is the digit followed by its frame 0.
    EXPECT_EQ(show(INT_MIN), "20 10 40 70 40 80 30 60 40 80 ");
    EXPECT_EQ(show(-303), "30 00 30 ");
    // The two threes are 64 apart, with the zero between them.
    EXPECT_THAT(Places("30"), ElementsAre(IsAt(63, 7), IsAt(127, 7)));
}

TEST_F(PictureKitTest, ParametersAreNumbersAndPairs) {
    AddParameter(1, "12;34");
    AddParameter(2, "1.5");
    LoadTables();
    EXPECT_THAT(IntPairValue(1), FieldsAre(12, 34));
    // A fraction is cut off in an integer pair, and an absent second half reads as 0. A key
    // without a row, such as 3, gives zeros as well.
    EXPECT_THAT(IntPairValue(2), FieldsAre(1, 0));
    EXPECT_THAT(FloatPairValue(2), FieldsAre(1.5f, 0));
    EXPECT_THAT(IntPairValue(3), FieldsAre(0, 0));
    EXPECT_EQ(IntValue(2).value, 1);
    EXPECT_EQ(StringValue(1).value, "12;34");
}

}  // namespace
