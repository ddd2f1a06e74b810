/*
 * Lets the player tick the heroes who fight beside the captain, and sends all ticked ones in a
 * single request on OK. The selection lives only in the check boxes of the rows. Each change of a
 * box comes back to SetSelected(), which undoes it when the limit is passed.
 */
#include "game/heroes/troop/ChooseTeamMatesDlg.h"

#include <algorithm>

#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"

namespace {

constexpr int TooManyMessage = 429;

}  // namespace

void ChooseTeamMatesDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("XuanZeDuiYuan/case/imageback/back", &ChooseTeamMatesDlg::HandleBack);
    OnClick("XuanZeDuiYuan/case/imageback/Ok", &ChooseTeamMatesDlg::HandleOK);
    On(MainRole().m_eventFrame, &ChooseTeamMatesDlg::run);
    On(MainRole().m_eventHeroChange, &ChooseTeamMatesDlg::RefreshPane);
    RefreshPane();
}

void ChooseTeamMatesDlg::RefreshPane() {
    m_list.Refresh(Child("XuanZeDuiYuan/case/imageback/haoyoulist/scrolllist"), TeamList::Mates);
}

void ChooseTeamMatesDlg::SetSelected(int64_t index) {
    // One place belongs to the captain. If GetCurMaxBattleHeroNum() returns 3, the limit is min(4,
    // 2) = 2, and a third tick is taken back.
    const int limit = std::min(MostMates, MainRole().GetCurMaxBattleHeroNum() - 1);
    if (m_list.CountChecked() <= limit) return;
    ShowTip(TooManyMessage);
    for (TeamMemberItem* row : m_list.GetRows())
        if (row->GetIndex() == index) row->SetChecked(false);
}

void ChooseTeamMatesDlg::HandleOK() {
    dravel::gsp::hero::CAddMember request;
    // The keys go out in the order of the rows. With no box ticked, the request is still sent,
    // with an empty list.
    for (const TeamMemberItem* row : m_list.GetRows())
        if (row->IsChecked() && row->GetObject()) request.heroKeys.push_back(row->GetKey());
    SendToServer(request);
    HandleBack();
}

void ChooseTeamMatesDlg::HandleBack() {
    OnClose();
    Show<CMainInterfaceNewDlg>();
}
