// Battles, which the server computes and sends as scripts. Also the ladder and the blood battle.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::fight {

struct FighterInfo {
    uint8_t pos = 0;  // 1 to 6: the player's side; 7 to 12: the opponents; above 12: in reserve
    int32_t maxArmy = 0;
    int32_t army = 0;  // at the start of the battle, shown only for a boss; 0: maxArmy
    int32_t heroId = 0;
    uint8_t quality = 0;  // high four bits: the colour of the fighter's frame; not used for a boss
    uint8_t extra1 = 0;
    uint8_t extra2 = 0;
    uint8_t extra3 = 0;
    int16_t picLinkId = 0;

    template <class A> void fields(A& a) {
        a(pos, maxArmy, army, heroId, quality, extra1, extra2, extra3, picLinkId);
    }
};

struct TargetDemo {
    // The `value` when nobody replaces a fallen fighter.
    static constexpr int32_t NobodyStepsIn = -1;
    static constexpr uint8_t Falls = 2;

    uint8_t pos = 0;
    // The change of the target's army. If BattleDemo::attacker is 0: the FighterInfo::pos of the
    // fighter who replaces the target, or NobodyStepsIn.
    int32_t value = 0;
    uint8_t flag = 0;  // Falls, or 0

    template <class A> void fields(A& a) { a(pos, value, flag); }
};

// One attack or, if `attacker` is 0, the replacement of fallen fighters.
struct BattleDemo {
    // The attacker's large picture is shown before the attack. Works only in
    // SSendBattleScript::demos1, for a skill that shows its name.
    static constexpr int32_t OpensWithPicture = 1;

    uint8_t attacker = 0;
    int32_t flag = 0;  // OpensWithPicture, or 0
    int16_t skillId = 0;
    int32_t round = 0;
    std::list<TargetDemo> targets;

    template <class A> void fields(A& a) { a(attacker, flag, skillId, round, targets); }
};

struct BattleResult {
    int8_t outcome = 0;  // number of rounds, negated when the battle was lost
    uint8_t stars = 0;
    int32_t money = 0;
    int32_t reward = 0;
    int32_t helperValue = 0;
    int32_t ladderValue = 0;
    int32_t itemKey = 0;
    int16_t itemId = 0;  // below 1: no item
    int32_t itemNum = 0;
    std::wstring extra;

    template <class A> void fields(A& a) {
        a(outcome, stars, money, reward, helperValue, ladderValue, itemKey, itemId, itemNum, extra);
    }
};

struct BattleType : Constants {
    enum : uint8_t { Plain, Duel, Campaign, RewardedDuel, RaidBoss };
};
struct ResultType : Constants {};

// An item from a sweep, which gives the rewards of a battle without a fight.
struct MopUpItem {
    int32_t kind = 0;    // below 0: shown without its count
    int16_t itemId = 0;  // below 1: no item
    int32_t count = 0;

    template <class A> void fields(A& a) { a(kind, itemId, count); }
};

// A bag of ladder score, which fills up with time. Times are milliseconds.
struct ScoreBag {
    int32_t score = 0;
    int64_t startTime = 0;
    uint8_t bagId = 0;
    int64_t robTime = 0;

    template <class A> void fields(A& a) { a(score, startTime, bagId, robTime); }
};

struct LadderRowKinds : Constants {
    enum : uint8_t { Opponent = 1, RankEntry = 3, OwnRow = 4 };
};

struct LadderRoleInfo {
    int16_t rank = 0;
    uint8_t camp = 0;
    int64_t roleId = 0;  // below 1: a computer opponent
    std::wstring name;
    int16_t level = 0;
    int16_t extra = 0;
    uint8_t kind = 0;  // LadderRowKinds; any other number: an opponent
    // The keys are hero ids or, for a computer opponent, battle NPC ids.
    std::map<int32_t, uint8_t> heroIds;
    int32_t extra2 = 0;
    ScoreBag bag;

    template <class A> void fields(A& a) {
        a(rank, camp, roleId, name, level, extra, kind, heroIds, extra2, bag);
    }
};

// Bonuses are fractions: 0.1 stands for 10 %.
struct BloodBaseInfo {
    int16_t counter1 = 0;
    int16_t counter2 = 0;
    float armyBonus = 0;
    float attackBonus = 0;
    float defendBonus = 0;
    float wisdomBonus = 0;

    template <class A> void fields(A& a) {
        a(counter1, counter2, armyBonus, attackBonus, defendBonus, wisdomBonus);
    }
};

struct BloodRankRole {
    int64_t roleId = 0;
    std::wstring name;
    int16_t level = 0;
    int16_t value = 0;
    std::map<int32_t, uint8_t> heroes;  // colours by hero id

    template <class A> void fields(A& a) { a(roleId, name, level, value, heroes); }
};

namespace msg {

struct BeanImport : Message<BeanImport, 1401, 32> {};

struct SSendBattleScript : Message<SSendBattleScript, 1402> {
    int16_t battleNo = 0;  // shown in the opening tip; below 1: no such tip
    std::wstring battleName;
    uint8_t skipSeconds = 0;  // until the battle can be skipped; 255: never, except in a replay
    std::map<int32_t, FighterInfo> fighters;
    int16_t reserved1 = 0;
    int16_t reserved2 = 0;
    uint8_t battleKind = 0;        // BattleType; an odd number: the opponents are heroes
    std::list<BattleDemo> demos0;  // not played
    std::list<BattleDemo> demos1;
    std::list<BattleDemo> demos2;
    std::list<BattleDemo> demos3;
    BattleResult result;

    template <class A> void fields(A& a) {
        a(battleNo, battleName, skipSeconds, fighters, reserved1, reserved2, battleKind, demos0,
          demos1, demos2, demos3, result);
    }
};

struct CEnterLadder : Message<CEnterLadder, 1403, 64, 1404> {};

struct SEnterLadder : Message<SEnterLadder, 1404, 120000> {
    uint8_t usedFights = 0;
    int16_t myRank = 0;
    int32_t myScore = 0;
    ScoreBag bag;
    std::list<LadderRoleInfo> roles;

    template <class A> void fields(A& a) { a(usedFights, myRank, myScore, bag, roles); }
};

struct CFightLadderRole : Message<CFightLadderRole, 1405, 64, AnyReply> {
    int16_t myRank = 0;
    int16_t targetRank = 0;
    int64_t targetId = 0;

    template <class A> void fields(A& a) { a(myRank, targetRank, targetId); }
};

struct SRefreshLadderScore : Message<SRefreshLadderScore, 1406, 64> {
    int32_t score = 0;

    template <class A> void fields(A& a) { a(score); }
};

struct CEnterBloodBattle : Message<CEnterBloodBattle, 1407, 64> {};

struct CReliveBloodFight : Message<CReliveBloodFight, 1408, 64> {};

struct SEnterBloodFight : Message<SEnterBloodFight, 1409, 4566> {
    BloodBaseInfo info;
    uint8_t opponent1 = 0;
    uint8_t opponent2 = 0;
    uint8_t opponent3 = 0;
    // Below 0: the troop has not fallen. 0 or more: it has fallen, and was revived this often
    // today.
    int8_t reviveCounter = 0;

    template <class A> void fields(A& a) {
        a(info, opponent1, opponent2, opponent3, reviveCounter);
    }
};

struct SEnterBloodEffect : Message<SEnterBloodEffect, 1410, 4566> {
    BloodBaseInfo info;
    std::map<int32_t, float> boosts;  // percentages by CAddBloodEffect::kind
    int16_t difficultyStars = 0;
    int16_t rewardStars = 0;

    template <class A> void fields(A& a) { a(info, boosts, difficultyStars, rewardStars); }
};

struct CBeginBloodFight : Message<CBeginBloodFight, 1411, 64> {
    uint8_t opponent = 0;  // 1 to 3

    template <class A> void fields(A& a) { a(opponent); }
};

struct CAddBloodEffect : Message<CAddBloodEffect, 1412, 64> {
    uint8_t kind = 0;  // 1 army, 2 attack, 3 defence, 4 wisdom

    template <class A> void fields(A& a) { a(kind); }
};

struct CEnterBloodAward : Message<CEnterBloodAward, 1413, 64, 1414> {};

struct SEnterBloodAward : Message<SEnterBloodAward, 1414, 4000> {
    int32_t points = 0;
    std::map<uint8_t, int32_t> repeatableAwards;  // by award id: how many can be claimed
    std::list<uint8_t> fixedAwards;

    template <class A> void fields(A& a) { a(points, repeatableAwards, fixedAwards); }
};

struct CGetBloodAward : Message<CGetBloodAward, 1415, 64> {
    uint8_t repeatable = 0;
    uint8_t awardId = 0;

    template <class A> void fields(A& a) { a(repeatable, awardId); }
};

struct CGetBloodRankList : Message<CGetBloodRankList, 1416, 64, 1417> {};

struct SSendBloodRankList : Message<SSendBloodRankList, 1417, 120000> {
    std::vector<BloodRankRole> roles;  // the best first

    template <class A> void fields(A& a) { a(roles); }
};

struct CGetLadderRankList : Message<CGetLadderRankList, 1418, 64, AnyReply> {};

struct SSendMopUpScript : Message<SSendMopUpScript, 1419> {
    int32_t money = 0;
    int32_t exp = 0;
    std::list<MopUpItem> items;

    template <class A> void fields(A& a) { a(money, exp, items); }
};

struct SFightLadderRole : Message<SFightLadderRole, 1420, 64, AnyReply> {};

struct CGetScoreBag : Message<CGetScoreBag, 1421, 64> {};

using Messages =
    MessageList<BeanImport, SSendBattleScript, CEnterLadder, SEnterLadder, CFightLadderRole,
                SRefreshLadderScore, CEnterBloodBattle, CReliveBloodFight, SEnterBloodFight,
                SEnterBloodEffect, CBeginBloodFight, CAddBloodEffect, CEnterBloodAward,
                SEnterBloodAward, CGetBloodAward, CGetBloodRankList, SSendBloodRankList,
                CGetLadderRankList, SSendMopUpScript, SFightLadderRole, CGetScoreBag>;

}  // namespace msg
}  // namespace dravel::gsp::fight
