/*
 * Keeps a hero's ID beside the images and lock inherited from ItemCellBase, and hands each mouse
 * press to the inherited click() under its own namespace.
 */
#pragma once

#include "GUI/include/elements/ItemCell.h"

namespace GUI {

// Bottom right is 2 here but 1 in ItemCellTextType, so the two enums' values are not
// interchangeable.
enum ItemCellGeneralTextType {
    ItemCellGeneralTextTopLeft,
    ItemCellGeneralTextBottomLeft,
    ItemCellGeneralTextBottomRight
};

// A slot that shows a hero.
class ItemCellGeneral : public ItemCellBase {
public:
    static inline const String EventNamespace{"ItemCellGeneral"};
    static inline const String WidgetTypeName{"GUI/ItemCellGeneral"};
    static inline const String EventCellClick{"TableClick"};

    ItemCellGeneral(const String& type, const String& name);

    int GetGeneralID() const { return d_generalID; }
    // Only stores the number; the picture is set separately.
    void SetGeneralID(int ID) { d_generalID = ID; }
    void Clear();  // keeps the text at the bottom left

    void onMouseButtonDown(MouseEventArgs& e) override { click(EventCellClick, EventNamespace, e); }

protected:
    bool testClassName_impl(const String& className) const override {
        // Skips the classes between this one and Window.
        return className == "ItemCellGeneral" || Window::testClassName_impl(className);
    }

private:
    int d_generalID = 0;
};

}  // namespace GUI
