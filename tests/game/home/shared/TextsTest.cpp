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
    constexpr int fragment = 4151, pack = 3803, award = 1, exchanged = 3, ofCampWar = 7;
    Enter();
    AlteredRecords records;
    records.Alter(item::GetcitemattrTableInstance(), pack).itemicons = L"4151-2";
    records.Alter(task::GetcxuezhangudingTableInstance(), award).item = fragment;
    for (const int offer : {exchanged, ofCampWar})
        records.Alter(game::GetchuodongduihuanTableInstance(), offer).jiangliid = fragment;

    CItem bundle;
    bundle.InitBaseInfo(pack);
    CShowItemsDlg::ShowPack(bundle);
    Frames();
    EXPECT_EQ(TextOf("0exchangeitem/name11"), "4 make a whole one.");
    CShowItemsDlg::CloseDialog();

    Open<CZhenyingFightDlg>();
    Tap("zhenying/case/up");
    EXPECT_EQ(TextOf("1exchangeitem/name11"), "4 make a whole one.");

    SetAnswers(Answers::Off);
    fight::msg::SEnterBloodAward awards;
    awards.fixedAwards = {award};
    Receive(awards);
    EXPECT_EQ(TextOf("0xuezhanitem/name11"), "4 make a whole one.");

    play::raidboss::SExchangeView exchange;
    exchange.awardIds = {exchanged};
    Receive(exchange);
    EXPECT_EQ(TextOf("0xuezhanitem/name11"), "4 make a whole one.");

    Open<CLeijiChongzhiDlg>();
    task::cchargeconfig marks;
    marks.yuanbao = {100};
    marks.items = {fragment};
    ItemUnitPane list;
    list.SetPane(&WindowOf("event/case/addcash/scroll"));
    ListMilestones<CSumaddcashitemUnit>(list, marks, task::ChargeActivityView());
    EXPECT_EQ(TextOf("1sumaddcashitem/name11"), "4 make a whole one.");
}

}  // namespace
