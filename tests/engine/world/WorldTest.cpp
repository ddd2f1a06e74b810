// The world: maps, what the game puts on them, battles and the time of day.
#include <gmock/gmock.h>

#include <set>

#include "engine/effects/IParticleEffect.h"
#include "engine/world/MapEffect.h"
#include "platform/Flaws.h"
#include "tests/engine/particles/ParticleStage.h"
#include "tests/engine/world/MapStage.h"
#include "tests/platform/Allocations.h"

namespace Vendrake {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Checks a world from the outside: what it draws and in which order, which pictures and effects it
// holds, and what it tells the game. A test fills `map`, writes pictures and animations to disk
// and calls SaveAndLoad(), because the world reads the saved file and not `map` itself; later
// changes to `map` need another save and load. Frame() then advances the clock, ticks the world
// and returns the names of the drawn pictures in drawing order, while renderer.Listing() adds
// places, colours and blending. Places on the screen are those on the map less the view's corner,
// times the scale. The view is 640 x 480 pixels and the map 2048 x 1024, unless a test changes
// them.
class WorldTest : public MapStage {};

// --- Drawing

TEST_F(WorldTest, DrawsFromTheGroundUp) {
    MakeAnimation("sea");
    map.ground.waterNames[0] = L"ani/sea";
    map.ground.water[0] = 0x10;
    // The upper four bits are the number of an animation, from 1 to 3. With any other number there
    // is no water.
    map.ground.water[1] = 0x0F;
    map.ground.water[2] = 0x40;
    // The upper byte of a small tile is the number of its set and the lower byte that of the tile,
    // so 0x102 is tile 2 of set 1, "grass". Middle and big tiles keep the tile in the lower five
    // bits: 0x23 is set 1, tile 3.
    map.ground.small[0][0] = 0x102;
    map.ground.big[0] = 0x23;
    PutImage(1, "path", {0, 0, 64, 64});
    PutImage(2, "stone", {0, 0, 64, 64});
    PutImage(11, "cloud", {0, 0, 64, 64});
    ASSERT_TRUE(SaveAndLoad());
    // The effects are set from the highest layer to the lowest, so the expected order can come
    // only from their layers and not from the order in which they were made. The name ends with
    // "_" to keep the layer apart from the number of the animation's frame.
    for (int layer = 4; layer >= 0; --layer) {
        const std::string name = "effect" + std::to_string(layer) + "_";
        MakeAnimation(name);
        world->SetEffect(L"ani/" + Wide(name), VKEFFECT_LAYER(layer), 50, 50, false);
    }
    // Water lies between the layers 1 and 2 of the elements. The effect layers 0 to 3 come below
    // the elements of layer 11, and effect layer 4 comes above them.
    EXPECT_EQ(
        Frame(),
        "grass hill path sea0 stone effect0_0 effect1_0 effect2_0 effect3_0 cloud effect4_0 ");
    EXPECT_EQ(renderer.particleBatches, 1);
}

// The view begins at (70, 30) of the map, and shows it at twice its size.
TEST_F(WorldTest, DrawsEveryKindOfObjectAtItsPlaceAndScale) {
    config.SetEnableLinkedObjs(false);  // plants and flags stand still
    // With the setting 0, an element that stands among the sprites is drawn once. Other settings
    // may draw it twice or leave it out, which would change the listing.
    config.SetSpriteTranslucentType(0);
    for (const char* name : {"sea", "fire", "statue", "spark"}) MakeAnimation(name);
    // A row has 16 small tiles of 128 x 64 pixels, 8 middle ones of 256 x 256, or 16 cells of
    // water of 128 x 128. Index 2 * 16 + 1 is thus the place (128, 128), which the view shows at
    // (128 - 70) * 2 = 116 and (128 - 30) * 2 = 196.
    map.ground.small[1][2 * 16 + 1] = 0x102;
    map.ground.middle[0][8 + 1] = 0x22;
    map.ground.big[0] = 0x23;
    map.ground.waterNames[0] = L"ani/sea";
    map.ground.water[16 + 2] = 0x10;
    // Gives the object that was put last into a layer, so that a test can change what Put() leaves
    // at its default. The reference points into a vector and is good only until the next Put() to
    // the same layer.
    const auto last = [this](PMap::MAP_OBJ_TYPE kind, int layer) -> SubMap::ObjInfo& {
        return map.objects[kind].layers[layer].back();
    };
    AddPieces("wall", 2, 1, {20, 50});
    // The image has 40 x 50 pixels and its place 80 x 150, so each piece of 20 x 50 becomes 40 x
    // 150 on the map and 80 x 300 on the screen. The first one covers 60 to 140 across, and the
    // second one goes on from there.
    Put(PMap::ELEMENTS, 2, "wall", {100, 60, 180, 210});  // twice as wide and 3 times as high
    last(PMap::ELEMENTS, 2).colour = 0x80402010;
    Put(PMap::EFFECTS, 3, "ani/fire", {200, 100, 210, 110});
    // An effect is drawn at its point and not at its rectangle. The point (230, 140) is (320, 220)
    // on the screen, the middle of the picture's lower edge. At twice the width the picture is 40
    // x 20 there, and the half turn swaps its corners: the upper left one comes to (340, 240), the
    // lower right one to (300, 220).
    last(PMap::EFFECTS, 3).point = {230, 140};
    last(PMap::EFFECTS, 3).scale = {2, 1};
    last(PMap::EFFECTS, 3).rotation = 3.1415927f;  // a half turn
    last(PMap::EFFECTS, 3).colour = 0xFF00FF00;

    AddImage("trunk", 20, 40);
    AddImage("lamp", 10, 8);
    PLinkedObject plant;
    // The anchor is taken off the place of the plant: the trunk starts at (150 - 5, 90 - 3) =
    // (145, 87), and its middle is (155, 107). The lamp's middle is that plus (7, -9) less its own
    // (1, 2), which is (161, 96). With 10 x 8 pixels it therefore starts at (156, 92), or (172,
    // 124) on the screen.
    plant.anchor = {5, 3};
    plant.pieces.resize(2);
    plant.pieces[0] = {L"/map/trunk.img", 1, 20, 40, {}, {4, 6}, {}, {}};
    plant.pieces[1] = {L"/map/lamp.img", 0, 10, 8, {}, {1, 2}, {7, -9}, {}};
    Save("map/plant.lko", plant);
    Put(PMap::LINKED_OBJECTS, 4, "plant.lko", {150, 90, 170, 130});
    last(PMap::LINKED_OBJECTS, 4).colour = 0xFF00FFFF;
    PutFlag(5, {260, 150, 324, 182});
    last(PMap::DISTORTION_OBJECTS, 5).colour = 0xFFFFFF00;
    PutImage(8, "tree", {300, 100, 340, 200});
    PutImage(10, "cloud", {80, 40, 144, 72});

    world->SetScale(2);
    ASSERT_TRUE(SaveAndLoad());
    world->SetViewportLT(70, 30);
    // Objects and effects are made after the map is loaded, since loading removes the effects that
    // were set before.
    IImmovableObj* statue = world->NewImmovableObj(L"/effect/ani/statue", 0, 0xFF808080, 1);
    statue->SetLocation({200, 100});
    statue->SetHighlight(true);
    world->SetEffect(L"ani/spark", VKEFFECT_LAYER(4), 100, 200, false);
    world->PlayEffect(L"ani/spark", VKEFFECT_LAYER(0), 150, 90, 1, false, 0);
    Frame();
    const std::string whole =
        "grass 116,196 372,324\n"
        "sand 372,452 884,964\n"
        "hill -140,-60 884,964\n"
        "sea0 372,196 628,452\n"
        "wall0 60,60 140,360 #80402010\n"
        "wall1 140,60 220,360 #80402010\n"
        "fire0 340,240 300,220 #ff00ff00\n"
        "trunk 150,114 190,194 #ff00ffff\n"
        "lamp 172,124 192,140 #ff00ffff\n"
        "flag 380,240 508,304 #ffffff00\n"
        "statue0 250,120 270,140 #ff808080 blend 4\n"
        "spark0 150,100 170,120\n"
        "tree 460,140 540,340\n"
        "cloud 20,20 148,84\n"
        "spark0 50,320 70,340\n";
    EXPECT_EQ(renderer.Listing(), whole);

    statue->SetHighlight(false);
    // Prepares a second picture without a tick and without any time passing. The lists of what to
    // draw have to be built anew here, or else the objects would show up twice or keep their old
    // highlight.
    world->UpdateBeforeRender(0);
    Drawn();
    EXPECT_EQ(renderer.Listing(), std::string(whole).replace(whole.find(" blend 4"), 8, ""))
        << "the same objects, once each, while the game's time stands still";
}

TEST_F(WorldTest, OutlinesTheCellsOfTheMazeThatHaveAColour) {
    ASSERT_TRUE(SaveAndLoad());
    // Sets one cell: the rectangle spans a single column and row, so one byte is enough.
    // SetMazeMask() reads as many bytes as its rectangle has cells.
    const auto set = [this](int column, int row, uint8_t value) {
        EXPECT_TRUE(world->SetMazeMask(&value, {column, row, column + 1, row + 1}));
    };
    set(1, 1, 3);
    set(2, 3, 1);
    set(5, 5, 2);    // no colour is for this value
    set(0, 5, 1);    // left of the view
    set(6, 0, 1);    // above the view
    set(27, 31, 5);  // in the last column and row of the view
    set(28, 31, 1);
    set(27, 32, 1);
    // The view starts at (30, 20), inside column 1 and row 1, and ends at 669 across and 499 down.
    // 669 / 24 gives column 27 and 499 / 16 gives row 31, so the cells (28, 31) and (27, 32) are
    // just outside.
    world->SetViewportLT(30, 20);
    Frame();
    EXPECT_TRUE(renderer.boxes.empty()) << "only for designers of maps";
    config.SetMazeMask(1);
    Frame();
    std::vector<CRECT> boxes;
    for (const FRECT& box : renderer.boxes)
        boxes.push_back({int(box.left), int(box.top), int(box.right), int(box.bottom)});
    // A cell is 24 pixels wide and 16 high.
    EXPECT_EQ(boxes,
              (std::vector<CRECT>{{-6, -4, 18, 12}, {18, 28, 42, 44}, {618, 476, 642, 492}}));
    // The boxes come row by row. The value 3 has a colour of its own, while 1 and 5 share one.
    EXPECT_THAT(renderer.boxColours, ElementsAre(0x3FFF0000, 0x3F04FD16, 0x3F04FD16));

    // The bytes of a maze begin with three numbers of 32 bits, of which the last two are its
    // columns and rows. One byte for each cell follows, here 3 x 2.
    XOStream small;
    small(12u, 3u, 2u);
    small.push_byte("\1\1\1\1\1\1", 6);
    const XBuffer maze = small.buffer();
    ASSERT_TRUE(world->SetMapMaze(maze.constbegin(), int(maze.size())));
    world->SetViewportLT(0, 0);
    // The boxes of the frames before are still in the list, and would be counted too.
    renderer.boxes.clear();
    Frame();
    EXPECT_EQ(renderer.boxes.size(), 6u) << "a maze that is smaller than the view";
}

TEST_F(WorldTest, DrawsPicturesThatReachIntoTheView) {
    config.SetSpriteTranslucentType(0);
    // The view from (640, 480) to (1280, 960) meets only corners: 60 x 40 pixels of "above" and 10
    // x 20 of "below". A picture must be found by its whole rectangle, not by its middle or its
    // upper left corner.
    PutImage(2, "above", {300, 100, 700, 520});
    PutImage(8, "below", {1270, 940, 1800, 1200});
    PutImage(3, "beyond", {1900, 900, 2800, 1700});  // its middle is not on the map
    PutImage(3, "before", {-700, -400, 20, 30});
    ASSERT_TRUE(SaveAndLoad());
    world->SetViewportLT(640, 480);
    EXPECT_EQ(Frame(), "above below ");
    world->SetViewportLT(1408, 544);
    EXPECT_EQ(Frame(), "beyond below ");
    world->SetViewportLT(0, 0);
    EXPECT_EQ(Frame(), "above before ");
}

TEST_F(WorldTest, DrawsTheFirstTileOfASetButNoneWithoutASet) {
    WriteDisk("map/tiles/smalltile/grass/0-0.png", "first grass");
    WriteDisk("map/tiles/midtile/sand/0.png", "first sand");
    map.ground.small[0][0] = 0x100;
    // 0xFF is tile 255 of set 0, and 0x1F is tile 31 of set 0. The set 0 means that there is no
    // tile, whatever the lower bits say, while tile 0 of set 1 is a picture like any other.
    map.ground.small[0][1] = 0xFF;
    map.ground.middle[0][0] = 0x20;
    map.ground.middle[0][1] = 0x1F;
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(Frame(), "first grass first sand ");
}

TEST_F(WorldTest, CoversTheViewWithWater) {
    MakeAnimation("sea");
    map.ground.waterNames[0] = L"ani/sea";
    std::fill(map.ground.water.begin(), map.ground.water.end(), 0x10);
    ASSERT_TRUE(SaveAndLoad());
    // A cell of water is 128 pixels wide and high, and the view 640 x 480.
    for (const auto& [view, cells, first, last] :
         {std::tuple{CPOINT{70, 30}, 6 * 4u, CPOINT{-70, -30}, CPOINT{570, 354}},
          {CPOINT{1408, 544}, 5 * 4u, CPOINT{0, -32}, CPOINT{512, 352}}}) {
        world->SetViewportLT(view.x, view.y);
        Frame();
        ASSERT_EQ(renderer.drawn.size(), cells);
        const FRECT &start = renderer.drawn.front().place, &end = renderer.drawn.back().place;
        EXPECT_EQ(std::pair(start.left, start.top), std::pair(float(first.x), float(first.y)));
        EXPECT_EQ(std::pair(end.left, end.top), std::pair(float(last.x), float(last.y)));
    }
    // After enough time the animation of the water shows its next frame.
    Frame(100);
    EXPECT_EQ(renderer.drawn[0].picture, "sea1");
}

TEST_F(WorldTest, DrawsWaterThroughTheCellOfItsShore) {
    MakeAnimation("sea");
    // The animation is read back, changed and saved again, since MakeAnimation() gives no way to
    // choose its way of drawing.
    PAniPack sea;
    ASSERT_TRUE(sea.Load(L"/effect/ani/sea.vpk"));
    sea.drawMode = 1;
    Save("effect/ani/sea.vpk", sea);
    WriteDisk("map/tiles/tilemask.png", "shores");
    map.ground.waterNames[0] = L"ani/sea";
    // The upper four bits, 1, choose the animation. The lower four, 9, choose a cell of the mask,
    // which has 4 x 4 of them: 9 is row 2, column 1, and so the part from (0.25, 0.5) to (0.5,
    // 0.75).
    map.ground.water[16 + 2] = 0x19;  // in the second row and third column
    ASSERT_TRUE(SaveAndLoad());
    Frame();
    EXPECT_EQ(renderer.Listing(), "sea0 256,128 384,256 blend 1\n");
    ASSERT_EQ(renderer.masks.size(), 1u);
    const auto [picture, part] = renderer.masks[0];
    EXPECT_EQ(picture, "shores");
    EXPECT_EQ(std::tuple(part.left, part.top, part.right, part.bottom),
              std::tuple(0.25, 0.5, 0.5, 0.75));
    world->UnloadMap();
    // The pictures of an unloaded map are freed with the next frame. The mask belongs to the map
    // and has to go with the others.
    Frame();
    for (const auto& [handle, name] : renderer.pictures) EXPECT_NE(name, "shores");
}

TEST_F(WorldTest, DrawsTheCornersOfTheGroundInTheirLight) {
    map.ground.small[0][16 + 2] = 0x102;  // in the second row and third column
    // Colours belong to the corners of the tiles, so a row has 17 of them for 16 tiles. Each gets
    // its own index as its colour, which shows where it was read. The tile in row 1, column 2 has
    // its upper corners at 17 + 2 and 17 + 3, and its lower ones a row further on.
    for (size_t i = 0; i < map.ground.colours.size(); ++i)
        map.ground.colours[i] = VKCOLOR(0xFF000000 + i);
    ASSERT_TRUE(SaveAndLoad());
    Frame();
    EXPECT_THAT(renderer.drawn.at(0).corners,
                ElementsAre(0xFF000000 + 17 + 2, 0xFF000000 + 17 + 3, 0xFF000000 + 34 + 2,
                            0xFF000000 + 34 + 3));
    EXPECT_EQ(renderer.drawn[0].place.left, 2 * 128);
    EXPECT_EQ(renderer.drawn[0].place.top, 64);
}

TEST_F(WorldTest, SortsWhatStandsAmongTheSprites) {
    config.SetSpriteTranslucentType(0);
    MakeAnimation("hero");
    PutImage(8, "tree", {100, 0, 200, 200});
    ASSERT_TRUE(SaveAndLoad());
    // The lower edge of the tree is at y = 200. A hero at 195 stands behind it and is drawn first,
    // and at 205 he stands before it.
    IEffect* hero = world->SetEffect(L"ani/hero", VKEFFECT_LAYER(1), 150, 195, false);
    EXPECT_EQ(Frame(), "hero0 tree ");
    hero->SetLocation({150, 205});
    EXPECT_EQ(Frame(), "tree hero0 ");
    // With this setting, the tree is drawn behind the hero, and then again in front of him, but
    // translucent.
    config.SetSpriteTranslucentType(1);
    hero->SetLocation({150, 195});
    EXPECT_EQ(Frame(), "tree hero0 tree ");
    EXPECT_EQ(renderer.drawn[2].colour, 0x99FFFFFF);
    // Without the solid picture, only the translucent one in front of the hero is left.
    config.SetRenderSolidMask(false);
    EXPECT_EQ(Frame(), "hero0 tree ");
    EXPECT_EQ(renderer.drawn[1].colour, 0x99FFFFFF);
    // With the setting 3, neither the tree nor the hero is drawn.
    config.SetSpriteTranslucentType(3);
    EXPECT_EQ(Frame(), "");
}

TEST_F(WorldTest, SortsPlantsByTheLineOnWhichTheyStand) {
    config.SetSpriteTranslucentType(0);
    MakeAnimation("hero");
    AddImage("hedge", 100, 60);
    PLinkedObject hedge;
    // The plant stands on a slanting line, on the map from (100, 160) to (200, 120). At x = 110
    // the line is at y = 156, so a hero at 140 is behind it. At x = 190 it is at 124, and the hero
    // at the same height is in front.
    hedge.basePoints[1] = {0, 60};
    hedge.basePoints[3] = {100, 20};
    hedge.pieces.resize(1);
    hedge.pieces[0].picture = L"/map/hedge.img";
    hedge.pieces[0].isMain = 1;
    Save("map/hedge.lko", hedge);
    Put(PMap::LINKED_OBJECTS, 8, "hedge.lko", {100, 100, 200, 160});
    ASSERT_TRUE(SaveAndLoad());
    IEffect* hero = world->SetEffect(L"ani/hero", VKEFFECT_LAYER(1), 110, 140, false);
    EXPECT_EQ(Frame(), "hero0 hedge ");
    hero->SetLocation({190, 140});
    EXPECT_EQ(Frame(), "hedge hero0 ");
}

// At half its size, the tree stands on a line from y = 131.5 to 152.5, whose middle is at 142.
TEST_F(WorldTest, SortsScaledElementsByTheExactMiddleOfTheirLine) {
    config.SetSpriteTranslucentType(0);
    MakeAnimation("hero");
    AddImage("tree", 200, 200);
    // AddImage() lets an image stand on its lower edge, so the image is loaded, given a slanting
    // line and saved again before the map needs it.
    PImg tree;
    ASSERT_TRUE(tree.Load(L"/map/tree.img"));
    tree.basePoints[1].y = 63;
    tree.basePoints[3].y = 105;
    Save("map/tree.img", tree);
    Put(PMap::ELEMENTS, 8, "tree", {100, 100, 200, 200});
    ASSERT_TRUE(SaveAndLoad());
    // At x = 125 the line itself is at about 137, yet the hero at 140 is drawn behind the tree.
    // For an element the middle of the line counts, at 142, and not its height at the hero's place
    // as for a plant.
    IEffect* hero = world->SetEffect(L"ani/hero", VKEFFECT_LAYER(1), 125, 140, false);
    EXPECT_EQ(Frame(), "hero0 tree ");
    hero->SetLocation({125, 142});
    EXPECT_EQ(Frame(), "tree hero0 ");
}

TEST_F(WorldTest, SortsFlagsAmongWhatStandsNearThem) {
    config.SetSpriteTranslucentType(0);
    MakeAnimation("hero");
    // The sides of this flag are not powers of two, so it does not wave and is drawn as one
    // picture.
    PutFlag(8, {100, 100, 200, 160});
    ASSERT_TRUE(SaveAndLoad());
    IEffect* hero = world->SetEffect(L"ani/hero", VKEFFECT_LAYER(1), 150, 180, false);
    for (const CPOINT& behind : {CPOINT{70, 140}, {150, 75}, {230, 140}}) {
        // The hero goes back to the front before each place, so that the order has to change every
        // time and cannot be left over from the place before.
        hero->SetLocation({150, 180});
        EXPECT_EQ(Frame(0), "flag hero0 ");
        hero->SetLocation(behind);
        EXPECT_EQ(Frame(0), "hero0 flag ") << behind.x;
    }
}

TEST_F(WorldTest, DrawsTheSpritesInTheView) {
    config.SetSpriteTranslucentType(0);
    ASSERT_TRUE(SaveAndLoad());
    for (const int layer : {0, 1})
        for (const int x : {300, 1000}) {
            const std::string name = "hero" + std::to_string(x + layer) + "_";
            MakeAnimation(name);
            ISprite* hero = world->NewSprite(VKSPRITE_LAYER(layer), L"");
            // The sprite has no model. The effect that it wears is what makes it visible, and its
            // name tells the layer and the place of the sprite.
            hero->SetDurativeEffect(L"ani/" + Wide(name), {}, 0);
            hero->SetLocation({x, 200});
        }
    EXPECT_EQ(Frame(), "hero300_0 hero301_0 ");
    world->SetViewportLT(700, 0);
    EXPECT_EQ(Frame(), "hero1000_0 hero1001_0 ");
}

TEST_F(WorldTest, PutsObjectsIntoTheOrderOfTheLastFrame) {
    MakeAnimation("hero");
    ASSERT_TRUE(SaveAndLoad());
    // Sets an effect at the given height and returns the key by which the world knows it in its
    // drawing order.
    const auto keyAt = [this](int y) {
        IEffect* effect = world->SetEffect(L"ani/hero", VKEFFECT_LAYER(3), 50, y, false);
        return uint32_t(static_cast<Effect*>(effect)->GetGUID());
    };
    const uint32_t front = keyAt(60), back = keyAt(55), twin = 1 << 20, stranger = twin + 1;
    Frame();
    std::vector<TopologySortBase> objects;
    // The keys of the twin and of the stranger belong to nothing in the world. The twin has the
    // same foot as the front effect and is placed beside it, while the stranger's foot matches no
    // known object, so he is dropped. The back effect at y = 55 comes first, as in the last frame.
    for (const auto& [key, line] : {std::pair{twin, 1}, {front, 1}, {stranger, 3}, {back, 2}}) {
        objects.emplace_back().key = key;
        objects.back().base.foot.left = line;
    }
    world->LocalSort(objects, 1);
    std::vector<uint32_t> keys;
    for (const TopologySortBase& object : objects) keys.push_back(object.key);
    EXPECT_THAT(keys, ElementsAre(back, twin, front));

    IEffect* fighter = world->SetEffect(L"ani/hero", VKEFFECT_LAYER(6), 50, 60, false);
    world->SetWorldMode(WORLD_WAR_ONLY);
    Frame();
    for (const auto& [layer, count] : {std::pair{3, 1u}, {2, 0u}, {-1, 0u}}) {
        // LocalSort() may remove objects from the list, so the list is filled anew for each layer.
        // The fighter is known in layer 3 only.
        objects.assign(1, {});
        objects[0].key = uint32_t(static_cast<Effect*>(fighter)->GetGUID());
        world->LocalSort(objects, layer);
        EXPECT_EQ(objects.size(), count) << "layer " << layer;
    }
}

TEST_F(WorldTest, MovesBackgroundsByTheirOwnMeasure) {
    AddImage("sky", 100, 600);
    // Put() is used only to enter the name of the image into the map. The object itself is removed
    // again, or the sky would also be drawn as an ordinary element.
    Put(PMap::ELEMENTS, 0, "sky", {});
    map.objects[PMap::ELEMENTS].layers[0].clear();
    SubMap::PBackGoundInfo sky;
    sky.anchor = {320, 240};
    // The factor is the share of the view's way that the background goes along. The image of 100 x
    // 600 is centred on its anchor and starts at (270, -60). After the view has moved by (200,
    // 40), it has gone along by (100, 10), and so appears at (270 - 200 + 100, -60 - 40 + 10) =
    // (170, -90).
    sky.factor = {0.5f, 0.25f};
    sky.area = {0, 0, 2048, 1024};
    sky.size = {1, 1};
    sky.cells = {map.objects[PMap::ELEMENTS].names.begin()->first};
    map.backgrounds = {{sky}, 1};
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(Frame(), "sky ");
    EXPECT_EQ(renderer.drawn[0].place.left, 270);
    EXPECT_EQ(renderer.drawn[0].place.top, -60);
    world->SetViewportLT(200, 40);
    Frame();
    EXPECT_EQ(renderer.drawn[0].place.left, 170);
    EXPECT_EQ(renderer.drawn[0].place.top, -90);
    world->SetViewportLT(200, 0);

    // Repeated to both sides, copies of 100 pixels start at -30, and seven of them reach 670. That
    // is the least number that covers a view of 640.
    map.backgrounds.infos[0].repeatX = 1;
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(Frame(), "sky sky sky sky sky sky sky ");
    EXPECT_EQ(renderer.drawn[0].place.left, -30);
    map.backgrounds.infos[0].anchor.x = 0;
    map.backgrounds.infos[0].factor.x = 1e9f;
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(Frame(), "sky sky sky sky sky sky sky ") << "however far it moves";
}

TEST_F(WorldTest, PutsTheImagesOfABackgroundTogetherFromTheirPieces) {
    AddPieces("sky", 2, 2, {100, 60});
    AddPieces("sun", 2, 2, {100, 60});
    map.objects[PMap::ELEMENTS].names = {{1, L"/map/sky"}, {2, L"/map/sun"}};
    SubMap::PBackGoundInfo info;
    info.anchor = {320, 240};
    info.area = {0, 0, 2048, 1024};
    // Two cells of 200 x 120 stand side by side and make a picture of 400 x 120. Centred on (320,
    // 240), it starts at (120, 180). The pieces are drawn row by row across both cells, not cell
    // after cell.
    info.size = {2, 1};
    info.cells = {1, 2};
    map.backgrounds = {{info}, 1};
    ASSERT_TRUE(SaveAndLoad());
    Frame();
    EXPECT_EQ(renderer.Listing(),
              "sky0 120,180 220,240\n"
              "sky1 220,180 320,240\n"
              "sun0 320,180 420,240\n"
              "sun1 420,180 520,240\n"
              "sky2 120,240 220,300\n"
              "sky3 220,240 320,300\n"
              "sun2 320,240 420,300\n"
              "sun3 420,240 520,300\n");

    // Repeated downwards, copies start at y = 60 and 180. A piece is drawn if it touches the area:
    // "sky1" from 220 to 320 does, as the area begins at 250, but "sky0" ends at 220 and is left
    // out. The lower pieces of the second copy start at 240, below the area's end at 200.
    map.backgrounds.infos[0].repeatY = 1;
    map.backgrounds.infos[0].area = {250, 70, 400, 200};
    ASSERT_TRUE(SaveAndLoad());
    Frame();
    EXPECT_EQ(renderer.Listing(),
              "sky1 220,60 320,120\n"
              "sun0 320,60 420,120\n"
              "sky3 220,120 320,180\n"
              "sun2 320,120 420,180\n"
              "sky1 220,180 320,240\n"
              "sun0 320,180 420,240\n")
        << "cells at the border of the area are drawn whole";
}

TEST_F(WorldTest, ParticlesMoveWithTheMap) {
    Save("effect/particle/psl/dust.psl",
         Text("[ParticleSystem 3.00]\nTextureNum=1\nTexture0=dot.tga\n"
              "bEmitterType=0\nnSysMaxParticles=1\nfSpeedMax=0\n"));
    WriteDisk("effect/particle/texture/dot.tga", "10x10");
    ParticleRenderer screen;
    ParticleManager particles(screen, files);
    particles.SetParticlePath(L"/effect/particle");
    // The renderer leads the world to this manager of particles, which therefore hears how the
    // view moves.
    renderer.particles = &particles;
    ASSERT_TRUE(SaveAndLoad());
    Frame();
    PSParameter parameter;
    parameter.emitter = {300, 200};
    const int system = particles.CreateParticleSystem(L"dust", parameter, true, false);
    // Runs a frame and tells where the particle is on the screen. The system is updated by no time
    // at all, so whatever moves the particle comes from the view. The view moves by (100, 50), and
    // the particle by as much the other way.
    const auto place = [&] {
        Frame();
        screen.particles.clear();
        particles.UpdateParticleSystem(system, 0);
        particles.RenderParticleSystem(system, true, true);
        return screen.particles.at(0).place;
    };
    const FPOINT before = place();
    world->SetViewportLT(100, 50);
    const FPOINT moved = place() - before;
    EXPECT_EQ(std::pair(moved.x, moved.y), std::pair(-100.f, -50.f));

    IEffect* dust = world->SetEffect(L"particle/psl/dust", VKEFFECT_LAYER(0), 0, 0, false);
    ASSERT_TRUE(dust);
    EXPECT_TRUE(dust->TryConvertToParticle()->SetSysLife(2)) << "the game may say how long it is";
    // The manager of particles lives only as long as this test, but the world and the effects
    // belong to the fixture. The effect is therefore removed and deleted while the manager still
    // exists.
    world->RemoveEffect(dust);
    Frame();
    effects.OnTick();
}

TEST_F(WorldTest, LaysTheMaskOfTheTimeOverAll) {
    config.SetEnableMaskPic(true);
    WriteDisk("map/night", "night");
    // The last two numbers of a mask are the opacity that is reached when its time comes and the
    // one that holds from then on. Between two masks the opacity goes evenly: from 200 at
    // 1,000,000 to 100 at 2,000,000, hence 150 halfway. At 2,000,000 it jumps to 50.
    map.masks.AddAMask(1'000'000, {L"/map/night", 0, 0, 200});
    map.masks.AddAMask(2'000'000, {L"", 0, 100, 50});
    ASSERT_TRUE(SaveAndLoad());
    const std::pair<float, int> opacities[] = {{1.5e6f, 150}, {2e6f, 50}, {1e6f, 200}};
    for (const auto& [time, opacity] : opacities) {
        world->SetGameTime(time / World::Day);
        EXPECT_EQ(Frame(0), "night ");
        EXPECT_NEAR(renderer.drawn[0].colour >> 24, opacity, 1) << time;
    }
    // The picture of a mask is stretched over the whole map, not over the screen. The view thus
    // shows the part that lies at its own place, as fractions of 2048 and 1024.
    world->SetViewportLT(512, 128);
    Frame(0);
    const FRECT part = renderer.drawn[0].part;
    EXPECT_EQ(std::tuple(part.left, part.top), std::tuple(512 / 2048.f, 128 / 1024.f));
    EXPECT_EQ(std::tuple(part.right, part.bottom), std::tuple(1152 / 2048.f, 608 / 1024.f));
    config.SetEnableMaskPic(false);
    EXPECT_EQ(Frame(0), "");
}

TEST_F(WorldTest, TintsAMaskAsItsBlendingNeedsIt) {
    config.SetEnableMaskPic(true);
    WriteDisk("map/dawn", "dawn");
    WriteDisk("map/night", "night");
    map.masks.AddAMask(1'000'000, {L"/map/dawn", 7, 40, 80});
    map.masks.AddAMask(3'000'000, {L"/map/night", 4, 200, 100});
    map.masks.AddAMask(5'000'000, {L"", 1, 20, 30});
    ASSERT_TRUE(SaveAndLoad());
    // Goes to a time of day and returns how the mask is drawn. The frame takes no time, so the
    // clock stays at the wanted moment.
    const auto maskAt = [this](float time) {
        world->SetGameTime(time / World::Day);
        Frame(0);
        EXPECT_EQ(renderer.pictures.size(), 1u) << "the last one is freed";
        return renderer.Listing();
    };
    // The opacity is on its way from 80 to 200 and has reached 140, or 0x8C. With blend 7 it goes
    // into all four parts of the colour, while with blend 4 it is in the alpha alone. With blend 1
    // the colour stays white and opaque.
    EXPECT_EQ(maskAt(2'008'000), "dawn 0,0 640,480 #8c8c8c8c blend 7\n") << "halfway to the next";
    EXPECT_EQ(maskAt(3'000'100), "night 0,0 640,480 #64ffffff blend 4\n");
    EXPECT_EQ(maskAt(6'000'000), "night 0,0 640,480 blend 1\n") << "without a picture of its own";
}

TEST_F(WorldTest, DrawsABattleInItsOrderOverAShakenBackground) {
    struct Shaker : ShakeScreenController {
        CPOINT Shake(int, int) override { return {3, -2}; }
    } shaker;
    renderer.pictureSize = {100, 400};
    for (const char* name : {"front", "back", "under", "over"}) MakeAnimation(name);
    WriteDisk("map/arena", "arena");
    ASSERT_TRUE(SaveAndLoad());
    world->SetWorldMode(WORLD_WAR_ONLY);
    world->SetWarBackground(world->LoadWarBackgound(L"/map/arena"), WAR_BACKGROUND_COVER);
    world->SetWarBackgroundEdge(10);
    world->SetEffect(L"ani/over", VKEFFECT_LAYER(7), 200, 80, false);
    world->SetEffect(L"ani/front", VKEFFECT_LAYER(6), 50, 60, false);
    world->SetEffect(L"ani/back", VKEFFECT_LAYER(6), 55, 40, false);
    world->SetEffect(L"ani/under", VKEFFECT_LAYER(5), 300, 90, false);
    // The controller moves the view by (3, -2), and all that is drawn by as much the other way.
    // The effect at (300, 90) thus stands at (297, 92), and its picture of 10 x 10 covers 292 to
    // 302 and 82 to 92.
    world->SetShakeScreenController(&shaker);
    Frame();
    // Enlarged to a width of 660, the picture is 2640 high. Its middle lies 10 below the screen's.
    const std::string whole =
        "arena -13,-1068 647,1572\n"
        "under0 292,82 302,92\n"
        "back0 47,32 57,42\n"
        "front0 42,52 52,62\n"
        "over0 192,72 202,82\n";
    EXPECT_EQ(renderer.Listing(), whole);
    world->UpdateBeforeRender(0);
    Drawn();
    EXPECT_EQ(renderer.Listing(), whole) << "once each, while the game's time stands still";
}

TEST_F(WorldTest, ShowsBattlesInsteadOfTheMap) {
    MakeAnimation("hit");
    WriteDisk("map/arena", "arena");
    map.ground.small[0][0] = 0x102;
    ASSERT_TRUE(SaveAndLoad());
    const uint32_t arena = world->LoadWarBackgound(L"/map/arena");
    // The same file gives the same number again. 0 is the answer for a picture that cannot be
    // loaded.
    EXPECT_EQ(world->LoadWarBackgound(L"/map/arena"), arena);
    EXPECT_EQ(world->LoadWarBackgound(L"/map/none"), 0u);
    EXPECT_TRUE(world->SetWarBackground(arena, WAR_BACKGROUND_COVER));
    world->SetWarBackgroundEdge(10);
    world->SetEffect(L"ani/hit", VKEFFECT_LAYER(6), 0, 0, false);
    MakeAnimation("banner");
    ISprite* fighter = world->NewSprite(VKSPRITE_LAYER(3), L"");
    fighter->SetDurativeEffect(L"ani/banner", {}, SPRITE_EFFECT_ON_TOP);
    // Outside of battles neither the background nor the effect of layer 6 nor the sprite of layer
    // 3 is drawn, although all of them are there.
    EXPECT_EQ(Frame(), "grass ");
    world->SetWorldMode(WORLD_WAR_ONLY);
    EXPECT_EQ(Frame(), "arena hit0 banner0 ");
    // The picture has 320 x 120 pixels. It is enlarged to a height of 500: the view's 480, and an
    // edge of 10 above and below.
    EXPECT_THAT(renderer.Listing(), testing::StartsWith("arena -336.7,-10 996.7,490\n"));
    // Centred, the picture keeps its size of 320 x 120: (640 - 320) / 2 = 160 and (480 - 120) / 2
    // = 180.
    world->SetWarBackground(arena, WAR_BACKGROUND_CENTRED);
    Frame();
    EXPECT_THAT(renderer.Listing(), testing::StartsWith("arena 160,180 480,300\n"));
    world->SetWarBackground(arena, VKWAR_BACKGROUND_TYPE(2));
    Frame();
    EXPECT_EQ(renderer.drawn[0].place.Width(), 0);
    EXPECT_FALSE(world->SetWarBackground(arena + 1, WAR_BACKGROUND_COVER));
    EXPECT_EQ(Frame(0), "hit0 banner0 ") << "none is shown when there is no such background";
    EXPECT_TRUE(world->SetWarBackground(arena, WAR_BACKGROUND_COVER));
    world->FreeAllWarBackground();
    EXPECT_EQ(Frame(), "hit0 banner0 ");
    // Both ways of hiding a sprite also hide the effect that it wears.
    for (const auto set : {&ISprite::SetVisible, &ISprite::SetEntityVisible}) {
        (fighter->*set)(false);
        EXPECT_EQ(Frame(0), "hit0 ");
        (fighter->*set)(true);
    }
    // The picture has a height of 0, so it cannot be enlarged to cover the view. It is refused,
    // and what was loaded of it has to be freed again.
    const size_t pictures = renderer.pictures.size();
    renderer.pictureSize = {320, 0};
    EXPECT_EQ(world->LoadWarBackgound(L"/map/arena"), 0u) << "there is nothing to show";
    EXPECT_EQ(renderer.pictures.size(), pictures);
}

TEST_F(WorldTest, ABattleMayTakePlaceOnTheMap) {
    for (const char* name : {"hit", "mist", "fire"}) MakeAnimation(name);
    map.ground.small[0][0] = 0x102;
    PutImage(8, "tree", {0, 0, 64, 64});
    PutImage(10, "cloud", {0, 0, 64, 64});
    Put(PMap::EFFECTS, 9, "ani/fire", {0, 0, 10, 10});
    ASSERT_TRUE(SaveAndLoad());
    world->SetEffect(L"ani/hit", VKEFFECT_LAYER(6), 50, 60, false);
    world->SetEffect(L"ani/mist", VKEFFECT_LAYER(4), 50, 60, false);
    // In this mode the ground, the cloud and the fire of the map stay. The tree, which would stand
    // among the sprites, and the mist in effect layer 4 are left out. The second frame shows that
    // the effects of the map and those of the battle both go on.
    world->SetWorldMode(WORLD_WAR);
    EXPECT_EQ(Frame(), "grass fire0 cloud hit0 ");
    EXPECT_EQ(Frame(100), "grass fire1 cloud hit1 ");
}

TEST_F(WorldTest, MayLoseItsMapWhenAnEffectOfABattleEnds) {
    MakeAnimation("hit", 2, 40);
    ASSERT_TRUE(SaveAndLoad());
    struct Leaver : IEffectNotify {
        // Unloads the map from within the call that reports the end of an effect. The world is
        // then still busy with its frame, and must not go on to use the map that it had at the
        // start.
        void OnEnd(IEffect*) override { world->UnloadMap(); }
        World* world;
    } leaver;
    leaver.world = &*world;
    world->SetWorldMode(WORLD_WAR);
    world->SetEffect(L"ani/hit", VKEFFECT_LAYER(5), 0, 0, false)->AddNotify(&leaver);
    EXPECT_EQ(Frame(), "hit0 ");
    EXPECT_EQ(Frame(50), "");
    world->OnTick(int(now), 0);  // deletes the effect while its listener exists
}

// --- Plants and flags

TEST_F(WorldTest, SwaysPlantsAndLightsLanternsAtNight) {
    AddImage("trunk", 20, 100);
    AddImage("lamp", 10, 10);
    PLinkedObject tree;
    tree.anchor = {0, 0};
    // The pieces are drawn in their order, so the lamp comes before the trunk although it hangs on
    // it. The world has to find the main piece by isMain and not by its place in the list.
    tree.pieces.resize(2);
    PLANTPICINFO& trunk = tree.pieces[1];
    trunk.picture = L"/map/trunk.img";
    trunk.isMain = 1;
    trunk.sway.type = Sway::SHIFT;
    PLANTPICINFO& lamp = tree.pieces[0];
    lamp.picture = L"/map/lamp.img";
    lamp.sway.flags = Sway::ONLY_AT_NIGHT;
    lamp.sway.type = Sway::SHIFT;
    lamp.sway.shiftSpeed = {};
    lamp.sway.attachment = Sway::TO_PARENT;
    Save("map/tree.lko", tree);
    Put(PMap::LINKED_OBJECTS, 3, "tree.lko", {100, 50, 120, 150});
    // A very long day keeps the time of day almost still, so that the many frames below do not
    // carry the plant from day into night or back.
    world->SetGameTimeCycle(1'000'000'000);
    ASSERT_TRUE(SaveAndLoad());

    world->SetGameTime(0.5f);
    EXPECT_EQ(Frame(0), "trunk ");
    EXPECT_EQ(renderer.drawn[0].place.left, 100);
    const auto leftAfter = [this](int frames) {
        for (int i = 0; i < frames; ++i) Frame(100);
        return renderer.drawn[0].place.left;
    };
    // The trunk moves by 2 pixels in a second. After 5 frames of 100 ms it is at 101. Ten more
    // take it to its limit at 102 and halfway back, to 101 again.
    EXPECT_NEAR(leftAfter(5), 101, 0.01);
    EXPECT_NEAR(leftAfter(10), 101, 0.2);  // meanwhile it has reached 102 and turned back
    world->SetGameTime(0.01f);
    EXPECT_EQ(Frame(0), "lamp trunk ");
    // The lamp has no speed of its own but moves with the trunk. As it is lit now, it is the first
    // picture, and the trunk is the second.
    EXPECT_EQ(renderer.drawn[1].place.left, renderer.drawn[0].place.left);
    config.SetEnableLinkedObjs(false);
    Frame();
    EXPECT_EQ(renderer.drawn[1].place.left, 100) << "at rest";
    world->SetViewportLT(600, 0);
    EXPECT_EQ(Frame(), "") << "out of sight";
}

// A lantern lights up within 10,000 units of time after dusk, and goes out within as many before
// dawn.
TEST_F(WorldTest, EachLanternHasItsOwnTimeAtDuskAndAtDawn) {
    constexpr int Lanterns = 20, Dawn = 755'000, Dusk = 6'745'000;
    AddImage("lamp", 10, 10);
    PLinkedObject string;
    string.pieces.resize(Lanterns);
    for (PLANTPICINFO& piece : string.pieces) {
        piece.picture = L"/map/lamp.img";
        piece.sway.flags = Sway::ONLY_AT_NIGHT;
    }
    string.pieces[0].isMain = 1;
    Save("map/string.lko", string);
    Put(PMap::LINKED_OBJECTS, 3, "string.lko", {100, 50, 110, 60});
    const auto lightsAt = [this](int time) {
        world->SetGameTime(float(time) / World::Day);
        Frame(0);
        return int(renderer.drawn.size());
    };
    // The map is loaded in the middle of dusk, so the first frames already have to show some of
    // the lanterns lit and others not.
    world->SetGameTime(float(Dusk + 5'000) / World::Day);
    ASSERT_TRUE(SaveAndLoad());
    for (const int between : {Dusk + 5'000, Dawn - 5'000}) {
        EXPECT_GT(lightsAt(between), 0) << between;
        EXPECT_LT(lightsAt(between), Lanterns) << between;
    }
    // The 10 units on either side leave room for the rounding of the time, which is passed as a
    // fraction of a day in a float.
    for (const int night : {Dusk + 10'010, 0, Dawn - 10'010}) EXPECT_EQ(lightsAt(night), Lanterns);
    for (const int day : {Dawn + 10, Dusk - 10}) EXPECT_EQ(lightsAt(day), 0);
}

TEST_F(WorldTest, MovesAPlantByItsKindOfSway) {
    AddImage("bush", 20, 100);
    PLinkedObject plant;
    plant.pieces.resize(1);
    plant.pieces[0].picture = L"/map/bush.img";
    plant.pieces[0].isMain = 1;
    plant.pieces[0].width = 20;
    plant.pieces[0].height = 100;
    // A reference into the plant: the changes in the loop below reach the file with the next
    // Save().
    Sway& sway = plant.pieces[0].sway;
    sway.swingSpeed = 450;
    sway.swingMax = 90;
    sway.stretchLimit = 100;
    sway.stretchSpeed = 50;
    sway.shiftSpeed = {10, -20};
    sway.shiftMin = {-100, -100};
    sway.shiftMax = {100, 100};
    Put(PMap::LINKED_OBJECTS, 3, "bush.lko", {100, 50, 120, 150});
    map.objects[PMap::LINKED_OBJECTS].layers[3][0].colour = 0xFF402010;
    struct Case {
        // What 200 ms do: 450 degrees a second make a turn of 90 about the middle (110, 100),
        // which takes the corner (100, 50) to (160, 90). A stretch of 50 a second makes 10, of
        // which each of the two opposite edges takes 5. A shift of (10, -20) a second makes (2,
        // -4).
        Sway::Type type;
        int stretchAxis;
        FRECT place;  // after a fifth of a second
    };
    for (const auto& [type, axis, place] :
         std::vector<Case>{{Sway::ROTATE, 0, {160, 90, 60, 110}},
                           {Sway::STRETCH, 0, {95, 50, 125, 150}},
                           {Sway::STRETCH, 1, {100, 45, 120, 155}},
                           {Sway::SHIFT, 0, {102, 46, 122, 146}}}) {
        sway.type = type;
        sway.stretchAxis = axis;
        Save("map/bush.lko", plant);
        ASSERT_TRUE(SaveAndLoad());
        Frame(200);
        const FRECT seen = renderer.drawn.at(0).place;
        SCOPED_TRACE(testing::Message() << type << ' ' << axis);
        EXPECT_EQ(renderer.drawn[0].colour, 0xFF402010);
        EXPECT_NEAR(seen.left, place.left, 0.001);
        EXPECT_NEAR(seen.top, place.top, 0.001);
        EXPECT_NEAR(seen.right, place.right, 0.001);
        EXPECT_NEAR(seen.bottom, place.bottom, 0.001);
    }
}

TEST_F(WorldTest, APlantTurnsBackAtItsLimits) {
    AddImage("bush", 20, 100);
    PLinkedObject plant;
    plant.pieces.resize(1);
    plant.pieces[0] = {L"/map/bush.img", 1, 20, 100, {}, {}, {}, {}};
    Sway& sway = plant.pieces[0].sway;
    sway.type = Sway::SHIFT;
    sway.shiftMin = {-4, -1};
    sway.shiftMax = {3, 5};
    sway.shiftSpeed = {10, -20};
    Save("map/bush.lko", plant);
    Put(PMap::LINKED_OBJECTS, 3, "bush.lko", {100, 50, 120, 150});
    ASSERT_TRUE(SaveAndLoad());
    std::vector<std::pair<float, float>> shifts;
    for (int i = 0; i < 7; ++i) {
        Frame(200);
        const FRECT& place = renderer.drawn.at(0).place;
        shifts.emplace_back(std::round(place.left - 100), std::round(place.top - 50));
    }
    // Each frame moves the plant by 2 across and 4 down or up. A step that would pass a limit ends
    // there, and its rest is lost: across, 2 is followed by 3 instead of 4, and then by 1. Both
    // directions turn back on their own.
    EXPECT_EQ(shifts, (std::vector<std::pair<float, float>>{
                          {2, -1}, {3, 3}, {1, 5}, {-1, 1}, {-3, -1}, {-4, 3}, {-2, 5}}));

    sway.type = Sway::STRETCH;
    sway.stretchAxis = 0;
    sway.stretchLimit = 5;
    sway.stretchSpeed = 20;
    Save("map/bush.lko", plant);
    ASSERT_TRUE(SaveAndLoad());
    std::vector<float> stretches;  // how far the upper edge is to the left of the lower one
    for (int i = 0; i < 7; ++i) {
        Frame(200);
        const FRECT& place = renderer.drawn.at(0).place;
        stretches.push_back(std::round(place.right - 20 - place.left));
    }
    // The stretch changes by 4 in a frame and turns at 5 and at -5: 4, 5 instead of 8, 1, -3, -5
    // instead of -7, -1, 3.
    EXPECT_THAT(stretches, ElementsAre(4, 5, 1, -3, -5, -1, 3));
}

// The trunk turns by 90 degrees about its middle (110, 100). The lamp hangs 30 pixels above that.
TEST_F(WorldTest, APieceFollowsThePlantAsItIsAttached) {
    AddImage("trunk", 20, 100);
    AddImage("lamp", 8, 6);
    PLinkedObject plant;
    plant.pieces.resize(2);
    plant.pieces[0] = {L"/map/trunk.img", 1, 20, 100, {}, {}, {}, {}};
    plant.pieces[0].sway.swingSpeed = 450;
    plant.pieces[0].sway.swingMax = 90;
    plant.pieces[1] = {L"/map/lamp.img", 0, 8, 6, {}, {}, {0, -30}, {}};
    plant.pieces[1].sway.type = Sway::SHIFT;
    plant.pieces[1].sway.shiftSpeed = {};
    Put(PMap::LINKED_OBJECTS, 3, "plant.lko", {100, 50, 120, 150});
    // TO_PLACE leaves the lamp where it hung, with its middle at (110, 70). TO_MOVED_PLACE takes
    // the middle along to (140, 100), but the lamp stays upright. TO_PARENT turns the lamp itself
    // as well, which shows in its corners: the upper left one is now at (143, 96).
    for (const auto& [attachment, place] : {std::pair{Sway::TO_PLACE, "106,67 114,73"},
                                            {Sway::TO_MOVED_PLACE, "136,97 144,103"},
                                            {Sway::TO_PARENT, "143,96 137,104"}}) {
        plant.pieces[1].sway.attachment = attachment;
        Save("map/plant.lko", plant);
        ASSERT_TRUE(SaveAndLoad());
        Frame(200);
        EXPECT_EQ(renderer.Listing(), "trunk 160,90 60,110\nlamp " + std::string(place) + "\n");
    }
}

TEST_F(WorldTest, DrawsFlagsThatReachIntoTheView) {
    config.SetEnableLinkedObjs(false);
    // Flags are drawn from further away than effects, as a wave may carry them into the view. A
    // flag 460 pixels beside the view is still drawn, from 2040 to 2500, but one 736 pixels away,
    // from 164 to 900, is not.
    PutFlag(3, {100, 500, 164, 532});
    Put(PMap::DISTORTION_OBJECTS, 3, "flag.dst", {-300, 50, -236, 82});
    Put(PMap::DISTORTION_OBJECTS, 3, "flag.dst", {2500, 50, 2564, 82});
    MakeAnimation("fire");
    Put(PMap::EFFECTS, 3, "ani/fire", {100, 500, 164, 532});
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(Frame(), "flag flag ") << "one below the view, like the fire, and one beside the map";
    world->SetViewportLT(0, 100);
    EXPECT_EQ(Frame(), "fire0 flag flag ");
    world->SetViewportLT(900, 0);
    EXPECT_EQ(Frame(), "");
    world->SetViewportLT(1400, 0);
    EXPECT_EQ(Frame(), "flag ") << "the one on the other side of the map";
}

// A flag that waves is drawn in cells of 16 pixels.
TEST_F(WorldTest, OnlyFlagsWhoseSidesArePowersOfTwoWave) {
    // 2048 x 16 pixels make 128 cells. A side of 4096 is a power of two as well, but too long to
    // wave, so that flag is drawn as a single picture.
    for (const auto& [width, height, cells] : {std::tuple{2048, 16, 128u},
                                               {16, 2048, 128u},
                                               {4096, 16, 1u},
                                               {48, 32, 1u},
                                               {32, 48, 1u}}) {
        map.objects[PMap::DISTORTION_OBJECTS].layers[3].clear();
        PutFlag(3, {0, 0, width, height});
        ASSERT_TRUE(SaveAndLoad());
        Frame();
        EXPECT_EQ(renderer.drawn.size(), cells) << width << " x " << height;
    }
}

TEST_F(WorldTest, AWaveGoesOnPastTheEndsOfItsCurveAndFromPieceToPiece) {
    AddImage("flag", 64, 32);
    AddPieces("halves", 1, 2, {64, 16});
    // Both halves are recorded by the name of the whole flag. The listing of the flag in two
    // pieces can then be equal to that of the flag in one, if the wave crosses the border without
    // a break.
    for (const char* half : {"map/halves_0", "map/halves_1"}) WriteDisk(half, "flag");
    AddPieces("narrow", 2, 1, {8, 16});
    Put(PMap::DISTORTION_OBJECTS, 3, "flag.dst", {100, 50, 164, 82});
    PDistortionObject flag;
    flag.period = 0.4f;  // after a quarter of it, the wave is at its highest
    flag.waveNumber = 0;
    flag.meshType = 4;  // moves cells to the right and down
    const auto drawn = [&](const std::wstring& picture, const std::vector<FPOINT>& curve) {
        flag.picture = L"/map/" + picture + L".img";
        flag.curve = curve;
        Save("map/flag.dst", flag);
        EXPECT_TRUE(SaveAndLoad());
        Frame(100);
        return renderer.Listing();
    };
    const std::string falling = drawn(L"flag", {{0, 1}, {1, 0}});
    // The curve ends in the middle at 0.5, having fallen from 1. Continued along the same line it
    // reaches 0 at the end, which is the curve above.
    EXPECT_EQ(drawn(L"flag", {{0, 1}, {0.5f, 0.5f}}), falling);
    EXPECT_EQ(drawn(L"halves", {{0, 1}, {1, 0}}), falling);
    const std::string level = drawn(L"flag", {{0, 0.5f}, {1, 0.5f}});
    // A curve of one point has no slope and is level. The same goes for two points at the same
    // place, between which no slope can be computed.
    EXPECT_EQ(drawn(L"flag", {{0.5f, 0.5f}}), level);
    EXPECT_EQ(drawn(L"flag", {{0.5f, 0.5f}, {1, 0.5f}}), level);
    EXPECT_EQ(drawn(L"flag", {{0, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}}), level);
    // At its highest the wave moves by 16 pixels. Both pieces, each 8 pixels wide, move whole by
    // 16 to the right and down.
    EXPECT_EQ(drawn(L"narrow", {{0, 1}, {1, 1}}),
              "narrow0 116,66 124,82\n"
              "narrow1 124,66 132,82\n")
        << "pieces that are narrower than a cell";
}

TEST_F(WorldTest, SendsWavesThroughFlags) {
    AddImage("flag", 64, 32);
    PDistortionObject flag;
    flag.picture = L"/map/flag.img";
    flag.curve = {{0, 0}, {1, 1}};  // the left side does not move
    Put(PMap::DISTORTION_OBJECTS, 3, "flag.dst", {100, 50, 164, 82});
    std::vector<float> moves;
    for (const float period : {2.f, -2.f, 0.f}) {
        flag.period = period;
        Save("map/flag.dst", flag);
        ASSERT_TRUE(SaveAndLoad());
        Frame(100);
        ASSERT_EQ(renderer.drawn.size(), 8u);
        EXPECT_FLOAT_EQ(renderer.drawn[0].place.top, 50);
        EXPECT_FLOAT_EQ(renderer.drawn[4].place.top, 66);
        // The cell 3 is the last one of the upper row, at the free end of the flag, where the
        // curve is highest. The cells 0 and 4 are at the left side, where the curve is 0.
        const float before = renderer.drawn[3].place.top;
        Frame(100);
        moves.push_back(renderer.drawn[3].place.top - before);
        EXPECT_FLOAT_EQ(renderer.drawn[3].place.left, 148);
    }
    EXPECT_GT(moves[0], 1);
    EXPECT_LT(moves[1], -1) << "the other way";
    EXPECT_EQ(moves[2], 0) << "a wave that stands still";
    config.SetEnableLinkedObjs(false);
    EXPECT_EQ(Frame(), "flag ");
}

// The flag has 4 x 2 cells of 16 pixels. After a quarter of the period, the wave is at its highest.
// It grows from nothing at the start of the flag to 16 pixels in the middle, and is 8 pixels high
// at the end.
TEST_F(WorldTest, AWaveMovesEachCellOfAFlagByItsKind) {
    AddImage("flag", 64, 32);
    PDistortionObject flag;
    flag.picture = L"/map/flag.img";
    flag.curve = {{0, 0}, {0.5f, 1}, {1, 0.5f}};
    flag.period = 0.4f;
    Put(PMap::DISTORTION_OBJECTS, 3, "flag.dst", {100, 50, 164, 82});
    constexpr float HalfTurn = 3.1415927f;
    struct Case {
        uint32_t kind;
        float waveNumber;
        std::string second, last;  // the cells
    };
    // Down moves follow the curve along the width: 8, 16, 12 and 8 pixels at the ends of the four
    // columns. The second cell is thus 8 lower at its left and 16 lower at its right. Kind 4 moves
    // right by the curve along the height and down by the one along the width. A wave number of
    // half a turn reverses every other line between cells: the left side of that cell goes up to
    // 42.
    for (const auto& [kind, waveNumber, second, last] :
         std::vector<Case>{{DOWN_ALONG_WIDTH, 0, "116,58 132,82", "148,78 164,90"},
                           {BOTH_ALONG_WIDTH, 0, "124,58 148,82", "160,78 172,90"},
                           {RIGHT_ALONG_HEIGHT, 0, "116,50 148,66", "164,66 172,82"},
                           {BOTH_ALONG_HEIGHT, 0, "116,50 148,82", "164,82 172,90"},
                           {4, 0, "116,58 148,82", "164,78 172,90"},
                           {DOWN_ALONG_WIDTH, HalfTurn, "116,42 132,82", "148,54 164,90"}}) {
        flag.meshType = kind;
        flag.waveNumber = waveNumber;
        Save("map/flag.dst", flag);
        ASSERT_TRUE(SaveAndLoad());
        Frame(100);
        ASSERT_EQ(renderer.drawn.size(), 8u);
        renderer.drawn = {renderer.drawn[1], renderer.drawn[7]};
        EXPECT_EQ(renderer.Listing(), "flag " + second + "\nflag " + last + "\n") << kind;
        // The wave moves the corners on the screen, but not the part of the picture that a cell
        // shows.
        const FRECT& part = renderer.drawn[1].part;
        EXPECT_EQ(std::tuple(part.left, part.top, part.right, part.bottom),
                  std::tuple(0.75, 0.5, 1, 1));
    }
}

TEST_F(WorldTest, DropsFlagsWhoseSecondPictureDoesNotFit) {
    config.SetEnableLinkedObjs(false);
    AddImage("flag", 64, 32);
    AddImage("night", 64, 32);
    AddImage("small", 64, 16);
    Put(PMap::DISTORTION_OBJECTS, 3, "flag.dst", {100, 50, 164, 82});
    PDistortionObject flag;
    flag.picture = L"/map/flag.img";
    flag.hasNightPicture = 1;
    // A second picture that is missing or has another size makes the whole flag go, even by day.
    // With the fitting one, both pictures are held.
    for (const std::wstring name : {L"none", L"small", L"night"}) {
        flag.nightPicture = L"/map/" + name + L".img";
        Save("map/flag.dst", flag);
        ASSERT_TRUE(SaveAndLoad());
        EXPECT_EQ(Frame(), name == L"night" ? "flag " : "");
    }
    EXPECT_EQ(renderer.pictures.size(), 2u);
}

// --- Loading

TEST_F(WorldTest, TellsHowFarItHasLoaded) {
    const auto heard = [this](int base) {
        game.heard.clear();
        Save("map/field/map.rmp", map);
        const VKLoadmapParam param;
        EXPECT_TRUE(world->LoadMap(L"field", L"maze", &param, base, false));
        return testing::PrintToString(game.heard);
    };
    EXPECT_EQ(heard(0), "{ 1, 5, 6, 8, 10, 14, 16, 18, 21, 22, 96, 99, 100 }");
    // For a broken file of sounds the step 20 is left out, but the map is loaded all the same.
    WriteDisk("map/field/sound.mps", "<r><");
    EXPECT_THAT(heard(0), HasSubstr("18, 21"));
    WriteDisk("map/field/sound.mps", "<r/>");
    for (int i = 0; i < 5; ++i) PutImage(2, "stone" + std::to_string(i), {0, 0, 64, 64});
    MakeAnimation("fire");
    for (int i = 0; i < 3; ++i) Put(PMap::EFFECTS, 3, "ani/fire", {0, 0, 10, 10});
    // Five stones and three fires are eight things to load, each of which adds 8: from 22 to 86.
    EXPECT_THAT(heard(0), HasSubstr("18, 20, 21, 22, 30, 38, 46, 54, 62, 70, 78, 86, 96, 99, 100"));
    EXPECT_THAT(heard(50), HasSubstr("20, 60, 61, 69, 77, 85, 93, 96, 99, 100"))
        << "never above 100";
}

TEST_F(WorldTest, LeavesOutBrokenImagesButNeedsThemAll) {
    PutImage(2, "stone", {0, 0, 64, 64});
    PutImage(2, "bush", {0, 0, 64, 64});
    WriteDisk("map/bush.img", "\6");
    Save("map/bare.lko", PLinkedObject());  // a plant without a piece
    Put(PMap::LINKED_OBJECTS, 3, "bare.lko", {0, 0, 64, 64});
    AddImage("trunk", 20, 40);
    PLinkedObject tree;
    tree.pieces.resize(2);
    tree.pieces[0].picture = L"/map/bush.img";
    tree.pieces[1].picture = L"/map/trunk.img";
    tree.pieces[1].isMain = 1;
    Save("map/tree.lko", tree);
    Put(PMap::LINKED_OBJECTS, 3, "tree.lko", {0, 0, 64, 64});
    // Of two ids for the same image, only the first one counts.
    SubMap::MapObjs& elements = map.objects[PMap::ELEMENTS];
    // A copy of the first object, the stone, gets the next id, and that id is given the same
    // image. Only one stone is drawn in the end.
    SubMap::ObjInfo twin = elements.layers[2][0];
    elements.names[++twin.id] = L"/map/stone";
    elements.layers[2].push_back(twin);
    platform::FlawWatcher flaws;
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(Frame(), "stone trunk ");
    std::string damaged;
    for (const platform::Flaw& flaw : flaws.take())
        if (flaw.text.find("damaged") != flaw.text.npos) damaged += flaw.text + "; ";
    // The image is used by an element and by a piece of the tree, but reported once. The tree is
    // still drawn with its other piece.
    EXPECT_EQ(damaged, "the file /map/bush.img is damaged; ");
    // A missing file is worse than a damaged one: the whole map cannot be loaded.
    Put(PMap::ELEMENTS, 2, "none", {});
    EXPECT_FALSE(SaveAndLoad());
}

TEST_F(WorldTest, KeepsItsMapOnlyWhenALoadFailsInTheBackground) {
    map.ground.small[0][0] = 0x102;
    Save("map/other/map.rmp", map);
    Save("map/broken/map.rmp", XBuffer("RMAPx", 5));
    for (const std::string name : {"none", "broken", "other"}) {
        game.stopAt = -1;
        ASSERT_TRUE(SaveAndLoad());
        // The file "other" is whole, but the game answers false at 14 percent, which stops the
        // load. All three failures leave the world without a map, since the load was not in the
        // background.
        game.stopAt = name == "other" ? 14 : -1;
        EXPECT_FALSE(Load(name));
        EXPECT_EQ(Frame(), "") << name;
    }
    game.stopAt = -1;
    ASSERT_TRUE(Load());
    // Without a parameter the load is refused before the present map is given up.
    EXPECT_FALSE(world->LoadMap(L"other", L"", nullptr, false));
    EXPECT_EQ(Frame(), "grass ");

    game.heard.clear();
    EXPECT_TRUE(Load("broken", {}, true));
    EXPECT_EQ(Drawn(), "");  // nothing is drawn while the game waits for the map
    FramesUntil([this] { return !game.heard.empty() && game.heard.back() == -1; });
    EXPECT_EQ(Frame(), "grass ");
}

TEST_F(WorldTest, KeepsAMapThatWasBuiltWhenItsLoadIsStopped) {
    PutImage(2, "near", {0, 0, 64, 64});
    Save("map/field/map.rmp", map);
    // At 21 percent the new map has been built, but none of its pictures is loaded. The load
    // reports failure, yet the map stays, and the next frame brings the picture that is in view.
    game.stopAt = 21;
    EXPECT_FALSE(Load("field", {2000, 1000}));
    EXPECT_EQ(game.heard.back(), 21);
    EXPECT_TRUE(renderer.pictures.empty());
    EXPECT_EQ(Frame(), "near ") << "the view has stayed";
    world->SetViewport({0, 0}, false);
    EXPECT_EQ(world->GetViewport().left, 0) << "within the new map";
}

TEST_F(WorldTest, GivesAllPicturesBack) {
    config.SetEnableMaskPic(true);
    WriteDisk("map/night", "night");
    WriteDisk("map/arena", "arena");
    map.masks.AddAMask(0, {L"/map/night", 0, 100, 100});
    PutImage(8, "tree", {0, 0, 64, 64});
    PutImage(8, "far", {1900, 0, 1964, 64});
    ASSERT_TRUE(SaveAndLoad());
    world->LoadWarBackgound(L"/map/arena");
    Frame();
    // The night, the arena and the tree. "far" is too distant from the view until the prefetch
    // asks for it.
    EXPECT_EQ(renderer.pictures.size(), 3u);
    world->PrefetchMapRes(L"", L"", {1900, 0}, false);
    EXPECT_EQ(renderer.pictures.size(), 4u);
    world->FreeAllPicReses();
    EXPECT_TRUE(renderer.pictures.empty());
    EXPECT_EQ(Drawn(), "");
}

TEST_F(WorldTest, ScrollsOverKnownGroundWithoutAskingForMemory) {
    for (uint16_t& tile : map.ground.small[0]) tile = 0x102;
    ASSERT_TRUE(SaveAndLoad());
    // The steps of a frame are called directly, because Frame() would build strings and so ask for
    // memory itself. The first pass may allocate as lists grow and tiles are met; the second one
    // must find all of it there.
    const auto scroll = [this] {
        for (int x = 0; x < 1400; x += 100) {
            world->SetViewportLT(x, 0);
            world->OnTick(int(now), 20);
            world->UpdateBeforeRender(20);
        }
    };
    scroll();
    const size_t before = countAllocations();
    scroll();
    EXPECT_EQ(countAllocations(), before);
}

TEST_F(WorldTest, LoadsAroundTheViewByItsTimerOnlyWhenThatIsSet) {
    PutImage(2, "stone", {1900, 900, 1964, 964});
    ASSERT_TRUE(SaveAndLoad());
    const size_t before = renderer.pictures.size();
    // With false, the view moves without bringing the pictures around it, so that the timer is
    // what loads the stone.
    world->SetViewport({2000, 1000}, false);
    for (const bool isDynamic : {false, true}) {
        config.SetDynamicMapLoading(isDynamic);
        world->OnTimer();
        EXPECT_EQ(renderer.pictures.size(), before + isDynamic);
    }
}

TEST_F(WorldTest, LoadsInTheBackground) {
    isAsync = true;
    map.ground.small[0][0] = 0x102;
    ASSERT_TRUE(SaveAndLoad());
    // This changes only the test's own map. The world still shows the one it has read, until
    // "other" is saved and loaded.
    PutImage(2, "stone", {1900, 900, 1964, 964});
    Save("map/other/map.rmp", map);
    EXPECT_EQ(Frame(), "grass ");
    game.heard.clear();
    // The last argument says whether the place is to be shown as soon as it is there. A second
    // request for a map that is still on its way is refused.
    ASSERT_TRUE(world->PrefetchMapRes(L"other", L"maze", {2000, 1000}, true));
    EXPECT_FALSE(world->PrefetchMapRes(L"other", L"maze", {}, false)) << "it is on its way";
    EXPECT_EQ(Drawn(), "grass ");  // the old map is still drawn
    FramesUntil([this] { return !game.heard.empty() && game.heard.back() == 100; });
    EXPECT_TRUE(std::is_sorted(game.heard.begin(), game.heard.end()));
    EXPECT_THAT(testing::PrintToString(game.heard), testing::StartsWith("{ 3, 6, 9, 18,"));
    EXPECT_EQ(Frame(), "stone ");
    EXPECT_EQ(world->GetViewport(), (CRECT{2048 - 640, 1024 - 480, 2048, 1024}));
    EXPECT_TRUE(Load("other", {0, 0}, true)) << "another place of the same map";
    EXPECT_EQ(Drawn(), "");
    FramesUntil([this] { return Frame() == "grass "; });
}

TEST_F(WorldTest, TellsOfEachPictureThatAPrefetchBrings) {
    for (int i = 0; i < 4; ++i) PutImage(2, "far" + std::to_string(i), {1900, 0, 1964, 64});
    // In the background each of the four pictures is told as it arrives, in steps of 96 / 4 = 24.
    // When the prefetch reads them at once, it has told all of its progress before it returns.
    for (const auto& [async, heard] :
         {std::pair{true, "{ 24, 48, 72, 96 }"}, {false, "{ 0, 16, 32, 48, 64, 96, 96 }"}}) {
        isAsync = async;
        ASSERT_TRUE(SaveAndLoad());
        Frame();
        game.heard.clear();
        ASSERT_TRUE(world->PrefetchMapRes(L"", L"", {1900, 0}, false));
        EXPECT_EQ(renderer.pictures.size(), async ? 0u : 4u);
        FramesUntil([this] { return renderer.pictures.size() == 4; });
        EXPECT_EQ(testing::PrintToString(game.heard), heard);
    }
}

TEST_F(WorldTest, BringsPicturesOfAnotherPlace) {
    isAsync = true;
    PutImage(2, "far", {1900, 0, 1964, 64});
    EXPECT_FALSE(world->PrefetchMapRes(L"", L"", {}, true)) << "without a map";
    ASSERT_TRUE(SaveAndLoad());
    game.heard.clear();
    // An empty name stands for the present map.
    EXPECT_TRUE(world->PrefetchMapRes(L"", L"", {1900, 0}, false));
    EXPECT_TRUE(game.heard.empty()) << "the picture has not arrived yet";
    FramesUntil([this] { return renderer.pictures.size() == 1; });
    EXPECT_EQ(Frame(), "");
    EXPECT_TRUE(world->PrefetchMapRes(L"field", L"", {1900, 0}, true));
    EXPECT_EQ(Frame(), "far ") << "it is there already";
    files.Finish();
    EXPECT_FALSE(world->PrefetchMapRes(L"other", L"", {}, true)) << "nothing is read any more";
}

TEST_F(WorldTest, BringsTheEffectsOfAnotherPlaceAndKeepsThem) {
    MakeAnimation("fire", 1);
    map.Init(8192, 1024);
    Put(PMap::EFFECTS, 3, "ani/fire", {7000, 100, 7010, 110});
    ASSERT_TRUE(SaveAndLoad());
    // The fire at x = 7000 is 160 pixels outside of this area, but near enough to be found for it.
    // The same area is the view around (6520, 0), for which it is prefetched below.
    const Effect& fire = world->GetMap()->GetEffects({6200, 0, 6840, 480}).at(0)->GetEffect();
    EXPECT_EQ(fire.GetPlayState(), EFFECT_NOT_LOADED);
    // The fire is near the prefetched place, but out of sight from there.
    world->PrefetchMapRes(L"", L"", {6520, 0}, false);
    world->SetViewportLT(1000, 0);
    EXPECT_EQ(fire.GetPlayState(), EFFECT_PLAYING);
    // The prefetch keeps the effect loaded while the view moves elsewhere. Once it is cancelled,
    // the next move of the view lets the effect go.
    world->CancelPrefetch();
    world->SetViewportLT(2000, 0);
    EXPECT_EQ(fire.GetPlayState(), EFFECT_NOT_LOADED);
}

TEST_F(WorldTest, HoldsOnlyTheCellsOfABackgroundThatAreNear) {
    map.Init(4096, 2048);
    SubMap::PBackGoundInfo sky;
    // The 4 x 4 cells of 512 pixels cover the map from 0 to 2048 both ways, and cell 1 is at the
    // upper left.
    sky.anchor = {1024, 1024};
    sky.area = {0, 0, 4096, 2048};
    sky.size = {4, 4};
    for (uint32_t id = 1; id <= 16; ++id) {
        AddImage("sky" + std::to_string(id), 512, 512);
        map.objects[PMap::ELEMENTS].names[id] = L"/map/sky" + std::to_wstring(id);
        sky.cells.push_back(id);
    }
    map.backgrounds = {{sky}, 1};
    ASSERT_TRUE(SaveAndLoad());
    const auto held = [this] {
        std::set<std::string> names;
        for (const auto& [handle, name] : renderer.pictures) names.insert(name);
        return names;
    };
    EXPECT_THAT(held(), ElementsAre("sky1", "sky2", "sky5", "sky6"));
    world->SetViewportLT(1100, 800);
    // The view from (1100, 800) to (1740, 1280) shows the cells 7, 8, 11 and 12. The cells 6 and
    // 10 end 76 pixels to its left and are held too, while those above and below are more than 250
    // away. The names are sorted as text, so "sky10" comes before "sky6".
    EXPECT_THAT(held(), ElementsAre("sky10", "sky11", "sky12", "sky6", "sky7", "sky8"))
        << "at once";
    EXPECT_EQ(Frame(), "sky7 sky8 sky11 sky12 ");
}

TEST_F(WorldTest, TheViewFollowsTheSizeOfTheScreen) {
    ASSERT_TRUE(SaveAndLoad());
    renderer.screen = {800, 600, 32};
    Frame();
    EXPECT_EQ(world->GetViewport(), (CRECT{0, 0, 800, 600}));
}

TEST_F(WorldTest, ComesBackToTheMapThatItHasLeft) {
    isAsync = true;
    CPOINT size{5, 5};
    EXPECT_FALSE(world->GetMapSize(size));
    map.ground.small[0][0] = 0x102;
    ASSERT_TRUE(SaveAndLoad());
    ASSERT_TRUE(world->GetMapSize(size));
    EXPECT_EQ(size, (CPOINT{2048, 1024}));
    // The view is kept within the map: its corner goes no further than 2048 - 640 = 1408 and 1024
    // - 480 = 544.
    world->SetViewportLT(5000, 5000);
    EXPECT_EQ(world->GetViewport(), (CRECT{1408, 544, 2048, 1024}));
    world->SetViewportLT(-5, -5);
    EXPECT_EQ(world->GetViewport(), (CRECT{0, 0, 640, 480}));
    EXPECT_TRUE(world->UnloadMap());
    EXPECT_EQ(Frame(), "");
    game.heard.clear();
    ASSERT_TRUE(world->PrefetchMapRes(L"field", L"maze", {}, true));
    FramesUntil([this] { return !game.heard.empty() && game.heard.back() == 100; });
    EXPECT_EQ(Frame(), "grass ");
}

TEST_F(WorldTest, ShowsAMapThatWasReadBeforeAtOnce) {
    isAsync = true;
    PutImage(2, "far", {1900, 0, 1964, 64});
    Save("map/other/map.rmp", map);
    ASSERT_TRUE(world->PrefetchMapRes(L"other", L"maze", {1900, 0}, false));
    // A prefetch that is not to be shown ends at 96 percent; 100 is told when the map is shown.
    FramesUntil([this] { return !game.heard.empty() && game.heard.back() == 96; });
    EXPECT_EQ(Frame(), "") << "nobody wants to see it yet";
    ASSERT_TRUE(world->PrefetchMapRes(L"other", L"maze", {1900, 0}, true));
    EXPECT_EQ(Frame(), "far ");
    EXPECT_EQ(world->GetMapName(), L"other");

    world->UnloadMap();
    game.heard.clear();
    ASSERT_TRUE(world->PrefetchMapRes(L"other", L"maze", {1900, 0}, false));
    FramesUntil([this] { return !game.heard.empty() && game.heard.back() == 96; });
    ASSERT_TRUE(Load("other", {1900, 0}, true));
    EXPECT_EQ(Frame(), "far ") << "although it may be loaded in the background";
}

TEST_F(WorldTest, LoadsLostPicturesAnewAfterAnotherMapHasHadThem) {
    // Pictures of this pool are lost with the renderer and must be made anew, whereas managed ones
    // keep their handles. The handle therefore tells whether a picture was loaded again.
    config.SetCreateTexturePoolType(POOL_DEFAULT);
    PutImage(2, "far", {1900, 0, 1964, 64});
    ASSERT_TRUE(SaveAndLoad());
    ASSERT_TRUE(Load());
    Frame();  // frees the first map
    world->SetViewportLT(1408, 0);
    ASSERT_EQ(renderer.pictures.size(), 1u);
    const int before = renderer.pictures.begin()->first;
    world->OnRendererRestore();
    ASSERT_EQ(renderer.pictures.size(), 1u);
    EXPECT_NE(renderer.pictures.begin()->first, before);
}

TEST_F(WorldTest, LoadsLostPicturesAnew) {
    map.ground.small[0][0] = 0x102;
    for (const VKPOOL_TYPE pool : {POOL_MANAGED, POOL_DEFAULT}) {
        config.SetCreateTexturePoolType(pool);
        ASSERT_TRUE(SaveAndLoad());
        const int before = renderer.pictures.begin()->first;
        world->OnRendererRestore();
        ASSERT_EQ(renderer.pictures.size(), 1u);
        EXPECT_EQ(renderer.pictures.begin()->first == before, pool == POOL_MANAGED);
        EXPECT_EQ(Frame(), "grass ");
        world->UnloadMap();
        Frame();
    }
}

TEST_F(WorldTest, MayBeToldOtherwiseWhileItLoads) {
    map.ground.small[0][0] = 0x102;
    ASSERT_TRUE(SaveAndLoad());
    Save("map/other/map.rmp", map);
    for (const int moment : {18, 32, 96}) {
        bool isCancelled = false;
        // Cancels the load from within the report about it, once at each of three stages. The
        // world must cope with losing the map that it is just loading, and go on with the old one.
        game.then = [&](int percent) {
            if (percent < moment || isCancelled) return;
            isCancelled = true;
            world->CancelPrefetch();
        };
        Load("other", {}, true);
        FramesUntil([&] { return isCancelled; });
        EXPECT_EQ(Frame(), "grass ") << moment;
    }
}

TEST_F(WorldTest, KeepsOnlyPicturesAroundTheViewInMemory) {
    isAsync = true;
    map.ground.small[0][0] = 0x102;
    PutImage(2, "near", {700, 0, 764, 64});
    PutImage(2, "far", {1900, 0, 1964, 64});
    ASSERT_TRUE(SaveAndLoad());
    const auto held = [this] {
        std::string names;
        for (const auto& [handle, name] : renderer.pictures) names += name + " ";
        return names;
    };
    EXPECT_EQ(renderer.pictures.size(), 2u) << held();
    // "near" ends at 764, which is now 644 pixels left of the view, so its picture is freed. At
    // the start it was 60 pixels outside of the view and was held.
    world->SetViewportLT(1408, 0);
    FramesUntil([&] { return held() == "far "; });
    EXPECT_EQ(Frame(), "far ");
    world->SetViewportLT(0, 0);
    world->UpdateBeforeRender(0);
    EXPECT_EQ(Drawn(), "") << "the others have to be loaded again";
    world->UnloadMap();
    Frame();
    EXPECT_EQ(held(), "");
}

TEST_F(WorldTest, LoadsThePicturesAroundTheSpriteThatItFollows) {
    PutImage(2, "far", {1900, 0, 1964, 64});
    ASSERT_TRUE(SaveAndLoad());
    ISprite* hero = world->NewSprite(VKSPRITE_LAYER(0), L"");
    world->AttachCameraTo(hero);
    EXPECT_EQ(Frame(), "");
    hero->SetLocation({1900, 100});
    EXPECT_EQ(Frame(), "far ");
}

TEST_F(WorldTest, MayLoadTheGroundAtOnce) {
    isAsync = true;
    config.SetSyncBeforeWater(true);
    // This tile covers 1920 to 2048 and lies outside of the first view. With the setting, the
    // ground is there as soon as SetViewport() returns, while the stone above it still comes in
    // the background.
    map.ground.small[0][15] = 0x102;  // the last tile of its row
    PutImage(2, "later", {1900, 0, 1964, 64});
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_TRUE(renderer.pictures.empty());
    world->SetViewport({2000, 0}, true);
    ASSERT_EQ(renderer.pictures.size(), 1u);
    EXPECT_EQ(renderer.pictures.begin()->second, "grass");
    FramesUntil([this] { return renderer.pictures.size() == 2; });
}

TEST_F(WorldTest, LeavesOutWhatIsStillBeingLoaded) {
    isAsync = true;
    config.SetEnableLinkedObjs(false);
    PutImage(2, "stone", {0, 0, 64, 64});
    AddImage("bush", 20, 100);
    PLinkedObject plant;
    plant.pieces.resize(1);
    plant.pieces[0] = {L"/map/bush.img", 1, 20, 100, {}, {}, {}, {}};
    Save("map/bush.lko", plant);
    Put(PMap::LINKED_OBJECTS, 3, "bush.lko", {100, 50, 120, 150});
    PutFlag(4, {200, 50, 264, 82});
    Save("map/field/map.rmp", map);
    // The map is loaded far from the objects, so none of their pictures is there when the view
    // jumps to them. Each kind of object has to do without its picture until it arrives.
    ASSERT_TRUE(Load("field", {2000, 1000}));
    world->SetViewportLT(0, 0);
    world->UpdateBeforeRender(0);
    EXPECT_EQ(Drawn(), "");
    FramesUntil([this] { return renderer.pictures.size() == 3; });
    EXPECT_EQ(Frame(), "stone bush flag ");
}

TEST_F(WorldTest, DropsPicturesThatArriveTooLate) {
    isAsync = true;
    map.Init(8192, 1024);
    PutImage(2, "passed", {4000, 0, 4064, 64});
    PutImage(2, "reached", {7000, 0, 7064, 64});
    ASSERT_TRUE(SaveAndLoad());
    world->SetViewport({4000, 0}, true);  // requests "passed", but does not wait for it
    world->SetViewport({7000, 0}, true);
    FramesUntil([this] { return !renderer.pictures.empty(); });
    EXPECT_EQ(renderer.pictures.size(), 1u);
    EXPECT_EQ(Frame(), "reached ");
}

// --- What the game puts on the map

TEST_F(WorldTest, DeletesWithTheNextFrame) {
    ASSERT_TRUE(SaveAndLoad());
    const VKSPRITE_LAYER low = VKSPRITE_LAYER(0), high = VKSPRITE_LAYER(1);
    ISprite* hero = world->NewSprite(low, L"hero");
    ISprite* imp = world->NewSprite(low, L"imp");
    world->AttachCameraTo(hero);
    // The hero survives this while the camera follows him, and is then moved to the other layer.
    world->DeleteAllSprite(low, true);
    world->MoveSpriteLayer(hero, low, high);
    imp->SetLocation({5, 5});  // the deleted imp exists until the next frame
    Frame();
    hero->SetLocation({1000, 500});
    Frame();
    EXPECT_EQ(world->GetViewport().left, 1000 - 320);
    world->DeleteAllSprite(low, false);  // the hero is in the other layer now
    Frame();
    hero->SetLocation({320, 240});
    world->DeleteSprite(hero);
    Frame();
    Frame();
    // The hero was moved and deleted before the frame, so the camera has not followed his last
    // step.
    EXPECT_EQ(world->GetViewport().left, 680);
    world->AttachCameraTo(hero);
    Frame();
    EXPECT_EQ(world->GetViewport().left, 680) << "nobody follows a deleted sprite";
    // Deleting the hero again does not delete a new sprite at the same address.
    world->DeleteSprite(hero);
    ISprite* next = world->NewSprite(low, L"hero");
    next->SetLocation({400, 240});
    world->AttachCameraTo(next);
    Frame();
    EXPECT_EQ(world->GetViewport().left, 400 - 320);
    world->SetViewport({600, 300}, false);
    EXPECT_EQ(next->GetLocation(), (CPOINT{600, 300})) << "it goes along with the view";
}

TEST_F(WorldTest, SpritesOfAllLayersWalkAndAct) {
    ASSERT_TRUE(sprites.AddModel(L"imp", L"small", {XModel::Layer{}}));
    Action action;
    action.duration = 100;
    action.SetFrameCount(2);
    // The second frame of the action starts at half of its 100 ms, so 60 ms are enough to reach
    // it.
    action.frames[1].start = 0.5f;
    ASSERT_TRUE(sprites.AddAction(L"imp", L"walk", action));
    ASSERT_TRUE(SaveAndLoad());
    for (int layer = 0; layer < SPRITE_LAYER_COUNT; ++layer) {
        ISprite* imp = world->NewSprite(VKSPRITE_LAYER(layer), L"imp");
        imp->SetDefaultAction(L"walk", ACTION_LOAD_NOW, 1, false);
        imp->MoveTo({300, 0}, 0, nullptr);
        Frame(60);
        EXPECT_EQ(imp->GetCurrentFrame(), 1) << layer;
        EXPECT_GT(imp->GetLocation().x, 0) << layer;
    }
    std::map<std::wstring, int> counts;
    world->GetAllSpriteDetail(counts);
    EXPECT_EQ(counts, (std::map<std::wstring, int>{{L"imp", SPRITE_LAYER_COUNT}}));
    EXPECT_EQ(world->GetAllSpriteCount(), SPRITE_LAYER_COUNT);
}

TEST_F(WorldTest, KeepsEffectsThatAreSetUntilTheyAreRemoved) {
    MakeAnimation("boom", 2, 40);
    ASSERT_TRUE(SaveAndLoad());
    const VKEFFECT_LAYER layer = VKEFFECT_LAYER(0);
    EXPECT_EQ(world->SetEffect(L"ani/none", layer, 0, 0, false), nullptr);
    world->PlayEffect(L"ani/boom", layer, 0, 0, 1, false, 0);
    IEffect* lasting = world->SetEffect(L"ani/boom", layer, 50, 70, false);
    EXPECT_EQ(lasting->GetLocation(), (CPOINT{50, 70}));
    Listener listener;
    lasting->AddNotify(&listener);
    EXPECT_EQ(lasting->GetDirection(), DIR_DOWN);
    EXPECT_EQ(Frame(), "boom0 boom0 ");
    Frame(50);
    EXPECT_THAT(Frame(10), HasSubstr("boom"));
    EXPECT_EQ(renderer.drawn.size(), 1u);
    lasting->Stop();
    EXPECT_EQ(Frame(), "");
    lasting->SetLocation({60, 60});
    // Forgets what the listener has heard of so far, so that the check below is about the removal
    // alone.
    listener.take();
    world->RemoveEffect(lasting);
    world->RemoveEffect(lasting);
    Frame();
    world->RemoveEffect(lasting);
    EXPECT_EQ(listener.take(), "") << "whoever has removed it need not hear of it";
    // Loading a map removes the effects that were set before.
    EXPECT_EQ(world->SetContinueEffect(L"", L"ani/none", L"", 40, layer, 0, 0, false), nullptr);
    lasting = world->SetContinueEffect(L"", L"ani/boom", L"", 40, layer, 50, 70, false);
    EXPECT_EQ(lasting->GetLocation(), (CPOINT{50, 70}));
    EXPECT_EQ(lasting->GetDirection(), DIR_UP);
    EXPECT_EQ(Frame(), "boom0 ");
    ASSERT_TRUE(Load());
    EXPECT_EQ(Drawn(), "") << "at once";
    Frame();
    EXPECT_EQ(Frame(), "");
}

TEST_F(WorldTest, PlaysAnEffectAsOftenAndAsLoudAsItIsTold) {
    MakeAnimation("burn", 1, 100);
    MakeComposite("boom", "", "");
    ASSERT_TRUE(SaveAndLoad());
    const IEffect* boom =
        world->PlayOnceEffect(L"geffect/boom", VKEFFECT_LAYER(0), 30, 40, 1, false, 5);
    ASSERT_TRUE(boom);
    EXPECT_EQ(boom->GetSoundType(), 5);
    EXPECT_EQ(boom->GetLocation(), (CPOINT{30, 40}));
    world->PlayEffect(L"ani/burn", VKEFFECT_LAYER(1), 0, 0, 3, false, 0);
    EXPECT_EQ(Frame(10), "burn0 ");
    // Three runs of 100 ms last 300 ms. At 220 ms the third one is still to be seen, and at 430 ms
    // the effect is over.
    Frame(200);
    EXPECT_EQ(Frame(10), "burn0 ");
    Frame(200);
    EXPECT_EQ(Frame(10), "");
}

TEST_F(WorldTest, DropsOnlyPlayedEffectsWhoseFilesAreMissing) {
    isAsync = true;
    ASSERT_TRUE(SaveAndLoad());
    world->PlayEffect(L"ani/played", VKEFFECT_LAYER(0), 0, 0, 1, true, 0);
    IEffect* set = world->SetEffect(L"ani/set", VKEFFECT_LAYER(0), 0, 0, true);
    ASSERT_TRUE(set);
    ISprite* sprite = world->NewSprite(VKSPRITE_LAYER(0), L"");
    sprite->PlayEffect(L"ani/worn", {}, 1, SPRITE_EFFECT_ASYNC, 0);
    EXPECT_EQ(world->GetAllEffectCount(), 3);
    // The effect of the sprite was played too, and goes like the one on the map. The one that was
    // set stays, as the caller holds its pointer until RemoveEffect().
    FramesUntil([this] { return world->GetAllEffectCount() == 1; });
    std::map<std::wstring, int> counts;
    world->GetAllEffectDetail(counts);
    EXPECT_EQ(counts, (std::map<std::wstring, int>{{L"ani/set", 1}}))
        << "the game may still use it";
    world->RemoveEffect(set);
    EXPECT_EQ(world->GetAllEffectCount(), 0);
}

TEST_F(WorldTest, FindsWhatLiesUnderAPoint) {
    MakeAnimation("flag");
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(world->NewImmovableObj(L"/effect/ani/flag", 1, 0xFFFFFFFF, 1), nullptr);
    IImmovableObj* below = world->NewImmovableObj(L"/effect/ani/flag", 0, 0xFFFFFFFF, 1);
    IImmovableObj* above = world->NewImmovableObj(L"/effect/ani/flag", 0, 0x80402010, 1);
    for (IImmovableObj* object : {below, above}) object->SetMouseTestMode(MOUSE_TEST_NONE);
    // The pictures are 10 x 10 and stand on their location, so they cover 95 to 105 and 99 to 109
    // across, and 90 to 100 down. The point (102, 95) is in both, and the topmost is found first.
    below->SetLocation({100, 100});
    above->SetLocation({104, 100});
    Frame();
    EXPECT_EQ(renderer.drawn.at(1).colour, 0x80402010);
    std::vector<ISelectableObj*> found;
    EXPECT_TRUE(world->SelectObjs({102, 95}, found));
    EXPECT_THAT(found, ElementsAre(above, below));
    EXPECT_TRUE(world->SelectObjs({96, 95}, found));
    EXPECT_THAT(found, ElementsAre(below));
    EXPECT_FALSE(world->SelectObjs({96, 105}, found));
    const size_t before = countAllocations();
    for (int i = 0; i < 100; ++i) {
        renderer.drawn.clear();
        world->Render(true);
    }
    EXPECT_EQ(countAllocations(), before) << "frames without a tick do not pile up";
    world->DeleteImmovableObj(above);
    Frame();
    EXPECT_TRUE(world->SelectObjs({102, 95}, found));
    EXPECT_THAT(found, ElementsAre(below));
    world->UnloadMap();
    EXPECT_FALSE(world->SelectObjs({102, 95}, found));
    EXPECT_EQ(Drawn(), "");
    below->SetVisible(true);
    EXPECT_EQ(Frame(), "") << "it was deleted with the map";
}

TEST_F(WorldTest, CountsItsEffectsByName) {
    MakeAnimation("fire");
    MakeAnimation("boom");
    Put(PMap::EFFECTS, 3, "ani/fire", {0, 0, 10, 10});
    Put(PMap::EFFECTS, 3, "ani/fire", {2000, 0, 2010, 10});  // out of sight
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_TRUE(world->PlayOnceEffect(L"ani/boom", VKEFFECT_LAYER(0), 0, 0, 1, false, 0));
    EXPECT_FALSE(world->PlayOnceEffect(L"ani/none", VKEFFECT_LAYER(0), 0, 0, 1, false, 0));
    world->NewSprite(VKSPRITE_LAYER(0), L"")->SetDurativeEffect(L"ani/fire", {}, 0);
    Frame();
    std::map<std::wstring, int> counts;
    world->GetAllEffectDetail(counts);
    // The fire within the view and the one that the sprite wears are counted. The fire out of
    // sight is not. Unloading the map leaves the sprite and its effect.
    EXPECT_EQ(counts, (std::map<std::wstring, int>{{L"ani/boom", 1}, {L"ani/fire", 2}}));
    world->UnloadMap();
    EXPECT_EQ(world->GetAllEffectCount(), 1);
    EXPECT_EQ(world->GetAllSpriteCount(), 1);
}

// --- The maze, and the time of day

TEST_F(WorldTest, KnowsWhereOneCanWalk) {
    EXPECT_EQ(world->GetMazeMask(0, 0), -1);
    uint32_t depth = 7;
    EXPECT_TRUE(world->GetWaterDepth({1, 1}, depth));
    EXPECT_EQ(depth, 0u);
    // The numbers of a water are its depth and the width of its border, across which the depth
    // grows evenly from 0. Five pixels inside a border of 10, a depth of 100 is 50.
    map.waterAreas.AddAnWaterArea(*map.waterAreas.AddAnWaterArea(100, 10), {20, 30, 220, 130});
    map.waterAreas.AddAnWaterArea(*map.waterAreas.AddAnWaterArea(60, 0), {100, 100, 140, 400});
    ASSERT_TRUE(SaveAndLoad());
    EXPECT_EQ(world->GetMazeMask(-5, 3), 0);
    EXPECT_EQ(world->GetMazeMask(-16, 0), -1);
    const uint8_t wall[] = {1, 2, 3, 4, 5, 6};
    // The rectangle begins one column left of the map. The values 1 and 4 fall outside and are
    // skipped, but still count, so column 0 gets 2 and 5. A rectangle that is wholly off the map
    // is refused.
    EXPECT_TRUE(world->SetMazeMask(wall, {-1, 2, 2, 4}));
    EXPECT_EQ(world->GetMazeMask(0, 2 * 16), 2);
    EXPECT_EQ(world->GetMazeMask(16, 3 * 16), 6);
    EXPECT_FALSE(world->SetMazeMask(wall, {-3, 0, 0, 2}));
    EXPECT_FALSE(world->SetMazeMask(wall, {0, -2, 3, 0}));

    paths.map.mask = 1;
    paths.map.UseAround({0, 0}, 2, 2);  // GetAStartPath() lifts this limit
    std::list<astar::Point> path;
    EXPECT_TRUE(world->GetAStartPath(path, {8, 8}, {200, 8}));
    EXPECT_EQ(path.front(), (astar::Point{8, 8, {}}));
    EXPECT_GE(path.back().x, 192);
    EXPECT_TRUE(path.back().direction.IsLike({1, 0}));
    EXPECT_FALSE(world->GetAStartPath(path, {8, 8}, {-200, 8})) << "off the map";

    EXPECT_TRUE(world->GetWaterDepth({70, 80}, depth));
    EXPECT_EQ(depth, 100u);
    for (const CPOINT& nearBorder : {CPOINT{70, 35}, {215, 80}, {70, 125}, {25, 80}}) {
        EXPECT_TRUE(world->GetWaterDepth(nearBorder, depth));
        EXPECT_EQ(depth, 50u) << nearBorder.x;
    }
    // At y = 127 the first water is 3 pixels from its border and only 30 deep, so the second one
    // with 60 counts.
    for (const auto& [y, expected] : {std::pair{105, 100u}, {127, 60u}, {200, 60u}}) {
        EXPECT_TRUE(world->GetWaterDepth({120, y}, depth));
        EXPECT_EQ(depth, expected) << "the deeper of two waters at " << y;
    }
    EXPECT_TRUE(world->GetWaterDepth({100, 200}, depth));
    EXPECT_EQ(depth, 60u) << "at a border where the water is as deep as elsewhere";
    EXPECT_TRUE(world->GetWaterDepth({10, 80}, depth));
    EXPECT_EQ(depth, 0u) << "on land";
    EXPECT_FALSE(world->GetWaterDepth({-1, 0}, depth));

    XOStream maze;
    maze << uint32_t{12} << uint32_t{3} << uint32_t{2};
    maze.push_byte(wall, sizeof wall);
    const XBuffer bytes = maze.buffer();
    EXPECT_TRUE(world->SetMapMaze(bytes.constbegin(), int(bytes.size())));
    EXPECT_EQ(world->GetMazeMask(2 * 16, 16), 6);
    EXPECT_EQ(paths.map.width, 3);
    // The size given is one byte short of the 3 x 2 cells that the header promises, so the maze is
    // refused.
    EXPECT_FALSE(world->SetMapMaze(bytes.constbegin(), int(bytes.size()) - 1));
    world->UnloadMap();
    EXPECT_EQ(paths.map.width, 0);
}

TEST_F(WorldTest, LetsTheDayPass) {
    world->SetGameTime(0.5f);
    EXPECT_EQ(world->GetGameTime(), World::Day / 2);
    Frame(500);  // a frame counts as 200 ms at most, which advance the time of day by 2000
    EXPECT_EQ(world->GetGameTime(), World::Day / 2 + 2000);
    // A cycle of 0 is ignored. With a cycle of as many milliseconds as the day has units, 100 ms
    // advance the time by 100.
    world->SetGameTimeCycle(0);
    world->SetGameTimeCycle(int(World::Day));
    Frame(100);
    EXPECT_EQ(world->GetGameTime(), World::Day / 2 + 2100);
    // A time before midnight wraps around to the day before: -0.25 becomes 0.75.
    world->SetGameTime(-0.25f);
    EXPECT_FLOAT_EQ(world->GetTempGameTime(), 0.75f);
    // The flags of a map set the time when it is loaded. If both are set, the flag 2 wins over the
    // flag 4.
    for (const auto& [flags, time] : {std::pair{2, 3'750'000u}, {4, 150'000u}, {6, 3'750'000u}}) {
        map.flags = flags;
        ASSERT_TRUE(SaveAndLoad());
        EXPECT_EQ(world->GetGameTime(), time) << flags;
    }
}

}  // namespace
}  // namespace Vendrake
