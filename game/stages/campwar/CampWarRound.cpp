// The camp war's page for a round: half a minute to prepare, then the battle.
#include <algorithm>

#include "config/Camps.h"
#include "config/campwar.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/campwar/CampWarWindows.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/TimeText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::campwar::msg;
using namespace campwar_windows;

namespace {

// Splits the time left in a round: above 90 seconds the role prepares, at 90 or less the battle
// runs. With 100 seconds left, 10 seconds of preparation remain.
constexpr int64_t BattleSeconds = 90;
// How long a dead role waits, in the unit of Now(), not in seconds like BattleSeconds.
constexpr int64_t DeathTime = 10'000;

// The order of the entries matters. Entry i shows m_buffs[i], and CreateRound numbers the requests
// by position, so moving an entry would make its button ask for another buff.
constexpr struct {
    const char* button;
    const char* count;
    const char* price;
} BuffWindows[] = {{"bingli", "shuxingpanel/binglitext", "shuxingpanel/xueliangcost"},
                   {"gongji", "shuxingpanel/gongjitext", "shuxingpanel/xueliangcost1"},
                   {"fangyu", "shuxingpanel/fangyutext", "shuxingpanel/xueliangcost11"},
                   {"jice", "shuxingpanel/jicetext", "shuxingpanel/xueliangcost111"}};

std::string OnPage(const char* name) {
    return std::string("zhenying/case/image/zhandou/zimage/") + name;
}

// Each cheer has a record with its price. All other prices are read from the first record.
const campwar::CCampwarInfo& Prices(int cheer = 1) {
    return campwar::GetCCampwarInfoTableInstance().getRecorder(cheer);
}

// Looks for the pairing in which the camp is the host in this round. The loop doesn't stop at a
// match, so the last one wins. Returns null when the round is not positive or no pairing fits;
// callers must check.
const campwar::CCampwarFightInfo* FindPairing(int round, int camp) {
    const auto& pairings = campwar::GetCCampwarFightInfoTableInstance();
    const campwar::CCampwarFightInfo* found = nullptr;
    for (const int id : idsOf(pairings))
        if (const auto& pairing = pairings.getRecorder(id);
            round > 0 && pairing.state == round && pairing.host == camp)
            found = &pairing;
    return found;
}

}  // namespace

// Sets the reports read-only, hands the log and the loot their windows and binds the buttons. The
// windows' contents come later, from ShowWarPage.
void CZhenyingFightDlg::CreateRound() {
    for (const char* name : {"zhanbao/zhanbaotext", "zhanbao/self", "zhanbao/army"})
        Child<GUI::RichEditbox>(OnPage(name))->setReadOnly(true);
    m_log.SetBox(Child<GUI::RichEditbox>(OnPage("zhanbao/zhanbaotext")));
    m_loot.SetWindows(Child("zhenying/case/move"), GetWindow());
    On(Child("zhenying/case/move"), GUI::Window::EventMouseButtonDown, [this] {
        m_loot.PickUp();
        SendToServer(CGetCampWarFall());
    });
    // The state changes here without waiting for an answer, so a later onRefreshBottom keeps the
    // button hidden. The next ShowRound replaces it with the server's state.
    OnClick(JoinButton, [this] {
        SendToServer(CStartCampWarFight());
        Child(JoinButton)->hide();
        m_fightState = Fighting;
    });
    OnClick(CheerButton, [] { SendAndWait<SAddCampWarBuff>(CAddCampWarBuff()); });
    OnClick(OnPage("respawn"), [] { SendAndWait<SCampWarRelive>(CCampWarRelive()); });
    CAddAllCampWarBuff request;
    // Each handler captures its own copy of the request, with the buffType of that moment. The
    // number also goes up when a button is absent, so the buffs after it keep their numbers.
    for (const auto& buff : BuffWindows) {
        if (GUI::Window* const button = FindChild(OnPage(buff.button)))
            OnClick(button, [request] { SendAndWait<SAddAllCampWarBuff>(request); });
        ++request.buffType;
    }
    SetNumber(Child(OnPage("moneybackrespawn/moneyrespawn")), Prices().fuhuocost);
    onSetCurYuanbaoNum();
}

// The order matters. ShowRound stores the camp that onRefreshTurnState looks up, and the roles,
// buffs and join state that the later calls display. m_buffPanelEnabled must be set before
// onRefreshShuXing reads it.
void CZhenyingFightDlg::ShowWarPage() {
    onGetMoveTime();
    if (m_mainView) ShowRound(*m_mainView);
    onRefreshTurnState();
    m_buffPanelEnabled = TimeLeft() / Second > BattleSeconds;
    onRefreshShuXing();
    onRefreshBottom();
    onRefreshRoleInfo();
    for (const auto& buff : BuffWindows)
        SetNumber(Child(OnPage(buff.price)), Prices().wholeguwucost);
}

// Copies the server's view into the dialog's fields. m_joined and m_fightState are stored last,
// after onRefreshBottom has already run through the functions for the role's state, so a caller
// must refresh the bottom again, as ShowWarPage does.
void CZhenyingFightDlg::ShowRound(const SGetCampWarMainView& view) {
    // A count of zero or less keeps the count known so far, and likewise a value that is no camp
    // leaves the role's camp alone.
    if (view.cheerCount > 0) m_cheerCount = view.cheerCount;
    if (camps::IsCamp(view.camp)) MainRole().GetRoleDetail().camp = view.camp;
    onSetGuwuNum();
    // A death counts only while its DeathTime is running. One from 4,000 units ago leaves 6,000 to
    // wait; one from 12,000 ago is over, and the role is shown as alive.
    if (view.deathTime <= 0 || view.deathTime < Now() - DeathTime) {
        onSetFightNomalState();
    } else {
        // The min keeps the wait within DeathTime even if the server's time of death lies ahead of
        // Now(). The time must be set before onSetFightDeathState, which would otherwise start a
        // full wait.
        m_reliveTime = std::min(view.deathTime, Now()) + DeathTime;
        onSetFightDeathState();
    }
    ShowCounters(view.counter1, view.counter2);
    TakeBuffs(view);
    m_ownRoles = view.ownRoles;
    m_enemyRoles = view.enemyRoles;
    m_joined = view.joined;
    m_fightState = view.fightState;
}

void CZhenyingFightDlg::onRefreshTurnState() {
    const int round = MainRole().m_nCampWarState;
    // A camp below 1 is looked up as camp 1. Without a pairing for the round, the two names stay
    // as they were.
    if (const auto* pairing = FindPairing(round, std::max(MainRole().GetRoleDetail().camp, 1))) {
        Child(OnPage("zhenyingzhaninfo/three"))
            ->setText(CMainRoleDataManager::GetCampName(pairing->host));
        Child(OnPage("zhenyingzhaninfo/four"))
            ->setText(CMainRoleDataManager::GetCampName(pairing->opponent));
    }
    Child(OnPage("zhenyingzhaninfo/fightendtext"))
        ->setText(round >= WarStates::LastRound ? L"距离阵营战结束" : L"本轮结束剩余");
    // For round -1 the label keeps its previous text.
    if (round != -1)
        Child(OnPage("zhenyingzhaninfo/round"))->setText(L"第" + std::to_wstring(round) + L"/5轮");
    m_log.Clear();
}

void CZhenyingFightDlg::onRefreshRoleInfo() {
    CampWarLog::ListOwnRoles(Child<GUI::RichEditbox>(OnPage("zhanbao/self")), m_ownRoles);
    CampWarLog::ListEnemyRoles(Child<GUI::RichEditbox>(Enemies), m_enemyRoles);
}

void CZhenyingFightDlg::onSetCurYuanbaoNum() {
    SetNumber(Child(OnPage("zhanbao/yuanbaonum")), MainRole().GetRoleDetail().yuanbao);
}

// Plans when loot appears from the configured count, the round, the time left and the current
// time. Both times are divided by Second, so LootTimes works in whole seconds.
void CZhenyingFightDlg::onGetMoveTime() {
    const int count = campwar::GetCCampWarFallTableInstance().getRecorder(1).count;
    m_loot.Schedule(
        LootTimes(count, MainRole().m_nCampWarState, TimeLeft() / Second, Now() / Second));
}

// --- Buffs and cheers

void CZhenyingFightDlg::TakeBuffs(int Buff::*field, const std::list<int32_t>& numbers) {
    // Walks the list and m_buffs in step and stops at the end of the shorter one. With three
    // numbers, the fourth buff keeps its old value for this field.
    auto number = numbers.begin();
    for (size_t i = 0; i < std::min(m_buffs.size(), numbers.size()); ++i)
        m_buffs[i].*field = *number++;
}

// Uses one index for both m_buffs and BuffWindows. A button works only while the panel is enabled,
// the role has joined and the buff is available.
void CZhenyingFightDlg::onRefreshShuXing() {
    for (size_t i = 0; i < m_buffs.size(); ++i) {
        const Buff& buff = m_buffs[i];
        if (GUI::Window* const button = FindChild(OnPage(BuffWindows[i].button)))
            button->setEnabled(m_buffPanelEnabled && m_joined == 1 && buff.available != 0);
        SetPlainText(FindChild(OnPage(BuffWindows[i].count)),
                     std::to_string(buff.value) + "/" + std::to_string(buff.most));
    }
}

// Starts by hiding what belongs to a respawn, then picks the rest by state. The join button is
// hidden once the role has joined, or when the state is Fighting or Out, and shown when it is
// Ready. Other states leave it as it is.
void CZhenyingFightDlg::onRefreshBottom() {
    for (const char* name : {"respawn", "respawntext", "respawntime", "moneybackrespawn",
                             "moneybackrespawn/moneyrespawn", "moneyimagerespawn"})
        Child(OnPage(name))->hide();
    if (m_joined == 0) ShowCheers();
    if (m_joined != 0 || m_fightState == Fighting || m_fightState == Out)
        Child(JoinButton)->hide();
    else if (m_fightState == Ready)
        Child(JoinButton)->show();
}

void CZhenyingFightDlg::ShowCheers() {
    for (const char* name : {"name11", "moneyback", "name111", "guwunumber", "guwu"})
        Child(OnPage(name))->show();
    ShowCheerPrice(m_cheerCount < MostCheers);
}

void CZhenyingFightDlg::ShowCheerPrice(bool shown) {
    Child(OnPage("moneyback/money"))->setVisible(shown);
    Child(OnPage("moneyimage"))->setVisible(shown);
}

// After two cheers this shows "2/5" and the price from record 3, the next cheer. After the last
// cheer there is no next record to read, so the price is hidden and the button disabled.
void CZhenyingFightDlg::onSetGuwuNum() {
    const bool hasNext = m_cheerCount < MostCheers;
    Child(OnPage("guwunumber"))->setText(std::to_string(m_cheerCount) + "/5");
    Child(CheerButton)->setEnabled(hasNext && TimeLeft() / Second > BattleSeconds);
    ShowCheerPrice(hasNext);
    if (hasNext)
        SetNumber(Child(OnPage("moneyback/money")), Prices(m_cheerCount + 1).personalguwucost);
}

// --- The death of the role

void CZhenyingFightDlg::onSetFightDeathState() {
    // Keeps the time that ShowRound worked out from the server's view; only a death without one
    // starts a full wait from now.
    if (!m_reliveTime) m_reliveTime = Now() + DeathTime;
    openBtnClick();
    onRefreshBottom();
}

// Clearing the time also stops the respawn countdown in TickRound.
void CZhenyingFightDlg::onSetFightNomalState() {
    m_reliveTime.reset();
    openBtnClick();
    onRefreshBottom();
}

// --- Each second

void CZhenyingFightDlg::TickRound() {
    // Turns the time left into seconds by way of a moment in the future, because SecondsUntil
    // expects an end time. Once no time is left, neither phase runs.
    const int seconds = SecondsUntil(Now() + TimeLeft());
    if (seconds > BattleSeconds)
        TickPreparation();
    else if (TimeLeft() > 0)
        TickBattle(seconds);

    // The respawn countdown runs in whatever phase the round is. When it ends, the role returns to
    // normal here, without a message from the server.
    if (!m_reliveTime) return;
    Child(OnPage("respawntime"))->setText(StringCover::intToTimeHMS(SecondsUntil(*m_reliveTime)));
    if (Now() >= *m_reliveTime) onSetFightNomalState();
}

// Resets m_buffsCleared so that the next battle clears the buffs again. onSetGuwuNum runs each
// time because TickBattle disables the cheer button, which has to work again in a new preparation.
void CZhenyingFightDlg::TickPreparation() {
    m_buffsCleared = false;
    onSetGuwuNum();
    ShowCheers();
}

void CZhenyingFightDlg::TickBattle(int64_t secondsLeft) {
    m_buffPanelEnabled = false;
    // exchange returns the old flag and sets it, so the buffs are cleared and redrawn on the first
    // tick of a battle and not on the ones after it.
    if (!std::exchange(m_buffsCleared, true)) {
        for (Buff& buff : m_buffs) buff.available = 0;
        onRefreshShuXing();
    }
    Child(CheerButton)->disable();
    // Compares for equality, so the tip about the start appears at exactly 90 seconds and not for
    // someone who opens the page at 60.
    if (secondsLeft == BattleSeconds) ShowTip(L"战斗开始！");
    m_log.PlayNextBatch();
}
