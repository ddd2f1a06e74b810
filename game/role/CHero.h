#pragma once

#include <list>
#include <memory>
#include <string>
#include <vector>

#include "game/role/CItem.h"

namespace dravel::gsp::item {
struct cheroconfig;
}

// A bond of a hero. It raises one of the hero's stats while all its targets (one or two) are in
// use. Targets are other heroes in the line-up, or this hero's vice heroes, equipment and skills.
struct CHeroRelation {
    int index = 0;  // place in the table's list of this hero's bonds
    int target1 = 0;
    int target2 = 0;
    int type = 0;
    int value = 0;
};

// A hero of the role, or one that is only shown from the tables. Its stats depend on its own camp
// and on the role's.
class CHero : public CBaseObject {
public:
    void Init(int heroId);
    void Init(const dravel::gsp::Hero& hero) { Update(hero); }
    void Update(const dravel::gsp::Hero& hero);

    const dravel::gsp::item::cheroconfig* GetConfig() const { return m_pConfig.get(); }
    CSkillItem* GetBindSkill() const { return m_pBindSkill.get(); }
    int getCamp() const { return m_nCamp; }
    int getBaseColor() const { return m_nBaseColor; }

    int getLevel() const;
    int getExtLevel() const;
    int getExtNeedLevelUp() const;
    float getExtPro() const;
    int canXiulianTimes() const;

    BattleStats GetStats() const;  // all -1 when the tables lack the hero
    int getArmy() const { return GetStats().army; }
    int getAttack() const { return GetStats().attack; }
    int getDefend() const { return GetStats().defend; }
    int getWisdom() const { return GetStats().wisdom; }
    int getSpeed() const { return GetStats().speed; }
    int getScore() const { return GetStats().GetScore(); }

    std::vector<std::wstring> getRelationsDesc() const;
    std::list<CHeroRelation> getRelations() const;
    std::list<CHeroRelation> getActiveRelations(const std::list<dravel::gsp::Troop>& troops,
                                                const std::list<int32_t>& viceKeys) const;

    std::wstring m_strName;
    int m_nXiulianTimes = 0;
    int m_nXiulianArmy = 0;
    int m_nXiulianAttack = 0;
    int m_nXiulianDefend = 0;
    int m_nXiulianWisdom = 0;
    int m_nSpeed = 0;
    int m_nBaseScore = 0;
    int m_nBaseColor = 0;
    int m_nCamp = NoCamp;
    int m_nEvolution = 0;
    int m_nEvoProgress = 0;
    int m_nExtExp = 0;
    bool m_bHighBase = false;
    std::wstring m_strDescribe;

private:
    // The levels that a hero has gained beyond the role's level.
    struct ExtLevel {
        int level;
        int exp;   // gained towards the next level
        int need;  // needed for the next level; 0 at the highest one
    };

    ExtLevel FindExtLevel() const;
    int PartOfEvolution(int step) const;
    bool IsRelationOpen(int index) const;
    bool hasTarget(int target, const std::list<dravel::gsp::Troop>& troops,
                   const std::list<int32_t>& viceKeys) const;
    bool Take(const dravel::gsp::Hero& hero);  // false when the tables lack the hero

    // The hero's table record; null when there is none.
    std::shared_ptr<const dravel::gsp::item::cheroconfig> m_pConfig;
    std::unique_ptr<CSkillItem> m_pBindSkill;
};

// The role's heroes, as the server lists them.
class CHeroColumn {
public:
    void Init(const std::list<dravel::gsp::Hero>& heroes);
    void AddHero(const dravel::gsp::Hero& hero);
    void RemoveHero(int key);
    CHero* GetHeroByKey(int key) const;
    int GetHeroNumByBaseID(int heroId) const;  // also counts heroes that stand for the same person
    int GetHeroNumByBaseIDs(const std::vector<int>& ids, int evolution = -1) const;
    std::vector<CHero*> GetHeroes() const { return GetHeroesSortByColor(true); }
    std::vector<CHero*> GetHeroesSortByColor(bool descending) const;
    const std::vector<std::unique_ptr<CHero>>& GetAll() const { return m_vecHeroes; }

private:
    std::vector<std::unique_ptr<CHero>> m_vecHeroes;
};

// Returns `heroId` itself and the ids of the heroes that the tables link to it, because they stand
// for the same person.
std::vector<int> GetLinkHeroBaseIDs(int heroId);
bool IsSameHero(int heroId, int otherId);

// Asks the server to put the hero into a place, 0 to 6, of the line-up. When the line-up has no
// such place yet, the hero is added at its end.
void UpdateHeroTroopPos(const CHero* hero, int pos);
