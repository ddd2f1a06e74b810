#pragma once
// The renderers of scroll bars, sliders and scrollable panes.
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/Slider.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// The track along which a thumb moves on its bar, in pixels. The value 0 lies at the left or top
// end of the track, or at the opposite end if `fromEnd` is true.
class ThumbTrack {
public:
    ThumbTrack(const Window& bar, Thumb& thumb, bool vertical, bool fromEnd = false);

    // showValue() moves the thumb to the place of a value between 0 and `largest`. getValue()
    // returns the value at the thumb's place, or 0 if the thumb has no room to move.
    void showValue(float value, float largest) const;
    float getValue(float largest) const;
    bool isThumbOnEnd() const;
    // Returns 1 if the point lies beyond the thumb in the direction of larger values, -1 in the
    // direction of smaller ones, and 0 on the thumb.
    float getDirectionOf(const Vector2& screenPoint) const;

private:
    float getThumbOffset() const;

    Thumb& d_thumb;
    bool d_vertical;
    bool d_fromEnd;
    Rect d_area;
    float d_barLength;
    float d_start;
    float d_travel;  // how far the thumb can move
};

class SkinScrollbar : public SkinRenderer<Scrollbar, ScrollbarWindowRenderer> {
public:
    explicit SkinScrollbar(const String& name);

    bool isVertical() const { return d_vertical; }
    void setVertical(bool setting) { d_vertical = setting; }

    void performChildWindowLayout() override { updateThumb(); }
    void updateThumb() override;
    float getValueFromThumb() const override;
    float getAdjustDirectionFromPoint(const Vector2& screenPoint) const override;
    bool isThumbOnEnd() const override;

private:
    ThumbTrack track() const;
    float getLargestPosition() const;

    bool d_vertical = false;
};

// The value grows upwards or to the right, unless the direction is reversed.
class SkinSlider : public SkinRenderer<Slider, SliderWindowRenderer> {
public:
    explicit SkinSlider(const String& name);

    bool isVertical() const { return d_vertical; }
    void setVertical(bool setting) { d_vertical = setting; }
    bool isReversedDirection() const { return d_reversed; }
    void setReversedDirection(bool setting) { d_reversed = setting; }

    void performChildWindowLayout() override { updateThumb(); }
    void updateThumb() override;
    float getValueFromThumb() const override;
    float getAdjustDirectionFromPoint(const Vector2& screenPoint) const override;

private:
    ThumbTrack track() const;

    bool d_vertical = false;
    bool d_reversed = false;
};

class SkinScrollablePane : public ContentRenderer<ScrollablePane, ScrollablePaneWindowRenderer> {
public:
    using ContentRenderer::ContentRenderer;
    Rect getViewableArea() const override;

protected:
    Rect getContentArea() const override { return getViewableArea(); }
};

}  // namespace GUI
