/*
 * Checks a prize wheel with eight places, first as a bare spin calculation and then as the dialog
 * around it. The dialog tests open the wheel from the main screen and either play with the
 * server's answers or switch these off and hand in boards and draw results themselves. A board
 * tells which places are still open and a draw result starts the arrow. A board that arrives
 * during the spin waits until the arrow stops, which is why several tests look at the dialog both
 * before and after a long wait.
 */
#include "game/stages/modes/CLuckytableDlg.h"

#include <cmath>

#include "engine/effects/IEffect.h"
#include "engine/IEngine.h"
#include "game/home/shared/Screens.h"
#include "game/shell/ui/CGameUImanager.h"
#include "platform/Picture.h"
#include "protocols/Role.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp::play::turntable;

namespace {

TEST(WheelSpinTest, MakesFiveTurnsAndStopsAtThePlace) {
    // A turn has 16 steps and a place takes two of them, so place 3 needs 5 * 16 + 2 * 3 = 86
    // steps, place 8 needs 96 and place 1 needs 82. The huge frame time must still give 82, one
    // step per frame, without running past the place.
    const struct {
        int place, frame, steps;
    } cases[] = {{3, 16, 86}, {8, 16, 96}, {1, INT32_MAX, 82}};
    for (const auto& [place, frame, expected] : cases) {
        WheelSpin spin;
        spin.Start(place);
        std::vector<int> pauses = {0};  // frames from step to step
        while (spin.IsTurning()) {
            // The frame is counted before Advance, so the one that makes a step belongs to the
            // pause it ends. The last step opens one more entry that stays 0, hence the minus one
            // below.
            ++pauses.back();
            if (spin.Advance(frame)) pauses.push_back(0);
        }
        const int steps = static_cast<int>(pauses.size()) - 1;
        EXPECT_EQ(steps, expected);
        // Place 8 is expected at 2 pi and not at 0, so the angle is not folded back after a full
        // turn.
        EXPECT_NEAR(spin.Angle(), place * M_PI / 4, 0.001);
        if (frame > 200) continue;  // milliseconds; each frame is a step then
        EXPECT_GT(pauses[1], pauses[steps / 2]) << "it speeds up";
        EXPECT_GT(pauses[steps - 1], pauses[steps / 2]) << "it slows down";
    }
}

class CLuckytableDlgTest : public ScreenTest {
protected:
    // Forgets what opening the wheel has sent, so that the counts in a test cover what happens
    // afterwards.
    void OpenWheel() {
        Enter();
        Tap("maininterface/face/gm1");
        Frames(3);
        ForgetSent();
    }

    // A set bit is a place still to be won, and the highest bit is place 1. 0xDF is 1101 1111, for
    // example, which leaves place 3 taken.
    static SMainView Board(uint8_t openPlaces) {
        SMainView view;
        view.tableId = 1;
        view.openPlaces = openPlaces;
        return view;
    }

    // Places count from 1 while the windows count from 0, so place 3 is shown by
    // luckytable/image/name2.
    static STurnTable Draw(int place) {
        STurnTable result;
        result.place = static_cast<int8_t>(place);
        return result;
    }
};

TEST_F(CLuckytableDlgTest, EightDrawsWinEveryPlaceAndBringANewBoard) {
    OpenWheel();
    // The first draw is free and draw n costs 5000 * n, so eight draws cost 5000 * (2 + 3 + ... +
    // 8) = 5000 * 35 = 175,000 silver.
    const int64_t silver = Role().role.money;
    for (int draw = 1; draw <= 8; ++draw) {
        EXPECT_EQ(TextOf("luckytable/normalmoney"), std::to_string(draw == 1 ? 0 : 5000 * draw));
        Tap("luckytable/normal");
        // The tabs are locked while the arrow turns, because the result belongs to the wheel the
        // draw was made on.
        EXPECT_FALSE(IsEnabled("luckytable/groupback/onetable"));
        Play("until battlereward 20");
        Tap("battlereward/sure");
    }
    EXPECT_EQ(Role().role.money, silver - 175'000);
    // The eighth win leaves no place open, and this single request fetches the board on which the
    // last place has its prize again.
    EXPECT_EQ(Sent<CMainView>().size(), 1u);
    EXPECT_EQ(TextOf("luckytable/image/name7"), "Marshal's Bundle");

    Wait(server::World::Day);
    EXPECT_EQ(TextOf("luckytable/normalmoney"), "0");
}

TEST_F(CLuckytableDlgTest, EachWheelShowsItsTabItsPricesAndItsButtons) {
    OpenWheel();
    // The positions are compared after the dialog has slid in, since they change until then.
    Wait(MillisecondsToSlideIn);
    const auto centreOf = [this](const char* window) {
        return WindowOf(window).getUnclippedOuterRect().getCentre();
    };
    EXPECT_TRUE(
        CGameUImanager::GetInstance()->IsWindowHaveEffect(&WindowOf("luckytable/image/arrow")));
    EXPECT_NEAR(centreOf("luckytable/image/arrow").d_x, 321, 1);
    EXPECT_NEAR(centreOf("luckytable/image/arrow").d_y, centreOf("luckytable/caseback").d_y, 1);

    EXPECT_FALSE(IsShown("luckytable/*/twotablen")) << "there is no news about this wheel";

    SetAnswers(Answers::Off);
    const char* const tabs[] = {"nomaltable", "onetable", "twotable", "theadtable"};
    // The order jumps about so that each wheel has to undo what the one before it showed: the
    // prices and extra buttons appear with wheel 1 and must be gone again for wheel 3.
    for (const int wheel : {2, 4, 1, 3}) {
        SCOPED_TRACE(wheel);
        MainRole().m_nWheelKind = wheel;
        // 0x3F has places 1 and 2 taken, so the next ordinary draw is the third and costs 3 * 5000
        // = 15000.
        SMainView view = Board(0x3F);
        view.freeDraw = wheel == 4;
        Receive(view);
        for (int tab = 1; tab <= 4; ++tab)
            EXPECT_EQ(PropertyOf(std::string("luckytable/groupback/") + tabs[tab - 1], "Selected"),
                      tab == wheel ? "True" : "False");
        for (const auto& [window, text] : {std::pair("normalmoney", "15000"),
                                           {"specialmoney", "60000"},
                                           {"againmoney", "50000"}})
            EXPECT_EQ(TextsOf(std::string("luckytable/") + window),
                      wheel == 1 ? std::vector<std::string>{text} : std::vector<std::string>());
        EXPECT_EQ(IsShown("luckytable/special"), wheel == 1);
        EXPECT_EQ(IsShown("luckytable/agin"), wheel == 1);
        // Wheel 1 can be paid for, while the others depend on a free draw, which just wheel 4 gets
        // here.
        EXPECT_EQ(IsEnabled("luckytable/normal"), wheel == 1 || wheel == 4);
    }
}

TEST_F(CLuckytableDlgTest, TheHighestBitIsTheFirstPlaceWhichMayBeWonAgain) {
    OpenWheel();
    Receive(Board(0x7F));
    EXPECT_EQ(Filled::In("luckytable"), R"(/againmoney: 50000
/groupback/nomaltable: Selected=True
/groupback/onetable/theadtablen: hidden
/groupback/onetable/twotablen: hidden
/image/item0: frame=newcontrol11/wupinkuang1 icon=newicon0/1021
/image/item1: frame=newcontrol11/wupinkuang3 icon=newicon0/1001 number=1
/image/item2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014 number=5
/image/item3: frame=newcontrol11/wupinkuang4 icon=newicon0/1009 number=1
/image/item4: frame=newcontrol11/wupinkuang4 icon=newicon0/1016 number=1
/image/item5: frame=newcontrol11/wupinkuang4 icon=newicon0/1010 number=2
/image/item6: frame=newcontrol11/wupinkuang3 icon=newicon0/1013 number=1
/image/item7: frame=newcontrol11/wupinkuang5 icon=newicon1/1506 number=1
/image/name0: Taken
/image/name1: Hot Stew
/image/name2: Training Pill
/image/name3: Iron Chest
/image/name4: Recasting Iron
/image/name5: Ten Gold
/image/name6: War Diary
/image/name7: Marshal's Bundle
/info: Each place is won once. Then a new board comes.
The special draw skips the small prizes.
/normalmoney: 10000
/specialmoney: 40000
)");
    // The draw goes to the place that is already taken. The board after it arrives during the
    // spin, so it must not enable the button before the arrow has stopped.
    Receive(Draw(1));
    Receive(Board(0x7F));
    EXPECT_FALSE(IsEnabled("luckytable/normal"));
    Play("wait 4000\ntip " + MessageText(338));
    EXPECT_TRUE(IsEnabled("luckytable/normal"));
}

TEST_F(CLuckytableDlgTest, AViewThatComesWhileItTurnsIsShownAfterwards) {
    OpenWheel();
    SMainView otherBoard = Board(0xFF);
    otherBoard.tableId = 2;
    // The first view is the same board without place 3, the second a different board with every
    // place open. After the spin the first must show place 3 as taken, but the win must not be
    // marked on the second, where that prize can still be won.
    for (const SMainView& view : {Board(0xDF), otherBoard}) {
        Receive(Board(0xFF));
        Receive(Draw(3));
        Receive(view);
        EXPECT_NE(TextOf("luckytable/image/name2"), "Taken") << "the arrow has not stopped there";
        Wait(6000);
        EXPECT_EQ(LastTip(), "");
        EXPECT_EQ(TextOf("luckytable/image/name2") == "Taken", view.tableId == 1);
    }
}

TEST_F(CLuckytableDlgTest, AnotherFreeDrawCanFollowAtOnce) {
    OpenWheel();
    Tap("luckytable/groupback/onetable");
    STurnTable result = Draw(3);
    // The effect is fetched once and used through both spins, so the dialog has to keep this
    // object and restart it instead of replacing it.
    Vendrake::IEffect& arrow = *CGameUImanager::GetInstance()
                                    ->getUIEffectsByWindow(&WindowOf("luckytable/image/arrow"))
                                    .at(0);
    for (const bool hasAnother : {true, false}) {
        // The result itself says whether one more free draw follows, and the button obeys it as
        // soon as the arrow stands.
        result.freeDraw = hasAnother;
        Receive(result);
        Frames(3);
        EXPECT_EQ(arrow.GetPlayState(), Vendrake::EFFECT_PLAYING);
        Wait(6000);
        EXPECT_EQ(arrow.GetPlayState(), Vendrake::EFFECT_PAUSED);
        EXPECT_NEAR(arrow.GetRotationRadian(), 3 * M_PI / 4, 0.001);
        EXPECT_EQ(IsEnabled("luckytable/normal"), hasAnother);
    }
    // Takes a picture first, because a frame that was shown cannot be read back.
    const auto look = [this] {
        Picture("wheel");
        return Vendrake::GetEngine()->CaptureAll()->pixels;
    };
    // The effect is paused, so what is on the screen may stem from its last update. Updating it by
    // zero time draws the final angle without moving on, and both pictures must then be equal.
    const std::vector<uint8_t> seen = look();
    arrow.Resume();
    arrow.Update(0);
    arrow.Pause();
    EXPECT_TRUE(seen == look()) << "the arrow does not stand where it points";
}

TEST_F(CLuckytableDlgTest, APlaceThatThereIsNotEndsTheSpin) {
    OpenWheel();
    // These lie just below, just above and far outside 1 to 8. There is no wait before the check,
    // because such a result must end the running spin at once.
    for (const int place : {0, 9, -3}) {
        Receive(Draw(2));
        Receive(Draw(place));
        EXPECT_TRUE(IsEnabled("luckytable/normal")) << place;
    }
}

TEST_F(CLuckytableDlgTest, AsksOnceForABoardThatArrivesTaken) {
    OpenWheel();
    SetAnswers(Answers::Off);
    // An empty board makes the dialog ask for a new one, but an answer that is empty again must
    // not cause another request, or the two sides would go on without end.
    for (int i = 0; i < 3; ++i) Receive(Board(0));
    EXPECT_EQ(Sent<CMainView>().size(), 1u);
    // Only the lowest bit is set, so place 8 is the last one open. A board with something to win
    // also allows the next request again.
    Receive(Board(1));
    Receive(Draw(8));
    Wait(6000);
    EXPECT_EQ(Sent<CMainView>().size(), 2u) << "the last place of another board was won";
}

TEST_F(CLuckytableDlgTest, AConnectionLostInASpinLeavesNothingDisabled) {
    OpenWheel();
    // The connection goes while the draw is under way, so its end never reaches the dialog.
    // Reopening has to clear the lock that the draw had set.
    Tap("luckytable/special");
    Reconnect();
    Tap("maininterface/face/gm1");
    Tap("luckytable/agin");
    Frames(3);
    for (const std::string& name : TextsOf("luckytable/image/name*")) EXPECT_NE(name, "Taken");
    EXPECT_TRUE(IsEnabled("luckytable/special"));

    // Leaves 49,999 silver, one less than the 50,000 a new board costs. The dialog refuses by
    // itself, so the count stays at the one request from before.
    server::take(Role(), server::Currency::Silver, Role().role.money - 49'999);
    Tap("luckytable/agin");
    EXPECT_EQ(LastTip(), MessageText(212));
    EXPECT_EQ(Sent<CFlushTurnTable>().size(), 1u);
}

TEST_F(CLuckytableDlgTest, ShowsTheHighestWheelThatIsOfferedAndMarksTheOthers) {
    Enter();
    AddNews(512);  // news about wheel 3; the server has sent news about wheel 2
    SVipTurnTableState states;
    // A 1 marks a wheel as used up. With wheel 4 gone, wheel 3 is the highest one left and is
    // opened, so its own news mark is not shown while that of wheel 2 is.
    states.wheel4 = 1;
    Receive(states);
    Frames(3);
    EXPECT_EQ(Sent<CMainView>().at(0).wheel, 3);
    EXPECT_FALSE(IsEnabled("luckytable/normal"));  // this wheel needs VIP 5
    EXPECT_TRUE(IsShown("luckytable/*/onetablen"));
    EXPECT_FALSE(IsShown("luckytable/*/twotablen"));
    dravel::gsp::SNotifyNew other;
    other.ids = {1};
    Receive(other);
    EXPECT_TRUE(IsShown("luckytable/*/onetablen")) << "it still waits";

    Tap("luckytable/groupback/onetable");
    EXPECT_FALSE(IsShown("luckytable/*/onetablen"));
    Tap("luckytable/normal");
    // The draw kinds 1 and 2 belong to the two buttons of wheel 1, so wheel 2 uses kind 3.
    EXPECT_EQ(Sent<CTurnTable>().at(0).kind, 3);
}

TEST_F(CLuckytableDlgTest, NoWheelIsAskedForWhenAllAreTaken) {
    Enter();
    SetAnswers(Answers::Off);
    SVipTurnTableState states;
    states.wheel4 = states.wheel3 = 1;
    Receive(states);
    ASSERT_EQ(Sent<CMainView>().size(), 1U);
    EXPECT_EQ(Sent<CMainView>()[0].wheel, 2);
    // Now wheel 2 is gone as well, and the dialog must not fall back to asking for one that is
    // used up.
    states.wheel2 = 1;
    Receive(states);
    EXPECT_EQ(Sent<CMainView>().size(), 1U);
}

TEST_F(CLuckytableDlgTest, EachButtonOfTheOrdinaryWheelHasItsDraw) {
    OpenWheel();
    SetAnswers(Answers::Off);
    for (const auto& [button, kind] : {std::pair("special", 2), {"normal", 1}}) {
        ForgetSent();
        Tap(std::string("luckytable/") + button);
        EXPECT_EQ(Sent<CTurnTable>().at(0).kind, kind);
        // Place 0 does not exist, so this ends the draw without a spin and frees the buttons for
        // the next round.
        Receive(Draw(0));
    }
}

TEST_F(CLuckytableDlgTest, ANewDayBringsTheOfferedWheelThatIsOpenAnotherDraw) {
    OpenWheel();
    Tap("luckytable/groupback/onetable");
    Tap("luckytable/normal");
    Play("until battlereward 20");
    Tap("battlereward/sure");
    EXPECT_FALSE(IsEnabled("luckytable/normal"));
    Wait(server::World::Day);
    EXPECT_TRUE(IsEnabled("luckytable/normal"));
    EXPECT_FALSE(IsShown("luckytable/*/onetablen"));
}

TEST_F(CLuckytableDlgTest, TheTabsFollowAnOfferThatComesWhileItIsOpen) {
    Enter();
    Tap("maininterface/face/gm1");
    Frames(3);
    ForgetSent();
    // The offer arrives with the dialog already open and must lead to one request for the offered
    // wheel, without the player tapping a tab.
    Receive(SVipTurnTableState());
    Frames(3);
    EXPECT_EQ(Sent<CMainView>().size(), 1u);
    Tap("luckytable/groupback/nomaltable");
    EXPECT_TRUE(IsShown("luckytable/special"));
    GUI::Window& arrow = WindowOf("luckytable/image/arrow");
    // Changing wheels must reuse the arrow's effect. A second one on the same window would turn
    // beside the first.
    EXPECT_EQ(CGameUImanager::GetInstance()->getUIEffectsByWindow(&arrow).size(), 1u);
}

}  // namespace
