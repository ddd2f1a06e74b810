#pragma once

#include "game/shell/ui/CUIRenderEffect.h"

// A listener for an effect that shows a skill's name. It stops the effect after one pass. The game
// does not use it yet.
class NameEffectNotify : public CUIEffectNotify {
public:
    void OnDelete(Vendrake::IEffect* effect) override { OnEnd(effect); }
};
