#pragma once

#include "game/shell/login/ServerList.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

// The list of servers, with two in each row. A tap on one leads back to the login dialog.
class CSelectServers : public CSingletonDialog<CSelectServers> {
public:
    CSelectServers();
    GUI::String GetLayoutFileName() const override { return "selectserver.layout"; }

    void SetLastSelectServer(const std::wstring& name);  // offered above the list

protected:
    void OnCreate() override;

private:
    class ServerSelectItemUnit;

    void Choose(const std::wstring& name);

    std::vector<ServerUnit> m_vecServers;
    std::wstring m_lastServer;
    ItemUnitPane m_pane;
};
