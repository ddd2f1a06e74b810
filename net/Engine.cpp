/*
 * Runs the network thread and hands work to it from other threads. run() queues a task and wakes
 * the poller, so the task need not wait for the poll to time out. runAside() works on a detached
 * thread and sends its result back through run().
 */
#include "net/Engine.h"

#include <utility>

#include "platform/Clock.h"
#include "platform/Guard.h"

namespace ZERU {

void Timer::Attach(const std::shared_ptr<Observer>& observer) {
    std::lock_guard lock(lock_);
    observers_.push_back(observer);
}

void Timer::Update() {
    std::vector<std::shared_ptr<Observer>> present;
    {
        std::lock_guard lock(lock_);
        for (const auto& observer : observers_) {
            if (auto held = observer.lock()) present.push_back(std::move(held));
        }
        // Keeps only the observers that still exist.
        observers_.assign(present.begin(), present.end());
    }
    // The lock is free by now, so an observer may call Attach, and `present` keeps each one alive
    // during its call.
    for (const auto& observer : present)
        platform::guarded("a network timer", [&] { observer->Update(); });
}

uint32_t Timer::GetSystemTick() {
    // The value wraps after about 49 days, so compare ticks by their unsigned difference.
    return uint32_t(platform::Clock::milliseconds());
}

}  // namespace ZERU

namespace aio {

void TaskQueue::add(Task task) {
    std::lock_guard lock(lock_);
    tasks_.push_back(std::move(task));
}

std::vector<TaskQueue::Task> TaskQueue::takeAll() {
    std::lock_guard lock(lock_);
    return std::exchange(tasks_, {});
}

void TaskQueue::runTasks() {
    for (const Task& task : takeAll()) platform::guarded("a network task", task);
}

void TaskQueue::clear() {
    takeAll();
}

Engine::~Engine() {
    cleanup();
    // Waits for a side thread that is just handing over its task; later ones find null.
    std::lock_guard lock(address_->lock);
    address_->engine = nullptr;
}

void Engine::startup() {
    running_ = true;
    thread_ = std::thread([this] { loop(); });
}

void Engine::cleanup() {
    // The flag must change before the wake-up, or the loop could start another poll.
    running_ = false;
    poller_.WakeUp();
    if (thread_.joinable()) thread_.join();
    tasks_.clear();
    poller_.CloseAll();
}

void Engine::run(TaskQueue::Task task) {
    tasks_.add(std::move(task));
    poller_.WakeUp();
}

void Engine::runAside(std::function<TaskQueue::Task()> work) {
    std::thread([work = std::move(work), address = address_] {
        platform::guarded("work beside the network thread", [&] {
            TaskQueue::Task rest = work();
            std::lock_guard lock(address->lock);
            if (address->engine) address->engine->run(std::move(rest));
        });
    }).detach();
}

void Engine::loop() {
    while (running_) {
        poller_.Poll(1000);
        timer_.Update();
        tasks_.runTasks();
    }
}

}  // namespace aio
