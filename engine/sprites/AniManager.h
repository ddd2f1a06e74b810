#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/render/Shapes.h"
#include "engine/sprites/ISelectableObj.h"
#include "engine/sprites/PAniPack.h"

namespace Vendrake {

class AniManager;
class EngineBase;
class FileIOManager;
class Renderer;
struct PictureFile;

// An animation with its pictures, shared by all who show it.
class XAni : public AniInfo {
public:
    enum State {
        ANI_EMPTY = 0,     // it cannot be had
        ANI_READING = 1,   // in the background
        ANI_READ = 2,      // but for its pictures
        ANI_ARRIVING = 3,  // its pictures are being loaded in the background
        ANI_LOADED = 4
    };
    struct XBigPic {
        std::wstring path;
        int handle = 0;  // of the renderer; 0 while it is not loaded, or when it is no picture
    };
    // A part of a frame. Its place is relative to the point where the animation stands.
    struct XPic {
        int GetHandle() const { return picture ? picture->handle : 0; }

        const XBigPic* picture = nullptr;
        CRECT place;
        FRECT area{0, 0, 1, 1};  // of the picture
        VKPolygon outline;
    };

    explicit XAni(Renderer& renderer) : renderer_(renderer) {}
    ~XAni() { FreePictures(ANI_EMPTY); }
    XAni(const XAni&) = delete;
    XAni& operator=(const XAni&) = delete;

    State GetState() const { return state_; }
    bool IsLoading() const { return state_ == ANI_READING || state_ == ANI_ARRIVING; }
    // Calls once it is loaded, or cannot be had, unless the answer has died by then. Null when it
    // is not being loaded.
    XHardRef<const void> WhenLoaded(std::function<void()> call);
    const XPic* GetPic(int direction, int frame, int part) const;  // null when there is none
    bool SetPic(int direction, int frame, int part, const XPic& section);  // in place of one
    // Whether a point lies on it, seen from where it stands.
    bool TestPoint(int direction, int frame, CPOINT point, VKMOUSE_TEST_MODE mode) const;

private:
    friend class AniManager;
    class VpkReadTask;
    class AniPicReadTask;

    size_t IndexOf(int storedDirection, int frame, int part) const {
        return (size_t(storedDirection) * frames + frame) * parts + part;
    }
    void SyncLoadVpk(const std::wstring& path);
    void LoadAniFromPack(std::optional<PAniPack> pack, const std::wstring& path);
    static void ReadPictures(const XHardRef<XAni>& ani, FileIOManager& files);
    void LoadPicture(XBigPic& picture, const PictureFile& file);
    void FreePictures(State state);
    void TellWaiting();

    Renderer& renderer_;
    State state_ = ANI_READING;
    std::deque<XBigPic> pictures_;  // those of the first frames first
    std::vector<XPic> sections_;    // as in the pack
    bool isWanted_ = false;         // with its pictures
    size_t awaited_ = 0;            // pictures that are still being read
    int round_ = 0;  // of loading them; what was asked for in an earlier one is not taken
    uint32_t lastUse_ = 0;
    std::vector<XWeakRef<const std::function<void()>>> waiting_;
};

// All animations in use, by their paths. The pictures of one that nobody has shown for a while are
// dropped, and later the animation too. Main thread only.
class AniManager {
public:
    explicit AniManager(EngineBase& engine) : engine_(engine) {}

    // Never null. Unless async, it is read at once. So is a path that does not begin with "/",
    // which lies below the document directory.
    XHardRef<XAni> GetAni(const std::wstring& path, bool async);

    // Load its pictures, now or in the background. Only the latter may be asked for one that is
    // still being read. False when the file of a picture cannot be read, which empties it.
    bool SyncLoadAni(XAni& ani);
    void AsyncLoadAni(const XHardRef<XAni>& ani);

    void GarbageCollection(uint32_t now);  // once a frame
    void FreeAniPic(XAni& ani);            // its pictures, which can be loaded again
    void FreeAni(XAni& ani);               // all of it: it stays empty
    void Destroy();                        // frees and forgets every animation

    // For how many milliseconds after their last use.
    int picturesKept = 20'000;
    int packsKept = 300'000;

private:
    friend class AniRef;
    void MarkUsed(XAni& ani) const;

    EngineBase& engine_;
    std::unordered_map<std::wstring, XHardRef<XAni>> cache_;
};

// What a drawable has of its animation: it does not keep it in memory, and finds it again.
class AniRef {
public:
    AniRef() = default;
    explicit AniRef(std::wstring path) : path_(std::move(path)) {}

    // To be called each time that it is shown; the rest is as with the manager.
    XHardRef<XAni> Get(AniManager& manager, bool async = false);

private:
    std::wstring path_;
    XWeakRef<XAni> ani_;
};

}  // namespace Vendrake
