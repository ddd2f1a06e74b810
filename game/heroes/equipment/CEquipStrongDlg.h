/*
 * Declares a dialog that remembers its piece by key alone, so each refresh and each request has to
 * look the piece up again.
 */
#pragma once

#include "game/heroes/equipment/Equipment.h"
#include "game/shell/ui/CSingletonDialog.h"

// Enhances a piece of equipment once, or as often as possible.
class CEquipStrongDlg : public CSingletonDialog<CEquipStrongDlg> {
public:
    CEquipStrongDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "equipstrong.layout"; }

    void InitData(int itemKey, int enterWay);
    void RefreshData();

protected:
    void OnCreate() override;

private:
    void ShowTable(const CEquipItem& piece);
    void Enhance(bool oneClick);
    void HandleCancelBtnClicked();

    EquipStrongItemUnit m_unit;
    // 0 until InitData() sets it.
    int m_iItemKey = 0;
};
