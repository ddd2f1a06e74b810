/*
 * Checks the dialog that lists the role's items and, on a second page, the shop's offers. Using an
 * item may act at once, open a pack, or lead to another dialog in which the player first has to
 * choose something. The rows must follow the bag without losing the scroll position.
 */
#include "game/heroes/equipment/CMainPackDlg.h"

#include "config/Numbers.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "tests/game/heroes/equipment/EquipmentScreens.h"

using namespace dravel::gsp;

namespace {

// The pack is open before each test begins, so changes to the bag reach a list that is already
// showing.
class CMainPackDlgTest : public EquipmentScreens {
protected:
    CMainPackDlgTest() { Open<CMainPackDlg>(); }

    // The position is a share of the whole list and not a number of pixels: 0 is the top.
    float Position() {
        return dynamic_cast<GUI::ScrollablePane&>(WindowOf("mainpack/case/equiplist"))
            .getVerticalScrollPosition();
    }
};

TEST_F(CMainPackDlgTest, UsingAnItemKeepsTheScrollPosition) {
    Wait(1000);
    Picture("mainpack");
    const int64_t silver = Role().role.money;
    const std::string row = RowOf("mainpackitem", "Iron Chest");
    // Scrolls the chest's row into view. This must come before the position is read, since a list
    // still at the top could not show that its position was lost.
    Play("show " + row + "/use");
    const float position = Position();
    Tap(row + "/use");
    EXPECT_EQ(Role().role.money, silver + 100'000);
    EXPECT_EQ(server::countItems(Role(), 3009), 49);
    EXPECT_GT(position, 0);
    EXPECT_FLOAT_EQ(Position(), position);
    EXPECT_FALSE(IsEnabled(RowOf("mainpackitem", "Recasting Iron") + "/use"));
}

TEST_F(CMainPackDlgTest, RowsFollowTheBagAndScrollToTheirItem) {
    const size_t rows = TextsOf("*mainpackitem/name").size();
    // Takes all of the first item, so its row goes, and three of the second, which moves up to row
    // 0 with 47 left.
    server::takeItems(Role(), 3001, 50);
    server::takeItems(Role(), 3002, 3);
    Frames(2);
    EXPECT_EQ(TextsOf("*mainpackitem/name").size(), rows - 1);
    EXPECT_EQ(TextOf("0mainpackitem/name"), "Strong Tea");
    const auto& cell = CellOf("0mainpackitem/item");
    EXPECT_EQ(cell.GetTextUnit(GUI::ItemCellTextBottomRight)->text, "47");
    // The second row begins where the first one ends, so the removed row has left no gap.
    EXPECT_EQ(WindowOf("1mainpackitem").getYPosition().d_offset,
              WindowOf("0mainpackitem").getPixelSize().d_height);

    CMainPackDlg& pack = *CMainPackDlg::m_sSingletonDlg;
    pack.SetScrollablePaneByItemKey(MainRole().GetItemsByBag(BagTypes::Items)[10]->m_nKey);
    // No item has this key, and the list must stay where the call before has put it.
    pack.SetScrollablePaneByItemKey(-5);
    // Ten of the remaining rows lie above the item, so its top is at 10 / (rows - 1) of the list.
    EXPECT_FLOAT_EQ(Position(), 10 / float(rows - 1));
}

TEST_F(CMainPackDlgTest, APackIsLookedIntoAndOpened) {
    const std::string row = RowOf("mainpackitem", "Smith's Crate");
    // A tap on the cell only shows what the pack holds, while the button opens it.
    Tap(row + "/item");
    EXPECT_EQ(TextOf("0exchangeitem/name"), "Recasting Iron");
    Tap("email/case/closebtn");
    Tap(row + "/use");
    EXPECT_EQ(TextOf("battlereward/case/itemname"), "Recasting Iron");
    EXPECT_EQ(server::countItems(Role(), KnownItems::RecastIron), 53);
}

TEST_F(CMainPackDlgTest, APillLeadsToTheHeroes) {
    Tap(RowOf("mainpackitem", "Training Pill") + "/use");
    EXPECT_TRUE(IsShown("0militaryitem"));
    // A hero has to be chosen first, so nothing may be used up yet.
    EXPECT_TRUE(Sent<item::CUseItem>().empty());
}

TEST_F(CMainPackDlgTest, NewPapersLeadToTheRenameDialogAndBack) {
    Tap(RowOf("mainpackitem", "New Papers") + "/use");
    EXPECT_FALSE(IsShown("mainpack"));
    // Leaving without a new name must bring the pack back and keep the papers.
    Tap("randomname2/quxiao");
    EXPECT_TRUE(IsShown("mainpack"));
    EXPECT_TRUE(Sent<item::CUseItem>().empty());
}

TEST_F(CMainPackDlgTest, TheShopPageHasPrices) {
    // Turns the open dialog to its other page. Rows and prices are compared with the main role's
    // own offers, so the test holds when the offers change.
    CMainPackDlg::m_sSingletonDlg->InitData(CMainPackDlg::Shop);
    const auto offers = MainRole().GetShopItemColumn().GetItems(1);
    EXPECT_EQ(TextsOf("*mainpackitem/buy").size(), offers.size());
    EXPECT_EQ(TextOf("0mainpackitem/price"), std::to_string(offers[0]->m_nPrice));
    Wait(1000);
    Picture("mainpack-shop");
}

}  // namespace
