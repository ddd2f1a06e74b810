// The war of the six camps. Each list whose name begins with "buff" has four numbers: for army,
// attack, defence and wisdom, in this order. The client ignores such a list when it is empty.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::campwar {

struct RRoleInfo {
    int64_t roleId = 0;
    std::wstring name;

    template <class A> void fields(A& a) { a(roleId, name); }
};

// One row of the camps' ranking. It also serves as the winner in SSendCampWarEndInfo, so a change
// here affects both messages.
struct CampRankInfo {
    int32_t rank = 0;
    int32_t camp = 0;
    int32_t score = 0;
    int64_t leaderId = 0;
    std::wstring leaderName;
    int32_t leaderHeroId = 0;
    int32_t leaderLevel = 0;
    uint8_t extra = 0;

    template <class A> void fields(A& a) {
        a(rank, camp, score, leaderId, leaderName, leaderHeroId, leaderLevel, extra);
    }
};

// Not a variant of CampRankInfo: here the role's id and name come before the camp, and the hero
// before the score. The two fields() lists must be kept apart.
struct RoleRankInfo {
    int32_t rank = 0;
    int64_t roleId = 0;
    std::wstring name;
    int32_t camp = 0;
    int32_t heroId = 0;
    int32_t score = 0;
    int32_t level = 0;
    uint8_t extra = 0;

    template <class A> void fields(A& a) {
        a(rank, roleId, name, camp, heroId, score, level, extra);
    }
};

struct FightResults : Constants {
    // Bye follows Lost and so is 0, and Won is 1. The sign is enough to tell a win from a loss,
    // but a result left at its default reads as a Bye.
    enum : int32_t { Lost = -1, Bye, Won };
};

struct CampWarMessage {
    int32_t result = 0;  // FightResults
    std::wstring name;
    std::wstring opponentName;
    int32_t winStreak = 0;
    int32_t score = 0;

    template <class A> void fields(A& a) { a(result, name, opponentName, winStreak, score); }
};

struct AutoCampWarMsgInfo {
    std::wstring name;
    int32_t extra = 0;
    int32_t buffType = 0;

    template <class A> void fields(A& a) { a(name, extra, buffType); }
};

namespace msg {

struct BeanImport : Message<BeanImport, 4401, 32> {};

struct CBuyCampWarItem : Message<CBuyCampWarItem, 4402> {
    int32_t id = 0;

    template <class A> void fields(A& a) { a(id); }
};

struct SBuyCampWarItem : Message<SBuyCampWarItem, 4403> {
    // Comes without counter1, unlike in the messages that carry both, so a handler has no new
    // value for that one.
    int32_t counter2 = 0;

    template <class A> void fields(A& a) { a(counter2); }
};

struct WarStates : Constants {
    // Rounds 2 to 4 have no names, so test for a running war by range: state 3 lies between
    // FirstRound and LastRound. A switch over the names alone would miss it.
    enum : int32_t { NoWar, FirstRound, LastRound = 5 };
};

struct SSendCampWarState : Message<SSendCampWarState, 4404> {
    int32_t state = 0;     // 0: no war; 1 to 5: the round (WarStates)
    // A duration, not a moment: 90000 means a minute and a half from now. Contrast `deathTime` in
    // SGetCampWarMainView.
    int64_t timeLeft = 0;  // milliseconds
    int32_t autoFight = 0;
    int32_t cheerCount = 0;
    // Because empty means unchanged, this list cannot say that there are no enemies. A receiver
    // must keep its old list instead of overwriting it.
    std::list<RRoleInfo> enemyRoles;  // empty: unchanged
    // The same position in the three lists means the same buff: the third number of each is for
    // defence. Check for an empty list before reading a position.
    std::list<int32_t> buffValue;
    std::list<int32_t> buffMax;
    std::list<int32_t> buffAvailable;

    template <class A> void fields(A& a) {
        // The three buff lists have the same type, so a swap would compile and show up only as
        // wrong numbers.
        a(state, timeLeft, autoFight, cheerCount, enemyRoles, buffValue, buffMax, buffAvailable);
    }
};

struct CGetCampWarMainView : Message<CGetCampWarMainView, 4405> {};

struct SSendCampWarEndInfo : Message<SSendCampWarEndInfo, 4406> {
    CampRankInfo winner;
    RoleRankInfo bestRole;
    std::map<int32_t, int64_t> extra;
    int32_t counter1 = 0;
    int32_t counter2 = 0;
    int32_t myRank = 0;
    int32_t endValue = 0;
    int32_t hasPrize = 0;

    template <class A> void fields(A& a) {
        a(winner, bestRole, extra, counter1, counter2, myRank, endValue, hasPrize);
    }
};

struct SGetCampWarMainView : Message<SGetCampWarMainView, 4407> {
    int32_t joined = 0;
    int32_t fightState = 0;
    int32_t extra1 = 0;
    // Test for 0 before working out how long ago the role fell, or the result would be the whole
    // time since the clock's zero.
    int64_t deathTime = 0;  // when the role last fell, in milliseconds; 0: never, or revived
    int64_t extra2 = 0;
    int32_t counter1 = 0;
    int32_t counter2 = 0;
    int32_t extra3 = 0;
    int32_t cheerCount = 0;
    std::list<int32_t> buffValue;
    std::list<int32_t> buffMax;
    std::list<RRoleInfo> ownRoles;
    std::list<int32_t> buffAvailable;
    std::list<RRoleInfo> enemyRoles;
    int32_t camp = 0;
    std::list<int32_t> extra4;
    std::map<int32_t, int32_t> extra5;

    template <class A> void fields(A& a) {
        // `ownRoles` stands between `buffMax` and `buffAvailable`, and `enemyRoles` after them,
        // unlike in SSendCampWarState. Do not copy the order from there.
        a(joined, fightState, extra1, deathTime, extra2, counter1, counter2, extra3, cheerCount,
          buffValue, buffMax, ownRoles, buffAvailable, enemyRoles, camp, extra4, extra5);
    }
};

struct CChangeCamp : Message<CChangeCamp, 4408> {
    int32_t camp = 0;

    template <class A> void fields(A& a) { a(camp); }
};

struct SChangeCamp : Message<SChangeCamp, 4409> {
    // The reply does not name the camp, so the sender of CChangeCamp has to remember which one it
    // asked for.
    int32_t result = 0;  // 1: changed

    template <class A> void fields(A& a) { a(result); }
};

struct CStartCampWarFight : Message<CStartCampWarFight, 4410> {};

struct SStartCampWarFight : Message<SStartCampWarFight, 4411> {
    // Check this first. With 0, the defaults of `kind` and `result` would otherwise read as a Bye
    // of the player against a computer opponent.
    int32_t done = 0;  // 0: there was no fight
    // Who fought:
    // 0: the player against a computer opponent
    // 1: the player against the role `secondId`
    // 2: the role `firstId` against the role `secondId`
    // 3: the role `firstId` against a computer opponent
    int32_t kind = 0;
    // Identifies a role only for kinds 2 and 3; for 0 and 1 the first side is the player.
    int64_t firstId = 0;
    std::wstring firstName;
    // Identifies a role only for kinds 1 and 2; for 0 and 3 the second side is a computer
    // opponent.
    int64_t secondId = 0;
    std::wstring secondName;
    // For example, kind 3 with result 1 means that the role `firstId` beat the computer, and kind
    // 1 with result -1 that the player lost to `secondId`.
    int32_t result = 0;  // FightResults, for the side that `kind` names first
    int32_t counter1 = 0;
    int32_t extra1 = 0;
    int32_t score = 0;
    int32_t extra2 = 0;

    template <class A> void fields(A& a) {
        a(done, kind, firstId, firstName, secondId, secondName, result, counter1, extra1, score,
          extra2);
    }
};

struct CCampWarRelive : Message<CCampWarRelive, 4412> {};

struct SCampWarRelive : Message<SCampWarRelive, 4413> {
    int32_t result = 0;  // 1: the role is alive again

    template <class A> void fields(A& a) { a(result); }
};

struct CGetCampWarRank : Message<CGetCampWarRank, 4414> {
    int32_t page = 0;  // 0 roles, 1 camps

    template <class A> void fields(A& a) { a(page); }
};

struct SGetCampWarRank : Message<SGetCampWarRank, 4415> {
    // The camps come first here, although page 0 of CGetCampWarRank is the roles. The reply has no
    // page number of its own.
    std::list<CampRankInfo> camps;
    std::list<RoleRankInfo> roles;

    template <class A> void fields(A& a) { a(camps, roles); }
};

struct CAddCampWarBuff : Message<CAddCampWarBuff, 4416> {};

struct SAddCampWarBuff : Message<SAddCampWarBuff, 4417> {
    // Test the sign before storing it: -1 leaves a count of 3 as it is, while 0 really sets it to
    // 0.
    int32_t cheerCount = 0;  // below 0: unchanged

    template <class A> void fields(A& a) { a(cheerCount); }
};

struct CAddAllCampWarBuff : Message<CAddAllCampWarBuff, 4418> {
    // Also the position in the buff lists: 2 picks the third number of each, for defence.
    int32_t buffType = 0;  // 0 army, 1 attack, 2 defence, 3 wisdom

    template <class A> void fields(A& a) { a(buffType); }
};

struct SAddAllCampWarBuff : Message<SAddAllCampWarBuff, 4419> {
    std::list<int32_t> buffValue;
    std::list<int32_t> buffMax;
    std::list<int32_t> buffAvailable;
    std::wstring name;  // of the role that gave its camp the buff
    int32_t buffType = 0;

    template <class A> void fields(A& a) { a(buffValue, buffMax, buffAvailable, name, buffType); }
};

struct SCampWarMessages : Message<SCampWarMessages, 4420> {
    std::list<CampWarMessage> messages;
    int32_t counter1 = 0;
    int32_t counter2 = 0;

    template <class A> void fields(A& a) { a(messages, counter1, counter2); }
};

struct CGetCampWarPrize : Message<CGetCampWarPrize, 4421> {};

struct CGetCampWarFall : Message<CGetCampWarFall, 4422> {};

struct SGetCampWarFall : Message<SGetCampWarFall, 4423> {
    int32_t lootLeft = 0;

    template <class A> void fields(A& a) { a(lootLeft); }
};

struct CAutoCampWar : Message<CAutoCampWar, 4424> {
    int32_t on = 0;

    template <class A> void fields(A& a) { a(on); }
};

struct AutoCheerResults : Constants {
    // Failed is -1 and NoMoney is 2, so both are nonzero like On. Compare with On instead of
    // testing for nonzero.
    enum : int32_t { Failed = -1, Off, On, NoMoney };
};

struct SAutoCampWar : Message<SAutoCampWar, 4425> {
    int32_t result = 0;  // AutoCheerResults

    template <class A> void fields(A& a) { a(result); }
};

struct SAutoAllCampWarBuff : Message<SAutoAllCampWarBuff, 4426> {
    // Each entry has its own name and buffType, so one message can report several buffs.
    std::list<AutoCampWarMsgInfo> messages;

    template <class A> void fields(A& a) { a(messages); }
};

using Messages =
    MessageList<BeanImport, CBuyCampWarItem, SBuyCampWarItem, SSendCampWarState,
                CGetCampWarMainView, SSendCampWarEndInfo, SGetCampWarMainView, CChangeCamp,
                SChangeCamp, CStartCampWarFight, SStartCampWarFight, CCampWarRelive, SCampWarRelive,
                CGetCampWarRank, SGetCampWarRank, CAddCampWarBuff, SAddCampWarBuff,
                CAddAllCampWarBuff, SAddAllCampWarBuff, SCampWarMessages, CGetCampWarPrize,
                CGetCampWarFall, SGetCampWarFall, CAutoCampWar, SAutoCampWar, SAutoAllCampWarBuff>;

}  // namespace msg
}  // namespace dravel::gsp::campwar
