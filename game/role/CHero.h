#pragma once

#include <list>
#include <memory>
#include <string>
#include <vector>

#include "game/role/CItem.h"

namespace dravel::gsp::item {
struct cheroconfig;
}

// A bond of a hero with others or with equipment, which raises its stats while its targets are met.
struct CHeroRelation {
    int index = 0;  // in the table's list
    int target1 = 0;
    int target2 = 0;
    int type = 0;
    int value = 0;
};

// A hero of the role, or one shown from the tables alone. Stats depend on the camps of hero and
// role.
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

    BattleStats GetStats() const;  // each -1 without a table record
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
    // How far the hero has come beyond the role's level.
    struct ExtLevel {
        int level;
        int exp;   // within the next level
        int need;  // of that level; 0 when there is none
    };

    ExtLevel FindExtLevel() const;
    int PartOfEvolution(int step) const;
    bool IsRelationOpen(int index) const;
    bool hasTarget(int target, const std::list<dravel::gsp::Troop>& troops,
                   const std::list<int32_t>& viceKeys) const;
    bool Take(const dravel::gsp::Hero& hero);  // false when the table lacks it

    std::shared_ptr<const dravel::gsp::item::cheroconfig> m_pConfig;  // null without a record
    std::unique_ptr<CSkillItem> m_pBindSkill;
};

// The role's heroes, as the server lists them.
class CHeroColumn {
public:
    void Init(const std::list<dravel::gsp::Hero>& heroes);
    void AddHero(const dravel::gsp::Hero& hero);
    void RemoveHero(int key);
    CHero* GetHeroByKey(int key) const;
    int GetHeroNumByBaseID(int heroId) const;  // linked heroes count as the same
    int GetHeroNumByBaseIDs(const std::vector<int>& ids, int evolution = -1) const;
    std::vector<CHero*> GetHeroes() const { return GetHeroesSortByColor(true); }
    std::vector<CHero*> GetHeroesSortByColor(bool descending) const;
    const std::vector<std::unique_ptr<CHero>>& GetAll() const { return m_vecHeroes; }

private:
    std::vector<std::unique_ptr<CHero>> m_vecHeroes;
};

// Heroes that stand for the same person, this one among them.
std::vector<int> GetLinkHeroBaseIDs(int heroId);
bool IsSameHero(int heroId, int otherId);

// Asks the server to put the hero into a place, 0 to 6, of the line-up.
void UpdateHeroTroopPos(const CHero* hero, int pos);
