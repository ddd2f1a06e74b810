// The surface that the game draws on and that the player touches. Main thread only.
#pragma once

#include <memory>

namespace platform {

struct Size {
    float width = 0;
    float height = 0;
};

// The Java class that requests the frames and reports the touches. The library calls its static
// methods setKeyboardShown(boolean) and setAnimationInterval(float seconds).
constexpr const char* RendererClass = "com/kestrom/orvel/engine/GameRenderer";

class GlView {
public:
    // The only view of the process. The application has to pass it to Director::setOpenGLView().
    static const std::shared_ptr<GlView>& shared();

    // In pixels.
    void setFrameSize(float width, float height) { frameSize_ = {width, height}; }
    Size frameSize() const { return frameSize_; }

    // Asks the Java side to show or hide the soft keyboard. With `true` it asks even if the
    // keyboard was shown before, since the player may have closed it. Typed text arrives at the
    // InputMethod.
    void setIMEKeyboardState(bool shown);

    // The player's fingers. Coordinates are in points of the view, each of which has
    // Director::contentScaleFactor() pixels.
    void touchBegan(int id, float x, float y);
    void touchMoved(int id, float x, float y);
    void touchEnded(int id, float x, float y);
    void touchCancelled(int id, float x, float y);

private:
    Size frameSize_;
    bool keyboardShown_ = false;
};

}  // namespace platform
