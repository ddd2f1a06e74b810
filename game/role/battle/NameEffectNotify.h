#pragma once

#include "game/shell/ui/CUIRenderEffect.h"

// For the name of a skill that is shown on a window: it stops after one pass, or when it goes.
class NameEffectNotify : public CUIEffectNotify {
public:
    void OnDelete(Vendrake::IEffect* effect) override { OnEnd(effect); }
};
