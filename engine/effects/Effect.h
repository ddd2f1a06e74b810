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
    EFFECT_COMPOSITE = 3,  // others that move along a timeline
    EFFECT_LIST = 4        // others in turn
};

enum VKEFFECT_PLAY_MODE { PLAY_ENDLESS = 0, PLAY_PASSES = 1, PLAY_TIME = 2 };

// How far the files of an effect are.
enum VKEFFECT_RESOURCE { EFFECT_READY = 0, EFFECT_LOADING = 1, EFFECT_MISSING = 2 };

enum VKParticleEffectCycleMode : int {
    CYCLE_NONE = 0,
    CYCLE_ENDLESS = -1,
    CYCLE_LIFE = -2  // one life, which can be set
};

// What all effects have in common: where they are, whether they play, and who listens. The kinds
// say what is drawn.
class Effect : public IEffect, public Renderable {
public:
    ~Effect() override;

    virtual VKEFFECT_TYPE GetType() const = 0;
    void SetName(const std::wstring& name) { madeFrom_ = name; }
    const std::wstring& GetName() const { return madeFrom_; }  // a list has none

    // Gets the files and plays. When they are still loading, listeners hear of it later.
    virtual VKEFFECT_RESOURCE AssureResource(bool async) = 0;
    virtual void Release();    // lets go of the files, when stopped
    virtual void HoldRes() {}  // keeps them in memory as long as it lives
    // What a composite effect says about this part of it. 0 when it is taken.
    virtual int LoadAttribute(const XMLIO::CINode& node);

    bool Play() override;
    bool Stop() override;
    bool Pause() override;
    bool Resume() override;
    VKEffectState GetPlayState() const override { return state_; }
    void SetPlayState(VKEffectState state) override { state_ = state; }
    bool Update(unsigned delta) final;

    // How often or how long it plays. Fewer than 0 passes never end.
    virtual void SetLoopNum(int passes);
    virtual void SetPlayTime(int milliseconds);
    VKEFFECT_PLAY_MODE GetPlayMode() const { return mode_; }
    int GetLoopNum() const;
    int GetPlayTime() const;  // -1 when it never ends
    int GetPlayOnceTime() const { return passTime_; }

    // Render draws all of it; the other two, what lies behind and before whoever wears it.
    virtual void RenderBack(Canvas*) {}
    virtual void RenderFront(Canvas* canvas) { Render(canvas); }
    // The first one before, of a kind that has layers.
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
    // Whether it stays on the screen when the world moves, and how it follows the world's scale.
    virtual void SetScreenCrood(bool onScreen) { onScreen_ = onScreen; }
    bool IsScreenCrood() const { return onScreen_; }
    virtual void SetScaleType(VKEFFECT_SCALE_TYPE type) { scaleType_ = type; }
    VKEFFECT_SCALE_TYPE GetScaleType() const { return scaleType_; }

    void SetVertexColor(VKCOLOR colour) override { colour_ = colour; }
    VKCOLOR GetVertexColor() const override { return colour_; }
    void SetTransparent(float alpha);  // the alpha of that colour, 0 to 1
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

    // One step of a pass, to which elapsed_ has been moved on. False when the pass has ended.
    virtual bool UpdatePass(unsigned delta) = 0;
    virtual void StartNextPass(unsigned delta) = 0;
    virtual bool HasNothingToPlay() const { return false; }  // then it ends with its first update

    void NotifyAsyncLoadResult(bool isReady);
    VKEFFECT_RESOURCE PlayLoaded();  // its files have come
    VKCOLOR DrawnColour() const;

    EngineBase& engine_;
    VKEffectState state_ = EFFECT_NOT_LOADED;
    int64_t elapsed_ = -1;  // milliseconds of this pass; -1 before the first update

    // Each kind says what holds for it; the box and the base lie around the location.
    int passTime_ = 0;  // milliseconds
    CRECT box_;
    VKBase base_{-10, 0, 10, 0};
    VKEFFECT_BIND_TYPE bindType_ = -1;

private:
    template <class Call> void Notify(Call call);
    bool IsLastPass(int passes) const;  // whether it ends after so many

    std::wstring madeFrom_;
    int passes_ = 0;  // that have ended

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
