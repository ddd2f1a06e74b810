/*
 * Declares a dialog that shows one of two pages in the same list; InitData() must choose the page
 * before Refresh() fills anything.
 */
#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

// The role's equipment, or its skills.
class CEquipDlg : public CSingletonDialog<CEquipDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "equip.layout"; }

    // Starts at 1, which leaves 0 for a dialog without a page.
    enum Page { Equipment = 1, Skills };

    void InitData(Page page);
    void Refresh();
    void SetScrollablePaneByItemKey(int key);

protected:
    void OnCreate() override;

private:
    void CreateTabs();
    void HandleSelectTab(const GUI::WindowEventArgs& e);

    ItemUnitPane m_list;
    int m_iPage = 0;  // 0 until InitData()
    GUI::String m_equipmentInfo;
};
