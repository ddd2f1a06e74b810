/*
 * Keeps the effects attached to a sprite: creates and loads them, moves and advances them with the
 * sprite, and draws them behind, in front or on top of it. Played effects go away when they have
 * ended, while lasting ones stay until the game removes them. An effect that ends or is removed
 * only gets a mark, and Update() deletes the marked ones after its loop. This lets listeners call
 * back into this class while an effect is running.
 */
#include "engine/sprites/SpriteEffects.h"

#include <algorithm>

#include "engine/effects/EffectManager.h"
#include "engine/effects/VpkEffect.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

// Converts an offset for a sprite that looks down into the offset for this direction.
FPOINT turned(const CPOINT& offset, VKDIRECTION direction) {
    // The directions are 0 to 7, clockwise from up, and the sine is the cosine six steps further
    // on. In direction 4, down, the factors are 1 and 0, so the offset stays. In direction 2 they
    // are 0 and -1, so (0, 10) becomes (10, 0).
    constexpr float Cosines[] = {-1, -0.7071f, 0, 0.7071f, 1, 0.7071f, 0, -0.7071f};
    const float cosine = Cosines[direction], sine = Cosines[(direction + 6) % 8];
    return {float(offset.x) * cosine - float(offset.y) * sine,
            float(offset.x) * sine + float(offset.y) * cosine};
}

}  // namespace

void SpriteEffects::Play(const std::wstring& name, const CPOINT& offset, int loops, unsigned flags,
                         uint8_t soundType) {
    std::unique_ptr<Effect> effect = engine_.GetEffectManager()->CreateEffect(name, false);
    if (!effect) return;
    effect->SetSoundType(soundType);
    effect->SetLoopNum(loops);
    Add({std::move(effect), offset, flags, false, false}, flags & SPRITE_EFFECT_ASYNC);
}

IEffect* SpriteEffects::Set(const std::wstring& name, const CPOINT& offset, unsigned flags) {
    return Add({engine_.GetEffectManager()->CreateEffect(name, true), offset, flags, true, false},
               flags != 0);
}

IEffect* SpriteEffects::SetContinue(const std::wstring& first, const std::wstring& middle,
                                    const std::wstring& last, int time, const CPOINT& offset,
                                    unsigned flags) {
    const bool async = flags & SPRITE_EFFECT_ASYNC;
    return Add(
        {engine_.GetEffectManager()->CreateListEffect(first, middle, last, time, true, async),
         offset, flags, true, false},
        async);
}

// Takes over the effect and returns a plain pointer, which stays valid when worn_ grows, since
// only the owning pointers move. A failed creation ends here as null, and an effect with missing
// files is deleted on return.
IEffect* SpriteEffects::Add(EffectInfo worn, bool async) {
    Effect* const effect = worn.effect.get();
    if (!effect) return nullptr;
    const VKEFFECT_RESOURCE files = effect->AssureResource(async);
    if (files == EFFECT_MISSING) return nullptr;
    if (files == EFFECT_LOADING) effect->AddNotify(this);
    if (!(worn.flags & SPRITE_EFFECT_OWN_SCALE)) effect->SetScale(scale, scale);
    effect->SetScaleType(EFFECT_SCALE_POSITION);
    effect->SetScreenCrood(isOnScreen);
    worn_.push_back(std::move(worn));
    return effect;
}

// If a played effect could not be loaded, marks it for removal. It is not deleted at once, since it
// is still calling its listeners. A lasting effect stays, because the game may have a pointer to
// it.
void SpriteEffects::OnAsyncLoaded(IEffect* effect, bool isReady) {
    if (EffectInfo* worn = Find(effect)) worn->isRemoved = !isReady && !worn->isLasting;
}

// The result points into worn_, so use it only until worn_ changes. Null finds nothing, since
// Add() never stores it.
SpriteEffects::EffectInfo* SpriteEffects::Find(const IEffect* effect) {
    const auto found = std::find_if(worn_.begin(), worn_.end(), [&](const EffectInfo& worn) {
        return worn.effect.get() == effect;
    });
    return found == worn_.end() ? nullptr : &*found;
}

void SpriteEffects::Remove(IEffect* effect) {
    EffectInfo* worn = Find(effect);
    if (!worn) return;
    worn->isRemoved = true;
    // Without this, a load that finishes later could reach OnAsyncLoaded(), which would reset the
    // mark of a lasting effect.
    effect->ClearNotify();
    effect->Stop();
}

bool SpriteEffects::ChangeOffset(IEffect* effect, const CPOINT& offset) {
    EffectInfo* worn = Find(effect);
    if (worn) worn->offset = offset;
    return worn;
}

// With the sprite at (100, 200), effectPos (0, -60) and the offset (0, 10), a raised effect is at
// (100, 150). If it also turns, direction 2 makes the offset (10, 0) and the place (110, 140).
// Played effects are never raised.
CPOINT SpriteEffects::PlaceOf(const EffectInfo& worn, const Wearer& wearer) {
    const bool isBound =
        worn.flags & SPRITE_EFFECT_BY_BIND && worn.effect->GetEffectBindType() == 1;
    const bool isRaised = worn.isLasting && (worn.flags & SPRITE_EFFECT_RAISED || isBound);
    const CPOINT base = isRaised ? wearer.location + wearer.effectPos : wearer.location;
    if (!(worn.flags & SPRITE_EFFECT_TURNS)) return base + worn.offset;
    const FPOINT place = toFloat(base) + turned(worn.offset, wearer.direction);
    return {toWhole(place.x), toWhole(place.y)};
}

// Listeners may add effects during the update, so the loop uses an index.
void SpriteEffects::Update(const Wearer& wearer, unsigned delta) {
    for (size_t i = 0; i < worn_.size(); ++i) {
        // Copied, since a listener that adds effects may move the entries of worn_. The reference
        // to the effect itself survives that.
        const unsigned flags = worn_[i].flags;
        Effect& effect = *worn_[i].effect;
        const bool isLasting = worn_[i].isLasting;
        effect.SetDirection(wearer.direction);
        // A lasting effect with SPRITE_EFFECT_DRIVEN gets neither a place nor time here, only the
        // direction and perhaps the frame.
        if (!isLasting || !(flags & SPRITE_EFFECT_DRIVEN)) {
            effect.SetLocation(PlaceOf(worn_[i], wearer));
            if (!effect.Update(delta) && !isLasting) worn_[i].isRemoved = true;
        }
        // Comes after Update(), so that the sprite's frame replaces the one the effect has reached
        // by itself.
        if (flags & SPRITE_EFFECT_FRAME && effect.GetType() == EFFECT_ANIMATION)
            static_cast<VpkEffect&>(effect).SetFrame(wearer.frame);
    }
    worn_.erase(std::remove_if(worn_.begin(), worn_.end(),
                               [](const EffectInfo& worn) { return worn.isRemoved; }),
                worn_.end());
}

// Calls `draw` in the order of drawing: first the lasting effects, then the played ones.
template <class Draw> void SpriteEffects::FromBehind(Draw draw) {
    for (const bool isLasting : {true, false})
        for (const EffectInfo& worn : worn_)
            if (worn.isLasting == isLasting) draw(*worn.effect, worn.flags);
}

void SpriteEffects::RenderEffectBack(Canvas* canvas) {
    FromBehind([canvas](Effect& effect, unsigned flags) {
        // Tested first, so an effect with both flags is drawn only once, by RenderOnTop().
        if (flags & SPRITE_EFFECT_ON_TOP) return;
        if (flags & SPRITE_EFFECT_BEHIND) return effect.Render(canvas);
        effect.RenderBack(canvas);
    });
}

void SpriteEffects::RenderEffectFront(Canvas* canvas) {
    FromBehind([canvas](Effect& effect, unsigned flags) {
        if (!(flags & (SPRITE_EFFECT_ON_TOP | SPRITE_EFFECT_BEHIND))) effect.RenderFront(canvas);
    });
}

void SpriteEffects::RenderOnTop(Canvas* canvas) {
    FromBehind([canvas](Effect& effect, unsigned flags) {
        if (flags & SPRITE_EFFECT_ON_TOP) effect.Render(canvas);
    });
}

// Leaves out removed effects that still wait for an update to delete them.
void SpriteEffects::Count(std::map<std::wstring, int>& byName) const {
    for (const EffectInfo& worn : worn_)
        if (!worn.isRemoved) ++byName[worn.effect->GetName()];
}

}  // namespace Vendrake
