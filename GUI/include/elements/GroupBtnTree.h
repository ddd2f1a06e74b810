#pragma once

#include "GUI/include/elements/BranchItem.h"

namespace GUI {

// A picture button of the tree below, with pictures for its states. It is as high as the normal
// one.
class GroupBtnItem : public BranchItem<GroupBtnItem> {
public:
    // An outline colour of 0 is none.
    explicit GroupBtnItem(const String& text, uint32_t itemId = 0, void* itemData = nullptr,
                          const colour& outlineColour = 0);

    const ColourRect& getHoveringColours() const { return d_hoveringColours; }
    void setHoveringColours(const ColourRect& colours) { d_hoveringColours = colours; }
    void seNormalImage(const String& imageset, const String& image);
    void setHoverImage(const String& imageset, const String& image);
    void setSelectionImage(const String& imageset, const String& image);
    void setOpenImage(const String& imageset, const String& image);

    void removeItem(const GroupBtnItem* item);  // and leaves it to the caller

    Size getItemSize() const;  // of the normal image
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

// An accordion of buttons: one branch is open at a time, and one leaf is selected.
class GroupBtnTree : public RowList<GroupBtnItem> {
public:
    static inline const String EventNamespace{"GroupBtnTree"};
    static inline const String WidgetTypeName{"GUI/GroupBtnTree"};
    static inline const String EventBranchOpened{"BranchOpened"};
    static inline const String EventBranchClosed{"BranchClosed"};

    GroupBtnTree(const String& type, const String& name);

    GroupBtnItem* getSelectedItem() const { return d_selected; }
    void setItemSelectState(GroupBtnItem* item, bool);  // always selects; throws when it is hidden
    void SetLastSelectItem(GroupBtnItem* item);         // tells nobody
    void SetLastOpenItem(GroupBtnItem* branch, size_t childIndex);         // selects that child
    void SetRightButtonEnbale(bool setting) { d_otherButtons = setting; }  // all taps count

    bool isTreeItemInList(const GroupBtnItem* item) const;  // at the top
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
    GroupBtnItem* d_remembered = nullptr;  // closed over the selected leaf, and selected for it
};

}  // namespace GUI
