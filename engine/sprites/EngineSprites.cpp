#include "engine/sprites/EngineSprites.h"

namespace Vendrake {

uint32_t EngineSprites::Create(const std::wstring& model) {
    Sprite& sprite = sprites_.try_emplace(++lastId_, engine_, model).first->second.sprite;
    sprite.SetScreenCoord(true);
    sprite.EnableShadow(false);
    return lastId_;
}

Sprite* EngineSprites::Find(uint32_t id) {
    const auto entry = sprites_.find(id);
    return entry == sprites_.end() || entry->second.isReleased ? nullptr : &entry->second.sprite;
}

bool EngineSprites::Release(uint32_t id) {
    if (!Find(id)) return false;
    sprites_.at(id).isReleased = true;
    return true;
}

void EngineSprites::CountByModel(std::map<std::wstring, int>& counts) const {
    for (const auto& [id, shown] : sprites_)
        if (!shown.isReleased) ++counts[shown.sprite.GetModelName()];
}

// Updates the sprites, and deletes the released ones. Release() does not delete them itself, since
// listeners may call it during this loop.
void EngineSprites::Update(int delta) {
    for (auto entry = sprites_.begin(); entry != sprites_.end();) {
        if (entry->second.isReleased) {
            entry = sprites_.erase(entry);
        } else {
            entry->second.sprite.tick(delta);
            entry->second.sprite.UpdateAction();
            ++entry;
        }
    }
}

}  // namespace Vendrake
