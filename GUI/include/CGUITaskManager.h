#pragma once

#include <condition_variable>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "GUI/include/Singleton.h"

namespace GUI {

// A piece of work for the loader thread.
class ITask {
public:
    virtual ~ITask() = default;
    virtual void Run() = 0;
};

// The task queue of the loader thread. Any thread may add tasks, and a task may add further ones.
class CGUITaskManager : public Singleton<CGUITaskManager> {
public:
    // Null while there is no System.
    static CGUITaskManager* GetInstancePtr() { return getSingletonPtr(); }

    // Adds an immediate task. It runs before all tasks that have a priority, and after the
    // immediate tasks that are already queued.
    void QueueTask(std::unique_ptr<ITask> task);
    // Tasks with a smaller priority run first; tasks of equal priority run in the order of arrival.
    void QueueTask(std::unique_ptr<ITask> task, float priority);

    std::unique_ptr<ITask> GetTask();      // null when there is none
    std::unique_ptr<ITask> WaitForTask();  // null after Stop()
    void Stop();
    // Waits until the loader thread has finished all queued tasks. Returns at once after Stop().
    void WaitUntilIdle();

private:
    std::unique_ptr<ITask> takeFirst();

    std::mutex d_mutex;
    std::condition_variable d_changed;
    std::list<std::unique_ptr<ITask>> d_immediate;
    std::multimap<float, std::unique_ptr<ITask>> d_byPriority;
    std::condition_variable d_becameIdle;
    bool d_working = false;  // the loader thread is running a task
    bool d_stopped = false;
};

// The loader thread, which reads and decodes pictures, one task after the other. The destructor
// waits for the running task and drops the queued ones. The System owns this object.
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
