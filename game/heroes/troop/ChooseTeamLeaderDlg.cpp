/*
 * Lets the player pick one hero from a scrolling list as the troop's captain. A rebuild of the
 * list adds the troop's heroes at once, and each frame event then asks the list for one more row.
 * The first choice is sent to the server, and the dialog gives way to the main interface.
 */
#include "game/heroes/troop/ChooseTeamLeaderDlg.h"

#include <utility>

#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"

void ChooseTeamLeaderDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("XuanZeDuiZhang/case/imageback/back", &ChooseTeamLeaderDlg::HandleBack);
    On(MainRole().m_eventFrame, &ChooseTeamLeaderDlg::run);
    On(MainRole().m_eventHeroChange, &ChooseTeamLeaderDlg::RefreshPane);
    RefreshPane();
}

void ChooseTeamLeaderDlg::RefreshPane() {
    m_list.Refresh(Child("XuanZeDuiZhang/case/imageback/haoyoulist/scrolllist"), TeamList::Captain);
}

void ChooseTeamLeaderDlg::SetSelected(int64_t index) {
    if (std::exchange(m_bChosen, true)) return;  // SetChecked() below may call this function again
    for (TeamMemberItem* row : m_list.GetRows()) {
        row->SetChecked(row->GetIndex() == index);
        // Other rows stop here with their boxes cleared, so only the chosen row can send a
        // request.
        if (row->GetIndex() != index || !row->GetObject()) continue;
        dravel::gsp::hero::CAddCaptain request;
        request.heroKey = row->GetKey();
        SendToServer(request);
    }
    HandleBack();
}

void ChooseTeamLeaderDlg::HandleBack() {
    OnClose();
    Show<CMainInterfaceNewDlg>();
}
