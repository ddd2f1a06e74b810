#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "game/role/battle/BattleImages.h"
#include "game/role/battle/CPicture.h"

namespace Vendrake {
struct PictureFile;
}

// The battle's pictures by id. Pictures with the same path share a texture, which is loaded for the
// first of them and freed with the last. The engine decides whether it is loaded in the background.
// Main thread only.
class CPictureManager {
public:
    static CPictureManager* GetPictureManagerPtr();

    // Ids count from 1 and are never used again. A picture whose file is missing draws nothing.
    // `area` is the part of the texture that it shows, in pixels.
    unsigned CreatePicture(const std::wstring& path,
                           const std::optional<Vendrake::FRECT>& area = {});
    CPicture* GetPicture(unsigned id);  // null when there is none
    void DestroyPicture(unsigned id);
    bool IsLoading() const;             // whether any picture is being loaded
    bool IsLoading(unsigned id) const;  // false when its file is loaded or has failed to load

    // These add, remove and count the users of a texture. The texture is freed with its last user.
    void Ref(const std::wstring& path);
    void Unref(const std::wstring& path);
    int GetRef(const std::wstring& path) const;

private:
    class ReadTask;
    struct STexture {
        int handle = 0;
        int references = 0;
        std::shared_ptr<ReadTask> reading;  // null unless the file is being read
    };
    struct SPictureItem {
        CPicture picture;
        std::wstring path;
        std::optional<Vendrake::FRECT> area;
    };

    static void Load(const std::wstring& path, STexture& texture);
    static void Show(SPictureItem& item, int texture);
    void OnRead(const std::wstring& path, const Vendrake::PictureFile& file);

    std::map<std::wstring, STexture> m_textures;
    std::map<unsigned, SPictureItem> m_pictures;
    unsigned m_nextId = 1;
};

// Owns one picture of the manager, or none.
class CPictureRef {
public:
    CPictureRef() = default;
    explicit CPictureRef(const std::wstring& path);
    // Shows an area of this size, in pixels, from the image's top left corner on.
    CPictureRef(const ImageSource& image, const SSize& size);
    explicit CPictureRef(const ImageSource& image);  // shows the whole image
    ~CPictureRef();
    CPictureRef(CPictureRef&& other) noexcept : m_id(std::exchange(other.m_id, 0)) {}
    CPictureRef& operator=(CPictureRef other) noexcept {
        std::swap(m_id, other.m_id);
        return *this;
    }

    explicit operator bool() const { return m_id != 0; }
    bool IsLoading() const { return CPictureManager::GetPictureManagerPtr()->IsLoading(m_id); }
    CPicture* get() const { return CPictureManager::GetPictureManagerPtr()->GetPicture(m_id); }
    CPicture* operator->() const { return get(); }
    CPicture& operator*() const { return *get(); }

private:
    unsigned m_id = 0;
};
