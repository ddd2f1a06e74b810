#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "game/shell/ui/CWindowHandler.h"

class ItemUnitPane;

// One row of a list: a small layout, loaded under a name prefix of its own, which is its index. Row
// classes derive from it, and find and fill their windows in InitSelf().
class PaneItemUnit : public CWindowHandler {
public:
    // A row that is loaded now fills its windows in its constructor, or lets its dialog do so.
    PaneItemUnit(int64_t index, const GUI::String& layout, bool loadNow = false);
    ~PaneItemUnit() override { Unload(); }

    virtual void InitSelf();  // loads the window, when the row comes into the page without one
    int64_t GetIndex() const { return m_llIndex; }
    virtual GUI::String GetLayoutFileName() const { return "override layout for yourself"; }

private:
    int64_t m_llIndex;
    GUI::String m_strLayoutName;
};

// The last row, which reveals the next page.
class PaneShowMoreUnit : public PaneItemUnit {
public:
    PaneShowMoreUnit(int64_t index, ItemUnitPane& owner);

private:
    void HandleButtonBtnClicked();

    ItemUnitPane& m_owner;
};

// A list in a scrollable pane, shown page by page; rows beyond the page wait. A dialog keeps it as
// a member, points it at a pane of its layout, and fills it whenever its data changes. A row's own
// handler may do so too.
//
//     m_list.Fill<CMailitem>(m_letters, deleter);
class ItemUnitPane {
public:
    ItemUnitPane() = default;
    ~ItemUnitPane() { ClearPane(); }
    ItemUnitPane(const ItemUnitPane&) = delete;
    ItemUnitPane& operator=(const ItemUnitPane&) = delete;

    void SetPane(GUI::Window* pane);
    // Makes a Row(number, entry, more...) for each entry, in place of the former rows. Pages and
    // scroll position stay; a list that begins anew, such as another tab, calls ClearPane() first.
    // Only a list that was filled with nothing says that it is empty.
    template <class Row, class Entries, class... More>
    void Fill(const Entries& entries, More&&... more) {
        Refill([&] {
            for (const auto& entry : entries)
                AddItemUnit(std::make_unique<Row>(m_vecUnits.size(), entry, more...));
        });
    }
    // The same with rows of several kinds, which the function adds.
    void Refill(const std::function<void()>& addRows);
    bool AddItemUnit(std::unique_ptr<PaneItemUnit> row);  // false without a pane
    void RefreshPane();                                   // loads and places what the page holds
    void ClearPane();
    void ShowNextPage();
    void ShowUpTo(size_t row);  // its page too
    void ScrollTo(size_t row);  // which then begins the view, unless the list ends before
    const std::vector<std::unique_ptr<PaneItemUnit>>& GetUnits() const { return m_vecUnits; }

    // Set before the first row.
    bool m_bShowMore = true;
    int m_iFirstPageCount = 13;
    int m_iPageStep = 7;
    int m_iShowMoreIndex = 0;
    float m_fSpace = 0;  // how much a row overlaps the one above it

private:
    void Place(PaneItemUnit& row);
    void UnloadRows();

    GUI::WindowRef<> m_pPane;
    GUI::Event::ScopedConnection m_paneDestruction;
    std::vector<std::unique_ptr<PaneItemUnit>> m_vecUnits;
    std::unique_ptr<PaneShowMoreUnit> m_pShowMoreUnit;
    size_t m_iPlaced = 0;  // rows that have been loaded, or found to be broken
    int m_iPages = 0;      // beyond the first
    float m_fBottom = 0;   // of the last row
};
