// The camp war's dialog: opening and closing, its clock, and the pages for waiting, rankings and
// exchange.
#include "game/stages/campwar/CZhenyingFightDlg.h"

#include "config/Camps.h"
#include "config/game.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/Journey.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/campwar/CampWarRows.h"
#include "game/stages/campwar/CampWarWindows.h"
#include "game/stages/campwar/CZhenyingDlg.h"
#include "game/stages/CFormationDlg.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/elements/GroupButton.h"
#include "protocols/Play.h"
#include "util/TimeText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::campwar::msg;
using namespace campwar_windows;

namespace {

// The panel of each page, in the order of Page.
constexpr const char* Panels[] = {"zhenying/case/image/weikaiqi", "zhenying/case/image/zhandou",
                                  "zhenying/case/image/rankgroup",
                                  "zhenying/case/image/rewardgroup"};
// The texts with the time that is left, on WaitingPage and on WarPage.
constexpr const char* Countdowns[] = {
    "zhenying/case/image/weikaiqi/flag/kaiqitime",
    "zhenying/case/image/zhandou/zimage/zhenyingzhaninfo/nextzhenyingtime"};
constexpr const char* RankTabs[] = {"zhenying/case/image/rankgroup/playerrank",
                                    "zhenying/case/image/rankgroup/zhenyingrank"};
constexpr const char* WarInfo = "zhenying/case/image/infocase";
constexpr const char* WaitingInfo = "zhenying/case/image/infocase2";
constexpr const char* OwnRank = "zhenying/case/image/rankgroup/title/paihangnum";
constexpr const char* BestRolePicture = "zhenying/case/image/weikaiqi/roleimage1";
constexpr const char* Fee = "zhenying/case/image/weikaiqi/flag/choosefee/feenum";

constexpr int CampWarExchangeMessage = 360;
constexpr int RankingMessage = 365;

}  // namespace

void CZhenyingFightDlg::OnCreate() {
    CZhenyingDlg::CloseDialog();  // both dialogs have windows of the same names
    CDialog::OnCreate();
    IfOpen(&CMainControlDlg::SelectMainPage, PageCampWar);
    ShowStatusBar(false);
    CreatePages();
    CreateRound();
    BindMessages();
    // Puts the stored choice into both boxes. It comes after BindMessages(), but the boxes are
    // muted meanwhile, so opening the dialog sends no request.
    ShowAutoCheer(false);
    On(MainRole().m_eventFrame, &CZhenyingFightDlg::onRefreshAllCampTime);
    onInitAllData();
}

void CZhenyingFightDlg::DestroyDialog() {
    CSingletonDialog::DestroyDialog();
    IfOpen(&CMainControlDlg::setSelectFalse);
}

void CZhenyingFightDlg::CreatePages() {
    // On the rankings this button leads to the war, and from the war to the exchange; the next
    // button goes the other way. TurnPage() gets the page to leave first and the far page second.
    OnClick(PreviousButton, [this] { TurnPage(RankPage, ExchangePage); });
    OnClick(NextButton, [this] { TurnPage(ExchangePage, RankPage); });
    OnClick("zhenying/case/image/infocase/info", [] { ShowRules(CampWarRulesMessage); });
    RefreshTitle();
    for (const char* name : {WarScore, LastWarScore, Points}) Child(name)->setText("");
    for (const char* name :
         {WaitingInfo, Fee, "zhenying/case/image/weikaiqi/flag/choosefee/feeicon"})
        Child(name)->hide();
    Child(Fee)->setText("300");

    Child(PrizeButton)->show();
    OnClick(PrizeButton, [this] {
        SendToServer(CGetCampWarPrize());
        // Keeps a second click from sending the request again. ShowWaitingPage() enables the
        // button when the end info has an endValue of 1.
        Child(PrizeButton)->disable();
    });

    On(Child(BestRolePicture), GUI::Window::EventMouseButtonDown, [this] {
        // Without a winning camp ShowLastWar() puts no picture of a best role here, so a click
        // does nothing then, nor before the first end info has come.
        if (m_endInfo && camps::IsCamp(m_endInfo->winner.camp))
            WatchRole(m_endInfo->bestRole.roleId);
    });

    for (const RankTab id : {RoleTab, CampTab}) {
        auto* const tab = MakeTab(Child<GUI::GroupButton>(RankTabs[id]), id);
        On(tab, GUI::GroupButton::EventSelectStateChanged,
           &CZhenyingFightDlg::HandleRankTabSelected);
    }
    m_rankList.SetPane(Child("zhenying/case/image/rankgroup/ranklist/rankscroll"));
    m_exchangeList.m_iShowMoreIndex = 1;
    m_exchangeList.SetPane(Child("zhenying/case/image/rewardgroup/rewardlist/rewardscroll"));
}

void CZhenyingFightDlg::onInitAllData() {
    // Comparing the pointers is enough, since both come from the same array. The waiting panel is
    // shown until the answer about the main view decides the page.
    for (const char* panel : Panels) Child(panel)->setVisible(panel == Panels[WaitingPage]);
    AskForMainView();
}

void CZhenyingFightDlg::AskForMainView() {
    // The answer to this request is wanted, so it must not count as late: with a count above 0,
    // ShowEndInfo() would only update the counters and not change the page.
    m_lateViews = 0;
    GetJourney().Refresh([] { SendToServer(CGetCampWarMainView()); });
}

void CZhenyingFightDlg::HandleFormationBtnClicked() {
    CFormationDlg::Edit();
}

// --- The clock

int64_t CZhenyingFightDlg::Now() {
    return MainRole().GetRoleDetail().serverTime;
}

int64_t CZhenyingFightDlg::TimeLeft() {
    // The role's data holds a duration and the moment it was told, so the rest shrinks without new
    // messages. If 120,000 were told at 1,000,000, there are 90,000 left at 1,030,000 and -1,000
    // at 1,121,000.
    return MainRole().m_nCampWarToldAt + MainRole().m_nCampWarTime - Now();
}

void CZhenyingFightDlg::onRefreshAllCampTime() {
    // The chest has to move in each frame to fall smoothly, so it runs before the check that lets
    // the rest through about once a second.
    if (m_page == WarPage) m_loot.Run(Now() / Second);
    // The absolute value matters when the clock is set back: with a last tick at 50,000, a time of
    // 50,400 waits, but both 51,000 and 20,000 tick, so the countdown does not stall.
    if (std::abs(Now() - m_lastTick) < Second) return;
    m_lastTick = Now();
    ShowTimeLeft();
    if (m_page == WaitingPage) TickWaiting();
    if (m_page == WarPage && MainRole().m_nCampWarState > 0) TickRound();
}

void CZhenyingFightDlg::ShowTimeLeft() {
    // Countdowns has entries for these two pages only; any other page would read past its end.
    if (m_page != WaitingPage && m_page != WarPage) return;
    // With a state below NoWar there is no time to show, and the text is left empty.
    // SecondsUntil() takes a point in time, hence the rest is added to the present again.
    const bool isKnown = MainRole().m_nCampWarState >= WarStates::NoWar;
    Child(Countdowns[m_page])
        ->setText(isKnown ? StringCover::intToTimeHMS(SecondsUntil(Now() + TimeLeft())) : L"");
}

// In the first seconds after the war should have begun, requests the main view each second, in case
// the message about the start was lost.
void CZhenyingFightDlg::TickWaiting() {
    const int64_t left = TimeLeft();
    // The clock calls this about once a second, so it asks some five times: 3 seconds overdue
    // (-3,000) asks, 6 seconds overdue does not. A new time from the server ends it sooner.
    if (left <= -Second && left >= -5 * Second) AskForMainView();
}

// --- The dialog's pages

void CZhenyingFightDlg::onRefreshDlgWithType() {
    // Only the waiting page and the war page depend on the state; the rankings and the exchange
    // stay as they are. If a caller has just set one of the first two, the role's data corrects it
    // here.
    if (m_page == WaitingPage || m_page == WarPage) {
        m_page = MainRole().m_nCampWarState != 0 ? WarPage : WaitingPage;
        Child(WarInfo)->setVisible(m_page == WarPage);
        Child(WaitingInfo)->setVisible(m_page == WaitingPage);
    }
    for (const char* panel : Panels) Child(panel)->setVisible(panel == Panels[m_page]);
    // CampWarLoot::Run() is only called on the war page, so on the others the chest would not
    // disappear by itself.
    if (m_page != WarPage) m_loot.Hide();
    RefreshTitle();
    ShowTimeLeft();
    switch (m_page) {
        case WaitingPage:
            return ShowWaitingPage();
        case WarPage:
            return ShowWarPage();
        case RankPage:
            return onRefreshRankPanel();
        case ExchangePage:
            return onRefreshRewardListPanel();
    }
}

// The pages stand side by side: the exchange, the war, the rankings. A button leads from the page
// `from` to the war, and from the war to the page `to`.
void CZhenyingFightDlg::TurnPage(Page from, Page to) {
    if (m_page == to) return;
    // Answers that are still under way count as late while the player looks at another page. On
    // the way back to the war, AskForMainView() resets the count to 0.
    m_lateViews = GetJourney().CountAwaited(CGetCampWarMainView::TYPE);
    if (m_page == from) {
        m_page = MainRole().m_nCampWarState != 0 ? WarPage : WaitingPage;
        AskForMainView();
    } else if (to == ExchangePage) {
        m_page = ExchangePage;
        onRefreshDlgWithType();
    } else {
        m_page = RankPage;
        // The panel changes only when the rankings arrive, but Run() stops as soon as m_page
        // changes and would leave the chest in mid-air.
        m_loot.Hide();
        auto* const tab = Child<GUI::GroupButton>(RankTabs[CampTab]);
        // Deselecting first makes the selection a real change even if the tab was already
        // selected, so HandleRankTabSelected() runs and requests the ranking of the camps.
        tab->setSelected(false);
        tab->setSelected(true);
    }
    RefreshTitle();
}

void CZhenyingFightDlg::RefreshTitle() {
    constexpr int Names[] = {CampWarTitleMessage, CampWarTitleMessage, RankingMessage,
                             CampWarExchangeMessage};
    SetMessage(Child("zhenying/case/name"), Names[m_page]);
    Child("zhenying/case/name")->show();
    GUI::Window* const previous = Child(PreviousButton);
    // The exchange is the leftmost page and the rankings the rightmost, so each lacks the button
    // that would lead further.
    previous->setVisible(m_page != ExchangePage);
    previous->setText(
        PageButtonText(m_page == RankPage ? CampWarTitleMessage : CampWarExchangeMessage));
    GUI::Window* const next = Child(NextButton);
    next->setVisible(m_page != RankPage);
    next->setText(PageButtonText(m_page == ExchangePage ? CampWarTitleMessage : RankingMessage));
}

void CZhenyingFightDlg::openBtnClick() {
    for (const char* name : {PreviousButton, NextButton, RankTabs[RoleTab], RankTabs[CampTab]})
        Child(name)->enable();
}

void CZhenyingFightDlg::ShowCounters(int score, int points) {
    SetNumber(Child(WarScore), score);
    SetNumber(Child(LastWarScore), score);
    SetNumber(Child(Points), points);
}

// --- Between two wars

void CZhenyingFightDlg::ShowWaitingPage() {
    openBtnClick();
    onShowRankNum(0);
    if (GUI::Window* const icon = FindChild("zhenying/case/image/weikaiqi/flag/bigicon"))
        ShowCampIcon(icon, MainRole().GetRoleDetail().camp);
    if (!m_endInfo) return;
    if (camps::IsCamp(m_endInfo->winner.camp)) ShowLastWar(*m_endInfo);
    onShowRankNum(m_endInfo->myRank);
    ShowCounters(m_endInfo->counter1, m_endInfo->counter2);
    // 1 enables the prize button and 0 disables it. Any other value leaves it as it is, so a
    // button that a click has disabled stays so.
    if (m_endInfo->endValue == 0 || m_endInfo->endValue == 1)
        Child(PrizeButton)->setEnabled(m_endInfo->endValue == 1);
}

void CZhenyingFightDlg::ShowLastWar(const SSendCampWarEndInfo& end) {
    Child("zhenying/case/image/weikaiqi/right/flag/tu")
        ->setProperty("Image", CMainRoleDataManager::GetCampIconBig(end.winner.camp));
    SetPlainText(Child("zhenying/case/image/weikaiqi/flag/zhenyingwinimage/name"),
                 end.bestRole.name);
    SetPicture(Child(BestRolePicture),
               CIconManager::GetInstance()->GetRoleBigByID(end.bestRole.heroId));
}

// --- The rankings and the exchange

void CZhenyingFightDlg::HandleRankTabSelected(const GUI::WindowEventArgs& e) {
    // Remembered until the answer comes, as onRefreshRankPanel() picks the list to show by it. The
    // tab's id is also the page number that is requested: 0 for roles, 1 for camps.
    m_rankTab = e.window->getID();
    CGetCampWarRank request;
    request.page = static_cast<int32_t>(m_rankTab);
    SendToServer(request);
}

void CZhenyingFightDlg::onShowRankNum(int rank) {
    // Ranks start at 1, so 0 serves as "not ranked" and gives the text for places beyond 50; 7
    // gives "7".
    Child(OwnRank)->setText(rank < 1 ? L"50名以外" : std::to_wstring(rank));
}

void CZhenyingFightDlg::onRefreshRankPanel() {
    if (!m_rankings) return;
    // Assumes no rank first; the loop replaces the text if the player's role is on the list.
    onShowRankNum(0);
    for (const campwar::RoleRankInfo& role : m_rankings->roles)
        if (role.roleId == MainRole().GetRoleDetail().roleId) onShowRankNum(role.rank);
    for (const char* name : {OwnRank, "zhenying/case/image/rankgroup/title/paihantext"})
        Child(name)->setVisible(m_rankTab == RoleTab);
    if (m_rankTab == CampTab)
        m_rankList.Fill<CZhenyingRankitemUnit>(m_rankings->camps);
    else
        m_rankList.Fill<CZhenyingRankitemUnit>(m_rankings->roles);
    if (m_rankList.GetUnits().empty()) ShowTip(EmptyRankingMessage);
}

void CZhenyingFightDlg::onRefreshRewardListPanel() {
    const auto& table = game::GetchuodongduihuanTableInstance();
    std::vector<game::chuodongduihuan> offers;
    for (const int id : idsOf(table))
        if (table.getRecorder(id).huodongtype == play::ExchangeKinds::CampWar)
            offers.push_back(table.getRecorder(id));
    m_exchangeList.Fill<CZhenyingRwarditemUnit>(offers);
}
