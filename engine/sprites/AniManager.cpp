#include "engine/sprites/AniManager.h"

#include <utility>

#include "engine/core/EngineBase.h"
#include "engine/core/FileIOManager.h"
#include "engine/render/Renderer.h"

namespace Vendrake {

// Reads the pack in the background.
class XAni::PackReader : public FileIOManager::AsyncReadTask {
public:
    PackReader(const std::wstring& path, XHardRef<XAni> ani, FileIOManager& files)
        : AsyncReadTask(path), ani_(std::move(ani)), files_(files) {}

private:
    void OnReady() override {
        if (ani_->state_ != ANI_READING) return;  // it was read at once meanwhile
        ani_->ReadPack(m_buffer, m_path);
        if (ani_->isWanted_) ReadPictures(ani_, files_);
    }
    const XHardRef<XAni> ani_;
    FileIOManager& files_;
};

// Reads one picture in the background.
class XAni::PictureReader : public FileIOManager::AsyncReadTask {
public:
    PictureReader(XHardRef<XAni> ani, XBigPic& picture)
        : AsyncReadTask(picture.path), ani_(std::move(ani)), picture_(picture) {}

private:
    void OnReady() override {
        if (ani_->state_ != ANI_ARRIVING) return;
        ani_->LoadPicture(picture_, m_buffer);
        if (ani_->state_ == ANI_ARRIVING && --ani_->awaited_ == 0) ani_->state_ = ANI_LOADED;
    }
    const XHardRef<XAni> ani_;
    XBigPic& picture_;
};

const XAni::XPic* XAni::GetPic(int direction, int frame, int part) const {
    const int stored = StoredDirection(direction);
    if (stored < 0 || frame < 0 || frame >= frames || part < 0 || part >= parts) return nullptr;
    return &sections_[IndexOf(stored, frame, part)];
}

// The outline of the first part is that of the whole.
bool XAni::TestPoint(int direction, int frame, CPOINT point, VKMOUSE_TEST_MODE mode) const {
    const XPic* part = GetPic(direction, frame, 0);
    if (!part || mode != MOUSE_TEST_OUTLINE) return false;
    const int x = IsMirrored(direction) ? -point.x : point.x;
    return part->outline.IsPointIn(x - part->place.left, point.y - part->place.top);
}

// What is no pack shows the error animation, with the pictures that lie beside the missing pack.
void XAni::ReadPack(const XBuffer& file, const std::wstring& path) {
    PAniPack pack;
    const bool isRead =
        pack.LoadFromMem(file) || FileIOManager::LoadPObject(L"/error/error.vpk", pack);
    state_ = isRead ? ANI_READ : ANI_EMPTY;
    if (!isRead) return;

    static_cast<AniInfo&>(*this) = pack;
    sections_.resize(pack.sections.size());
    const std::wstring prefix = path.substr(0, path.rfind(L'.'));
    std::unordered_map<std::wstring, const XBigPic*> known;
    for (int frame = 0; frame < frames; ++frame) {
        for (int direction = 0; direction < StoredDirections(); ++direction) {
            for (int part = 0; part < parts; ++part) {
                const size_t index = IndexOf(direction, frame, part);
                PAniPack::FileSec& section = pack.sections[index];
                const XBigPic*& picture = known[section.picture];
                if (!picture) picture = &pictures_.emplace_back(XBigPic{prefix + section.picture});
                sections_[index] = {picture, section.place, VKPolygon(std::move(section.outline))};
            }
        }
    }
}

void XAni::ReadPictures(const XHardRef<XAni>& ani, FileIOManager& files) {
    if (ani->state_ != ANI_READ) return;
    ani->awaited_ = ani->pictures_.size();
    ani->state_ = ani->awaited_ > 0 ? ANI_ARRIVING : ANI_LOADED;
    for (XBigPic& picture : ani->pictures_)
        files.AsyncReadFile(std::make_shared<PictureReader>(ani, picture));
}

// Without the file of one picture, the animation cannot be shown at all.
void XAni::LoadPicture(XBigPic& picture, const XBuffer& file) {
    if (file.empty()) return FreePictures(ANI_EMPTY);
    picture.handle = renderer_.LoadPictureFromMem(file.constbegin(), int(file.size()), nullptr,
                                                  VKTEXTURE_FORMAT(textureFormat));
}

void XAni::FreePictures(State state) {
    for (XBigPic& picture : pictures_)
        if (picture.handle != 0) renderer_.FreePicture(std::exchange(picture.handle, 0));
    state_ = state;
}

XHardRef<XAni> AniManager::GetAni(const std::wstring& path, bool async) {
    XHardRef<XAni>& ani = cache_[path];
    const bool isNew = !ani;
    if (isNew) ani = std::make_shared<XAni>(*engine_.GetRenderer());
    if (ani->state_ == XAni::ANI_READING && !async) {
        XBuffer file;
        FileIOManager::GetFileImage(path, file);
        ani->ReadPack(file, path);
    } else if (isNew) {
        engine_.GetFileIOManager()->AsyncReadFile(
            std::make_shared<XAni::PackReader>(path, ani, *engine_.GetFileIOManager()));
    }
    MarkUsed(*ani);
    return ani;
}

void AniManager::SyncLoadAni(XAni& ani) {
    if (ani.state_ != XAni::ANI_READ && ani.state_ != XAni::ANI_ARRIVING) return;
    ani.state_ = XAni::ANI_LOADED;
    for (XAni::XBigPic& picture : ani.pictures_) {
        if (ani.state_ == XAni::ANI_EMPTY) return;
        if (picture.handle != 0) continue;
        XBuffer file;
        FileIOManager::GetFileImage(picture.path, file);
        ani.LoadPicture(picture, file);
    }
}

void AniManager::AsyncLoadAni(const XHardRef<XAni>& ani) {
    ani->isWanted_ = true;
    XAni::ReadPictures(ani, *engine_.GetFileIOManager());
}

void AniManager::MarkUsed(XAni& ani) const {
    ani.lastUse_ = engine_.GetTick();
}

void AniManager::GarbageCollection(uint32_t now) {
    constexpr uint32_t picturesKept = 20'000;  // milliseconds
    constexpr uint32_t animationsKept = 300'000;
    for (auto entry = cache_.begin(); entry != cache_.end();) {
        XAni& ani = *entry->second;
        const uint32_t age = now - ani.lastUse_;
        const bool isHeld = entry->second.use_count() > 1;
        if (!isHeld && age > picturesKept && ani.state_ > XAni::ANI_READ)
            ani.FreePictures(XAni::ANI_READ);
        entry = !isHeld && age > animationsKept ? cache_.erase(entry) : std::next(entry);
    }
}

XHardRef<XAni> AniRef::Get(AniManager& manager, bool async) {
    XHardRef<XAni> ani = ani_.lock();
    if (!ani || (ani->GetState() == XAni::ANI_READING && !async))
        ani_ = ani = manager.GetAni(path_, async);
    manager.MarkUsed(*ani);
    return ani;
}

}  // namespace Vendrake
