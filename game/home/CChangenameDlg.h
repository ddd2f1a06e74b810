#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Changes the role's name, which uses up an item of the backpack.
class CChangenameDlg : public CSingletonDialog<CChangenameDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "randomname2.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleChangename_okBtnClicked();
    void HandleChangename_closeBtnClicked();
    void HandleChangename_chooseBtnClicked();
};

// Tells the player whether the server has accepted the new name, even if the dialog has been
// closed.
std::vector<dravel::gsp::MessageBinding> BindChangenameMessages();
