/*
 * Steps a server through time as an input stream dictates. For each group of four numbers, run()
 * waits until the expected requests are dealt with, sets the clock, calls advanceTo, sends the
 * answers now due and writes one line of results. Connections report progress and queue answers
 * from session callbacks, so they share the counters, the clock and the newest connection with
 * run() under lock_.
 */
#include "demo/server/Lockstep.h"

#include <algorithm>
#include <istream>
#include <ostream>

#include "platform/Flaws.h"
#include "platform/Guard.h"

namespace server {
namespace {

// Returns the errors in one line, without failures of the connection to a client, which can end at
// any time.
std::string errorsOf(platform::FlawWatcher& flaws) {
    std::string errors;
    for (const platform::Flaw& flaw : flaws.take())
        if (flaw.kind == platform::Flaw::Error && flaw.text.rfind("a client failed", 0) != 0)
            errors += (errors.empty() ? "" : "; ") + flaw.text;
    std::replace(errors.begin(), errors.end(), '\n', ' ');
    return errors;
}

}  // namespace

Lockstep::Connection::Connection(Lockstep& lockstep, authc::ServerSession& session)
    : lockstep_(lockstep), session_(session) {
    session.onIdle = [this](uint64_t bytes) {
        const std::lock_guard lock(lockstep_.lock_);
        dealtWith_ = int64_t(bytes);
        lockstep_.changed_.notify_all();
    };
    const std::lock_guard lock(lockstep.lock_);
    ++lockstep.come_;
    lockstep.last_ = this;
    // A connection that begins without a delay never queues its answers, even if delay_ changes
    // later.
    if (lockstep.delay_ == 0) return;
    session.onSend = [this](ZERU::Octets bytes) {
        const std::lock_guard held(lockstep_.lock_);
        held_.push_back({lockstep_.now_ + lockstep_.delay_, std::move(bytes)});
    };
}

Lockstep::Connection::~Connection() {
    const std::lock_guard lock(lockstep_.lock_);
    ++lockstep_.gone_;
    // A newer connection may have taken this place already, and then it must stay.
    if (lockstep_.last_ == this) lockstep_.last_ = nullptr;
    lockstep_.changed_.notify_all();
}

// Needs lock_ held. Stops at the first answer not yet due, which keeps their order. One queued at
// 1000 with a delay of 50 leaves once now_ reaches 1050.
void Lockstep::Connection::sendWhatLeaves() {
    for (; !held_.empty() && held_.front().leaves <= lockstep_.now_; held_.pop_front())
        session_.sendBytes(held_.front().bytes);
}

void Lockstep::run(std::istream& input, std::ostream& output,
                   const std::function<void(int64_t)>& advanceTo) {
    platform::FlawWatcher flaws;
    int64_t milliseconds = 0, bytes = 0, delay = 0;
    unsigned connections = 0;
    while (input >> milliseconds >> connections >> bytes >> delay) {
        waitFor(connections, bytes);
        setTime(milliseconds, delay);
        advanceTo(milliseconds);
        // deliver() runs before errorsOf(), so errors from the delivery appear in the same line.
        output << deliver() << ' ' << errorsOf(flaws) << std::endl;
    }
}

void Lockstep::waitFor(unsigned connections, int64_t bytes) {
    std::unique_lock lock(lock_);
    // Ends when all connections are gone. Unless `bytes` is Closed, it is also enough that the
    // newest is the only one left and has dealt with that many bytes.
    changed_.wait(lock, [&] {
        if (come_ < connections) return false;
        if (gone_ == come_) return true;
        return bytes != Closed && last_ && gone_ + 1 == come_ && last_->dealtWith_ >= bytes;
    });
}

// Called only after all requests are handled. The time at which their answers leave thus does not
// depend on the speed of the machine.
void Lockstep::setTime(int64_t milliseconds, int64_t delay) {
    const std::lock_guard lock(lock_);
    now_ = milliseconds;
    delay_ = delay;
}

int64_t Lockstep::deliver() {
    const std::lock_guard lock(lock_);
    if (!last_) return Closed;
    platform::guarded("a client", [this] { last_->sendWhatLeaves(); });
    return int64_t(last_->session_.bytesSent());
}

}  // namespace server
