#pragma once

#include <string>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class RichEditbox;
}

// Lets the player write the text of a post for his micro-blog.
class CTypeshareDlg : public CSingletonDialog<CTypeshareDlg> {
public:
    CTypeshareDlg() { m_iStyle = StylePermanent; }
    GUI::String GetLayoutFileName() const override { return "typeshare.layout"; }

    enum Subject { Beauty = 1, GuideEnd, Hero, Troop, Ladder };

    // Requests a screenshot. The dialog opens when the picture is ready. The parameter is filled
    // into the proposed text.
    static void Share(Subject subject, const std::wstring& parameter);
    void initView();  // proposes a text for the shared subject

    void handleEditTextChange();
    void HandleTypeshare_case_enterBtnClicked();
    void HandleTypeshare_case_cancelBtnClicked();

protected:
    void OnCreate() override;

private:
    GUI::RichEditbox* m_pEdit = nullptr;
};
