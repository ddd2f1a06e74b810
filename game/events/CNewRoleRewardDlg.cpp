/*
 * Requests the rewards of a new role, shows a row for each one that has a record, and starts a
 * step of the guide at the first row. That step needs both the rows and the end of the opening
 * effect, which can come in either order. So OnRewards() and HandleCreateEffectEnd() both call
 * StartGuide(), and m_hasOpened tells the former whether the effect is over.
 */
#include "game/events/CNewRoleRewardDlg.h"

#include "config/task.h"
#include "game/events/DayRewardUnit.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

constexpr const char* List = "newrolereward/case/rewardlist";

class CNewRoleRewardItemDlg : public DayRewardUnit {
public:
    CNewRoleRewardItemDlg(int64_t index, const task::rookieActivity& reward)
        : DayRewardUnit(index, "newrolerewarditem"), m_reward(reward) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        OnClick(GetClaimButton(), &CNewRoleRewardItemDlg::HandleGetRewardItemDlgClicked);
        const auto& record = task::GetCRookieConfigTableInstance().getRecorder(m_reward.id);
        ShowDay(record.itemId, record.desc, m_reward.state);
    }

    void HandleGetRewardItemDlgClicked() {
        FinishGuideStepIfDue(GuideClaim);
        task::CGetRookieActivityAward request;
        request.id = m_reward.id;
        SendAndWait(request);
    }

private:
    // A copy, because OnRewards() clears m_rewards while the old rows still exist.
    const task::rookieActivity m_reward;
};

}  // namespace

void CNewRoleRewardDlg::OnCreate() {
    CDialog::OnCreate();
    m_pane.SetPane(Child(List));
    On(&CNewRoleRewardDlg::OnRewards);
    On(MainRole().m_eventDayChange, &CNewRoleRewardDlg::HandleClickEvent);
    HandleClickEvent();
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd,
           &CNewRoleRewardDlg::HandleCreateEffectEnd);
    TakeNews(NewsIds::Rewards);
}

void CNewRoleRewardDlg::HandleClickEvent() {
    SendToServer(task::CGetRookieActivity());
}

void CNewRoleRewardDlg::OnRewards(const task::SGetRookieActivity& message) {
    m_rewards.clear();
    // Drops rewards without a record, because each row reads its item and text from that record.
    for (const task::rookieActivity& reward : message.rewards)
        if (task::GetCRookieConfigTableInstance().hasRecorder(reward.id))
            m_rewards.push_back(reward);
    Refresh();
    if (m_hasOpened) StartGuide();
}

void CNewRoleRewardDlg::Refresh() {
    m_pane.Fill<CNewRoleRewardItemDlg>(m_rewards);
    // The last open reward wins: with the states Taken, Open, Open the pane scrolls to row 2.
    for (size_t row = 0; row < m_rewards.size(); ++row)
        if (m_rewards[row].state == task::ClaimStates::Open) m_lastClaimable = row;
    if (m_lastClaimable > 0) m_pane.ScrollTo(m_lastClaimable);
}

void CNewRoleRewardDlg::HandleCreateEffectEnd() {
    m_hasOpened = true;
    StartGuide();
}

void CNewRoleRewardDlg::StartGuide() {
    if (!IsGuideStepDue(GuideClaim) || m_pane.GetUnits().empty()) return;
    // A first reward that is already taken leaves nothing to point at, so both steps are skipped
    // and the main dialog's guide takes over.
    if (m_rewards.front().state == task::ClaimStates::Taken) {  // the player was ahead of the guide
        SkipGuideSteps({GuideClaim, GuideRewardCard});
        return IfOpen(&CMainControlDlg::fubenGuide);
    }
    // The cast relies on Refresh(), which fills the pane with CNewRoleRewardItemDlg only.
    const auto& first = static_cast<const DayRewardUnit&>(*m_pane.GetUnits().front());
    StartGuideStep(GuideClaim, GetWindow(), first.GetClaimButton());
}
