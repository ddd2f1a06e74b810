#include "game/shell/ui/CWaitingDlg.h"

#include "engine/effects/IEffect.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/Colour.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"

CWaitingDlg::CWaitingDlg() {
    // Another page may open before the reply, and must not close this dialog.
    m_iStyle = StylePermanent;
    m_eBGMusic = MusicNone;
    m_bShowDropEffect = false;
}

void CWaitingDlg::OnCreate() {
    CDialog::OnCreate();
    // A modal layout has made the other windows invisible. They are shown again, because otherwise
    // they would flicker with each request.
    if (m_pWindow->getModalState())
        GUI::System::getSingleton().getGUISheet()->SetAllChildAlphaButModal(1);
    m_pWindow->setAlwaysOnTop(true);
    m_pWindow->setTopMost(true);  // covers even the box that offers to reconnect
    m_pWindow->setAlpha(0);
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CWaitingDlg::ShowWhenLate);
}

// Most replies come quickly, and for those the dialog would only flash. So it fades in when a reply
// is late.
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
