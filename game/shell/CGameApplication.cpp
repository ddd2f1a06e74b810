/*
 * Runs the game between the engine and the platform: it starts the parts in steps, passes ticks,
 * frames and touches on to the game and the user interface, and takes everything down again. One
 * static CGameApplication holds the state, and the free functions at the top lead the platform's
 * calls to it. Touches pass a filter against hasty taps before anyone sees them. A wait for a
 * reply ends by the awaited message or by a timeout found in OnTick(). Receipts of purchases stay
 * in a list until they are confirmed.
 */
#include "game/shell/CGameApplication.h"

#include <algorithm>
#include <utility>

#include "config/message.h"
#include "config/task.h"
#include "config/XMLCONFIG.h"
#include "engine/core/EngineInput.h"
#include "engine/core/FileIOManager.h"
#include "engine/core/IRunnable.h"
#include "engine/IEngine.h"
#include "engine/render/CFontManager.h"
#include "engine/render/Renderer.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/login/CNetworkDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CMessageManager.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "game/shell/ui/CWaitingDlg.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/System.h"
#include "net/Login.h"
#include "platform/Application.h"
#include "platform/Audio.h"
#include "platform/Clock.h"
#include "platform/Director.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "platform/Picture.h"
#include "platform/TouchDispatcher.h"
#include "protocols/ProtocolDef.h"
#include "util/MessageText.h"
#include "util/PlatformWeiboAdapter.h"
#include "util/SystemUIUtil.h"
#include "util/TimeText.h"

namespace {

using platform::log;
using platform::LogPriority;

// Must cover the cases of CGameApplication::OnInit(), 0 to 5; a new step needs a higher count
// here.
constexpr int StartUpSteps = 6;

constexpr int OldVersionMessage = 143;
constexpr int NoConnectionMessage = 214;

// The table answers an unknown id with a record whose id is -1, which becomes null here.
const std::wstring* FindMessage(int id) {
    const auto& message = dravel::gsp::message::GetcmessageTableInstance().getRecorder(id);
    return message.id == -1 ? nullptr : &message.msg;
}

// True from the restoring of the GL context until the game next goes to the background.
// ReloadTexturesWhenDue() does nothing while it is false.
bool reloadsAllTextures = false;

void ResetRenderer() {
    if (auto* renderer = Vendrake::GetEngine()->GetRenderer()) renderer->OnResetDevice();
}

}  // namespace

int countryInd = 1;

CGameApplication* GetGameApplication() {
    static CGameApplication application;
    return &application;
}

// The game must be set before the engine runs, because a start-up step calls its Start(). The
// adapter comes before the parameters, which take their size from it.
bool RunGameApplication(std::unique_ptr<IGame> game) {
    GetGameApplication()->SetGame(std::move(game));
    g_adapter.init();
    Vendrake::EngineParameter parameter;
    parameter.width = g_adapter.GetLogicWidth();
    parameter.height = g_adapter.GetLogicHeight();
    parameter.asyncRead = true;
    parameter.applicationStepCount = StartUpSteps;
    parameter.application = GetGameApplication();

    Vendrake::GetEngine()->SetAdapter(&g_adapter);
    if (Vendrake::GetEngine()->Run(parameter)) return true;
    log(LogPriority::Error, "main", "the engine does not start");
    return false;
}

void SetMacAddress(const std::string& address) {
    log(LogPriority::Debug, "main", "SetMacAddress %s", address.c_str());
    SystemUIUtil::setMacAddr(address);
}

void OnPurchaseSuccess(const std::string& orderId, const std::string& packageName,
                       const std::string& productId, const std::string& purchaseToken) {
    GetGameApplication()->FinishBuy(orderId, packageName, productId, purchaseToken);
}

void sendWbAwardsAndroid() {
    GetGameApplication()->sendWbAwards();
}

void OnSurfaceChanged() {
    platform::Director::instance().setGLDefaults();
    g_adapter.init();
}

void OnContextRestored() {
    platform::NotificationCenter::instance().post("event_come_to_foreground");
    // This lets a reload that ReloadTexturesIn() has asked for take place in a later frame, in
    // addition to the one made at once below.
    SetReloadAllTexturesState(true);
    ReloadAllTextures();
}

// May run before the start is complete, hence the checks for each part. The last line undoes the
// hiding in applicationDidEnterBackground().
void ReloadAllTextures() {
    if (IGame* game = GetGameApplication()->GetGame()) game->ContextRestored();
    ResetRenderer();
    if (auto* system = GUI::System::getSingletonPtr()) system->signalRedraw();
    if (auto* ui = CGameUImanager::GetInstance()) ui->SetGameUIVisible(true);
}

void SetReloadAllTexturesState(bool due) {
    reloadsAllTextures = due;
}

bool GetReloadAllTexturesState() {
    return reloadsAllTextures;
}

// --- Start and end

int CGameApplication::OnInit(int step) {
    const uint32_t start = Vendrake::GetMilliSeconds();
    const auto spent = [start] { return static_cast<int>(Vendrake::GetMilliSeconds() - start); };
    const char* part = "";
    switch (step) {
        case 0:
            part = "audio";
            platform::Audio::instance();
            break;
        case 1:
            part = "net";
            authc::startup();
            ProtocolDef::RegisterProtocols();
            break;
        case 2:
            part = "xmltable";
            LoadTables();
            m_iXmlLoadTime = spent();
            break;
        case 3:
            part = "font";
            Vendrake::GetEngine()->GetRenderer()->GetFontManager()->AddFontType(
                0, L"/fonts/fzlb.ttf", 25);
            break;
        case 4:
            part = "gameui";
            StartInterface();
            m_iUILoadTime = spent();
            break;
        // Set in the last step, so it tells that the steps before it, including the user
        // interface, are done.
        case 5:
            m_bInited = true;
            break;
    }
    log(LogPriority::Debug, "main", "init %s use time %d", part, spent());
    return 1;
}

// Reads the tips of the notice bar in the background, because they are not needed at once.
class CGameApplication::CLoadXmlBeansTask : public Vendrake::Executor::Task {
    void Execute() override { XMLCONFIG::InitialAsync(); }
    void OnReady() override { GetGameApplication()->m_bXmlBeanReady = true; }
};

void CGameApplication::LoadTables() {
    XMLCONFIG::Initialize(L"/config/autoconfig", L"");
    // From here on, message ids are looked up in the table that has just been loaded.
    StringCover::setMessageSource(FindMessage);
    AddTask(std::make_shared<CLoadXmlBeansTask>());
}

// Without the user interface the game can show nothing. So a dialog of the system tells the player
// why the game does not start.
void CGameApplication::StartInterface() try {
    CGameUImanager::CreateInstance();
    CGameUImanager::GetInstance()->InitGameUI();
    // The login and message managers are made before the game starts, and ShowLogin() needs the
    // login manager.
    StartLogin();
    StartGame();
    CLoginManager::GetInstance()->ShowLogin();
    // A dialog that fails to open writes to the log and is gone, without an exception reaching
    // this place. So its absence is turned into one.
    if (!CLoginDialog::m_sSingletonDlg)
        throw GUI::FileIOException("LoginDialog.layout is missing or damaged.");
} catch (const std::exception& failure) {
    const auto* known = dynamic_cast<const GUI::Exception*>(&failure);
    SystemUIUtil::showThatGameDoesNotStart(known ? known->getMessage().c_str() : failure.what());
    // Thrown on after the player has been told, so OnInit() does not report this step as done.
    throw;
}

// Called at the start and again by WantExitGame(), so each manager is made anew here.
void CGameApplication::StartLogin() {
    CSoundManager::NewInstance().Init();
    CLoginManager::NewInstance();
    CMessageManager::NewInstance();
}

void CGameApplication::StartGame() {
    m_pGame->Start();
    // Set after Start() has returned: if that throws, OnExit() does not call End() on a game that
    // has not started.
    m_bGameStarted = true;
}

void CGameApplication::ShowCamp(int camp) {
    // The camp already shown needs no work. As countryInd starts at 1, ShowCamp(1) right after the
    // start does nothing.
    if (camp == countryInd || camp < 1 || camp > 6) return;
    countryInd = camp;
    CGameUImanager::UpdateResourceGroups(camp);
    // The scheme exists already under this name, so it has to be replaced for the new camp's
    // resource groups to show.
    GUI::SchemeManager::getSingleton().create("GameLook.scheme", "", GUI::ExistsActionReplace);
    GUI::System::getSingleton().setDefaultFont("simhei-12");
}

void CGameApplication::OnExit() {
    // The game ends while the managers still exist, and is itself deleted after them.
    if (m_bGameStarted) m_pGame->End();
    CMessageManager::RemoveInstance();
    CLoginManager::RemoveInstance();
    CGameUImanager::RemoveInstance();
    CSoundManager::RemoveInstance();
    m_pGame.reset();
    ProtocolDef::UnregisterProtocols();
    authc::cleanup();
    platform::Audio::instance().end();
    *this = CGameApplication();
    // The application is a static object that outlives the run. So its fields, and this global
    // beside them, go back to their first values for another start.
    countryInd = 1;
}

// --- Each frame

void CGameApplication::OnTick(int now, int delta) {
    // Carries the server's time on between two calls of SetTime().
    m_iServerTime += delta;
    // After a long break the awaited reply may be there already, but not handled. So the timeout is
    // checked in the next tick, after the reply.
    if (delta < LongBreak) CheckWaitingTimeout();
    if (m_iSoundTries > 0 && platform::Clock::seconds() >= m_fNextSoundTry) OpenSound();
    if (auto* ui = CGameUImanager::GetInstance()) ui->Run(now, delta);
    if (!m_bGameStarted) return;
    m_pGame->Tick(now, delta);
    // The flag is cleared as it is read, so one screenshot is reported once.
    if (std::exchange(m_bShareDlgPending, false)) m_pGame->ScreenShotTaken();
}

void CGameApplication::OnRenderUI(int now) {
    ReloadTexturesWhenDue();
    // Drawn first, because it uses the whole screen; what follows belongs to the game's own area.
    m_backgrounds.DrawBorder(countryInd);
    CGameUImanager* const ui = CGameUImanager::GetInstance();
    if (!ui || !m_bGameStarted) return DrawLoginBackgroundPicture();
    // A battle replaces the dialogs: ui->Draw() is not called, and the interface adds just its tip
    // on top. While the state is StateBattle but the battle is not shown yet, the dialogs are
    // still drawn.
    if (m_iGameState == StateBattle && m_pGame->IsBattleShown()) {
        DeleteRetired();
        m_pGame->DrawBattle(now);
        ui->DrawBattleTip();
    } else {
        if (m_iGameState == StateLogin) CLoginManager::GetInstance()->Draw();
        if (isDrawCommonBackground()) DrawGameBackgroundPicture();
        ui->Draw();
    }
    GUI::ImagesetManager::getSingleton().UpdateTextureState();
}

bool CGameApplication::isDrawCommonBackground() const {
    return m_iGameState != StateLogin && !m_pGame->DrawsOwnBackground();
}

// The counter rises by one in each frame in which a reload is allowed, and the reload comes when
// it is no longer negative. With 3 it goes from -3 to -2, -1 and 0, so the third frame reloads; 0
// and 1 both mean the next frame.
void CGameApplication::ReloadTexturesIn(int frames) {
    m_bNeedReloadTextures = true;
    m_iReloadCounter = -frames;
}

void CGameApplication::ReloadTexturesWhenDue() {
    if (!GetReloadAllTexturesState() || !m_bNeedReloadTextures || ++m_iReloadCounter < 0) return;
    m_bNeedReloadTextures = false;
    ResetRenderer();
}

void CGameApplication::OnRenderInit(int, int, int) {
    DrawLoginBackgroundPicture();
}

// Offers a touch first to the game's filter and then to the dialogs. In a battle, just the
// beginning of a touch counts, and it goes to the battle alone.
int CGameApplication::OnWindowsMessage(unsigned detail, unsigned message, int x, int y) {
    auto* ui = CGameUImanager::GetInstance();
    if (!ui || !m_bGameStarted) return 0;
    // Touches in the border around the game are ignored, because the hand that holds the phone lies
    // there.
    if (message == Vendrake::INPUT_TOUCH_BEGAN)
        m_bIgnoresTouch = !g_adapter.contains(x, y) || IsHastyTouch({x, y});
    // Recorded before the test below, so ignored touches count as well.
    if (message == Vendrake::INPUT_TOUCH_ENDED) m_fReleaseTime = platform::Clock::seconds();
    if (m_bIgnoresTouch) return 0;
    if (m_iGameState == StateBattle) {
        if (message == Vendrake::INPUT_TOUCH_BEGAN) m_pGame->TouchBattle(x, y);
        return 0;
    }
    if (m_pGame->FilterTouch(message, x, y) || ui->OnWindowsMessage(detail, message, x, y))
        return Vendrake::InputTaken;
    // A tap that nobody has taken puts the keyboard away.
    if (message == Vendrake::INPUT_TOUCH_BEGAN || message == Vendrake::INPUT_DOUBLE_CLICK)
        ui->DetachIME();
    return 0;
}

// Has no deadline, so the taps are ignored until the player pauses, unless IgnoreHastyTapsHere()
// sets one later.
void CGameApplication::IgnoreHastyTaps() {
    m_eHastyTaps = HastyTaps::Ignored;
    m_fIgnoredSince = platform::Clock::seconds();
    m_fIgnoredUntil = std::numeric_limits<double>::infinity();
}

void CGameApplication::IgnoreHastyTapsHere(double seconds) {
    constexpr double OpeningTime = 0.6;
    const double now = platform::Clock::seconds();
    // Set before the return below, so it also gives a deadline to taps that IgnoreHastyTaps() has
    // begun to ignore.
    m_fIgnoredUntil = now + seconds;
    // A dialog that opens long after the last touch is not the result of a tap, so no further tap
    // of a series is expected. After a release at 10.0 seconds, one that opens at 10.3 starts the
    // ignoring, one at 10.7 does not.
    const bool opensByItself = now - std::max(m_fTouchTime, m_fReleaseTime) >= OpeningTime;
    if (m_eHastyTaps == HastyTaps::Ignored || opensByItself) return;
    m_eHastyTaps = HastyTaps::IgnoredHere;
    m_fIgnoredSince = now;
}

// Whether to ignore a touch because the player has not paused since a dialog opened or closed, and
// may not have seen yet what is under the finger now.
bool CGameApplication::IsHastyTouch(const Vendrake::CPOINT& point) {
    constexpr float SamePlace = 60;
    const double now = platform::Clock::seconds();
    // The way from the previous touch to this one; the new point is stored for the next call.
    const auto way = toFloat(point) - toFloat(std::exchange(m_touchPoint, point));
    // Three things end the ignoring: a pause since the last touch together with enough time since
    // the dialog changed, the deadline, or, for IgnoredHere, a touch more than 60 away. The
    // exchange stands first so that it runs in each call: a series of fast taps keeps renewing the
    // time and does not pass for a pause.
    if ((now - std::exchange(m_fTouchTime, now) >= platform::DoubleClickTime &&
         now - m_fIgnoredSince >= ReactionTime) ||
        now >= m_fIgnoredUntil ||
        (m_eHastyTaps == HastyTaps::IgnoredHere && Vendrake::TravelOf(way) > SamePlace))
        m_eHastyTaps = HastyTaps::Count;
    return m_eHastyTaps != HastyTaps::Count;
}

void CGameApplication::OnTouchCancelled() {
    if (auto* ui = CGameUImanager::GetInstance()) ui->CancelTouch();
}

void CGameApplication::applicationEnterForeground() {
    // Refilled before OpenSound(), which uses up the first try.
    m_iSoundTries = SoundTries;
    OpenSound();
    ReloadTexturesIn(0);
    ReloadAllTextures();
}

void CGameApplication::OpenSound() {
    constexpr double Pause = 2;
    // Success ends the tries. A failure takes one away, and while some are left OnTick() calls
    // again after 2 seconds.
    m_iSoundTries = platform::Audio::instance().openDevice() ? 0 : m_iSoundTries - 1;
    m_fNextSoundTry = platform::Clock::seconds() + Pause;
    if (auto* sound = CSoundManager::GetInstance()) sound->ResumeBackgroundMusic();
}

void CGameApplication::applicationDidEnterBackground() {
    // The music is paused while the device is still open.
    if (auto* sound = CSoundManager::GetInstance()) sound->PauseBackgroundMusic();
    platform::Audio::instance().closeDevice();
    if (auto* ui = CGameUImanager::GetInstance()) ui->SetGameUIVisible(false);
    SetReloadAllTexturesState(false);
}

// --- The clock

void CGameApplication::SetTime(int64_t time) {
    constexpr int SlotSeconds = 150, SlotCount = 12;
    const std::tm local = BWLD_UTILS::LocalTime(time / 1000);
    m_iServerTime = time;
    m_iTimeSlot = (local.tm_min * 60 + local.tm_sec) / SlotSeconds % SlotCount;
}

// True in the last five seconds of the local day, from 23:59:55.
bool CGameApplication::IsZerosHours() const {
    const std::tm local = BWLD_UTILS::LocalTime(m_iServerTime / 1000);
    return local.tm_hour == 23 && local.tm_min == 59 && local.tm_sec > 54;
}

// --- The engine's services

void CGameApplication::AddTask(std::shared_ptr<Vendrake::Executor::Task> task) {
    // Without a file manager the task is dropped, and its OnReady() is not called.
    if (auto* files = Vendrake::GetEngine()->GetFileIOManager()) files->AddTask(std::move(task));
}

std::unique_ptr<platform::Picture> CGameApplication::getSceenData() {
    return Vendrake::GetEngine()->CaptureAll();
}

void CGameApplication::SetFps(int fps) {
    // The interval is in seconds: 30 frames give 1/30. The check keeps 0 from being divided by.
    if (fps > 0) platform::Application::current()->setAnimationInterval(1.0 / fps);
}

// --- Out of the world

void CGameApplication::ExitGame(enumExitType why) {
    if (why == ExitApplication) return;
    if (why == ExitOldVersion) {
        // WantExitGame() removes all tips, so the tip about the old version is added after it.
        if (!CLoginDialog::m_sSingletonDlg) WantExitGame();
        CGameUImanager::GetInstance()->AddMessageTip(OldVersionMessage);
    } else if (m_iGameState != StateLogin || CLoginManager::GetInstance()->IsChoosingRole()) {
        // Someone who is playing or choosing a role gets the network dialog. On the login screen
        // itself a tip will do, and just for ExitNoConnection.
        m_pGame->ConnectionLost();
        CGameUImanager::GetInstance()->DetachIME();
        CNetworkDlg::GetSingletonDialogAndShowIt();
    } else if (why == ExitNoConnection) {
        CGameUImanager::GetInstance()->AddMessageTip(NoConnectionMessage);
    }
}

void CGameApplication::WantExitGame(enumExitType how) {
    m_pGame->LeaveWorld();
    CMessageManager::RemoveInstance();
    if (how != ExitToLogin) return;
    // Logs out through the present login manager, so it must come before StartLogin(), which makes
    // a new one.
    DestroyNetConnection();
    CGameUImanager::GetInstance()->OnExitGameToLogin();
    StartLogin();
}

void CGameApplication::DestroyNetConnection() {
    if (auto* login = CLoginManager::GetInstance()) login->Logout();
}

// --- The wait for a reply

bool CGameApplication::EnterWaitingState(int reply, int seconds) {
    // When the wait is refused, neither the dialog nor m_bHasHeard changes.
    if (!m_waiting.Enter(reply, seconds)) return false;
    m_bHasHeard = false;
    CWaitingDlg::GetSingletonDialogAndShowIt();
    return true;
}

void CGameApplication::GoOnWaiting(int reply, int seconds) {
    // Leaves the old wait without closing its dialog, which the new wait goes on using.
    m_waiting.Leave();
    EnterWaitingState(reply, seconds);
}

bool CGameApplication::EndWaitingState(int messageType) {
    // Any message counts, even one that is not awaited: it proves that the server can be reached,
    // and CheckWaitingTimeout() then leaves out the tip about the connection.
    m_bHasHeard = true;
    return m_waiting.IsEndedBy(messageType) && CancelWaitingState();
}

bool CGameApplication::CheckWaitingTimeout() {
    if (!m_waiting.HasTimedOut()) return false;
    log(LogPriority::Debug, "main", "Waiting Timeout, waitingprotocol=%d", m_waiting.GetReply());
    if (m_waiting.GetReply() == CWaitingState::LoginReply) {
        if (const KNRP::CNetConnection* connection = GetNetConnection())
            log(LogPriority::Warn, "main", "no answer to the login from %s",
                connection->GetAddress().c_str());
        if (!m_bHasHeard) CGameUImanager::GetInstance()->AddMessageTip(NoConnectionMessage);
    }
    // A timeout closes the waiting dialog for any reply; the login differs in its log entry and
    // tip.
    return CancelWaitingState();
}

bool CGameApplication::CancelWaitingState() {
    CWaitingDlg::CloseDialog();
    return m_waiting.Leave();
}

// --- The platform's services

void CGameApplication::FinishBuy(const std::string& orderId, const std::string& packageName,
                                 const std::string& productId, const std::string& purchaseToken) {
    const auto isKept = [order = s2ws(orderId), token = s2ws(purchaseToken)](const auto& receipt) {
        return receipt.orderId == order && receipt.purchaseToken == token;
    };
    // The same purchase may be reported again. It is known by its order and token together, and is
    // neither stored nor sent twice from here.
    if (std::any_of(m_listReceipts.begin(), m_listReceipts.end(), isKept)) return;
    dravel::gsp::exchange::CSendGooglePlayRceipt receipt;
    receipt.orderId = s2ws(orderId);
    receipt.packageName = s2ws(packageName);
    receipt.productId = s2ws(productId);
    receipt.purchaseToken = s2ws(purchaseToken);
    m_listReceipts.push_back(receipt);
    const KNRP::CNetConnection* connection = GetNetConnection();
    // Outside the world the receipt just stays in the list, from which SendReceipts() can send it
    // later.
    if (connection && connection->IsInWorld()) SendToServer(receipt);
}

void CGameApplication::SendReceipts() {
    // Sending removes nothing. A receipt stays until ConfirmReceipt(), so calling this again
    // repeats those not yet confirmed.
    for (const auto& receipt : m_listReceipts) SendToServer(receipt);
}

void CGameApplication::ConfirmReceipt(const std::wstring& orderId) {
    const auto confirmed =
        std::find_if(m_listReceipts.begin(), m_listReceipts.end(),
                     [&](const auto& receipt) { return receipt.orderId == orderId; });
    // An order that is not in the list must not reach erase(). The channel is told of the
    // confirmation in either case.
    if (confirmed != m_listReceipts.end()) m_listReceipts.erase(confirmed);
    GetChannelPlatformInterface().OnReceiptSended(ws2s(orderId).c_str());
}

void CGameApplication::sendWeibo() {
    const auto& kind = dravel::gsp::task::GetcweiboconfigTableInstance().getRecorder(
        PlatformWeiboAdapter::weiboType);
    // Type 1 passes on an existing post, named by forwardid; other types write a new one.
    if (kind.msgtype == 1)
        PlatformWeiboAdapter::repostWeibo(PlatformWeiboAdapter::info, kind.forwardid);
    else
        PlatformWeiboAdapter::sendWeibo(PlatformWeiboAdapter::info);
}

void CGameApplication::sendWbAwards() {
    if (m_bGameStarted) m_pGame->Shared();
}
