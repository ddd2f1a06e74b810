#pragma once

#include <cstdint>

namespace Vendrake {

// A piece of work for the main thread: IEngine::PutTask takes it from any thread.
class IRunnable {
public:
    virtual ~IRunnable() = default;
    virtual void Run() = 0;
};

// Called back on the main thread each time its period has passed: IEngine::ScheduleTimer.
class ITimer {
public:
    virtual ~ITimer() = default;
    virtual void OnTimer() = 0;

private:
    friend class CTimerManager;
    uint32_t timerId_ = 0;
};

// Milliseconds of the engine's clock. It wraps: compare by difference.
uint32_t GetMilliSeconds();

}  // namespace Vendrake
