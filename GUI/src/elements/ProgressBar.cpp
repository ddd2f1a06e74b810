/*
 * Implements a progress bar whose value is held between 0 and 1. A real change redraws the bar and
 * fires the change event, and reaching 1 then also reports completion. Setting the same value
 * again does nothing.
 */
#include "GUI/include/elements/ProgressBar.h"

#include <algorithm>

#include "GUI/include/MemberProperty.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&ProgressBar::getProgress, &ProgressBar::setProgress, SixDecimals> currentProgress("CurrentProgress", "0.000000");
MemberProperty<&ProgressBar::getStep, &ProgressBar::setStepSize, SixDecimals> stepSize("StepSize", "0.010000");
MemberProperty<&ProgressBar::isFrameEnabled, &ProgressBar::SetFrameEnable> frameEnable("FrameEnable", "False");
// clang-format on

}  // namespace

ProgressBar::ProgressBar(const String& type, const String& name) : Window(type, name) {
    addProperties({&currentProgress, &stepSize, &frameEnable});
}

// Not-a-number, the result of 0 / 0, counts as 0.
void ProgressBar::setProgress(float progress) {
    progress = progress > 0 ? std::min(progress, 1.0f) : 0;
    if (progress == d_progress) return;
    d_progress = progress;
    // Two argument objects, so that a handled mark from the first event does not carry over to the
    // second.
    WindowEventArgs changed(this), done(this);
    onProgressChanged(changed);
    // The exact comparison works because larger values were cut to exactly 1.
    if (d_progress == 1) onProgressDone(done);
}

void ProgressBar::SetFrameEnable(bool setting) {
    if (setting == d_frameEnabled) return;
    d_frameEnabled = setting;
    invalidate();
}

void ProgressBar::onProgressChanged(WindowEventArgs& e) {
    invalidate();
    fireEvent(EventProgressChanged, e, EventNamespace);
}

}  // namespace GUI
