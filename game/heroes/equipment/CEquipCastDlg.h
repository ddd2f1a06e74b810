#pragma once

#include "game/heroes/equipment/Equipment.h"
#include "game/shell/ui/CSingletonDialog.h"

// One of the two pieces of a recast. Without a piece only its cell shows, which the player taps to
// choose one.
class EquipCastItemUnit : public EquipStrongItemUnit {
public:
    GUI::Window* levelLabel = nullptr;

    void Reset() const { InitUnit(nullptr); }
    void InitUnit(const CItem* item) const;
};

// Recasts a piece of equipment, with a second one of its kind or with an iron.
class CEquipCastDlg : public CSingletonDialog<CEquipCastDlg> {
public:
    CEquipCastDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "equipcast.layout"; }

    void InitData(int itemKey, int materialKey, int enterWay);  // 0: it picks a material itself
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
    int64_t m_llLastClick = 0;  // by the server's clock
};
