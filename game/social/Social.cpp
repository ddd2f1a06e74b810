/*
 * Routes server messages about friends, mail, chat and invite codes to the dialogs that show them.
 * The lists live in static members of those dialogs, so they can be filled before a dialog exists.
 * BindSocialMessages() pairs the handlers with their message types, and ForgetSocialLists()
 * empties the static lists again.
 */
#include "game/social/Social.h"

#include "game/home/CMessagetipsDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/social/CInputidDlg.h"
#include "game/social/CLookDlg.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "game/social/CNewEmailDlg.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

void KeepFriends(const friends::SFriendList& list) {
    CMsglistDlg::m_vecFriInfo.assign(list.friends.begin(), list.friends.end());
}

void KeepInvitations(const friends::SImBy& list) {
    CMsglistDlg::m_vecInvMsg.assign(list.invitations.begin(), list.invitations.end());
}

void KeepMail(const msg::SReplySysMsg& mail) {
    CNewEmailDlg::AddSysMsgs(mail.messages);
}

void ForgetMail(const msg::SClearSysMsgResult&) {
    CNewEmailDlg::DelAllMsg();
}

// The notice itself is not stored: it only makes the mail dialog and the top bar update themselves
// if they are open.
void MarkNewMail(const msg::SNotifyNewSysMsg&) {
    IfOpen(&CNewEmailDlg::Refresh);
    IfOpen(&CTopControlDialog::ShowMsgFree, true);
}

void CloseInviteCode(const SInviteName&) {
    // This return keeps CSettingView from being sent while the dialog is open; the request goes
    // out only when there is no dialog to close.
    if (CInputidDlg* const dialog = CInputidDlg::m_sSingletonDlg) return dialog->CloseWnd();
    SendToServer(CSettingView());
}

}  // namespace

std::vector<MessageBinding> BindSocialMessages() {
    return {onMessage<msg::SSendChatMsg>(CNewChatDlg::AddChatMsgs),
            onMessage<friends::SFriendList>(KeepFriends),
            onMessage<friends::SImBy>(KeepInvitations),
            onMessage<msg::SReplySysMsg>(KeepMail),
            onMessage<msg::SClearSysMsgResult>(ForgetMail),
            onMessage<msg::SNotifyNewSysMsg>(MarkNewMail),
            OpensWith<CWatchRole>(&CLookDlg::InitData),
            onMessage<SInviteName>(CloseInviteCode)};
}

void ForgetSocialLists() {
    CNewChatDlg::m_vecChatMsg.clear();
    CNewEmailDlg::m_vecSysMsg.clear();
    CMsglistDlg::m_vecFriInfo.clear();
    CMsglistDlg::m_vecInvMsg.clear();
    CMsglistDlg::m_vecSysMsg.clear();
    CMsglistDlg::m_vecChatMsg.clear();
    CMessagetipsDlg::m_vecMsgs.clear();
}

bool OfferReturnKey() {
    CMsglistDlg* const list = CMsglistDlg::m_sSingletonDlg;
    // The key is taken only on the Friends tab. With another tab, or no dialog, false leaves the
    // key to the caller.
    if (!list || list->GetTab() != CMsglistDlg::Friends) return false;
    list->SendMsg();
    return true;
}
