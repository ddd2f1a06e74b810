#include "game/shell/ui/CWaitingDlg.h"

#include "engine/effects/IEffect.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/Colour.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"

CWaitingDlg::CWaitingDlg() {
    m_iStyle = StylePermanent;  // who gives an order may be led to another page before its reply
    m_eBGMusic = MusicNone;
    m_bShowDropEffect = false;
}

void CWaitingDlg::OnCreate() {
    CDialog::OnCreate();
    // With a modal layout it has hidden all other windows, which would flash with each order.
    if (m_pWindow->getModalState())
        GUI::System::getSingleton().getGUISheet()->SetAllChildAlphaButModal(1);
    m_pWindow->setAlwaysOnTop(true);
    m_pWindow->setTopMost(true);  // it also covers the button that connects again
    m_pWindow->setAlpha(0);
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CWaitingDlg::ShowWhenLate);
}

// Most replies come soon, and what is shown for those flashes. So it fades in when one is late.
void CWaitingDlg::ShowWhenLate(const GUI::UpdateEventArgs& e) {
    constexpr float Late = 0.3f;
    constexpr float FadeTime = 0.5f;
    m_seconds += e.d_timeSinceLastFrame;
    if (m_seconds <= Late || m_pWindow->getAlpha() == 1) return;
    m_pWindow->setAlpha((m_seconds - Late) / FadeTime);

    CGameUImanager& ui = *CGameUImanager::GetInstance();
    if (!ui.IsWindowHaveEffect(GetWindow())) ui.AddUIEffect(GetWindow(), L"geffect/ui/horse");
    const GUI::colour faded(1, 1, 1, m_pWindow->getAlpha());
    for (Vendrake::IEffect* effect : ui.getUIEffectsByWindow(GetWindow()))
        effect->SetVertexColor(faded.getARGB());
}
