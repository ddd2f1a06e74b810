/*
 * Keeps the campaign's chapters in step with the server's reports. Init rebuilds the map and
 * RefreshStage updates or adds one chapter; both then call AppendNextStage, so that the chapter
 * after the last one is present too, and fire m_eventStageChange. The map sorts chapters by id,
 * which AppendNextStage and GetCurStage depend on.
 */
#include "game/role/CStages.h"

#include <algorithm>

#include "config/task.h"
#include "game/role/CMainRoleDataManager.h"

using namespace dravel::gsp;

namespace {

// Returns a copy, which stays valid after the next look-up.
std::shared_ptr<const task::cfubenconfig> FindConfig(int id) {
    const auto& stages = task::GetcfubenconfigTableInstance();
    if (!stages.hasRecorder(id)) return nullptr;
    return std::make_shared<const task::cfubenconfig>(stages.getRecorder(id));
}

CStageBattle BattleOf(const stage::StageBattle& battle) {
    return {battle.battleId, battle.stars, battle.fights};
}

}  // namespace

// --- A stage

void CStageInfo::RefreshStageBattles(const std::list<stage::StageBattle>& battles) {
    m_vecBattles.clear();
    std::transform(battles.begin(), battles.end(), std::back_inserter(m_vecBattles), BattleOf);
}

// A battle not known yet goes to the front, because IsCompleted reads the front one as the
// furthest. A known battle is replaced in place, so fighting it again keeps the order.
void CStageInfo::RefreshStageBattle(const stage::StageBattle& battle) {
    const auto known =
        std::find_if(m_vecBattles.begin(), m_vecBattles.end(),
                     [&](const CStageBattle& other) { return other.battleId == battle.battleId; });
    if (known != m_vecBattles.end())
        *known = BattleOf(battle);
    else
        m_vecBattles.insert(m_vecBattles.begin(), BattleOf(battle));
    CMainRoleDataManager::GetInstance()->m_eventStageBattleChange.Bingo();
}

bool CStageInfo::IsCompleted() const {
    if (m_vecBattles.empty() || m_vecBattles.front().stars == 0) return false;
    // Ids run on within a chapter and leave a gap after it: if the front battle is 105 and has
    // stars, the chapter is complete when the table has no 106.
    const int next = m_vecBattles.front().battleId + 1;
    return !task::GetcguankaconfigTableInstance().hasRecorder(next);
}

// --- The campaign

void CStages::Init(const stage::SSendStages& stages) {
    Clear();
    for (const stage::StageInfo& record : stages.stages) {
        const auto config = FindConfig(record.stageId);
        if (!config || GetStage(record.stageId)) continue;
        auto& stage = m_mapStages[record.stageId];
        stage = std::make_unique<CStageInfo>(record.stageId, record.stars, record.starReward != 0,
                                             config);
        stage->m_bAward = record.clearance != 0;
        stage->RefreshStageBattles(record.battles);
    }
    AppendNextStage();
    CMainRoleDataManager::GetInstance()->m_eventStageChange.Bingo();
}

void CStages::RefreshStage(int id, int state, bool flag, bool award) {
    const auto config = FindConfig(id);
    // This test must precede the [] below, which would otherwise leave a null chapter in the map
    // for GetCurStage to dereference.
    if (!config) return;
    auto& stage = m_mapStages[id];
    if (!stage) stage = std::make_unique<CStageInfo>(id, state, flag, config);
    stage->m_nState = state;
    stage->m_bFlag = flag;
    stage->m_bAward = award;
    AppendNextStage();
    CMainRoleDataManager::GetInstance()->m_eventStageChange.Bingo();
}

void CStages::AppendNextStage() {
    if (m_mapStages.empty()) return;
    const CStageInfo& last = *m_mapStages.rbegin()->second;
    const int next = last.m_nID + 1;
    const auto config = FindConfig(next);
    // A negative state means that the last chapter is itself the one appended earlier, so repeated
    // calls add no second one.
    if (last.m_nState < 0 || !config) return;
    m_mapStages[next] = std::make_unique<CStageInfo>(next, CStageInfo::OpenedHere, false, config);
}

CStageInfo* CStages::GetStage(int id) const {
    const auto found = m_mapStages.find(id);
    return found == m_mapStages.end() ? nullptr : found->second.get();
}

// Picks the reported chapter with the highest id whose level limit the role meets; at level 20
// with limits 1, 15 and 25 that is the second. The first reported chapter counts even below its
// limit. Null when none is reported.
CStageInfo* CStages::GetCurStage() const {
    const int level = CMainRoleDataManager::GetInstance()->GetRoleDetail().level;
    CStageInfo* current = nullptr;
    for (const auto& [id, stage] : m_mapStages)
        if (stage->m_nState >= 0 && (!current || level >= stage->m_pConfig->levlimit))
            current = stage.get();
    return current;
}
