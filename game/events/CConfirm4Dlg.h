#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Shows what a hero gains by a task of the training hall. It lies over the hall, which stays open.
class CConfirm4Dlg : public CSingletonDialog<CConfirm4Dlg> {
public:
    CConfirm4Dlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "confirm4.layout"; }

    void Init(int heroKey, int taskId);

protected:
    void OnCreate() override;
};
