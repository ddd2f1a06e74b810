#pragma once

#include "GUI/include/elements/ProgressBar.h"

namespace GUI {

// A progress bar with a second amount, which grows from the right.
class ProgressBarTwoValue : public ProgressBar {
public:
    static inline const String EventNamespace{"ProgressBarTwoValue"};
    static inline const String WidgetTypeName{"GUI/ProgressBarTwoValue"};

    using ProgressBar::ProgressBar;

    // setReverseProgress() limits the value to the room that the progress leaves. If the progress
    // grows later, the two may overlap.
    float getReverseProgress() const { return d_reverseProgress; }
    void setReverseProgress(float progress);

protected:
    void onProgressChanged(WindowEventArgs& e) override;
    void onProgressDone(WindowEventArgs&) override {}
    bool testClassName_impl(const String& className) const override {
        return className == "ProgressBarTwoValue" || Window::testClassName_impl(className);
    }

private:
    float d_reverseProgress = 0;
};

}  // namespace GUI
