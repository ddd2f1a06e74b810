#pragma once

#include "GUI/include/Size.h"
#include "GUI/include/Vector2.h"
#include "GUI/include/WindowRenderer.h"

namespace GUI {

class ListHeaderSegment;
class TabButton;

// The interfaces of renderers that do more for their widgets than drawing. All areas are relative
// to the window.

class EditboxWindowRenderer : public WindowRenderer {
public:
    explicit EditboxWindowRenderer(const String& name) : WindowRenderer(name, "Editbox") {}
    virtual size_t getTextIndexFromPosition(const Vector2& screenPoint) const = 0;
};

class MultiLineEditboxWindowRenderer : public WindowRenderer {
public:
    explicit MultiLineEditboxWindowRenderer(const String& name)
        : WindowRenderer(name, "MultiLineEditbox") {}
    virtual Rect getTextRenderArea() const = 0;

protected:
    // The text of the edit box has to end with a line break. This adds a missing one.
    void onLookNFeelAssigned() override;
};

class RichEditboxWindowRenderer : public WindowRenderer {
public:
    explicit RichEditboxWindowRenderer(const String& name) : WindowRenderer(name, "RichEditbox") {}
    virtual Rect getTextRenderArea() const = 0;
    virtual void FixStartDrawLineIdx() = 0;  // tells the renderer that lines may have moved
    // By how many pixels the text of an editable single-line box is shifted, to keep the carat in
    // sight; negative: to the left. 0 in other boxes.
    virtual float GetLastTestOffest() const = 0;
};

class ItemEntryWindowRenderer : public WindowRenderer {
public:
    explicit ItemEntryWindowRenderer(const String& name) : WindowRenderer(name, "ItemEntry") {}
    virtual Size getItemPixelSize() const = 0;
};

class ItemListBaseWindowRenderer : public WindowRenderer {
public:
    explicit ItemListBaseWindowRenderer(const String& name)
        : WindowRenderer(name, "ItemListBase") {}
    virtual Rect getItemRenderArea() const = 0;
};

class ListboxWindowRenderer : public WindowRenderer {
public:
    explicit ListboxWindowRenderer(const String& name) : WindowRenderer(name, "Listbox") {}
    virtual Rect getListRenderArea() const = 0;
};

class MultiColumnListWindowRenderer : public WindowRenderer {
public:
    explicit MultiColumnListWindowRenderer(const String& name)
        : WindowRenderer(name, "MultiColumnList") {}
    virtual Rect getListRenderArea() const = 0;
};

class ListHeaderWindowRenderer : public WindowRenderer {
public:
    explicit ListHeaderWindowRenderer(const String& name) : WindowRenderer(name, "ListHeader") {}
    virtual ListHeaderSegment* createNewSegment(const String& name) const = 0;
    virtual void destroyListSegment(ListHeaderSegment* segment) const = 0;
};

class ScrollablePaneWindowRenderer : public WindowRenderer {
public:
    explicit ScrollablePaneWindowRenderer(const String& name)
        : WindowRenderer(name, "ScrollablePane") {}
    virtual Rect getViewableArea() const = 0;
};

class ScrollbarWindowRenderer : public WindowRenderer {
public:
    explicit ScrollbarWindowRenderer(const String& name) : WindowRenderer(name, "Scrollbar") {}
    virtual void updateThumb() = 0;
    virtual float getValueFromThumb() const = 0;
    // The direction in which a tap at this point changes the value: -1 or 1, or 0 on the thumb.
    virtual float getAdjustDirectionFromPoint(const Vector2& screenPoint) const = 0;
    virtual bool isThumbOnEnd() const = 0;
};

class SliderWindowRenderer : public WindowRenderer {
public:
    explicit SliderWindowRenderer(const String& name) : WindowRenderer(name, "Slider") {}
    virtual void updateThumb() = 0;
    virtual float getValueFromThumb() const = 0;
    // The direction in which a tap at this point changes the value: -1 or 1, or 0 on the thumb.
    virtual float getAdjustDirectionFromPoint(const Vector2& screenPoint) const = 0;
};

class TabControlWindowRenderer : public WindowRenderer {
public:
    explicit TabControlWindowRenderer(const String& name) : WindowRenderer(name, "TabControl") {}
    virtual TabButton* createTabButton(const String& name) const = 0;
};

class TooltipWindowRenderer : public WindowRenderer {
public:
    explicit TooltipWindowRenderer(const String& name) : WindowRenderer(name, "Tooltip") {}
    virtual Size getTextSize() const = 0;  // includes the margins around the text
};

class CompnentTipWindowRenderer : public WindowRenderer {
public:
    explicit CompnentTipWindowRenderer(const String& name) : WindowRenderer(name, "CompnentTip") {}
    virtual Size getTextSize() const = 0;
};

}  // namespace GUI
