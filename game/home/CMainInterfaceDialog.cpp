/*
 * Shows the home screen with the squad, the buttons of the game's features and two panels that
 * slide sideways. Creation wires tables of windows to handlers, places the panels and then draws
 * the state of the role; a change of the troop draws it again. A drag or an arrow starts a slide,
 * which the frame event carries on until the panels rest. The panel in front is remembered in
 * m_pageNum across closing and reopening. The dialog also keeps the home button of CMainControlDlg
 * in step with itself.
 */
#include "game/home/CMainInterfaceDialog.h"

#include <algorithm>
#include <cmath>

#include "game/events/CEventDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/heroes/troop/CBeautyDlg.h"
#include "game/heroes/troop/ChooseTeamLeaderDlg.h"
#include "game/heroes/troop/ChooseTeamMatesDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CSettingDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/HomeScreens.h"
#include "game/home/OpenPlayMode.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/EventPlays.h"
#include "game/role/ItemCells.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/System.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "protocols/Task.h"

using namespace dravel::gsp;
using namespace home_screens;

namespace {

constexpr const char* BeautyMark = "maininterface/case1/nhougong";
constexpr const char* TrainingMark = "maininterface/case/nlianwuchang";
constexpr const char* FragmentsMark = "maininterface/case/nzhuangbei";
constexpr const char* RaidBossMark = "maininterface/case/nzhanmo";

constexpr float ScreenWidth = CGameUImanager::m_StandardWidth;
constexpr float SlideSeconds = 0.25F;
constexpr float DeadDragOffset = 15;
constexpr uint32_t LeftArrowId = 7, RightArrowId = 8;
constexpr int RaidBossNews = 63;  // unlike NewsIds::RaidBoss, it marks no button

// The two click handlers take these values as plain numbers and ignore unknown ones. In the second
// list Friends is 22 and Chat 23, while 24 is left out and Activities starts again at 25.
enum MainButton { Backpack, Market, Trades, TrainingHall, BloodBattle, Settings };
enum SecondButton { Beauties = 21, Friends, Chat, Activities = 25, Achievements, Rewards };

// The button and its lock take turns in the same place: OnRefreshBtnState shows exactly one of
// them. Both lead to OpenPlayMode, so a tap on the lock goes the same way as one on the button.
constexpr struct {
    Feature feature;
    const char* button;
    const char* lock;  // shown in the button's place while the feature is locked
} Gates[] = {
    {Feature::TrainingHall, "maininterface/face/pack4", "maininterface/face/lianwuchangsuo"},
    {Feature::BloodBattle, "maininterface/face/pack5", "maininterface/face/xuezhansuo"},
    {Feature::RaidBoss, "maininterface/face/zhanmo", "maininterface/face/zhanmosuo"},
    {Feature::Fragments, "maininterface/face1/suipian", "maininterface/face1/suipiansuo"},
};

void HandleClickPeiyuanPanel() {
    CTeamOperDlg::RefreshPosAndKey();
    CMainInterfaceDialog::HandleClickZhenRong();
}

void HandleSelectRoleHead(int place) {
    // This is a count, while places start at 0. With three open places, 1 and 2 lead to the choice
    // of team mates, and 3 shows a tip with the level that opens the next place. When
    // NextPlaceLevel gives 0, the tap does nothing.
    const int open = MainRole().GetCurMaxBattleHeroNum();
    if (place == 0) {
        Show<ChooseTeamLeaderDlg>();
    } else if (place < open) {
        Show<ChooseTeamMatesDlg>();
    } else if (const int level = NextPlaceLevel()) {
        ShowTip(NextPlaceMessage, {std::to_wstring(level)});
    }
}

using Home = CMainInterfaceDialog;

constexpr struct {
    const char* window;
    void (*open)();
} Buttons[] = {
    {"maininterface/face/xiake", [] { Show<CHeroDlg>(); }},
    {"maininterface/face/equip", OpenEquipment},
    {"maininterface/face/plan", OpenSkills},
    {"maininterface/face/peiyuan", HandleClickPeiyuanPanel},
    {BackpackButton, [] { Home::HandleClickMainBtn(Backpack); }},
    {"maininterface/face/pack2", [] { Home::HandleClickMainBtn(Market); }},
    {"maininterface/face1/haoyou", [] { Home::HandleClickNextPanelBtn(Friends); }},
    {"maininterface/face1/liaotian", [] { Home::HandleClickNextPanelBtn(Chat); }},
    {ActivitiesMark, [] { Home::HandleClickNextPanelBtn(Activities); }},
    {SignInMark, [] { Home::HandleClickNextPanelBtn(Rewards); }},
    {"maininterface/wodezhenrong", [] { OpenConsole(); }},
};

}  // namespace

void CMainInterfaceDialog::OnCreate() {
    CMainInterfaceNewDlg::CloseDialog();  // some windows of both screens have the same names
    CDialog::OnCreate();
    CreateButtons();
    CreatePanels();
    On(GetWindow(), GUI::Window::EventCreateWndEffectEnd,
       &CMainInterfaceDialog::HandleCreateEffectEnd);
    On(MainRole().m_eventTroopChange, &CMainInterfaceDialog::Refresh);
    // Selecting the button in the normal way would run the page's handler, which shows
    // CMainInterfaceNewDlg. MarkPage only changes the look of the bar.
    IfOpen(&CMainControlDlg::MarkPage, PageHome);
    onShowHideSuiPian();
    Refresh();
}

void CMainInterfaceDialog::OnClose() {
    m_motion = Idle;
    const GUI::UDim x = m_panels[1]->getXPosition();
    // The second panel tells which page to remember. Parked at ScreenWidth, it gives 0, as the
    // first panel is in front; at x = 0 it gives 1. Any other position, such as one in the middle
    // of a slide, counts as 1 too. Both parts of the coordinate are added up, so a position given
    // as a share of the screen's width works as well.
    m_pageNum = std::round(x.d_scale * ScreenWidth) + x.d_offset == ScreenWidth ? 0 : 1;
    onShowHideSuiPian();
    CDialog::OnClose();
}

void CMainInterfaceDialog::DestroyDialog() {
    CSingletonDialog::DestroyDialog();
    // This dialog marked the home button when it was created, so the mark goes when the dialog
    // does.
    IfOpen(&CMainControlDlg::setSelectFalse);
}

void CMainInterfaceDialog::CreateButtons() {
    for (int place = 0; place < int(m_cells.size()); ++place) {
        m_cells[place] =
            Child<GUI::ItemCell>(place == 0 ? "maininterface/case/duizhang"
                                            : "maininterface/case/duiyuan" + std::to_string(place));
        m_cells[place]->setID(place);
        // The place is captured by value, because the loop variable is gone by the time of a tap.
        OnClick(m_cells[place], [place] { HandleSelectRoleHead(place); });
    }
    // These handlers keep references to table entries. That works because Buttons and Gates last
    // as long as the program; a table local to this method would leave the references dangling.
    for (const auto& button : Buttons) OnClick(button.window, [&button] { button.open(); });
    for (const auto& gate : Gates)
        for (const char* window : {gate.button, gate.lock})
            OnClick(window, [&gate] { OpenPlayMode(gate.feature); });
}

void CMainInterfaceDialog::HandleClickMainBtn(int id) {
    switch (id) {
        case Backpack:
            // A step of the guide counts as finished as soon as it is shown. So once GuideBackpack
            // has pointed at this button, GuideUseItem is due.
            FinishGuideStepIfDue(GuideUseItem);
            Show<CMainPackDlg>();
            break;
        case Market:
            Show<CExchangeDlg>();
            break;
        case Trades:
            SendAndWait(item::CRequestTradeList());
            break;
        case TrainingHall:
            OpenPlayMode(Feature::TrainingHall);
            break;
        case BloodBattle:
            OpenPlayMode(Feature::BloodBattle);
            break;
        case Settings:
            Show<CSettingDlg>();
            SendToServer(CSettingView());
            break;
    }
}

void CMainInterfaceDialog::HandleClickNextPanelBtn(int id) {
    switch (id) {
        case Beauties:
            Show<CBeautyDlg>();
            break;
        case Friends:
            Show<CMsglistDlg>();
            break;
        case Chat:
            Show<CNewChatDlg>();
            break;
        case Activities:
            Show(&CEventDlg::Init);
            break;
        case Achievements:
            SendAndWait<task::SSendGlobalAchievementInfo>(task::CGetAchievementInfo());
            break;
        case Rewards:
            OpenRewards();
            break;
    }
}

void CMainInterfaceDialog::HandleClickMeiren() {
    SendToServer(hero::CEnterBeautyHouse());
}

void CMainInterfaceDialog::HandleClickDianjiang() {
    Show<CSolderGetDlg>();
}

void CMainInterfaceDialog::HandleClickBianQiang() {
    Show<CBianQiangDlg>();
}

void CMainInterfaceDialog::HandleClickZhenRong() {
    Show(&CTeamOperDlg::InitData, CTeamOperDlg::ToHome);
}

void CMainInterfaceDialog::HandleCreateEffectEnd() {
    // The steps of the guide that point at this screen start here, once the opening effect has
    // ended, and not in OnCreate.
    IfOpen(&CTopControlDialog::showNewGuide);
    if (IsGuideStepDue(GuideBackpack))
        StartGuideStep(GuideBackpack, GetWindow(), Child(BackpackButton));
    onSetXinluGuide();
}

void CMainInterfaceDialog::onSetXinluGuide() {
    if (IsGuideStepDue(GuideRewards)) StartGuideStep(GuideRewards, GetWindow(), Child(SignInMark));
}

// --- What the dialog shows

void CMainInterfaceDialog::Refresh() {
    OnRefreshBtnState();
    ShowStatusBar(true);
    ShowSquad();
    CheckRaidBoss();
    // CMainControlDlg::ShowNews can only turn this mark on, so it is taken down here first, before
    // the news is checked again below.
    IfOpen(&CMainControlDlg::setNrichangSteat, false);
    MainRole().onCheckNotifyShow();
}

void CMainInterfaceDialog::OnRefreshBtnState() {
    for (const auto& gate : Gates) {
        Child(gate.button)->setVisible(IsUnlocked(gate.feature));
        Child(gate.lock)->setVisible(!IsUnlocked(gate.feature));
    }
}

void CMainInterfaceDialog::ShowLevel(size_t place, const GUI::String& level) {
    const GUI::String number = std::to_string(place);
    // An empty level hides the badge and clears its number. Place 2 uses the windows whose names
    // end in 2, and the leader's end in 0.
    ShowNote("maininterface/case/duizhang/dengji" + number, !level.empty());
    SetPlainText(FindChild("maininterface/case/duizhang/dengjishuzi" + number), level);
}

void CMainInterfaceDialog::Reset() {
    for (size_t place = 0; place < m_cells.size(); ++place) {
        ShowEmptyCell(m_cells[place]);
        ShowAddHint(m_cells[place], false);
        ShowLevel(place, "");
    }
}

void CMainInterfaceDialog::ShowSquad() {
    // Each place below draws only what it has now. Without this reset, a place that has lost its
    // hero would keep the old level badge.
    Reset();
    for (int place = 0; place < int(m_cells.size()); ++place) {
        if (const CHero* hero = HeroAt(place)) {
            SetItemCellAttr(m_cells[place], hero);
            ShowLevel(place, std::to_string(hero->getLevel()));
        } else if (place < MainRole().GetCurMaxBattleHeroNum()) {
            // An open place without a hero invites the player to add one, and those beyond the
            // open count show a lock. With three open places and heroes in the first two, places 0
            // and 1 show heroes, 2 shows the hint and the rest are locked.
            CGameUImanager::GetInstance()->AddUIEffect(m_cells[place], L"geffect/ui/additem");
        } else {
            m_cells[place]->SetImage(
                CIconManager::GetInstance()->GetImageByPath("newcontrol10", "lock"));
        }
    }
    SetNumber(FindChild("maininterface/case/zhanli"), MainRole().getAllBattleNum());
}

void CMainInterfaceDialog::CheckRaidBoss() {
    // A status of -1 counts as no raid boss, and every other value as one that is there. Only its
    // absence is passed on to CBianQiangDlg here.
    const bool isThere = GetStatusOfEventPlay(play::PlayType::RaidBoss) != -1;
    if (isThere) {
        AddNews(RaidBossNews);
    } else {
        RemoveNews(RaidBossNews);
        IfOpen(&CBianQiangDlg::OnSetShowZhanmo, false);
    }
    ShowBossExist(isThere);
}

int CMainInterfaceDialog::GetStatusOfEventPlay(int playId) {
    return StatusOfPlay(m_vecEventPlayInfos, playId);
}

void CMainInterfaceDialog::RefreshEventPlayTime() {
    // Due times are measured against the server's time, not the clock of the device.
    AskForDuePlays(m_vecEventPlayInfos, MainRole().GetRoleDetail().serverTime);
}

void CMainInterfaceDialog::OnSetShowHuodong(bool shown) {
    Child(ActivitiesMark)->setVisible(shown);
}

void CMainInterfaceDialog::OnSetShowQiandao(bool shown) {
    Child(SignInMark)->setVisible(shown);
}

void CMainInterfaceDialog::OnSetShowHaoyou(bool shown) {
    Child(FriendsMark)->setVisible(shown);
}

void CMainInterfaceDialog::ShowBeautyFree(bool shown) {
    // In the shielded state the mark stays as it is: a call with false does not hide it either.
    if (!MainRoleDataAdapter::IsShieldedState()) Child(BeautyMark)->setVisible(shown);
}

void CMainInterfaceDialog::ShowLianwuFree(bool shown) {
    Child(TrainingMark)->setVisible(shown);
}

void CMainInterfaceDialog::ShowSuiPian(bool shown) {
    Child(FragmentsMark)->setVisible(shown);
}

void CMainInterfaceDialog::ShowBossExist(bool shown) {
    Child(RaidBossMark)->setVisible(shown);
}

void CMainInterfaceDialog::onShowHideSuiPian() {
    ShowSuiPian(MainRole().onShowSuiPianFree());
}

// --- The panels. At rest, the hidden one stands to the right of the screen.

void CMainInterfaceDialog::CreatePanels() {
    m_panels = {Child("maininterface/face"), Child("maininterface/face1")};
    // This reads back what OnClose stored. Any value other than 0 brings the second panel to the
    // front.
    m_front = m_pageNum == 0 ? 0 : 1;
    for (GUI::Window* panel : m_panels) {
        panel->setXPosition({0, panel == m_panels[m_front] ? 0 : ScreenWidth});
        panel->subscriberEventDrag({&CMainInterfaceDialog::HandleDragEvent, this});
        // The direct children get the handler too, so that a drag that begins on a button also
        // moves the panels.
        for (size_t i = 0; i < panel->getChildCount(); ++i)
            panel->getChildAtIdx(i)->subscriberEventDrag(
                {&CMainInterfaceDialog::HandleDragEvent, this});
    }
    for (const auto& [name, id] : {std::pair("maininterface/zuojiantou", LeftArrowId),
                                   std::pair("maininterface/youjiantou", RightArrowId)}) {
        Child(name)->setID(id);
        OnClick(name, &CMainInterfaceDialog::HandleClickShowNextPanel);
    }
    On(MainRole().m_eventFrame, &CMainInterfaceDialog::SlidePanels);
}

// A drag moves the panels only when the finger is lifted.
bool CMainInterfaceDialog::HandleDragEvent(const GUI::EventArgs& e) {
    // The cast is unchecked, so this handler may be subscribed only to events that carry
    // GestureEventArgs.
    if (static_cast<const GUI::GestureEventArgs&>(e).recognizer->getState() != GUI::Gesture::Ended)
        return true;
    const float offset = GUI::System::getSingleton().getDragOffsetX();
    // Only the sign of the offset chooses the direction; its size does not matter, except that 0
    // and exactly DeadDragOffset start nothing. So -40 slides left, and 14 and 16 both slide
    // right.
    if (offset != 0 && offset != DeadDragOffset) startMove(offset < 0 ? DragLeft : DragRight);
    return true;
}

void CMainInterfaceDialog::HandleClickShowNextPanel(const GUI::WindowEventArgs& e) {
    startMove(e.window->getID() == LeftArrowId ? ArrowLeft : ArrowRight);
}

void CMainInterfaceDialog::startMove(Motion motion) {
    // A slide that is under way cannot be turned round or restarted; input during it is dropped.
    if (m_motion != Idle) return;
    m_motion = motion;
    m_elapsed = 0;
    // From here on m_front means the panel that is coming in, although it is still off the screen.
    m_front = 1 - m_front;
}

void CMainInterfaceDialog::SlidePanels() {
    if (m_motion == Idle) return;
    m_elapsed += MainRole().GetFrameSeconds();
    // The cap makes the last step exactly 1 however long the frame was, so the panels never
    // overshoot and the test for equality below is reliable.
    const float part = std::min(m_elapsed / SlideSeconds, 1.F);
    // A drag to the left and the right arrow both bring the new panel in from the right; the other
    // two bring it from the left.
    const float from = m_motion == DragLeft || m_motion == ArrowRight ? ScreenWidth : -ScreenWidth;
    m_panels[m_front]->setXPosition({0, from * (1 - part)});
    // During the slide the panels stay one screen apart. After 0.0625 s of a slide from the right,
    // part is 0.25: the new panel stands at three quarters of ScreenWidth and the old one a
    // quarter to the left of the edge. At the end the old one is parked on the right, whichever
    // way it left, because OnClose looks for it there.
    m_panels[1 - m_front]->setXPosition({0, part < 1 ? -from * part : ScreenWidth});
    if (part == 1) m_motion = Idle;
}
