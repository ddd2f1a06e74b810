#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"

namespace GUI {

class GeometryBuffer;
class Image;
class Window;

// A row of a list box, or a cell of a multi-column list. The list deletes it only when it is
// auto-deleted; rows are ordered by their number, not by their text.
class ListboxItem {
public:
    static constexpr uint32_t DefaultSelectionColour = 0xFF4444AA;

    explicit ListboxItem(const String& text, uint32_t itemId = 0, void* itemData = nullptr,
                         bool disabled = false, bool autoDelete = true)
        : d_text(text),
          d_itemID(itemId),
          d_itemData(itemData),
          d_disabled(disabled),
          d_autoDelete(autoDelete) {}
    virtual ~ListboxItem() = default;
    ListboxItem(const ListboxItem&) = delete;
    ListboxItem& operator=(const ListboxItem&) = delete;

    const String& getText() const { return d_text; }
    const String& getTextVisual() const { return d_text; }
    virtual void setText(const String& text) { d_text = text; }
    const String& getTooltipText() const { return d_tooltipText; }
    void setTooltipText(const String& text) { d_tooltipText = text; }
    uint32_t getID() const { return d_itemID; }
    void setID(uint32_t id) { d_itemID = id; }
    void* getUserData() const { return d_itemData; }
    void setUserData(void* data) { d_itemData = data; }

    bool isSelected() const { return d_selected; }
    void setSelected(bool setting) { d_selected = setting; }
    bool isDisabled() const { return d_disabled; }
    void setDisabled(bool setting) { d_disabled = setting; }
    bool isAutoDeleted() const { return d_autoDelete; }
    void setAutoDeleted(bool setting) { d_autoDelete = setting; }
    bool isMouseOn() const { return d_mouseOn; }
    void setMouseOn(bool setting) { d_mouseOn = setting; }
    bool isFlashing() const { return d_flashing; }
    void setFlashing(bool setting) { d_flashing = setting; }
    float getFlashTime() const { return d_flashTime; }
    void setFlashTime(float seconds) { d_flashTime = seconds; }

    // The list that holds it: cleared when it lets the row go.
    Window* getOwnerWindow() const { return d_owner; }
    virtual void setOwnerWindow(Window* owner) { d_owner = owner; }

    const ColourRect& getSelectionColours() const { return d_selectCols; }
    void setSelectionColours(const ColourRect& colours) { d_selectCols = colours; }
    const Image* getSelectionBrushImage() const { return d_selectBrush; }
    void setSelectionBrushImage(const Image* image) { d_selectBrush = image; }
    void setSelectionBrushImage(const String& imageset, const String& image);

    virtual Size getPixelSize() const = 0;
    virtual void draw(GeometryBuffer& buffer, const Rect& target, float alpha, const Rect* clipper,
                      bool drawSelection) const = 0;
    virtual bool isTextItem() const { return false; }
    virtual bool operator<(const ListboxItem& other) const { return d_itemID < other.d_itemID; }
    virtual bool operator>(const ListboxItem& other) const { return d_itemID > other.d_itemID; }

protected:
    String d_text;
    String d_tooltipText;
    uint32_t d_itemID;
    void* d_itemData;
    bool d_selected = false;
    bool d_disabled;
    bool d_autoDelete;
    bool d_mouseOn = false;
    bool d_flashing = false;
    float d_flashTime = 0;
    Window* d_owner = nullptr;
    ColourRect d_selectCols{colour(DefaultSelectionColour)};
    const Image* d_selectBrush = nullptr;
};

}  // namespace GUI
