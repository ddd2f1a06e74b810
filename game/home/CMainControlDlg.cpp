/*
 * Runs the bar of page buttons and opens the screen behind each. Selecting a button raises an
 * event whose handler checks the page's gate, opens the screen and records the page as current; if
 * either step fails, the selection goes back to the page before. Other code can select a page,
 * mark one without opening it, or clear the bar. The bar also carries three marks for news, and
 * several steps of the guide point at its buttons.
 */
#include "game/home/CMainControlDlg.h"

#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CLevelUpDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CMessageManager.h"
#include "game/social/CGMDialog.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "GUI/include/elements/GroupButton.h"
#include "util/MessageText.h"

namespace {

// In the order of EMainControlPageType. Some names mislead: "ladder" is the button of the campaign,
// "battle" that of the ladder.
constexpr const char* Buttons[] = {
    "maincontrol/home",   "maincontrol/zhenxing", "maincontrol/ladder", "maincontrol/zhenyingzhan",
    "maincontrol/battle", "maincontrol/richang",  "maincontrol/market"};

void OpenHome() {
    if (IsGuideStepDue(GuideUseItem)) {
        FinishGuideStep();
        // Makes CMainInterfaceDialog start with its first panel in front the next time it is
        // created.
        CDialog::m_pageNum = 0;
    }
    FinishGuideStepIfDue(GuideHomePageAgain);
    Show<CMainInterfaceNewDlg>();
}

bool OpenCampaign() {
    FinishGuideStepIfDue(GuideCampaignPage);
    if (!IsGuideStepOpen(GuideCampaignPageAgain)) FinishGuideStep();
    // Without a current stage the page counts as unavailable, and HandleSelectPages puts the
    // selection back. The guide steps above are finished even then.
    if (!MainRole().GetStages().GetCurStage()) return false;
    CStageInfoDlg::ShowLastStage();
    return true;
}

// Whether the helper of the last battle may still appear. A notice of a new level comes before him.
bool IsHelperDue() {
    // CLevelUpDlg sets m_nNewLevel back to 0 as soon as it shows the level, so the open dialog has
    // to be checked as well.
    return MainRole().m_nNewLevel > 0 || CLevelUpDlg::m_sSingletonDlg ||
           GetGameApplication()->IsWaiting();
}

bool PassesGateOf(EMainControlPageType page) {
    if (page == PageCampWar) return PassGate(Feature::CampWar);
    // In the shielded state the ladder opens without its gate. Pages other than these two have no
    // gate.
    if (page != PageLadder || MainRoleDataAdapter::IsShieldedState()) return true;
    return PassGate(Feature::Ladder);
}

}  // namespace

CMainControlDlg::CMainControlDlg() {
    m_iStyle = StylePermanent;
    m_bShowDropEffect = false;
    m_eBGMusic = MusicNone;
}

void CMainControlDlg::OnCreate() {
    CDialog::OnCreate();
    m_pLadderMark = Child("maincontrol/battle/ntainti");
    m_pShopMark = Child("maincontrol/market/nshangcheng");
    m_pDailyMark = Child("maincontrol/market/nrichang");
    for (GUI::Window* mark : {m_pLadderMark, m_pShopMark, m_pDailyMark}) mark->hide();

    // The index doubles as the button's id, which HandleSelectPages turns back into a page.
    // Buttons must therefore keep the order of EMainControlPageType.
    for (uint32_t page = 0; page < m_buttons.size(); ++page) {
        m_buttons[page] = MakeTab(Child<GUI::GroupButton>(Buttons[page]), page);
        On(m_buttons[page], GUI::GroupButton::EventSelectStateChanged,
           &CMainControlDlg::HandleSelectPages);
    }
    // Comes after the subscriptions, because it is the selection event that opens the home page.
    SelectMainPage(PageHome);

    CNewRoleGuideManager::NewInstance();
    On(MainRole().m_eventNewsChange, &CMainControlDlg::ShowNews);
    MainRole().onCheckNotifyShow();
}

void CMainControlDlg::SelectMainPage(EMainControlPageType page) {
    // The check also turns away PageNone, which is -1 and would index before the array.
    if (page >= PageHome && page <= PageRecruit) m_buttons[page]->setSelected(true);
}

void CMainControlDlg::MarkPage(EMainControlPageType page) {
    // Muting keeps HandleSelectPages from running, so no screen opens. For the same reason
    // m_eCurPage has to be set by hand below. The page must be a real one, since the index is not
    // checked here.
    m_buttons[page]->setMutedState(true);
    SelectMainPage(page);
    m_buttons[page]->setMutedState(false);
    m_eCurPage = page;
}

void CMainControlDlg::setSelectFalse() {
    for (GUI::GroupButton* button : m_buttons) button->setSelected(false);
    m_eCurPage = PageNone;
}

bool CMainControlDlg::HandleSelectPages(const GUI::WindowEventArgs& e) {
    if (!e.window) return true;
    const auto page = static_cast<EMainControlPageType>(e.window->getID());
    // The gate comes first, and a locked page never reaches OpenPage. m_eCurPage still holds the
    // previous page until the new one has opened, which is what Refuse relies on.
    if (PassesGateOf(page) && OpenPage(page))
        m_eCurPage = page;
    else
        Refuse(page);
    return page != PageLadder;
}

// Not to be called for a locked page: it makes the open dialogs forget how they were reached, and
// so where to go back to.
bool CMainControlDlg::OpenPage(EMainControlPageType page) {
    CGameUImanager::GetInstance()->ClearAllUIDialogEnterWay();
    switch (page) {
        case PageNone:
            return false;
        case PageHome:
            OpenHome();
            break;
        case PageLineup:
            FinishGuideStepIfDue(GuideLineupPage);
            Show(&CMyBattleHerosDlg::Init);
            break;
        case PageCampaign:
            return OpenCampaign();
        case PageCampWar:
            Show<CZhenyingFightDlg>();
            break;
        case PageLadder:
            CTiantiDlg::m_nCurShowType = CTiantiDlg::ChallengePage;
            Show<CTiantiDlg>();
            break;
        case PageStronger:
            Show<CBianQiangDlg>();
            break;
        case PageRecruit:
            FinishGuideStepIfDue(GuideRecruitPage);
            Show<CSolderGetDlg>();
            break;
    }
    return true;
}

void CMainControlDlg::Refuse(EMainControlPageType page) {
    // If home is current and the ladder is locked, button 4 is deselected and button 0 is marked
    // again, without reopening home. When no page was current, the bar is left with none selected.
    m_buttons[page]->setSelected(false);
    if (m_eCurPage != PageNone) MarkPage(m_eCurPage);
}

void CMainControlDlg::ShowNews() {
    // This only turns marks on. Whoever wants one gone must call its setter with false, as
    // CMainInterfaceDialog::Refresh does for the daily mark.
    if (MainRole().HasNews(News::Ladder)) setNtiantiSteat(true);
    if (MainRole().HasNews(News::Shop)) setNShangchengSteat(true);
    if (MainRole().HasNews(News::Stronger)) setNrichangSteat(true);
}

void CMainControlDlg::setNtiantiSteat(bool shown) {
    m_pLadderMark->setVisible(shown);
}

void CMainControlDlg::setNShangchengSteat(bool shown) {
    m_pShopMark->setVisible(shown);
}

void CMainControlDlg::setNrichangSteat(bool shown) {
    m_pDailyMark->setVisible(shown);
}

// Does nothing unless the step is the guide's next one.
void CMainControlDlg::StartGuideOn(int step, EMainControlPageType page) {
    StartGuideStep(step, GetWindow(), m_buttons[page]);
}

void CMainControlDlg::onStartGuide() {
    StartGuideStep(GuideCampaignPage, m_buttons[PageCampaign], m_buttons[PageCampaign]);
}

// The two steps before this one appear only beside the helper of a battle, and the second only when
// the player has sent an invitation.
void CMainControlDlg::ZhaomuGuide() {
    SkipGuideSteps({GuideAddFriend, GuideLeaveHelper});
    StartGuideOn(GuideRecruitPage, PageRecruit);
}

void CMainControlDlg::ZhenxingGuide() {
    StartGuideOn(GuideLineupPage, PageLineup);
}

void CMainControlDlg::HomeGuide() {
    StartGuideOn(GuideHomePage, PageHome);
}

void CMainControlDlg::ZhengzhanGuide() {
    StartGuideOn(GuideHomePageAgain, PageHome);
}

void CMainControlDlg::fubenGuide() {
    StartGuideOn(GuideCampaignPageAgain, PageCampaign);
}

void CMainControlDlg::GoOnWithGuide() {
    onStartGuide();
    // ZhaomuGuide skips the two steps that belong to the helper. It is held back while the first
    // of them is due and the helper may still appear, or the player would lose those steps. The
    // other calls do nothing unless their own step is due, so they can be made without a check.
    if (!IsGuideStepDue(GuideAddFriend) || !IsHelperDue()) ZhaomuGuide();
    ZhenxingGuide();
    fubenGuide();
}

int CMainControlDlg::GetStatusOfEventPlay(int playId) {
    return MainRole().GetStatusOfEventPlay(playId);
}

void CMainControlDlg::RefreshEventPlayTime() {
    MainRole().RefreshEventPlayTime();
}

void CMainControlDlg::ConfirmBoxOfAddFriends(int id) {
    using StringCover::getMessageString;
    constexpr int Question = 371;
    const BoxAnswer close = &CMessageManager::HandleDefaultCancelEvent;
    CMessageManager::GetInstance()->AddConfirmBox(
        CMessageManager::Proposal, getMessageString(Question), close, close,
        getMessageString(YesMessage), getMessageString(NoMessage), id);
}

void CMainControlDlg::HandleClickGM() {
    Show<CGMDialog>();
}
