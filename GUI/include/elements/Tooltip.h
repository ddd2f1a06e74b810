#pragma once

#include "GUI/include/elements/Tip.h"

namespace GUI {

// Shows the tooltip text of the window under the pointer, until the pointer leaves the window.
class Tooltip : public Tip {
public:
    static inline const String EventNamespace{"Tooltip"};
    static inline const String WidgetTypeName{"GUI/Tooltip"};
    static inline const String EventHoverTimeChanged{"HoverTimeChanged"};
    static inline const String EventDisplayTimeChanged{"DisplayTimeChanged"};
    static inline const String EventFadeTimeChanged{"FadeTimeChanged"};
    static inline const String EventTooltipActive{"TooltipActive"};
    static inline const String EventTooltipInactive{"TooltipInactive"};

    Tooltip(const String& type, const String& name);

    Window* getTargetWindow() const { return d_target.get(); }
    void setTargetWindow(Window* window);
    void resetTimer();

    // All times are in seconds. The display time is stored, but does not end the tooltip.
    float getHoverTime() const { return d_hoverTime; }
    float getDisplayTime() const { return d_displayTime; }
    float getFadeTime() const { return d_fadeTime; }
    void setHoverTime(float seconds);
    void setDisplayTime(float seconds);
    void setFadeTime(float seconds);

    void positionSelf();
    void sizeSelf();
    Size getTextSize() const;
    virtual Size getTextSize_impl() const;  // without the margins around the text

    // A tooltip changes its state by itself, but it never fades out unless switchToFadeOutState()
    // is called.
    void switchToInactiveState();
    void switchToActiveState();
    void switchToFadeInState();
    void switchToFadeOutState();
    // updateSelf() calls the function of the current state.
    void doInactiveState(float elapsed);
    void doActiveState(float elapsed);
    void doFadeInState(float elapsed);
    void doFadeOutState(float elapsed);

    void onMouseEnters(MouseEventArgs& e) override;

protected:
    virtual void onHoverTimeChanged(WindowEventArgs& e) { fire(EventHoverTimeChanged, e); }
    virtual void onDisplayTimeChanged(WindowEventArgs& e) { fire(EventDisplayTimeChanged, e); }
    virtual void onFadeTimeChanged(WindowEventArgs& e) { fire(EventFadeTimeChanged, e); }
    virtual void onTooltipActive(WindowEventArgs& e) { fire(EventTooltipActive, e); }
    virtual void onTooltipInactive(WindowEventArgs& e) { fire(EventTooltipInactive, e); }
    void onTextChanged(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "Tooltip" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "Tooltip"; }

private:
    enum class State { Inactive, Active, FadeIn, FadeOut };

    void showTextOf(Window& window);
    bool hasText() const;
    float fade(float elapsed);
    void setTime(float& time, float seconds, void (Tooltip::*handler)(WindowEventArgs&));
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, EventNamespace); }

    State d_state = State::Inactive;
    float d_elapsed = 0;
    float d_hoverTime = 0;
    float d_displayTime = 7.5f;
    float d_fadeTime = 0.1f;
    WindowRef<> d_target;
};

}  // namespace GUI
