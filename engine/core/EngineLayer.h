#pragma once

#include <optional>

#include "engine/core/EngineInput.h"
#include "platform/Application.h"
#include "platform/Scene.h"

namespace Vendrake {

class IEngine;

// The engine as the platform's application: builds the scene, and stops the engine while the player
// is elsewhere.
class EngineApp : public platform::Application {
public:
    explicit EngineApp(IEngine* engine) : engine_(engine) {}

    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    IEngine* engine_;
};

// The one layer of the one scene: lets the engine work and draw in every frame, in logic
// coordinates, and gives it touches and gestures as messages. One finger plays, the newest, but one
// that moves keeps the others away; what becomes of those is not told.
class EngineLayer : public platform::Layer {
public:
    explicit EngineLayer(IEngine* engine);
    ~EngineLayer() override;

    bool init() override;
    void onEnter() override;
    void draw() override;

    bool onTouchBegan(const platform::Touch& touch) override;
    void onTouchMoved(const platform::Touch& touch) override;
    void onTouchEnded(const platform::Touch& touch) override;
    void onTouchCancelled(const platform::Touch& touch) override;
    void onClick(float x, float y, double time) override;
    void onDoubleClick(float x, float y, double time) override;
    void onSlide(int direction, float x, float y, float speed, double time) override;
    void onDrag(int state, float x, float y, float dx, float dy, double time) override;
    void onLongPress(int count, const float* xs, const float* ys, int id, double time) override;

private:
    struct Point {
        int x;
        int y;
    };

    std::optional<Point> toLogic(float x, float y) const;  // nothing before there is a display
    void scaleGestures() const;
    bool isBesideGame(const platform::Touch& touch) const;
    bool isMoving(double now) const;
    void play(const platform::Touch& touch);
    void takeTurn(const platform::Touch& touch);
    bool hear(const platform::Touch& touch);
    void send(unsigned detail, EngineInput code, float x, float y);
    void sendGesture(unsigned detail, EngineInput code, float x, float y, const char* name);

    IEngine* engine_;
    std::optional<int> finger_;
    std::optional<Point> rest_;            // where it was last seen to move to
    std::optional<double> movedAt_;        // and when, if it has left its spot at all
    std::optional<platform::Touch> next_;  // another that came meanwhile, where it came
    bool isHeard_ = false;  // whether the last touch was the finger's; its gestures follow at once
};

}  // namespace Vendrake
