#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Gives the role in the world a new name, against an item of its bag.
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

// Tells the player the answer, whether the dialog is still open or not.
std::vector<dravel::gsp::MessageBinding> BindChangenameMessages();
