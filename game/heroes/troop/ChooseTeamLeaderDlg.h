#pragma once

#include "game/heroes/troop/TeamMemberItem.h"
#include "game/shell/ui/CSingletonDialog.h"

// Chooses the troop's captain.
class ChooseTeamLeaderDlg : public CSingletonDialog<ChooseTeamLeaderDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "XuanZeDuiZhang.layout"; }

    void RefreshPane();
    void run() { m_list.AddNext(); }
    void SetSelected(int64_t row);  // sends the choice and closes the dialog
    void initData() {}

protected:
    void OnCreate() override;

private:
    void HandleBack();

    TeamList m_list;
    bool m_bChosen = false;
};
