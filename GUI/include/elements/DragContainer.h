#pragma once

#include "GUI/include/MouseCursor.h"
#include "GUI/include/Window.h"

namespace GUI {

// A window that can be dragged onto other windows, with everything in it. During a drag it follows
// the pointer, in front of all other windows and by default half transparent. The window on which
// it is dropped gets an event. If no handler of that event moves the container, it returns to where
// the drag began. In sticky mode, one click picks it up and the next one drops it.
class DragContainer : public Window {
public:
    static inline const String EventNamespace{"DragContainer"};
    static inline const String WidgetTypeName{"DragContainer"};
    static inline const String EventDragStarted{"DragStarted"};
    static inline const String EventDragEnded{"DragEnded"};
    static inline const String EventDragPositionChanged{"DragPositionChanged"};
    static inline const String EventDragEnabledChanged{"DragEnabledChanged"};
    static inline const String EventDragAlphaChanged{"DragAlphaChanged"};
    static inline const String EventDragMouseCursorChanged{"DragMouseCursorChanged"};
    static inline const String EventDragThresholdChanged{"DragThresholdChanged"};
    static inline const String EventDragDropTargetChanged{"DragDropTargetChanged"};

    DragContainer(const String& type, const String& name);

    bool isDraggingEnabled() const { return d_draggingEnabled; }
    void setDraggingEnabled(bool setting);
    float getPixelDragThreshold() const { return d_dragThreshold; }  // distance that starts a drag
    void setPixelDragThreshold(float pixels);
    float getDragAlpha() const { return d_dragAlpha; }
    void setDragAlpha(float alpha);
    const Image* getDragCursorImage() const;  // the System's default image if none is set
    void setDragCursorImage(const Image* image);
    void setDragCursorImage(MouseCursorImage marker);
    void setDragCursorImage(const String& imageset, const String& image);
    bool isStickyModeEnabled() const { return d_stickyMode; }
    void setStickyModeEnabled(bool setting) { d_stickyMode = setting; }
    // The point of the window that stays under the pointer during a drag, in pixels without a
    // relative part. It is used only if isUsingFixedDragOffset() is true. Otherwise the pressed
    // point stays under the pointer, or the window's centre after pickUp().
    const UVector2& getFixedDragOffset() const { return d_fixedDragOffset; }
    void setFixedDragOffset(const UVector2& offset) { d_fixedDragOffset = offset; }
    bool isUsingFixedDragOffset() const { return d_usingFixedDragOffset; }
    void setUsingFixedDragOffset(bool setting) { d_usingFixedDragOffset = setting; }

    bool isBeingDragged() const { return d_dragging; }
    Window* getCurrentDropTarget() const { return d_dropTarget.get(); }
    // Returns true if the window now follows the pointer, but also if dragging is disabled.
    bool pickUp(bool forceSticky = false);

    void getRenderingContext_impl(RenderingContext& context) const override;
    void onCaptureLost(WindowEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;

protected:
    // clang-format off
    virtual void onDragStarted(WindowEventArgs& e) { fire(EventDragStarted, e); }
    virtual void onDragEnded(WindowEventArgs& e) { fire(EventDragEnded, e); }
    virtual void onDragPositionChanged(WindowEventArgs& e) { fire(EventDragPositionChanged, e); }
    virtual void onDragEnabledChanged(WindowEventArgs& e) { fire(EventDragEnabledChanged, e); }
    virtual void onDragAlphaChanged(WindowEventArgs& e) { fire(EventDragAlphaChanged, e); }
    virtual void onDragMouseCursorChanged(WindowEventArgs& e) { fire(EventDragMouseCursorChanged, e); }
    virtual void onDragThresholdChanged(WindowEventArgs& e) { fire(EventDragThresholdChanged, e); }
    virtual void onDragDropTargetChanged(DragDropEventArgs& e) { fire(EventDragDropTargetChanged, e); }
    // clang-format on

    void onMoved(WindowEventArgs& e) override;
    void onAlphaChanged(WindowEventArgs& e) override;
    void onClippingChanged(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "DragContainer" || Window::testClassName_impl(className);
    }

private:
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, EventNamespace); }
    bool isDraggingThresholdExceeded(const Vector2& point) const;
    void initialiseDragging();
    void doDragging(const Vector2& point);
    void endDragging();
    void drop();
    void updateDropTarget();
    Window* findWindowBelow(const Window& parent, const Vector2& point) const;
    void changeDragCursorImage(const Image* image);  // null: the default image
    void updateActiveMouseCursor() const;

    bool d_draggingEnabled = true;
    float d_dragThreshold = 8;
    float d_dragAlpha = 0.5f;
    const Image* d_dragCursorImage = nullptr;
    bool d_stickyMode = false;
    bool d_usingFixedDragOffset = false;
    UVector2 d_fixedDragOffset;

    bool d_leftMouseDown = false;
    bool d_dragging = false;
    bool d_dropping = false;
    bool d_pickedUp = false;
    UVector2 d_dragPoint;
    UVector2 d_startPosition;
    // The alpha and clipping that the window gets when the drag ends.
    float d_storedAlpha = 1;
    bool d_storedClipState = true;
    WindowRef<> d_dropTarget;
};

}  // namespace GUI
