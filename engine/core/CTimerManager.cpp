/*
 * Keeps timers by id and, beside them, a list of ids sorted by due time. SetTimer() and
 * ResetTimer() add entries to that list, and Tick() takes the due ones from its front and calls
 * them. Schedule() and Cancel() put ITimer objects on top of this, through TimerCallBack.
 */
#include "engine/core/CTimerManager.h"

#include <algorithm>

#include "engine/core/IRunnable.h"
#include "platform/Clock.h"
#include "platform/Guard.h"

namespace Vendrake {
namespace {

constexpr int ShortestPeriod = 50;
constexpr int LongestPeriod = 3'600'000;

void TimerCallBack(void* timer) {
    static_cast<ITimer*>(timer)->OnTimer();
}

}  // namespace

uint32_t GetMilliSeconds() {
    // The cast makes the value start again from 0 after 2^32 milliseconds, about 49.7 days. Due
    // times keep 64 bits.
    return static_cast<uint32_t>(platform::Clock::milliseconds());
}

uint32_t CTimerManager::SetTimer(uint32_t period, Callback callback, void* data, bool repeat) {
    timers_[++lastId_] = {callback, data, repeat ? std::max(period, 1u) : period, repeat};
    ResetTimer(lastId_);
    return lastId_;
}

bool CTimerManager::KillTimer(uint32_t id) {
    return timers_.erase(id) > 0;
}

void CTimerManager::ResetTimer(uint32_t id) {
    const auto found = timers_.find(id);
    if (found == timers_.end()) return;
    CTimer& timer = found->second;
    // In a tick at 1000, earliest_ is 1001, so even a period of 0 is due at 1001 and cannot keep
    // the loop running.
    timer.due = std::max(platform::Clock::milliseconds() + timer.period, earliest_);
    due_.emplace(timer.due, id);
}

bool CTimerManager::Schedule(ITimer* timer, int period) {
    if (!timer || period < ShortestPeriod || period > LongestPeriod) return false;
    // timerId_ holds one id, so an older timer would go on firing with no way to cancel it.
    Cancel(timer);
    timer->timerId_ = SetTimer(period, TimerCallBack, timer, true);
    return true;
}

bool CTimerManager::Cancel(const ITimer* timer) {
    if (!timer) return false;
    // `timer` may belong to another manager, or be a copy of a scheduled timer. So its id may be
    // that of another timer.
    const auto found = timers_.find(timer->timerId_);
    return found != timers_.end() && found->second.data == timer && KillTimer(found->first);
}

void CTimerManager::Tick() {
    earliest_ = platform::Clock::milliseconds() + 1;
    while (!due_.empty() && due_.begin()->first < earliest_) {
        const auto [due, id] = *due_.begin();
        due_.erase(due_.begin());
        const auto found = timers_.find(id);
        // After a reset from 1000 to 1500, the entry for 1000 no longer matches and is dropped.
        if (found == timers_.end() || found->second.due != due) continue;
        const CTimer timer = found->second;  // a copy, since the callback may delete the timer
        platform::guarded("a timer", [&] { timer.callback(timer.data); });
        if (timer.repeats)
            ResetTimer(id);
        else
            KillTimer(id);
    }
    earliest_ = 0;
}

}  // namespace Vendrake
