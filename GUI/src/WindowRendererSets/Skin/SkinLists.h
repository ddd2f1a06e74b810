#pragma once
// The renderers of lists. The look defines the area in which the rows lie.
#include "GUI/include/elements/ItemListbox.h"
#include "GUI/include/elements/Listbox.h"
#include "GUI/include/elements/MultiColumnList.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/src/elements/ImageBar.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRenderer.h"

namespace GUI {

class SkinListbox : public SkinRenderer<Listbox, ListboxWindowRenderer> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
    Rect getListRenderArea() const override;
};

class SkinItemListbox : public ContentRenderer<ItemListbox, ItemListBaseWindowRenderer> {
public:
    using ContentRenderer::ContentRenderer;
    Rect getItemRenderArea() const override;

protected:
    Rect getContentArea() const override { return getItemRenderArea(); }
};

class SkinItemEntry : public SkinRenderer<ItemEntry, ItemEntryWindowRenderer> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override;
    Size getItemPixelSize() const override;
};

class SkinMultiColumnList : public SkinRenderer<MultiColumnList, MultiColumnListWindowRenderer> {
public:
    // Throws if an image for the background of rows is missing.
    explicit SkinMultiColumnList(const String& name);
    void render() override;
    Rect getListRenderArea() const override;

private:
    void drawRow(size_t row, const Vector2& position, float height, const Rect& area);
    void drawBrush(const BarImages& images, float top, const Rect& area);

    // Whether the current render() has already drawn a selected row. Further selected rows get no
    // background.
    bool d_selectionDrawn = false;
};

// The look defines the type of the windows that are the column headings.
class SkinListHeader : public SkinRenderer<ListHeader, ListHeaderWindowRenderer> {
public:
    explicit SkinListHeader(const String& name);

    const String& getSegmentWidgetType() const { return d_segmentWidgetType; }
    void setSegmentWidgetType(const String& type) { d_segmentWidgetType = type; }

    ListHeaderSegment* createNewSegment(const String& name) const override;
    void destroyListSegment(ListHeaderSegment* segment) const override;

private:
    String d_segmentWidgetType;
};

class SkinListHeaderSegment : public SkinRenderer<ListHeaderSegment> {
public:
    using SkinRenderer::SkinRenderer;
    void render() override { drawState(widget(), {"Normal"}); }
};

}  // namespace GUI
