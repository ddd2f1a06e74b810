#include "game/shell/ui/CIconManager.h"

#include "GUI/include/Image.h"
#include "GUI/include/Imageset.h"
#include "GUI/include/PropertyHelper.h"
#include "tests/game/GameUi.h"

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
    EXPECT_EQ(path(icons.GetRoleBigByInd(9010)), "set:roleandmonster10 image:9203");
    EXPECT_EQ(icons.GetIconByID(99999), icons.getDefaultIcon()) << "no such picture";
    EXPECT_EQ(icons.GetImageByPath("missing", "1"), icons.getDefaultIcon()) << "no such imageset";

    // The imagesets in which the game looks for pictures that the demo lacks.
    const struct {
        int id;
        const char* imageset;
    } cases[] = {{64, "SkillIcon0"},        {65, "SkillIcon1"},
                 {950, "Buffer0"},          {1004, "itemicon1"},
                 {9005, "roleandmonster5"}, {19002, "roleandmonster1"},
                 {30149, "Servent1"},       {40000, ""}};
    for (const auto& c : cases) EXPECT_EQ(CIconManager::FindImageSetNameByID(c.id), c.imageset);
    EXPECT_EQ(CIconManager::GetTroopImageNameByID(3, 6, 1), "lan4");
    EXPECT_EQ(CIconManager::GetTroopImageNameByID(0, 6, 3), "equipempty");
    EXPECT_EQ(CIconManager::GetTroopImageNameByID(8, 1, 3), "");
}

}  // namespace
