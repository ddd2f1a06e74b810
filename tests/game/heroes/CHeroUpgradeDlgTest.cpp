/*
 * Checks how a hero evolves in steps, each of which uses up another copy of the same hero. A table
 * test covers the split of a gain over the steps; the dialog tests then compare the promised
 * values with the hero's values afterwards, on the client and on the server. Most of them go
 * through Evolve, which opens the dialog with a hero and perhaps a copy, both named by the keys
 * that Give returns. A finished step changes the hero behind the key but not the key, so the same
 * one serves for further steps.
 */
#include "game/heroes/CHeroUpgradeDlg.h"

#include "demo/server/Stats.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/RichEditboxComponents.h"
#include "GUI/include/Image.h"
#include "tests/game/Filled.h"
#include "tests/game/heroes/HeroesFixture.h"

using namespace dravel::gsp;

namespace {

// The table implies 1, 2, 4 and 8 steps for 0, 1, 2 and 5 evolutions. Half of the whole, rounded
// down, is divided evenly among the steps before the last, again rounded down, and the last brings
// what remains, so that rounding loses nothing. For 60 over 8 steps, 30 / 7 gives 4 for each of
// seven steps and 60 - 28 = 32 for the last. With 4 of 4 steps done, the whole 7 is returned.
TEST(Evolution, EarlyStepsShareHalfOfTheGainAndTheLastBringsTheRest) {
    constexpr struct {
        int evolutions, stepsDone, whole, gain;
    } cases[] = {{0, 0, 7, 7}, {1, 0, 7, 3}, {1, 1, 7, 4},    {2, 0, 7, 1},    {2, 2, 7, 1},
                 {2, 3, 7, 4}, {2, 4, 7, 7}, {5, 6, 140, 10}, {5, 7, 140, 70}, {5, 7, 60, 32}};
    for (const auto& [evolutions, stepsDone, whole, gain] : cases)
        EXPECT_EQ(GainOfStep(whole, StepsOfEvolution(evolutions), stepsDone), gain)
            << evolutions << " evolutions, " << stepsDone << " steps";
}

class CHeroUpgradeDlgTest : public HeroesFixture {
protected:
    static constexpr const char* Ok = "militaryevolution/case/ok";
    static constexpr const char* Add = "militaryevolution/case/add";

    void Evolve(int hero, int material = 0) {
        Open<CHeroUpgradeDlg>().InitData(HeroOf(hero), HeroOf(material));
    }
};

TEST_F(CHeroUpgradeDlgTest, AStepTakesTheChosenCopyAndGivesWhatWasPromised) {
    const int hero = Give(Iskar, 1);
    const int copy = Give(Iskar);
    const int army = HeroOf(hero)->getArmy();
    Evolve(hero);
    EXPECT_FALSE(IsEnabled(Ok));
    EXPECT_EQ(PropertyOf("militaryevolution/case/jie1", "Image"), "set:maincontrol21 image:zi1new");
    EXPECT_EQ(TextOf("militaryevolution/case/tips/list"), " " + std::to_string(army));
    const std::string promise = TextOf("militaryevolution/case/tips/list5");

    Tap(Add);
    Tap("0militarychooseitem/check");
    Tap("militarychoose/sure");
    Tap(Ok);
    const int grown = HeroOf(hero)->getArmy();
    // The promise must be read before the step, because the box then goes on to the next one. It
    // names the new total and the gain, as in "1306(+70)".
    EXPECT_EQ(promise, " " + std::to_string(grown) + "(+" + std::to_string(grown - army) + ")");
    EXPECT_EQ(HeroOf(copy), nullptr);
    // A hero with one evolution needs two steps for the next, so one step fills half of the bar.
    EXPECT_EQ(std::stof(PropertyOf("militaryevolution/case/tips/progress", "CurrentProgress")),
              0.5);
    EXPECT_FALSE(IsEnabled(Ok));
    Tap(Add);
    // The only spare copy is used up, so the button answers with a message instead of a list to
    // choose from.
    EXPECT_EQ(LastTip(), MessageText(41));
}

TEST_F(CHeroUpgradeDlgTest, AHeroFightsWithWhatEachStepHasShown) {
    const int key = Give(Iskar, 2);
    for (int step = 1; step <= 4; ++step) {
        // Every step needs a fresh copy, since the previous one is gone. Four steps lead from
        // evolution 2 to 3, so the loop covers the three small gains as well as the large last
        // one.
        Evolve(key, Give(Iskar));
        Tap(Ok);
        const server::Stats fights = server::statsOf(Role(), server::ownHero(Role(), key));
        // The client holds whole numbers, so half a point is the most that rounding may explain.
        EXPECT_NEAR(fights.army, HeroOf(key)->getArmy(), 0.5) << "step " << step;
        EXPECT_NEAR(fights.attack, HeroOf(key)->getAttack(), 0.5) << "step " << step;
    }
    EXPECT_EQ(HeroOf(key)->m_nEvolution, 3);
}

TEST_F(CHeroUpgradeDlgTest, AnotherHeroIsNoMaterial) {
    Evolve(Give(Oddry), Give(Kelda));
    EXPECT_FALSE(IsEnabled(Ok));
}

TEST_F(CHeroUpgradeDlgTest, ForgetsACopyThatGoesAndClosesWithItsHero) {
    const int hero = Give(Oddry);
    const int copy = Give(Oddry);
    Evolve(hero, copy);
    TakeAway(copy);
    EXPECT_EQ(TextOf("militaryevolution/case/addname"), "");
    EXPECT_FALSE(IsEnabled(Ok));
    TakeAway(hero);
    EXPECT_FALSE(IsShown("militaryevolution"));
}

TEST_F(CHeroUpgradeDlgTest, ShowsBothCopiesUntilOneIsUsedUp) {
    const int hero = Give(Iskar, 1);
    const int copy = Give(Iskar, 2);
    Evolve(hero);
    // The empty place for the copy carries an effect that invites a tap; it must vanish as soon as
    // a copy is chosen.
    EXPECT_TRUE(CGameUImanager::GetInstance()->IsWindowHaveEffect(&WindowOf(Add)));
    Evolve(hero, copy);
    EXPECT_FALSE(CGameUImanager::GetInstance()->IsWindowHaveEffect(&WindowOf(Add)));
    for (const auto& [box, label] : {std::pair("list1", "gong"), {"list9", "shi"}}) {
        // The label is an image inside the text box and does not show in its text, so the first
        // component is inspected itself.
        const auto& parts = dynamic_cast<GUI::RichEditbox&>(
                                WindowOf(std::string("militaryevolution/case/tips/") + box))
                                .GetComponents();
        const auto& image = dynamic_cast<const GUI::RichEditboxImageComponent&>(*parts.at(0));
        EXPECT_EQ(image.getImage()->getName(), label);
    }
    EXPECT_EQ(Filled::In("militaryevolution"),
              R"(/case/add: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/case/addname: Iskar
/case/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/case/jie1: Image=maincontrol21/zi1new
/case/jie2: Image=maincontrol21/zi2new
/case/level: 30
/case/level1: 30
/case/name: Iskar
/case/tips/list:  1236
/case/tips/list1:  178
/case/tips/list2:  119
/case/tips/list3:  297
/case/tips/list4:  23
/case/tips/list5:  1306(+70)
/case/tips/list6:  188(+10)
/case/tips/list7:  125(+6)
/case/tips/list8:  314(+17)
/case/tips/list9:  24(+1)
/case/yanse1: Image=newbutton1/purle
/case/yanse2: Image=newbutton1/purle
)");
    Tap(Ok);
    EXPECT_EQ(CGameUImanager::GetInstance()->getUIEffectsByWindow(nullptr).size(), 1u);
    // The promised values are now the current ones, and the next gains are shown. The third value
    // rises by 6 and then by 7, which is how 13 splits over two steps: 13 / 2 = 6 first, then 13 -
    // 6 = 7.
    EXPECT_EQ(Filled::In("militaryevolution"), R"(/case/add: frame=newcontrol11/wupinkuang1
/case/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301
/case/jie1: Image=maincontrol21/zi1new
/case/level: 30
/case/level1: hidden
/case/name: Iskar
/case/ok: Disabled=True
/case/tips/list:  1306
/case/tips/list1:  188
/case/tips/list2:  125
/case/tips/list3:  314
/case/tips/list4:  24
/case/tips/list5:  1376(+70)
/case/tips/list6:  198(+10)
/case/tips/list7:  132(+7)
/case/tips/list8:  331(+17)
/case/tips/list9:  25(+1)
/case/tips/progress: CurrentProgress=0.500000
/case/yanse1: Image=newbutton1/purle
)");
    Tap("militaryevolution/case/cansel");
    EXPECT_TRUE(IsShown("military"));
}

}  // namespace
