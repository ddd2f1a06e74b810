/*
 * Keeps the role's heroes and works out their levels, stats and bonds. A server record enters
 * through CHeroColumn and CHero::Update(), and Take() joins it with the hero's table record.
 * Levels and stats are not stored but computed on request from these values and the role's data,
 * so they follow the role's level at once. Bonds are read from the table record, narrowed to the
 * open ones and then checked against the troops. Changes of the troops are only requested from the
 * server here.
 */
#include "game/role/CHero.h"

#include <algorithm>

#include "config/attr.h"
#include "config/item.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/role/ItemIds.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Heroes.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

constexpr int HighestColor = 7;

CMainRoleDataManager& RoleData() {
    return *CMainRoleDataManager::GetInstance();
}

// For an unknown id the record's own id is -1, which callers must check.
const item::cheroconfig& HeroRecord(int id) {
    return item::GetcheroconfigTableInstance().getRecorder(id);
}

template <class List, class Value> bool Contains(const List& list, const Value& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

}  // namespace

// --- Data from the server and the tables

void CHero::Init(int heroId) {
    // Makes a hero from its id alone. Its colour comes straight from the table, whereas Update()
    // derives it from the base colour and the evolution.
    Hero hero;
    hero.heroId = static_cast<int16_t>(heroId);
    if (Take(hero)) m_nColor = m_pConfig->color;
}

void CHero::Update(const Hero& hero) {
    // Without a table record there may be no bound skill to fill, so the colour stays as it was
    // and no event is fired.
    if (!Take(hero)) return;
    m_nColor = std::min(hero.baseColor, HighestColor);
    // Evolutions 1 to 3 add one colour, and 4 or more add two. Base colour 6 with evolution 4
    // would give 8 and is cut to 7.
    m_nColor = std::min(m_nColor + (m_nEvolution > 3 ? 2 : m_nEvolution > 0), HighestColor);
    m_pBindSkill->MakeTips(hero.skillTips);
    RoleData().m_eventHeroChange.Bingo();
}

bool CHero::Take(const Hero& hero) {
    // The server's values are taken over even when the table lacks the hero and false is returned;
    // name, icon and the like then keep their former values.
    m_nID = hero.heroId;
    m_nKey = hero.heroKey;
    m_nBaseColor = hero.baseColor;
    m_bHighBase = hero.baseColor > 4;
    m_nEvolution = hero.evolution;
    m_nEvoProgress = hero.evoProgress;
    m_nExtExp = hero.extExp;
    m_nXiulianTimes = hero.xiulianTimes;
    m_nXiulianArmy = hero.xiulianArmy;
    m_nXiulianAttack = hero.xiulianAttack;
    m_nXiulianDefend = hero.xiulianDefend;
    m_nXiulianWisdom = hero.xiulianWisdom;

    const item::cheroconfig& config = HeroRecord(m_nID);
    // Cleared first, so that a failed lookup leaves no record of a former id. GetStats() and the
    // bond functions test this pointer.
    m_pConfig.reset();
    if (config.id == -1) return false;
    m_pConfig = std::make_shared<const item::cheroconfig>(config);
    m_nCamp = config.dravel;
    m_strName = config.name;
    m_strDescribe = config.describe;
    m_nIcon = config.icon;
    m_nSpeed = GUI::toWhole<int>(config.speed + m_nEvolution * config.evospeedgrow);
    // Counts the four xiulian values and the speed, but not the table's other stats. Values of
    // 100, 10, 10 and 10 with speed 5 give 100 + 24 + 30 + 15 + 50 = 219.
    m_nBaseScore =
        BattleStats{m_nXiulianArmy, m_nXiulianAttack, m_nXiulianDefend, m_nXiulianWisdom, m_nSpeed}
            .GetScore();
    // Each successful call makes a new skill object, so do not keep a pointer to it across an
    // update.
    m_pBindSkill = std::make_unique<CSkillItem>();
    m_pBindSkill->m_bHeroBound = true;
    m_pBindSkill->InitBaseInfo(config.bindskill);
    m_pBindSkill->m_nKey = m_nKey;
    return true;
}

// --- The level of a hero

CHero::ExtLevel CHero::FindExtLevel() const {
    constexpr int Highest = 100;
    const auto& levels = attr::GetclevelconfigTableInstance();
    // Pays for one level after another. If the first two levels cost 100 and 200, 250 points give
    // level 1 with 150 of 200: getExtNeedLevelUp() returns 50 and getExtPro() 0.75.
    int exp = m_nExtExp;
    for (int level = 0; level < Highest; ++level) {
        const attr::clevelconfig& next = levels.getRecorder(level + 1);
        // The table ends here, so this is the highest level. A need of 0 makes getExtPro() return
        // 0 instead of dividing by it.
        if (next.id == -1) return {level, 0, 0};
        if (exp < next.herolevelexp) return {level, exp, next.herolevelexp};
        exp -= next.herolevelexp;
    }
    return {Highest, 0, 0};
}

int CHero::getLevel() const {
    // A hero with key 0 counts as level 1, so its stats contain no growth by level.
    return m_nKey == 0 ? 1 : RoleData().GetRoleDetail().level + getExtLevel();
}

int CHero::getExtLevel() const {
    return FindExtLevel().level;
}

int CHero::getExtNeedLevelUp() const {
    const ExtLevel level = FindExtLevel();
    return level.need - level.exp;
}

float CHero::getExtPro() const {
    const ExtLevel level = FindExtLevel();
    return level.need > 0 ? static_cast<float>(level.exp) / level.need : 0;
}

int CHero::canXiulianTimes() const {
    // At level 11 with base colour 4 and 15 times used, 10 * 4 - 15 = 25 are left.
    return std::max((getLevel() - 1) * m_nBaseColor - m_nXiulianTimes, 0);
}

// --- The stats of a hero

BattleStats CHero::GetStats() const {
    // Marks a hero without a table record; callers must not take these for real values.
    if (!m_pConfig) return {-1, -1, -1, -1, -1};
    const item::cheroconfig& config = *m_pConfig;
    const double camp = RoleData().getAttribute(m_nCamp);
    const int levels = getLevel() - 1;
    // The camp's factor applies to all but the bonus. Base 100, 10 per level at level 6, and 20
    // per evolution at evolution 2 give 190 with factor 1; two heroes used up add 6, and a bonus
    // of 7 makes 203.
    const auto stat = [&](int base, double perLevel, double perEvolution, int bonus) {
        const double own = (base + perLevel * levels + m_nEvolution * perEvolution) * camp;
        return RoundStat(own + PartOfEvolution(RoundStat(perEvolution * camp)) + bonus);
    };
    // The order is that of the fields of BattleStats. Speed does not grow with the level. Unlike
    // m_nSpeed, it includes the camp's factor and the part of the next evolution.
    return {stat(config.army, config.armygrow, config.evoarmygrow, m_nXiulianArmy),
            stat(config.atta, config.attagrow, config.evoattagrow, m_nXiulianAttack),
            stat(config.denf, config.denfgrow, config.evodenfgrow, m_nXiulianDefend),
            stat(config.wise, config.wisegrow, config.evowisegrow, m_nXiulianWisdom),
            stat(config.speed, 0, config.evospeedgrow, 0)};
}

// The next evolution uses up one or more other heroes, and adds `step` to a stat. Returns the part
// of `step` that the heroes used up so far have added.
int CHero::PartOfEvolution(int step) const {
    // Evolutions 0, 1, 2 and 3 need 1, 2, 4 and 8 heroes, and later ones 8. All but the last share
    // half of the step, in whole numbers: with step 30 and 4 needed, each adds 5, so three give 15
    // and the fourth brings the full 30.
    const int needed = 1 << std::clamp(m_nEvolution, 0, 3);
    if (needed == 1) return 0;
    return m_nEvoProgress >= needed ? step : m_nEvoProgress * (step / 2 / (needed - 1));
}

// --- The bonds of a hero

// All bonds are open for heroes of the role's camp. For other heroes, the base colour decides which
// bonds are open.
bool CHero::IsRelationOpen(int index) const {
    if (m_nCamp == RoleData().GetRoleDetail().camp) return true;
    // Indexes count from 0. Colour 3 opens bonds from 2 on, and colour 1 opens 3, 4 and those from
    // 6 on. Colours outside 1 to 4 open all.
    switch (m_nBaseColor) {
        case 4:
            return index > 0;
        case 3:
            return index > 1;
        case 2:
            return index > 2;
        case 1:
            return index > 2 && index != 5;
        default:
            return true;
    }
}

std::vector<std::wstring> CHero::getRelationsDesc() const {
    std::vector<std::wstring> texts;
    if (!m_pConfig) return texts;
    for (int i = 0; i < static_cast<int>(m_pConfig->qiyuan.size()); ++i)
        if (IsRelationOpen(i)) texts.push_back(m_pConfig->qiyuan[i]);
    return texts;
}

std::list<CHeroRelation> CHero::getRelations() const {
    std::list<CHeroRelation> relations;
    if (!m_pConfig) return relations;
    for (int i = 0; i < static_cast<int>(m_pConfig->qiyuanattr.size()); ++i) {
        std::vector<std::wstring> parts = StringCover::splitString(m_pConfig->qiyuanattr[i], L"@");
        // Entries with fewer than three parts are skipped. A missing fourth part becomes empty and
        // is read as 0, so "1@2@3" yields {i, 3, 0, 1, 2}.
        if (parts.size() < 3 || !IsRelationOpen(i)) continue;
        parts.resize(4);
        const auto number = [&](int part) { return _wtoi(parts[part].c_str()); };
        relations.push_back({i, number(2), number(3), number(0), number(1)});
    }
    return relations;
}

std::list<CHeroRelation> CHero::getActiveRelations(const std::list<Troop>& troops,
                                                   const std::list<int32_t>& viceKeys) const {
    std::list<CHeroRelation> relations = getRelations();
    // A bond is active only if both of its targets are met.
    relations.remove_if([&](const CHeroRelation& relation) {
        return !hasTarget(relation.target1, troops, viceKeys) ||
               !hasTarget(relation.target2, troops, viceKeys);
    });
    return relations;
}

bool CHero::hasTarget(int target, const std::list<Troop>& troops,
                      const std::list<int32_t>& viceKeys) const {
    // No target is set, so this half of the bond is met.
    if (target < 1) return true;
    if (FamilyOf(target) == ItemFamily::Hero) {
        // Linked heroes count as the wanted one, and it may stand in any troop or among the vice
        // heroes.
        const std::vector<int> wanted = GetLinkHeroBaseIDs(target);
        const auto isWanted = [&](int key) {
            const CHero* const hero = RoleData().GetHeroColumn().GetHeroByKey(key);
            return hero && Contains(wanted, hero->m_nID);
        };
        return std::any_of(viceKeys.begin(), viceKeys.end(), isWanted) ||
               std::any_of(troops.begin(), troops.end(),
                           [&](const Troop& troop) { return isWanted(troop.heroKey); });
    }

    // Items count only in this hero's own troop. A hero without a troop, such as one who is only a
    // vice hero, never meets an item target.
    const auto own = std::find_if(troops.begin(), troops.end(),
                                  [&](const Troop& troop) { return troop.heroKey == m_nKey; });
    if (own == troops.end()) return false;
    const auto isTarget = [&](int bag, int key) {
        const CItem* const item = RoleData().GetItemByKey(bag, key);
        return item && item->m_nID == target;
    };
    if (FamilyOf(target) == ItemFamily::Equipment)
        return isTarget(BagTypes::Equipment, own->weaponKey) ||
               isTarget(BagTypes::Equipment, own->armourKey) ||
               isTarget(BagTypes::Equipment, own->horseKey);
    return FamilyOf(target) == ItemFamily::Skill &&
           std::any_of(own->skillKeys.begin(), own->skillKeys.end(),
                       [&](int key) { return isTarget(BagTypes::Skills, key); });
}

std::vector<int> GetLinkHeroBaseIDs(int heroId) {
    const auto& links = item::GetcherolinkconfigTableInstance();
    // The hero itself comes first, even without links. Links work in both directions but only one
    // step far: with 1-2 and 2-3, hero 1 yields 1 and 2, not 3.
    std::vector<int> heroes{heroId};
    for (const int record : idsOf(links)) {
        const item::cherolinkconfig& link = links.getRecorder(record);
        if (link.heroid == heroId) heroes.push_back(link.linkid);
        if (link.linkid == heroId) heroes.push_back(link.heroid);
    }
    return heroes;
}

bool IsSameHero(int heroId, int otherId) {
    return Contains(GetLinkHeroBaseIDs(heroId), otherId);
}

// --- The role's heroes

// Update() fires m_eventHeroChange. The new list is built separately, so that the event's observers
// still find the complete former list.
void CHeroColumn::Init(const std::list<Hero>& heroes) {
    std::vector<std::unique_ptr<CHero>> all;
    for (const Hero& record : heroes) all.emplace_back(std::make_unique<CHero>())->Update(record);
    m_vecHeroes = std::move(all);
}

void CHeroColumn::AddHero(const Hero& record) {
    auto hero = std::make_unique<CHero>();
    hero->Update(record);
    m_vecHeroes.push_back(std::move(hero));
    // The event from Update() came before the hero was in the list, so observers that read the
    // list need this one.
    RoleData().m_eventHeroChange.Bingo();
}

void CHeroColumn::RemoveHero(int key) {
    const auto found = std::find_if(m_vecHeroes.begin(), m_vecHeroes.end(),
                                    [key](const auto& hero) { return hero->m_nKey == key; });
    // This destroys the hero, so pointers to it that the column handed out become invalid. No
    // event is fired here.
    if (found != m_vecHeroes.end()) m_vecHeroes.erase(found);
}

CHero* CHeroColumn::GetHeroByKey(int key) const {
    for (const auto& hero : m_vecHeroes)
        if (hero->m_nKey == key) return hero.get();
    return nullptr;
}

int CHeroColumn::GetHeroNumByBaseID(int heroId) const {
    const std::vector<int> same = GetLinkHeroBaseIDs(heroId);
    return static_cast<int>(
        std::count_if(m_vecHeroes.begin(), m_vecHeroes.end(),
                      [&](const auto& hero) { return Contains(same, hero->m_nID); }));
}

int CHeroColumn::GetHeroNumByBaseIDs(const std::vector<int>& ids, int evolution) const {
    int count = 0;
    // Ids must match exactly, without linked heroes, and an id given twice counts twice. A
    // negative `evolution` accepts any.
    for (int id : ids)
        for (const auto& hero : m_vecHeroes)
            count += hero->m_nID == id && (evolution < 0 || hero->m_nEvolution == evolution);
    return count;
}

// Sorts by colour. If `descending` is true, heroes of the same colour are sorted by score.
std::vector<CHero*> CHeroColumn::GetHeroesSortByColor(bool descending) const {
    struct Place {
        int color;
        int score;
        CHero* hero;
    };
    // Holds each score, so that it is computed once per hero and not in each comparison.
    std::vector<Place> places;
    for (const auto& hero : m_vecHeroes)
        places.push_back({hero->m_nColor, descending ? hero->getScore() : 0, hero.get()});
    std::stable_sort(places.begin(), places.end(), [](const Place& a, const Place& b) {
        return a.color != b.color ? a.color > b.color : a.score > b.score;
    });
    // Reversing also turns round heroes of equal colour: A, B and C with colours 3, 5 and 3 are
    // sorted to B, A, C and end as C, A, B.
    if (!descending) std::reverse(places.begin(), places.end());

    std::vector<CHero*> heroes;
    for (const Place& place : places) heroes.push_back(place.hero);
    return heroes;
}

// --- Requests to the server

void UpdateHeroTroopPos(const CHero* hero, int pos) {
    if (!hero || pos < 0 || pos > 6) return;
    // `pos` counts from 0 and the request's place from 1. With 3 troops, 1 replaces the hero at
    // place 2, while 3 to 6 all ask for a new troop, without naming a place.
    if (pos < static_cast<int>(RoleData().GetRoleDetail().troops.size())) {
        hero::CSwitchHero request;
        request.place = static_cast<uint8_t>(pos + 1);
        request.heroKey = hero->m_nKey;
        SendToServer(request);
    } else {
        hero::CAddTroop request;
        request.heroKey = hero->m_nKey;
        SendToServer(request);
    }
}
