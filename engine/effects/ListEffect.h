#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/effects/Effect.h"

namespace Vendrake {

// Effects in turn, at one place.
class ListEffect : public Effect, private IEffectNotify {
public:
    using Parts = std::array<std::unique_ptr<Effect>, 3>;  // any may be null

    explicit ListEffect(EngineBase& engine) : Effect(engine) {}
    // A beginning, a middle that is repeated until the time is filled, and an end. AssureResource
    // pushes those that can be had when their files have come, and plays.
    ListEffect(EngineBase& engine, Parts parts, int totalMilliseconds)
        : Effect(engine), plan_(Plan{std::move(parts), totalMilliseconds}) {}

    void PushAnEffect(std::unique_ptr<Effect> part);  // gets its files at once; null is ignored
    bool CheckNowEffectIsOk() const { return current_ < parts_.size(); }  // not after the last

    VKEFFECT_TYPE GetType() const override { return EFFECT_LIST; }
    VKEFFECT_RESOURCE AssureResource(bool async) override;

    bool Play() override;
    bool Stop() override;  // played again, it goes on with the part that was stopped
    bool Pause() override;
    bool Resume() override;

    void Render(Canvas* canvas) override;
    void RenderBack(Canvas* canvas) override;
    void RenderFront(Canvas* canvas) override;
    void SetScreenCrood(bool onScreen) override;
    void SetScaleType(VKEFFECT_SCALE_TYPE type) override;
    // The list is bound as its first part is.
    void SetEffectBindType(VKEFFECT_BIND_TYPE) override {}
    VKEFFECT_BIND_TYPE GetEffectBindType() const override {
        return parts_.empty() ? -1 : parts_.front()->GetEffectBindType();
    }

private:
    struct Plan {
        Parts parts;
        int totalTime;
    };

    VKEFFECT_RESOURCE Begin();
    Effect* Current() { return CheckNowEffectIsOk() ? parts_[current_].get() : nullptr; }
    bool UpdatePass(unsigned delta) override;
    void StartNextPass(unsigned delta) override;
    void OnAsyncLoaded(IEffect* part, bool isReady) override;

    std::optional<Plan> plan_;  // until its parts are pushed
    std::vector<std::unique_ptr<Effect>> parts_;
    size_t current_ = 0;
    int loading_ = 0;  // parts whose files are still to come
};

}  // namespace Vendrake
