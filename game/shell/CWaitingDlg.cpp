/*
 * Sets up the cover that is shown during a wait: a window kept above the others, with an effect
 * added.
 */
#include "game/shell/CWaitingDlg.h"

#include "game/shell/CGameUImanager.h"
#include "game/shell/CSoundManager.h"
#include "GUI/include/Window.h"

CWaitingDlg::CWaitingDlg() {
    m_iStyle = 0;
    m_eBGMusic = MUSIC_NONE;
}

void CWaitingDlg::OnCreate() {
    CDialog::OnCreate();
    m_pWindow->setAlwaysOnTop(true);
    CGameUImanager::GetInstance()->AddUIEffect(GetWindow(), L"geffect/ui/horse");
}
