/*
 * Checks the one window that serves every choice of heroes or souls: material, troop places, vice
 * heroes, sales, timed tasks and trades. An Init call sets the mode, which decides who is offered,
 * how many may be ticked and what confirming does. Most tests follow the same path: give heroes,
 * call Init, read the rows with Offered(), tick some and confirm, then look at the client's data
 * or the request that was sent. Ticks belong to heroes and not to rows, so they have to survive
 * refills and reach heroes whose rows do not exist yet.
 */
#include "game/heroes/CHeroSelectDlg.h"

#include "config/item.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "protocols/Task.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

class CHeroSelectDlgTest : public HeroesFixture {
protected:
    using Dlg = CHeroSelectDlg;

    Dlg& Chooser() { return Open<Dlg>(); }
    // Reading the column also lets the rows finish coming, so some tests call this only to wait
    // for them.
    Texts Offered() { return Column("militarychooseitem/name"); }
    // A tap toggles the row, so the same call also takes a tick away.
    void Tick(int row) { Tap(std::to_string(row) + "militarychooseitem/check"); }
    // The property is text, so it is compared with "True" instead of being used as a bool.
    bool IsTicked(int row) {
        return PropertyOf(std::to_string(row) + "militarychooseitem/check", "Selected") == "True";
    }
    void Confirm() { Tap("militarychoose/sure"); }
    // The worth is read from the game's own table, so the sale tests hold when its figures change.
    static int WorthOf(int color) {
        return item::GetccolorconfigTableInstance().getRecorder(color).HeroOfferGrow;
    }
};

TEST_F(CHeroSelectDlgTest, OnlySpareCopiesAreMaterialAndLinkedOnesOnlyForTheGreatest) {
    const int sefa = Give(Sefa);
    const int other = Give(OtherSefa);
    Give(Oddry);
    Chooser().InitData(Dlg::Material, HeroOf(SefaInTroop), nullptr);
    // Oddry is missing because only copies of Sefa and the hero linked to her serve as material,
    // and the Sefa in the troop is not spare.
    EXPECT_EQ(Offered(), (Texts{"Sefa", NameOf(other)}));
    // The spare Sefa becomes a vice hero in the client's data only, so InitData has to run again
    // to leave her out.
    MainRole().GetRoleDetail().troops.front().viceHeroKeys = {sefa};
    Chooser().InitData(Dlg::Material, HeroOf(SefaInTroop), nullptr);
    EXPECT_EQ(Offered(), Texts{NameOf(other)}) << "a vice hero is needed";
    Chooser().InitData(Dlg::Material, HeroOf(sefa), nullptr);
    EXPECT_EQ(Offered(), Texts{NameOf(other)});
    Chooser().InitData(Dlg::Material, HeroOf(other), nullptr);
    EXPECT_EQ(Offered(), Texts{});
}

TEST_F(CHeroSelectDlgTest, OneHeroTakesAPlaceOfTheTroop) {
    Give(Oddry);
    const int iskar = Give(Iskar);
    Chooser().InitTroopData(Dlg::TroopPlace, 1, nullptr, nullptr);
    EXPECT_EQ(Offered(), (Texts{"Oddry", "Iskar"}));
    Tick(0);
    // Only one hero fits a place, so choosing another moves the tick instead of being turned down.
    // Tapping the row itself works like tapping its check box.
    Tap("1militarychooseitem");
    EXPECT_FALSE(IsTicked(0));
    EXPECT_TRUE(IsTicked(1));
    Picture("chooser");
    Confirm();
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(1), iskar);
    EXPECT_TRUE(IsShown("roleinformation"));
    EXPECT_FALSE(IsShown("militarychoose"));

    // Places count from 0, so a troop of three has its first free one at 3. The server's troop is
    // cut and then sent to the client, otherwise the client would still see that place as taken.
    Role().role.troops.resize(3);
    server::refreshTroops(Role());
    const int kelda = Give(Kelda);
    Chooser().InitTroopData(Dlg::TroopPlace, 3, nullptr, nullptr);
    // The heroes who left the troop are offered now too, so the row is found by name and not by
    // number.
    TapRow("*militarychooseitem/check", "Kelda");
    Confirm();
    EXPECT_EQ(MainRole().GetHeroKeyInTroopListByPos(3), kelda) << "a free place";
}

TEST_F(CHeroSelectDlgTest, TheEditorGetsNoCopyOfItsHeroesOrViceHeroes) {
    // Each gift but Kelda is ruled out: Tamsel is already in the troop, the other Sefa is linked
    // to one who is, and Oddry is a vice hero, which bars the second copy as well.
    Give(Tamsel);
    Give(OtherSefa);
    Give(Oddry);
    const int vice = Give(Oddry);
    const int kelda = Give(Kelda);
    CTeamOperDlg::SetViceHero(0, vice, -1);
    Chooser().InitTroopData(Dlg::EditorPlace, 0, nullptr, nullptr);
    EXPECT_EQ(Offered(), Texts{"Kelda"});
    Tick(0);
    Confirm();
    // The editor works on a draft of its own, so the choice has to land in its keys and not in the
    // troop.
    EXPECT_EQ(CTeamOperDlg::m_nShowKeys[0], kelda);
    EXPECT_TRUE(IsShown("teamoperation"));
}

TEST_F(CHeroSelectDlgTest, AThirdViceHeroIsTurnedDownAndTheSecondMovesUp) {
    const int oddry = Give(Oddry);
    const int iskar = Give(Iskar);
    Give(WhiteHero);
    CTeamOperDlg::SetViceHero(0, oddry, -1);
    // Oddry is passed in as already chosen and takes one of the two places, so Iskar fills the
    // second and the white hero is one too many.
    Chooser().InitTroopData(Dlg::TwoVices, 0, HeroOf(oddry), nullptr);
    EXPECT_EQ(TextOf("0militarychooseitem/already"), "Chosen");
    EXPECT_EQ(TextOf("1militarychooseitem/already"), "Vice hero");
    Tick(2);
    Tick(3);
    EXPECT_EQ(LastTip(), "Choose 2 at most.");
    EXPECT_FALSE(IsTicked(3));

    Tick(1);
    Tick(1);
    EXPECT_FALSE(IsTicked(0)) << "both rows are Oddry's";
    Confirm();
    // Index 0 holds the first vice hero of place 0 and index 5 the second. With Oddry gone, Iskar
    // must move to the front and leave no gap.
    EXPECT_EQ(CTeamOperDlg::m_nViceHeroKeys[0], iskar);
    EXPECT_EQ(CTeamOperDlg::m_nViceHeroKeys[5], -1);
    EXPECT_TRUE(IsShown("teamoperation"));

    Chooser().InitTroopData(Dlg::OneVice, 0, nullptr, nullptr);
    Tick(0);
    Tick(1);
    EXPECT_EQ(LastTip(), "Choose 1 at most.");
}

TEST_F(CHeroSelectDlgTest, ASaleListsThePlainestFirstAndPaysWhatItShows) {
    Give(Oddry, 6);
    const int first = Give(WhiteHero);
    const int second = Give(OtherWhiteHero);
    const int souls = MainRole().GetRoleDetail().soul;
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    EXPECT_EQ(Offered(), (Texts{NameOf(second), NameOf(first), "Oddry"}));
    EXPECT_EQ(TextOf("2militarychooseitem/yuanhun"), std::to_string(16 * WorthOf(4)) + " souls");
    // The shortcut ticks both white heroes and needs no warning for them.
    Tap("mainpack/background/title/salebai");
    EXPECT_EQ(LastTip(), "");
    // Refreshing a hero who is not for sale still makes the list fill again, which must not cost
    // the ticks.
    server::refreshHero(Role(), server::ownHero(Role(), TamselInTroop));
    Offered();  // the ticks outlast a change of another hero
    Tick(2);
    // An evolved Oddry is precious, so ticking brings a warning that names the hero. The tick
    // counts all the same, as the sale below includes it.
    EXPECT_EQ(LastTip(), MessageText(206, {L"Oddry"}));
    Picture("chooser-sale");
    Confirm();
    EXPECT_EQ(Offered(), Texts{});
    // Two white heroes pay the plain worth of their colour, and the evolved Oddry pays sixteen
    // times that of colour 4, just as the row showed before.
    EXPECT_EQ(TextOf("militarychoose/case/num"),
              std::to_string(souls + 2 * WorthOf(1) + 16 * WorthOf(4)));
}

TEST_F(CHeroSelectDlgTest, EachShortcutTicksTheHeroesOfOneColour) {
    for (const int hero : {WhiteHero, GreenHero, Iskar, Oddry}) Give(hero);
    const std::pair<std::string, std::vector<bool>> shortcuts[] = {
        {"salebai", {true, false, false, false}},
        {"salelv", {false, true, false, false}},
        {"salellan", {false, false, true, false}}};
    for (const auto& [button, expected] : shortcuts) {
        // InitData clears all ticks, so each shortcut is judged alone. Oddry is ticked by none of
        // the three.
        Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
        Offered();
        Tap("mainpack/background/title/" + button);
        std::vector<bool> ticked;
        for (int row = 0; row < 4; ++row) ticked.push_back(IsTicked(row));
        EXPECT_EQ(ticked, expected) << button;
    }
    EXPECT_EQ(LastTip(), "");
    // Both heroes are given before the first round starts. Kelda is precious without having
    // evolved, the white hero because it has evolved once.
    for (const int precious : {Give(Kelda), Give(OtherWhiteHero, 1)}) {
        Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
        Offered();
        TapRow("*militarychooseitem/check", NameOf(precious));
        EXPECT_EQ(LastTip(), MessageText(206, {HeroOf(precious)->m_strName}));
    }
}

TEST_F(CHeroSelectDlgTest, AShortcutTicksRowsBeyondThePage) {
    for (int i = 0; i < 15; ++i) Give(GreenHero);
    Give(Iskar);
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    // The page holds 13 of the 16 heroes, and the plainest come first, so two green ones and Iskar
    // are still without a row.
    EXPECT_EQ(Offered().size(), 13u);
    Tap("mainpack/background/title/salelv");
    // This button brings the remaining rows, which makes row 14 readable. It has to show the tick
    // that was set before it existed.
    Tap("0Button");
    EXPECT_TRUE(IsTicked(14));
    Confirm();
    EXPECT_EQ(Offered(), Texts{"Iskar"});
}

TEST_F(CHeroSelectDlgTest, AShortcutTicksRowsThatHaveNotComeYet) {
    for (int i = 0; i < 40; ++i) Give(GreenHero);
    Chooser();
    // The window must have stopped sliding, because the tap below aims at a fixed point on the
    // screen.
    Wait(MillisecondsToSlideIn);
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    // Finding the button by name could give the rows time to come. The tap goes out at once, while
    // most of the 40 rows are still missing, and the sale must take them all.
    PlayAtOnce("tap 204 816");  // the button "All green"
    Wait(MillisecondsToClick);
    Confirm();
    EXPECT_EQ(Offered(), Texts{});
}

TEST_F(CHeroSelectDlgTest, TheListStaysFullAfterASale) {
    for (int i = 0; i < 9; ++i) Give(GreenHero);
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    // Two sales are made, which leave 8 heroes and then 7.
    for (size_t left = 8; left > 6; --left) {
        Offered();
        Tick(0);
        // The answer is held back until the loop below, so that every frame in which the list
        // changes can be watched.
        SetAnswers(Answers::Held);
        Confirm();
        SetAnswers(Answers::On);
        for (int frame = 0; frame < 5; ++frame) {
            Frames();
            // Offered() would wait until the list is full again and hide a gap, so the rows are
            // read as they are in this frame.
            EXPECT_GE(TextsOf("*militarychooseitem/name").size(), 6u) << frame;
        }
        EXPECT_EQ(Offered().size(), left);
    }
}

TEST_F(CHeroSelectDlgTest, AHeroThatGoesAfterAnUnansweredSaleIsNeitherShownNorSent) {
    const int white = Give(WhiteHero);
    const int iskar = Give(Iskar);
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    Tick(0);
    // The sale is sent but never answered, so the white hero stays ticked until it is taken away.
    SetAnswers(Answers::Off);
    Confirm();
    SetAnswers(Answers::On);
    TakeAway(white);
    EXPECT_EQ(Offered(), Texts{"Iskar"});
    Tick(0);
    Confirm();
    // The last request is the second sale. A tick left over from the first would add the key of a
    // hero that no longer exists.
    EXPECT_EQ(Sent<hero::CConsumeHero>().back().keys, Keys{iskar});
}

TEST_F(CHeroSelectDlgTest, SoulsAreSoldByTheStackAndBackLeadsToTheirTab) {
    Chooser().InitSoulData(Dlg::SellSouls);
    const size_t stacks = Offered().size();
    // The first stack holds 100 souls and is sold whole, so its worth is a hundred times that of
    // one soul.
    const int worth = 100 * item::GetccolorconfigTableInstance().getRecorder(4).SoulOfferGrow;
    const int souls = MainRole().GetRoleDetail().soul;
    EXPECT_EQ(TextOf("0militarychooseitem/score1"),
              "Needs 80. Worth " + std::to_string(worth) + ".");
    Tick(0);
    Picture("chooser-souls");
    Confirm();
    EXPECT_EQ(Offered().size(), stacks - 1);
    EXPECT_EQ(MainRole().GetRoleDetail().soul, souls + worth);
    Tap("militarychoose/cansel");
    EXPECT_EQ(PropertyOf("military/aron", "Selected"), "True");
}

TEST_F(CHeroSelectDlgTest, ATimeTaskTakesAHeroOfTheTroop) {
    Give(Oddry);
    SetAnswers(Answers::Off);
    Chooser().InitHeroTimeTaskData(Dlg::TimeTask, 7, 2);
    // Only the five heroes of the troop are offered. Oddry is spare and therefore left out, the
    // reverse of the other modes.
    EXPECT_EQ(Offered().size(), 5u);
    Confirm();
    EXPECT_EQ(LastTip(), "Choose a hero of your troop.");
    TapRow("*militarychooseitem/check", "Tamsel");
    Confirm();
    const auto sent = Sent<task::CBeginHeroTimeTask>();
    // Confirming without a tick must have sent nothing, so there is exactly one request. The test
    // stops here otherwise, as the next line reads the first element.
    ASSERT_EQ(sent.size(), 1u);
    // The Init call takes the task before the slot, so 7 and 2 appear here in the opposite order.
    EXPECT_EQ(std::vector<int>({sent[0].slot, sent[0].taskId, sent[0].heroKey}),
              std::vector<int>({2, 7, TamselInTroop}));
}

TEST_F(CHeroSelectDlgTest, ATradeTakesTheHeroesThatItNamesIfTheyHaveEvolvedEnough) {
    Give(Tamsel);
    Give(Kelda, 1);
    const int tamsel = Give(Tamsel, 2);
    const int iskar = Give(Iskar, 1);
    Hero& captain = server::ownHero(Role(), TamselInTroop);
    captain.evolution = 2;
    server::refreshHero(Role(), captain);
    Frames();
    SetAnswers(Answers::Off);
    // The trade has number 3 and asks for an evolution of at least 1. That rules out the first
    // Tamsel, while Kelda is not named and the captain is in the troop.
    Chooser().InitHeroExchangeData(Dlg::Exchange, 3, 1, {Tamsel, Iskar});
    Confirm();
    EXPECT_EQ(Offered(), (Texts{"Tamsel", "Iskar"}));
    Tick(0);
    Tick(1);
    // A change of heroes is announced between ticking and confirming. Both ticks have to outlast
    // it.
    MainRole().m_eventHeroChange.Bingo();
    Confirm();
    const auto sent = Sent<item::CRequestTradeItems>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].tradeId, 3);
    EXPECT_EQ(sent[0].heroKeys, (Keys{tamsel, iskar}));
    EXPECT_TRUE(IsShown("exchange"));
}

TEST_F(CHeroSelectDlgTest, ATradeTakesAsManyHeroesAsItsRequestHolds) {
    for (int i = 0; i < 15; ++i) Give(WhiteHero);
    SetAnswers(Answers::Off);
    Chooser().InitHeroExchangeData(Dlg::Exchange, 3, 0, {WhiteHero});
    Tap("0Button");
    // All 15 ticks are accepted, unlike with vice heroes, where the tick itself is refused. The
    // limit of 14 is checked on confirming.
    for (int i = 0; i < 15; ++i) Tick(i);
    Confirm();
    EXPECT_EQ(LastTip(), "Choose 14 at most.");
    // Taking one tick away leaves exactly 14, which also shows that the refused attempt kept the
    // others.
    Tick(0);
    Confirm();
    EXPECT_EQ(Sent<item::CRequestTradeItems>().at(0).heroKeys.size(), 14u);
}

TEST_F(CHeroSelectDlgTest, WithoutItsModeItOnlyCloses) {
    Give(WhiteHero);
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    Tick(0);
    // This wipes the record of how the window was opened, and with it the mode. Confirming then
    // cannot know what the tick was for, so it must send nothing and only close.
    CGameUImanager::GetInstance()->ClearAllUIDialogEnterWay();
    Confirm();
    EXPECT_TRUE(Sent<hero::CConsumeHero>().empty());
    EXPECT_FALSE(IsShown("militarychoose"));
}

TEST_F(CHeroSelectDlgTest, ShowsWhatEachChoiceNeeds) {
    Give(Iskar, 2);
    Chooser().InitTroopData(Dlg::TroopPlace, 1, nullptr, nullptr);
    EXPECT_EQ(Filled::In("militarychoose"), R"(mainpack/background/title/salebai: hidden
mainpack/background/title/salellan: hidden
mainpack/background/title/salelv: hidden
/case/info1: hidden
/case/num: hidden
)");
    EXPECT_EQ(Filled::In("0militarychooseitem"),
              R"(/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/level: Image=maincontrol21/zi2new
/name: Iskar
/percent: 30
/pinzhi: Image=newbutton1/purle
/score: 2992
/zhenying: Image=newbattle11/camp3
)");
    // The same Iskar is shown for sale now. The buttons and texts that were hidden for a troop
    // place have to come back, and the row gains its price.
    Chooser().InitData(Dlg::SellHeroes, nullptr, nullptr);
    Offered();
    EXPECT_EQ(Filled::In("militarychoose"), R"(/all: Send away
/case/info: Those whom you send away leave you souls.
/case/num: 5000
)");
    EXPECT_EQ(Filled::In("0militarychooseitem"),
              R"(/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/level: Image=maincontrol21/zi2new
/name: Iskar
/percent: 30
/pinzhi: Image=newbutton1/purle
/score: 2992
/yuanhun: 200 souls
/zhenying: Image=newbattle11/camp3
)");
    // Souls use the same rows again, so the score has to go. The stack of 100 is worth 1200, which
    // makes 12 for each soul.
    Chooser().InitSoulData(Dlg::SellSouls);
    EXPECT_EQ(Filled::In("0militarychooseitem"),
              R"(/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9108
/name: Soul of Dorrin
/percent: 100
/percent/word: hidden
/pinzhi: Image=newbutton1/purle
/score: hidden
/score1: Needs 80. Worth 1200.
/zhenying: Image=newbattle11/camp1
)");
}

}  // namespace
