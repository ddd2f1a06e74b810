#pragma once

#include <string>
#include <vector>

#include "engine/effects/EffectClip.h"

namespace XMLIO {
class CFileReader;
}

namespace Vendrake {

// An effect that is made of others, which a timeline shows, moves and colours. They lie in ten
// layers: those before the divide layer are drawn behind whoever wears the effect.
class GEffect : public Effect, private IEffectNotify {
public:
    explicit GEffect(EngineBase& engine) : Effect(engine) { bindType_ = 0; }

    // Parts that cannot be made are left out. False when there is no such file.
    bool LoadEffect(const std::wstring& name);

    VKEFFECT_TYPE GetType() const override { return EFFECT_COMPOSITE; }
    VKEFFECT_RESOURCE AssureResource(bool async) override;
    void Release() override;
    void HoldRes() override;
    void LoadAttribute(const XMLIO::CINode& node) override;
    bool Stop() override;

    void Render(Canvas* canvas) override;
    void RenderBack(Canvas* canvas) override;
    void RenderFront(Canvas* canvas) override;
    void SetDivideLayer(int layer) override;  // 0 to 10
    void SetScreenCrood(bool onScreen) override;
    void SetScaleType(VKEFFECT_SCALE_TYPE type) override;

private:
    struct Part {
        std::unique_ptr<Effect> effect;
        EffectClip clip;
        bool isShown = false;
    };

    XMLIO::CINode Open(const std::wstring& path);
    void LoadEffectClips(const XMLIO::CINode& root);
    void SetSpeed(const XMLIO::CINode& node);
    void Restart();
    bool UpdatePass(unsigned delta) override;
    void StartNextPass(unsigned delta) override;
    void OnAsyncLoaded(IEffect* part, bool isReady) override;

    // Held, so that others of its name are made without reading them.
    std::vector<std::shared_ptr<const XMLIO::CFileReader>> files_;
    std::vector<Part> parts_;  // by layer
    int totalFrames_ = 0;
    float framesPerSecond_ = 8;
    int divideLayer_ = 0;
    int loading_ = 0;       // parts whose files are still to come
    bool isReady_ = false;  // at least one part is
};

}  // namespace Vendrake
