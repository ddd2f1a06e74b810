#pragma once

#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CSingletonDialog.h"

// Asks for an account and its password, for platforms without a login of their own.
class CLoginAccountDialog : public CSingletonDialog<CLoginAccountDialog> {
public:
    CLoginAccountDialog();
    GUI::String GetLayoutFileName() const override { return "loginname.layout"; }

    void SetServer(const KNRP::CNetConnection::Server& server) { m_server = server; }

protected:
    void OnCreate() override;

private:
    void InitAccount();  // as it was stored
    void HandleLogin();
    void HandleCancel();

    KNRP::CNetConnection::Server m_server;
};
