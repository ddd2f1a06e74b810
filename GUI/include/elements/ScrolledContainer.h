#pragma once

#include <array>
#include <unordered_map>

#include "GUI/include/Window.h"

namespace GUI {

// The window inside a ScrollablePane that holds the rows, and is moved when the pane scrolls. It
// draws nothing. Its content area encloses all rows that are not hidden, unless auto-sizing is off.
class ScrolledContainer : public Window {
public:
    static inline const String EventNamespace{"ScrolledContainer"};
    static inline const String WidgetTypeName{"ScrolledContainer"};
    static inline const String EventContentChanged{"ContentChanged"};
    static inline const String EventAutoSizeSettingChanged{"AutoSizeSettingChanged"};

    ScrolledContainer(const String& type, const String& name);

    const Rect& getContentArea() const { return d_contentArea; }
    void setContentArea(const Rect& area);  // ignored while auto-sizing is on
    bool isContentPaneAutoSized() const { return d_autoSizePane; }
    void setContentPaneAutoSized(bool setting);
    const Rect& getChildExtentsArea() const { return d_extents; }

    void onParentSized(WindowEventArgs& e, const Size& previousParentSize) override;

protected:
    virtual void onContentChanged(WindowEventArgs& e);
    virtual void onAutoSizeSettingChanged(WindowEventArgs& e) {
        fireEvent(EventAutoSizeSettingChanged, e, EventNamespace);
    }
    void onChildAdded(WindowEventArgs& e) override;
    void onChildRemoved(WindowEventArgs& e) override;
    void drawSelf(const RenderingContext&) override {}
    bool isChildInView(const Window& child) const override;
    Rect getUnclippedInnerRect_impl() const override;
    Rect getInnerRectClipper_impl() const override;
    Rect getHitTestRect_impl() const override;
    int writePropertiesXML(XMLSerializer& xml) const override;
    bool testClassName_impl(const String& className) const override {
        return className == "ScrolledContainer" || Window::testClassName_impl(className);
    }

private:
    struct Row {
        Rect area;
        std::array<Event::ScopedConnection, 4> connections;
    };

    bool handleChildChanged(const EventArgs& e);
    void setRowArea(Row& row, const Rect& area);
    void contentChanged();

    std::unordered_map<const Window*, Row> d_rows;
    Rect d_extents;  // encloses the point (0, 0) and all rows that are not hidden
    Rect d_contentArea;
    bool d_autoSizePane = true;
};

}  // namespace GUI
