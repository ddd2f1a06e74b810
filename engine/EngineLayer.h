#pragma once

#include <optional>

#include "engine/core/EngineInput.h"
#include "engine/core/PlayingFinger.h"
#include "platform/Application.h"
#include "platform/Scene.h"

namespace Vendrake {

class IEngine;

// Connects the engine with the platform. It creates the scene, and stops the engine while the
// application is in the background.
class EngineApp : public platform::Application {
public:
    explicit EngineApp(IEngine* engine) : engine_(engine) {}

    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    IEngine* engine_;
};

// The only layer of the scene. It runs and draws the engine in every frame, in logic coordinates.
// It sends touches and gestures to the engine, but only those of the finger that PlayingFinger
// chooses.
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
    std::optional<CPOINT> toLogic(float x, float y) const;  // empty until the display size is known
    void scaleGestures() const;
    void send(unsigned detail, EngineInput code, const CPOINT& point);
    void sendGesture(unsigned detail, EngineInput code, float x, float y, const char* name);

    IEngine* engine_;
    PlayingFinger finger_;
    // Whether the clicks, drags and slides that the platform reports now come from the chosen
    // finger. They follow a movement or the end of a touch, so the touch handlers set this.
    bool isHeard_ = false;
};

}  // namespace Vendrake
