#pragma once

#include "GUI/include/elements/ListboxItem.h"
#include "GUI/include/elements/RowList.h"

namespace GUI {

// A column of rows. It has no scroll bars to see unless the vertical one is forced.
class Listbox : public SelectionList<ListboxItem> {
public:
    static inline const String EventNamespace{"Listbox"};
    static inline const String WidgetTypeName{"GUI/Listbox"};

    Listbox(const String& type, const String& name) : SelectionList(type, name, EventNamespace) {}

    // These throw for a row that the list does not have.
    ListboxItem* getListboxItemFromIndex(size_t index) const;
    size_t getItemIndex(const ListboxItem* item) const;
    bool isItemSelected(size_t index) const;
    using SelectionList::setItemSelectState;
    void setItemSelectState(ListboxItem* item, bool state);
    void ensureItemIsVisible(const ListboxItem* item) { ensureItemIsVisible(getItemIndex(item)); }
    void ensureItemIsVisible(size_t index);  // one behind the last scrolls to the end

    bool isListboxItemInList(const ListboxItem* item) const {
        return indexOf(item) < getItemCount();
    }
    // Behind the start, or from the top; null when there is none.
    ListboxItem* findItemWithText(const String& text, const ListboxItem* start = nullptr) const;
    ListboxItem* findItemWithID(uint32_t id, const ListboxItem* start = nullptr) const;

    Rect getListRenderArea() const;  // in the window's pixels
    float getWidestItemWidth() const;
    void handleUpdatedItemData();  // after rows have changed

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
