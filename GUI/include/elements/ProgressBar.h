/*
 * Declares a window that stores a fraction and a step size, with two virtual handlers through
 * which a derived bar can change or silence its notifications.
 */
#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// Shows how much of something is done, from 0 to 1.
class ProgressBar : public Window {
public:
    static inline const String EventNamespace{"ProgressBar"};
    static inline const String WidgetTypeName{"GUI/ProgressBar"};
    static inline const String EventProgressChanged{"ProgressChanged"};
    static inline const String EventProgressDone{"ProgressDone"};

    ProgressBar(const String& type, const String& name);

    float getProgress() const { return d_progress; }
    void setProgress(float progress);
    float getStep() const { return d_step; }  // not used by the bar itself
    // Stores the value unchecked; no event is fired.
    void setStepSize(float step) { d_step = step; }
    bool isFrameEnabled() const { return d_frameEnabled; }
    void SetFrameEnable(bool setting);

protected:
    virtual void onProgressChanged(WindowEventArgs& e);
    // The namespace is bound to this class, so a derived bar that inherits this handler still
    // fires under "ProgressBar". ProgressBarTwoValue overrides it with an empty body.
    virtual void onProgressDone(WindowEventArgs& e) {
        fireEvent(EventProgressDone, e, EventNamespace);
    }
    bool testClassName_impl(const String& className) const override {
        return className == "ProgressBar" || Window::testClassName_impl(className);
    }

private:
    float d_progress = 0;
    // At 0.01, a hundred steps cover the range from 0 to 1.
    float d_step = 0.01f;
    bool d_frameEnabled = false;
};

}  // namespace GUI
