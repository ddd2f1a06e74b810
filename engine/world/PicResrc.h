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

// A picture of the maps. It is in memory only while it has users. Main thread only.
class PicResrc : public std::enable_shared_from_this<PicResrc> {
public:
    PicResrc(EngineBase& engine, std::wstring path) : engine_(engine), path_(std::move(path)) {}
    PicResrc(const PicResrc&) = delete;
    PicResrc& operator=(const PicResrc&) = delete;
    ~PicResrc() { Free(); }

    int GetHandle() const { return handle_; }  // 0 while the picture is not loaded

    void AddUser() { ++users_; }
    void RemoveUser() {
        if (--users_ == 0) Free();
    }

    // Has no effect without users. A file that cannot be read is not tried again while the picture
    // has users.
    void Load();
    // Loads the picture in the background, and then calls `done`, even if loading has failed.
    // Returns false, without a call of `done`, when the picture is loaded or requested already,
    // could not be loaded before, or cannot be requested.
    bool LoadLater(std::function<void()> done);
    // After the renderer's context was lost, loads the picture again, unless it is in POOL_MANAGED.
    void Restore();

private:
    class MapPicElementReadTask;

    void Take(const PictureFile& file);
    void Free();

    EngineBase& engine_;
    const std::wstring path_;
    int users_ = 0;
    int handle_ = 0;
    bool isAsked_ = false;  // loading in the background was requested
    bool isRead_ = false;
    bool isManaged_ = false;  // the picture is in POOL_MANAGED
};

// The pictures of all maps, so that maps can share them.
class PictureTable {
public:
    explicit PictureTable(EngineBase& engine) : engine_(engine) {}

    XHardRef<PicResrc> Get(const std::wstring& path);
    void DropUnused();  // frees the pictures that no map uses
    void Restore();     // calls Restore() of each picture

private:
    EngineBase& engine_;
    std::unordered_map<std::wstring, XHardRef<PicResrc>> pictures_;
};

// Keeps pictures in memory, such as those that a view of a map needs.
class PictureHold {
public:
    PictureHold() = default;
    PictureHold(const PictureHold&) = delete;
    PictureHold& operator=(const PictureHold&) = delete;
    ~PictureHold() { Set({}); }

    // Replaces the pictures that were held before.
    void Set(const std::vector<PicResrc*>& pictures);
    const std::vector<XHardRef<PicResrc>>& Get() const { return pictures_; }

private:
    std::vector<XHardRef<PicResrc>> pictures_;
    std::vector<XHardRef<PicResrc>> before_;  // a member only to reuse its memory
};

}  // namespace Vendrake
