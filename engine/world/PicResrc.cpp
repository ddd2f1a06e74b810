/*
 * Shares pictures between maps and loads them while someone uses them. PictureTable has one
 * PicResrc for each path, and PictureHold counts as a user of those in its list. Load() and
 * LoadLater() both end in Take(), which accepts the first file that arrives, and Free() returns a
 * picture to its initial state.
 */
#include "engine/world/PicResrc.h"

#include "engine/core/ConfigManager.h"
#include "engine/core/EngineBase.h"
#include "engine/render/PictureFile.h"

namespace Vendrake {

// Holds a reference, so the picture outlives the read even if the table drops it meanwhile.
class PicResrc::MapPicElementReadTask : public PictureReadTask {
public:
    // The base class is initialised before picture_, so `picture` has not been moved from when its
    // engine and path are read.
    MapPicElementReadTask(XHardRef<PicResrc> picture, std::function<void()> done)
        : PictureReadTask(*picture->engine_.GetRenderer(), picture->path_),
          picture_(std::move(picture)),
          done_(std::move(done)) {}

private:
    void OnReady() override {
        picture_->Take(file_);
        if (done_) done_();
    }

    const XHardRef<PicResrc> picture_;
    const std::function<void()> done_;
};

void PicResrc::Load() {
    if (isRead_) return;
    XBuffer file;
    FileIOManager::GetFileImage(path_, file);
    Take({file, engine_.GetRenderer()->GetDriverForms()});
}

bool PicResrc::LoadLater(std::function<void()> done) {
    if (isRead_ || isAsked_) return false;
    // Stays false if the request is refused, so a later call can try again.
    isAsked_ = engine_.GetFileIOManager()->AsyncReadFile(
        std::make_shared<MapPicElementReadTask>(shared_from_this(), std::move(done)));
    return isAsked_;
}

// Ignores the file when the picture has no users any more, or was loaded meanwhile.
void PicResrc::Take(const PictureFile& file) {
    if (isRead_ || users_ == 0) return;
    // Set before the file is checked, so that a failed file also counts as read. Only Free()
    // allows another try.
    isRead_ = true;
    if (file.bytes.empty()) return;
    const bool isManaged = engine_.GetConfigManager()->GetCreateTexturePoolType() != POOL_DEFAULT;
    PictureInfo info;
    info.pool = isManaged ? POOL_MANAGED : POOL_DEFAULT;
    handle_ = engine_.GetRenderer()->LoadPictureFile(file, &info, TEXTURE_FORMAT_NONE, info.pool);
    if (handle_ == 0) FileIOManager::ReportDamaged(path_);
    isManaged_ = info.pool != POOL_DEFAULT;
}

void PicResrc::Restore() {
    if (!handle_ || isManaged_) return;
    // Load() does nothing while isRead_ is set, so Free() has to come first.
    Free();
    Load();
}

void PicResrc::Free() {
    if (handle_) engine_.GetRenderer()->FreePicture(handle_);
    handle_ = 0;
    isRead_ = isAsked_ = false;
}

XHardRef<PicResrc> PictureTable::Get(const std::wstring& path) {
    XHardRef<PicResrc>& picture = pictures_[path];
    if (!picture) picture = std::make_shared<PicResrc>(engine_, path);
    return picture;
}

void PictureTable::DropUnused() {
    // A count of 1 means that only the table refers to the picture. A read in progress has its own
    // reference and so prevents the removal.
    for (auto entry = pictures_.begin(); entry != pictures_.end();)
        entry = entry->second.use_count() == 1 ? pictures_.erase(entry) : std::next(entry);
}

void PictureTable::Restore() {
    for (const auto& [path, picture] : pictures_) picture->Restore();
}

// Adds the new users before it removes the old ones, so that pictures in both lists stay loaded.
void PictureHold::Set(const std::vector<PicResrc*>& pictures) {
    before_.swap(pictures_);
    for (PicResrc* picture : pictures) {
        picture->AddUser();
        pictures_.push_back(picture->shared_from_this());
    }
    // RemoveUser() can free the picture's memory, but the object lives at least until before_ is
    // cleared. A picture listed twice was added twice and is removed twice.
    for (const XHardRef<PicResrc>& picture : before_) picture->RemoveUser();
    before_.clear();
}

}  // namespace Vendrake
