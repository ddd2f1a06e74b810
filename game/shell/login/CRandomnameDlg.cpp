/*
 * Proposes a random name for a new role, which the player can edit or replace with another
 * proposal. A confirmed name must pass CheckRoleName() before it is handed to CInitmilitaryDlg,
 * where the creation continues.
 */
#include "game/shell/login/CRandomnameDlg.h"

#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/Editbox.h"

namespace {

constexpr const char* NameBox = "randomname/name";

}  // namespace

void CRandomnameDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("randomname/ok", &CRandomnameDlg::HandleRandomname_okBtnClicked);
    OnClick("randomname/choose", &CRandomnameDlg::HandleRandomname_chooseBtnClicked);
    // The handler of the button is called directly, so that the box already holds a proposal when
    // the dialog appears.
    HandleRandomname_chooseBtnClicked();
    PrepareNameBox(*Child<GUI::Editbox>(NameBox));
}

void CRandomnameDlg::HandleRandomname_okBtnClicked() {
    const std::wstring name = Text(NameBox);
    // A rejected name leaves the dialog and its text in place for correction.
    if (!CheckRoleName(name)) return;
    if (auto* creation = CInitmilitaryDlg::GetSingletonDialogAndShowIt())
        creation->onSetCharacterName(name);
    CGameUImanager::GetInstance()->DetachIME();
}

void CRandomnameDlg::HandleRandomname_chooseBtnClicked() {
    SetRandomName(*Child<GUI::Editbox>(NameBox));
}
