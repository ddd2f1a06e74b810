#pragma once

#include <memory>

#include "engine/effects/AbstractEffectClip.h"
#include "engine/effects/Effect.h"

namespace Vendrake {

// How a part of a composite effect is shown: from which frame to which, and how it moves, grows,
// turns and changes its colour meanwhile.
class EffectClip final : public AbstractEffectClip {
public:
    enum LoadFlag { LOAD_TOOLS_DATA = 1 };  // the curves of an editor too
    enum LoadResult {
        CLIP_LOADED = 0,
        CLIP_NO_SUCH_EFFECT = -1,
        CLIP_REFUSED = -2,
        CLIP_WITHOUT_FILE = -3
    };

    // Where the whole is, which its parts follow.
    struct Owner {
        FPOINT position;
        FPOINT scale{1, 1};
        float rotation = 0;
        VKVECTOR4 colour{1, 1, 1, 1};
        VKDIRECTION direction = DIR_UP;
    };

    // An element "clip" names its part, which is made when there is an engine.
    LoadResult Load(const XMLIO::CINode& node, EngineBase* engine, int flags);
    void Release();  // its part and its keys

    Effect* GetEffect() const { return effect_.get(); }  // its part, or null
    int GetLayer() const { return layer_; }

    bool Update(float frame, unsigned delta, const Owner& owner);  // false without a part
    void Render(Canvas* canvas);
    void Restart() { restarts_ = true; }  // the whole begins again

    // Moves any effect on, as its own part. False when it is not to be shown at this frame.
    bool Drive(Effect& part, float frame, unsigned delta, const Owner& owner);

private:
    LoadResult MakeEffect(const XMLIO::CINode& node, EngineBase* engine);
    void BeginPass(Effect& part, float time) const;
    void Place(Effect& part, float time, const Owner& owner) const;
    void Tint(Effect& part, float time, const VKVECTOR4& whole) const;

    std::unique_ptr<Effect> effect_;
    int startFrame_ = 0;
    int endFrame_ = 0;
    int layer_ = 0;  // 0 to 9, from behind
    bool isShown_ = false;
    bool restarts_ = false;
};

}  // namespace Vendrake
