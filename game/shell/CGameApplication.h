#pragma once

#include <list>
#include <string>

#include "engine/core/IApp.h"
#include "game/shell/Backgrounds.h"
#include "game/shell/CBroadcastEvent.h"
#include "game/shell/CWaitingState.h"
#include "protocols/Exchange.h"

// The camp, 1 to 6, whose looks and pictures are shown: that of the role that entered the world
// last.
extern int countryInd;

// The game as the engine calls it: its start-up, each frame, and the ways into the world and out of
// it. One instance for the life of the process; main thread only.
class CGameApplication : public Vendrake::IApp {
public:
    enum GameState { GS_LOGIN, GS_WORLD, GS_BATTLE };
    enum enumExitType { EXIT_NO_CONNECTION, EXIT_OLD_VERSION };

    int OnInit(int step) override;
    void OnExit() override;
    void OnTick(int now, int delta) override;
    void OnRenderUI(int now) override;
    void OnRenderInit(int now, int current, int total) override;
    void applicationEnterForeground() override;
    void applicationDidEnterBackground() override;
    int OnWindowsMessage(unsigned detail, unsigned message, int x, int y) override;

    // --- Into the world and out of it
    void StartLogin();  // makes the managers that the login needs
    // The connection has ended: tells the player why, who can then try again.
    void ExitGame(enumExitType why);
    void WantExitGame();  // the player logs out

    int GetGameState() const { return m_iGameState; }
    void SetGameState(int state) { m_iGameState = state; }
    bool IsInited() const { return m_bInited; }  // start-up is over
    // The tips of the notice bar, the one table that loads in the background.
    bool IsXmlBeanReady() const { return m_bXmlBeanReady; }

    // --- The wait for a reply, with its dialog; see CWaitingState
    bool EnterWaitingState(int reply, int seconds);
    bool EndWaitingState(int messageType);
    bool CancelWaitingState();  // no reply can come any more
    bool CheckWaitingTimeout();
    bool IsWaiting() const { return m_waiting.IsActive(); }

    // --- Backgrounds, for whoever draws them each frame
    void DrawLoginBackgroundPicture() { m_backgrounds.DrawLogin(); }
    void DrawGameBackgroundPicture() { m_backgrounds.DrawCamp(countryInd); }

    // The store has been paid: the server hears of it now, or when the role is in the world again.
    void FinishBuy(const std::string& orderId, const std::string& packageName,
                   const std::string& productId, const std::string& purchaseToken);
    void SendReceipts();

    // --- What the player shares: a picture of the game, then a post with it
    void sendWeibo();                   // what the share dialog has prepared
    CBroadcastEvent m_eventScreenShot;  // the picture is there: time for the share dialog
    CBroadcastEvent m_eventShared;      // the post is there, which may earn a reward

    void SetFps(int fps);

private:
    class CLoadXmlBeansTask;

    void LoadTables();
    void StartInterface();

    int m_iGameState = GS_LOGIN;
    bool m_bInited = false;
    bool m_bXmlBeanReady = false;
    CWaitingState m_waiting;
    Backgrounds m_backgrounds;
    std::list<dravel::gsp::exchange::CSendGooglePlayRceipt> m_listReceipts;
};

CGameApplication* GetGameApplication();

// Starts the engine with the game; false when it cannot run.
bool RunGameApplication();

// To be called when a lost GL context has been made anew, with all that was in it.
void OnContextRestored();
