#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Snatches fragments from other players, and composes them.
class CFragmentDlg : public CSingletonDialog<CFragmentDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "suipiannew.layout"; }
};
