#pragma once

#include "GUI/include/elements/ListboxItem.h"
#include "GUI/include/elements/RowList.h"

namespace GUI {

// A column of rows. Both scroll bars are hidden, unless setShowVertScrollbar() has switched the
// vertical one on. Then the horizontal one appears too if a row is too wide.
class Listbox : public SelectionList<ListboxItem> {
public:
    static inline const String EventNamespace{"Listbox"};
    static inline const String WidgetTypeName{"GUI/Listbox"};

    Listbox(const String& type, const String& name) : SelectionList(type, name, EventNamespace) {}

    // These throw if the list does not have the row, except ensureItemIsVisible() with an index.
    ListboxItem* getListboxItemFromIndex(size_t index) const;
    size_t getItemIndex(const ListboxItem* item) const;
    bool isItemSelected(size_t index) const;
    using SelectionList::setItemSelectState;
    void setItemSelectState(ListboxItem* item, bool state);
    void ensureItemIsVisible(const ListboxItem* item) { ensureItemIsVisible(getItemIndex(item)); }
    void ensureItemIsVisible(size_t index);  // an index beyond the last row scrolls to the end

    bool isListboxItemInList(const ListboxItem* item) const {
        return indexOf(item) < getItemCount();
    }
    // The next match after `start`, or the first one if `start` is null. Null if there is no match.
    ListboxItem* findItemWithText(const String& text, const ListboxItem* start = nullptr) const;
    ListboxItem* findItemWithID(uint32_t id, const ListboxItem* start = nullptr) const;

    Rect getListRenderArea() const;  // relative to the window
    float getWidestItemWidth() const;
    void handleUpdatedItemData();  // call it after changing rows

    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    void resortList() override;
    void layScrollbars() override;
    Rect getRowArea() const override { return getListRenderArea(); }
    float getRowHeight(const ListboxItem& item) const override {
        return item.getPixelSize().d_height;
    }
    void updateSelf(float elapsed) override;
    bool validateWindowRenderer(const String& name) const override { return name == "Listbox"; }

private:
    size_t indexOf(const ListboxItem* item) const;
    bool tap(ListboxItem& item, uint32_t sysKeys);
};

}  // namespace GUI
