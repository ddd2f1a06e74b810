// The line-up: which hero stands where, with which equipment, skills and vice heroes.
#include <algorithm>

#include "game/role/CMainRoleDataManager.h"

using namespace dravel::gsp;

namespace {

// Returns -1 when the key is not in the list.
int IndexOf(const std::list<int32_t>& keys, int key) {
    const auto found = std::find(keys.begin(), keys.end(), key);
    return found == keys.end() ? -1 : static_cast<int>(std::distance(keys.begin(), found));
}

// Returns null for a position outside the line-up. The pointer leads into the list itself, so it
// must not be kept across RefreshTroops(), which rebuilds the role's list.
const Troop* TroopAt(const std::list<Troop>& troops, int pos) {
    if (pos < 0 || pos >= static_cast<int>(troops.size())) return nullptr;
    return &*std::next(troops.begin(), pos);
}

template <class Matches> const Troop* FindTroop(const std::list<Troop>& troops, Matches matches) {
    const auto found = std::find_if(troops.begin(), troops.end(), matches);
    return found == troops.end() ? nullptr : &*found;
}

}  // namespace

// Captains come first in the line-up.
void CMainRoleDataManager::RefreshTroops(const std::list<Troop>& troops) {
    // The argument must not be the role's own list, as that is emptied first. Troops other than
    // captains keep their order: A, captain B, C become B, A, C.
    m_roleDetail.troops.clear();
    for (const Troop& troop : troops) {
        if (troop.isCaptain == 1)
            m_roleDetail.troops.push_front(troop);
        else
            m_roleDetail.troops.push_back(troop);
    }
}

int CMainRoleDataManager::GetHeroKeyInTroopListByPos(int pos) const {
    const Troop* const troop = TroopAt(m_roleDetail.troops, pos);
    return troop ? troop->heroKey : 0;
}

int CMainRoleDataManager::GetHeroPosInTroopList(int heroKey) const {
    int pos = 0;
    for (const Troop& troop : m_roleDetail.troops) {
        if (troop.heroKey == heroKey) return pos;
        ++pos;
    }
    return -1;
}

// Returns -1 if there is no such place in the line-up or no n-th entry in its list.
int CMainRoleDataManager::GetViceHeroKeyByPos(int pos, int n) const {
    const Troop* const troop = TroopAt(m_roleDetail.troops, pos);
    if (!troop || n < 0 || n >= static_cast<int>(troop->viceHeroKeys.size())) return -1;
    return *std::next(troop->viceHeroKeys.begin(), n);
}

CHero* CMainRoleDataManager::GetViceHeroByPos(int pos, int n) const {
    const int key = GetViceHeroKeyByPos(pos, n);
    // This covers both the -1 for a missing entry and a stored key of 0.
    return key < 1 ? nullptr : m_heroColumn.GetHeroByKey(key);
}

// At least 0 if the hero is a vice hero, otherwise -1. The number itself has no meaning.
int CMainRoleDataManager::GetViceHeroPosByKey(int key) const {
    if (key < 0) return -1;
    int pos = 0;
    for (const Troop& troop : m_roleDetail.troops) {
        const int index = IndexOf(troop.viceHeroKeys, key);
        if (index >= 0) return pos + index;
        ++pos;
    }
    return -1;
}

int CMainRoleDataManager::GetSkillPosInTroopList(int skillKey) const {
    for (const Troop& troop : m_roleDetail.troops) {
        const int index = IndexOf(troop.skillKeys, skillKey);
        // This is the position within the skills of one hero. It does not tell which hero that is.
        if (index >= 0) return index;
    }
    return -1;
}

int CMainRoleDataManager::GetEquipByWhichHero(int equipKey) const {
    // Only a key that the bag holds is searched for. Otherwise a key such as 0 could match a slot
    // that holds the same value.
    if (!GetItemByKey(BagTypes::Equipment, equipKey)) return 0;
    const Troop* const wearer = FindTroop(m_roleDetail.troops, [equipKey](const Troop& troop) {
        return troop.weaponKey == equipKey || troop.armourKey == equipKey ||
               troop.horseKey == equipKey;
    });
    return wearer ? wearer->heroKey : 0;
}

int CMainRoleDataManager::GetSkillByWhichHero(int skillKey) const {
    if (!GetItemByKey(BagTypes::Skills, skillKey)) return 0;
    const Troop* const owner = FindTroop(m_roleDetail.troops, [skillKey](const Troop& troop) {
        return IndexOf(troop.skillKeys, skillKey) >= 0;
    });
    return owner ? owner->heroKey : 0;
}

CEquipItem* CMainRoleDataManager::GetTroopEquipByPos(int pos, int slot) const {
    const Troop* const troop = TroopAt(m_roleDetail.troops, pos);
    // Slots are numbered from 1: weapon, armour, horse.
    if (!troop || slot < 1 || slot > 3) return nullptr;
    const int keys[] = {troop->weaponKey, troop->armourKey, troop->horseKey};
    return static_cast<CEquipItem*>(GetItemByKey(BagTypes::Equipment, keys[slot - 1]));
}

int CMainRoleDataManager::getAllBattleNum() const {
    // The sum has 64 bits so that it cannot overflow before it is clamped: two values of
    // 2,000,000,000 give 2,147,483,647, not a negative number.
    int64_t sum = 0;
    for (const Troop& troop : m_roleDetail.troops) sum += troop.battleValue;
    return static_cast<int>(std::clamp<int64_t>(sum, INT32_MIN, INT32_MAX));
}

int CMainRoleDataManager::getHeroBattleNum(int heroKey) const {
    // For a hero outside the line-up the position is -1, for which TroopAt() returns null, so the
    // result is 0.
    const Troop* const troop = TroopAt(m_roleDetail.troops, GetHeroPosInTroopList(heroKey));
    return troop ? troop->battleValue : 0;
}

int CMainRoleDataManager::GetHeroStarNum(const CHero* hero) const {
    const bool ofOwnCamp = hero->getCamp() == m_roleDetail.camp;
    // A hero counts as raised if the base colour is known, that is not 0, and differs from the
    // present colour.
    const bool raised = hero->getBaseColor() != 0 && hero->getBaseColor() != hero->m_nColor;
    // Example for colour 4: a hero of the role's camp has 3 stars, one of another camp 2, or 1 if
    // raised. With colour 5 only a raised hero of another camp drops to 2.
    if (hero->m_nColor == 4) return ofOwnCamp ? 3 : raised ? 1 : 2;
    if (hero->m_nColor == 5) return !ofOwnCamp && raised ? 2 : 3;
    return 0;
}

// Works out the stats a hero has, or would have, in a place of the line-up. With heroes 10, 20 and
// 30 in line, hero 40 and pos 1 give the stats of hero 40 with the equipment, skills and vice
// heroes of 20. On false, the two outputs are untouched.
bool CMainRoleDataManager::GetHeroInfoInTroop(int heroKey, int pos, BattleStats& stats,
                                              std::list<CHeroRelation>& relations) const {
    int place = 0;
    const Troop* const troop = FindTroop(m_roleDetail.troops, [&](const Troop& other) {
        // The search takes the first troop that has the hero or stands at pos. The counter rises
        // once for each troop passed over, so it equals the index of the troop being compared.
        return other.heroKey == heroKey || place++ == pos;
    });
    const CHero* const hero = m_heroColumn.GetHeroByKey(heroKey);
    if (!troop || !hero) return false;
    AddUpStats(*troop, m_roleDetail.troops, *hero, stats, relations);
    return true;
}

int CMainRoleDataManager::GetBattleNumOf(const std::list<Troop>& troops) const {
    int64_t sum = 0;
    for (const Troop& place : troops) {
        const CHero* const hero = m_heroColumn.GetHeroByKey(place.heroKey);
        // A place whose key belongs to none of the role's heroes adds nothing.
        if (!hero) continue;
        BattleStats stats;
        std::list<CHeroRelation> relations;
        // The given line-up is passed on, not the role's own, so relations between heroes are
        // judged by the line-up being rated.
        AddUpStats(place, troops, *hero, stats, relations);
        sum += stats.GetScore();
    }
    return static_cast<int>(std::clamp<int64_t>(sum, INT32_MIN, INT32_MAX));
}

// Adds fixed amounts first and percentages last, so that the percentages also raise what equipment
// and vice heroes give. Old stats are overwritten, but relations are appended, and all entries of
// that list count towards the percentages: callers should pass an empty list.
void CMainRoleDataManager::AddUpStats(const Troop& place, const std::list<Troop>& troops,
                                      const CHero& hero, BattleStats& stats,
                                      std::list<CHeroRelation>& relations) const {
    stats = hero.GetStats();
    // Keys that the bag does not hold, such as those of empty slots, are skipped. The cast relies
    // on the equipment bag holding only CEquipItem objects, as ItemColumn::GetNewItem() makes
    // them.
    for (int key : {place.weaponKey, place.armourKey, place.horseKey})
        if (const CItem* equip = GetItemByKey(BagTypes::Equipment, key))
            stats.Add(static_cast<const CEquipItem*>(equip)->m_stats);
    for (int key : place.viceHeroKeys)
        if (const CHero* vice = m_heroColumn.GetHeroByKey(key)) stats.Add(vice->GetStats(), 5);

    relations.splice(relations.end(), hero.getActiveRelations(troops, place.viceHeroKeys));
    StatPercents percents;
    for (const CHeroRelation& relation : relations) percents.Add(relation.type, relation.value);
    for (int key : place.skillKeys)
        if (const CItem* skill = GetItemByKey(BagTypes::Skills, key))
            static_cast<const CSkillItem*>(skill)->getPassiveSkillEffect(percents);
    // The bound skill comes from the hero and not from the place, so it counts wherever the hero
    // stands.
    if (const CSkillItem* own = hero.GetBindSkill()) own->getPassiveSkillEffect(percents);
    percents.Raise(stats);
}
