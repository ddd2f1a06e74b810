#pragma once

#include "GUI/include/elements/PictureCell.h"

namespace GUI {

class ItemTable;

// What cells of items and of heroes have in common.
class ItemCellBase : public PictureCell {
public:
    int GetCellIndex() const { return d_cellIndex; }  // in its item table; -1 for a free cell
    void SetCellIndex(int index) { d_cellIndex = index; }

    const Image* GetEquipColorImage() const { return d_equipColourImage; }
    void SetEquipColorImage(const Image* image) { change(d_equipColourImage, image); }
    void SetEquipColorImage(const String& imageset, const String& image);
    const Image* GetCornerImage() const { return d_cornerImage; }
    void SetCornerImage(const Image* image) { change(d_cornerImage, image); }
    void SetCornerImage(const String& imageset, const String& image);
    bool isImageAutoScaled() const { return d_imageAutoScale; }
    void SetImageAutoScale(bool setting) { change(d_imageAutoScale, setting); }

    bool isLocked() const { return d_locked; }
    void SetLockState(bool setting);  // unlocking takes the background image away
    void SetMutiSelected(bool setting) { PictureCell::SetSelected(setting); }
    void deselectOtherCellInTable();

protected:
    using PictureCell::PictureCell;

private:
    int d_cellIndex = -1;
    const Image* d_equipColourImage = nullptr;
    const Image* d_cornerImage = nullptr;
    bool d_imageAutoScale = false;
    bool d_locked = false;
};

enum ItemCellTextType { ItemCellTextTopLeft, ItemCellTextBottomRight };

// The icon of an item, a piece of equipment or a hero, as most dialogs show it. In an item table,
// the table tells of its clicks. Taps also come as the window's "MouseClick".
class ItemCell : public ItemCellBase {
public:
    static inline const String EventNamespace{"ItemCell"};
    static inline const String WidgetTypeName{"GUI/ItemCell"};
    static inline const String EventCellClick{"TableClick"};
    static inline const String EventCellDoubleClick{"TableDoubleClick"};
    static inline const String EventLockCellClick{"LockCellClick"};
    static inline const String EventCellLongPressBegan{"LongPressBegan"};
    static inline const String EventCellLongPressMove{"LongPressMove"};
    static inline const String EventCellLongPressEnded{"LongPressEnd"};

    ItemCell(const String& type, const String& name);

    void SetSelected(bool setting) override;  // in a table, instead of the cell selected before
    using ItemCellBase::SetEquipColorImage;
    void SetEquipColorImage(const String& imageset, const String& image);
    void Clear();

    // Each pair of countries has quality frames of its own. The game sets the one of the player's
    // role; 0 is none.
    static void SetCountry(int country) { d_country = country; }

    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseDoubleClicked(MouseEventArgs& e) override;
    bool onLongPress(Gesture::GUIGestureRecognizer* recognizer) override;

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "ItemCell" || Window::testClassName_impl(className);
    }

private:
    bool beginPress(EventArgs& e);  // false when the cell is locked
    void tellOf(MouseEventArgs& e, const String& event,
                void (ItemTable::*tableHandler)(MouseEventArgs&));

    static const std::vector<TextPlace> TextPlaces;
    static inline int d_country = 0;
};

}  // namespace GUI
