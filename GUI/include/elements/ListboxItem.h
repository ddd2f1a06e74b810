#pragma once

#include "GUI/include/elements/RowItem.h"

namespace GUI {

// A row of a list box, or a cell of a multi-column list. Sorting compares the IDs of these items,
// not their texts.
class ListboxItem : public RowItem {
public:
    static constexpr const char* TypeName = "ListboxItem";

    using RowItem::RowItem;

    virtual Size getPixelSize() const = 0;
    virtual void draw(GeometryBuffer& buffer, const Rect& target, float alpha, const Rect* clipper,
                      bool drawSelection) const = 0;
    virtual bool isTextItem() const { return false; }
    virtual bool operator<(const ListboxItem& other) const { return getID() < other.getID(); }
    virtual bool operator>(const ListboxItem& other) const { return getID() > other.getID(); }

    // In a list box, a flashing row fades in and out until StopFlash() is called.
    bool isFlashing() const { return d_flashing; }
    float getFlashTime() const { return d_flashTime; }
    void StartFlash() { d_flashing = true; }
    void StopFlash() { d_flashing = false, d_flashTime = 0; }
    bool Updata(float elapsed);  // true while the row is flashing

    // Whether the text is centred horizontally, as in the cells of a multi-column list.
    bool isCentred() const { return d_centred; }
    void setOwnerWindow(Window* owner, bool centre = false) {
        RowItem::setOwnerWindow(owner);
        d_centred |= centre;
    }

private:
    bool d_flashing = false;
    bool d_centred = false;
    float d_flashTime = 0;
};

inline bool ListboxItem::Updata(float elapsed) {
    if (d_flashing) d_flashTime += elapsed;
    return d_flashing;
}

// A row of text. In a list box, a bar is drawn behind the text when the row is selected or under
// the pointer. The constructor throws if the bar's images are missing.
class ListboxTextItem : public ListboxItem {
public:
    explicit ListboxTextItem(const String& text, uint32_t itemId = 0, void* itemData = nullptr,
                             const colour& textColour = DefaultTextColour, bool disabled = false,
                             bool autoDelete = true);

    Size getPixelSize() const override;
    void draw(GeometryBuffer& buffer, const Rect& target, float alpha, const Rect* clipper,
              bool drawSelection) const override;
    bool isTextItem() const override { return true; }
};

}  // namespace GUI
