/*
 * Reads an inviter's id from a box for digits and sends it to the server. The button "yes" leaves
 * the dialog open; CloseWnd() is what closes it.
 */
#include "game/social/CInputidDlg.h"

#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/Editbox.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

constexpr const char* IdBox = "inputid/case/number";

}  // namespace

void CInputidDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("inputid/no", &CInputidDlg::HandleInputid_noBtnClicked);
    OnClick("inputid/yes", &CInputidDlg::HandleInputid_yesBtnClicked);
    auto* const box = Child<GUI::Editbox>(IdBox);
    box->setText(GUI::String());
    // The pattern keeps signs and letters away from stringToInt64(), but it also accepts an empty
    // box.
    box->setValidationString("\\d*");
}

void CInputidDlg::HandleInputid_yesBtnClicked() {
    CInviteName request;
    request.inviterId = GUI::PropertyHelper::stringToInt64(Child(IdBox)->getText());
    SendAndWait(request);
}

void CInputidDlg::HandleInputid_noBtnClicked() {
    CloseWnd();
}

void CInputidDlg::CloseWnd() {
    // Requests the settings anew, so that the page below shows the current state after this dialog
    // has gone.
    SendToServer(CSettingView());
    CGameUImanager::GetInstance()->DetachIME();
    OnClose();
}
