#pragma once

#include <array>
#include <optional>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "game/stages/campwar/CampWarLog.h"
#include "game/stages/campwar/CampWarLoot.h"

// The war of the camps: the wait for it, its five rounds, the rankings and the exchange. The server
// decides the fights and the rewards. The role's data keeps the number of the round and the time of
// its end, even while the dialog is closed.
//
// CampWarRound.cpp has the page of a round, CampWarMessages.cpp handles the server's messages, and
// CZhenyingFightDlg.cpp has the rest.
class CZhenyingFightDlg : public CSingletonDialog<CZhenyingFightDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenying.layout"; }

    // --- The dialog's pages
    void onRefreshDlgWithType();  // updates the current page
    void onRefreshAllCampTime();  // called each frame
    void RefreshTitle();
    void onRefreshRankPanel();
    void onRefreshRewardListPanel();
    void onShowRankNum(int rank);
    void openBtnClick();  // enables the page buttons and the tabs
    void HandleFormationBtnClicked();

    // --- A round
    void onRefreshTurnState();  // updates the header and clears the log
    void onRefreshShuXing();    // updates the buffs
    void onRefreshBottom();
    void onRefreshRoleInfo();
    void onSetGuwuNum();  // updates the number and the price of the cheers
    void onSetCurYuanbaoNum();
    void onSetFightDeathState();
    void onSetFightNomalState();
    void onGetMoveTime();  // plans when chests fall
    bool IsDead() const { return m_reliveTime.has_value(); }

    // --- Messages that are handled even while the dialog is closed
    void ShowMainView(const dravel::gsp::campwar::msg::SGetCampWarMainView& view);
    void ShowEndInfo(const dravel::gsp::campwar::msg::SSendCampWarEndInfo& end);
    static void TakeState(const dravel::gsp::campwar::msg::SSendCampWarState& state);
    static void TakeAutoCheer(const dravel::gsp::campwar::msg::SAutoCampWar& answer);

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    enum Page { WaitingPage, WarPage, RankPage, ExchangePage };
    enum RankTab { RoleTab, CampTab };
    enum FightState { NotTold = -2, Out = -1, Ready = 0, Fighting = 1 };
    static constexpr int MostCheers = 5;
    static constexpr int64_t Second = 1000;

    struct Buff {
        int value = 0;
        int most = 0;
        int available = 0;
    };

    static int64_t Now();
    // Milliseconds until the war begins or the round ends; negative when overdue.
    static int64_t TimeLeft();
    void AskForMainView();

    void CreatePages();
    void onInitAllData();
    void TurnPage(Page from, Page to);
    void HandleRankTabSelected(const GUI::WindowEventArgs& e);
    void ShowWaitingPage();
    void ShowLastWar(const dravel::gsp::campwar::msg::SSendCampWarEndInfo& end);
    void ShowCounters(int score, int points);
    void ShowTimeLeft();
    void TickWaiting();

    void CreateRound();
    void ShowWarPage();
    void ShowRound(const dravel::gsp::campwar::msg::SGetCampWarMainView& view);
    void ShowCheers();
    void ShowCheerPrice(bool shown);
    void TickRound();
    void TickBattle(int64_t secondsLeft);
    void TickPreparation();
    template <class Message> void TakeBuffs(const Message& message) {
        TakeBuffs(&Buff::value, message.buffValue);
        TakeBuffs(&Buff::most, message.buffMax);
        TakeBuffs(&Buff::available, message.buffAvailable);
    }
    void TakeBuffs(int Buff::*field, const std::list<int32_t>& numbers);

    void BindMessages();
    void LeaveState(const dravel::gsp::campwar::msg::SSendCampWarState& next);
    void EnterState(const dravel::gsp::campwar::msg::SSendCampWarState& state);
    void MeetEnemies(const CampWarLog::Roles& enemies);
    void HandleAutoBoxChanged(const GUI::WindowEventArgs& e);
    static void SetAutoCheer(bool on, bool isRefused = false);
    void ShowAutoCheer(bool isRefused);
    void OnFight(const dravel::gsp::campwar::msg::SStartCampWarFight& fight);
    void OnBuff(const dravel::gsp::campwar::msg::SAddAllCampWarBuff& buff);

    Page m_page = WaitingPage;
    // How many late answers to CGetCampWarMainView are still to come. They must not take the player
    // from the rankings or the exchange back to the waiting page.
    int m_lateViews = 0;
    uint32_t m_rankTab = RoleTab;
    int64_t m_lastTick = 0;
    ItemUnitPane m_rankList;
    ItemUnitPane m_exchangeList;
    std::optional<dravel::gsp::campwar::msg::SGetCampWarMainView> m_mainView;
    std::optional<dravel::gsp::campwar::msg::SSendCampWarEndInfo> m_endInfo;
    std::optional<dravel::gsp::campwar::msg::SGetCampWarRank> m_rankings;

    int m_joined = -1;
    int m_fightState = NotTold;
    int m_cheerCount = 0;
    // when the player's dead role lives again; empty while it lives
    std::optional<int64_t> m_reliveTime;
    std::array<Buff, 4> m_buffs;  // troops, attack, defence, wisdom
    bool m_buffPanelEnabled = false;
    bool m_buffsCleared = false;  // whether the sale of buffs has ended in this round
    CampWarLog::Roles m_ownRoles;
    CampWarLog::Roles m_enemyRoles;
    CampWarLog m_log;
    CampWarLoot m_loot;
};

// Binds the messages about the camp war that are handled even while its dialog is closed.
std::vector<dravel::gsp::MessageBinding> BindCampWarMessages();
