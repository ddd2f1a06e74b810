// The records that describe a role, for the messages in Role.h, Item.h and Heroes.h.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp {

// One entry of the account's role list.
struct RoleInfo {
    int64_t roleId = 0;
    std::wstring name;
    int16_t level = 0;

    template <class A> void fields(A& a) { a(roleId, name, level); }
};

// One stack of items in a bag.
struct Item {
    int16_t itemId = 0;
    int32_t itemKey = 0;  // the server's number of this stack
    int16_t itemNum = 0;
    ZERU::Octets tips;  // equipment: an item::EquipItemData; skill items: an item::SkillItemData

    template <class A> void fields(A& a) { a(itemId, itemKey, itemNum, tips); }
    bool _validator_() const { return itemId >= 1 && itemKey >= 1 && itemNum >= 0; }
};

struct Bag {
    std::vector<Item> items;

    template <class A> void fields(A& a) { a(items); }
    bool _validator_() const { return allValid(items); }
};

struct Hero {
    int16_t heroKey = 0;  // the server's number of this hero
    int16_t heroId = 0;
    int32_t extExp = 0;
    int32_t baseColor = 0;
    int8_t evolution = 0;
    int8_t evoProgress = 0;
    int16_t xiulianTimes = 0;
    int16_t xiulianArmy = 0;
    int16_t xiulianAttack = 0;
    int16_t xiulianDefend = 0;
    int16_t xiulianWisdom = 0;
    ZERU::Octets skillTips;  // the hero's own skill: an item::SkillItemData

    template <class A> void fields(A& a) {
        a(heroKey, heroId, extExp, baseColor, evolution, evoProgress, xiulianTimes, xiulianArmy,
          xiulianAttack, xiulianDefend, xiulianWisdom, skillTips);
    }
    bool _validator_() const { return heroId >= 1; }
};

// One place of the line-up. Equipment keys are 0 where nothing is worn.
struct Troop {
    int16_t heroKey = 0;
    int16_t weaponKey = 0;
    int16_t armourKey = 0;
    int16_t horseKey = 0;
    std::list<int32_t> skillKeys;
    std::list<int32_t> viceHeroKeys;
    int16_t isCaptain = 0;
    int32_t battleValue = 0;

    template <class A> void fields(A& a) {
        a(heroKey, weaponKey, armourKey, horseKey, skillKeys, viceHeroKeys, isCaptain, battleValue);
    }
};

struct ShieldStates : Constants {
    // Shielded: the guide and some level limits are off
    enum : int8_t { GameMaster = 1, Shielded };
};

struct CardTypes : Constants {
    enum : int32_t { None, Week, Month };
};

// The main data of the player's role. Times are milliseconds.
struct RoleDetail {
    int64_t roleId = 0;
    std::wstring roleName;
    int8_t shieldState = 0;  // ShieldStates
    int16_t level = 0;
    int32_t exp = 0;
    int8_t vipLevel = 0;  // from 1
    int32_t chargeSum = 0;
    int32_t tili = 0;
    int8_t huoli = 0;
    int64_t topBarTime = 0;  // not used by the game
    int64_t money = 0;
    int32_t yuanbao = 0;
    int32_t soul = 0;
    int64_t serverTime = 0;
    int8_t dayHourOffset = 0;
    int32_t monthCard = 0;  // CardTypes
    int32_t monthCardDays = 0;
    int8_t monthCardFlag1 = 0;    // today's reward can be claimed
    int8_t monthCardFlag2 = 0;    // the month card can be bought
    std::map<int32_t, Bag> bags;  // by item::BagTypes
    std::list<Hero> heroes;
    std::list<Troop> troops;
    int32_t camp = 0;
    int32_t juqingRecord = 0;

    template <class A> void fields(A& a) {
        a(roleId, roleName, shieldState, level, exp, vipLevel, chargeSum, tili, huoli, topBarTime,
          money, yuanbao, soul, serverTime, dayHourOffset, monthCard, monthCardDays, monthCardFlag1,
          monthCardFlag2, bags, heroes, troops, camp, juqingRecord);
    }
    bool _validator_() const {
        return roleId > 0 && level > 0 && exp >= 0 && vipLevel != 0 && money >= 0 && yuanbao >= 0 &&
               allValid(bags) && allValid(heroes);
    }
};

// One place of the line-up of the role that the player looks at. A vice hero's id is 0 when there
// is none.
struct WatchTroopInfo {
    int16_t heroId = 0;
    int8_t extra1 = 0;
    int8_t grade = 0;  // only the low four bits count
    int8_t extra2 = 0;
    int8_t extra3 = 0;
    int8_t extra4 = 0;
    int16_t viceHeroId1 = 0;
    int8_t viceHeroColor1 = 0;
    int16_t viceHeroId2 = 0;
    int8_t viceHeroColor2 = 0;
    int16_t extra5 = 0;

    template <class A> void fields(A& a) {
        a(heroId, extra1, grade, extra2, extra3, extra4, viceHeroId1, viceHeroColor1, viceHeroId2,
          viceHeroColor2, extra5);
    }
    bool _validator_() const { return heroId >= 1; }
};

}  // namespace dravel::gsp
