#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The status bar at the top of the screen: the role's name, level, money and stamina.
class CTopControlDialog : public CSingletonDialog<CTopControlDialog> {
public:
    GUI::String GetLayoutFileName() const override { return "topcontrol.layout"; }

    void InitData();                // writes all anew
    void ShowInfoWnd(bool shown);   // screens that need the room hide it
    void ShowMsgFree(bool shown);   // the mark for mail
    void ShowChengjiu(bool shown);  // the mark for achievements
    void showNewGuide();
};
