#pragma once

#include <list>
#include <memory>
#include <string>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/Rect.h"
#include "GUI/include/String.h"

namespace GUI {
class MessageTip;
enum TipType : int;
class PFSResourceProvider;
class Renderer;
class Window;
}  // namespace GUI
namespace Vendrake {
class IEffect;
class IEffectNotify;
}  // namespace Vendrake

class CDialog;
class CGUIIMEDelegate;
class CUIRenderEffect;

// The game's hold on the user interface: starts it on the engine's layer, hands it touches, time
// and text, draws it each frame with the effects on its windows, and knows every open dialog. One
// instance, made at start-up; main thread only. No CSingleton, which is null while its manager
// ends: the dialogs that end with this one still ask for it.
class CGameUImanager {
public:
    static constexpr float m_StandardWidth = 640;
    static constexpr float m_StandardHeight = 960;

    static CGameUImanager* GetInstance();  // null before start-up has made it, and after the end
    static void CreateInstance();
    static void RemoveInstance();

    // --- Start and end
    bool InitGameUI();
    void UnInitGameUI();

    // --- Each frame
    void Run(int now, int delta);
    void Draw();
    bool OnWindowsMessage(unsigned detail, unsigned message, int x, int y);  // true when taken
    void CancelTouch();

    // --- Open dialogs. Closing one may close others.
    void AddUIDialog(CDialog& dialog) { m_dialogs.push_back(&dialog); }
    void RemoveUIDialog(CDialog& dialog);
    std::vector<CDialog*> GetCurShowDlgs() const;
    void RemoveAllUIDialog(bool all);
    void ClearAllUIDialogEnterWay();
    bool RefreshDlgsWhenReconnect();  // true when there was one to refresh
    void CloseDlgsWhenReconnect();
    void OnExitGameToSelectRole();  // ends them all, without their sounds
    void OnExitGameToLogin();       // and opens the login screen
    // Closes the dialog, if there is one, when the point lies on none of its windows.
    static void CheckToolTips(float x, float y, CDialog* dialog);
    static void CheckNumInputDlg(float x, float y, CDialog* dialog) { CheckToolTips(x, y, dialog); }

    // --- Windows
    GUI::Window* GetRootWindow() const { return m_pRootWnd; }
    GUI::Window* GetBattleRootWindow() const { return m_pBattleRootWnd; }
    void AddWndToRootWindow(GUI::Window* window);
    void SetGameUIVisible(bool visible);
    static GUI::Rect GetDialogRect();            // the game's area of the display
    static GUI::Rect GetScreenRect();            // all of it
    static void UpdateResourceGroups(int camp);  // layouts and looks follow the role's camp
    // Press what lies under the pointer, if a skill or an item can be put there.
    static bool FloatSkillOnMouseButtonDown();
    static bool FloatItemOnMouseButtonDown();

    // --- Sounds, tips and effects
    static void PlayUISound(const GUI::String& name);
    // Nothing while an equal tip floats. Enabled, a tap ends it.
    void AddMessageTip(const std::wstring& text, bool enabled = true);
    void AddMessageTip(int message);              // by its number in the table of messages
    void AddBattleTip(const std::wstring& text);  // a floating tip that is seen over a battle too
    void DrawBattleTip();                         // in place of Draw
    void AddSystemBoard(const std::wstring& text);
    Vendrake::IEffect* AddUIEffect(GUI::Window* window, const std::wstring& effect,
                                   bool withoutNotifier = true, int dx = 0, int dy = 0,
                                   Vendrake::IEffectNotify* notifier = nullptr, float scaleX = 1,
                                   float scaleY = 1);
    void RemoveUIEffect(GUI::Window* window);
    void RemoveUIEffect(GUI::Window* window, Vendrake::IEffect* effect);
    bool IsWindowHaveEffect(GUI::Window* window) const;
    std::vector<Vendrake::IEffect*> getUIEffectsByWindow(GUI::Window* window) const;
    static bool OnWndUpdata(const GUI::EventArgs& e);  // has the event's window drawn anew

    // --- Typed text
    void AttachIME(const GUI::String& text);
    void DetachIME();
    void InjectChar(const char* utf8);
    void OnBackSpace();
    void ChnInjectChar(char16_t unit);
    float GetCurEditBoxBottom() const;  // on the screen; 0 when no window takes typed text

private:
    CGameUImanager();
    ~CGameUImanager();

    bool SendTouch(unsigned detail, unsigned message, const GUI::Vector2& point);
    template <class Step> void ForEachDialog(Step step);
    CUIRenderEffect* FindEffects(GUI::Window* window) const;
    GUI::MessageTip* FindTip(const GUI::String& runs) const;  // of those that float; null for none
    GUI::MessageTip* CreateTip(GUI::TipType type);
    void HandleMessageTipOut(const GUI::WindowEventArgs& e);

    static CGameUImanager* m_pInstance;

    std::unique_ptr<GUI::Renderer> m_pRenderer;
    std::unique_ptr<GUI::PFSResourceProvider> m_pResourceProvider;
    GUI::Window* m_pRootWnd = nullptr;
    GUI::Window* m_pBattleRootWnd = nullptr;
    std::vector<CDialog*> m_dialogs;                // as they were opened
    std::list<GUI::MessageTip*> m_listMessageTips;  // oldest first
    GUI::MessageTip* m_pBattleTip = nullptr;        // one of them
    GUI::MessageTip* m_pSystemBoard = nullptr;
    std::unique_ptr<CGUIIMEDelegate> m_pIMEDelegate;
    std::unique_ptr<CUIRenderEffect> m_pScreenEffect;
    bool m_bGUIInited = false;
};

// Plays a file of "sound/ui/". The answer stops it in CSoundManager::StopEffect; 0 for silence.
unsigned HandleUIPlaySound(const GUI::String& name);
