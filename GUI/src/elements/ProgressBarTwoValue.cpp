/*
 * Adds a second progress value, limited when set to what the main progress leaves free: at 0.75, a
 * request for 0.5 becomes 0.25.
 */
#include "GUI/include/elements/ProgressBarTwoValue.h"

#include <algorithm>

namespace GUI {

void ProgressBarTwoValue::setReverseProgress(float progress) {
    progress = progress > 0 ? std::min(progress, 1 - getProgress()) : 0;
    if (progress == d_reverseProgress) return;
    d_reverseProgress = progress;
    invalidate();
}

void ProgressBarTwoValue::onProgressChanged(WindowEventArgs& e) {
    invalidate();
    fireEvent(EventProgressChanged, e, EventNamespace);
}

}  // namespace GUI
