#pragma once

#include <string>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class RichEditbox;
}

// Takes the text that is posted with a screenshot.
class CTypeshareDlg : public CSingletonDialog<CTypeshareDlg> {
public:
    CTypeshareDlg() { m_iStyle = StylePermanent; }
    GUI::String GetLayoutFileName() const override { return "typeshare.layout"; }

    enum Subject { Beauty = 1, GuideEnd, Hero, Troop, Ladder };

    // Has a screenshot taken; the dialog opens when it is there. The parameter goes into its text.
    static void Share(Subject subject, const std::wstring& parameter);
    void initView();  // proposes a text for what is shared

    void handleEditTextChange();
    void HandleTypeshare_case_enterBtnClicked();
    void HandleTypeshare_case_cancelBtnClicked();

protected:
    void OnCreate() override;

private:
    GUI::RichEditbox* m_pEdit = nullptr;
};
