#pragma once

#include <array>

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// One hero's card, as the hero was when it opened. The mode, which is its enter way, says which
// buttons it has and where it leads back to.
class CHeroInfoDlg : public CSingletonDialog<CHeroInfoDlg> {
public:
    CHeroInfoDlg() { m_bShowDropEffect = false; }
    GUI::String GetLayoutFileName() const override { return "militaryinformation.layout"; }

    enum Mode { FromList = 1, FromLineup, Drawn, Summoned };
    static constexpr int TenfoldDraw = 5;

    // After a draw, the value is its kind as it is requested, or TenfoldDraw.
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
