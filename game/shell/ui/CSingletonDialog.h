#pragma once

#include <memory>

#include "game/shell/ui/CDialog.h"

// The base class of all dialogs. Each dialog class has one instance at most.
//
//     class CMsglistDlg : public CSingletonDialog<CMsglistDlg> {
//     public:
//         GUI::String GetLayoutFileName() const override { return "msglist.layout"; }
//
//     protected:
//         void OnCreate() override;  // calls CDialog::OnCreate(), then sets up the windows
//     };
//
//     CMsglistDlg::GetSingletonDialogAndShowIt();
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

    static void CloseDialog() {
        if (m_sSingletonDlg) m_sSingletonDlg->End();
    }

    static inline T* m_sSingletonDlg = nullptr;  // null before the dialog opens and after it ends

protected:
    void DestroyDialog() override {
        if (m_sSingletonDlg != this) return;
        m_sSingletonDlg = nullptr;
        Retire(std::unique_ptr<CWindowHandler>(this));
    }
};
