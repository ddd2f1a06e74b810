#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

namespace GUI {
class ScrollablePane;
}
namespace dravel::gsp::stage {
struct SRefreshStage;
struct SRefreshStageBattle;
}  // namespace dravel::gsp::stage
class CStageInfo;
class StageBattleUnit;

// One stage of the campaign as a road, with a row for each battle that the role has reached, the
// newest on top. The one to be fought next blinks.
class CStageInfoDlg : public CSingletonDialog<CStageInfoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "createcopylevel.layout"; }

    static void ShowLastStage();  // of the last battle, or else the role's current one

    void InitData(int stageId);
    void RefreshData();
    void RefreshPanePos();
    void SavePanePos() const;
    void onRefreshEffect();
    void Clear() { m_rows.ClearPane(); }

    // For the rows and their details.
    void OnRowChosen(int index);
    bool PassRow(int index) const;  // tells the player why its battle cannot be fought

    void OnCreate() override;

    // Where the last battle was started. Places are fractions of the list.
    static inline int m_nLastStageID = -1;
    static inline int m_nLastBattleId = -1;
    static inline float m_fLastPos = 0;
    static inline float m_fPanePos = 0;  // at the next rebuild; 0: the battles decide

private:
    static constexpr int NoRow = -1;

    void DestroyDialog() override;
    StageBattleUnit* Row(int index) const;  // null for none
    int RowCount() const { return int(m_rows.GetUnits().size()); }
    void Scroll(const CStageInfo& stage);
    void ChooseBlinkingRow(const CStageInfo& stage);

    void OnStageRefreshed(const dravel::gsp::stage::SRefreshStage& message);
    void OnBattleRefreshed(const dravel::gsp::stage::SRefreshStageBattle& message);
    void HandleCreateEffectEnd();
    void HandleReturnBtnClicked();
    void HandleNextGuanKaBtnClicked();
    void HandleClearAnce();
    void HandleTiliBtnClicked();

    bool m_isOpening = true;  // its opener will name the stage, not the page that it selects
    int m_stageId = 0;
    GUI::ScrollablePane* m_pane = nullptr;
    ItemUnitPane m_rows;
    int m_blinkingRow = NoRow;  // outlasts a rebuild
    bool m_isBrightening = false;
};
