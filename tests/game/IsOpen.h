#pragma once

// For tables of the screens that buttons lead to: {"mail/button", IsOpen<CMailDlg>}.
template <class Dialog> bool IsOpen() {
    return Dialog::m_sSingletonDlg;
}
