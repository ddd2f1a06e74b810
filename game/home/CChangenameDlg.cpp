/*
 * Lets the player edit the role's name and sends the new one to the server. After sending, the
 * dialog stays open until the answer arrives, then closes and returns to the backpack whether or
 * not the name was accepted.
 */
#include "game/home/CChangenameDlg.h"

#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/Journey.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/Editbox.h"
#include "protocols/Role.h"

namespace {

constexpr const char* NameBox = "randomname2/name";
constexpr int ChangedMessage = 388;
constexpr int SameNameMessage = 391;

const std::wstring& CurrentName() {
    return MainRole().GetRoleDetail().roleName;
}

void Leave() {
    CChangenameDlg::CloseDialog();
    Show(&CMainPackDlg::InitData, CMainPackDlg::Items);
}

void OnAnswer(const dravel::gsp::SChangeName& answer) {
    // A result of 1 means success; any other value is reported as a bad name.
    CGameUImanager::GetInstance()->AddMessageTip(answer.result == 1 ? ChangedMessage
                                                                    : BadNameMessage);
    // Tested first, so an answer that comes after the dialog was closed shows its tip but does not
    // open the backpack.
    if (CChangenameDlg::m_sSingletonDlg &&
        GetJourney().TakeAnswer({dravel::gsp::CChangeName::TYPE}))
        Leave();
}

}  // namespace

void CChangenameDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("randomname2/ok", &CChangenameDlg::HandleChangename_okBtnClicked);
    OnClick("randomname2/quxiao", &CChangenameDlg::HandleChangename_closeBtnClicked);
    OnClick("randomname2/choose", &CChangenameDlg::HandleChangename_chooseBtnClicked);
    Child("randomname2/choose")->hide();
    PrepareNameBox(*Child<GUI::Editbox>(NameBox));
    Child(NameBox)->setText(CurrentName());
}

void CChangenameDlg::HandleChangename_okBtnClicked() {
    dravel::gsp::CChangeName request;
    request.name = Text(NameBox);
    // Leaves the input method attached, so the player can go on correcting the name.
    if (!CheckRoleName(request.name)) return;
    // An unchanged name is caught here and not sent, since a change uses up an item.
    if (request.name == CurrentName())
        CGameUImanager::GetInstance()->AddMessageTip(SameNameMessage);
    else
        SendAndWait<dravel::gsp::SChangeName>(request);
    CGameUImanager::GetInstance()->DetachIME();
}

void CChangenameDlg::HandleChangename_closeBtnClicked() {
    // Closes this dialog, so what follows uses the UI manager and no member.
    Leave();
    CGameUImanager::GetInstance()->DetachIME();
}

void CChangenameDlg::HandleChangename_chooseBtnClicked() {
    SetRandomName(*Child<GUI::Editbox>(NameBox));
}

std::vector<dravel::gsp::MessageBinding> BindChangenameMessages() {
    return {dravel::gsp::onMessage<dravel::gsp::SChangeName>(OnAnswer)};
}
