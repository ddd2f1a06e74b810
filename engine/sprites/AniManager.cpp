/*
 * Loads animations by path, shares them through a cache and frees them when they have been unused
 * for some time. An animation's state leads from reading the pack through ANI_READ and
 * ANI_ARRIVING to ANI_LOADED, or to ANI_EMPTY on failure. The pack and the pictures are read
 * separately, in background tasks or at once, and both ways check the same state so that neither
 * repeats the other's work. Freeing the pictures leads back to ANI_READ, from where they can be
 * loaded again.
 */
#include "engine/sprites/AniManager.h"

#include <utility>

#include "engine/core/EngineBase.h"
#include "engine/core/FileIOManager.h"
#include "engine/render/PictureFile.h"
#include "platform/Guard.h"

namespace Vendrake {
namespace {

bool isPackagePath(const std::wstring& path) {
    return !path.empty() && path.front() == L'/';
}

std::optional<PAniPack> packOf(const XBuffer& file, const std::wstring& path) {
    PAniPack pack;
    if (pack.LoadFromMem(file)) return pack;
    // An empty buffer is not reported as damaged, only one with content that cannot be parsed.
    if (!file.empty()) FileIOManager::ReportDamaged(path);
    return std::nullopt;
}

}  // namespace

// Reads the animation's ".vpk" file in the background.
class XAni::VpkReadTask : public FileIOManager::AsyncReadTask {
public:
    VpkReadTask(const std::wstring& path, XHardRef<XAni> ani, FileIOManager& files)
        : AsyncReadTask(path), ani_(std::move(ani)), files_(files) {}

private:
    void OnReady() override {
        if (ani_->state_ == ANI_READING)  // GetAni() may have read the file meanwhile
            ani_->LoadAniFromPack(packOf(buffer_, path_), path_);
        // If AsyncLoadAni() was called before the pack arrived, ReadPictures() did nothing then,
        // so the pictures are requested now.
        if (ani_->isWanted_) ReadPictures(ani_, files_);
        ani_->TellWaiting();
    }
    const XHardRef<XAni> ani_;
    FileIOManager& files_;
};

// Reads one picture of an animation in the background.
class XAni::AniPicReadTask : public PictureReadTask {
public:
    // The base class reads from `ani` before it is moved away. `round_` reads from `ani_`, so it
    // must stay declared after it.
    AniPicReadTask(XHardRef<XAni> ani, XBigPic& picture)
        : PictureReadTask(ani->renderer_, picture.path),
          ani_(std::move(ani)),
          picture_(picture),
          round_(ani_->round_) {}

private:
    void OnReady() override {
        // If the pictures were freed and requested again meanwhile, the round differs. This late
        // file must then not count towards the new `awaited_`.
        if (ani_->state_ == ANI_ARRIVING && ani_->round_ == round_) {
            ani_->LoadPicture(picture_, file_);
            // LoadPicture() may have set ANI_EMPTY, which must not become ANI_LOADED.
            if (ani_->state_ == ANI_ARRIVING && --ani_->awaited_ == 0) ani_->state_ = ANI_LOADED;
        }
        ani_->TellWaiting();
    }
    const XHardRef<XAni> ani_;
    XBigPic& picture_;
    const int round_;
};

// The pointer leads into `sections_`, so it is no longer valid after FreeAni().
const XAni::XPic* XAni::GetPic(int direction, int frame, int part) const {
    const int stored = StoredDirection(direction);
    if (stored < 0 || frame < 0 || frame >= frames || part < 0 || part >= parts) return nullptr;
    return &sections_[IndexOf(stored, frame, part)];
}

bool XAni::SetPic(int direction, int frame, int part, const XPic& section) {
    if (!TestDir(direction) || !GetPic(direction, frame, part)) return false;
    sections_[IndexOf(StoredDirection(direction), frame, part)] = section;
    return true;
}

// Only the outline of the first part counts. For a mirrored direction, it is mirrored in layout 5,
// but not in layout 8.
bool XAni::TestPoint(int direction, int frame, CPOINT point, VKMOUSE_TEST_MODE mode) const {
    const XPic* part = GetPic(direction, frame, 0);
    if (!part || mode != MOUSE_TEST_OUTLINE) return false;
    const int x = layout == 5 && IsMirrored(direction) ? -point.x : point.x;
    // The outline is relative to the picture's top left corner, so the point is converted first.
    return part->outline.IsPointIn(x - part->place.left, point.y - part->place.top);
}

void XAni::SyncLoadVpk(const std::wstring& path) {
    PAniPack pack;
    const bool isRead = isPackagePath(path) ? FileIOManager::LoadPObject(path, pack)
                                            : pack.LoadFromNativePath(path);
    LoadAniFromPack(isRead ? std::optional(std::move(pack)) : std::nullopt, path);
}

// Loads the error animation if the pack is missing or damaged. Even then, the paths of the pictures
// begin with `path`, without its extension.
void XAni::LoadAniFromPack(std::optional<PAniPack> pack, const std::wstring& path) {
    const bool isRead = pack || pack.emplace().Load(L"/error/error.vpk");
    state_ = isRead ? ANI_READ : ANI_EMPTY;
    if (!isRead) return;

    // Copies the counts over which the loops below run, so it must come first.
    static_cast<AniInfo&>(*this) = *pack;
    sections_.resize(pack->sections.size());
    if (sections_.empty()) return;  // a damaged file can have billions of frames without pictures
    const std::wstring prefix = path.substr(0, path.rfind(L'.'));
    // Sections that name the same picture share one XBigPic, so its file is read once. Sections
    // and read tasks keep pointers or references to the elements of `pictures_`, so these must not
    // move when it grows.
    std::unordered_map<std::wstring, const XBigPic*> known;
    for (int frame = 0; frame < frames; ++frame) {
        for (int direction = 0; direction < StoredDirections(); ++direction) {
            for (int part = 0; part < parts; ++part) {
                const size_t index = IndexOf(direction, frame, part);
                PAniPack::FileSec& section = pack->sections[index];
                const XBigPic*& picture = known[section.picture];
                if (!picture) picture = &pictures_.emplace_back(XBigPic{prefix + section.picture});
                sections_[index] = {picture, section.place, section.area,
                                    VKPolygon(std::move(section.outline))};
            }
        }
    }
}

void XAni::ReadPictures(const XHardRef<XAni>& ani, FileIOManager& files) {
    // A second call finds a later state and does not request the files again.
    if (ani->state_ != ANI_READ) return;
    ani->awaited_ = ani->pictures_.size();
    // Without pictures no task would ever finish the loading, so it is complete at once.
    ani->state_ = ani->awaited_ > 0 ? ANI_ARRIVING : ANI_LOADED;
    for (XBigPic& picture : ani->pictures_)
        files.AsyncReadFile(std::make_shared<AniPicReadTask>(ani, picture));
}

// If the file of one picture is missing, the whole animation cannot be shown.
void XAni::LoadPicture(XBigPic& picture, const PictureFile& file) {
    if (file.bytes.empty()) return FreePictures(ANI_EMPTY);
    picture.handle = renderer_.LoadPictureFile(file, nullptr, VKTEXTURE_FORMAT(textureFormat));
    // Unlike a missing file, a damaged one leaves the animation usable: the handle stays 0, and
    // AniDrawing::Draw() skips this picture.
    if (picture.handle == 0) FileIOManager::ReportDamaged(picture.path);
}

void XAni::FreePictures(State state) {
    // Setting each handle to 0 keeps a second call from freeing it again.
    for (XBigPic& picture : pictures_)
        if (picture.handle != 0) renderer_.FreePicture(std::exchange(picture.handle, 0));
    state_ = state;
    // Makes tasks that are still under way ignore their files.
    ++round_;
}

// The returned reference keeps the listener alive, and dropping it cancels the call. Null means
// that nothing is loading and the function will not be called.
XHardRef<const void> XAni::WhenLoaded(std::function<void()> call) {
    if (!IsLoading()) return nullptr;
    const auto waiting = std::make_shared<const std::function<void()>>(std::move(call));
    waiting_.push_back(waiting);
    return waiting;
}

// A called listener may delete other listeners, which are then not called.
void XAni::TellWaiting() {
    if (IsLoading()) return;
    // The list is emptied before the calls, so each listener is called once, and one that
    // registers again goes into the new list.
    for (const auto& waiting : std::exchange(waiting_, {}))
        if (const auto call = waiting.lock())
            platform::guarded("a listener of an animation", *call);
}

XHardRef<XAni> AniManager::GetAni(const std::wstring& path, bool async) {
    XHardRef<XAni>& ani = cache_[path];
    const bool isNew = !ani;
    if (isNew) ani = std::make_shared<XAni>(*engine_.GetRenderer());
    // Only package paths can be read in the background; others are read at once even if `async` is
    // set. If a task is already reading the pack, it finds the changed state later and leaves the
    // result alone.
    if (ani->state_ == XAni::ANI_READING && !(async && isPackagePath(path))) {
        ani->SyncLoadVpk(path);
    } else if (isNew) {
        engine_.GetFileIOManager()->AsyncReadFile(
            std::make_shared<XAni::VpkReadTask>(path, ani, *engine_.GetFileIOManager()));
    }
    MarkUsed(*ani);
    return ani;
}

bool AniManager::SyncLoadAni(XAni& ani) {
    if (ani.state_ != XAni::ANI_READ && ani.state_ != XAni::ANI_ARRIVING) return true;
    // Set before the loop so that LoadPicture() can still change it to ANI_EMPTY. It also makes
    // picture tasks under way drop their files.
    ani.state_ = XAni::ANI_LOADED;
    for (XAni::XBigPic& picture : ani.pictures_) {
        // Pictures that have already arrived are kept.
        if (picture.handle != 0) continue;
        XBuffer file;
        FileIOManager::GetFileImage(picture.path, file);
        ani.LoadPicture(picture, {file, ani.renderer_.GetDriverForms()});
        if (ani.state_ == XAni::ANI_EMPTY) return false;
    }
    return true;
}

void AniManager::AsyncLoadAni(const XHardRef<XAni>& ani) {
    ani->isWanted_ = true;
    XAni::ReadPictures(ani, *engine_.GetFileIOManager());
}

void AniManager::MarkUsed(XAni& ani) const {
    ani.lastUse_ = engine_.GetTick();
}

void AniManager::GarbageCollection(uint32_t now) {
    for (auto entry = cache_.begin(); entry != cache_.end();) {
        const int64_t age = now - entry->second->lastUse_;
        // A count of 1 means that only the cache holds the animation. Running tasks hold it too,
        // so it is not removed while they read.
        const bool isHeld = entry->second.use_count() > 1;
        // Pictures and packs have separate time limits. Without its pictures, the animation stays
        // in the cache in ANI_READ.
        if (!isHeld && age > picturesKept && entry->second->state_ > XAni::ANI_READ)
            FreeAniPic(*entry->second);
        entry = !isHeld && age > packsKept ? cache_.erase(entry) : std::next(entry);
    }
}

void AniManager::FreeAniPic(XAni& ani) {
    if (ani.state_ >= XAni::ANI_READ) ani.FreePictures(XAni::ANI_READ);
}

void AniManager::FreeAni(XAni& ani) {
    ani.FreePictures(XAni::ANI_EMPTY);
    ani.sections_.clear();
    ani.pictures_.clear();
    // With no frames left, GetPic() returns null to those who still hold the animation.
    ani.parts = ani.frames = ani.layout = 0;
}

void AniManager::Destroy() {
    for (const auto& [path, ani] : cache_) FreeAni(*ani);
    cache_.clear();
}

XHardRef<XAni> AniRef::Get(AniManager& manager, bool async) {
    // The reference is weak, so it does not keep the animation from being collected. If it is
    // gone, or is still being read but needed at once, GetAni() supplies it by its path.
    XHardRef<XAni> ani = ani_.lock();
    if (!ani || (ani->GetState() == XAni::ANI_READING && !async))
        ani_ = ani = manager.GetAni(path_, async);
    // An animation found through the weak reference has not passed through GetAni(), so its time
    // of use is renewed here.
    manager.MarkUsed(*ani);
    return ani;
}

}  // namespace Vendrake
