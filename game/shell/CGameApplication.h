#pragma once

#include <limits>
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

// The camp, 1 to 6, whose looks and pictures are shown. ShowCamp() changes it.
extern int countryInd;

// The application that the engine runs: its start-up, each frame, and the ways into the world and
// out of it. One instance for the life of the process; main thread only.
class CGameApplication : public Vendrake::IApp {
public:
    enum GameState { StateLogin, StateWorld, StateBattle };
    enum enumExitType { ExitToLogin, ExitNoConnection, ExitOldVersion, ExitApplication };

    // The role, the battle and the screens; null until they have started.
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
    void StartGame();         // makes the managers that the world needs
    void ShowCamp(int camp);  // layouts, looks and backgrounds become those of the camp
    // Called when the connection has ended or cannot be made. Tells the player, who can usually try
    // again.
    void ExitGame(enumExitType why);
    // Ends what goes on in the world: a battle, the guide for new players and the message boxes.
    // With ExitToLogin it also logs the player out, closes all dialogs and opens the login screen.
    void WantExitGame(enumExitType how = ExitToLogin);
    void DestroyNetConnection();

    int GetGameState() const { return m_iGameState; }
    void SetGameState(int state) { m_iGameState = state; }
    bool IsInited() const { return m_bInited; }  // start-up is over
    // Whether the tips of the notice bar are loaded. Their table is the only one that is read in
    // the background.
    bool IsXmlBeanReady() const { return m_bXmlBeanReady; }

    // How long the start-up took to load the tables and the user interface, in milliseconds.
    int m_iXmlLoadTime = 0;
    int m_iUILoadTime = 0;

    // --- The wait for a reply, during which CWaitingDlg covers the other dialogs. `reply` is one
    // of CWaitingState::Reply, or the lower 16 bits of a message's type.
    bool EnterWaitingState(int reply, int seconds);
    void GoOnWaiting(int reply, int seconds);  // waits for another reply; the dialog stays
    bool EndWaitingState(int messageType);
    bool CancelWaitingState();  // ends the wait, whether a reply has come or not
    bool CheckWaitingTimeout();
    bool IsWaiting() const { return m_waiting.IsActive(); }

    // The seconds that a player needs to notice what has just appeared.
    static constexpr double ReactionTime = 0.2;
    // Called when a dialog closes that the player may have tapped through quickly. Further taps
    // that follow without a pause are ignored, since they would press what lies behind the dialog.
    void IgnoreHastyTaps();
    // Called when a dialog opens in which a wrong tap may cost something. One of its buttons may
    // lie where the player has just tapped, so hasty taps at that place are ignored. Taps elsewhere
    // count. If the player had not touched the screen shortly before, all taps count. After
    // `seconds`, all taps count even if the player has not paused.
    void IgnoreHastyTapsHere(double seconds = std::numeric_limits<double>::infinity());

    // --- A clock in milliseconds, which each frame advances
    int64_t GetServerTime() const { return m_iServerTime; }
    void SetTime(int64_t time);
    // Each half hour has twelve slots of 150 seconds. Returns the slot, from 0, of the time that
    // SetTime() got last.
    int GetTimeSlot() const { return m_iTimeSlot; }
    bool IsZerosHours() const;  // in the last five seconds of the local day

    // --- Backgrounds, for whoever draws them each frame
    void DrawLoginBackgroundPicture() { m_backgrounds.DrawLogin(); }
    void DrawGameBackgroundPicture() { m_backgrounds.DrawCamp(countryInd); }
    void DrawDialogAroundBlackPicture() { m_backgrounds.DrawAroundDialogs(); }
    // False during the login, and while a dialog draws a background of its own.
    bool isDrawCommonBackground() const;

    // Called when the store reports a payment, which it may do several times. The receipt goes to
    // the server: now, if a role is in the world, and once on each later connection until the
    // server confirms it. Receipts are kept in memory only.
    void FinishBuy(const std::string& orderId, const std::string& packageName,
                   const std::string& productId, const std::string& purchaseToken);
    void SendReceipts();
    // Called when the server has confirmed a receipt. Forgets the receipt, and passes the order's
    // id on to the platform.
    void ConfirmReceipt(const std::wstring& orderId);

    // --- Sharing: a picture of the game, then a post with it
    void setScreenShotCompleted() { m_bShareDlgPending = true; }
    void sendWeibo();     // posts what the share dialog has prepared
    void sendWbAwards();  // called when the post is published; the player may get a reward
    // Set when the picture is taken. The next OnTick() opens the share dialog.
    bool m_bShareDlgPending = false;

    // --- The engine's services
    void SetFps(int fps);
    void AddTask(std::shared_ptr<Vendrake::Executor::Task> task);
    std::unique_ptr<platform::Picture> getSceenData();
    Vendrake::CPOINT GetCursorPosition() const { return {}; }  // a phone has no pointer
    // Restores the textures of particles after this many frames. Frames count only while
    // GetReloadAllTexturesState() is true.
    void ReloadTexturesIn(int frames);
    bool IsReloadDue() const { return m_bNeedReloadTextures; }

    // --- Values that are the same on every phone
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
    double m_fIgnoredUntil = 0;
    double m_fTouchTime = 0;    // when a finger last touched the game, not its border
    double m_fReleaseTime = 0;  // when a finger went up last
    Vendrake::CPOINT m_touchPoint;
    // Below 0: minus the number of frames until the textures of particles are restored.
    int m_iReloadCounter = 0;
    // Opening the sound device can fail for some seconds: after a call, or while another program
    // uses it when the game starts. So the game tries several times.
    static constexpr int SoundTries = 5;
    int m_iSoundTries = SoundTries;  // tries that are left
    double m_fNextSoundTry = 0;
    int64_t m_iServerTime = 0;
    int m_iTimeSlot = 0;
    CWaitingState m_waiting;
    bool m_bHasHeard = false;  // whether any message was handled since the wait began
    Backgrounds m_backgrounds;
    std::list<dravel::gsp::exchange::CSendGooglePlayRceipt> m_listReceipts;
};

CGameApplication* GetGameApplication();

// Starts the engine with the game; false when it cannot run.
bool RunGameApplication(std::unique_ptr<IGame> game);

// These handle reports of the Java side.
void SetMacAddress(const std::string& address);
void OnPurchaseSuccess(const std::string& orderId, const std::string& packageName,
                       const std::string& productId, const std::string& purchaseToken);
void sendWbAwardsAndroid();

// To be called when the game has a new surface, perhaps of another size.
void OnSurfaceChanged();
// For a new GL context, call platform::contextLost() first, then OnSurfaceChanged(), then this.
void OnContextRestored();

// Redraws what the game had drawn into textures (the pictures of particles, the texts of a battle),
// and shows the user interface again. Other textures restore themselves.
void ReloadAllTextures();
// While this is false, CGameApplication::ReloadTexturesIn() counts no frames.
void SetReloadAllTexturesState(bool due);
bool GetReloadAllTexturesState();
