#pragma once

#include "game/heroes/equipment/Equipment.h"
#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// The card of a piece of equipment or a skill, with buttons that improve or replace it. It closes
// when the role loses the item.
class CEquipTipsDlg : public CSingletonDialog<CEquipTipsDlg> {
public:
    CEquipTipsDlg();
    GUI::String GetLayoutFileName() const override { return "equiptips.layout"; }

    void InitData(const CItem* item, EquipEnterWay way, int extra);

    void HandleStrongBtnClicked();
    void HandleCastBtnClicked();
    void HandleChangeBtnClicked();

protected:
    void OnCreate() override;

private:
    const CItem* FindItem() const;
    void Refresh();
    void RefreshEquipItemInfo(const CEquipItem& piece);
    void RefreshSkillItemInfo(const CSkillItem& skill);
    void ShowKind(const char* image);
    void ShowRow(int row, const GUI::String& label, const GUI::String& value);

    bool m_hasItem = false;  // whether InitData() got an item; stays true when the item goes
    Kept<CItem> m_item;
    // The hero whose own skill is shown, otherwise null. Such a skill is in no bag, so it is found
    // through its hero.
    Kept<CHero> m_owner;
    int m_iExtra = 0;
};
