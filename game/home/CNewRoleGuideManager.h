#pragma once

#include <list>
#include <set>
#include <string>
#include <vector>

#include "game/shell/CSingleton.h"
#include "GUI/include/Event.h"
#include "GUI/include/Rect.h"
#include "GUI/include/WindowRef.h"
#include "protocols/Handlers.h"

namespace Vendrake {
class IEffect;
}

// Leads a new player from button to button. Screens offer their steps; see
// game/home/shared/Guide.h. The steps are the records of task::carroweffect. There are two kinds:
//
// - A dialog: the camp's adviser speaks, a ring marks the window to press, and touches elsewhere
//   are ignored until there are too many of them. Only one dialog is active at a time.
// - A hint: a spark runs round a window until the window is pressed.
//
// A step counts as finished as soon as it appears. It is then reported to the server, if its number
// fits into the message. So each role sees such a step once, unless a lost connection has
// interrupted the guide. The other steps may appear again after the next login. The server's list
// of finished steps replaces the manager by a new one.
class CNewRoleGuideManager : public CSingleton<CNewRoleGuideManager> {
public:
    ~CNewRoleGuideManager();  // removes all steps from the screen

    // Also true while some features of the game are hidden. A step that is meant for lower levels
    // than the role's counts as finished from this call on.
    bool isGuideFinish(int step);
    void SetGuideState(int step, bool finished);  // a finished step stays finished
    void SendGuideFinish(int step);

    // Starts the step in place of the active one, if `step` - 1 is finished and `step` is not.
    void StartGuideOrg(int step, GUI::Window* dialog, GUI::Window* target);
    // A dialog waits while another one is active or its windows cannot be seen. A hint whose window
    // cannot be seen is dropped.
    void StartGuide(int step, GUI::Window* highlight, GUI::Window* click);
    void StartGuide(int step);  // with the windows that its record names
    void AddToWaitingList(int step);
    void RemoveFromWaitingList(int step) { m_listWaiting.remove(step); }

    void FinishGuide();                     // finishes the active step
    void FinishGuide(GUI::Window* window);  // finishes the step on this window
    void ClearCurGuide();                   // like FinishGuide(), but never offers to share
    void FailGuide();                       // for when the active step's window has gone

    // Called when the connection is lost. Remembers the active step, or else the next one. The next
    // manager continues at the home screen, with the button that leads to this step.
    void Interrupt();
    int GetInterruptedStep() const { return m_interruptedStep; }  // 0: not interrupted
    void GoOnFrom(int step);

    void Run(float seconds);  // called each frame in the world while the game is connected
    // While the game is connected, gets each input message before the windows. True keeps the
    // message from them.
    bool FilterTouch(unsigned message, int x, int y);
    static bool IsMovement(unsigned message);  // whether a finger that is down has moved

    // The windows that the step's record names; null when there is none.
    static GUI::Window* GetGuideClickWnd(int step);
    static GUI::Window* GetGuideHighLightWnd(int step);

    // These describe the steps on the screen. For any other step or window, the result is null, an
    // empty rectangle or -1.
    int GetCurGuideID() const { return m_iCurGuideID; }  // 0 for none
    GUI::Window* GetGuideDialog(int step) const;
    GUI::Rect GetHighLightRect(int step) const;
    GUI::Rect GetClickRect(int step) const;
    GUI::Rect GetHighLightRectByWnd(const GUI::Window* window) const;
    int GetGuideIDByHighLightWnd(const GUI::Window* window) const;
    bool isClickInRect(int x, int y) const;
    bool CheckTargetWindow() const;  // whether the active step's window can still be pressed

    void ShowLockEffect();

    bool m_bServerStateGot = false;
    bool m_bShareGuideDone = false;
    // An effect over the window to press; null unless other code sets it. Released when the active
    // step ends.
    Vendrake::IEffect* m_pLockEffect = nullptr;

private:
    // A step on the screen.
    struct GuideInf {
        void Measure();

        int id = 0;
        GUI::WindowRef<> dialog;  // null for a hint
        GUI::WindowRef<> highlight;
        GUI::WindowRef<> click;
        GUI::Rect highlightRect;
        GUI::Rect clickRect;
        Vendrake::IEffect* spark = nullptr;  // null for a dialog
        float seconds = 0;                   // since it appeared
        std::list<GUI::Event::ScopedConnection> presses;
    };

    const GuideInf* Find(int step) const;
    bool Admit(int step);
    void Activate(int step, GUI::Window* highlight, GUI::Window* click);
    void AddGuideToWindow(int step, GUI::Window* highlight, GUI::Window* click,
                          const std::wstring& text, int layout);
    void Raise(GUI::Window* window);
    void PlaceRing(const GuideInf& shown);
    void ReleaseRing();
    void Drop(int step);

    void StartHint(int step);
    static void AddParticalEffect(GuideInf& hint);
    static void UpdateGuidePaticleEffect(const GuideInf& hint);
    static void RemoveGuidePaticleEffect(const GuideInf& hint);

    std::set<int> m_finished;
    int m_interruptedStep = 0;
    std::list<int> m_listWaiting;
    std::list<GuideInf> m_listGuideInf;
    // The windows that StartGuide() was given last for a dialog, while no other one was active.
    GUI::WindowRef<> m_pGuideHighLightWnd;
    GUI::WindowRef<> m_pGuideClickWnd;

    // The active step.
    int m_iCurGuideID = 0;
    std::vector<GUI::WindowRef<>> m_raised;  // windows that stay in front until the step ends
    Vendrake::IEffect* m_pRingEffect = nullptr;
    int m_iMissCount = 0;
    bool m_bPressed = false;  // the last touch began on the step's window
    bool m_bTaps = false;     // this touch has not moved too far for a tap
    GUI::Vector2 m_pressPoint;
};

// Takes over the server's list of finished steps.
std::vector<dravel::gsp::MessageBinding> BindGuideMessages();
