/*
 * Shares textures between pictures by path and counts their users. CreatePicture() loads a texture
 * for its first user, either at once or through a ReadTask, whose result reaches OnRead() and is
 * then handed to the pictures already waiting for it. Until then they have handle 0 and draw
 * nothing. DestroyPicture() gives the reference back, and the last one cancels the read and frees
 * the texture. CPictureRef ties one picture id to the life of an object.
 */
#include "game/role/battle/CPictureManager.h"

#include <algorithm>

#include "engine/render/PictureFile.h"
#include "game/role/battle/BattleEngine.h"

using Vendrake::FileIOManager;
using Vendrake::PictureFile;
using Vendrake::Renderer;

class CPictureManager::ReadTask : public Vendrake::PictureReadTask {
public:
    ReadTask(const Renderer& renderer, const std::wstring& path)
        : PictureReadTask(renderer, path) {}

private:
    void OnReady() override { GetPictureManagerPtr()->OnRead(path_, file_); }
};

// Never deleted, because static objects may still own pictures when the process ends.
CPictureManager* CPictureManager::GetPictureManagerPtr() {
    static auto* const manager = new CPictureManager;
    return manager;
}

unsigned CPictureManager::CreatePicture(const std::wstring& path,
                                        const std::optional<Vendrake::FRECT>& area) {
    // Only a new path is loaded. A known one is taken as it stands, whether loaded, still being
    // read or failed, so a failed file is not tried again while it has users. The empty path gets
    // an entry too, so that counting works the same for it.
    const auto [texture, isNew] = m_textures.try_emplace(path);
    if (isNew && !path.empty()) Load(path, texture->second);
    Ref(path);
    SPictureItem& item = m_pictures[m_nextId];
    item.path = path;
    item.area = area;
    // The handle is still 0 if the file is being read; OnRead() calls Show() again.
    Show(item, texture->second.handle);
    return m_nextId++;
}

void CPictureManager::Load(const std::wstring& path, STexture& texture) {
    Vendrake::EngineBase& engine = GetBattleEngine();
    Renderer* const renderer = engine.GetRenderer();
    if (!renderer) return;
    if (engine.IsAsyncRead()) {
        texture.reading = std::make_shared<ReadTask>(*renderer, path);
        // If the request is refused, `reading` is cleared, so that the picture does not count as
        // loading for ever, and the file is loaded at once instead.
        if (engine.GetFileIOManager()->AsyncReadFile(texture.reading)) return;
        texture.reading.reset();
    }
    texture.handle = renderer->LoadPicture(path);
}

// The texture still exists: when its last user leaves, the task is cancelled.
void CPictureManager::OnRead(const std::wstring& path, const PictureFile& file) {
    STexture& texture = m_textures.at(path);
    texture.reading.reset();
    texture.handle = GetBattleEngine().GetRenderer()->LoadPictureFile(file);
    // Bytes that give no texture mean a damaged file; without bytes there was nothing to decode,
    // so nothing is reported.
    if (texture.handle == 0 && !file.bytes.empty()) FileIOManager::ReportDamaged(path);
    for (auto& [id, item] : m_pictures)
        if (item.path == path) Show(item, texture.handle);
}

// The area is in pixels but the source runs from 0 to 1, so the texture's size must be known
// first. In a texture of 256 by 128, the area from {64, 0} to {128, 32} starts at 0.25, 0 and is
// 0.25 wide and high.
void CPictureManager::Show(SPictureItem& item, int texture) {
    item.picture.SetPicture(texture);
    const Renderer* const renderer = GetBattleEngine().GetRenderer();
    Vendrake::PictureInfo info;
    if (!item.area || !renderer || !renderer->GetPictureInfo(texture, info)) return;
    const auto width = float(info.width), height = float(info.height);
    item.picture.SetSrcRect(item.area->left / width, item.area->top / height,
                            item.area->Width() / width, item.area->Height() / height);
}

bool CPictureManager::IsLoading() const {
    return std::any_of(m_textures.begin(), m_textures.end(),
                       [](const auto& texture) { return texture.second.reading != nullptr; });
}

bool CPictureManager::IsLoading(unsigned id) const {
    const auto item = m_pictures.find(id);
    // at() relies on each picture holding a reference that keeps its texture's entry in the map.
    return item != m_pictures.end() && m_textures.at(item->second.path).reading;
}

CPicture* CPictureManager::GetPicture(unsigned id) {
    const auto item = m_pictures.find(id);
    return item == m_pictures.end() ? nullptr : &item->second.picture;
}

void CPictureManager::DestroyPicture(unsigned id) {
    // extract() takes the picture out of the map but keeps its path alive until Unref() is done.
    // An unknown id does nothing.
    if (const auto item = m_pictures.extract(id)) Unref(item.mapped().path);
}

// Counts a user of a texture that already has an entry. It loads nothing and ignores an unknown
// path.
void CPictureManager::Ref(const std::wstring& path) {
    const auto texture = m_textures.find(path);
    if (texture != m_textures.end()) ++texture->second.references;
}

void CPictureManager::Unref(const std::wstring& path) {
    const auto texture = m_textures.find(path);
    if (texture == m_textures.end() || --texture->second.references > 0) return;
    // The cancel has to come before the erase, because OnRead() expects to find the entry.
    if (texture->second.reading) texture->second.reading->Cancel();
    if (Renderer* renderer = GetBattleEngine().GetRenderer())
        renderer->FreePicture(texture->second.handle);
    m_textures.erase(texture);
}

int CPictureManager::GetRef(const std::wstring& path) const {
    const auto texture = m_textures.find(path);
    return texture == m_textures.end() ? 0 : texture->second.references;
}

CPictureRef::CPictureRef(const std::wstring& path)
    : m_id(CPictureManager::GetPictureManagerPtr()->CreatePicture(path)) {}

CPictureRef::CPictureRef(const ImageSource& image, const SSize& size) {
    CPictureManager& pictures = *CPictureManager::GetPictureManagerPtr();
    if (image) {
        const auto left = float(image->left), top = float(image->top);
        m_id = pictures.CreatePicture(
            L"/ui/imagesets/" + image->file,
            Vendrake::FRECT{left, top, left + size.width, top + size.height});
    } else {
        // A picture with an empty path draws nothing, but it exists, so SetSize() below and the
        // owner's calls through `->` have an object to work on.
        m_id = pictures.CreatePicture(L"");
    }
    get()->SetSize(size);
}

CPictureRef::CPictureRef(const ImageSource& image)
    : CPictureRef(image, image ? SSize{float(image->width), float(image->height)} : SSize()) {}

// An empty or moved-from reference has id 0, which no picture ever gets, so nothing is destroyed.
CPictureRef::~CPictureRef() {
    CPictureManager::GetPictureManagerPtr()->DestroyPicture(m_id);
}
