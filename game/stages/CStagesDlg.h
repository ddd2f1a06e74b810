#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ScrollablePane;
}
class StageItemUnit;

// The chapters of the campaign, the newest on top. One row at a time can be unfolded to show more.
class CStagesDlg : public CSingletonDialog<CStagesDlg> {
public:
    CStagesDlg();
    ~CStagesDlg() override;
    GUI::String GetLayoutFileName() const override { return "createcopy.layout"; }

    void InitData();
    void ShowItemUnitDetail(int64_t index);  // unfolds the row, or folds it
    void SetStageTop(int stageId);           // like ShowItemUnitDetail(), and scrolls to the row
    void Clear();

    void OnCreate() override;

private:
    GUI::ScrollablePane* m_pane = nullptr;
    std::vector<std::unique_ptr<StageItemUnit>> m_rows;
};
