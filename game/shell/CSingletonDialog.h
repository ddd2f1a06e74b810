#pragma once

#include <memory>

#include "game/shell/CDialog.h"

// Keeps a closed dialog until the frame has been drawn, when none of its handlers runs any more.
void RetireDialog(std::unique_ptr<CDialog> dialog);

// The one instance of a dialog class.
//
//     class CMailDlg : public CSingletonDialog<CMailDlg> {
//     public:
//         GUI::String GetLayoutFileName() const override { return "mail.layout"; }
//         void OnCreate();   // CDialog::OnCreate(), then find the children and subscribe to them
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
            Build([] { m_sSingletonDlg->OnCreate(); });
        }
        return m_sSingletonDlg;
    }

    // Ends the instance, not its window: that is OnClose().
    static void CloseDialog() {
        if (T* dialog = std::exchange(m_sSingletonDlg, nullptr))
            RetireDialog(std::unique_ptr<CDialog>(dialog));
    }

    void DestroyDialog() override { CloseDialog(); }

    static inline T* m_sSingletonDlg = nullptr;  // null while it is not open

private:
    template <class Step> static void Build(Step create);
};

// Runs a dialog's OnCreate. When it fails, says why once, and answers false.
bool BuildDialog(const CDialog& dialog, void (*create)());

template <class T> template <class Step> void CSingletonDialog<T>::Build(Step create) {
    if (BuildDialog(*m_sSingletonDlg, create) || !m_sSingletonDlg) return;
    m_sSingletonDlg->OnClose();  // what stands of its window
    CloseDialog();               // so that the next tap tries again
}
