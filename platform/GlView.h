// The surface that the game draws on and that the player touches. Main thread only.
#pragma once

#include <memory>

namespace platform {

struct Size {
    float width = 0;
    float height = 0;
};

// The Java class that owns the surface. The library calls its static methods
// setKeyboardShown(boolean) and setAnimationInterval(float seconds).
constexpr const char* RendererClass = "com/kestrom/orvel/engine/GameRenderer";

class GlView {
public:
    // The one view of the process. The director has none until the application hands it this one.
    static const std::shared_ptr<GlView>& shared();

    // In pixels.
    void setFrameSize(float width, float height) { frameSize_ = {width, height}; }
    Size frameSize() const { return frameSize_; }

    // Has the Java side show or hide the soft keyboard, even one that the player has closed since;
    // typed text then comes through the input method.
    void setIMEKeyboardState(bool shown);

    // The player's fingers, in points of the view.
    void touchBegan(int id, float x, float y);
    void touchMoved(int id, float x, float y);
    void touchEnded(int id, float x, float y);
    void touchCancelled(int id, float x, float y);

private:
    Size frameSize_;
    bool keyboardShown_ = false;
};

}  // namespace platform
