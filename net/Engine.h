// The network thread.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "net/Poller.h"

namespace ZERU {

// Lets observers work on every turn of the network thread: at least once a second.
class Timer {
public:
    class Observer {
    public:
        virtual ~Observer() = default;
        virtual void Update() = 0;
    };

    // An observer is called for as long as somebody holds it. Any thread.
    void Attach(const std::shared_ptr<Observer>& observer);
    void Update();

    // Milliseconds of the monotonic clock, as they are sent to the server.
    static uint32_t GetSystemTick();

private:
    std::mutex lock_;
    std::vector<std::weak_ptr<Observer>> observers_;
};

}  // namespace ZERU

namespace aio {

// Work that other threads leave for the network thread.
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

// The thread that does all socket work: on each turn it serves the sockets that are ready, then
// the timer's observers, then the tasks.
class Engine {
public:
    ~Engine();

    void startup();
    // Ends the thread, drops the tasks that wait and deletes all sockets.
    void cleanup();
    // Any thread.
    void run(TaskQueue::Task task);
    // For work that may wait long and cannot be broken off, such as asking a name server. It gets a
    // thread of its own that nobody waits for, so it may touch only what it holds itself. The task
    // that it answers runs on the network thread, unless that has ended meanwhile. Any thread.
    void runAside(std::function<TaskQueue::Task()> work);

    ZERU::Poller& poller() { return poller_; }
    ZERU::Timer& timer() { return timer_; }

private:
    // Where work that was put aside finds the engine, as long as there is one.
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
