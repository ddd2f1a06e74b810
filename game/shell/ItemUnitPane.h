#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "GUI/include/Event.h"
#include "GUI/include/String.h"

namespace GUI {
class Window;
}

class ItemUnitPane;

// One row of a list: a small layout, loaded under a name prefix of its own, which is its index. Row
// classes derive from it, find their windows with Child() and fill them in InitSelf().
class PaneItemUnit {
public:
    PaneItemUnit(int64_t index, const GUI::String& layout, bool loadNow = false);
    virtual ~PaneItemUnit();
    PaneItemUnit(const PaneItemUnit&) = delete;
    PaneItemUnit& operator=(const PaneItemUnit&) = delete;

    virtual void InitSelf();  // loads the window, when the row comes into the page
    int64_t GetIndex() const { return m_llIndex; }
    GUI::Window* GetWindow() const { return m_pWindow; }

protected:
    GUI::String Prefix() const;  // of the names of the row's windows
    GUI::Window* Child(const GUI::String& name) const;
    template <class T> T* Child(const GUI::String& name) const {
        return static_cast<T*>(Child(name));
    }

    int64_t m_llIndex;
    GUI::Window* m_pWindow = nullptr;
    GUI::String m_strLayoutName;
};

// The last row, which reveals the next page.
class PaneShowMoreUnit : public PaneItemUnit {
public:
    PaneShowMoreUnit(int64_t index, ItemUnitPane& owner);

private:
    bool HandleButtonBtnClicked(const GUI::EventArgs& e);

    ItemUnitPane& m_owner;
};

// A list in a scrollable pane, shown page by page. A dialog keeps it as a member, points it at a
// pane of its layout and adds rows as data arrives; rows beyond the page have no windows yet.
class ItemUnitPane {
public:
    ItemUnitPane() = default;
    ~ItemUnitPane();
    ItemUnitPane(const ItemUnitPane&) = delete;
    ItemUnitPane& operator=(const ItemUnitPane&) = delete;

    void SetPane(GUI::Window* pane) { m_pPane = pane; }
    bool AddItemUnit(std::unique_ptr<PaneItemUnit> row);  // false without a pane
    void RefreshPane();
    void ClearPane();
    void ShowNextPage();
    const std::vector<std::unique_ptr<PaneItemUnit>>& GetUnits() const { return m_vecUnits; }

    // Set before the first row.
    bool m_bShowMore = true;
    int m_iFirstPageCount = 13;
    int m_iPageStep = 7;
    int m_iShowMoreIndex = 0;
    float m_fSpace = 0;  // how much a row overlaps the one above it

private:
    GUI::Window* m_pPane = nullptr;
    std::vector<std::unique_ptr<PaneItemUnit>> m_vecUnits;
    std::unique_ptr<PaneShowMoreUnit> m_pShowMoreUnit;
    size_t m_iShowCount = 0;     // rows that have been laid out
    size_t m_iMaxShowCount = 0;  // rows that may be; 0 until the first
};
