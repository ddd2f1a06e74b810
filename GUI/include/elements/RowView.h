#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class RowItem;
class Scrollbar;

// The base of the lists and trees that draw rows of their own. Their rows follow the finger, the
// wheel and the scroll bars of the look, and know when the pointer is over them.
class RowView : public Window {
public:
    static inline const String EventVertScrollbarModeChanged{"VertScrollModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollModeChanged"};

    // They fit the rows as they are now.
    Scrollbar* getVertScrollbar() const;
    Scrollbar* getHorzScrollbar() const;
    bool isVertScrollbarAlwaysShown() const { return d_forceVertScroll; }
    bool isHorzScrollbarAlwaysShown() const { return d_forceHorzScroll; }
    void setShowVertScrollbar(bool setting);
    void setShowHorzScrollbar(bool setting);
    void configureScrollbars();  // after rows have changed

    // For renderers that leave the drawing to the widget: the area in the window's pixels.
    void drawRows(const Rect& area);
    const Rect& getTreeRenderArea() const { return d_drawnArea; }

    // The window's tooltip is that of the row under the pointer.
    bool isItemTooltipsEnabled() const { return d_itemTooltips; }
    void setItemTooltipsEnabled(bool setting) { d_itemTooltips = setting; }

    virtual void forget(const RowItem& row);    // called for each row that leaves
    virtual void drop(const RowItem& row) = 0;  // called by one that ends

    void initialiseComponents() override;
    bool onMouseDrag(Gesture::GUIGestureRecognizer* recognizer) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseWheel(MouseEventArgs& e) override;

protected:
    // The class name is also that of its events.
    RowView(const String& type, const String& name, const String& className);

    virtual void layScrollbars() = 0;
    virtual Rect getRowArea() const { return d_drawnArea; }      // in the window's pixels
    virtual RowItem* findRowAt(const Vector2& point) const = 0;  // likewise
    virtual void markRow(RowItem& row, bool mouseOn);            // and what goes with it
    virtual void onMouseOnRowChanged(RowItem* /*former*/, MouseEventArgs&) {}
    virtual void onVertScrollbarModeChanged(WindowEventArgs& e);
    virtual void onHorzScrollbarModeChanged(WindowEventArgs& e);

    // For rows that come and go, often many in a row: the scroll bars are laid out when somebody
    // asks for them, in the next frame at the latest. This calls nobody.
    void rowsChanged();

    void onSized(WindowEventArgs& e) override;
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == d_className || Window::testClassName_impl(className);
    }

    void addScrollbarProperties();
    // For views that are scrolled by drags alone: hides the vertical bar. False without an area.
    bool layHiddenBar(float document, float step);
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, d_className); }
    // An imagery section of the look; nothing without it.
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
