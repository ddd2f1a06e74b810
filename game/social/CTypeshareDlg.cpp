/*
 * Lets the player edit a text about some subject and share it. Share() stores the subject and its
 * parameter in PlatformWeiboAdapter and has the picture made; initView() later reads them back to
 * propose a text. They have to be stored first, because the dialog may open from elsewhere once
 * the picture is ready.
 */
#include "game/social/CTypeshareDlg.h"

#include "config/task.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/MessageText.h"
#include "util/PlatformWeiboAdapter.h"

namespace {

constexpr int MostLetters = 140;
constexpr int LettersLeftMessage = 407;
constexpr int EmptyMessage = 414;
constexpr int Repost = 1;  // value of msgtype in the table cweiboconfig

// The subject may be unknown: the platform may report a screenshot before anything was shared.
std::vector<std::wstring> ParametersOf(int subject) {
    if (subject < CTypeshareDlg::Beauty || subject > CTypeshareDlg::Ladder) return {};
    // Subjects count from 1 and the array from 0, so subject 1 reads element 0. The check above
    // keeps the index from falling below the array.
    const std::wstring& parameter = PlatformWeiboAdapter::paras[subject - 1];
    if (parameter.empty()) return {};
    return {parameter};
}

}  // namespace

void CTypeshareDlg::Share(Subject subject, const std::wstring& parameter) {
    PlatformWeiboAdapter::weiboType = subject;
    PlatformWeiboAdapter::paras[subject - 1] = parameter;
    PlatformWeiboAdapter::cutOutImage();
    // Opens the dialog here only if the flag is set after the call for the picture.
    if (GetGameApplication()->m_bShareDlgPending) Show(&CTypeshareDlg::initView);
}

void CTypeshareDlg::OnCreate() {
    CDialog::OnCreate();
    GetWindow()->setAlwaysOnTop(true);
    m_pEdit = Child<GUI::RichEditbox>("typeshare/edit");
    m_pEdit->setMaxTextLength(MostLetters);
    On(m_pEdit, GUI::Window::EventTextChanged, &CTypeshareDlg::handleEditTextChange);
    OnClick("typeshare/case/cancel", &CTypeshareDlg::HandleTypeshare_case_cancelBtnClicked);
    OnClick("typeshare/case/enter", &CTypeshareDlg::HandleTypeshare_case_enterBtnClicked);
}

void CTypeshareDlg::initView() {
    const int subject = PlatformWeiboAdapter::weiboType;
    const auto& kind = dravel::gsp::task::GetcweiboconfigTableInstance().getRecorder(subject);
    // The picture is hidden for a repost.
    Child("typeshare/case/chat/editback/image")->setVisible(kind.msgtype != Repost);
    m_pEdit->Clear();
    AppendRun(m_pEdit, StringCover::getMessageString(kind.msgid, ParametersOf(subject)));
    m_pEdit->Refresh();
    m_pEdit->SetCaratEnd();
    // Sets the count for the proposed text directly, without relying on a change event.
    handleEditTextChange();
}

void CTypeshareDlg::handleEditTextChange() {
    // Counts the text without its formatting: 30 letters leave 110.
    const int left = MostLetters - static_cast<int>(m_pEdit->GetPureText().length());
    SetMessage(Child("typeshare/case/chat/editback/text"), LettersLeftMessage,
               {std::to_wstring(left)});
}

void CTypeshareDlg::HandleTypeshare_case_enterBtnClicked() {
    const GUI::String text = m_pEdit->GetPureText();
    if (text.empty()) return ShowTip(EmptyMessage);
    // The text has to be stored before sendWeibo(), which is not given it as an argument.
    PlatformWeiboAdapter::info.assign(text.begin(), text.end());
    GetGameApplication()->sendWeibo();
    CGameUImanager::GetInstance()->DetachIME();
    OnClose();
}

void CTypeshareDlg::HandleTypeshare_case_cancelBtnClicked() {
    OnClose();
    CGameUImanager::GetInstance()->DetachIME();
}
