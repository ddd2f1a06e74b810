#include "engine/core/CTimerManager.h"

#include "engine/core/IRunnable.h"
#include "platform/Clock.h"
#include "platform/Guard.h"

namespace Vendrake {
namespace {

constexpr int ShortestPeriod = 50;
constexpr int LongestPeriod = 3'600'000;

}  // namespace

bool CTimerManager::Schedule(ITimer* timer, int milliseconds) {
    if (!timer || milliseconds < ShortestPeriod || milliseconds > LongestPeriod) return false;
    timer->m_timerId = ++lastId_;
    timers_[lastId_] = {timer, milliseconds};
    due_.emplace(platform::Clock::milliseconds() + milliseconds, lastId_);
    return true;
}

bool CTimerManager::Cancel(const ITimer* timer) {
    return timer && timers_.erase(timer->m_timerId) > 0;
}

void CTimerManager::Tick() {
    const int64_t now = platform::Clock::milliseconds();
    while (!due_.empty() && due_.begin()->first <= now) {
        const uint32_t id = due_.begin()->second;
        due_.erase(due_.begin());
        auto found = timers_.find(id);
        if (found == timers_.end()) continue;
        platform::guarded("a timer", [&] { found->second.timer->OnTimer(); });
        found = timers_.find(id);  // it may have been cancelled
        if (found != timers_.end()) due_.emplace(now + found->second.period, id);
    }
}

}  // namespace Vendrake
