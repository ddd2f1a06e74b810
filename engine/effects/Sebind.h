#pragma once

#include <array>
#include <map>
#include <string>

#include "engine/effects/EffectClip.h"

namespace Vendrake {

class ISprite;

// How an effect moves with the sprite that wears it: a clip for each direction and action.
class Sebind {
public:
    void Load(const XMLIO::CINode& root, int flags);  // those of EffectClip::Load
    EffectClip* GetActionClip(VKDIRECTION direction, const std::wstring& action);  // or null

    // Moves the effect on, around the sprite's place. False when the sprite's action says nothing.
    bool Update(VKDIRECTION direction, const std::wstring& action, float frame,
                const FPOINT& position, Effect& effect, unsigned delta);
    bool Update(const ISprite& sprite, Effect& effect, unsigned delta);  // by what it does now

private:
    std::array<std::map<std::wstring, EffectClip>, 8> actions_;
};

// The bindings in use, by the package paths of their files. Main thread only.
class SebindManager {
public:
    XHardRef<Sebind> GetSebind(const std::wstring& path);  // null when there is no such file
    void ClearUnuseSebind();

private:
    std::map<std::wstring, XHardRef<Sebind>> cache_;
};

}  // namespace Vendrake
