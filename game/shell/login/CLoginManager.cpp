/*
 * Takes the player from the platform's login to the game world, driven by callbacks from the
 * platform and messages from the server. Login() opens the connection, LoginGS() asks for the
 * roles, and the answer leads either straight to EnterWorldWith() or through the dialogs that
 * choose or create a role. SEnterWorld then starts the game. Two pieces of state link the
 * asynchronous steps: m_bAutoLogin decides whether a platform login goes on to connect, and
 * m_ownLogouts tells the game's own logouts from those that come from outside.
 */
#include "game/shell/login/CLoginManager.h"

#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CNetworkDlg.h"
#include "game/shell/login/CRandomnameDlg.h"
#include "game/shell/login/CRoleChooseDlg.h"
#include "game/shell/login/CScreenDlg.h"
#include "game/shell/login/CSelectServers.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/login/StoredSecret.h"
#include "game/shell/ui/CGameUImanager.h"
#include "platform/Clock.h"
#include "util/CIniManager.h"
#include "util/StringCover.h"
#include "util/SystemUIUtil.h"

namespace {

using namespace dravel::gsp;

constexpr size_t LongestDeviceId = 23;  // CEnterWorld has no room for a longer one

// An id of 30 bytes, for example, keeps its first 23, and a shorter one is sent whole.
std::list<int8_t> DeviceId() {
    std::vector<unsigned char> id;
    SystemUIUtil::getMacAddr(id);
    if (id.size() > LongestDeviceId) id.resize(LongestDeviceId);
    return {id.begin(), id.end()};
}

}  // namespace

// The context is the manager that was registered with SetCallbackSelf(). It is null after the
// manager's destructor has run, and the report is then ignored.
void androidOnLogin(void* context, int32_t code) {
    if (auto* login = static_cast<CLoginManager*>(context)) login->OnPlatformLogin(code);
}

void androidOnLogout(void* context) {
    if (auto* login = static_cast<CLoginManager*>(context)) login->OnPlatformLogout();
}

CLoginManager::CLoginManager() {
    GetChannelPlatformInterface().SetCallbackSelf(this);
    GetChannelPlatformInterface().SetOnLogout(androidOnLogout);
    // The handlers capture this, so the bindings are kept in a member and do not outlive the
    // manager.
    m_handlers = {
        onMessage<SRoleList>([this](const SRoleList& list) { OnRoleList(list); }),
        onMessage<SCreateRole>([this](const SCreateRole& answer) { OnCreateRole(answer); }),
        onMessage<SEnterWorld>([this](const SEnterWorld& answer) { EnterWorld(answer); }),
    };
}

CLoginManager::~CLoginManager() {
    GetChannelPlatformInterface().SetCallbackSelf(nullptr);
    GetChannelPlatformInterface().SetOnLogout(nullptr);
}

// The login dialog is opened last, after the other dialogs have been removed.
void CLoginManager::ShowLogin() {
    CGameUImanager::GetInstance()->ClearAllUIDialogEnterWay();
    CGameUImanager::GetInstance()->RemoveAllUIDialog(true);
    CLoginDialog::GetSingletonDialogAndShowIt();
}

bool CLoginManager::ToServerChoose(const std::wstring& lastServer) {
    auto* const list = CSelectServers::GetSingletonDialogAndShowIt();
    if (list) list->SetLastSelectServer(lastServer);
    return list;
}

// The port is not stored. CLoginDialog reads the name back and finds the host and port in its
// current list of servers.
void CLoginManager::SetServerInfo(const KNRP::CNetConnection::Server& server) {
    m_server = server;
    CIniManager settings;
    settings.WriteValueByName("Server", "server", ws2s(server.name));
    settings.WriteValueByName("Host", "host", server.host);
}

// The second value is the platform's session when called from OnPlatformLogin(), and the typed
// password when called from CLoginAccountDialog. Both go to the same entry, so the later call
// replaces the earlier value. Login() reads neither entry; it asks the platform for the user and
// session.
void CLoginManager::SetAccount(const std::string& account, const std::string& session) {
    CIniManager settings;
    settings.WriteValueByName("Account", "LastAccount", account);
    settings.WriteValueByName("Account", "LastPassword", EncryptSecret(session));
}

// --- The connection to the game server

void CLoginManager::Login() {
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();
    if (!channel.IsLogined()) return channel.Login(androidOnLogin);

    const std::string user = channelPlatformGetString(channel.GetUserID);
    const std::string session = channelPlatformGetSessionId();
    channel.LoginGameCallback();
    // If anything is missing, this returns before the flag and the present connection are touched.
    if (user.empty() || session.empty() || m_server.host.empty() || m_server.port.empty()) return;
    // The platform may report this login again. That must not connect a second time.
    m_bAutoLogin = false;
    // The old connection is destroyed first. Assignment alone would construct the new one while
    // the old one still existed.
    m_pNetConnection.reset();
    GetGameApplication()->EnterWaitingState(CWaitingState::LoginReply, 10);
    m_pNetConnection = std::make_unique<KNRP::CNetConnection>(user, session, m_server);
}

// The lowest byte of the code is 0 for success, and the next byte is 1 if the game may go on to
// connect. So 0x100 stores the account and connects if the automatic login is set, while 0 stores
// it and stays on the screen. The whole code 3 is no success, but it still updates the name in an
// open login dialog.
void CLoginManager::OnPlatformLogin(int code) {
    constexpr int NameChanged = 3;
    const bool succeeded = (code & 0xFF) == 0;
    const bool goesOn = (code >> 8 & 0xFF) == 1;
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();

    const std::string name = channelPlatformGetString(channel.GetUserName);
    if (succeeded) SetAccount(name, channelPlatformGetSessionId());
    if (succeeded || code == NameChanged)
        if (auto* dialog = CLoginDialog::m_sSingletonDlg)
            dialog->SetLoginAccount(GUI::fromUtf8(name));
    if (succeeded && goesOn && m_bAutoLogin) Login();
}

// Without a connection this does nothing, so a second call has no effect.
void CLoginManager::Logout() {
    if (!m_pNetConnection) return;
    m_pNetConnection.reset();
    if (GetChannelPlatformInterface().IsLogined()) LogoutPlatform();
    GetGameApplication()->SetGameState(CGameApplication::StateLogin);
}

void CLoginManager::LogoutPlatform() {
    // The time is recorded before the platform is called, because the report may arrive during the
    // call. OnPlatformLogout() would then find no entry and take the logout for a foreign one.
    m_ownLogouts.push_back(platform::Clock::seconds());
    GetChannelPlatformInterface().LogoutPlatform();
}

// After the game has logged the player out, the platform may report that logout at once, later (the
// player may be back in the world by then), or never. So for each logout by the game, one report
// within a minute is ignored.
void CLoginManager::OnPlatformLogout() {
    // With own logouts at 100 and 130 seconds, a report at 165 drops the first as 65 seconds old
    // and uses up the second. A further report finds the queue empty and leads to WantExitGame().
    constexpr double Latest = 60;
    const double now = platform::Clock::seconds();
    while (!m_ownLogouts.empty() && now - m_ownLogouts.front() > Latest) m_ownLogouts.pop_front();
    if (m_ownLogouts.empty()) return GetGameApplication()->WantExitGame();
    m_ownLogouts.pop_front();
}

// --- The choice of a role, and the way into the world

void CLoginManager::LoginGS() {
    SendToServer(CRoleList());
}

// A single role enters the world without a choice, and CNetworkDlg then stays open so that
// EnterWorld() can recognise a reconnection. With no role the opening story starts, unless the
// player is already creating one. With several, CRoleChooseDlg offers them.
void CLoginManager::OnRoleList(const SRoleList& list) {
    if (list.roles.size() == 1) return EnterWorldWith(list.roles.front().roleId, 15);
    CNetworkDlg::CloseDialog();
    GetGameApplication()->GetGame()->ChooseRole();
    if (list.roles.empty()) {
        if (!CInitmilitaryDlg::m_sSingletonDlg) CScreenDlg::GetSingletonDialogAndShowIt();
    } else if (auto* choice = CRoleChooseDlg::GetSingletonDialogAndShowIt()) {
        choice->initData(list.roles);
    }
}

// A result other than 1 shows a message and brings back the creation dialog for another attempt.
void CLoginManager::OnCreateRole(const SCreateRole& answer) {
    if (answer.result == 1) return EnterWorldWith(answer.role.roleId, 20);
    CGameUImanager::GetInstance()->AddMessageTip(BadNameMessage);
    CInitmilitaryDlg::GetSingletonDialogAndShowIt();
}

// After the request, the game waits for the world. This wait replaces any earlier one, such as that
// for the list of roles.
void CLoginManager::EnterWorldWith(int64_t roleId, int seconds) {
    CEnterWorld request;
    request.roleId = roleId;
    request.deviceId = DeviceId();
    // If the request could not be sent, no answer will come, so the wait is cancelled.
    if (SendToServer(request))
        GetGameApplication()->GoOnWaiting(CWaitingState::TheWorld, seconds);
    else
        GetGameApplication()->CancelWaitingState();
}

void CLoginManager::EnterWorld(const SEnterWorld& answer) {
    CGameApplication* application = GetGameApplication();
    // Both values must be read before the steps below change what they depend on: closing
    // CNetworkDlg would hide a reconnection, and SetInWorld() would make a first entry look like a
    // repeated one. A missing connection counts as a first entry.
    const bool reconnecting = CNetworkDlg::m_sSingletonDlg;
    const bool isFirstEntry = !m_pNetConnection || !m_pNetConnection->IsInWorld();
    application->EndWaitingState(CWaitingState::TheWorld);
    application->SetGameState(CGameApplication::StateWorld);
    CNetworkDlg::CloseDialog();
    if (m_pNetConnection) m_pNetConnection->SetInWorld();
    application->StartGame();
    application->GetGame()->EnterWorld(answer.role, reconnecting);
    if (isFirstEntry) application->SendReceipts();
}

bool CLoginManager::IsChoosingRole() const {
    return CScreenDlg::m_sSingletonDlg || CInitmilitaryDlg::m_sSingletonDlg ||
           CRoleChooseDlg::m_sSingletonDlg || CRandomnameDlg::m_sSingletonDlg;
}

// While CScreenDlg is open without the two creation dialogs, neither background is drawn, since
// that dialog shows pictures of its own. CRoleChooseDlg keeps the login background.
void CLoginManager::Draw() {
    if (CInitmilitaryDlg::m_sSingletonDlg || CRandomnameDlg::m_sSingletonDlg)
        GetGameApplication()->DrawGameBackgroundPicture();
    else if (!CScreenDlg::m_sSingletonDlg)
        GetGameApplication()->DrawLoginBackgroundPicture();
}
