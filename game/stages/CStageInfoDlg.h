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

// One stage of the campaign, drawn as a road. It has a row for each battle that the role has
// reached, the newest on top. From level 2 on, the next battle to fight blinks.
class CStageInfoDlg : public CSingletonDialog<CStageInfoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "createcopylevel.layout"; }

    // Shows the stage in which the player last chose a battle. If there is none, shows the role's
    // current stage.
    static void ShowLastStage();

    void InitData(int stageId);
    void RefreshData();
    void RefreshPanePos();
    void SavePanePos() const;
    void onRefreshEffect();
    void Clear() { m_rows.ClearPane(); }

    // Called when the player taps a row.
    void OnRowChosen(int index);
    // False, with a tip, when the row's battle has no fights left, or when the battle before it is
    // not won.
    bool PassRow(int index) const;

    void OnCreate() override;

    // The stage in which the player last chose a battle, and the scroll position at that time.
    // Scroll positions are fractions of the list.
    static inline int m_nLastStageID = -1;
    static inline int m_nLastBattleId = -1;  // never read; the role's data has the last battle
    static inline float m_fLastPos = 0;
    // The scroll position that a refresh restores. 0: it scrolls near the newest won battle
    // instead.
    static inline float m_fPanePos = 0;

private:
    static constexpr int NoRow = -1;

    void DestroyDialog() override;
    StageBattleUnit* Row(int index) const;  // null when there is no such row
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

    // True during OnCreate(), which selects this page's button in the bottom bar. The button calls
    // ShowLastStage(), which must do nothing then.
    bool m_isOpening = true;
    int m_stageId = 0;
    GUI::ScrollablePane* m_pane = nullptr;
    ItemUnitPane m_rows;
    int m_blinkingRow = NoRow;  // NoRow until a refresh chooses one
    bool m_isBrightening = false;
};
