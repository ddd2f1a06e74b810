#include "game/shell/ui/CGameUImanager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/EngineInput.h"
#include "engine/IEngine.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/ui/CDialog.h"
#include "game/shell/ui/CGUIIMEDelegate.h"
#include "game/shell/ui/CIconManager.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/ScriptModule.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "util/CFileUtil.h"
#include "util/PlatformWeiboAdapter.h"

namespace {

constexpr int MaxEmotionID = 49;

GUI::Size DisplaySize() {
    if (const GUI::System* system = GUI::System::getSingletonPtr())
        return system->getRenderer().getDisplaySize();
    return {float(g_adapter.GetLogicWidth()), float(g_adapter.GetLogicHeight())};
}

void SetResourceGroups(GUI::ResourceProvider& provider) {
    provider.setResourceGroupDirectory("schemes", "/ui/schemes/");
    provider.setResourceGroupDirectory("imagesets", "/ui/imagesets/");
    provider.setResourceGroupDirectory("fonts", "/ui/fonts/");
    provider.setResourceGroupDirectory("lua_scripts", "/lua_scripts/");
    CGameUImanager::UpdateResourceGroups(1);
    GUI::Imageset::setDefaultResourceGroup("imagesets");
    GUI::Font::setDefaultResourceGroup("fonts");
    GUI::Scheme::setDefaultResourceGroup("schemes");
    GUI::WidgetLookManager::setDefaultResourceGroup("looknfeel");
    GUI::WindowManager::setDefaultResourceGroup("layouts");
    GUI::ScriptModule::setDefaultResourceGroup("lua_scripts");
}

void SetDefaults(GUI::System& system) {
    system.setDefaultMouseCursor("component", "Mouse");
    system.setDefaultTooltip("GameLook/Tooltip");
    system.setDefaultCompnenttip("GameLook/CompnentTip");
    const GUI::Imageset& images = GUI::ImagesetManager::getSingleton().get("component");
    GUI::FontManager::getSingleton().d_underlineImage = &images.getImage("UnderLine");
    system.setMouseOnFlagImage(&images.getImage("TextBrush"));
    system.setDefaultFont("simhei-12");
    system.setMaxEmotionID(MaxEmotionID);
}

// Lets the pointer follow a finger into the border around the game. If it stopped at the edge, each
// further touch would count as a movement from there.
void LetPointerLeaveGame() {
    constexpr float Room = 10000;  // logical units on each side, wider than any border
    const GUI::URect area({0, -Room}, {0, -Room}, {1, Room}, {1, Room});
    GUI::MouseCursor::getSingleton().setUnifiedConstraintArea(&area);
}

GUI::Window* CreateRoot(const GUI::String& name) {
    GUI::Window* const root =
        GUI::WindowManager::getSingleton().createWindow("DefaultWindow", name);
    const GUI::Rect area = CGameUImanager::GetDialogRect();
    root->setArea({0, area.d_left}, {0, area.d_top}, {0, area.getWidth()}, {0, area.getHeight()});
    root->setMousePassThroughEnabled(true);
    root->setDistributesCapturedInputs(true);
    return root;
}

bool PointsAt(std::initializer_list<const char*> types) {
    const GUI::Window* const window = GUI::System::getSingleton().getTargetWindow(
        GUI::MouseCursor::getSingleton().getPosition(), false);
    return window && std::find(types.begin(), types.end(), window->getType()) != types.end();
}

bool PressIfOneOf(std::initializer_list<const char*> types) {
    return PointsAt(types) && GUI::System::getSingleton().injectMouseButtonDown(GUI::LeftButton);
}

}  // namespace

CGameUImanager* CGameUImanager::m_pInstance = nullptr;

CGameUImanager::CGameUImanager() = default;
CGameUImanager::~CGameUImanager() {
    UnInitGameUI();
}

CGameUImanager* CGameUImanager::GetInstance() {
    return m_pInstance;
}

void CGameUImanager::CreateInstance() {
    if (!m_pInstance) m_pInstance = new CGameUImanager;
}

void CGameUImanager::RemoveInstance() {
    delete m_pInstance;
    m_pInstance = nullptr;
}

// --- Start and end

bool CGameUImanager::InitGameUI() {
    if (!Vendrake::GetEngine()->GetEngineLayer()) return false;
    m_pRenderer = GUI::Engine2DRenderer::bootstrapSystem();
    m_pResourceProvider = std::make_unique<GUI::PFSResourceProvider>();
    const std::string log = CFileUtil::MakePath(CFileUtil::GetRootDir().c_str(), "GUI.log");
    GUI::System& system = GUI::System::create(*m_pRenderer, m_pResourceProvider.get(), nullptr,
                                              nullptr, nullptr, "", GUI::fromUtf8(log));
    system.setAdapter(&g_adapter);
    m_pRenderer->setDisplaySize(
        {float(g_adapter.GetLogicWidth()), float(g_adapter.GetLogicHeight())});
    GUI::Logger::getSingleton().setLoggingLevel(GUI::Errors);

    SetResourceGroups(*m_pResourceProvider);
    GUI::SchemeManager::getSingleton().create("GameLook.scheme");
    SetDefaults(system);
    LetPointerLeaveGame();
    m_pIMEDelegate = std::make_unique<CGUIIMEDelegate>();
    m_pScreenEffect = std::make_unique<CUIRenderEffect>();
    system.d_PlayUISoundFunc = PlayUISound;
    system.d_ClickEditAreaFunc = [](const GUI::String& text) {
        if (m_pInstance) m_pInstance->AttachIME(text);
    };
    m_pRootWnd = CreateRoot("root_wnd");
    system.setGUISheet(m_pRootWnd);
    m_pBattleRootWnd = CreateRoot("root_wnd_battle");
    CIconManager::NewInstance();
    m_bGUIInited = true;
    return true;
}

void CGameUImanager::UnInitGameUI() {
    OnExitGameToSelectRole();
    DeleteRetired();
    m_bGUIInited = false;
    CIconManager::RemoveInstance();
    GUI::System::destroy();
    m_pRootWnd = m_pBattleRootWnd = nullptr;
    m_pIMEDelegate.reset();
    m_pScreenEffect.reset();
    m_pResourceProvider.reset();
    m_pRenderer.reset();
}

// The camps share their layouts and looks in pairs: 1 and 2, 3 and 4, 5 and 6.
void CGameUImanager::UpdateResourceGroups(int camp) {
    if (camp < 1 || camp > 6) return;
    const std::string variant = std::to_string((camp + 1) / 2) + "/";
    GUI::ResourceProvider& provider = *GUI::System::getSingleton().getResourceProvider();
    provider.setResourceGroupDirectory("layouts", "/ui/layouts" + variant);
    provider.setResourceGroupDirectory("looknfeel", "/ui/looknfeel" + variant);
    GUI::ItemCell::SetCountry(camp);
}

// --- Each frame

void CGameUImanager::Run(int, int delta) {
    constexpr float Millisecond = 0.001f;
    if (!m_bGUIInited) return;
    GUI::System::getSingleton().injectTimePulse(float(delta) * Millisecond);
    m_pIMEDelegate->LeaveWithBox();
}

void CGameUImanager::Draw() {
    // Deletes the dialogs that have ended. renderGUI() deletes their windows afterwards.
    DeleteRetired();
    if (!m_bGUIInited) return;
    GUI::System::getSingleton().renderGUI();
    m_pScreenEffect->Draw();
    if (std::exchange(PlatformWeiboAdapter::screenShot, false)) PlatformWeiboAdapter::cutOutImage();
}

// While a modal window is open, every input except a movement counts as used, so that nothing
// behind the user interface gets it.
bool CGameUImanager::OnWindowsMessage(unsigned detail, unsigned message, int x, int y) {
    if (!m_bGUIInited) return false;
    GUI::System& system = GUI::System::getSingleton();
    const GUI::Vector2 point = PointerFor(message, {float(x), float(y)});
    if (message == Vendrake::INPUT_TOUCH_MOVED) {
        const GUI::Vector2 moved = point - GUI::MouseCursor::getSingleton().getPosition();
        return system.injectMouseMove(moved.d_x, moved.d_y);
    }
    return SendTouch(detail, message, point) || system.getModalTarget();
}

// The pointer follows a drag into the border around the game. But a tap may slip off the edge,
// where the page bar lies, so the pointer stays in the game until the finger has moved too far for
// a tap.
GUI::Vector2 CGameUImanager::PointerFor(unsigned message, const GUI::Vector2& finger) {
    if (message == Vendrake::INPUT_TOUCH_BEGAN) {
        m_pressPoint = finger;
        m_isTap = true;
    }
    if (GUI::Gesture::GUIPanGestureRecognizer::isFar(finger - m_pressPoint)) m_isTap = false;
    if (!m_isTap) return finger;
    const auto [width, height] = DisplaySize();
    return {std::clamp(finger.d_x, 0.f, width - 1), std::clamp(finger.d_y, 0.f, height - 1)};
}

void CGameUImanager::CancelTouch() {
    if (m_bGUIInited) GUI::System::getSingleton().injectTouchCancel();
}

bool CGameUImanager::SendTouch(unsigned detail, unsigned message, const GUI::Vector2& point) {
    GUI::System& system = GUI::System::getSingleton();
    const auto [x, y] = point;
    switch (message) {
        case Vendrake::INPUT_TOUCH_BEGAN:
            GUI::trace("TouchBegin pos=%f, %f\n", x, y);
            system.injectMousePosition(x, y);
            return system.injectMouseButtonDown(GUI::LeftButton);
        case Vendrake::INPUT_TOUCH_ENDED:
            system.injectMousePosition(x, y);
            return system.injectMouseButtonUp(GUI::LeftButton);
        case Vendrake::INPUT_LONG_PRESS:
            system.injectMousePosition(x, y);
            return system.injectLongPress(GUI::LeftButton, int(detail));
        case Vendrake::INPUT_CLICK:  // these follow a touch that the windows have already got
        case Vendrake::INPUT_DOUBLE_CLICK:
            return system.getTargetWindow(point, false) != m_pRootWnd;
        case Vendrake::INPUT_SLIDE:
            return system.injectMouseSlide(int(detail), x, y, 30);
        case Vendrake::INPUT_DRAG:
            return system.injectMouseDrag(int(detail), x, y, 0);
        default:
            return false;
    }
}

// --- Open dialogs

void CGameUImanager::RemoveUIDialog(CDialog& dialog) {
    m_dialogs.erase(std::remove(m_dialogs.begin(), m_dialogs.end(), &dialog), m_dialogs.end());
}

// Calls `step` for each open dialog. A step may end other dialogs, which are then left out.
template <class Step> void CGameUImanager::ForEachDialog(Step step) {
    for (CDialog* dialog : std::vector(m_dialogs))
        if (std::find(m_dialogs.begin(), m_dialogs.end(), dialog) != m_dialogs.end()) step(*dialog);
}

std::vector<CDialog*> CGameUImanager::GetCurShowDlgs() const {
    std::vector<CDialog*> shown;
    for (CDialog* dialog : m_dialogs)
        if (dialog->GetWindow()->isVisible()) shown.push_back(dialog);
    return shown;
}

void CGameUImanager::RemoveAllUIDialog(bool all) {
    ForEachDialog([all](CDialog& dialog) {
        if (all || !(dialog.m_iStyle & StylePermanent)) dialog.OnClose();
    });
}

void CGameUImanager::ClearAllUIDialogEnterWay() {
    for (CDialog* dialog : m_dialogs)
        if (!(dialog->m_iStyle & StylePermanent)) dialog->m_iEnterWay = 0;
}

bool CGameUImanager::RefreshDlgsWhenReconnect() {
    bool refreshed = false;
    ForEachDialog([&refreshed](CDialog& dialog) {
        if (!dialog.m_bRefreshWhenReconnect) return;
        dialog.RefreshWhenReconnect();
        refreshed = true;
    });
    return refreshed;
}

void CGameUImanager::CloseDlgsWhenReconnect() {
    ForEachDialog([](CDialog& dialog) {
        if (dialog.m_bRefreshWhenReconnect || dialog.m_iStyle & StylePermanent) return;
        dialog.m_iEnterWay = 0;
        dialog.OnClose();
    });
}

void CGameUImanager::OnExitGameToSelectRole() {
    DetachIME();
    ForEachDialog([](CDialog& dialog) {
        dialog.GetWindow()->setSoundEnabled(false);
        dialog.m_iEnterWay = 0;
        dialog.End();
    });
    if (m_pRootWnd) m_pRootWnd->cleanupChildren();
    if (m_pScreenEffect) m_pScreenEffect->Clear();
}

void CGameUImanager::OnExitGameToLogin() {
    OnExitGameToSelectRole();
    CLoginDialog::GetSingletonDialog();
}

void CGameUImanager::CheckToolTips(float x, float y, CDialog* dialog) {
    if (!dialog || !dialog->IsVisible()) return;
    const GUI::Window* const own = dialog->GetWindow();
    const GUI::Window* const hit = GUI::System::getSingleton().getTargetWindow({x, y}, true);
    if (!hit || (hit != own && !hit->isAncestor(own))) dialog->OnClose();
}

// --- Windows and sounds

void CGameUImanager::AddWndToRootWindow(GUI::Window* window) {
    if (m_pRootWnd) m_pRootWnd->addChildWindow(window);
}

unsigned HandleUIPlaySound(const GUI::String& name) {
    CSoundManager* const sounds = CSoundManager::GetInstance();
    return sounds && !name.empty() ? sounds->PlayEffect(std::string("sound/ui/") + name.c_str())
                                   : 0;
}

void CGameUImanager::PlayUISound(const GUI::String& name) {
    HandleUIPlaySound(name);
}

void CGameUImanager::SetGameUIVisible(bool visible) {
    if (!visible) CancelTouch();  // a hidden window would not learn that the finger is lifted
    if (m_pRootWnd) m_pRootWnd->setVisible(visible);
}

GUI::Rect CGameUImanager::GetDialogRect() {
    const auto [width, height] = DisplaySize();
    const float left = std::max(0.f, std::floor((width - m_StandardWidth) / 2));
    const float top = std::max(0.f, std::floor((height - m_StandardHeight) / 2));
    return {left, top, left + std::min(width, m_StandardWidth),
            top + std::min(height, m_StandardHeight)};
}

GUI::Rect CGameUImanager::GetScreenRect() {
    const auto [width, height] = DisplaySize();
    return {0, 0, width, height};
}

bool CGameUImanager::FloatSkillOnMouseButtonDown() {
    return PressIfOneOf({"GameLook/SkillBox", "GameLook/ItemCellGeneral"});
}

bool CGameUImanager::FloatItemOnMouseButtonDown() {
    return PointsAt({"GameLook/TabButton"}) ||
           PressIfOneOf({"GameLook/ItemCellGeneral", "GameLook/ItemCell"});
}

// --- Typed text

void CGameUImanager::AttachIME(const GUI::String& text) {
    if (!m_pIMEDelegate) return;
    m_pIMEDelegate->setInputText(text.c_str());
    m_pIMEDelegate->attachWithIME();
}

void CGameUImanager::DetachIME() {
    if (m_pIMEDelegate && m_pIMEDelegate->detachWithIME()) m_pIMEDelegate->setInputText(nullptr);
}

void CGameUImanager::InjectChar(const char* utf8) {
    if (m_bGUIInited && utf8) GUI::System::getSingleton().injectChar(GUI::fromUtf8(utf8));
}

void CGameUImanager::OnBackSpace() {
    if (m_bGUIInited) GUI::System::getSingleton().injectKeyDown(GUI::Key::Backspace);
}

void CGameUImanager::ChnInjectChar(char16_t unit) {
    if (m_bGUIInited) GUI::System::getSingleton().injectChar(GUI::utf32(unit));
}

float CGameUImanager::GetCurEditBoxBottom() const {
    if (!m_bGUIInited) return 0;
    const GUI::Window* const box = GUI::System::getSingleton().getKeyboardTargetWindow();
    return box ? box->GetScreenPos().d_y + box->getPixelSize().d_height : 0;
}
