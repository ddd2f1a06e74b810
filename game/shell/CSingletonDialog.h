#pragma once

#include <memory>
#include <utility>

#include "game/shell/CDialog.h"

// The one instance of a dialog class.
//
//     class CMailDlg : public CSingletonDialog<CMailDlg> {
//     public:
//         GUI::String GetLayoutFileName() const override { return "mail.layout"; }
//         void OnCreate() override;   // CDialog::OnCreate(), then find and subscribe to the
//         windows
//     };
//
//     CMailDlg::GetSingletonDialogAndShowIt();
template <class T> class CSingletonDialog : public CDialog {
public:
    // Null when the dialog could not be built.
    static T* GetSingletonDialogAndShowIt() {
        if (!m_sSingletonDlg) return GetSingletonDialog();
        m_sSingletonDlg->SetVisible(true);
        return m_sSingletonDlg;
    }

    static T* GetSingletonDialog() {
        if (!m_sSingletonDlg) {
            m_sSingletonDlg = new T;
            m_sSingletonDlg->Open();
        }
        return m_sSingletonDlg;
    }

    // Ends the instance, not its window: that is OnClose().
    static void CloseDialog() {
        if (T* dialog = std::exchange(m_sSingletonDlg, nullptr))
            Retire(std::unique_ptr<CWindowHandler>(dialog));
    }

    void DestroyDialog() override {
        if (m_sSingletonDlg == this) CloseDialog();
    }

    static inline T* m_sSingletonDlg = nullptr;  // null while it is not open
};
