#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Offers to reconnect when the connection is lost in the world, or while a role is chosen or
// created. Closes when a role enters the world, or when the player has to choose or create one.
class CNetworkDlg : public CSingletonDialog<CNetworkDlg> {
public:
    CNetworkDlg();
    GUI::String GetLayoutFileName() const override { return "network.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleNetwork_image_BtnClicked();
};
