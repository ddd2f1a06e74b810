#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// A row of the week's activity, as a notice of its own. No control opens it.
class CWeekdaysDlg : public CSingletonDialog<CWeekdaysDlg> {
public:
    CWeekdaysDlg() { m_iStyle |= StyleCentred; }
    GUI::String GetLayoutFileName() const override { return "weekdays.layout"; }
};
