#pragma once

#include "GUI/include/elements/ScrolledItemListBase.h"

namespace GUI {

// A column of row windows, of which one or several can be selected. Each new row makes the list
// arrange all its rows again. To add hundreds of rows quickly, add them between
// beginInitialisation() and endInitialisation().
class ItemListbox : public ScrolledItemListBase {
public:
    static inline const String WidgetTypeName{"GUI/ItemListbox"};
    static inline const String EventSelectionChanged{"SelectionChanged"};
    static inline const String EventMultiSelectModeChanged{"MultiSelectModeChanged"};

    ItemListbox(const String& type, const String& name);

    bool isMultiSelectEnabled() const { return d_multiSelect; }
    void setMultiSelectEnabled(bool setting);

    // To go through a multi-selection, call getFirstSelectedItem() with the index after the latest
    // match. getNextSelectedItem() begins with the latest match itself, and
    // getNextSelectedItemAfter() with `item`. So both return the same row again while it is
    // selected. Without multi-selection, both return null, and getFirstSelectedItem() ignores the
    // index.
    size_t getSelectedCount() const;
    ItemEntry* getFirstSelectedItem(size_t startIndex = 0) const;
    ItemEntry* getNextSelectedItem() const;
    ItemEntry* getNextSelectedItemAfter(const ItemEntry* item) const;
    bool isItemSelected(size_t index) const;  // throws for an invalid index
    void clearAllSelections();
    void selectRange(size_t a, size_t b);  // including both ends
    void selectAllItems();                 // does nothing without multi-selection

    Size getContentSize() const override;
    void notifyItemClicked(ItemEntry* item) override;
    void notifyItemSelectState(ItemEntry* item, bool state) override;
    void onKeyDown(KeyEventArgs& e) override;

protected:
    void layoutItemWidgets() override;
    virtual void onSelectionChanged(WindowEventArgs& e) { fireEvent(EventSelectionChanged, e); }
    virtual void onMultiSelectModeChanged(WindowEventArgs& e) {
        fireEvent(EventMultiSelectModeChanged, e);
    }
    void onItemLeft(ItemEntry& item) override;
    bool testClassName_impl(const String& className) const override {
        return className == "ItemListbox" || ScrolledItemListBase::testClassName_impl(className);
    }

private:
    void select(ItemEntry& item, bool state);
    void selectRows(size_t first, size_t last);
    void deselectAllBut(const ItemEntry* kept);
    void selectionChanged();

    bool d_multiSelect = false;
    ItemEntry* d_lastSelected = nullptr;
    mutable size_t d_searchIndex = 0;  // index of the latest match of getFirstSelectedItem()
};

}  // namespace GUI
