#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace Vendrake {
class IEffect;
}

// Lies over a level-up notice that has a go button, and points at this button. It blocks touches
// elsewhere, but closes when there are too many of them.
class CLevelUpGuideDlg : public CSingletonDialog<CLevelUpGuideDlg> {
public:
    CLevelUpGuideDlg();
    GUI::String GetLayoutFileName() const override { return "levelupguide.layout"; }

    bool FilterTouch(unsigned message, int x, int y);  // true keeps the message from the windows
    static bool isClickRect(int x, int y);
    void onMouseUpJuqing() { OnClose(); }
    void Refresh();  // keeps the dialog in front

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    int m_nMissCount = 0;
    Vendrake::IEffect* m_pRing = nullptr;
};
