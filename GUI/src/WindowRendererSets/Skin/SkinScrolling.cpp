#include "GUI/src/WindowRendererSets/Skin/SkinScrolling.h"

#include <cmath>

#include "GUI/include/elements/Thumb.h"

namespace GUI {

namespace {

// clang-format off
RendererProperty<&SkinScrollbar::isVertical, &SkinScrollbar::setVertical> verticalScrollbar("VerticalScrollbar", "False");
RendererProperty<&SkinSlider::isVertical, &SkinSlider::setVertical> verticalSlider("VerticalSlider", "False");
RendererProperty<&SkinSlider::isReversedDirection, &SkinSlider::setReversedDirection> reversedDirection("ReversedDirection", "False");
// clang-format on

}  // namespace

// --- The track of a thumb

ThumbTrack::ThumbTrack(const Window& bar, Thumb& thumb, bool vertical, bool fromEnd)
    : d_thumb(thumb),
      d_vertical(vertical),
      d_fromEnd(fromEnd),
      d_area(getLookArea(bar, {"ThumbTrackArea"})) {
    const Size &barSize = bar.getPixelSize(), &thumbSize = thumb.getPixelSize();
    d_barLength = vertical ? barSize.d_height : barSize.d_width;
    d_start = vertical ? d_area.d_top : d_area.d_left;
    d_travel = std::max(0.0f, vertical ? d_area.getHeight() - thumbSize.d_height
                                       : d_area.getWidth() - thumbSize.d_width);
}

void ThumbTrack::showValue(float value, float largest) const {
    const float way = largest > 0 ? value * d_travel / largest : 0;
    const float place = d_start + (d_fromEnd ? d_travel - way : way);
    // A drag changes the thumb's position as a fraction of the bar, so the position is set in this
    // form, too. On a bar of length 0, it is set in pixels.
    const auto fraction = [this](float pixel) { return d_barLength > 0 ? pixel / d_barLength : 0; };
    const float first = fraction(d_start), last = fraction(d_start + d_travel);
    const UDim along(fraction(place), d_barLength > 0 ? 0 : d_start);
    if (d_vertical) {
        d_thumb.setVertRange(first, last);
        d_thumb.setPosition({{0, d_area.d_left}, along});
    } else {
        d_thumb.setHorzRange(first, last);
        d_thumb.setPosition({along, {0, d_area.d_top}});
    }
}

float ThumbTrack::getThumbOffset() const {
    const UDim& place = d_vertical ? d_thumb.getYPosition() : d_thumb.getXPosition();
    return place.asAbsolute(d_barLength) - d_start;
}

float ThumbTrack::getValue(float largest) const {
    const float offset = getThumbOffset();
    return d_travel > 0 ? (d_fromEnd ? d_travel - offset : offset) * largest / d_travel : 0;
}

bool ThumbTrack::isThumbOnEnd() const {
    return std::fabs(getThumbOffset() - d_travel) < 1;
}

float ThumbTrack::getDirectionOf(const Vector2& point) const {
    const Rect& thumb = d_thumb.getUnclippedOuterRect();
    const float place = d_vertical ? point.d_y : point.d_x;
    const bool before = place < (d_vertical ? thumb.d_top : thumb.d_left);
    const bool behind = place > (d_vertical ? thumb.d_bottom : thumb.d_right);
    if (!before && !behind) return 0;
    return behind == d_fromEnd ? -1 : 1;
}

// --- Scroll bar

SkinScrollbar::SkinScrollbar(const String& name) : SkinRenderer(name) {
    registerProperties({&verticalScrollbar});
}

ThumbTrack SkinScrollbar::track() const {
    return {widget(), *widget().getThumb(), d_vertical};
}
float SkinScrollbar::getLargestPosition() const {
    return widget().getDocumentSize() - widget().getPageSize();
}
void SkinScrollbar::updateThumb() {
    track().showValue(widget().getScrollPosition(), getLargestPosition());
}
float SkinScrollbar::getValueFromThumb() const {
    return track().getValue(getLargestPosition());
}
float SkinScrollbar::getAdjustDirectionFromPoint(const Vector2& screenPoint) const {
    return track().getDirectionOf(screenPoint);
}
bool SkinScrollbar::isThumbOnEnd() const {
    return track().isThumbOnEnd();
}

// --- Slider

SkinSlider::SkinSlider(const String& name) : SkinRenderer(name) {
    registerProperties({&verticalSlider, &reversedDirection});
}

ThumbTrack SkinSlider::track() const {
    return {widget(), *widget().getThumb(), d_vertical, d_vertical != d_reversed};
}
void SkinSlider::updateThumb() {
    track().showValue(widget().getCurrentValue(), widget().getMaxValue());
}
float SkinSlider::getValueFromThumb() const {
    return track().getValue(widget().getMaxValue());
}
float SkinSlider::getAdjustDirectionFromPoint(const Vector2& screenPoint) const {
    return track().getDirectionOf(screenPoint);
}

// --- Scrollable pane

Rect SkinScrollablePane::getViewableArea() const {
    const ScrollablePane& pane = widget();
    return getLookArea(pane, {"ViewableArea" + getScrollSuffixOf(pane), "ViewableArea"});
}

}  // namespace GUI
