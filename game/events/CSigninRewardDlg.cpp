/*
 * Requests the sign-in rewards and splits them into a daily and a cumulative list, one for each
 * tab. Opening the dialog, a change of a tab's selection and a new day all send the same request.
 * OnRewards() sorts the answer into the two lists, and Refresh() fills the pane with the list of
 * the selected tab.
 */
#include "game/events/CSigninRewardDlg.h"

#include "config/task.h"
#include "game/events/DayRewardUnit.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/GroupButton.h"

using namespace dravel::gsp;

namespace {

constexpr const char* List = "signinreward/case/rewardlist";
constexpr const char* DailyTab = "signinreward/dayBtn";
constexpr const char* CumulativeTab = "signinreward/leijiBtn";

class CSigninRewardItemDlg : public DayRewardUnit {
public:
    CSigninRewardItemDlg(int64_t index, const task::DengluActivity& day)
        : DayRewardUnit(index, "signinrewarditem"), m_day(day) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        // Both buttons lead to the same request, which carries just the day's id.
        for (const char* button : {"signinrewarditem/buy", "signinrewarditem/use"})
            OnClick(button, &CSigninRewardItemDlg::HandleSigninRewardItemDlgBuLingClicked);
        // A price below 1 means that there is nothing to pay, so the panel with the price is
        // hidden.
        Child("signinrewarditem/castpanel")->setVisible(m_day.price >= 1);
        SetNumber(Child("signinrewarditem/price"), m_day.price);
        const auto& record = task::GetcsigninconfigTableInstance().getRecorder(m_day.id);
        ShowDay(record.itemId, record.desc, m_day.state);
    }

    // A missed day's reward is bought with the request that claims a reward.
    void HandleSigninRewardItemDlgBuLingClicked() { HandleSigninRewardItemDlgClicked(); }

    void HandleSigninRewardItemDlgClicked() {
        task::CGetDengluActivityReward request;
        request.id = m_day.id;
        SendAndWait(request);
    }

private:
    // A copy, because OnRewards() clears both lists before Refresh() replaces the rows.
    const task::DengluActivity m_day;
};

}  // namespace

void CSigninRewardDlg::OnCreate() {
    CDialog::OnCreate();
    m_pane.SetPane(Child(List));
    uint32_t id = 0;
    for (const char* name : {DailyTab, CumulativeTab}) {
        // The increment comes first, so the tabs get the ids 1 and 2.
        auto* const tab = MakeTab(Child<GUI::GroupButton>(name), ++id);
        On(tab, GUI::GroupButton::EventSelectStateChanged, &CSigninRewardDlg::HandleClickEvent);
    }
    Child(CumulativeTab)->hide();
    On(&CSigninRewardDlg::OnRewards);
    On(MainRole().m_eventDayChange, [] { SendToServer(task::CGetDengluActivity()); });
    HandleClickEvent();
}

void CSigninRewardDlg::HandleClickEvent() {
    // Empties the pane at once, so that the rows of the former tab do not stay until the answer
    // arrives.
    m_pane.ClearPane();
    SendToServer(task::CGetDengluActivity());
}

void CSigninRewardDlg::OnRewards(const task::SGetDengluActivity& message) {
    m_daily.clear();
    m_cumulative.clear();
    for (const task::DengluActivity& day : message.days) {
        const auto& record = task::GetcsigninconfigTableInstance().getRecorder(day.id);
        // A needtime of 0 puts the day into the daily list, 3 into the cumulative one. Days
        // without a record, whose id reads -1, are dropped.
        if (record.id != -1) (record.needtime < 1 ? m_daily : m_cumulative).push_back(day);
    }
    Refresh();
}

void CSigninRewardDlg::Refresh() {
    const bool isDaily = Child<GUI::GroupButton>(DailyTab)->isSelected();
    const std::vector<task::DengluActivity>& days = isDaily ? m_daily : m_cumulative;
    m_pane.Fill<CSigninRewardItemDlg>(days);
    size_t lastClaimable = 0;
    for (size_t row = 0; row < days.size(); ++row)
        if (days[row].state == task::ClaimStates::Open) lastClaimable = row;
    // Only the daily list scrolls. A result of 0 means the first row or no open reward, and
    // neither needs scrolling.
    if (isDaily && lastClaimable > 0) m_pane.ScrollTo(lastClaimable);
}
