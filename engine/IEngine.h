#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Types.h"

namespace platform {
struct Picture;
}

namespace Vendrake {

class EffectManager;
class EngineLayer;
class FileIOManager;
class iadapter;
class IApp;
class IEffect;
class IFileIO;
class IRunnable;
class ITimer;
class IWorld;
class Renderer;

// The parameters with which the game starts the engine.
struct EngineParameter {
    int width = 0;
    int height = 0;
    bool asyncRead = false;
    int applicationStepCount = 0;
    IApp* application = nullptr;
};

// The engine as the game and the EngineLayer use it. Only PutTask may be called on any thread; all
// other functions belong to the main thread.
class IEngine {
public:
    virtual ~IEngine() = default;

    // --- Start and end. Set the adapter before calling Run. After that, the EngineLayer calls
    // OnIdle and Draw in each frame.
    virtual void SetAdapter(iadapter* adapter) = 0;
    virtual iadapter* GetAdapter() const = 0;
    virtual bool Run(const EngineParameter& parameter) = 0;
    virtual void OnIdle() = 0;
    virtual void Draw() = 0;
    // If this is called during OnIdle, Draw or OnWindowsMessage, the engine's parts are deleted
    // only when that function ends.
    virtual bool Exit() = 0;
    // Returns 1 if the game reports that it has handled the message, otherwise 0.
    virtual int OnWindowsMessage(unsigned id, unsigned code, int x, int y) = 0;
    virtual void SetEngineLayer(EngineLayer* layer) = 0;
    virtual EngineLayer* GetEngineLayer() const = 0;

    virtual void PutTask(std::unique_ptr<IRunnable> task) = 0;  // runs once on the main thread
    virtual int ScheduleTimer(ITimer* timer, int milliseconds) = 0;
    virtual int CancelTimer(ITimer* timer) = 0;

    // --- The game and the parts of the engine (null until start-up has set them), and settings
    virtual IApp* GetApp() = 0;
    virtual IWorld* GetWorld() = 0;
    virtual Renderer* GetRenderer() = 0;
    virtual IFileIO* GetFileIO() = 0;
    virtual FileIOManager* GetFileIOManager() = 0;
    virtual EffectManager* GetEffectManager() = 0;
    virtual uint32_t GetTick() const = 0;
    virtual void SetGameTimeSpeedScale(float scale) = 0;
    virtual float GetGameTimeSpeedScale() const = 0;
    virtual void SetCleanColor(VKCOLOR colour) = 0;  // only stored, without effect
    virtual VKCOLOR GetCleanColor() const = 0;

    // --- Effects on the screen, apart from the world, such as those in the user interface
    virtual IEffect* CreateEffect(const std::wstring& name, bool async) = 0;
    virtual void DrawEffect(IEffect* effect) = 0;
    virtual void ReleaseEffect(IEffect* effect) = 0;
    virtual bool HoldEffect(const std::wstring& name) = 0;  // keeps its files in memory
    virtual void ReleaseEffect(const std::wstring& name) = 0;

    // --- Sprites on the screen, apart from the world. Positions are in screen coordinates.
    virtual uint32_t CreateEngineSprite(const std::wstring& model) = 0;
    virtual bool ReleaseEngineSprite(uint32_t id) = 0;
    virtual bool RendererEngineSprite(uint32_t id) = 0;  // draws it now
    virtual bool SetEngineSpriteModel(uint32_t id, const std::wstring& model) = 0;
    virtual bool SetEngineSpriteComponent(uint32_t id, int layer, const std::wstring& component,
                                          VKCOLOR colour) = 0;
    virtual bool SetEngineSpriteLoc(uint32_t id, const CPOINT& location) = 0;
    virtual bool SetEngineSpriteDirection(uint32_t id, VKDIRECTION direction) = 0;
    virtual bool SetEngineSpriteDirection(uint32_t id, const CPOINT& towards) = 0;
    virtual bool EnableEngineSpriteShadow(uint32_t id, bool enable) = 0;  // the default is false
    virtual bool SetEngineSpriteScale(uint32_t id, float scale) = 0;
    virtual bool SetEngineSpriteDefaultAction(uint32_t id, const std::wstring& action) = 0;
    virtual bool SetEngineSpriteAction(uint32_t id, const std::wstring& action) = 0;
    virtual IEffect* SetEngineSpriteDurativeEffect(uint32_t id, const std::wstring& effect,
                                                   const CPOINT& offset, unsigned flags) = 0;
    virtual bool RemoveEngineSpriteDurativeEffect(uint32_t id, IEffect* effect) = 0;
    virtual bool PlayEngineSpriteEffect(uint32_t id, const std::wstring& effect,
                                        const CPOINT& offset, int loops, unsigned flags,
                                        uint8_t soundType) = 0;
    virtual int GetEngineSpriteBubbleItemOffset(uint32_t id) = 0;

    // --- Screenshots
    virtual int CaptureWorld() = 0;  // returns a picture handle; 0: failed, or there is no map
    virtual std::unique_ptr<platform::Picture> CaptureAll() = 0;

    // These only return whether the path is short enough. The engine does not write such log files.
    bool SetInfoLogPath(const std::wstring& path) const { return IsLogPath(path); }
    bool SetErrorLogPath(const std::wstring& path) const { return IsLogPath(path); }
    bool SetSegmpakLogPath(const std::wstring& path) const { return IsLogPath(path); }

private:
    static bool IsLogPath(const std::wstring& path) {
        constexpr size_t Longest = 255;
        return path.size() <= Longest;
    }
};

// Returns the game's engine. The first call creates it.
IEngine* GetEngine();

}  // namespace Vendrake
