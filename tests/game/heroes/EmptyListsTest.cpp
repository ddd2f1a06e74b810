// A list without rows says so, and only for as long as it has none.
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "tests/game/ScreenTest.h"

namespace {

using EmptyListsTest = ScreenTest;

TEST_F(EmptyListsTest, TheNoteGoesWithTheFirstRow) {
    for (auto& [type, bag] : RoleOf("newcomer").role.bags) bag.items.clear();
    Enter("newcomer");
    const auto expectNoteUntil = [this](const std::string& page, int firstThing) {
        EXPECT_TRUE(IsShown(page + "/case/none")) << page;
        server::giveItem(Role(), firstThing);
        Frames(3);
        EXPECT_FALSE(IsShown(page + "/case/none")) << page;
    };

    Open<CMainPackDlg>();
    expectNoteUntil("mainpack", 3001);
    Open<CEquipDlg>().InitData(CEquipDlg::Skills);
    expectNoteUntil("equip", 5121);
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Sell, 0, 0, 0);
    expectNoteUntil("equipsale", 4001);
    Open<CHeroDlg>().ShowSoulTab();
    expectNoteUntil("military", 6101);
    Open<CHeroSelectDlg>().InitData(CHeroSelectDlg::SellHeroes, nullptr, nullptr);
    expectNoteUntil("militarychoose", 9305);
}

}  // namespace
