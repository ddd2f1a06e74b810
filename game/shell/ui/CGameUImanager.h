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

// Connects the game with the user interface: starts it, passes touches, time and text to it, draws
// it with the effects on its windows, and lists the open dialogs. One instance, made at start-up;
// main thread only. Dialogs still call GetInstance() while the manager is being destroyed. A
// CSingleton would return null then, so the manager is not one.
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
    // True when a window has used the message. While a window is modal, also true for every other
    // message except a movement.
    bool OnWindowsMessage(unsigned detail, unsigned message, int x, int y);
    void CancelTouch();

    // --- Open dialogs. Closing one may close others.
    void AddUIDialog(CDialog& dialog) { m_dialogs.push_back(&dialog); }
    void RemoveUIDialog(CDialog& dialog);
    std::vector<CDialog*> GetCurShowDlgs() const;
    void RemoveAllUIDialog(bool all);
    void ClearAllUIDialogEnterWay();
    bool RefreshDlgsWhenReconnect();  // true when a dialog was refreshed
    void CloseDlgsWhenReconnect();
    void OnExitGameToSelectRole();  // ends all dialogs, without their sounds
    void OnExitGameToLogin();       // ends all dialogs, then opens the login screen
    // Closes the dialog when a touch at this point would reach none of its windows. Does nothing
    // when the dialog is null or hidden.
    static void CheckToolTips(float x, float y, CDialog* dialog);
    static void CheckNumInputDlg(float x, float y, CDialog* dialog) { CheckToolTips(x, y, dialog); }

    // --- Windows
    GUI::Window* GetRootWindow() const { return m_pRootWnd; }
    GUI::Window* GetBattleRootWindow() const { return m_pBattleRootWnd; }
    void AddWndToRootWindow(GUI::Window* window);
    void SetGameUIVisible(bool visible);
    static GUI::Rect GetDialogRect();            // the game's area of the display
    static GUI::Rect GetScreenRect();            // the whole display
    static void UpdateResourceGroups(int camp);  // chooses the layouts and looks of the camp
    // Presses the cell for a skill or a hero that lies under the pointer; false when there is none.
    static bool FloatSkillOnMouseButtonDown();
    // Likewise for the cell of an item or a hero. Over a tab, returns true and presses nothing.
    static bool FloatItemOnMouseButtonDown();

    // --- Sounds, tips and effects
    static void PlayUISound(const GUI::String& name);
    // Shows a tip that floats up. If the same text is still floating, it only stays longer. A tap
    // removes the tip, if `enabled`.
    void AddMessageTip(const std::wstring& text, bool enabled = true);
    void AddMessageTip(int message);  // by its number in the table of messages
    // Shows a floating tip that is visible during a battle, too.
    void AddBattleTip(const std::wstring& text);
    void DrawBattleTip();  // called in a battle, in place of Draw()
    void EndBattleTip();
    void AddSystemBoard(const std::wstring& text);
    Vendrake::IEffect* AddUIEffect(GUI::Window* window, const std::wstring& effect,
                                   bool withoutNotifier = true, int dx = 0, int dy = 0,
                                   Vendrake::IEffectNotify* notifier = nullptr, float scaleX = 1,
                                   float scaleY = 1);
    void RemoveUIEffect(GUI::Window* window);
    void RemoveUIEffect(GUI::Window* window, Vendrake::IEffect* effect);
    bool IsWindowHaveEffect(GUI::Window* window) const;
    std::vector<Vendrake::IEffect*> getUIEffectsByWindow(GUI::Window* window) const;
    static bool OnWndUpdata(const GUI::EventArgs& e);  // redraws the window of the event

    // --- Typed text
    void AttachIME(const GUI::String& text);
    void DetachIME();
    void InjectChar(const char* utf8);
    void OnBackSpace();
    void ChnInjectChar(char16_t unit);
    float GetCurEditBoxBottom() const;  // y in logic coordinates; 0 when no window takes typed text

private:
    CGameUImanager();
    ~CGameUImanager();

    GUI::Vector2 PointerFor(unsigned message, const GUI::Vector2& finger);
    bool SendTouch(unsigned detail, unsigned message, const GUI::Vector2& point);
    template <class Step> void ForEachDialog(Step step);
    CUIRenderEffect* FindEffects(GUI::Window* window) const;
    // The floating tip with this text, or null. `runs` is the text as markup, as the tip stores it.
    GUI::MessageTip* FindTip(const GUI::String& runs) const;
    GUI::MessageTip* CreateTip(GUI::TipType type);
    void HandleMessageTipOut(const GUI::WindowEventArgs& e);

    static CGameUImanager* m_pInstance;

    std::unique_ptr<GUI::Renderer> m_pRenderer;
    std::unique_ptr<GUI::PFSResourceProvider> m_pResourceProvider;
    GUI::Window* m_pRootWnd = nullptr;
    GUI::Window* m_pBattleRootWnd = nullptr;
    std::vector<CDialog*> m_dialogs;                // in the order in which they were opened
    std::list<GUI::MessageTip*> m_listMessageTips;  // oldest first
    GUI::MessageTip* m_pBattleTip = nullptr;        // one of m_listMessageTips
    GUI::MessageTip* m_pSystemBoard = nullptr;
    std::unique_ptr<CGUIIMEDelegate> m_pIMEDelegate;
    std::unique_ptr<CUIRenderEffect> m_pScreenEffect;
    bool m_bGUIInited = false;
    GUI::Vector2 m_pressPoint;  // where the last touch began
    bool m_isTap = false;       // that touch can still be a tap
};

// Plays a file of "sound/ui/". Returns the number with which CSoundManager::StopEffect() stops it,
// or 0 when nothing plays.
unsigned HandleUIPlaySound(const GUI::String& name);
