#pragma once

#include "GUI/include/elements/PictureCell.h"

namespace GUI {

class ItemTable;

// Base class of the cells for items, heroes and the like.
class ItemCellBase : public PictureCell {
public:
    int GetCellIndex() const { return d_cellIndex; }  // index in its ItemTable; -1 outside a table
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
    void SetLockState(bool setting);  // unlocking removes the background image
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

// Shows a picture, such as the icon of an item or a hero. If the cell is in an ItemTable, the table
// fires "TableClick" and "TableDoubleClick" instead of the cell.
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

    // In a table without multi-selection, selecting a cell deselects the one that was selected
    // before.
    void SetSelected(bool setting) override;
    using ItemCellBase::SetEquipColorImage;
    void SetEquipColorImage(const String& imageset, const String& image);
    void Clear();

    // The country, from 1 to 6, decides which imageset has the frames that show an item's quality.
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
