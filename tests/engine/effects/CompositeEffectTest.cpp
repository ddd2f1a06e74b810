// Effects that consist of other effects, on a timeline or one after another.
#include <gmock/gmock.h>

#include "engine/effects/GEffect.h"
#include "engine/effects/ListEffect.h"
#include "pfs/xml/CFileReader.h"
#include "tests/engine/effects/EffectStage.h"

namespace Vendrake {
namespace {

// PlayClips() creates effects whose frames take 100 milliseconds.
class CompositeTest : public EffectStage {
protected:
    // Writes the files, then plays the effect made of them; the files must exist before Play()
    // looks for them. By default a pass has 10 frames at 10 a second. Update(0) puts the parts in
    // their state for frame 0, so that a test can draw at once.
    std::unique_ptr<Effect> PlayClips(const std::string& clips, bool loop = false,
                                      const std::string& attributes = "total_frames='10'") {
        MakeAnimation("burn");
        MakeAnimation("glow");
        MakeComposite("fire", attributes + " fps='10'", clips);
        std::unique_ptr<Effect> effect = Play(L"geffect/fire", loop);
        effect->Update(0);
        return effect;
    }
    // Draws the effect and returns where its first picture went. at() throws if nothing was drawn,
    // which fails the test instead of reading past the end.
    FRECT Place(Effect& effect) {
        Shown(effect);
        return renderer.drawn.at(0).place;
    }
};

TEST_F(CompositeTest, ShowsEachPartInItsTimeAndLayer) {
    const auto effect = PlayClips(
        "<clip res_file='ani/burn' start_frame='0' end_frame='2' layer='3'/>"
        "<clip res_file='ani/glow' start_frame='2' end_frame='4' layer='1' fps='5'/>"
        "<clip res_file='ani/glow' start_frame='9' end_frame='0' layer='12' play_mode='1'"
        " loop_num='1'/>");
    std::vector<std::string> frames;
    bool goesOn = true;
    // Eleven steps for ten frames: a time of exactly 1000 milliseconds still belongs to the pass,
    // and the update to 1100 ends it.
    for (int frame = 0; frame <= 10; ++frame) {
        frames.push_back(Shown(*effect));
        goesOn = effect->Update(100);
        EXPECT_EQ(goesOn, frame < 10) << "it ends after its last frame";
    }
    // The lower layer is drawn first, so glow comes before burn. With fps 5 each picture of glow
    // lasts two frames: glow0 at 2 and 3, glow1 at 4 and 5. The last clip ends at 0, before its
    // start at 9, and so runs to the end of the pass.
    EXPECT_THAT(frames, testing::ElementsAre("burn0 ", "burn1 ", "glow0 burn2 ", "glow0 burn3 ",
                                             "glow1 ", "glow1 ", "", "", "", "glow0 ", "glow1 "));
}

TEST_F(CompositeTest, APartFollowsItsKeysAndTheWhole) {
    struct Case {
        const char* what;
        std::string keys;  // the part's key frames, as XML
        std::function<void(Effect&)> set;
        FRECT place;  // at frame 5
        VKCOLOR colour;
    };
    const auto nothing = [](Effect&) {};
    constexpr VKCOLOR White = 0xFFFFFFFF;
    // The whole stands at {90, 190} + {10, 10} = (100, 200) and the part 10 to the right of it. A
    // picture is 10 by 10, with its point in the middle of its lower edge: hence 105 to 115 and
    // 190 to 200 without keys. Between the keys at 2 and 10, frame 5 is 3/8 of the way: x = 4 + 16
    // * 3/8 = 10 and y = -8 + 48 * 3/8 = 10. These keys are given out of order, so they have to be
    // sorted.
    for (const auto& [what, keys, set, place, colour] : std::vector<Case>{
             {"no keys", "", nothing, {105, 190, 115, 200}, White},
             {"between two keys",
              "<pos_keys><k frame='10' x='20' y='40'/><k frame='2' x='4' y='-8'/></pos_keys>",
              nothing,
              {115, 200, 125, 210},
              White},
             {"before the first key",
              "<pos_keys><k frame='5.5' x='20'/><k frame='8' x='30'/></pos_keys>",
              nothing,
              {125, 190, 135, 200},
              White},
             {"the second of two keys for one frame",
              "<pos_keys><k frame='0'/><k frame='5' x='20'/><k frame='5' x='40'/></pos_keys>",
              nothing,
              {145, 190, 155, 200},
              White},
             {"scaled twice",
              "<pos_keys><k x='10'/></pos_keys>",
              [](Effect& e) { e.SetScale(2, 2); },
              {150, 180, 170, 200},
              White},
             {"turned about the whole, and about itself",
              "<rotation_keys><k z='1.5707964'/></rotation_keys>",
              [](Effect& e) { e.SetRotationRadian(1.5707964f); },
              {105, 220, 95, 210},
              White},
             {"grown",
              "<scale_keys><k x='3' y='2'/></scale_keys>",
              nothing,
              {95, 180, 125, 200},
              White},
             {"the letters of red and blue have changed places",
              "<color_keys><k r='1' g='0.5' b='0' a='0.5'/></color_keys>"
              "<alpha_keys><k frame='0' a='1'/><k frame='10' a='0'/></alpha_keys>",
              [](Effect& e) { e.SetVertexColor(0xFFFF80FF); },
              {105, 190, 115, 200},
              0x3F0040FF}}) {
        SCOPED_TRACE(what);
        const auto effect = PlayClips("<clip res_file='ani/burn' rel_x='10'>" + keys + "</clip>");
        effect->SetLocation({90, 190});
        // With the whole scaled by 2, rel_x counts twice and the move of a key four times: 100 +
        // 10 * 2 + 10 * 2 * 2 = 160 is the middle of 150 to 170.
        effect->SetOffset({10, 10});
        set(*effect);
        // At 10 frames a second, 500 milliseconds lead to frame 5.
        effect->Update(500);
        // Stops here if nothing was drawn, as front() of an empty list is undefined.
        ASSERT_NE(Shown(*effect), "");
        const auto& drawn = renderer.drawn.front();
        // Turning leaves small rounding errors. In the turned case the two quarter turns add up to
        // a half turn, so left is greater than right.
        EXPECT_NEAR(drawn.place.left, place.left, 0.01);
        EXPECT_NEAR(drawn.place.top, place.top, 0.01);
        EXPECT_NEAR(drawn.place.right, place.right, 0.01);
        EXPECT_NEAR(drawn.place.bottom, place.bottom, 0.01);
        // In the colour case r = 1 ends up in the lowest byte and b = 0 in the red one. The alpha
        // is 0.5 from the colour key times 0.5 from the alpha key, a quarter, which is 0x3F.
        EXPECT_EQ(drawn.colour, colour) << std::hex << drawn.colour;
    }
}

TEST_F(CompositeTest, SomeLayersAreBehindWhoeverWearsIt) {
    const std::string clips =
        "<clip res_file='ani/burn' layer='3'/><clip res_file='ani/glow' layer='2'/>"
        "<clip res_file='ani/burn' layer='2'/>";
    // Layers below the divide are behind. At 3 these are the two clips of layer 2, which keep the
    // order of the file; at 10 it is all of them. 11 is out of range and divides nothing, just
    // like 0.
    for (const auto& [divide, back, front] :
         std::vector<std::array<std::string, 3>>{{"0", "", "glow0 burn0 burn0 "},
                                                 {"3", "glow0 burn0 ", "burn0 "},
                                                 {"10", "glow0 burn0 burn0 ", ""},
                                                 {"11", "", "glow0 burn0 burn0 "}}) {
        const auto effect =
            PlayClips(clips, false, "total_frames='10' hasaudio='0' divide_layer='" + divide + "'");
        EXPECT_EQ(Drawn([&] { effect->RenderBack(nullptr); }), back) << divide;
        EXPECT_EQ(Drawn([&] { effect->RenderFront(nullptr); }), front) << divide;
        EXPECT_EQ(Shown(*effect), "glow0 burn0 burn0 ") << divide;
    }
}

TEST_F(CompositeTest, EachPassBeginsAnew) {
    const auto effect =
        PlayClips("<clip res_file='ani/burn' end_frame='2' play_mode='1' loop_num='1'/>", true);
    std::string shown;
    for (int i = 0; i < 14; ++i) {
        shown += Shown(*effect) + "|";
        EXPECT_TRUE(effect->Update(100));
    }
    // The first pass covers the steps 0 to 10, that is 0 to 1000 milliseconds. Step 11 starts the
    // next pass at its beginning, not 100 milliseconds into it, so burn0 is seen again.
    EXPECT_EQ(shown, "burn0 |burn1 |burn2 |burn3 ||||||||burn0 |burn1 |burn2 |");
}

TEST_F(CompositeTest, APartThatBeginsLaterIsSeenInEachPass) {
    const auto effect = PlayClips(
        "<clip res_file='ani/burn' start_frame='2' end_frame='5' play_mode='1' loop_num='1'/>",
        true);
    int shown = 0;
    for (int i = 0; i < 45; ++i) {
        shown += !Shown(*effect).empty();
        // The part starts at 200 milliseconds, but the updates come at 140 and 210. A part that
        // waited for its exact start would be missed.
        effect->Update(70);  // no update falls exactly on the start of the part
    }
    EXPECT_GT(shown, 12) << "in three passes";
}

TEST_F(CompositeTest, AnEndlessPartIsHiddenBeforeItsStartAndBeginsAnewOnlyAfterItsEnd) {
    // A pass takes five steps here. The part with an end is over before the pass is, so it begins
    // again with burn0. The one without an end is merely hidden for the first two steps of the
    // second pass, and goes on with burn3 where burn2 left off.
    for (const auto& [frames, expected] :
         {std::pair("start_frame='1' end_frame='2'",
                    "|burn0 |burn1 |burn2 |||burn0 |burn1 |burn2 ||"),
          {"start_frame='2'", "||burn0 |burn1 |burn2 |||burn3 |burn0 |burn1 |"}}) {
        const auto effect = PlayClips("<clip res_file='ani/burn' " + std::string(frames) + "/>",
                                      true, "total_frames='4'");
        std::string shown;
        for (int i = 0; i < 10; ++i) {
            shown += Shown(*effect) + "|";
            effect->Update(100);
        }
        EXPECT_EQ(shown, expected);
    }
}

TEST_F(CompositeTest, APartAsLongAsThePassIsNeverAway) {
    // burn takes 400 milliseconds, exactly one pass, or two passes when it plays twice. Updates of
    // 70 fall on both sides of the border, at 350 and 420, and the part must start again in the
    // same update as the pass, or one drawing would be empty.
    for (const char* const clip : {"<clip res_file='ani/burn' play_mode='1' loop_num='1'/>",
                                   "<clip res_file='ani/burn' play_mode='1' loop_num='2'/>"}) {
        const auto effect = PlayClips(clip, true, "total_frames='4'");
        for (int i = 0; i < 40; ++i) {
            EXPECT_NE(Shown(*effect), "") << i;
            effect->Update(70);
        }
    }
}

TEST_F(CompositeTest, ClipsWithoutATimelineHaveAHundredFrames) {
    GEffect effect(*this);
    // 100 frames of 125 milliseconds: without an fps it plays 8 a second.
    EXPECT_EQ(effect.GetPlayOnceTime(), 12500);
}

TEST_F(CompositeTest, ATimeToPlayOnlyCountsPasses) {
    const auto effect = PlayClips("<clip res_file='ani/burn'/>");
    effect->SetPlayTime(10'000);
    // Exactly one pass, whose last moment still counts. The ten seconds asked for do not stretch
    // it, and the next update ends it.
    EXPECT_TRUE(effect->Update(1000));
    EXPECT_FALSE(effect->Update(100));
}

TEST_F(CompositeTest, SoundsMayBringPartsOfTheirOwn) {
    // The sounds lie in a file of their own beside the effect, and it has to be there before the
    // effect is loaded. An animation named in it becomes a part like the others, unless hasaudio
    // is 0.
    WriteDisk("effect/geffect/fire.audio.xml",
              "<audio><clip res_file=\"sound/crackle\"/><clip res_file=\"ani/glow\"/></audio>");
    EXPECT_EQ(Shown(*PlayClips("")), "glow0 ");
    EXPECT_EQ(Shown(*PlayClips("", false, "total_frames='10' hasaudio='0'")), "");
}

TEST_F(CompositeTest, PartsThatCannotBeMadeAreLeftOut) {
    // A missing file, a clip without a file, a comment and an element with another name each yield
    // no part. None of them keeps burn from being loaded.
    const auto effect = PlayClips(
        "<clip res_file='geffect/missing'/><clip/><!-- of course --><other res_file='ani/glow'/>"
        "<clip res_file='ani/burn'/>");
    EXPECT_EQ(Shown(*effect), "burn0 ");
}

TEST_F(CompositeTest, LoadingSaysWhatWentWrongAndReplacesTheClips) {
    MakeAnimation("burn");
    MakeComposite("fire",
                  "bindType='5' bbox_left='-1' bbox_top='-2' bbox_right='3' bbox_bottom='4'",
                  "<clip res_file='nothing'/><clip/><clip res_file='ani/burn'/>");
    MakeComposite("broken", "", "<");
    GEffect effect(*this);
    // The results are bits: 8 for a missing file, 16 for one that cannot be parsed.
    EXPECT_EQ(effect.LoadEffect(L"geffect/missing"), 8);
    EXPECT_EQ(effect.LoadEffect(L"geffect/broken"), 16);
    for (int time = 0; time < 2; ++time) {
        // The two bad clips are reported, but burn is loaded all the same, so a result other than
        // 0 does not mean that there is nothing to play.
        EXPECT_EQ(effect.LoadEffect(L"geffect/fire"), 1 | 4);
        EXPECT_EQ(effect.GetEffectBindType(), 5);
        EXPECT_EQ(effect.GetRelBouningBox(), (CRECT{-1, -2, 3, 4}));
        effect.AssureResource(false);
        effect.Update(0);
        // Had the second loading added to the clips of the first, burn0 would be drawn twice.
        EXPECT_EQ(Shown(effect), "burn0 ");
    }
}

TEST_F(CompositeTest, ItsSoundSettingsAndTheSpeedOfAClipReachItsParts) {
    MakeComposite("inner", "total_frames='10' fps='10'", "");
    MakeComposite("fire", "", "<clip res_file='geffect/inner' fps='1'/>");
    GEffect effect(*this);
    // Set before loading, so the parts have to receive these when they are made. The later calls
    // must be passed on to parts that exist already.
    effect.SetSoundType(3);
    effect.SetSoundPriority(40);
    effect.LoadEffect(L"geffect/fire");
    const Effect& part = *effect.GetClip(0)->GetEffect();
    // The clip's fps of 1 replaces the 10 of the file: 10 frames of 1000 milliseconds.
    EXPECT_EQ(part.GetPlayOnceTime(), 10'000);
    EXPECT_EQ(part.GetSoundType(), 3);
    EXPECT_EQ(part.GetSoundPriority(), 40);
    effect.SetSoundType(5);
    effect.SetSoundPriority(60);
    EXPECT_EQ(part.GetSoundType(), 5);
    EXPECT_EQ(part.GetSoundPriority(), 60);
}

TEST_F(CompositeTest, EditedKeysMoveThePartUnlessAControlAnswers) {
    const auto effect = PlayClips("<clip res_file='ani/burn'/>");
    EffectClip& clip = *static_cast<GEffect&>(*effect).GetClip(0);
    // Adding a key returns its index in the order of frames. The key for frame 0 therefore takes
    // index 0 and pushes this one to index 1.
    EXPECT_EQ(clip.AddPosKey(10, {7, 3}), 0);
    EXPECT_EQ(clip.AddPosKey(0, {0, 0}), 0);
    EXPECT_EQ(clip.AddPosKey(10, {100, 40}), 2) << "after the other of its frame";
    FPOINT place;
    // Looks a key up by its frame and returns its index. Of two keys for one frame it finds the
    // first, and a frame between keys gives -1. The overload with three arguments takes an index
    // instead.
    EXPECT_EQ(clip.GetPosKeyValue(10, place), 1);
    EXPECT_EQ(place.x, 7);
    EXPECT_EQ(place.y, 3);
    EXPECT_EQ(clip.GetPosKeyValue(5, place), -1);
    int keyFrame = 0;
    EXPECT_TRUE(clip.GetPosKeyValue(2, keyFrame, place));
    EXPECT_EQ(keyFrame, 10);
    EXPECT_EQ(place.x, 100);
    // Takes away {7, 3}, so {100, 40} moves down to index 1 and index 2 is no longer valid.
    EXPECT_TRUE(clip.RemoveKey(EffectClip::KEY_POSITION, 1));
    EXPECT_FALSE(clip.RemoveKey(EffectClip::KEY_TYPES, 0));
    EXPECT_FALSE(clip.RemoveKey(EffectClip::KEY_POSITION, 2));
    EXPECT_FALSE(clip.GetPosKeyValue(2, keyFrame, place));
    EXPECT_FALSE(clip.SetPosKeyValue(2, {}));
    float layer = 0;
    clip.AddDivideKey(4, 2.5f);
    EXPECT_TRUE(clip.GetDivideKeyValue(0, keyFrame, layer));
    EXPECT_EQ(layer, 2.5f);
    clip.AddColorKey(0, 0);
    // Each value of a byte must survive being stored and read back. A conversion that cut off
    // fractions would lose some of them. The last value, 0xFF, stays in the key for the checks
    // below.
    for (VKCOLOR byte = 0; byte < 256; ++byte) {
        VKCOLOR read = 0;
        int frame = 0;
        ASSERT_TRUE(clip.SetColorKeyValue(0, 0x80000040 | byte << 16));
        ASSERT_TRUE(clip.GetColorKeyValue(0, frame, read));
        ASSERT_EQ(read, 0x80000040 | byte << 16);
    }
    // Frame 5 is halfway from {0, 0} to {100, 40}, so the part stands at (50, 20), and its picture
    // begins 5 further left.
    effect->Update(500);
    EXPECT_EQ(Place(*effect).left, 45);
    EXPECT_EQ(Place(*effect).bottom, 20);
    EXPECT_EQ(renderer.drawn[0].colour, 0x80FF0040);

    struct Hand : IEffectClipControl {
        // The comma assigns the position first and then returns true, which means that the control
        // has answered.
        bool GetPosition(FPOINT& position) override { return position = {205, 70}, true; }
        bool GetAlpha(float& alpha) override { return alpha = 1, true; }
    } hand;
    clip.SetControl(&hand);
    // A position from the control is final: the location is not added to it, and the left edge is
    // 205 - 5 = 200. The alpha of 1 takes the place of the key's 0x80, while the other bytes still
    // come from the key.
    effect->SetLocation({30, 20});
    effect->Update(0);
    EXPECT_EQ(Place(*effect).left, 200);
    EXPECT_EQ(Place(*effect).bottom, 70);
    EXPECT_EQ(renderer.drawn[0].colour, 0xFFFF0040);

    struct Hands : Hand {
        bool GetScale(FPOINT& scale) override { return scale = {2, 3}, true; }
        bool GetRotation(float& angle) override { return angle = 1.5707964f, true; }
        bool GetColor(VKCOLOR& colour) override { return colour = 0x80402010, true; }
    } hands;
    clip.SetControl(&hands);
    effect->Update(0);
    // Scaled by 2 and 3, the picture reaches from (-10, -30) to (10, 0) around its point. A
    // quarter turn takes (x, y) to (-y, x), so these corners become (30, -10) and (0, 10). The
    // colour keeps its own alpha 0x80, although the control answers an alpha of 1 as well.
    const FRECT turned = Place(*effect);
    EXPECT_NEAR(turned.left, 205 + 30, 0.01);
    EXPECT_NEAR(turned.top, 70 - 10, 0.01);
    EXPECT_NEAR(turned.right, 205, 0.01);
    EXPECT_NEAR(turned.bottom, 70 + 10, 0.01);
    EXPECT_EQ(renderer.drawn[0].colour, 0x80402010);
}

TEST_F(CompositeTest, AnEditorsCurvesAreReadOnlyWhenAskedFor) {
    const std::string text =
        R"(<part><TOOLS_DATA><alpha_keys><tools_key_point key_point_y1="2.5" t="3"/>)"
        R"(<tools_sample_point id="4" scalar="0.5"/></alpha_keys><other/></TOOLS_DATA></part>)";
    XMLIO::CFileReader file;
    ASSERT_EQ(file.OpenData(text.data(), text.size()), 0);
    EffectClip clip;
    // Without the flag the editor's data is skipped, although the same nodes yield it in the
    // second loading.
    clip.Load(file.GetRootNode(), this, 0);
    EXPECT_TRUE(clip.GetToolsKeyPoints(EffectClip::KEY_ALPHA).empty());
    clip.Load(file.GetRootNode(), this, EffectClip::LOAD_TOOLS_DATA);
    EXPECT_EQ(clip.GetToolsKeyPoints(EffectClip::KEY_ALPHA).at(0).y1, 2.5);
    EXPECT_EQ(clip.GetToolsSamplePoints(EffectClip::KEY_ALPHA).at(0).id, 4);
    // Replaces what was loaded. If the points were added to it, index 1 would hold 9.
    clip.SetToolsSamplePoints(EffectClip::KEY_ALPHA, {{9, 0.25f}, {10, 0.5f}});
    EXPECT_EQ(clip.GetToolsSamplePoints(EffectClip::KEY_ALPHA).at(1).id, 10);
    clip.ClearToolsKeyPoints(EffectClip::KEY_ALPHA);
    EXPECT_TRUE(clip.GetToolsKeyPoints(EffectClip::KEY_ALPHA).empty());
}

TEST_F(CompositeTest, AClipThatIsLoadedAgainKeepsNothing) {
    MakeAnimation("burn");
    const std::string text =
        R"(<r><clip res_file="ani/burn"><pos_keys><k frame="3" x="20"/></pos_keys></clip><r/></r>)";
    XMLIO::CFileReader file;
    ASSERT_EQ(file.OpenData(text.data(), text.size()), 0);
    const std::vector<XMLIO::CINode> nodes = file.GetRootNode().GetElements();
    EffectClip clip;
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(clip.Load(nodes.at(0), this, 0), EffectClip::CLIP_LOADED);
        EXPECT_TRUE(clip.GetEffect());
        // One key after the second loading too, not two.
        EXPECT_EQ(clip.GetKeyCount(EffectClip::KEY_POSITION), 1);
        clip.GetEffect()->AssureResource(false);
        clip.Update(0, 0, {});
        EXPECT_EQ(Drawn([&] { clip.Render(nullptr); }), "burn0 ");
    }
    // A node that names no file also counts as loaded, so the result does not promise an effect:
    // GetEffect() has to be checked. The effect and the keys of the loading before are gone.
    EXPECT_EQ(clip.Load(nodes.at(1), this, 0), EffectClip::CLIP_LOADED);
    EXPECT_FALSE(clip.GetEffect());
    EXPECT_EQ(clip.GetKeyCount(EffectClip::KEY_POSITION), 0);
    EXPECT_EQ(Drawn([&] { clip.Render(nullptr); }), "");
}

TEST_F(CompositeTest, AClipDividesTheLayersOfTheEffectThatItDrives) {
    const auto effect =
        PlayClips("<clip res_file='ani/burn' layer='3'/><clip res_file='ani/glow' layer='2'/>");
    // A clip without an effect of its own can drive another one. Its divide key of 3 puts glow, on
    // layer 2, behind and leaves burn, on layer 3, in front.
    EffectClip clip;
    clip.AddDivideKey(0, 3);
    EXPECT_TRUE(clip.Drive(*effect, 0, 0, {}));
    EXPECT_EQ(Drawn([&] { effect->RenderBack(nullptr); }), "glow0 ");
    EXPECT_EQ(Drawn([&] { effect->RenderFront(nullptr); }), "burn0 ");
    for (const int layer : {-1, 11}) EXPECT_FALSE(effect->SetDivideLayer(layer));
}

TEST_F(CompositeTest, APartHasItsOwnPlaceAndColourWithinTheWhole) {
    const auto effect =
        PlayClips("<clip res_file='ani/burn' rel_x='7' rel_y='-3' vertex_color='1086357536'/>");
    effect->SetLocation({100, 50});
    effect->SetVertexColor(0x80FFFFFF);
    effect->Update(0);
    // 100 + 7 - 5 = 102 on the left, and 50 - 3 = 47 at the bottom.
    EXPECT_EQ(Place(*effect).left, 102);
    EXPECT_EQ(Place(*effect).bottom, 47);
    EXPECT_EQ(renderer.drawn[0].colour, 0x20C08020) << "0x40C08020, half transparent";

    // The origin of the view is taken off a place on the map, 102 - 30 = 72, but not off one on
    // the screen.
    view = {30, 20, 670, 500};
    EXPECT_EQ(Place(*effect).left, 72);
    effect->SetScreenCrood(true);
    EXPECT_EQ(Place(*effect).left, 102) << "its parts stay on the screen with it";
    scale = 2;
    effect->SetScaleType(EFFECT_SCALE_ALL);
    // The place is scaled along with the picture: 102 * 2.
    EXPECT_EQ(Place(*effect).left, 204) << "they grow with it";
    effect->SetScaleType(EFFECT_SCALE_NONE);
    effect->SetRotationRadian(1.5707964f);
    // The quarter turn takes the part's {7, -3} to {3, 7}, and the upper left corner of its
    // picture, (-5, -10), to (10, -5). Both are added to the location.
    effect->Update(0);
    EXPECT_NEAR(Place(*effect).left, 100 + 3 + 10, 0.01);
    EXPECT_NEAR(Place(*effect).top, 50 + 7 - 5, 0.01);
}

TEST_F(CompositeTest, APartFacesTheDirectionOfTheWhole) {
    MakeAnimation("fly", 4, 400, 5);
    const auto effect = PlayClips("<clip res_file='ani/fly'/>");
    effect->SetDirection(DIR_RIGHT);
    effect->Update(0);
    // Each direction has 4 frames, so the third begins at 2 * 4 = 8.
    EXPECT_EQ(Shown(*effect), "fly8 ") << "the first frame of the third direction";
}

TEST_F(CompositeTest, ItsPartsAreFreedWithItButNotWhileItPlays) {
    const auto effect = PlayClips("<clip res_file='ani/burn'/>");
    const auto picturesLeft = [&] {
        // Each call moves the time on by 400'000 milliseconds, so that pictures no longer held are
        // old enough to be dropped.
        animations.GarbageCollection(now += 400'000);
        return renderer.pictures.size();
    };
    // Release() does nothing while the effect plays. It must be stopped first, as below, before
    // its parts let go of their pictures.
    effect->Release();
    EXPECT_EQ(effect->GetPlayState(), EFFECT_PLAYING);
    EXPECT_EQ(Shown(*effect), "burn0 ");
    EXPECT_TRUE(effect->Stop());
    EXPECT_EQ(Shown(*effect), "");
    effect->Release();
    EXPECT_EQ(effect->GetPlayState(), EFFECT_NOT_LOADED);
    EXPECT_EQ(picturesLeft(), 0u);
    // Loads again what was released. The effect is seen again without another call to Play().
    effect->AssureResource(false);
    effect->Update(0);
    EXPECT_EQ(Shown(*effect), "burn0 ");
    effect->Stop();
    effect->Play();
    effect->Update(0);
    EXPECT_EQ(Shown(*effect), "burn0 ") << "its parts play again too";
}

// Each file contains the one before it ten times, and file 0 contains itself. Without a limit,
// loading them would never end.
TEST_F(CompositeTest, FilesThatNameEachOtherComeToAnEnd) {
    std::string tenTimes[10];
    for (int file = 0; file < 10; ++file) {
        for (int i = 0; i < 10; ++i)
            tenTimes[file] += "<clip res_file='geffect/" + std::to_string(file) + "'/>";
        MakeComposite(std::to_string(file), "", tenTimes[file]);
        // Writes the file anew with the names of the file below it. Only file 0 keeps the text
        // that names itself.
        if (file > 0) MakeComposite(std::to_string(file), "", tenTimes[file - 1]);
    }
    for (const wchar_t* name : {L"geffect/0", L"geffect/9"}) {
        const auto effect = Play(name);
        ASSERT_TRUE(effect);
        // However deep the nesting was cut off, the effect itself must have been made and must
        // play.
        EXPECT_TRUE(effect->Update(0));
    }
}

TEST_F(CompositeTest, AnEffectCanFollowWhatASpriteDoes) {
    // Binds an action, walk, to keys of its own for each direction. Frame 2 is halfway between the
    // keys at 0 and 4, so it moves the effect by (30, 10), from {100, 200} to (130, 210).
    WriteDisk("effect/torch.xml",
              "<bind><dir value=\"2\"><walk><pos_keys><k frame=\"0\" x=\"10\"/><k frame=\"4\" "
              "x=\"50\" y=\"20\"/></pos_keys></walk><walk/><clip/></dir><dir "
              "value=\"8\"><walk/></dir></bind>");
    SebindManager& bindings = effects.GetSebindManager();
    XHardRef<Sebind> torch = bindings.GetSebind(L"/effect/torch.xml");
    ASSERT_TRUE(torch);
    EXPECT_FALSE(torch->GetActionClip(DIR_RIGHT, L"clip")) << "it names no file";
    const auto effect = PlayClips("<clip res_file='ani/burn'/>");
    // Puts all layers behind at first, so that the check below shows that Update() sets the divide
    // anew.
    effect->SetDivideLayer(10);
    EXPECT_TRUE(torch->Update(DIR_RIGHT, L"walk", 2, {100, 200}, *effect, 0));
    EXPECT_EQ(effect->GetDirection(), DIR_RIGHT);
    EXPECT_EQ(Drawn([&] { effect->RenderBack(nullptr); }), "") << "all of it is in front";
    EXPECT_EQ(Place(*effect).left, 125);
    EXPECT_EQ(Place(*effect).bottom, 210);
    effect->Stop();
    // A stopped effect is not started in the middle of the action, but only when the action is at
    // frame 0.
    for (const int frame : {2, 0}) {
        torch->Update(DIR_RIGHT, L"walk", float(frame), {0, 0}, *effect, 0);
        EXPECT_EQ(effect->GetPlayState(), frame == 0 ? EFFECT_PLAYING : EFFECT_STOPPED);
    }
    EXPECT_FALSE(torch->Update(DIR_RIGHT, L"run", 2, {0, 0}, *effect, 0));
    EXPECT_FALSE(torch->Update(DIR_UP, L"walk", 2, {0, 0}, *effect, 0));

    EXPECT_FALSE(bindings.GetSebind(L"/effect/missing.xml"));
    bindings.ClearUnuseSebind();
    EXPECT_EQ(bindings.GetSebind(L"/effect/torch.xml"), torch) << "in use";
    // A weak reference does not keep the binding alive. Once torch has let go, it expires only if
    // the manager drops its own reference too.
    const XWeakRef<Sebind> watched = torch;
    torch.reset();
    bindings.ClearUnuseSebind();
    EXPECT_TRUE(watched.expired());
}

// Every frame takes 100 milliseconds.
class ListTest : public EffectStage {
protected:
    ListTest() {
        MakeAnimation("rise", 2, 200);
        MakeAnimation("burn", 3, 300);
        MakeAnimation("sink", 1, 100);
    }
    // Updates before it draws, so the first step of 100 milliseconds must still show the first
    // picture. The limit of 20 steps ends lists that loop.
    std::string ShownUntilItEnds(Effect& list) {
        std::string shown;
        for (int step = 0; step < 20 && list.Update(100); ++step) shown += Shown(list);
        return shown;
    }
};

TEST_F(ListTest, TheMiddleFillsTheTime) {
    const std::string burn = "burn0 burn1 burn2 ";
    struct Case {
        int total;
        const wchar_t *first, *middle, *last;
        std::string shown;
    };
    // The middle is repeated until the total is filled, rounded up, and at least once. With 1000:
    // 1000 - 200 - 100 = 700, which takes 3 times 300. With 900 it is exactly 600, so 2. With 100
    // nothing is left, but burn plays once. With 301 the missing parts take no time, and 1
    // millisecond over 300 brings a second burn.
    for (const auto& [total, first, middle, last, shown] : std::vector<Case>{
             {1000, L"ani/rise", L"ani/burn", L"ani/sink",
              "rise0 rise1 " + burn + burn + burn + "sink0 "},
             {900, L"ani/rise", L"ani/burn", L"ani/sink", "rise0 rise1 " + burn + burn + "sink0 "},
             {100, L"ani/rise", L"ani/burn", L"", "rise0 rise1 " + burn},
             {301, L"ani/missing", L"ani/burn", L"par/none", burn + burn},
             {500, L"", L"", L"ani/sink", "sink0 "}}) {
        const auto list = effects.CreateListEffect(first, middle, last, total, false, false);
        ASSERT_TRUE(list);
        EXPECT_EQ(ShownUntilItEnds(*list), shown) << total;
    }
    // Without a single part that can be made there is no list at all.
    EXPECT_FALSE(effects.CreateListEffect(L"", L"", L"", 1000, false, false));
    EXPECT_FALSE(effects.CreateListEffect(L"ani/missing", L"", L"", 1000, false, false));
}

TEST_F(ListTest, BeginsAgainWhenItLoops) {
    const auto list = effects.CreateListEffect(L"ani/rise", L"", L"ani/sink", 0, true, false);
    Listener listener;
    list->AddNotify(&listener);
    // Seven pictures of six letters each. A pass has three of them, so the listener has heard of
    // at least two ends.
    EXPECT_EQ(ShownUntilItEnds(*list).substr(0, 42), "rise0 rise1 sink0 rise0 rise1 sink0 rise0 ");
    EXPECT_EQ(listener.take().substr(0, 8), "end end ");
    for (int i = 0; i < 8; ++i) {
        list->Update(100);
        EXPECT_NE(Shown(*list), "") << i;
    }
    // The listener is declared after the list and destroyed before it, so the list must forget it
    // first.
    list->ClearNotify();
}

TEST_F(ListTest, TakesAnyNumberOfPartsAndIsReadyAgainAfterItsEnd) {
    ListEffect list(*this);
    for (const wchar_t* name : {L"ani/sink", L"", L"ani/rise", L"ani/sink", L"ani/sink"})
        list.PushAnEffect(effects.CreateEffect(name, false));
    // The empty name adds no part and no time: 100 + 200 + 100 + 100.
    EXPECT_EQ(list.GetPlayOnceTime(), 500);
    EXPECT_EQ(list.GetBase().left, -5);
    list.AssureResource(false);
    list.Play();
    EXPECT_EQ(ShownUntilItEnds(list), "sink0 rise0 rise1 sink0 sink0 ");
    // After its end the list has no current part.
    EXPECT_FALSE(list.CheckNowEffectIsOk());
    list.Release();
    // Loading makes it ready but does not start it, unlike a composite effect above.
    EXPECT_EQ(list.AssureResource(false), EFFECT_READY);
    EXPECT_EQ(list.GetPlayState(), EFFECT_STOPPED);

    MakeComposite("fire", "total_frames='1'", "");
    const auto other = effects.CreateListEffect(L"geffect/fire", L"ani/burn", L"", 0, false, false);
    EXPECT_NE(other->GetBase().left, -5) << "that of its first part, which is no animation";
    EXPECT_TRUE(other->Stop());
    other->Release();
    EXPECT_EQ(other->AssureResource(false), EFFECT_READY);
}

TEST_F(ListTest, IsPlacedAndStoppedAsOne) {
    MakeAnimation("fly", 4, 400, 5);
    const auto list = effects.CreateListEffect(L"ani/fly", L"", L"", 0, false, false);
    list->SetLocation({100, 50});
    list->SetOffset({3, 4});
    list->SetDirection(DIR_RIGHT);
    list->SetScale(2, 3);
    list->SetRotationRadian(1.5707964f);
    list->SetVertexColor(0x80FFFFFF);
    list->Update(0);
    EXPECT_EQ(Shown(*list), "fly8 ");
    // The point is {100, 50} + {3, 4} = (103, 54). Scaled and then turned by a quarter, the corner
    // (-10, -30) goes to (30, -10) and (10, 0) to (0, 10).
    const auto& [left, top, right, bottom] = renderer.drawn.front().place;
    EXPECT_NEAR(left, 103 + 30, 0.01);
    EXPECT_NEAR(top, 54 - 10, 0.01);
    EXPECT_NEAR(right, 103, 0.01);
    EXPECT_NEAR(bottom, 54 + 10, 0.01);
    EXPECT_EQ(renderer.drawn.front().colour, 0x80FFFFFF);
    EXPECT_TRUE(list->Pause());
    // Time that passes during a pause is lost: the first update after Resume() leads to the next
    // picture, not further.
    list->Update(100);
    EXPECT_EQ(Shown(*list), "fly8 ");
    EXPECT_TRUE(list->Resume());
    list->Update(100);
    EXPECT_EQ(Shown(*list), "fly9 ");
    EXPECT_TRUE(list->Stop());
    EXPECT_EQ(Shown(*list), "");
    EXPECT_TRUE(list->Play());
}

TEST_F(ListTest, HasTheBackAndTheFrontOfThePartThatPlays) {
    MakeComposite("fire", "total_frames='4' divide_layer='3'",
                  "<clip res_file='ani/burn' layer='2'/><clip res_file='ani/rise' layer='3'/>");
    const auto list = effects.CreateListEffect(L"geffect/fire", L"", L"", 0, false, false);
    list->Update(0);
    // The divide belongs to the composite part; the list hands each half of the drawing on to it.
    EXPECT_EQ(Drawn([&] { list->RenderBack(nullptr); }), "burn0 ");
    EXPECT_EQ(Drawn([&] { list->RenderFront(nullptr); }), "rise0 ");
}

TEST_F(ListTest, PartsThatComeLaterAreOnTheScreenAndScaledToo) {
    view = {30, 20, 670, 500};
    scale = 2;
    for (const bool isOnScreen : {true, false}) {
        ListEffect list(*this);
        // Set while the list is still empty, so a part has to take these over when it is added.
        list.SetScaleType(EFFECT_SCALE_ALL);
        list.SetScreenCrood(isOnScreen);
        list.PushAnEffect(effects.CreateEffect(L"ani/burn", false));
        list.AssureResource(false);
        list.Play();
        list.SetLocation({100, 50});
        list.Update(0);
        EXPECT_EQ(Shown(list), "burn0 ");
        // On the screen: (100 - 5) * 2 = 190. On the map the view comes off first: (100 - 30 - 5)
        // * 2 = 130. The bottom follows in the same way, 50 * 2 or (50 - 20) * 2.
        EXPECT_EQ(renderer.drawn.at(0).place.left, isOnScreen ? 190 : 130);
        EXPECT_EQ(renderer.drawn.at(0).place.bottom, isOnScreen ? 100 : 60);
    }
}

}  // namespace
}  // namespace Vendrake
