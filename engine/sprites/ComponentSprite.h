#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/render/Shapes.h"
#include "engine/sprites/AniDrawing.h"
#include "engine/sprites/SpriteActions.h"

namespace Vendrake {

// The body of a sprite: its model and the components that it wears. The current action decides how
// they are drawn. Functions that ISprite has too are described there.
class ComponentSprite {
public:
    ComponentSprite(ISprite& owner, EngineBase& engine)
        : owner_(owner), engine_(engine), actions_(owner, engine) {}

    bool SetModel(const std::wstring& name);
    const XModel* GetModel() const { return model_; }
    bool SetComponent(int layer, const std::wstring& name, VKCOLOR colour);
    bool GetComponent(int layer, std::wstring& name) const;
    bool GetComponentColor(int layer, VKCOLOR& colour) const;
    void SetRideName(const std::wstring& name);
    int GetRideHeight() const { return rideHeight_; }
    CPOINT GetEffectPos() const;

    // Effect layers glow: their opacity changes between `lowest` and `highest`.
    void SetMinMaxEffectAlpha(float lowest, float highest) {
        lowestGlow_ = lowest;
        highestGlow_ = highest;
    }
    float GetMinEffectAlpha() const { return lowestGlow_; }
    float GetMaxEffectAlpha() const { return highestGlow_; }

    bool SetDefaultAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type, float speed,
                          bool holdAtEnd);
    bool PlayAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type, float speed);
    int PrefetchAction(const std::wstring& name);
    void HoldAction(const std::wstring& name) { held_[name] = LoadAnimations(name); }
    void ReleaseAction(const std::wstring& name) { held_.erase(name); }
    bool GetActionTimeByName(const std::wstring& name, float& seconds) const;
    uint16_t GetCurrentActionType() const;  // the types of the current action, one bit each
    SpriteActions& GetActions() { return actions_; }
    const SpriteActions& GetActions() const { return actions_; }

    // The caller sets the positions, the scales, the object and the canvas in `drawing`. The other
    // values are set here, for each layer.
    void RenderSprite(const AniDrawing& drawing, uint8_t alpha);
    CRECT GetBox() const;  // area that the current action covers, relative to the sprite's location

private:
    struct Layer {
        // Points into the model. Null if the layer has no component.
        const std::pair<const std::wstring, std::wstring>* component = nullptr;
        VKCOLOR colour = 0xFFFFFFFF;
        std::map<std::wstring, AniRef> animations;

        AniRef& GetAni(const std::wstring& animation);
    };
    struct Pose {
        int direction;
        int frame;  // frame of the current action
    };

    const XModel::NamedAction* GetAction(const std::wstring& name) const {
        return model_ ? model_->GetAction(name) : nullptr;
    }
    SpriteActions::Playing Prepare(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                                   float speed) const;
    std::vector<XHardRef<XAni>> LoadAnimations(const std::wstring& action);
    bool IsDrawn(size_t layer, const Action& action) const;
    float GetGlow() const;
    // Loads the animation at once or in the background, as the current action requires.
    XHardRef<XAni> AnimationOf(size_t layer, int frame);
    Pose ChoosePose();
    void RenderALayer(size_t layer, const Pose& pose, AniDrawing drawing, uint8_t alpha);

    ISprite& owner_;
    EngineBase& engine_;
    SpriteActions actions_;
    const XModel* model_ = nullptr;
    std::vector<Layer> layers_;
    // The animations that HoldAction() keeps in memory, by action.
    std::map<std::wstring, std::vector<XHardRef<XAni>>> held_;
    std::wstring rideName_;
    int rideHeight_ = 0;
    uint32_t madeAt_ = 0;  // start of the glow, set when a sprite without a model gets one
    float lowestGlow_ = 0.1f;
    float highestGlow_ = 0.5f;
};

}  // namespace Vendrake
