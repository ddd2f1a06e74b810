/*
 * Offers a random name that the player can edit or replace, and hands an accepted one to the open
 * CInitmilitaryDlg.
 */
#include "game/shell/login/CCreateNameDlg.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/Editbox.h"

namespace {

constexpr const char* NameBox = "randomname/name";

}  // namespace

CCreateNameDlg::CCreateNameDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CCreateNameDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("randomname/ok", &CCreateNameDlg::HandleRandomname_okBtnClicked);
    // Fills the box at once. A caller that already has a name replaces this one through
    // SetCharacterName() after the dialog is created.
    HandleRandomname_chooseBtnClicked();
    PrepareNameBox(*Child<GUI::Editbox>(NameBox));
}

// Shows the name and places the cursor behind it, so that the player can go on typing.
void CCreateNameDlg::SetCharacterName(const std::wstring& name) {
    Child(NameBox)->setText(name);
    Child<GUI::Editbox>(NameBox)->activate();
}

void CCreateNameDlg::HandleRandomname_okBtnClicked() {
    const std::wstring name = Text(NameBox);
    // With a refused name the dialog stays open, and the text remains for the player to correct.
    if (!CheckRoleName(name)) return;
    // The page may be gone by now. Then the name is dropped, and the dialog closes all the same.
    if (auto* creation = CInitmilitaryDlg::m_sSingletonDlg) creation->onSetCharacterName(name);
    CGameUImanager::GetInstance()->DetachIME();
    OnClose();
}

void CCreateNameDlg::HandleRandomname_chooseBtnClicked() {
    SetRandomName(*Child<GUI::Editbox>(NameBox));
}
