#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp::attr {
struct SStronger;
}

// The checklist of ways to grow stronger, with a shortcut to each, and the day's reward for
// completing them all.
class CBianQiangDlg : public CSingletonDialog<CBianQiangDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "bianqiang.layout"; }

    void onRefreshSetFinishFlagState();  // hides the check marks of all goals
    void Refresh() {}

    // These show or hide the marks for news.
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
