#include "game/shell/CGameApplication.h"

#include "config/message.h"
#include "config/task.h"
#include "config/XMLCONFIG.h"
#include "engine/core/FileIOManager.h"
#include "engine/core/IEngine.h"
#include "engine/core/IRunnable.h"
#include "engine/render/CFontManager.h"
#include "engine/render/Renderer.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/login/CNetworkDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CMessageManager.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "game/shell/ui/CWaitingDlg.h"
#include "GUI/include/ImagesetManager.h"
#include "net/Login.h"
#include "platform/Application.h"
#include "platform/Audio.h"
#include "platform/Director.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "protocols/ProtocolDef.h"
#include "util/MessageText.h"
#include "util/PlatformWeiboAdapter.h"

namespace {

using platform::log;
using platform::LogPriority;

constexpr int StartUpSteps = 6;

constexpr int OldVersionMessage = 143;
constexpr int NoConnectionMessage = 214;

const std::wstring* FindMessage(int id) {
    const auto& message = dravel::gsp::message::GetcmessageTableInstance().getRecorder(id);
    return message.id == -1 ? nullptr : &message.msg;
}

}  // namespace

int countryInd = 1;

CGameApplication* GetGameApplication() {
    static CGameApplication application;
    return &application;
}

bool RunGameApplication() {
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

void OnContextRestored() {
    platform::NotificationCenter::instance().post("event_come_to_foreground");
    platform::Director::instance().setGLDefaults();
    if (auto* renderer = Vendrake::GetEngine()->GetRenderer()) renderer->OnResetDevice();
}

// --- Start and end

int CGameApplication::OnInit(int step) {
    const uint32_t start = Vendrake::GetMilliSeconds();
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
            break;
        case 3:
            part = "font";
            Vendrake::GetEngine()->GetRenderer()->GetFontManager()->AddFontType(
                0, L"/fonts/fzlb.ttf", 25);
            break;
        case 4:
            part = "gameui";
            StartInterface();
            break;
        case 5:
            m_bInited = true;
            break;
    }
    log(LogPriority::Debug, "main", "init %s use time %u", part,
        Vendrake::GetMilliSeconds() - start);
    return 1;
}

// Reads the one table that nobody needs at once.
class CGameApplication::CLoadXmlBeansTask : public Vendrake::Executor::Task {
    void Execute() override { XMLCONFIG::InitialAsync(); }
    void OnReady() override { GetGameApplication()->m_bXmlBeanReady = true; }
};

void CGameApplication::LoadTables() {
    XMLCONFIG::Initialize(L"/config/autoconfig", L"");
    StringCover::setMessageSource(FindMessage);
    Vendrake::GetEngine()->GetFileIOManager()->AddTask(std::make_shared<CLoadXmlBeansTask>());
}

void CGameApplication::StartInterface() {
    CMainRoleDataManager::NewInstance();
    CGameUImanager::CreateInstance();
    CGameUImanager::GetInstance()->InitGameUI();
    StartLogin();
    CLoginManager::GetInstance()->ShowLogin();
}

void CGameApplication::StartLogin() {
    CSoundManager::NewInstance().Init();
    CLoginManager::NewInstance();
    CMessageManager::NewInstance();
}

void CGameApplication::OnExit() {
    CMessageManager::RemoveInstance();
    CLoginManager::RemoveInstance();
    CGameUImanager::RemoveInstance();
    CSoundManager::RemoveInstance();
    CMainRoleDataManager::RemoveInstance();
    ProtocolDef::UnregisterProtocols();
    authc::cleanup();
    platform::Audio::instance().end();
    *this = CGameApplication();
    countryInd = 1;
}

// --- Each frame

void CGameApplication::OnTick(int now, int delta) {
    CheckWaitingTimeout();
    if (auto* ui = CGameUImanager::GetInstance()) ui->Run(now, delta);
    if (auto* role = CMainRoleDataManager::GetInstance()) role->Run(now, delta);
}

void CGameApplication::OnRenderUI(int) {
    m_backgrounds.DrawBorder(countryInd);
    if (m_iGameState == GS_BATTLE) return;
    if (m_iGameState == GS_WORLD)
        DrawGameBackgroundPicture();
    else if (auto* login = CLoginManager::GetInstance())
        login->Draw();
    if (auto* ui = CGameUImanager::GetInstance()) {
        ui->Draw();
        GUI::ImagesetManager::getSingleton().UpdateTextureState();
    }
}

void CGameApplication::OnRenderInit(int, int, int) {
    DrawLoginBackgroundPicture();
}

int CGameApplication::OnWindowsMessage(unsigned detail, unsigned message, int x, int y) {
    constexpr int taken = 2;
    auto* ui = CGameUImanager::GetInstance();
    if (!ui || m_iGameState == GS_BATTLE) return 0;
    if (ui->OnWindowsMessage(detail, message, x, y)) return taken;
    if (message == Vendrake::INPUT_TOUCH_BEGAN || message == Vendrake::INPUT_DOUBLE_CLICK)
        ui->DetachIME();
    return 0;
}

void CGameApplication::applicationEnterForeground() {
    if (auto* sound = CSoundManager::GetInstance()) sound->ResumeBackgroundMusic();
}

void CGameApplication::applicationDidEnterBackground() {
    if (auto* sound = CSoundManager::GetInstance()) sound->PauseBackgroundMusic();
}

void CGameApplication::SetFps(int fps) {
    if (fps > 0) platform::Application::current()->setAnimationInterval(1.0 / fps);
}

// --- Out of the world

void CGameApplication::ExitGame(enumExitType why) {
    if (why == EXIT_OLD_VERSION) {
        CGameUImanager::GetInstance()->AddMessageTip(OldVersionMessage);
        if (!CLoginDialog::m_sSingletonDlg) WantExitGame();
    } else if (m_iGameState != GS_LOGIN || CLoginManager::GetInstance()->IsChoosingRole()) {
        CNetworkDlg::GetSingletonDialogAndShowIt();
    } else {
        CGameUImanager::GetInstance()->AddMessageTip(NoConnectionMessage);
    }
}

void CGameApplication::WantExitGame() {
    CLoginManager::GetInstance()->Logout();
    CMessageManager::RemoveInstance();
    CGameUImanager::GetInstance()->OnExitGameToLogin();
    StartLogin();
    CLoginManager::GetInstance()->ShowLogin();
}

// --- The wait for a reply

bool CGameApplication::EnterWaitingState(int reply, int seconds) {
    if (!m_waiting.Enter(reply, seconds)) return false;
    CWaitingDlg::GetSingletonDialogAndShowIt();
    return true;
}

bool CGameApplication::EndWaitingState(int messageType) {
    return m_waiting.IsEndedBy(messageType) && CancelWaitingState();
}

bool CGameApplication::CheckWaitingTimeout() {
    if (!m_waiting.HasTimedOut()) return false;
    log(LogPriority::Debug, "main", "Waiting Timeout, waitingprotocol=%d", m_waiting.GetReply());
    return CancelWaitingState();
}

bool CGameApplication::CancelWaitingState() {
    CWaitingDlg::CloseDialog();
    return m_waiting.Leave();
}

// --- The platform's services

void CGameApplication::FinishBuy(const std::string& orderId, const std::string& packageName,
                                 const std::string& productId, const std::string& purchaseToken) {
    dravel::gsp::exchange::CSendGooglePlayRceipt receipt;
    receipt.orderId = s2ws(orderId);
    receipt.packageName = s2ws(packageName);
    receipt.productId = s2ws(productId);
    receipt.purchaseToken = s2ws(purchaseToken);
    m_listReceipts.push_back(std::move(receipt));
    SendReceipts();
}

// One that cannot be sent keeps none of the others back.
void CGameApplication::SendReceipts() {
    const KNRP::CNetConnection* connection = GetNetConnection();
    if (connection && connection->IsInWorld()) m_listReceipts.remove_if(SendToServer);
}

void CGameApplication::sendWeibo() {
    const auto& kind = dravel::gsp::task::GetcweiboconfigTableInstance().getRecorder(
        PlatformWeiboAdapter::weiboType);
    if (kind.msgtype == 1)
        PlatformWeiboAdapter::repostWeibo(PlatformWeiboAdapter::info, kind.forwardid);
    else
        PlatformWeiboAdapter::sendWeibo(PlatformWeiboAdapter::info);
}
