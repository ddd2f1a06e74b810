#include "game/home/CLevelUpDlg.h"

#include <optional>
#include <utility>

#include "config/attr.h"
#include "game/events/CEventDlg.h"
#include "game/events/CTimetaskDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CLevelUpGuideDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "GUI/include/elements/ButtonBase.h"
#include "protocols/Helper.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr const char* GoButton = "confirm2/case/text/go";
constexpr const char* CloseButton = "confirm2/queren";

struct Destination {
    void (*open)();
    bool leavesPages = false;  // whether to deselect the buttons of the page bar
    std::optional<Feature> gate{};
};
// The level table refers to these by their number, counted from 1.
const Destination Destinations[] = {
    {[] { Show(&CMyBattleHerosDlg::Init); }},
    {[] { Show(&CEquipDlg::InitData, CEquipDlg::Equipment); }, true},
    {[] { IfOpen(&CMainControlDlg::SelectMainPage, PageLadder); }},
    {[] { Show(&CEventDlg::Init); }},
    {[] { Show(&CHeroDlg::InitData); }, true},
    {[] { Show(&CEquipDlg::InitData, CEquipDlg::Skills); }, true},
    {[] { Show(&CTimetaskDlg::Init); }},
    {[] { SendAndWait(fight::msg::CEnterBloodBattle()); }, true},
    {[] { Show<CZhenyingFightDlg>(); }, false, Feature::CampWar},
    {[] { Show<CZhanmoDlg>(); }, false, Feature::RaidBoss},
    {[] { Show<CFragmentDlg>(); }, false, Feature::Fragments},
    {[] { Show(&CTeamOperDlg::InitData, CTeamOperDlg::ToHome); }},
    {[] { Show<CTanxianDlg>(); }},
};

}  // namespace

CLevelUpDlg::CLevelUpDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
    m_bOpensByItself = true;
}

void CLevelUpDlg::OnCreate() {
    CDialog::OnCreate();
    ComeToFront();  // the player may have opened another screen during the level-up effect
    ShowAdviser(Child("confirm2/case/pic"), MainRole().GetRoleDetail().camp);
    OnClick(GoButton, &CLevelUpDlg::HandleConfirm2_case_text_goBtnClicked);
    OnClick(CloseButton, &CLevelUpDlg::HandleConfirm2_querenBtnClicked);
    if (MainRole().m_nNewLevel >= 1) ShowLevel(std::exchange(MainRole().m_nNewLevel, 0));
}

void CLevelUpDlg::DestroyDialog() {
    CSingletonDialog::DestroyDialog();
    CLevelUpGuideDlg::CloseDialog();
}

void CLevelUpDlg::ComeToFront() {
    KeepInFront(*GetWindow());
}

void CLevelUpDlg::EndGuide() {
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CLevelUpDlg::OfferClose);
}

// Shows the close button a moment after the guide has ended. A press of the go button ends the
// guide too. The delay gives the go button time to open its screen.
void CLevelUpDlg::OfferClose(const GUI::UpdateEventArgs& e) {
    m_secondsWithoutGuide += e.d_timeSinceLastFrame;
    if (m_secondsWithoutGuide > GUI::ButtonBase::TapTime) Child(CloseButton)->show();
}

void CLevelUpDlg::ShowLevel(int level) {
    const attr::clevelconfig& record = attr::GetclevelconfigTableInstance().getRecorder(level);
    if (record.id < 0) return;
    Child("confirm2/case/text")->setText(record.lvtext);
    if (!record.buttontext.empty()) {
        Show<CLevelUpGuideDlg>();
        Child(CloseButton)->hide();  // the guide would block taps on it
        Child(GoButton)->setText(record.buttontext);
        m_nGoTo = StringCover::WStrToNum<int>(record.layout);
    }
    Child(GoButton)->setVisible(m_nGoTo != 0);
}

bool CLevelUpDlg::HandleConfirm2_case_text_goBtnClicked() {
    if (m_nGoTo < 1 || m_nGoTo > static_cast<int>(std::size(Destinations))) return true;
    const Destination& to = Destinations[m_nGoTo - 1];
    if (to.gate && !PassGate(*to.gate)) return to.gate != Feature::RaidBoss;
    to.open();
    if (to.leavesPages) IfOpen(&CMainControlDlg::setSelectFalse);
    return true;
}

// When a battle has brought a new level, the data of its helper is requested here. If it had none,
// the guide goes on as it does after the helper. While the player chooses the next helper, the
// server no longer knows the last one, so nothing is requested.
void CLevelUpDlg::HandleConfirm2_querenBtnClicked() {
    OnClose();
    if (CBattleFriendChooseDlg::m_sSingletonDlg) return;
    if (CBattleManager::GetInstance()->GetResult().helperValue > 0)
        SendAndWait<helper::msg::SGetHelperInfo>(helper::msg::CGetHelperInfo());
    else
        IfOpen(&CMainControlDlg::ZhaomuGuide);
}
