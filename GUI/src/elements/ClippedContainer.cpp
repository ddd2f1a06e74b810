/*
 * Limits the drawing of its content to an area given relative to another window, and reports each
 * change of that limit.
 */
#include "GUI/include/elements/ClippedContainer.h"

#include "GUI/include/CoordConverter.h"

namespace GUI {

void ClippedContainer::setClipArea(const Rect& area) {
    if (area == d_clipArea) return;
    d_clipArea = area;
    invalidate();
    notifyClippingChanged();
}

void ClippedContainer::setClipperWindow(Window* window) {
    if (window == d_clipperWindow.get()) return;
    d_clipperWindow = window;
    invalidate();
    notifyClippingChanged();
}

Rect ClippedContainer::getInnerRectClipper_impl() const {
    const Rect clipper = Window::getInnerRectClipper_impl();
    // The clip area is converted to the screen at each call. Without a clipper window it has no
    // effect, and the usual clipper applies.
    return d_clipperWindow ? clipper.getIntersection(
                                 CoordConverter::windowToScreen(*d_clipperWindow.get(), d_clipArea))
                           : clipper;
}

}  // namespace GUI
