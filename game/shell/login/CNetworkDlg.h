#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Covers everything after the connection to the world is lost, until the role is back or has to be
// chosen again. Its button connects again.
class CNetworkDlg : public CSingletonDialog<CNetworkDlg> {
public:
    CNetworkDlg();
    GUI::String GetLayoutFileName() const override { return "network.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleNetwork_image_BtnClicked();
};
