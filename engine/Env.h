/*
 * Declares the engine's settings as an interface, IEnv, and implements it in Env, which forwards
 * to the parts of the engine. The plain settings stand in one list, CONFIG_SETTINGS, which is
 * expanded twice: with DECLARE into pure virtual functions and with FORWARD into overrides that
 * call ConfigManager. The settings that need an index, another name or another part of the engine
 * are written out by hand in both classes. The macros are undefined at the end, so they do not
 * reach files that include this one.
 */
#pragma once

#include <string>

#include "engine/core/ConfigManager.h"
#include "engine/render/Renderer.h"

namespace Vendrake {

// A declaration is enough, since Env only holds a reference here. The functions that use the
// engine's members are in Env.cpp.
class Engine;

// Settings that Env passes on to ConfigManager, whose getters and setters have the same names.
// clang-format off
#define CONFIG_SETTINGS(X) \
    X(bool, IsDynamicMapLoading, SetDynamicMapLoading) \
    X(bool, IsControlFPS, SetControlFPS) \
    X(bool, IsRenderNightEffectByShader, SetRenderNightEffectByShader) \
    X(bool, IsRenderNightEffectWithRenderTarget, SetRenderNightEffectWithRenderTarget) \
    X(bool, IsEnableMaskPic, SetEnableMaskPic) \
    X(bool, IsRenderSpriteShadow, SetRenderSpriteShadow) \
    X(bool, IsBlurForTeleport, SetBlurForTeleport) \
    X(bool, IsUseSurfaceCache, SetUseSurfaceCache) \
    X(bool, IsSyncBeforeWater, SetSyncBeforeWater) \
    X(bool, IsSortMapObjects, SetSortMapObjects) \
    X(bool, IsEnableLinkedObjs, SetEnableLinkedObjs) \
    X(bool, IsRenderSolidMask, SetRenderSolidMask) \
    X(bool, IsSmoothMove, SetSmoothMove) \
    X(int, GetSpriteTranslucentType, SetSpriteTranslucentType) \
    X(float, GetMaskAlpha, SetMaskAlpha) \
    X(int16_t, GetMinDelta, SetMinDelta) \
    X(int16_t, GetMaxDiffDelta, SetMaxDiffDelta) \
    X(int16_t, GetMaxDiffFromAvg, SetMaxDiffFromAvg) \
    X(int, GetUnloadMapBGSoundFadeOutTime, SetUnloadMapBGSoundFadeOutTime) \
    X(uint8_t, GetBGMType, SetBGMType) \
    X(uint8_t, GetEnvSoundType, SetEnvSoundType) \
    X(uint8_t, GetStepSoundType, SetStepSoundType) \
    X(int16_t, GetStepSoundPriority, SetStepSoundPriority) \
    X(int, GetSpriteMoveSmoothLimit, SetSpriteMoveSmoothLimit) \
    X(float, GetLogicToWorldScaleX, SetLogicToWorldScaleX)

// For example, X(float, GetMaskAlpha, SetMaskAlpha) becomes a pure virtual GetMaskAlpha() that
// returns a float and a SetMaskAlpha(float).
#define DECLARE(type, Get, Set) \
    virtual type Get() const = 0; \
    virtual void Set(type value) = 0;
// A name in the list that ConfigManager lacks fails to compile here. To add a plain setting, add
// its getter and setter to ConfigManager and one line to the list; both classes then have it.
#define FORWARD(type, Get, Set) \
    type Get() const override { return Config().Get(); } \
    void Set(type value) override { Config().Set(value); }
// clang-format on

// The settings of the engine. Times are in milliseconds. Some settings are stored by a part of the
// engine; setting them has no effect while that part does not exist. Main thread only.
class IEnv {
public:
    virtual ~IEnv() = default;

    // Not every setter here stores its value as given: SetUseSurfaceCache() ignores it, and a
    // negative fade-out time becomes 0. The scale set by SetLogicToWorldScaleX() is a static
    // value, shared by all ConfigManager objects.
    CONFIG_SETTINGS(DECLARE)

    virtual XDisplayMode GetDisplayMode() const = 0;
    // Returns false if there is no world, in which case nothing is stored.
    virtual bool EnableRenderDuringLoading(bool enable) = 0;
    virtual bool IsRenderDuringLoading() const = 0;
    virtual void SetEnableWade(bool enable) = 0;
    virtual bool IsEnableWade() const = 0;

    // `bits` is a mask and may switch several bits at once; the others keep their state.
    virtual void SetConsoleInfo(uint32_t bits, bool on) = 0;
    // True if at least one of the bits is on. After switching on 6, a test of 2 or 3 is true and a
    // test of 8 is false.
    virtual bool TestConsoleInfo(uint32_t bits) const = 0;
    // Types from 0 to 31 have a bit. A higher type changes nothing and always tests as false.
    virtual void SetFrameStateInfo(unsigned type, bool on) = 0;
    virtual bool TestFrameStateInfo(unsigned type) const = 0;
    // Colours exist only for types 0 to 4, fewer than the types that can be switched on. Others
    // are ignored, and their getter returns 0.
    virtual void SetFrameStateColor(unsigned type, VKCOLOR colour) = 0;
    virtual VKCOLOR GetFrameStateColor(unsigned type) const = 0;
    // An overload of the switch SetControlFPS(bool) from the list, with a separate value. It holds
    // a number for each of the states 0 to 2, at first 60, 60 and 30; other states are ignored.
    virtual void SetControlFPS(VKWINDOW_STATE state, int frames) = 0;
    virtual int GetControlFPS(VKWINDOW_STATE state) const = 0;

    virtual void ShowSpritePath(bool show) = 0;
    virtual bool IsShowSpritePath() const = 0;
    virtual void ShowSpriteTrail(bool show) = 0;
    virtual bool IsShowSpriteTrail() const = 0;
    virtual void ShowMapGrid(bool show) = 0;
    virtual bool IsShowMapGrid() const = 0;
    virtual void SetMapMazeMask(uint32_t mask) = 0;
    virtual uint32_t GetMapMazeMask() const = 0;

    virtual void SetTaskExecuteTime(VKWINDOW_STATE state, int time) = 0;
    virtual int GetTaskExecuteTime(VKWINDOW_STATE state) const = 0;
    virtual void SetIOUpdateExecuteTime(int time) = 0;
    // Returns 0 while there is no file manager, which looks the same as a stored 0. The two
    // getters for animations below do likewise without their manager.
    virtual int GetIOUpdateExecuteTime() const = 0;
    virtual void SetAniPicGCTime(int time) = 0;
    virtual int GetAniPicGCTime() const = 0;
    virtual void SetAniVpkGCTime(int time) = 0;
    virtual int GetAniVpkGCTime() const = 0;

    virtual void SetActionSoundType(const std::wstring& action, uint8_t type) = 0;
    virtual uint8_t GetActionSoundType(const std::wstring& action) const = 0;

    // These return fixed values, and SetCursorPosition() does nothing.
    int GetCurrentMultiSampleType() const { return 0; }
    bool IsMultiSampleTypeEnable() const { return true; }
    bool IsSoundInited() const { return false; }
    std::wstring GetCurrentDirectory() const { return {}; }
    bool SetCursorPosition(const CPOINT&) const { return false; }
};

// Gives access to the settings of an engine, which must exist longer than this object.
class Env final : public IEnv {
public:
    explicit Env(Engine& engine) : engine_(engine) {}

    CONFIG_SETTINGS(FORWARD)

    XDisplayMode GetDisplayMode() const override;
    bool EnableRenderDuringLoading(bool enable) override;
    bool IsRenderDuringLoading() const override;
    void SetEnableWade(bool enable) override;
    bool IsEnableWade() const override;

    void SetConsoleInfo(uint32_t bits, bool on) override;
    bool TestConsoleInfo(uint32_t bits) const override;
    void SetFrameStateInfo(unsigned type, bool on) override;
    bool TestFrameStateInfo(unsigned type) const override;
    void SetFrameStateColor(unsigned type, VKCOLOR colour) override;
    VKCOLOR GetFrameStateColor(unsigned type) const override;
    void SetControlFPS(VKWINDOW_STATE state, int frames) override;
    int GetControlFPS(VKWINDOW_STATE state) const override;

    void ShowSpritePath(bool show) override;
    bool IsShowSpritePath() const override;
    void ShowSpriteTrail(bool show) override;
    bool IsShowSpriteTrail() const override;
    void ShowMapGrid(bool show) override;
    bool IsShowMapGrid() const override;
    void SetMapMazeMask(uint32_t mask) override;
    uint32_t GetMapMazeMask() const override;

    void SetTaskExecuteTime(VKWINDOW_STATE state, int time) override;
    int GetTaskExecuteTime(VKWINDOW_STATE state) const override;
    void SetIOUpdateExecuteTime(int time) override;
    int GetIOUpdateExecuteTime() const override;
    void SetAniPicGCTime(int time) override;
    int GetAniPicGCTime() const override;
    void SetAniVpkGCTime(int time) override;
    int GetAniVpkGCTime() const override;

    void SetActionSoundType(const std::wstring& action, uint8_t type) override;
    uint8_t GetActionSoundType(const std::wstring& action) const override;

private:
    // Returns a reference that can be changed even though the function is const, because the const
    // getters and the setters share it.
    ConfigManager& Config() const;

    Engine& engine_;
};

#undef FORWARD
#undef DECLARE
#undef CONFIG_SETTINGS

}  // namespace Vendrake
