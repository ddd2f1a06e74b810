#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "protocols/Role.h"

// Shows a player and his troop, above the screen that has requested them.
class CLookDlg : public CSingletonDialog<CLookDlg> {
public:
    CLookDlg();
    GUI::String GetLayoutFileName() const override { return "look.layout"; }

    void InitData(const dravel::gsp::SWatchRole& role);

protected:
    void OnCreate() override;

private:
    void EmptyPlace(int place);
    void ShowPlace(int place, const dravel::gsp::WatchTroopInfo& troop);
    void HandleInvite();
    void HandleMessage();

    dravel::gsp::SWatchRole m_role;
};
