/*
 * Opens the list of what a pack contains and reads its rows. View() builds an item by its id,
 * hands it to ShowPack() and returns the names shown. ShowPack() also serves a dialog that is
 * already open, so the tests call it repeatedly.
 */
#include "game/home/shared/CShowItemsDlg.h"

#include "game/home/shared/Guide.h"
#include "game/role/CItem.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "tests/game/ScreenTest.h"

namespace {

class CShowItemsDlgTest : public ScreenTest {
protected:
    CShowItemsDlgTest() { Enter("veteran"); }

    std::vector<std::string> View(int id) {
        CItem pack;
        pack.InitBaseInfo(id);
        CShowItemsDlg::ShowPack(pack);
        Frames();
        return TextsOf("*exchangeitem/name");
    }
};

TEST_F(CShowItemsDlgTest, ASecondPackReplacesTheFirstAndWhatIsNoPackClosesIt) {
    EXPECT_EQ(View(3803).size(), 4u);
    Picture("showitems");
    KeepInFront(WindowOf("maincontrol"));
    EXPECT_EQ(View(3808), (std::vector<std::string>{"Raider's Writ", "Truce Banner"}));
    EXPECT_TRUE(WindowOf("showitems").isAlwaysOnTop());
    EXPECT_TRUE(WindowOf("showitems").isTopOfZOrder());
    // 3001 is no pack, so the open dialog goes away instead of keeping the old rows.
    View(3001);
    EXPECT_FALSE(CShowItemsDlg::m_sSingletonDlg);
}

TEST_F(CShowItemsDlgTest, AnotherPackIsSeenFromItsTop) {
    CItem pack;
    // Twelve rows make the list long enough to scroll to 200; otherwise the last check would prove
    // nothing.
    pack.m_vecItemIcons.assign(12, {3001, 1});
    CShowItemsDlg::ShowPack(pack);
    Frames();
    GUI::Scrollbar& bar =
        *dynamic_cast<GUI::ScrollablePane&>(WindowOf("email/emailcase/case/msglist"))
             .getVertScrollbar();
    bar.setScrollPosition(200);
    ASSERT_EQ(bar.getScrollPosition(), 200);
    CShowItemsDlg::ShowPack(pack);
    Frames();
    EXPECT_EQ(bar.getScrollPosition(), 0);
}

TEST_F(CShowItemsDlgTest, SharesTheLayoutOfItsRowsWithAMarketUnderIt) {
    // Both rows stay alive while the dialog builds its own from the same layout.
    const PaneItemUnit trade(0, "exchangeitem.layout", true);
    const PaneItemUnit more(0, "showmore.layout", true);
    EXPECT_EQ(View(3808).size(), 2u);
    EXPECT_NO_THROW(PaneItemUnit(1, "exchangeitem.layout", true));
    Tap("email/case/closebtn");
    EXPECT_FALSE(IsShown("showitems"));
}

}  // namespace
