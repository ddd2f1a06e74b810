/*
 * Sets up a window that stays above the others and whose button logs out of the channel platform,
 * then begins a new login with automatic login switched on.
 */
#include "game/shell/CNetworkDlg.h"

#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CLoginManager.h"
#include "game/shell/CSoundManager.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/Window.h"

CNetworkDlg::CNetworkDlg() {
    m_iStyle = DS_PERMANENT;
    m_eBGMusic = MUSIC_NONE;
}

void CNetworkDlg::OnCreate() {
    // Has to run first, because the child window is looked up next.
    CDialog::OnCreate();
    On(Child("network/image/"), GUI::PushButton::EventClicked, &CNetworkDlg::HandleReconnect);
    m_pWindow->setAlwaysOnTop(true);
}

bool CNetworkDlg::HandleReconnect(const GUI::EventArgs&) {
    GetChannelPlatformInterface().LogoutPlatform();
    CLoginManager::GetInstance()->SetAutoLogin(true);
    CLoginManager::GetInstance()->Login();
    return true;
}
