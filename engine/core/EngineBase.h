#pragma once

#include <cstdint>

#include "engine/core/Types.h"

namespace astar {
class AFinder;
}

namespace Vendrake {

class AniManager;
class ConfigManager;
class EffectManager;
class FileIOManager;
class IApp;
class ITimer;
class Renderer;
class SpriteManager;
class World;

// The interface through which the parts of the engine use each other. Functions return null for a
// part that start-up has not created yet. Tests derive their own engine from this class.
class EngineBase {
public:
    virtual ~EngineBase() = default;

    virtual IApp* GetApp() { return nullptr; }
    virtual Renderer* GetRenderer() { return nullptr; }
    virtual FileIOManager* GetFileIOManager() { return nullptr; }
    virtual ConfigManager* GetConfigManager() { return nullptr; }
    virtual AniManager* GetAniManager() { return nullptr; }
    virtual SpriteManager* GetSpriteManager() { return nullptr; }
    virtual EffectManager* GetEffectManager() { return nullptr; }
    virtual World* GetVKWorld() { return nullptr; }
    virtual astar::AFinder* GetPathFinder() { return nullptr; }

    virtual uint32_t GetTick() const { return 0; }  // GetMilliSeconds() as of the latest frame
    virtual int ScheduleTimer(ITimer*, int) { return 0; }
    virtual int CancelTimer(ITimer*) { return 0; }
    virtual bool IsAsyncRead() const { return false; }

    virtual float GetWorldScale() const { return 1; }
    virtual CRECT GetViewport() const { return {}; }
    virtual uint32_t GetGameTime() { return 0; }
    virtual bool IsDaytime() const { return true; }
    virtual bool GetWaterDepth(const CPOINT&, unsigned& depth) const {
        depth = 0;
        return true;
    }
};

}  // namespace Vendrake
