#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Stands above everything when the connection is lost in the game, until the role has come back.
class CNetworkDlg : public CSingletonDialog<CNetworkDlg> {
public:
    CNetworkDlg();
    GUI::String GetLayoutFileName() const override { return "network.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleNetwork_image_BtnClicked();
};
