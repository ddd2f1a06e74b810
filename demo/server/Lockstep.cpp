#include "demo/server/Lockstep.h"

#include <algorithm>
#include <istream>
#include <ostream>

#include "platform/Flaws.h"

namespace server {
namespace {

// In one line. A client that is cut off is none of them.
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
    session.onIdle = [&lockstep, &session](uint64_t bytes) {
        const std::lock_guard lock(lockstep.lock_);
        if (lockstep.last_ == &session) lockstep.dealtWith_ = int64_t(bytes);
        lockstep.changed_.notify_all();
    };
    const std::lock_guard lock(lockstep.lock_);
    ++lockstep.come_;
    lockstep.last_ = &session;
    lockstep.dealtWith_ = Closed;
}

Lockstep::Connection::~Connection() {
    const std::lock_guard lock(lockstep_.lock_);
    ++lockstep_.gone_;
    if (lockstep_.last_ == &session_) lockstep_.last_ = nullptr;
    lockstep_.changed_.notify_all();
}

void Lockstep::run(std::istream& input, std::ostream& output,
                   const std::function<void(int64_t)>& advanceTo) {
    platform::FlawWatcher flaws;
    int64_t milliseconds = 0, bytes = 0;
    unsigned connections = 0;
    while (input >> milliseconds >> connections >> bytes) {
        waitFor(connections, bytes);
        advanceTo(milliseconds);
        output << bytesSent() << ' ' << errorsOf(flaws) << std::endl;
    }
}

void Lockstep::waitFor(unsigned connections, int64_t bytes) {
    std::unique_lock lock(lock_);
    changed_.wait(lock, [&] {
        if (come_ < connections) return false;
        if (gone_ == come_) return true;
        return bytes != Closed && last_ && gone_ + 1 == come_ && dealtWith_ >= bytes;
    });
}

int64_t Lockstep::bytesSent() {
    const std::lock_guard lock(lock_);
    return last_ ? int64_t(last_->bytesSent()) : Closed;
}

}  // namespace server
