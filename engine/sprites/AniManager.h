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

// An animation with its pictures, shared by all objects that show it.
class XAni : public AniInfo {
public:
    enum State {
        ANI_EMPTY = 0,     // could not be loaded, or was freed with FreeAni()
        ANI_READING = 1,   // the ".vpk" file is being read in the background
        ANI_READ = 2,      // the file is read, but the pictures are not loaded
        ANI_ARRIVING = 3,  // the pictures are being loaded in the background
        ANI_LOADED = 4
    };
    struct XBigPic {
        std::wstring path;
        int handle = 0;  // handle of the renderer; 0: not loaded, or not a valid picture
    };
    // A part of a frame. Its place is relative to the location of the object that shows the
    // animation.
    struct XPic {
        int GetHandle() const { return picture ? picture->handle : 0; }

        const XBigPic* picture = nullptr;
        CRECT place;
        FRECT area{0, 0, 1, 1};  // only stored; the picture is drawn whole
        VKPolygon outline;
    };

    explicit XAni(Renderer& renderer) : renderer_(renderer) {}
    ~XAni() { FreePictures(ANI_EMPTY); }
    XAni(const XAni&) = delete;
    XAni& operator=(const XAni&) = delete;

    State GetState() const { return state_; }
    bool IsLoading() const { return state_ == ANI_READING || state_ == ANI_ARRIVING; }
    // Calls the function when loading has ended, successfully or not. The caller must keep the
    // returned reference; when it is released, there is no call. Returns null when the animation is
    // not being loaded.
    XHardRef<const void> WhenLoaded(std::function<void()> call);
    const XPic* GetPic(int direction, int frame, int part) const;  // null: no such part
    // Replaces an existing part.
    bool SetPic(int direction, int frame, int part, const XPic& section);
    // Whether the outline of the frame's first part contains the point, which is relative to the
    // object's location. Always false for other modes than MOUSE_TEST_OUTLINE.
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
    // In the order of the frames, so that the pictures of the first frame are loaded first.
    std::deque<XBigPic> pictures_;
    std::vector<XPic> sections_;  // sorted by stored direction, frame and part
    bool isWanted_ = false;       // whether to load the pictures after the ".vpk" file
    size_t awaited_ = 0;          // number of pictures that are still being read
    // Increased when the pictures are released. Pictures that were requested before are then
    // ignored.
    int round_ = 0;
    uint32_t lastUse_ = 0;
    std::vector<XWeakRef<const std::function<void()>>> waiting_;
};

// All animations by their paths. When an animation has not been used for a while, and nothing holds
// it, its pictures are released, and later the whole animation. Main thread only.
class AniManager {
public:
    explicit AniManager(EngineBase& engine) : engine_(engine) {}

    // Never returns null. With `async`, the file is read in the background. A path that does not
    // begin with "/" is relative to the document directory, and is always read at once.
    XHardRef<XAni> GetAni(const std::wstring& path, bool async);

    // These load the pictures, at once or in the background. SyncLoadAni() returns false when it
    // finds that the file of a picture is missing; the animation is then ANI_EMPTY.
    bool SyncLoadAni(XAni& ani);
    void AsyncLoadAni(const XHardRef<XAni>& ani);

    void GarbageCollection(uint32_t now);  // called once a frame
    void FreeAniPic(XAni& ani);            // releases the pictures, which can be loaded again
    void FreeAni(XAni& ani);               // releases everything; the animation stays empty
    void Destroy();                        // releases and forgets all animations

    // How long an animation's pictures, and then the whole animation, are kept after its last use,
    // in milliseconds.
    int picturesKept = 20'000;
    int packsKept = 300'000;

private:
    friend class AniRef;
    void MarkUsed(XAni& ani) const;

    EngineBase& engine_;
    std::unordered_map<std::wstring, XHardRef<XAni>> cache_;
};

// A drawable's reference to its animation. It does not keep the animation in memory, and loads it
// again when needed.
class AniRef {
public:
    AniRef() = default;
    explicit AniRef(std::wstring path) : path_(std::move(path)) {}

    // Must be called each time the animation is shown, since that keeps it from being released.
    // With `async`, its file may be read in the background.
    XHardRef<XAni> Get(AniManager& manager, bool async = false);

private:
    std::wstring path_;
    XWeakRef<XAni> ani_;
};

}  // namespace Vendrake
