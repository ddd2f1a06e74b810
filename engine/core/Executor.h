#pragma once

#include <array>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

namespace Vendrake {

// Runs slow tasks on a thread of its own. The main thread then gets the finished tasks back.
class Executor {
public:
    class Task {
    public:
        // Priorities are 0 to 3, and 3 is executed first. Any other value counts as 0.
        explicit Task(int priority = 0)
            : priority_(priority >= 0 && priority < PriorityCount ? priority : 0) {}
        virtual ~Task() = default;

        // If Execute() has not begun yet, it is skipped. OnDiscard() is called in place of
        // OnReady().
        void Cancel() { cancelled_ = true; }
        bool IsCancelled() const { return cancelled_; }

        // The number of bytes that OnReady() will upload to the graphics driver.
        virtual size_t GetUpload() const { return 0; }

    protected:
        virtual void Execute() = 0;  // on the executor's thread
        virtual void OnReady() = 0;  // on the main thread, like OnDiscard()
        virtual void OnDiscard() {}

    private:
        friend class Executor;

        const int priority_;
        std::atomic<bool> cancelled_{false};
    };

    Executor() : thread_([this] { run(); }) {}
    ~Executor() { Stop(); }

    // Any thread may call this. To be able to cancel the task, keep a reference to it. Returns
    // false when the executor is stopped.
    bool AddTask(std::shared_ptr<Task> task);

    // Main thread only. Calls OnReady() or OnDiscard() of finished tasks, until `milliseconds` have
    // passed or `uploads` bytes were uploaded to the graphics driver. The remaining tasks wait for
    // the next call.
    void CompleteTasks(int milliseconds, size_t uploads);

    // Waits until all tasks are executed. Returns at once if the executor is already stopped.
    // Executed tasks still have to be completed by CompleteTasks().
    void WaitUntilIdle();
    int GetFinishedCount() const;  // executed tasks that wait for CompleteTasks()

    // Waits for the task that is being executed, and starts no other.
    void Finish();
    // Like Finish(), and then releases all tasks.
    void Stop();

private:
    static constexpr int PriorityCount = 4;

    void run();
    std::shared_ptr<Task> takeNext();
    std::shared_ptr<Task> takeDone();

    mutable std::mutex lock_;  // guards the members up to stopped_
    std::condition_variable wake_;
    std::condition_variable idle_;
    size_t unfinished_ = 0;
    std::array<std::deque<std::shared_ptr<Task>>, PriorityCount> waiting_;
    std::deque<std::shared_ptr<Task>> done_;
    bool stopped_ = false;

    std::thread thread_;
};

}  // namespace Vendrake
