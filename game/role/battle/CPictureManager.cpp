#include "game/role/battle/CPictureManager.h"

#include "engine/render/Renderer.h"
#include "game/role/battle/BattleEngine.h"

// Never deleted: owners of pictures may outlive any static object.
CPictureManager* CPictureManager::GetPictureManagerPtr() {
    static auto* const manager = new CPictureManager;
    return manager;
}

unsigned CPictureManager::CreatePicture(const std::wstring& path) {
    const auto [texture, isNew] = m_textures.try_emplace(path);
    Vendrake::Renderer* const renderer = GetBattleEngine().GetRenderer();
    if (isNew && renderer && !path.empty()) texture->second.handle = renderer->LoadPicture(path);
    Ref(path);
    SPictureItem& item = m_pictures[m_nextId];
    item.path = path;
    item.picture.SetPicture(texture->second.handle);
    return m_nextId++;
}

CPicture* CPictureManager::GetPicture(unsigned id) {
    const auto item = m_pictures.find(id);
    return item == m_pictures.end() ? nullptr : &item->second.picture;
}

void CPictureManager::DestroyPicture(unsigned id) {
    if (const auto item = m_pictures.extract(id)) Unref(item.mapped().path);
}

void CPictureManager::Ref(const std::wstring& path) {
    const auto texture = m_textures.find(path);
    if (texture != m_textures.end()) ++texture->second.references;
}

void CPictureManager::Unref(const std::wstring& path) {
    const auto texture = m_textures.find(path);
    if (texture == m_textures.end() || --texture->second.references > 0) return;
    if (Vendrake::Renderer* renderer = GetBattleEngine().GetRenderer())
        renderer->FreePicture(texture->second.handle);
    m_textures.erase(texture);
}

int CPictureManager::GetRef(const std::wstring& path) const {
    const auto texture = m_textures.find(path);
    return texture == m_textures.end() ? 0 : texture->second.references;
}

CPictureRef::CPictureRef(const std::wstring& path)
    : m_id(CPictureManager::GetPictureManagerPtr()->CreatePicture(path)) {}

CPictureRef::CPictureRef(const ImageSource& image, const SSize& size)
    : CPictureRef(image ? L"/ui/imagesets/" + image->file : L"") {
    CPicture& picture = *get();
    picture.SetSize(size);
    const Vendrake::Renderer* const renderer = GetBattleEngine().GetRenderer();
    Vendrake::PictureInfo texture;
    if (!image || !renderer || !renderer->GetPictureInfo(picture.GetPicture(), texture)) return;
    const auto width = float(texture.width), height = float(texture.height);
    picture.SetSrcRect(float(image->left) / width, float(image->top) / height, size.width / width,
                       size.height / height);
}

CPictureRef::CPictureRef(const ImageSource& image)
    : CPictureRef(image, image ? SSize{float(image->width), float(image->height)} : SSize()) {}

CPictureRef::~CPictureRef() {
    CPictureManager::GetPictureManagerPtr()->DestroyPicture(m_id);
}
