#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "GUI/include/Vector2.h"

// The status bar at the top of the screen: the role's name, level, money and stamina. It stays
// while the role is in the world.
class CTopControlDialog : public CSingletonDialog<CTopControlDialog> {
public:
    CTopControlDialog();
    GUI::String GetLayoutFileName() const override { return "topcontrol.layout"; }

    void InitData();                // shows the role's present data
    void ShowInfoWnd(bool shown);   // screens that need the space hide the bar's content
    void ShowMsgFree(bool shown);   // the mark for mail
    void ShowChengjiu(bool shown);  // the mark for achievements
    void showNewGuide();
    void onSetProgress(float ratio);  // fills the ring of experience from the bottom

    // The game calls none of these.
    void HandleCreateEffectEnd() { showNewGuide(); }
    void HandleClickedHuodong();
    void HandleClickedXinlu();
    void Refresh() {}
    void onSetXinluGuide() {}
    void OnSetShowHuodong(bool) {}
    void OnSetShowXinlu(bool) {}

protected:
    void OnCreate() override;

private:
    void PrepareFills();
    void ShowStamina();
    void ShowHead();

    void HandleClickedKuang();
    void HandleClickedMail();
    void HandleClickedSetting();
    void onAddtiClk();
    bool HandleBodyClicked() { return true; }

    GUI::Window* m_pHead = nullptr;
    GUI::Window* m_pRingClip = nullptr;
    GUI::Window* m_pRing = nullptr;
    GUI::Window* m_pStaminaFill = nullptr;
    // From the layout, in pixels: the position of m_pRingClip, and the x of m_pRing and of
    // m_pStaminaFill.
    GUI::Vector2 m_ringClipOrigin;
    float m_fRingX = 0;
    float m_fStaminaFillX = 0;
};
