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
// game/home/shared/Guide.h. The steps are the records of task::carroweffect, and of two kinds:
//
// - A dialog: the camp's adviser speaks, a ring marks the window to press, and touches elsewhere
//   are kept away until the player insists. One of them is active at a time.
// - A hint: a spark that runs round a window until it is pressed.
//
// A step is shown once for each role: it counts as finished, and the server is told so, from the
// moment it appears. Made at start-up, and anew when the server tells which steps are finished.
class CNewRoleGuideManager : public CSingleton<CNewRoleGuideManager> {
public:
    ~CNewRoleGuideManager();  // takes all steps off the screen

    // A step for lower levels than the role's is finished by this question.
    bool isGuideFinish(int step);
    void SetGuideState(int step, bool finished);  // one that is finished stays so
    void SendGuideFinish(int step);

    // In place of the active step, if the one before it is finished.
    void StartGuideOrg(int step, GUI::Window* dialog, GUI::Window* target);
    // It waits while another one is active, or its windows cannot be seen.
    void StartGuide(int step, GUI::Window* highlight, GUI::Window* click);
    void StartGuide(int step);  // on the windows that its record names
    void AddToWaitingList(int step);
    void RemoveFromWaitingList(int step) { m_listWaiting.remove(step); }

    void FinishGuide();                     // the active step
    void FinishGuide(GUI::Window* window);  // the hint on it
    void ClearCurGuide();                   // the active step, without what follows from its end
    void FailGuide();                       // its window has gone

    // The connection is lost, and with it all screens. The next manager goes on from the page of
    // the home screen that leads to where the player was.
    void Interrupt();
    int GetInterruptedStep() const { return m_interruptedStep; }  // or the one due then; 0 for none
    void GoOnFrom(int step);

    void Run(float seconds);  // each frame in the world
    // Before the windows hear of an input message; true when they shall not.
    bool FilterTouch(unsigned message, int x, int y);
    static bool IsMovement(unsigned message);  // of a finger on its way

    // The window that the step's record names; null when there is none.
    static GUI::Window* GetGuideClickWnd(int step);
    static GUI::Window* GetGuideHighLightWnd(int step);

    // What the steps on the screen point at; null, empty or -1 for others.
    int GetCurGuideID() const { return m_iCurGuideID; }  // 0 for none
    GUI::Window* GetGuideDialog(int step) const;
    GUI::Rect GetHighLightRect(int step) const;
    GUI::Rect GetClickRect(int step) const;
    GUI::Rect GetHighLightRectByWnd(const GUI::Window* window) const;
    int GetGuideIDByHighLightWnd(const GUI::Window* window) const;
    bool isClickInRect(int x, int y) const;
    bool CheckTargetWindow() const;  // the active step's can still be pressed

    void ShowLockEffect();

    bool m_bServerStateGot = false;
    bool m_bShareGuideDone = false;
    // Drawn over the window to press; it goes back to the engine with the active step.
    Vendrake::IEffect* m_pLockEffect = nullptr;

private:
    // A step on the screen.
    struct GuideInf {
        void Measure();

        int id = 0;
        GUI::WindowRef<> dialog;  // a hint has none
        GUI::WindowRef<> highlight;
        GUI::WindowRef<> click;
        GUI::Rect highlightRect;
        GUI::Rect clickRect;
        Vendrake::IEffect* spark = nullptr;  // of a hint
        float seconds = 0;                   // for which it has run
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
    GUI::WindowRef<> m_pGuideHighLightWnd;  // that were given last
    GUI::WindowRef<> m_pGuideClickWnd;

    // The active step.
    int m_iCurGuideID = 0;
    std::vector<GUI::WindowRef<>> m_raised;  // put on top for its time
    Vendrake::IEffect* m_pRingEffect = nullptr;
    int m_iMissCount = 0;
    bool m_bPressed = false;  // a finger has come down on its window
    bool m_bTaps = false;     // and has not slipped away since
    GUI::Vector2 m_pressPoint;
};

// The server's list of finished steps.
std::vector<dravel::gsp::MessageBinding> BindGuideMessages();
