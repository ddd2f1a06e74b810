#pragma once

#include <string>

#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class Editbox;
}

// The first screen: the platform's account, the chosen server, and the button that logs in.
class CLoginDialog : public CSingletonDialog<CLoginDialog> {
public:
    CLoginDialog();
    GUI::String GetLayoutFileName() const override { return "LoginDialog.layout"; }

    std::wstring GetLoginAccount() const { return Text("logindialog/nameEdit"); }
    void SetLoginAccount(const std::wstring& name);
    void SetSelectServerInfo(const KNRP::CNetConnection::Server& server);
    void LoginGame();  // to the chosen server

protected:
    void OnCreate() override;

private:
    void InitServerInfo();
    void InitAccount();

    void HandleLoginBtnClick();
    void HandleSelectServersBtnClick();
    void HandleChangeAccountBtnClick();

    KNRP::CNetConnection::Server m_server;
};
