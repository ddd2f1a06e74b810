#pragma once

#include <memory>
#include <string>

#include "engine/core/Executor.h"
#include "engine/core/XBuffer.h"
#include "pfs/CEnv.h"
#include "pfs/CMountManager.h"

namespace Vendrake {

class PObject;

// Reads whole files by their package paths.
class IFileIO {
public:
    virtual ~IFileIO() = default;
    // `segmented` has no effect, since files are always read whole.
    virtual bool GetFileImage(const std::wstring& path, XBuffer& file, bool segmented) = 0;
};

// Prints the log of the package file system, if installed with CEnv::SetOutLogInstance(). The game
// does not install this class.
class PFSLog : public PFS::COutLog {
public:
    void VPrint(const wchar_t* format, va_list arguments) override;
};

// The files of the engine. Mounts the resources, and reads files directly or in the background.
class FileIOManager : public IFileIO {
public:
    class AsyncReadTask;

    // Mounts the resource directory and everything in its mount list. If that fails, shows the
    // reason to the player and returns false.
    bool Init();

    // Any thread may call this. If the file is missing or empty, returns false and leaves the
    // buffer unchanged.
    static bool GetFileImage(const std::wstring& path, XBuffer& file);
    bool GetFileImage(const std::wstring& path, XBuffer& file, bool) override {
        return GetFileImage(path, file);
    }
    static bool LoadPObject(const std::wstring& path, PObject& object);
    // Reports a file with invalid content. For code that has read the file and cannot use it.
    static void ReportDamaged(const std::wstring& path);

    // Converts a path such as "3d\a\b" to a package path, here "/3d/a/b". Returns an empty text for
    // a path of an unknown form.
    static std::wstring Translate3DPathToVKPath(const std::wstring& path);

    // These start work in the background. Any thread may call them.
    bool AsyncReadFile(std::shared_ptr<AsyncReadTask> task);
    bool AddTask(std::shared_ptr<Executor::Task> task) {
        return executor_.AddTask(std::move(task));
    }

    // Called once a frame. Completes finished tasks for up to about 16 milliseconds. Uploading many
    // pictures is spread over several frames.
    void OnUpdate();
    // The number of finished tasks that wait for OnUpdate().
    int GetFinishedCount() const { return executor_.GetFinishedCount(); }
    void WaitUntilIdle() { executor_.WaitUntilIdle(); }

    // Ends the background work for good, releases the remaining tasks and unmounts the resources.
    void Destroy() {
        executor_.Stop();
        mounts_.Unmount();
    }
    // Only ends the background work. Called when the process ends, perhaps not on the main thread.
    void Finish() { executor_.Finish(); }

    int updateExecuteTime = 30;  // in milliseconds; only stored

private:
    PFSX::CMountManager mounts_;
    Executor executor_;
};

// Reads a file into buffer_, in the background. The buffer stays empty if the file is missing or
// empty.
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
