/*
 * Shows the role's values with countdowns for stamina and vigour, and adds their points locally as
 * periods of server time pass. Reserves() builds a fresh view of both, with references to the
 * stored counters. InitData() marks the present period as counted, which starts the local
 * recovery. From then on RefreshTiliHuoliAdd() adds a point when the period number grows and fires
 * the attribute event, which fills an open dialog again. StopRecovery() sets the counters to 0,
 * and no points are added until InitData() runs once more.
 */
#include "game/home/CBaseinfomationDlg.h"

#include "config/task.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/Window.h"
#include "protocols/Attr.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

// Stamina or vigour, as it is now.
struct Reserve {
    // A copy, so a new point has to be written to the role data itself.
    int value;
    int most;
    int64_t period;  // milliseconds for each point; 0 or less when the table has none
    // This and fullTime refer to the stored values, so even a const Reserve can change them.
    int64_t& lastCounted;
    int64_t& fullTime;

    bool Recovers() const { return period > 0 && value < most; }
    int64_t PeriodIndex(int64_t ahead = 0) const {
        // Numbers the periods of server time. With a period of 300000 and a time of 1000000 the
        // index is 3, so the next point is due at 4 * 300000 = 1200000. At 7 of 10 points, the
        // reserve is full at (3 + 3) * 300000 = 1800000.
        return period > 0 ? (MainRole().GetRoleDetail().serverTime + ahead) / period : 0;
    }
    int64_t NextPointTime() const { return (PeriodIndex() + 1) * period; }
    int64_t FullTime() const { return (PeriodIndex() + most - value) * period; }

    // Counts a period that has begun. Returns true if the caller has to add a point for it.
    bool CountPeriod() {
        // A counter of 0 means that InitData() has not started the recovery yet.
        if (lastCounted <= 0 || lastCounted >= PeriodIndex()) return false;
        // Moves on even when the reserve is full. Otherwise a period spent at the maximum would
        // bring a point as soon as some of the reserve is used.
        lastCounted = PeriodIndex();
        return Recovers();
    }
};

enum { Stamina, Vigour };

std::array<Reserve, 2> Reserves() {
    constexpr int64_t Minute = 60000;
    // The table gives minutes: 5 makes 300000 milliseconds for stamina and twice that for vigour.
    const int64_t period =
        Minute * task::GetcbasedatacfgTableInstance().getRecorder(1).recoveryInterval;
    CMainRoleDataManager& data = MainRole();
    return {{{data.GetRoleDetail().tili, data.GetMaxTili(), period,
              CBaseinfomationDlg::m_nLastAddTiliTimeCut, data.m_nTiliFullTime},
             {data.GetRoleDetail().huoli, data.GetMaxHuoli(), 2 * period,
              CBaseinfomationDlg::m_nLastAddHuoliTimeCut, data.m_nHuoliFullTime}}};
}

// The server's value may already include the next point, because our clock is a little behind the
// server's. So a period that begins within Lag is taken as counted.
void TakeAsCounted(const Reserve& reserve) {
    constexpr int64_t Lag = 2000;
    // With a period of 300000 and a message at 1199000, the index is taken at 1201000 and becomes
    // 4, so the start of period 4 at 1200000 adds nothing. A counter of 0 stays 0, so the message
    // does not start the recovery.
    if (reserve.lastCounted > 0) reserve.lastCounted = reserve.PeriodIndex(Lag);
}

}  // namespace

CBaseinfomationDlg::CBaseinfomationDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CBaseinfomationDlg::OnCreate() {
    CDialog::OnCreate();
    m_clocks[Stamina].next.window = Child("baseinfomation/case/nexttili");
    m_clocks[Stamina].full.window = Child("baseinfomation/case/alltili");
    m_clocks[Vigour].next.window = Child("baseinfomation/case/nexthuoli");
    m_clocks[Vigour].full.window = Child("baseinfomation/case/allhuoli");
    OnClick("baseinfomation/sure", &CBaseinfomationDlg::HandleBaseinfomation_sureBtnClicked);
    On(MainRole().m_eventAttrChange, &CBaseinfomationDlg::InitData);
    On(MainRole().m_eventFrame, &CBaseinfomationDlg::Refresh);
}

void CBaseinfomationDlg::InitData() {
    // The maximum keeps a counter that TakeAsCounted() has already moved ahead; a plain assignment
    // would set it back and let the point be added twice.
    for (const Reserve& reserve : Reserves())
        reserve.lastCounted = std::max(reserve.lastCounted, reserve.PeriodIndex());

    const CMainRoleDataManager& data = MainRole();
    const RoleDetail& role = data.GetRoleDetail();
    const auto field = [this](const std::string& name) {
        return Child("baseinfomation/case/" + name);
    };
    float ratio = 0;
    SetPlainText(field("name"), role.roleName);
    SetNumber(field("level"), role.level);
    SetNumber(field("viplevel"), role.vipLevel);
    SetNumber(field("yuanbaonum"), role.yuanbao);
    SetNumber(field("yinliangnum"), role.money);
    field("tili")->setText(data.GetTiliText(ratio));
    field("huoli")->setText(data.GetHuoliText(ratio));
    field("exp")->setText(data.GetExpText(ratio));
    SetNumber(field("yuanhun"), role.soul);
    SetNumber(field("zhandoushuzi"), data.getAllBattleNum());
    ShowCard();
    Refresh();
}

void CBaseinfomationDlg::ShowCard() {
    const RoleDetail& role = MainRole().GetRoleDetail();
    const bool hasCard = role.monthCard == CardTypes::Week || role.monthCard == CardTypes::Month;
    const wchar_t* const days =
        role.monthCard == CardTypes::Week ? L"周卡剩余天数：" : L"月卡剩余天数：";
    Child("baseinfomation/case/lyuezhoukanum")->setText(hasCard ? days : L"无周/月卡");
    GUI::Window* const number = Child("baseinfomation/case/kanum");
    number->setVisible(hasCard);
    SetNumber(number, role.monthCardDays);
}

void CBaseinfomationDlg::Refresh() {
    // Comes first because Reserves() copies the values: the times below must be worked out from
    // the new ones.
    RefreshTiliHuoliAdd();
    const auto all = Reserves();
    for (size_t i = 0; i < all.size(); ++i) {
        m_clocks[i].next.Show(all[i].Recovers() ? all[i].NextPointTime() : 0);
        m_clocks[i].full.Show(all[i].Recovers() ? all[i].FullTime() : 0);
    }
}

void CBaseinfomationDlg::Clock::Show(int64_t time) {
    const int left = SecondsUntil(time);
    // Runs each frame, so the text is set only when the number of seconds changes.
    if (seconds.Changes(left)) window->setText(StringCover::intToTimeHMS(left));
}

// Counts the periods of both stamina and vigour before it fires m_eventAttrChange. InitData()
// handles this event and marks both periods as counted, so a point that was not added by then would
// be lost.
void CBaseinfomationDlg::RefreshTiliHuoliAdd() {
    if (!CMainRoleDataManager::GetInstance()) return;
    auto all = Reserves();
    for (const Reserve& reserve : all)
        if (reserve.Recovers()) reserve.fullTime = reserve.FullTime();

    const bool stamina = all[Stamina].CountPeriod();
    const bool vigour = all[Vigour].CountPeriod();
    if (stamina) ++MainRole().GetRoleDetail().tili;
    if (vigour) ++MainRole().GetRoleDetail().huoli;
    // With the dialog open, InitData() leads back into this function. The counters already stand
    // at the present period, so the inner call adds nothing and the chain ends.
    if (stamina || vigour) MainRole().m_eventAttrChange.Bingo();
}

void CBaseinfomationDlg::StopRecovery() {
    m_nLastAddTiliTimeCut = m_nLastAddHuoliTimeCut = 0;
}

std::vector<MessageBinding> BindRecoveryMessages() {
    return {onMessage<attr::SRefreshTili>([](const auto&) { TakeAsCounted(Reserves()[Stamina]); }),
            onMessage<attr::SRefreshHuoli>([](const auto&) { TakeAsCounted(Reserves()[Vigour]); })};
}
