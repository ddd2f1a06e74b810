#pragma once

#include <deque>

#include "game/home/shared/Kept.h"
#include "game/role/BattleStats.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;
namespace dravel::gsp::hero {
struct SReplyXiulianResult;
}

// Cultivates a hero. The player pays for random changes of the attributes, and then keeps or drops
// them.
class CHeroXiulianDlg : public CSingletonDialog<CHeroXiulianDlg> {
public:
    CHeroXiulianDlg() { m_bRefreshWhenReconnect = true; }
    GUI::String GetLayoutFileName() const override { return "militarystrong.layout"; }

    // Value of m_iEnterWay: the dialog leads back to the line-up.
    static constexpr int FromLineup = 3;

    enum Kind { Normal = 1, ForGold };
    // The prices of one cultivation. The kind for gold also costs one pill.
    static constexpr int PillsOfNormal = 2;
    static constexpr int GoldOfSpecial = 10;
    static void RequestXiulian(int heroKey, Kind kind, int count);
    // The server answers the requests in their order, so OnResult() and EndRequest() end the oldest
    // request.
    static void OnResult(const dravel::gsp::hero::SReplyXiulianResult& result);
    static void EndRequest();
    static void ForgetRequests() { m_askedFor.clear(); }

    void InitData(const CHero* hero);
    void refreshData();
    void setXiulianCount(int count) { m_count = count; }
    // How many pills the role had when CUpgradeDlg was opened.
    int GetRecordedPills() const { return m_recordedPills; }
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

    // The hero's key of each request that has no answer yet, oldest first.
    static inline std::deque<int> m_askedFor;

    Kept<CHero> m_hero;
    BattleStats m_result;   // the last result, until it is kept or dropped
    double m_resultAt = 0;  // time of the last result, in seconds
    bool m_askedForMany = false;
    int m_count = 1;
    Kind m_kind = Normal;
    int m_recordedPills = 0;
};
