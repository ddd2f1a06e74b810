#pragma once

#include <list>
#include <memory>
#include <string>

#include "engine/core/Executor.h"
#include "engine/core/IApp.h"
#include "engine/core/Types.h"
#include "game/shell/Backgrounds.h"
#include "game/shell/CWaitingState.h"
#include "game/shell/IGame.h"
#include "protocols/Exchange.h"

namespace platform {
struct Picture;
}

// The camp, 1 to 6, whose looks and pictures are shown: that of the role that entered the world
// last.
extern int countryInd;

// The game as the engine calls it: its start-up, each frame, and the ways into the world and out of
// it. One instance for the life of the process; main thread only.
class CGameApplication : public Vendrake::IApp {
public:
    enum GameState { StateLogin, StateWorld, StateBattle };
    enum enumExitType { ExitToLogin, ExitNoConnection, ExitOldVersion, ExitApplication };

    // The floors above the shell; null until they have started.
    IGame* GetGame() const { return m_bGameStarted ? m_pGame.get() : nullptr; }
    void SetGame(std::unique_ptr<IGame> game) { m_pGame = std::move(game); }

    int OnInit(int step) override;
    void OnExit() override;
    void OnTick(int now, int delta) override;
    void OnRenderUI(int now) override;
    void OnRenderInit(int now, int current, int total) override;
    void applicationEnterForeground() override;
    void applicationDidEnterBackground() override;
    int OnWindowsMessage(unsigned detail, unsigned message, int x, int y) override;
    void OnTouchCancelled() override;

    // --- Into the world and out of it
    void StartLogin();        // makes the managers that the login needs
    void StartGame();         // and those that the world needs
    void ShowCamp(int camp);  // layouts, looks and backgrounds become those of the camp
    // The connection has ended: tells the player why, who can then try again.
    void ExitGame(enumExitType why);
    // Ends what belongs to the world; to the login, the player logs out as well.
    void WantExitGame(enumExitType how = ExitToLogin);
    void DestroyNetConnection();

    int GetGameState() const { return m_iGameState; }
    void SetGameState(int state) { m_iGameState = state; }
    bool IsInited() const { return m_bInited; }  // start-up is over
    // The tips of the notice bar, the one table that loads in the background.
    bool IsXmlBeanReady() const { return m_bXmlBeanReady; }

    // How long the start took for the tables and for the user interface, in milliseconds.
    int m_iXmlLoadTime = 0;
    int m_iUILoadTime = 0;

    // --- The wait for a reply, with its dialog; see CWaitingState
    bool EnterWaitingState(int reply, int seconds);
    void GoOnWaiting(int reply, int seconds);  // for something else, and the dialog stays
    bool EndWaitingState(int messageType);
    bool CancelWaitingState();  // no reply can come any more
    bool CheckWaitingTimeout();
    bool IsWaiting() const { return m_waiting.IsActive(); }

    // Seconds in which nobody has seen yet what has come to the screen.
    static constexpr double ReactionTime = 0.2;
    // For what players tap in haste, when it closes: taps that follow without a pause press nothing
    // of what lies behind it.
    void IgnoreHastyTaps();
    // For a box that asks, when it opens: its button may lie where the player has just tapped. Taps
    // at another place count, and so do all when it has opened by itself.
    void IgnoreHastyTapsHere();

    // --- A clock of its own, in milliseconds, which each frame advances
    int64_t GetServerTime() const { return m_iServerTime; }
    void SetTime(int64_t time);
    // Which 150 seconds of the half hour it was when the clock was set.
    int GetTimeSlot() const { return m_iTimeSlot; }
    bool IsZerosHours() const;  // in the last five seconds of the local day

    // --- Backgrounds, for whoever draws them each frame
    void DrawLoginBackgroundPicture() { m_backgrounds.DrawLogin(); }
    void DrawGameBackgroundPicture() { m_backgrounds.DrawCamp(countryInd); }
    void DrawDialogAroundBlackPicture() { m_backgrounds.DrawAroundDialogs(); }
    bool isDrawCommonBackground() const;  // that of the camp

    // The store has been paid, and may say so several times. The server hears of it now, if a role
    // is in the world, and once on each later connection, until it confirms the receipt. Receipts
    // are kept in memory only.
    void FinishBuy(const std::string& orderId, const std::string& packageName,
                   const std::string& productId, const std::string& purchaseToken);
    void SendReceipts();
    void ConfirmReceipt(const std::wstring& orderId);  // the store may finish the purchase

    // --- What the player shares: a picture of the game, then a post with it
    void setScreenShotCompleted() { m_bShareDlgPending = true; }
    void sendWeibo();                 // what the share dialog has prepared
    void sendWbAwards();              // the post is there, which may earn a reward
    bool m_bShareDlgPending = false;  // the picture is there: the next frame opens the share dialog

    // --- The engine's services
    void SetFps(int fps);
    void AddTask(std::shared_ptr<Vendrake::Executor::Task> task);
    std::unique_ptr<platform::Picture> getSceenData();
    Vendrake::CPOINT GetCursorPosition() const { return {}; }  // the world has no pointer
    void ReloadTexturesIn(int frames);  // if GetReloadAllTexturesState() asks for it then
    bool IsReloadDue() const { return m_bNeedReloadTextures; }

    // --- What is the same on every phone
    int GetDisPlayMode() const { return 1; }
    int GetLoginWindowWidth() const { return 1024; }
    int GetEnterWorldWindowMode() const { return 1; }
    bool GetIsWindow() const { return false; }
    int GetRenderFlag() const { return 1; }
    int GetAntialiaseLevel() const { return 4; }
    bool isSpriteUseMipmap() const { return false; }

private:
    class CLoadXmlBeansTask;

    void LoadTables();
    void StartInterface();
    void ReloadTexturesWhenDue();
    void OpenSound();
    bool IsHastyTouch(const Vendrake::CPOINT& point);

    std::unique_ptr<IGame> m_pGame;
    int m_iGameState = StateLogin;
    bool m_bGameStarted = false;
    bool m_bInited = false;
    bool m_bXmlBeanReady = false;
    bool m_bNeedReloadTextures = false;
    bool m_bIgnoresTouch = false;
    enum class HastyTaps { Count, IgnoredHere, Ignored } m_eHastyTaps = HastyTaps::Count;
    double m_fIgnoredSince = 0;
    double m_fTouchTime = 0;    // when a finger came down last
    double m_fReleaseTime = 0;  // and went up
    Vendrake::CPOINT m_touchPoint;
    int m_iReloadCounter = 0;  // counts up to 0
    // A call that has just ended may hold the sound device for some seconds more, and so may
    // another program when the game starts.
    static constexpr int SoundTries = 5;
    int m_iSoundTries = SoundTries;  // that are left
    double m_fNextSoundTry = 0;
    int64_t m_iServerTime = 0;
    int m_iTimeSlot = 0;
    CWaitingState m_waiting;
    bool m_bHasHeard = false;  // from the server, since that wait has begun
    Backgrounds m_backgrounds;
    std::list<dravel::gsp::exchange::CSendGooglePlayRceipt> m_listReceipts;
};

CGameApplication* GetGameApplication();

// Starts the engine with the game; false when it cannot run.
bool RunGameApplication(std::unique_ptr<IGame> game);

// What the Java side reports.
void SetMacAddress(const std::string& address);
void OnPurchaseSuccess(const std::string& orderId, const std::string& packageName,
                       const std::string& productId, const std::string& purchaseToken);
void sendWbAwardsAndroid();

// To be called when the game has got another surface, perhaps of another size.
void OnSurfaceChanged();
// And then, when the GL context has been made anew, with all that was in it.
void OnContextRestored();

// Textures come back by themselves. This brings back the rest, and shows the user interface again.
void ReloadAllTextures();
void SetReloadAllTexturesState(bool due);
bool GetReloadAllTexturesState();
