#pragma once

#include <memory>
#include <vector>

#include "GUI/include/elements/RowItem.h"
#include "GUI/include/elements/RowList.h"

namespace GUI {

class RichEditboxComponent;

// An entry of a journal. It has a heading, with or without a picture. While the entry is open,
// there is a line of rich text below the heading.
class SpecialTreeItem : public RowItem {
public:
    using Component = std::shared_ptr<RichEditboxComponent>;

    static constexpr uint32_t DoneTextColour = 0xFF00FF00;
    static constexpr uint32_t FailTextColour = 0xFFFF0000;

    explicit SpecialTreeItem(const String& text, uint32_t itemId = 0, int64_t time = 0,
                             Font* font = nullptr, void* itemData = nullptr);

    int64_t getTime() const { return d_time; }  // a sorted tree shows the newest entry first
    void setTime(int64_t time) { d_time = time; }
    const Image* getImage() const { return d_image; }
    void setImage(const Image* image) { d_image = image; }
    bool isOpen() const { return d_open; }
    void setOpen(bool setting) { d_open = setting; }
    // Whether the entry's details are shown elsewhere. A handler of the info button's events has to
    // set it.
    bool isInfoOpen() const { return d_infoOpen; }
    void setInfoOpen(bool setting);
    // The position of the heading in the window, as of the last drawing.
    const Vector2& getHeadingPosition() const { return d_headingPosition; }
    void setHeadingPosition(const Vector2& position) { d_headingPosition = position; }

    const std::vector<Component>& getCompents() const { return d_components; }
    Component getCompentFromIndex(size_t index) const {  // null when there is none
        return index < d_components.size() ? d_components[index] : nullptr;
    }
    void addChildCompent(const Component& component);     // null is ignored
    void ParseChildrenCompentText(const String& markup);  // replaces the former components
    float getCompentsWidth() const;

    virtual Size getPixelSize() const { return getTextSize(); }
    virtual void draw(GeometryBuffer& buffer, const Rect& target, float alpha,
                      const Rect* clipper) const;
    virtual bool operator<(const SpecialTreeItem& other) const { return d_time < other.d_time; }
    virtual bool operator>(const SpecialTreeItem& other) const { return d_time > other.d_time; }

private:
    int64_t d_time;
    const Image* d_image = nullptr;
    bool d_open = true;
    bool d_infoOpen = false;
    Vector2 d_headingPosition;
    std::vector<Component> d_components;
};

using SpecialTreeEventArgs = RowEventArgs<SpecialTreeItem>;

// A journal with the newest entry first. Each heading has two buttons. The left one opens and
// closes the entry. The right one fires an event, so that the game can show or hide details.
class SpecialTree : public RowList<SpecialTreeItem> {
public:
    static inline const String EventNamespace{"SpecialTree"};
    static inline const String WidgetTypeName{"GUI/SpecialTree"};
    static inline const String EventBranchOpened{"BranchOpened"};
    static inline const String EventBranchClosed{"BranchClosed"};
    static inline const String EventOpenItemInfo{"OpenInfo"};
    static inline const String EventCloseItemInfo{"CloseInfo"};

    static constexpr float buttonWH = 14;  // height of both buttons, width of the left one
    // For touches, the line of rich text begins at this indent. It is drawn 2 pixels further to the
    // right.
    static constexpr float LeftOffect = 16;
    static constexpr float CompentHeight = 20;  // height of the line of rich text

    SpecialTree(const String& type, const String& name);

    void addItem(SpecialTreeItem* item);  // ignores an entry without rich text
    SpecialTreeItem* findItemWithIDFromList(uint32_t id) const;
    bool isTreeItemInList(const SpecialTreeItem* item) const;
    bool isSortEnabled() const { return d_sorted; }
    void setSortingEnabled(bool setting);  // if off, new entries are put at the top
    void reSort();
    using RowList::getItemAtPoint;
    // Returns the entry whose heading is at this point. For a point on a line of rich text it
    // returns null, and sets `row` to the index of the entry.
    SpecialTreeItem* getItemAtPoint(const Vector2& point, size_t& row) const;

    // The first go-to link in the open entries; null if there is none.
    SpecialTreeItem::Component getFirstGoToCompent() const;
    Rect getFirstGoToCompentPos() const;  // empty unless the link is in the first entry

    void forget(const RowItem& row) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;

protected:
    virtual void onBranchOpened(SpecialTreeEventArgs& e) { tell(EventBranchOpened, e); }
    virtual void onBranchClosed(SpecialTreeEventArgs& e) { tell(EventBranchClosed, e); }
    virtual void onOpenItemInfo(SpecialTreeEventArgs& e) { tell(EventOpenItemInfo, e); }
    virtual void onCloseItemInfo(SpecialTreeEventArgs& e) { tell(EventCloseItemInfo, e); }
    Place findPlace(std::vector<SpecialTreeItem*>& rows, const SpecialTreeItem& item,
                    Place wanted) override;
    float getRowHeight(const SpecialTreeItem& item) const override;
    void layScrollbars() override;
    void populateGeometryBuffer() override;

private:
    static float getHeadingHeight(const SpecialTreeItem& item) {
        return item.getPixelSize().d_height + 2;
    }
    void drawItem(SpecialTreeItem& item, const Vector2& pen, float width);
    void tapHeading(SpecialTreeItem& item, const Vector2& point);
    SpecialTreeItem::Component getCompentAtPoint(const SpecialTreeItem& item, float x) const;
    void hover(const SpecialTreeItem::Component& component);
    void tell(const String& event, SpecialTreeEventArgs& e);

    bool d_sorted = true;
    SpecialTreeItem::Component d_hovered;
};

}  // namespace GUI
