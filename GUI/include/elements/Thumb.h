#pragma once

#include <utility>

#include "GUI/include/elements/PushButton.h"

namespace GUI {

// The part of a scroll bar or slider that can be dragged. A drag keeps its position inside a
// vertical and a horizontal range. The ranges are fractions of the parent's size.
class Thumb : public PushButton {
public:
    using Range = std::pair<float, float>;

    static inline const String EventNamespace{"Thumb"};
    static inline const String WidgetTypeName{"GUI/Thumb"};
    static inline const String EventThumbPositionChanged{"ThumbPosChanged"};
    static inline const String EventThumbTrackStarted{"ThumbTrackStarted"};
    static inline const String EventThumbTrackEnded{"ThumbTrackEnded"};

    Thumb(const String& type, const String& name);

    // Hot-tracked: a drag fires EventThumbPositionChanged. Vertically or horizontally free: a drag
    // can move the thumb in that direction.
    bool isHotTracked() const { return d_hotTrack; }
    void setHotTracked(bool setting) { d_hotTrack = setting; }
    bool isVertFree() const { return d_vertFree; }
    void setVertFree(bool setting) { d_vertFree = setting; }
    bool isHorzFree() const { return d_horzFree; }
    void setHorzFree(bool setting) { d_horzFree = setting; }
    const Range& getVertRange() const { return d_vertRange; }
    const Range& getHorzRange() const { return d_horzRange; }
    void setVertRange(const Range& range);
    void setHorzRange(const Range& range);
    void setVertRange(float min, float max) { setVertRange({min, max}); }
    void setHorzRange(float min, float max) { setHorzRange({min, max}); }

    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;

protected:
    virtual void onThumbPositionChanged(WindowEventArgs& e) {
        fireEvent(EventThumbPositionChanged, e, EventNamespace);
    }
    virtual void onThumbTrackStarted(WindowEventArgs& e) {
        fireEvent(EventThumbTrackStarted, e, EventNamespace);
    }
    virtual void onThumbTrackEnded(WindowEventArgs& e) {
        fireEvent(EventThumbTrackEnded, e, EventNamespace);
    }
    bool testClassName_impl(const String& className) const override {
        return className == "Thumb" || PushButton::testClassName_impl(className);
    }

private:
    bool d_hotTrack = true;
    bool d_vertFree = false;
    bool d_horzFree = false;
    Range d_vertRange{0, 1};
    Range d_horzRange{0, 1};
    bool d_beingDragged = false;
    Vector2 d_dragPoint;  // the point of the thumb that the finger holds
};

}  // namespace GUI
