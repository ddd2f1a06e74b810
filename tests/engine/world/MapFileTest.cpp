// Map files and the other files that a map uses, in the current version and in old ones.
#include <gtest/gtest.h>

#include "engine/world/MapElements.h"
#include "engine/world/MapFile.h"
#include "tests/pfs/Sandbox.h"

namespace Vendrake {
namespace {

using namespace SubMap;

// Writes maps and the smaller files of a map to memory, reads them back and compares fields or
// whole byte strings. The helpers saved, load and written turn objects and streams into strings,
// so that a test can shorten or change a file before it is read. Files of older versions are put
// together field by field, since saving gives the current layout only. A load reports a bad file
// by its result, while a failed save in saved fails the test.
std::string saved(const PObject& object) {
    XBuffer bytes;
    EXPECT_TRUE(object.SaveToMem(bytes));
    return {bytes.constbegin(), bytes.constend()};
}
// Returns the result instead of checking it, as many tests expect a file to be refused.
template <class File> bool load(File& file, const std::string& bytes) {
    return file.LoadFromMem(bytes.data(), bytes.size());
}
std::string written(const XOStream& stream) {
    // The copy must outlive the return, since both iterators have to come from the same buffer.
    const XBuffer bytes = stream.buffer();
    return {bytes.constbegin(), bytes.constend()};
}

// A map with an entry in every section.
PMap fullMap() {
    PMap map;
    map.Init(512, 256);
    map.flags = 9;
    map.ground.waterNames[1] = L"sea";
    map.ground.small[2][5] = 0x102;
    map.ground.colours[3] = 0xFF102030;
    // The inner call adds the water and returns its number, which is empty if there is none left.
    // The outer one adds an area to that water.
    map.waterAreas.AddAnWaterArea(*map.waterAreas.AddAnWaterArea(20, 8), {0, 0, 100, 100});
    for (MapObjs& objects : map.objects) {
        objects.names[7] = L"/map/tree";
        ObjInfo object;
        // The id leads to the name in names[7]. An object has no name of its own.
        object.id = 7;
        object.rect = {10, 20, 30, 40};
        object.colour = 0x80FFFFFF;
        objects.layers[9].push_back(object);
    }
    map.objects[PMap::EFFECTS].layers[9][0].rotation = 1.5f;
    map.transparentObjects.AddAnTransObj({{1, 2, 3, 4}, {5, 6}, {7, 8, 9}});
    map.timeEffects.AddAnTimeEffect(5, {{0, 1, 2, 3, 4, 5}});
    map.masks.AddAMask(1000, {L"night", 3, 10, 20});
    map.triggers.AddAnTriggerArea(*map.triggers.AddAnTriggerInfoVet(L"door", {TriggerInfo{}}),
                                  {1, 2, 3, 4});
    PBackGoundInfo sky;
    sky.size = {2, 1};
    sky.cells = {7, 0};
    // The count stands beside the list and has to match the entries that are not deleted, or the
    // map cannot be saved.
    map.backgrounds = {{sky}, 1};
    return map;
}

TEST(MapFileTest, IsReadAsItWasWritten) {
    const std::string bytes = saved(fullMap());
    PMap map;
    ASSERT_TRUE(load(map, bytes));
    EXPECT_EQ(map.ground.small[2][5], 0x102);
    EXPECT_EQ(map.objects[PMap::EFFECTS].layers[9][0].rotation, 1.5f);
    EXPECT_EQ(map.masks.masks.at(1000).picture, L"night");
    EXPECT_EQ(map.timeEffects.effects.at(5).values[3], 3);
    EXPECT_EQ(map.backgrounds.infos[0].cells, (std::vector<uint32_t>{7, 0}));
    // Comparing the bytes also covers the fields that are not checked one by one above.
    EXPECT_EQ(saved(map), bytes);
    // A file cut off at any place must be refused, even between two sections, where what is there
    // is complete in itself.
    for (size_t size = 0; size < bytes.size(); ++size)
        ASSERT_FALSE(load(map, bytes.substr(0, size))) << size;
}

PMap readBack(const PMap& map) {
    PMap read;
    EXPECT_TRUE(load(read, saved(map)));
    return read;
}

TEST(MapFileTest, ChangesTilesOnlyWithinTheMap) {
    PMap map;
    // A map without width or height is refused.
    EXPECT_FALSE(map.Init(0, 64) || map.Init(128, 0));
    ASSERT_TRUE(map.Init(640, 320));  // 5 x 5 small tiles, 3 x 2 middle ones and 2 x 1 big ones
    EXPECT_TRUE(map.SetSmlTileData(3, 4, 4, 0x101));
    EXPECT_TRUE(map.SetMidTileData(1, 2, 1, 0x21));
    EXPECT_TRUE(map.SetBigTileData(1, 0, 0x22));
    const std::string before = saved(map);
    // The layer, the column and the row are each tried outside their range. Column -1 of row 1
    // would be index 1 * 5 - 1 = 4, a valid place at the end of row 0, so checking the index alone
    // is not enough.
    EXPECT_FALSE(map.SetSmlTileData(4, 0, 0, 1) || map.SetSmlTileData(0, 5, 0, 1) ||
                 map.SetSmlTileData(0, -1, 1, 1) || map.SetMidTileData(2, 0, 0, 1) ||
                 map.SetMidTileData(0, 0, 2, 1) || map.SetBigTileData(0, 1, 1));
    // A refused call must leave the map as it was.
    EXPECT_EQ(saved(map), before);

    map = readBack(map);
    // Column 4 of row 4 is index 4 * 5 + 4 = 24, the last of the 25 tiles.
    EXPECT_EQ(map.ground.small[3].back(), 0x101);
    EXPECT_EQ(map.GetSmlTileData(3, 4, 4), 0x101);
    EXPECT_EQ(map.GetMidTileData(1, 2, 1), 0x21);
    // Column 5 of row 0 would have the same index as column 2 of row 1, 1 * 3 + 2 = 5, where 0x21
    // was just put.
    EXPECT_EQ(map.GetMidTileData(1, 5, 0), PGround::BIGGER_TILE_NULL) << "not the next row";
    EXPECT_EQ(map.GetBigTileData(1, 0), 0x22);
    EXPECT_EQ(map.GetWaterName(3), L"");
}

TEST(MapFileTest, LeavesDeletedObjectsOut) {
    PMap map = fullMap();
    MapObjs& objects = map.objects[PMap::EFFECTS];
    // There are 12 layers, 0 to 11, and -1 means that nothing was added.
    EXPECT_EQ(objects.AddObj(12, 7, {}, {}, 0), -1);
    // The ids are 7 to 10, but only 7 has a name. An object can be added all the same, and asking
    // for its name then throws.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(objects.AddObj(2, 7 + i, {}, {i, 0}, 0), i);
    EXPECT_EQ(objects.GetObjFileName(2, 0), L"/map/tree");
    EXPECT_THROW(objects.GetObjFileName(2, 1), GetObjFileNameException) << "it has no name";
    EXPECT_THROW(objects.GetObjFileName(2, 4), GetObjFileNameException);
    EXPECT_THROW(objects.GetObjFileName(-1, 0), GetObjFileNameException);
    // Deleting only marks an object: the indexes of the others stay, a second time does no harm,
    // and ReAddObj can bring it back.
    for (const int index : {0, 0, 1, 3}) EXPECT_TRUE(map.DeleteObj(PMap::EFFECTS, 2, index));
    EXPECT_TRUE(map.ReAddObj(PMap::EFFECTS, 2, 1));
    // This takes away the last entry itself, index 3, although it was already marked as deleted.
    // After that it cannot be added again.
    EXPECT_TRUE(map.DestoryLastObj(PMap::EFFECTS, 2)) << "which was not counted any more";
    EXPECT_FALSE(map.DestoryLastObj(PMap::EFFECTS, 3));
    EXPECT_FALSE(map.DeleteObj(PMap::MAP_OBJ_TYPE(4), 2, 0) || map.ReAddObj(PMap::EFFECTS, 2, 3));
    const std::vector<ObjInfo> left = readBack(map).objects[PMap::EFFECTS].layers[2];
    // Of the four, 0 is deleted and 3 is gone. Only 1 and 2 are written, and they move up to the
    // indexes 0 and 1.
    ASSERT_EQ(left.size(), 2u);
    EXPECT_EQ(left[0].point.x, 1);
    EXPECT_EQ(left[1].point.x, 2);

    map.backgrounds.infos[0].isDeleted = true;
    XBuffer bytes;
    // The only background is marked as deleted while the count is still 1, so saving fails rather
    // than writing a wrong count.
    EXPECT_FALSE(map.SaveToMem(bytes)) << "it is still counted";
    std::FILE* const file = std::tmpfile();
    EXPECT_FALSE(map.Save(file));
    std::fclose(file);
    map.backgrounds.count = 0;
    EXPECT_TRUE(readBack(map).backgrounds.infos.empty());
}

TEST(MapFileTest, KeepsOneEntryForEachTime) {
    XOStream file;
    // The time 9 comes twice, with the values 1 and 3. The last one counts, and the entries are
    // written in order of time.
    file(3, 9, VKColorBalanceParam{{1}}, 5, VKColorBalanceParam{{2}}, 9, VKColorBalanceParam{{3}});
    PTimeEffect times;
    times.unmarshal(XIStream(file.buffer()), 50);
    XOStream again, expected;
    times.marshal(again);
    expected(2, 5, VKColorBalanceParam{{2}}, 9, VKColorBalanceParam{{3}});
    EXPECT_EQ(written(again), written(expected));

    EXPECT_FALSE(times.AddAnTimeEffect(5, {}));
    // An entry cannot move to a time that another one has, but it may keep its own, as in the next
    // call.
    EXPECT_FALSE(times.ModifyAnTimeEffect(5, 9, {}));
    EXPECT_TRUE(times.ModifyAnTimeEffect(9, 9, {{4}}));
    // The new value is taken from the very entry that moves, so it must still be right once the
    // entry at 5 is gone.
    EXPECT_TRUE(times.ModifyAnTimeEffect(5, 7, times.effects.at(5)));
    EXPECT_FALSE(times.RemoveAnTimeEffect(5));
    EXPECT_EQ(times.effects.at(7).values[0], 2);
    EXPECT_EQ(times.effects.at(9).values[0], 4);
}

TEST(MapFileTest, CountsOnFromTheNumbersThatWereRead) {
    PMap map = fullMap();
    map.transparentObjects.ModifyAnTransObj(2, {});
    // Number 2 was in use just before, so the new object gets 3.
    EXPECT_EQ(map.transparentObjects.AddAnTransObj({}), 3u) << "it takes the place of no other";
    EXPECT_TRUE(map.transparentObjects.RemoveAnTransObj(2));
    const uint16_t gate = *map.triggers.AddAnTriggerInfoVet(L"gate", {});
    const TriggerID first = *map.triggers.AddAnTriggerArea(gate, {});
    const TriggerID second = *map.triggers.AddAnTriggerArea(gate, {});
    // Both halves are 1: the second area of the second trigger, counted from 0.
    EXPECT_EQ(second.Packed(), 0x0001'0001u);
    EXPECT_TRUE(map.triggers.ModifyAnTriggerArea(second, {5, 6, 7, 8}));
    EXPECT_TRUE(map.triggers.RemoveAnTriggerArea(first));
    EXPECT_FALSE(map.triggers.ModifyAnTriggerArea(first, {}));
    EXPECT_TRUE(map.triggers.RemoveAnTriggerInfoVet(0));
    // An area can only be added to a trigger that exists, and 0 has just been removed.
    EXPECT_FALSE(map.triggers.AddAnTriggerArea(0, {}));
    EXPECT_EQ(map.waterAreas.AddAnWaterArea(30, 0), 2);
    EXPECT_TRUE(map.waterAreas.RemoveAnWaterArea(1));
    EXPECT_FALSE(map.waterAreas.ModifyAnWaterArea(1, 0, 0));
    EXPECT_TRUE(map.waterAreas.ModifyAnWaterArea(2, 40, 5));
    EXPECT_TRUE(map.triggers.ModifyAnTriggerInfoVet(gate, L"arch", {TriggerInfo{9, {}, {}}}));

    map = readBack(map);
    // Triggers and their areas get new numbers when they are read. Trigger 1 becomes 0 as the
    // first has gone, and its remaining area 1 becomes 0 too.
    EXPECT_EQ(map.triggers.triggers.at(0).areas.at(0), (CRECT{5, 6, 7, 8})) << "numbered anew";
    EXPECT_EQ(map.triggers.AddAnTriggerInfoVet(L"", {}), 1);
    EXPECT_EQ(map.triggers.triggers.at(0).name, L"arch");
    EXPECT_EQ(map.triggers.triggers.at(0).infos.at(0).effect, 9u);
    // Waters keep their numbers, unlike triggers: 2 is still 2 although 1 was removed, and the
    // next one is 3.
    EXPECT_EQ(map.waterAreas.waters.at(2).depth, 40u);
    EXPECT_EQ(map.waterAreas.waters.at(2).edgeWidth, 5u);
    EXPECT_EQ(map.waterAreas.AddAnWaterArea(0, 0), 3);
    EXPECT_EQ(map.transparentObjects.AddAnTransObj({}), 4u);

    // Counts how many areas one water takes. Water 2 has none yet, so each of the 0x10000 numbers
    // of 16 bits is free, and then adding fails.
    int added = 0;
    while (map.waterAreas.AddAnWaterArea(2, CRECT{})) ++added;
    EXPECT_EQ(added, 0x10000);
}

TEST(MapFileTest, RefusesSizesThatCannotBe) {
    // The width must be a multiple of 128 and the height one of 64, both above 0. The last two
    // sizes meet this but are far too large: 2^30 x 2^30 pixels would be 2^47 small tiles, more
    // than 32 bits can count.
    const CPOINT sizes[] = {{0, 64},    {1000, 64},         {128, 100},      {-128, 64},
                            {128, -64}, {1 << 30, 1 << 30}, {0x7FFFFF80, 64}};
    for (const CPOINT& size : sizes) {
        std::string bytes = saved(fullMap());
        // The size follows the four letters and the four bytes of the version, so it starts at
        // byte 8.
        std::copy_n(reinterpret_cast<const char*>(&size), sizeof size, &bytes[8]);
        PMap map;
        EXPECT_FALSE(load(map, bytes)) << size.x << " x " << size.y;
    }
}

// The bytes of a map of 512 x 192 pixels in the given version. The map has one object of each kind,
// in layer 0.
std::string oldMap(uint32_t version, const std::vector<std::wstring>& names,
                   CPOINT block = {2, 2}) {
    XOStream to;
    to.push_byte("RMAP", 4);
    to(version, 512, 192);
    if (version > 41) to(0);
    if (version <= 44) to(block);
    for (int i = 0; i < 3; ++i) to(std::wstring());
    to.push_byte(std::string(4 * 2, '\0').data(), 8);
    if (version <= 44) {
        // The size is raised to at least 1 only for the division below. The block is written as
        // given, so a test can pass one of 0 and see the file refused.
        const CPOINT tiles{4, 3}, size{std::max(block.x, 1), std::max(block.y, 1)};
        // Blocks at the right and bottom may be cut off, so the division rounds up: 4 x 3 tiles in
        // blocks of 2 x 2 make 2 x 2 blocks.
        const int blocks = (tiles.x + size.x - 1) / size.x * ((tiles.y + size.y - 1) / size.y);
        // Only the first and the last block have a colour that can be told apart. The others are
        // white.
        for (int i = 0; i < blocks; ++i)
            to(i == 0 ? 0xFF0000AAu : i == blocks - 1 ? 0xFF0000BBu : ~0u);
    } else {
        // Newer versions have a colour for each corner of a tile, and 4 x 3 tiles have 5 x 4
        // corners.
        for (int i = 0; i < 5 * 4; ++i) to(~0u);
    }
    to(uint8_t{0xE4});
    // The first part is the small tiles: 4 layers of 12 tiles with 2 bytes each.
    to.push_byte(std::string(4 * 12 * 2 + 2 * 2 * 2 + 2, '\0').data(), 4 * 12 * 2 + 2 * 2 * 2 + 2);
    to(0);  // no water areas
    for (int kind = 0; kind < 4; ++kind) {
        to(uint32_t(names.size()));
        for (size_t i = 0; i < names.size(); ++i) to(uint32_t(i), names[i]);
        // One object in layer 0 with the id 0. Which fields follow its rectangle depends on its
        // kind and on the version.
        to(1, 0u, CRECT{1, 2, 3, 4});
        if (kind != 0) to(CPOINT{5, 6});
        if (kind % 2 == 0 || version >= 47) to(0x11223344u);
        if (kind % 2 == 1 && version >= 46) to(FPOINT{2, 3});
        if (kind % 2 == 1 && version >= 47) to(0.5f);
        // The number of layers grew from 7 to 12. Layer 0 is already written, so the loop writes a
        // count of 0 for each of the rest.
        const int layers = version >= 50 ? 12 : version >= 44 ? 11 : version >= 43 ? 9 : 7;
        for (int layer = 1; layer < layers; ++layer) to(0);
    }
    to(0, 0);
    if (version > 43) to(1, 2000, VKMaskParam{L"dawn", 4, 30, 40});
    to(0, 0);
    return written(to);
}

TEST(MapFileTest, ReadsOldVersions) {
    for (const uint32_t version : {40, 42, 43, 44, 46, 47, 49, 50}) {
        PMap map;
        ASSERT_TRUE(load(map, oldMap(version, {L"/ele/a"}))) << version;
        const ObjInfo& effect = map.objects[PMap::EFFECTS].layers[0][0];
        // Fields that a version lacks get values that change nothing: white, a scale of 1 and no
        // rotation.
        EXPECT_EQ(effect.colour, version >= 47 ? 0x11223344 : 0xFFFFFFFF) << version;
        EXPECT_EQ(effect.scale.y, version >= 46 ? 3 : 1) << version;
        EXPECT_EQ(effect.rotation, version >= 47 ? 0.5f : 0) << version;
        EXPECT_EQ(map.objects[PMap::ELEMENTS].layers[0][0].colour, 0x11223344u);
        // Names from before version 49 are relative to /map, which is put in front as they are
        // read.
        EXPECT_EQ(map.objects[PMap::ELEMENTS].names[0], version >= 49 ? L"/ele/a" : L"/map/ele/a");
        EXPECT_EQ(map.masks.masks.count(2000), version > 43);
    }
}

TEST(MapFileTest, GivesTheColoursOfBlocksToTheirCorners) {
    PMap map;
    ASSERT_TRUE(load(map, oldMap(44, {})));
    const auto& colours = map.ground.colours;  // 5 x 4 of them
    EXPECT_EQ(colours[0], 0xFF0000AA);
    // Column 2 of row 1 also belongs to the white block on the right, which does not overwrite the
    // colour.
    EXPECT_EQ(colours[1 * 5 + 2], 0xFF0000AA);
    EXPECT_EQ(colours[1 * 5 + 3], 0xFFFFFFFF);
    // This corner belongs to both coloured blocks. The last one counts.
    EXPECT_EQ(colours[2 * 5 + 2], 0xFF0000BB);
    EXPECT_EQ(colours[3 * 5 + 4], 0xFF0000BB);
    ASSERT_TRUE(load(map, oldMap(44, {}, {1, 1})));
    // With blocks of one tile, the first reaches only the corners up to column 1 and row 1, so
    // column 2 stays white.
    EXPECT_EQ(colours[1 * 5 + 1], 0xFF0000AA);
    EXPECT_EQ(colours[1 * 5 + 2], 0xFFFFFFFF);
    EXPECT_EQ(colours[2 * 5 + 3], 0xFF0000BB);
    EXPECT_FALSE(load(map, oldMap(44, {}, {0, 2})));
}

TEST(MapFileTest, NothingOfTheLastMapIsLeftWhenAnotherIsRead) {
    for (const uint32_t version : {40, 44, 50}) {
        PMap used = fullMap(), fresh;
        // This map already has an entry in each section. One that the old file lacks must be
        // emptied, not left as it was.
        ASSERT_TRUE(load(used, oldMap(version, {L"/ele/a"})));
        ASSERT_TRUE(load(fresh, oldMap(version, {L"/ele/a"})));
        EXPECT_EQ(saved(used), saved(fresh)) << version;
    }
}

TEST(MapFileTest, ShortensOldNamesWhenTheFirstSaysSo) {
    PMap map;
    // The first name starts with /bin/art/12, in whatever case, so this start is cut off all
    // names. They also become lower case, and /ele/a gets /map in front.
    ASSERT_TRUE(load(map, oldMap(40, {L"/BIN/art/12/ele/a", L"/bin/art/12/B"})));
    EXPECT_EQ(map.objects[PMap::ELEMENTS].names[0], L"/map/ele/a");
    EXPECT_EQ(map.objects[PMap::ELEMENTS].names[1], L"/b");
    // Here the first name does not start that way, so the second keeps its long form.
    ASSERT_TRUE(load(map, oldMap(40, {L"/x", L"/bin/art/12/b"})));
    EXPECT_EQ(map.objects[PMap::ELEMENTS].names[1], L"/bin/art/12/b");
}

TEST(MapElementsTest, ReadsImagesOfAllVersions) {
    PImg image;  // the same for all versions, so nothing of the last one may be left
    // The newest version comes first. It fills the outline and the code, which the older ones must
    // then clear.
    for (const int version : {6, 5, 4, 3}) {
        XOStream to;
        to(version, CPOINT{}, CPOINT{}, CPOINT{1, 2}, CPOINT{}, CPOINT{3, 4}, 1, 1);
        to(std::vector<CRECT>{{0, 0, 8, 9}}, 0, 8, 9);
        // Versions 4 and 5 have three rectangles at this place. They are read past and do not end
        // up in the outline.
        if (version == 4 || version == 5) to(std::vector<CRECT>(3));
        if (version > 5) to(std::vector<CPOINT>(2));
        if (version > 4) to(2, 77u);
        ASSERT_TRUE(load(image, written(to))) << version;
        EXPECT_EQ(image.outline.size(), version > 5 ? 2u : 0u) << version;
        EXPECT_EQ(image.height, 9);
        EXPECT_EQ(image.basePoints[3], (CPOINT{3, 4}));
        EXPECT_EQ(image.fourCharacterCode == 77, version > 4) << version;
    }
}

// In the old files, the length of a name is in bytes, and may be odd.
TEST(MapElementsTest, ReadsPlantsOfAllVersions) {
    for (const int version : {1, 2, 3, 4, 5, 6, 7, 8, 9}) {
        SCOPED_TRACE(version);
        XOStream plant;
        plant(version, CPOINT{1, 2}, CPOINT{}, CPOINT{3, 4}, CPOINT{}, CPOINT{5, 6});
        if (version > 2) plant(CRECT{});
        if (version > 6) plant(uint8_t{3}, 4.f, 5.f);
        plant << 1u;
        if (version > 8) {
            plant << std::wstring(L"/map/a");
        } else {
            plant << 5u;
            // Five bytes hold two characters of two bytes and half of a third, which is dropped.
            // That leaves /a, and /map goes in front of it.
            plant.push_byte("/\0a\0b", 5);
        }
        plant(uint8_t{1});
        if (version >= 2 && version <= 4) plant(uint8_t{1});  // the piece is attached
        plant(10, 30);
        if (version > 5) plant(uint32_t{Sway::ONLY_AT_NIGHT});
        plant(CPOINT{}, CPOINT{4, 4}, CPOINT{6, 6}, -2.f, 3.f, 4.f, int{Sway::STRETCH}, 1);
        if (version > 4) plant(int{Sway::TO_PARENT});
        plant(5, 7);
        if (version > 7) plant(-6.f, 6.f, -8.f, 8.f, FPOINT{9, 10});

        PLinkedObject object;
        object.flag = 0;  // old files lack this field, which then gets its default value
        object.main = 3;
        ASSERT_TRUE(load(object, written(plant)));
        EXPECT_EQ(object.anchor, (CPOINT{1, 2}));
        EXPECT_EQ(object.basePoints[3], (CPOINT{5, 6}));
        EXPECT_EQ(object.flag, version > 6 ? 3 : 1);
        EXPECT_EQ(object.main, 0u);
        ASSERT_EQ(object.pieces.size(), 1u);
        const PLANTPICINFO& piece = object.pieces[0];
        const Sway& sway = piece.sway;
        EXPECT_EQ(piece.picture, L"/map/a");
        EXPECT_EQ(piece.height, 30);
        // Up to version 3 the place and the pivot are converted. Both move by {-4, -19}, so the
        // pivot stays {2, 2} from the place.
        EXPECT_EQ(piece.position, version > 3 ? (CPOINT{4, 4}) : (CPOINT{0, -15}));
        EXPECT_EQ(piece.pivot, version > 3 ? (CPOINT{6, 6}) : (CPOINT{2, -13}));
        EXPECT_EQ(sway.stretchAxis, version > 3);
        // Version 1 says nothing about this, versions 2 to 4 have only the byte written above, and
        // later ones name the kind of attachment.
        EXPECT_EQ(sway.attachment, version > 4   ? Sway::TO_PARENT
                                   : version > 1 ? Sway::TO_MOVED_PLACE
                                                 : Sway::TO_PLACE);
        EXPECT_EQ(sway.flags, version > 5 ? Sway::ONLY_AT_NIGHT : 0u);
        EXPECT_EQ(std::tuple(sway.swingMin, sway.swingMax, sway.swingSpeed), std::tuple(-2, 3, 4));
        EXPECT_EQ(std::pair(sway.stretchLimit, sway.stretchSpeed), std::pair(5, 7));
        // Before version 8 there are no limits for the shift in the file, so the defaults show
        // here.
        EXPECT_EQ(std::pair(sway.shiftMin.y, sway.shiftMax.x),
                  version > 7 ? std::pair(-8.f, 6.f) : std::pair(0.f, 2.f));
        PLinkedObject again;
        ASSERT_TRUE(load(again, saved(object)));
        // Once converted, a plant must not be converted again when it is saved and read in the
        // current version.
        EXPECT_EQ(saved(again), saved(object));
    }
}

TEST(MapElementsTest, ReadsFlagsOfAllVersions) {
    for (const uint32_t version : {1, 2, 3, 4}) {
        SCOPED_TRACE(version);
        XOStream flag;
        flag << version;
        if (version < 3) {
            // The length counts bytes here, so the two characters of /f make 4.
            flag << 4u;
            flag.push_byte("/\0f\0", 4);
        } else {
            flag(std::wstring(L"/f"), std::wstring(L"/n"), uint8_t{1});
        }
        flag(2u, 0.5f);
        if (version == 1) {
            // Version 1 has a single height in place of the curve. It becomes a curve of two
            // points, both at 0.25.
            flag(0.25f);
        } else {
            flag(std::vector<FPOINT>{{0, 0.75f}, {1, 0.25f}});
        }
        flag(3.f);
        PDistortionObject banner;
        // The banner is not empty before it is read, so a version without a night picture has to
        // clear the name.
        banner.nightPicture = L"/left over";
        ASSERT_TRUE(load(banner, written(flag)));
        EXPECT_EQ(banner.picture, version < 4 ? L"/map/f" : L"/f");
        EXPECT_EQ(banner.nightPicture, version < 3 ? L"" : version == 3 ? L"/map/n" : L"/n");
        EXPECT_EQ(banner.hasNightPicture, version > 2);
        EXPECT_EQ(banner.meshType, 2u);
        EXPECT_EQ(banner.waveNumber, 0.5f);
        ASSERT_EQ(banner.curve.size(), 2u);
        EXPECT_EQ(banner.curve[0].y, version == 1 ? 0.25f : 0.75f);
        EXPECT_EQ(banner.curve[1].y, 0.25f);
        EXPECT_EQ(banner.period, 3);
    }
}

TEST(MapElementsTest, LimitsPlacesSoThatSumsCannotOverflow) {
    // Twice 2'000'000'000 does not fit into an int, while more than a hundred values of 2^24 can
    // be added up without overflowing.
    constexpr int Far = 2'000'000'000, Farthest = 1 << 24;
    const CPOINT point{-Far, Far}, limited{-Farthest, Farthest};
    const CRECT area{-Far, -Far, Far, Far}, limitedArea{-Farthest, -Farthest, Farthest, Farthest};
    PImg image, readImage;
    image.basePoints[1] = point;
    image.pieces = {area};
    ASSERT_TRUE(load(readImage, saved(image)));
    EXPECT_EQ(readImage.basePoints[1], limited);
    EXPECT_EQ(readImage.pieces.at(0), limitedArea);

    PLinkedObject plant, readPlant;
    plant.anchor = plant.basePoints[3] = point;
    plant.pieces.resize(1);
    // Sizes are limited like places, since they are added to them.
    plant.pieces[0].width = plant.pieces[0].height = Far;
    plant.pieces[0].position = plant.pieces[0].pivot = point;
    ASSERT_TRUE(load(readPlant, saved(plant)));
    const PLANTPICINFO& piece = readPlant.pieces.at(0);
    for (const CPOINT& read :
         {readPlant.anchor, readPlant.basePoints[3], piece.position, piece.pivot})
        EXPECT_EQ(read, limited);
    EXPECT_EQ(std::pair(piece.width, piece.height), std::pair(Farthest, Farthest));

    PMap map = fullMap();
    map.waterAreas.waters.at(1).areas.at(0) = area;
    map.backgrounds.infos[0].anchor = point;
    map.backgrounds.infos[0].area = area;
    ObjInfo& object = map.objects[PMap::EFFECTS].layers[9][0];
    object.rect = area;
    object.point = point;
    map = readBack(map);
    EXPECT_EQ(map.waterAreas.waters.at(1).areas.at(0), limitedArea);
    EXPECT_EQ(map.backgrounds.infos[0].anchor, limited);
    EXPECT_EQ(map.backgrounds.infos[0].area, limitedArea);
    const ObjInfo& readObject = map.objects[PMap::EFFECTS].layers[9][0];
    EXPECT_EQ(readObject.rect, limitedArea);
    EXPECT_EQ(readObject.point, limited);
}

TEST(MapElementsTest, TakesMazesOfTheRightSizeOnly) {
    const auto accepts = [](uint32_t header, uint32_t width, uint32_t height, size_t bytes) {
        XOStream to;
        // The header gives its own length first. It is at least 12, the three numbers themselves,
        // and that length plus width times height must be the size of the file.
        to(header, width, height);
        to.push_byte(std::string(bytes, 'x').data(), bytes);
        return Maze().Load(to.buffer());
    };
    EXPECT_TRUE(accepts(12, 10, 10, 100));
    // A longer header is allowed: 14 + 100 is the same as the 12 + 102 bytes written.
    EXPECT_TRUE(accepts(14, 10, 10, 102));
    EXPECT_FALSE(accepts(12, 10, 10, 101));
    // The sum is right, 11 + 100 = 12 + 99, but a header of 11 would end within its own numbers.
    EXPECT_FALSE(accepts(11, 10, 10, 99));
    EXPECT_FALSE(accepts(12, 0x10000, 0x10000, 0));  // the product is 0 in 32 bits
    XOStream to;
    to(12u, 3u, 2u);
    to.push_byte("\1\2\3\4\5\6", 6);
    Maze maze;
    ASSERT_TRUE(maze.Load(to.buffer()));
    EXPECT_EQ(std::pair(maze.width, maze.height), std::pair(3, 2));
    EXPECT_EQ(maze.cells, (std::vector<uint8_t>{1, 2, 3, 4, 5, 6}));
}

TEST(MapElementsTest, NamesTheTilesOfSetsThatAreAdded) {
    PPathMap tiles;
    // There is no tile size 3, so nothing is added and nothing counts as changed.
    tiles.Insert(TILE_SIZE_TYPE(3), 1, L"none");
    EXPECT_FALSE(tiles.IsChanged());
    tiles.Insert(TILE_MIDDLE, 1, L"sand");
    EXPECT_TRUE(tiles.IsChanged());
    EXPECT_EQ(tiles.GetTileFileName(0x23, TILE_MIDDLE), L"/map/tiles/midtile/sand/3.png");
    // The same number has no name among the big tiles, since sets are kept apart by size.
    EXPECT_EQ(tiles.GetTileFileName(0x23, TILE_BIG), L"");
    tiles.Insert(TILE_SMALL, 2, L"moss");
    // The digits of 0x2A3 are the set 2, then 0xA = 10 and 3. Set 3, asked for below, was never
    // added.
    EXPECT_EQ(tiles.GetTileFileName(0x2A3), L"/map/tiles/smalltile/moss/10-3.png");
    EXPECT_EQ(tiles.GetTileFileName(0x3A3), L"");
}

TEST(MapElementsTest, FindsTheSoundOfAStep) {
    PStepSoundMap sounds;
    EXPECT_FALSE(sounds.Init(0, 2));
    ASSERT_TRUE(sounds.Init(2, 2));
    sounds.cells = {1, 2, 3, 4};
    PStepSoundMap read;
    const std::string bytes = saved(sounds);
    EXPECT_FALSE(load(read, bytes.substr(0, bytes.size() - 1)));
    // After the failed load there are no cells, and asking still gives 0.
    EXPECT_EQ(read.GetData({63, 64}), 0);
    ASSERT_TRUE(load(read, bytes));
    // A cell is 64 x 64 pixels, so {63, 64} is column 0 of row 1, index 1 * 2 + 0 = 2, which holds
    // 3.
    EXPECT_EQ(read.GetData({63, 64}), 3);
    EXPECT_EQ(read.GetData({64, 64}), 4);
    // Dividing -1 by 64 gives 0 in C++, which would find the first cell, so negative places have
    // to be caught before the division.
    EXPECT_EQ(read.GetData({-1, 0}), 0);
    EXPECT_EQ(read.GetData({128, 0}), 0);
    EXPECT_EQ(read.GetData({0, 128}), 0);
}

}  // namespace
}  // namespace Vendrake
