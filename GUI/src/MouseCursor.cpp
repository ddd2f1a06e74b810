/*
 * Keeps the position and picture of the mouse pointer. The picture is drawn into d_geometry at the
 * origin and placed by a translation, so moving the pointer does not draw it anew. The area that
 * confines the pointer is stored as fractions of the display and turned into pixels for each move.
 */
#include "GUI/include/MouseCursor.h"

#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/Image.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/Renderer.h"

namespace GUI {

const String MouseCursor::EventNamespace("MouseCursor");
const String MouseCursor::EventImageChanged("ImageChanged");

MouseCursor::MouseCursor(Renderer& renderer)
    : d_renderer(renderer), d_geometry(renderer.createGeometryBuffer()) {
    const Size& display = renderer.getDisplaySize();
    d_geometry.setClippingRegion(Rect({}, display));
    setPosition({display.d_width / 2, display.d_height / 2});
    logLine(Standard, "GUI::MouseCursor singleton created. ", Logger::address(this));
}

MouseCursor::~MouseCursor() {
    d_renderer.destroyGeometryBuffer(d_geometry);
    logLine(Standard, "GUI::MouseCursor singleton destroyed. ", Logger::address(this));
}

void MouseCursor::setPosition(const Vector2& position) {
    // The area's right and bottom edges are not part of it, so a pointer on or beyond them is moved
    // to one pixel inside.
    const auto inside = [](float value, float least, float end) {
        // With an area from 0 to 800, 800 becomes 799 and -5 becomes 0. The lower limit is applied
        // last, so an empty area yields its left or top edge.
        return std::max(value >= end ? end - 1 : value, least);
    };
    const Rect area = getConstraintArea();
    d_position = {inside(position.d_x, area.d_left, area.d_right),
                  inside(position.d_y, area.d_top, area.d_bottom)};
    d_geometry.setTranslation({d_position.d_x, d_position.d_y, 0});
}

// Divides by the size less one, because that is the last pixel: at 799 on a display 800 wide, the
// result is 1. The lower bound of 1 prevents a division by zero.
Vector2 MouseCursor::getDisplayIndependantPosition() const {
    const Size& display = d_renderer.getDisplaySize();
    return {d_position.d_x / std::max(display.d_width - 1, 1.0f),
            d_position.d_y / std::max(display.d_height - 1, 1.0f)};
}

// Cuts a pixel area to the display and converts it to fractions: 200 to 600 on a width of 800
// becomes 0.25 to 0.75. Without an area, or on a display without extent, the pointer may use the
// whole display.
void MouseCursor::setConstraintArea(const Rect* area) {
    const Size& display = d_renderer.getDisplaySize();
    if (!area || display.d_width <= 0 || display.d_height <= 0)
        return setUnifiedConstraintArea(nullptr);
    const Rect inside = area->getIntersection(Rect({}, display));
    const URect unified({inside.d_left / display.d_width, 0}, {inside.d_top / display.d_height, 0},
                        {inside.d_right / display.d_width, 0},
                        {inside.d_bottom / display.d_height, 0});
    setUnifiedConstraintArea(&unified);
}

void MouseCursor::setUnifiedConstraintArea(const URect* area) {
    d_constraints = area ? *area : URect({0, 0}, {0, 0}, {1, 0}, {1, 0});
    // Moves the pointer into the new area if it is now outside.
    setPosition(d_position);
}

Rect MouseCursor::getConstraintArea() const {
    return d_constraints.asAbsolute(d_renderer.getDisplaySize());
}

void MouseCursor::notifyDisplaySizeChanged(const Size& size) {
    d_geometry.setClippingRegion(Rect({}, size));
    drawImage();
}

// Setting the same image again fires no event. Only the pointer is kept, so the image must live as
// long as it is in use here.
void MouseCursor::setImage(const Image* image) {
    if (image == d_cursorImage) return;
    d_cursorImage = image;
    drawImage();
    MouseCursorEventArgs e(this);
    e.image = image;
    onImageChanged(e);
}

void MouseCursor::onImageChanged(MouseCursorEventArgs& e) {
    fireEvent(EventImageChanged, e, EventNamespace);
}

void MouseCursor::setImage(const String& imageset, const String& image) {
    setImage(&ImagesetManager::getSingleton().getImage(imageset, image));
}

void MouseCursor::drawImage() {
    d_geometry.reset();
    if (d_cursorImage) d_cursorImage->draw(d_geometry, Vector2(), nullptr);
}

void MouseCursor::draw() const {
    if (d_visible && d_cursorImage) d_geometry.draw();
}

}  // namespace GUI
