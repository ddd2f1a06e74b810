/*
 * Fills nine numbered cells with the heroes whose keys InitData() receives. OnCreate() already
 * fills them once, while the list of keys is still empty, so the cells start out empty.
 */
#include "game/heroes/CHeroShowDlg.h"

#include "game/home/shared/Screens.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "GUI/include/elements/ItemCell.h"

void CHeroShowDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("Root/back/confirm/in", &CHeroShowDlg::ConfirmHandleClick);
    FillCells();
}

void CHeroShowDlg::InitData(const std::list<int32_t>& keys) {
    m_shownKeys = keys;
    FillCells();
    GetWindow()->setAlwaysOnTop(true);
}

void CHeroShowDlg::FillCells() {
    constexpr int Cells = 9;
    CMainRoleDataManager& role = MainRole();
    auto key = m_shownKeys.begin();
    for (int number = 1; number <= Cells; ++number) {
        auto* const cell = Child<GUI::ItemCell>("Root/back/" + std::to_string(number));
        // The key is used up even if its hero no longer exists, so that cell stays empty and the
        // others keep their order. Keys after the ninth are ignored.
        const CHero* const hero =
            key == m_shownKeys.end() ? nullptr : role.GetHeroColumn().GetHeroByKey(*key++);
        if (hero)
            SetItemCellAttr(cell, hero->m_nID,
                            role.getColorWithCamp(hero->getCamp(), hero->m_nColor), 0);
        else
            ShowEmptyCell(cell);
    }
}
