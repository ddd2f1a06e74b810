// Effects on windows: the object that holds them, and the functions of CGameUImanager for them.
#include "game/shell/ui/CUIRenderEffect.h"

#include <algorithm>

#include "engine/effects/IEffect.h"
#include "engine/IEngine.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderTarget.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"

namespace {

Vendrake::CPOINT Pixel(const GUI::Vector2& point) {
    return {GUI::toWhole<int>(point.d_x), GUI::toWhole<int>(point.d_y)};
}

// Null when the window has no render effect, or one of another class.
CUIRenderEffect* HolderOf(GUI::Window* window) {
    return dynamic_cast<CUIRenderEffect*>(window->getGeometryBuffer().getRenderEffect());
}

// Looks the holder up when the event arrives, so the subscription keeps no pointer to it.
bool OnWndMove(const GUI::EventArgs& e) {
    GUI::Window* const window = static_cast<const GUI::WindowEventArgs&>(e).window;
    if (CUIRenderEffect* holder = HolderOf(window)) holder->MoveTo(window->GetScreenPosOfCenter());
    return true;
}

// To be called only when HolderOf() finds nothing: a second call would replace the holder and
// subscribe OnWndMove() again.
CUIRenderEffect& AddHolder(GUI::Window* window) {
    auto* const holder = new CUIRenderEffect;
    window->getGeometryBuffer().setRenderEffect(holder);
    window->subscribeEvent(GUI::Window::EventScreenAreaChange, GUI::SubscriberSlot(OnWndMove));
    return *holder;
}

}  // namespace

// --- The holder of a window's effects

void CUIRenderEffect::Remove(Vendrake::IEffect* effect) {
    const auto found = std::find(m_vecEffects.begin(), m_vecEffects.end(), effect);
    // An effect that is not held here is ignored, so removing it twice releases it only once.
    if (found == m_vecEffects.end()) return;
    m_vecEffects.erase(found);
    Vendrake::GetEngine()->ReleaseEffect(effect);
}

void CUIRenderEffect::Clear() {
    while (!m_vecEffects.empty()) Remove(m_vecEffects.back());
}

// Gives all effects the same point, so the offsets passed to AddUIEffect() are lost.
void CUIRenderEffect::MoveTo(const GUI::Vector2& point) {
    for (Vendrake::IEffect* effect : m_vecEffects) effect->SetLocation(Pixel(point));
}

void CUIRenderEffect::Draw() {
    // Counts down because Remove() erases from the list. If effect 1 of 0 to 2 has stopped, effect
    // 2 moves to place 1, but it has been checked already. A stopped effect thus stays in the list
    // until the next drawing.
    for (size_t i = m_vecEffects.size(); i-- > 0;)
        if (m_vecEffects[i]->GetPlayState() == Vendrake::EFFECT_STOPPED) Remove(m_vecEffects[i]);
    for (Vendrake::IEffect* effect : m_vecEffects) Vendrake::GetEngine()->DrawEffect(effect);
}

void CUIRenderEffect::performPostRenderFunctions() {
    // With no effects, the user interface's drawing is not interrupted.
    if (!m_vecEffects.empty()) DrawAmongWindows([this] { Draw(); });
}

// The interface's rendering has to end before the engine draws and begin again afterwards. Then
// the default root's target is the active one, whichever was active before.
void DrawAmongWindows(const std::function<void()>& draw) {
    GUI::Renderer& renderer = GUI::System::getSingleton().getRenderer();
    renderer.endRendering();
    draw();
    renderer.beginRendering();
    renderer.getDefaultRenderingRoot().getRenderTarget().activate();
}

// --- The user-interface manager's operations on effects

CUIRenderEffect* CGameUImanager::FindEffects(GUI::Window* window) const {
    // A null window stands for the whole screen. For a window without a holder the result is null.
    return window ? HolderOf(window) : m_pScreenEffect.get();
}

// Places the effect in the middle of the window or, with an offset, that far from the window's top
// left corner. When `window` is null, the same holds for the screen. If the window moves later, its
// effects jump to its middle.
Vendrake::IEffect* CGameUImanager::AddUIEffect(GUI::Window* window, const std::wstring& name,
                                               bool withoutNotifier, int dx, int dy,
                                               Vendrake::IEffectNotify* notifier, float scaleX,
                                               float scaleY) {
    // Static, because effects do not own their notifier and may outlive this call.
    static CUIEffectNotify endsAfterOnePass;
    Vendrake::IEffect* const effect = Vendrake::GetEngine()->CreateEffect(name, false);
    if (!effect) return nullptr;

    const GUI::Vector2 offset{float(dx), float(dy)};
    // A zero offset means the middle, so (0, 0) cannot ask for the corner. For a window at (100,
    // 50), an offset of (10, 0) gives (110, 50).
    if (offset == GUI::Vector2())
        effect->SetLocation(Pixel((window ? window : m_pRootWnd)->GetScreenPosOfCenter()));
    else
        effect->SetLocation(Pixel(window ? window->GetScreenPos() + offset : offset));
    // Zero for both keeps the effect's own scale. If one is set, the other is passed on as well,
    // even when it is 0.
    if (scaleX != 0 || scaleY != 0) effect->SetScale(scaleX, scaleY);
    // withoutNotifier wins over a given notifier. Such an effect is not stopped here after its
    // first pass.
    if (!withoutNotifier) effect->AddNotify(notifier ? notifier : &endsAfterOnePass);

    // The first effect on a window creates its holder; later ones share it. For a null window
    // m_pScreenEffect must exist, because AddHolder() uses the window.
    CUIRenderEffect* const holder = FindEffects(window);
    (holder ? *holder : AddHolder(window)).Add(effect);
    return effect;
}

// The empty holder stays on the window, and the next AddUIEffect() uses it again.
void CGameUImanager::RemoveUIEffect(GUI::Window* window) {
    if (CUIRenderEffect* holder = FindEffects(window)) holder->Clear();
}

void CGameUImanager::RemoveUIEffect(GUI::Window* window, Vendrake::IEffect* effect) {
    if (CUIRenderEffect* holder = FindEffects(window)) holder->Remove(effect);
}

// Returns a copy of the list, so the caller may remove effects while going through it.
std::vector<Vendrake::IEffect*> CGameUImanager::getUIEffectsByWindow(GUI::Window* window) const {
    const CUIRenderEffect* const holder = FindEffects(window);
    return holder ? holder->GetEffects() : std::vector<Vendrake::IEffect*>();
}

bool CGameUImanager::IsWindowHaveEffect(GUI::Window* window) const {
    return !getUIEffectsByWindow(window).empty();
}

bool CGameUImanager::OnWndUpdata(const GUI::EventArgs& e) {
    static_cast<const GUI::WindowEventArgs&>(e).window->invalidate();
    return true;
}
