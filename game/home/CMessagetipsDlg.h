#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// The bar in which notices scroll, one at a time: those of the server, or a random tip when there
// are none. Its times are those of the server's clock. The first notice opens the bar.
class CMessagetipsDlg : public CSingletonDialog<CMessagetipsDlg> {
public:
    enum EMsgTipState { TipIdle, TipStart, TipScroll, TipFade };

    CMessagetipsDlg();
    GUI::String GetLayoutFileName() const override { return "messagetips.layout"; }

    static void openMsg();
    static void closeMsg();
    // Called each frame while isOpenSysMessage is true, except in the game's first frames.
    static void Run();
    static void ChangeState(EMsgTipState state);
    // Scrolls the text through the bar. Its tags are parsed, as in the texts of the tables.
    static void ShowText(const std::wstring& text);
    void SetText(const std::wstring& text);

    static inline bool isOpenSysMessage = false;
    // Waiting notices of the server, oldest first.
    static inline std::vector<std::wstring> m_vecMsgs;

protected:
    void OnCreate() override;

private:
    static void ShowNext();
    static void LoadTips();
    void Animate(int64_t elapsed);

    static inline std::vector<std::wstring> m_locMsgs;
    static inline EMsgTipState m_nCurState = TipIdle;
    static inline int64_t m_iBeginStateTime = 0;

    GUI::Window* m_pTextWnd = nullptr;
    GUI::Window* m_pTipsWnd = nullptr;
};
