#pragma once

namespace Vendrake {

// While an observer is attached, each OnSourceTimer() calls its OnTimer(). Main thread only.
class TimerOB {
public:
    virtual ~TimerOB() { DetachTimer(); }
    virtual void OnTimer() = 0;

    void AttachTimer();  // after two calls, each OnSourceTimer() calls OnTimer() twice
    void DetachTimer();

    // Calls OnTimer() of all observers, in the order in which they were attached. Observers may be
    // attached and detached meanwhile.
    static void OnSourceTimer();
};

}  // namespace Vendrake
