/*
 * Runs the training hall: the list of tasks, the places where they go on, and the news about them.
 * The state lies in the main role, not in the dialog, so it stays current while the dialog is
 * closed. Messages of the server write the places and the ids of tasks already used, Refresh()
 * locks places and frees those whose task has ended, and the open dialog displays the outcome. A
 * task that begins hides the dialogs first; Refresh() shows them again after a delay.
 */
#include "game/events/CTimetaskDlg.h"

#include <algorithm>

#include "config/Numbers.h"
#include "config/task.h"
#include "game/events/CConfirm4Dlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/role/MainRoleDataAdapter.h"
#include "GUI/include/Window.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "protocols/Task.h"
#include "util/MessageText.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

// Below this level, Refresh() only hides the mark of a free place, unless IsShieldedState() is
// true.
constexpr int FirstLevel = 15;
constexpr int LevelOfThirdPlace = 32;
constexpr int VipOfFourthPlace = 6;
constexpr int64_t ResultDelay = 1000;

constexpr int BossIsThere = 1;

constexpr int NoPlaceMessage = 213;
constexpr int VipNeededMessage = 325;

// Has the same index as the places, counted from 0. The first two places have no lock, so
// RefreshCanDoTasks() tests for null. The fourth place's lock is a window under task1.
constexpr const char* Locks[] = {nullptr, nullptr, "timetask/case/task3/lock",
                                 "timetask/case/task1/lock"};

class CMtaskitemUnit : public PaneItemUnit {
public:
    // NeedsNextVip marks a task exactly one VIP level above the role's. Its row shows the level
    // needed instead of the price, and its button is disabled.
    enum ETaskState { Closed, Available, NeedsNextVip };

    CMtaskitemUnit(int64_t index, const task::ctimetaskconfig& task, ETaskState state)
        : PaneItemUnit(index, "mtaskitem.layout"), m_task(task), m_state(state) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        const int64_t level = MainRole().GetRoleDetail().level;
        Child("mtaskitem/back/name")->setText(m_task.name);
        // The table holds minutes, the text function takes seconds: 90 becomes 5400.
        Child("mtaskitem/back/time")->setText(StringCover::intToTimeHMS1(m_task.time * 60));
        SetNumber(Child("mtaskitem/back/time1"), m_task.grow * level);

        // A price in silver grows with the role's level: 20 in the table costs 600 at level 30.
        // Other prices are taken as they are. The click handler compares the same m_price that the
        // row shows.
        m_price = IsPaidInSilver() ? m_task.price * level : m_task.price;
        SetNumber(Child("mtaskitem/back/price"), m_price);
        Child("mtaskitem/back/icon")
            ->setProperty("Image",
                          GetImagesetPath("newbutton1", IsPaidInSilver() ? "Xianjin" : "5"));
        Child("mtaskitem/back/name1")
            ->setText(L"VIP" + std::to_wstring(m_task.vip) +
                      StringCover::getMessageString(VipNeededMessage));

        Child("mtaskitem/back/price")->setVisible(m_state == Available);
        Child("mtaskitem/back/icon")->setVisible(m_state == Available);
        Child("mtaskitem/back/name1")->setVisible(m_state == NeedsNextVip);
        Child("mtaskitem/back/go")->setEnabled(m_state == Available);
        OnClick("mtaskitem/back/go", &CMtaskitemUnit::HandleMtaskitem_back_goBtnClicked);
    }

    void HandleMtaskitem_back_goBtnClicked() {
        const int place = CTimetaskDlg::GetNewTaskPos();
        if (place < 0) return ShowTip(NoPlaceMessage);
        if (IsPaidInSilver() && MainRole().GetRoleDetail().money < m_price)
            return ShowTip(NoSilverMessage);
        // Places count from 0 here but from 1 in the server's messages; RefreshTaskInfo() takes
        // the 1 off again.
        Show(&CHeroSelectDlg::InitHeroTimeTaskData, CHeroSelectDlg::TimeTask, m_task.id, place + 1);
    }

private:
    bool IsPaidInSilver() const { return m_task.pricetype == TrainingPrices::Silver; }

    const task::ctimetaskconfig m_task;
    const ETaskState m_state;
    int64_t m_price = 0;
};

// A task goes on while its place is locked. So a place that opens again is busy until the task's
// end.
void SetLocked(TrainingPlace& place, bool locked) {
    if (locked)
        place.state = TrainingPlace::Locked;
    else if (place.state == TrainingPlace::Locked)
        place.state = TrainingPlace::Busy;
}

void RefreshPlaces() {
    const RoleDetail& role = MainRole().GetRoleDetail();
    auto& places = MainRole().m_CurDoTasks;
    // Locks have to be settled before the loop below. A place that opens becomes busy first, and
    // the loop frees it in the same call if its end time has passed. An unused third place with
    // end time 0 thus goes from locked through busy to free once the role reaches level 32.
    SetLocked(places[2], role.level < LevelOfThirdPlace);
    SetLocked(places[3], role.vipLevel < VipOfFourthPlace);
    for (TrainingPlace& place : places)
        if (place.state == TrainingPlace::Busy && place.endTime <= role.serverTime)
            place = {0, TrainingPlace::Free};
}

void SetNews(int id, bool isNew) {
    // Announces real changes only, because Refresh() calls this each time it runs.
    const bool changed = isNew ? AddNews(id) : RemoveNews(id);
    if (changed) MainRole().onCheckNotifyShow();
}

void RefreshBossNews() {
    const bool isThere =
        CMainControlDlg::GetStatusOfEventPlay(play::PlayType::RaidBoss) == BossIsThere;
    SetNews(NewsIds::RaidBoss, isThere);
    if (!isThere) IfOpen(&CBianQiangDlg::OnSetShowZhanmo, false);
    IfOpen(&CMainInterfaceNewDlg::ShowBossExist, isThere);
}

void ShowFreePlace(bool isFree) {
    // The static flag keeps the value for when the main interface is not open; the next line
    // updates an open one.
    CMainInterfaceNewDlg::m_bShowLianwu = isFree;
    IfOpen(&CMainInterfaceNewDlg::ShowLianwuFree, isFree);
}

// When a task begins, an effect plays first. Meanwhile this dialog and the one with the task's
// result are hidden. This function shows both after a second.
void ShowResultWhenDue() {
    int64_t& begun = MainRole().m_nTaskBegunAt;
    // Zero means that no task has just begun. With a start at 5000, the dialogs appear once the
    // server's time is above 6000.
    if (begun == 0 || MainRole().GetRoleDetail().serverTime - begun <= ResultDelay) return;
    // `begun` refers to the role's own field, so this ends the wait, and the dialogs are shown
    // once per task.
    begun = 0;
    // The tests matter because Show() is meant here for a hidden dialog; one that was closed in
    // the meantime stays closed.
    if (CConfirm4Dlg::m_sSingletonDlg) Show<CConfirm4Dlg>();
    if (CTimetaskDlg::m_sSingletonDlg) Show(&CTimetaskDlg::Init);
}

}  // namespace

// --- The window

void CTimetaskDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    m_pane.SetPane(Child("timetask/case/tips/scroll"));
    RefreshCanDoTasks();

    TakeNews(NewsIds::TrainingHall);
}

void CTimetaskDlg::ResortTaskList() {
    const auto& table = task::GetctimetaskconfigTableInstance();
    const int vip = MainRole().GetRoleDetail().vipLevel;
    // Also contains a task that has just begun, because RefreshTaskInfo() adds its id. Such a task
    // leaves the list right away.
    const std::vector<int>& done = MainRole().m_vecEndTaskIDs;
    std::vector<int> ids = idsOf(table);
    // False sorts before true, so tasks the role may do come first and those for a higher VIP
    // level last, each group by duration. The stable sort keeps the table's order for equal
    // durations.
    const auto order = [&](int id) {
        return std::pair(table.getRecorder(id).vip > vip, table.getRecorder(id).time);
    };
    std::stable_sort(ids.begin(), ids.end(), [&](int a, int b) { return order(a) < order(b); });

    m_pane.Refill([&] {
        for (const int id : ids) {
            const auto& task = table.getRecorder(id);
            // For a role with VIP 2, tasks up to VIP 2 are available, those for VIP 3 are shown as
            // a preview, and those from VIP 4 on are left out.
            if (task.vip > vip + 1 || std::count(done.begin(), done.end(), id)) continue;
            m_pane.AddItemUnit(std::make_unique<CMtaskitemUnit>(
                m_pane.GetUnits().size(), task,
                task.vip <= vip ? CMtaskitemUnit::Available : CMtaskitemUnit::NeedsNextVip));
        }
    });
}

void CTimetaskDlg::RefreshCanDoTasks() {
    for (size_t i = 0; i < m_shownPlaces.size(); ++i) {
        const auto& [endTime, state] = MainRole().m_CurDoTasks[i];
        const int seconds = SecondsUntil(endTime);
        // Skips the windows of a place if neither its state nor its remaining seconds have changed
        // since the last call.
        if (!m_shownPlaces[i].Changes({state, seconds})) continue;
        // The windows count from 1, so place 0 belongs to task1.
        const std::string place = "task" + std::to_string(i + 1);
        GUI::Window* const time = Child("timetask/case/" + place + "/time");
        time->setText(StringCover::intToTimeHMS1(seconds));
        time->setVisible(state == TrainingPlace::Busy);
        Child("timetask/case/" + place + "/text")->setVisible(state == TrainingPlace::Free);
        Child("timetask/case/image/" + place)->setEnabled(state == TrainingPlace::Free);
        if (Locks[i]) Child(Locks[i])->setVisible(state == TrainingPlace::Locked);
    }
}

// --- What also runs while the dialog is closed

void CTimetaskDlg::Refresh() {
    const RoleDetail& role = MainRole().GetRoleDetail();
    if (role.roleId <= 0) return;
    if (!MainRoleDataAdapter::IsShieldedState() && role.level < FirstLevel)
        return ShowFreePlace(false);

    // Has to run before GetNewTaskPos(), so that a place whose task has just ended already counts
    // as free in the mark and the news below.
    RefreshPlaces();
    const bool hasFreePlace = GetNewTaskPos() >= 0;
    ShowFreePlace(hasFreePlace);
    SetNews(NewsIds::TrainingHall, hasFreePlace && IsUnlocked(Feature::TrainingHall));
    IfOpen(&CTimetaskDlg::RefreshCanDoTasks);
    ShowResultWhenDue();
    // Without the main control dialog, the news about the boss stays as it is.
    if (CMainControlDlg::m_sSingletonDlg) RefreshBossNews();
    IfOpen(&CMainControlDlg::setNrichangSteat, MainRole().HasNews(News::Stronger));
}

void CTimetaskDlg::ChangeDay() {
    // Makes yesterday's tasks available again; an open dialog has to rebuild its list to show
    // them.
    MainRole().m_vecEndTaskIDs.clear();
    IfOpen(&CTimetaskDlg::ResortTaskList);
}

// Gives the lowest free index, or -1 if every place is busy or locked.
int CTimetaskDlg::GetNewTaskPos() {
    const auto& places = MainRole().m_CurDoTasks;
    for (size_t i = 0; i < places.size(); ++i)
        if (places[i].state == TrainingPlace::Free) return static_cast<int>(i);
    return -1;
}

// --- Messages of the server

void CTimetaskDlg::OnTasks(const task::SSendHeroTimeTasks& message) {
    // Clears the places first, so that one the message does not mention ends up without a task.
    InitTaskInfo();
    for (const task::HeroTimeTask& task : message.tasks) RefreshTaskInfo(task);
    // Has to come last: it replaces the ids that RefreshTaskInfo() added in the loop, so that
    // finishedIds alone counts.
    RefreshEndTasks(message.finishedIds);
    IfOpen(&CTimetaskDlg::ResortTaskList);
}

void CTimetaskDlg::OnTaskBegun(const task::SRefreshHeroTimeTask& message) {
    RefreshTaskInfo(message.task);
    Answer<CTimetaskDlg, task::CBeginHeroTimeTask>([&] {
        // Creates both dialogs now but hides them, because ShowResultWhenDue() shows only dialogs
        // that already exist.
        if (CTimetaskDlg* const hall = Show<CTimetaskDlg>()) hall->SetVisible(false);
        if (CConfirm4Dlg* const result =
                Show(&CConfirm4Dlg::Init, message.heroKey, message.task.taskId))
            result->SetVisible(false);
        PlayEffectDialog(HeroEffect);
        // Starts the delay that ShowResultWhenDue() measures.
        MainRole().m_nTaskBegunAt = MainRole().GetRoleDetail().serverTime;
    });
}

void CTimetaskDlg::InitTaskInfo() {
    auto& places = MainRole().m_CurDoTasks;
    // The third and fourth place keep their state here. RefreshPlaces() frees them if they are
    // busy or may be opened, since an end time of 0 has passed.
    for (TrainingPlace& place : places) place.endTime = 0;
    places[0].state = places[1].state = TrainingPlace::Free;
}

void CTimetaskDlg::RefreshTaskInfo(const task::HeroTimeTask& task) {
    auto& places = MainRole().m_CurDoTasks;
    // Slots run from 1 to the number of places. A message with another slot changes nothing, not
    // even the list of ids.
    if (task.slot < 1 || task.slot > places.size()) return;
    TrainingPlace& place = places[task.slot - 1];
    place.endTime = task.endTime;
    // An end time of 0 leaves the state alone. A locked place becomes busy here, and the next
    // RefreshPlaces() locks it again if the role does not meet its condition.
    if (task.endTime > 0) place.state = TrainingPlace::Busy;
    MainRole().m_vecEndTaskIDs.push_back(task.taskId);
}

void CTimetaskDlg::RefreshEndTasks(const std::vector<uint8_t>& ids) {
    // The ids arrive as bytes, so they are copied one by one into the vector of int.
    MainRole().m_vecEndTaskIDs.assign(ids.begin(), ids.end());
}
