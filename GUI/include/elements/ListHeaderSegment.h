/*
 * Turns mouse input on a column heading into hovering, pushing, sizing and moving, and reports the
 * outcome through events. Three settings say what the user may do with the heading, while five
 * separate flags record what the pointer is doing right now; getters expose both groups. Private
 * helpers cover hovering and the two kinds of drag. News leaves through protected virtual handlers
 * that pass their event to fire(), which adds the namespace, so a derived class can step in before
 * subscribers hear of it.
 */
#pragma once

#include "GUI/include/Window.h"

namespace GUI {

// The heading of a column. A click on it sorts the list. Dragging its right edge changes the
// column's width, and dragging the rest moves the column. The segment has the ID of its column.
class ListHeaderSegment : public Window {
public:
    enum SortDirection { None, Ascending, Descending };
    // Indexed by the SortDirection value: Descending is 2, and SortDirections[2] is "Descending".
    // Nothing ties the two lists together, so a new direction must be put at the same place in
    // both.
    static constexpr const char* SortDirections[] = {"None", "Ascending", "Descending"};

    // Being inline, each of these names is a single object in the whole program, however many
    // source files include the header.
    static inline const String EventNamespace{"ListHeaderSegment"};
    static inline const String WidgetTypeName{"GUI/ListHeaderSegment"};
    static inline const String EventSegmentClicked{"SegmentClicked"};
    static inline const String EventSplitterDoubleClicked{"SplitterDoubleClicked"};
    static inline const String EventSizingSettingChanged{"SizingSettingChanged"};
    static inline const String EventSortDirectionChanged{"SortDirectionChanged"};
    static inline const String EventMovableSettingChanged{"MovableSettingChanged"};
    static inline const String EventSegmentDragStart{"SegmentDragStart"};
    static inline const String EventSegmentDragStop{"SegmentDragStop"};
    static inline const String EventSegmentDragPositionChanged{"SegmentDragPositionChanged"};
    static inline const String EventSegmentSized{"SegmentSized"};
    static inline const String EventClickableSettingChanged{"ClickableSettingChanged"};

    ListHeaderSegment(const String& type, const String& name);

    bool isSizingEnabled() const { return d_sizingEnabled; }
    void setSizingEnabled(bool setting);
    bool isDragMovingEnabled() const { return d_movingEnabled; }
    void setDragMovingEnabled(bool setting);
    bool isClickable() const { return d_clickable; }
    void setClickable(bool setting);
    SortDirection getSortDirection() const { return d_sortDirection; }
    void setSortDirection(SortDirection direction);
    const Image* getSizingCursorImage() const { return d_sizingCursor; }
    // Stores the pointer and nothing more: no event is fired here. The segment does not own the
    // image, so the image must stay alive for as long as it is set. The same holds for the moving
    // cursor.
    void setSizingCursorImage(const Image* image) { d_sizingCursor = image; }
    void setSizingCursorImage(const String& imageset, const String& image);
    const Image* getMovingCursorImage() const { return d_movingCursor; }
    void setMovingCursorImage(const Image* image) { d_movingCursor = image; }
    void setMovingCursorImage(const String& imageset, const String& image);

    bool isSegmentHovering() const { return d_segmentHover; }
    bool isSegmentPushed() const { return d_segmentPushed; }
    bool isSplitterHovering() const { return d_splitterHover; }
    bool isBeingDragMoved() const { return d_dragMoving; }
    bool isBeingDragSized() const { return d_dragSizing; }
    // How far the segment has been dragged.
    const Vector2& getDragMoveOffset() const { return d_dragPosition; }

    void onCaptureLost(WindowEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onMouseDoubleClicked(MouseEventArgs& e) override;

protected:
    // clang-format off
    virtual void onSegmentClicked(WindowEventArgs& e) { fire(EventSegmentClicked, e); }
    // An override of this handler or its neighbours must call the base version, because the event
    // is fired there and subscribers would otherwise hear nothing.
    virtual void onSplitterDoubleClicked(WindowEventArgs& e) { fire(EventSplitterDoubleClicked, e); }
    virtual void onSizingSettingChanged(WindowEventArgs& e) { fire(EventSizingSettingChanged, e); }
    virtual void onSortDirectionChanged(WindowEventArgs& e) { fire(EventSortDirectionChanged, e); }
    virtual void onMovableSettingChanged(WindowEventArgs& e) { fire(EventMovableSettingChanged, e); }
    virtual void onSegmentDragStart(WindowEventArgs& e) { fire(EventSegmentDragStart, e); }
    virtual void onSegmentDragStop(WindowEventArgs& e) { fire(EventSegmentDragStop, e); }
    virtual void onSegmentDragPositionChanged(WindowEventArgs& e) { fire(EventSegmentDragPositionChanged, e); }
    virtual void onSegmentSized(WindowEventArgs& e) { fire(EventSegmentSized, e); }
    virtual void onClickableSettingChanged(WindowEventArgs& e) { fire(EventClickableSettingChanged, e); }
    // clang-format on

    bool testClassName_impl(const String& className) const override {
        // Asks the base class when the name is not its own, so a segment also answers to the class
        // names that Window accepts.
        return className == "ListHeaderSegment" || Window::testClassName_impl(className);
    }

private:
    using Handler = void (ListHeaderSegment::*)(WindowEventArgs&);

    void fire(const String& event, EventArgs& e) { fireEvent(event, e, EventNamespace); }
    // Takes one of the on...() handlers above as a member pointer. They are virtual, so a call
    // through &ListHeaderSegment::onSegmentSized still reaches the override of a derived class.
    void redrawAndTell(Handler handler);
    void updateHover(const Vector2& point);
    // Takes the new value of both hover flags at once. The splitter comes first, and as both are
    // bool, swapped arguments would compile unnoticed.
    void setHover(bool splitter, bool segment);
    void startMoving();
    void doDragSizing(float x);
    void doDragMoving(const Vector2& point);

    const Image* d_sizingCursor = nullptr;
    const Image* d_movingCursor = nullptr;
    bool d_sizingEnabled = true;
    bool d_movingEnabled = true;
    bool d_clickable = true;
    SortDirection d_sortDirection = None;

    bool d_splitterHover = false;
    bool d_segmentHover = false;
    bool d_segmentPushed = false;
    bool d_dragSizing = false;
    bool d_dragMoving = false;
    Vector2 d_dragPoint;
    // An offset in spite of its name: getDragMoveOffset() returns it.
    Vector2 d_dragPosition;
};

}  // namespace GUI
