/*
 * Shows the rows of rewards, the total and a countdown for the charge activity. The server's
 * message makes the dialog visible and fills it through onRefresLeijiItem(), which stores the end
 * time that onRefresLeijiTime() reads each frame.
 */
#include "game/events/CLeijiChongzhiDlg.h"

#include "config/task.h"
#include "game/events/CEventDlg.h"
#include "game/events/Milestones.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"

using namespace dravel::gsp;

namespace {

// Looks and works like a row of CEventDlg's panel for topping up.
class CSumChargeitemUnit : public CSumaddcashitemUnit {
public:
    using CSumaddcashitemUnit::CSumaddcashitemUnit;

    void Claim() override { HandleCSumChargeitem_buyBtnClicked(); }
    // The class name in the call is needed: a plain Claim() would reach the override above, which
    // calls this function again without end.
    void HandleCSumChargeitem_buyBtnClicked() { CSumaddcashitemUnit::Claim(); }
};

}  // namespace

void CLeijiChongzhiDlg::OnCreate() {
    CEventDlg::CloseDialog();  // some windows of both dialogs have the same names
    CDialog::OnCreate();
    m_pane.SetPane(Child("event/case/addcash/scroll"));
    On(MainRole().m_eventFrame, &CLeijiChongzhiDlg::onRefresLeijiTime);
    On(MainRole().m_eventDayChange, [] { SendToServer(task::CRequestChargeActivity()); });
    On([this](const task::SSendChargeActivity& message) {
        SetVisible(true);
        onRefresLeijiItem(message.activity);
    });
}

void CLeijiChongzhiDlg::onRefresLeijiItem(const task::ChargeActivityView& view) {
    const auto& record = task::GetcchargeconfigTableInstance().getRecorder(1);
    if (record.id == -1) return;
    // Set only after the record was found, so without a record the countdown does not start.
    m_endTime = view.endTime;
    ListMilestones<CSumChargeitemUnit>(m_pane, record, view);
    SetNumber(Child("event/case/addcash/deadline1"), view.total);
    Child("event/case/addcash/deadlinetext11")->setText(record.text);
    // Shows the countdown at once instead of with the next frame.
    onRefresLeijiTime();
}

void CLeijiChongzhiDlg::onRefresLeijiTime() {
    if (m_endTime) m_deadline.Show(Child("event/case/addcash/deadline"), *m_endTime);
}
