#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

class CNormalHeroUnit;

// Lets the player pick up to five helpers against the raid boss, in an order. No control opens the
// dialog.
class CZhanmofriendDlg : public CSingletonDialog<CZhanmofriendDlg> {
public:
    struct Helper {
        int64_t roleId = 0;
        std::wstring name;
        int level = 0;
        int heroId = 0;
        int color = 1;
    };
    static constexpr int FromRaidBoss = 1;  // value of m_iEnterWay

    GUI::String GetLayoutFileName() const override { return "zhanmofriend.layout"; }

    void ShowHelpers(const std::vector<Helper>& helpers);
    // The ids of the chosen helpers, in the order in which the player chose them.
    const std::vector<int64_t>& GetSelected() const { return m_selected; }

protected:
    void OnCreate() override;

private:
    friend class CNormalHeroUnit;

    void HandleCheck(CNormalHeroUnit& row);
    void RefreshSelection();
    void HandleUpdate();
    void HandleReturn();

    ItemUnitPane m_rows;
    std::vector<int64_t> m_selected;
};
