// The camp war. It begins after a player has opened its page. In each of its five rounds the camps
// fight in pairs, and their fighters meet in the order of their strength. Rivals always take part,
// players once they have joined.
#include "protocols/CampWar.h"

#include <algorithm>
#include <array>
#include <bitset>

#include "config/Camps.h"
#include "config/campwar.h"
#include "config/game.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"
#include "demo/server/Mail.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"

namespace server {
namespace {

using namespace campwar;
using namespace campwar::msg;

// The shortest notice before round 1. callToWar uses it when the pause since the last war is over
// or almost over.
constexpr int64_t CallTime = 20 * World::Second;
constexpr int64_t PauseBetweenWars = 5 * World::Minute;
// The fights of a round run this long after its start. Until then cheers and buffs can be bought,
// because troopOf reads them at the moment of the fight.
constexpr int64_t PreparationTime = 30 * World::Second;
constexpr int64_t RoundTime = 120 * World::Second;
constexpr int64_t LootPause = 8 * World::Second;
constexpr int MostCheers = 5;
// Scales with the cheers of a player: troopOf passes 0.1 * 3 = 0.3 to strengthen for three of
// them.
constexpr double AttackPerCheer = 0.1;
constexpr int MostBuffs = 5;  // of one kind, for a camp in a round
constexpr int MostChests = 10;
constexpr int GoldPerPlace = 20;
constexpr size_t ListedRanks = 50;
constexpr int PrizeLetter = 615;
constexpr int PrizeMessage = 760;
constexpr int TooLateMessage = 761;

// Buff types count from 0, their table records from 1.
constexpr struct {
    // A buff type is the index into this array, so the order here must match the types that the
    // client sends and the order of the records. Each entry pairs the table column with the stat
    // that it raises.
    double CCampwarBuffInfo::*share;
    double Stats::*stat;
} Buffs[] = {{&CCampwarBuffInfo::binli, &Stats::army},
             {&CCampwarBuffInfo::gongji, &Stats::attack},
             {&CCampwarBuffInfo::fangyu, &Stats::defence},
             {&CCampwarBuffInfo::jilue, &Stats::wisdom}};
constexpr int BuffCount = std::size(Buffs);

// The state of a player in the current or the last war.
struct Soldier {
    // Holds for the whole war once set. muster clears it for everybody but the rivals.
    bool joined = false;
    int cheers = 0;
    int score = 0;
    // Victories in a row before the next fight. A defeat resets it, while a round without an
    // opponent leaves it as it is.
    int streak = 0;
    int chests = 0;
    int64_t lastChest = 0;
    // The time of the last defeat, or 0 after a paid revival. It does not keep the player out of
    // the next fight, since fightersBy looks at `joined` alone.
    int64_t deathTime = 0;
    std::bitset<BuffCount> buffsBought;  // in this round
};

// What a player keeps from one war to the next.
struct Purse {
    // Points are spent in buyItem, unlike Soldier::score, which decides the rankings. A fight adds
    // the same amount to both, a cheer adds to the points alone.
    int points = 0;
    int prize = 0;  // gold
    bool isAutomatic = false;
};

// Lasts for one round, as beginRound clears the map that holds it. Entries appear on first access,
// with no buffs and empty lists.
struct CampInRound {
    std::array<int, BuffCount> buffs{};
    std::list<AutoCampWarMsgInfo> buffNews;
    std::list<CampWarMessage> fights;
};

struct War {
    int round = 0;         // 0 between wars
    int64_t phaseEnd = 0;  // when the round, or the pause between wars, ends
    // True from the scheduling of a war until endWar, so that opening the page again, even in the
    // middle of a war, does not start a second chain of rounds.
    bool isCalled = false;
    bool hasBeenFought = false;
    std::map<int, CampInRound> camps;

    // A round that starts at second 1000 has its phaseEnd at 1120, so its preparation lasts until
    // 1120 - 120 + 30 = 1030, which is when beginRound has the fights run.
    bool isInPreparation(int64_t now) const {
        return round > 0 && now < phaseEnd - RoundTime + PreparationTime;
    }
};

// Record 1 also holds the values that do not depend on a cheer, such as scores and waiting times,
// hence the default. Callers pass another number just for the price of that cheer.
const CCampwarInfo& rates(int cheer = 1) {
    return recordOf(GetCCampwarInfoTableInstance(), cheer);
}

// Finds the camp in the host column alone, so a camp has an enemy here only if the table has a row
// with it as host. The result is 0 when there is none, and 0 means all camps to fightersBy.
int enemyOf(int camp, int round) {
    const auto& pairings = GetCCampwarFightInfoTableInstance();
    for (const int id : idsOf(pairings))
        if (const auto& pairing = pairings.getRecorder(id);
            pairing.state == round && pairing.host == camp)
            return pairing.opponent;
    return 0;
}

// The fighters of a camp, or of all camps for 0, sorted by the measure and then by level, highest
// first.
std::vector<Player*> fightersBy(int (*measure)(Player&), World& world, int camp = 0) {
    std::vector<Player*> fighters;
    for (Player& player : world.players())
        if (player.state<Soldier>().joined && (!camp || player.role.camp == camp))
            fighters.push_back(&player);
    // Of two fighters with the measure 30, the one of level 12 comes before the one of level 9,
    // and both come after a fighter with 40. Full ties keep the order of world.players(), so the
    // result is repeatable.
    std::stable_sort(fighters.begin(), fighters.end(), [measure](Player* a, Player* b) {
        return std::pair(measure(*a), a->role.level) > std::pair(measure(*b), b->role.level);
    });
    return fighters;
}

// The strength of the troop as it fights: rivals of a low level do not fight with all of theirs.
int power(Player& player) {
    // Uses sideOf and not troopOf, so cheers and buffs make a troop stronger in its fight but do
    // not change whom it meets.
    const Side side = sideOf(player);
    int power = 0;
    for (const auto& [slot, fighter] : side.slots) power += fighter.stats.score();
    for (const Fighter& fighter : side.reserves) power += fighter.stats.score();
    return power;
}

int score(Player& player) {
    return player.state<Soldier>().score;
}

// Do not keep the reference beyond the current round: beginRound clears the map and would leave it
// dangling.
CampInRound& campOf(Player& player) {
    return player.world.state<War>().camps[player.role.camp];
}

// --- Rankings

RoleRankInfo entryOf(Player& player, size_t rank) {
    const RoleDetail& role = player.role;
    return {static_cast<int32_t>(rank), role.roleId,   role.roleName, role.camp,
            captainOf(player).id,       score(player), role.level};
}

// Ranks the fighters by score and sums up their camps in the same pass. A camp without fighters
// does not appear in the list.
SGetCampWarRank rankings(World& world) {
    SGetCampWarRank lists;
    for (Player* const fighter : fightersBy(score, world)) {
        const RoleRankInfo entry = entryOf(*fighter, lists.roles.size() + 1);
        // Fighters beyond the first 50 are left out of the list, but their scores still count for
        // their camps below.
        if (lists.roles.size() < ListedRanks) lists.roles.push_back(entry);
        const auto camp = std::find_if(lists.camps.begin(), lists.camps.end(),
                                       [&](const auto& known) { return known.camp == entry.camp; });
        // Fighters arrive with the highest score first, so the one who creates the entry of a camp
        // is its best, and lends it the name, hero and level shown.
        if (camp != lists.camps.end())
            camp->score += entry.score;
        else
            lists.camps.push_back(
                {0, entry.camp, entry.score, entry.roleId, entry.name, entry.heroId, entry.level});
    }
    // The sum decides: a camp with the scores 30 and 20 beats a camp with a single 40. The sort is
    // stable, so of two equal camps the one whose best fighter ranks higher stays in front.
    lists.camps.sort([](const auto& a, const auto& b) { return a.score > b.score; });
    int rank = 0;
    for (CampRankInfo& camp : lists.camps) camp.rank = ++rank;
    return lists;
}

// --- Messages to the client

std::list<RRoleInfo> namesOf(World& world, int camp) {
    // Sorted by power, as for the fights, so the client sees the names in the order in which they
    // would be paired.
    std::list<RRoleInfo> names;
    for (const Player* const fighter : fightersBy(power, world, camp))
        names.push_back({fighter->role.roleId, fighter->role.roleName});
    return names;
}

// Fills the three lists that several messages share; the position in each list is the buff type.
// The result depends on the player and not just on the camp, because everybody can buy each kind
// once per round.
template <class Message> Message withBuffs(Player& player) {
    Message message;
    for (int type = 0; type < BuffCount; ++type) {
        const int count = campOf(player).buffs[type];
        message.buffValue.push_back(count);
        message.buffMax.push_back(MostBuffs);
        message.buffAvailable.push_back(count < MostBuffs &&
                                        !player.state<Soldier>().buffsBought[type]);
    }
    return message;
}

void sendState(Player& player) {
    const War& war = player.world.state<War>();
    auto message = withBuffs<SSendCampWarState>(player);
    message.state = war.round;
    // Counts down to the end of the round or, between wars, of the pause. callToWar must have run
    // before, since it moves a phaseEnd that has already passed into the future.
    message.timeLeft = war.phaseEnd - player.world.now();
    message.autoFight = player.state<Purse>().isAutomatic;
    message.cheerCount = player.state<Soldier>().cheers;
    if (war.round > 0)
        message.enemyRoles = namesOf(player.world, enemyOf(player.role.camp, war.round));
    player.send(message);
}

void sendBuffNews(Player& player) {
    War& war = player.world.state<War>();
    SAutoAllCampWarBuff message;
    for (const int camp : {player.role.camp, enemyOf(player.role.camp, war.round)})
        for (const auto& buff : war.camps[camp].buffNews) message.messages.push_back(buff);
    player.send(message);
}

void sendFights(Player& player) {
    SCampWarMessages message;
    // The log covers the whole camp, whereas the two counters belong to this player.
    message.messages = campOf(player).fights;
    message.counter1 = score(player);
    message.counter2 = player.state<Purse>().points;
    player.send(message);
}

// The client clears its fight log when it gets SGetCampWarMainView, so the fights are sent after
// that message.
void sendRound(Player& player) {
    const Soldier& soldier = player.state<Soldier>();
    const int round = player.world.state<War>().round;
    auto view = withBuffs<SGetCampWarMainView>(player);
    view.joined = view.fightState = soldier.joined;
    view.deathTime = soldier.deathTime;
    view.counter1 = soldier.score;
    view.counter2 = player.state<Purse>().points;
    view.cheerCount = soldier.cheers;
    view.camp = player.role.camp;
    view.ownRoles = namesOf(player.world, view.camp);
    view.enemyRoles = namesOf(player.world, enemyOf(view.camp, round));
    player.send(view);
    sendBuffNews(player);
    sendFights(player);
}

void sendLastWar(Player& player) {
    // Still works after the war because the soldiers keep their scores until the next muster.
    const SGetCampWarRank lists = rankings(player.world);
    require(!lists.roles.empty());
    SSendCampWarEndInfo end;
    end.winner = lists.camps.front();
    end.bestRole = lists.roles.front();
    // A player who did not fight or is not among the listed ranks keeps the default of myRank.
    for (const RoleRankInfo& entry : lists.roles)
        if (entry.roleId == player.role.roleId) end.myRank = entry.rank;
    end.counter1 = score(player);
    end.counter2 = player.state<Purse>().points;
    end.endValue = end.hasPrize = player.state<Purse>().prize > 0;
    player.send(end);
}

void tellAll(World& world, void (*tell)(Player&)) {
    for (Player& player : world.players())
        if (player.isOnline()) tell(player);
}

// --- Fights

Side troopOf(Player& player) {
    Side side = sideOf(player);
    side.strengthen(&Stats::attack, AttackPerCheer * player.state<Soldier>().cheers);
    for (int type = 0; type < BuffCount; ++type) {
        // Several buffs of one kind add up before they are applied: three of them pass three times
        // the share of the record in a single call.
        const auto& buff = recordOf(GetCCampwarBuffInfoTableInstance(), type + 1);
        side.strengthen(Buffs[type].stat, buff.*Buffs[type].share * campOf(player).buffs[type]);
    }
    return side;
}

// Records a fight and its points for a player. `opponent` is null when nobody was left to fight;
// that earns points, too.
void book(Player& player, const Player* opponent, bool won) {
    Soldier& soldier = player.state<Soldier>();
    // Starts out as a bye, which pays blankscore1 and leaves streak and deathTime alone. The
    // branch below overwrites it when there was an opponent.
    CampWarMessage fight{FightResults::Bye, player.role.roleName, {}, 0, rates().blankscore1};
    if (opponent) {
        fight.result = won ? FightResults::Won : FightResults::Lost;
        fight.opponentName = opponent->role.roleName;
        // Uses the streak from before this fight, so it must come before the update below. With a
        // winscore1 of 10 and a continueaward of 2, three victories in a row would pay 10, 12 and
        // 14.
        fight.score =
            won ? rates().winscore1 + rates().continueaward * soldier.streak : rates().losescore1;
        fight.winStreak = soldier.streak = won ? soldier.streak + 1 : 0;
        if (!won) soldier.deathTime = player.world.now();
    }
    soldier.score += fight.score;
    player.state<Purse>().points += fight.score;
    campOf(player).fights.push_back(fight);
}

// Removes the weakest rival, or the weakest player if there is no rival, and returns it. The
// fighters are sorted by their strength, the strongest first.
Player* takeWeakest(std::vector<Player*>& fighters) {
    // Searches from the weak end, so the first rival it meets is the weakest. Players are thus
    // spared a round without a fight as long as a rival can sit out instead. The list must not be
    // empty.
    auto weakest = std::find_if(fighters.rbegin(), fighters.rend(),
                                [](Player* fighter) { return fighter->kind == Player::Rival; });
    if (weakest == fighters.rend()) weakest = fighters.rbegin();
    Player* const taken = *weakest;
    // The base of a reverse iterator points one element further on, so the element itself is the
    // one before it.
    fighters.erase(std::prev(weakest.base()));
    return taken;
}

// Takes the lists by value because it shortens and swaps them. With 5 fighters against 3, two of
// the five are taken out and get a bye, then the rest meet strongest against strongest. If one
// side is empty, the whole other side gets byes.
void fightPairs(World& world, std::vector<Player*> many, std::vector<Player*> few) {
    if (many.size() < few.size()) many.swap(few);
    std::vector<Player*> leftOver;
    while (many.size() > few.size()) leftOver.push_back(takeWeakest(many));
    for (size_t i = 0; i < few.size(); ++i) {
        // `won` is the result of the first side, here the fighter from `many`, so the other one is
        // booked with its opposite.
        const bool won = runBattle({troopOf(*many[i]), {troopOf(*few[i])}}, world.dice).won;
        book(*many[i], few[i], won);
        book(*few[i], many[i], !won);
    }
    for (Player* const fighter : leftOver) book(*fighter, nullptr, false);
}

void fightRound(World& world, int round) {
    for (int camp = 1; camp <= camps::Count; ++camp)
        if (const int enemy = enemyOf(camp, round); enemy > camp)
            fightPairs(world, fightersBy(power, world, camp), fightersBy(power, world, enemy));
}

// --- The course of a war

void muster(World& world) {
    for (Player& player : world.players()) {
        // Clears scores, cheers, streaks and chests, and with them the results of the last war.
        // The Purse is left alone, so points and unclaimed gold survive.
        player.state<Soldier>() = {};
        player.state<Soldier>().joined = player.kind == Player::Rival;
    }
}

bool canPayCheer(Player& player) {
    // The cap keeps the lookup inside the price records: after five cheers it asks for the price
    // of the fifth again, not for a sixth. The callers that buy must therefore check the limit
    // themselves.
    const int cheer = std::min(player.state<Soldier>().cheers + 1, MostCheers);
    return balance(player, Currency::Gold) >= rates(cheer).personalguwucost;
}

void buyCheer(Player& player) {
    Soldier& soldier = player.state<Soldier>();
    // The price belongs to the cheer about to be bought: with two cheers so far, record 3 is read.
    // The caller has made sure that fewer than MostCheers are in use.
    take(player, Currency::Gold, rates(soldier.cheers + 1).personalguwucost);
    ++soldier.cheers;
    player.state<Purse>().points += rates().guwuaward;
}

// Prepares a player for a round. A rival sometimes gives its camp a buff. A player who has chosen
// automatic fights joins the war, and buys a cheer (a stronger attack) if possible.
void prepare(Player& player) {
    constexpr int RivalsChance = 25;
    Soldier& soldier = player.state<Soldier>();
    // Buff purchases start afresh in every round, while cheers last until the end of the war.
    soldier.buffsBought.reset();
    if (player.kind == Player::Rival && player.world.dice.chance(RivalsChance)) {
        const int type = player.world.dice.between(0, BuffCount - 1);
        CampInRound& camp = campOf(player);
        camp.buffs[type] = std::min(camp.buffs[type] + 1, MostBuffs);
        camp.buffNews.push_back({player.role.roleName, 0, type});
    }
    if (!player.state<Purse>().isAutomatic) return;
    soldier.joined = true;
    // Runs once per round, so automatic mode adds at most one cheer in each. Without enough gold
    // the player still fights, just without a new cheer.
    if (soldier.cheers < MostCheers && canPayCheer(player)) buyCheer(player);
}

// Adds the gold for the rank of the fighter's camp to the prize that the fighter can claim, and
// sends a letter.
void award(Player& fighter, int rankOfCamp) {
    // The last camp gets 20 and each better place 20 more: with three camps, that is 60, 40 and
    // 20. The sum is added to gold that has not been claimed yet.
    const int gold = GoldPerPlace * (camps::Count + 1 - rankOfCamp);
    fighter.state<Purse>().prize += gold;
    sendMail(fighter, PrizeLetter, {std::to_wstring(rankOfCamp), std::to_wstring(gold)});
}

void endWar(World& world) {
    // Sets the round to 0, starts the pause, allows a new call and drops the buffs and logs.
    // hasBeenFought stays true, otherwise the next call would fight another war at once. The
    // scores live in Soldier and are still there for the rankings below.
    world.state<War>() = {0, world.now() + PauseBetweenWars, false, true, {}};
    for (const CampRankInfo& camp : rankings(world).camps)
        for (Player* const fighter : fightersBy(score, world, camp.camp))
            if (score(*fighter) > 0) award(*fighter, camp.rank);
    tellAll(world, sendState);
}

void beginRound(World& world, int round) {
    if (round > WarStates::LastRound) return endWar(world);
    // Must come before prepare, which joins the automatic players; a later muster would throw them
    // out again.
    if (round == 1) muster(world);
    War& war = world.state<War>();
    war.round = round;
    war.phaseEnd = world.now() + RoundTime;
    // Must come before prepare as well, since the rivals put their buffs for the new round into
    // this map.
    war.camps.clear();
    // All players are prepared before anybody is told, so the messages already contain every buff
    // of the rivals.
    for (Player& player : world.players()) prepare(player);
    tellAll(world, sendState);
    tellAll(world, sendBuffNews);
    world.after(PreparationTime, [&world, round] {
        fightRound(world, round);
        tellAll(world, sendFights);
    });
    // Each round schedules the next, and the call after the last round ends the war. Five rounds
    // of 120 seconds make a war of ten minutes.
    world.after(RoundTime, [&world, round] { beginRound(world, round + 1); });
}

// Schedules the next war, unless that is done already. The first call also lets the rivals fight a
// war at once, so that there are results to show.
void callToWar(World& world) {
    War& war = world.state<War>();
    // No round is prepared here and endWar is not called, so this first war has neither buffs nor
    // prizes. It leaves just scores, points and a fight log, which sendLastWar and the rankings
    // need.
    if (!std::exchange(war.hasBeenFought, true)) {
        muster(world);
        for (int round = 1; round <= WarStates::LastRound; ++round) fightRound(world, round);
    }
    if (std::exchange(war.isCalled, true)) return;
    // One minute after a war, four minutes of the pause are left and the next one starts then. Ten
    // minutes after it, the pause is over and the war starts in 20 seconds.
    war.phaseEnd = std::max(war.phaseEnd, world.now() + CallTime);
    world.at(war.phaseEnd, [&world] { beginRound(world, 1); });
}

// --- Requests

void sendMainView(Player& player, const CGetCampWarMainView&) {
    requireFeature(player, Feature::CampWar);
    // Comes first because it sets the phaseEnd that sendState reports and makes sure that
    // sendLastWar finds fighters.
    callToWar(player.world);
    sendState(player);
    if (player.world.state<War>().round > 0)
        sendRound(player);
    else
        sendLastWar(player);
}

void sendRankings(Player& player, const CGetCampWarRank&) {
    player.send(rankings(player.world));
}

bool isInPreparation(Player& player) {
    return player.world.state<War>().isInPreparation(player.world.now());
}

// A player who joins after the fights of this round takes part from the next round on.
void join(Player& player, const CStartCampWarFight&) {
    requireFeature(player, Feature::CampWar);
    // Between wars joining would be lost, as muster resets everybody before round 1.
    require(player.world.state<War>().round > 0);
    player.state<Soldier>().joined = true;
    sendRound(player);
    if (!isInPreparation(player)) player.send(SStartCampWarFight());
}

void cheer(Player& player, const CAddCampWarBuff&) {
    requireFeature(player, Feature::CampWar);
    require(isInPreparation(player), TooLateMessage);
    require(player.state<Soldier>().cheers < MostCheers);
    // Comes before join, so that the view sent there already shows the new cheer and its points.
    buyCheer(player);
    if (!player.state<Soldier>().joined) join(player, {});
    SAddCampWarBuff reply;
    reply.cheerCount = player.state<Soldier>().cheers;
    player.send(reply);
    sendFights(player);  // this message contains the new points
}

void buyBuff(Player& player, const CAddAllCampWarBuff& request) {
    Soldier& soldier = player.state<Soldier>();
    const int type = request.buffType;
    require(isInPreparation(player), TooLateMessage);
    // The range check must precede any use of the type as an index, here and in the next line.
    require(soldier.joined && type >= 0 && type < BuffCount);
    require(!soldier.buffsBought[type] && campOf(player).buffs[type] < MostBuffs);
    take(player, Currency::Gold, rates().wholeguwucost);
    // Since each player can buy a kind once per round, a camp needs several buyers, or rivals, to
    // reach MostBuffs.
    soldier.buffsBought.set(type);
    ++campOf(player).buffs[type];
    campOf(player).buffNews.push_back({player.role.roleName, 0, type});
    for (Player* const comrade : fightersBy(power, player.world, player.role.camp)) {
        // Built anew for every comrade, because what is still available differs from player to
        // player.
        auto news = withBuffs<SAddAllCampWarBuff>(*comrade);
        news.name = player.role.roleName;
        news.buffType = type;
        comrade->send(news);
    }
}

void setAutomatic(Player& player, const CAutoCampWar& request) {
    requireFeature(player, Feature::CampWar);
    SAutoCampWar reply;
    // Nothing is paid here; prepare buys the cheers from the next round on. A player who cannot
    // pay for the next cheer is told so, and automatic mode stays off.
    reply.result = !request.on           ? AutoCheerResults::Off
                   : canPayCheer(player) ? AutoCheerResults::On
                                         : AutoCheerResults::NoMoney;
    player.state<Purse>().isAutomatic = reply.result == AutoCheerResults::On;
    player.send(reply);
}

void relive(Player& player, const CCampWarRelive&) {
    Soldier& soldier = player.state<Soldier>();
    // Revival is sold just while the wait after a defeat lasts. Setting deathTime to 0 below ends
    // that wait, so it cannot be paid for twice.
    require(player.world.now() < soldier.deathTime + rates().fuhuowait * World::Second);
    take(player, Currency::Gold, rates().fuhuocost);
    soldier.deathTime = 0;
    SCampWarRelive reply;
    reply.result = 1;
    player.send(reply);
}

void pickUpChest(Player& player, const CGetCampWarFall&) {
    Soldier& soldier = player.state<Soldier>();
    const int64_t now = player.world.now();
    require(player.world.state<War>().round > 0);
    // A request that comes too early or after the tenth chest is not refused; it gets the reply
    // without an item. After a chest at second 100, the next one is due at 108. muster resets the
    // count for each war.
    if (soldier.chests < MostChests && now >= soldier.lastChest + LootPause) {
        ++soldier.chests;
        soldier.lastChest = now;
        showGains(player, {giveItem(player, recordOf(GetCCampWarFallTableInstance(), 1).awardID)});
    }
    SGetCampWarFall reply;
    reply.lootLeft = MostChests - soldier.chests;
    player.send(reply);
}

void claimPrize(Player& player, const CGetCampWarPrize&) {
    // Reads and clears the prize in one step, so a repeated request finds 0 and is refused.
    const int gold = std::exchange(player.state<Purse>().prize, 0);
    require(gold > 0, refusal::AlreadyTaken);
    give(player, Currency::Gold, gold);
    player.send(notice(PrizeMessage, {std::to_wstring(gold)}));
}

void buyItem(Player& player, const CBuyCampWarItem& request) {
    const auto& offer = recordOf(game::GetchuodongduihuanTableInstance(), request.id);
    int& points = player.state<Purse>().points;
    // The table also lists exchanges of other kinds, which must not be paid for with these points.
    require(offer.huodongtype == play::ExchangeKinds::CampWar);
    require(points >= offer.tiaojianshuliang, refusal::NoPoints);
    SBuyCampWarItem reply;
    // Subtracts the price and reports what is left. The check above keeps the points from falling
    // below 0.
    reply.counter2 = points -= offer.tiaojianshuliang;
    player.send(reply);
    showGains(player, {giveItem(player, offer.jiangliid, offer.jianglinum)});
}

// Fails during a war.
void changeCamp(Player& player, const CChangeCamp& request) {
    SChangeCamp reply;
    // Pairings, buffs and fight logs all go by the camp of the role, so it must not change while a
    // round is running. A bad request gets a reply with a false result instead of a refusal.
    reply.result = camps::IsCamp(request.camp) && request.camp != player.role.camp &&
                   player.world.state<War>().round == 0;
    player.send(reply);
    if (!reply.result) return;
    player.role.camp = request.camp;
    refreshTroops(player);
}

}  // namespace

// No timer is set up here: the first war is scheduled when a player opens the main view.
void addCampWarRules(Rules& rules) {
    rules.on(sendMainView);
    rules.on(sendRankings);
    rules.on(join);
    rules.on(cheer);
    rules.on(buyBuff);
    rules.on(setAutomatic);
    rules.on(relive);
    rules.on(pickUpChest);
    rules.on(claimPrize);
    rules.on(buyItem);
    rules.on(changeCamp);
}

}  // namespace server
