// The network thread and its helpers.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "net/Poller.h"

namespace ZERU {

// Calls its observers on the network thread, at least about once a second.
class Timer {
public:
    class Observer {
    public:
        virtual ~Observer() = default;
        virtual void Update() = 0;
    };

    // Any thread may call this. The timer does not own the observer, and calls it only as long as
    // it exists.
    void Attach(const std::shared_ptr<Observer>& observer);
    void Update();

    // Milliseconds since an arbitrary moment, from platform::Clock.
    static uint32_t GetSystemTick();

private:
    std::mutex lock_;
    std::vector<std::weak_ptr<Observer>> observers_;
};

}  // namespace ZERU

namespace aio {

// Tasks that other threads hand over to the network thread.
class TaskQueue {
public:
    using Task = std::function<void()>;

    void add(Task task);
    void runTasks();
    void clear();

private:
    std::vector<Task> takeAll();

    std::mutex lock_;
    std::vector<Task> tasks_;
};

// The network thread. It repeats three steps: it handles the sockets that are ready, calls the
// timer's observers, and runs the tasks.
class Engine {
public:
    ~Engine();

    void startup();
    // Ends the thread, discards the waiting tasks and closes all sockets.
    void cleanup();
    // Runs the task on the network thread. Any thread may call this.
    void run(TaskQueue::Task task);
    // Runs `work`, which may block for long, such as a DNS query, on a thread of its own. That
    // thread may outlive the engine, so `work` may use only data that it owns. The task that `work`
    // returns then runs on the network thread, if that has not ended. Any thread may call this.
    void runAside(std::function<TaskQueue::Task()> work);

    ZERU::Poller& poller() { return poller_; }
    ZERU::Timer& timer() { return timer_; }

private:
    // Lets the threads of runAside() find the engine. `engine` is null when it no longer exists.
    struct Address {
        explicit Address(Engine* resident) : engine(resident) {}

        std::mutex lock;
        Engine* engine;
    };

    void loop();

    ZERU::Poller poller_;
    ZERU::Timer timer_;
    TaskQueue tasks_;
    std::atomic<bool> running_{false};
    std::thread thread_;
    const std::shared_ptr<Address> address_ = std::make_shared<Address>(this);
};

}  // namespace aio
