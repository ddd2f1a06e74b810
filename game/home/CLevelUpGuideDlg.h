#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace Vendrake {
class IEffect;
}

// Lies over the level-up notice when the level opens something, and points at the button that
// leads there. It keeps other touches away until the player insists.
class CLevelUpGuideDlg : public CSingletonDialog<CLevelUpGuideDlg> {
public:
    CLevelUpGuideDlg();
    GUI::String GetLayoutFileName() const override { return "levelupguide.layout"; }

    bool FilterTouch(unsigned message, int x, int y);  // true when the windows shall not hear of it
    static bool isClickRect(int x, int y);
    void onMouseUpJuqing() { OnClose(); }
    void Refresh();  // keeps it in front

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    int m_nMissCount = 0;
    Vendrake::IEffect* m_pRing = nullptr;
};
