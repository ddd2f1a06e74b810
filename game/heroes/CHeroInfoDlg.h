#pragma once

#include <array>

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// The card of one hero, with the values that the hero had when the card opened. The mode, which is
// kept in m_iEnterWay, decides which buttons the card has and where its button "Back" leads.
class CHeroInfoDlg : public CSingletonDialog<CHeroInfoDlg> {
public:
    CHeroInfoDlg() { m_bShowDropEffect = false; }
    GUI::String GetLayoutFileName() const override { return "militaryinformation.layout"; }

    enum Mode { FromList = 1, FromLineup, Drawn, Summoned };
    static constexpr int TenfoldDraw = 5;

    // Only the mode Drawn uses `value`: the kind of draw, which is Gold, Silver or Copper of
    // DrawKinds, or TenfoldDraw.
    void InitData(const CHero* hero, int mode, int value);

    // The layout has no controls for these.
    void HandleChuangongBtnClicked();
    void HandleShareBtnClicked();
    void HandleBindSkillClicked();

protected:
    void OnCreate() override;

private:
    void ShowHero(const CHero& hero);
    void ShowButtons(const CHero& hero);
    void LeaveIfHeroIsGone();
    void HandleCancelBtnClicked();
    void HandleChangeBtnClicked();
    void HandleXiulianBtnClicked();
    void HandleJinhuaBtnClicked();
    void HandleHeroListBtnClicked();
    void HandleDianjiangBtnClicked();
    void HandleShilianBtnClicked();

    Kept<CHero> m_hero;
    int m_value = -1;
    std::array<GUI::Window*, 3> m_stars{};
};
