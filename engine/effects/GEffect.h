#pragma once

#include <string>
#include <vector>

#include "engine/effects/EffectClip.h"

namespace XMLIO {
class CFileReader;
}

namespace Vendrake {

// An effect that consists of other effects, its parts. A timeline shows, moves and colours them.
// They lie in ten layers. When the effect is shown on a sprite, the layers below the divide layer
// are drawn behind the sprite.
class GEffect : public Effect, private IEffectNotify {
public:
    explicit GEffect(EngineBase& engine) : Effect(engine) {
        bindType_ = 0;
        SetSpeed(UsualSpeed);
    }

    // Flags for what failed during loading. A part that has failed in any way is left out.
    enum LoadFailure {
        PART_NOT_MADE = 1,
        PART_REFUSED = 2,
        PART_WITHOUT_FILE = 4,
        FILE_UNREADABLE = 8,
        FILE_BROKEN = 16
    };

    int LoadEffect(const std::wstring& name);  // replaces the clips
    // LoadEffect(root) reads the timeline and adds its clips. LoadEffectClips() only adds clips.
    // `flags`: EffectClip::LoadFlag
    int LoadEffect(const XMLIO::CINode& root, int flags);
    int LoadEffectClips(const XMLIO::CINode& root, int flags);
    void DeleteAllClip();
    void ResetAllClip();  // lets all parts start again; endless ones only if they were stopped
    EffectClip* GetClip(size_t index) {
        return index < clips_.size() ? clips_[index].get() : nullptr;
    }

    VKEFFECT_TYPE GetType() const override { return EFFECT_COMPOSITE; }
    VKEFFECT_RESOURCE AssureResource(bool async) override;
    void Release() override;
    void HoldRes() override;
    int LoadAttribute(const XMLIO::CINode& node) override;
    bool Stop() override;

    void Render(Canvas* canvas) override;
    void RenderBack(Canvas* canvas) override;
    void RenderFront(Canvas* canvas) override;
    bool SetDivideLayer(int layer) override;  // `layer` is 0 to 10
    void SetScreenCrood(bool onScreen) override;
    void SetScaleType(VKEFFECT_SCALE_TYPE type) override;
    void SetSoundType(uint8_t type) override;
    uint8_t GetSoundType() const override { return soundType_; }
    void SetSoundPriority(short priority) override;
    short GetSoundPriority() const override { return soundPriority_; }

private:
    static constexpr float UsualSpeed = 8;

    template <class Use> void ForEachPart(Use use);
    XMLIO::CINode Open(const std::wstring& path);
    // Updates passTime_. A speed of 0 or less is ignored: the effect keeps its old one.
    void SetSpeed(float framesPerSecond);
    bool UpdatePass(unsigned delta) override;
    void StartNextPass(unsigned delta) override;
    void OnAsyncLoaded(IEffect* part, bool isReady) override;

    // While an effect holds its files here, EffectManager::OpenDescription() does not read them
    // again for another effect of the same name.
    std::vector<std::shared_ptr<const XMLIO::CFileReader>> files_;
    std::vector<std::unique_ptr<EffectClip>> clips_;  // sorted by layer
    int totalFrames_ = 100;
    float framesPerSecond_ = UsualSpeed;
    int divideLayer_ = 0;
    uint8_t soundType_ = 0;
    short soundPriority_ = 0;
    int loading_ = 0;       // parts that are still loading
    bool isReady_ = false;  // at least one part is loaded
};

}  // namespace Vendrake
