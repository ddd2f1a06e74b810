#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The game master's console. Every line is sent to the server. The game itself also carries out
// "info", "//setfps" and "//showfps".
class CGMDialog : public CSingletonDialog<CGMDialog> {
public:
    GUI::String GetLayoutFileName() const override { return "gm.layout"; }

    void HandleOKBtnClicked();

protected:
    void OnCreate() override;
};
