#pragma once

#include <memory>

#include "engine/effects/AbstractEffectClip.h"
#include "engine/effects/Effect.h"

namespace Vendrake {

// How a part of a composite effect, or an effect on a sprite, is shown: from which frame to which,
// and how its position, size, rotation and colour change meanwhile.
class EffectClip final : public AbstractEffectClip {
public:
    enum LoadFlag { LOAD_TOOLS_DATA = 1 };  // loads the clip's curves too; only editors use them
    enum LoadResult {
        CLIP_LOADED = 0,
        CLIP_NO_SUCH_EFFECT = -1,
        CLIP_REFUSED = -2,
        CLIP_WITHOUT_FILE = -3
    };

    // The state of the composite effect or the sprite that the part follows.
    struct Owner {
        FPOINT position;
        FPOINT scale{1, 1};
        float rotation = 0;
        VKVECTOR4 colour{1, 1, 1, 1};
        VKDIRECTION direction = DIR_UP;
    };

    // Reads the clip from `node`. If the node's name is "clip", this creates the effect that the
    // node names, unless `engine` is null.
    LoadResult Load(const XMLIO::CINode& node, EngineBase* engine, int flags);
    void Release();  // deletes the part and the keys

    Effect* GetEffect() const { return effect_.get(); }  // the part, or null
    int GetLayer() const { return layer_; }

    bool Update(float frame, unsigned delta, const Owner& owner);  // false without a part
    void Render(Canvas* canvas);
    // The part starts again when it is shown next; an endless one only if it was stopped.
    void Restart() { restarts_ = true; }

    // Updates `part`: the clip's own part, or an effect that the clip does not own. Returns false
    // when the part is hidden in this frame.
    bool Drive(Effect& part, float frame, unsigned delta, const Owner& owner);

private:
    LoadResult MakeEffect(const XMLIO::CINode& node, EngineBase* engine);
    void BeginPass(Effect& part, float time) const;
    void Place(Effect& part, float time, const Owner& owner) const;
    void Tint(Effect& part, float time, const VKVECTOR4& whole) const;

    std::unique_ptr<Effect> effect_;
    int startFrame_ = 0;
    int endFrame_ = 0;
    int layer_ = 0;  // 0 to 9; lower ones are drawn first
    bool isShown_ = false;
    bool restarts_ = false;
};

}  // namespace Vendrake
