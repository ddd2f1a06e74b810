#pragma once

#include <string>

namespace Vendrake {

class ISprite;

// Events that a sprite reports to the game.
enum VKUSA_TYPE {
    USA_MOVING_CHANGED = 0,
    USA_WAY_POINT = 1,
    USA_ACTION_END = 2,  // a played action has ended, and the default action begins anew
    USA_DEFAULT_CYCLE_END = 3,
    USA_TELEPORT_END = 4
};

// A bit in the result of OnWindowsMessage: the game has handled the input.
constexpr int InputTaken = 2;

// The functions of the game that the engine calls, all on the main thread. OnBeforeRender() is
// never called.
class IApp {
public:
    virtual ~IApp() = default;

    virtual int OnInit(int /*step*/) { return 0; }  // one start-up step in each frame
    virtual void OnExit() {}
    // Called once a frame if time has passed. `now` and `delta` are in milliseconds. After a break
    // of more than LongBreak, such as a phone call, it is called twice in one frame: before the
    // frame's tasks, so that they find the current time, and after them.
    virtual void OnTick(int /*now*/, int /*delta*/) {}
    static constexpr int LongBreak = 1000;
    virtual void OnBeforeRender(int) {}
    virtual void OnRenderUI(int /*now*/) {}  // called after the world is drawn
    // Draws the loading screen. `total` is -1 as long as the number of steps is unknown.
    virtual void OnRenderInit(int /*now*/, int /*current*/, int /*total*/) {}
    virtual void applicationEnterForeground() {}
    virtual void applicationDidEnterBackground() {}

    // Receives an input message: its detail, its type (EngineInput), and its position in logic
    // coordinates.
    virtual int OnWindowsMessage(unsigned, unsigned, int, int) { return 0; }
    virtual void OnTouchCancelled() {}  // called in place of INPUT_TOUCH_ENDED

    virtual void OnUpdateSpriteAction(ISprite*, VKUSA_TYPE) {}
    virtual void OnSpriteLocationError(ISprite*) {}
    // Receives the progress of loading a map, in percent. Returning false can stop the loading.
    virtual bool LoadingMapNotify(int) { return true; }
    virtual void LoadingMapFaildNotify() {}
};

}  // namespace Vendrake
