// The surface that the game draws on and that the player touches. Main thread only.
#pragma once

#include <memory>

namespace platform {

struct Size {
    float width = 0;
    float height = 0;
};

class GlView {
public:
    // The one view of the process. The director has none until the application hands it this one.
    static const std::shared_ptr<GlView>& shared();

    // In pixels.
    void setFrameSize(float width, float height) { frameSize_ = {width, height}; }
    Size frameSize() const { return frameSize_; }

    // Shows or hides the soft keyboard; typed text then comes through the input method.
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
