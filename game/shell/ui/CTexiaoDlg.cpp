/*
 * Plays one effect in the middle of the screen and lets its notifier close the dialog. The effect
 * belongs to the screen, not to this dialog's window; OnEnd() stops it before CloseDialog() ends
 * the dialog.
 */
#include "game/shell/ui/CTexiaoDlg.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "GUI/include/Window.h"

namespace {

// One static object serves all effects, because an effect may outlive the dialog.
class CUIPlayAnimEffectNotify : public CUIEffectNotify {
public:
    void OnEnd(Vendrake::IEffect* effect) override {
        CUIEffectNotify::OnEnd(effect);
        CTexiaoDlg::CloseDialog();
    }
};

}  // namespace

CTexiaoDlg::CTexiaoDlg() {
    m_iStyle = StylePermanent;
    m_eBGMusic = MusicNone;
}

void CTexiaoDlg::OnCreate() {
    CDialog::OnCreate();
    GUI::Window* const screen = Child("texiao");
    screen->setAlwaysOnTop(true);
    screen->setMousePassThroughEnabled(false);
}

Vendrake::IEffect* CTexiaoDlg::PlayTexiaoEffect(const std::wstring& name) {
    static CUIPlayAnimEffectNotify closesAtTheEnd;
    Vendrake::IEffect* const effect =
        CGameUImanager::GetInstance()->AddUIEffect(nullptr, name, false, 0, 0, &closesAtTheEnd);
    // Without an effect, OnEnd() would not come, and the dialog would go on blocking touches.
    if (!effect) End();
    return effect;
}
