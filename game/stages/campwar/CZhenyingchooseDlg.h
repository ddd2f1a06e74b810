#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class Checkbox;
}

// Lets the player choose one of three factions. Nothing opens the dialog, and it sends no requests.
class CZhenyingchooseDlg : public CSingletonDialog<CZhenyingchooseDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenyingchoose.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleCheckStateChanged(GUI::Checkbox* changed);

    std::vector<GUI::Checkbox*> m_boxes;
};
