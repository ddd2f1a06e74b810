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

// Leads a new player from button to button. Screens start its steps, mostly with the functions of
// game/home/shared/Guide.h. The steps are the records of task::carroweffect. There are two kinds:
//
// - A dialog: a ring marks the window to press, usually the camp's adviser speaks, and touches
//   elsewhere are ignored until there are too many of them. Only one dialog is active at a time.
// - A hint: a spark runs round a window until the window is pressed.
//
// A step counts as finished as soon as it appears, and is reported to the server. So a role usually
// sees it once; after a lost connection, the guide repeats some steps. Steps above 127 are not
// reported, and may appear again after the next login. When the server sends its list of finished
// steps, a new manager takes the place of the old one.
class CNewRoleGuideManager : public CSingleton<CNewRoleGuideManager> {
public:
    ~CNewRoleGuideManager();  // removes all steps from the screen

    // Whether the step is finished. While MainRoleDataAdapter::IsShieldedState() is true, all steps
    // count as finished. A step for a lower level than the role's is finished by this call.
    bool isGuideFinish(int step);
    void SetGuideState(int step, bool finished);  // does nothing if `finished` is false
    void SendGuideFinish(int step);

    // Starts the step in place of the active one, if `step` - 1 is finished and `step` is not.
    void StartGuideOrg(int step, GUI::Window* dialog, GUI::Window* target);
    // A step with a dialog waits while another such step is active, or while its windows cannot be
    // seen. A hint whose window cannot be seen is dropped.
    void StartGuide(int step, GUI::Window* highlight, GUI::Window* click);
    void StartGuide(int step);  // with the windows that its record names
    void AddToWaitingList(int step);
    void RemoveFromWaitingList(int step) { m_listWaiting.remove(step); }

    void FinishGuide();                     // removes the active step from the screen
    void FinishGuide(GUI::Window* window);  // removes the step that highlights this window
    void ClearCurGuide();  // like FinishGuide(), but never offers to share a screenshot
    void FailGuide();      // removes the active step because its window has gone

    // Called when the connection is lost. Ends the active step and remembers it; when none is
    // active, remembers the next step.
    void Interrupt();
    int GetInterruptedStep() const { return m_interruptedStep; }  // 0: not interrupted
    // Lets the guide resume at the start of the part that contains this step, or of the next part
    // if the step lies between two. Each part starts on the home screen.
    void GoOnFrom(int step);

    void Run(float seconds);  // called each frame in the world while the game is connected
    // While the game is connected, gets input messages before the windows do. True keeps a message
    // from the windows.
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
    bool CheckTargetWindow() const;  // whether the active step can go on; if not, call FailGuide()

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
        Vendrake::IEffect* spark = nullptr;  // null if the step has a dialog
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
    // The windows that StartGuide() stored last. Run() starts one of the waiting steps with them.
    // StartGuide() stores none while another step is active.
    GUI::WindowRef<> m_pGuideHighLightWnd;
    GUI::WindowRef<> m_pGuideClickWnd;

    // --- The active step
    int m_iCurGuideID = 0;
    std::vector<GUI::WindowRef<>> m_raised;  // windows that stay in front until the step ends
    Vendrake::IEffect* m_pRingEffect = nullptr;
    int m_iMissCount = 0;
    bool m_bPressed = false;  // the last touch began on the step's window
    bool m_bTaps = false;     // that touch can still become a tap
    GUI::Vector2 m_pressPoint;
};

// Binds the handler of the server's list of finished steps.
std::vector<dravel::gsp::MessageBinding> BindGuideMessages();
