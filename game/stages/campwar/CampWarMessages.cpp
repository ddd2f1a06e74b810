// Handles the server's messages about the camp war.
#include <algorithm>
#include <climits>

#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/campwar/CampWarWindows.h"
#include "game/stages/campwar/CZhenyingFightChooseDlg.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Attr.h"
#include "protocols/Role.h"

using namespace dravel::gsp;
using namespace dravel::gsp::campwar::msg;
using namespace campwar_windows;

namespace {

constexpr int64_t RoundTime = 120'000;
// A round that has more time left than this has just begun.
constexpr int64_t YoungRoundTime = 115'000;
constexpr int NoFightMessage = 444;

// What each answer means for the boxes: their new state, and whether unchecking them must tell the
// server too (isRefused).
constexpr struct {
    int result;
    bool isOn;
    bool isRefused;
    const wchar_t* tip;
} AutoCheerAnswers[] = {{AutoCheerResults::Failed, false, true, L"操作失败，数据错误！"},
                        {AutoCheerResults::Off, false, false, L"取消成功！"},
                        {AutoCheerResults::On, true, false, L"设置自动鼓舞成功！"},
                        {AutoCheerResults::NoMoney, false, true, L"金钱不足！"}};

}  // namespace

std::vector<MessageBinding> BindCampWarMessages() {
    return {
        onMessage<SSendCampWarState>(CZhenyingFightDlg::TakeState),
        onMessage<SAutoCampWar>(CZhenyingFightDlg::TakeAutoCheer),
        OpensWith<CGetCampWarMainView>(&CZhenyingFightDlg::ShowMainView),
        onMessage<SSendCampWarEndInfo>([](const SSendCampWarEndInfo& end) {
            if (!IsUnlocked(Feature::CampWar)) return;
            // End info comes as an answer to the request for the main view, but possibly also
            // unasked.
            constexpr bool MayBeNews = true;
            Answer<CZhenyingFightDlg, CGetCampWarMainView>(
                [&] { Show(&CZhenyingFightDlg::ShowEndInfo, end); }, MayBeNews);
        }),
        onMessage<SChangeCamp>(CZhenyingFightChooseDlg::TakeAnswer),
    };
}

void CZhenyingFightDlg::BindMessages() {
    On<attr::SRefreshYuanBao>(&CZhenyingFightDlg::onSetCurYuanbaoNum);
    // The server sends this message after a pause of the game, for example. If a message about the
    // round came just before, the pause may have delayed it, and the round's remaining time may be
    // wrong. So the main view is requested again.
    On<SGameTime>([this] {
        const bool wasJustTold = Now() - MainRole().m_nCampWarToldAt < 10 * Second;
        // On the other pages a request would reset the count of late answers and could take the
        // player back to the waiting page.
        if (wasJustTold && (m_page == WaitingPage || m_page == WarPage)) AskForMainView();
    });
    On(&CZhenyingFightDlg::OnFight);
    On(&CZhenyingFightDlg::OnBuff);
    On([this](const SGetCampWarRank& rankings) {
        m_rankings = rankings;
        m_rankList.ClearPane();
        // TurnPage() has set RankPage before the request, so this brings up the panel. If the
        // player has left the page meanwhile, the answer is kept and the current page is just
        // refreshed.
        onRefreshDlgWithType();
    });
    On([this](const SCampWarRelive& answer) {
        if (answer.result == 1) onSetFightNomalState();
    });
    On([this](const SAddCampWarBuff& answer) {
        if (answer.cheerCount < 0) return;
        m_cheerCount = answer.cheerCount;
        onSetGuwuNum();
    });
    On([this](const SAutoAllCampWarBuff& buffs) {
        for (const campwar::AutoCampWarMsgInfo& buff : buffs.messages)
            m_log.WriteBuff(buff.name, buff.buffType, m_enemyRoles);
    });
    On([this](const SGetCampWarFall& answer) {
        m_loot.SetLeft(answer.lootLeft);
        // With 0 left no times are planned, and Run() hides the chest.
        if (answer.lootLeft > 0) onGetMoveTime();
    });
    On([this](const SBuyCampWarItem& answer) { SetNumber(Child(Points), answer.counter2); });
    On([this](const SCampWarMessages& round) {
        // Only queued here; the lines appear bit by bit, but the counters change at once.
        m_log.Queue(round.messages);
        ShowCounters(round.counter1, round.counter2);
    });
    for (const char* box : {WaitingAutoBox, WarAutoBox})
        On(Child(box), GUI::Checkbox::EventCheckStateChanged,
           &CZhenyingFightDlg::HandleAutoBoxChanged);
}

// --- The dialog's pages

void CZhenyingFightDlg::ShowMainView(const SGetCampWarMainView& view) {
    m_mainView = view;
    m_lateViews = std::max(m_lateViews - 1, 0);
    // Only the waiting page gives way to the war; rankings and exchange stay open.
    // onRefreshDlgWithType() still goes back to the waiting page if the role's state is 0.
    if (m_page == WaitingPage) m_page = WarPage;
    onRefreshDlgWithType();
}

void CZhenyingFightDlg::ShowEndInfo(const SSendCampWarEndInfo& end) {
    m_endInfo = end;
    MainRole().m_nCampWarEndValue = end.endValue;
    // With two requests under way when the player opened the rankings, the count is 2: the next
    // two answers just update the counters, and a third one goes to the waiting page.
    if (m_lateViews > 0) {
        --m_lateViews;
        return ShowCounters(end.counter1, end.counter2);
    }
    m_page = WaitingPage;
    onRefreshDlgWithType();
}

// --- From one round to the next

void CZhenyingFightDlg::TakeState(const SSendCampWarState& state) {
    if (state.autoFight == 0 || state.autoFight == 1) SetAutoCheer(state.autoFight == 1);
    // LeaveState() compares the old state with the new one, so it has to run before the role's
    // data changes; EnterState() expects the new data and has to run after.
    IfOpen(&CZhenyingFightDlg::LeaveState, state);
    MainRole().m_nCampWarState = state.state;
    // The limits keep the number within an int; anything below 0 becomes -1, which is just
    // overdue.
    MainRole().m_nCampWarTime = static_cast<int>(std::clamp<int64_t>(state.timeLeft, -1, INT_MAX));
    MainRole().m_nCampWarToldAt = Now();
    IfOpen(&CZhenyingFightDlg::EnterState, state);
}

// Called while the role's data still has the previous state.
void CZhenyingFightDlg::LeaveState(const SSendCampWarState& next) {
    if (!next.enemyRoles.empty()) MeetEnemies(next.enemyRoles);

    const int before = MainRole().m_nCampWarState;
    // The start and the end of the war need a new main view. Otherwise a time above 115,000 and up
    // to 120,000 shows that a new round has begun: 119,000 gives the tip about the new opponents,
    // 90,000 is only an update within a round.
    if ((before == WarStates::LastRound && next.state == WarStates::NoWar) ||
        (before == WarStates::NoWar && next.state == WarStates::FirstRound))
        AskForMainView();
    else if (before > WarStates::FirstRound && next.timeLeft > YoungRoundTime &&
             next.timeLeft <= RoundTime)
        ShowTip(L"更换对战阵营！");
}

void CZhenyingFightDlg::EnterState(const SSendCampWarState& state) {
    // Only 0 to 5 are taken over; any other count leaves the cheers as they were.
    if (state.cheerCount >= 0 && state.cheerCount <= MostCheers) {
        m_cheerCount = state.cheerCount;
        onSetGuwuNum();
    }
    if (state.state == WarStates::NoWar) {
        // Only the variable changes here; the panels follow with the next refresh, such as the one
        // after the answer about the main view.
        if (m_page == WarPage) m_page = WaitingPage;
    } else if (m_page == WaitingPage || m_page == WarPage) {
        m_page = WarPage;
        onRefreshTurnState();
    }
    TakeBuffs(state);
    onRefreshShuXing();
}

void CZhenyingFightDlg::MeetEnemies(const CampWarLog::Roles& enemies) {
    m_enemyRoles = enemies;
    m_buffPanelEnabled = true;
    // Against new enemies each of the four buffs starts with value 0, most 0 and available 1.
    // Within TakeState(), EnterState() then passes the message's own numbers to TakeBuffs().
    m_buffs.fill({0, 0, 1});
    CampWarLog::ListEnemyRoles(Child<GUI::RichEditbox>(Enemies), m_enemyRoles);
}

// --- In a round

void CZhenyingFightDlg::OnFight(const SStartCampWarFight& fight) {
    if (MainRole().m_nCampWarState < WarStates::FirstRound) return;
    if (!fight.done) {
        ShowTip(NoFightMessage);
        return onSetFightNomalState();
    }
    if (IsOwnFight(fight)) {
        SetNumber(Child(WarScore), fight.counter1);
        if (fight.result == campwar::FightResults::Lost) onSetFightDeathState();
    }
    m_log.WriteFight(fight);
}

void CZhenyingFightDlg::OnBuff(const SAddAllCampWarBuff& buff) {
    TakeBuffs(buff);
    onRefreshShuXing();
    m_log.WriteBuff(buff.name, buff.buffType, m_enemyRoles);
}

// --- Automatic cheering. When a message of the server changes the boxes, they send no request.
// Otherwise requests and answers could cross on a slow connection and switch the boxes on and off
// for ever. Only after a refusal does unchecking them send a request, as if the player had done it.

void CZhenyingFightDlg::HandleAutoBoxChanged(const GUI::WindowEventArgs& e) {
    const int state = MainRole().m_nCampWarState;
    // Each box counts only in its own phase. After a refusal ShowAutoCheer() changes both boxes
    // without muting them, and this way at most one of them sends a request.
    const bool counts =
        e.window == Child(WarAutoBox) ? state > WarStates::NoWar : state == WarStates::NoWar;
    CAutoCampWar request;
    request.on = static_cast<GUI::Checkbox*>(e.window)->isSelected();
    // Checking a box sends nothing when cheering is already on.
    if (counts && !(request.on && MainRole().m_bCampWarCheers)) SendToServer(request);
}

void CZhenyingFightDlg::SetAutoCheer(bool on, bool isRefused) {
    // Stored first, because ShowAutoCheer() and the handler of the boxes read it.
    MainRole().m_bCampWarCheers = on;
    IfOpen(&CZhenyingFightDlg::ShowAutoCheer, isRefused);
}

void CZhenyingFightDlg::ShowAutoCheer(bool isRefused) {
    for (const char* name : {WaitingAutoBox, WarAutoBox}) {
        auto* const box = Child<GUI::Checkbox>(name);
        box->setMutedState(!isRefused);
        box->setSelected(MainRole().m_bCampWarCheers);
        box->setMutedState(false);
    }
}

void CZhenyingFightDlg::TakeAutoCheer(const SAutoCampWar& answer) {
    for (const auto& known : AutoCheerAnswers) {
        if (known.result != answer.result) continue;
        // The setting is kept even while the dialog is closed; only the tip needs an open dialog.
        // An unknown result changes nothing.
        SetAutoCheer(known.isOn, known.isRefused);
        if (m_sSingletonDlg) ShowTip(known.tip);
    }
}
