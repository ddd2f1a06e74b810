// Exploration: a point of vigour buys an encounter. The fight begins after the client has shown the
// encounter.
#include <algorithm>
#include <optional>

#include "config/battle.h"
#include "config/explore.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"
#include "protocols/Explore.h"

namespace server {
namespace {

namespace tables = dravel::gsp::explore;
namespace explore = play::explore;

constexpr int LuckyMode = 0;  // costs gold, and makes a boss likelier
// Id of the record that says how much an inspiration strengthens the attack.
constexpr int AttackBoost = 2;
// The size asked of npcWaves(), which counts the leader too, so the leader comes with at most two
// followers.
constexpr int Monsters = 3;
constexpr int SkipSeconds = 2;
// Silver for a victory is this times the player's level: 1000 at level 20.
constexpr int SilverOfLevel = 50;
constexpr int ScoreOfPlayer = 50;  // points towards a title for each beaten player

using explore::EncounterKinds;

// Everything about an encounter is settled when it is met. The enemies are held by value, so the
// fight is against the side that was built then, even if the rival changes in between.
struct Encounter {
    explore::SExploreResult shown;
    Side enemies;
    // The number under which a victory is counted: the monster's kind, the boss's id or the rival's
    // camp.
    int tally = 0;
    int dropId = 0;
};

struct ExplorationState {
    int inspiration = 0;  // fights that the inspiration still strengthens
    // Counts the victories by EncounterKinds and Encounter::tally.
    std::map<int, std::map<int32_t, int32_t>> kills;
    // Empty unless an encounter is waiting for its fight. goExploring() fills it and
    // fightEncounter() empties it.
    std::optional<Encounter> met;
};

const tables::CExploreInfo& terms() {
    return recordOf(tables::GetCExploreInfoTableInstance(), 1);
}

// Adds up the victories of one kind over all tallies. A kind without any victory gets an empty map
// from operator[], so the sum is 0.
int countKills(Player& player, int kind) {
    int sum = 0;
    for (const auto& [tally, kills] : player.state<ExplorationState>().kills[kind]) sum += kills;
    return sum;
}

// Answers the client's request, and through the default argument also serves fightEncounter(),
// which refreshes the view after each fight.
void sendView(Player& player, const explore::CMainView& = {}) {
    explore::SMainView view;
    // The three rewards stand for the three kinds of encounter: the first drops from monsters, the
    // second from rivals, the third from bosses. The meet functions use the same order for dropId.
    view.reward1 = variantFor(player.role.camp, terms().dropItem1, 1);
    view.reward2 = variantFor(player.role.camp, terms().dropItem2, 1);
    view.reward3 = variantFor(player.role.camp, terms().dropItem3, 1);
    view.inspiration = player.state<ExplorationState>().inspiration;
    view.monsters = countKills(player, EncounterKinds::Monster);
    view.roles = countKills(player, EncounterKinds::Role);
    view.bosses = countKills(player, EncounterKinds::Boss);
    player.send(view);
}

void inspire(Player& player, const explore::CRequestGuWu&) {
    int& inspiration = player.state<ExplorationState>().inspiration;
    // Inspirations do not add up: a new one can be bought only when the last has no fights left.
    // The check comes before the payment, so a refused request costs no gold.
    require(inspiration == 0);
    take(player, Currency::Gold, terms().guwuCost);
    explore::SRequestGuWu reply;
    reply.inspiration = inspiration = terms().effectTimes;
    player.send(reply);
}

// --- Encounters

template <class Record> const Record& anyOf(const XMLCONFIG::CTable<Record>& table, Dice& dice) {
    return table.getRecorder(dice.pick(choiceOf(table)));
}

// The drawn record names a battle NPC through battleId, and that NPC leads the enemies. Victories
// are counted by the record's type, so records of the same type share one count.
Encounter meetMonster(Player& player) {
    const auto& monster = anyOf(tables::GetCExploreMonsterInfoTableInstance(), player.world.dice);
    const auto& npc = recordOf(battle::GetcbattlenpcconfigTableInstance(), monster.battleId);
    // npcWaves() returns at least one side, even for a leader without followers, so front() is
    // valid. As only one wave is asked for, it is also the last one, which holds the leader.
    Encounter met{{},
                  npcWaves(npc.id, player.role.level, 1, Monsters).front(),
                  monster.type,
                  terms().dropItem1};
    met.shown.kind = EncounterKinds::Monster;
    met.shown.monsterName = npc.name;
    met.shown.monsterPicture = npc.pic;
    return met;
}

Encounter meetBoss(Player& player) {
    const auto& boss = anyOf(tables::GetCExploreBossInfoTableInstance(), player.world.dice);
    Encounter met{{}, {}, boss.id, terms().dropItem3};
    // A boss fights alone, in slot 2, the middle of the front row.
    met.enemies.add(npcFighter(boss.npcId, player.role.level), 2);
    met.shown.kind = EncounterKinds::Boss;
    met.shown.npcName = recordOf(battle::GetcbattlenpcconfigTableInstance(), boss.npcId).name;
    met.shown.npcId = boss.npcId;
    return met;
}

// Meets one of the strongest rivals of other camps whose level is not above the player's, or a
// monster if there is none.
Encounter meetRival(Player& player) {
    constexpr size_t Choice = 8;
    std::deque<Player*> rivals;
    for (Player* rival : player.world.rivals())
        if (rival->role.camp != player.role.camp && rival->role.level <= player.role.level)
            rivals.push_front(rival);
    // By now the vigour has been paid, so the player still gets an encounter. It counts and pays
    // as a monster.
    if (rivals.empty()) return meetMonster(player);
    // Inserting at the front has reversed the order of rivals(), so this keeps the last eight that
    // qualify. The minimum prevents resize() from padding a shorter list with null pointers: five
    // rivals stay five.
    rivals.resize(std::min(rivals.size(), Choice));

    Player& rival = *player.world.dice.pick(rivals);
    Encounter met{{}, sideOf(rival), rival.role.camp, terms().dropItem2};
    met.shown.kind = EncounterKinds::Role;
    met.shown.camp = rival.role.camp;
    met.shown.roleName = rival.role.roleName;
    met.shown.rolePicture = captainOf(rival).id;
    return met;
}

// Charges for a new encounter and draws its kind.
Encounter setOut(Player& player, bool isLucky) {
    // Vigour is checked before any gold is taken, or a player without vigour could pay for luck
    // and then be refused.
    requireAmount(player, Currency::Vigour, 1);
    int bossChance = terms().bossProbability;
    if (isLucky) {
        const auto& luck = recordOf(tables::GetCExploreDropProbabilityAddTableInstance(), 1);
        take(player, Currency::Gold, luck.ybConsume);
        bossChance += luck.probabilityAdd;
    }
    take(player, Currency::Vigour, 1);
    // One roll decides among all three kinds. With a boss chance of 10 and a rival chance of 30, 1
    // to 10 is a boss, 11 to 40 a rival and the rest a monster. Luck of 20 shifts this to 1 to 30
    // and 31 to 60, so it is the monsters that become rarer.
    const int roll = player.world.dice.between(1, 100);
    if (roll <= bossChance) return meetBoss(player);
    return roll <= bossChance + terms().pvpProbability ? meetRival(player) : meetMonster(player);
}

// If the last encounter has not been fought yet, it is shown again instead of a new one.
void goExploring(Player& player, const explore::CExplore& request) {
    requireFeature(player, Feature::Exploration);
    std::optional<Encounter>& met = player.state<ExplorationState>().met;
    // Payment happens inside setOut(), so showing a waiting encounter again is free, and the
    // requested mode then has no effect.
    if (!met) met = setOut(player, request.mode == LuckyMode);
    player.send(met->shown);
}

// --- The fight

Side inspiredSide(Player& player) {
    Side side = sideOf(player);
    int& inspiration = player.state<ExplorationState>().inspiration;
    if (inspiration == 0) return side;
    // Spent before the fight, so a defeat uses up one of the inspired fights too.
    --inspiration;
    // Changes only the side built for this battle; the stats of the player's heroes stay as they
    // are.
    side.strengthen(&Stats::attack,
                    recordOf(tables::GetCExploreBuffInfoTableInstance(), AttackBoost).gongji);
    return side;
}

void fightEncounter(Player& player, const explore::CConfirmStart&) {
    ExplorationState& state = player.state<ExplorationState>();
    require(state.met.has_value());
    // Empties the state before the fight, so that one encounter can be fought only once. A defeat
    // uses it up as well, and the next exploration costs vigour again.
    const Encounter met = *std::exchange(state.met, std::nullopt);
    const uint8_t kind =
        met.shown.kind == EncounterKinds::Role ? BattleType::Duel : BattleType::Plain;
    Outcome outcome = runBattle({inspiredSide(player), {met.enemies}, kind, 0, {}, SkipSeconds},
                                player.world.dice);
    if (outcome.won) {
        ++state.kills[met.shown.kind][met.tally];
        // A reference into the script, so the rewards written here reach the client when the
        // script is sent below.
        fight::BattleResult& result = outcome.script.result;
        result.money = SilverOfLevel * player.role.level;
        give(player, Currency::Silver, result.money);
        const item::ShowItemData drop = giveItem(player, met.dropId);
        result.itemKey = drop.itemKey;
        result.itemId = drop.itemId;
        result.itemNum = drop.itemNum;
    }
    // Sent after a defeat too, since the fight may have used an inspiration.
    sendView(player);
    player.send(outcome.script);
}

// --- Reports

void sendPlayersBeaten(Player& player, const explore::CFightPVPHistory&) {
    explore::SPVPHistoryView view;
    view.kills = player.state<ExplorationState>().kills[EncounterKinds::Role];
    const auto& titles = tables::GetCExplorePvpHonorInfoTableInstance();
    // The loop goes on after a match, so the last title within reach wins. This relies on the ids
    // being visited in order of rising score. Seven beaten players make 350 points, which reach a
    // title at 300 but not one at 400.
    for (const int id : idsOf(titles))
        if (titles.getRecorder(id).score <=
            ScoreOfPlayer * countKills(player, EncounterKinds::Role))
            view.title = titles.getRecorder(id).honorName;
    player.send(view);
}

void sendMonstersBeaten(Player& player, const explore::CFightPVMHistory&) {
    auto& kills = player.state<ExplorationState>().kills;
    explore::SPVMHistoryView view;
    view.kills = kills[EncounterKinds::Monster];
    // Monsters and bosses share one map in the reply. Boss ids must differ from monster types,
    // since insert() leaves an existing key as it is.
    view.kills.insert(kills[EncounterKinds::Boss].begin(), kills[EncounterKinds::Boss].end());
    player.send(view);
}

}  // namespace

// A fight needs an earlier exploration: goExploring() stores the encounter that fightEncounter()
// then requires. The other handlers can be called at any time.
void addExplorationRules(Rules& rules) {
    rules.on(sendView);
    rules.on(inspire);
    rules.on(goExploring);
    rules.on(fightEncounter);
    rules.on(sendPlayersBeaten);
    rules.on(sendMonstersBeaten);
}

}  // namespace server
