#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// A notice to read: what is new in the game, or the rules of a part of it.
class CLogininfoDlg : public CSingletonDialog<CLogininfoDlg> {
public:
    CLogininfoDlg();
    GUI::String GetLayoutFileName() const override { return "logininfo.layout"; }

    void SetText(const std::wstring& text);  // as it is
    void RefreshStr(int body, int title);    // two messages, the body with markup

    // What is new, in lines of markup. They are kept, to be shown again.
    static void SetText(const std::vector<std::wstring>& lines);
    void Refresh() { ShowLines(m_vecText); }
    static inline std::vector<std::wstring> m_vecText;

protected:
    void OnCreate() override;

private:
    void ShowLines(const std::vector<std::wstring>& lines);
};
