#pragma once

#include "GUI/include/elements/RowItem.h"
#include "GUI/include/elements/RowList.h"

namespace GUI {

// A row of a tree. It can have child rows, which are hidden while it is closed.
template <class Item> class BranchItem : public RowItem {
public:
    static constexpr bool HasChildren = true;
    static constexpr const char* TypeName = "TreeItem";

    using RowItem::RowItem;
    ~BranchItem() override;

    bool isOpen() const { return d_open; }
    void setOpen(bool setting) { d_open = setting; }

    const std::vector<Item*>& getChildren() const { return d_children; }
    Item* getTreeItemFromIndex(size_t index) const {  // null when there is none
        return index < d_children.size() ? d_children[index] : nullptr;
    }
    Item* getParentItem() const { return d_parent; }  // null at the top level

    void addItem(Item* item);
    void RemoveChildrenItems();

    // Sets the owner of this row and of its descendants.
    void setOwnerWindow(Window* owner);
    bool isTaken() const { return d_parent || RowItem::isTaken(); }

protected:
    RowList<Item>* getList() const { return static_cast<RowList<Item>*>(getOwnerWindow()); }
    Item* takeOut(const Item* item);  // null if it is not a direct child
    void contentsChanged();

    std::vector<Item*> d_children;

private:
    void releaseAll();

    Item* d_parent = nullptr;
    bool d_open = false;
};

template <class Item> BranchItem<Item>::~BranchItem() {
    releaseAll();
    if (!d_parent) return;
    std::vector<Item*>& siblings = d_parent->d_children;
    siblings.erase(std::remove(siblings.begin(), siblings.end(), this), siblings.end());
}

template <class Item> void BranchItem<Item>::setOwnerWindow(Window* owner) {
    RowItem::setOwnerWindow(owner);
    for (Item* child : d_children) child->setOwnerWindow(owner);
}

template <class Item> void BranchItem<Item>::addItem(Item* item) {
    if (!item || item == this || item->isTaken()) return;
    RowList<Item>* const list = getList();
    const auto end = d_children.end();
    d_children.insert(list ? list->findPlace(d_children, *item, end) : end, item);
    item->d_parent = static_cast<Item*>(this);
    item->setOwnerWindow(list);
    contentsChanged();
}

template <class Item> Item* BranchItem<Item>::takeOut(const Item* item) {
    const auto place = std::find(d_children.begin(), d_children.end(), item);
    if (place == d_children.end()) return nullptr;
    Item* const child = *place;
    d_children.erase(place);
    child->d_parent = nullptr;
    return child;
}

template <class Item> void BranchItem<Item>::releaseAll() {
    const std::vector<Item*> children = std::move(d_children);
    d_children.clear();
    for (Item* child : children) {
        child->d_parent = nullptr;
        releaseRow(getList(), *child);
    }
}

template <class Item> void BranchItem<Item>::RemoveChildrenItems() {
    releaseAll();
    if (getOwnerWindow()) getOwnerWindow()->invalidate();
}

template <class Item> void BranchItem<Item>::contentsChanged() {
    if (RowList<Item>* const list = getList()) list->contentsChanged();
}

}  // namespace GUI
