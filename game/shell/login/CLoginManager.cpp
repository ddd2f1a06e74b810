#include "game/shell/login/CLoginManager.h"

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CNetworkDlg.h"
#include "game/shell/login/CRoleChooseDlg.h"
#include "game/shell/login/CScreenDlg.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/login/StoredSecret.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/System.h"
#include "util/CIniManager.h"
#include "util/StringCover.h"
#include "util/SystemUIUtil.h"

namespace {

using namespace dravel::gsp;

constexpr size_t LongestDeviceId = 23;  // that fits into the request

void androidOnLogout(void*) {
    GetGameApplication()->WantExitGame();
}

std::list<int8_t> DeviceId() {
    std::vector<unsigned char> id;
    SystemUIUtil::getMacAddr(id);
    if (id.size() > LongestDeviceId) id.resize(LongestDeviceId);
    return {id.begin(), id.end()};
}

// Layouts, looks and backgrounds are those of the role's camp.
void ShowCamp(int camp) {
    if (camp == countryInd || camp < 1 || camp > 6) return;
    countryInd = camp;
    CGameUImanager::UpdateResourceGroups(camp);
    GUI::SchemeManager::getSingleton().create("GameLook.scheme", "", GUI::ExistsActionReplace);
    GUI::System::getSingleton().setDefaultFont("simhei-12");
}

}  // namespace

void androidOnLogin(void*, int32_t code) {
    if (CLoginManager* login = CLoginManager::GetInstance()) login->OnPlatformLogin(code);
}

CLoginManager::CLoginManager() {
    GetChannelPlatformInterface().SetOnLogout(androidOnLogout);
    m_handlers = {
        onMessage<SRoleList>([this](const SRoleList& list) { OnRoleList(list); }),
        onMessage<SCreateRole>([this](const SCreateRole& answer) { OnCreateRole(answer); }),
        onMessage<SEnterWorld>([this](const SEnterWorld& answer) { OnEnterWorld(answer); }),
    };
}

CLoginManager::~CLoginManager() {
    GetChannelPlatformInterface().SetOnLogout(nullptr);
}

void CLoginManager::ShowLogin() {
    CGameUImanager::GetInstance()->RemoveAllUIDialog(true);
    CLoginDialog::GetSingletonDialogAndShowIt();
}

void CLoginManager::SetServerInfo(const KNRP::CNetConnection::Server& server) {
    m_server = server;
    CIniManager settings;
    settings.WriteValueByName("Server", "server", ws2s(server.name));
    settings.WriteValueByName("Host", "host", server.host);
}

void CLoginManager::SetAccount(const std::string& account, const std::string& session) {
    CIniManager settings;
    settings.WriteValueByName("Account", "LastAccount", account);
    settings.WriteValueByName("Account", "LastPassword", EncryptSecret(session));
}

// --- Into the server

void CLoginManager::Login() {
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();
    if (!channel.IsLogined()) return channel.Login(androidOnLogin);

    const std::string user = GetChannelText(channel.GetUserID);
    const std::string session = GetChannelText(channel.GetSessionId);
    channel.LoginGameCallback();
    if (user.empty() || session.empty() || m_server.host.empty() || m_server.port.empty()) return;
    m_pNetConnection.reset();
    GetGameApplication()->EnterWaitingState(CWaitingState::LOGIN_REPLY, 10);
    m_pNetConnection = std::make_unique<KNRP::CNetConnection>(user, session, m_server);
}

void CLoginManager::OnPlatformLogin(int code) {
    constexpr int nameChanged = 3;
    const bool succeeded = (code & 0xFF) == 0;
    const bool goesOn = (code >> 8 & 0xFF) == 1;
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();

    const std::string name = GetChannelText(channel.GetUserName);
    if (succeeded) SetAccount(name, GetChannelText(channel.GetSessionId));
    if (succeeded || code == nameChanged)
        if (auto* dialog = CLoginDialog::m_sSingletonDlg) dialog->SetLoginAccount(s2ws(name));
    if (succeeded && goesOn && m_bAutoLogin) Login();
}

void CLoginManager::Logout() {
    if (!m_pNetConnection) return;
    m_pNetConnection.reset();
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();
    if (channel.IsLogined()) channel.LogoutPlatform();
    GetGameApplication()->SetGameState(CGameApplication::GS_LOGIN);
}

// --- Into the world

void CLoginManager::LoginGS() {
    m_pNetConnection->send(CRoleList());
}

void CLoginManager::OnRoleList(const SRoleList& list) {
    if (list.roles.size() == 1) return EnterWorldWith(list.roles.front().roleId, 15);
    CNetworkDlg::CloseDialog();
    if (list.roles.empty()) {
        if (!CInitmilitaryDlg::m_sSingletonDlg) CScreenDlg::GetSingletonDialogAndShowIt();
    } else if (auto* choice = CRoleChooseDlg::GetSingletonDialogAndShowIt()) {
        choice->initData(list.roles);
    }
}

void CLoginManager::OnCreateRole(const SCreateRole& answer) {
    if (answer.result == 1) return EnterWorldWith(answer.role.roleId, 20);
    CGameUImanager::GetInstance()->AddMessageTip(BadNameMessage);
    CInitmilitaryDlg::GetSingletonDialogAndShowIt();
}

// The wait for the answer that told of the role gives way to the one for the world.
void CLoginManager::EnterWorldWith(int64_t roleId, int seconds) {
    CEnterWorld request;
    request.roleId = roleId;
    request.deviceId = DeviceId();
    GetGameApplication()->CancelWaitingState();
    if (SendToServer(request))
        GetGameApplication()->EnterWaitingState(CWaitingState::THE_WORLD, seconds);
}

void CLoginManager::OnEnterWorld(const SEnterWorld& answer) {
    CGameApplication* application = GetGameApplication();
    CGameUImanager* ui = CGameUImanager::GetInstance();
    CMainRoleDataManager* role = CMainRoleDataManager::GetInstance();
    const bool returns =
        CNetworkDlg::m_sSingletonDlg && answer.role.roleId == role->GetRoleDetail().roleId;

    application->EndWaitingState(CWaitingState::THE_WORLD);
    application->SetGameState(CGameApplication::GS_WORLD);
    role->SetRoleDetail(answer.role);
    CNetworkDlg::CloseDialog();
    if (returns) {
        ui->CloseDlgsWhenReconnect();
        role->InitRoleDetail();
        ui->RefreshDlgsWhenReconnect();
    } else {
        ui->RemoveAllUIDialog(false);
        ShowCamp(answer.role.camp);
        role->InitRoleDetail();
    }
    if (m_pNetConnection) m_pNetConnection->SetInWorld();
    application->SendReceipts();
}

bool CLoginManager::IsChoosingRole() const {
    return CScreenDlg::m_sSingletonDlg || CInitmilitaryDlg::m_sSingletonDlg ||
           CRoleChooseDlg::m_sSingletonDlg;
}

void CLoginManager::Draw() {
    if (CInitmilitaryDlg::m_sSingletonDlg)
        GetGameApplication()->DrawGameBackgroundPicture();
    else if (!CScreenDlg::m_sSingletonDlg)
        GetGameApplication()->DrawLoginBackgroundPicture();
}
