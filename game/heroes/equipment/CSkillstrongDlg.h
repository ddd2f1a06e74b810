#pragma once

#include <vector>

#include "game/heroes/equipment/Equipment.h"
#include "game/shell/ui/CSingletonDialog.h"

// Raises a skill's level with other skills as material.
class CSkillstrongDlg : public CSingletonDialog<CSkillstrongDlg> {
public:
    CSkillstrongDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "skillstrong.layout"; }

    static constexpr size_t MostMaterials = 6;

    // For a hero's own skill, `key` is the hero's key. If the player came from the hero's card,
    // `extra` is the mode in which the card opens again.
    void InitData(int enterWay, int key, const std::vector<int>& materials, int extra);
    void RefreshData();
    void Reset();

protected:
    void OnCreate() override;

private:
    const CSkillItem* FindSkill() const;
    void ShowMaterials();
    void ShowProgress(const CSkillItem& skill);
    void ShowTable(const CSkillItem& skill);
    void HandleChooseMaterials();
    void HandleOkBtnClicked();
    void HandleCancelBtnClicked();

    SkillStrongItemUnit m_unit;
    int m_iKey = 0;
    bool m_bBound = false;  // whether the skill is a hero's own
    std::vector<int> m_vecMaterials;
    int m_iExtra = 0;
};
