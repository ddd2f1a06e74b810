/*
 * Requests the activities and shows the answer as a strip of icons with one open panel. Init()
 * sends the request, and ShowActivities() takes the answer: it updates the strip through
 * TakeNewDay() after a change of day, or else rebuilds it with SetActivits(). Both lead to
 * OpenActivity(), which looks up the activity's type in Panels and runs that entry's init
 * function; Refresh() then runs its tick. These functions share m_nOpenRow, an index into the
 * strip, which therefore has to be reset when the strip is rebuilt.
 */
#include "game/events/CEventDlg.h"

#include <algorithm>
#include <utility>

#include "config/item.h"
#include "config/task.h"
#include "game/events/CLeijiChongzhiDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

constexpr int SignedInMessage = 210;

// The row that each type of news marks. Row 3, the week, never has news.
constexpr struct {
    int type;
    int row;
} MarkedRows[] = {{1, 0}, {2, 1}, {3, 2}, {4, 4}, {6, 5}, {7, 6}};

// An activity, and its icon in the strip.
class ActivityUnit : public PaneItemUnit {
public:
    ActivityUnit(int row, std::unique_ptr<CBaseEvent> activity)
        : PaneItemUnit(row, "eventitem.layout", true), m_pEvent(std::move(activity)) {
        auto* const cell = Child<GUI::ItemCell>("eventitem/item");
        // The handler keeps the row number from construction, so a unit must stay in the row it
        // was created for.
        OnClick(cell, [row] { IfOpen(&CEventDlg::OpenActivity, row); });
        // Reads m_pEvent, because the parameter `activity` is empty after the move.
        if (const item::citemattr* const icon = FindItemRecord(m_pEvent->m_nIcon))
            SetFormationItemCellAttr(cell, icon->icon, icon->color, 0);
        else
            SetFormationItemCellAttr(cell, nullptr);
        SetMarked(false);
    }

    void SetMarked(bool marked) { Child("eventitem/item/Nimg")->setVisible(marked); }
    void SetOpen(bool open) { Child<GUI::ItemCell>("eventitem/item")->SetSelected(open); }

    const std::unique_ptr<CBaseEvent> m_pEvent;
};

// The cast holds only while the strip contains nothing but ActivityUnit. Callers rely on null for
// a row that does not exist, such as -1.
ActivityUnit* RowOf(const ItemStrip& rows, int row) {
    return static_cast<ActivityUnit*>(rows.GetUnit(row));
}

std::vector<int> IdsOf(const std::vector<task::ActivityInfo>& activities) {
    std::vector<int> ids;
    for (const task::ActivityInfo& info : activities) ids.push_back(info.id);
    return ids;
}

// False for null and for other types of activity too, since dynamic_cast gives null for both.
bool HasSignedIn(const CBaseEvent* activity) {
    const auto* const signIn = dynamic_cast<const CQiandaoEvent*>(activity);
    return signIn && signIn->m_claimed;
}

}  // namespace

struct CEventDlg::Panel {
    int kind;
    const char* window;
    void (CEventDlg::*init)();  // fills and shows the panel
    // Null for a panel that needs no update per frame; Refresh() tests for it.
    void (CEventDlg::*tick)();
};

// Reset() hides just the windows listed here, so a new panel needs its entry to disappear when
// another one opens. PanelOf() returns the first match, so each kind belongs here once.
const CEventDlg::Panel CEventDlg::Panels[] = {
    {task::ActivityKinds::Meals, "event/case/liangcao", &CEventDlg::InitLiangCang,
     &CEventDlg::RefreshLiangCang},
    {task::ActivityKinds::SignIn, "event/case/qiandao", &CEventDlg::InitQiandao, nullptr},
    {task::ActivityKinds::LevelGifts, "event/case/shengji", &CEventDlg::InitShengji, nullptr},
    {task::ActivityKinds::Week, "event/case/weekdays", &CEventDlg::InitWeek, nullptr},
    {task::ActivityKinds::TopUp, "event/case/addcash", &CEventDlg::InitAddCash,
     &CEventDlg::RefreshAddCash},
    {task::ActivityKinds::MonthCard, "event/case/yueka", &CEventDlg::InitYueka, nullptr},
    {task::ActivityKinds::Spending, "event/case/leijixiaohao", &CEventDlg::InitLeijixiaohao,
     &CEventDlg::RefreshLeijixiaohao},
};

const CEventDlg::Panel* CEventDlg::PanelOf(const CBaseEvent* activity) {
    for (const Panel& panel : Panels)
        if (activity && activity->m_nType == panel.kind) return &panel;
    return nullptr;
}

void CEventDlg::OnCreate() {
    CLeijiChongzhiDlg::CloseDialog();  // some windows of both dialogs have the same names
    CDialog::OnCreate();
    ShowStatusBar(true);
    m_rows.SetPane(Child<GUI::ScrollablePane>("event/case/bar/scroll"));
    CreatePanels();
    On(MainRole().m_eventFrame, &CEventDlg::Refresh);
    On(MainRole().m_eventNewsChange, &CEventDlg::ShowNews);
    On(MainRole().m_eventDayChange, &CEventDlg::ChangeDay);
    On([this](const task::SRefreshActivities& message) { RefreshActivity(message.activity); });
}

// With m_isNewDay false, TakeNewDay() refuses the answer, and ShowActivities() builds the strip
// anew.
void CEventDlg::Init() {
    Reset();
    m_isNewDay = false;
    // Forgets which activity was to open with the answer to an earlier request.
    MainRole().m_bOpensTopUp = MainRole().m_bMessageState = false;
    SendToServer(task::CRequestActivities());
}

void CEventDlg::Reset() {
    for (const Panel& panel : Panels) Child(panel.window)->hide();
    ResetPanels();
}

// --- The strip

void CEventDlg::SetActivits(const std::vector<task::ActivityInfo>& activities) {
    // Keeps the ids of activities without a row as well, because TakeNewDay() compares them with a
    // whole list.
    m_ids = IdsOf(activities);
    // With -1, OpenActivity(0) sees a change of row and clears the three lists. If a former 0
    // stayed here, the old rows would survive.
    m_nOpenRow = -1;
    m_rows.Clear();
    Reset();
    for (const task::ActivityInfo& info : activities) {
        const auto& record = task::GetceventconfigTableInstance().getRecorder(info.id);
        if (record.id == -1) return;
        std::unique_ptr<CBaseEvent> activity = CBaseEvent::Create(record.type);
        if (!activity) continue;
        activity->Init(info);
        // The count before adding is the new unit's row, so activities that were left out cause no
        // gaps.
        m_rows.Add(std::make_unique<ActivityUnit>(m_rows.GetCount(), std::move(activity)));
    }
    OpenActivity(0);
    MainRole().onCheckNotifyShow();
}

CBaseEvent* CEventDlg::GetActivity(int row) const {
    const ActivityUnit* const unit = RowOf(m_rows, row);
    return unit ? unit->m_pEvent.get() : nullptr;
}

int CEventDlg::FindRow(int id) const {
    for (int row = 0; row < m_rows.GetCount(); ++row)
        if (GetActivity(row)->m_nID == id) return row;
    return -1;
}

void CEventDlg::OpenActivity(int row) {
    Reset();
    // Reopening the same row, as RefreshActivity() and ChangeDay() do, skips this clearing.
    if (row != m_nOpenRow)
        for (ItemUnitPane* list : {&m_weekPane, &m_topUpPane, &m_spendingPane}) list->ClearPane();
    const Panel* const panel = PanelOf(GetActivity(row));
    if (!panel) return;
    // Former and new row can be the same, so deselecting has to come first.
    if (ActivityUnit* const former = RowOf(m_rows, m_nOpenRow)) former->SetOpen(false);
    RowOf(m_rows, row)->SetOpen(true);
    // Must be set before the init function runs, because GetOpen() finds the activity through it.
    m_nOpenRow = row;
    (this->*panel->init)();
}

void CEventDlg::OpenActivityByID(int id) {
    if (const int row = FindRow(id); row >= 0) OpenActivity(row);
}

void CEventDlg::RefreshActivity(const task::ActivityInfo& info) {
    if (CBaseEvent* const activity = GetActivity(FindRow(info.id))) {
        // Read before Init() overwrites the activity. The tip appears only when the state turns
        // from not signed in to signed in, not with each later refresh.
        const bool hadSignedIn = HasSignedIn(activity);
        activity->Init(info);
        if (!hadSignedIn && HasSignedIn(activity)) ShowTip(SignedInMessage);
    }
    OpenActivity(m_nOpenRow);
}

void CEventDlg::Refresh() {
    const Panel* const panel = PanelOf(GetActivity(m_nOpenRow));
    if (panel && panel->tick) (this->*panel->tick)();
}

// Refills the open panel, because the list of weekdays has to start with the new day. Removes
// NewsIds::Meal, because yesterday's meals can no longer be claimed.
void CEventDlg::ChangeDay() {
    OpenActivity(m_nOpenRow);
    setAllFlagvisible();
    TakeNews(NewsIds::Meal);
    SendToServer(task::CRequestActivities());
    // Lets TakeNewDay() accept the answer to this request, so that the player's open activity
    // stays open.
    m_isNewDay = true;
}

bool CEventDlg::TakeNewDay(const std::vector<task::ActivityInfo>& activities) {
    if (!m_isNewDay || m_rows.GetCount() == 0) return false;
    // The order counts too: {1, 2, 3} and {1, 3, 2} differ, and the strip is rebuilt.
    if (IdsOf(activities) != m_ids) {
        const CBaseEvent* const open = GetActivity(m_nOpenRow);
        // Saves the id, because SetActivits() destroys the units and with them the activity behind
        // `open`.
        const int openId = open ? open->m_nID : -1;
        SetActivits(activities);
        // If the activity is gone, FindRow() gives -1, and max() turns this into row 0.
        OpenActivity(std::max(FindRow(openId), 0));
        return true;
    }
    for (const task::ActivityInfo& info : activities) RefreshActivity(info);
    // ShowNews() only sets marks, so outdated ones have to be hidden here.
    setAllFlagvisible();
    MainRole().onCheckNotifyShow();
    return true;
}

// --- Marks for news

void CEventDlg::ShowNews() {
    for (const auto& marked : MarkedRows)
        if (MainRole().HasNews(News::Activities, marked.type)) onSetNflagWithType(marked.type);
}

void CEventDlg::onSetNflagWithType(int type) {
    // For example, type 6 marks row 5. Type 5 is not in the table and marks nothing, and a strip
    // that is too short gives null, which is skipped.
    for (const auto& marked : MarkedRows)
        if (ActivityUnit* const row = RowOf(m_rows, marked.row); row && marked.type == type)
            row->SetMarked(true);
}

void CEventDlg::setAllFlagvisible() {
    for (int row = 0; row < m_rows.GetCount(); ++row) RowOf(m_rows, row)->SetMarked(false);
}

void ClaimActivity(const aio::Protocol& claim, int news) {
    SendAndWait(claim);
    // Hides the marks of all rows, not just those for `news`; the others return when ShowNews()
    // runs again.
    IfOpen(&CEventDlg::setAllFlagvisible);
    TakeNews(news);
}

// --- Opening the dialog with an activity

void ShowTopUpActivity() {
    // Show() has to come before the flag is set, because Init() clears it. The same order matters
    // in ShowMonthCardActivity().
    Show(&CEventDlg::Init);
    MainRole().m_bOpensTopUp = true;
}

void ShowMonthCardActivity() {
    Show(&CEventDlg::Init);
    MainRole().SetMessageState(true);
}

void ShowActivities(const task::SSendActivities& list) {
    CEventDlg* const open = CEventDlg::m_sSingletonDlg;
    // After a change of day the function ends here, so neither the server's openId nor the two
    // flags move the player to another activity.
    if (open && open->TakeNewDay(list.activities)) return;
    CGameUImanager::GetInstance()->ClearAllUIDialogEnterWay();
    CEventDlg* const dialog = Show(&CEventDlg::SetActivits, list.activities);
    if (!dialog) return;
    dialog->OpenActivityByID(list.openId);
    // exchange() clears each flag, so it works for one answer only. The later call wins: with both
    // flags set, the activity for topping up ends up open.
    if (std::exchange(MainRole().m_bMessageState, false))
        dialog->OpenActivityByID(task::ActivityKinds::MonthCard);
    if (std::exchange(MainRole().m_bOpensTopUp, false))
        dialog->OpenActivityByID(task::ActivityKinds::TopUp);
}
