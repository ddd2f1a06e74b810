// Runs one scene on the GL view, a frame at a time. Main thread only.
#pragma once

#include <memory>

#include "platform/GlView.h"
#include "platform/Scene.h"
#include "platform/TouchDispatcher.h"

namespace platform {

class Director {
public:
    static Director& instance();

    void setOpenGLView(std::shared_ptr<GlView> view) { view_ = std::move(view); }
    GlView* openGLView() const { return view_.get(); }
    Size windowSizeInPixels() const;

    // Pixels for each point of the view.
    void setContentScaleFactor(float factor) { contentScale_ = factor; }
    float contentScaleFactor() const { return contentScale_; }

    TouchDispatcher& touchDispatcher() { return touches_; }

    // Replaces the running scene; null runs none.
    void runWithScene(std::shared_ptr<Scene> scene);

    // The program that owns the loop asks for this many seconds between frames.
    void setAnimationInterval(double seconds) { interval_ = seconds; }
    double animationInterval() const { return interval_; }

    // One frame: steps the actions of the scene, then draws it. False when there was nothing to
    // draw, since the animation is stopped or no scene runs.
    bool drawFrame();

    // Stopped, there are no frames at all; paused, the scene stands still but is drawn.
    void startAnimation() { animating_ = true; }
    void stopAnimation() { animating_ = false; }
    void pause() { paused_ = true; }
    void resume();

    // Frames in the last second, drawn into a corner of each frame.
    void setDisplayStats(bool shown) { stats_ = shown; }

    // The scene's plane z = 0 fills the view, a pixel for each unit, seen from eyeDistance().
    void setDefaultProjection();
    float eyeDistance() const;
    // Blending, depth test and clear colour as a fresh GL context needs them, and the projection.
    void setGLDefaults();

private:
    std::shared_ptr<GlView> view_;
    std::shared_ptr<Scene> scene_;
    TouchDispatcher touches_;
    double interval_ = 1.0 / 60;
    double lastFrame_ = 0;
    float contentScale_ = 1;
    bool animating_ = true;
    bool paused_ = false;
    bool stats_ = false;
};

}  // namespace platform
