/*
 * Keeps the bar with the role's level, money, stamina and experience up to date and opens pages
 * from it. OnCreate() binds the buttons and events and records where the layout put the moving
 * pictures. Each change of the role's attributes or troops then runs InitData(), which reads
 * everything anew from MainRole() and places the pictures relative to those recorded positions.
 * The marks for mail and achievements are switched separately, by ShowMsgFree() and
 * ShowChengjiu().
 */
#include "game/home/CTopControlDialog.h"

#include <algorithm>

#include "game/events/CEventDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/CSettingDlg.h"
#include "game/home/HomeScreens.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/CSoundManager.h"
#include "game/social/CNewEmailDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "GUI/include/Window.h"
#include "protocols/Role.h"
#include "protocols/Task.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Strip = "topcontrol/di";
constexpr const char* MailMark = "topcontrol/di/di1/n";
constexpr const char* AchievementMark = "topcontrol/di/di1/nchengjiu";
constexpr const char* WeekCardBadge = "topcontrol/diban1/zhouka";
constexpr const char* MonthCardBadge = "topcontrol/diban1/yueka";
constexpr const char* ExperienceText = "topcontrol/di/di1/expnum";
constexpr const char* PowerText = "topcontrol/zhandouli";

// Sets pure offsets with a scale of 0, so the position does not depend on the parent's size.
void Place(GUI::Window* window, float x, float y) {
    window->setPosition({{0, x}, {0, y}});
}

// The order of the tests decides when several of these pages are open: a stage page wins over the
// ladder, and both win over the home screen.
CNewEmailDlg::EnterWay WayToMail() {
    if (CStageInfoDlg::m_sSingletonDlg) return CNewEmailDlg::FromStage;
    if (CTiantiDlg::m_sSingletonDlg) return CNewEmailDlg::FromLadder;
    return CMainInterfaceNewDlg::m_sSingletonDlg ? CNewEmailDlg::FromHome
                                                 : CNewEmailDlg::FromElsewhere;
}

}  // namespace

CTopControlDialog::CTopControlDialog() {
    m_iStyle = StylePermanent;
    m_bShowDropEffect = false;
    m_eBGMusic = MusicNone;
}

void CTopControlDialog::OnCreate() {
    CDialog::OnCreate();
    for (const char* name :
         {"topcontrol/di/di1/diban2", MailMark, AchievementMark, WeekCardBadge, MonthCardBadge})
        Child(name)->hide();
    // Must be set before ShowHead(), which changes this window's picture.
    m_pHead = Child("topcontrol/di/di1/touxiang");
    ShowHead();

    OnClick(m_pHead, &CTopControlDialog::HandleClickedKuang);
    OnClick(Strip, &CTopControlDialog::HandleBodyClicked);
    OnClick("topcontrol/di/di1/youjian", &CTopControlDialog::HandleClickedMail);
    OnClick("topcontrol/di/di1/chengjiu", &CTopControlDialog::HandleClickedSetting);
    OnClick("topcontrol/di/addti", &CTopControlDialog::onAddtiClk);
    On(MainRole().m_eventAttrChange, &CTopControlDialog::InitData);
    On(MainRole().m_eventTroopChange, &CTopControlDialog::InitData);
    // The message only switches the mark on. Pressing the achievements button switches it off
    // again.
    On<task::SIsAchievementExist>([this] { ShowChengjiu(true); });

    PrepareFills();
    // These texts stand until the first InitData(), which is not called during creation.
    Child(ExperienceText)->setText(L"经验 0/0");
    Child(PowerText)->setText(L"战斗力 0");
}

// The fill of the stamina bar is a picture that slides behind the edge of its parent.
void CTopControlDialog::PrepareFills() {
    m_pStaminaFill = Child("topcontrol/di/di1/leftproimg");
    for (const char* bar : {"topcontrol/di/di1/leftpro", "topcontrol/di/di1/leftpro1"})
        Child(bar)->disable();
    for (GUI::Window* fill : {m_pStaminaFill, Child("topcontrol/di/di1/leftproimg1")}) {
        fill->disable();
        // Without clipping, the part of the fill that slides past its parent's edge would stay
        // visible.
        fill->setClippedByParent(true);
    }
    m_pRingClip = Child("topcontrol/di/di1/EXPpro");
    m_pRing = Child("topcontrol/di/di1/EXPpro/huan");
    // The positions are recorded once, before anything moves. Later ones are computed from them
    // and not from the current position, so repeated updates do not add up.
    m_ringClipOrigin = {m_pRingClip->getXPosition().d_offset, m_pRingClip->getYPosition().d_offset};
    m_fRingX = m_pRing->getXPosition().d_offset;
    m_fStaminaFillX = m_pStaminaFill->getXPosition().d_offset;
}

void CTopControlDialog::InitData() {
    const RoleDetail& role = MainRole().GetRoleDetail();
    SetPlainText(Child("topcontrol/diban1/name"), role.roleName);
    Child("topcontrol/diban1/leveltext")->setText(L"等级 " + std::to_wstring(role.level));
    SetNumber(Child("topcontrol/diban1/viptext"), role.vipLevel);
    SetNumber(Child("topcontrol/textyinliang"), role.money);
    SetNumber(Child("topcontrol/textyuanbao"), role.yuanbao);
    Child(WeekCardBadge)->setVisible(role.monthCard == CardTypes::Week);
    Child(MonthCardBadge)->setVisible(role.monthCard == CardTypes::Month);

    // GetExpText() returns the text and also stores the ratio in its argument, so it has to run
    // before onSetProgress().
    float experience = 0;
    Child(ExperienceText)->setText(L"经验 " + MainRole().GetExpText(experience));
    Child(PowerText)->setText(L"战斗力 " + std::to_wstring(MainRole().getAllBattleNum()));
    onSetProgress(experience);
    ShowStamina();
    ShowHead();
}

void CTopControlDialog::ShowStamina() {
    constexpr float Inset = 5;
    float ratio = 0;
    Child("topcontrol/di/di1/leftpro/leftname")
        ->setText(L"  体力 " + MainRole().GetTiliText(ratio));
    // A ratio above 1 counts as full, so the fill never slides too far. With a width of 200 and a
    // ratio of 0.75, 50 are missing and the fill lies at its recorded position + 5 - 50. The ratio
    // comes from GetTiliText() above.
    const float missing = (1 - std::min(ratio, 1.0F)) * m_pStaminaFill->getPixelSize().d_width;
    m_pStaminaFill->setXPosition({0, m_fStaminaFillX + Inset - missing});
}

// The camp's icon appears only if the sound manager exists and its head flag is off; otherwise the
// picture is the head for countryInd. Called on creation and by each InitData(), so a changed flag
// shows after the next refresh.
void CTopControlDialog::ShowHead() {
    const CSoundManager* const settings = CSoundManager::GetInstance();
    const bool showsCamp = settings && !settings->GetHeadFlag();
    m_pHead->setProperty(
        "Image", showsCamp
                     ? CMainRoleDataManager::GetCampIconSelected(MainRole().GetRoleDetail().camp)
                     : "set:newbattle11 image:head" + std::to_string(countryInd));
}

// Clips the missing upper part of the ring: the clipping window moves down, and the ring inside it
// moves up by as much.
void CTopControlDialog::onSetProgress(float ratio) {
    // Written as a negated range so that NaN, for example from 0 / 0, is refused too. The ring
    // then keeps its last state.
    if (!(ratio >= 0 && ratio <= 1)) return;
    // With a ratio of 0.25 and both windows 80 high, the clipping window moves down by 60 and the
    // ring is placed at -60 inside it. On the screen the ring stays still, and only its lowest 20
    // remain visible.
    const float missing = 1 - ratio;
    Place(m_pRingClip, m_ringClipOrigin.d_x,
          m_ringClipOrigin.d_y + missing * m_pRingClip->getPixelSize().d_height);
    if (ratio == 1)
        Place(m_pRing, 0, 0);
    else
        Place(m_pRing, m_fRingX, -missing * m_pRing->getPixelSize().d_height);
}

void CTopControlDialog::ShowInfoWnd(bool shown) {
    Child(Strip)->setVisible(shown);
    Child("topcontrol/base")->setVisible(shown);
}

void CTopControlDialog::ShowMsgFree(bool shown) {
    Child(MailMark)->setVisible(shown);
}

void CTopControlDialog::ShowChengjiu(bool shown) {
    Child(AchievementMark)->setVisible(shown);
}

void CTopControlDialog::showNewGuide() {
    // The ring goes round the whole bar, but the window to press is the head. The window is tested
    // first because this can be called from outside while there is none.
    if (GetWindow() && IsGuideStepOpen(GuideHead))
        CNewRoleGuideManager::GetInstance()->StartGuide(GuideHead, GetWindow(), m_pHead);
}

void CTopControlDialog::HandleClickedKuang() {
    // The step ends before the settings page opens, because that page starts a step of its own and
    // a step with a dialog has to wait while another is active.
    if (IsGuideStepOpen(GuideHead)) FinishGuideStep();
    // Starts the guide's step on the settings page, even if the page was open already.
    Show(&CSettingDlg::HandleCreateEffectEnd);
    // Sent after the page is shown, so that its handler for SSettingView is already bound when the
    // answer arrives.
    SendToServer(CSettingView());
}

void CTopControlDialog::HandleClickedMail() {
    // Determined before the mail page opens, since opening it may change which pages exist.
    const CNewEmailDlg::EnterWay way = WayToMail();
    CNewEmailDlg* const mail = Show<CNewEmailDlg>();
    IfOpen(&CMainControlDlg::setSelectFalse);
    // Show() may return null, and then there is no page to tell where the player came from.
    if (mail) mail->m_iEnterWay = way;
}

// Opens the achievements, not the settings. The mark is cleared at once, without waiting for the
// server's answer.
void CTopControlDialog::HandleClickedSetting() {
    SendAndWait<task::SSendGlobalAchievementInfo>(task::CGetAchievementInfo());
    ShowChengjiu(false);
}

void CTopControlDialog::onAddtiClk() {
    Show(&CConfirm2Dlg::Init, TopUpStamina);
}

void CTopControlDialog::HandleClickedHuodong() {
    Show(&CEventDlg::Init);
}

void CTopControlDialog::HandleClickedXinlu() {
    home_screens::OpenRewards();
}
