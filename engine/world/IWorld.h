#pragma once

#include <cstdint>
#include <list>
#include <string>
#include <vector>

#include "engine/core/Types.h"

namespace astar {
struct Point;
}
namespace XMLIO {
class CINode;
}

namespace Vendrake {

class IEffect;
class IImmovableObj;
class ISelectableObj;
class ISprite;
struct PStepSoundMap;
class ShakeScreenController;
struct VKLoadmapParam;

enum VKSPRITE_LAYER { SPRITE_LAYER_COUNT = 4 };  // the layers are 0 to 3
enum VKEFFECT_LAYER { EFFECT_LAYER_COUNT = 8 };  // the layers are 0 to 7
enum VKWorldMode { WORLD_NORMAL = 0, WORLD_WAR_ONLY = 1, WORLD_WAR = 2, WORLD_THIRD = 3 };
enum VKWAR_BACKGROUND_TYPE : int;
enum VKCAMERA_UPDATE_TYPE : int;

struct VKMazeColor {
    uint32_t mask = 0;
    VKCOLOR colour = 0;
};

// The map that is shown, with the sprites, effects and other objects on it. Removed objects are
// deleted in the next tick, so callbacks of the world may remove them. Positions are in map pixels,
// except in the functions about walking.
class IWorld {
public:
    virtual ~IWorld() = default;

    // --- The map
    virtual bool LoadMap(const std::wstring& name, const std::wstring& maze,
                         const VKLoadmapParam* param, bool async) = 0;
    virtual bool UnloadMap() = 0;
    virtual bool PrefetchMapRes(const std::wstring& name, const std::wstring& maze,
                                const CPOINT& centre, bool flag) = 0;
    virtual void CancelPrefetch() = 0;
    virtual bool GetMapSize(CPOINT& size) const = 0;

    // --- The view
    virtual void SetViewport(const CPOINT& centre, bool assure) = 0;
    virtual void SetViewportLT(int x, int y) = 0;
    virtual CRECT GetViewport() const = 0;
    virtual void SetScale(float scale) = 0;
    virtual float GetScale() const = 0;
    virtual void AttachCameraTo(ISprite* sprite) = 0;
    virtual void SetCameraUpdateType(VKCAMERA_UPDATE_TYPE type) = 0;
    virtual VKCAMERA_UPDATE_TYPE GetCameraUpdateType() const = 0;
    virtual void SetShakeScreenController(ShakeScreenController* controller) = 0;
    virtual ShakeScreenController* GetShakeScreenController() const = 0;

    // --- Where sprites can walk. Positions are in logic units, but `cells` counts cells of the
    // maze.
    virtual bool SetMapMaze(const void* data, int length) = 0;
    virtual bool SetMazeMask(const uint8_t* mask, const CRECT& cells) = 0;
    virtual int GetMazeMask(int x, int y) const = 0;
    virtual void SetMazeColors(const std::vector<VKMazeColor>& colours) = 0;
    virtual const std::vector<VKMazeColor>& GetMazeColors() const = 0;
    virtual bool GetAStartPath(std::list<astar::Point>& path, const CPOINT& start,
                               const CPOINT& target) = 0;
    virtual bool SetSoundAreas(const XMLIO::CINode& node, PStepSoundMap* map) = 0;

    // --- Sprites
    virtual ISprite* NewSprite(VKSPRITE_LAYER layer, const std::wstring& model) = 0;
    virtual bool AttachSprite(ISprite* host, ISprite* guest, const std::wstring& hostSocket,
                              const std::wstring& guestSocket, const VKVECTOR3& offset,
                              bool flag) = 0;
    virtual bool DetachSprite(VKSPRITE_LAYER layer, ISprite* host, ISprite* guest) = 0;
    virtual void DeleteSprite(ISprite* sprite) = 0;
    virtual void DeleteAllSprite(VKSPRITE_LAYER layer, bool keepCameraSprite) = 0;
    virtual void MoveSpriteLayer(ISprite* sprite, VKSPRITE_LAYER from, VKSPRITE_LAYER to) = 0;
    virtual void GetSpriteShadowParam(float& x, float& y) const = 0;
    virtual void SetSpriteShadowParam(float x, float y) = 0;

    // --- Objects that stay where they are
    virtual IImmovableObj* NewImmovableObj(const std::wstring& name, int type, VKCOLOR colour,
                                           float scale) = 0;
    virtual void DeleteImmovableObj(IImmovableObj* object) = 0;
    virtual void DeleteAllImmovableObj() = 0;
    virtual bool SelectObjs(const CPOINT& point, std::vector<ISelectableObj*>& objects) = 0;

    // --- Effects. Those from the Set functions stay until RemoveEffect() is called or the map is
    // unloaded.
    virtual void PlayEffect(const std::wstring& name, VKEFFECT_LAYER layer, int x, int y, int loops,
                            bool async, uint8_t soundType) = 0;
    virtual IEffect* SetEffect(const std::wstring& name, VKEFFECT_LAYER layer, int x, int y,
                               bool async) = 0;
    virtual IEffect* SetContinueEffect(const std::wstring& first, const std::wstring& middle,
                                       const std::wstring& last, int time, VKEFFECT_LAYER layer,
                                       int x, int y, bool async) = 0;
    virtual IEffect* SetLinkedEffect(const std::wstring& name, VKEFFECT_LAYER layer,
                                     const CPOINT& from, const CPOINT& to, float life,
                                     bool async) = 0;
    virtual void RemoveEffect(IEffect* effect) = 0;

    // --- Battle backgrounds, by id
    virtual void SetWorldMode(VKWorldMode mode) = 0;
    virtual VKWorldMode GetWorldMode() const = 0;
    virtual uint32_t LoadWarBackgound(const std::wstring& name) = 0;
    virtual void FreeWarBackgroundHandle(uint32_t id) = 0;
    virtual bool SetWarBackground(uint32_t id, VKWAR_BACKGROUND_TYPE type) = 0;
    virtual void FreeAllWarBackground() = 0;
    virtual void SetWarBackgroundEdge(float edge) = 0;
    virtual float GetWarBackgroundEdge() const = 0;

    // --- The time of day, 0 to 1
    virtual void SetGameTime(float time) = 0;
    virtual float GetTempGameTime() const = 0;
    virtual void SetGameTimeCycle(int milliseconds) = 0;  // the length of one day
};

}  // namespace Vendrake
