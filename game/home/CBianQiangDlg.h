#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::attr {
struct SStronger;
}

// The checklist of ways to grow stronger, each with its shortcut, and the day's reward for all.
class CBianQiangDlg : public CSingletonDialog<CBianQiangDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "bianqiang.layout"; }

    void onRefreshSetFinishFlagState();  // no goal is ticked
    void Refresh() {}

    // Marks for news.
    void OnSetShowLianwuchang(bool shown);
    void OnSetShowSuibian(bool shown);
    void OnSetShowZhanmo(bool shown);
    void OnSetShowXuezhan(bool shown);
    void OnSetShowFuben(bool shown);

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void LightMarks();
    void ShowGoals(const dravel::gsp::attr::SStronger& message);
    void HandleLingqu();
};
