#pragma once

#include <array>

#include "engine/core/Types.h"

namespace Vendrake {

// The size of a logic unit, in which the paths of sprites are searched: N map pixels wide and 1 map
// pixel high.
struct WorldLogicCoord {
    static inline float N = 1.5f;
};

enum VKWINDOW_STATE : int { WINDOW_STATE_COUNT = 3 };  // the states 0 to 2 have no names

// A setting with one value for each index below Count. For other indexes, Get() returns 0 and Set()
// does nothing.
template <class T, unsigned Count> struct IndexedSetting {
    T Get(unsigned index) const { return index < Count ? values[index] : T{}; }
    void Set(unsigned index, T value) {
        if (index < Count) values[index] = value;
    }

    std::array<T, Count> values{};
};

// clang-format off
#define SETTING(type, start, Get, Set)                   \
    public:  type Get() const { return value##Get; }     \
             void Set(type value) { value##Get = value; } \
    private: type value##Get = start;
// clang-format on

// The settings of the engine, with their default values. Some are only stored, and nothing reads
// them. Main thread only.
class ConfigManager {
public:
    float GetLogicToWorldScaleX() const { return WorldLogicCoord::N; }
    void SetLogicToWorldScaleX(float scale) { WorldLogicCoord::N = scale; }

    // Settings for a console and for statistics of the frames. They are only stored.
    void SetConsoleInfo(uint32_t bits, bool on) { consoleInfo_ = Switched(consoleInfo_, bits, on); }
    bool TestConsoleInfo(uint32_t bits) const { return consoleInfo_ & bits; }
    void SetFrameStateInfo(unsigned type, bool on) {
        frameStates_ = Switched(frameStates_, Bit(type), on);
    }
    bool TestFrameStateInfo(unsigned type) const { return frameStates_ & Bit(type); }
    void SetFrameStateColor(unsigned type, VKCOLOR colour) { frameStateColours_.Set(type, colour); }
    VKCOLOR GetFrameStateColor(unsigned type) const { return frameStateColours_.Get(type); }

    void SetControlFPS(VKWINDOW_STATE state, int frames) { frameRates_.Set(state, frames); }
    int GetControlFPS(VKWINDOW_STATE state) const { return frameRates_.Get(state); }

    void SetUnloadMapBGSoundFadeOutTime(int milliseconds) {
        fadeOutTime_ = milliseconds > 0 ? milliseconds : 0;
    }
    int GetUnloadMapBGSoundFadeOutTime() const { return fadeOutTime_; }

    // The engine's renderer has no surface cache, so this setting has no effect.
    void SetUseSurfaceCache(bool) {}
    bool IsUseSurfaceCache() const { return false; }

    SETTING(bool, true, IsControlFPS, SetControlFPS)
    SETTING(int, 1, GetCreateTexturePoolType, SetCreateTexturePoolType)
    SETTING(bool, true, IsDynamicMapLoading, SetDynamicMapLoading)
    SETTING(bool, true, IsRenderSpriteShadow, SetRenderSpriteShadow)
    SETTING(bool, true, IsBlurForTeleport, SetBlurForTeleport)
    SETTING(bool, true, IsSortMapObjects, SetSortMapObjects)
    SETTING(bool, true, IsEnableLinkedObjs, SetEnableLinkedObjs)
    SETTING(bool, false, IsEnableMaskPic, SetEnableMaskPic)
    SETTING(bool, false, IsSyncBeforeWater, SetSyncBeforeWater)
    SETTING(bool, false, IsRenderNightEffectByShader, SetRenderNightEffectByShader)
    SETTING(bool, false, IsRenderNightEffectWithRenderTarget, SetRenderNightEffectWithRenderTarget)
    SETTING(int, 0, GetSpriteMoveSmoothLimit, SetSpriteMoveSmoothLimit)

    // Settings that would even out the time between two frames, with limits in milliseconds. They
    // are only stored.
    SETTING(bool, false, IsSmoothMove, SetSmoothMove)
    SETTING(int16_t, 2, GetMinDelta, SetMinDelta)
    SETTING(int16_t, 10, GetMaxDiffDelta, SetMaxDiffDelta)
    SETTING(int16_t, 20, GetMaxDiffFromAvg, SetMaxDiffFromAvg)

    SETTING(int16_t, 40, GetStepSoundPriority, SetStepSoundPriority)
    SETTING(uint8_t, 1, GetStepSoundType, SetStepSoundType)
    SETTING(uint8_t, 1, GetEnvSoundType, SetEnvSoundType)
    SETTING(uint8_t, 0, GetBGMType, SetBGMType)

    // With type 1, the map's pictures in front of a sprite are translucent, so that the sprite
    // shows through them.
    SETTING(int, 1, GetSpriteTranslucentType, SetSpriteTranslucentType)
    SETTING(bool, true, IsRenderSolidMask, SetRenderSolidMask)
    SETTING(float, 0.6f, GetMaskAlpha, SetMaskAlpha)

    // Effects whose animation has a systemLevel above this are not drawn.
    SETTING(int, 2, GetSystemLevel, SetSystemLevel)

    // Markings for map designers. Only SetMazeMask() has an effect: unless the mask is 0, the world
    // outlines cells of the maze, which is the grid that tells where sprites can walk.
    SETTING(bool, false, IsShowMazeGrid, SetShowMazeGrid)
    SETTING(uint32_t, 0, GetMazeMask, SetMazeMask)
    SETTING(bool, true, IsShowSpritePath, SetShowSpritePath)
    SETTING(bool, true, IsShowSpriteTrail, SetShowSpriteTrail)

private:
    static uint32_t Bit(unsigned index) { return index < 32 ? 1u << index : 0; }
    static uint32_t Switched(uint32_t all, uint32_t bits, bool on) {
        return on ? all | bits : all & ~bits;
    }

    uint32_t consoleInfo_ = 0;
    uint32_t frameStates_ = 0;
    IndexedSetting<VKCOLOR, 5> frameStateColours_;
    IndexedSetting<int, WINDOW_STATE_COUNT> frameRates_{{60, 60, 30}};
    int fadeOutTime_ = 0;
};

#undef SETTING

}  // namespace Vendrake
