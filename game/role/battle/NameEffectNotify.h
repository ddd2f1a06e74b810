#pragma once

#include "game/shell/ui/CUIRenderEffect.h"

// For the effect that shows a skill's name on a window: stops it after one pass, or when it is
// deleted.
class NameEffectNotify : public CUIEffectNotify {
public:
    void OnDelete(Vendrake::IEffect* effect) override { OnEnd(effect); }
};
