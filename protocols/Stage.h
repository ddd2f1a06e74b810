// Stages of the campaign and their battles. A battle's id is its stage's id x 10 + its number.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::stage {

struct StageBattle {
    int16_t battleId = 0;
    uint8_t stars = 0;   // 0: not won yet
    int16_t fights = 0;  // how many of today's fights are used up

    template <class A> void fields(A& a) { a(battleId, stars, fights); }
    bool _validator_() const { return battleId >= 1; }
};

struct StageInfo {
    int32_t stageId = 0;
    uint8_t stars = 0;
    uint8_t clearance = 0;  // the reward for clearing the stage can be claimed
    std::list<StageBattle> battles;
    uint8_t starReward = 0;  // the reward for all stars was taken

    template <class A> void fields(A& a) { a(stageId, stars, clearance, battles, starReward); }
    bool _validator_() const { return allValid(battles); }
};

struct BeanImport : Message<BeanImport, 1501, 32> {};

struct SSendStages : Message<SSendStages, 1502> {
    std::list<StageInfo> stages;

    template <class A> void fields(A& a) { a(stages); }
    bool _validator_() const { return allValid(stages); }
};

// A StageInfo without its battles.
struct SRefreshStage : Message<SRefreshStage, 1503, 32> {
    int32_t stageId = 0;
    uint8_t clearance = 0;
    uint8_t stars = 0;
    uint8_t starReward = 0;

    template <class A> void fields(A& a) { a(stageId, clearance, stars, starReward); }
};

struct CEnterStage : Message<CEnterStage, 1504, 32, 1505> {
    int32_t stageId = 0;

    template <class A> void fields(A& a) { a(stageId); }
};

struct SEnterStage : Message<SEnterStage, 1505> {
    int32_t stageId = 0;
    std::list<StageBattle> battles;

    template <class A> void fields(A& a) { a(stageId, battles); }
    bool _validator_() const { return allValid(battles); }
};

struct CFightStageBattle : Message<CFightStageBattle, 1506, UsualBody, AnyReply> {
    int16_t battleId = 0;
    uint8_t again = 0;  // 1: repeats the role's last battle
    uint8_t extra = 0;

    template <class A> void fields(A& a) { a(battleId, again, extra); }
};

struct SRefreshStageBattle : Message<SRefreshStageBattle, 1507> {
    StageBattle battle;

    template <class A> void fields(A& a) { a(battle); }
    bool _validator_() const { return battle._validator_(); }
};

// Claims the reward for all stars.
struct CGetStageReward : Message<CGetStageReward, 1508, UsualBody, AnyReply> {
    int32_t stageId = 0;

    template <class A> void fields(A& a) { a(stageId); }
};

struct CMopUpStageBattle : Message<CMopUpStageBattle, 1509, UsualBody, AnyReply> {
    int16_t battleId = 0;

    template <class A> void fields(A& a) { a(battleId); }
};

struct CSavejuqingRecord : Message<CSavejuqingRecord, 1510, 65536> {
    int32_t storyRecord = 0;

    template <class A> void fields(A& a) { a(storyRecord); }
};

struct SRefreshjuqingRecord : Message<SRefreshjuqingRecord, 1511, 65536> {
    int32_t storyRecord = 0;

    template <class A> void fields(A& a) { a(storyRecord); }
};

struct CFirstShowStageBattle : Message<CFirstShowStageBattle, 1512, 65536> {};

struct CResetStageBattleFightNum : Message<CResetStageBattleFightNum, 1514, 64, AnyReply> {
    int16_t battleId = 0;

    template <class A> void fields(A& a) { a(battleId); }
};

// Claims the reward for clearing the stage.
struct CgetStageAward : Message<CgetStageAward, 1515, 64> {
    int16_t stageId = 0;

    template <class A> void fields(A& a) { a(stageId); }
};

using Messages = MessageList<BeanImport, SSendStages, SRefreshStage, CEnterStage, SEnterStage,
                             CFightStageBattle, SRefreshStageBattle, CGetStageReward,
                             CMopUpStageBattle, CSavejuqingRecord, SRefreshjuqingRecord,
                             CFirstShowStageBattle, CResetStageBattleFightNum, CgetStageAward>;

}  // namespace dravel::gsp::stage
