#pragma once

#include "engine/core/Types.h"

namespace Vendrake {

// How many units of the world one unit of the game's logic is wide; both are equally high.
struct WorldLogicCoord {
    static inline float N = 1.5f;
};

// clang-format off
#define SETTING(type, start, Get, Set)                   \
    public:  type Get() const { return value##Get; }     \
             void Set(type value) { value##Get = value; } \
    private: type value##Get = start;
// clang-format on

// The engine's switches, with what they stand at from the start. Main thread only.
class ConfigManager {
public:
    float GetLogicToWorldScaleX() const { return WorldLogicCoord::N; }
    void SetLogicToWorldScaleX(float scale) { WorldLogicCoord::N = scale; }

    SETTING(bool, true, IsSortMapObjects, SetSortMapObjects)
    SETTING(bool, true, IsEnableLinkedObjs, SetEnableLinkedObjs)
    SETTING(bool, false, IsEnableMaskPic, SetEnableMaskPic)
    SETTING(bool, false, IsSyncBeforeWater, SetSyncBeforeWater)
    SETTING(bool, false, IsRenderNightEffectByShader, SetRenderNightEffectByShader)
    SETTING(bool, false, IsRenderNightEffectWithRenderTarget, SetRenderNightEffectWithRenderTarget)
    SETTING(int, 0, GetSpriteMoveSmoothLimit, SetSpriteMoveSmoothLimit)

    // What stands before a sprite lets it show through.
    SETTING(int, 1, GetSpriteTranslucentType, SetSpriteTranslucentType)
    SETTING(bool, true, IsRenderSolidMask, SetRenderSolidMask)
    SETTING(float, 0.6f, GetMaskAlpha, SetMaskAlpha)

    // Animations that ask for a higher level are not drawn.
    SETTING(int, 2, GetSystemLevel, SetSystemLevel)

    // Marks for those who build maps.
    SETTING(bool, false, IsShowMazeGrid, SetShowMazeGrid)
    SETTING(uint32_t, 0, GetMazeMask, SetMazeMask)
};

#undef SETTING

}  // namespace Vendrake
