/*
 * Reads clips from XML, sorted by direction and action name, and lets the clip that fits a sprite
 * drive an effect. Both Update functions end in GetActionClip; the clip it finds is restarted and
 * driven afresh at each call. The manager keeps one counted object per path and hands out
 * references to it, until a sweep finds that only the cache still holds it.
 */
#include "engine/effects/Sebind.h"

#include "engine/sprites/ISprite.h"
#include "pfs/xml/CFileReader.h"

namespace Vendrake {

void Sebind::Load(const XMLIO::CINode& root, int flags) {
    for (const XMLIO::CINode& direction : root.GetElements()) {
        const uint32_t value = direction.GetIntAttribute(L"value");
        // The unsigned type lets one test reject both ends: -1 becomes 4294967295, which is not
        // below 8.
        if (value >= actions_.size()) continue;
        for (const XMLIO::CINode& action : direction.GetElements()) {
            // The first clip that loads under a name wins, and later duplicates are not loaded. A
            // clip that fails is erased, so GetActionClip returns null for it.
            const auto [clip, isNew] = actions_[value].try_emplace(action.GetName());
            if (isNew && clip->second.Load(action, nullptr, flags) != EffectClip::CLIP_LOADED)
                actions_[value].erase(clip);
        }
    }
}

EffectClip* Sebind::GetActionClip(VKDIRECTION direction, const std::wstring& action) {
    if (size_t(direction) >= actions_.size()) return nullptr;
    const auto found = actions_[direction].find(action);
    return found == actions_[direction].end() ? nullptr : &found->second;
}

bool Sebind::Update(const ISprite& sprite, Effect& effect, unsigned delta) {
    const std::wstring& played = sprite.GetCurActionName();
    return Update(sprite.GetDirection(), played.empty() ? sprite.GetDefaultAction() : played,
                  float(sprite.GetCurrentFrame()), toFloat(sprite.GetLocation()), effect, delta);
}

bool Sebind::Update(VKDIRECTION direction, const std::wstring& action, float frame,
                    const FPOINT& position, Effect& effect, unsigned delta) {
    EffectClip* const clip = GetActionClip(direction, action);
    if (!clip) return false;
    EffectClip::Owner sprite;
    sprite.position = position;
    sprite.direction = direction;
    effect.SetDivideLayer(0);
    clip->Restart();
    clip->Drive(effect, frame, delta, sprite);
    return true;
}

// A missing file is remembered as null, so that it is not looked for again.
XHardRef<Sebind> SebindManager::GetSebind(const std::wstring& path) {
    const auto [entry, isNew] = cache_.try_emplace(path);
    XMLIO::CFileReader file;
    if (isNew && file.OpenFile(path) == 0 && file.GetRootNode()) {
        entry->second = std::make_shared<Sebind>();
        entry->second->Load(file.GetRootNode(), 0);
    }
    return entry->second;
}

void SebindManager::ClearUnuseSebind() {
    // A count of 1 means that only the cache holds the object. Null entries count 0 and go too, so
    // a missing file is tried again afterwards.
    for (auto entry = cache_.begin(); entry != cache_.end();)
        entry = entry->second.use_count() > 1 ? std::next(entry) : cache_.erase(entry);
}

}  // namespace Vendrake
