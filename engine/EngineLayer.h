#pragma once

#include <optional>

#include "engine/core/EngineInput.h"
#include "engine/core/PlayingFinger.h"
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
// coordinates, and gives it touches and gestures of the finger that plays as messages.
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
    std::optional<CPOINT> toLogic(float x, float y) const;  // nothing before there is a display
    void scaleGestures() const;
    void send(unsigned detail, EngineInput code, const CPOINT& point);
    void sendGesture(unsigned detail, EngineInput code, float x, float y, const char* name);

    IEngine* engine_;
    PlayingFinger finger_;
    bool isHeard_ = false;  // whether the last touch was the finger's; its gestures follow at once
};

}  // namespace Vendrake
