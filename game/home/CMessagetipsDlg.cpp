/*
 * Drives a one-line ticker as a small state machine, which Run() advances. An idle bar takes its
 * next text in ShowNext(); ShowText() then starts it, and Animate() leads it through scroll and
 * fade back to idle. State, queue and clock are static, so they outlive the dialog, and after a
 * bar is destroyed in mid-line the next text begins.
 */
#include "game/home/CMessagetipsDlg.h"

#include <algorithm>
#include <random>
#include <utility>

#include "config/message.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/Window.h"

namespace {

constexpr int64_t StartX = 640;
constexpr int64_t Distance = 1280;
constexpr int64_t ScrollTime = 17000;
constexpr int64_t FadeTime = 300;

int64_t Now() {
    return MainRole().GetRoleDetail().serverTime;
}

}  // namespace

CMessagetipsDlg::CMessagetipsDlg() {
    m_iStyle = StylePermanent;
    m_bShowDropEffect = false;
    m_eBGMusic = MusicNone;
}

void CMessagetipsDlg::OnCreate() {
    CDialog::OnCreate();
    m_pTextWnd = Child("MessageTips/Text");
    m_pTipsWnd = Child("MessageTips");
    m_pTipsWnd->setAlwaysOnTop(true);
    m_pTipsWnd->setTopMost(true);  // in front even of windows that the new players' guide raises
}

void CMessagetipsDlg::openMsg() {
    ChangeState(TipIdle);
    isOpenSysMessage = true;
}

void CMessagetipsDlg::closeMsg() {
    isOpenSysMessage = false;
    if (m_sSingletonDlg) m_sSingletonDlg->GetWindow()->setText(GUI::String());
}

void CMessagetipsDlg::ChangeState(EMsgTipState state) {
    m_nCurState = state;
    m_iBeginStateTime = Now();
}

// The bar is shown, but not activated: the player may be typing.
void CMessagetipsDlg::ShowText(const std::wstring& text) {
    CMessagetipsDlg* const bar = GetSingletonDialog();
    if (!bar) return closeMsg();
    bar->SetText(text);
    // The bar stays transparent until Animate() has put the text at its starting place, so the new
    // text is not seen where the old one stopped.
    bar->m_pTipsWnd->setAlpha(0);
    bar->GetWindow()->show();
    ChangeState(TipStart);
}

void CMessagetipsDlg::SetText(const std::wstring& text) {
    SetTaggedText(m_pTextWnd, text);
}

void CMessagetipsDlg::Run() {
    if (!CMainRoleDataManager::GetInstance()) return;
    // A battle hides the bar, so the line stands still meanwhile.
    const int64_t passed = Now() - std::exchange(m_iRunTime, Now());
    if (GetGameApplication()->GetGameState() == CGameApplication::StateBattle) {
        m_iBeginStateTime += passed;
        return;
    }
    if (m_nCurState == TipIdle || !m_sSingletonDlg) return ShowNext();
    if (m_nCurState == TipScroll && m_isTip && !m_vecMsgs.empty()) ChangeState(TipFade);
    // The server may set the clock back. Then the present state begins anew.
    m_iBeginStateTime = std::min(m_iBeginStateTime, Now());
    m_sSingletonDlg->Animate(Now() - m_iBeginStateTime);
}

void CMessagetipsDlg::ShowNext() {
    if (m_sSingletonDlg) m_sSingletonDlg->SetVisible(false);
    m_isTip = m_vecMsgs.empty();
    if (!m_vecMsgs.empty()) {
        // The text is passed as a reference to the queue's first element, so that element may be
        // erased only afterwards.
        ShowText(m_vecMsgs.front());
        m_vecMsgs.erase(m_vecMsgs.begin());
        return;
    }
    if (m_locMsgs.empty() && GetGameApplication()->IsXmlBeanReady()) LoadTips();
    if (m_locMsgs.empty()) return;
    // The seed changes once per 1000 units of the clock, so picks closer together than that can
    // give the same tip.
    std::mt19937 random(static_cast<uint32_t>(Now() / 1000));
    ShowText(m_locMsgs[random() % m_locMsgs.size()]);
}

void CMessagetipsDlg::LoadTips() {
    const auto& table = dravel::gsp::message::GetcTishiMessageTableInstance();
    for (const int id : idsOf(table))
        if (id > 0) m_locMsgs.push_back(table.getRecorder(id).msg);
}

void CMessagetipsDlg::Animate(int64_t elapsed) {
    switch (m_nCurState) {
        case TipIdle:
            break;
        case TipStart:
            m_pTextWnd->setXPosition({0, StartX});
            m_pTipsWnd->setAlpha(1);
            ChangeState(TipScroll);
            break;
        case TipScroll: {
            // Multiplying before dividing matters, as these are integers. At 8500 the text has
            // gone 640 pixels and x is 0; at 17000 x is -640.
            const int64_t x = StartX - elapsed * Distance / ScrollTime;
            m_pTextWnd->setXPosition({0, static_cast<float>(x)});
            if (elapsed > ScrollTime) ChangeState(TipFade);
            break;
        }
        case TipFade:
            // The cap keeps alpha from falling below 0 when a frame comes late: 150 gives 0.5, and
            // 400 gives 0.
            m_pTipsWnd->setAlpha(1 - static_cast<float>(std::min(elapsed, FadeTime)) / FadeTime);
            if (elapsed > FadeTime) ChangeState(TipIdle);
            break;
    }
}
