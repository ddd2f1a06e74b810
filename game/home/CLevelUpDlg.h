#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// Tells of the level that the role has reached, and leads to what opens there.
class CLevelUpDlg : public CSingletonDialog<CLevelUpDlg> {
public:
    CLevelUpDlg();
    GUI::String GetLayoutFileName() const override { return "confirm3.layout"; }

    void ComeToFront();  // of a popup that has opened since
    void EndGuide();     // the player may soon close it

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void ShowLevel(int level);
    void OfferClose(const GUI::UpdateEventArgs& e);
    bool HandleConfirm2_case_text_goBtnClicked();
    void HandleConfirm2_querenBtnClicked();

    int m_nGoTo = 0;  // the level record's number for a screen; 0 for none
    float m_secondsWithoutGuide = 0;
};
