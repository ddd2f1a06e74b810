#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The world's chat.
class CNewChatDlg : public CSingletonDialog<CNewChatDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "chat.layout"; }
};
