// Activities of the events window, sign-in and new-player rewards, heroes' time tasks and
// achievements. Times are milliseconds.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::task {

// The kinds of activities. An activity's id is the number of its kind.
struct ActivityKinds : Constants {
    enum : uint8_t { Meals = 1, SignIn, LevelGifts, Week, TopUp, MonthCard = 8, Spending };
};

// An activity. Its id tells what the payload contains: one of the records from LiangCaoActivity to
// ConsumeActivityView, or nothing.
struct ActivityInfo {
    uint8_t id = 0;  // ActivityKinds
    ZERU::Octets payload;

    template <class A> void fields(A& a) { a(id, payload); }
};

struct LiangCaoActivity {
    uint8_t claimed1 = 0;
    uint8_t claimed2 = 0;

    template <class A> void fields(A& a) { a(claimed1, claimed2); }
};

struct QiandaoActivity {
    uint8_t days = 0;  // today's number in the sign-in series; some servers count from 0
    uint8_t claimedToday = 0;

    template <class A> void fields(A& a) { a(days, claimedToday); }
};

struct ShengjiActivity {
    int32_t level = 0;  // the next rewards are for 10, 20 and 30 levels above this

    template <class A> void fields(A& a) { a(level); }
};

struct ChargeActivityView {
    int32_t total = 0;
    int64_t endTime = 0;
    std::vector<int32_t> claimed;  // thresholds whose reward was claimed

    template <class A> void fields(A& a) { a(total, endTime, claimed); }
};

struct ConsumeActivityView {
    int32_t total = 0;
    int64_t endTime = 0;
    std::vector<int32_t> claimed;  // thresholds whose reward was claimed

    template <class A> void fields(A& a) { a(total, endTime, claimed); }
};

struct HeroTimeTask {
    uint8_t slot = 0;  // 1 to 4
    uint8_t taskId = 0;
    int64_t endTime = 0;  // when the slot becomes free; 0: it is free

    template <class A> void fields(A& a) { a(slot, taskId, endTime); }
};

// The states of a reward for signing in, or for new players.
struct ClaimStates : Constants {
    enum : uint8_t { Open = 1, Taken, Expired, Closed };
};

// A reward of the sign-in list: for signing in on a certain day, or on a number of days.
struct DengluActivity {
    int32_t id = 0;
    int32_t price = 0;  // of signing in late for this day
    uint8_t state = 0;  // ClaimStates

    template <class A> void fields(A& a) { a(id, price, state); }
};

// A reward for new players.
struct rookieActivity {
    int32_t id = 0;
    uint8_t state = 0;  // ClaimStates

    template <class A> void fields(A& a) { a(id, state); }
};

struct AchievementPages : Constants {
    enum : int32_t { Global, Personal, Camp };
};

struct AchievementStates : Constants {
    enum : int32_t { NotReached, Claimable, Claimed, ReachedByOther };
};

struct PersonalAchievementInfo {
    int32_t id = 0;
    int32_t state = 0;  // AchievementStates

    template <class A> void fields(A& a) { a(id, state); }
};

struct CampAchievementInfo {
    int32_t id = 0;
    int32_t state = 0;  // AchievementStates
    std::wstring name;

    template <class A> void fields(A& a) { a(id, state, name); }
};

struct GlobalAchievementInfo {
    int32_t id = 0;
    int32_t state = 0;  // AchievementStates
    std::wstring name;  // of the role that reached it
    int32_t camp = 0;

    template <class A> void fields(A& a) { a(id, state, name, camp); }
};

struct BeanImport : Message<BeanImport, 1601, 32> {
    LiangCaoActivity liangCao;
    QiandaoActivity qiandao;
    ShengjiActivity shengji;
    ChargeActivityView charge;
    ConsumeActivityView consume;

    template <class A> void fields(A& a) { a(liangCao, qiandao, shengji, charge, consume); }
};

struct SSendActivities : Message<SSendActivities, 1602, 65536> {
    std::vector<ActivityInfo> activities;
    uint8_t openId = 0;  // of the activity to show first

    template <class A> void fields(A& a) { a(activities, openId); }
};

struct CRequestActivities : Message<CRequestActivities, 1603, 65536> {};

struct CGetLiangCao : Message<CGetLiangCao, 1604, 65536> {};

struct SRefreshActivities : Message<SRefreshActivities, 1605, 65536> {
    ActivityInfo activity;

    template <class A> void fields(A& a) { a(activity); }
};

struct CGetQiandaoReward : Message<CGetQiandaoReward, 1606, 65536> {};

struct CGetLevelReward : Message<CGetLevelReward, 1607, 65536> {};

struct SSendHeroTimeTasks : Message<SSendHeroTimeTasks, 1608, 65536> {
    std::vector<HeroTimeTask> tasks;
    std::vector<uint8_t> finishedIds;  // tasks that were begun today

    template <class A> void fields(A& a) { a(tasks, finishedIds); }
};

struct CBeginHeroTimeTask : Message<CBeginHeroTimeTask, 1609, 65536> {
    uint8_t slot = 0;
    uint8_t taskId = 0;
    int32_t heroKey = 0;

    template <class A> void fields(A& a) { a(slot, taskId, heroKey); }
};

struct SRefreshHeroTimeTask : Message<SRefreshHeroTimeTask, 1610, 65536> {
    HeroTimeTask task;
    int32_t heroKey = 0;

    template <class A> void fields(A& a) { a(task, heroKey); }
};

struct CGainChargeReward : Message<CGainChargeReward, 1611, 65536> {
    int32_t threshold = 0;

    template <class A> void fields(A& a) { a(threshold); }
};

struct CGetAchievementInfo : Message<CGetAchievementInfo, 1612, 65536> {
    int32_t page = 0;  // AchievementPages

    template <class A> void fields(A& a) { a(page); }
};

struct CGetAchievementAward : Message<CGetAchievementAward, 1613, 65536> {
    int32_t id = 0;
    int32_t page = 0;

    template <class A> void fields(A& a) { a(id, page); }
};

struct SSendGlobalAchievementInfo : Message<SSendGlobalAchievementInfo, 1614, 65536> {
    std::vector<GlobalAchievementInfo> achievements;

    template <class A> void fields(A& a) { a(achievements); }
};

struct SSendPersonalAchievementInfo : Message<SSendPersonalAchievementInfo, 1615, 65536> {
    std::vector<PersonalAchievementInfo> achievements;

    template <class A> void fields(A& a) { a(achievements); }
};

// Reports that the reward of an achievement can be claimed.
struct SIsAchievementExist : Message<SIsAchievementExist, 1616, 65536> {
    int32_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
};

struct CGetDengluActivity : Message<CGetDengluActivity, 1617, 32> {};

struct SGetDengluActivity : Message<SGetDengluActivity, 1618, 65536> {
    std::vector<DengluActivity> days;

    template <class A> void fields(A& a) { a(days); }
};

struct CGetDengluActivityReward : Message<CGetDengluActivityReward, 1619, 32> {
    int32_t id = 0;

    template <class A> void fields(A& a) { a(id); }
};

struct CGetRookieActivity : Message<CGetRookieActivity, 1620, 32> {};

struct SGetRookieActivity : Message<SGetRookieActivity, 1621, 65536> {
    std::vector<rookieActivity> rewards;

    template <class A> void fields(A& a) { a(rewards); }
};

struct CGetRookieActivityAward : Message<CGetRookieActivityAward, 1622, 32> {
    int32_t id = 0;

    template <class A> void fields(A& a) { a(id); }
};

struct SSendCampAchievementInfo : Message<SSendCampAchievementInfo, 1623, 65536> {
    std::vector<CampAchievementInfo> achievements;

    template <class A> void fields(A& a) { a(achievements); }
};

struct CRequestChargeActivity : Message<CRequestChargeActivity, 1624, 65536> {};

struct SSendChargeActivity : Message<SSendChargeActivity, 1625, 65536> {
    ChargeActivityView activity;

    template <class A> void fields(A& a) { a(activity); }
};

struct CMonthCardGet : Message<CMonthCardGet, 1626, 32> {};

struct SMonthCardGet : Message<SMonthCardGet, 1627, 32> {};

struct CGainConsumeReward : Message<CGainConsumeReward, 1628, 65536> {
    int32_t threshold = 0;

    template <class A> void fields(A& a) { a(threshold); }
};

using Messages =
    MessageList<BeanImport, SSendActivities, CRequestActivities, CGetLiangCao, SRefreshActivities,
                CGetQiandaoReward, CGetLevelReward, SSendHeroTimeTasks, CBeginHeroTimeTask,
                SRefreshHeroTimeTask, CGainChargeReward, CGetAchievementInfo, CGetAchievementAward,
                SSendGlobalAchievementInfo, SSendPersonalAchievementInfo, SIsAchievementExist,
                CGetDengluActivity, SGetDengluActivity, CGetDengluActivityReward,
                CGetRookieActivity, SGetRookieActivity, CGetRookieActivityAward,
                SSendCampAchievementInfo, CRequestChargeActivity, SSendChargeActivity,
                CMonthCardGet, SMonthCardGet, CGainConsumeReward>;

}  // namespace dravel::gsp::task
