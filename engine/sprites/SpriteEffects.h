#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/effects/Effect.h"
#include "engine/sprites/ISprite.h"

namespace Vendrake {

// The effects that belong to a sprite. Sprite forwards its functions for effects to this class.
class SpriteEffects : IEffectNotify {
public:
    // The state of the sprite that Update() needs.
    struct Wearer {
        CPOINT location;
        VKDIRECTION direction;
        int frame;         // of the sprite's action
        CPOINT effectPos;  // relative to the location
    };

    explicit SpriteEffects(EngineBase& engine) : engine_(engine) {}

    void Play(const std::wstring& name, const CPOINT& offset, int loops, unsigned flags,
              uint8_t soundType);
    IEffect* Set(const std::wstring& name, const CPOINT& offset, unsigned flags);
    IEffect* SetContinue(const std::wstring& first, const std::wstring& middle,
                         const std::wstring& last, int time, const CPOINT& offset, unsigned flags);
    void Remove(IEffect* effect);
    bool ChangeOffset(IEffect* effect, const CPOINT& offset);

    void Update(const Wearer& wearer, unsigned delta);
    void RenderEffectBack(Canvas* canvas);
    void RenderEffectFront(Canvas* canvas);
    void RenderOnTop(Canvas* canvas);  // draws only the effects with SPRITE_EFFECT_ON_TOP
    void Count(std::map<std::wstring, int>& byName) const;

    // An effect gets these values when it is added. With SPRITE_EFFECT_OWN_SCALE it keeps its own
    // scale.
    float scale = 1;
    bool isOnScreen = false;

private:
    struct EffectInfo {
        std::unique_ptr<Effect> effect;
        CPOINT offset;
        unsigned flags = 0;
        bool isLasting = false;  // stays until it is removed
        bool isRemoved = false;  // deleted at the end of Update()
    };

    IEffect* Add(EffectInfo worn, bool async);
    static CPOINT PlaceOf(const EffectInfo& worn, const Wearer& wearer);
    EffectInfo* Find(const IEffect* effect);
    template <class Draw> void FromBehind(Draw draw);
    void OnAsyncLoaded(IEffect* effect, bool isReady) override;

    EngineBase& engine_;
    std::vector<EffectInfo> worn_;
};

}  // namespace Vendrake
