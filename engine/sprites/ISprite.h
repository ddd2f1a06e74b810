#pragma once

#include <string>
#include <vector>

#include "engine/sprites/ISelectableObj.h"
#include "engine/sprites/PathFinder.h"

namespace Vendrake {

class IEffect;
class ISprite;

// Hears when an action comes to a frame. It may leave, or register others, while it is told.
class SpriteNotify {
public:
    virtual ~SpriteNotify() = default;
    virtual void OnPlayFrame(ISprite* sprite, const std::wstring& action, int frame) = 0;
};

enum VKSPRITE_ACTION_LOAD_TYPE {
    ACTION_LOAD_NOW = 0,
    ACTION_LOAD_FIRST = 1,  // in the background: it is refused until it is there
    ACTION_LOAD_SOON = 2    // it is refused only while nothing of it is there
};

// How an effect goes with its sprite; to be joined.
enum VKSpriteEffectFlag : unsigned {
    SPRITE_EFFECT_RAISED = 0x1,   // one that is set lies around the sprite's effect position
    SPRITE_EFFECT_BY_BIND = 0x2,  // decides itself whether it does
    SPRITE_EFFECT_DRIVEN = 0x18,  // either bit: one that is set only turns, and others move it
    SPRITE_EFFECT_FRAME = 0x20,   // an animation that shows the sprite's frame
    SPRITE_EFFECT_TURNS = 0x40,   // its place is that for a sprite that looks down
    SPRITE_EFFECT_ASYNC = 0x80,   // loaded in the background; a durative one is with any flag
    SPRITE_EFFECT_OWN_SCALE = 0x100,
    SPRITE_EFFECT_SILENT = 0x200,
    SPRITE_EFFECT_ON_TOP = 0x400,  // drawn in front of everything
    SPRITE_EFFECT_BEHIND = 0x800   // all of it is drawn behind the sprite
};

// A figure on the map: a model of the catalogue, dressed with a component on each of its layers.
// IWorld makes and deletes it. What it does is reported to IApp::OnUpdateSpriteAction. Places are
// in map pixels; those of astar are in the units of the game's logic.
class ISprite : public virtual ISelectableObj {
public:
    // --- Looks. A new model wears nothing and does nothing yet.
    virtual bool SetModel(const std::wstring& name) = 0;
    virtual const std::wstring& GetModelName() const = 0;
    virtual bool SetComponent(int layer, const std::wstring& name, VKCOLOR colour) = 0;
    virtual bool GetComponent(int layer, std::wstring& name) const = 0;
    virtual bool GetComponentColor(int layer, VKCOLOR& colour) const = 0;
    virtual void SetRideName(const std::wstring& name) = 0;  // empty: it goes on foot
    virtual void SetScale(float scale) = 0;
    virtual float GetScale() const = 0;
    virtual void SetAlpha(uint8_t alpha) = 0;
    virtual uint8_t GetAlpha() const = 0;
    virtual void SetSolidMask(bool enable) = 0;  // lets it show through
    virtual bool IsSolidMask() const = 0;
    virtual void EnableShadow(bool enable) = 0;
    virtual bool IsEnableShadow() const = 0;
    virtual int GetBubbleItemOffset() const = 0;  // how high above it there is room
    virtual CPOINT GetEffectPos() const = 0;      // from its feet; higher up for a rider
    // The socket of the model at which the title hangs. Where there is none such, it is above it.
    virtual void SetTitleBindSocket(const std::wstring& socket) = 0;
    virtual const std::wstring& GetTitleBindSocket() const = 0;

    // --- Actions. The default one goes on for ever, a played one takes its place once.
    virtual bool SetDefaultAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                                  float speed, bool holdAtEnd) = 0;
    virtual const std::wstring& GetDefaultAction() const = 0;
    virtual bool PlayAction(const std::wstring& name, VKSPRITE_ACTION_LOAD_TYPE type,
                            float speed) = 0;
    virtual const std::wstring& GetCurActionName() const = 0;  // the played one
    virtual int PrefetchAction(const std::wstring& name) = 0;  // 0 when all of it is there
    virtual void HoldAction(const std::wstring& name) = 0;     // keeps it in memory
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

    // --- Movement. Speeds are logic units in a millisecond.
    // Goes to a place, or until it is within range of it; the way stays within an area around the
    // sprite, if there is one.
    virtual void MoveTo(const CPOINT& target, float range, const CPOINT* extent) = 0;
    virtual void MoveTo(const std::vector<astar::Point>& path) = 0;
    virtual void StopMove() = 0;
    virtual bool IsMoving() const = 0;
    virtual void SetMoveSuspended(bool suspended) = 0;
    virtual bool IsMoveSuspended() const = 0;
    virtual void SetMoveSpeed(float speed) = 0;
    virtual float GetMoveSpeed() const = 0;
    virtual void SetMoveMask(uint32_t mask) = 0;  // of the cells that are blocked for it
    virtual void GetPath(std::vector<astar::Point>& path) const = 0;
    virtual void KeepMoveTrail(bool keep) = 0;
    virtual bool IsKeepMoveTrail() const = 0;
    virtual bool TakeMoveTrail(std::vector<astar::Point>& trail) = 0;
    virtual void SetLocationDirection(const astar::Point& location) = 0;
    virtual CPOINT GetLogicLocation() const = 0;
    using ISelectableObj::SetDirection;
    virtual void SetDirection(int x, int y) = 0;  // looks at that place
    virtual FPOINT GetVectorDirection() const = 0;
    virtual void SetOnly4Dir(bool enable) = 0;  // the diagonal ones
    virtual bool IsOnly4Dir() const = 0;
    virtual bool InAttackRange(const CPOINT& target, float range, uint32_t mask) const = 0;
    // Slides there, and reports it when the second time has passed too.
    virtual void TeleportWithBlur(const CPOINT& target, int duration, int blurTime) = 0;

    // --- Effects. Those that are set stay until they are removed; places are relative to it.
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
