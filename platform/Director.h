// Runs one scene on the GL view, a frame at a time. Main thread only.
#pragma once

#include <memory>

#include "platform/FrameStatistics.h"
#include "platform/GlView.h"
#include "platform/Scene.h"
#include "platform/TouchDispatcher.h"

namespace platform {

class Director {
public:
    static Director& instance();

    // Takes the view, and sets GL up for it.
    void setOpenGLView(std::shared_ptr<GlView> view);
    GlView* openGLView() const { return view_.get(); }
    Size windowSizeInPixels() const;

    // Pixels for each point of the view.
    void setContentScaleFactor(float factor) { contentScale_ = factor; }
    float contentScaleFactor() const { return contentScale_; }

    TouchDispatcher& touchDispatcher() { return touches_; }

    // Replaces the running scene; null runs none.
    void runWithScene(std::shared_ptr<Scene> scene);

    // The seconds between frames, as the application has asked the Java side for them.
    void setAnimationInterval(double seconds) { interval_ = seconds; }
    double animationInterval() const { return interval_; }

    // One frame: steps the actions of the scene, then draws it. False when there was nothing to
    // draw, since the animation is stopped or no scene runs; then it is black, as the view may show
    // it all the same.
    bool drawFrame();

    // Stopped, there are no frames at all; paused, the scene stands still but is drawn.
    bool isAnimating() const { return animating_; }
    void startAnimation() { animating_ = true; }
    void stopAnimation() { animating_ = false; }
    void pause() { paused_ = true; }
    void resume() { paused_ = false; }

    // Frames per second in a corner of the picture.
    bool isDisplayStats() const { return showsStatistics_; }
    void setDisplayStats(bool shown) { showsStatistics_ = shown; }

    // The plane z = 0 fills the whole frame, one unit a pixel, with (0, 0) at the bottom left.
    void setDefaultProjection();
    // What a new GL context needs: blending, no depth test, and the projection.
    void setGLDefaults();

private:
    std::shared_ptr<GlView> view_;
    std::shared_ptr<Scene> scene_;
    TouchDispatcher touches_;
    FrameStatistics statistics_;
    double interval_ = 1.0 / 60;
    double lastFrame_ = 0;
    float contentScale_ = 1;
    bool animating_ = true;
    bool paused_ = false;
    bool showsStatistics_ = false;
};

}  // namespace platform
