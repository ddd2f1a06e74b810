/*
 * Keeps the lines of the world's chat and shows them in a read-only box. Opening the dialog enters
 * the channel and closing it leaves again. Arriving lines are stored first and then drawn if the
 * dialog is open.
 */
#include "game/social/CNewChatDlg.h"

#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/social/ChatLines.h"
#include "game/social/CTypeinDlg.h"
#include "GUI/include/elements/RichEditbox.h"

using namespace dravel::gsp;

namespace {

constexpr const char* SpeakButton = "chat/chatcase/case/fayan";
constexpr int8_t LinesAskedFor = 50;
constexpr ChatColours Colours{0xFFFF4500, 0xFF00688B};

}  // namespace

void CNewChatDlg::OnCreate() {
    CDialog::OnCreate();
    m_pHistory = Child<GUI::RichEditbox>("chat/chatcase/case/msglist");
    m_pHistory->setReadOnly(true);
    m_pHistory->SetSrollBarLockTime(30);  // seconds
    OnClick(SpeakButton, &CNewChatDlg::HandleSendMsg);
    Child(SpeakButton)->setAlwaysOnTop(true);

    msg::CEnterChat request;
    request.extra = LinesAskedFor;
    SendToServer(request);
    // Drops lines from an earlier visit. A new dialog has m_iShown at 0, which matches the empty
    // list.
    m_vecChatMsg.clear();
}

void CNewChatDlg::DestroyDialog() {
    // Only the current dialog may go on, so a repeated call does not leave the channel twice.
    if (m_sSingletonDlg != this) return;
    CSingletonDialog::DestroyDialog();
    const KNRP::CNetConnection* const connection = GetNetConnection();
    if (connection && connection->IsInWorld()) SendToServer(msg::CLeaveChat());
}

void CNewChatDlg::AddChatMsgs(const msg::SSendChatMsg& news) {
    m_vecChatMsg.insert(m_vecChatMsg.end(), news.messages.begin(), news.messages.end());
    IfOpen(&CNewChatDlg::Refresh);
}

void CNewChatDlg::Refresh() {
    // With three lines shown and five stored, this adds those at 3 and 4.
    for (; m_iShown < m_vecChatMsg.size(); ++m_iShown)
        AppendChatLine(m_pHistory, m_vecChatMsg[m_iShown], Colours);
    m_pHistory->Refresh();
}

void CNewChatDlg::RefreshChat() {
    m_pHistory->SetLockState(false);
    m_pHistory->Clear();
    // The box is empty now, so counting restarts and Refresh() writes all lines.
    m_iShown = 0;
    Refresh();
}

void CNewChatDlg::HandleSendMsg() {
    Show<CTypeinDlg>();
}
