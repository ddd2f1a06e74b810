// Tests the files of sprites: actions, grids of map cells, and the catalogue of models.
#include <gmock/gmock.h>

#include "engine/sprites/PSpriteMaze.h"
#include "platform/Flaws.h"
#include "tests/engine/sprites/SpriteStage.h"

namespace Vendrake {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Writes the bytes of an action by hand, in the layout of the given version: before 8 ten numbers
// more, from 6 on links, from 7 on boxes. The boxes have their sides swapped, so reading has to
// sort {10, 20, -10, -20} into {-10, -20, 10, 20}.
XBuffer actionOfVersion(int version) {
    XOStream to;
    for (int number : {version, 500, 2, 3, 0xFF, 0x7}) to << number;
    if (version < 8)
        for (int i = 0; i < 10; ++i) to << 99;
    to << 6 << 1;  // the 1 is the number of frames
    to << 4 << 0.5f;
    // Each order packs one layer into four bits, the lowest first. Direction 3 has 0x324, so its
    // first layer is 4; direction 0 has 0x321, so its third is 3.
    for (int direction = 0; direction < 8; ++direction) to << 0x321 + direction;
    if (version >= 6) to << 1 << std::wstring(L"run") << 5;
    if (version >= 7)
        for (int direction = 0; direction < 8; ++direction) to << CRECT{10, 20, -10, -20};
    return to.buffer();
}

TEST(Action, ReadsEveryVersion) {
    for (const auto& [version, links, box] : std::vector<std::tuple<int, size_t, CRECT>>{
             {5, 0, {}}, {6, 1, {}}, {7, 1, {-10, -20, 10, 20}}, {8, 1, {-10, -20, 10, 20}}}) {
        SCOPED_TRACE(version);
        Action stored;
        // Loading must overwrite these values even where the file has no boxes. Saving then writes
        // the newest version, and reading that back must give the same action.
        stored.boxes.fill({1, 2, 3, 4});  // which old files lack
        ASSERT_TRUE(stored.LoadFromMem(actionOfVersion(version)));
        XBuffer written;
        ASSERT_TRUE(stored.SaveToMem(written));
        Action action;
        ASSERT_TRUE(action.LoadFromMem(written)) << "as the newest version";
        EXPECT_EQ(action.duration, 500);
        ASSERT_EQ(action.frames.size(), 1u);
        EXPECT_EQ(action.frames[0].start, 0.5f);
        EXPECT_EQ(action.frames[0].GetLayer(0, 0), 1);
        EXPECT_EQ(action.frames[0].GetLayer(3, 0), 4);
        EXPECT_EQ(action.frames[0].GetLayer(0, 2), 3);
        ASSERT_EQ(action.links.size(), links);
        for (const Action::Link& link : action.links) EXPECT_EQ(link.frame, 5);
        EXPECT_EQ(action.boxes[7], box);
    }
}

TEST(Action, RefusesWhatTheBytesCannotHold) {
    const XBuffer whole = actionOfVersion(8);
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_FALSE(Action().LoadFromMem(whole.constbegin(), size)) << size;
    std::string huge(whole.constbegin(), whole.constend());
    // In version 8 the number of frames is the eighth number, at byte 28. It becomes 0x7FFFFFFF,
    // its bytes in little-endian order, which must be refused because of the few bytes that
    // follow.
    huge.replace(7 * 4, 4, "\xff\xff\xff\x7f", 4);
    EXPECT_FALSE(Action().LoadFromMem(huge.data(), huge.size()));
}

TEST(Action, IsEditedAndReadBack) {
    constexpr int Far = 2'000'000'000, Farthest = 1 << 24;
    Action action;
    action.SetFrameCount(1);
    // The second, shorter order must clear the fourth layer that the first has set: 0xCCCC becomes
    // 0x321.
    for (const auto& order : {std::vector{12, 12, 12, 12}, {1, 2, 3}})
        action.SetFrameOrder(0, 7, order);
    // Eight layers of four bits fill an order, so the ninth is dropped. Frame 1 is made afterwards
    // and copies the frame before it.
    action.SetFrameOrder(0, 6, {1, 2, 3, 4, 5, 6, 7, 8, 9});
    action.SetFrameCount(2);
    EXPECT_FALSE(action.SetFrameLink(1, L"run", 5)) << "it has no links";
    action.hasLinks = 1;
    EXPECT_TRUE(action.SetFrameLink(1, L"run", 5));
    EXPECT_FALSE(action.SetFrameLink(2, L"run", 5));
    // Neither direction 8 nor frame 2 exists. Both calls must change nothing; in particular the
    // first must not write past the last order of frame 0.
    action.SetFrameOrder(0, 8, {7, 7});
    action.SetFrameOrder(2, 0, {7, 7});
    action.frames.emplace_back();  // this frame has no link of its own
    action.boxes[0] = {1, 2, 3, 4};
    action.boxes[1] = {-Far, -Far, Far, Far};

    XBuffer written;
    ASSERT_TRUE(action.SaveToMem(written));
    Action read;
    ASSERT_TRUE(read.LoadFromMem(written));
    EXPECT_EQ(read.frames[1].order[7], 0x321u) << "a copy of the last frame";
    EXPECT_EQ(read.frames[1].value, 0) << "no direction reaches into the next frame";
    EXPECT_THAT(read.GetFrameOrder(0, 7, 9), ElementsAre(1, 2, 3, 0, 0, 0, 0, 0, 0));
    EXPECT_THAT(read.GetFrameOrder(0, 6, 8), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
    EXPECT_EQ(read.GetLinkName(1), L"run");
    EXPECT_EQ(read.GetLinkName(2), L"");
    EXPECT_EQ(read.GetLinkName(3), L"");
    EXPECT_EQ(read.boxes[0], action.boxes[0]);
    EXPECT_EQ(read.boxes[1], (CRECT{-Farthest, -Farthest, Farthest, Farthest}))
        << "limited, so that sums cannot overflow";
    // Frame 1 goes away together with its link "run", so growing again must not bring the old link
    // back.
    read.SetFrameCount(1);
    read.SetFrameCount(2);
    EXPECT_EQ(read.GetLinkName(1), L"") << "a new frame has no link";
}

TEST(PSpriteMaze, HasAtLeastOneCell) {
    PSpriteMaze maze;
    EXPECT_FALSE(maze.Init(0, 3) || maze.Init(3, 0));
    ASSERT_TRUE(maze.Init(3, 1));
    // The origin follows from the size: 36 for 3 columns and 8 for 1 row. A file of version 1 has
    // none and gets it the same way, 24 for 3 rows.
    EXPECT_EQ(maze.origin, (CPOINT{36, 8}));
    EXPECT_EQ(maze.cells.size(), 3u);
    EXPECT_TRUE(maze.Init(1, 3));
}

TEST(PSpriteMaze, ReadsItsCells) {
    for (const int version : {1, 2}) {
        XOStream to;
        to.push_byte("SMAZ", 4);
        to << version << 3 << 3;
        if (version == 2) to << CPOINT{-5, 7};
        to.push_byte("\1\2\3\4\5\6\7\10\11", 9);
        PSpriteMaze stored;
        ASSERT_TRUE(stored.LoadFromMem(to.buffer()));
        XBuffer written;
        stored.SaveToMem(written);
        PSpriteMaze maze;
        ASSERT_TRUE(maze.LoadFromMem(written));
        EXPECT_EQ(maze.origin, version == 1 ? (CPOINT{36, 24}) : (CPOINT{-5, 7}));
        EXPECT_EQ(maze.cells, (std::vector<uint8_t>{1, 2, 3, 4, 5, 6, 7, 8, 9}));
        EXPECT_FALSE(maze.LoadFromMem(written.constbegin(), written.size() - 1));
        EXPECT_FALSE(maze.LoadFromMem(written.constbegin() + 1, written.size() - 1));
    }
}

// Collects the models in `list` and writes their files to the disk. The list itself reaches the
// disk in load(), so the helpers and direct changes to `list` have to come before it.
class CatalogueTest : public SpriteStage {
protected:
    void addModel(const std::string& name, const std::string& layers) {
        list += "<model name=\"" + name + "\" des=\"x\" titlepos=\"70\"/>";
        WriteDisk("sprite/" + name + "/layerdef.xml", "<r>" + layers + "</r>");
    }
    void addComponents(const std::string& layer, const std::string& components) const {
        WriteDisk("sprite/" + layer + "/" + layer.substr(layer.find('/') + 1) + ".xml",
                  "<r>" + components + "</r>");
    }
    const XModel* load(const std::wstring& name) {
        WriteDisk("sprite/models.xml", "<models>" + list + "</models>");
        EXPECT_TRUE(sprites.PreInit());
        // Init is called for the models from 0 and then for those from 2 on. Each result has a bit
        // for each model that failed, counted from its own first one, so the second is shifted by
        // 2. A loss of the third model thus becomes 0b100.
        failed = sprites.Init(0, 2) | sprites.Init(2, 64) << 2;
        sprites.PostInit();
        return sprites.GetModel(name);
    }
    std::string list;
    uint64_t failed = 0;
};

TEST_F(CatalogueTest, AModelHasItsLayersWithoutGaps) {
    // The layers come in the wrong order on purpose, and the ids 0 and 8 count as none. In "gap"
    // the id 2 is missing, and "lost" lacks the file of its layer's components.
    const std::string body = "<layer id=\"1\" name=\"body\" type=\"1\"/>";
    const std::string hair = "<layer id=\"2\" name=\"hair\" type=\"2\" ride=\"true\"/>";
    const std::string ignored = "<layer id=\"0\" name=\"none\"/><layer id=\"8\" name=\"none\"/>";
    addModel("good", hair + ignored + body);
    addModel("gap", "<layer id=\"1\" name=\"body\"/><layer id=\"3\" name=\"hair\"/>");
    addModel("lost", body);
    list +=
        "<model name=\"\" des=\"x\"/><model name=\"bare\" des=\"\"/><other name=\"a\" des=\"b\"/>";
    for (const char* layer : {"good/body", "good/hair", "gap/body", "gap/hair"})
        addComponents(layer, "");
    list +=
        "<model name=\"full\" des=\"x\" titlepos=\"5\" efctPosX=\"6\" efctPosY=\"7\" "
        "surfacetype=\"8\" blx=\"1\" bly=\"2\" brx=\"3\" bry=\"4\"/>";
    WriteDisk("sprite/full/layerdef.xml", "<r/>");
    const XModel* good = load(L"good");
    ASSERT_TRUE(good) << "other models may be broken";
    EXPECT_EQ(failed, 0b110u);
    ASSERT_EQ(good->layers.size(), 2u);
    EXPECT_TRUE(good->layers[0].isRide && !good->layers[0].isEffect);
    EXPECT_TRUE(good->layers[1].isRide && good->layers[1].isEffect);
    EXPECT_EQ(good->titlePos, 70);
    EXPECT_EQ(good->base.left, -10);
    const XModel* full = sprites.GetModel(L"full");
    ASSERT_TRUE(full);
    EXPECT_EQ(full->titlePos, 5);
    EXPECT_EQ(full->effectPos, (CPOINT{6, 7}));
    EXPECT_EQ(full->waterSurfaceType, 8);
    const VKBase& base = full->base;
    EXPECT_EQ(std::tuple(base.left, base.top, base.right, base.bottom), std::tuple(1, 2, 3, 4));
    for (const wchar_t* broken : {L"gap", L"lost", L"", L"bare", L"a"})
        EXPECT_FALSE(sprites.GetModel(broken));
}

TEST_F(CatalogueTest, LimitsPlacesSoThatSumsCannotOverflow) {
    list = R"(<model name="far" des="x" titlepos="2000000000" blx="-2000000000"/>)";
    WriteDisk("sprite/far/layerdef.xml", "<r/>");
    WriteDisk("sprite/far/horseheight.xml", R"(<r><h name="pony" height="2000000000"/></r>)");
    const XModel* far = load(L"far");
    ASSERT_TRUE(far);
    constexpr int Farthest = 1 << 24;
    EXPECT_EQ(far->titlePos, Farthest);
    EXPECT_EQ(far->base.left, -Farthest);
    EXPECT_EQ(far->GetHorseHeight(L"pony"), Farthest);
}

TEST_F(CatalogueTest, KnowsWhatAModelCanWearAndDo) {
    addModel("hero", "<layer id=\"1\" name=\"body\"/>");
    // The first "mail" wins over the second. "gold" has no folder of its own but uses that of
    // "mail", and the `hair` is skipped in a file of the layer `body`.
    addComponents("hero/body",
                  "<body name=\"mail\"/><body name=\"mail\" linkname=\"late\"/>"
                  "<body name=\"gold\" linkname=\"mail\"/><hair name=\"no\"/>");
    // A `ref` leads to an action with a file, and just one step far: "run" finds "walk", but
    // "dash" refers to "run", which is itself a reference. "lost" has no file.
    WriteDisk("sprite/hero/action/action.xml",
              "<r><action name=\"walk\"/><action name=\"run\" ref=\"walk\"/>"
              "<action name=\"dash\" ref=\"run\"/><action name=\"lost\"/></r>");
    Save("sprite/hero/action/walk.act", actionOfVersion(8));
    WriteDisk("sprite/hero/horseheight.xml", "<r><horse name=\"pony\" height=\"30\"/></r>");
    // The 25 sounds are cut to 10 and the volume 300 to 255. A sound without a volume gets 255
    // too, and "run", which has no sounds, is left out.
    WriteDisk("sprite/hero/sound.xml",
              "<r key=\"2\"><c name=\"mail\"><a an=\"walk\" count=\"25\" su1=\"step\" vo1=\"300\"/>"
              "<a an=\"run\"/></c></r>");
    // The id n sets the bit n - 1, so the ids 1 and 3 make 1 + 4 = 5. The ids 0 and 17 lie outside
    // the range and add nothing.
    WriteDisk("sprite/acttype.xml",
              "<r><t id=\"1\"><a name=\"walk\"/></t><t id=\"3\"><a name=\"walk\"/></t>"
              "<t id=\"0\"><a name=\"walk\"/></t><t id=\"17\"><a name=\"walk\"/></t></r>");
    const XModel* hero = load(L"hero");
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->layers[0].components,
              (std::map<std::wstring, std::wstring>{{L"mail", L"/sprite/hero/body/mail/"},
                                                    {L"gold", L"/sprite/hero/body/mail/"}}));
    std::vector<std::wstring> names;
    sprites.DumpComponent(L"hero", 0, names);
    EXPECT_THAT(names, ElementsAre(L"gold", L"mail"));
    ASSERT_TRUE(hero->GetAction(L"walk"));
    EXPECT_EQ(hero->GetAction(L"run"), hero->GetAction(L"walk"));
    EXPECT_FALSE(hero->GetAction(L"dash")) << "a name for a name";
    EXPECT_FALSE(hero->GetAction(L"lost"));
    EXPECT_EQ(hero->GetHorseHeight(L"pony"), 30);
    EXPECT_EQ(hero->GetHorseHeight(L"cow"), 0);
    EXPECT_EQ(sprites.GetActionType(L"walk"), 5);
    EXPECT_EQ(sprites.GetActionType(L"run"), 0);

    EXPECT_EQ(hero->sounds.keyLayer, 2);
    const auto& sounds = hero->sounds.components.at(L"mail");
    ASSERT_EQ(sounds.size(), 1u);
    ASSERT_EQ(sounds.at(L"walk").size(), 10u);
    EXPECT_EQ(sounds.at(L"walk")[0].volume, 255);
    EXPECT_EQ(sounds.at(L"walk")[1].name, L"step");
    EXPECT_EQ(sounds.at(L"walk")[1].volume, 255) << "as loud as it gets";
    EXPECT_EQ(sounds.at(L"walk")[1].frequency, 0);
}

TEST_F(CatalogueTest, BrokenFilesKeepAModelOut) {
    platform::FlawWatcher flaws;
    // Each round loads a whole model first, so that the failure afterwards can come from the one
    // damaged file alone. The manager is emptied in between to make it read the disk again.
    for (const char* file : {"action/action.xml", "sound.xml", "layerdef.xml"}) {
        addModel("hero", "<layer id=\"1\" name=\"body\"/>");
        addComponents("hero/body", "");
        ASSERT_TRUE(load(L"hero"));
        WriteDisk(std::string("sprite/hero/") + file, "<r><");
        sprites = {};
        EXPECT_FALSE(load(L"hero")) << file;
        const auto reported = flaws.take();
        ASSERT_EQ(reported.size(), 1u);
        EXPECT_EQ(reported[0].text, std::string("the file /sprite/hero/") + file + " is damaged");
        // The next round must not meet this damage. addModel() writes layerdef.xml anew, and a
        // model needs neither of the other two.
        std::filesystem::remove(root / "sprite/hero" / file);
        sprites = {};
    }
    std::filesystem::remove(root / "sprite/models.xml");
    EXPECT_FALSE(SpriteManager().PreInit());
}

TEST_F(CatalogueTest, IsEditedAndListed) {
    // A model without layers, one with nine and a second "imp" are refused.
    EXPECT_FALSE(sprites.AddModel(L"imp", L"small", {}));
    const std::vector<XModel::Layer> layers{{L"body", L"skin", true, false, {{L"old", L"/"}}}};
    ASSERT_TRUE(sprites.AddModel(L"imp", L"small", layers));
    ASSERT_TRUE(sprites.AddModel(L"elf", L"tall", layers));
    EXPECT_FALSE(sprites.AddModel(L"imp", L"again", layers));
    EXPECT_FALSE(sprites.AddModel(L"hydra", L"", std::vector<XModel::Layer>(9)));
    // DumpModelNames() empties the list first, the other two calls append to it. No "old" follows,
    // so AddModel() does not keep the components it is handed.
    std::vector<std::wstring> names{L"left over"};
    sprites.DumpModelNames(names);
    sprites.DumpComponent(L"imp", 0, names);
    EXPECT_THAT(names, ElementsAre(L"elf", L"imp"));
    EXPECT_EQ(sprites.GetLayerDes(L"imp", 0), L"skin");
    EXPECT_EQ(sprites.GetLayerName(L"imp", 1), L"unknown");

    Action action;
    action.SetFrameCount(3);
    // SetAction() replaces an action that is there, AddAction() adds one that is not, and each
    // refuses the other's case.
    EXPECT_FALSE(sprites.SetAction(L"imp", L"walk", action));
    EXPECT_TRUE(sprites.AddAction(L"imp", L"walk", {}));
    EXPECT_FALSE(sprites.AddAction(L"imp", L"walk", action));
    EXPECT_TRUE(sprites.SetAction(L"imp", L"walk", action));
    action.hasLinks = 1;
    EXPECT_TRUE(sprites.AddAction(L"imp", L"limp", action));
    EXPECT_TRUE(sprites.SetActionRefMap(L"imp", {{L"run", L"walk"}}));
    sprites.DumpAction(L"imp", names);
    EXPECT_THAT(names, ElementsAre(L"elf", L"imp", L"limp", L"walk"));
    std::vector<std::pair<std::wstring, int>> drawn;
    sprites.DumpBaseAction(L"imp", drawn);
    // An action with links is not listed here, so "limp" is missing. The number is that of the
    // frames.
    EXPECT_THAT(drawn, ElementsAre(Pair(L"walk", 3)));
    EXPECT_EQ(sprites.GetActionRef(L"imp", L"run"), L"walk");
    EXPECT_EQ(sprites.GetActionRef(L"imp", L"fly"), L"fly");
    EXPECT_EQ(sprites.GetActionRef(L"nobody", L"fly"), L"");
    EXPECT_FALSE(sprites.GetAction(L"imp", L"run"));

    EXPECT_FALSE(sprites.SetHorseHeight(L"imp", L"pony", 12)) << "it is not saved";
    EXPECT_EQ(sprites.GetHorseHeight(L"imp", L"pony"), 12);
    EXPECT_FALSE(sprites.SetTitlePos(L"nobody", 5));
    EXPECT_FALSE(sprites.GetModel(L"nobody"));
}

TEST_F(CatalogueTest, FindsTheBaseAcrossADiamond) {
    ASSERT_TRUE(sprites.AddModel(L"imp", L"small", {XModel::Layer{}}));
    const auto baseOf = [this](const VKBase& line, bool convert) {
        sprites.SetBase(L"imp", line, convert);
        const VKBase& base = sprites.GetBase(L"imp");
        return CRECT{base.left, base.top, base.right, base.bottom};
    };
    EXPECT_EQ(baseOf({0, -10, 0, 10}, false), (CRECT{0, -10, 0, 10}));
    EXPECT_EQ(baseOf({0, -10, 0, 10}, true), (CRECT{-16, 0, 16, 0}));
    // This line is already the flat diagonal and stays. Given from right to left, it is just
    // sorted.
    EXPECT_EQ(baseOf({-20, 1, 20, 3}, true), (CRECT{-20, 1, 20, 3}));
    EXPECT_EQ(baseOf({20, 3, -20, 1}, true), (CRECT{-20, 1, 20, 3}));
    // The line is centred at {20, 40} and reaches 10 and 20 to the sides. The other diagonal of
    // the diamond reaches 20 * 1.6 = 32 and 10 / 1.6 = 6, so x runs from -12 to 52 and y from 34
    // to 46.
    EXPECT_EQ(baseOf({10, 20, 30, 60}, true), (CRECT{-12, 34, 52, 46}));
    EXPECT_EQ(baseOf({0, 0, 10, 8}, true), (CRECT{-1, 1, 11, 7}));
    constexpr int Far = 2'000'000'000, Farthest = 1 << 24;
    EXPECT_EQ(baseOf({-Far, 1, Far, 3}, true), (CRECT{-Farthest, 1, Farthest, 3}));
}

}  // namespace
}  // namespace Vendrake
