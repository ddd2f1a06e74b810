#pragma once

#include "game/heroes/troop/TeamMemberItem.h"
#include "game/shell/ui/CSingletonDialog.h"

// Chooses the captain's mates.
class ChooseTeamMatesDlg : public CSingletonDialog<ChooseTeamMatesDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "XuanZeDuiYuan.layout"; }

    void RefreshPane();
    void run() { m_list.AddNext(); }
    // Called when the box of a row has changed. Clears it again when too many are checked.
    void SetSelected(int64_t row);
    bool checkIsSelectedable() const { return m_list.CountChecked() < MostMates; }
    void initData() {}

protected:
    void OnCreate() override;

private:
    static constexpr int MostMates = 4;

    void HandleOK();
    void HandleBack();

    TeamList m_list;
};
