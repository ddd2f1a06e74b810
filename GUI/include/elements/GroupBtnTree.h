#pragma once

#include "GUI/include/elements/BranchItem.h"

namespace GUI {

// A button of a GroupBtnTree, with an image for each state. Its row is 2 pixels higher than its
// normal image.
class GroupBtnItem : public BranchItem<GroupBtnItem> {
public:
    // An outline colour of 0 means no outline.
    explicit GroupBtnItem(const String& text, uint32_t itemId = 0, void* itemData = nullptr,
                          const colour& outlineColour = 0);

    const ColourRect& getHoveringColours() const { return d_hoveringColours; }
    void setHoveringColours(const ColourRect& colours) { d_hoveringColours = colours; }
    void seNormalImage(const String& imageset, const String& image);
    void setHoverImage(const String& imageset, const String& image);
    void setSelectionImage(const String& imageset, const String& image);
    void setOpenImage(const String& imageset, const String& image);

    void removeItem(const GroupBtnItem* item);  // the caller owns the item afterwards

    Size getItemSize() const;  // the size of the normal image
    virtual Size getPixelSize() const { return getTextSize(); }
    virtual void draw(GeometryBuffer& buffer, const Rect& row, float alpha,
                      const Rect& clipper) const;

private:
    void drawCaption(GeometryBuffer& buffer, const Rect& place, float alpha) const;

    colour d_outlineColour;
    ColourRect d_hoveringColours{colour(DefaultTextColour)};
    const Image* d_normalImage;
    const Image* d_hoverImage;
    const Image* d_selectionImage;
    const Image* d_openImage;
};

using GroupBtnTreeEventArgs = RowEventArgs<GroupBtnItem>;

// An accordion of buttons: at most one branch is open, and at most one leaf is selected.
class GroupBtnTree : public RowList<GroupBtnItem> {
public:
    static inline const String EventNamespace{"GroupBtnTree"};
    static inline const String WidgetTypeName{"GUI/GroupBtnTree"};
    static inline const String EventBranchOpened{"BranchOpened"};
    static inline const String EventBranchClosed{"BranchClosed"};

    GroupBtnTree(const String& type, const String& name);

    GroupBtnItem* getSelectedItem() const { return d_selected; }
    // Selects the item, whatever the flag is. Throws if the item is not in the tree, or if its
    // branch is closed.
    void setItemSelectState(GroupBtnItem* item, bool);
    void SetLastSelectItem(GroupBtnItem* item);  // fires no event
    // Opens the branch and selects its child with this index. If a child is still selected from
    // before the branch was closed, that selection stays.
    void SetLastOpenItem(GroupBtnItem* branch, size_t childIndex);
    // Whether a press with another mouse button than the left one counts as a tap, too.
    void SetRightButtonEnbale(bool setting) { d_otherButtons = setting; }

    bool isTreeItemInList(const GroupBtnItem* item) const;  // searches the top level only
    GroupBtnItem* findFirstItemWithID(uint32_t id) const { return findNextItemWithID(id, nullptr); }
    GroupBtnItem* findNextItemWithID(uint32_t id, const GroupBtnItem* start) const;

    void initialiseComponents() override;
    void forget(const RowItem& row) override;
    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    virtual void onSelectionChanged(GroupBtnTreeEventArgs& e);
    virtual void onBranchOpened(GroupBtnTreeEventArgs& e);
    virtual void onBranchClosed(GroupBtnTreeEventArgs& e);
    float getRowHeight(const GroupBtnItem& item) const override {
        return item.getItemSize().d_height + 2;
    }
    float getFirstRowOffset() const override { return 1; }
    void layScrollbars() override;
    void populateGeometryBuffer() override;

private:
    void tap(GroupBtnItem& item);
    void select(GroupBtnItem& item);
    void open(GroupBtnItem& branch, size_t childIndex);
    void close(GroupBtnItem& branch);
    void drawItems(const std::vector<GroupBtnItem*>& items, Vector2& pen);

    bool d_otherButtons = false;
    GroupBtnItem* d_selected = nullptr;
    GroupBtnItem* d_lastOpened = nullptr;
    // The branch that was closed while the selected leaf was in it. It is drawn as selected.
    GroupBtnItem* d_remembered = nullptr;
};

}  // namespace GUI
