#pragma once

#include <map>
#include <string>

#include "engine/sprites/Sprite.h"

namespace Vendrake {

// The sprites of IEngine::CreateEngineSprite(). They have places on the screen, not in the world.
// Main thread only.
class EngineSprites {
public:
    explicit EngineSprites(EngineBase& engine) : engine_(engine) {}

    uint32_t Create(const std::wstring& model);  // returns the id, which is never reused
    Sprite* Find(uint32_t id);                   // null: unknown or released
    bool Release(uint32_t id);                   // Update() deletes the sprite later

    void CountByModel(std::map<std::wstring, int>& counts) const;  // adds to the counts

    void Update(int delta);
    void Clear() { sprites_.clear(); }

private:
    struct Shown {
        explicit Shown(EngineBase& engine, const std::wstring& model) : sprite(engine, model) {}
        Sprite sprite;
        bool isReleased = false;
    };

    EngineBase& engine_;
    std::map<uint32_t, Shown> sprites_;
    uint32_t lastId_ = 0;
};

}  // namespace Vendrake
