// The account's roles, entering the game world with one of them, and the role's name, settings and
// news. The records are in RoleRecords.h.
#pragma once

#include "protocols/RoleRecords.h"

namespace dravel::gsp {

struct KickErrConst : Constants {};
struct DataInit : Constants {};
struct LogPriority : Constants {};
struct SysSetType : Constants {};
struct ColorType : Constants {};
struct PlatformType : Constants {};

struct BeanImport : Message<BeanImport, 0, 32> {};

struct CRoleList : Message<CRoleList, 1, 32, 2> {
    std::list<int8_t> extra;

    template <class A> void fields(A& a) { a(extra); }
};

struct SRoleList : Message<SRoleList, 2, 4096> {
    std::list<RoleInfo> roles;
    int8_t accountFlag = 0;

    template <class A> void fields(A& a) { a(roles, accountFlag); }
};

struct CCreateRole : Message<CCreateRole, 3, 4096, 4> {
    std::wstring name;
    int32_t heroId = 0;

    template <class A> void fields(A& a) { a(name, heroId); }
};

struct SCreateRole : Message<SCreateRole, 4> {
    RoleInfo role;
    int32_t result = 0;  // 1: created

    template <class A> void fields(A& a) { a(role, result); }
};

struct CEnterWorld : Message<CEnterWorld, 5, 32> {
    int64_t roleId = 0;
    std::list<int8_t> deviceId;  // at most 23 bytes, or the request is too large to be sent

    template <class A> void fields(A& a) { a(roleId, deviceId); }
};

struct SEnterWorld : Message<SEnterWorld, 6> {
    RoleDetail role;

    template <class A> void fields(A& a) { a(role); }
    bool _validator_() const { return role._validator_(); }
};

struct SGameTime : Message<SGameTime, 7, 65536> {
    int64_t time = 0;  // milliseconds

    template <class A> void fields(A& a) { a(time); }
};

struct CBeginnerTipShowed : Message<CBeginnerTipShowed, 8> {
    int8_t guideId = 0;

    template <class A> void fields(A& a) { a(guideId); }
};

struct SShowedBeginnerTips : Message<SShowedBeginnerTips, 9> {
    std::set<int8_t> guideIds;

    template <class A> void fields(A& a) { a(guideIds); }
};

struct CWatchRole : Message<CWatchRole, 10, 64, AnyReply> {
    int64_t roleId = 0;

    template <class A> void fields(A& a) { a(roleId); }
};

struct SWatchRole : Message<SWatchRole, 11> {
    int64_t roleId = 0;
    std::wstring name;
    int16_t level = 0;
    int8_t vipLevel = 0;
    std::list<WatchTroopInfo> troops;
    int8_t isFriend = 0;
    int32_t camp = 0;

    template <class A> void fields(A& a) {
        a(roleId, name, level, vipLevel, troops, isFriend, camp);
    }
    bool _validator_() const {
        return roleId > 0 && level > 0 && vipLevel != 0 && allValid(troops);
    }
};

struct CGameTime : Message<CGameTime, 12> {};

// Holds an access token: never log it.
struct SChannelExtraInfo : Message<SChannelExtraInfo, 13> {
    std::wstring userId;
    std::wstring accessToken;
    std::wstring callbackURL;

    template <class A> void fields(A& a) { a(userId, accessToken, callbackURL); }
};

struct CSettingView : Message<CSettingView, 14, 512> {};

struct SSettingView : Message<SSettingView, 15> {
    int64_t inviterId = 0;  // the role whose id the player has entered as invite code; 0: none
    int8_t extra1 = 0;
    int16_t extra2 = 0;

    template <class A> void fields(A& a) { a(inviterId, extra1, extra2); }
};

struct CInviteName : Message<CInviteName, 16, 512> {
    int64_t inviterId = 0;

    template <class A> void fields(A& a) { a(inviterId); }
};

struct SInviteName : Message<SInviteName, 17> {
    int64_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CInviteReward : Message<CInviteReward, 18, 32> {};

struct SInviteReward : Message<SInviteReward, 19> {
    int8_t extra1 = 0;
    int16_t extra2 = 0;

    template <class A> void fields(A& a) { a(extra1, extra2); }
};

struct CChangeName : Message<CChangeName, 20> {
    std::wstring name;

    template <class A> void fields(A& a) { a(name); }
};

struct SChangeName : Message<SChangeName, 21> {
    int8_t result = 0;  // 1: changed
    std::wstring name;

    template <class A> void fields(A& a) { a(result, name); }
};

// Features that can have news, such as a reward to claim. The game marks the buttons that lead to a
// feature with news.
struct NewsIds : Constants {
    enum : int32_t {
        Rewards = 1,  // for new players
        Ladder = 3,
        Friends,
        FreeDraw,
        Meal = 21,  // Meal to Spending: an activity has a reward to claim
        SignIn,
        LevelGift,
        TopUp,
        MonthCard,
        Spending,
        Wheel = 51,
        TrainingHall = 61,
        Fragments,
        RaidBoss = 64,
        FirstExtraWheel = 511,
        LastExtraWheel = 513,
    };
};

// Tells which features have news.
struct SNotifyNew : Message<SNotifyNew, 22> {
    std::vector<int32_t> ids;  // NewsIds

    template <class A> void fields(A& a) { a(ids); }
};

using Messages =
    MessageList<BeanImport, CRoleList, SRoleList, CCreateRole, SCreateRole, CEnterWorld,
                SEnterWorld, SGameTime, CBeginnerTipShowed, SShowedBeginnerTips, CWatchRole,
                SWatchRole, CGameTime, SChannelExtraInfo, CSettingView, SSettingView, CInviteName,
                SInviteName, CInviteReward, SInviteReward, CChangeName, SChangeName, SNotifyNew>;

}  // namespace dravel::gsp
