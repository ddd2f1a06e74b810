#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class PushButton;
class Thumb;

// The name of a widget's scroll bar is the widget's own name, followed by one of these.
inline const String VertScrollbarNameSuffix{"__auto_vscrollbar__"};
inline const String HorzScrollbarNameSuffix{"__auto_hscrollbar__"};

// Holds the scroll position of a widget: where the visible page begins in a longer document. The
// position follows the finger, and slides on if the finger lets go while moving. Scrolling widgets
// have one or two scroll bars as children.
class Scrollbar : public Window {
public:
    static inline const String EventNamespace{"Scrollbar"};
    static inline const String WidgetTypeName{"GUI/Scrollbar"};
    static inline const String EventScrollPositionChanged{"ScrollPosChanged"};
    static inline const String EventThumbTrackStarted{"ThumbTrackStarted"};
    static inline const String EventThumbTrackEnded{"ThumbTrackEnded"};
    static inline const String EventScrollConfigChanged{"ScrollConfigChanged"};
    static inline const String ThumbNameSuffix{"__auto_thumb__"};
    static inline const String IncreaseButtonNameSuffix{"__auto_incbtn__"};
    static inline const String DecreaseButtonNameSuffix{"__auto_decbtn__"};

    Scrollbar(const String& type, const String& name);

    float getDocumentSize() const { return d_documentSize; }
    float getPageSize() const { return d_pageSize; }
    float getStepSize() const { return d_stepSize; }
    float getOverlapSize() const { return d_overlapSize; }
    float getScrollPosition() const { return d_position; }
    // A new document size or page size can leave the scroll position beyond the end. Call
    // setScrollPosition() afterwards.
    void setDocumentSize(float size);
    void setPageSize(float size);
    void setStepSize(float size);
    void setOverlapSize(float size);
    void setScrollPosition(float position);  // limited to the document

    Thumb* getThumb() const;
    PushButton* getIncreaseButton() const;
    PushButton* getDecreaseButton() const;
    bool isThumbOnEnd() const;  // also true if there is nothing to scroll

    // --- The thumb. These functions call the renderer, and throw if the window has none.
    void updateThumb();
    float getValueFromThumb() const;
    float getAdjustDirectionFromPoint(const Vector2& point) const;

    // --- Scrolling with the finger
    bool isVertical() const { return d_vertical; }
    void setVertical(bool setting) { d_vertical = setting; }
    bool isDragScrollEnabled() const { return d_dragScrollEnabled; }
    void setDragScrollEnabled(bool setting) { d_dragScrollEnabled = setting; }
    bool isSliding() const { return d_inertia == Inertia::Sliding; }
    void Slide();  // slides on with the current speed; stops if that is too low
    void Stop();
    void Back() { Stop(); }
    void Lock();        // stops the slide; the finger can start a new one
    void EndInertia();  // sets the speed to 0, so that the slide ends in the next frame
    void Free() {}
    bool isTheSameDir() const { return false; }
    bool isInertiaEnd() const;
    // The finger's movements and speeds are divided by this. It is 1 inside the document, and
    // greater beyond its ends.
    float getWeakenRatio(float position) const;

    void initialiseComponents() override;
    bool onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) override;
    using Window::onMouseSlide;
    virtual void onMouseSlide(MouseEventArgs& e);
    void onMouseWheel(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "Scrollbar" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "Scrollbar"; }
    virtual void onScrollPositionChanged(WindowEventArgs& e) {
        fireEvent(EventScrollPositionChanged, e, EventNamespace);
    }
    virtual void onThumbTrackStarted(WindowEventArgs& e) {
        fireEvent(EventThumbTrackStarted, e, EventNamespace);
    }
    virtual void onThumbTrackEnded(WindowEventArgs& e) {
        fireEvent(EventThumbTrackEnded, e, EventNamespace);
    }
    virtual void onScrollConfigChanged(WindowEventArgs& e);

private:
    enum class Inertia { Idle, Sliding, Locked };

    void changeSize(float& size, float value, bool movesThumb);
    float getMaxPosition() const;
    void endSlide(Inertia state);

    bool handleThumbMoved(const EventArgs& e);
    bool handleIncreaseClicked(const EventArgs& e) { return step(e, d_stepSize); }
    bool handleDecreaseClicked(const EventArgs& e) { return step(e, -d_stepSize); }
    bool step(const EventArgs& e, float way);
    bool handleThumbTrackStarted(const EventArgs& e);
    bool handleThumbTrackEnded(const EventArgs& e);

    float d_documentSize = 1;
    float d_pageSize = 0;
    float d_stepSize = 1;
    float d_overlapSize = 0;
    float d_position = 0;

    bool d_vertical = true;
    bool d_dragScrollEnabled = true;
    float d_velocity = 0;  // logical units a second
    float d_deceleration = 0;
    float d_slideDuration = 0;
    float d_slideTime = 0;
    Inertia d_inertia = Inertia::Idle;
};

}  // namespace GUI
