#pragma once

#include <cstdint>
#include <optional>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

namespace dravel::gsp::task {
struct ChargeActivityView;
}

// The rewards for topping up, on a page of their own. Players reach them through CEventDlg.
class CLeijiChongzhiDlg : public CSingletonDialog<CLeijiChongzhiDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "leijichongzhi.layout"; }

    void onRefresLeijiItem(const dravel::gsp::task::ChargeActivityView& view);
    void onRefresLeijiTime();  // each frame, once it has a view
    void Refresh() {}

protected:
    void OnCreate() override;

private:
    ItemUnitPane m_pane;
    std::optional<int64_t> m_endTime;  // none before the first view
    Countdown m_deadline;
};
