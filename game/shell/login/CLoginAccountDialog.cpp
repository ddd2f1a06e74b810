/*
 * Lets the player type an account and a password, starting from the values stored in the settings.
 * SetServer() must supply a server first, because the login button does nothing while its host is
 * empty. A login hands the server and the typed values to CLoginManager, which stores them and
 * starts the connection, while cancelling leads back to CLoginDialog.
 */
#include "game/shell/login/CLoginAccountDialog.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/login/StoredSecret.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/Editbox.h"
#include "util/CIniManager.h"

namespace {

constexpr const char* AccountBox = "loginname/back/top/email";
constexpr const char* PasswordBox = "loginname/back/top/key";

std::string StoredValue(const std::string& name) {
    std::string value;
    CIniManager().GetValueByName("Account", name, value);
    return value;
}

}  // namespace

CLoginAccountDialog::CLoginAccountDialog() {
    m_eBGMusic = MusicLogin;
    m_bShowDropEffect = false;
}

void CLoginAccountDialog::OnCreate() {
    CDialog::OnCreate();
    OnClick("loginname/back/mid/login", &CLoginAccountDialog::HandleLogin);
    OnClick("loginname/back/mid/cansel", &CLoginAccountDialog::HandleCancel);
    InitAccount();
}

void CLoginAccountDialog::InitAccount() {
    // Masking comes first, so that the stored password is not put into an unmasked box.
    Child<GUI::Editbox>(PasswordBox)->setTextMasked(true);
    Child(AccountBox)->setText(GUI::fromUtf8(StoredValue("LastAccount")));
    // CLoginManager::SetAccount() writes this entry through EncryptSecret(), so it has to be
    // decrypted before it is shown.
    Child(PasswordBox)->setText(GUI::fromUtf8(DecryptSecret(StoredValue("LastPassword"))));
}

// An empty box or a missing server leaves the dialog as it is, without a message. The server and
// the automatic login must be set before Login(): it returns without connecting when the manager's
// server has no host, and if the platform has to ask for a login first, the flag lets
// OnPlatformLogin() continue afterwards.
void CLoginAccountDialog::HandleLogin() {
    const std::string account = Child(AccountBox)->getText().c_str();
    const std::string password = Child(PasswordBox)->getText().c_str();
    if (account.empty() || password.empty() || m_server.host.empty()) return;
    CGameUImanager::GetInstance()->DetachIME();
    CLoginManager* login = CLoginManager::GetInstance();
    login->SetServerInfo(m_server);
    login->SetAccount(account, password);
    login->SetAutoLogin(true);
    login->Login();
}

void CLoginAccountDialog::HandleCancel() {
    CLoginDialog::GetSingletonDialogAndShowIt();
    OnClose();
}
