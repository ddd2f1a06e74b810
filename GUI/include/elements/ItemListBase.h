#pragma once

#include <vector>

#include "GUI/include/elements/ItemEntry.h"

namespace GUI {

// Base class of lists whose rows are windows: item lists and menus. An ItemEntry becomes a row when
// it is added as a child, for example by a layout, and stops being one when it is removed or
// destroyed. While a layout is being loaded, the list neither arranges its rows nor reports new
// ones. It does both when all rows are there.
class ItemListBase : public Window {
public:
    enum SortMode { Ascending, Descending, UserSort };
    // Whether row a comes before row b.
    using SortCallback = bool (*)(const ItemEntry* a, const ItemEntry* b);

    static inline const String EventNamespace{"ItemListBase"};
    static inline const String EventListContentsChanged{"ListItemsChanged"};
    static inline const String EventSortEnabledChanged{"SortEnabledChanged"};
    static inline const String EventSortModeChanged{"SortModeChanged"};

    ItemListBase(const String& type, const String& name);

    // --- Rows. Adding or removing null does nothing.
    size_t getItemCount() const { return d_listItems.size(); }
    ItemEntry* getItemFromIndex(size_t index) const;   // throws for an invalid index
    size_t getItemIndex(const ItemEntry* item) const;  // throws if it is no row of this list
    bool isItemInList(const ItemEntry* item) const { return item && item->getOwnerList() == this; }
    ItemEntry* findItemWithText(const String& text, const ItemEntry* startAfter = nullptr) const;
    void addItem(ItemEntry* item) { insert(item, d_listItems.size()); }
    // A null position means the front. A sorted list ignores the position.
    void insertItem(ItemEntry* item, const ItemEntry* position);
    void removeItem(ItemEntry* item);  // also destroys it if isDestroyedByParent()
    void resetList();
    void handleUpdatedItemData(bool resort = false);  // call it after changing rows

    // --- Order: by the rows' texts, or by a function of the game
    bool isSortEnabled() const { return d_sortEnabled; }
    void setSortEnabled(bool setting);
    SortMode getSortMode() const { return d_sortMode; }
    void setSortMode(SortMode mode);
    void setSortCallback(SortCallback callback);
    SortCallback getRealSortCallback() const;  // the comparison that is in use
    void sortList(bool relayout = true);

    // --- Size
    bool isAutoResizeEnabled() const { return d_autoResize; }
    void setAutoResizeEnabled(bool setting);
    virtual void sizeToContent();
    virtual Size getContentSize() const = 0;
    Rect getItemRenderArea() const;  // relative to the window; throws without a renderer

    // --- Called by the rows
    virtual void notifyItemClicked(ItemEntry*) {}
    virtual void notifyItemSelectState(ItemEntry*, bool) {}

    void initialiseComponents() override;
    void endInitialisation() override;
    void performChildWindowLayout() override;
    void onParentSized(WindowEventArgs& e, const Size& previousParentSize) override;
    void onChildRemoved(WindowEventArgs& e) override;

protected:
    virtual void layoutItemWidgets() = 0;
    virtual void onListContentsChanged(WindowEventArgs& e);
    virtual void onSortEnabledChanged(WindowEventArgs& e) { fireEvent(EventSortEnabledChanged, e); }
    virtual void onSortModeChanged(WindowEventArgs& e) { fireEvent(EventSortModeChanged, e); }
    virtual void onItemLeft(ItemEntry&) {}

    void addChild_impl(Window* window) override;
    int writeChildWindowsXML(XMLSerializer& xml) const override;
    bool testClassName_impl(const String& className) const override {
        return className == "ItemListBase" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override {
        return name == "ItemListBase";
    }

    // A copy of the rows, for loops in which an event handler may change the list.
    std::vector<ItemEntry*> getSnapshot() const { return d_listItems; }

    std::vector<ItemEntry*> d_listItems;
    WindowRef<> d_pane;  // the parent window of the rows

private:
    // True when the list has its look and all rows of its layout.
    bool isReady() const { return d_pane && !isInitialising(); }
    void insert(ItemEntry* item, size_t index);
    void enter(ItemEntry& item, size_t index);
    void adopt(ItemEntry* item);
    bool isRow(const ItemEntry& item) const;  // whether its parent is the list or the pane
    void drop(ItemEntry& item);
    void discard(ItemEntry& item);  // removes the row; destroys it if isDestroyedByParent()
    bool handleChildAdded(const EventArgs& e);
    bool handleChildRemoved(const EventArgs& e);

    bool d_autoResize = false;
    bool d_sortEnabled = false;
    SortMode d_sortMode = Ascending;
    SortCallback d_sortCallback = nullptr;
    bool d_resort = false;
    Event::ScopedConnection d_childAdded;
    Event::ScopedConnection d_childRemoved;
};

}  // namespace GUI
