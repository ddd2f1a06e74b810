#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Changes the name of the role in the world, which costs an item of its bag.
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

// Shows the server's answer, even if the dialog has been closed.
std::vector<dravel::gsp::MessageBinding> BindChangenameMessages();
