/*
 * Requests paid random changes to a hero's stats and holds the latest result until the player
 * keeps or drops it. RequestXiulian() queues the hero's key for each request it sends, and
 * OnResult() compares the oldest key with the shown hero before it passes the changes to the
 * dialog. The queue is static, so it outlives the window, while m_result, m_count and m_kind
 * belong to the open dialog. A result swaps the request buttons for keep and drop buttons. Keeping
 * sends a message and waits for the changed hero, while dropping only clears the local state.
 */
#include "game/heroes/CHeroXiulianDlg.h"

#include "config/Numbers.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CUpgradeDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ButtonBase.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RadioButton.h"
#include "platform/Clock.h"

using namespace dravel::gsp;

namespace {

constexpr int MostAtOnce = 65535;

// Pairs each stat's window with the member that holds its value, so ShowStats() can print the
// current stats and the changes in one loop. The names are only the last part of the path, which
// Name() completes.
constexpr struct {
    const char* window;
    int BattleStats::*value;
} Cultivated[] = {{"bing", &BattleStats::army},
                  {"nlevel2111", &BattleStats::attack},
                  {"fang", &BattleStats::defend},
                  {"ji", &BattleStats::wisdom}};

std::string Name(const char* part) {
    return std::string("militarystrong/case/") + part;
}

int OwnedPills() {
    return MainRole().GetItemNumByBaseID(BagTypes::Items, KnownItems::TrainingPill);
}

// Appends to the text that is already there, so the stat itself has to be written first. A change
// of 0 adds nothing, and a change of -5 is printed as a red minus sign followed by 5. The 64-bit
// parameter lets even the lowest int be negated without overflow.
void AddValueToWindow(GUI::Window* window, int64_t change) {
    if (change > 0) AddColorTextToWnd(window, " + " + std::to_string(change), TextGreen);
    if (change < 0) AddColorTextToWnd(window, "  -  " + std::to_string(-change), TextRed);
}

}  // namespace

void CHeroXiulianDlg::RequestXiulian(int heroKey, Kind kind, int count) {
    hero::CRequestXiulian request;
    request.heroKey = heroKey;
    request.kind = kind;
    request.count = count;
    // Only a request that was really sent is queued. A key without a coming answer would shift the
    // queue, and later results would be matched with the wrong hero.
    if (SendToServer(request)) m_askedFor.push_back(heroKey);
}

void CHeroXiulianDlg::OnResult(const hero::SReplyXiulianResult& result) {
    CHeroXiulianDlg* const dialog = m_sSingletonDlg;
    // A result for another hero than the shown one is not displayed, but its request still ends
    // below. With an empty queue, as after ForgetRequests(), the result goes to whichever hero is
    // shown. The front key must be read before EndRequest() removes it.
    if (dialog && (m_askedFor.empty() || m_askedFor.front() == dialog->m_hero.key()))
        dialog->ShowResult(result);
    EndRequest();
}

void CHeroXiulianDlg::EndRequest() {
    if (!m_askedFor.empty()) m_askedFor.pop_front();
}

void CHeroXiulianDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    OnClick(Name("ok"), &CHeroXiulianDlg::HandleXiulianBtnClicked);
    OnClick(Name("yijianpeiyang"), &CHeroXiulianDlg::HandleYijianXiulianBtnClicked);
    OnClick(Name("cansel"), &CHeroXiulianDlg::HandleCloseBtnClicked);
    // This button appears on top of another one. A tap right after a result has come was meant for
    // that other button, so it is ignored.
    OnClick(Name("save"), [this] {
        constexpr double Unseen = CGameApplication::ReactionTime + GUI::ButtonBase::ClickDelay;
        if (platform::Clock::seconds() - m_resultAt >= Unseen) HandleSaveBtnClicked();
    });
    OnClick(Name("yijianbaoliu"), &CHeroXiulianDlg::HandleSaveBtnClicked);
    OnClick(Name("drop"), &CHeroXiulianDlg::HandleCancelBtnClicked);
    ShowButtons(false);
    On(MainRole().m_eventHeroChange, &CHeroXiulianDlg::refreshData);
}

void CHeroXiulianDlg::InitData(const CHero* hero) {
    m_hero = hero;
    // A result that belongs to the previous hero must not come back through
    // RefreshWhenReconnect().
    m_result = {};
    refreshData();
}

// --- What the dialog shows

void CHeroXiulianDlg::refreshData() {
    const CHero* const hero = m_hero.get();
    // The hero may be gone by the time a change event or a reconnection leads here, and then the
    // dialog has nothing left to show.
    if (!hero) return OnClose();
    if (!hero->GetConfig()) return;
    SetItemCellAttr(Child<GUI::ItemCell>(Name("item")), hero);
    Child(Name("name"))->setText(hero->m_strName);
    SetNumber(Child(Name("nlevel")), hero->m_nEvolution);
    SetNumber(Child(Name("nlevel2")), hero->getLevel());
    SetNumber(Child(Name("tips/num")), hero->canXiulianTimes());
    ShowStats({});

    auto* const normal = Child<GUI::RadioButton>(Name("tips/normal"));
    // Normal is chosen only when no button of the group is selected yet, so a refresh keeps the
    // player's choice.
    if (!normal->getSelectedButtonInGroup()) {
        normal->setSelected(true);
        m_kind = Normal;
    }
    ShowCosts();
    ShowButtons(false);
}

void CHeroXiulianDlg::ShowStats(const BattleStats& changes) {
    const CHero* const hero = m_hero.get();
    if (!hero) return;
    const BattleStats stats = hero->GetStats();
    for (const auto& stat : Cultivated) {
        GUI::Window* const window = FindChild(Name(stat.window));
        SetNumber(window, stats.*stat.value);
        AddValueToWindow(window, changes.*stat.value);
    }
}

// Shows the price of m_count cultivations for the kind m_kind, and of one cultivation for the other
// kind.
void CHeroXiulianDlg::ShowCosts() {
    // For example, with m_count at 10 and the normal kind, the normal price is 10 * 2 = 20 pills,
    // while the kind for gold shows 1 pill and 10 gold.
    const int64_t normal = m_kind == Normal ? m_count : 1;
    const int64_t special = m_kind == ForGold ? m_count : 1;
    const int pills = OwnedPills();
    SetNeedAndStock(Child(Name("tips/normalnum")), normal * PillsOfNormal, pills);
    SetNeedAndStock(Child(Name("tips/specialnum")), special, pills);
    SetNeedAndStock(Child(Name("tips/yuanbaonum")), special * GoldOfSpecial,
                    MainRole().GetRoleDetail().yuanbao);
}

// When there is a result, shows a button that keeps it and one that drops it, and hides the button
// that requested it.
void CHeroXiulianDlg::ShowButtons(bool hasResult) {
    // At most one of these two is true. After a single cultivation, "save" takes the place of
    // "ok", and the button for many stays visible but disabled. After many, the roles are
    // reversed. m_askedForMany must therefore still describe the request that the result answers.
    const bool ofOne = hasResult && !m_askedForMany;
    const bool ofMany = hasResult && m_askedForMany;
    Child(Name("save"))->setVisible(ofOne);
    Child(Name("ok"))->setVisible(!ofOne);
    Child(Name("ok"))->setEnabled(!ofMany);
    Child(Name("yijianbaoliu"))->setVisible(ofMany);
    Child(Name("yijianpeiyang"))->setVisible(!ofMany);
    Child(Name("yijianpeiyang"))->setEnabled(!ofOne);
    Child(Name("drop"))->setVisible(hasResult);
    Child(Name("cansel"))->setVisible(!hasResult);
}

void CHeroXiulianDlg::ShowResult(const hero::SReplyXiulianResult& result) {
    ShowButtons(true);
    // Starts the short period in which the "save" handler ignores taps.
    m_resultAt = platform::Clock::seconds();
    AddXiulianResult(result.army, result.attack, result.defend, result.wisdom);
}

void CHeroXiulianDlg::AddXiulianResult(int army, int attack, int defend, int wisdom) {
    m_result = {army, attack, defend, wisdom};
    ShowStats(m_result);
    ShowCosts();
}

void CHeroXiulianDlg::RefreshWhenReconnect() {
    refreshData();
    // refreshData() closes the dialog when the hero no longer exists, so the window has to be
    // checked before more is drawn. It also wipes the changes and the keep and drop buttons, which
    // are restored here from m_result.
    if (!GetWindow()) return;
    ShowStats(m_result);
    ShowButtons(m_result.army || m_result.attack || m_result.defend || m_result.wisdom);
}

// --- The dialog's buttons

void CHeroXiulianDlg::TakeKind() {
    // The choice is read when a request button is pressed. Until then m_kind, and with it the
    // prices on display, keeps its earlier value.
    m_kind = Child<GUI::RadioButton>(Name("tips/normal"))->isSelected() ? Normal : ForGold;
}

void CHeroXiulianDlg::HandleXiulianBtnClicked() {
    TakeKind();
    m_askedForMany = false;
    m_count = 1;
    RequestXiulian(m_hero.key(), m_kind, m_count);
}

void CHeroXiulianDlg::HandleYijianXiulianBtnClicked() {
    TakeKind();
    m_askedForMany = true;
    // Nothing is requested here. The pill count is stored before CUpgradeDlg opens, so that it is
    // the stock from before any pill is spent there.
    m_recordedPills = OwnedPills();
    Show(&CUpgradeDlg::Init, MostAtOnce, m_kind, m_hero.key());
}

// Keeps the result. The server answers with the changed hero, and refreshData() shows the usual
// buttons again.
void CHeroXiulianDlg::HandleSaveBtnClicked() {
    SendAndWait(hero::CSaveXiulian());
    // Once the save is sent, the result is no longer open. If it stayed in m_result, a
    // reconnection would offer it again.
    m_result = {};
    m_count = 1;
    Child(Name("ok"))->setEnabled(true);
    Child(Name("yijianpeiyang"))->setEnabled(true);
}

void CHeroXiulianDlg::HandleCancelBtnClicked() {
    // The count is reset first because AddXiulianResult() redraws the prices from it. The zeros
    // clear m_result and remove the changes from the stats.
    m_count = 1;
    ShowButtons(false);
    AddXiulianResult(0, 0, 0, 0);
}

void CHeroXiulianDlg::HandleCloseBtnClicked() {
    OnClose();
    ShowStatusBar(false);
    if (m_iEnterWay == FromLineup)
        ReturnToLineup(m_hero.key());
    else
        Show(&CHeroDlg::InitData);
}
