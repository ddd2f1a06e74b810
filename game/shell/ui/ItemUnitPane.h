#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "game/shell/ui/CWindowHandler.h"

class ItemUnitPane;

// One row of a list: a small layout. The names of its windows usually begin with the row's index.
// Row classes derive from this one. They fill their windows in InitSelf() or, with `loadNow`, in
// their constructor.
class PaneItemUnit : public CWindowHandler {
public:
    // With `loadNow`, the windows exist at once.
    PaneItemUnit(int64_t index, const GUI::String& layout, bool loadNow = false);
    ~PaneItemUnit() override { Unload(); }

    // Loads the row's window. Called when the row is to be shown and has no window yet.
    virtual void InitSelf();
    int64_t GetIndex() const { return m_llIndex; }
    virtual GUI::String GetLayoutFileName() const { return "override layout for yourself"; }

private:
    int64_t m_llIndex;
    GUI::String m_strLayoutName;
};

// The last row, a button that shows the next page.
class PaneShowMoreUnit : public PaneItemUnit {
public:
    PaneShowMoreUnit(int64_t index, ItemUnitPane& owner);

private:
    void HandleButtonBtnClicked();

    ItemUnitPane& m_owner;
};

// A list in a scrollable pane, shown page by page. Rows beyond the current page are not shown yet.
// A dialog keeps the list as a member, gives it a pane of its layout, and fills it whenever its
// data changes. Even the handler of a row may do so.
//
//     m_list.Fill<CMailitem>(m_letters, deleter);
class ItemUnitPane {
public:
    ItemUnitPane() = default;
    ~ItemUnitPane() { ClearPane(); }
    ItemUnitPane(const ItemUnitPane&) = delete;
    ItemUnitPane& operator=(const ItemUnitPane&) = delete;

    void SetPane(GUI::Window* pane);
    // Replaces all rows: each entry gets a Row(index, entry, more...). Keeps the scroll position
    // and the number of pages. To show a different list, such as that of another tab, call
    // ClearPane() first, which resets both. Without entries, the layout's note about an empty list
    // appears.
    template <class Row, class Entries, class... More>
    void Fill(const Entries& entries, More&&... more) {
        Refill([&] {
            for (const auto& entry : entries)
                AddItemUnit(std::make_unique<Row>(m_vecUnits.size(), entry, more...));
        });
    }
    // Like Fill(), for rows of several kinds: replaces all rows by those that `addRows` adds.
    void Refill(const std::function<void()>& addRows);
    bool AddItemUnit(std::unique_ptr<PaneItemUnit> row);  // false without a pane
    void RefreshPane();  // loads and places the rows of the pages that are shown
    void ClearPane();
    void ShowNextPage();
    void ShowUpTo(size_t row);  // shows all pages up to the one with this row
    void ScrollTo(size_t row);  // brings the row to the top, or as near as the list's end allows
    const std::vector<std::unique_ptr<PaneItemUnit>>& GetUnits() const { return m_vecUnits; }

    // To be set before the rows are added.
    bool m_bShowMore = true;
    int m_iFirstPageCount = 13;
    int m_iPageStep = 7;
    int m_iShowMoreIndex = 0;
    float m_fSpace = 0;  // pixels by which a row overlaps the one above it

private:
    void Place(PaneItemUnit& row);
    void UnloadRows();

    GUI::WindowRef<> m_pPane;
    GUI::Event::ScopedConnection m_paneDestruction;
    std::vector<std::unique_ptr<PaneItemUnit>> m_vecUnits;
    std::unique_ptr<PaneShowMoreUnit> m_pShowMoreUnit;
    size_t m_iPlaced = 0;  // rows that have been placed in the pane, or found to be broken
    int m_iPages = 0;      // pages that are shown beyond the first
    float m_fBottom = 0;   // lower edge of the last placed row
};
