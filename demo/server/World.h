#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "demo/server/Dice.h"
#include "demo/server/Rules.h"

namespace server {

// The state of the demo's server: players, time and dice. It uses no sockets, threads or files, and
// reads the game's tables, which must be loaded before it is created. Only one thread may use it at
// a time. Times are milliseconds since 1970; days begin at midnight UTC.
class World : public States {
public:
    static constexpr int64_t Second = 1000;
    static constexpr int64_t Minute = 60 * Second;
    static constexpr int64_t Hour = 60 * Minute;
    static constexpr int64_t Day = 24 * Hour;
    // The start time for runs that must always be the same: Wednesday, 10 June 2026, 10:00.
    static constexpr int64_t FixedStart = 20614 * Day + 10 * Hour;

    explicit World(int64_t start = FixedStart, uint32_t seed = 1);
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    // --- Time
    int64_t now() const { return now_; }
    // Runs the timers that become due, each at its own time. The clock never goes back.
    void advanceTo(int64_t time);
    void at(int64_t time, std::function<void()> work);
    void after(int64_t delay, std::function<void()> work) { at(now_ + delay, std::move(work)); }
    // Runs the work whenever the time is a multiple of the interval.
    void every(int64_t interval, std::function<void()> work);
    int64_t untilNext(int64_t interval) const { return interval - now_ % interval; }

    // --- Players
    std::deque<Player>& players() { return players_; }  // the rivals first, by rising level
    std::vector<Player*> rivals();
    Player* find(int64_t roleId);  // null for none
    Player* findByName(const std::wstring& name);
    bool isFreeName(const std::wstring& name) { return !name.empty() && !findByName(name); }
    void broadcast(const aio::Protocol& message) const;

    Dice dice;
    const Rules rules;

private:
    int64_t now_;
    std::multimap<int64_t, std::function<void()>> timers_;
    std::deque<Player> players_;
};

}  // namespace server
