#pragma once

#include <vector>

#include "GUI/include/elements/ItemEntry.h"

namespace GUI {

// The base of lists whose rows are windows: item lists and menus. A row that is added as a child,
// by a layout for instance, is in the list, and leaves it with its window. While a layout is loaded
// nothing is laid out or told; that follows once, when all rows are there.
class ItemListBase : public Window {
public:
    enum SortMode { Ascending, Descending, UserSort };
    using SortCallback = bool (*)(const ItemEntry* a,
                                  const ItemEntry* b);  // whether a stands first

    static inline const String EventNamespace{"ItemListBase"};
    static inline const String EventListContentsChanged{"ListItemsChanged"};
    static inline const String EventSortEnabledChanged{"SortEnabledChanged"};
    static inline const String EventSortModeChanged{"SortModeChanged"};

    ItemListBase(const String& type, const String& name);

    // --- Rows. Null is none, and changes nothing.
    size_t getItemCount() const { return d_listItems.size(); }
    ItemEntry* getItemFromIndex(size_t index) const;   // throws when there is none
    size_t getItemIndex(const ItemEntry* item) const;  // likewise
    bool isItemInList(const ItemEntry* item) const { return item && item->getOwnerList() == this; }
    ItemEntry* findItemWithText(const String& text, const ItemEntry* startAfter = nullptr) const;
    void addItem(ItemEntry* item) { insert(item, d_listItems.size()); }
    void insertItem(ItemEntry* item, const ItemEntry* position);  // at the front when it is null
    void removeItem(ItemEntry* item);                             // destroys it if its parent is to
    void resetList();
    void handleUpdatedItemData(bool resort = false);  // after rows have changed

    // --- Order: by the texts, or by what the game says
    bool isSortEnabled() const { return d_sortEnabled; }
    void setSortEnabled(bool setting);
    SortMode getSortMode() const { return d_sortMode; }
    void setSortMode(SortMode mode);
    void setSortCallback(SortCallback callback);
    SortCallback getRealSortCallback() const;  // that the mode stands for
    void sortList(bool relayout = true);

    // --- Size
    bool isAutoResizeEnabled() const { return d_autoResize; }
    void setAutoResizeEnabled(bool setting);
    virtual void sizeToContent();
    virtual Size getContentSize() const = 0;
    Rect getItemRenderArea() const;  // in the window's pixels; throws without a renderer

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

    // To go over when the events of the rows may change the list.
    std::vector<ItemEntry*> getSnapshot() const { return d_listItems; }

    std::vector<ItemEntry*> d_listItems;
    WindowRef<> d_pane;  // that the rows are children of

private:
    // It has its look, and all rows of its layout.
    bool isReady() const { return d_pane && !isInitialising(); }
    void insert(ItemEntry* item, size_t index);
    void enter(ItemEntry& item, size_t index);
    void adopt(ItemEntry* item);
    bool isRow(const ItemEntry& item) const;  // by its place in the tree
    void drop(ItemEntry& item);
    void discard(ItemEntry& item);  // and its window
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
