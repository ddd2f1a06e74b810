/*
 * Looks up pictures by number and checks the imageset and image that are chosen, what is returned
 * when there is none, and which costume picture a hero gets. Pictures are compared by their path,
 * which names both parts. The costume test changes a record of the game's tables first and then
 * passes in what is worn and owned.
 */
#include "game/shell/ui/CIconManager.h"

#include "config/task.h"
#include "GUI/include/Image.h"
#include "GUI/include/Imageset.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Heroes.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/GameUi.h"
#include "tests/game/ScreenTest.h"

namespace {

using CIconManagerTest = GameUi;

TEST_F(CIconManagerTest, FindsPicturesByTheGamesIds) {
    CIconManager& icons = *CIconManager::GetInstance();
    const auto path = [](const GUI::Image* image) {
        return GUI::PropertyHelper::imageToString(image);
    };
    EXPECT_EQ(path(icons.GetIconByID(1121)), "set:newicon0 image:1121");
    EXPECT_EQ(path(icons.GetRoleHeadByID(9101)), "set:rolehead image:9101");
    EXPECT_EQ(path(icons.GetRoleBigByID(9203)), "set:roleandmonster10 image:9203");
    // Another kind of number that leads to the same picture as 9203.
    EXPECT_EQ(path(icons.GetRoleBigByInd(9010)), "set:roleandmonster10 image:9203");
    // A pointer kept from the lookup above would now be dangling, so the manager has to load the
    // imageset again.
    icons.DestroyImageSet("rolehead");
    EXPECT_EQ(path(icons.GetRoleHeadByID(9101)), "set:rolehead image:9101") << "loaded anew";
    // A missing picture gives the default icon and not null.
    EXPECT_EQ(icons.GetIconByID(99999), icons.getDefaultIcon()) << "no such picture";
    EXPECT_EQ(icons.GetImageByPath("missing", "1"), icons.getDefaultIcon()) << "no such imageset";

    // These names follow from the ids, whether or not the imagesets exist.
    const struct {
        int id;
        const char* imageset;
    } cases[] = {{64, "SkillIcon0"},        {65, "SkillIcon1"},
                 {950, "Buffer0"},          {1004, "itemicon1"},
                 {9005, "roleandmonster5"}, {19002, "roleandmonster1"},
                 {30149, "Servent1"},       {40000, ""}};
    // 64 and 65 lie on either side of a border between two imagesets; 40000 belongs to none and
    // gives an empty name.
    for (const auto& c : cases) EXPECT_EQ(CIconManager::FindImageSetNameByID(c.id), c.imageset);
    EXPECT_EQ(CIconManager::GetTroopImageNameByID(3, 6, 1), "lan4");
    // With 0 the name is that of an empty place, with 8 there is no name at all.
    EXPECT_EQ(CIconManager::GetTroopImageNameByID(0, 6, 3), "equipempty");
    EXPECT_EQ(CIconManager::GetTroopImageNameByID(8, 1, 3), "");
}

using CostumesTest = ScreenTest;

TEST_F(CostumesTest, ABeautyIsShownInTheCostumeSheWears) {
    constexpr int Beauty = 2, Item = 1121;
    Allow("itemicon30");  // the demo has no such pictures of items
    AlteredRecords records;
    auto& costume = records.Alter(dravel::gsp::task::GetccosplayTableInstance(), Beauty);
    // The costumes worn as 1, 2 and 3 show the second, third and fourth picture, and 4 shows the
    // first.
    costume.firstpic = L"own";
    costume.secondpic = L"red";
    costume.thirdpic = L"blue";
    costume.fourthpic = L"green";
    const int hero = dravel::gsp::task::GetcmeirenconfigTableInstance().getRecorder(Beauty).heroid;
    CIconManager& icons = *CIconManager::GetInstance();
    const GUI::String item = icons.GetImagePathByID(Item);

    // A costume is shown if it is worn, owned and stored for the beauty that belongs to the hero.
    // Where one of these fails, as with 0 worn, nothing owned, another beauty or the unknown hero
    // 9999, the picture of the item is used.
    const struct {
        int hero, beauty, worn;
        std::vector<int> owned;
        GUI::String picture;
    } cases[] = {
        {hero, Beauty, 1, {1}, "red"},    {hero, Beauty, 2, {1, 2}, "blue"},
        {hero, Beauty, 3, {3}, "green"},  {hero, Beauty, 4, {4}, "own"},
        {hero, Beauty, 0, {1}, item},     {hero, Beauty, 1, {}, item},
        {hero, Beauty + 1, 1, {1}, item}, {9999, Beauty, 1, {1}, item},
    };
    for (const auto& c : cases) {
        dravel::gsp::hero::BeautySkinInfo skins;
        skins.wornSkin = c.worn;
        skins.ownedSkins.assign(c.owned.begin(), c.owned.end());
        EXPECT_EQ(icons.GetRealityCosImagePathByID(c.hero, Item, {{c.beauty, skins}}), c.picture)
            << c.worn;
    }
}

}  // namespace
