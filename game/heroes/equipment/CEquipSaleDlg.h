#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

class CItem;
class EquipSaleItemUnit;

// Lets the player choose equipment or skills: to sell, to wear, as material or for a trade.
class CEquipSaleDlg : public CSingletonDialog<CEquipSaleDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "equipsale.layout"; }

    // The mode decides what `value` and `partner` of InitData() mean.
    enum Mode {
        Sell = 1,        // value: the tab for EquipmentOfTab(); partner: not used
        Wear,            // value: 1 weapon, 2 armour, 3 horse; partner: the hero's key
        RecastMaterial,  // value: the piece's key; partner: CEquipCastDlg's m_iEnterWay
        CarrySkill,      // value: index in Troop::skillKeys, or beyond its end for a free place;
                         // partner: the hero's key
        SkillMaterials,  // value: the skill's key; partner: CSkillstrongDlg's m_iEnterWay
        HeroSkillMaterials,  // value: the hero's key; partner: CSkillstrongDlg's m_iEnterWay
        Trade                // value: a bag; partner: id of the trade
    };

    // The modes for skill materials hand `extra` back to CSkillstrongDlg; the other modes ignore
    // it. A trade takes only items whose id is in `baseIds`.
    void InitData(Mode mode, int value, int partner, int extra,
                  const std::vector<int>& baseIds = {});
    void RefreshData();
    // Loads the rows up to these items, and ticks them.
    void SelectItems(const std::vector<int>& keys);
    void SelectItem(EquipSaleItemUnit& row);  // called when the row has been checked

protected:
    void OnCreate() override;

private:
    bool ChoosesMaterials() const;
    std::vector<CItem*> GetCandidates() const;
    bool IsListed(const CItem& item) const;
    bool IsForFreePlace() const;
    std::vector<EquipSaleItemUnit*> GetCheckedRows() const;
    void SellChecked() const;
    void SendChoice(int key) const;
    void HandleOkBtnClicked();
    void OperClose(const std::vector<int>& chosen);

    ItemUnitPane m_list;
    int m_iMode = 0;  // 0 until InitData()
    int m_iValue = 0;
    int m_iPartner = 0;
    int m_iExtra = 0;
    std::vector<int> m_vecBaseIds;
};
