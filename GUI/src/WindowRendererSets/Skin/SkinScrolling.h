#pragma once
// Scroll bars, sliders and panes: where their thumbs and contents lie.
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/Slider.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

// The way of a thumb along its bar, in pixels. Values begin at the left or at the top, or else at
// the other end.
class ThumbTrack {
public:
    ThumbTrack(const Window& bar, Thumb& thumb, bool vertical, bool fromEnd = false);

    // The thumb shows how much a value is of the largest one. The value is 0 where nothing can
    // move.
    void showValue(float value, float largest) const;
    float getValue(float largest) const;
    bool isThumbOnEnd() const;
    float getDirectionOf(const Vector2& screenPoint) const;  // which way from the thumb: -1, 0, 1

private:
    float getThumbOffset() const;

    Thumb& d_thumb;
    bool d_vertical;
    bool d_fromEnd;
    Rect d_area;
    float d_barLength;
    float d_start;
    float d_travel;  // that the thumb leaves free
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

// The value grows to the top or to the right.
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
