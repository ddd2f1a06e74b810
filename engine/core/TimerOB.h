#pragma once

namespace Vendrake {

// Gets a call of OnTimer() from each OnSourceTimer() while it is attached. Main thread only.
class TimerOB {
public:
    virtual ~TimerOB() { DetachTimer(); }
    virtual void OnTimer() = 0;

    void AttachTimer();  // attaching twice means two calls for each tick
    void DetachTimer();

    // Calls OnTimer() of all observers, in the order in which they were attached. Observers may be
    // attached and detached meanwhile.
    static void OnSourceTimer();
};

}  // namespace Vendrake
