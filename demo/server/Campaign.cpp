// The campaign: its chapters (also called stages) and battles, the sweeps (rewards of a mastered
// battle without a fight), and the rewards of a chapter.
#include <algorithm>

#include "config/attr.h"
#include "config/game.h"
#include "config/task.h"
#include "demo/server/Goods.h"
#include "demo/server/Preparation.h"
#include "demo/server/RaidBoss.h"
#include "protocols/Attr.h"
#include "protocols/Msg.h"
#include "protocols/Stage.h"
#include "util/StringCover.h"

namespace server {
namespace {

constexpr int ChaptersWon[] = {0, 3, 8, 3};  // by Player::Kind
constexpr uint8_t AllStars = 3;
constexpr int BossLead = 4;     // levels that all enemies gain in a boss's battle
constexpr int MostEnemies = 5;  // in each wave
constexpr int SkipSeconds = 2;
constexpr int StaminaForAllStars = 20;
constexpr int StaminaMessage = 710;

struct CampaignState {
    std::map<int, stage::StageInfo> stages;  // by id; each has its newest battle first
    int16_t sweeps = 0;                      // used today
    int16_t resets = 0;
};

// A battle's id is the id of its stage with the battle's number as a last digit.
int battleOf(int stageId, int number) {
    return stageId * 10 + number;
}

int stageOf(int battleId) {
    return battleId / 10;
}

int numberInStage(int battleId) {
    return battleId % 10;
}

const task::cfubenconfig& chapterRecord(int id) {
    return recordOf(task::GetcfubenconfigTableInstance(), id);
}

const task::cguankaconfig& battleRecord(int id) {
    return recordOf(task::GetcguankaconfigTableInstance(), id);
}

const game::cvipconfig& privilegesOf(const Player& player) {
    return recordOf(game::GetcvipconfigTableInstance(), player.role.vipLevel);
}

// --- The player's progress

stage::StageInfo stageAt(int id, bool isWon) {
    const int battles = isWon ? chapterRecord(id).guankanum : 1;
    const uint8_t stars = isWon ? AllStars : 0;
    stage::StageInfo stage;
    stage.stageId = id;
    stage.stars = static_cast<uint8_t>(stars * battles);
    for (int number = 1; number <= battles; ++number)
        stage.battles.push_front({static_cast<int16_t>(battleOf(id, number)), stars, 0});
    return stage;
}

// A new role starts with ChaptersWon chapters won, and with the first battle of the next chapter
// open. The story goes on with that battle.
void openStages(Player& player) {
    auto& stages = player.state<CampaignState>().stages;
    const int first = player.role.camp * 100 + 1;
    const int open = first + ChaptersWon[player.kind];
    for (int id = first; id <= open; ++id) stages[id] = stageAt(id, id < open);
    if (open > first) stages[open - 1].clearance = 1;
    player.role.juqingRecord = battleOf(open, 1);
}

// ownStage and ownBattle refuse the request when the player has not got that far.
stage::StageInfo& ownStage(Player& player, int id) {
    auto& stages = player.state<CampaignState>().stages;
    const auto found = stages.find(id);
    require(found != stages.end());
    return found->second;
}

stage::StageBattle& ownBattle(Player& player, int id) {
    for (stage::StageBattle& battle : ownStage(player, stageOf(id)).battles)
        if (battle.battleId == id) return battle;
    refuse();
}

void sendStage(const Player& player, const stage::StageInfo& stage) {
    stage::SRefreshStage message;
    message.stageId = stage.stageId;
    message.clearance = stage.clearance;
    message.stars = stage.stars;
    message.starReward = stage.starReward;
    player.send(message);
}

void sendBattle(const Player& player, const stage::StageBattle& battle) {
    stage::SRefreshStageBattle message;
    message.battle = battle;
    player.send(message);
}

void sendCounts(Player& player) {
    attr::SRefreshMopUp sweeps;
    sweeps.mopUpNum = player.state<CampaignState>().sweeps;
    player.send(sweeps);
    attr::SRefreshResetNum resets;
    resets.resetNum = player.state<CampaignState>().resets;
    player.send(resets);
}

void sendStages(Player& player) {
    stage::SSendStages message;
    for (const auto& [id, stage] : player.state<CampaignState>().stages)
        message.stages.push_back(stage);
    player.send(message);
    sendCounts(player);
}

void forgetFights(Player& player) {
    CampaignState& state = player.state<CampaignState>();
    state.sweeps = state.resets = 0;
    sendCounts(player);
    for (auto& [id, stage] : state.stages)
        for (stage::StageBattle& battle : stage.battles)
            if (std::exchange(battle.fights, 0) > 0) sendBattle(player, battle);
}

void enterStage(Player& player, const stage::CEnterStage& request) {
    stage::SEnterStage reply;
    reply.stageId = request.stageId;
    reply.battles = ownStage(player, request.stageId).battles;
    player.send(reply);
}

void keepStory(Player& player, const stage::CSavejuqingRecord& request) {
    player.role.juqingRecord = request.storyRecord;
}

void openNextStage(Player& player, int id) {
    if (task::GetcfubenconfigTableInstance().hasRecorder(id))
        sendStage(player, player.state<CampaignState>().stages[id] = stageAt(id, false));
}

// The first victory in a battle opens the next battle or, at the end of a stage, the next stage.
// The new battle is sent last, since the client would otherwise highlight the one before it.
void recordVictory(Player& player, stage::StageBattle& battle, int stars) {
    stage::StageInfo& stage = ownStage(player, stageOf(battle.battleId));
    const auto next = static_cast<int16_t>(battle.battleId + 1);
    const bool isFirst = battle.stars == 0;
    const bool clears = isFirst && !task::GetcguankaconfigTableInstance().hasRecorder(next);
    const int gained = std::max(stars - battle.stars, 0);
    stage.stars = static_cast<uint8_t>(stage.stars + gained);
    battle.stars = static_cast<uint8_t>(battle.stars + gained);
    ++battle.fights;
    if (clears) stage.clearance = 1;
    sendStage(player, stage);
    sendBattle(player, battle);
    if (clears)
        openNextStage(player, stage.stageId + 1);
    else if (isFirst)
        sendBattle(player, stage.battles.emplace_front(stage::StageBattle{next, 0, 0}));
}

// --- Battles

// The level of the enemies rises by one with every second battle of a chapter, and by BossLead for
// a boss. A wave is at most as large as a troop of that level.
std::vector<Side> enemiesOf(const task::cguankaconfig& battle) {
    const int level = chapterRecord(stageOf(battle.id)).levlimit + numberInStage(battle.id) / 2 +
                      (battle.type == StageBattleTypes::Boss ? BossLead : 0);
    const int size = recordOf(attr::GetclevelconfigTableInstance(), level).canzhan;
    const int waves = battle.type != StageBattleTypes::Ordinary ? 3 : level > 1 ? 2 : 1;
    return npcWaves(battle.battleID, level, waves, std::min(size, MostEnemies));
}

// Returns the player's troop, with a helper if the player has put one into a slot. Against a boss,
// a mercenary joins as a reserve.
Side alliesOf(Player& player, const task::cguankaconfig& battle) {
    Side side = sideWithHelper(player);
    if (battle.type == StageBattleTypes::Boss) side.reserves.push_back(reserveOf(player));
    return side;
}

// Pays the rewards and returns the item that was dropped; its id is 0 when there is none. Of two
// possible drops, the second is the rarer.
item::ShowItemData payVictory(Player& player, const task::cguankaconfig& battle) {
    constexpr int RareChance = 30;
    give(player, Currency::Silver, battle.moneyreward);
    giveExperience(player, battle.expreward);
    if (battle.drop2 > 0 && player.world.dice.chance(RareChance))
        return giveItem(player, battle.drop2, 1, battle.drop2color);
    return battle.drop1 > 0 ? giveItem(player, battle.drop1, 1, battle.drop1color)
                            : item::ShowItemData();
}

// A defeat costs stamina, but does not use up one of the day's fights.
void fightBattle(Player& player, const stage::CFightStageBattle& request) {
    stage::StageBattle& battle = ownBattle(player, request.battleId);
    const task::cguankaconfig& record = battleRecord(battle.battleId);
    const task::cfubenconfig& chapter = chapterRecord(stageOf(battle.battleId));
    requireLevel(player, chapter.levlimit);
    require(battle.fights < record.times, refusal::NoMoreToday);
    take(player, Currency::Stamina, record.costtili);
    sendRaidBossStatus(player);

    Outcome outcome = runBattle({alliesOf(player, record), enemiesOf(record), BattleType::Campaign,
                                 numberInStage(record.id), chapter.name, SkipSeconds},
                                player.world.dice);
    if (outcome.won) {
        const item::ShowItemData drop = payVictory(player, record);
        fight::BattleResult& result = outcome.script.result;
        result.money = record.moneyreward;
        result.reward = record.expreward;
        result.helperValue = rewardHelp(player);
        result.itemKey = drop.itemKey;
        result.itemId = drop.itemId;
        result.itemNum = drop.itemNum;
        recordVictory(player, battle, outcome.stars);
    }
    player.send(outcome.script);
}

void sweep(Player& player, const stage::CMopUpStageBattle& request) {
    stage::StageBattle& battle = ownBattle(player, request.battleId);
    const task::cguankaconfig& record = battleRecord(battle.battleId);
    int16_t& sweeps = player.state<CampaignState>().sweeps;
    const int fights = record.times - battle.fights;
    require(record.type != StageBattleTypes::Ordinary && battle.stars == AllStars);
    require(fights > 0 && sweeps < privilegesOf(player).mopUp, refusal::NoMoreToday);
    take(player, Currency::Stamina, fights * record.costtili);
    sendRaidBossStatus(player);

    std::map<int16_t, int> found;
    for (; battle.fights < record.times; ++battle.fights)
        ++found[payVictory(player, record).itemId];
    ++sweeps;
    sendCounts(player);
    sendBattle(player, battle);

    fight::msg::SSendMopUpScript reply;
    reply.money = fights * record.moneyreward;
    reply.exp = fights * record.expreward;
    for (const auto& [id, count] : found) reply.items.push_back({0, id, count});
    player.send(reply);
}

void resetFights(Player& player, const stage::CResetStageBattleFightNum& request) {
    stage::StageBattle& battle = ownBattle(player, request.battleId);
    int16_t& resets = player.state<CampaignState>().resets;
    require(battleRecord(battle.battleId).type != StageBattleTypes::Ordinary && battle.fights > 0);
    require(resets < privilegesOf(player).resetBattle, refusal::NoMoreToday);
    ++resets;
    battle.fights = 0;
    sendCounts(player);
    sendBattle(player, battle);
}

// --- The rewards of a chapter

void rewardStars(Player& player, const stage::CGetStageReward& request) {
    stage::StageInfo& stage = ownStage(player, request.stageId);
    require(stage.stars == AllStars * chapterRecord(stage.stageId).guankanum);
    require(!stage.starReward, refusal::AlreadyTaken);
    stage.starReward = 1;
    give(player, Currency::Stamina, StaminaForAllStars);
    sendStage(player, stage);
    player.send(notice(StaminaMessage, {std::to_wstring(StaminaForAllStars)}));
}

void rewardClearance(Player& player, const stage::CgetStageAward& request) {
    stage::StageInfo& stage = ownStage(player, request.stageId);
    require(stage.clearance, refusal::AlreadyTaken);
    stage.clearance = 0;
    const task::cfubenconfig& record = chapterRecord(stage.stageId);
    give(player, Currency::Silver, StringCover::WStrToNum<int>(record.rewardemoney));
    giveExperience(player, StringCover::WStrToNum<int>(record.rewardexp));
    Gains gains;
    for (const auto& [id, variant] : {std::pair(record.dropitem1, record.dropitem1color),
                                      std::pair(record.dropitem2, record.dropitem2color),
                                      std::pair(record.dropitem3, record.dropitem3color)})
        if (id > 0) gains.push_back(giveItem(player, id, 1, variant));
    sendStage(player, stage);
    showGains(player, gains);
}

}  // namespace

void addCampaignRules(Rules& rules) {
    rules.on(enterStage);
    rules.on(keepStory);
    rules.on(fightBattle);
    rules.on(sweep);
    rules.on(resetFights);
    rules.on(rewardStars);
    rules.on(rewardClearance);
    rules.created.push_back(openStages);
    rules.entered.push_back(sendStages);
    rules.newDay.push_back(forgetFights);
}

}  // namespace server
