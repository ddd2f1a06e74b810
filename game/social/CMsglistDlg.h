#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Friends, invitations and private messages.
class CMsglistDlg : public CSingletonDialog<CMsglistDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "msglist.layout"; }
};
