/*
 * Runs the demo server's clock and keeps its players. Time moves only in advanceTo(), which runs
 * due timers in the order of their times; at() adds a timer, and every() builds repetition out of
 * timers that run once. The searches for a player go through the list from its start.
 */
#include "demo/server/World.h"

#include <algorithm>

#include "demo/server/Accounts.h"
#include "demo/server/EmptyTables.h"
#include "demo/server/Refusal.h"
#include "platform/Guard.h"

namespace server {

World::World(int64_t start, uint32_t seed) : dice(seed), now_(start) {
    reportEmptyTables();
    every(Day, [this] {
        for (Player& player : players_) run(rules.newDay, player);
    });
    createRivals(*this);
    for (const auto& hook : rules.started) unlessRefused([&] { hook(*this); });
}

// --- Time

void World::advanceTo(int64_t time) {
    while (!timers_.empty() && timers_.begin()->first <= time) {
        // Taken out before it runs, since its work may add timers, even ones that are due within
        // this same call.
        const auto timer = timers_.extract(timers_.begin());
        now_ = std::max(now_, timer.key());
        platform::guarded("a timer of the server", [&] { unlessRefused(timer.mapped()); });
    }
    now_ = std::max(now_, time);
}

void World::at(int64_t time, std::function<void()> work) {
    timers_.emplace(time, std::move(work));
}

void World::every(int64_t interval, std::function<void()> work) {
    after(untilNext(interval), [this, interval, work = std::move(work)] {
        // Sets the next run first, so that work which throws is still repeated. At an exact
        // multiple of the interval, untilNext() gives a whole interval, not 0.
        every(interval, work);
        work();
    });
}

// --- Players

std::vector<Player*> World::rivals() {
    std::vector<Player*> rivals;
    for (Player& player : players_)
        if (player.kind == Player::Rival) rivals.push_back(&player);
    return rivals;
}

Player* World::find(int64_t roleId) {
    for (Player& player : players_)
        if (player.role.roleId == roleId) return &player;
    return nullptr;
}

Player* World::findByName(const std::wstring& name) {
    for (Player& player : players_)
        if (player.role.roleName == name) return &player;
    return nullptr;
}

void World::broadcast(const aio::Protocol& message) const {
    for (const Player& player : players_) player.send(message);
}

}  // namespace server
