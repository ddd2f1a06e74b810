#pragma once

#include <array>
#include <memory>
#include <vector>

#include "game/home/shared/MainPackItemUnit.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ScrollablePane;
}

// Lists the items of the backpack, or the shop's offers for gold.
class CMainPackDlg : public CSingletonDialog<CMainPackDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "mainpack.layout"; }

    enum Page { Items = 1, Shop };

    void InitData(int page);
    void Refresh();  // keeps the scroll position
    void RefreshPackItems();
    void RefreshShopItems();
    void SetScrollablePaneByItemKey(int key);

protected:
    void OnCreate() override;

private:
    struct Row {
        std::unique_ptr<MainPackItemUnit> unit;
        std::array<int, 4> shows{};  // page, key, id and count

        void Remove();
    };

    template <class Thing> void ShowRows(const std::vector<Thing*>& things);
    void StartGuide();

    GUI::ScrollablePane* m_pList = nullptr;
    std::vector<Row> m_vecRows;
    int m_iPage = 0;
};
