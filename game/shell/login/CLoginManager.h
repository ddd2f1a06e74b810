#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "game/shell/CNetConnection.h"
#include "game/shell/CSingleton.h"
#include "protocols/Handlers.h"
#include "protocols/Role.h"

// The way from the login screen into the world: the platform's account, the connection to the game
// server, the role list, and a role that enters. After a lost connection the same way leads back.
class CLoginManager : public CSingleton<CLoginManager> {
public:
    CLoginManager();
    ~CLoginManager();

    void ShowLogin();
    bool ToServerChoose(const std::wstring& lastServer);  // false when the list does not open
    void SetServerInfo(const KNRP::CNetConnection::Server& server);  // and remembers it
    void SetAccount(const std::string& account, const std::string& session);

    // With the platform's account, when it has one; otherwise the platform is asked to log in, and
    // the game follows if it may.
    void Login();
    void SetAutoLogin(bool follows) { m_bAutoLogin = follows; }
    void OnPlatformLogin(int code);
    void Logout();
    void LogoutPlatform();    // the account alone; the connection stays
    void OnPlatformLogout();  // back to the login, unless the game has asked for it itself

    void LoginGS();  // asks for the roles, once the server knows the account
    void EnterWorldWith(int64_t roleId, int seconds);

    bool IsChoosingRole() const;

    void Draw();  // the background of all screens before the world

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
    std::deque<double> m_ownLogouts;  // when the game has asked for each that was not reported yet
    std::vector<dravel::gsp::MessageBinding> m_handlers;
};

extern "C" {
// The platform's answer to a login or a change of account, and its word that the player has left.
void androidOnLogin(void* context, int32_t code);
void androidOnLogout(void* context);
}
