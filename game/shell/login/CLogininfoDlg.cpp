/*
 * Shows a text to read in a scrolling box, either plain or with markup. Update notes are kept in
 * the static m_vecText, so they can be set without an open dialog and shown later by Refresh().
 * The other texts go straight into the box and are not kept.
 */
#include "game/shell/login/CLogininfoDlg.h"

#include "game/shell/CSoundManager.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/MessageText.h"

CLogininfoDlg::CLogininfoDlg() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CLogininfoDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("baseinfomation/sure", &CLogininfoDlg::OnClose);
}

void CLogininfoDlg::SetText(const std::wstring& text) {
    auto* box = Child<GUI::RichEditbox>("baseinfomation/case/text");
    box->Clear();
    box->AppendText(text);
    box->Refresh();
}

void CLogininfoDlg::SetText(const std::vector<std::wstring>& lines) {
    m_vecText = lines;
    if (m_sSingletonDlg) m_sSingletonDlg->Refresh();
}

// Replaces the whole content, with a break after each line. The return to the top comes after
// Refresh(), once the new text is in place.
void CLogininfoDlg::ShowLines(const std::vector<std::wstring>& lines) {
    auto* box = Child<GUI::RichEditbox>("baseinfomation/case/text");
    box->Clear();
    for (const std::wstring& line : lines) {
        box->AppendParseText(line);
        box->AppendBreak();
    }
    box->Refresh();
    box->HandleTop();
}

// This leaves m_vecText alone, so a later Refresh() replaces the body with the update notes but
// keeps this title.
void CLogininfoDlg::RefreshStr(int body, int title) {
    Child("baseinfomation/case/title")->setText(StringCover::getMessageString(title));
    ShowLines({StringCover::getMessageString(body)});
}
