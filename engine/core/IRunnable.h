#pragma once

#include <cstdint>

namespace Vendrake {

// A task for the main thread. Any thread may pass it to IEngine::PutTask.
class IRunnable {
public:
    virtual ~IRunnable() = default;
    virtual void Run() = 0;
};

// IEngine::ScheduleTimer starts the timer. OnTimer() is then called on the main thread each time
// the period has passed.
class ITimer {
public:
    virtual ~ITimer() = default;
    virtual void OnTimer() = 0;

private:
    friend class CTimerManager;
    uint32_t timerId_ = 0;
};

// The engine's clock in milliseconds. It overflows, so compare two times by their difference.
uint32_t GetMilliSeconds();

}  // namespace Vendrake
