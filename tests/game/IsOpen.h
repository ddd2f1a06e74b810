#pragma once

// For tables of buttons and the screens that they open, such as
// {"setting/case/role", IsOpen<CBaseinfomationDlg>}.
template <class Dialog> bool IsOpen() {
    return Dialog::m_sSingletonDlg;
}
