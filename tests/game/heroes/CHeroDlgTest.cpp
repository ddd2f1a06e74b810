/*
 * Checks the hero list: its order, the filling of its rows over several frames, its hero, soul and
 * shop tabs, and the pages its buttons lead to. Heroes and souls are mostly changed on the server,
 * and the list has to follow by itself. Names() lets the list finish filling before it reads the
 * rows, so tests call it even where they ignore its result. Rows are addressed by a number in
 * front of the window name, and the five heroes of the troop take rows 0 to 4 ahead of those that
 * are given here.
 */
#include "game/heroes/CHeroDlg.h"

#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

class CHeroDlgTest : public HeroesFixture {
protected:
    static constexpr int SoulOfIskar = 6301;  // forty of these souls summon him
    static constexpr int SoulOfOddry = 6103;

    Texts Names() { return Column("militaryitem/name"); }
    void LeaveOnlySouls(int id, int count) {
        while (!Role().role.bags[BagTypes::Souls].items.empty()) {
            // The stack is copied because takeItem removes it from the bag, which would leave a
            // reference dangling. Taking its full number empties one stack a round, so the loop
            // ends.
            const Item stack = Role().role.bags[BagTypes::Souls].items.back();
            server::takeItem(Role(), BagTypes::Souls, stack.itemKey, stack.itemNum);
        }
        server::giveItem(Role(), id, count);
        // The client needs frames to receive the changed bag before a test opens or reads the
        // list.
        Frames(2);
    }
};

TEST_F(CHeroDlgTest, SixRowsComeAtOnceWithTheBestFirstAndFollowTheHeroes) {
    const int white = Give(WhiteHero);
    Show<CHeroDlg>();
    Frames();
    EXPECT_TRUE(IsShown("5militaryitem"));
    EXPECT_EQ(Names(), (Texts{"Brannoc", "Sefa", "Pell", "Dorrin", "Tamsel", NameOf(white)}));
    EXPECT_EQ(TextOf("4militaryitem/already"), "In the troop");
    EXPECT_EQ(TextOf("5militaryitem/already"), "");
    // Evolving uses up another copy, so the button stays disabled until a second white hero
    // arrives below.
    EXPECT_FALSE(IsEnabled("5militaryitem/casting"));

    Give(WhiteHero);
    EXPECT_TRUE(IsShown("5militaryitem"));
    EXPECT_FALSE(IsShown("6militaryitem")) << "other rows come one a frame";
    EXPECT_EQ(Names().size(), 7u);
    EXPECT_TRUE(IsEnabled("5militaryitem/casting"));
    // This writes to the client's data directly and no message announces it, so InitData has to
    // rebuild the list.
    MainRole().GetRoleDetail().troops.front().viceHeroKeys = {white};
    CHeroDlg::m_sSingletonDlg->InitData();
    Names();
    EXPECT_EQ(TextOf("5militaryitem/already"), "Vice hero");
}

TEST_F(CHeroDlgTest, ARowsButtonsLeadToItsHeroAndTheSaleListsWhatTheTabShows) {
    // The second copy enables the casting button, which is one of the three that are tapped.
    Give(Iskar);
    Give(Iskar);
    const std::pair<const char*, const char*> buttons[] = {
        {"5militaryitem/item", "militaryinformation/name"},
        {"5militaryitem/casting", "militaryevolution/case/name"},
        {"5militaryitem/strong", "militarystrong/case/name"}};
    for (const auto& [button, name] : buttons) {
        // Each button leads away from the list, so it is opened and filled again in every round.
        Open<CHeroDlg>();
        Names();
        Tap(button);
        EXPECT_EQ(TextOf(name), "Iskar") << button;
    }
    // With a single soul left, the first row of the soul sale is known.
    LeaveOnlySouls(SoulOfOddry, 1);
    for (const auto& [tab, name] :
         {std::pair("military/all", "Iskar"), {"military/aron", "Soul of Oddry"}}) {
        Open<CHeroDlg>();
        Tap(tab);
        Tap("military/case/sale");
        EXPECT_EQ(Column("militarychooseitem/name").front(), name);
    }
}

TEST_F(CHeroDlgTest, EvolvingAndCultivatingWaitForTheirLevels) {
    // A spare Brannoc enables the button, which leaves the level as the only obstacle. Level 6 is
    // below both limits, 7 and 12.
    Give(Brannoc);
    Open<CHeroDlg>();
    MainRole().GetRoleDetail().level = 6;
    Tap("0militaryitem/casting");
    EXPECT_EQ(LastTip(), "此功能7级开放!");
    Tap("0militaryitem/strong");
    EXPECT_EQ(LastTip(), "此功能12级开放!");
    EXPECT_TRUE(IsShown("military"));
}

TEST_F(CHeroDlgTest, EnoughSoulsSummonTheirHeroAndItsCardLeadsBackToThem) {
    LeaveOnlySouls(SoulOfIskar, 39);
    Open<CHeroDlg>().ShowSoulTab();
    EXPECT_EQ(Names(), Texts{"Soul of Iskar"});
    const auto& cell = CellOf("0militaryitem/item");
    EXPECT_EQ(cell.GetTextUnit(GUI::ItemCellTextBottomRight)->text, "39");
    EXPECT_EQ(PropertyOf("0militaryitem/pinzhi", "Image"), "set:newbutton1 image:blue");
    EXPECT_FALSE(IsShown("0militaryitem/casting")) << "souls do not evolve";
    EXPECT_FALSE(IsEnabled("0militaryitem/strong"));
    // This is the fortieth soul, so the button that was disabled at 39 now summons. All forty are
    // used up, which is why the soul tab is empty afterwards.
    server::giveItem(Role(), SoulOfIskar, 1);
    Tap("0militaryitem/strong");
    EXPECT_EQ(TextOf("militaryinformation/name"), "Iskar");
    Tap("militaryinformation/trans");
    EXPECT_EQ(PropertyOf("military/aron", "Selected"), "True");
    EXPECT_EQ(Names(), Texts{});
    EXPECT_TRUE(IsShown("military/case/none"));
    Tap("military/all");
    EXPECT_FALSE(IsShown("military/case/none"));
}

TEST_F(CHeroDlgTest, SoulsThatGoWhileTheListFillsGetNoRow) {
    Open<CHeroDlg>().ShowSoulTab();
    // One frame starts the filling, then the souls vanish. Rows still waiting to be made must not
    // appear for them.
    Frames();
    LeaveOnlySouls(SoulOfOddry, 1);
    EXPECT_EQ(Names(), Texts{"Soul of Oddry"});
}

TEST_F(CHeroDlgTest, TheShopTabCountsTheSoulsAndSellsNothing) {
    Open<CHeroDlg>();
    Tap("military/exchange");
    EXPECT_EQ(TextOf("military/case/info"), "Souls: 5000");
    EXPECT_FALSE(IsShown("military/case/sale"));
    Tap("0mainpackitem/buy");
    // The first offer costs 400 souls: 5000 - 400 = 4600, shown without reopening the tab.
    EXPECT_EQ(TextOf("military/case/info"), "Souls: 4600");
}

TEST_F(CHeroDlgTest, ScrollsToAHeroOnceItsRowIsThere) {
    for (int i = 0; i < 4; ++i) Give(Iskar);
    // The list has ten heroes and the white one comes last. Only six rows exist at first, so the
    // first call finds no row for it and must leave the position at 0.
    const int last = Give(WhiteHero);
    CHeroDlg& list = Open<CHeroDlg>();
    auto& pane = static_cast<GUI::ScrollablePane&>(WindowOf("military/case/militarylist"));
    list.SetScrollablePaneByKey(last);
    EXPECT_EQ(pane.getVerticalScrollPosition(), 0);
    Names();
    list.SetScrollablePaneByKey(last);
    EXPECT_GT(pane.getVerticalScrollPosition(), 0.3F);
}

TEST_F(CHeroDlgTest, ARowTellsEverythingAboutAHeroOrItsSouls) {
    Give(Iskar, 2);
    Open<CHeroDlg>();
    Names();
    EXPECT_EQ(Filled::In("military"), R"(/all: Selected=True
/case/info: Copies evolve a hero, pills cultivate one, souls summon one.
)");
    EXPECT_EQ(Filled::In("0militaryitem"), R"(/casting: Disabled=True
/item: frame=newcontrol11/wupinkuang5 icon=rolehead/9101
/name: Brannoc
/percent: 30
/pinzhi: Image=newbutton1/orange
/score: 4225
/zhenying: Image=newbattle11/camp1
)");
    EXPECT_EQ(Filled::In("5militaryitem"), R"(/already: none
/casting: Disabled=True
/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/level: Image=maincontrol21/zi2new
/name: Iskar
/percent: 30
/pinzhi: Image=newbutton1/purle
/score: 2992
/zhenying: Image=newbattle11/camp3
)");
    // The 39 souls are worth 195, which is 5 each, and one short of the 40 needed, so the summon
    // button is disabled.
    LeaveOnlySouls(SoulOfIskar, 39);
    Tap("military/aron");
    Names();
    EXPECT_EQ(Filled::In("0militaryitem"), R"(/already: none
/casting: hidden
/item: frame=newcontrol11/wupinkuang3 icon=rolehead/9301 number=39
/kind: shown
/name: Soul of Iskar
/percent: hidden
/pinzhi: Image=newbutton1/blue
/score: hidden
/score1: Needs 40. Worth 195.
/strong: Summon Disabled=True
)");
}

}  // namespace
