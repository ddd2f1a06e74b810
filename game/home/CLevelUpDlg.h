#pragma once

#include "game/shell/ui/CSingletonDialog.h"

// The notice of a new level. At some levels, it has a button that leads to what the level opens.
class CLevelUpDlg : public CSingletonDialog<CLevelUpDlg> {
public:
    CLevelUpDlg();
    GUI::String GetLayoutFileName() const override { return "confirm3.layout"; }

    void ComeToFront();  // to be called when another dialog has opened in front of it
    void EndGuide();     // shows the close button a moment later

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void ShowLevel(int level);
    void OfferClose(const GUI::UpdateEventArgs& e);
    bool HandleConfirm2_case_text_goBtnClicked();
    void HandleConfirm2_querenBtnClicked();

    int m_nGoTo = 0;  // number of the screen to which the button leads; 0: none
    float m_secondsWithoutGuide = 0;
};
