/*
 * Places a list's rows in a scrollable pane, one page at a time. AddItemUnit() puts rows in
 * m_vecUnits, and RefreshPane() then loads and stacks them until m_iPlaced reaches the end of the
 * current page. m_iPlaced and m_fBottom belong together: the first says which row comes next, the
 * second where it goes, so Refill() resets both. The button's handler raises m_iPages and runs the
 * same RefreshPane(). A pane has to be set before rows are added.
 */
#include "game/shell/ui/ItemUnitPane.h"

#include <algorithm>

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "platform/Guard.h"

namespace {

// Beside a pane, its layout may have a window "<pane>/empty" that says why there is no row.
void ShowEmptyNote(const GUI::Window& pane, bool isEmpty) {
    const GUI::Window* const parent = pane.getParent();
    const GUI::String name = pane.getName() + "/empty";
    if (parent && parent->isChild(name)) parent->getChild(name)->setVisible(isEmpty);
}

}  // namespace

// --- Rows of a list

PaneItemUnit::PaneItemUnit(int64_t index, const GUI::String& layout, bool loadNow)
    : m_llIndex(index), m_strLayoutName(layout) {
    if (loadNow) PaneItemUnit::InitSelf();
}

void PaneItemUnit::InitSelf() {
    Load(m_strLayoutName, std::to_string(static_cast<int32_t>(m_llIndex)));
}

PaneShowMoreUnit::PaneShowMoreUnit(int64_t index, ItemUnitPane& owner)
    : PaneItemUnit(index, "showmore.layout", true), m_owner(owner) {
    On(Child("Button"), GUI::PushButton::EventClicked, &PaneShowMoreUnit::HandleButtonBtnClicked);
}

void PaneShowMoreUnit::HandleButtonBtnClicked() {
    m_owner.ShowNextPage();
}

// --- The list

void ItemUnitPane::SetPane(GUI::Window* pane) {
    m_pPane = pane;
    // The old pane's destruction must no longer unload rows that may by then belong to the new
    // one.
    m_paneDestruction.disconnect();
    if (pane && m_pShowMoreUnit && m_pShowMoreUnit->GetWindow())
        pane->addChildWindow(m_pShowMoreUnit->GetWindow());
    if (pane)
        m_paneDestruction = pane->subscribeEvent(GUI::Window::EventDestructionStarted,
                                                 {&ItemUnitPane::UnloadRows, this});
}

// Rows beyond the current page are not yet children of the pane, but some have their windows
// already. The pane does not destroy those windows, so they are unloaded here.
void ItemUnitPane::UnloadRows() {
    for (const std::unique_ptr<PaneItemUnit>& row : m_vecUnits) row->Unload();
}

void ItemUnitPane::Refill(const std::function<void()>& addRows) {
    const auto* const pane = dynamic_cast<GUI::ScrollablePane*>(m_pPane.get());
    // Read before the rows go, because the pane's content shrinks to nothing below. The position
    // is set again once the new rows are in place.
    const float position = pane ? pane->getVertScrollbar()->getScrollPosition() : 0;
    UnloadRows();
    // Refill() may run inside a handler of one of these rows, so they are handed to Retire() and
    // not destroyed here. The vector then holds null pointers, which UnloadRows() and
    // RefreshPane() would dereference, so it is cleared at once.
    for (std::unique_ptr<PaneItemUnit>& row : m_vecUnits) Retire(std::move(row));
    m_vecUnits.clear();
    m_iPlaced = 0;
    m_fBottom = 0;
    RefreshPane();
    addRows();
    if (pane) pane->getVertScrollbar()->setScrollPosition(position);
}

bool ItemUnitPane::AddItemUnit(std::unique_ptr<PaneItemUnit> row) {
    if (!row || !m_pPane) return false;
    if (m_bShowMore && !m_pShowMoreUnit) {
        m_pShowMoreUnit = std::make_unique<PaneShowMoreUnit>(m_iShowMoreIndex, *this);
        m_pPane->addChildWindow(m_pShowMoreUnit->GetWindow());
    }
    m_vecUnits.push_back(std::move(row));
    RefreshPane();
    return true;
}

void ItemUnitPane::RefreshPane() {
    if (!m_pPane) return;
    // With the default values the first page ends at row 13, and after two more pages the limit is
    // 13 + 2 * 7 = 27.
    const size_t page = m_iFirstPageCount + m_iPages * m_iPageStep;
    while (m_iPlaced < std::min(page, m_vecUnits.size())) {
        // The row counts as placed before it is loaded. One that fails is therefore not tried
        // again, and as Place() is skipped for it, it leaves no gap.
        PaneItemUnit& row = *m_vecUnits[m_iPlaced++];
        const bool loaded =
            row.GetWindow() || platform::guarded("a row of a list", [&row] { row.InitSelf(); });
        if (loaded && row.GetWindow())
            Place(row);
        else
            row.Unload();
    }
    ShowEmptyNote(*m_pPane.get(), m_vecUnits.empty());
    if (!m_pShowMoreUnit) return;
    m_pShowMoreUnit->GetWindow()->setVisible(m_iPlaced < m_vecUnits.size());
    m_pShowMoreUnit->GetWindow()->setPosition({{0, 0}, {0, m_fBottom}});
}

void ItemUnitPane::Place(PaneItemUnit& row) {
    GUI::Window& window = *row.GetWindow();
    m_pPane->addChildWindow(&window);
    // With m_fBottom 100, m_fSpace 4 and a row 50 high, the row starts at 96 and the new bottom is
    // 146. The first row starts at 0, without overlap.
    const float top = m_fBottom > 0 ? m_fBottom - m_fSpace : 0;
    window.setPosition({{0, 0}, {0, top}});
    m_fBottom = top + window.getPixelSize().d_height;
}

void ItemUnitPane::ShowNextPage() {
    ++m_iPages;
    RefreshPane();
}

void ItemUnitPane::ShowUpTo(size_t row) {
    // The bound on pages ends the loop when the row does not exist or there is no pane, since
    // m_iPlaced then never passes it.
    for (size_t pages = 0; pages <= row && m_iPlaced <= row; ++pages) ShowNextPage();
}

void ItemUnitPane::ScrollTo(size_t row) {
    ShowUpTo(row);
    // A row that failed to load has no window, and the list then stays where it is.
    const GUI::Window* const window = row < m_iPlaced ? m_vecUnits[row]->GetWindow() : nullptr;
    if (auto* const pane = dynamic_cast<GUI::ScrollablePane*>(m_pPane.get()); pane && window)
        pane->getVertScrollbar()->setScrollPosition(window->getYPosition().d_offset);
}

void ItemUnitPane::ClearPane() {
    if (const auto* const pane = dynamic_cast<GUI::ScrollablePane*>(m_pPane.get()))
        pane->getVertScrollbar()->Stop();
    m_iPages = 0;
    Refill([] {});
    // Refill() has just shown the note, as there are no rows. A cleared list is not yet known to
    // be empty, so the note is hidden again.
    if (m_pPane) ShowEmptyNote(*m_pPane.get(), false);
}
