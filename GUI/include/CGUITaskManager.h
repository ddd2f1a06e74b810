#pragma once

#include <condition_variable>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "GUI/include/Singleton.h"

namespace GUI {

// Work for the loader thread.
class ITask {
public:
    virtual ~ITask() = default;
    virtual void Run() = 0;
};

// The queue of the loader thread. Any thread may add to it; a task may add others.
class CGUITaskManager : public Singleton<CGUITaskManager> {
public:
    static CGUITaskManager* GetInstancePtr() { return getSingletonPtr(); }  // null without a System

    // Before all that have a priority, after those that are immediate already.
    void QueueTask(std::unique_ptr<ITask> task);
    // Smaller values first; among equals the first that came.
    void QueueTask(std::unique_ptr<ITask> task, float priority);

    std::unique_ptr<ITask> GetTask();      // null when there is none
    std::unique_ptr<ITask> WaitForTask();  // null once it has been stopped
    void Stop();
    // Waits until the loader thread has done all that there is.
    void WaitUntilIdle();

private:
    std::unique_ptr<ITask> takeFirst();

    std::mutex d_mutex;
    std::condition_variable d_changed;
    std::list<std::unique_ptr<ITask>> d_immediate;
    std::multimap<float, std::unique_ptr<ITask>> d_byPriority;
    std::condition_variable d_becameIdle;
    bool d_working = false;  // the loader thread has a task in hand
    bool d_stopped = false;
};

// Reads and decodes pictures, one task after the other, for as long as it lives. The System has the
// one, and lets it go before anything that tasks use; what still waits then is dropped.
class CGUILoadResThread {
public:
    CGUILoadResThread();
    ~CGUILoadResThread();

private:
    void run();

    CGUITaskManager d_tasks;
    std::thread d_thread;
};

}  // namespace GUI
