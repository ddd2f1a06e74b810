#pragma once

#include <string>

namespace Vendrake {

class ISprite;

// What a sprite reports to the game.
enum VKUSA_TYPE {
    USA_MOVING_CHANGED = 0,
    USA_WAY_POINT = 1,
    USA_ACTION_END = 2,  // the default action took over
    USA_DEFAULT_CYCLE_END = 3,
    USA_TELEPORT_END = 4
};

// The bit by which the game takes an input for itself.
constexpr int InputTaken = 2;

// The game, as the engine calls it. Everything comes on the main thread.
class IApp {
public:
    virtual ~IApp() = default;

    virtual int OnInit(int /*step*/) { return 0; }  // one start-up step a frame
    virtual void OnExit() {}
    // Milliseconds. After more than LongBreak, as when a call has covered the game, it comes twice:
    // before the tasks of that frame, so that they find the time as it is, and after them.
    virtual void OnTick(int /*now*/, int /*delta*/) {}
    static constexpr int LongBreak = 1000;
    virtual void OnBeforeRender(int) {}
    virtual void OnRenderUI(int /*now*/) {}  // after the world
    // While starting; the total is -1 while it is unknown.
    virtual void OnRenderInit(int /*now*/, int /*current*/, int /*total*/) {}
    virtual void applicationEnterForeground() {}
    virtual void applicationDidEnterBackground() {}

    // Input in logic coordinates, by the codes of EngineInput.h.
    virtual int OnWindowsMessage(unsigned, unsigned, int, int) { return 0; }
    virtual void OnTouchCancelled() {}  // the touch that has begun will not end

    virtual void OnUpdateSpriteAction(ISprite*, VKUSA_TYPE) {}
    virtual void OnSpriteLocationError(ISprite*) {}
    virtual bool LoadingMapNotify(int) { return true; }  // false stops the loading
    virtual void LoadingMapFaildNotify() {}
};

}  // namespace Vendrake
