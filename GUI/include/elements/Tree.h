#pragma once

#include "GUI/include/elements/BranchItem.h"

namespace GUI {

// A row of a tree. It shows a text, and an icon if it has one.
class TreeItem : public BranchItem<TreeItem> {
public:
    // If `sortKey` is 0, `itemId` is the sort key.
    explicit TreeItem(const String& text, uint32_t itemId = 0, void* itemData = nullptr,
                      bool disabled = false, bool autoDelete = true, int32_t sortKey = 0)
        : BranchItem(text, itemId, itemData, disabled, autoDelete),
          d_sortKey(sortKey ? sortKey : static_cast<int32_t>(itemId)) {}

    int64_t getUserID() const { return d_userID; }
    void setUserID(int64_t id) { d_userID = id; }
    const Image* getIcon() const { return d_icon; }
    void setIcon(const Image* icon) { d_icon = icon; }
    // Whether the row has a button that opens and closes it. A row with children always has one.
    bool isButtonShown() const { return d_showButton || !getChildren().empty(); }
    void setShowButton(bool setting) { d_showButton = setting; }
    const Rect& getButtonLocation() const { return d_buttonLocation; }  // relative to the tree
    void setButtonLocation(const Rect& place) { d_buttonLocation = place; }

    void removeItem(const TreeItem* item);  // removes only a direct child
    void sortItems();
    TreeItem* getTreeItemByUserID(int64_t id) const;  // searches only the direct children

    virtual Size getPixelSize() const { return getTextSize(); }
    virtual void draw(GeometryBuffer& buffer, const Rect& target, float alpha,
                      const Rect* clipper) const;
    virtual bool operator<(const TreeItem& other) const { return d_sortKey < other.d_sortKey; }
    virtual bool operator>(const TreeItem& other) const { return d_sortKey > other.d_sortKey; }

private:
    int32_t d_sortKey;
    int64_t d_userID = 0;
    const Image* d_icon = nullptr;
    bool d_showButton = false;
    Rect d_buttonLocation;
};

using TreeEventArgs = RowEventArgs<TreeItem>;

// A list whose rows can have children. A touch on a row with children, or on the button of any row,
// opens or closes that row. A touch elsewhere on a row selects or deselects the row.
class Tree : public SelectionList<TreeItem> {
public:
    static inline const String EventNamespace{"Tree"};
    static inline const String WidgetTypeName{"GUI/Tree"};
    static inline const String EventBranchOpened{"BranchOpened"};
    static inline const String EventBranchClosed{"BranchClosed"};

    Tree(const String& type, const String& name) : SelectionList(type, name, EventNamespace) {
        d_rightButtonCloseAllowed = false;
    }

    bool isTreeItemInList(const TreeItem* item) const;  // searches the top level only
    // These search the whole tree, even closed branches. A search begins after the row `start`, or
    // at the top if `start` is null.
    TreeItem* findFirstItemWithText(const String& text) const {
        return findNextItemWithText(text, nullptr);
    }
    TreeItem* findNextItemWithText(const String& text, const TreeItem* start) const;
    TreeItem* findFirstItemWithID(uint32_t id) const { return findNextItemWithID(id, nullptr); }
    TreeItem* findNextItemWithID(uint32_t id, const TreeItem* start) const;
    TreeItem* findFirstItemWithUserID(int64_t id) const;

    using SelectionList::setItemSelectState;
    // Throws if the item is not in the tree, or if it is in a closed branch.
    void setItemSelectState(TreeItem* item, bool state);
    // Whether the other mouse buttons act on rows like the left one.
    void SetRightButtonEnbale(bool setting) { d_otherButtons = setting; }
    float getWidestItemWidth() const;
    // Draws the tree again. Call it after a change that a row does not report, such as setIcon().
    void handleUpdatedItemData();

    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    virtual void onBranchOpened(TreeEventArgs& e);
    virtual void onBranchClosed(TreeEventArgs& e);
    void resortList() override;
    void layScrollbars() override;
    float getRowHeight(const TreeItem& item) const override {
        return item.getPixelSize().d_height + 2;
    }
    float getFirstRowOffset() const override { return 1; }
    void populateGeometryBuffer() override;

private:
    void toggle(TreeItem& item);
    void drawItems(const std::vector<TreeItem*>& items, Vector2& pen);
    void drawItem(TreeItem& item, const Vector2& pen, float height);

    bool d_otherButtons = false;
};

}  // namespace GUI
