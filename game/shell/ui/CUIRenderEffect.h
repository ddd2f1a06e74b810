#pragma once

#include <functional>
#include <vector>

#include "engine/effects/IEffect.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/Vector2.h"

// Stops an effect after its first pass. Classes that react to the end derive from this one and call
// its OnEnd() first. The effect does not own its notifier. So the notifier has to outlive the
// effect, or be removed from it; a static one can serve any number of effects.
class CUIEffectNotify : public Vendrake::IEffectNotify {
public:
    void OnEnd(Vendrake::IEffect* effect) override {
        effect->RemoveNotify(this);
        effect->Stop();
    }
};

// To be made with new, for one effect: deletes itself after the effect's first pass, or with the
// effect.
class CUIQuestEffectNotify : public Vendrake::IEffectNotify {
public:
    void OnEnd(Vendrake::IEffect* effect) override {
        effect->RemoveNotify(this);
        delete this;
    }
    void OnDelete(Vendrake::IEffect*) override { delete this; }
};

// Holds the effects on one window, or on the whole screen. The effects on a window are drawn above
// its own picture, but below its child windows. The engine owns the effects. They are returned to
// it when they stop, or when this object is destroyed.
class CUIRenderEffect : public GUI::RenderEffect {
public:
    CUIRenderEffect() = default;
    ~CUIRenderEffect() override { Clear(); }

    void Add(Vendrake::IEffect* effect) { m_vecEffects.push_back(effect); }
    void Remove(Vendrake::IEffect* effect);
    void Clear();
    void MoveTo(const GUI::Vector2& point);
    void Draw();
    const std::vector<Vendrake::IEffect*>& GetEffects() const { return m_vecEffects; }

    int getPassCount() const override { return 1; }
    void performPreRenderFunctions(int) override {}
    void performPostRenderFunctions() override;
    bool realiseGeometry(GUI::RenderingWindow&, GUI::GeometryBuffer&) override { return true; }
    bool update(float, GUI::RenderingWindow&) override { return true; }

private:
    std::vector<Vendrake::IEffect*> m_vecEffects;
};

// Interrupts the drawing of the user interface, so that the engine can draw in between.
void DrawAmongWindows(const std::function<void()>& draw);
