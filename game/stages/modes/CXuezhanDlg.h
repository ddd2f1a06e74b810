#pragma once

#include <array>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Fight.h"

// The blood battle: a chain of fights with a boost after each victory, awards for its points, and a
// ranking. The buttons "up" and "down" only request another page: the dialog shows the page of the
// server's last message.
class CXuezhanDlg : public CSingletonDialog<CXuezhanDlg> {
public:
    enum Page { BoostPage, BattlePage, AwardPage, RankingPage };

    GUI::String GetLayoutFileName() const override { return "xuezhan.layout"; }

    // These show a message of the server.
    void ShowBattle(const dravel::gsp::fight::msg::SEnterBloodFight& battle);
    void ShowBoosts(const dravel::gsp::fight::msg::SEnterBloodEffect& offer);
    void ShowAwards(const dravel::gsp::fight::msg::SEnterBloodAward& awards);
    void ShowRanking(const dravel::gsp::fight::msg::SSendBloodRankList& ranking);

    // These store what the pages show. `revivals` is below 0 while the role has not fallen.
    void InitBattleID(int first, int second, int third, int revivals);
    void InitReward(const std::map<uint8_t, int32_t>& repeatable, const std::list<uint8_t>& fixed,
                    int points);
    void InitRankList(const std::vector<dravel::gsp::fight::BloodRankRole>& roles);

    void ShowPage(int page);
    void RefreshTopShow();     // updates the names of the current tab and of its neighbours
    void RefreshBuff();        // updates the boosts
    void RefreshZhandou();     // updates the opponents and the offer of a new life
    void RefreshBattleShow();  // updates the opponents
    void RefreshDuihuan();     // updates the awards
    void RefreshPaihang();     // updates the ranking

    void sendFight(int opponent);  // 1 to 3
    float GetBoostValue(float bonus, int number) const;

protected:
    void OnCreate() override;

private:
    enum Tab { RankingTab, BattleTab, AwardTab, TabCount };

    Tab TabAfter(int steps) const { return static_cast<Tab>((m_tab + steps) % TabCount); }
    void ShowHeader(int page);
    void ShowRevival();
    void ShowStars();

    dravel::gsp::fight::BloodBaseInfo m_info;
    std::array<int, 3> m_opponents{};  // ids in the table cbattlexuezhan
    int m_revivals = 0;
    std::map<int32_t, float> m_boosts;  // per cent, by the boost's kind (1 to 4)
    int m_difficultyStars = 0;
    int m_rewardStars = 0;
    int m_points = 0;
    // How many of each repeatable award can be claimed, by the award's id. An award that cannot be
    // claimed is missing.
    std::map<uint8_t, int32_t> m_repeatableAwards;
    std::list<uint8_t> m_fixedAwards;
    std::vector<dravel::gsp::fight::BloodRankRole> m_ranking;
    Tab m_tab = BattleTab;
    ItemUnitPane m_list;
};

// Binds the server's messages that fill the dialog's pages.
std::vector<dravel::gsp::MessageBinding> BindBloodBattleMessages();
