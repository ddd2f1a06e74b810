#pragma once

#include <memory>
#include <string>

#include "engine/core/Executor.h"
#include "engine/core/XBuffer.h"
#include "pfs/CEnv.h"
#include "pfs/CMountManager.h"

namespace Vendrake {

class PObject;

// Whole files by their package paths.
class IFileIO {
public:
    virtual ~IFileIO() = default;
    // Files do not come in segments here: the flag changes nothing.
    virtual bool GetFileImage(const std::wstring& path, XBuffer& file, bool segmented) = 0;
};

// Writes the log of the package file system to standard output.
class PFSLog : public PFS::COutLog {
public:
    void VPrint(const wchar_t* format, va_list arguments) override;
};

// The engine's files: mounts the resources, reads at once or in the background.
class FileIOManager : public IFileIO {
public:
    class AsyncReadTask;

    // Mounts the resource directory and what its mount list names. Without it, whatever is mounted
    // can be read all the same.
    bool Init();

    // On any thread. A file that is missing or empty leaves the buffer as it is and answers false.
    static bool GetFileImage(const std::wstring& path, XBuffer& file);
    bool GetFileImage(const std::wstring& path, XBuffer& file, bool) override {
        return GetFileImage(path, file);
    }
    static bool LoadPObject(const std::wstring& path, PObject& object);
    // For whoever reads a file and finds that it isn't what it should be.
    static void ReportDamaged(const std::wstring& path);

    // The package path for one as the files of 3D models write it; empty when there is none.
    static std::wstring Translate3DPathToVKPath(const std::wstring& path);

    // In the background; from any thread.
    bool AsyncReadFile(std::shared_ptr<AsyncReadTask> task);
    bool AddTask(std::shared_ptr<Executor::Task> task) {
        return executor_.AddTask(std::move(task));
    }

    // Once a frame: hands back the finished tasks, for about the time that a frame has. The
    // pictures among them are spread over several frames.
    void OnUpdate();
    int GetFinishedCount() const { return executor_.GetFinishedCount(); }  // that wait for it
    void WaitUntilIdle() { executor_.WaitUntilIdle(); }

    // Ends the background work for good, drops what is left of it, and gives up the mounts.
    void Destroy() {
        executor_.Stop();
        mounts_.Unmount();
    }
    // Only ends it: for any thread, when the process ends.
    void Finish() { executor_.Finish(); }

    int updateExecuteTime = 30;  // milliseconds; a setting that is only kept

private:
    PFSX::CMountManager mounts_;
    Executor executor_;
};

// A file read in the background. OnReady finds its bytes in the buffer, or none when the file is
// missing or empty.
class FileIOManager::AsyncReadTask : public Executor::Task {
public:
    explicit AsyncReadTask(std::wstring path, int priority = 0)
        : Task(priority), path_(std::move(path)) {}

protected:
    void Execute() override { GetFileImage(path_, buffer_); }

    const std::wstring path_;
    XBuffer buffer_;
};

inline bool FileIOManager::AsyncReadFile(std::shared_ptr<AsyncReadTask> task) {
    return AddTask(std::move(task));
}

}  // namespace Vendrake
