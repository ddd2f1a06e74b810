#pragma once

#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CSingletonDialog.h"

// Asks for an account and its password. Nothing opens the dialog.
class CLoginAccountDialog : public CSingletonDialog<CLoginAccountDialog> {
public:
    CLoginAccountDialog();
    GUI::String GetLayoutFileName() const override { return "loginname.layout"; }

    void SetServer(const KNRP::CNetConnection::Server& server) { m_server = server; }

protected:
    void OnCreate() override;

private:
    void InitAccount();  // shows the stored account
    void HandleLogin();
    void HandleCancel();

    KNRP::CNetConnection::Server m_server;
};
