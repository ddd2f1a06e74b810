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
    const auto expectNoteUntil = [this](const std::string& note, int firstThing) {
        EXPECT_TRUE(IsShown(note)) << note;
        server::giveItem(Role(), firstThing);
        Frames(3);
        EXPECT_FALSE(IsShown(note)) << note;
    };

    Open<CMainPackDlg>();
    expectNoteUntil("mainpack/case/none", 3001);
    Open<CEquipDlg>().InitData(CEquipDlg::Skills);
    expectNoteUntil("equip/case/equiplist/empty", 5121);
    Open<CEquipSaleDlg>().InitData(CEquipSaleDlg::Sell, 0, 0, 0);
    expectNoteUntil("equipsale/case/equiplist/empty", 4001);
    Open<CHeroDlg>().ShowSoulTab();
    expectNoteUntil("military/case/none", 6101);
    Open<CHeroSelectDlg>().InitData(CHeroSelectDlg::SellHeroes, nullptr, nullptr);
    expectNoteUntil("militarychoose/case/none", 9305);
}

}  // namespace
