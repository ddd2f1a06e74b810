#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class Checkbox;
}

// The former choice among three factions, of which one is always checked. It asks the server
// nothing, and nothing leads to it.
class CZhenyingchooseDlg : public CSingletonDialog<CZhenyingchooseDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenyingchoose.layout"; }

protected:
    void OnCreate() override;

private:
    void HandleCheckStateChanged(GUI::Checkbox* changed);

    std::vector<GUI::Checkbox*> m_boxes;
};
