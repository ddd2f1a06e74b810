#pragma once

#include <array>

#include "game/heroes/HeroViews.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

namespace GUI {
class GroupButton;
}

// The role's heroes, its souls, and the shop in which the player pays with souls. The list is
// filled over several frames.
class CHeroDlg : public CSingletonDialog<CHeroDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "military.layout"; }

    void InitData();  // shows the heroes
    void ShowSoulTab();
    void SetScrollablePaneByKey(int key);  // scrolls to the row with this key, if it exists yet
    void RefreshSoulNum();
    void run();
    void HandleCreateEffectEnd();

protected:
    void OnCreate() override;

private:
    enum Tab { Heroes, Souls, Exchange, TabCount };

    void HandleSelectHeroType(const GUI::WindowEventArgs& e);
    bool BeginTab(Tab tab);  // empties the list, or returns false if another tab is selected
    void InitHeroTab();
    void InitSoulTab();
    void InitExchangeTab();
    void HandleClickSale();

    std::array<GUI::GroupButton*, TabCount> m_tabs{};
    ItemUnitPane m_list;
    RowQueue m_waiting;
};
