// Joins the parts of the game for the shell (game/shell). Many functions here are lists of calls
// whose order matters. Dialogs bind the message handlers that they need while they are open; many
// handlers that need no dialog are bound here.
#include "game/Game.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/EngineInput.h"
#include "engine/core/IRunnable.h"
#include "game/events/CTimetaskDlg.h"
#include "game/events/EventMessages.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/CTujianDlg.h"
#include "game/heroes/equipment/EquipmentMessages.h"
#include "game/heroes/HeroMessages.h"
#include "game/heroes/troop/CBeautyDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CBaseinfomationDlg.h"
#include "game/home/CChangenameDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CLevelUpDlg.h"
#include "game/home/CLevelUpGuideDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CMessagetipsDlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/role/ItemCells.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/login/CNetworkDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CWaitingDlg.h"
#include "game/social/CChatManager.h"
#include "game/social/CTypeshareDlg.h"
#include "game/social/Social.h"
#include "game/stages/Campaign.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CJuqingDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CLianLianKanDlg.h"
#include "game/stages/modes/CLuckytableDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "GUI/include/elements/ButtonBase.h"
#include "GUI/include/System.h"
#include "util/TimeText.h"

using dravel::gsp::RoleDetail;

namespace {

CBattleManager& Battle() {
    return *CBattleManager::GetInstance();
}

bool InWorld() {
    return GetGameApplication()->GetGameState() == CGameApplication::StateWorld;
}

bool InBattle() {
    return GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
}

// Whether the box about the lost connection is open.
bool IsOffline() {
    return CNetworkDlg::m_sSingletonDlg != nullptr;
}

// Null from the moment a role leaves until the next one enters.
CNewRoleGuideManager* Guide() {
    return CNewRoleGuideManager::GetInstance();
}

CGameUImanager& Ui() {
    return *CGameUImanager::GetInstance();
}

class Game : public IGame {
public:
    ~Game() override { CMainRoleDataManager::RemoveInstance(); }

    // --- Start and end

    void Start() override {
        CMainRoleDataManager::NewInstance();
        CChatManager::NewInstance();
        CNewRoleGuideManager::NewInstance();
        CBattleManager::NewInstance();
        if (m_bindings.empty()) Bind();
    }

    // Binds the handlers that need no open dialog. A message reaches them after it has changed the
    // role's data, and before it reaches the open dialogs.
    void Bind() {
        Keep(BindTroopMessages());
        Keep(BindBeautyMessages());
        Keep(BindChangenameMessages());
        Keep(BindHeroMessages());
        Keep(BindConfirmMessages());
        Keep(BindEventMessages());
        Keep(BindGuideMessages());
        Keep(BindRecoveryMessages());
        Keep(BindCampaignMessages());
        Keep(BindEquipmentMessages());
        Keep(BindCampWarMessages());
        Keep(BindLadderMessages());
        Keep(BindBloodBattleMessages());
        Keep(BindRewardMessages());
        Keep(BindRaidBossMessages());
        Keep(BindExplorationMessages());
        Keep(BindFragmentMessages());
        Keep(BindWheelMessages());
        Keep(BindSocialMessages());
        BindBattle();
        SetPackViewer(CShowItemsDlg::ShowPack);

        Keep(MainRole().m_eventFrameEnd.Observe(this, &Game::TickAfterDialogs));
        Keep(MainRole().m_eventDayChange.Observe(this, &Game::ChangeDay));
        Keep(MainRole().m_eventLevelUpShown.Observe(this, &Game::ShowLevelUp));
    }

    void End() override {
        m_bindings.clear();
        CTujianDlg::ClearTujianInfoList();
        CBattleManager::RemoveInstance();
        CNewRoleGuideManager::RemoveInstance();
        CChatManager::RemoveInstance();
    }

    void ContextRestored() override { Battle().OnContextRestored(); }

    // --- Each frame

    void Tick(int now, int delta) override {
        if (InBattle()) Battle().Run(now, delta);
        TickBeforeDialogs();
        MainRole().Run(now, delta);
        if (InWorld() && Guide()) TickGuide();
        if (InWorld() && m_isLevelUpDue) ShowLevelUp();
    }

    // A screen may begin a guide step while the connection is lost. Such a step is dropped: the
    // guide's ring around a button would cover the box that offers to reconnect.
    void TickGuide() {
        if (IsOffline())
            Guide()->ClearCurGuide();
        else
            Guide()->Run(MainRole().GetFrameSeconds());
    }

    // Updates that run whether their dialog is open or not.
    void TickBeforeDialogs() {
        CSolderGetDlg::RefreshGetDianjiangInfo();
        CBaseinfomationDlg::RefreshTiliHuoliAdd();
        CTimetaskDlg::Refresh();
    }

    // Called after the frame handlers of dialogs, and before the server time advances.
    void TickAfterDialogs() {
        if (!CMessagetipsDlg::isOpenSysMessage) return;
        if (m_framesBeforeNotices > 0)
            --m_framesBeforeNotices;
        else
            CMessagetipsDlg::Run();
    }

    void ChangeDay() {
        CTimetaskDlg::ChangeDay();
        CountCardDown();
    }

    // The server updates monthCardDays only with the role's complete data. So the days are counted
    // down here. While any are left, each new day brings a gift. m_cardDay keeps a day from
    // counting twice when the server sets our clock back over midnight.
    void CountCardDown() {
        RoleDetail& role = MainRole().GetRoleDetail();
        const int64_t today = Today();
        if (today <= m_cardDay) return;
        const int64_t passed = today - std::exchange(m_cardDay, today);
        if (role.monthCardDays <= 0) return;
        role.monthCardDays = static_cast<int>(std::max<int64_t>(role.monthCardDays - passed, 0));
        role.monthCardFlag1 = role.monthCardDays > 0;
        if (role.monthCardDays == 0) {
            role.monthCard = dravel::gsp::CardTypes::None;
            role.monthCardFlag2 = 1;
        }
        MainRole().m_eventAttrChange.Bingo();
    }

    static int64_t Today() {
        const RoleDetail& role = MainRole().GetRoleDetail();
        return BWLD_UTILS::GetCurrentDay(role.serverTime, role.dayHourOffset);
    }

    // Shows the notice of a new level. The notice waits during a battle, a story, a lost connection
    // or the choice of a role, and while a reply or a tap may still open a screen. It is dropped
    // when the role enters the world again, which sets m_nNewLevel to 0.
    void ShowLevelUp() {
        m_isLevelUpDue =
            InBattle() || IsOffline() || CJuqingDlg::m_sSingletonDlg ||
            CWaitingDlg::m_sSingletonDlg || CLoginManager::GetInstance()->IsChoosingRole() ||
            Vendrake::GetMilliSeconds() - m_touchTime < 1000 * GUI::ButtonBase::TapTime;
        if (m_isLevelUpDue || MainRole().m_nNewLevel == 0) return;
        CLevelUpDlg::CloseDialog();  // it may still show an earlier level
        Show<CLevelUpDlg>();
    }

    bool DrawsOwnBackground() const override { return CLianLianKanDlg::m_sSingletonDlg; }

    // --- The battle

    // While the dialog of the camp war is open, no battle is shown except a replay: the dialog
    // shows the war's fights as lines of a log.
    void BindBattle() {
        Keep(Battle().m_eventScript.Observe(CloseBattlePreparation));
        Battle().m_isRefused = [] { return CZhenyingFightDlg::m_sSingletonDlg != nullptr; };
        Keep(Battle().m_eventResult.Observe(ShowBattleResult));
    }

    bool IsBattleShown() const override { return Battle().IsShown(); }

    void DrawBattle(int now) override { Battle().Draw(now); }

    void TouchBattle(int x, int y) override { Battle().Touch(x, y); }

    void GiveUpBattle() {
        Battle().EndBattle();
        GUI::System::getSingleton().setGUISheet(Ui().GetRootWindow());
        GetGameApplication()->SetGameState(CGameApplication::StateWorld);
    }

    // --- Touches and keys

    bool FilterTouch(unsigned message, int x, int y) override {
        m_touchTime = Vendrake::GetMilliSeconds();
        const CJuqingDlg* const story = CJuqingDlg::m_sSingletonDlg;
        if (message == Vendrake::INPUT_TOUCH_BEGAN) m_readsStory = story && story->IsSeen();
        if (IsOffline()) return false;
        if (Guide() && Guide()->FilterTouch(message, x, y)) return true;
        if (auto* guide = CLevelUpGuideDlg::m_sSingletonDlg;
            guide && guide->FilterTouch(message, x, y))
            return true;
        if (message == Vendrake::INPUT_TOUCH_ENDED && m_readsStory)
            IfOpen(&CJuqingDlg::onMouseUpJuqing);
        return false;
    }

    bool ReturnKey() override { return OfferReturnKey(); }

    // --- Sharing a screenshot

    void ScreenShotTaken() override { Show(&CTypeshareDlg::initView); }

    void Shared() override { CBeautyDlg::sendWbAwards(); }

    // --- Into the world and out of it

    void ChooseRole() override { CloseBars(); }

    void EnterWorld(const dravel::gsp::RoleDetail& role, bool reconnecting) override {
        const bool returns = reconnecting && role.roleId == MainRole().GetRoleDetail().roleId;
        MainRole().SetRoleDetail(role);
        CStageInfoDlg::m_nLastStageID = CStageInfoDlg::m_nLastBattleId = -1;
        CloseOverlays();
        if (returns)
            ReturnToWorld();
        else
            OpenWorld();
        CMessagetipsDlg::openMsg();
    }

    void OpenWorld() {
        Ui().ClearAllUIDialogEnterWay();
        Ui().RemoveAllUIDialog(false);
        ForgetSocialLists();
        CloseBars();
        GetGameApplication()->ShowCamp(MainRole().GetRoleDetail().camp);
        BuildRole();
        Show(&CTopControlDialog::InitData);
        CMainInterfaceNewDlg::CloseDialog();
        Show<CMainInterfaceNewDlg>();
        Show<CMainControlDlg>();
    }

    // Opening another screen does not close these dialogs, so they are closed here when a role
    // enters the world.
    void CloseOverlays() {
        CJuqingDlg::CloseDialog();
        CShowItemsDlg::CloseDialog();
        CTypeshareDlg::CloseDialog();
    }

    void ReturnToWorld() {
        Ui().CloseDlgsWhenReconnect();
        BuildRole();
        Show(&CTopControlDialog::InitData);
        if (!Ui().RefreshDlgsWhenReconnect()) ShowHome();
    }

    // Creates the role's items and heroes from its record, then resets other values that depend on
    // the record.
    void BuildRole() {
        MainRole().InitRoleDetail();
        m_cardDay = Today();
        CBaseinfomationDlg::StopRecovery();
        CTeamOperDlg::RefreshPosAndKey();
    }

    // Deselects the page buttons first: selecting a button that is selected already opens nothing.
    void ShowHome() {
        Show(&CMainControlDlg::setSelectFalse);
        IfOpen(&CMainControlDlg::SelectMainPage, PageHome);
    }

    // Closes the bars, which stay open while the player goes from one screen to another.
    void CloseBars() {
        CMainControlDlg::CloseDialog();
        CTopControlDialog::CloseDialog();
        CMessagetipsDlg::closeMsg();
        CMessagetipsDlg::CloseDialog();
    }

    // Ends the active guide and the story. The windows that the guide points at may be gone when
    // the role returns.
    void ConnectionLost() override {
        if (Guide()) Guide()->Interrupt();
        CLevelUpGuideDlg::CloseDialog();
        CJuqingDlg::CloseDialog();
    }

    // Called before the connection, the message boxes and the dialogs are destroyed.
    void LeaveWorld() override {
        CMessagetipsDlg::closeMsg();
        ForgetSocialLists();
        if (InBattle()) GiveUpBattle();
        if (Guide()) Guide()->FinishGuide();
        CNewRoleGuideManager::RemoveInstance();
        MainRole().StopLevelUpEffect();
    }

private:
    void Keep(const CBroadcastEvent::Observer& observer) { m_bindings.push_back(observer); }
    void Keep(const std::vector<dravel::gsp::MessageBinding>& messages) {
        m_bindings.insert(m_bindings.end(), messages.begin(), messages.end());
    }

    std::vector<std::shared_ptr<const void>> m_bindings;
    int m_framesBeforeNotices = 500;
    int64_t m_cardDay = 0;  // the day for which monthCardDays is up to date
    bool m_isLevelUpDue = false;
    uint32_t m_touchTime = 0;  // when FilterTouch() was called last, in milliseconds
    // whether a story had been open for half a second when the last touch began
    bool m_readsStory = false;
};

}  // namespace

std::unique_ptr<IGame> MakeGame() {
    return std::make_unique<Game>();
}
