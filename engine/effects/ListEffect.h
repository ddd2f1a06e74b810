#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/effects/Effect.h"

namespace Vendrake {

// Several effects at one place, which play one after another.
class ListEffect : public Effect, private IEffectNotify {
public:
    using Parts = std::array<std::unique_ptr<Effect>, 3>;  // any may be null

    // Creates an empty list, to which PushAnEffect() adds the parts. Its AssureResource() does not
    // start to play.
    explicit ListEffect(EngineBase& engine) : Effect(engine) {}
    // `parts` are a beginning, a middle that is repeated to fill the time, and an end.
    // AssureResource() loads them, leaves out those whose files are missing, and starts to play.
    ListEffect(EngineBase& engine, Parts parts, int totalMilliseconds)
        : Effect(engine), plan_(Plan{std::move(parts), totalMilliseconds}) {}

    void PushAnEffect(std::unique_ptr<Effect> part);  // loads its files at once; ignores null
    // False when the last part has ended, or there is none.
    bool CheckNowEffectIsOk() const { return current_ < parts_.size(); }

    VKEFFECT_TYPE GetType() const override { return EFFECT_LIST; }
    VKEFFECT_RESOURCE AssureResource(bool async) override;

    bool Play() override;
    // Keeps its place in the list: the next Play() does not go back to the first part.
    bool Stop() override;
    bool Pause() override;
    bool Resume() override;

    void Render(Canvas* canvas) override;
    void RenderBack(Canvas* canvas) override;
    void RenderFront(Canvas* canvas) override;
    void SetScreenCrood(bool onScreen) override;
    void SetScaleType(VKEFFECT_SCALE_TYPE type) override;
    // The bind type of a list is that of its first part.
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

    std::optional<Plan> plan_;  // holds the parts until they are loaded; then they move to parts_
    std::vector<std::unique_ptr<Effect>> parts_;
    size_t current_ = 0;
    int loading_ = 0;  // parts that are still loading
};

}  // namespace Vendrake
