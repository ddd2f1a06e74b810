#pragma once

#include <vector>

#include "GUI/include/Window.h"

namespace GUI {

class ItemCell;

// A grid of item cells, such as a bag. The table creates the cells, which overlap by one pixel. The
// arguments of "TableClick" and "TableDoubleClick" have the cell as their `window`.
class ItemTable : public Window {
public:
    static inline const String EventNamespace{"ItemTable"};
    static inline const String WidgetTypeName{"GUI/ItemTable"};
    static inline const String EventTableClick{"TableClick"};
    static inline const String EventTableDoubleClick{"TableDoubleClick"};

    ItemTable(const String& type, const String& name);

    // A change of either count replaces all cells by new ones.
    uint32_t GetRowCount() const { return d_rowCount; }
    uint32_t GetColCount() const { return d_columnCount; }
    void SetRowCount(uint32_t count);
    void SetColCount(uint32_t count);

    const std::vector<ItemCell*>& GetCells() const { return d_cells; }
    // GetCell(), GetCellAtPoint() and GetFirstSelectCell() return null if there is no such cell.
    ItemCell* GetCell(uint32_t index) const;
    Window* GetCellAtPoint(const Vector2& point) const { return getChildAtPosition(point); }
    ItemCell* GetFirstSelectCell() const;
    ItemCell* AddCell(uint32_t index);  // replaces an existing cell; null without columns
    void DestroyCell(uint32_t index);
    void DestroyAllCell();
    bool isMultiSelectEnabled() const { return d_multiSelect; }
    void setMultiSelectEnabled(bool setting) { d_multiSelect = setting; }

    void initialiseComponents() override;
    void onTableClick(MouseEventArgs& e) { fireEvent(EventTableClick, e, EventNamespace); }
    void onTableDoubleClick(MouseEventArgs& e) { fireEvent(EventTableDoubleClick, e); }

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "ItemTable" || Window::testClassName_impl(className);
    }
    int writeChildWindowsXML(XMLSerializer&) const override { return 0; }
    void onChildRemoved(WindowEventArgs& e) override;

private:
    std::vector<ItemCell*> d_cells;
    uint32_t d_rowCount = 0;
    uint32_t d_columnCount = 0;
    bool d_multiSelect = false;
};

}  // namespace GUI
