#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// A row of the activity about the week, in a dialog of its own. No control opens it.
class CWeekdaysDlg : public CSingletonDialog<CWeekdaysDlg> {
public:
    CWeekdaysDlg() { m_iStyle |= StyleCentred; }
    GUI::String GetLayoutFileName() const override { return "weekdays.layout"; }
};
