#pragma once

#include <array>
#include <list>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/effects/Effect.h"
#include "engine/sprites/Sprite.h"
#include "engine/world/ImmovableObj.h"
#include "engine/world/IWorld.h"

namespace Vendrake {

// The sprites, effects and immovable objects that the game has put into the world. World uses this
// class to implement IWorld. Removed objects live until DeleteRemoved(), so that they can be
// removed during a loop over the lists. Pointers to objects that no longer exist are ignored.
class WorldObjects : IEffectNotify {
public:
    explicit WorldObjects(EngineBase& engine) : engine_(engine) {}

    ISprite* NewSprite(VKSPRITE_LAYER layer, const std::wstring& model);
    void DeleteSprite(const ISprite* sprite);
    void DeleteAllSprite(VKSPRITE_LAYER layer, const ISprite* kept);  // `kept` may be null
    void MoveSpriteLayer(const ISprite* sprite, VKSPRITE_LAYER from, VKSPRITE_LAYER to);
    bool HasSprite(const ISprite* sprite) const;
    bool IsDeleted(const ISprite* sprite) const { return deletedSprites_.count(sprite) > 0; }

    IEffect* PlayOnceEffect(const std::wstring& name, VKEFFECT_LAYER layer, const CPOINT& place,
                            int loops, bool async, uint8_t soundType);
    IEffect* SetEffect(const std::wstring& name, VKEFFECT_LAYER layer, const CPOINT& place,
                       bool async);
    IEffect* SetContinueEffect(const std::wstring& first, const std::wstring& middle,
                               const std::wstring& last, int time, VKEFFECT_LAYER layer,
                               const CPOINT& place, bool async);
    IEffect* SetLinkedEffect(const std::wstring& name, VKEFFECT_LAYER layer, const CPOINT& from,
                             const CPOINT& to, float life, bool async);
    void RemoveEffect(IEffect* effect);
    // Includes the effects on sprites.
    void CountEffects(std::map<std::wstring, int>& byName) const;

    IImmovableObj* NewImmovableObj(const std::wstring& name, VKCOLOR colour, float scale);
    void DeleteImmovableObj(const IImmovableObj* object);
    void DeleteAllImmovableObj();

    void DeleteRemoved();  // called at the beginning of World::OnTick()
    void LeaveMap();       // removes all but the sprites
    void Tick(int delta);  // updates the sprites
    void UpdateSpriteAction();
    void UpdateEffects(int firstLayer, int lastLayer, unsigned delta);

    using Sprites = std::list<std::unique_ptr<Sprite>>;
    using Effects = std::list<std::unique_ptr<Effect>>;
    using Immovables = std::list<std::unique_ptr<ImmovableObj>>;
    const Sprites& GetSprites(int layer) const { return sprites_[layer]; }
    const Effects& GetEffects(int layer) const { return effects_[layer]; }
    const Immovables& GetImmovables() const { return immovables_; }

private:
    Effect* Add(std::unique_ptr<Effect> effect, VKEFFECT_LAYER layer, bool async);
    IEffect* Own(Effect* effect, VKDIRECTION direction);
    void OnAsyncLoaded(IEffect* effect, bool isReady) override;

    EngineBase& engine_;

    std::array<Sprites, SPRITE_LAYER_COUNT> sprites_;
    std::set<const ISprite*> deletedSprites_;
    // For each layer, the sprites that leave it, with their new layers.
    std::array<std::map<const ISprite*, VKSPRITE_LAYER>, SPRITE_LAYER_COUNT> moves_;

    std::array<Effects, EFFECT_LAYER_COUNT> effects_;
    std::set<const IEffect*> ownedEffects_;  // stay until they are removed or the map is unloaded
    std::set<const IEffect*> deletedEffects_;

    Immovables immovables_;
    std::set<const IImmovableObj*> deletedImmovables_;
};

}  // namespace Vendrake
