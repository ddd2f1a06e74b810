#include "game/home/shared/Texts.h"

#include "config/game.h"
#include "config/item.h"
#include "config/task.h"
#include "game/events/CLeijiChongzhiDlg.h"
#include "game/events/Milestones.h"
#include "game/home/shared/CShowItemsDlg.h"
#include "game/role/CItem.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "protocols/Fight.h"
#include "protocols/RaidBoss.h"
#include "protocols/Task.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using TextsTest = ScreenTest;

TEST_F(TextsTest, EveryPageSaysHowManyPiecesMakeAFragmentWhole) {
    constexpr int Fragment = 4151, Pack = 3803, Award = 1, Exchanged = 3, OfCampWar = 7;
    Enter();
    AlteredRecords records;
    records.Alter(item::GetcitemattrTableInstance(), Pack).itemicons = L"4151-2";
    records.Alter(task::GetcxuezhangudingTableInstance(), Award).item = Fragment;
    for (const int offer : {Exchanged, OfCampWar})
        records.Alter(game::GetchuodongduihuanTableInstance(), offer).jiangliid = Fragment;

    CItem bundle;
    bundle.InitBaseInfo(Pack);
    CShowItemsDlg::ShowPack(bundle);
    Frames();
    EXPECT_EQ(TextOf("0exchangeitem/name11"), "4 make a whole one.");
    CShowItemsDlg::CloseDialog();

    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/up");
    EXPECT_EQ(TextOf("1exchangeitem/name11"), "4 make a whole one.");

    SetAnswers(Answers::Off);
    fight::msg::SEnterBloodAward awards;
    awards.fixedAwards = {Award};
    Receive(awards);
    EXPECT_EQ(TextOf("0xuezhanitem/name11"), "4 make a whole one.");

    play::raidboss::SExchangeView exchange;
    exchange.awardIds = {Exchanged};
    Receive(exchange);
    EXPECT_EQ(TextOf("0xuezhanitem/name11"), "4 make a whole one.");

    Open<CLeijiChongzhiDlg>();
    task::cchargeconfig marks;
    marks.yuanbao = {100};
    marks.items = {Fragment};
    ItemUnitPane list;
    list.SetPane(&WindowOf("event/case/addcash/scroll"));
    ListMilestones<CSumaddcashitemUnit>(list, marks, task::ChargeActivityView());
    EXPECT_EQ(TextOf("1sumaddcashitem/name11"), "4 make a whole one.");
}

}  // namespace
