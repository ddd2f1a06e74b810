#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "game/shell/CNetConnection.h"
#include "game/shell/CSingleton.h"
#include "protocols/Handlers.h"
#include "protocols/Role.h"

// Leads from the login screen into the world: through the platform's account, the connection to the
// game server and the choice of a role. After a lost connection, the player returns to the world in
// the same way.
class CLoginManager : public CSingleton<CLoginManager> {
public:
    CLoginManager();
    ~CLoginManager();

    void ShowLogin();
    // Opens the list of servers. Returns false when that fails.
    bool ToServerChoose(const std::wstring& lastServer);
    // Sets the server for Login(), and stores its name and host in the settings.
    void SetServerInfo(const KNRP::CNetConnection::Server& server);
    void SetAccount(const std::string& account, const std::string& session);

    // Connects to the game server with the platform's account. When nobody is logged in to the
    // platform, it first asks the platform for a login. The game then connects only if both
    // SetAutoLogin() and the result of the login allow it.
    void Login();
    void SetAutoLogin(bool follows) { m_bAutoLogin = follows; }
    void OnPlatformLogin(int code);
    void Logout();
    void LogoutPlatform();  // leaves the platform's account only; the connection stays
    // Returns to the login, unless the game itself has asked for the logout.
    void OnPlatformLogout();

    void LoginGS();  // asks for the list of roles; called when the server has accepted the account
    void EnterWorldWith(int64_t roleId, int seconds);

    bool IsChoosingRole() const;

    void Draw();  // draws the background behind the login and the choice of a role

    KNRP::CNetConnection* GetNetConnection() const { return m_pNetConnection.get(); }
    void SetNetConnection(std::unique_ptr<KNRP::CNetConnection> connection) {
        m_pNetConnection = std::move(connection);
    }

private:
    void OnRoleList(const dravel::gsp::SRoleList& list);
    void OnCreateRole(const dravel::gsp::SCreateRole& answer);
    void EnterWorld(const dravel::gsp::SEnterWorld& answer);

    std::unique_ptr<KNRP::CNetConnection> m_pNetConnection;
    KNRP::CNetConnection::Server m_server;
    bool m_bAutoLogin = false;
    // The times, in seconds of platform::Clock, of the logouts by the game itself that the platform
    // has not reported yet.
    std::deque<double> m_ownLogouts;
    std::vector<dravel::gsp::MessageBinding> m_handlers;
};

extern "C" {
// The platform calls these.
void androidOnLogin(void* context, int32_t code);  // after a login or a change of account
void androidOnLogout(void* context);               // after a logout
}
