#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The checklist of ways to grow stronger, each with its shortcut.
class CBianQiangDlg : public CSingletonDialog<CBianQiangDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "bianqiang.layout"; }

    // Marks for news.
    void OnSetShowLianwuchang(bool shown);
    void OnSetShowSuibian(bool shown);
    void OnSetShowZhanmo(bool shown);
};
