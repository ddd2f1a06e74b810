#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// A notice to read: what is new in the game, or the rules of a part of it.
class CLogininfoDlg : public CSingletonDialog<CLogininfoDlg> {
public:
    CLogininfoDlg();
    GUI::String GetLayoutFileName() const override { return "logininfo.layout"; }

    void SetText(const std::wstring& text);  // plain text: markup in it has no effect
    void RefreshStr(int body, int title);  // the numbers of two messages; the body may hold markup

    // Keeps the notes about a new version, as lines of markup, and shows them if the dialog is
    // open. Refresh() shows them again.
    static void SetText(const std::vector<std::wstring>& lines);
    void Refresh() { ShowLines(m_vecText); }
    static inline std::vector<std::wstring> m_vecText;

protected:
    void OnCreate() override;

private:
    void ShowLines(const std::vector<std::wstring>& lines);
};
