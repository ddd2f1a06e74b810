#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// Lets the player choose heroes, for whichever screen needs some.
class CHeroSelectDlg : public CSingletonDialog<CHeroSelectDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarychoose.layout"; }

    enum Mode {
        TroopPlace = 3,
        EditorPlace = 4,
        OneVice = 7,
        TwoVices = 8,
        TimeTask = 9,
        Exchange = 10
    };

    void InitData(Mode mode, const CHero* heroA, const CHero* heroB);
    void InitTroopData(Mode mode, int place, const CHero* heroA, const CHero* heroB);
    void InitSoulData(Mode mode);
    void InitHeroTimeTaskData(Mode mode, int taskId, int place);  // places count from 1
    void InitHeroExchangeData(Mode mode, int tradeId, int evolution,
                              const std::vector<int>& baseIds);
};
