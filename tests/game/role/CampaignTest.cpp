#include "config/task.h"
#include "game/role/CStages.h"
#include "tests/game/role/RoleData.h"

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::FieldsAre;

namespace {

class Campaign : public RoleData {
protected:
    Campaign() {
        Table("task.cfubenconfig", Record("id='101' levlimit='20'") + Record("id='102'") +
                                       Record("id='103' levlimit='11'"));
        Table("task.cguankaconfig", Record("id='1011'") + Record("id='1012'"));
    }
    static stage::SSendStages Won(std::initializer_list<int> ids) {
        stage::SSendStages message;
        for (int id : ids) {
            stage::StageInfo record;
            record.stageId = id;
            message.stages.push_back(record);
        }
        return message;
    }
};

TEST_F(Campaign, OpensTheNextStageItself) {
    CMainRoleDataManager& data = Enter();
    CStages& stages = data.GetStages();
    stages.Init(Won({101}));
    stages.RefreshStage(102, 1, false, false);
    EXPECT_TRUE(stages.GetStage(103)) << "102 has been won since";

    const Listener changes(data.m_eventStageChange);
    stages.Init(Won({101, 102, 200}));
    ASSERT_TRUE(stages.GetStage(103));
    EXPECT_EQ(stages.GetStage(103)->m_nState, CStageInfo::OpenedHere);
    EXPECT_FALSE(stages.GetStage(200)) << "the table lacks it";
    EXPECT_EQ(changes.count, 1);

    stages.RefreshStage(200, 0, false, false);
    EXPECT_EQ(changes.count, 1);
    stages.RefreshStage(103, 5, true, true);
    EXPECT_EQ(stages.GetStage(103)->m_nState, 5);
    EXPECT_TRUE(stages.GetStage(103)->m_bAward);
    EXPECT_EQ(changes.count, 2);
}

TEST_F(Campaign, KeepsAllThatTheServerSaysOfAStage) {
    CStages& stages = Enter().GetStages();
    stage::SSendStages message;
    message.stages = {{101, 7, 1, {{1011, 3, 2}, {1012, 1, 4}}, 0}, {102, 5, 0, {}, 1}};
    stages.Init(message);
    const CStageInfo& first = *stages.GetStage(101);
    EXPECT_EQ(first.m_nState, 7);
    EXPECT_TRUE(first.m_bAward);
    EXPECT_FALSE(first.m_bFlag);
    EXPECT_THAT(first.m_vecBattles, ElementsAre(FieldsAre(1011, 3, 2), FieldsAre(1012, 1, 4)));
    stages.GetStage(101)->RefreshStageBattles({{1011, 3, 5}});
    EXPECT_THAT(first.m_vecBattles, ElementsAre(FieldsAre(1011, 3, 5)));
    const CStageInfo& second = *stages.GetStage(102);
    EXPECT_EQ(second.m_nState, 5);
    EXPECT_FALSE(second.m_bAward);
    EXPECT_TRUE(second.m_bFlag);
    stages.Init(Won({102}));
    EXPECT_FALSE(stages.GetStage(101));
}

TEST_F(Campaign, GoesAsFarAsTheRolesLevel) {
    CMainRoleDataManager& data = Enter();
    CStages& stages = data.GetStages();
    EXPECT_FALSE(stages.GetCurStage());
    stages.Init(Won({101}));
    EXPECT_EQ(stages.GetCurStage()->m_nID, 101) << "the first, whatever it asks for";
    stages.Init(Won({101, 102, 103}));
    EXPECT_EQ(stages.GetCurStage()->m_nID, 102);
    data.GetRoleDetail().level = 11;
    EXPECT_EQ(stages.GetCurStage()->m_nID, 103);
}

TEST_F(Campaign, EachStageKeepsItsRecordWhenTheTablesLieInFiles) {
    cacheDirectory = Native();
    CStages& stages = Enter().GetStages();
    stages.Init(Won({101, 102, 103}));
    EXPECT_EQ(stages.GetStage(101)->m_pConfig->levlimit, 20);
    EXPECT_EQ(stages.GetStage(103)->m_pConfig->levlimit, 11);
}

TEST_F(Campaign, IsCompleteWithTheLastBattle) {
    CMainRoleDataManager& data = Enter();
    data.GetStages().Init(Won({101}));
    CStageInfo& stage = *data.GetStages().GetStage(101);
    const Listener changes(data.m_eventStageBattleChange);
    EXPECT_FALSE(stage.IsCompleted());
    stage.RefreshStageBattle({1011, 3, 1});
    EXPECT_FALSE(stage.IsCompleted());
    stage.RefreshStageBattle({1012, 0, 1});
    EXPECT_FALSE(stage.IsCompleted()) << "fought, but not won";
    stage.RefreshStageBattle({1012, 1, 2});
    EXPECT_TRUE(stage.IsCompleted());
    EXPECT_EQ(stage.m_vecBattles.size(), 2U);
    EXPECT_EQ(changes.count, 3);
}

}  // namespace
