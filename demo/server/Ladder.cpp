// The ladder. A role begins at a rank that suits its level. Places without a role have computer
// opponents. The holder of each place has a score bag, which fills with time. A challenger who wins
// gets the better of the two places, and a share of the loser's bag if nobody has robbed it yet.
#include "demo/server/Ladder.h"

#include <algorithm>

#include "config/attr.h"
#include "config/Camps.h"
#include "config/task.h"
#include "demo/server/Fight.h"
#include "demo/server/Goods.h"
#include "demo/server/Mail.h"
#include "protocols/Attr.h"

namespace server {
namespace {

using namespace fight::msg;

constexpr int ListedRanks = 30;
constexpr int ComputersTroop = 5;
constexpr int PlaceTakenLetter = 612;
constexpr int RobbedLetter = 613;
constexpr int SilverPerLevel = 50;
constexpr int FirstBag = 1;
constexpr int FightSupply = 3003;

using fight::LadderRowKinds;

struct Place {
    Player* holder = nullptr;  // null: a computer opponent
    fight::ScoreBag bag;
};

struct LadderFights {
    int used = 0;  // fights used today; an item or a purchase gives one back
};

struct Ladder {
    std::map<int, Place> places;  // by rank; each is added when it is first needed
};

// --- Score bags

const task::CScoreBagConfig& configOf(const fight::ScoreBag& bag) {
    return recordOf(task::GetCScoreBagConfigTableInstance(), bag.bagId);
}

int64_t fullAt(const fight::ScoreBag& bag) {
    return bag.startTime + configOf(bag).maxTime * World::Minute;
}

bool isRobbed(const fight::ScoreBag& bag) {
    return bag.robTime > bag.startTime;
}

fight::ScoreBag newBag(int id, int64_t start) {
    fight::ScoreBag bag{0, start, static_cast<uint8_t>(id), 0};
    bag.score = configOf(bag).maxScore;
    return bag;
}

// Invents a bag. Neighbouring ranks get bags of different kinds and ages.
fight::ScoreBag madeUpBag(int rank, int64_t now) {
    constexpr int OldestMinutes = 180;
    constexpr int Stride = 47;
    const std::vector<int> ids = choiceOf(task::GetCScoreBagConfigTableInstance());
    return newBag(ids[rank % ids.size()], now - rank * Stride % OldestMinutes * World::Minute);
}

// The score that a bag holds now if nobody has robbed it.
int scoreBy(const fight::ScoreBag& bag, int64_t now) {
    const auto& config = configOf(bag);
    const int64_t minutesLeft = std::max<int64_t>(fullAt(bag) - now, 0) / World::Minute;
    const int64_t growth = config.maxScore - config.initialScore;
    return static_cast<int>(config.initialScore +
                            growth * (config.maxTime - minutesLeft) / config.maxTime);
}

// Takes a share of the bag's present score and returns it. A bag can be robbed only once, so a
// second call returns 0. What is left in the bag keeps growing.
int rob(fight::ScoreBag& bag, bool fromAbove, int64_t now) {
    if (isRobbed(bag)) return 0;
    const auto& config = configOf(bag);
    const double share = fromAbove ? config.down : config.up;
    const int loot = static_cast<int>(scoreBy(bag, now) * share);
    bag.score -= loot;
    bag.robTime = std::max(now, bag.startTime + 1);
    return loot;
}

// --- Places

const task::ctianticonfig& firstRange(const std::function<bool(const task::ctianticonfig&)>& fits) {
    const auto& ranges = task::GetctianticonfigTableInstance();
    const std::vector<int> ids = choiceOf(ranges);
    for (const int id : ids)
        if (fits(ranges.getRecorder(id))) return ranges.getRecorder(id);
    return ranges.getRecorder(ids.back());
}

const task::ctianticonfig& rangeAt(int rank) {
    return firstRange([rank](const auto& range) { return rank <= range.endrank; });
}

// Computer opponents and rivals (played by the server) never collect their bags. So a robbed bag of
// theirs is replaced by a new one when it would have been full.
Place& placeAt(World& world, int rank) {
    Place& place = world.state<Ladder>().places[rank];
    const bool isPlayed = place.holder && place.holder->kind != Player::Rival;
    if (!place.bag.bagId || (!isPlayed && isRobbed(place.bag) && world.now() > fullAt(place.bag)))
        place.bag = madeUpBag(rank, world.now());
    return place;
}

// Places a new role on the ladder. A new player's score bag is already full.
void giveFirstPlace(Player& player) {
    auto& places = player.world.state<Ladder>().places;
    const int level = player.role.level;
    int rank = firstRange([level](const auto& range) { return range.level <= level; }).srartrank;
    while (places[rank].holder) ++rank;
    places[rank] = {&player, {}};
    if (player.kind != Player::Rival)
        places[rank].bag = newBag(FirstBag, player.world.now() - World::Day);
}

void placeRivals(World& world) {
    const std::vector<Player*> rivals = world.rivals();
    std::for_each(rivals.rbegin(), rivals.rend(), [](Player* rival) { giveFirstPlace(*rival); });
}

int leaderAt(int rank) {
    const std::vector<int>& leaders = rangeAt(rank).battleID;
    if (leaders.empty()) refuseForLack(typeid(task::ctianticonfig), "a battleID");
    return leaders[rank % leaders.size()];
}

fight::LadderRoleInfo rowAt(World& world, int rank, uint8_t kind) {
    const Place& place = placeAt(world, rank);
    fight::LadderRoleInfo row;
    row.rank = static_cast<int16_t>(rank);
    row.kind = kind;
    row.bag = place.bag;
    // Unless `kind` is OwnRow, the client shows the score of a robbed bag as it is sent, so the
    // present score is sent. For any other bag, the score of the full bag is sent, and the client
    // computes the present score itself.
    if (isRobbed(row.bag) && kind != LadderRowKinds::OwnRow)
        row.bag.score -= configOf(row.bag).maxScore - scoreBy(row.bag, world.now());
    if (!place.holder) {
        row.camp = static_cast<uint8_t>(rank % camps::Count + 1);
        row.level = static_cast<int16_t>(rangeAt(rank).level);
        row.heroIds[leaderAt(rank)] = 1;
        return row;
    }
    const RoleDetail& role = place.holder->role;
    const Fighter captain = captainOf(*place.holder);
    row.camp = static_cast<uint8_t>(role.camp);
    row.roleId = role.roleId;
    row.name = role.roleName;
    row.level = role.level;
    row.heroIds[captain.id] = static_cast<uint8_t>(captain.color);
    return row;
}

// The ranks that sendOpponents() lists: the player's own rank, the three above and the two below
// it, and two farther up the ladder. Near the top there are fewer.
std::set<int> ranksAround(int rank) {
    std::set<int> ranks{rank * 4 / 5, rank * 9 / 10};
    for (int near = rank - 3; near <= rank + 2; ++near) ranks.insert(near);
    ranks.erase(ranks.begin(), ranks.lower_bound(1));
    return ranks;
}

// --- Requests

SEnterLadder headerFor(Player& player) {
    SEnterLadder message;
    message.usedFights = static_cast<uint8_t>(player.state<LadderFights>().used);
    message.myRank = static_cast<int16_t>(ladderRankOf(player));
    message.myScore = static_cast<int32_t>(balance(player, Currency::LadderScore));
    message.bag = placeAt(player.world, message.myRank).bag;
    return message;
}

void sendOpponents(Player& player, const CEnterLadder& = {}) {
    setNews(player, NewsIds::Ladder, false);
    SEnterLadder reply = headerFor(player);
    for (const int rank : ranksAround(reply.myRank))
        reply.roles.push_back(
            rowAt(player.world, rank,
                  rank == reply.myRank ? LadderRowKinds::OwnRow : LadderRowKinds::Opponent));
    player.send(reply);
}

void sendRankList(Player& player, const CGetLadderRankList&) {
    SEnterLadder reply = headerFor(player);
    for (int rank = 1; rank <= ListedRanks; ++rank)
        reply.roles.push_back(rowAt(player.world, rank, LadderRowKinds::RankEntry));
    player.send(reply);
}

void collectBag(Player& player, const CGetScoreBag&) {
    World& world = player.world;
    fight::ScoreBag& bag = placeAt(world, ladderRankOf(player)).bag;
    require(world.now() > fullAt(bag));
    give(player, Currency::LadderScore, bag.score);
    bag = newBag(world.dice.pick(choiceOf(task::GetCScoreBagConfigTableInstance())), world.now());
    sendOpponents(player);
}

void setUsedFights(Player& player, int used) {
    attr::SRefreshBiwu message;
    message.usedFights = player.state<LadderFights>().used = used;
    player.send(message);
}

void restoreFight(Player& player) {
    const int used = player.state<LadderFights>().used;
    require(used > 0);
    setUsedFights(player, used - 1);
}

Battle battleFor(Player& player, const Place& place, int rank) {
    if (place.holder) return {sideOf(player), {sideOf(*place.holder)}, BattleType::Duel};
    return {sideOf(player), npcWaves(leaderAt(rank), rangeAt(rank).level, 1, ComputersTroop)};
}

// Call this before the places change, since it compares the loser's present rank with `newRank`.
void tellLoser(Player& loser, const Player& winner, int loot, int newRank) {
    const auto write = [&](int letter, int number) {
        sendMail(loser, letter, {winner.role.roleName, std::to_wstring(number)},
                 msg::MailActions::ToLadder);
        setNews(loser, NewsIds::Ladder);
    };
    if (newRank != ladderRankOf(loser)) write(PlaceTakenLetter, newRank);
    if (loot > 0) write(RobbedLetter, loot);
}

void challenge(Player& player, const CFightLadderRole& request) {
    World& world = player.world;
    const int own = ladderRankOf(player);
    const int rank = request.targetRank;
    const int used = player.state<LadderFights>().used;
    requireFeature(player, Feature::Ladder);
    require(used < recordOf(attr::GetclevelconfigTableInstance(), player.role.level).invitetimes,
            refusal::NoMoreToday);
    require(request.myRank == own && rank != own && ranksAround(own).count(rank));
    Place& place = placeAt(world, rank);
    require(request.targetId == (place.holder ? place.holder->role.roleId : 0));

    Outcome outcome = runBattle(battleFor(player, place, rank), world.dice);
    fight::BattleResult& result = outcome.script.result;
    if (outcome.won) {
        result.money = SilverPerLevel * player.role.level;
        result.ladderValue = rob(place.bag, own < rank, world.now());
        result.reward = rangeAt(rank).jifena + result.ladderValue;
        if (place.holder) tellLoser(*place.holder, player, result.ladderValue, std::max(own, rank));
        if (rank < own) std::swap(place, placeAt(world, own));
    }
    setUsedFights(player, used + 1);
    give(player, Currency::Silver, result.money);
    give(player, Currency::LadderScore, result.reward);
    player.send(outcome.script);
    player.send(SFightLadderRole());
}

}  // namespace

int ladderRankOf(Player& player) {
    for (const auto& [rank, place] : player.world.state<Ladder>().places)
        if (place.holder == &player) return rank;
    refuse();
}

void addLadderRules(Rules& rules) {
    rules.on(sendOpponents);
    rules.on(sendRankList);
    rules.on(collectBag);
    rules.on(challenge);
    rules.uses[FightSupply] = restoreFight;
    rules.started.push_back(placeRivals);
    rules.created.push_back([](Player& player) {
        if (player.kind != Player::Rival) giveFirstPlace(player);
    });
    rules.newDay.push_back([](Player& player) { setUsedFights(player, 0); });
}

}  // namespace server
