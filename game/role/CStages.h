#pragma once

#include <list>
#include <map>
#include <memory>
#include <vector>

#include "protocols/Stage.h"

namespace dravel::gsp::task {
struct cfubenconfig;
}

struct CStageBattle {
    int battleId = 0;
    int stars = 0;
    int fightNum = 0;
};

// A chapter of the campaign, with the battles that the server has reported.
class CStageInfo {
public:
    // The state of a chapter that the server has not reported yet.
    static constexpr int OpenedHere = -1;

    CStageInfo(int id, int state, bool flag,
               std::shared_ptr<const dravel::gsp::task::cfubenconfig> config)
        : m_nID(id), m_nState(state), m_bFlag(flag), m_pConfig(std::move(config)) {}

    void RefreshStageBattles(const std::list<dravel::gsp::stage::StageBattle>& battles);
    void RefreshStageBattle(const dravel::gsp::stage::StageBattle& battle);
    bool IsCompleted() const;

    int m_nID;
    int m_nState;           // the stars won in it, or OpenedHere
    bool m_bFlag;           // the reward for all stars was taken
    bool m_bAward = false;  // the reward for clearing it can be claimed
    std::shared_ptr<const dravel::gsp::task::cfubenconfig> m_pConfig;
    std::vector<CStageBattle> m_vecBattles;
};

// The chapters of the campaign that the role has reached, and the next one. The next one has the
// state OpenedHere until the server reports it.
class CStages {
public:
    void Init(const dravel::gsp::stage::SSendStages& stages);
    void RefreshStage(int id, int state, bool flag, bool award);
    void AppendNextStage();
    void Clear() { m_mapStages.clear(); }

    CStageInfo* GetStage(int id) const;
    CStageInfo* GetCurStage() const;
    const std::map<int, std::unique_ptr<CStageInfo>>& GetStages() const { return m_mapStages; }

private:
    std::map<int, std::unique_ptr<CStageInfo>> m_mapStages;
};
