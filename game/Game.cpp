// The one file that knows all folders of the game. Each operation is a list of calls, in the order
// in which they have to happen. What an open dialog does, it binds itself.
#include "game/Game.h"

#include <vector>

#include "game/home/CChangenameDlg.h"
#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/role/ItemCells.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/System.h"

namespace {

CBattleManager& Battle() {
    return *CBattleManager::GetInstance();
}

bool InBattle() {
    return GetGameApplication()->GetGameState() == CGameApplication::GS_BATTLE;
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
        CBattleManager::NewInstance();
        if (m_bindings.empty()) Bind();
    }

    // What needs no open dialog. It hears after the role's data, and before any dialog.
    void Bind() {
        Keep(BindChangenameMessages());
        Keep(BindRewardMessages());
        SetPackViewer(CShowItemsDlg::ShowPack);

        Keep(MainRole().m_eventFrameEnd.Observe(this, &Game::TickAfterDialogs));
        Keep(MainRole().m_eventDayChange.Observe(this, &Game::ChangeDay));
        Keep(MainRole().m_eventLevelUpShown.Observe(this, &Game::ShowLevelUp));
    }

    void End() override {
        m_bindings.clear();
        CBattleManager::RemoveInstance();
    }

    void ContextRestored() override { Battle().OnContextRestored(); }

    // --- Each frame

    void Tick(int now, int delta) override {
        if (InBattle()) Battle().Run(now, delta);
        TickBeforeDialogs();
        MainRole().Run(now, delta);
    }

    // What goes on whether its dialog is open or not.
    void TickBeforeDialogs() {}

    // Before the server's clock goes on.
    void TickAfterDialogs() {}

    void ChangeDay() {}

    void ShowLevelUp() {}

    bool DrawsOwnBackground() const override { return false; }

    // --- The battle

    void DrawBattle(int now) override { Battle().Draw(now); }

    void TouchBattle(int x, int y) override { Battle().Touch(x, y); }

    void GiveUpBattle() {
        Battle().EndBattle();
        GUI::System::getSingleton().setGUISheet(Ui().GetRootWindow());
        GetGameApplication()->SetGameState(CGameApplication::GS_WORLD);
    }

    // --- Input

    bool FilterTouch(unsigned /*message*/, int /*x*/, int /*y*/) override { return false; }

    bool ReturnKey() override { return false; }

    // --- Sharing

    void ScreenShotTaken() override {}

    void Shared() override {}

    // --- Into the world and out of it

    void ChooseRole() override { CloseBars(); }

    void EnterWorld(const dravel::gsp::RoleDetail& role, bool reconnecting) override {
        const bool returns = reconnecting && role.roleId == MainRole().GetRoleDetail().roleId;
        MainRole().SetRoleDetail(role);
        if (returns)
            ReturnToWorld();
        else
            OpenWorld();
    }

    void OpenWorld() {
        Ui().ClearAllUIDialogEnterWay();
        Ui().RemoveAllUIDialog(false);
        CloseBars();
        GetGameApplication()->ShowCamp(MainRole().GetRoleDetail().camp);
        BuildRole();
    }

    void ReturnToWorld() {
        Ui().CloseDlgsWhenReconnect();
        BuildRole();
        if (!Ui().RefreshDlgsWhenReconnect()) ShowHome();
    }

    // Its model, and what screens derive from that.
    void BuildRole() { MainRole().InitRoleDetail(); }

    void ShowHome() {}

    // They outlast all other dialogs, but not their role.
    void CloseBars() {}

    void ConnectionLost() override {}

    // Before the connection, the boxes and the dialogs go.
    void LeaveWorld() override {
        if (InBattle()) GiveUpBattle();
        MainRole().StopLevelUpEffect();
    }

private:
    void Keep(const CBroadcastEvent::Observer& observer) { m_bindings.push_back(observer); }
    void Keep(const std::vector<dravel::gsp::MessageBinding>& messages) {
        m_bindings.insert(m_bindings.end(), messages.begin(), messages.end());
    }

    std::vector<std::shared_ptr<const void>> m_bindings;
};

}  // namespace

std::unique_ptr<IGame> MakeGame() {
    return std::make_unique<Game>();
}
