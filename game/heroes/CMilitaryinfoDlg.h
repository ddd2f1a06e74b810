#pragma once

#include <array>

#include "game/shell/ui/CSingletonDialog.h"

class CHero;
struct STujianItemInfo;

// The card of an entry of the catalogue, which shows the hero at level 1.
class CMilitaryinfoDlg : public CSingletonDialog<CMilitaryinfoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militaryinfo.layout"; }

    void InitData(STujianItemInfo* info);

protected:
    void OnCreate() override;

private:
    void ShowStats(const CHero& hero);
    void ShowQuality(CHero& hero);
    void HandleMilitaryinfo_mid_evolutionBtnClicked();  // the previous entry
    void HandleMilitaryinfo_mid_energyBtnClicked();     // the next entry
    void HandleMilitaryinfo_mid_leaveBtnClicked();

    int m_index = -1;  // STujianItemInfo::index of the shown entry
    std::array<GUI::Window*, 3> m_stars{};
};
