#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Base class of most buttons. A press shrinks the button. After the release it springs back, and
// the click follows when the button has its normal size again. A second tap before that makes no
// second click. The click's handler may destroy the button. Usually, when the finger leaves the
// button, the press ends but the button keeps the input capture. So a drag that begins on the
// button can scroll the list around it.
class ButtonBase : public Window {
public:
    using Window::Window;

    // In seconds. After the release, the button grows, then it settles, and then the click follows.
    static constexpr float GrowTime = 0.12f;
    static constexpr float SettleTime = 0.1f;
    static constexpr float ClickDelay = GrowTime + SettleTime;
    // This many seconds after the release, the click has usually happened, even on a phone that
    // draws slowly.
    static constexpr float TapTime = 2 * ClickDelay;

    bool isPushed() const { return d_pushed; }
    bool isHovering() const { return d_hovering; }
    bool isDrawFlash() const { return !d_hovering && !d_pushed && !isDisabled(); }
    void OnPlayClickSound();
    void setMinScale(float scale) { d_minScale = scale; }
    // Without the animation, the click happens at the release, so each of several quick taps
    // counts.
    void setPressAnimationEnabled(bool setting) { d_pressAnimation = setting; }

    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onMouseClicked(MouseEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;

protected:
    virtual void onClicked(WindowEventArgs&) {}
    // Cancels a click that still waits for the end of the animation.
    void onDisabled(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "ButtonBase" || Window::testClassName_impl(className);
    }
    bool isUnderPointer() const;  // false if another window is in front
    void hold(const Vector2& pointer);
    void updateInternalState(const Vector2& pointer);

    bool d_leaveCancels = true;  // whether a press ends when the finger leaves the button
    bool d_pressAnimation = true;

private:
    enum class Press { Idle, Shrinking, Held, Growing, Settling };

    void endPress();
    void enter(Press press);
    void scale(float from, float to, float duration, Press next);

    bool d_pushed = false;
    bool d_hovering = false;
    bool d_clickPending = false;
    float d_minScale = 0.9f;
    Press d_press = Press::Idle;
    float d_pressTime = 0;
};

}  // namespace GUI
