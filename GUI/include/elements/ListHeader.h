#pragma once

#include <vector>

#include "GUI/include/elements/ListHeaderSegment.h"

namespace GUI {

struct HeaderSequenceEventArgs : WindowEventArgs {
    HeaderSequenceEventArgs(Window* header, size_t oldIndex, size_t newIndex)
        : WindowEventArgs(header), d_oldIdx(oldIndex), d_newIdx(newIndex) {}

    size_t d_oldIdx;
    size_t d_newIdx;
};

// The headings of a multi-column list, with a segment for each column. The renderer of the look
// creates the segments. A click on a segment sorts the list by that column, and each further click
// reverses the order. Most functions throw and change nothing if the header does not have the given
// column, ID, text or segment.
class ListHeader : public Window {
public:
    using SortDirection = ListHeaderSegment::SortDirection;

    static constexpr float MinimumSegmentPixelWidth = 20;
    // When a segment is dragged beyond an end of the header, each move of the pointer scrolls the
    // header by this many pixels.
    static constexpr float ScrollSpeed = 8;
    static inline const String EventNamespace{"ListHeader"};
    static inline const String WidgetTypeName{"GUI/ListHeader"};
    static inline const String SegmentNameSuffix{"__auto_seg_"};
    static inline const String EventSortColumnChanged{"SortColumnChanged"};
    static inline const String EventSortDirectionChanged{"SortDirectionChanged"};
    // The arguments of the next three events have the segment as their `window`.
    static inline const String EventSegmentSized{"SegmentSized"};
    static inline const String EventSegmentClicked{"SegmentClicked"};
    static inline const String EventSplitterDoubleClicked{"SplitterDoubleClicked"};
    static inline const String EventSegmentSequenceChanged{"SegmentSequenceChanged"};
    static inline const String EventSegmentAdded{"SegmentAdded"};
    static inline const String EventSegmentRemoved{"SegmentRemoved"};
    static inline const String EventSortSettingChanged{"SortSettingChanged"};
    static inline const String EventDragMoveSettingChanged{"DragMoveSettingChanged"};
    static inline const String EventDragSizeSettingChanged{"DragSizeSettingChanged"};
    static inline const String EventSegmentOffsetChanged{"SegmentOffsetChanged"};

    ListHeader(const String& type, const String& name);

    // --- Columns
    size_t getColumnCount() const { return d_segments.size(); }
    const std::vector<ListHeaderSegment*>& getSegments() const { return d_segments; }
    ListHeaderSegment* getSegmentFromColumn(size_t column) const;
    ListHeaderSegment* getSegmentFromID(uint32_t id) const;
    size_t getColumnFromSegment(const ListHeaderSegment* segment) const;
    size_t getColumnFromID(uint32_t id) const;
    size_t getColumnWithText(const String& text) const;
    void addColumn(const String& text, uint32_t id, const UDim& width) {
        insertColumn(text, id, width, getColumnCount());
    }
    void insertColumn(const String& text, uint32_t id, const UDim& width, size_t position);
    void insertColumn(const String& text, uint32_t id, const UDim& width,
                      const ListHeaderSegment& position) {
        insertColumn(text, id, width, getColumnFromSegment(&position));
    }
    void removeColumn(size_t column);
    void removeSegment(ListHeaderSegment* segment) { removeColumn(getColumnFromSegment(segment)); }
    // A position that is too large means the end, as in insertColumn().
    void moveColumn(size_t column, size_t position);
    void moveColumn(size_t column, const ListHeaderSegment& position) {
        moveColumn(column, getColumnFromSegment(&position));
    }
    void moveSegment(const ListHeaderSegment* segment, size_t position) {
        moveColumn(getColumnFromSegment(segment), position);
    }
    void moveSegment(const ListHeaderSegment* segment, const ListHeaderSegment& position) {
        moveColumn(getColumnFromSegment(segment), position);
    }

    // --- Widths
    UDim getColumnWidth(size_t column) const;
    void setColumnWidth(size_t column, const UDim& width);
    float getPixelOffsetToColumn(size_t column) const;
    float getPixelOffsetToSegment(const ListHeaderSegment* segment) const;
    float getTotalSegmentsPixelExtent() const;
    float getSegmentOffset() const { return d_segmentOffset; }
    // Sets by how many pixels the columns are scrolled to the left.
    void setSegmentOffset(float offset);

    // --- Sorting
    ListHeaderSegment* getSortSegment() const;  // throws if there are no columns
    size_t getSortColumn() const { return getColumnFromSegment(getSortSegment()); }
    uint32_t getSortColumnID() const { return getSortSegment()->getID(); }
    void setSortColumn(size_t column);
    void setSortSegment(const ListHeaderSegment* segment) {
        setSortColumn(getColumnFromSegment(segment));
    }
    void setSortColumnFromID(uint32_t id) { setSortSegment(getSegmentFromID(id)); }
    SortDirection getSortDirection() const { return d_sortDirection; }
    void setSortDirection(SortDirection direction);

    // --- What the user may do
    bool isSortingEnabled() const { return d_sortingEnabled; }
    void setSortingEnabled(bool setting);
    bool isColumnSizingEnabled() const { return d_sizingEnabled; }
    void setColumnSizingEnabled(bool setting);
    bool isColumnDraggingEnabled() const { return d_movingEnabled; }
    void setColumnDraggingEnabled(bool setting);

protected:
    // clang-format off
    virtual void onSortColumnChanged(WindowEventArgs& e) { fire(EventSortColumnChanged, e); }
    virtual void onSortDirectionChanged(WindowEventArgs& e) { fire(EventSortDirectionChanged, e); }
    virtual void onSegmentSized(WindowEventArgs& e) { fire(EventSegmentSized, e); }
    virtual void onSegmentClicked(WindowEventArgs& e) { fire(EventSegmentClicked, e); }
    virtual void onSplitterDoubleClicked(WindowEventArgs& e) { fire(EventSplitterDoubleClicked, e); }
    virtual void onSegmentSequenceChanged(WindowEventArgs& e) { fire(EventSegmentSequenceChanged, e); }
    virtual void onSegmentAdded(WindowEventArgs& e) { fire(EventSegmentAdded, e); }
    virtual void onSegmentRemoved(WindowEventArgs& e) { fire(EventSegmentRemoved, e); }
    virtual void onSortSettingChanged(WindowEventArgs& e) { fire(EventSortSettingChanged, e); }
    virtual void onDragMoveSettingChanged(WindowEventArgs& e) { fire(EventDragMoveSettingChanged, e); }
    virtual void onDragSizeSettingChanged(WindowEventArgs& e) { fire(EventDragSizeSettingChanged, e); }
    virtual void onSegmentOffsetChanged(WindowEventArgs& e) { fire(EventSegmentOffsetChanged, e); }
    // clang-format on

    void onChildRemoved(WindowEventArgs& e) override;
    bool testClassName_impl(const String& className) const override {
        return className == "ListHeader" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "ListHeader"; }

private:
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, EventNamespace); }
    ListHeaderSegment* at(size_t column, const char* refusal) const;
    template <class Test> size_t find(Test test, const String& refusal) const;
    ListHeaderSegment* createInitialisedSegment(const String& text, uint32_t id, const UDim& width);
    void layoutSegments();
    bool handleSegmentClicked(const EventArgs& e);
    bool handleSegmentSized(const EventArgs& e);
    bool handleSegmentDragged(const EventArgs& e);
    bool handleSegmentDropped(const EventArgs& e);
    bool handleSplitterDoubleClicked(const EventArgs& e);

    std::vector<ListHeaderSegment*> d_segments;
    ListHeaderSegment* d_sortSegment = nullptr;
    SortDirection d_sortDirection = ListHeaderSegment::None;
    bool d_sizingEnabled = true;
    bool d_sortingEnabled = true;
    bool d_movingEnabled = true;
    uint32_t d_segmentCounter = 0;  // for the names of new segments
    float d_segmentOffset = 0;
};

}  // namespace GUI
