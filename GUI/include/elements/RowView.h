#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class RowItem;
class Scrollbar;

// Base class of the lists and trees whose rows are not windows. Depending on the widget, the rows
// are scrolled with the finger, the wheel or the scroll bars of the look. Most of these widgets
// mark the row under the pointer.
class RowView : public Window {
public:
    static inline const String EventVertScrollbarModeChanged{"VertScrollModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollModeChanged"};

    // If rowsChanged() has been called, getVertScrollbar() and getHorzScrollbar() first adapt the
    // scroll bars to the rows.
    Scrollbar* getVertScrollbar() const;
    Scrollbar* getHorzScrollbar() const;
    bool isVertScrollbarAlwaysShown() const { return d_forceVertScroll; }
    bool isHorzScrollbarAlwaysShown() const { return d_forceHorzScroll; }
    void setShowVertScrollbar(bool setting);
    void setShowHorzScrollbar(bool setting);
    void configureScrollbars();  // call it after the size of a row has changed

    // Renderers call this if they leave the drawing of the rows to the widget. The area is relative
    // to the window.
    void drawRows(const Rect& area);
    const Rect& getTreeRenderArea() const { return d_drawnArea; }

    // Whether the window shows the tooltip of the row under the pointer.
    bool isItemTooltipsEnabled() const { return d_itemTooltips; }
    void setItemTooltipsEnabled(bool setting) { d_itemTooltips = setting; }

    virtual void forget(const RowItem& row);    // called for each row that is removed
    virtual void drop(const RowItem& row) = 0;  // called by a row that is being destroyed

    void initialiseComponents() override;
    bool onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseWheel(MouseEventArgs& e) override;

protected:
    // `className` is the name of the class, and the namespace of its events. The widget keeps a
    // reference to this string.
    RowView(const String& type, const String& name, const String& className);

    virtual void layScrollbars() = 0;
    virtual Rect getRowArea() const { return d_drawnArea; }      // relative to the window
    virtual RowItem* findRowAt(const Vector2& point) const = 0;  // point: relative to the window
    virtual void markRow(RowItem& row, bool mouseOn);  // overrides may mark more than this row
    virtual void onMouseOnRowChanged(RowItem* /*former*/, MouseEventArgs&) {}
    virtual void onVertScrollbarModeChanged(WindowEventArgs& e);
    virtual void onHorzScrollbarModeChanged(WindowEventArgs& e);

    // Call this when rows are added or removed. It calls no handlers. The scroll bars are adapted
    // when they are next needed, at the latest in the next frame. So it costs little to add many
    // rows one after the other.
    void rowsChanged();

    void onSized(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == d_className || Window::testClassName_impl(className);
    }

    void addScrollbarProperties();
    // For views that are scrolled only by dragging. Hides the vertical scroll bar, and sets its
    // sizes. Returns false while the view has no area.
    bool layHiddenBar(float document, float step);
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, d_className); }
    // Draws an imagery section of the look. Does nothing if the look lacks the section.
    void drawSection(const char* name, const Rect& place, const Rect& clip);
    RowItem* getMouseOnRow() const { return d_mouseOnRow; }

    const String& d_className;

private:
    void setMouseOnRow(RowItem* row, MouseEventArgs& e);
    Scrollbar* getScrollbar(const String& suffix) const;
    bool handleScrolled(const EventArgs& e);

    bool d_forceVertScroll = false;
    bool d_forceHorzScroll = false;
    bool d_itemTooltips = false;
    bool d_scrollbarsOutdated = false;
    Rect d_drawnArea;
    RowItem* d_mouseOnRow = nullptr;
};

}  // namespace GUI
