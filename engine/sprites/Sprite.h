/*
 * Presents a sprite to the game and the renderer as one object, and passes their calls on to the
 * parts that hold the state. The movement has the location and direction, the body has the model
 * and the actions, and the effects part has what is attached to the sprite, along with its scale
 * and the screen flag. The sprite itself keeps the opacity, the mask flag and a running teleport.
 * tick() works with the time its caller passes, while UpdateAction() reads the engine's clock, so
 * both calls are needed.
 */
#pragma once

#include <optional>

#include "engine/sprites/ComponentSprite.h"
#include "engine/sprites/EntitativeObj.h"
#include "engine/sprites/MovableSpriteImp.h"
#include "engine/sprites/SpriteEffects.h"

namespace Vendrake {

// A sprite with its body, movement and effects. Its owner has to call tick() and UpdateAction()
// regularly. A sprite must not be deleted while it reports an event to the game.
class Sprite final : public ISprite, public EntitativeObj {
public:
    Sprite(EngineBase& engine, const std::wstring& model);

    void tick(int delta);
    void Update(int delta);  // updates its effects; tick() calls this
    // Ends a finished cycle, picks the frame for the elapsed time and tells the listeners. The
    // game may set another action from these calls.
    void UpdateAction() { actions().Update(); }
    // Drawing on the screen ignores the viewport, the world scale and the check for leaving the
    // map. Effects take the flag when they are added, so set it before adding them.
    void SetScreenCoord(bool onScreen);  // true: its positions are on the screen, not on the map
    bool GetScreenCoord() const { return effects_.isOnScreen; }
    int GetType() const { return body_.GetModel() ? 0 : -1; }
    uint16_t GetCurrentActionType() const { return body_.GetCurrentActionType(); }
    // Adds the sprite's effects to the counts.
    void CountEffects(std::map<std::wstring, int>& byName) const { effects_.Count(byName); }

    bool TestViewport(const CRECT& view) const;  // whether its body, title or location is in view
    SortBaseRectType GetBase() const;
    // Only this way of drawing uses the solid mask; RenderBeforeMid() and RenderSpriteOnly() draw
    // the body with its plain alpha.
    void RenderEntity(Canvas* canvas) override { Draw(canvas, isSolidMask_); }
    void RenderBeforeMid() override;
    void RenderSpriteOnly() override;
    void RenderOnTop(Canvas* canvas) { effects_.RenderOnTop(canvas); }

    void SetLocation(const CPOINT& location) override;
    CPOINT GetLocation() const override;
    void SetDirection(VKDIRECTION direction) override;
    VKDIRECTION GetDirection() const override { return movement_.getDirection(); }
    CPOINT GetTitleLocation() const override;
    // Ignored without a model.
    void SetHighlight(bool highlight) override {
        if (body_.GetModel()) EntitativeObj::SetHighlight(highlight);
    }
    // The world asks only about points in the sprite's drawn area.
    bool TestPoint(const CPOINT&) const override { return true; }

    bool SetModel(const std::wstring& name) override { return body_.SetModel(name); }
    const std::wstring& GetModelName() const override;
    bool SetComponent(int layer, const std::wstring& name, VKCOLOR colour) override {
        return body_.SetComponent(layer, name, colour);
    }
    bool GetComponent(int layer, std::wstring& name) const override {
        return body_.GetComponent(layer, name);
    }
    bool GetComponentColor(int layer, VKCOLOR& colour) const override {
        return body_.GetComponentColor(layer, colour);
    }
    void SetRideName(const std::wstring& name) override { body_.SetRideName(name); }
    // The body takes the scale at each drawing, but an effect only when it is added, and not if it
    // has SPRITE_EFFECT_OWN_SCALE.
    void SetScale(float scale) override { effects_.scale = scale; }
    float GetScale() const override { return effects_.scale; }
    // Applies to the body and its blur trail. Effects are drawn without it.
    void SetAlpha(uint8_t alpha) override { alpha_ = alpha; }
    uint8_t GetAlpha() const override { return alpha_; }
    void SetSolidMask(bool enable) override { isSolidMask_ = enable; }
    bool IsSolidMask() const override { return isSolidMask_; }
    void EnableShadow(bool enable) override { hasShadow_ = enable; }
    bool IsEnableShadow() const override { return hasShadow_; }
    int GetBubbleItemOffset() const override;
    CPOINT GetEffectPos() const override { return body_.GetEffectPos(); }
    void SetTitleBindSocket(const std::wstring& socket) override { titleSocket_ = socket; }
    const std::wstring& GetTitleBindSocket() const override { return titleSocket_; }

    bool SetDefaultAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type, float speed,
                          bool holdAtEnd) override {
        return body_.SetDefaultAction(name, type, speed, holdAtEnd);
    }
    const std::wstring& GetDefaultAction() const override { return actions().GetDefault().name; }
    bool PlayAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                    float speed) override {
        return body_.PlayAction(name, type, speed);
    }
    // Names the played action only. It becomes empty when that action has ended, although the
    // default action is then running.
    const std::wstring& GetCurActionName() const override { return actions().GetPlayed().name; }
    int PrefetchAction(const std::wstring& name) override { return body_.PrefetchAction(name); }
    void HoldAction(const std::wstring& name) override { body_.HoldAction(name); }
    void ReleaseAction(const std::wstring& name) override { body_.ReleaseAction(name); }
    void DumpAllActionNames(std::vector<std::wstring>& names) const override;
    bool GetActionTimeByName(const std::wstring& name, float& seconds) const override {
        return body_.GetActionTimeByName(name, seconds);
    }
    int GetTotalFrame() const override;
    int GetCurrentFrame() const override { return actions().GetFrame(); }
    // The action is matched by the name it was started with, so an alias and its action count as
    // different names. Registering the same three values again keeps one entry. The listener is
    // called when an update lands on the frame; frames passed between two updates are not
    // reported. Only the pointer is kept, so a listener has to deregister before it is deleted.
    void RegisterFrameNotify(SpriteNotify* notify, const std::wstring& action, int frame) override {
        actions().RegisterFrameNotify(notify, action, frame);
    }
    void DeregisterFrameNotify(SpriteNotify* notify, const std::wstring& action,
                               int frame) override {
        actions().DeregisterFrameNotify(notify, action, frame);
    }
    void ClearAllNotify() override { actions().ClearAllNotify(); }

    void MoveTo(const CPOINT& target, float range, const CPOINT* extent) override {
        movement_.MoveTo(target, range, extent);
    }
    void MoveTo(const std::vector<astar::Point>& path) override { movement_.MoveTo(path); }
    void StopMove() override { movement_.StopMove(); }
    bool IsMoving() const override { return movement_.IsMoving(); }
    void SetMoveSuspended(bool suspended) override { movement_.isSuspended = suspended; }
    bool IsMoveSuspended() const override { return movement_.isSuspended; }
    void SetMoveSpeed(float speed) override { movement_.speed = speed; }
    float GetMoveSpeed() const override { return movement_.speed; }
    void SetMoveMask(uint32_t mask) override { movement_.mask = mask; }
    void GetPath(std::vector<astar::Point>& path) const override { movement_.GetPath(path); }
    void KeepMoveTrail(bool keep) override { movement_.KeepMoveTrail(keep); }
    bool IsKeepMoveTrail() const override { return movement_.IsKeepMoveTrail(); }
    bool TakeMoveTrail(std::vector<astar::Point>& trail) override {
        return movement_.TakeMoveTrail(trail);
    }
    void SetLocationDirection(const astar::Point& location) override {
        movement_.SetLocationDirection(location);
    }
    CPOINT GetLogicLocation() const override;
    void SetDirection(int x, int y) override;
    FPOINT GetVectorDirection() const override { return movement_.GetVector(); }
    void SetOnly4Dir(bool enable) override { movement_.hasOnly4Directions = enable; }
    bool IsOnly4Dir() const override { return movement_.hasOnly4Directions; }
    bool InAttackRange(const CPOINT& target, float range, uint32_t mask) const override {
        return movement_.InAttackRange(target, range, mask);
    }
    // The trail is drawn only if the configuration has the blur switched on, but the movement, the
    // rest time and the report are the same without it.
    void TeleportWithBlur(const CPOINT& target, int duration, int blurTime) override;

    // The sprite owns the effect. The pointer stays valid until an update cleans up after
    // RemoveDurativeEffect(), or until the sprite is deleted. Null means that the effect could not
    // be created or that its files are missing.
    IEffect* SetDurativeEffect(const std::wstring& name, const CPOINT& offset,
                               unsigned flags) override {
        return effects_.Set(name, offset, flags);
    }
    IEffect* SetContinueEffect(const std::wstring& first, const std::wstring& middle,
                               const std::wstring& last, int time, const CPOINT& offset,
                               unsigned flags) override {
        return effects_.SetContinue(first, middle, last, time, offset, flags);
    }
    void RemoveDurativeEffect(IEffect* effect) override { effects_.Remove(effect); }
    bool ChangeEffectOffset(IEffect* effect, const CPOINT& offset) override {
        return effects_.ChangeOffset(effect, offset);
    }
    // Returns no pointer, because the sprite deletes a played effect itself once it has ended or
    // could not be loaded.
    void PlayEffect(const std::wstring& name, const CPOINT& offset, int loops, unsigned flags,
                    uint8_t soundType) override {
        effects_.Play(name, offset, loops, flags, soundType);
    }

private:
    struct Teleport {
        CPOINT from;
        CPOINT to;
        uint32_t start;
        int duration;
        // Milliseconds from the end of the movement to the report USA_TELEPORT_END. Each picture of
        // the trail also takes this time to fade.
        int rest;
    };
    struct Blur {
        // Kept in fractions like the movement's own location, so that DrawBody() rounds the trail
        // just as it rounds the sprite.
        FPOINT location;
        uint32_t tick;  // when the sprite was there
    };

    SpriteActions& actions() { return body_.GetActions(); }
    const SpriteActions& actions() const { return body_.GetActions(); }
    void TickTeleport();
    void Draw(Canvas* canvas, bool isSolid);
    void DrawBlur();
    // Draws the body without effects. `here` decides the place on the screen, while the drawing's
    // `location` stays the sprite's current one, even for pictures of the trail. `opacity` times
    // alpha_ has to fit into 8 bits.
    void DrawBody(const FPOINT& here, Canvas* canvas, float opacity);
    void CheckLocation();

    // Has the exact location in fractions; GetLocation() returns it in whole numbers.
    MovableSpriteImp movement_;
    ComponentSprite body_;
    SpriteEffects effects_;
    // Set from TeleportWithBlur() until just before the end is reported. DrawBlur() reads it
    // without a check, so call that only while this is set.
    std::optional<Teleport> teleport_;
    std::vector<Blur> blurTrail_;  // the trail of a teleport, the oldest first
    std::wstring titleSocket_;
    uint8_t alpha_ = 255;
    bool isSolidMask_ = false;
    bool hasShadow_ = true;
    bool isOffMap_ = false;  // whether the sprite was outside of the map when it was last drawn
};

}  // namespace Vendrake
