#pragma once

#include <set>
#include <string>

#include "engine/core/EngineBase.h"
#include "engine/effects/IEffect.h"
#include "engine/sprites/Renderable.h"

namespace XMLIO {
class CINode;
}

namespace Vendrake {

enum VKEFFECT_TYPE {
    EFFECT_ANIMATION = 0,
    EFFECT_PARTICLES = 1,
    EFFECT_COMPOSITE = 3,  // several effects that move along a timeline
    EFFECT_LIST = 4        // several effects, one after another
};

enum VKEFFECT_PLAY_MODE { PLAY_ENDLESS = 0, PLAY_PASSES = 1, PLAY_TIME = 2 };

// Whether the files of an effect are loaded.
enum VKEFFECT_RESOURCE { EFFECT_READY = 0, EFFECT_LOADING = 1, EFFECT_MISSING = 2 };

enum VKParticleEffectCycleMode : int {
    CYCLE_NONE = 0,
    CYCLE_ENDLESS = -1,
    CYCLE_LIFE = -2  // the system starts again after each pass; SetSysLife() can change its life
};

// What all effects have in common: their position, the state of playing, and listeners. The
// subclasses draw.
class Effect : public IEffect, public Renderable {
public:
    ~Effect() override;

    virtual VKEFFECT_TYPE GetType() const = 0;
    void SetName(const std::wstring& name) { madeFrom_ = name; }
    const std::wstring& GetName() const { return madeFrom_; }  // empty for a ListEffect

    // Loads the files and usually starts to play, unless the files are loaded already. When loading
    // continues in the background, the listeners get OnAsyncLoaded() at its end.
    virtual VKEFFECT_RESOURCE AssureResource(bool async) = 0;
    virtual void Release();  // ignored unless the effect is stopped
    // Keeps animations in memory until Release(). A ListEffect ignores this call.
    virtual void HoldRes() {}
    // Called for a part of a composite effect. Reads its attributes from the XML element "clip"
    // that describes the part. Returns 0 on success.
    virtual int LoadAttribute(const XMLIO::CINode& node);

    bool Play() override;
    bool Stop() override;
    bool Pause() override;
    bool Resume() override;
    VKEffectState GetPlayState() const override { return state_; }
    void SetPlayState(VKEffectState state) override { state_ = state; }
    bool Update(unsigned delta) final;

    // How often or how long the effect plays. With a negative number of passes, it never ends. With
    // a play time, a composite effect or a list plays one pass, however long that takes.
    virtual void SetLoopNum(int passes);
    virtual void SetPlayTime(int milliseconds);
    VKEFFECT_PLAY_MODE GetPlayMode() const { return mode_; }
    int GetLoopNum() const;
    int GetPlayTime() const;  // -1 when it never ends
    int GetPlayOnceTime() const { return passTime_; }

    // An effect on a sprite can lie partly behind and partly in front of it. Render() draws both
    // parts.
    virtual void RenderBack(Canvas*) {}
    virtual void RenderFront(Canvas* canvas) { Render(canvas); }
    // Sets the first layer that is drawn in front. Returns false for an invalid layer, and for
    // effects without layers.
    virtual bool SetDivideLayer(int) { return false; }

    void SetLocation(const CPOINT& location) override { location_ = location; }
    CPOINT GetLocation() const override { return location_; }
    void SetOffset(const FPOINT& offset) { offset_ = offset; }  // from the location
    FPOINT GetOffset() const { return offset_; }
    using IEffect::SetScale;
    void SetScale(float x, float y) override { scale_ = {x, y}; }
    FPOINT GetScale() const override { return scale_; }
    void SetRotationRadian(float radian) override { rotation_ = radian; }
    float GetRotationRadian() const override { return rotation_; }
    void SetDirection(VKDIRECTION direction) override { direction_ = direction; }
    void SetDirection(const FPOINT& vector) override;
    VKDIRECTION GetDirection() const override { return direction_; }
    // Whether the location is a place on the screen instead of the world, and how the effect
    // follows the scale of the world.
    virtual void SetScreenCrood(bool onScreen) { onScreen_ = onScreen; }
    bool IsScreenCrood() const { return onScreen_; }
    virtual void SetScaleType(VKEFFECT_SCALE_TYPE type) { scaleType_ = type; }
    VKEFFECT_SCALE_TYPE GetScaleType() const { return scaleType_; }

    void SetVertexColor(VKCOLOR colour) override { colour_ = colour; }
    VKCOLOR GetVertexColor() const override { return colour_; }
    void SetTransparent(float alpha);  // alpha of the vertex colour, 0 to 1
    float GetTransparent() const { return float(colour_ >> 24) / 255; }
    void Colorate(const VKVECTOR4& factors) { factors_ = factors; }  // of red, green, blue, alpha
    const VKVECTOR4& GetColorate() const { return factors_; }

    CRECT GetRelBouningBox() const override { return box_; }
    const VKBase& GetBase() const { return base_; }
    void SetEffectBindType(VKEFFECT_BIND_TYPE type) override { bindType_ = type; }
    VKEFFECT_BIND_TYPE GetEffectBindType() const override { return bindType_; }

    void AddNotify(IEffectNotify* notify) override { listeners_.insert(notify); }
    void RemoveNotify(IEffectNotify* notify) override { listeners_.erase(notify); }
    void ClearNotify() override { listeners_.clear(); }

protected:
    explicit Effect(EngineBase& engine) : engine_(engine) {}

    // Updates the effect to the time elapsed_. `delta`: milliseconds since the last update. Returns
    // false when the pass has ended.
    virtual bool UpdatePass(unsigned delta) = 0;
    virtual void StartNextPass(unsigned delta) = 0;
    virtual bool HasNothingToPlay() const { return false; }  // true: it ends with its first update

    void NotifyAsyncLoadResult(bool isReady);
    VKEFFECT_RESOURCE PlayLoaded();  // plays from the beginning; the files must be loaded already
    VKCOLOR DrawnColour() const;

    EngineBase& engine_;
    VKEffectState state_ = EFFECT_NOT_LOADED;
    int64_t elapsed_ = -1;  // milliseconds of this pass; -1 before the first update

    int passTime_ = 0;            // milliseconds
    CRECT box_;                   // relative to the location
    VKBase base_{-10, 0, 10, 0};  // relative to the location
    VKEFFECT_BIND_TYPE bindType_ = -1;

private:
    template <class Call> void Notify(Call call);
    bool IsLastPass(int passes) const;  // whether the effect ends after this number of passes

    std::wstring madeFrom_;
    int passes_ = 0;  // finished passes

    VKEFFECT_PLAY_MODE mode_ = PLAY_PASSES;
    int modeValue_ = 1;  // passes or milliseconds
    CPOINT location_;
    FPOINT offset_;
    FPOINT scale_{1, 1};
    float rotation_ = 0;
    VKDIRECTION direction_ = DIR_UP;
    bool onScreen_ = false;
    VKEFFECT_SCALE_TYPE scaleType_ = EFFECT_SCALE_NONE;
    VKCOLOR colour_ = 0xFFFFFFFF;
    VKVECTOR4 factors_{1, 1, 1, 1};
    std::set<IEffectNotify*> listeners_;
};

}  // namespace Vendrake
