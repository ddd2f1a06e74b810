/*
 * Checks the dialog that shows a player what was gained. Gain() lets the server hand the items to
 * the role and announce them, and the tests then read the texts of the open dialog. A second gain
 * changes the dialog that is already open, so title, text and count have to be set anew.
 */
#include "game/home/shared/CItemrewardDlg.h"

#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/WindowManager.h"
#include "tests/game/ScreenTest.h"

namespace {

class CItemrewardDlgTest : public ScreenTest {
protected:
    CItemrewardDlgTest() { Enter("veteran"); }

    void Gain(const std::vector<server::Lot>& lots) {
        server::Gains gains;
        for (const auto& [id, count] : lots) gains.push_back(server::giveItem(Role(), id, count));
        server::showGains(Role(), gains);
        Frames(2);
    }
    std::string Count() {
        const auto& cell = CellOf("battlereward/case/item");
        return cell.GetTextUnit(GUI::ItemCellTextBottomRight)->text.c_str();
    }
};

TEST_F(CItemrewardDlgTest, ShowsTheFirstGainWithItsOwnCount) {
    Gain({{3001, 2}, {3002, 5}});
    EXPECT_EQ(TextOf("battlereward/case/itemname"), "Hot Stew");
    EXPECT_EQ(TextOf("battlereward/case/itemdescribe"), "Gives back 20 stamina.");
    EXPECT_EQ(Count(), "2");
    Picture("itemreward");
    Gain({{3002, 1}});
    // A single item carries no number, and the 2 of the gain before must be gone.
    EXPECT_EQ(Count(), "");
    Tap("battlereward/sure");
    EXPECT_FALSE(IsShown("battlereward"));
}

TEST_F(CItemrewardDlgTest, AFragmentAfterAHeroHasItsOwnTitleAndTellsHowManyAreNeeded) {
    Gain({{9101, 1}});
    EXPECT_EQ(TextOf("battlereward/case/title1"), "获得英雄");
    EXPECT_EQ(TextOf("battlereward/case/itemname"), "Brannoc");
    EXPECT_EQ(TextOf("battlereward/case/itemdescribe").rfind("Marshal of Ashwater.", 0), 0u);
    Gain({{4151, 1}});
    EXPECT_EQ(TextOf("battlereward/case/title1"), "You have got");
    // std::stoi throws unless the text begins with a number, so a text without one fails here too.
    EXPECT_GT(std::stoi(TextOf("battlereward/case/itemdescribe")), 0);
}

TEST_F(CItemrewardDlgTest, ClosesForWhatBelongsInNoBag) {
    Open<CItemrewardDlg>().InitData(1, 12, 1);
    EXPECT_FALSE(CItemrewardDlg::m_sSingletonDlg);
}

TEST_F(CItemrewardDlgTest, OpensAboveAScreenWithTheSameNames) {
    auto& windows = GUI::WindowManager::getSingleton();
    // This window bears the same name as the dialog's, so creating the dialog must not clash with
    // it.
    GUI::Window* const result = windows.createWindow("GameLook/Pane", "battlereward");
    Gain({{3001, 1}});
    EXPECT_EQ(TextOf("*battlereward/case/itemname"), "Hot Stew");
    windows.destroyWindow(result);
}

}  // namespace
