/*
 * Moves each task through two stages. AddTask() queues it by priority for the thread in run(),
 * which executes it and puts it into done_, from where CompleteTasks() hands it back on the main
 * thread. One lock guards the queues, the count and the stop flag, but is not held while a task's
 * own code runs, so tasks may add others.
 */
#include "engine/core/Executor.h"

#include <algorithm>
#include <utility>

#include "platform/Clock.h"
#include "platform/Guard.h"

namespace Vendrake {
namespace {

template <class Queue> auto takeFirst(Queue& queue) {
    auto first = std::move(queue.front());
    queue.pop_front();
    return first;
}

}  // namespace

bool Executor::AddTask(std::shared_ptr<Task> task) {
    if (!task) return false;
    {
        const std::lock_guard lock(lock_);
        if (stopped_) return false;
        waiting_[task->priority_].push_back(std::move(task));
        ++unfinished_;
    }
    wake_.notify_one();
    return true;
}

void Executor::run() {
    while (std::shared_ptr<Task> task = takeNext()) {
        // A cancelled task also goes to done_, so that its OnDiscard() is called on the main
        // thread.
        if (!task->IsCancelled()) platform::guarded("a background task", [&] { task->Execute(); });
        const std::lock_guard lock(lock_);
        done_.push_back(std::move(task));
        if (--unfinished_ == 0) idle_.notify_all();
    }
}

void Executor::WaitUntilIdle() {
    std::unique_lock lock(lock_);
    idle_.wait(lock, [this] { return unfinished_ == 0 || stopped_; });
}

// Returns null when the executor is stopped.
std::shared_ptr<Executor::Task> Executor::takeNext() {
    std::unique_lock lock(lock_);
    while (!stopped_) {
        // Searching from the back finds priority 3 first. Tasks of equal priority keep their
        // order.
        const auto queue = std::find_if(waiting_.rbegin(), waiting_.rend(),
                                        [](const auto& tasks) { return !tasks.empty(); });
        if (queue != waiting_.rend()) return takeFirst(*queue);
        wake_.wait(lock);
    }
    return nullptr;
}

std::shared_ptr<Executor::Task> Executor::takeDone() {
    const std::lock_guard lock(lock_);
    return done_.empty() ? nullptr : takeFirst(done_);
}

void Executor::CompleteTasks(int milliseconds, size_t uploads) {
    const int64_t end = platform::Clock::milliseconds() + milliseconds;
    size_t uploaded = 0;
    // The limits are checked after each task, so at least one is completed per call and the last
    // may overshoot. With a limit of 1000 bytes, two tasks of 700 both run.
    do {
        const std::shared_ptr<Task> task = takeDone();
        if (!task) return;
        if (!task->IsCancelled()) uploaded += task->GetUpload();
        platform::guarded("a finished task",
                          [&] { task->IsCancelled() ? task->OnDiscard() : task->OnReady(); });
    } while (platform::Clock::milliseconds() < end && uploaded < uploads);
}

int Executor::GetFinishedCount() const {
    const std::lock_guard lock(lock_);
    return int(done_.size());
}

void Executor::Finish() {
    {
        const std::lock_guard lock(lock_);
        stopped_ = true;
    }
    wake_.notify_one();
    if (thread_.joinable()) thread_.join();
}

void Executor::Stop() {
    Finish();
    // The thread has ended and AddTask() refuses new tasks, so the queues stay empty. Tasks
    // released here get neither OnReady() nor OnDiscard().
    for (auto& tasks : waiting_) tasks.clear();
    done_.clear();
}

}  // namespace Vendrake
