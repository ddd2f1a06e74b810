#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// A button with an animated picture, which stands still at its first frame while isHovering() is
// true. The frames are images of one imageset. Their names consist of a common prefix and a number,
// beginning with 1.
class AnimationButton : public Window {
public:
    static inline const String EventNamespace{"AnimationButton"};
    static inline const String WidgetTypeName{"GUI/AnimationButton"};
    static inline const String ClickEventName{"AnimationButtonClicked"};

    AnimationButton(const String& type, const String& name);

    const String& GetImageSetName() const { return d_imagesetName; }
    void SetImageSetName(const String& name);
    const String& GetImageName() const { return d_imageName; }
    void SetImageName(const String& prefix);  // ignored if the first frame is missing
    const Image* GetFirstFrame() const { return d_firstFrame; }
    int GetTotalFrame() const { return d_totalFrames; }
    void SetTotalFrame(int count) { d_totalFrames = count; }
    int GetAnimationSpeed() const { return d_speed; }  // how often it shows all frames in a second
    void SetAnimationSpeed(int speed) { d_speed = speed; }
    int GetCurFrame() const;
    bool isHovering() const { return d_hovering; }

    void onMouseEnters(MouseEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;

protected:
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "AnimationButton" || Window::testClassName_impl(className);
    }

private:
    void setHovering(bool setting, EventArgs& e);

    const Image* d_firstFrame = nullptr;
    String d_imagesetName{"CartoonBtn"};
    String d_imageName;
    bool d_hovering = false;
    int d_speed = 6;
    int d_totalFrames = 2;
    float d_time = 0;  // seconds; starts again at 0 after 1
};

}  // namespace GUI
