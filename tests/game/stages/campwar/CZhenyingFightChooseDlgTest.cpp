#include "game/stages/campwar/CZhenyingFightChooseDlg.h"

#include "game/home/shared/Screens.h"
#include "protocols/CampWar.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp::campwar::msg;

namespace {

using CZhenyingFightChooseDlgTest = ScreenTest;

const std::string Page = "zhenyingchoosenew/case/image/";

TEST_F(CZhenyingFightChooseDlgTest, MovesTheRoleAndLeadsToTheWar) {
    Enter();
    MainRole().m_nCampWarEndValue = 4;
    Open<CZhenyingFightChooseDlg>();
    EXPECT_TRUE(IsShown(Page + "zhenyingicons/camp4bonus"));
    Tap(Page + "zhenyingicons/camp3");
    EXPECT_TRUE(IsShown(Page + "flagback/camp3"));
    EXPECT_FALSE(IsShown(Page + "flagback/camp1"));
    Picture("camp-choice");
    Tap(Page + "ok");
    EXPECT_FALSE(CZhenyingFightChooseDlg::m_sSingletonDlg);
    EXPECT_TRUE(IsShown("zhenying"));
    EXPECT_EQ(MainRole().GetRoleDetail().camp, 3);
    EXPECT_EQ(Role().role.camp, 3);
}

TEST_F(CZhenyingFightChooseDlgTest, NoChoiceAndTheOwnCampAreRefused) {
    Enter();
    Open<CZhenyingFightChooseDlg>();
    EXPECT_FALSE(IsShown(Page + "rewardback/rewardnum"));
    Tap(Page + "zhenyingicons/camp1");
    Tap(Page + "ok");
    EXPECT_EQ(Sent<CChangeCamp>().at(0).camp, -1);
    EXPECT_EQ(LastTip(), MessageText(348));

    Tap(Page + "zhenyingicons/camp2");
    Tap(Page + "zhenyingicons/camp1");
    Tap(Page + "ok");
    EXPECT_EQ(Sent<CChangeCamp>().size(), 1u);
    SetAnswers(Answers::Held);
    Tap(Page + "quit");
    EXPECT_FALSE(CZhenyingFightChooseDlg::m_sSingletonDlg);
    SetAnswers(Answers::On);
    EXPECT_TRUE(IsShown("zhenying"));
    EXPECT_EQ(MainRole().GetRoleDetail().camp, 1);
}

}  // namespace
