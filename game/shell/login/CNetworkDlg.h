#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Covers the other dialogs after the connection is lost in the world or at the choice of a role. It
// closes when the role is in the world again, or has to be chosen again. Its button reconnects.
class CNetworkDlg : public CSingletonDialog<CNetworkDlg> {
public:
    CNetworkDlg();
    GUI::String GetLayoutFileName() const override { return "network.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleNetwork_image_BtnClicked();
};
