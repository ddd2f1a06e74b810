#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// A notice to read: what is new in the game, or the rules of a part of it.
class CLogininfoDlg : public CSingletonDialog<CLogininfoDlg> {
public:
    CLogininfoDlg();
    GUI::String GetLayoutFileName() const override { return "logininfo.layout"; }

    void SetText(const std::wstring& text);                // as it is
    void SetText(const std::vector<std::wstring>& lines);  // of markup
    void RefreshStr(int body, int title);                  // two messages, the body with markup

protected:
    void OnCreate() override;
};
