/*
 * Runs the first screen, where the player sees an account and a server and starts the login. On
 * creation it reads the list of servers, picks the one used last or else the first, fills in the
 * account name and shows the update notes once per process. The chosen server is held in m_server,
 * which CSelectServers replaces through SetSelectServerInfo(), and LoginGame() hands it to
 * CLoginManager. An empty m_server means that there is nothing to connect to, and the login and
 * server buttons then end the game.
 */
#include "game/shell/login/CLoginDialog.h"

#include <algorithm>
#include <fstream>

#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/Window.h"
#include "platform/Flaws.h"
#include "util/CFileUtil.h"
#include "util/CIniManager.h"
#include "util/SystemUIUtil.h"

namespace {

// A missing file is reported, and the loop then reads nothing, so the result is empty. Empty lines
// are dropped, which matters to the caller's count of lines.
std::vector<std::wstring> ReadUpdateNotes() {
    const std::string path = CFileUtil::GetDocDir() + "/artres/cfg/logininfo.txt";
    std::ifstream file(path);
    if (!file) platform::reportFlaw("there are no update notes " + path);
    std::vector<std::wstring> lines;
    for (std::string line; std::getline(file, line);) {
        const GUI::String text = GUI::fromUtf8(line);
        if (!line.empty()) lines.emplace_back(text.begin(), text.end());
    }
    return lines;
}

void ShowUpdateNotesOnce() {
    // The exchange sets the flag and returns its old value. It is set before the file is read, so
    // missing notes are not looked for again when the dialog is created a second time.
    if (std::exchange(CLoginDialog::m_bShowUpdateInfo, true)) return;
    const std::vector<std::wstring> notes = ReadUpdateNotes();
    // A file with fewer than two lines of text opens no dialog.
    if (notes.size() < 2) return;
    // The dialog has to be open before SetText(), which refreshes the text only if it finds an
    // open dialog.
    CLogininfoDlg::GetSingletonDialogAndShowIt();
    CLogininfoDlg::SetText(notes);
}

// Called when no server is selected, usually because the list of servers is missing or empty.
void TellThatThereIsNoServer() {
    GetGameApplication()->ExitGame(CGameApplication::ExitNoConnection);
}

}  // namespace

CLoginDialog::CLoginDialog() {
    m_iStyle = 0;
    m_eBGMusic = MusicLogin;
}

void CLoginDialog::OnCreate() {
    CDialog::OnCreate();
    OnClick("logindialog/LoginBtn", &CLoginDialog::HandleLoginBtnClick);
    OnClick("logindialog/servername", &CLoginDialog::HandleSelectServersBtnClick);
    OnClick("logindialog/nameback", &CLoginDialog::HandleChangeAccountBtnClick);
    Child("logindialog/nameback")->show();
    Child("logindialog/back/ver")->setText(L"Ver:" + SystemUIUtil::getVersionStr());
    // Until the player presses the login button, a login reported by the platform must not connect
    // to the game server.
    CLoginManager::GetInstance()->SetAutoLogin(false);
    // The list must be read before InitServerInfo(), which searches it for the stored server.
    m_vecServers = ReadServerList();
    InitServerInfo();
    InitAccountList();
    ShowUpdateNotesOnce();
}

// Selects the server that was used last, or else the newest one.
void CLoginDialog::InitServerInfo() {
    std::wstring name;
    CIniManager().GetValueByName(L"Server", L"server", name);
    const std::string host = GetHostForServerName(name);
    // The host is empty if no server was stored or if the stored one has left the list. Both cases
    // fall back to the first server.
    if (host.empty()) return SetForNewestServer();
    SetSelectServerInfo({name, host, FindPortBuyHost(name, host)});
}

// With an empty list, the selected server is a default one without name or host. The buttons
// recognise this state by testing those two fields.
void CLoginDialog::SetForNewestServer() {
    SetSelectServerInfo(m_vecServers.empty() ? KNRP::CNetConnection::Server()
                                             : m_vecServers.front().AtFirstPort());
}

std::string CLoginDialog::GetHostForServerName(const std::wstring& name) const {
    const ServerUnit* const server = GetServerUnitByName(m_vecServers, name);
    return server ? server->host : std::string();
}

// Both the name and one of the server's two hosts must match. A server with port 8000 and 5 ports
// gives 8000 + (5 - 1) / 2 = 8002, and with 4 ports the division rounds down to 8001. A count of
// zero or less is treated as one port, which gives 8000. The sum is made in 64 bits so that it
// cannot overflow an int.
std::string CLoginDialog::FindPortBuyHost(const std::wstring& name, const std::string& host) const {
    if (host.empty()) return {};
    for (const ServerUnit& server : m_vecServers)
        if (server.name == name && (server.host == host || server.secondHost == host))
            return std::to_string(int64_t{server.port} + (std::max(server.portCount, 1) - 1) / 2);
    return {};
}

// The platform's user name takes precedence. The stored name, written by
// CLoginManager::SetAccount(), fills in when the platform has none.
void CLoginDialog::InitAccountList() {
    std::string name = channelPlatformGetUserName();
    if (name.empty()) CIniManager().GetValueByName("Account", "LastAccount", name);
    SetLoginAccount(GUI::fromUtf8(name));
}

void CLoginDialog::SetLoginAccount(const GUI::String& name) {
    Child("logindialog/nameEdit")->setText(name);
}

void CLoginDialog::SetSelectServerInfo(const KNRP::CNetConnection::Server& server) {
    m_server = server;
    SetPlainText(Child("logindialog/servername/Text"), server.name);
}

void CLoginDialog::HandleLoginBtnClick() {
    constexpr int FramesToReload = 7;
    // If nobody is logged in to the platform, Login() merely asks for that login and returns. The
    // flag must be set by then, so that OnPlatformLogin() goes on to connect.
    CLoginManager::GetInstance()->SetAutoLogin(true);
    SetReloadAllTexturesState(true);
    GetGameApplication()->ReloadTexturesIn(FramesToReload);
    LoginGame();
}

void CLoginDialog::LoginGame() {
    if (m_server.host.empty()) return TellThatThereIsNoServer();
    CLoginManager* login = CLoginManager::GetInstance();
    login->SetServerInfo(m_server);
    login->Login();
}

void CLoginDialog::HandleSelectServersBtnClick() {
    if (m_server.name.empty()) return TellThatThereIsNoServer();
    // This dialog is hidden only when the list has opened, or the player would be left without
    // either. CSelectServers::Choose() shows it again with the chosen server.
    if (CLoginManager::GetInstance()->ToServerChoose(m_server.name)) SetVisible(false);
}

// After a login from here, the player stays on this screen: the game does not connect by itself.
void CLoginDialog::HandleChangeAccountBtnClick() {
    // Both calls report to androidOnLogin(), from where CLoginManager::OnPlatformLogin() puts the
    // new name into this dialog.
    const ChannelPlatformInterface& channel = GetChannelPlatformInterface();
    CLoginManager::GetInstance()->SetAutoLogin(false);
    (channel.IsLogined() ? channel.ChangeAccount : channel.Login)(androidOnLogin);
}
