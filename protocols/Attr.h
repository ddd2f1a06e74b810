// Messages about values of the role and its heroes, and about the checklist of ways to become
// stronger.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::attr {

// The value type of SBuffChangeResult::buffs. A change to its members or their order therefore
// changes that message too.
struct Buff {
    int64_t extra1 = 0;
    int32_t extra2 = 0;
    std::list<ZERU::Octets> parameters;

    // Hands the members to `a` in a fixed order. Members of the same type can be swapped here
    // without a compiler error, so compare the order carefully after an edit.
    template <class A> void fields(A& a) { a(extra1, extra2, parameters); }
};

struct AttrType : Constants {};
struct CalcAttrType : Constants {};
struct EffectType : Constants {};

// A new message type also needs an entry in the Messages list at the end, which is written out by
// hand.
struct BeanImport : Message<BeanImport, 1001, 32> {};

struct SRefreshRoleData : Message<SRefreshRoleData, 1002, 65536> {
    std::map<int32_t, float> attributes;  // by the attribute's number, from 1

    template <class A> void fields(A& a) { a(attributes); }
    // The map is sorted by key, so checking the first key covers them all: keys 1 and 5 pass, 0
    // and 3 fail. The test for an empty map must come first, because begin() of an empty map must
    // not be dereferenced.
    bool _validator_() const { return attributes.empty() || attributes.begin()->first >= 1; }
};

struct SBuffChangeResult : Message<SBuffChangeResult, 1003> {
    int32_t extra1 = 0;
    int64_t extra2 = 0;
    int32_t extra3 = 0;
    std::map<int32_t, Buff> buffs;
    std::list<int32_t> extra4;

    template <class A> void fields(A& a) { a(extra1, extra2, extra3, buffs, extra4); }
};

struct SRefreshYuanBao : Message<SRefreshYuanBao, 1004, 64> {
    int32_t yuanbao = 0;

    template <class A> void fields(A& a) { a(yuanbao); }
};

struct SRefreshLevel : Message<SRefreshLevel, 1005, 64> {
    int16_t level = 0;

    template <class A> void fields(A& a) { a(level); }
};

struct SRefreshVipLevel : Message<SRefreshVipLevel, 1006, 64> {
    // An int8_t goes up to 127 and is usually a character type, so a C++ stream prints it as a
    // character unless it is cast to int.
    int8_t vipLevel = 0;

    template <class A> void fields(A& a) { a(vipLevel); }
};

struct SRefreshRoleExp : Message<SRefreshRoleExp, 1007, 64> {
    int32_t exp = 0;

    template <class A> void fields(A& a) { a(exp); }
};

struct SRefreshHuoli : Message<SRefreshHuoli, 1008, 64> {
    // Has 8 bits, unlike the 32 of `tili` below, so the two cannot share a range check.
    int8_t huoli = 0;

    template <class A> void fields(A& a) { a(huoli); }
};

struct SRefreshTili : Message<SRefreshTili, 1009, 64> {
    int32_t tili = 0;

    template <class A> void fields(A& a) { a(tili); }
};

struct SRefreshSoul : Message<SRefreshSoul, 1010, 64> {
    int32_t soul = 0;

    template <class A> void fields(A& a) { a(soul); }
};

struct SRefreshBiwu : Message<SRefreshBiwu, 1011, 64> {
    int32_t usedFights = 0;  // ladder fights used today; an item or a purchase gives one back

    template <class A> void fields(A& a) { a(usedFights); }
};

struct SYuanbaoNotEnough : Message<SYuanbaoNotEnough, 1012, 64> {};

struct SRefreshChargeSum : Message<SRefreshChargeSum, 1013, 64> {
    int32_t chargeSum = 0;

    template <class A> void fields(A& a) { a(chargeSum); }
};

struct SRefreshHeroExtExp : Message<SRefreshHeroExtExp, 1014, 64> {
    // Tells which hero `extExp` belongs to. Both are int32_t, so swapping them in fields() would
    // compile unnoticed.
    int32_t heroKey = 0;
    int32_t extExp = 0;

    template <class A> void fields(A& a) { a(heroKey, extExp); }
};

struct CStronger : Message<CStronger, 1015, 64> {};

struct RewardStates : Constants {
    // The values count up from 0: NotReached is 0, Claimable 1 and Claimed 2. A new state belongs
    // at the end, or the later numbers shift.
    enum : int32_t { NotReached, Claimable, Claimed };
};

struct SStronger : Message<SStronger, 1016, 64> {
    // A plain integer, so nothing here keeps it within 0 to 2. The default 0 means NotReached.
    int32_t rewardState = 0;   // RewardStates
    // The entries carry no goal number, so only their position tells the goals apart.
    std::list<int32_t> goals;  // for each goal: 1 when it is reached

    template <class A> void fields(A& a) { a(rewardState, goals); }
};

struct CGetStrongerAward : Message<CGetStrongerAward, 1017, 64> {};

struct SRefreshMopUp : Message<SRefreshMopUp, 1018, 64, AnyReply> {
    int16_t mopUpNum = 0;

    template <class A> void fields(A& a) { a(mopUpNum); }
};

struct SRefreshResetNum : Message<SRefreshResetNum, 1019, 64, AnyReply> {
    int16_t resetNum = 0;

    template <class A> void fields(A& a) { a(resetNum); }
};

using Messages =
    MessageList<BeanImport, SRefreshRoleData, SBuffChangeResult, SRefreshYuanBao, SRefreshLevel,
                SRefreshVipLevel, SRefreshRoleExp, SRefreshHuoli, SRefreshTili, SRefreshSoul,
                SRefreshBiwu, SYuanbaoNotEnough, SRefreshChargeSum, SRefreshHeroExtExp, CStronger,
                SStronger, CGetStrongerAward, SRefreshMopUp, SRefreshResetNum>;

}  // namespace dravel::gsp::attr
