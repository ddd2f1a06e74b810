#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

class CNormalHeroUnit;

// Picks up to five helpers against the raid boss, in an order. No control opens it.
class CZhanmofriendDlg : public CSingletonDialog<CZhanmofriendDlg> {
public:
    struct Helper {
        int64_t roleId = 0;
        std::wstring name;
        int level = 0;
        int heroId = 0;
        int color = 1;
    };
    static constexpr int FromRaidBoss = 1;  // an enter way

    GUI::String GetLayoutFileName() const override { return "zhanmofriend.layout"; }

    void ShowHelpers(const std::vector<Helper>& helpers);
    const std::vector<int64_t>& GetSelected() const { return m_selected; }  // as they were picked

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
