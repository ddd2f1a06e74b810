#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Types.h"

namespace Vendrake {

class EngineBase;
struct PictureFile;

// A picture file that maps show. It is in memory for as long as somebody needs it. Main thread
// only.
class PicResrc : public std::enable_shared_from_this<PicResrc> {
public:
    PicResrc(EngineBase& engine, std::wstring path) : engine_(engine), path_(std::move(path)) {}
    PicResrc(const PicResrc&) = delete;
    PicResrc& operator=(const PicResrc&) = delete;
    ~PicResrc() { Free(); }

    int GetHandle() const { return handle_; }  // of the renderer; 0 while it is not there

    void AddUser() { ++users_; }
    void RemoveUser() {
        if (--users_ == 0) Free();
    }

    // For those who need it. A file that cannot be read is not tried again.
    void Load();
    // In the background. It is told when that is done, or failed. False when there is no need.
    bool LoadLater(std::function<void()> done);
    // Loads it anew if it is in a pool that does not outlive the renderer's context.
    void Restore();

private:
    class MapPicElementReadTask;

    void Take(const PictureFile& file);
    void Free();

    EngineBase& engine_;
    const std::wstring path_;
    int users_ = 0;
    int handle_ = 0;
    bool isAsked_ = false;  // in the background
    bool isRead_ = false;
    bool isManaged_ = false;  // the renderer brings it back by itself
};

// All pictures of the maps, so that maps share them.
class PictureTable {
public:
    explicit PictureTable(EngineBase& engine) : engine_(engine) {}

    XHardRef<PicResrc> Get(const std::wstring& path);
    void DropUnused();  // by any map
    void Restore();     // each of them

private:
    EngineBase& engine_;
    std::unordered_map<std::wstring, XHardRef<PicResrc>> pictures_;
};

// Keeps pictures in memory: those that one view of a map needs.
class PictureHold {
public:
    PictureHold() = default;
    PictureHold(const PictureHold&) = delete;
    PictureHold& operator=(const PictureHold&) = delete;
    ~PictureHold() { Set({}); }

    // In place of those before.
    void Set(const std::vector<PicResrc*>& pictures);
    const std::vector<XHardRef<PicResrc>>& Get() const { return pictures_; }

private:
    std::vector<XHardRef<PicResrc>> pictures_;
    std::vector<XHardRef<PicResrc>> before_;  // kept only for its memory
};

}  // namespace Vendrake
