/*
 * Tests the cultivation of a hero: a request is paid for, its result stands beside the hero's
 * values, and the player keeps or drops it. The fixture opens the dialog for one hero before each
 * test. Results come either from the server's answers to taps or directly through Roll and
 * Receive, and SetAnswers decides whether the server answers at once, later or not at all. Much of
 * the checking rests on Buttons, because the set of usable buttons tells whether a result is
 * pending, and on Costs, which shows price and stock for the three ways to pay.
 */
#include "game/heroes/CHeroXiulianDlg.h"

#include "protocols/Msg.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

// The role has 50 training pills and 20000 gold.
class CHeroXiulianDlgTest : public HeroesFixture {
protected:
    CHeroXiulianDlgTest() { Open<CHeroXiulianDlg>().InitData(HeroOf(m_hero)); }

    static std::string Name(const char* part) { return std::string("militarystrong/case/") + part; }
    Texts Costs() {
        return {TextOf(Name("tips/normalnum")), TextOf(Name("tips/specialnum")),
                TextOf(Name("tips/yuanbaonum"))};
    }
    // Lists what can really be tapped, shown as well as enabled, in the fixed order of the loop.
    // Expected lists must keep that order to compare equal.
    Texts Buttons() {
        Texts usable;
        for (const char* part : {"ok", "yijianpeiyang", "cansel", "save", "yijianbaoliu", "drop"})
            if (IsShown(Name(part)) && IsEnabled(Name(part))) usable.push_back(part);
        return usable;
    }
    // Delivers a result without any request before it; the values that are not set stay at their
    // defaults.
    void Roll(int army, int wisdom) {
        hero::SReplyXiulianResult result;
        result.army = army;
        result.wisdom = wisdom;
        Receive(result);
    }

    // Members are initialised before the constructor's body runs, so the hero exists when the
    // dialog opens for it.
    const int m_hero = Give(Oddry);
    const Texts Idle{"ok", "yijianpeiyang", "cansel"};
};

TEST_F(CHeroXiulianDlgTest, AResultStandsBesideTheValuesUntilItIsDropped) {
    const std::string army = std::to_string(HeroOf(m_hero)->getArmy());
    const std::string wisdom = std::to_string(HeroOf(m_hero)->getWisdom());
    Roll(12, -3);
    EXPECT_EQ(TextOf(Name("bing")), army + " + 12");
    // A loss is written with a minus sign and its absolute value, while an unchanged value, like
    // the next one, gets no addition at all.
    EXPECT_EQ(TextOf(Name("ji")), wisdom + "  -  3");
    EXPECT_EQ(TextOf(Name("fang")), std::to_string(HeroOf(m_hero)->getDefend()));
    EXPECT_EQ(Buttons(), (Texts{"save", "drop"}));
    Tap(Name("drop"));
    EXPECT_EQ(TextOf(Name("bing")), army);
    EXPECT_EQ(Buttons(), Idle);
    EXPECT_TRUE(Sent<hero::CSaveXiulian>().empty());
}

TEST_F(CHeroXiulianDlgTest, ASecondTapKeepsNoResultThatNobodyHasSeen) {
    Tap(Name("yijianpeiyang"));
    Tap("buyconfirm/quxiao");
    // The first tap is on "Cultivate". The second one is on it again, or on "Many times", where the
    // button "Keep" appears with the result.
    for (const char* second : {"wait 500\n tap 432 816\n", "wait 300\n tap 208 816\n"}) {
        PlayAtOnce(std::string("tap 432 816\n") + second + "wait 500\n");
        // The result must still be waiting: the second tap may neither keep nor drop it.
        EXPECT_EQ(Buttons(), (Texts{"save", "drop"}));
        Tap(Name("save"));
        EXPECT_EQ(Buttons(), Idle);
    }
}

TEST_F(CHeroXiulianDlgTest, ALateResultIsNotShownForAnotherHero) {
    const int other = Give(Kelda);
    for (const int hero : {other, m_hero}) {
        Open<CHeroXiulianDlg>().InitData(HeroOf(m_hero));
        SetAnswers(Answers::Held);
        Tap(Name("ok"));
        // The answer is held back until the dialog has been closed and opened again. It may then
        // show only if the new dialog is for the hero that the request was made for, which the
        // second round of the loop confirms.
        CHeroXiulianDlg::CloseDialog();
        CHeroXiulianDlg::GetSingletonDialogAndShowIt()->InitData(HeroOf(hero));
        SetAnswers(Answers::On);
        EXPECT_EQ(IsShown(Name("drop")), hero == m_hero);
    }
}

TEST_F(CHeroXiulianDlgTest, EachAnswerBelongsToTheOldestRequest) {
    const int other = Give(Kelda);
    SetAnswers(Answers::Off);
    for (const bool isRefused : {false, true}) {
        // Two requests are now open, the older one for a hero that the dialog does not show. The
        // first answer, be it a result or a refusal, settles that one and must leave the dialog
        // idle; only the next belongs to the hero on view.
        for (const int hero : {other, m_hero})
            CHeroXiulianDlg::RequestXiulian(hero, CHeroXiulianDlg::Normal, 1);
        if (isRefused)
            Receive(server::notice(server::refusal::Impossible));
        else
            Roll(12, 0);
        EXPECT_EQ(Buttons(), Idle);
        Roll(5, 0);
        EXPECT_TRUE(IsShown(Name("drop")));
        Tap(Name("drop"));
    }
}

TEST_F(CHeroXiulianDlgTest, AHerosChangeLeavesNoButtonLocked) {
    Roll(12, 0);
    // A hero that joins makes the pending result disappear, and the ordinary buttons must then all
    // be usable again.
    Give(Kelda);
    EXPECT_EQ(Buttons(), Idle);
}

TEST_F(CHeroXiulianDlgTest, ManyCultivationsForGoldAreCountedPaidAndKept) {
    EXPECT_EQ(Costs(), (Texts{"2/50", "1/50", "10/20000"}));
    Tap(Name("tips/yuanbao"));
    Tap(Name("yijianpeiyang"));
    EXPECT_EQ(TextOf("buyconfirm//peiyangdannum1"), "1/50");
    // Starting from 1, the count goes to 2, then to 1 because it cannot fall lower, then to 11 and
    // to 10. The double taps below start from that 10, so two taps on the button for ten more give
    // 30.
    for (const char* step : {"jia1", "jian10", "jia10", "jian1"})
        Tap(std::string("buyconfirm/") + step);
    for (const auto& [step, count] :
         {std::pair("jia10", "30"), {"jia1", "32"}, {"jian1", "30"}, {"jian10", "10"}}) {
        Play(std::string("double-tap buyconfirm/") + step);
        EXPECT_EQ(TextOf("buyconfirm/num"), count) << "both taps count";
    }
    EXPECT_EQ(TextOf("buyconfirm/peiyangdanybnum"), "100/20000");
    Tap("buyconfirm/queren");
    // Ten cultivations for gold took ten pills and 100 gold. As long as the result is pending, the
    // costs of the chosen kind stand for all ten; once it is kept they are for a single one again.
    EXPECT_EQ(Costs(), (Texts{"2/40", "10/40", "100/19900"}));
    EXPECT_EQ(Buttons(), (Texts{"yijianbaoliu", "drop"}));
    Tap(Name("yijianbaoliu"));
    // Each kept cultivation uses up one of the hero's 116, so ten leave 106 here and a single one
    // leaves 115 in the test with the reconnect.
    EXPECT_EQ(TextOf(Name("tips/num")), "106");
    EXPECT_EQ(Buttons(), Idle);
    EXPECT_EQ(Costs(), (Texts{"2/40", "1/40", "10/19900"}));
}

TEST_F(CHeroXiulianDlgTest, TheQuantityBoxShowsHowManyCultivationsThePlayerCanPay) {
    // The scarcer of pills and gold sets the limit. One for gold takes 1 pill and 10 gold: 299
    // gold pay for 29, and 20000 would pay for 2000, but the 50 pills stop at 50. The normal kind
    // takes 2 pills and no gold, so 50 / 2 = 25 even with 9 gold. With nothing affordable the
    // count still starts at 1.
    constexpr struct {
        const char* kind;
        int gold;
        const char* counts;
    } cases[] = {{"tips/yuanbao", 9, "1/0"},
                 {"tips/yuanbao", 299, "1/29"},
                 {"tips/yuanbao", 300, "1/30"},
                 {"tips/yuanbao", 20000, "1/50"},
                 {"tips/normal", 9, "1/25"}};
    for (const auto& [kind, gold, counts] : cases) {
        MainRole().GetRoleDetail().yuanbao = gold;
        Tap(Name(kind));
        Tap(Name("yijianpeiyang"));
        EXPECT_EQ(TextOf("buyconfirm//peiyangdannum1"), counts) << gold << " gold";
        Tap("buyconfirm/quxiao");
    }
}

TEST_F(CHeroXiulianDlgTest, ManyCultivationsCanBeDroppedAlsoAfterARefusalToKeepThem) {
    Tap(Name("tips/yuanbao"));
    for (const bool keeps : {false, true}) {
        Tap(Name("yijianpeiyang"));
        Tap("buyconfirm/jia10");
        Tap("buyconfirm/queren");
        if (keeps) {
            // The server stays silent from here on, so the refusal is the only answer and the drop
            // below has to work without one.
            SetAnswers(Answers::Off);
            Tap(Name("yijianbaoliu"));
            Receive(server::notice(server::refusal::Impossible));
            EXPECT_EQ(Buttons(), (Texts{"ok", "yijianbaoliu", "drop"}));
        }
        Tap(Name("drop"));
        EXPECT_EQ(Buttons(), Idle);
        // Dropping returns nothing. The count was 1 + 10 = 11 each time, so the pills go from 50
        // to 39 and then to 28.
        EXPECT_EQ(Costs()[1], keeps ? "1/28" : "1/39");
    }
}

TEST_F(CHeroXiulianDlgTest, AResultCanBeKeptAfterAReconnectAndIsThenNotShownAgain) {
    Tap(Name("ok"));
    const std::string result = TextOf(Name("bing")) + TextOf(Name("ji"));
    Reconnect();
    EXPECT_EQ(TextOf(Name("bing")) + TextOf(Name("ji")), result);
    Tap(Name("save"));
    EXPECT_EQ(TextOf(Name("tips/num")), "115");
    Reconnect();
    EXPECT_EQ(Buttons(), Idle);
}

TEST_F(CHeroXiulianDlgTest, TheQuantityBoxRequestsNothingForAHeroThatHasGone) {
    Tap(Name("yijianpeiyang"));
    TakeAway(m_hero);
    EXPECT_FALSE(IsShown("militarystrong"));
    // The quantity box outlives the dialog that opened it. Confirming it must send nothing for the
    // missing hero, yet still close the box.
    Tap("buyconfirm/queren");
    EXPECT_TRUE(Sent<hero::CRequestXiulian>().empty());
    EXPECT_FALSE(IsShown("buyconfirm"));
}

TEST_F(CHeroXiulianDlgTest, ClosesToTheLineupIfItCameFromThere) {
    CHeroXiulianDlg::m_sSingletonDlg->m_iEnterWay = CHeroXiulianDlg::FromLineup;
    Tap(Name("cansel"));
    EXPECT_TRUE(IsShown("roleinformation"));
}

TEST_F(CHeroXiulianDlgTest, ShowsTheHeroTheCostsAndAResult) {
    const int iskar = Give(Iskar, 2);
    Open<CHeroXiulianDlg>().InitData(HeroOf(iskar));
    EXPECT_EQ(Filled::In("militarystrong"), R"(/case/bing: 1376
/case/fang: 132
/case/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/case/ji: 330
/case/name: Iskar
/case/nlevel: 2
/case/nlevel2: 30
/case/nlevel2111: 198
/case/tips/normal: Selected=True
/case/tips/normalnum: 2/50
/case/tips/num: 87
/case/tips/specialnum: 1/50
/case/tips/yuanbaonum: 10/20000
)");
    Tap(Name("tips/yuanbao"));
    // The new hero updates the open dialog, and the choice of gold made just before has to survive
    // that, as the listing below shows.
    Give(Kelda);
    hero::SReplyXiulianResult result;
    result.army = 12;
    result.attack = -7;
    result.defend = 3;
    result.wisdom = -1;
    Receive(result);
    EXPECT_EQ(Filled::In("militarystrong"), R"(/case/bing: 1376 + 12
/case/cansel: hidden
/case/drop: shown
/case/fang: 132 + 3
/case/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/case/ji: 330  -  1
/case/name: Iskar
/case/nlevel: 2
/case/nlevel2: 30
/case/nlevel2111: 198  -  7
/case/ok: hidden
/case/save: shown
/case/tips/normalnum: 2/50
/case/tips/num: 87
/case/tips/specialnum: 1/50
/case/tips/yuanbao: Selected=True
/case/tips/yuanbaonum: 10/20000
/case/yijianpeiyang: Disabled=True
)");
}

}  // namespace
