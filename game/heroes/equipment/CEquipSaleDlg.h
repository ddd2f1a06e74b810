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

    // What `value` and `partner` of InitData() mean depends on the mode:
    enum Mode {
        Sell = 1,            // the list's tab; not used
        Wear,                // a place on the body; the hero's key
        RecastMaterial,      // key of the piece to recast; the recast dialog's m_iEnterWay
        CarrySkill,          // a place among the hero's skills; the hero's key
        SkillMaterials,      // the skill's key; the skill dialog's m_iEnterWay
        HeroSkillMaterials,  // the hero's key; the skill dialog's m_iEnterWay
        Trade                // a bag; id of the trade
    };

    // `extra` is handed back to the skill dialog; other modes ignore it. A trade takes only items
    // with one of the base ids.
    void InitData(Mode mode, int value, int partner, int extra,
                  const std::vector<int>& baseIds = {});
    void RefreshData();
    void SelectItems(const std::vector<int>& keys);  // also shows the pages up to them
    void SelectItem(EquipSaleItemUnit& row);         // called when the row has been checked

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
