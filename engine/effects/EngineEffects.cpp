/*
 * Owns effects that callers know by pointer alone, placed on the screen instead of in the world.
 * Create() adds one, Update() advances it, and Release() marks it for deletion by a later
 * Update(). Hold() keeps separate effects, neither updated nor drawn here, until Clear().
 */
#include "engine/effects/EngineEffects.h"

#include <utility>

#include "engine/effects/EffectManager.h"
#include "engine/effects/IParticleEffect.h"

namespace Vendrake {

std::unique_ptr<Effect> EngineEffects::Make(const std::wstring& name) const {
    EffectManager* const manager = engine_.GetEffectManager();
    return manager ? manager->CreateEffect(name, true) : nullptr;
}

IEffect* EngineEffects::Create(const std::wstring& name, bool async) {
    std::unique_ptr<Effect> effect = Make(name);
    if (!effect || effect->AssureResource(async) == EFFECT_MISSING) return nullptr;
    effect->SetScreenCrood(true);
    if (IParticleEffect* particles = effect->TryConvertToParticle())
        particles->SetCycleMode(CYCLE_LIFE);
    IEffect* const key = effect.get();
    shown_[key].effect = std::move(effect);
    return key;
}

void EngineEffects::Draw(IEffect* effect) {
    // The pointer is compared, not dereferenced, so an unknown or deleted effect is ignored.
    const auto entry = shown_.find(effect);
    if (entry != shown_.end()) entry->second.effect->Render(nullptr);
}

void EngineEffects::Release(IEffect* effect) {
    const auto entry = shown_.find(effect);
    if (entry == shown_.end()) return;
    entry->second.isReleased = true;
    effect->Stop();
}

bool EngineEffects::Hold(const std::wstring& name) {
    if (held_.count(name) > 0) return true;
    std::unique_ptr<Effect> effect = Make(name);
    if (!effect) return false;
    effect->HoldRes();
    // The result is not checked: true means that the effect could be created, not that its files
    // exist.
    effect->AssureResource(true);
    held_[name] = std::move(effect);
    return true;
}

// Updates the effects, and deletes the released ones. Release() does not delete them itself, since
// listeners may call it during this loop.
void EngineEffects::Update(unsigned delta) {
    for (auto entry = shown_.begin(); entry != shown_.end();) {
        if (entry->second.isReleased) {
            // The entry leaves the map before the effect's destructor calls the listeners, so a
            // Release() from them finds nothing. The iterator moves on first, as its entry goes
            // away.
            shown_.extract(entry++);
        } else {
            entry->second.effect->Update(delta);
            ++entry;
        }
    }
}

void EngineEffects::Clear() {
    // Likewise, shown_ is already empty when these effects are deleted at the end of the method.
    const auto shown = std::exchange(shown_, {});
    held_.clear();
}

}  // namespace Vendrake
