/*
 * Checks the card of a single hero: the values it shows, the buttons each mode offers and the page
 * that each button or the way back leads to. ShowCard opens the card and then hands it a hero, a
 * mode and a value. The mode decides both the buttons and the way back, and the value tells draws
 * apart. Tests often show a second hero or mode right after the first, because the card is filled
 * anew without being rebuilt and could keep old content.
 */
#include "game/heroes/CHeroInfoDlg.h"

#include "config/attr.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/RichEditboxComponents.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

class CHeroInfoDlgTest : public HeroesFixture {
protected:
    using Dlg = CHeroInfoDlg;

    // Open must come before InitData, which fills the open card. The value of -1 suits modes that
    // have no draw to tell apart, and the returned card lets a test call a handler directly.
    Dlg& ShowCard(int key, int mode, int value = -1) {
        Dlg& card = Open<Dlg>();
        card.InitData(HeroOf(key), mode, value);
        return card;
    }
    // Names come out in the order of this array, so the expected lists must keep that order too.
    Texts Buttons() {
        Texts shown;
        for (const char* name :
             {"energy", "change", "evolution", "list", "mid/oncemore", "mid/shilian"})
            if (IsShown(std::string("militaryinformation/") + name)) shown.push_back(name);
        return shown;
    }
};

TEST_F(CHeroInfoDlgTest, ShowsLevelGrowthAndStars) {
    const auto need = [](int level) {
        return attr::GetclevelconfigTableInstance().getRecorder(level).herolevelexp;
    };
    Hero& tamsel = server::ownHero(Role(), TamselInTroop);
    // Experience for two whole levels and half of the third has to show as "+2" and 50%.
    tamsel.extExp = need(1) + need(2) + need(3) / 2;
    server::refreshHero(Role(), tamsel);
    // The client has to receive the refreshed hero before the card reads it.
    Frames();
    ShowCard(TamselInTroop, Dlg::FromList);
    EXPECT_EQ(TextOf("militaryinformation/infoback/level"), "30+2");
    EXPECT_EQ(TextOf("militaryinformation/infoback/grow"), "50%");
    EXPECT_EQ(TextOf("militaryinformation/fang"),
              std::to_string(HeroOf(TamselInTroop)->getDefend()));
    EXPECT_TRUE(IsShown("militaryinformation/background/di/star3"));
    Frames(5);
    Picture("card-bonds");

    // A hero without extra levels follows on the same card, so the "+2" and the stars of the last
    // one must disappear.
    ShowCard(Give(Iskar), Dlg::FromList);
    EXPECT_EQ(TextOf("militaryinformation/infoback/level"), "30");
    EXPECT_FALSE(IsShown("militaryinformation/background/di/star1"));
}

// All modes use the same card, so each mode has to set the buttons anew.
TEST_F(CHeroInfoDlgTest, EachModeHasItsButtons) {
    const struct {
        int mode;
        int value;
        Texts buttons;
    } cases[] = {{Dlg::FromLineup, -1, {"energy", "change"}},
                 {Dlg::FromList, -1, {"energy", "evolution"}},
                 {Dlg::Drawn, 2, {"list", "mid/oncemore"}},
                 {Dlg::Drawn, Dlg::TenfoldDraw, {"list", "mid/shilian"}},
                 {Dlg::Summoned, -1, {"energy", "evolution"}}};
    for (const auto& [mode, value, buttons] : cases) {
        ShowCard(TamselInTroop, mode, value);
        EXPECT_EQ(Buttons(), buttons) << "mode " << mode;
    }
}

TEST_F(CHeroInfoDlgTest, BackLeadsWhereTheCardWasOpened) {
    // The mode alone decides the way back here, as the same hero is shown each time.
    for (const auto& [mode, page] : {std::pair(Dlg::FromList, "military"),
                                     {Dlg::FromLineup, "roleinformation"},
                                     {Dlg::Drawn, "militarystyle"}}) {
        ShowCard(TamselInTroop, mode);
        Tap("militaryinformation/trans");
        EXPECT_TRUE(IsShown(page)) << page;
        EXPECT_FALSE(IsShown("militaryinformation")) << page;
    }
}

TEST_F(CHeroInfoDlgTest, BackStillLeadsToTheRecruitmentWhenADrawIsNotAnswered) {
    ShowCard(TamselInTroop, Dlg::Drawn, 2);
    // Without an answer the second draw never completes. Asking for it must not make the card
    // forget where it came from.
    SetAnswers(Answers::Off);
    Tap("militaryinformation/mid/oncemore");
    Tap("militaryinformation/trans");
    EXPECT_TRUE(IsShown("militarystyle"));
}

TEST_F(CHeroInfoDlgTest, HidesTheStatusBarThatItsPagesHave) {
    const int iskar = Give(Iskar);
    // The second Iskar is the copy that evolving needs, so the evolution button can be used.
    Give(Iskar);
    ShowCard(iskar, Dlg::FromList);
    EXPECT_FALSE(IsShown("topcontrol/base"));
    Tap("militaryinformation/evolution");
    EXPECT_TRUE(IsShown("topcontrol/base"));
    ShowCard(iskar, Dlg::FromList).HandleChuangongBtnClicked();
    // The handler is called directly, so the frames that bring up the next page have to be run
    // here.
    Frames(3);
    EXPECT_TRUE(IsShown("topcontrol/base"));
}

TEST_F(CHeroInfoDlgTest, AnotherHeroTakesThisOnesPlace) {
    const int oddry = Give(Oddry);
    ShowCard(SefaInTroop, Dlg::FromLineup);
    Tap("militaryinformation/change");
    // Oddry is the only hero outside the troop, so row 0 is Oddry, who then gets Sefa's place.
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    EXPECT_EQ(MainRole().GetHeroPosInTroopList(oddry), 4);
}

TEST_F(CHeroInfoDlgTest, LeadsToTheCultivationAndToTheList) {
    ShowCard(SefaInTroop, Dlg::FromLineup);
    Tap("militaryinformation/energy");
    EXPECT_EQ(TextOf("militarystrong/case/name"), "Sefa");
    ShowCard(SefaInTroop, Dlg::Drawn, 1);
    Tap("militaryinformation/list");
    EXPECT_TRUE(IsShown("0militaryitem"));
    EXPECT_FALSE(IsShown("militaryinformation"));
}

TEST_F(CHeroInfoDlgTest, GoesWithItsHero) {
    const int oddry = Give(Oddry);
    ShowCard(oddry, Dlg::FromList);
    // The hero disappears while its card is open. The card must close and give way to the list,
    // since it has nothing left to show.
    TakeAway(oddry);
    EXPECT_FALSE(IsShown("militaryinformation"));
    EXPECT_TRUE(IsShown("military"));
}

TEST_F(CHeroInfoDlgTest, SharesItsHeroByName) {
    ShowCard(TamselInTroop, Dlg::FromList);
    // Tamsel was shown first, so the shared text proves that the name comes from the current hero.
    ShowCard(SefaInTroop, Dlg::FromList).HandleShareBtnClicked();
    Frames(3);
    EXPECT_EQ(TextOf("typeshare/edit"), "Look who joined my troop: Sefa!");
}

TEST_F(CHeroInfoDlgTest, LeadsToTheHerosOwnSkillAndToATransfer) {
    Dlg& card = ShowCard(TamselInTroop, Dlg::FromList);
    card.HandleBindSkillClicked();
    EXPECT_EQ(TextOf("equiptips/name"), "Spark Bolt");
    card.HandleChuangongBtnClicked();
    EXPECT_EQ(TextOf("militarytransfer/case/name"), "Tamsel");
}

TEST_F(CHeroInfoDlgTest, TellsEverythingAboutItsHero) {
    // Sefa's card from the list comes first, so that buttons or texts kept from it would show up
    // in the comparison below.
    ShowCard(SefaInTroop, Dlg::FromList);
    ShowCard(TamselInTroop, Dlg::Drawn, 2);
    EXPECT_EQ(Filled::In("militaryinformation"), R"(/bing: 1411
/energy: hidden
/evolution: hidden
/fang: 126
/gong: 300
/headback: Image=roleback0/0
/headback/role: Image=roleandmonster5/9106
/info/introduction: Fills her bolts with forge dust and
her evenings with apologies.
/info/meet: Pell and Brannoc in the troop: attack +18%
Dorrin in the troop: health +12%
Loric in the troop: defence +12%
With Redriver Hammer: attack +10%
With Redriver Ram: health +10%
With Great Ember: wisdom +10%

/infoback/grow: 0%
/infoback/level: 30
/ji: 174
/list: shown
/mid/oncemore: shown
/mid/oncemore/price: 98
/name: Tamsel
/nameback/color: Image=newbutton1/purle
/shi: 38
)");
    Texts active;
    // The text of the box is the same for active and inactive bonds. Only the colour tells them
    // apart, so the parts have to be looked at one by one.
    const auto& bonds = dynamic_cast<GUI::RichEditbox&>(WindowOf("militaryinformation/info/meet"));
    for (const auto& part : bonds.GetComponents())
        if (const auto* text = dynamic_cast<const GUI::RichEditboxTextComponent*>(part.get());
            text && text->getColours().d_top_left == GUI::colour(0xFFFFE326))
            active.push_back(text->getText().c_str());
    // Pell, Brannoc and Dorrin are in the troop, so their two bonds count. Loric and the three
    // pieces of equipment are missing, so the other four lines stay in the plain colour.
    EXPECT_EQ(active, (Texts{"Pell and Brannoc in the troop: attack +18%",
                             "Dorrin in the troop: health +12%"}));
}

}  // namespace
