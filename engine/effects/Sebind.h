#pragma once

#include <array>
#include <map>
#include <string>

#include "engine/effects/EffectClip.h"

namespace Vendrake {

class ISprite;

// How an effect on a sprite moves with the sprite. There can be a clip for each direction and
// action.
class Sebind {
public:
    void Load(const XMLIO::CINode& root, int flags);  // flags: EffectClip::LoadFlag
    EffectClip* GetActionClip(VKDIRECTION direction, const std::wstring& action);  // or null

    // Places the effect relative to the position of the sprite, and updates it. Returns false when
    // there is no clip for the direction and action.
    bool Update(VKDIRECTION direction, const std::wstring& action, float frame,
                const FPOINT& position, Effect& effect, unsigned delta);
    // Takes the direction, action, frame and position from the sprite.
    bool Update(const ISprite& sprite, Effect& effect, unsigned delta);

private:
    std::array<std::map<std::wstring, EffectClip>, 8> actions_;
};

// The loaded Sebind files, by their package paths. Main thread only.
class SebindManager {
public:
    XHardRef<Sebind> GetSebind(const std::wstring& path);  // null when the file cannot be read
    void ClearUnuseSebind();

private:
    std::map<std::wstring, XHardRef<Sebind>> cache_;
};

}  // namespace Vendrake
