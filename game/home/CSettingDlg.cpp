/*
 * Fills the settings page and carries out its buttons. Creation sets the texts, offers the
 * platform's pages, copies the stored settings into the check boxes, binds the handlers and last
 * starts the guide's step. The inviter's id comes separately, when an SSettingView reaches Init().
 * The page keeps no copy of the settings: a changed check box is written to CSoundManager and
 * saved at once.
 */
#include "game/home/CSettingDlg.h"

#include "game/home/CBaseinfomationDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/Journey.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/social/CInputidDlg.h"
#include "GUI/include/elements/Checkbox.h"
#include "protocols/Role.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr const char* SoundBox = "setting/case/yinliang/check";
constexpr const char* HeadBox = "setting/case/yinliang/touxiangcheck";
constexpr const char* InvitationButton = "setting/case/yaoqing/reward1";
constexpr const char* BackButton = "setting/case/login1";

// Players of the game's own platform see another text on how to get help.
constexpr const char* OwnPlatform = "dravel";
constexpr int OwnPlatformMessage = 336;
constexpr int OtherPlatformMessage = 251;

// The sound manager must exist before the page is created, since the pointer is used here without
// a test.
CSoundManager& Settings() {
    return *CSoundManager::GetInstance();
}

}  // namespace

CSettingDlg::CSettingDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CSettingDlg::OnCreate() {
    CDialog::OnCreate();
    ShowAdviser(Child("setting/case/yinliang1/st"), countryInd);
    Child("setting/case/godname")->setText(CMainRoleDataManager::GetCampName(countryInd));
    SetNumber(Child("setting/case/title1112"), MainRole().GetRoleDetail().roleId);
    OfferPlatformPages();
    PrepareCheckBoxes();

    // The layout may lack this window, so it is looked up with FindChild() and tested. The
    // controls fetched with Child() are used without a test and must be in the layout.
    if (GUI::Window* const role = FindChild("setting/case/role"))
        OnClick(role, [] { Show(&CBaseinfomationDlg::InitData); });
    OnClick("setting/case/yinliang1/notice",
            &CSettingDlg::HandleSetting_case_yinliang1_noticeBtnClicked);
    OnClick("setting/case/yinliang1/help",
            &CSettingDlg::HandleSetting_case_yinliang1_helpBtnClicked);
    OnClick(InvitationButton, &CSettingDlg::HandleSetting_case_yaoqing_reward1BtnClicked);
    OnClick(BackButton, &CSettingDlg::HandleSetting_case_login1BtnClicked);
    OnClick("setting/case/login", &CSettingDlg::HandleSetting_case_loginBtnClicked);
    On(&CSettingDlg::Init);
    // Comes last because the guide's step needs the finished window and its back button.
    HandleCreateEffectEnd();
}

// Each row of the table is one button with the platform functions behind it, so another page needs
// only another row. A button whose page does not exist is hidden, but still gets its text and
// handler.
void CSettingDlg::OfferPlatformPages() {
    const ChannelPlatformInterface& platform = GetChannelPlatformInterface();
    const struct {
        const char* button;
        bool (*exists)();
        void (*name)(char*);
        void (*enter)();
    } pages[] = {{"setting/case/yinliang1/pp", platform.HasPlatformCenter,
                  platform.GetPlatformCenterName, platform.EnterPlatformCenter},
                 {"setting/case/yinliang1/pp1", platform.HasPlatformForum,
                  platform.GetPlatformForumName, platform.EnterPlatformForum},
                 {"setting/case/yinliang1/fedback", platform.HasFeedback,
                  platform.GetPlatformFeedbackName, platform.EnterPlatformFeedback}};
    for (const auto& page : pages) {
        GUI::Window* const button = Child(page.button);
        button->setVisible(page.exists());
        button->setText(s2ws(channelPlatformGetString(page.name)));
        // Copies the function pointer, because the table is local and is gone by the time the
        // button is pressed.
        OnClick(button, [enter = page.enter] { enter(); });
    }
    const bool isOwn = channelPlatformGetString(platform.GetPlatformID) == OwnPlatform;
    SetMessage(Child("setting/case/title112"), isOwn ? OwnPlatformMessage : OtherPlatformMessage);
}

// The boxes get their stored state before the handlers are bound. In the other order, setting a
// box could run its handler and save the settings while the page is still being built.
void CSettingDlg::PrepareCheckBoxes() {
    auto* const sound = Child<GUI::Checkbox>(SoundBox);
    auto* const head = Child<GUI::Checkbox>(HeadBox);
    sound->setSelected(Settings().IsSoundEnable());
    head->setSelected(Settings().GetHeadFlag());
    On(sound, GUI::Checkbox::EventCheckStateChanged, &CSettingDlg::HandleCheckBoxClicked);
    On(head, GUI::Checkbox::EventCheckStateChanged,
       &CSettingDlg::HandleCheckUseHeadImageBoxClicked);
}

void CSettingDlg::HandleCreateEffectEnd() {
    if (IsGuideStepOpen(GuideLeaveSettings))
        StartGuideStep(GuideLeaveSettings, GetWindow(), Child(BackButton));
}

// An inviter id of 0 leaves the button usable, so the player can still enter one in CInputidDlg.
// Any other id locks the button and becomes its text: 1234 shows as "ID:1234".
void CSettingDlg::Init(const SSettingView& view) {
    if (view.inviterId == 0) return;
    Child(InvitationButton)->disable();
    Child(InvitationButton)->setText("ID:" + std::to_string(view.inviterId));
}

void CSettingDlg::HandleCheckBoxClicked() {
    Settings().SetSoundEnable(Child<GUI::Checkbox>(SoundBox)->isSelected());
    Settings().SaveSoundIni();
}

void CSettingDlg::HandleCheckUseHeadImageBoxClicked() {
    Settings().SetHeadFlag(Child<GUI::Checkbox>(HeadBox)->isSelected());
    Settings().SaveSoundIni();
    // The top bar picks its picture by the head flag, so it is refreshed only after the flag has
    // been set.
    IfOpen(&CTopControlDialog::InitData);
}

// Without any notice text the button does nothing, rather than open an empty page.
void CSettingDlg::HandleSetting_case_yinliang1_noticeBtnClicked() {
    if (!CLogininfoDlg::m_vecText.empty()) Show(&CLogininfoDlg::Refresh);
}

void CSettingDlg::HandleSetting_case_yinliang1_helpBtnClicked() {
    SendToServer(hero::CTuJianHeros());
}

void CSettingDlg::HandleSetting_case_yaoqing_rewardBtnClicked() {
    SendToServer(CInviteReward());
}

void CSettingDlg::HandleSetting_case_yaoqing_reward1BtnClicked() {
    Show<CInputidDlg>();
}

void CSettingDlg::HandleSetting_case_login1BtnClicked() {
    GetJourney().GiveUp();  // a page that the player has asked for must no longer open
    // From here on no member of the page is used, which matters if closing destroys it.
    OnClose();
    if (IsGuideStepOpen(GuideLeaveSettings) && IsGuideStepOpen(GuideHead)) FinishGuideStep();
    if (IsGuideStepOpen(GuideCampaignPage)) IfOpen(&CMainControlDlg::onStartGuide);
}

void CSettingDlg::HandleSetting_case_loginBtnClicked() {
    OnClose();
    GetGameApplication()->WantExitGame(CGameApplication::ExitToLogin);
}
