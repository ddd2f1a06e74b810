#include "GUI/include/elements/ItemTable.h"

#include <algorithm>
#include <utility>

#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/CreateWindowOf.h"

namespace GUI {

namespace {

MemberProperty<&ItemTable::GetRowCount, &ItemTable::SetRowCount> rowCount("RowCount", "3");
MemberProperty<&ItemTable::GetColCount, &ItemTable::SetColCount> colCount("ColCount", "3");

template <class Test> ItemCell* findCell(const std::vector<ItemCell*>& cells, Test test) {
    const auto found = std::find_if(cells.begin(), cells.end(), test);
    return found == cells.end() ? nullptr : *found;
}

}  // namespace

ItemTable::ItemTable(const String& type, const String& name) : Window(type, name) {
    addProperties({&rowCount, &colCount});
}

void ItemTable::SetRowCount(uint32_t count) {
    if (count == d_rowCount) return;
    d_rowCount = count;
    initialiseComponents();
    invalidate(true);
}

void ItemTable::SetColCount(uint32_t count) {
    if (count == d_columnCount) return;
    d_columnCount = count;
    initialiseComponents();
    invalidate(true);
}

void ItemTable::initialiseComponents() {
    constexpr uint64_t MostCells = 10000;
    DestroyAllCell();
    const uint64_t count = uint64_t{d_rowCount} * d_columnCount;
    if (count > MostCells)
        return logLine(Errors, "ItemTable::initialiseComponents - '", getName(),
                       "' cannot have so many cells: ", std::to_string(count));
    for (uint32_t i = 0; i < count; ++i) AddCell(i);
}

ItemCell* ItemTable::GetCell(uint32_t index) const {
    return findCell(d_cells, [index](const ItemCell* cell) {
        return static_cast<uint32_t>(cell->GetCellIndex()) == index;
    });
}

ItemCell* ItemTable::GetFirstSelectCell() const {
    return findCell(d_cells, [](const ItemCell* cell) { return cell->isSelected(); });
}

ItemCell* ItemTable::AddCell(uint32_t index) {
    constexpr float Side = 77, Pitch = Side - 1;
    if (d_columnCount == 0) return nullptr;
    const UVector2 place({0, Pitch * (index % d_columnCount)},
                         {0, Pitch * (index / d_columnCount)});
    DestroyCell(index);

    auto* const cell = createWindowOf<ItemCell>("GameLook/ItemCell",
                                                getName() + "_ItemCell_" + std::to_string(index));
    if (!cell) return nullptr;
    cell->SetCellIndex(index);
    cell->setArea(place, {{0, Side}, {0, Side}});
    addChildWindow(cell);
    d_cells.push_back(cell);
    return cell;
}

void ItemTable::DestroyCell(uint32_t index) {
    WindowManager::getSingleton().destroyWindow(GetCell(index));
}

void ItemTable::DestroyAllCell() {
    for (ItemCell* cell : std::exchange(d_cells, {}))
        WindowManager::getSingleton().destroyWindow(cell);
}

// Forgets a cell when it is removed, by DestroyCell() or directly.
void ItemTable::onChildRemoved(WindowEventArgs& e) {
    d_cells.erase(std::remove(d_cells.begin(), d_cells.end(), e.window), d_cells.end());
    Window::onChildRemoved(e);
}

}  // namespace GUI
