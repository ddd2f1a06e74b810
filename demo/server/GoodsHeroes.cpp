// Finds, gives and takes a role's heroes, and sends its troop.
#include <algorithm>

#include "config/item.h"
#include "demo/server/Goods.h"
#include "demo/server/Stats.h"
#include "protocols/Heroes.h"

namespace server {
namespace {

struct HeroKeys {
    int16_t last = 0;
};

}  // namespace

bool isHeroId(int id) {
    return id / 1000 == 9;
}

Hero* findHero(Player& player, int key) {
    for (Hero& hero : player.role.heroes)
        if (hero.heroKey == key) return &hero;
    return nullptr;
}

Hero& ownHero(Player& player, int key) {
    Hero* const hero = findHero(player, key);
    if (!hero) refuse(refusal::NotOwned);
    return *hero;
}

bool isInTroop(const Player& player, int key) {
    const std::list<Troop>& troops = player.role.troops;
    return key > 0 && std::any_of(troops.begin(), troops.end(), [key](const Troop& troop) {
               return troop.heroKey == key ||
                      std::count(troop.viceHeroKeys.begin(), troop.viceHeroKeys.end(), key) > 0;
           });
}

// The colour of a hero depends on how close its camp is to the role's. But if `deify` is set in the
// record of a hero of the role's own camp, the hero has the colour of the record.
Hero& giveHero(Player& player, int heroId) {
    const auto& record = recordOf(item::GetcheroconfigTableInstance(), heroId);
    const int camp = player.role.camp;
    Hero& hero = player.role.heroes.emplace_back();
    hero.heroKey = ++player.state<HeroKeys>().last;
    hero.heroId = static_cast<int16_t>(heroId);
    hero.baseColor = record.deify && record.dravel == camp
                         ? record.color
                         : colorFor(camp, record.dravel, record.color);
    hero.skillTips = tipsOf(item::SkillItemData{1, 0, 0});
    player.state<KnownHeroes>().ids.insert(heroId);
    refreshHero(player, hero);
    return hero;
}

void takeHeroes(Player& player, const std::list<int32_t>& keys) {
    const std::set<int32_t> leaving(keys.begin(), keys.end());
    require(leaving.size() == keys.size());
    for (const int key : keys) {
        const Hero& hero = ownHero(player, key);
        require(!isInTroop(player, key), refusal::InUse, {nameOf(hero.heroId)});
    }
    player.role.heroes.remove_if([&](const Hero& hero) { return leaving.count(hero.heroKey); });
    hero::SRemoveHero message;
    message.heroKeys = keys;
    player.send(message);
}

void refreshHero(Player& player, const Hero& changed) {
    hero::SRefreshHero message;
    message.hero = changed;
    player.send(message);
    if (isInTroop(player, changed.heroKey)) refreshTroops(player);
}

void refreshTroops(Player& player) {
    for (Troop& troop : player.role.troops) troop.battleValue = statsOf(player, troop).score();
    hero::SRefreshTroops message;
    message.troops = player.role.troops;
    player.send(message);
}

}  // namespace server
