#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// The bar through which notices run, one at a time: those of the server, and a random tip when none
// waits. It goes by the server's clock, and opens by itself with the first line.
class CMessagetipsDlg : public CSingletonDialog<CMessagetipsDlg> {
public:
    enum EMsgTipState { TipIdle, TipStart, TipScroll, TipFade };

    CMessagetipsDlg();
    GUI::String GetLayoutFileName() const override { return "messagetips.layout"; }

    static void openMsg();
    static void closeMsg();
    static void Run();  // each frame while isOpenSysMessage
    static void ChangeState(EMsgTipState state);
    // It begins its way through the bar. As in the tables, its tags count.
    static void ShowText(const std::wstring& text);
    void SetText(const std::wstring& text);

    static inline bool isOpenSysMessage = false;
    static inline std::vector<std::wstring> m_vecMsgs;  // of the server, oldest first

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
