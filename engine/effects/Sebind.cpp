#include "engine/effects/Sebind.h"

#include "pfs/xml/CFileReader.h"

namespace Vendrake {

void Sebind::Load(const XMLIO::CINode& root) {
    for (const XMLIO::CINode& direction : root.GetElements()) {
        const uint32_t value = direction.GetIntAttribute(L"value");
        if (value >= actions_.size()) continue;
        for (const XMLIO::CINode& action : direction.GetElements()) {
            const auto [clip, isNew] = actions_[value].try_emplace(action.GetName());
            if (isNew) clip->second.Load(action);
        }
    }
}

bool Sebind::Update(VKDIRECTION direction, const std::wstring& action, float frame,
                    const FPOINT& position, Effect& effect, unsigned delta) {
    const auto clip = actions_.at(direction).find(action);
    if (clip == actions_[direction].end()) return false;
    EffectClip::Owner sprite;
    sprite.position = position;
    sprite.direction = direction;
    effect.SetDivideLayer(0);
    clip->second.Restart();
    clip->second.Update(effect, frame, delta, sprite);
    return true;
}

// A file that is not there is not looked for again.
XHardRef<Sebind> SebindManager::GetSebind(const std::wstring& path) {
    const auto [entry, isNew] = cache_.try_emplace(path);
    XMLIO::CFileReader file;
    if (isNew && file.OpenFile(path) == 0 && file.GetRootNode()) {
        entry->second = std::make_shared<Sebind>();
        entry->second->Load(file.GetRootNode());
    }
    return entry->second;
}

void SebindManager::ClearUnuseSebind() {
    for (auto entry = cache_.begin(); entry != cache_.end();)
        entry = entry->second.use_count() > 1 ? std::next(entry) : cache_.erase(entry);
}

}  // namespace Vendrake
