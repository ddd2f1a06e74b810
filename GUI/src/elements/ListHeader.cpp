#include "GUI/include/elements/ListHeader.h"

#include <algorithm>

#include "GUI/include/CoordConverter.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/MouseCursor.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

using Segment = ListHeaderSegment;
using SortDirectionText = NamedText<Segment::SortDirection, Segment::SortDirections>;

// clang-format off
MemberProperty<&ListHeader::isColumnSizingEnabled, &ListHeader::setColumnSizingEnabled> columnsSizable("ColumnsSizable", "True");
MemberProperty<&ListHeader::isColumnDraggingEnabled, &ListHeader::setColumnDraggingEnabled> columnsMovable("ColumnsMovable", "True");
MemberProperty<&ListHeader::isSortingEnabled, &ListHeader::setSortingEnabled> sortSetting("SortSettingEnabled", "True");
MemberProperty<&ListHeader::getSortColumnID, &ListHeader::setSortColumnFromID> sortColumnID("SortColumnID", "0");
MemberProperty<&ListHeader::getSortDirection, &ListHeader::setSortDirection, SortDirectionText> sortDirection("SortDirection", "None");
// clang-format on

}  // namespace

ListHeader::ListHeader(const String& type, const String& name) : Window(type, name) {
    addProperties({&columnsSizable, &columnsMovable, &sortSetting, &sortColumnID, &sortDirection});
}

// --- Columns

// `refusal` becomes a part of the exception's message.
ListHeaderSegment* ListHeader::at(size_t column, const char* refusal) const {
    if (column < d_segments.size()) return d_segments[column];
    throw InvalidRequestException(String("ListHeader::") + refusal +
                                  " column index is out of range for this ListHeader.");
}

template <class Test> size_t ListHeader::find(Test test, const String& refusal) const {
    const auto found = std::find_if(d_segments.begin(), d_segments.end(), test);
    if (found != d_segments.end()) return found - d_segments.begin();
    throw InvalidRequestException("ListHeader::" + refusal + " this ListHeader.");
}

ListHeaderSegment* ListHeader::getSegmentFromColumn(size_t column) const {
    return at(column, "getSegmentFromColumn - requested");
}

ListHeaderSegment* ListHeader::getSegmentFromID(uint32_t id) const {
    return d_segments[find([&](const Segment* segment) { return segment->getID() == id; },
                           "getSegmentFromID - no segment with the requested ID is attached to")];
}

size_t ListHeader::getColumnFromID(uint32_t id) const {
    return find([&](const Segment* segment) { return segment->getID() == id; },
                "getColumnFromID - no column with the requested ID is available on");
}

size_t ListHeader::getColumnFromSegment(const ListHeaderSegment* segment) const {
    return find([&](const Segment* other) { return other == segment; },
                "getColumnFromSegment - the given ListHeaderSegment is not attached to");
}

size_t ListHeader::getColumnWithText(const String& text) const {
    return find([&](const Segment* segment) { return segment->getText() == text; },
                "getColumnWithText - no column with the text '" + text + "' is attached to");
}

void ListHeader::insertColumn(const String& text, uint32_t id, const UDim& width, size_t position) {
    ListHeaderSegment* const segment = createInitialisedSegment(text, id, width);
    position = std::min(position, d_segments.size());
    d_segments.insert(d_segments.begin() + position, segment);
    addChildWindow(segment);
    layoutSegments();
    tell(this, &ListHeader::onSegmentAdded);
    if (!d_sortSegment && !isDestructionStarted()) setSortColumn(position);
}

ListHeaderSegment* ListHeader::createInitialisedSegment(const String& text, uint32_t id,
                                                        const UDim& width) {
    const String name = getName() + SegmentNameSuffix + std::to_string(d_segmentCounter++);
    ListHeaderSegment* const segment =
        getRenderer<ListHeaderWindowRenderer>(*this, "ListHeader::createNewSegment - ")
            .createNewSegment(name);
    segment->setMinSize({{0, MinimumSegmentPixelWidth}, {0, 0}});
    segment->setSize({width, {1, 0}});
    segment->setText(text);
    segment->setID(id);
    segment->setSizingEnabled(d_sizingEnabled);
    segment->setDragMovingEnabled(d_movingEnabled);
    segment->setClickable(d_sortingEnabled);
    segment->setWritingXMLAllowed(false);  // a saved layout lists the columns as properties

    const auto listen = [&](const String& event, bool (ListHeader::*handler)(const EventArgs&)) {
        segment->subscribeEvent(event, {handler, this});
    };
    listen(Segment::EventSegmentSized, &ListHeader::handleSegmentSized);
    listen(Segment::EventSegmentDragStop, &ListHeader::handleSegmentDropped);
    listen(Segment::EventSegmentClicked, &ListHeader::handleSegmentClicked);
    listen(Segment::EventSplitterDoubleClicked, &ListHeader::handleSplitterDoubleClicked);
    listen(Segment::EventSegmentDragPositionChanged, &ListHeader::handleSegmentDragged);
    return segment;
}

void ListHeader::removeColumn(size_t column) {
    ListHeaderSegment* const segment = at(column, "removeColumn - specified");
    getRenderer<ListHeaderWindowRenderer>(*this, "ListHeader::destroyListSegment - ")
        .destroyListSegment(segment);
}

void ListHeader::onChildRemoved(WindowEventArgs& e) {
    Window::onChildRemoved(e);
    const auto place = std::find(d_segments.begin(), d_segments.end(), e.window);
    if (place == d_segments.end()) return;
    d_segments.erase(place);
    if (e.window == d_sortSegment) d_sortSegment = nullptr;
    if (isDestructionStarted()) return;
    if (!d_sortSegment && !d_segments.empty()) {
        d_sortDirection = Segment::None;
        setSortColumn(0);
    }
    layoutSegments();
    tell(this, &ListHeader::onSegmentRemoved);
}

void ListHeader::moveColumn(size_t column, size_t position) {
    ListHeaderSegment* const segment = at(column, "moveColumn - specified");
    position = std::min(position, d_segments.size() - 1);
    d_segments.erase(d_segments.begin() + column);
    d_segments.insert(d_segments.begin() + position, segment);
    HeaderSequenceEventArgs e(this, column, position);
    onSegmentSequenceChanged(e);
    layoutSegments();
}

// --- Widths

UDim ListHeader::getColumnWidth(size_t column) const {
    return at(column, "getColumnWidth - requested")->getWidth();
}

void ListHeader::setColumnWidth(size_t column, const UDim& width) {
    ListHeaderSegment* const segment = at(column, "setColumnWidth - specified");
    segment->setWidth(width);
    layoutSegments();
    tell(this, &ListHeader::onSegmentSized, segment);
}

float ListHeader::getPixelOffsetToColumn(size_t column) const {
    at(column, "getPixelOffsetToColumn - requested");
    float offset = 0;
    for (size_t i = 0; i < column; ++i) offset += d_segments[i]->getPixelSize().d_width;
    return offset;
}

float ListHeader::getPixelOffsetToSegment(const ListHeaderSegment* segment) const {
    return getPixelOffsetToColumn(
        find([&](const Segment* other) { return other == segment; },
             "getPixelOffsetToSegment - the given ListHeaderSegment is not attached to"));
}

float ListHeader::getTotalSegmentsPixelExtent() const {
    float extent = 0;
    for (const Segment* segment : d_segments) extent += segment->getPixelSize().d_width;
    return extent;
}

void ListHeader::setSegmentOffset(float offset) {
    if (offset == d_segmentOffset) return;
    d_segmentOffset = offset;
    layoutSegments();
    invalidate();
    tell(this, &ListHeader::onSegmentOffsetChanged);
}

// Places the segments side by side. The segment that fills up the header ends two pixels before the
// header's right edge.
void ListHeader::layoutSegments() {
    constexpr float AllOfIt = 0.99f;
    float x = 0 - d_segmentOffset, scale = 0;
    for (Segment* segment : std::vector(d_segments)) {  // a copy: handlers may change the list
        segment->setPosition({{0, x}, {0, 0}});
        x += segment->getPixelSize().d_width;
        scale += segment->getWidth().d_scale;
        if (scale <= AllOfIt) continue;
        URect area = segment->getArea();
        area.d_max.d_x = {1, -2};
        segment->setArea(area);
    }
}

// --- Sorting

ListHeaderSegment* ListHeader::getSortSegment() const {
    if (d_sortSegment) return d_sortSegment;
    throw InvalidRequestException(
        "ListHeader::getSortSegment - Sort segment was invalid!  (No segments are attached to the "
        "ListHeader?)");
}

void ListHeader::setSortColumn(size_t column) {
    ListHeaderSegment* const segment = at(column, "setSortColumn - specified");
    if (segment == d_sortSegment) return;
    if (d_sortSegment) d_sortSegment->setSortDirection(Segment::None);
    d_sortSegment = segment;
    segment->setSortDirection(d_sortDirection);
    tell(this, &ListHeader::onSortColumnChanged);
}

void ListHeader::setSortDirection(SortDirection direction) {
    if (direction == d_sortDirection) return;
    d_sortDirection = direction;
    if (d_sortSegment) d_sortSegment->setSortDirection(direction);
    tell(this, &ListHeader::onSortDirectionChanged);
}

bool ListHeader::handleSegmentClicked(const EventArgs& e) {
    if (!d_sortingEnabled || isDestructionStarted()) return true;
    auto* const segment = static_cast<Segment*>(static_cast<const WindowEventArgs&>(e).window);
    if (segment != d_sortSegment) {
        d_sortDirection = Segment::Descending;
        setSortSegment(segment);
    } else {
        setSortDirection(d_sortDirection == Segment::Descending ? Segment::Ascending
                                                                : Segment::Descending);
    }
    tell(this, &ListHeader::onSegmentClicked, segment);
    return true;
}

// --- What the user may do

void ListHeader::setSortingEnabled(bool setting) {
    if (setting == d_sortingEnabled) return;
    d_sortingEnabled = setting;
    for (Segment* segment : d_segments) segment->setClickable(setting);
    tell(this, &ListHeader::onSortSettingChanged);
}

void ListHeader::setColumnSizingEnabled(bool setting) {
    if (setting == d_sizingEnabled) return;
    d_sizingEnabled = setting;
    for (Segment* segment : d_segments) segment->setSizingEnabled(setting);
    tell(this, &ListHeader::onDragSizeSettingChanged);
}

void ListHeader::setColumnDraggingEnabled(bool setting) {
    if (setting == d_movingEnabled) return;
    d_movingEnabled = setting;
    for (Segment* segment : d_segments) segment->setDragMovingEnabled(setting);
    tell(this, &ListHeader::onDragMoveSettingChanged);
}

bool ListHeader::handleSegmentSized(const EventArgs& e) {
    layoutSegments();
    tell(this, &ListHeader::onSegmentSized, static_cast<const WindowEventArgs&>(e).window);
    return true;
}

bool ListHeader::handleSplitterDoubleClicked(const EventArgs& e) {
    tell(this, &ListHeader::onSplitterDoubleClicked, static_cast<const WindowEventArgs&>(e).window);
    return true;
}

// Scrolls the header when a segment is dragged beyond the header's left or right end.
bool ListHeader::handleSegmentDragged(const EventArgs&) {
    const float x =
        CoordConverter::screenToWindowX(*this, MouseCursor::getSingleton().getPosition().d_x);
    const float end = std::max(getTotalSegmentsPixelExtent() - getPixelSize().d_width, 0.0f);
    if (x < 0 && d_segmentOffset > 0)
        setSegmentOffset(std::max(d_segmentOffset - ScrollSpeed, 0.0f));
    else if (x >= getPixelSize().d_width && d_segmentOffset < end)
        setSegmentOffset(std::min(d_segmentOffset + ScrollSpeed, end));
    return true;
}

bool ListHeader::handleSegmentDropped(const EventArgs& e) {
    const Vector2& pointer = MouseCursor::getSingleton().getPosition();
    if (!isHit(pointer) || isDestructionStarted()) return true;
    const float x = CoordConverter::screenToWindowX(*this, pointer.d_x);
    size_t column = 0;
    for (float end = -d_segmentOffset; column < d_segments.size(); ++column) {
        end += d_segments[column]->getPixelSize().d_width;
        if (end > x) break;
    }
    moveSegment(static_cast<Segment*>(static_cast<const WindowEventArgs&>(e).window), column);
    return true;
}

}  // namespace GUI
