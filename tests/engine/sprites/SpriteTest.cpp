// Tests how sprites walk, play actions, wear components and carry effects.
#include <gtest/gtest.h>

#include "engine/render/PictureBlend.h"
#include "engine/sprites/Directions.h"
#include "engine/sprites/EngineSprites.h"
#include "engine/world/RectTopologyList.h"
#include "tests/engine/sprites/SpriteStage.h"
#include "tests/platform/Allocations.h"

namespace Vendrake {
namespace {

// Uses a hero with three layers, of which the last one glows. Each action has four frames, and
// draws the hair before the body.
class SpriteTest : public SpriteStage {
protected:
    // Builds the files of both models before PreInit() and Init() read them. The folder of a
    // component comes from the layer and its first letter, such as sprite/hero/body/b, so tests
    // wear "b", "h" and "g". "imp" has neither layers nor actions.
    SpriteTest() {
        WriteDisk("sprite/models.xml",
                  "<r><model name=\"hero\" des=\"x\" titlepos=\"70\"/><model name=\"imp\" "
                  "des=\"x\"/></r>");
        WriteDisk("sprite/imp/layerdef.xml", "<r/>");
        WriteDisk("sprite/hero/layerdef.xml",
                  "<r><layer id=\"1\" name=\"body\"/><layer id=\"2\" name=\"hair\"/>"
                  "<layer id=\"3\" name=\"glow\" type=\"3\"/></r>");
        WriteDisk("sprite/hero/horseheight.xml", "<r><horse name=\"pony\" height=\"30\"/></r>");
        std::string actions;
        for (const std::string name : {"stand", "walk", "hit"}) {
            actions += "<action name=\"" + name + "\"/>";
            Save("sprite/hero/action/" + name + ".act", action());
            for (const std::string layer : {"body", "hair", "glow"}) {
                AddAnimation("sprite/hero/" + layer + "/" + layer[0] + "/" + name, 4);
                WriteDisk("sprite/hero/" + layer + "/" + layer + ".xml",
                          "<r><" + layer + " name=\"" + layer[0] + "\"/></r>");
            }
        }
        WriteDisk("sprite/hero/action/action.xml", "<r>" + actions + "</r>");
        sprites.PreInit();
        sprites.Init(0, 2);
        WriteDisk("sprite/acttype.xml",
                  "<r><t id=\"1\"><a name=\"stand\"/></t><t id=\"3\"><a name=\"hit\"/></t></r>");
        sprites.PostInit();
        sprite.SetModel(L"hero");
        sprite.SetComponent(0, L"b", 0x00123456);
        sprite.SetComponent(1, L"h", 0xFFFFFFFF);
        // 40 x 30 cells of 16 pixels, none of them blocked. The map refers to these bytes, so a
        // test may block cells in place but must not make `maze` grow.
        maze.assign(40 * 30, 0);
        paths.map = astar::AMap(40, 30, maze.data());
    }

    // Four frames of 100 milliseconds each, for the directions other than left. The order {1, 0,
    // 2} puts the hair before the body and the glow last. Many expectations below follow from
    // these numbers, such as 301 milliseconds for the frame 3.
    static Action action() {
        Action action;
        action.duration = 400;
        action.directions = 0xFF & ~(1 << DIR_LEFT);
        action.layers = 7;
        for (int i = 0; i < 4; ++i) {
            action.frames.push_back({0, float(i) / 4, {}});
            for (int direction = 0; direction < 8; ++direction)
                action.frames.back().SetOrder(direction, {1, 0, 2});
        }
        action.boxes.fill({-10, -60, 12, 5});
        return action;
    }
    // Runs a frame, and returns the names of the pictures that it draws.
    std::string frame(int delta = 0) {
        // The clock advances together with the sprite, since parts such as the glow are timed by
        // `now`. A call with 0 lets no time pass but still takes up what was changed since the
        // last one.
        now += delta;
        sprite.tick(delta);
        sprite.UpdateAction();
        renderer.drawn.clear();
        canvas.clear();
        sprite.Render(&canvas);
        std::string names;
        for (const auto& drawn : renderer.drawn) names += drawn.picture + ' ';
        return names;
    }

    std::vector<uint8_t> maze;
    Sprite sprite{*this, L""};
    Canvas canvas;
};

TEST_F(SpriteTest, DrawsItsLayersInTheOrderOfTheAction) {
    EXPECT_EQ(frame(), "") << "it does nothing yet";
    EXPECT_FALSE(sprite.SetDefaultAction(L"fly", ACTION_LOAD_NOW, 1, false));
    ASSERT_TRUE(sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false));
    view = {100, 100, 740, 580};
    sprite.SetLocation({200, 300});
    sprite.SetAlpha(128);
    EXPECT_EQ(frame(), "stand0 stand0 ");
    const auto& body = renderer.drawn[1];
    EXPECT_EQ(body.colour, 0x80123456u);
    // The view begins at {100, 100}, so the picture of 10 x 20 pixels above {200, 300} is drawn at
    // {100, 180}. The canvas keeps the place on the map instead.
    EXPECT_EQ(body.place.left, 100);
    EXPECT_EQ(body.place.top, 180);
    ASSERT_EQ(canvas.size(), 2u);
    EXPECT_EQ(canvas[1].object, &sprite);
    EXPECT_EQ(canvas[1].place, (CRECT{200, 280, 210, 300}));

    sprite.SetDirection(DIR_DOWN_LEFT);
    frame();
    // Mirrored pictures have their right edge, 100 - 10 = 90, left of their left one. On the
    // canvas the sides are sorted again.
    EXPECT_EQ(renderer.drawn[1].place.right, 90) << "mirrored";
    EXPECT_EQ(canvas[1].place, (CRECT{190, 280, 200, 300}));
    sprite.SetDirection(DIR_LEFT);
    EXPECT_EQ(frame(), "") << "a direction that the action lacks";
    sprite.SetDirection(DIR_DOWN);
    sprite.SetSolidMask(true);
    frame();
    EXPECT_EQ(renderer.drawn.at(1).colour >> 24, 128 * 6 / 10);
    sprite.SetEntityVisible(false);
    EXPECT_EQ(frame(), "");
}

// The sprite's pictures are drawn 3 times as large as they are, and the world at twice its size.
TEST_F(SpriteTest, DrawsAllItsPartsAtTheirPlaceAndScale) {
    PAniPack pack;
    pack.layout = 5;
    pack.frames = 1;
    pack.parts = 2;
    for (int direction = 0; direction < 5; ++direction) {
        pack.sections.push_back({{-4, -30, 12, 6}, L"/coat", {0, 0, 1, 1}, {}});
        pack.sections.push_back({{2, -10, 8, -2}, L"/belt", {0, 0, 1, 1}, {}});
    }
    // Replaces the body's file from the constructor with one of two parts, before an action is set
    // that would show it.
    Save("sprite/hero/body/b/stand.vpk", pack);
    WriteDisk("sprite/hero/body/b/stand/coat", "coat");
    WriteDisk("sprite/hero/body/b/stand/belt", "belt");
    AddAnimation("effect/ani/aura");
    sprite.SetComponent(1, L"", 0);
    scale = 2;
    view = {100, 50, 420, 290};
    sprite.SetScale(3);
    sprite.SetLocation({160, 120});
    sprite.SetDirection(DIR_DOWN);
    sprite.SetDurativeEffect(L"ani/aura", {5, -7}, 0);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    const auto places = [this] {
        std::vector<CRECT> all;
        for (const DrawnObj& drawn : canvas) all.push_back(drawn.place);
        return all;
    };
    frame();
    // The foot is at (160 - 100) * 2 = 120 and (120 - 50) * 2 = 140 on the screen. The coat begins
    // at -4 * 3 and -30 * 3 from there, at 108 and 50. Pictures are thus scaled by 3 alone, and
    // not by the world's 2 as well.
    EXPECT_EQ(renderer.Listing(),
              "coat 108,50 156,158\n"
              "belt 126,110 144,134 #ff123456\n"
              "aura0 130,66 160,126\n");
    // On the map the same offsets are halved, as one unit fills two pixels: 160 - 12 / 2 = 154 and
    // 120 - 90 / 2 = 75.
    EXPECT_EQ(places(), (std::vector<CRECT>{{154, 75, 178, 129}, {163, 105, 172, 117}}));

    sprite.SetDirection(DIR_DOWN_LEFT);
    sprite.SetRideName(L"pony");
    sprite.SetHighlight(true);
    frame();
    // The horse's 30 units are 60 pixels here, which takes the coat's top from 50 to -10. The aura
    // is neither raised nor highlighted, but it is mirrored.
    EXPECT_EQ(renderer.Listing(),
              "coat 132,-10 84,98 blend 4\n"
              "belt 114,50 96,74 #ff123456 blend 4\n"
              "aura0 130,66 100,126\n")
        << "mirrored, and 30 pixels of the world higher";
    sprite.SetRideName(L"");
    frame();
    EXPECT_EQ(places(), (std::vector<CRECT>{{142, 75, 166, 129}, {148, 105, 157, 117}}));
    sprite.SetAlpha(128);
    frame();
    EXPECT_EQ(renderer.drawn[0].colour, 0x80FFFFFF);
    EXPECT_EQ(renderer.drawn[1].colour, 0x80123456) << "only its last part is coloured";
}

TEST_F(SpriteTest, GlowsBehindOrInFrontAndIsLiftedByItsHorse) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.SetComponent(2, L"g", 0xFFFFFFFF);
    sprite.SetRideName(L"pony");
    sprite.SetDirection(DIR_UP);
    frame();
    ASSERT_EQ(renderer.drawn.size(), 3u);
    // The glow is drawn at twice its width of 10, behind the sprite when it looks up and in front
    // when it looks down. Unlike body and hair it is not lifted by the 30 of the horse.
    EXPECT_EQ(renderer.drawn[0].place.Width(), 20) << "twice as large";
    EXPECT_EQ(renderer.drawn[0].blend, BLEND_ADD_ALPHA);
    EXPECT_EQ(renderer.drawn[0].place.bottom, 0) << "the layer stays on the ground";
    EXPECT_EQ(renderer.drawn[1].place.bottom, -30);
    sprite.SetDirection(DIR_DOWN);
    frame();
    EXPECT_EQ(renderer.drawn[2].place.Width(), 20);
    // The title sits 70 above the foot by the model and 30 more by the horse. The bubble adds the
    // title's height of 15.
    EXPECT_EQ(sprite.GetTitleLocation(), (CPOINT{0, -100}));
    sprite.SetTitle(1, TITLE_ABOVE);
    sprite.SetTitleSize(50, 15);
    EXPECT_EQ(sprite.GetBubbleItemOffset(), 115);

    // Here the horse is named before there is a model to look up its height in. SetModel() has to
    // do so later.
    Sprite rider(*this, L"");
    rider.SetRideName(L"pony");
    rider.SetModel(L"hero");
    EXPECT_EQ(rider.GetTitleLocation(), (CPOINT{0, -100})) << "it was on its horse before";
}

TEST_F(SpriteTest, ShowsAllGlowsBehindItAndOnlyTheLastInFront) {
    WriteDisk("sprite/hero/layerdef.xml",
              "<r><layer id=\"1\" name=\"body\"/><layer id=\"2\" name=\"hair\" type=\"2\"/>"
              "<layer id=\"3\" name=\"glow\" type=\"2\"/></r>");
    sprite.SetModel(L"");
    sprites.PreInit();
    sprites.Init(0, 1);
    sprite.SetModel(L"hero");
    // The colours 0, 1 and 2 tell the layers apart in the order that is drawn. Left is missing
    // below, since the action lacks it.
    sprite.SetComponent(0, L"b", 0);
    sprite.SetComponent(1, L"h", 1);
    sprite.SetComponent(2, L"g", 2);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    const auto layers = [this](VKDIRECTION direction) {
        sprite.SetDirection(direction);
        frame();
        std::string order;
        for (const auto& drawn : renderer.drawn) order += std::to_string(drawn.colour & 0xFF);
        return order;
    };
    for (const VKDIRECTION behind : {DIR_UP, DIR_UP_LEFT, DIR_DOWN_LEFT})
        EXPECT_EQ(layers(behind), "120") << behind;
    for (const VKDIRECTION inFront : {DIR_UP_RIGHT, DIR_RIGHT, DIR_DOWN_RIGHT, DIR_DOWN})
        EXPECT_EQ(layers(inFront), "02") << inFront;
}

TEST_F(SpriteTest, GlowsUpAndDownFromItsMaking) {
    // The clock starts at an odd time to show that the glow counts from the making of the sprite.
    // It rises for 400 milliseconds from a tenth to a half of the opacity 200, then falls as long:
    // after 200 it is halfway between 20 and 100, at 60.
    now = 12'345;
    ComponentSprite body(sprite, *this);
    body.SetModel(L"hero");
    body.SetComponent(2, L"g", 0);
    body.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    const auto alphaAt = [&](uint32_t age) {
        now = 12'345 + age;
        body.RenderSprite({}, 200);
        return renderer.drawn.back().colour >> 24;
    };
    for (const auto& [age, alpha] : {std::pair{0, 20}, {200, 60}, {400, 100}, {600, 60}, {800, 20}})
        EXPECT_NEAR(alphaAt(age), alpha, 1) << age;
    // Now from 0.5 * 200 = 100 up to 2 * 200 = 400, which is limited to 255.
    body.SetMinMaxEffectAlpha(0.5f, 2);
    EXPECT_EQ(alphaAt(0), 100u);
    EXPECT_EQ(alphaAt(400), 255u);
}

TEST_F(SpriteTest, KnowsTheTypeOfItsActionAndOutlivesItsEditing) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1);
    // The types come from acttype.xml: the id 3 of "hit" gives the bit 4, the id 1 of "stand" the
    // bit 1.
    EXPECT_EQ(sprite.GetCurrentActionType(), 4);
    frame(401);
    EXPECT_EQ(sprite.GetCurrentActionType(), 1);

    EXPECT_EQ(frame(350), "stand3 stand3 ");
    Action shorter = action();
    shorter.SetFrameCount(1);
    // Replaces the action while its frame 3 is on show. Drawing happens without another update, so
    // it has to cope with a frame that is gone, and then with an action that has none.
    sprites.SetAction(L"hero", L"stand", shorter);
    sprite.Render(nullptr);
    EXPECT_EQ(renderer.drawn.back().picture, "stand0");
    shorter.SetFrameCount(0);
    sprites.SetAction(L"hero", L"stand", shorter);
    EXPECT_EQ(Drawn([&] { sprite.Render(nullptr); }), "");
}

TEST_F(SpriteTest, WearsOnlyWhatItsModelHas) {
    std::wstring name;
    VKCOLOR colour = 0;
    // A refused component or model leaves the old one in place, whereas an empty name takes it
    // off. "h" belongs to the hair and not to layer 0.
    EXPECT_FALSE(sprite.SetComponent(0, L"h", 0));
    EXPECT_FALSE(sprite.SetComponent(3, L"b", 0));
    EXPECT_FALSE(sprite.SetComponent(-1, L"b", 0));
    ASSERT_TRUE(sprite.GetComponent(0, name) && sprite.GetComponentColor(0, colour));
    EXPECT_EQ(name, L"b");
    EXPECT_EQ(colour, 0xFF123456u);
    EXPECT_TRUE(sprite.SetComponent(0, L"", 0));
    EXPECT_FALSE(sprite.GetComponent(0, name));
    EXPECT_FALSE(sprite.SetModel(L"nobody"));
    EXPECT_EQ(sprite.GetModelName(), L"hero");
    EXPECT_TRUE(sprite.SetModel(L""));
    EXPECT_FALSE(sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1));
    EXPECT_EQ(frame(10), "");
}

TEST_F(SpriteTest, KeepsAllThatItHasWhenItGetsItsModelAgain) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    EXPECT_EQ(frame(150), "stand1 stand1 ");
    EXPECT_TRUE(sprite.SetModel(L"hero"));
    EXPECT_EQ(frame(), "stand1 stand1 ");
    // The elf has as many layers as the hero, so the component cannot be missing just for want of
    // a layer. Coming back does not restore anything: action and components have to be set again.
    ASSERT_TRUE(sprites.AddModel(L"elf", L"tall", std::vector<XModel::Layer>(3)));
    EXPECT_TRUE(sprite.SetModel(L"elf"));
    std::wstring component;
    EXPECT_FALSE(sprite.GetComponent(0, component)) << "another model has nothing of it";
    EXPECT_TRUE(sprite.SetModel(L"hero"));
    EXPECT_EQ(frame(), "");
}

TEST_F(SpriteTest, KnowsWhatItCanDoAndHowLongThatTakes) {
    std::vector<std::wstring> names{L"left over"};
    sprite.DumpAllActionNames(names);
    EXPECT_EQ(names, (std::vector<std::wstring>{L"hit", L"stand", L"walk"}));
    float seconds = 7;
    EXPECT_FALSE(sprite.GetActionTimeByName(L"fly", seconds));
    EXPECT_EQ(seconds, 7);
    EXPECT_TRUE(sprite.GetActionTimeByName(L"hit", seconds));
    EXPECT_FLOAT_EQ(seconds, 0.4f);
    EXPECT_EQ(sprite.GetTotalFrame(), 0);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    EXPECT_EQ(sprite.GetTotalFrame(), 4);
}

TEST_F(SpriteTest, IsDrawnInEveryWayOnlyWhileItIsVisible) {
    AddAnimation("effect/ani/aura");
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.SetDurativeEffect(L"ani/aura", {}, 0);
    sprite.SetSolidMask(true);
    const auto drawn = [this] {
        frame();
        // A braced list is evaluated from left to right, so RenderMid() is the last to fill
        // `renderer.drawn`. The opacity of 153 that is checked below belongs to it;
        // RenderBeforeMid() draws with the full 255.
        return std::array{Drawn([&] { sprite.RenderSpriteOnly(); }),
                          Drawn([&] { sprite.RenderBeforeMid(); }),
                          Drawn([&] { sprite.RenderMid(nullptr); })};
    };
    EXPECT_EQ(drawn(), (std::array<std::string, 3>{"stand0 stand0 ", "stand0 stand0 aura0 ",
                                                   "stand0 stand0 aura0 "}));
    EXPECT_EQ(renderer.drawn[0].colour >> 24, 255 * 6 / 10);
    Drawn([&] { sprite.RenderBeforeMid(); });
    EXPECT_EQ(renderer.drawn[0].colour >> 24, 255u) << "the second time, it is translucent";
    for (const auto set : {&EntitativeObj::SetVisible, &EntitativeObj::SetEntityVisible}) {
        (sprite.*set)(false);
        EXPECT_EQ(drawn(), (std::array<std::string, 3>{}));
        (sprite.*set)(true);
    }
}

TEST_F(SpriteTest, PlaysAnActionOnceAndGoesOn) {
    // The factor 2 stretches the 400 milliseconds to 800, so the frame 1 begins at 200.
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 2, false);
    EXPECT_EQ(frame(201), "stand1 stand1 ") << "at half the speed";
    sprite.PlayAction(L"", ACTION_LOAD_NOW, 1);
    EXPECT_EQ(frame(), "stand1 stand1 ") << "there was no other action to end";
    ASSERT_TRUE(sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1));
    EXPECT_EQ(sprite.GetCurrentFrame(), 0) << "even before the next update";
    EXPECT_EQ(frame(301), "hit3 hit3 ");
    EXPECT_EQ(sprite.GetCurActionName(), L"hit");
    EXPECT_EQ(game.take(), "");
    // 301 + 100 exceeds the 400 of "hit". The end of a played action is reported as 2, that of a
    // round of the default action as 3.
    EXPECT_EQ(frame(100), "stand0 stand0 ");
    EXPECT_EQ(game.take(), "2 ");
    frame(801);
    EXPECT_EQ(game.take(), "3 ");

    // The last argument lets the default action stay on its last frame, and no end is reported. It
    // does not extend to an action that is played meanwhile.
    sprite.SetDefaultAction(L"walk", ACTION_LOAD_NOW, 0, true);
    EXPECT_EQ(frame(5000), "walk3 walk3 ") << "it holds its last frame";
    EXPECT_EQ(frame(5000), "walk3 walk3 ");
    EXPECT_EQ(game.take(), "");
    sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1);
    EXPECT_EQ(frame(401), "walk0 walk0 ") << "a played action is not held";
}

TEST_F(SpriteTest, ANewDefaultActionRestartsThePlayedOneAtItsOwnSpeed) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1);
    EXPECT_EQ(frame(350), "hit3 hit3 ");
    // This starts "hit" again from 0 and gives it the factor 2: 450 milliseconds later it is in
    // its third frame, as one takes 200 now. It ends after 800, here at 450 + 351 = 801.
    sprite.SetDefaultAction(L"walk", ACTION_LOAD_NOW, 2, false);
    EXPECT_EQ(frame(), "hit0 hit0 ");
    EXPECT_EQ(frame(450), "hit2 hit2 ");
    EXPECT_EQ(frame(351), "walk0 walk0 ");
    EXPECT_EQ(game.take(), "2 ");
}

TEST_F(SpriteTest, OnlyAPlayedActionBeginsAnewWhenTheNextIsNotThereYet) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    // While a default action runs, a failed request leaves its time alone, so 250 milliseconds
    // still show the frame 2. Once "hit" is played, the same failure puts it back to the frame 0.
    frame(250);
    EXPECT_FALSE(sprite.PlayAction(L"walk", ACTION_LOAD_FIRST, 1));
    EXPECT_EQ(frame(), "stand2 stand2 ");
    sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1);
    frame(250);
    EXPECT_FALSE(sprite.PlayAction(L"walk", ACTION_LOAD_FIRST, 1));
    EXPECT_EQ(frame(), "hit0 hit0 ");
}

TEST_F(SpriteTest, LoadsWhatItWillShowBeforeItIsDrawn) {
    const auto loaded = [this] {
        // Two rounds are needed, since the pictures become known with the arrival of the pack that
        // lists them.
        for (int packsThenPictures = 0; packsThenPictures < 2; ++packsThenPictures) {
            files.WaitUntilIdle();
            while (files.GetFinishedCount() > 0) files.OnUpdate();
        }
        return renderer.pictures.size();
    };
    sprite.SetDefaultAction(L"walk", ACTION_LOAD_FIRST, 1, false);
    // Two layers with four pictures each; the directions share them. The next action adds 8, and
    // the glow 4 for each of the two actions.
    EXPECT_EQ(loaded(), 8u);
    EXPECT_FALSE(sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1));
    EXPECT_EQ(loaded(), 16u);
    EXPECT_TRUE(sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1));
    sprite.SetComponent(2, L"g", 0);
    EXPECT_EQ(loaded(), 24u) << "the glow of both actions";

    // The first frame of this action shows its third picture, and the second frame the last picture
    // of another action.
    Action mixed = action();
    mixed.hasLinks = 1;
    // An empty name stands for the action itself.
    mixed.SetFrameLink(0, L"", 2);
    mixed.SetFrameLink(1, L"stand", 3);
    sprites.SetAction(L"hero", L"hit", mixed);
    EXPECT_FALSE(sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1));
    // Three layers with four pictures for each of "walk", "hit" and now also "stand", which the
    // link has brought in.
    EXPECT_EQ(loaded(), 3 * 12u);
    EXPECT_TRUE(sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1));
    EXPECT_EQ(frame(50), "hit2 hit2 hit2 ");
    EXPECT_EQ(frame(100), "stand3 stand3 stand3 ");
}

TEST_F(SpriteTest, MayPlayAnActionWhosePicturesAreStillArriving) {
    EXPECT_FALSE(sprite.PlayAction(L"hit", ACTION_LOAD_SOON, 1)) << "not even its list of pictures";
    // Brings in the lists of pictures but not yet the pictures. That is too little for
    // ACTION_LOAD_FIRST, but enough for ACTION_LOAD_SOON.
    for (const wchar_t* layer : {L"body/b", L"hair/h"})
        animations.GetAni(std::wstring(L"/sprite/hero/") + layer + L"/hit.vpk", false);
    EXPECT_FALSE(sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1));
    EXPECT_TRUE(sprite.PlayAction(L"hit", ACTION_LOAD_SOON, 1));
    EXPECT_EQ(sprite.GetCurActionName(), L"hit");
}

TEST_F(SpriteTest, ItsLayersWaitTogetherForPicturesThatAreArriving) {
    const auto hair = animations.GetAni(L"/sprite/hero/hair/h/walk.vpk", false);
    animations.SyncLoadAni(*animations.GetAni(L"/sprite/hero/body/b/walk.vpk", false));
    sprite.SetDefaultAction(L"walk", ACTION_LOAD_FIRST, 1, false);
    sprite.SetDirection(DIR_DOWN_LEFT);
    // After 250 milliseconds the frame would be 2. As long as the hair is on its way, the body
    // keeps to the first frame and to the view from behind, so that the layers do not show
    // different moments.
    EXPECT_EQ(frame(250), "walk0 ") << "the body alone";
    EXPECT_EQ(renderer.drawn[0].place.right, 10) << "it looks up, and is not mirrored";
    while (hair->GetState() != XAni::ANI_LOADED) files.OnUpdate();
    EXPECT_EQ(frame(), "walk2 walk2 ");
    EXPECT_EQ(renderer.drawn[0].place.right, -10);
}

TEST_F(SpriteTest, TheGameMayDoAnythingWhenItHearsOfAnEnd) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    // Takes the model away from within the sprite's own update. Everything that runs after the
    // report has to do without it; here the frame draws nothing.
    game.then = [](ISprite* reporting, VKUSA_TYPE) { reporting->SetModel(L""); };
    EXPECT_EQ(frame(401), "");
    EXPECT_EQ(game.take(), "3 ");
}

TEST_F(SpriteTest, TellsWhoWaitsForAFrame) {
    struct Waiting : SpriteNotify {
        // Changes the list while the sprite goes through it. `two` is registered after `one` for
        // the same frame, so it must be skipped although its turn was about to come.
        void OnPlayFrame(ISprite* sprite, const std::wstring& action, int frame) override {
            ++count;
            sprite->DeregisterFrameNotify(other, action, frame);
            sprite->DeregisterFrameNotify(this, action, frame);
        }
        SpriteNotify* other = nullptr;
        int count = 0;
    } one, two, later;
    one.other = &two;
    sprite.RegisterFrameNotify(&one, L"stand", 1);
    sprite.RegisterFrameNotify(&two, L"stand", 1);
    sprite.RegisterFrameNotify(&later, L"stand", 3);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    // 600 milliseconds are one and a half rounds: frame 1 comes twice and frame 3 once. `one` has
    // signed off after the first time.
    for (int i = 0; i < 60; ++i) frame(10);
    EXPECT_EQ(one.count, 1);
    EXPECT_EQ(two.count, 0) << "it was taken off the list meanwhile";
    EXPECT_EQ(later.count, 1);

    Waiting hit;
    sprite.RegisterFrameNotify(&hit, L"hit", 0);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    frame();
    sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1);
    frame();
    EXPECT_EQ(hit.count, 1) << "after the first frame of another action";
}

TEST_F(SpriteTest, TellsOnlyOfTheFramesThatWereAskedFor) {
    struct Diary : SpriteNotify {
        void OnPlayFrame(ISprite*, const std::wstring& action, int frame) override {
            text += std::string(action.begin(), action.end()) + std::to_string(frame) + ' ';
        }
        std::string text;
    } diary;
    const auto play = [&](int milliseconds) {
        for (int time = 0; time < milliseconds; time += 10) frame(10);
        return std::exchange(diary.text, "");
    };
    // One request is made twice on purpose: it must be told once, and one call must be enough to
    // end it.
    for (const auto& [action, frame] :
         {std::pair{L"stand", 1}, {L"stand", 1}, {L"stand", 3}, {L"hit", 2}})
        sprite.RegisterFrameNotify(&diary, action, frame);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    EXPECT_EQ(play(600), "stand1 stand3 stand1 ");
    sprite.PlayAction(L"hit", ACTION_LOAD_NOW, 1);
    EXPECT_EQ(play(390), "hit2 ");
    sprite.DeregisterFrameNotify(&diary, L"stand", 1);
    EXPECT_EQ(play(400), "stand3 ");
}

TEST_F(SpriteTest, LoadsActionsInTheBackground) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    frame();
    EXPECT_FALSE(sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1));
    EXPECT_EQ(frame(), "stand0 stand0 ") << "until it is there, the old one goes on";
    while (!sprite.PlayAction(L"hit", ACTION_LOAD_FIRST, 1)) files.OnUpdate();
    EXPECT_EQ(frame(150), "hit1 hit1 ");

    sprite.SetDefaultAction(L"walk", ACTION_LOAD_FIRST, 1, false);
    // Setting the new default has put "hit" back to its beginning, or 150 + 150 would show the
    // frame 3.
    EXPECT_EQ(frame(150), "hit1 hit1 ");
    EXPECT_FALSE(sprite.PlayAction(L"", ACTION_LOAD_FIRST, 1)) << "it cannot walk yet";
    EXPECT_EQ(frame(), "hit1 hit1 ");
    // Ends "hit" at once although the pictures of "walk" are missing, so for a while nothing is
    // drawn.
    sprite.PlayAction(L"", ACTION_LOAD_NOW, 1);
    EXPECT_EQ(frame(), "");
    std::string shown;
    while (shown.size() < 12) {
        files.OnUpdate();
        shown = frame();
    }
    EXPECT_EQ(shown, "walk0 walk0 ");
}

TEST_F(SpriteTest, LoadsItsPicturesAgainWhenItIsSeenAfterALongTime) {
    sprite.SetDefaultAction(L"walk", ACTION_LOAD_FIRST, 1, false);
    const auto isShown = [this] {
        for (int i = 0; i < 2; ++i) {  // the ".vpk" files, and then the pictures
            frame();
            files.WaitUntilIdle();
            while (files.GetFinishedCount() > 0) files.OnUpdate();
        }
        return frame() == "walk0 walk0 ";
    };
    EXPECT_TRUE(isShown());
    // More than 20 seconds without being drawn let the collection drop the pictures. The next
    // frame has to ask for them again, although the action has not changed.
    now += 20'400;
    animations.GarbageCollection(now);
    EXPECT_TRUE(renderer.pictures.empty());
    EXPECT_TRUE(isShown());
}

TEST_F(SpriteTest, KeepsHeldActionsInMemory) {
    const auto collect = [&] {
        now += 300'001;
        animations.GarbageCollection(now);
        return renderer.pictures.size();
    };
    // No action is played here, so just the hold keeps the 2 * 4 pictures through more than five
    // minutes. It follows the clothes: without the body 4 remain, and without a model none.
    sprite.HoldAction(L"hit");
    while (renderer.pictures.size() < 8) files.OnUpdate();
    EXPECT_EQ(collect(), 8u);
    sprite.SetComponent(0, L"", 0);
    EXPECT_EQ(collect(), 4u);
    sprite.ReleaseAction(L"hit");
    EXPECT_EQ(collect(), 0u);
    sprite.HoldAction(L"hit");
    while (renderer.pictures.size() < 4) files.OnUpdate();
    sprite.SetModel(L"");
    EXPECT_EQ(collect(), 0u) << "without its model, it has no actions";
}

TEST_F(SpriteTest, WalksItsWay) {
    constexpr float Scale = 1.5f;  // the width of a logic unit in map pixels
    sprite.SetLocation({12, 8});
    // 12 pixels are 8 units, and the target of 132 is 88 units. 100 milliseconds at 160 units a
    // second lead from 8 to 24.
    sprite.MoveTo({int(Scale * 88), 8}, 0, nullptr);
    EXPECT_EQ(game.take(), "0 ");
    frame(100);
    EXPECT_EQ(sprite.GetLogicLocation(), (CPOINT{24, 8})) << "16 units in 100 milliseconds";
    EXPECT_EQ(sprite.GetDirection(), DIR_RIGHT);
    std::vector<astar::Point> path;
    sprite.GetPath(path);
    ASSERT_EQ(path.size(), 2u);
    EXPECT_EQ(path[1].x, 88);

    sprite.SetMoveSuspended(true);
    frame(1000);
    EXPECT_EQ(sprite.GetLogicLocation().x, 24);
    sprite.SetMoveSuspended(false);
    frame(1000);
    EXPECT_EQ(sprite.GetLocation(), (CPOINT{132, 8}));
    // Arriving is told at once as 1. The stop follows as 0 when the sprite has stood for a while:
    // not yet after 10 milliseconds, but after 90.
    EXPECT_EQ(game.take(), "1 ");
    frame(10);
    EXPECT_FALSE(sprite.IsMoving());
    EXPECT_EQ(game.take(), "");
    frame(80);
    EXPECT_EQ(game.take(), "0 ");

    sprite.SetLocation({12, 8});
    sprite.MoveTo({int(Scale * 88), 8}, 0, nullptr);
    // 19 milliseconds make 3.04 units, so the place is not a whole number and both sides have to
    // round alike.
    frame(19);
    sprite.GetPath(path);
    EXPECT_EQ(int(path[0].x), sprite.GetLogicLocation().x) << "the path begins where it says it is";

    sprite.SetLocation({int(Scale * 10), 8});
    // The direction {3, 4} is not of length 1 and must not speed up the sprite: 125 milliseconds
    // are 20 units, 12 across and 16 down.
    sprite.MoveTo({{10, 8, {0, 1}}, {40, 48, {3, 4}}});
    frame(125);
    EXPECT_NEAR(sprite.GetLogicLocation().x, 10 + 20 * 3 / 5, 1);
    EXPECT_NEAR(sprite.GetLogicLocation().y, 8 + 20 * 4 / 5, 1);
}

TEST_F(SpriteTest, ReportsOnlyStopsThatLast) {
    sprite.MoveTo({100, 0}, 0, nullptr);
    // The stop is followed by a new way before it is due to be reported, so the game hears just of
    // the first start.
    sprite.StopMove();
    frame(10);
    EXPECT_FALSE(sprite.IsMoving());
    sprite.MoveTo({200, 0}, 0, nullptr);
    frame(100);
    EXPECT_EQ(game.take(), "0 ");
    sprite.SetLocation({0, 0});
    frame(1);
    frame(80);
    game.take();
    sprite.MoveTo({10, 0}, 50, nullptr);
    EXPECT_FALSE(sprite.IsMoving()) << "near enough";
    frame(80);
    EXPECT_EQ(game.take(), "0 ");
    // One 0 comes from the start, the other from the stop. The request that needs no step must not
    // add a third.
    sprite.MoveTo({100, 0}, 0, nullptr);
    sprite.StopMove();
    frame(10);
    sprite.MoveTo({10, 0}, 50, nullptr);
    frame(80);
    EXPECT_EQ(game.take(), "0 0 ") << "near enough, while the last stop is not reported yet";
}

TEST_F(SpriteTest, StaysOnItsWayWhenThereIsNoOther) {
    // Blocks the whole row 10, the pixels 160 to 175 in y, so there is no way to 400. The failed
    // search must not stop the walk to {300, 0}.
    std::fill_n(maze.begin() + 10 * 40, 40, 1);
    sprite.SetMoveMask(1);
    sprite.MoveTo({300, 0}, 0, nullptr);
    sprite.MoveTo({300, 400}, 0, nullptr);
    frame(2000);
    EXPECT_EQ(sprite.GetLocation(), (CPOINT{300, 0}));
    EXPECT_FALSE(sprite.InAttackRange({300, 400}, 1000, 1));
    // The mask 2 does not see cells of value 1, so just the distance of 400 counts: 1000 is
    // enough, 300 is not.
    EXPECT_TRUE(sprite.InAttackRange({300, 400}, 1000, 2));
    EXPECT_FALSE(sprite.InAttackRange({300, 400}, 300, 2));

    const CPOINT extent{240, 32};
    for (const CPOINT& farOff : {CPOINT{600, 0}, {300, 100}}) {
        sprite.MoveTo(farOff, 0, &extent);
        frame(2000);
        EXPECT_EQ(sprite.GetLocation(), (CPOINT{300, 0}));
    }
    EXPECT_TRUE(sprite.InAttackRange({300, 400}, 1000, 2)) << "an attack reaches over the extent";
    sprite.SetLocation({300, 300});
    EXPECT_TRUE(sprite.InAttackRange({300, 400}, 101, 2));
    EXPECT_FALSE(sprite.InAttackRange({300, 400}, 99, 2));
}

// While a sprite walks, its path is straightened piece by piece. The path must stay the same when
// another sprite searches its own path within a smaller area.
TEST_F(SpriteTest, WalksStraightWhateverAreaOthersKeepTo) {
    // Leaves just the last cell of row 1 open, so the way is long and bends twice. With 8 cells at
    // a time, most of it is still to be straightened when the walk begins.
    std::fill_n(maze.begin() + 40, 39, 1);
    sprite.SetMoveMask(1);
    config.SetSpriteMoveSmoothLimit(8);
    const auto countPoints = [&](int targetOfOther, const CPOINT* extentOfOther) {
        sprite.SetLocation({12, 8});
        sprite.MoveTo({12, 40}, 0, nullptr);
        Sprite other(*this, L"");
        other.SetLocation({12, 400});
        if (targetOfOther > 0) other.MoveTo({targetOfOther, 400}, 0, extentOfOther);
        game.take();
        frame(10'000);
        EXPECT_EQ(sprite.GetLogicLocation(), (CPOINT{8, 40}));
        return game.take();
    };
    const CPOINT extent{240, 160};
    const std::string alone = countPoints(0, nullptr);
    EXPECT_EQ(countPoints(36, &extent), alone);
    EXPECT_EQ(countPoints(36, nullptr), alone) << "the other one is blocked by nothing";

    sprite.SetLocation({12, 8});
    sprite.MoveTo({12, 40}, 0, nullptr);
    std::vector<astar::Point> path;
    sprite.GetPath(path);
    // Replaces the way while cells of the old one are left over. The sprite must end at the last
    // point given here and forget those cells.
    sprite.MoveTo({path.back(), {path.back().x, 4, {0, -1}}});
    frame(10'000);
    EXPECT_EQ(sprite.GetLogicLocation(), (CPOINT{int(path.back().x), 4})) << "not the old way";
}

TEST_F(SpriteTest, GoesOnWhenTheMapIsUnloaded) {
    sprite.MoveTo({{0, 0, {0, 1}}, {10, 0, {1, 0}}, {20, 0, {1, 0}}});
    EXPECT_TRUE(sprite.IsMoving());
    EXPECT_EQ(game.take(), "0 ");
    // The points of a way are kept by the sprite, so it can finish without a map. A new way needs
    // a search and is refused.
    paths.map = {};
    frame(5000);
    EXPECT_EQ(sprite.GetLogicLocation(), (CPOINT{20, 0}));
    sprite.MoveTo({500, 0}, 0, nullptr);
    frame(5000);
    EXPECT_EQ(sprite.GetLogicLocation(), (CPOINT{20, 0}));
}

TEST_F(SpriteTest, KeepsATrail) {
    std::vector<astar::Point> trail;
    EXPECT_FALSE(sprite.TakeMoveTrail(trail));
    sprite.KeepMoveTrail(true);
    EXPECT_FALSE(sprite.TakeMoveTrail(trail)) << "it has not moved";
    sprite.MoveTo({150, 0}, 0, nullptr);
    frame(100);
    ASSERT_TRUE(sprite.TakeMoveTrail(trail));
    EXPECT_NEAR(trail.back().x, 16, 1);
    // TakeMoveTrail() appends, so `first` is where the second part begins. It begins with 100 and
    // not with the 16 that was already handed out.
    const size_t first = trail.size();
    frame(1000);
    ASSERT_TRUE(sprite.TakeMoveTrail(trail));
    EXPECT_EQ(trail.back().x, 100);
    EXPECT_EQ(trail[first].x, 100) << "where it was is not said twice";
}

TEST_F(SpriteTest, ItsTrailHasEveryPlaceWhereItTurned) {
    std::vector<astar::Point> trail;
    const auto taken = [&] {
        trail.clear();
        std::string places;
        if (sprite.TakeMoveTrail(trail))
            for (const astar::Point& point : trail)
                places += std::to_string(int(std::lround(point.x))) + ',' +
                          std::to_string(int(std::lround(point.y))) + ' ';
        return places;
    };
    sprite.KeepMoveTrail(true);
    sprite.MoveTo({150, 0}, 0, nullptr);
    frame(100);
    sprite.MoveTo({24, 80}, 0, nullptr);
    frame(1000);
    sprite.MoveTo({{16, 80, {0, 80}}, {40, 80, {24, 0}}, {40, 120, {0, 40}}});
    frame(1000);
    // The places are in units: the walk to the right has come to 16 after 100 milliseconds, where
    // the second order turns the sprite down. The turns from the three ways appear once each.
    EXPECT_EQ(taken(), "0,0 16,0 16,80 40,80 40,120 ");
    sprite.MoveTo({150, 180}, 0, nullptr);
    frame(1000);
    sprite.SetLocation({30, 50});
    sprite.MoveTo({60, 50}, 0, nullptr);
    frame(1000);
    EXPECT_EQ(taken(), "20,50 40,50 ") << "it begins anew where the sprite was put";
    sprite.MoveTo({150, 180}, 0, nullptr);
    frame(1000);
    sprite.KeepMoveTrail(false);
    EXPECT_EQ(taken(), "");
}

TEST_F(SpriteTest, LooksInEightOrFourDirections) {
    for (int direction = DIR_UP; direction <= DIR_UP_LEFT; ++direction) {
        sprite.SetDirection(VKDIRECTION(direction));
        EXPECT_EQ(sprite.GetDirection(), direction);
    }
    sprite.SetLocation({300, 200});
    // One pixel down in ten is too little to leave DIR_RIGHT among eight directions, but it
    // decides between the two right ones of four. Exactly level counts as up.
    sprite.SetDirection(310, 201);
    EXPECT_EQ(sprite.GetDirection(), DIR_RIGHT);
    sprite.SetOnly4Dir(true);
    EXPECT_EQ(sprite.GetDirection(), DIR_DOWN_RIGHT);
    sprite.SetDirection(310, 200);
    EXPECT_EQ(sprite.GetDirection(), DIR_UP_RIGHT);
    sprite.SetDirection(290, 201);
    EXPECT_EQ(sprite.GetDirection(), DIR_DOWN_LEFT);
    for (const VKDIRECTION direction : {DIR_UP_RIGHT, DIR_DOWN_RIGHT, DIR_DOWN_LEFT, DIR_UP_LEFT}) {
        sprite.SetDirection(direction);
        EXPECT_EQ(sprite.GetDirection(), direction);
    }
}

TEST_F(SpriteTest, IsPutWhereAnotherSpriteStandsAndLooks) {
    sprite.MoveTo({300, 0}, 0, nullptr);
    // The place is given in units, 40 * 1.5 = 60, and ends the walk. The direction need not have
    // the length 1.
    sprite.SetLocationDirection({40, 70, {0, -5}});
    frame(100);
    EXPECT_EQ(sprite.GetLocation(), (CPOINT{60, 70})) << "it does not walk on";
    EXPECT_EQ(sprite.GetDirection(), DIR_UP);
    sprite.SetLocationDirection({40, 70, {-5, 0}});
    EXPECT_EQ(sprite.GetDirection(), DIR_LEFT);
}

TEST(Directions, HaveNamesAndVectors) {
    int direction = DIR_UP;
    for (const wchar_t* name : {L"top", L"top right", L"right", L"btm right", L"bottom",
                                L"btm left", L"left", L"top left"})
        EXPECT_EQ(GetDirFromString(name), direction++);
    EXPECT_EQ(GetDirFromString(L"nowhere"), DIR_UP_LEFT);
    for (direction = DIR_UP; direction <= DIR_UP_LEFT; ++direction) {
        const FPOINT vector = VectorOf(VKDIRECTION(direction));
        EXPECT_EQ(DirectionOf(vector), direction);
        EXPECT_TRUE(vector.x != 0 || vector.y != 0) << direction;
    }
    for (const int none : {-1, 8}) {
        const FPOINT vector = VectorOf(VKDIRECTION(none));
        EXPECT_EQ(std::pair(vector.x, vector.y), std::pair(0.f, 0.f)) << none;
    }
}

TEST(Directions, EachCoversAnEighthOfTheCircle) {
    struct Case {
        FPOINT vector;
        VKDIRECTION direction;
    };
    // Sectors meet at 22.5 degrees, whose tangent is about 0.414: beside 100, 41 still belongs to
    // the straight direction and 42 to the diagonal one.
    for (const auto& [vector, direction] : std::vector<Case>{{{100, 41}, DIR_RIGHT},
                                                             {{100, -42}, DIR_UP_RIGHT},
                                                             {{-100, -41}, DIR_LEFT},
                                                             {{-42, 100}, DIR_DOWN_LEFT},
                                                             {{41, 100}, DIR_DOWN},
                                                             {{-41, -100}, DIR_UP}})
        EXPECT_EQ(DirectionOf(vector), direction) << vector.x << ' ' << vector.y;
}

TEST_F(SpriteTest, Teleports) {
    sprite.SetLocation({100, 100});
    // 300 milliseconds of movement are followed by 200 of waiting. Nothing is reported at 400, and
    // the end is told as 4 once 500 are over.
    sprite.TeleportWithBlur({200, 0}, 300, 200);
    frame(150);
    EXPECT_EQ(sprite.GetLocation(), (CPOINT{150, 50}));
    frame(250);
    EXPECT_EQ(sprite.GetLocation(), (CPOINT{200, 0}));
    EXPECT_EQ(game.take(), "");
    frame(101);
    frame(100);
    EXPECT_EQ(game.take(), "4 ");
}

TEST_F(SpriteTest, LeavesAFadingTrailWhileItTeleports) {
    using Bodies = std::vector<std::pair<float, VKCOLOR>>;  // left edge and opacity
    const auto bodies = [this](int delta) {
        frame(delta);
        Bodies seen;
        for (const auto& drawn : renderer.drawn)
            seen.emplace_back(drawn.place.left, drawn.colour >> 24);
        return seen;
    };
    sprite.SetComponent(1, L"", 0);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.TeleportWithBlur({400, 0}, 400, 200);
    EXPECT_EQ(bodies(0), (Bodies{{0, 255}}));
    // The trail is the body at the place of the frame before, with a tenth of its opacity: 255 /
    // 10 = 25. Drawing again without time passing must not shift it.
    EXPECT_EQ(bodies(100), (Bodies{{0, 25}, {100, 255}}));
    EXPECT_EQ(bodies(0), (Bodies{{0, 25}, {100, 255}})) << "drawn again in the same frame";
    EXPECT_EQ(canvas.size(), 1u) << "nobody can point at the trail";
    EXPECT_EQ(bodies(100), (Bodies{{100, 25}, {200, 255}}));
    config.SetBlurForTeleport(false);
    EXPECT_EQ(bodies(100), (Bodies{{300, 255}}));
    config.SetBlurForTeleport(true);
    sprite.TeleportWithBlur({0, 0}, 100, 200);
    EXPECT_EQ(bodies(0), (Bodies{{300, 255}})) << "the next one has a trail of its own";
}

TEST_F(SpriteTest, CarriesEffects) {
    AddAnimation("effect/ani/aura", 2);
    IEffect* aura = sprite.SetDurativeEffect(L"ani/aura", {0, -50}, SPRITE_EFFECT_TURNS);
    ASSERT_TRUE(aura);
    EXPECT_FALSE(sprite.SetDurativeEffect(L"ani/none", {}, 0));
    sprite.PlayEffect(L"ani/aura", {5, 0}, 1, SPRITE_EFFECT_BEHIND, 0);
    sprite.PlayEffect(L"ani/aura", {7, 0}, 1, SPRITE_EFFECT_ON_TOP, 0);
    sprite.SetLocation({100, 100});
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    // The effect on top is missing: Render() leaves it to RenderOnTop(). The one behind comes
    // before the layers, the lasting one after them.
    EXPECT_EQ(frame(10), "aura0 stand0 stand0 aura0 ");
    EXPECT_EQ(aura->GetLocation(), (CPOINT{100, 50}));
    sprite.SetDirection(DIR_UP);
    frame(10);
    EXPECT_EQ(aura->GetLocation(), (CPOINT{100, 150}));
    renderer.drawn.clear();
    sprite.RenderOnTop(nullptr);
    EXPECT_EQ(renderer.drawn.size(), 1u);

    EXPECT_EQ(frame(1000), "stand0 stand0 aura0 ") << "the others have been played";
    EXPECT_TRUE(sprite.ChangeEffectOffset(aura, {3, 5}));
    frame(10);
    EXPECT_EQ(aura->GetLocation(), (CPOINT{97, 95}));
    Listener listener;
    aura->AddNotify(&listener);
    sprite.RemoveDurativeEffect(aura);
    EXPECT_EQ(Drawn([&] { sprite.Render(nullptr); }), "stand0 stand0 ") << "at once";
    EXPECT_EQ(frame(10), "stand0 stand0 ");
    EXPECT_EQ(listener.take(), "") << "whoever has removed it need not hear of it";
    EXPECT_FALSE(sprite.ChangeEffectOffset(aura, {}));
}

TEST_F(SpriteTest, TurnsTheOffsetsOfItsEffects) {
    AddAnimation("effect/ani/aura");
    sprite.SetLocation({100, 200});
    // The offset holds for DIR_DOWN and is turned for the others. One eighth further, {30, 10}
    // becomes {14.1, 28.3}. Fractions are rounded down, also below zero, so -14.1 gives -15.
    IEffect* aura = sprite.SetDurativeEffect(L"ani/aura", {30, 10}, SPRITE_EFFECT_TURNS);
    // The offsets from DIR_UP on, clockwise.
    const CPOINT offsets[] = {{-30, -10}, {-15, -29}, {10, -30}, {28, -15},
                              {30, 10},   {14, 28},   {-10, 30}, {-29, 14}};
    for (int direction = DIR_UP; direction <= DIR_UP_LEFT; ++direction) {
        sprite.SetDirection(VKDIRECTION(direction));
        frame(10);
        EXPECT_EQ(aura->GetLocation(), (CPOINT{100, 200} + offsets[direction])) << direction;
    }
}

TEST_F(SpriteTest, PlaysAnEffectAsOftenAndAsLargeAsItIsTold) {
    AddAnimation("effect/ani/aura");  // takes a second
    sprite.SetScale(3);
    sprite.PlayEffect(L"ani/aura", {}, 2, 0, 0);
    sprite.PlayEffect(L"ani/aura", {}, 1, SPRITE_EFFECT_OWN_SCALE, 0);
    // The first effect grows with the sprite, 3 * 10 by 3 * 20. It plays twice and so ends after
    // two seconds, the other after one.
    frame(10);
    EXPECT_EQ(renderer.Listing(), "aura0 0,-60 30,0\naura0 0,-20 10,0\n");
    EXPECT_EQ(frame(1500), "aura0 ");
    EXPECT_EQ(frame(1000), "");
}

TEST_F(SpriteTest, AnEffectOfThreePartsFollowsTheSprite) {
    for (const char* name : {"rise", "burn", "fade"})
        AddAnimation(std::string("effect/ani/") + name);
    IEffect* fire =
        sprite.SetContinueEffect(L"ani/rise", L"ani/burn", L"ani/fade", 1500, {5, -7}, 0);
    ASSERT_TRUE(fire);
    sprite.SetLocation({100, 200});
    EXPECT_EQ(frame(10), "rise0 ");
    EXPECT_EQ(fire->GetLocation(), (CPOINT{105, 193}));
    // A second later the first part is over and the middle one runs. Without its middle part, an
    // effect is not made at all.
    EXPECT_EQ(frame(1000), "burn0 ");
    EXPECT_FALSE(sprite.SetContinueEffect(L"", L"ani/none", L"", 1500, {}, 0));
}

TEST_F(SpriteTest, StandsBetweenTheLayersOfAnEffect) {
    AddAnimation("effect/ani/back");
    AddAnimation("effect/ani/front");
    // The layer 2 lies below the dividing layer 3 and is drawn before the sprite, the layer 3
    // after it.
    MakeComposite("ring", "total_frames='10' divide_layer='3'",
                  "<clip res_file='ani/front' layer='3'/><clip res_file='ani/back' layer='2'/>");
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.SetDurativeEffect(L"geffect/ring", {}, 0);
    EXPECT_EQ(frame(10), "back0 stand0 stand0 front0 ");
}

TEST_F(SpriteTest, AnEffectMayFollowTheFramesOfItsAction) {
    AddAnimation("effect/ani/aura", 4);
    sprite.SetDurativeEffect(L"ani/aura", {}, SPRITE_EFFECT_FRAME);
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    // By its own time the effect would be in its frame 1, as its four frames share a second.
    frame(350);
    EXPECT_EQ(frame(), "stand3 stand3 aura3 ");
}

TEST_F(SpriteTest, DrawsPlayedEffectsOverLastingOnes) {
    AddAnimation("effect/ani/aura");
    AddAnimation("effect/ani/spark");
    sprite.PlayEffect(L"ani/spark", {}, 1, 0, 0);
    sprite.SetDurativeEffect(L"ani/aura", {}, 0);
    EXPECT_EQ(frame(10), "aura0 spark0 ");
}

TEST_F(SpriteTest, RaisesOnlyLastingEffectsAndLeavesDrivenOnesAlone) {
    AddAnimation("effect/ani/aura", 2);
    sprite.SetRideName(L"pony");
    sprite.SetLocation({100, 200});
    IEffect* raised = sprite.SetDurativeEffect(L"ani/aura", {}, SPRITE_EFFECT_RAISED);
    IEffect* driven = sprite.SetDurativeEffect(L"ani/aura", {}, 0x10);
    driven->SetLocation({7, 7});
    IEffect* byBind = sprite.SetDurativeEffect(L"ani/aura", {}, SPRITE_EFFECT_BY_BIND);
    sprite.PlayEffect(L"ani/aura", {}, 1, SPRITE_EFFECT_RAISED, 0);
    sprite.SetDirection(DIR_LEFT);
    frame(10);
    // 30 for the horse and 25 more. `byBind` stays down until its bind type is 1 and then takes
    // the same place. The played effect ignores the flag, as the last picture shows.
    EXPECT_EQ(raised->GetLocation(), (CPOINT{100, 200 - 30 - 25}));
    EXPECT_EQ(driven->GetLocation(), (CPOINT{7, 7}));
    EXPECT_EQ(driven->GetDirection(), DIR_LEFT);
    EXPECT_EQ(byBind->GetLocation(), (CPOINT{100, 200}));
    byBind->SetEffectBindType(1);
    sprite.SetDirection(DIR_DOWN);
    frame(10);
    EXPECT_EQ(byBind->GetLocation(), raised->GetLocation());
    EXPECT_EQ(renderer.drawn.back().place.bottom, 200);
}

TEST_F(SpriteTest, SaysWhetherItIsSeenAndWhereItStands) {
    sprite.SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
    sprite.SetLocation({100, 100});
    // The box of the action, {-10, -60, 12, 5}, stands at {90, 40, 112, 105} here. Its right and
    // bottom edges no longer belong to it: 111 still meets it, 112 does not.
    EXPECT_TRUE(sprite.TestViewport({90, 0, 95, 50}));
    EXPECT_FALSE(sprite.TestViewport({0, 0, 90, 200}));
    EXPECT_FALSE(sprite.TestViewport({0, 20, 200, 30}));
    EXPECT_TRUE(sprite.TestViewport({111, 104, 200, 200}));
    EXPECT_FALSE(sprite.TestViewport({112, 0, 200, 200}));
    EXPECT_FALSE(sprite.TestViewport({0, 105, 200, 200}));
    sprite.SetTitle(1, TITLE_ABOVE);
    sprite.SetTitleSize(40, 20);
    // The title is 40 wide and begins 70 above the foot, so it covers 80 to 120 and 10 to 30,
    // above the box.
    EXPECT_TRUE(sprite.TestViewport({0, 20, 200, 30}));
    EXPECT_TRUE(sprite.TestViewport({70, 20, 85, 30}));
    EXPECT_EQ(sprite.GetBase().bounds, (CRECT{80, -400, 120, 200}));
    sprites.SetBase(L"hero", {-15, 4, 20, 8}, false);
    // The bounds are twice as wide as the base: 100 - 2 * 15 and 100 + 2 * 20. baseY is the middle
    // of 4 and 8, added to 100.
    EXPECT_EQ(sprite.GetBase().bounds, (CRECT{70, -400, 140, 200}));
    EXPECT_EQ(sprite.GetBase().baseY, 106);
    EXPECT_EQ(sprite.UnsetTitle(), 1u);
    EXPECT_FALSE(sprite.TestViewport({0, 20, 200, 30}));
}

TEST_F(SpriteTest, TheGameHearsOnceThatItIsOffTheMap) {
    for (const bool onMap : {false, false, true, false}) {
        isOnMap = onMap;
        frame();
    }
    EXPECT_EQ(game.take(), "off off ");
}

TEST_F(SpriteTest, AFrameAsksForNoMemory) {
    AddAnimation("effect/ani/aura", 2);
    sprite.SetDurativeEffect(L"ani/aura", {0, -50}, SPRITE_EFFECT_TURNS);
    sprite.SetDefaultAction(L"walk", ACTION_LOAD_NOW, 1, false);
    sprite.MoveTo({900, 0}, 0, nullptr);
    RectTopologyList order;
    std::vector<TopologySortBase> sorted;
    const auto step = [&] {
        now += 16;
        sprite.tick(16);
        sprite.UpdateAction();
        sorted.assign(20, {1, &sprite, sprite.GetBase()});
        for (size_t i = 0; i < sorted.size(); ++i) {
            sorted[i].key = uint32_t(i);
            sorted[i].base.foot.top += int(i);
        }
        order.Dump(sorted, true);
        renderer.drawn.clear();
        canvas.clear();
        sprite.Render(&canvas);
    };
    // The first rounds may still load pictures and let buffers grow to their size. After that the
    // walk, the effect, the sorting and the drawing have to manage with what they have.
    for (int i = 0; i < 50; ++i) step();
    const size_t before = countAllocations();
    for (int i = 0; i < 50; ++i) step();
    EXPECT_EQ(countAllocations() - before, 0u);
}

TEST_F(SpriteTest, OutsideTheWorldAllSpritesGoOn) {
    EngineSprites shown(*this);
    const uint32_t ids[] = {shown.Create(L"hero"), shown.Create(L"hero")};
    for (const uint32_t id : ids) {
        shown.Find(id)->SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false);
        shown.Find(id)->TeleportWithBlur({100, 40}, 200, 0);
    }
    now += 150;
    shown.Update(150);
    for (const uint32_t id : ids) {
        EXPECT_EQ(shown.Find(id)->GetLocation(), (CPOINT{75, 30})) << id;
        EXPECT_EQ(shown.Find(id)->GetCurrentFrame(), 1) << id;
    }
}

TEST_F(SpriteTest, OutsideTheWorldItLivesUntilItIsReleased) {
    EngineSprites shown(*this);
    const uint32_t id = shown.Create(L"hero");
    ASSERT_EQ(id, 1u);
    EXPECT_TRUE(sprite.IsEnableShadow());
    EXPECT_FALSE(shown.Find(id)->IsEnableShadow()) << "it stands on no ground";
    ASSERT_TRUE(shown.Find(id)->SetDefaultAction(L"stand", ACTION_LOAD_NOW, 1, false));
    view = {100, 100, 740, 580};
    shown.Find(id)->SetComponent(0, L"b", 0);
    shown.Find(id)->SetLocation({50, 60});
    shown.Find(id)->Render(nullptr);
    EXPECT_EQ(renderer.drawn.at(0).place.left, 50) << "its places are those of the screen";
    AddAnimation("effect/ani/aura");
    shown.Find(id)->SetDurativeEffect(L"ani/aura", {5, 0}, 0);
    shown.Update(0);
    shown.Find(id)->Render(nullptr);
    EXPECT_EQ(renderer.drawn.back().place.left, 55) << "those of its effects too";

    // Releases the sprite from within its own update, which must still finish properly. Afterwards
    // the number is no longer found, and a new sprite gets the next one instead of the old.
    game.then = [&](ISprite*, VKUSA_TYPE) {
        EXPECT_TRUE(shown.Release(id));
        EXPECT_FALSE(shown.Release(id));
    };
    now += 401;
    shown.Update(401);
    EXPECT_EQ(game.take(), "3 ");
    EXPECT_FALSE(shown.Find(id));
    shown.Update(1);
    EXPECT_EQ(shown.Create(L"hero"), 2u);
}

}  // namespace
}  // namespace Vendrake
