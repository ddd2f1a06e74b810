/*
 * Checks the window in which a role picks its camp, from the tapped icon to the request and the
 * war page that follows. One test changes to camp 3 and compares both the client's role and the
 * server's. The other belongs to a role of camp 1 and shows that no change comes of choosing
 * nothing new.
 */
#include "game/stages/campwar/CZhenyingFightChooseDlg.h"

#include "game/home/shared/Screens.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/CampWar.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp::campwar::msg;

namespace {

using CZhenyingFightChooseDlgTest = ScreenTest;

const std::string Page = "zhenyingchoosenew/case/image/";

TEST_F(CZhenyingFightChooseDlgTest, MovesTheRoleAndLeadsToTheWar) {
    Enter();
    // The value 4 brings up the bonus mark at camp 4 in the listing below.
    MainRole().m_nCampWarEndValue = 4;
    Open<CZhenyingFightChooseDlg>();
    for (const auto& [camp, picture] : {std::pair("camp1", "camp1selected"), {"camp2", "camp2"}})
        EXPECT_EQ(GUI::PropertyHelper::imageToString(
                      CellOf(Page + "zhenyingicons/" + camp).GetBackGroundImage()),
                  std::string("set:newcontrol13 image:") + picture);
    Tap(Page + "zhenyingicons/camp3");
    EXPECT_EQ(Filled::In("zhenyingchoosenew"), R"(/case/image/flagback/camp3: shown
/case/image/flagback/zhenyingcase/zhenyingback/zhenyingtext: Coldmere
Scholars of the mountain lakes. They read
the weather, and then they change it.
Clever plans and cold nerves.

/case/image/rewardback/rewardnum: 20
/case/image/zhenyingicons/camp4bonus: shown
)");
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
    // Tapping the role's own camp does not count as a choice, so -1 goes out and is refused.
    EXPECT_EQ(Sent<CChangeCamp>().at(0).camp, -1);
    EXPECT_EQ(LastTip(), MessageText(348));

    Tap(Page + "zhenyingicons/camp2");
    Tap(Page + "zhenyingicons/camp1");
    Tap(Page + "ok");
    EXPECT_EQ(Sent<CChangeCamp>().size(), 1u);
    // With the answers held back, the window must close at once by itself. The war page is looked
    // for after they are let through.
    SetAnswers(Answers::Held);
    Tap(Page + "quit");
    EXPECT_FALSE(CZhenyingFightChooseDlg::m_sSingletonDlg);
    SetAnswers(Answers::On);
    EXPECT_TRUE(IsShown("zhenying"));
    EXPECT_EQ(MainRole().GetRoleDetail().camp, 1);
}

}  // namespace
