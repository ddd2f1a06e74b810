// The troop as a whole: its places with their vice heroes, its captain, and the captain's mates,
// who are the heroes of the other places.

#include "config/attr.h"
#include "demo/server/Goods.h"
#include "demo/server/Heroes.h"
#include "protocols/Heroes.h"

namespace server {
namespace {

// The number of places in a list of vice heroes. The list contains the first vice hero of each
// place, and then the second one of each place.
constexpr size_t Places = 5;

const attr::clevelconfig& levelOf(const Player& player) {
    return recordOf(attr::GetclevelconfigTableInstance(), player.role.level);
}

// Refuses a troop that contains a hero's key twice, or in which copies of the same hero lead two
// places. The first place is the captain's.
void setTroop(Player& player, std::list<Troop> troops) {
    require(!troops.empty() && int(troops.size()) <= levelOf(player).canzhan);
    std::set<int> keys, leaders;
    for (Troop& place : troops) {
        place.isCaptain = leaders.empty();
        const int id = ownHero(player, place.heroKey).heroId;
        for (const int other : leaders)
            require(!isSameHero(id, other), refusal::InUse, {nameOf(id)});
        leaders.insert(id);
        require(keys.insert(place.heroKey).second);
        for (const int key : place.viceHeroKeys)
            require(keys.insert(ownHero(player, key).heroKey).second);
    }
    player.role.troops = std::move(troops);
    refreshTroops(player);
}

// Equipment and skills stay with a place when its hero changes.
void setTroopList(Player& player, const hero::CSetTroopList& request) {
    require(request.places.size() == request.heroKeys.size());
    require(int(request.viceKeys.size()) <= levelOf(player).fujiang);
    const std::vector<Troop> former(player.role.troops.begin(), player.role.troops.end());
    const std::vector<int> vices(request.viceKeys.begin(), request.viceKeys.end());
    std::set<size_t> taken;
    std::list<Troop> troops;
    auto key = request.heroKeys.begin();
    for (const size_t from : request.places) {
        require(from == 0 || (from <= former.size() && taken.insert(from).second));
        Troop place = from == 0 ? Troop() : former[from - 1];
        place.heroKey = ownHero(player, *key++).heroKey;
        place.viceHeroKeys.clear();
        for (size_t slot = troops.size(); slot < vices.size(); slot += Places)
            if (vices[slot] > 0) place.viceHeroKeys.push_back(vices[slot]);
        troops.push_back(place);
    }
    setTroop(player, std::move(troops));
}

// The hero's present place in the troop, or else `otherwise` with this hero in it.
Troop placeOf(Player& player, int key, Troop otherwise = {}) {
    for (const Troop& place : player.role.troops)
        if (place.heroKey == key) return place;
    otherwise.heroKey = ownHero(player, key).heroKey;
    return otherwise;
}

// Heroes with a place of their own are removed from the vice heroes.
void setLeaders(Player& player, std::list<Troop> troops) {
    for (Troop& place : troops)
        for (const Troop& other : troops) place.viceHeroKeys.remove(other.heroKey);
    setTroop(player, std::move(troops));
}

// A hero who has a place in the troop moves to its front. Any other hero, even a vice hero,
// replaces the captain.
void chooseCaptain(Player& player, const hero::CAddCaptain& request) {
    std::list<Troop> troops = player.role.troops;
    require(!troops.empty());
    const size_t size = troops.size();
    const Troop captain = placeOf(player, request.heroKey, troops.front());
    troops.remove_if([&](const Troop& place) { return place.heroKey == request.heroKey; });
    if (troops.size() == size) troops.pop_front();
    troops.push_front(captain);
    setLeaders(player, std::move(troops));
}

void chooseMates(Player& player, const hero::CAddMember& request) {
    require(!player.role.troops.empty());
    std::list<Troop> troops{player.role.troops.front()};
    for (const int key : request.heroKeys) troops.push_back(placeOf(player, key));
    setLeaders(player, std::move(troops));
}

}  // namespace

void addTroopEditorRules(Rules& rules) {
    rules.on(setTroopList);
    rules.on(chooseCaptain);
    rules.on(chooseMates);
}

}  // namespace server
