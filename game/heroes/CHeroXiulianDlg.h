#pragma once

#include <deque>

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
    // The server answers in the order of the requests, with a result or a refusal.
    static void OnResult(const dravel::gsp::hero::SReplyXiulianResult& result);
    static void EndRequest();
    static void ForgetRequests() { m_askedFor.clear(); }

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
    void ShowResult(const dravel::gsp::hero::SReplyXiulianResult& result);
    void HandleXiulianBtnClicked();
    void HandleYijianXiulianBtnClicked();
    void HandleSaveBtnClicked();
    void HandleCancelBtnClicked();
    void HandleCloseBtnClicked();

    static inline std::deque<int> m_askedFor;  // the heroes whose answers are on their way

    Kept<CHero> m_hero;
    BattleStats m_result;   // that is neither kept nor dropped yet
    double m_resultAt = 0;  // when it came
    bool m_askedForMany = false;
    int m_count = 1;
    Kind m_kind = Normal;
    int m_recordedPills = 0;
};
