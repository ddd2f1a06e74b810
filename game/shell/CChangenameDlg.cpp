/*
 * Lets the player type a new name for the role, checks it and sends it to the server, whose answer
 * ends the dialog with a tip.
 */
#include "game/shell/CChangenameDlg.h"

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameUImanager.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/RoleName.h"
#include "GUI/include/elements/Editbox.h"
#include "protocols/Role.h"
#include "util/MessageText.h"

namespace {

constexpr const char* NameBox = "randomname2/name";
constexpr int ChangedMessage = 388;
constexpr int SameNameMessage = 391;
constexpr int BadNameMessage = 145;

void showTip(int message) {
    CGameUImanager::GetInstance()->AddMessageTip(StringCover::getMessageString(message));
}

const std::wstring& currentName() {
    return CMainRoleDataManager::GetInstance()->GetRoleDetail().roleName;
}

}  // namespace

void CChangenameDlg::OnCreate() {
    CDialog::OnCreate();
    On(&CChangenameDlg::OnAnswer);
    OnClick("randomname2/ok", &CChangenameDlg::HandleChangename_okBtnClicked);
    OnClick("randomname2/quxiao", &CChangenameDlg::OnClose);
    PrepareNameBox(*Child<GUI::Editbox>(NameBox));
    Child(NameBox)->setText(currentName());
}

void CChangenameDlg::HandleChangename_okBtnClicked() {
    dravel::gsp::CChangeName request;
    request.name = Text(NameBox);
    // A rejected name returns before DetachIME() below, so the player can go on typing.
    if (!CheckRoleName(request.name)) return;
    // The present name is not worth a request: a tip answers at once, and the dialog stays open.
    if (request.name == currentName())
        showTip(SameNameMessage);
    else
        SendToServer(request);
    CGameUImanager::GetInstance()->DetachIME();
}

void CChangenameDlg::OnAnswer(const dravel::gsp::SChangeName& answer) {
    // Any result other than 1 is shown as a bad name, and the dialog closes in both cases.
    showTip(answer.result == 1 ? ChangedMessage : BadNameMessage);
    OnClose();
}
