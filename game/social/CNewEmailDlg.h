#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The role's mail. Its enter way is the screen to go back to.
class CNewEmailDlg : public CSingletonDialog<CNewEmailDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "email.layout"; }

    enum EnterWay { FromElsewhere, FromStage, FromLadder, FromHome };
};
