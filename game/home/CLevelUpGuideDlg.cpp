/*
 * Points the player at the go button of a level-up notice, then gives way. Each frame raises it to
 * the front again, and touches are filtered here: a tap on the button, or one miss too many,
 * closes it. Its end tells CLevelUpDlg, if still open, to offer the close button.
 */
#include "game/home/CLevelUpGuideDlg.h"

#include "game/home/CLevelUpDlg.h"
#include "game/home/CNewRoleGuideManager.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/RichEditbox.h"

namespace {

// The area of CLevelUpDlg's go button.
constexpr int Left = 460, Right = 600, Top = 550, Bottom = 600;
constexpr int MostMisses = 10;

}  // namespace

CLevelUpGuideDlg::CLevelUpGuideDlg() {
    m_iStyle = StylePermanent;
}

void CLevelUpGuideDlg::OnCreate() {
    CDialog::OnCreate();
    GetWindow()->setAlwaysOnTop(true);
    ShowAdviser(Child("juqing/head"), MainRole().GetRoleDetail().camp);
    m_pRing = CGameUImanager::GetInstance()->AddUIEffect(nullptr, GuideRing, true,
                                                         (Left + Right) / 2, (Top + Bottom) / 2);

    auto* const text = Child<GUI::RichEditbox>("juqing/text");
    text->setReadOnly(true);
    text->Clear();
    AppendRun(text, L"恭喜您升级了，解锁的新的功能，快去看看吧！");
    text->AppendBreak();
    text->Refresh();
    On(MainRole().m_eventFrame, &CLevelUpGuideDlg::Refresh);
}

void CLevelUpGuideDlg::DestroyDialog() {
    CGameUImanager::GetInstance()->RemoveUIEffect(nullptr, m_pRing);
    CSingletonDialog::DestroyDialog();
    IfOpen(&CLevelUpDlg::EndGuide);
}

void CLevelUpGuideDlg::Refresh() {
    KeepInFront(*GetWindow());
}

bool CLevelUpGuideDlg::isClickRect(int x, int y) {
    return x >= Left && x <= Right && y >= Top && y <= Bottom;
}

bool CLevelUpGuideDlg::FilterTouch(unsigned message, int x, int y) {
    if (CNewRoleGuideManager::IsMovement(message)) return true;
    // Ten misses are swallowed; the eleventh closes the dialog and goes on to the windows. A tap
    // inside the area does the same at once, so one tap both ends the guide and reaches the go
    // button.
    if (!isClickRect(x, y) && m_nMissCount++ < MostMisses) return true;
    onMouseUpJuqing();
    return false;
}
