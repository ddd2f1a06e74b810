/*
 * Hands flaws reported on any thread to the one living FlawWatcher, which its constructor and
 * destructor enter in and remove from a shared pointer.
 */
#include "platform/Flaws.h"

#include <atomic>
#include <mutex>
#include <utility>

#include "platform/Log.h"

namespace platform {
namespace {

std::mutex mutex;  // guards the watcher's lists, and keeps the watcher alive while it is used
std::atomic<FlawWatcher*> watcher{nullptr};

}  // namespace

void reportFlaw(const std::string& text, Flaw::Kind kind) {
    if (kind == Flaw::Resource) logOnce(LogPriority::Warn, text);
    const std::lock_guard lock(mutex);
    FlawWatcher* const to = watcher;
    // known_ also keeps the texts that take() has handed out, so a repeated text is dropped even
    // later.
    if (to && to->known_.insert(text).second) to->new_.push_back({kind, text});
}

bool flawsAreWatched() {
    return watcher != nullptr;
}

FlawWatcher::FlawWatcher() {
    watcher = this;
}

FlawWatcher::~FlawWatcher() {
    const std::lock_guard lock(mutex);
    watcher = nullptr;
}

std::vector<Flaw> FlawWatcher::take() {
    const std::lock_guard lock(mutex);
    return std::exchange(new_, {});
}

}  // namespace platform
