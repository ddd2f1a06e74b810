// A fixture with effects, whose files the test writes, and with a listener that records its calls.
#pragma once

#include <algorithm>

#include "engine/effects/EffectManager.h"
#include "tests/engine/Stage.h"

namespace Vendrake {

class EffectStage : public Stage {
public:
    struct Listener : IEffectNotify {
        void OnStop(IEffect*) override { heard += "stop "; }
        void OnEnd(IEffect*) override { heard += "end "; }
        void OnDelete(IEffect*) override { heard += "delete "; }
        void OnAsyncLoaded(IEffect*, bool ok) override { heard += ok ? "loaded " : "failed "; }
        std::string take() { return std::exchange(heard, ""); }
        std::string heard;
    };

    EffectManager* GetEffectManager() override { return &effects; }

    // Writes "/effect/ani/<name>.vpk", an animation of 10 x 10 pixels above its location. Its
    // pictures are recorded as "<name>0", "<name>1" and so on: first all frames of the first
    // direction, then those of the second one.
    void MakeAnimation(const std::string& name, int frames = 4, int milliseconds = 400,
                       int layout = 1, int systemLevel = 0) const {
        PAniPack pack;
        pack.parts = 1;
        pack.frames = frames;
        pack.playTime = milliseconds;
        pack.layout = layout;
        pack.systemLevel = systemLevel;
        pack.baseLeft = {-5, 1};
        pack.baseRight = {5, 2};
        pack.box = {-5, -10, 5, 0};
        const std::string path = "effect/ani/" + name;
        for (int i = 0; i < frames * pack.StoredDirections(); ++i) {
            const std::string picture = "/" + std::to_string(i) + ".tga";
            pack.sections.push_back({{-5, -10, 5, 0}, Wide(picture), {0, 0, 1, 1}, {}});
            WriteDisk(path + picture, name + std::to_string(i));
        }
        Save(path + ".vpk", pack);
    }
    // Writes "/effect/geffect/<name>.efct.xml". The texts may have single quotes, which become
    // double ones.
    void MakeComposite(const std::string& name, const std::string& attributes,
                       const std::string& clips) const {
        std::string text = "<effect " + attributes + ">" + clips + "</effect>";
        std::replace(text.begin(), text.end(), '\'', '"');
        WriteDisk("effect/geffect/" + name + ".efct.xml", text);
    }
    std::unique_ptr<Effect> Play(const std::wstring& name, bool loop = false) {
        std::unique_ptr<Effect> effect = effects.CreateEffect(name, loop);
        if (effect) effect->AssureResource(false);
        return effect;
    }

    // Draws the effect, and returns the names of its pictures.
    std::string Shown(Effect& effect) {
        return Drawn([&] { effect.Render(nullptr); });
    }
    template <class Draw> std::string Drawn(Draw draw) {
        renderer.drawn.clear();
        draw();
        std::string names;
        for (const auto& drawn : renderer.drawn) names += drawn.picture + " ";
        return names;
    }

    EffectManager effects{*this};
};

}  // namespace Vendrake
