/*
 * Passes tasks from any thread to one loader thread, which runs them one at a time. Immediate
 * tasks go first in queue order, then those from the front of d_byPriority. One mutex guards both
 * queues and the flags.
 */
#include "GUI/include/CGUITaskManager.h"

#include <cmath>

#include "platform/Guard.h"

namespace GUI {

void CGUITaskManager::QueueTask(std::unique_ptr<ITask> task) {
    {
        const std::lock_guard lock(d_mutex);
        d_immediate.push_back(std::move(task));
    }
    d_changed.notify_one();
}

void CGUITaskManager::QueueTask(std::unique_ptr<ITask> task, float priority) {
    {
        const std::lock_guard lock(d_mutex);
        // NaN has no place in an ordering and would corrupt the sorted container.
        d_byPriority.emplace(std::isnan(priority) ? 0 : priority, std::move(task));
    }
    d_changed.notify_one();
}

std::unique_ptr<ITask> CGUITaskManager::GetTask() {
    const std::lock_guard lock(d_mutex);
    return takeFirst();
}

std::unique_ptr<ITask> CGUITaskManager::WaitForTask() {
    std::unique_lock lock(d_mutex);
    std::unique_ptr<ITask> task;
    // Asking for the next task means that the previous one has ended, which WaitUntilIdle may be
    // waiting for.
    d_working = false;
    d_becameIdle.notify_all();
    // d_stopped is tested first, so after Stop the remaining tasks are not taken and the null
    // result ends run.
    d_changed.wait(lock, [&] { return d_stopped || (task = takeFirst()); });
    d_working = task != nullptr;
    return task;
}

void CGUITaskManager::WaitUntilIdle() {
    std::unique_lock lock(d_mutex);
    d_becameIdle.wait(lock, [this] {
        return d_stopped || (!d_working && d_immediate.empty() && d_byPriority.empty());
    });
}

void CGUITaskManager::Stop() {
    {
        const std::lock_guard lock(d_mutex);
        d_stopped = true;
    }
    d_changed.notify_all();
}

std::unique_ptr<ITask> CGUITaskManager::takeFirst() {
    std::unique_ptr<ITask> task;
    if (!d_immediate.empty()) {
        task = std::move(d_immediate.front());
        d_immediate.pop_front();
    } else if (!d_byPriority.empty()) {
        task = std::move(d_byPriority.begin()->second);
        d_byPriority.erase(d_byPriority.begin());
    }
    return task;
}

CGUILoadResThread::CGUILoadResThread() : d_thread([this] { run(); }) {}

CGUILoadResThread::~CGUILoadResThread() {
    // Without Stop the thread would wait for tasks forever and join would not return.
    d_tasks.Stop();
    d_thread.join();
}

void CGUILoadResThread::run() {
    while (const std::unique_ptr<ITask> task = d_tasks.WaitForTask())
        platform::guarded("loader thread", [&task] { task->Run(); });
}

}  // namespace GUI
