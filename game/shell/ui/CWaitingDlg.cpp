#include "game/shell/ui/CWaitingDlg.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/Window.h"

CWaitingDlg::CWaitingDlg() {
    m_iStyle = DS_PERMANENT;  // who gives an order may be led to another page before its reply
    m_eBGMusic = MUSIC_NONE;
    m_bShowDropEffect = false;
}

void CWaitingDlg::OnCreate() {
    CDialog::OnCreate();
    m_pWindow->setAlwaysOnTop(true);
    m_pWindow->setTopMost(true);  // it also covers the button that connects again
    m_pWindow->setAlpha(0);
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CWaitingDlg::ShowWhenLate);
}

// Most replies come within a few frames, and what is shown for those flashes.
void CWaitingDlg::ShowWhenLate(const GUI::UpdateEventArgs& e) {
    constexpr float Late = 0.3f;
    const bool wasLate = m_seconds > Late;
    m_seconds += e.d_timeSinceLastFrame;
    if (wasLate || m_seconds <= Late) return;
    m_pWindow->setAlpha(1);
    CGameUImanager::GetInstance()->AddUIEffect(GetWindow(), L"geffect/ui/horse");
}
