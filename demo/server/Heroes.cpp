// Requests about heroes: placing them in the troop, evolving, cultivating and selling them.
#include "protocols/Heroes.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "config/attr.h"
#include "config/item.h"
#include "demo/server/Goods.h"
#include "demo/server/Heroes.h"
#include "demo/server/Stats.h"

namespace server {
namespace {

using item::BagTypes;

constexpr int TroopIsFull = 429;
constexpr int FullyEvolved = 731;
constexpr int NoRoomToCultivate = 732;
constexpr int AlreadyInTroop = 733;

// --- The troop, in which no hero stands twice

int16_t recruitFor(Player& player, int key, const Troop* replaced) {
    const Hero& hero = ownHero(player, key);
    // This covers the replaced place too, so a switch to the hero who already stands there is
    // refused.
    require(!isInTroop(player, key), AlreadyInTroop, {nameOf(hero.heroId)});
    for (const Troop& place : player.role.troops)
        if (const int serving = ownHero(player, place.heroKey).heroId;
            &place != replaced && isSameHero(serving, hero.heroId))
            refuse(AlreadyInTroop, {nameOf(serving)});
    return hero.heroKey;
}

void addToTroop(Player& player, const hero::CAddTroop& request) {
    const int places = recordOf(attr::GetclevelconfigTableInstance(), player.role.level).canzhan;
    require(static_cast<int>(player.role.troops.size()) < places, TroopIsFull);
    Troop place;
    place.heroKey = recruitFor(player, request.heroKey, nullptr);
    player.role.troops.push_back(place);
    refreshTroops(player);
}

// Equipment, skills and vice heroes stay with the place.
void switchHero(Player& player, const hero::CSwitchHero& request) {
    require(request.place >= 1 && request.place <= player.role.troops.size());
    Troop& place = *std::next(player.role.troops.begin(), request.place - 1);
    place.heroKey = recruitFor(player, request.heroKey, &place);
    refreshTroops(player);
}

// --- Evolution

void evolve(Player& player, const hero::CUpgradeHero& request) {
    constexpr int LastEvolution = 5;
    constexpr int HighestPlainColor = 4;
    requireFeature(player, Feature::Evolution);
    Hero& hero = ownHero(player, request.heroKey);
    const Hero& copy = ownHero(player, request.materialKey);
    // Equal keys lead to the same object. Without this, a hero could be consumed for its own
    // evolution.
    require(&hero != &copy);
    // Up to base color 4 the material must have the very same hero id; above it, a linked hero
    // will do.
    require(hero.baseColor > HighestPlainColor ? isSameHero(hero.heroId, copy.heroId)
                                               : hero.heroId == copy.heroId);
    require(hero.evolution < LastEvolution, FullyEvolved, {nameOf(hero.heroId)});

    // The material is gone after this, so all checks come first and `copy` must not be used below.
    takeHeroes(player, {request.materialKey});
    // Each material is one step. The steps needed are read before the evolution rises: if they are
    // 3, the third material raises it and the progress restarts at 0.
    if (++hero.evoProgress >= evolutionSteps(hero)) {
        ++hero.evolution;
        hero.evoProgress = 0;
    }
    refreshHero(player, hero);
    player.send(hero::SUpgradeHero());
}

// --- Cultivation

// A result that the player has not accepted yet.
struct Cultivation {
    int heroKey;
    int times;
    hero::SReplyXiulianResult change;
};
using PendingCultivation = std::optional<Cultivation>;

// Each level after the first opens baseColor times: level 10 with color 3 opens 27, so 7 remain
// after 20. A negative remainder counts as 0, so transfer() can still pass on experience alone,
// with 0 times.
void requireRoom(const Player& player, const Hero& hero, int times) {
    const int open = (levelOf(player, hero) - 1) * hero.baseColor - hero.xiulianTimes;
    require(times <= std::max(open, 0), NoRoomToCultivate);
}

void addCultivation(Hero& hero, int times, const hero::SReplyXiulianResult& change) {
    const auto add = [](int16_t& value, int more) {
        // The sum is an int, so it can be capped before it is narrowed: 32760 + 20 gives 32767
        // instead of wrapping to a negative number.
        value = static_cast<int16_t>(std::clamp(value + more, INT16_MIN, INT16_MAX));
    };
    add(hero.xiulianTimes, times);
    add(hero.xiulianArmy, change.army);
    add(hero.xiulianAttack, change.attack);
    add(hero.xiulianDefend, change.defend);
    add(hero.xiulianWisdom, change.wisdom);
}

void cultivate(Player& player, const hero::CRequestXiulian& request) {
    constexpr int ArmyPerPoint = 5;
    // The ordinary kind of cultivation, and the kind that also costs gold.
    constexpr struct { int pills, gold, worst, best; } kinds[] = {{2, 0, -2, 3}, {1, 10, -1, 4}};

    requireFeature(player, Feature::Cultivation);
    require(request.kind >= 1 && request.kind <= std::size(kinds) && request.count >= 1);
    // This also bounds the count before it is multiplied by the costs.
    requireRoom(player, ownHero(player, request.heroKey), request.count);
    const auto& kind = kinds[request.kind - 1];
    // Gold is checked before the pills are taken, so a player short of gold keeps the pills.
    requireAmount(player, Currency::Gold, kind.gold * request.count);
    takeItems(player, KnownItems::TrainingPill, kind.pills * request.count);
    if (kind.gold > 0) take(player, Currency::Gold, kind.gold * request.count);

    hero::SReplyXiulianResult change;
    for (int time = 0; time < request.count; ++time)
        for (int32_t* stat : {&change.army, &change.attack, &change.defend, &change.wisdom})
            *stat += player.world.dice.between(kind.worst, kind.best);
    change.army *= ArmyPerPoint;
    // Replaces an earlier result that was not accepted; what that one cost is not returned.
    player.state<PendingCultivation>() = Cultivation{request.heroKey, request.count, change};
    player.send(change);
}

void keepCultivation(Player& player, const hero::CSaveXiulian&) {
    // The result is removed as it is read, so a second request cannot add it again.
    const PendingCultivation roll = std::exchange(player.state<PendingCultivation>(), {});
    require(roll.has_value());
    Hero& hero = ownHero(player, roll->heroKey);
    // The room is checked again, because transfer() may have filled it since the roll.
    requireRoom(player, hero, roll->times);
    addCultivation(hero, roll->times, roll->change);
    refreshHero(player, hero);
}

// Moves the extra experience and the cultivation of one hero to another. The giver itself stays.
void transfer(Player& player, const hero::CPassHero& request) {
    Hero& giver = ownHero(player, request.giverKey);
    Hero& receiver = ownHero(player, request.receiverKey);
    require(&giver != &receiver);
    // The gains are tried on a copy, so that the room is measured with the added experience. If it
    // falls short, neither hero has changed.
    Hero grown = receiver;
    grown.extExp =
        static_cast<int32_t>(std::min<int64_t>(int64_t{receiver.extExp} + giver.extExp, INT32_MAX));
    requireRoom(player, grown, giver.xiulianTimes);

    hero::SReplyXiulianResult change;
    change.army = std::exchange(giver.xiulianArmy, 0);
    change.attack = std::exchange(giver.xiulianAttack, 0);
    change.defend = std::exchange(giver.xiulianDefend, 0);
    change.wisdom = std::exchange(giver.xiulianWisdom, 0);
    addCultivation(grown, std::exchange(giver.xiulianTimes, 0), change);
    giver.extExp = 0;
    receiver = grown;
    refreshHero(player, giver);
    refreshHero(player, receiver);
    player.send(hero::SPassHero());
}

// --- Selling heroes for souls

const item::ccolorconfig& ratesOf(int color) {
    return recordOf(item::GetccolorconfigTableInstance(), color);
}

int64_t sellHeroes(Player& player, const std::list<int32_t>& keys) {
    int64_t worth = 0;
    for (const int key : keys) {
        const Hero& hero = ownHero(player, key);
        // Each evolution doubles the price, up to 16 times: a base of 10 gives 80 at evolution 3
        // and 160 at both 4 and 5.
        worth += ratesOf(hero.baseColor).HeroOfferGrow << std::min<int>(hero.evolution, 4);
    }
    takeHeroes(player, keys);
    return worth;
}

int64_t sellSouls(Player& player, const std::list<int32_t>& keys) {
    std::map<int, int> counts;
    int64_t worth = 0;
    for (const int key : keys) {
        const Item& souls = ownItem(player, BagTypes::Souls, key);
        const auto& record = recordOf(item::GetcitemattrTableInstance(), souls.itemId);
        // A key given twice is refused, since its stack would be paid for twice.
        require(counts.emplace(key, souls.itemNum).second);
        const int color = colorFor(player.role.camp, record.camp, record.color);
        worth += int64_t{souls.itemNum} * ratesOf(color).SoulOfferGrow;
    }
    // Nothing is taken until every key has passed, and each stack goes as a whole.
    for (const auto& [key, count] : counts) takeItem(player, BagTypes::Souls, key, count);
    return worth;
}

void sell(Player& player, const hero::CConsumeHero& request) {
    give(player, Currency::Souls,
         request.areHeroes ? sellHeroes(player, request.keys) : sellSouls(player, request.keys));
    player.send(hero::SConsumeHero());
}

}  // namespace

bool isSameHero(int one, int other) {
    const auto& links = item::GetcherolinkconfigTableInstance();
    for (const int id : idsOf(links)) {
        const item::cherolinkconfig& link = links.getRecorder(id);
        // Ordering both pairs makes a link work both ways: 12 to 40 also matches 40 and 12. Only
        // direct links count, so links 1 to 2 and 2 to 3 do not join 1 and 3.
        if (std::minmax(link.heroid, link.linkid) == std::minmax(one, other)) return true;
    }
    return one == other;
}

void addHeroesRules(Rules& rules) {
    rules.on(addToTroop);
    rules.on(switchHero);
    rules.on(evolve);
    rules.on(cultivate);
    rules.on(keepCultivation);
    rules.on(transfer);
    rules.on(sell);
}

}  // namespace server
