#pragma once

#include <array>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

namespace Vendrake {

// Does slow work on a thread of its own while frames go on, and hands it back to the main thread
// when it is done.
class Executor {
public:
    class Task {
    public:
        // 0 to 3, and 3 is done first; anything else counts as 0.
        explicit Task(int priority = 0)
            : priority_(priority >= 0 && priority < PriorityCount ? priority : 0) {}
        virtual ~Task() = default;

        // What is not yet done is left undone, and OnDiscard comes instead of OnReady.
        void Cancel() { cancelled_ = true; }
        bool IsCancelled() const { return cancelled_; }

        // How many bytes OnReady will hand to the graphics driver.
        virtual size_t GetUpload() const { return 0; }

    protected:
        virtual void Execute() = 0;  // on the executor's thread
        virtual void OnReady() = 0;  // on the main thread, like all that follows
        virtual void OnDiscard() {}

    private:
        friend class Executor;

        const int priority_;
        std::atomic<bool> cancelled_{false};
    };

    Executor() : thread_([this] { run(); }) {}
    ~Executor() { Stop(); }

    // From any thread. Whoever wants to cancel the task keeps a reference. False once stopped.
    bool AddTask(std::shared_ptr<Task> task);

    // Hands back what is done, on the main thread, until so much time has passed or so many bytes
    // have gone to the graphics driver.
    void CompleteTasks(int milliseconds, size_t uploads);

    // Waits until every task is ready to be handed back.
    void WaitUntilIdle();
    int GetFinishedCount() const;  // of the tasks that wait for that

    // Waits for the task in hand; no other is begun.
    void Finish();
    // The same, and drops the others.
    void Stop();

private:
    static constexpr int PriorityCount = 4;

    void run();
    std::shared_ptr<Task> takeNext();
    std::shared_ptr<Task> takeDone();

    mutable std::mutex lock_;  // of all below
    std::condition_variable wake_;
    std::condition_variable idle_;
    size_t unfinished_ = 0;
    std::array<std::deque<std::shared_ptr<Task>>, PriorityCount> waiting_;
    std::deque<std::shared_ptr<Task>> done_;
    bool stopped_ = false;

    std::thread thread_;
};

}  // namespace Vendrake
