#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// The bar through which notices run.
class CMessagetipsDlg : public CSingletonDialog<CMessagetipsDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "messagetips.layout"; }

    static inline std::vector<std::wstring> m_vecMsgs;  // of the server, oldest first
};
