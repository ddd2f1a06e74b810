#pragma once

#include <optional>

#include "game/home/shared/PaneBaseObjectUnit.h"

class CHero;
class CHeroSelectDlg;

// A row of the hero chooser: a hero or a stack of souls, with a check box. The row can be checked
// before its windows are loaded.
class BaseObjectSelectItemUnit : public PaneBaseObjectUnit {
public:
    BaseObjectSelectItemUnit(const CBaseObject* object, int64_t index, CHeroSelectDlg& chooser);

    // To be called before the row is added to the list.
    void SetHeroSaleValue(int64_t souls) { m_saleValue = souls; }
    void MarkAsChosen() { m_checked = m_chosenBefore = true; }

    bool IsChecked() const { return m_checked; }
    void SetChecked(bool checked);  // tells the chooser of a change, as a tap does
    GUI::Window* GetCheckBox() const { return Child("militarychooseitem/check"); }

    void InitSelf() override;

private:
    void ShowHero(const CHero& hero);
    void ShowSouls(const CSoulItem& souls);
    int StandingOf(const CHero& hero) const;
    void HandleCheckBtn();
    void HandleBodyClicked() { SetChecked(!m_checked); }

    CHeroSelectDlg& m_chooser;
    const int m_mode;
    bool m_checked = false;
    bool m_chosenBefore = false;
    std::optional<int64_t> m_saleValue;
};
