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

    // Sets the view to draw on, and prepares the GL state for it.
    void setOpenGLView(std::shared_ptr<GlView> view);
    GlView* openGLView() const { return view_.get(); }
    Size windowSizeInPixels() const;

    // Pixels for each point of the view.
    void setContentScaleFactor(float factor) { contentScale_ = factor; }
    float contentScaleFactor() const { return contentScale_; }

    TouchDispatcher& touchDispatcher() { return touches_; }

    // Replaces the running scene; null runs none.
    void runWithScene(std::shared_ptr<Scene> scene);

    // The seconds between two frames, as the application has requested them from the Java side. The
    // director only stores this number.
    void setAnimationInterval(double seconds) { interval_ = seconds; }
    double animationInterval() const { return interval_; }

    // Steps the scene's actions and draws one frame. Returns false when the animation is stopped or
    // no scene runs. The frame is then cleared to black, since the view may show it all the same.
    bool drawFrame();

    // While the animation is stopped, drawFrame() does not draw the scene. While it is paused, the
    // scene is drawn, but its actions do not step.
    bool isAnimating() const { return animating_; }
    void startAnimation() { animating_ = true; }
    void stopAnimation() { animating_ = false; }
    void pause() { paused_ = true; }
    void resume() { paused_ = false; }

    // Whether a corner of the picture shows the frames per second.
    bool isDisplayStats() const { return showsStatistics_; }
    void setDisplayStats(bool shown) { showsStatistics_ = shown; }

    // Sets a perspective in which the plane z = 0 fills the whole frame. There, one unit is one
    // pixel and (0, 0) is the bottom left corner.
    void setDefaultProjection();
    // Prepares a new GL context: blending, no depth test, black for clearing, the default
    // projection.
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
