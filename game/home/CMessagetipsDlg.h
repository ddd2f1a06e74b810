#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

// A bar through which texts scroll, one at a time: the notices of the server, or a random tip when
// there are none. The dialog opens with the first text. The server's clock times the motion.
class CMessagetipsDlg : public CSingletonDialog<CMessagetipsDlg> {
public:
    enum EMsgTipState { TipIdle, TipStart, TipScroll, TipFade };

    CMessagetipsDlg();
    GUI::String GetLayoutFileName() const override { return "messagetips.layout"; }

    static void openMsg();
    static void closeMsg();
    // Called each frame while isOpenSysMessage is true, but not in the first 500 of these frames.
    static void Run();
    static void ChangeState(EMsgTipState state);
    // Scrolls the text through the bar. Tags in it are parsed.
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
    static inline int64_t m_iRunTime = 0;  // when Run() was called last
    static inline bool m_isTip = false;    // the present line is a tip, which gives way to a notice

    GUI::Window* m_pTextWnd = nullptr;
    GUI::Window* m_pTipsWnd = nullptr;
};
