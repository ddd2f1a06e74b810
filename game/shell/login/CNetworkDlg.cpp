#include "game/shell/login/CNetworkDlg.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginManager.h"
#include "GUI/include/Window.h"

CNetworkDlg::CNetworkDlg() {
    m_iStyle = StylePermanent;
    m_eBGMusic = MusicNone;
}

void CNetworkDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("network/image/", &CNetworkDlg::HandleNetwork_image_BtnClicked);
    m_pWindow->setAlwaysOnTop(true);
    // Keeps this dialog above most dialogs that open later, such as the result of a battle.
    m_pWindow->setTopMost(true);
}

void CNetworkDlg::HandleNetwork_image_BtnClicked() {
    CLoginManager& login = *CLoginManager::GetInstance();
    login.LogoutPlatform();
    login.SetAutoLogin(true);
    login.Login();
}
