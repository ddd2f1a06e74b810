/*
 * Shows the role's letters and asks the server for them on opening. The static functions change
 * the stored list and redraw it if the dialog is open. Clearing sends a request and leaves the
 * list alone until DelAllMsg() is called.
 */
#include "game/social/CNewEmailDlg.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"

using namespace dravel::gsp;

void CNewEmailDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("email/emailcase/clear", &CNewEmailDlg::HandleOnClearall);
    OnClick("email/emailcase/back", &CNewEmailDlg::HandleMsglistOnBack);
    m_list.SetPane(Child("email/emailcase/case/msglist"));
    SendToServer(msg::CRequestSysMsg());
    IfOpen(&CTopControlDialog::ShowMsgFree, false);
}

void CNewEmailDlg::AddSysMsgs(const std::list<msg::SysMsg>& letters) {
    AddLetters(m_vecSysMsg, letters);
    IfOpen(&CNewEmailDlg::Refresh);
}

void CNewEmailDlg::DelAllMsg() {
    m_vecSysMsg.clear();
    IfOpen(&CNewEmailDlg::Refresh);
}

void CNewEmailDlg::RefreshAllMsg() {
    m_list.Fill<CMailitem>(m_vecSysMsg, [this](int index) { DelSysMsg(index); });
}

void CNewEmailDlg::DelSysMsg(int index) {
    // A new drawing gives the remaining rows their new positions; after a failed deletion the rows
    // still match the list.
    if (DeleteLetter(m_vecSysMsg, index)) Refresh();
}

void CNewEmailDlg::HandleOnClearall() {
    SendToServer(msg::CClearSysMsg());
}

void CNewEmailDlg::HandleMsglistOnBack() {
    // Home is also the way back for FromElsewhere and FromHome.
    EMainControlPageType page = PageHome;
    if (m_iEnterWay == FromStage) page = PageCampaign;
    if (m_iEnterWay == FromLadder) page = PageLadder;
    IfOpen(&CMainControlDlg::SelectMainPage, page);
}
