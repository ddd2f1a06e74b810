#pragma once

#include "game/heroes/equipment/Equipment.h"
#include "game/shell/ui/CSingletonDialog.h"

// The windows for one of the two pieces of a recast. Without a piece, only the cell is visible.
class EquipCastItemUnit : public EquipStrongItemUnit {
public:
    GUI::Window* levelLabel = nullptr;

    void Reset() const { InitUnit(nullptr); }
    void InitUnit(const CItem* item) const;
};

// Recasts a piece of equipment. This needs a second piece of its kind, or a recast iron, which is
// an item.
class CEquipCastDlg : public CSingletonDialog<CEquipCastDlg> {
public:
    CEquipCastDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "equipcast.layout"; }

    // With a `materialKey` of 0, the dialog picks a spare piece itself, if there is one.
    void InitData(int itemKey, int materialKey, int enterWay);
    void RefreshData();
    void ResetEquipUseKey();

protected:
    void OnCreate() override;

private:
    void ShowMaterial();
    void ShowTable(const CEquipItem& piece);
    void ShowProgress(const CEquipItem& piece);
    void HandleChooseMaterial();
    void HandleIronBtnClicked();
    void HandleOkBtnClicked();
    void HandleCancelBtnClicked();

    EquipCastItemUnit m_pieceUnit;
    EquipCastItemUnit m_materialUnit;
    int m_iItemKey = 0;
    int m_iMaterialKey = 0;
    bool m_bUseIron = false;
    // Time of the last tap on "OK" that sent a request, in milliseconds of the server's clock.
    int64_t m_llLastClick = 0;
};
