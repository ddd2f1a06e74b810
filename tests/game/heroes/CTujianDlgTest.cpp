/*
 * Tests the catalogue of heroes, with its rows of cells and the card that opens from a cell and
 * leafs through the heroes. Collected plays the server's message, a list of 32-bit words with one
 * flag per hero, and so decides which cells are unlocked and how many heroes are listed. The tests
 * then tap cells and buttons and compare the card with the expected texts or with a real hero
 * given to the role. The order of the camps is tested apart from the dialog, because it needs no
 * window.
 */
#include "game/heroes/CTujianDlg.h"

#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

// Camps 1 and 2, 3 and 4, 5 and 6 belong together. The own pair comes first and the others follow
// in a circle, while the own camp's place within its pair is repeated in each of them. The
// hundreds of a hero's id give the camp, and each camp takes two positions: seen from camp 4, hero
// 9601 is of the third camp in order and gets 2 * 2 + 1 = 5.
TEST(Catalogue, CampsComeInPairsBeginningWithTheOwn) {
    const std::vector<int> orders[] = {{1, 2, 3, 4, 5, 6}, {2, 1, 4, 3, 6, 5}, {3, 4, 5, 6, 1, 2},
                                       {4, 3, 6, 5, 2, 1}, {5, 6, 1, 2, 3, 4}, {6, 5, 2, 1, 4, 3}};
    for (const std::vector<int>& order : orders)
        for (int rank = 0; rank < 6; ++rank)
            EXPECT_EQ(CTujianDlg::getTujianIndex(order[0], 12, 9001 + 100 * order[rank]),
                      2 * rank + 1)
                << "camp " << order[rank] << " seen from " << order[0];
}

class CTujianDlgTest : public HeroesFixture {
protected:
    void Collected(const std::list<int32_t>& bits) {
        hero::STuJianHeros message;
        message.collected = bits;
        Receive(message);
    }
    std::string Card() { return TextOf("militaryinfo/flag/name"); }
    std::string FrameOf(const std::string& cell) {
        const auto& shown = CellOf(cell);
        return GUI::PropertyHelper::imageToString(shown.GetEquipColorImage()).c_str();
    }
};

TEST_F(CTujianDlgTest, TheHighestBitIsTheFirstHeroWhoseCardPagesRound) {
    // Only the highest bit of the first word is set, which stands for the first hero. The second
    // word is needed because 48 heroes do not fit into 32 flags.
    Collected({INT32_MIN, 0});
    EXPECT_FALSE(IsEnabled("0tujianitem/item3"));
    EXPECT_EQ(GUI::PropertyHelper::imageToString(CellOf("0tujianitem/item3").GetBackGroundImage()),
              "set:newcontrol10 image:lock");
    EXPECT_TRUE(IsShown("7tujianitem"));
    EXPECT_FALSE(IsShown("8tujianitem"));
    Tap("0tujianitem/item4");
    EXPECT_EQ(Card(), "Brannoc");
    EXPECT_FALSE(IsShown("topcontrol/base"));
    Texts stats;
    for (const char* stat : {"bingli", "gong", "fang", "ji", "shi"})
        stats.push_back(TextOf(std::string("militaryinfo/infoback/") + stat));
    EXPECT_EQ(stats, (Texts{"912+50.7", "94+5.2", "101+5.6", "62+3.5", "22+0"}));
    // Going back from the first hero leads to the last, and two steps forward lead over the first
    // to the second. Heroes not yet collected have cards too.
    Tap("militaryinfo/headback/e");
    EXPECT_EQ(Card(), ws2s(server::nameOf(9608)));
    Tap("militaryinfo/mid/energy");
    Tap("militaryinfo/mid/energy");
    EXPECT_EQ(Card(), "Sefa");
    Tap("militaryinfo/background/di/out");
    EXPECT_TRUE(IsShown("topcontrol/base"));
    for (const std::string tab : {"help", "all"}) {
        Tap("tujian/" + tab);
        EXPECT_EQ(IsShown("0tujianitem"), tab == "all");
        EXPECT_EQ(IsShown("tujian/case/info"), tab == "all");
        EXPECT_EQ(IsShown("tujian/case/helptext"), tab == "help");
    }
    // Shifting a negative number to the right repeats its sign bit, so the two highest bits are
    // now set.
    Collected({INT32_MIN >> 1, 0});
    EXPECT_TRUE(IsEnabled("0tujianitem/item3")) << "the second hero has joined";
}

TEST_F(CTujianDlgTest, EachOfSeveralQuickTapsLeafsOn) {
    Collected({-1, -1});
    Tap("0tujianitem/item4");
    const std::string first = Card();
    const char *next = "militaryinfo/mid/energy", *previous = "militaryinfo/headback/e";
    // Five quick taps one way and five slow ones back must end on the same card. A single quick
    // tap that got lost would leave the card one hero off, and both directions take their turn at
    // being quick.
    for (const auto& [quick, slow] : {std::pair(next, previous), {previous, next}}) {
        const GUI::Rect& button = WindowOf(quick).getUnclippedOuterRect();
        for (int tap = 0; tap < 5; ++tap)
            for (const platform::Finger finger : {platform::Finger::Down, platform::Finger::Up}) {
                Touch(finger, button.d_left + 20, button.d_top + 20);
                Frames(4);
            }
        for (int tap = 0; tap < 5; ++tap) Tap(slow);
        EXPECT_EQ(Card(), first) << quick;
    }
}

// The message has only 32 flags, so the catalogue knows only the first 32 of the 48 heroes. Nine of
// them get no place of their own, and are left out.
TEST_F(CTujianDlgTest, HeroesWithoutAPlaceOfTheirOwnAreDropped) {
    Collected({-1});
    EXPECT_EQ(CTujianDlg::m_vecInfos.size(), 23u);
    // Rows are filled from item4 down to item1. The 23 heroes make five full rows and three cells
    // of the sixth, so item2 is the last one in use.
    EXPECT_TRUE(IsShown("5tujianitem/item2"));
    EXPECT_FALSE(IsShown("5tujianitem/item1"));
    EXPECT_EQ(FrameOf("0tujianitem/item4"), "set:newcontrol11 image:wupinkuang4");
    EXPECT_EQ(FrameOf("5tujianitem/item2"), "set:newcontrol11 image:wupinkuang3");
    Collected({});
    EXPECT_FALSE(IsShown("0tujianitem"));
}

TEST_F(CTujianDlgTest, EveryHerosCardFitsItsTexts) {
    Collected({-1, -1});
    Tap("0tujianitem/item4");
    // The walk ends at the first name seen before. Reaching 48 names thus shows that leafing
    // passes every hero before it comes round.
    std::set<std::string> names;
    while (names.insert(Card()).second) Tap("militaryinfo/mid/energy");
    EXPECT_EQ(names.size(), 48u);
}

TEST_F(CTujianDlgTest, ACardNamesTheBondsThatTheHeroWillHave) {
    Collected({-1, -1});
    Tap("0tujianitem/item4");
    for (const int heroId : {Tamsel, Iskar, GreenHero, WhiteHero}) {
        const CHero& hero = *HeroOf(Give(heroId));
        // The card stays open between the heroes and leafs on from the last one found. As the
        // pages go round, 48 steps are enough to reach any name.
        for (int card = 0; card < 48 && Card() != ws2s(hero.m_strName); ++card)
            Tap("militaryinfo/mid/energy");
        std::string bonds;
        for (const std::wstring& text : hero.getRelationsDesc()) bonds += ws2s(text) + "\n";
        const std::string shown = TextOf("militaryinfo/bot/zhi/meet");
        // The box puts blanks and line breaks before the text, which are not part of the bonds.
        EXPECT_EQ(shown.substr(shown.find_first_not_of(" \n")), bonds);
    }
}

TEST_F(CTujianDlgTest, ListsEachOfTheRolesHeroesOnce) {
    // The role already has a Tamsel among its five heroes. The list must stay at five and hold the
    // more evolved copy in place of the other.
    const int best = Give(Tamsel, 1);
    std::vector<CHero*> heroes;
    CTujianDlg::onGetOnlyHeroList(heroes);
    EXPECT_EQ(heroes.size(), 5u);
    EXPECT_EQ(std::count(heroes.begin(), heroes.end(), HeroOf(best)), 1);
}

TEST_F(CTujianDlgTest, ACardTellsEverythingAboutAHeroOfAnotherCamp) {
    Collected({-1, -1});
    EXPECT_EQ(Filled::In("0tujianitem"),
              R"(/item1: frame=newcontrol11/wupinkuang4 icon=rolehead/9104
/item2: frame=newcontrol11/wupinkuang4 icon=rolehead/9103
/item3: frame=newcontrol11/wupinkuang4 icon=rolehead/9102
/item4: frame=newcontrol11/wupinkuang4 icon=rolehead/9101
)");
    // Each camp fills two rows of four. The fourth row is therefore the second of camp 2, with
    // hero 9205 in item4 and 9206 in item3.
    Tap("3tujianitem/item3");
    EXPECT_EQ(Filled::In("militaryinfo"), R"(/background/di/star3: hidden
/bot: AlwaysOnTop=True
/bot/zhi/introduction: The only man the white stag ever
allowed on its back.
/bot/zhi/meet: Haska in the troop: health +12%
Tamsel in the troop: defence +12%
With Oldoak Bow: attack +10%
With Oldoak Stag: health +10%
With Great Thorn: wisdom +10%

/flag/name: Loric
/headback: Image=roleback0/0
/infoback/bingli: 543+33.5
/infoback/fang: 47+2.9
/infoback/gong: 97+6
/infoback/grow: 0%
/infoback/ji: 47+2.9
/infoback/level: 1
/infoback/shi: 41+0
/nameback/color: Image=newbutton1/purle
militaryinformation/case/headback/role: Image=roleandmonster13/9206
)");
}

}  // namespace
