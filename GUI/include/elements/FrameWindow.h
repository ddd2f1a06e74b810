#pragma once

#include <array>

#include "GUI/include/Window.h"

namespace GUI {

class PushButton;
class Titlebar;

// A dialog with a title and a close button. If sizing is enabled, its borders can be dragged to
// change its size.
class FrameWindow : public Window {
public:
    static inline const String EventNamespace{"FrameWindow"};
    static inline const String WidgetTypeName{"GUI/FrameWindow"};
    static inline const String EventRollupToggled{"RollupToggled"};
    static inline const String EventCloseClicked{"CloseClicked"};
    static inline const String EventDragSizingStarted{"DragSizingStarted"};
    static inline const String EventDragSizingEnded{"DragSizingEnded"};
    static inline const String TitlebarNameSuffix{"__auto_titlebar__"};
    static inline const String CloseButtonNameSuffix{"__auto_closebutton__"};

    // The border or corner that lies at a point.
    enum SizingLocation {
        SizingNone,
        SizingTopLeft,
        SizingTopRight,
        SizingBottomLeft,
        SizingBottomRight,
        SizingTop,
        SizingLeft,
        SizingBottom,
        SizingRight
    };

    FrameWindow(const String& type, const String& name);

    Titlebar* getTitlebar() const;
    PushButton* getCloseButton() const;
    bool isTitleBarEnabled() const;
    void setTitleBarEnabled(bool setting);
    bool isCloseButtonEnabled() const;
    void setCloseButtonEnabled(bool setting);
    bool isFrameEnabled() const { return d_frameEnabled; }
    void setFrameEnabled(bool setting);
    void setText(const String& text, uint32_t colour = 0, bool fireEvent = true) override;

    bool isDragMovingEnabled() const { return d_dragMovable; }
    void setDragMovingEnabled(bool setting);

    // A window that is rolled up shows neither its frame nor its content.
    bool isRollupEnabled() const { return d_rollupEnabled; }
    void setRollupEnabled(bool setting);
    bool isRolledup() const { return d_rolledup; }
    void setRolledup(bool setting);
    void toggleRollup();

    bool isSizingEnabled() const { return d_sizingEnabled && d_frameEnabled; }
    void setSizingEnabled(bool setting) { d_sizingEnabled = setting; }
    float getSizingBorderThickness() const { return d_borderSize; }
    void setSizingBorderThickness(float pixels) { d_borderSize = pixels; }
    // `point` is relative to the window.
    SizingLocation getSizingBorderAtPoint(const Vector2& point) const;
    void setCursorForPoint(const Vector2& point) const;
    // `area` is a copy of the window's area. Each function changes it as if the player had dragged
    // that edge by `delta` pixels, within the size limits. The result is the argument
    // `topLeftSizing` for setArea_impl().
    bool moveLeftEdge(float delta, URect& area);
    bool moveRightEdge(float delta, URect& area);
    bool moveTopEdge(float delta, URect& area);
    bool moveBottomEdge(float delta, URect& area);

    // The pointer's images over the borders, named after the directions in which a border can be
    // dragged: north-south, east-west, and the two diagonals.
    const Image* getNSSizingCursorImage() const { return d_sizingCursors[NSSizing]; }
    const Image* getEWSizingCursorImage() const { return d_sizingCursors[EWSizing]; }
    const Image* getNWSESizingCursorImage() const { return d_sizingCursors[NWSESizing]; }
    const Image* getNESWSizingCursorImage() const { return d_sizingCursors[NESWSizing]; }
    void setNSSizingCursorImage(const Image* image) { d_sizingCursors[NSSizing] = image; }
    void setEWSizingCursorImage(const Image* image) { d_sizingCursors[EWSizing] = image; }
    void setNWSESizingCursorImage(const Image* image) { d_sizingCursors[NWSESizing] = image; }
    void setNESWSizingCursorImage(const Image* image) { d_sizingCursors[NESWSizing] = image; }
    void setNSSizingCursorImage(const String& imageset, const String& image);
    void setEWSizingCursorImage(const String& imageset, const String& image);
    void setNWSESizingCursorImage(const String& imageset, const String& image);
    void setNESWSizingCursorImage(const String& imageset, const String& image);

    void initialiseComponents() override;
    bool isHit(const Vector2& position, bool allowDisabled = false) const override;
    void onDragMove(const Vector2& offset) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;
    void onActivated(ActivationEventArgs& e) override;
    void onDeactivated(ActivationEventArgs& e) override;

protected:
    virtual Rect getSizingRect() const { return Rect({}, getPixelSize()); }
    virtual void onRollupToggled(WindowEventArgs& e);
    virtual void onCloseClicked(WindowEventArgs& e) {
        fireEvent(EventCloseClicked, e, EventNamespace);
    }
    virtual void onDragSizingStarted(WindowEventArgs& e) {
        fireEvent(EventDragSizingStarted, e, EventNamespace);
    }
    virtual void onDragSizingEnded(WindowEventArgs& e) {
        fireEvent(EventDragSizingEnded, e, EventNamespace);
    }
    void onTextChanged(WindowEventArgs& e) override;
    bool testClassName_impl(const String& className) const override {
        return className == "FrameWindow" || Window::testClassName_impl(className);
    }

private:
    enum SizingCursor { NSSizing, EWSizing, NWSESizing, NESWSizing, SizingCursorCount };

    void showTitle();
    void redrawTitle();
    void dragBorderTo(const Vector2& point);
    bool handleCloseClicked(const EventArgs& e);

    bool d_frameEnabled = true;
    bool d_rollupEnabled = true;
    bool d_rolledup = false;
    bool d_sizingEnabled = false;
    bool d_beingSized = false;
    bool d_dragMovable = false;
    float d_borderSize = 8;
    Vector2 d_dragPoint;
    std::array<const Image*, SizingCursorCount> d_sizingCursors{};
};

}  // namespace GUI
