#include "game/shell/ui/CWaitingDlg.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/Window.h"

CWaitingDlg::CWaitingDlg() {
    m_iStyle = 0;
    m_eBGMusic = MUSIC_NONE;
    m_bOpensByItself = true;
}

void CWaitingDlg::OnCreate() {
    CDialog::OnCreate();
    m_pWindow->setAlwaysOnTop(true);
    m_pWindow->setTopMost(true);  // it also covers the button that connects again
    CGameUImanager::GetInstance()->AddUIEffect(GetWindow(), L"geffect/ui/horse");
}
