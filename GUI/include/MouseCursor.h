#pragma once

#include "GUI/include/Event.h"
#include "GUI/include/UDim.h"

namespace GUI {

class GeometryBuffer;
class Image;
class Renderer;

// Given to DragContainer::setDragCursorImage(), this selects the System's default pointer image.
enum MouseCursorImage { DefaultMouseCursor };

// The position of the pointer. On a phone this is where the last touch was. Whenever the position
// or the constraint area is set, the pointer is moved into that area.
class MouseCursor : public EventSet, public Singleton<MouseCursor> {
public:
    static const String EventNamespace;  // "MouseCursor"
    static const String EventImageChanged;

    explicit MouseCursor(Renderer& renderer);
    ~MouseCursor() override;

    const Vector2& getPosition() const { return d_position; }
    void setPosition(const Vector2& position);
    void offsetPosition(const Vector2& offset) { setPosition(d_position + offset); }
    Vector2 getDisplayIndependantPosition() const;

    // setConstraintArea() stores the area as fractions of the display, so the area follows the
    // display's size. Null means the whole display.
    void setConstraintArea(const Rect* area);
    void setUnifiedConstraintArea(const URect* area);
    Rect getConstraintArea() const;
    const URect& getUnifiedConstraintArea() const { return d_constraints; }
    void notifyDisplaySizeChanged(const Size& size);

    // The game does not draw the pointer's image. A program with a visible pointer has to call
    // draw().
    const Image* getImage() const { return d_cursorImage; }
    void setImage(const Image* image);
    void setImage(const String& imageset, const String& image);
    bool isVisible() const { return d_visible; }
    void setVisible(bool setting) { d_visible = setting; }
    void draw() const;

protected:
    virtual void onImageChanged(MouseCursorEventArgs& e);

private:
    void drawImage();

    Renderer& d_renderer;
    GeometryBuffer& d_geometry;
    const Image* d_cursorImage = nullptr;
    Vector2 d_position;
    bool d_visible = true;
    URect d_constraints{{0, 0}, {0, 0}, {1, 0}, {1, 0}};
};

}  // namespace GUI
