#pragma once

#include "GUI/include/Event.h"
#include "GUI/include/UDim.h"

namespace GUI {

class GeometryBuffer;
class Image;
class Renderer;

// In place of an image: whichever is the System's default at the time.
enum MouseCursorImage { DefaultMouseCursor };

// Where the pointer is: on a phone, where the last touch was. It stays inside its constraint area.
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

    // In fractions of the display, so that it follows the display's size. None is all of it.
    void setConstraintArea(const Rect* area);
    void setUnifiedConstraintArea(const URect* area);
    Rect getConstraintArea() const;
    const URect& getUnifiedConstraintArea() const { return d_constraints; }
    void notifyDisplaySizeChanged(const Size& size);

    // Nothing shows the image on a phone: draw() is there for whoever has a pointer.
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
