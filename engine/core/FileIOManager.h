#pragma once

#include <memory>
#include <string>

#include "engine/core/Executor.h"
#include "engine/core/XBuffer.h"
#include "pfs/CMountManager.h"

namespace Vendrake {

class PObject;

// The engine's files: mounts the resources, reads at once or in the background.
class FileIOManager {
public:
    class AsyncReadTask;

    // Mounts the resource directory and what its mount list names. Without it, whatever is mounted
    // can be read all the same.
    bool Init();

    // On any thread. A file that is missing or empty leaves the buffer as it is and answers false.
    static bool GetFileImage(const std::wstring& path, XBuffer& file);
    static bool LoadPObject(const std::wstring& path, PObject& object);

    // In the background; from any thread.
    bool AsyncReadFile(std::shared_ptr<AsyncReadTask> task);
    bool AddTask(std::shared_ptr<Executor::Task> task) {
        return executor_.AddTask(std::move(task));
    }

    // Once a frame: hands back the finished tasks, for about the time that a frame has.
    void OnUpdate() { executor_.CompleteTasks(16); }
    void WaitUntilIdle() { executor_.WaitUntilIdle(); }

    // Ends the background work for good, and drops what is left of it.
    void Destroy() { executor_.Stop(); }
    // Only ends it: for any thread, when the process ends.
    void Finish() { executor_.Finish(); }

private:
    PFSX::CMountManager mounts_;
    Executor executor_;
};

// A file read in the background. OnReady finds its bytes in the buffer, or none when the file is
// missing or empty.
class FileIOManager::AsyncReadTask : public Executor::Task {
public:
    explicit AsyncReadTask(std::wstring path, int priority = 0)
        : Task(priority), m_path(std::move(path)) {}

protected:
    void Execute() override { GetFileImage(m_path, m_buffer); }

    const std::wstring m_path;
    XBuffer m_buffer;
};

inline bool FileIOManager::AsyncReadFile(std::shared_ptr<AsyncReadTask> task) {
    return AddTask(std::move(task));
}

}  // namespace Vendrake
