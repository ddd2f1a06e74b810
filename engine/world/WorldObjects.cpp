/*
 * Holds the sprites and effects in one list per layer and the immovable objects in a single list.
 * New objects enter their list at once, whereas removals and moves between layers are only noted
 * by address, and DeleteRemoved() carries them out later. Effects pass through Add(), which has
 * their files loaded. Those that also pass through Own() stay after they have ended, while
 * UpdateEffects() notes the others for removal.
 */
#include "engine/world/WorldObjects.h"

#include <algorithm>
#include <utility>

#include "engine/effects/EffectManager.h"
#include "engine/effects/IParticleEffect.h"

namespace Vendrake {
namespace {

// Entries of `deleted` are compared as addresses and not dereferenced, so one without an object in
// `list` is passed over. Erasing a node destroys its object, since the list owns it.
template <class List, class Set> void eraseAll(List& list, const Set& deleted) {
    if (!deleted.empty())
        list.remove_if([&](const auto& object) { return deleted.count(object.get()) > 0; });
}

template <class List, class Object> bool has(const List& list, const Object* object) {
    return std::any_of(list.begin(), list.end(),
                       [object](const auto& other) { return other.get() == object; });
}

}  // namespace

// --- Sprites

ISprite* WorldObjects::NewSprite(VKSPRITE_LAYER layer, const std::wstring& model) {
    return sprites_[layer].emplace_back(std::make_unique<Sprite>(engine_, model)).get();
}

void WorldObjects::DeleteSprite(const ISprite* sprite) {
    // Without this test, the address of a sprite that is long gone would stay in the set until the
    // next DeleteRemoved(), and a new sprite created at that address meanwhile would be deleted.
    if (HasSprite(sprite)) deletedSprites_.insert(sprite);
}

void WorldObjects::DeleteAllSprite(VKSPRITE_LAYER layer, const ISprite* kept) {
    for (const auto& sprite : sprites_[layer]) deletedSprites_.insert(sprite.get());
    deletedSprites_.erase(kept);
}

// A second call with the same `from` replaces the target. An entry for a sprite that is not in
// `from` when DeleteRemoved() gets there is dropped without effect.
void WorldObjects::MoveSpriteLayer(const ISprite* sprite, VKSPRITE_LAYER from, VKSPRITE_LAYER to) {
    if (from != to) moves_[from][sprite] = to;
}

bool WorldObjects::HasSprite(const ISprite* sprite) const {
    return std::any_of(sprites_.begin(), sprites_.end(),
                       [sprite](const Sprites& layer) { return has(layer, sprite); });
}

// Sprites appended during the loop to the list being walked are ticked too, since growing a
// std::list leaves its iterators valid.
void WorldObjects::Tick(int delta) {
    for (const Sprites& layer : sprites_)
        for (const auto& sprite : layer) sprite->tick(delta);
}

void WorldObjects::UpdateSpriteAction() {
    for (const Sprites& layer : sprites_)
        for (const auto& sprite : layer) sprite->UpdateAction();
}

// --- Effects

// Returns null if `effect` is null, or if AssureResource() finds that its files are missing.
Effect* WorldObjects::Add(std::unique_ptr<Effect> effect, VKEFFECT_LAYER layer, bool async) {
    if (!effect) return nullptr;
    const VKEFFECT_RESOURCE files = effect->AssureResource(async);
    if (files == EFFECT_MISSING) return nullptr;
    if (files == EFFECT_LOADING) effect->AddNotify(this);
    effect->SetScaleType(EFFECT_SCALE_ALL);
    return effects_[layer].emplace_back(std::move(effect)).get();
}

// Accepts the null of a failed Add(), so callers can pass its result on unchecked.
IEffect* WorldObjects::Own(Effect* effect, VKDIRECTION direction) {
    if (!effect) return nullptr;
    effect->SetDirection(direction);
    ownedEffects_.insert(effect);
    return effect;
}

// An owned effect stays listed even if its files fail to load, because the game may still hold the
// pointer and pass it to RemoveEffect().
void WorldObjects::OnAsyncLoaded(IEffect* effect, bool isReady) {
    if (!isReady && ownedEffects_.count(effect) == 0) deletedEffects_.insert(effect);
}

IEffect* WorldObjects::PlayOnceEffect(const std::wstring& name, VKEFFECT_LAYER layer,
                                      const CPOINT& place, int loops, bool async,
                                      uint8_t soundType) {
    std::unique_ptr<Effect> created = engine_.GetEffectManager()->CreateEffect(name, false);
    if (!created) return nullptr;
    created->SetSoundType(soundType);
    Effect* effect = Add(std::move(created), layer, async);
    if (!effect) return nullptr;
    effect->SetLoopNum(loops);
    effect->SetLocation(place);
    // The effect does not go through Own(), so it is deleted after it has ended, and the returned
    // pointer must not be used beyond that.
    return effect;
}

IEffect* WorldObjects::SetEffect(const std::wstring& name, VKEFFECT_LAYER layer,
                                 const CPOINT& place, bool async) {
    Effect* effect = Add(engine_.GetEffectManager()->CreateEffect(name, true), layer, async);
    if (!effect) return nullptr;
    effect->SetLocation(place);
    if (IParticleEffect* particles = effect->TryConvertToParticle())
        particles->SetCycleMode(CYCLE_LIFE);
    return Own(effect, DIR_DOWN);
}

IEffect* WorldObjects::SetContinueEffect(const std::wstring& first, const std::wstring& middle,
                                         const std::wstring& last, int time, VKEFFECT_LAYER layer,
                                         const CPOINT& place, bool async) {
    Effect* effect =
        Add(engine_.GetEffectManager()->CreateListEffect(first, middle, last, time, true, async),
            layer, async);
    if (effect) effect->SetLocation(place);
    return Own(effect, DIR_UP);
}

IEffect* WorldObjects::SetLinkedEffect(const std::wstring& name, VKEFFECT_LAYER layer,
                                       const CPOINT& from, const CPOINT& to, float life,
                                       bool async) {
    return Own(
        Add(engine_.GetEffectManager()->CreateLinkedEffect(name, from, to, life), layer, async),
        DIR_UP);
}

void WorldObjects::RemoveEffect(IEffect* effect) {
    // `effect` is dereferenced only if its address was still owned, so null, a second call, or an
    // effect from before LeaveMap() ends here.
    if (ownedEffects_.erase(effect) == 0) return;
    deletedEffects_.insert(effect);
    effect->ClearNotify();
    effect->Stop();
}

void WorldObjects::CountEffects(std::map<std::wstring, int>& byName) const {
    for (const Effects& layer : effects_)
        for (const auto& effect : layer)
            if (deletedEffects_.count(effect.get()) == 0) ++byName[effect->GetName()];
    for (const Sprites& layer : sprites_)
        for (const auto& sprite : layer) sprite->CountEffects(byName);
}

// The effects in ownedEffects_ stay, even when they have ended.
void WorldObjects::UpdateEffects(int firstLayer, int lastLayer, unsigned delta) {
    // Both limits are included. Update() comes first in the condition, so that owned effects are
    // updated as well.
    for (int layer = firstLayer; layer <= lastLayer; ++layer)
        for (const auto& effect : effects_[layer])
            if (!effect->Update(delta) && ownedEffects_.count(effect.get()) == 0)
                deletedEffects_.insert(effect.get());
}

// --- Objects that do not move

IImmovableObj* WorldObjects::NewImmovableObj(const std::wstring& name, VKCOLOR colour,
                                             float scale) {
    return immovables_.emplace_back(std::make_unique<ImmovableObj>(engine_, name, colour, scale))
        .get();
}

void WorldObjects::DeleteImmovableObj(const IImmovableObj* object) {
    if (has(immovables_, object)) deletedImmovables_.insert(object);
}

void WorldObjects::DeleteAllImmovableObj() {
    for (const auto& object : immovables_) deletedImmovables_.insert(object.get());
}

// --- All kinds of objects

// Listeners may remove more objects meanwhile. These are deleted in the next call. A sprite that
// moves to a higher layer can move on from there in the same call, since the layers are handled in
// ascending order.
void WorldObjects::DeleteRemoved() {
    const auto effects = std::exchange(deletedEffects_, {});
    const auto sprites = std::exchange(deletedSprites_, {});
    const auto immovables = std::exchange(deletedImmovables_, {});
    for (Effects& layer : effects_) eraseAll(layer, effects);
    for (Sprites& layer : sprites_) eraseAll(layer, sprites);
    eraseAll(immovables_, immovables);
    // Moves follow the erasing, so a sprite that was both moved and deleted is no longer found
    // here. Example: if a sprite has moves from 0 to 2 and from 2 to 1, the pass for layer 0 puts
    // it into 2, and the pass for layer 2 puts it into 1.
    for (int layer = 0; layer < SPRITE_LAYER_COUNT; ++layer) {
        Sprites& from = sprites_[layer];
        for (auto sprite = from.begin(); !moves_[layer].empty() && sprite != from.end();) {
            // The iterator has to advance before splice(), which takes the node into the other
            // list. Afterwards, ++ would continue in that list.
            const auto current = sprite++;
            const auto move = moves_[layer].find(current->get());
            if (move == moves_[layer].end()) continue;
            Sprites& to = sprites_[move->second];
            to.splice(to.end(), from, current);
        }
        moves_[layer].clear();
    }
}

// The objects stay listed until the next DeleteRemoved(), so effects are stopped and immovable
// objects hidden for the time between. Clearing ownedEffects_ makes later calls of RemoveEffect()
// with the old pointers do nothing.
void WorldObjects::LeaveMap() {
    for (const Effects& layer : effects_) {
        for (const auto& effect : layer) {
            effect->Stop();
            deletedEffects_.insert(effect.get());
        }
    }
    ownedEffects_.clear();
    for (const auto& object : immovables_) object->SetVisible(false);
    DeleteAllImmovableObj();
}

}  // namespace Vendrake
