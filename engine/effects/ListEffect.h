#pragma once

#include <array>
#include <memory>

#include "engine/effects/Effect.h"

namespace Vendrake {

// Up to three effects in turn, at one place: a beginning, a middle that is repeated until the time
// is filled, and an end.
class ListEffect : public Effect, private IEffectNotify {
public:
    using Parts = std::array<std::unique_ptr<Effect>, 3>;  // any may be null

    ListEffect(EngineBase& engine, Parts parts, int totalMilliseconds)
        : Effect(engine), parts_(std::move(parts)), totalTime_(totalMilliseconds) {}

    VKEFFECT_TYPE GetType() const override { return EFFECT_LIST; }
    VKEFFECT_RESOURCE AssureResource(bool async) override;  // leaves out what cannot be had

    bool Play() override;
    bool Stop() override;  // played again, it goes on with the part that was stopped
    bool Pause() override;
    bool Resume() override;

    void Render(Canvas* canvas) override;
    void RenderBack(Canvas* canvas) override;
    void RenderFront(Canvas* canvas) override;
    void SetScreenCrood(bool onScreen) override;
    void SetScaleType(VKEFFECT_SCALE_TYPE type) override;

private:
    VKEFFECT_RESOURCE Begin();
    Effect* Current();  // null after the last
    bool UpdatePass(unsigned delta) override;
    void StartNextPass(unsigned delta) override;
    void OnAsyncLoaded(IEffect* part, bool isReady) override;

    Parts parts_;
    const int totalTime_;
    size_t current_ = 0;
    int loading_ = 0;  // parts whose files are still to come
};

}  // namespace Vendrake
