#include "GUI/src/WindowRendererSets/Skin/SkinFrames.h"

namespace GUI {

// The look has states and an area for each combination of title bar and frame. Their names end with
// this text, such as "WithTitleNoFrame".
String SkinFrameWindow::getParts() const {
    return String(widget().isTitleBarEnabled() ? "WithTitle" : "NoTitle") +
           (widget().isFrameEnabled() ? "WithFrame" : "NoFrame");
}

void SkinFrameWindow::render() {
    FrameWindow& frame = widget();
    if (frame.isRolledup()) return;
    const char* const state = frame.isDisabled() ? "Disabled"
                              : frame.isActive() ? "Active"
                                                 : "Inactive";
    drawOptionalState(frame, state + getParts());
}

Rect SkinFrameWindow::getUnclippedInnerRect() const {
    return widget().isRolledup() ? Rect() : ContentRenderer::getUnclippedInnerRect();
}

Rect SkinFrameWindow::getContentArea() const {
    return getLookArea(widget(), {"Client" + getParts()});
}

void SkinTitlebar::render() {
    Titlebar& title = widget();
    const Window* const frame = title.getParent();
    drawOptionalState(title, title.isDisabled()           ? "Disabled"
                             : frame && frame->isActive() ? "Active"
                                                          : "Inactive");
}

}  // namespace GUI
