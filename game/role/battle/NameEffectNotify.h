#pragma once

#include "game/shell/ui/CUIRenderEffect.h"

// Stops the effect that shows a skill's name on a window, after one pass or when the effect is
// deleted.
class NameEffectNotify : public CUIEffectNotify {
public:
    void OnDelete(Vendrake::IEffect* effect) override { OnEnd(effect); }
};
