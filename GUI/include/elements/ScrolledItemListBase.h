#pragma once

#include "GUI/include/elements/ItemListBase.h"

namespace GUI {

class Scrollbar;

// An item list whose rows lie in a pane. The scroll bars move this pane. A scroll bar is visible
// only if setShowVertScrollbar() or setShowHorzScrollbar() has switched it on. While none is
// visible, only the program can scroll the list.
class ScrolledItemListBase : public ItemListBase {
public:
    static inline const String ContentPaneNameSuffix{"__auto_content_pane__"};
    static inline const String EventVertScrollbarModeChanged{"VertScrollbarModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollbarModeChanged"};

    ScrolledItemListBase(const String& type, const String& name);

    Scrollbar* getVertScrollbar() const;
    Scrollbar* getHorzScrollbar() const;
    bool isVertScrollbarAlwaysShown() const { return d_forceVertScroll; }
    bool isHorzScrollbarAlwaysShown() const { return d_forceHorzScroll; }
    void setShowVertScrollbar(bool setting);  // takes effect at the next layout of the rows
    void setShowHorzScrollbar(bool setting);
    void ensureItemIsVisibleVert(const ItemEntry& item);
    void ensureItemIsVisibleHorz(const ItemEntry& item);

    void initialiseComponents() override;
    void onMouseWheel(MouseEventArgs& e) override;

protected:
    void configureScrollbars(const Size& content);
    virtual void onVertScrollbarModeChanged(WindowEventArgs& e) {
        fireEvent(EventVertScrollbarModeChanged, e);
    }
    virtual void onHorzScrollbarModeChanged(WindowEventArgs& e) {
        fireEvent(EventHorzScrollbarModeChanged, e);
    }
    bool testClassName_impl(const String& className) const override {
        return className == "ScrolledItemListBase" || ItemListBase::testClassName_impl(className);
    }

private:
    bool handleScrolled(const EventArgs& e);

    bool d_forceVertScroll = false;
    bool d_forceHorzScroll = false;
};

}  // namespace GUI
