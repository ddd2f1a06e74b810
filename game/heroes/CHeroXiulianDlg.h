#pragma once

#include "game/home/shared/Kept.h"
#include "game/role/BattleStats.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;
namespace dravel::gsp::hero {
struct SReplyXiulianResult;
}

// Cultivates a hero: pills buy a roll of changes to its attributes, which the player keeps or
// drops.
class CHeroXiulianDlg : public CSingletonDialog<CHeroXiulianDlg> {
public:
    CHeroXiulianDlg() { m_bRefreshWhenReconnect = true; }
    GUI::String GetLayoutFileName() const override { return "militarystrong.layout"; }

    static constexpr int FromLineup = 3;  // the enter way that leads back there

    enum Kind { Normal = 1, ForGold };
    // What one cultivation takes.
    static constexpr int PillsOfNormal = 2;
    static constexpr int GoldOfSpecial = 10;
    static void RequestXiulian(int heroKey, Kind kind, int count);

    void InitData(const CHero* hero);
    void refreshData();
    void setXiulianCount(int count) { m_count = count; }
    int GetRecordedPills() const { return m_recordedPills; }  // when the quantity was asked for
    void AddXiulianResult(int army, int attack, int defend, int wisdom);
    void RefreshWhenReconnect() override;

protected:
    void OnCreate() override;

private:
    void ShowStats(const BattleStats& changes);
    void ShowCosts();
    void ShowButtons(bool hasResult);
    void TakeKind();
    void OnResult(const dravel::gsp::hero::SReplyXiulianResult& result);
    void HandleXiulianBtnClicked();
    void HandleYijianXiulianBtnClicked();
    void HandleSaveBtnClicked();
    void HandleCancelBtnClicked();
    void HandleCloseBtnClicked();

    static constexpr int Nobody = -1;
    static inline int m_askedFor = Nobody;  // the hero whose result is on its way

    Kept<CHero> m_hero;
    BattleStats m_result;  // that is neither kept nor dropped yet
    bool m_askedForMany = false;
    int m_count = 1;
    Kind m_kind = Normal;
    int m_recordedPills = 0;
};
