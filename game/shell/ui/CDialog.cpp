#include "game/shell/ui/CDialog.h"

#include <algorithm>

#include "engine/core/IRunnable.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/Journey.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/FrameWindow.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/System.h"
#include "platform/Guard.h"

namespace {

constexpr int FromLeft = 2;

bool IsVeil(const GUI::Window& window) {
    const GUI::Size& size = window.getPixelSize();
    return window.isVisible(true) && !window.isMousePassThroughEnabled() &&
           size.d_width >= window.getParentPixelWidth() &&
           size.d_height >= window.getParentPixelHeight();
}

// Brings a page to the front, but keeps popups in front of it. A popup is a window that covers its
// whole parent. Behind the page, it could not be closed, but would still block the status bar and
// the page buttons.
void ActivateBehindPopups(GUI::Window& window) {
    std::vector<GUI::WindowRef<>> popups;
    if (window.getParent() && !IsVeil(window)) {
        const auto& siblings = window.getParent()->getDrawList();
        for (auto at = std::find(siblings.begin(), siblings.end(), &window); at != siblings.end();
             ++at)
            if (IsVeil(**at)) popups.emplace_back(*at);
    }
    window.activate();
    for (const GUI::WindowRef<>& popup : popups)
        if (popup) popup->moveToFront();
}

}  // namespace

// --- Opening and ending a dialog

bool CDialog::Open() {
    const GUI::String layout = GetLayoutFileName();
    GetJourney().BeginDialog(!(m_iStyle & StylePermanent) && !m_bOpensByItself);
    const bool isOpen = platform::guarded(layout.c_str(), [this] { OnCreate(); });
    GetJourney().EndDialog();
    if (!isOpen) End();
    return isOpen;
}

void CDialog::OnCreate(GUI::Window* parent, const GUI::String& prefix) {
    const GUI::String layout = GetLayoutFileName();
    Load(layout, prefix);
    m_pWindow->setEscClose(m_bEscClose);

    if (!(m_iStyle & StyleFree)) {
        if (!parent) parent = GUI::System::getSingleton().getGUISheet();
        if (!parent) throw GUI::InvalidRequestException(layout + " has no root window to lie on");
        parent->addChildWindow(GetWindow());
        if (m_bShowDropEffect && m_iStyle != 0) m_pWindow->setCreateEffectType(FromLeft);
    }
    if (m_iStyle & StyleCentred) m_pWindow->CenterInParent();
    if (m_pWindow->getCreateEffectType() != 0) m_pWindow->BeginCreateEffect();

    Subscribe();
    CGameUImanager* const manager = CGameUImanager::GetInstance();
    if (m_iStyle & StyleCloseOthers) manager->RemoveAllUIDialog(false);
    if (!m_pWindow) throw GUI::InvalidRequestException(layout + " has closed what it lies on");
    manager->AddUIDialog(*this);
    HandleDialogOpen();
    CSoundManager* const sounds = CSoundManager::GetInstance();
    const bool isInBattle = GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
    if (sounds && !isInBattle) sounds->PlayBGMusic(m_eBGMusic);
}

void CDialog::Subscribe() {
    if (GUI::PushButton* const button = GetCloseBtn())
        On(button, GUI::PushButton::EventClicked, &CDialog::OnClose);
    if (m_iStyle & StyleRightClose) {
        On(GetWindow(), GUI::Window::EventMouseButtonDown, &CDialog::HandleRightButtonDown);
        m_pWindow->setDragMoveEnabled(true);
    }
    if (m_iStyle & StyleAutoClose) {
        m_iOpenTime = Vendrake::GetMilliSeconds();
        On(GetWindow(), GUI::Window::EventWindowUpdated, &CDialog::HandleTimePast);
    }
    On(GetWindow(), GUI::Window::EventShown, &CDialog::HandleDialogOpen);
    On(GetWindow(), GUI::Window::EventHidden, &CDialog::HandleDialogClose);
    if (m_pWindow->getCloseEffectType() != 0)
        On(GetWindow(), GUI::Window::EventCloseWndEffectEnd, &CDialog::OnClose);
}

void CDialog::OnClose() {
    if (m_bHideOnClose)
        SetVisible(false);
    else
        End();
}

void CDialog::End() {
    if (m_pWindow)
        Unload();
    else
        DestroyDialog();
}

// The dialog ends with its window, no matter who destroys the window.
void CDialog::OnWindowDestroyed() {
    HandleDialogClose();
    CGameUImanager::GetInstance()->RemoveUIDialog(*this);
    DestroyDialog();
}

// --- Showing and hiding a dialog

void CDialog::HandleDialogOpen() {
    if (m_pWindow->isModalStateAfterShow()) m_pWindow->setModalState(true);
    if (m_pWindow->isSoundEnabled()) CGameUImanager::PlayUISound(m_pWindow->getSoundResource());
}

void CDialog::HandleDialogClose() {
    if (m_pWindow->isSoundEnabled())
        CGameUImanager::PlayUISound(m_pWindow->getCloseSoundResource());
}

bool CDialog::IsVisible() const {
    return m_pWindow && m_pWindow->isVisible(true);
}

void CDialog::SetVisible(bool show) {
    if (!m_pWindow) return;
    if (show && !IsVisible() && m_pWindow->getCreateEffectType() != 0)
        m_pWindow->BeginCreateEffect();
    m_pWindow->setVisible(show);
    if (!show) return;
    // While a finger holds a part of the dialog, the dialog is in front already, and activating it
    // would end the hold.
    const GUI::Window* const held = GUI::Window::getCaptureWindow();
    if (!held || !held->isAncestor(GetWindow())) ActivateBehindPopups(*GetWindow());
    if (m_pWindow->isModalStateAfterShow()) m_pWindow->setModalState(true);
}

// --- Its window

GUI::PushButton* CDialog::GetCloseBtn() const {
    const auto* const frame = dynamic_cast<GUI::FrameWindow*>(GetWindow());
    return frame ? frame->getCloseButton() : nullptr;
}

void CDialog::setEscClose(bool closes) {
    if (m_pWindow) m_pWindow->setEscClose(closes);
}

void CDialog::RemoveWindowEvent() {
    if (!m_pWindow) return;
    m_pWindow->cleanupAllEvent();
    WatchWindow();
}

// --- Handlers of window events

void CDialog::HandleRightButtonDown(const GUI::MouseEventArgs& e) {
    if (e.button == GUI::RightButton && !m_pWindow->getModalState()) OnClose();
}

void CDialog::HandleTimePast() {
    if (Vendrake::GetMilliSeconds() - m_iOpenTime > m_iAutoCloseTime) OnClose();
}
