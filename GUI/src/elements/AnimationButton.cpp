/*
 * Steps a picture through its frames and fires the click event on the press of the left button
 * rather than on its release. updateSelf() advances d_time, GetCurFrame() derives the frame number
 * from it, and the window is redrawn only when that number changes. The hover handlers share
 * setHovering().
 */
#include "GUI/include/elements/AnimationButton.h"

#include <algorithm>
#include <cmath>

#include "GUI/include/ImagesetManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/ClickSound.h"

namespace GUI {

namespace {

using Button = AnimationButton;

// A layout has to set the imageset first, because SetImageName() looks the image up in it.
MemberProperty<&Button::GetImageSetName, &Button::SetImageSetName> imageSetName("ImageSetName",
                                                                                "CartoonBtn");
MemberProperty<&Button::GetImageName, &Button::SetImageName> imageName("ImageName");
MemberProperty<&Button::GetTotalFrame, &Button::SetTotalFrame> totalFrame("TotalFrame", "2");
MemberProperty<&Button::GetAnimationSpeed, &Button::SetAnimationSpeed> animationSpeed(
    "AnimationSpeed", "6");

}  // namespace

AnimationButton::AnimationButton(const String& type, const String& name) : Window(type, name) {
    addProperties({&imageSetName, &imageName, &totalFrame, &animationSpeed});
}

void AnimationButton::SetImageSetName(const String& name) {
    if (name == d_imagesetName) return;
    d_imagesetName = name;
    invalidate();
}

// Appends "1" to the prefix to find the first frame. If the imageset is not defined or has no such
// image, the former image stays in use.
void AnimationButton::SetImageName(const String& prefix) {
    const ImagesetManager& imagesets = ImagesetManager::getSingleton();
    if (prefix == d_imageName || !imagesets.isDefined(d_imagesetName)) return;
    const Image* const first = imagesets.get(d_imagesetName).findImage(prefix + "1");
    if (!first) return;
    d_imageName = prefix;
    d_firstFrame = first;
    invalidate();
}

// Frames count from 1. With a speed of 6 and 2 frames, a d_time of 0.25 makes 1.5 rounds; the
// fraction 0.5 times 2 is 1, which gives frame 2.
int AnimationButton::GetCurFrame() const {
    if (d_speed <= 0 || d_totalFrames <= 0) return 1;
    const float rounds = d_time * d_speed;
    return 1 +
           static_cast<int>(toIndex((rounds - std::floor(rounds)) * d_totalFrames, d_totalFrames));
}

void AnimationButton::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    const int former = GetCurFrame();
    // The clock wraps after one second, so it stays small and precise. A whole d_speed fits whole
    // rounds into that second, so the wrap makes no jump.
    d_time = std::fmod(d_time + elapsed, 1.0f);
    if (GetCurFrame() != former) invalidate();
}

void AnimationButton::setHovering(bool setting, EventArgs& e) {
    d_hovering = setting;
    invalidate();
    ++e.handled;
}

void AnimationButton::onMouseEnters(MouseEventArgs& e) {
    Window::onMouseEnters(e);
    setHovering(true, e);
}

void AnimationButton::onMouseLeaves(MouseEventArgs& e) {
    Window::onMouseLeaves(e);
    setHovering(false, e);
}

void AnimationButton::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    setHovering(false, e);
}

void AnimationButton::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    if (e.button != LeftButton) return;
    playClickSound(*this);
    fireEvent(ClickEventName, e, EventNamespace);
}

}  // namespace GUI
