#pragma once

#include <string>

#include "game/shell/CNetConnection.h"
#include "game/shell/login/ServerList.h"
#include "game/shell/ui/CSingletonDialog.h"

// The first screen: the platform's account, the chosen server, and the button that logs in.
class CLoginDialog : public CSingletonDialog<CLoginDialog> {
public:
    CLoginDialog();
    GUI::String GetLayoutFileName() const override { return "LoginDialog.layout"; }

    std::wstring GetLoginAccount() const { return Text("logindialog/nameEdit"); }
    void SetLoginAccount(const GUI::String& name);
    void SetSelectServerInfo(const KNRP::CNetConnection::Server& server);
    void LoginGame();  // logs in to the chosen server

    void SetForNewestServer();  // chooses the first server of the list
    // These return an empty text for a server that is not in the list.
    std::string GetHostForServerName(const std::wstring& name) const;
    // Returns the port in the middle of the server's range.
    std::string FindPortBuyHost(const std::wstring& name, const std::string& host) const;

    // Whether this process has looked for the update notes.
    static inline bool m_bShowUpdateInfo = false;

protected:
    void OnCreate() override;

private:
    void InitServerInfo();
    void InitAccountList();

    void HandleLoginBtnClick();
    void HandleSelectServersBtnClick();
    void HandleChangeAccountBtnClick();

    std::vector<ServerUnit> m_vecServers;
    KNRP::CNetConnection::Server m_server;
};
