#pragma once

#include <list>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/RaidBoss.h"

// The raid boss, the ranking by honour, and the shop for honour. A tab requests its page, which is
// shown when the server's answer arrives.
class CZhanmoDlg : public CSingletonDialog<CZhanmoDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhanmo.layout"; }

    void ShowBoss(const dravel::gsp::play::raidboss::SMainView& view);
    void ShowRanking(const dravel::gsp::play::raidboss::SRankView& view);
    void ShowExchange(const dravel::gsp::play::raidboss::SExchangeView& view);

    void RequestCurPageInfo();
    void RefreshCurPage();
    void RefreshZhanmo();
    void RefreshRank();
    void RefreshReward();
    void RefreshTime();  // updates the time until the boss escapes
    void InitZhanmo(int bossId, int level, long long escapeTime = 0);
    void RefreshRankValue(int rank);
    void RefreshRongyaoValue(int honour);
    void RefreshTotalRongyaoValue(int honour);
    void RefreshSelectHelpers() {}

protected:
    void OnCreate() override;

private:
    enum class Page { Boss, Ranking, Exchange };

    void BindTab(const char* name, Page page);

    Page m_page = Page::Boss;
    bool m_bMeetBoss = false;
    int64_t m_escapeTime = 0;
    int64_t m_nextLook = 0;  // when to ask whether the boss has escaped
    bool m_awaitsEscape = false;
    int m_totalHonour = 0;
    std::list<dravel::gsp::play::RankInfo> m_ranking;
    std::list<int32_t> m_awardIds;
    ItemUnitPane m_rankingRows;
    ItemUnitPane m_awardRows;
    Watched<int> m_secondsLeft;
};

// Binds the server's messages that fill the dialog's pages.
std::vector<dravel::gsp::MessageBinding> BindRaidBossMessages();
