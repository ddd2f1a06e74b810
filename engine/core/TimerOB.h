#pragma once

namespace Vendrake {

// Hears the beats of the process's one timer source while it is attached. Main thread only.
class TimerOB {
public:
    virtual ~TimerOB() { DetachTimer(); }
    virtual void OnTimer() = 0;

    void AttachTimer();  // it hears a beat once for each time that it was attached
    void DetachTimer();

    // One beat, for all in the order in which they came. They may come and go meanwhile.
    static void OnSourceTimer();
};

}  // namespace Vendrake
