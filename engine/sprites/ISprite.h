#pragma once

#include <string>
#include <vector>

#include "engine/sprites/ISelectableObj.h"
#include "engine/sprites/PathFinder.h"

namespace Vendrake {

class IEffect;
class ISprite;

// RegisterFrameNotify() registers a listener for a frame of an action. OnPlayFrame() is called when
// the sprite begins to show this frame. In this call, listeners may be registered and removed.
class SpriteNotify {
public:
    virtual ~SpriteNotify() = default;
    virtual void OnPlayFrame(ISprite* sprite, const std::wstring& action, int frame) = 0;
};

enum VKSPRITE_ACTION_LOAD_TYPE {
    ACTION_LOAD_NOW = 0,
    ACTION_LOAD_FIRST = 1,  // loads in the background; PlayAction() fails until all is loaded
    ACTION_LOAD_SOON = 2    // like FIRST, but PlayAction() works even while pictures are missing
};

// Flags for an effect of a sprite. They can be combined. Lasting effects are those of
// SetDurativeEffect() and SetContinueEffect().
enum VKSpriteEffectFlag : unsigned {
    SPRITE_EFFECT_RAISED = 0x1,   // a lasting effect is placed at GetEffectPos()
    SPRITE_EFFECT_BY_BIND = 0x2,  // like RAISED, but only if the effect's own bind type is 1
    // Two bits. If either is set, the sprite neither moves nor updates a lasting effect.
    SPRITE_EFFECT_DRIVEN = 0x18,
    SPRITE_EFFECT_FRAME = 0x20,  // an animation effect follows the frames of the sprite's action
    SPRITE_EFFECT_TURNS = 0x40,  // the offset is for a sprite that looks down, and turns with it
    // Loads the effect in the background. SetDurativeEffect() does so with any flag.
    SPRITE_EFFECT_ASYNC = 0x80,
    SPRITE_EFFECT_OWN_SCALE = 0x100,
    SPRITE_EFFECT_SILENT = 0x200,
    SPRITE_EFFECT_ON_TOP = 0x400,  // drawn in front of all objects of the world
    SPRITE_EFFECT_BEHIND = 0x800   // drawn completely behind the sprite
};

// A figure with a model, which can wear a component on each layer of the model. It reports events
// to IApp::OnUpdateSpriteAction. IWorld creates and deletes the figures on the map. Positions are
// in map pixels. Only the sprites of IEngine::CreateEngineSprite(), which do not belong to the
// world, have positions on the screen. GetLogicLocation() and positions of the type astar::Point
// are in logic units.
class ISprite : public virtual ISelectableObj {
public:
    // --- Appearance. After SetModel() with another model, the sprite has no components
    // and no action.
    virtual bool SetModel(const std::wstring& name) = 0;
    virtual const std::wstring& GetModelName() const = 0;
    virtual bool SetComponent(int layer, const std::wstring& name, VKCOLOR colour) = 0;
    virtual bool GetComponent(int layer, std::wstring& name) const = 0;
    virtual bool GetComponentColor(int layer, VKCOLOR& colour) const = 0;
    virtual void SetRideName(const std::wstring& name) = 0;  // empty: the sprite does not ride
    virtual void SetScale(float scale) = 0;
    virtual float GetScale() const = 0;
    virtual void SetAlpha(uint8_t alpha) = 0;
    virtual uint8_t GetAlpha() const = 0;
    // If true, the sprite is drawn with the opacity ConfigManager::GetMaskAlpha(). If
    // ConfigManager::GetSpriteTranslucentType() is 1, sprites on the map are drawn twice, and only
    // the second drawing has this opacity.
    virtual void SetSolidMask(bool enable) = 0;
    virtual bool IsSolidMask() const = 0;
    virtual void EnableShadow(bool enable) = 0;
    virtual bool IsEnableShadow() const = 0;
    virtual int GetBubbleItemOffset() const = 0;  // height of speech bubbles above the location
    virtual CPOINT GetEffectPos() const = 0;      // relative to its location; higher if it rides
    // The part of the model to which the title is bound. It is only stored; the title's place does
    // not depend on it.
    virtual void SetTitleBindSocket(const std::wstring& socket) = 0;
    virtual const std::wstring& GetTitleBindSocket() const = 0;

    // --- Actions. The default action repeats endlessly, or with `holdAtEnd` stops at its last
    // frame. A played action replaces it once. `speed` is a factor for the duration: 2 makes an
    // action half as fast.
    virtual bool SetDefaultAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                                  float speed, bool holdAtEnd) = 0;
    virtual const std::wstring& GetDefaultAction() const = 0;
    virtual bool PlayAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                            float speed) = 0;
    virtual const std::wstring& GetCurActionName() const = 0;  // the played action; empty: none
    // Starts to load the animations of the action. Returns 2 while a ".vpk" file is being read,
    // then 1 while pictures are being loaded, and 0 when loading has ended. Also returns 2 for an
    // unknown action.
    virtual int PrefetchAction(const std::wstring& name) = 0;
    virtual void HoldAction(const std::wstring& name) = 0;  // keeps its animations in memory
    virtual void ReleaseAction(const std::wstring& name) = 0;
    virtual void DumpAllActionNames(std::vector<std::wstring>& names) const = 0;
    virtual bool GetActionTimeByName(const std::wstring& name, float& seconds) const = 0;
    virtual int GetTotalFrame() const = 0;
    virtual int GetCurrentFrame() const = 0;
    virtual void RegisterFrameNotify(SpriteNotify* notify, const std::wstring& action,
                                     int frame) = 0;
    virtual void DeregisterFrameNotify(SpriteNotify* notify, const std::wstring& action,
                                       int frame) = 0;
    virtual void ClearAllNotify() = 0;

    // --- Movement. Ranges are in logic units, and speeds in logic units per millisecond.
    // Walks to the target. With a `range`, the way ends where the target is at most about this far
    // away. If `extent` is given, the way must stay within an area of this size around the sprite.
    virtual void MoveTo(const CPOINT& target, float range, const CPOINT* extent) = 0;
    virtual void MoveTo(const std::vector<astar::Point>& path) = 0;
    virtual void StopMove() = 0;
    virtual bool IsMoving() const = 0;
    virtual void SetMoveSuspended(bool suspended) = 0;
    virtual bool IsMoveSuspended() const = 0;
    virtual void SetMoveSpeed(float speed) = 0;
    virtual float GetMoveSpeed() const = 0;
    virtual void SetMoveMask(uint32_t mask) = 0;  // cells with any of these bits are blocked
    virtual void GetPath(std::vector<astar::Point>& path) const = 0;
    virtual void KeepMoveTrail(bool keep) = 0;
    virtual bool IsKeepMoveTrail() const = 0;
    virtual bool TakeMoveTrail(std::vector<astar::Point>& trail) = 0;
    virtual void SetLocationDirection(const astar::Point& location) = 0;
    virtual CPOINT GetLogicLocation() const = 0;
    using ISelectableObj::SetDirection;
    virtual void SetDirection(int x, int y) = 0;  // makes the sprite look at this place
    virtual FPOINT GetVectorDirection() const = 0;
    virtual void SetOnly4Dir(bool enable) = 0;  // uses only the four diagonal directions
    virtual bool IsOnly4Dir() const = 0;
    virtual bool InAttackRange(const CPOINT& target, float range, uint32_t mask) const = 0;
    // Moves to the target in `duration` milliseconds, and leaves a fading trail if
    // ConfigManager::IsBlurForTeleport() is set. Reports USA_TELEPORT_END after another `blurTime`
    // milliseconds.
    virtual void TeleportWithBlur(const CPOINT& target, int duration, int blurTime) = 0;

    // --- Effects. Those of the Set functions last until they are removed. Offsets are relative to
    // the sprite's location, or to GetEffectPos() for raised effects.
    virtual IEffect* SetDurativeEffect(const std::wstring& name, const CPOINT& offset,
                                       unsigned flags) = 0;
    virtual IEffect* SetContinueEffect(const std::wstring& first, const std::wstring& middle,
                                       const std::wstring& last, int time, const CPOINT& offset,
                                       unsigned flags) = 0;
    virtual void RemoveDurativeEffect(IEffect* effect) = 0;
    virtual bool ChangeEffectOffset(IEffect* effect, const CPOINT& offset) = 0;
    virtual void PlayEffect(const std::wstring& name, const CPOINT& offset, int loops,
                            unsigned flags, uint8_t soundType) = 0;
};

}  // namespace Vendrake
