#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The game master's console. Every line goes to the server; "info", "//setfps" and "//showfps" also
// do something here.
class CGMDialog : public CSingletonDialog<CGMDialog> {
public:
    GUI::String GetLayoutFileName() const override { return "gm.layout"; }

    void HandleOKBtnClicked();

protected:
    void OnCreate() override;
};
