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

    // With what the value and the partner are.
    enum Mode {
        Sell = 1,            // the list's tab
        Wear,                // a place on the body; the hero's key
        RecastMaterial,      // the key of what is recast; that dialog's enter way
        CarrySkill,          // a place among the hero's skills; the hero's key
        SkillMaterials,      // the skill's key; that dialog's enter way
        HeroSkillMaterials,  // the hero's key; that dialog's enter way
        Trade                // a bag; the trade
    };

    // The extra value is handed back to the opener. A trade takes only items of the base ids.
    void InitData(Mode mode, int value, int partner, int extra,
                  const std::vector<int>& baseIds = {});
    void RefreshData();
    void SelectItems(const std::vector<int>& keys);  // of the rows that are shown
    void SelectItem(EquipSaleItemUnit& row);         // which has just been checked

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
    int m_iMode = 0;  // none until InitData
    int m_iValue = 0;
    int m_iPartner = 0;
    int m_iExtra = 0;
    std::vector<int> m_vecBaseIds;
};
