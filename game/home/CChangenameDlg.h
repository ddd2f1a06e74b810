#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp {
struct SChangeName;
}

// Gives the role in the world a new name, against an item of its bag.
class CChangenameDlg : public CSingletonDialog<CChangenameDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "randomname2.layout"; }

protected:
    void OnCreate() override;

private:
    void OnAnswer(const dravel::gsp::SChangeName& answer);
    void HandleChangename_okBtnClicked();
};
