#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The game master's console.
class CGMDialog : public CSingletonDialog<CGMDialog> {
public:
    GUI::String GetLayoutFileName() const override { return "gm.layout"; }
};
