#pragma once

#include <memory>

#include "engine/effects/Effect.h"
#include "engine/world/MapObject.h"

namespace Vendrake {

// Where the effect stands, which decides the order of drawing among sprites.
inline SortBaseRectType BaseOf(const Effect& effect) {
    constexpr int Reach = 20;
    const CPOINT at = effect.GetLocation();
    const CRECT box = effect.GetRelBouningBox();
    return {at,
            effect.GetBase(),
            {at.x + box.left - Reach, at.y + box.top - Reach, at.x + box.right + Reach,
             at.y + box.bottom + Reach}};
}

// An effect that belongs to a map. It plays for as long as it is near the view.
class MapEffect final : public MapObject {
public:
    MapEffect(std::unique_ptr<Effect> effect, const CRECT& place)
        : MapObject(place), effect_(std::move(effect)) {}

    SortBaseRectType GetBase() const override { return BaseOf(*effect_); }
    void Update(unsigned delta) override { effect_->Update(delta); }
    void Render(Canvas* canvas) override { effect_->Render(canvas); }
    const Effect& GetEffect() const { return *effect_; }
    void SetNear(bool isNear, bool async) {
        if (isNear) {
            effect_->AssureResource(async);
        } else {
            effect_->Stop();
            effect_->Release();
        }
    }

private:
    const std::unique_ptr<Effect> effect_;
};

}  // namespace Vendrake
