#pragma once

#include <cstdint>
#include <optional>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

namespace dravel::gsp::task {
struct ChargeActivityView;
}

// The rewards for topping up, in a dialog of their own. No control opens it: players find the
// rewards in CEventDlg.
class CLeijiChongzhiDlg : public CSingletonDialog<CLeijiChongzhiDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "leijichongzhi.layout"; }

    void onRefresLeijiItem(const dravel::gsp::task::ChargeActivityView& view);
    void onRefresLeijiTime();  // called each frame; does nothing until rewards have arrived
    void Refresh() {}

protected:
    void OnCreate() override;

private:
    ItemUnitPane m_pane;
    std::optional<int64_t> m_endTime;  // no value until the server has sent the rewards
    Countdown m_deadline;
};
