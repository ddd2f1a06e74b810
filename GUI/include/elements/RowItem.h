#pragma once

#include <utility>

#include "GUI/include/ColourRect.h"
#include "GUI/include/RenderedString.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class Font;
class GeometryBuffer;
class Image;
struct Rect;
class Window;

// Base class of the rows that are not windows, but are drawn by their list or tree. When a list
// removes a row, or is itself destroyed, it deletes the row, unless isAutoDeleted() is false. A row
// that is destroyed leaves its list.
class RowItem {
public:
    static constexpr bool HasChildren = false;
    static constexpr uint32_t DefaultSelectionColour = 0xFF4444AA;
    static constexpr uint32_t DefaultTextColour = 0xFFFFFFFF;

    explicit RowItem(const String& text, uint32_t itemId = 0, void* itemData = nullptr,
                     bool disabled = false, bool autoDelete = true)
        : d_text(text),
          d_itemID(itemId),
          d_itemData(itemData),
          d_disabled(disabled),
          d_autoDelete(autoDelete) {}
    virtual ~RowItem();
    RowItem(const RowItem&) = delete;
    RowItem& operator=(const RowItem&) = delete;

    uint32_t getID() const { return d_itemID; }
    void setID(uint32_t id) { d_itemID = id; }
    void* getUserData() const { return d_itemData; }
    void setUserData(void* data) { d_itemData = data; }
    const String& getTooltipText() const { return d_tooltipText; }
    void setTooltipText(const String& text) { d_tooltipText = text; }

    bool isSelected() const { return d_selected; }
    void setSelected(bool setting) { d_selected = setting; }
    bool isDisabled() const { return d_disabled; }  // some lists ignore taps on a disabled row
    void setDisabled(bool setting) { d_disabled = setting; }
    bool isMouseOn() const { return d_mouseOn; }
    // Returns whether the value has changed.
    bool SetMouseOn(bool setting) { return std::exchange(d_mouseOn, setting) != setting; }
    bool isAutoDeleted() const { return d_autoDelete; }
    void setAutoDeleted(bool setting) { d_autoDelete = setting; }

    // The list that holds the row. A row has to leave its list before another list can take it.
    Window* getOwnerWindow() const { return d_owner; }
    void setOwnerWindow(Window* owner) { d_owner = owner; }
    bool isTaken() const { return d_owner; }

    // --- Text. Without a font of its own, the row uses the font of its list.
    const String& getText() const { return d_text; }
    const String& getTextVisual() const { return d_text; }
    virtual void setText(const String& text);
    Font* getFont() const;
    void setFont(Font* font);
    void setFont(const String& name);
    const ColourRect& getTextColours() const { return d_textColours; }
    void setTextColours(const ColourRect& colours);

    const ColourRect& getSelectionColours() const { return d_selectionColours; }
    void setSelectionColours(const ColourRect& colours) { d_selectionColours = colours; }
    const Image* getSelectionBrushImage() const { return d_selectionBrush; }
    void setSelectionBrushImage(const Image* image) { d_selectionBrush = image; }
    void setSelectionBrushImage(const String& imageset, const String& image);

    // These multiply the alpha of each colour by a factor.
    static ColourRect getModulateAlphaColourRect(ColourRect colours, float alpha) {
        colours.modulateAlpha(alpha);
        return colours;
    }
    static colour calculateModulatedAlphaColour(const colour& one, float alpha) {
        return getModulateAlphaColourRect(one, alpha).d_top_left;
    }

protected:
    const RenderedString& getRenderedText() const;
    Size getTextSize() const;  // zero without a font
    void drawText(GeometryBuffer& buffer, const Vector2& position, float alpha,
                  const Rect* clip) const;

private:
    void textChanged();

    String d_text;
    String d_tooltipText;
    uint32_t d_itemID;
    void* d_itemData;
    bool d_selected = false;
    bool d_disabled;
    bool d_autoDelete;
    bool d_mouseOn = false;
    Window* d_owner = nullptr;
    Font* d_font = nullptr;
    ColourRect d_textColours{colour(DefaultTextColour)};
    ColourRect d_selectionColours{colour(DefaultSelectionColour)};
    const Image* d_selectionBrush = nullptr;

    mutable RenderedString d_renderedText;
    // The font with which d_renderedText was made. Null: d_renderedText has to be made anew.
    mutable const Font* d_renderedFont = nullptr;
};

}  // namespace GUI
