// On a phone, the server's answers take a while. A late answer does not undo what the player has
// tapped meanwhile.
#include "game/events/CChengJiuDlg.h"
#include "game/events/CEventDlg.h"
#include "game/events/shop/CAddCashDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/troop/CBeautyDlg.h"
#include "game/home/CLevelUpDlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/Journey.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/modes/CLuckytableDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "protocols/CampWar.h"
#include "protocols/Exchange.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

using LateAnswersTest = ScreenTest;

// Ways to open a screen, each with the check whether it is open. They call Show() or send the
// request directly instead of tapping a button, so a case does not depend on where the buttons
// are.
constexpr struct {
    const char* name;
    void (*tap)();
    bool (*isOpen)();
} AllTapped[] = {
    {"market", [] { Show<CExchangeDlg>(); }, IsOpen<CExchangeDlg>},
    {"camp war", [] { Show<CZhenyingFightDlg>(); }, IsOpen<CZhenyingFightDlg>},
    {"raid boss", [] { Show<CZhanmoDlg>(); }, IsOpen<CZhanmoDlg>},
    {"exploration", [] { Show<CTanxianDlg>(); }, IsOpen<CTanxianDlg>},
    {"blood battle", [] { Show<CXuezhanDlg>(); }, IsOpen<CXuezhanDlg>},
    {"beauty house", [] { Show<CBeautyDlg>(); }, IsOpen<CBeautyDlg>},
    {"ladder", [] { Show<CTiantiDlg>(); }, IsOpen<CTiantiDlg>},
    {"activities", [] { Show(&CEventDlg::Init); }, IsOpen<CEventDlg>},
    {"recruitment", [] { Show<CSolderGetDlg>(); }, IsOpen<CSolderGetDlg>},
    // The dialogs above open at once, those below only with the server's answer.
    {"lucky wheel", [] { AskForWheel(play::turntable::WheelIds::Ordinary); },
     IsOpen<CLuckytableDlg>},
    {"achievements", [] { SendToServer(task::CGetAchievementInfo()); }, IsOpen<CChengJiuDlg>},
    {"recharge", [] { SendToServer(exchange::CRequestGoods()); }, IsOpen<CAddCashDlg>},
};

// Tries each ordered pair of different screens with both orders of the answers: 12 * 11 * 2 = 264
// cases.
TEST_F(LateAnswersTest, TwoQuickTapsEndOnTheScreenThatWasTappedLast) {
    Enter();
    IgnoreBrokenWords();
    for (const auto& first : AllTapped) {
        for (const auto& second : AllTapped) {
            // With the same screen twice, the two checks at the end would contradict each other.
            if (&first == &second) continue;
            for (const bool isReversed : {false, true}) {
                SCOPED_TRACE(std::string(first.name) + ", then " + second.name +
                             (isReversed ? ", whose answer is the first" : ""));
                // Opened while answers still arrive, so the main page is complete before they are
                // held. ForgetSent() then removes its requests from the count at the end.
                Open<CMainInterfaceNewDlg>();
                ForgetSent();
                SetAnswers(Answers::Held);
                first.tap();
                // Gives the first screen time to send its request before the second tap.
                Frames(2);
                second.tap();
                Frames(2);
                if (isReversed) ReverseHeld();
                // Lets the held answers through, in the order that was chosen above.
                SetAnswers(Answers::On);
                Frames(10);
                EXPECT_TRUE(second.isOpen());
                EXPECT_FALSE(first.isOpen());
                // One request for each tap at most. A screen that asked again when its own answer
                // came would exceed this.
                EXPECT_LE(SentTypes().size(), 2U);
            }
        }
    }
}

// Several requests of the same page are still open when the player goes home. None of their
// answers may open the page again.
TEST_F(LateAnswersTest, WhatAScreenHasAskedForDoesNotBringItBack) {
    Enter();
    Open<CZhanmoDlg>();
    SetAnswers(Answers::Held);
    Tap("zhanmo/case/down");
    Tap("zhanmo/case/image/zhandou/title1");
    Tap("zhanmo/case/down");
    Tap("maincontrol/home");
    SetAnswers(Answers::On);
    EXPECT_FALSE(CZhanmoDlg::m_sSingletonDlg);
    EXPECT_TRUE(IsShown("maininterface"));
}

TEST_F(LateAnswersTest, APrizeThatShowsMeanwhileIsNoStepOfThePlayers) {
    Enter();
    Tap("maininterface/face/gm1");
    Tap("luckytable/special");
    SetAnswers(Answers::Held);
    // The achievements are asked for after the wheel has been turned, and the prize appears while
    // their answer is held. If the prize counted as a newer step, that answer would be refused.
    Tap("topcontrol/di/di1/chengjiu");
    Play("until battlereward 10");
    SetAnswers(Answers::On);
    Frames(5);
    EXPECT_TRUE(IsOpen<CChengJiuDlg>());
}

TEST_F(LateAnswersTest, ANewLevelThatShowsMeanwhileIsNoStepOfThePlayers) {
    Enter();
    SetAnswers(Answers::Held);
    SendToServer(task::CGetAchievementInfo());
    Frames(2);
    // For the dialogs in AllTapped, Show() counts as a step of the player and makes older answers
    // late. For this dialog it must not, so the achievements still open.
    Show<CLevelUpDlg>();
    SetAnswers(Answers::On);
    Frames(5);
    EXPECT_TRUE(IsOpen<CChengJiuDlg>());
}

TEST_F(LateAnswersTest, WhatAPageAsksForByItselfDoesNotBringItBack) {
    Enter();
    Open<CZhenyingFightDlg>();
    SetAnswers(Answers::Held);
    // This state of the camp war has no time left, so the page asks the server again.
    Receive(campwar::msg::SSendCampWarState());
    // This is the player's last step. What the camp war page asks for afterwards is newer, but
    // must not win over it.
    SendToServer(exchange::CRequestGoods());
    // Clears the list after the player's request, so that the check below finds only what the page
    // has sent in the frames that follow.
    ForgetSent();
    for (int frame = 0; frame < 150; ++frame) Frames();
    // Makes sure that the page has really asked again; otherwise the test would pass without the
    // case it is about.
    EXPECT_FALSE(Sent<campwar::msg::CGetCampWarMainView>().empty());
    SetAnswers(Answers::On);
    Frames(5);
    EXPECT_TRUE(IsOpen<CAddCashDlg>());
    EXPECT_FALSE(IsOpen<CZhenyingFightDlg>());
}

// An answer is let through if its page was asked for last. Each answer takes one from the number
// awaited, even when it is refused: Page goes from 2 to 1 to 0.
TEST(Journey, AnAnswerOpensWhatWasAskedForLastAndNewsOpenAnything) {
    constexpr uint32_t Page = 1, Other = 2;
    Journey journey;
    EXPECT_TRUE(journey.TakeAnswer({Page})) << "nobody has asked";
    journey.Ask(Page);
    journey.Ask(Page);
    EXPECT_EQ(journey.CountAwaited(Page), 2);
    journey.Ask(Other);
    EXPECT_TRUE(journey.TakeAnswer({Other}));
    EXPECT_FALSE(journey.TakeAnswer({Page}, true)) << "the player has gone on";
    EXPECT_EQ(journey.CountAwaited(Page), 1);
    EXPECT_FALSE(journey.TakeAnswer({Page}, true));
    // With `true`, an answer for which nothing is awaited passes as news. Without it, the next
    // line is refused even at 0, because Other was asked for last.
    EXPECT_TRUE(journey.TakeAnswer({Page}, true)) << "no answer is expected any more";
    EXPECT_FALSE(journey.TakeAnswer({Page}));
    EXPECT_EQ(journey.CountAwaited(Page), 0);
}

// A page counts as answered only while a dialog is being created within the message that brought
// the answer. This spares the new dialog a second request for what has just arrived.
TEST(Journey, ADialogThatAnAnswerCreatesNeedNotAsk) {
    constexpr uint32_t Page = 1, Other = 2;
    Journey journey;
    journey.Ask(Other);
    journey.TakeMessage([&] {
        // Other was asked for last, but IsAnswered() goes by the answer in this message, so the
        // result is not needed here.
        journey.TakeAnswer({Page});
        EXPECT_FALSE(journey.IsAnswered(Page)) << "an open page may ask again";
        journey.BeginDialog(true);
        EXPECT_TRUE(journey.IsAnswered(Page));
        EXPECT_FALSE(journey.IsAnswered(Other));
        journey.EndDialog();
        EXPECT_FALSE(journey.IsAnswered(Page));
    });
    journey.BeginDialog(false);
    EXPECT_FALSE(journey.IsAnswered(Page));
    // The dialog begun with `true` inside the message was no step of the player, so Other is still
    // the latest wish. Begun outside a message, as below, the same call is a step and makes the
    // answer for Page late.
    EXPECT_TRUE(journey.TakeAnswer({Other})) << "the player has opened nothing else";
    journey.Ask(Page);
    journey.BeginDialog(true);
    EXPECT_FALSE(journey.TakeAnswer({Page})) << "now he has";
}

TEST_F(LateAnswersTest, TheLadderThatStillSlidesInDoesNotComeBack) {
    Enter();
    SetAnswers(Answers::Held);
    PlayAtOnce("tap maincontrol/battle\n wait 300\n tap 595 68\n wait 1000\n");
    // The ladder was tapped first but asks last, since it sends its request only after sliding in.
    // The order of the taps has to decide, not the order of the requests.
    EXPECT_EQ(SentTypes(), (std::vector<uint32_t>{task::CGetAchievementInfo::TYPE,
                                                  fight::msg::CEnterLadder::TYPE}));
    SetAnswers(Answers::On);
    Frames(5);
    EXPECT_TRUE(IsOpen<CChengJiuDlg>());
    EXPECT_FALSE(IsOpen<CTiantiDlg>());
}

TEST_F(LateAnswersTest, AScreenThatItsAnswerOpensHasNothingMoreToAsk) {
    Enter();
    SendToServer(fight::msg::CEnterLadder());
    // Long enough for the dialog to send a request of its own, which would make the count below 2.
    Wait(1000);
    EXPECT_TRUE(CTiantiDlg::m_sSingletonDlg);
    EXPECT_EQ(Sent<fight::msg::CEnterLadder>().size(), 1U);
}

TEST_F(LateAnswersTest, NoScreenTakesThePlaceOfTheChoiceOfARole) {
    Connect("captain");
    LogInAgain();
    ASSERT_TRUE(IsShown("rolechoose"));
    // No request precedes this answer, and a Journey that nobody has asked lets answers through.
    // The choice of a role must hold even so.
    Receive(fight::msg::SEnterLadder());
    EXPECT_TRUE(IsShown("rolechoose"));
}

}  // namespace
