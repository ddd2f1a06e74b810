#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class Scrollbar;
class ScrolledContainer;

// The scrolling panel of the game's dialogs. The player scrolls it by touch: a drag on the pane, or
// on most of the windows in it, moves the content, and a press stops the movement. The scroll bars
// store the position, but are never visible. The rows of the pane are children of its content pane.
class ScrollablePane : public Window {
public:
    static inline const String EventNamespace{"ScrollablePane"};
    static inline const String WidgetTypeName{"GUI/ScrollablePane"};
    static inline const String EventContentPaneChanged{"ContentPaneChanged"};
    static inline const String EventVertScrollbarModeChanged{"VertScrollbarModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollbarModeChanged"};
    static inline const String EventAutoSizeSettingChanged{"AutoSizeSettingChanged"};
    static inline const String EventContentPaneScrolled{"ContentPaneScrolled"};
    static inline const String ScrolledContainerNameSuffix{"__auto_container__"};

    ScrollablePane(const String& type, const String& name);

    ScrolledContainer* getContentPane() const;
    ScrolledContainer* getScrolledContainer() const { return getContentPane(); }
    Scrollbar* getVertScrollbar() const;
    Scrollbar* getHorzScrollbar() const;
    bool ExistNonAutoChildren() const;
    Rect getViewableArea() const;

    // The start of the visible part, as a fraction of the content's size.
    float getVerticalScrollPosition() const;
    float getHorizontalScrollPosition() const;
    void setVerticalScrollPosition(float position);
    void setHorizontalScrollPosition(float position);

    // The direction in which the finger scrolls. It is vertical by default.
    void EnableVertScrollBar(bool setting) { EnableHorzScrollBar(!setting); }
    void EnableHorzScrollBar(bool setting) { d_horizontal = setting; }
    Scrollbar* getActiveScrollbar() const;
    // Lets the pane react to drags and presses on the windows inside `window`. Windows that are
    // parts of a widget are left out, except for the content pane of this pane. Windows that are
    // added to the pane do not need this call. Do not repeat it: each call makes a drag scroll
    // further.
    void EnableAllChildDrag(Window* window);

    const Rect& getContentPaneArea() const;
    void setContentPaneArea(const Rect& area);
    bool isContentPaneAutoSized() const;
    void setContentPaneAutoSized(bool setting);
    bool isVertScrollbarAlwaysShown() const { return d_forceVertScroll; }
    bool isHorzScrollbarAlwaysShown() const { return d_forceHorzScroll; }
    void setShowVertScrollbar(bool setting);
    void setShowHorzScrollbar(bool setting);

    // How far one step scrolls, and how much stays in view when a whole page is scrolled. Both are
    // fractions of the visible area's size.
    float getVerticalStepSize() const { return d_vertStep; }
    float getVerticalOverlapSize() const { return d_vertOverlap; }
    float getHorizontalStepSize() const { return d_horzStep; }
    float getHorizontalOverlapSize() const { return d_horzOverlap; }
    void setVerticalStepSize(float step) { configure(d_vertStep, step); }
    void setVerticalOverlapSize(float overlap) { configure(d_vertOverlap, overlap); }
    void setHorizontalStepSize(float step) { configure(d_horzStep, step); }
    void setHorizontalOverlapSize(float overlap) { configure(d_horzOverlap, overlap); }

    void initialiseComponents() override;
    void endInitialisation() override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    using Window::onMouseSlide;
    void onMouseSlide(MouseEventArgs& e);

protected:
    virtual void onContentPaneChanged(WindowEventArgs& e) {
        fireEvent(EventContentPaneChanged, e, EventNamespace);
    }
    virtual void onVertScrollbarModeChanged(WindowEventArgs& e) {
        fireEvent(EventVertScrollbarModeChanged, e, EventNamespace);
    }
    virtual void onHorzScrollbarModeChanged(WindowEventArgs& e) {
        fireEvent(EventHorzScrollbarModeChanged, e, EventNamespace);
    }
    virtual void onAutoSizeSettingChanged(WindowEventArgs& e) {
        fireEvent(EventAutoSizeSettingChanged, e, EventNamespace);
    }
    virtual void onContentPaneScrolled(WindowEventArgs& e);
    void onSized(WindowEventArgs& e) override;
    void addChild_impl(Window* window) override;
    void removeChild_impl(Window* window) override;
    bool testClassName_impl(const String& className) const override {
        return className == "ScrollablePane" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override {
        return name == "ScrollablePane";
    }

private:
    bool HandleMouseDrag(const EventArgs& e);
    bool HandleChildAdded(const EventArgs& e);
    bool HandleChildMouseButtonDown(const EventArgs& e);
    bool handleScrolled(const EventArgs& e);
    bool handleContentChanged(const EventArgs& e);
    bool handleAutoSizeChanged(const EventArgs& e);
    void letDragsReachThis(Window& window);
    bool followsDragOf(const Window* touched) const;
    void configureScrollbars();
    template <class T> void configure(T& member, T value) {
        member = value;
        configureScrollbars();
    }
    void updateContainerPosition();

    const SubscriberSlot d_dragSlot{&ScrollablePane::HandleMouseDrag, WindowRef(this)};
    const SubscriberSlot d_pressSlot{&ScrollablePane::HandleChildMouseButtonDown, WindowRef(this)};
    const SubscriberSlot d_childAddedSlot{&ScrollablePane::HandleChildAdded, WindowRef(this)};
    // The name of the user string with which HandleChildAdded() marks the windows that it has
    // handled.
    const String d_mark;
    Event::ScopedConnection d_contentChanged;
    Event::ScopedConnection d_autoSizeChanged;
    bool d_forceVertScroll = false;
    bool d_forceHorzScroll = false;
    bool d_horizontal = false;
    Rect d_contentRect;
    Vector2 d_askedPosition;
    float d_vertStep = 0.1f;
    float d_vertOverlap = 0.01f;
    float d_horzStep = 0.1f;
    float d_horzOverlap = 0.01f;
};

}  // namespace GUI
