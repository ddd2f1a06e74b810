/*
 * Takes one line from the player and sends it to the world's chat or to one role. Init() chooses
 * between them, and the same choice decides which dialog opens afterwards, whether the line was
 * sent or cancelled.
 */
#include "game/social/CTypeinDlg.h"

#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "GUI/include/Window.h"

using namespace dravel::gsp;

namespace {

constexpr const char* EditBox = "typein/edit";
constexpr int EmptyMessage = 195;
constexpr int NotSentMessage = 860;

}  // namespace

void CTypeinDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("typein/case/enter", &CTypeinDlg::HandleTypein_case_enterBtnClicked);
    OnClick("typein/case/cancel", &CTypeinDlg::HandleTypein_case_cancelBtnClicked);
    Child(EditBox)->activate();
    // Attaches the keyboard to the box at once, so the player can type without tapping it.
    // DestroyDialog() detaches it again.
    CGameUImanager::GetInstance()->AttachIME(EditBox);
}

void CTypeinDlg::DestroyDialog() {
    // The null check allows for closing when there is no manager any more.
    if (auto* ui = CGameUImanager::GetInstance()) ui->DetachIME();
    CSingletonDialog::DestroyDialog();
}

void CTypeinDlg::Init(EEnterType type, int64_t target) {
    m_eType = type;
    m_llTarget = target;
}

// A text that cannot be sent, because it is too long or the connection is lost, stays in the box.
void CTypeinDlg::HandleTypein_case_enterBtnClicked() {
    const std::wstring text = Text(EditBox);
    // An empty line gives a tip and keeps the dialog open.
    if (text.empty()) return ShowTip(EmptyMessage);
    if (!Send(text)) return ShowTip(NotSentMessage);
    GoBack();
}

void CTypeinDlg::HandleTypein_case_cancelBtnClicked() {
    GoBack();
}

bool CTypeinDlg::Send(const std::wstring& text) const {
    // The world's chat needs no target, so m_llTarget matters for private messages alone.
    if (m_eType == WorldChat) {
        msg::CSendChatMsg line;
        line.text = text;
        return SendToServer(line);
    }
    friends::CSendMsg letter;
    letter.roleId = m_llTarget;
    letter.text = text;
    return SendToServer(letter);
}

// Each of these dialogs closes this one when it opens.
void CTypeinDlg::GoBack() const {
    if (m_eType == WorldChat)
        Show<CNewChatDlg>();
    else
        Show(&CMsglistDlg::SelectTab, CMsglistDlg::Friends);
}
