/*
 * Runs the beginner's guide inside a whole game with an answering server, and checks which step is
 * current, what is drawn for it and what is reported. Some tests tap and wait as a player would;
 * others hand touches straight to FilterTouch or start steps by number. A step is reported when it
 * begins, not when it ends, so the sent reports also record the order in which steps appeared. The
 * server keeps them per player name, which is why loops that log in use a different name for each
 * case.
 */
#include "game/home/CNewRoleGuideManager.h"

#include <gmock/gmock.h>

#include "config/task.h"
#include "engine/core/EngineInput.h"
#include "engine/effects/IEffect.h"
#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/stages/CBattleFailResultDlg.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Fight.h"
#include "protocols/Helper.h"
#include "protocols/Role.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using testing::ElementsAre;

namespace {

constexpr const char* Head = "topcontrol/di/di1/touxiang";
constexpr const char* Plus = "topcontrol/di/addti";

// Enters the world with a new player, who sees the first step of the guide.
class CNewRoleGuideManagerTest : public ScreenTest, protected AlteredRecords {
protected:
    // The first step appears some time after entering, and the current id is still 0 until then.
    // Without the wait a test could not count on step 1.
    void SetUp() override {
        Enter("newcomer");
        Wait(1000);
    }

    static CNewRoleGuideManager& Guide() { return *CNewRoleGuideManager::GetInstance(); }

    // Hands out the row of a step by reference, so that assigning to a field changes what the
    // guide then reads from the table.
    task::carroweffect& Record(int step) {
        return Alter(task::GetcarroweffectTableInstance(), step);
    }

    // A null window asks for the effects that belong to no window. The ring of a step is found
    // there, whereas the effect of a hint belongs to the window that it runs round.
    static std::vector<Vendrake::IEffect*> EffectsOn(GUI::Window* window) {
        return CGameUImanager::GetInstance()->getUIEffectsByWindow(window);
    }

    // Gathers the ids in the order of sending. Step 1 has already begun in SetUp, so its id leads
    // the list.
    std::vector<int> Reported() const {
        std::vector<int> steps;
        for (const auto& report : Sent<CBeginnerTipShowed>()) steps.push_back(report.guideId);
        return steps;
    }

    // Opens a dialog, and returns its text box, which contains a link.
    GUI::RichEditbox& TextWithLink() {
        // A current step can hold back the next one, so step 1 has to end before a caller starts a
        // step on this text.
        Guide().FinishGuide();
        Open<CConfirm2Dlg>();
        auto& box = dynamic_cast<GUI::RichEditbox&>(WindowOf("confirm2/case/text"));
        box.AppendText("Go ");
        box.AppendLinkText("there", GUI::ColourRect(0xFFFFFFFF));
        // The appended parts have to be laid out before the link has a rectangle that the guide
        // can measure.
        box.Refresh();
        Frames();
        return box;
    }
};

TEST_F(CNewRoleGuideManagerTest, LeadsFromTheHeadThroughTheSettingsToTheCampaign) {
    EXPECT_THAT(TextOf("1guidedlg/text"), testing::HasSubstr("Tap your picture"));
    EXPECT_EQ(PropertyOf("1guidedlg/head", "Image"), "set:zuozhe image:1");
    ASSERT_EQ(EffectsOn(nullptr).size(), 1u);
    // The ring sits on the centre of the picture. The tests that send raw touches to 56, 80 rely
    // on this place.
    EXPECT_EQ(EffectsOn(nullptr)[0]->GetLocation().x, 56);
    EXPECT_EQ(EffectsOn(nullptr)[0]->GetLocation().y, 80);
    Picture("guide-1");

    KeepInFront(WindowOf("maincontrol"));
    EXPECT_TRUE(WindowOf("maincontrol").isTopOfZOrder());
    Frames();
    EXPECT_TRUE(WindowOf("1guidedlg").isTopOfZOrder());
    // Run has to restore the order by itself, even when no time has passed, and not leave that to
    // the next frame.
    KeepInFront(WindowOf("maincontrol"));
    Guide().Run(0);
    EXPECT_TRUE(WindowOf("1guidedlg").isTopOfZOrder()) << "it would vanish for a frame";

    Tap(Head);
    EXPECT_EQ(Guide().GetCurGuideID(), 2);
    EXPECT_FALSE(IsShown("*guidedlg/text"));
    EXPECT_FALSE(WindowOf("topcontrol").isAlwaysOnTop()) << "it would lie over every popup";
    EXPECT_TRUE(WindowOf("setting").isAlwaysOnTop()) << "a popup would cover the window to press";

    Tap("setting/case/login1");
    EXPECT_TRUE(IsShown("3guidedlg/text"));
    EXPECT_EQ(EffectsOn(nullptr).size(), 1u);
    EXPECT_THAT(Reported(), ElementsAre(1, 2, 3));
    Picture("guide-3");
}

TEST_F(CNewRoleGuideManagerTest, AStepThatBeginsWithoutAConnectionIsDropped) {
    Tap(Head);
    Play("lose-connection\n until network");
    // The step becomes current at once, even without a connection, and is dropped in the frames
    // that follow. Hence the check of the id before they run.
    StartGuideStep(GuideCampaignPage, &WindowOf("maincontrol"), &WindowOf("maincontrol/ladder"));
    ASSERT_EQ(Guide().GetCurGuideID(), GuideCampaignPage);
    Frames(3);
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    EXPECT_TRUE(EffectsOn(nullptr).empty()) << "its ring would cover the box";
}

TEST_F(CNewRoleGuideManagerTest, MeetsAPlayerWhoOpensTheSettingsBeforeItSpeaks) {
    Enter("quick newcomer");
    ASSERT_EQ(Guide().GetCurGuideID(), 0);
    PlayAtOnce(std::string("tap ") + Head);
    Wait(1000);
    EXPECT_TRUE(IsShown("setting"));
    // Step 1 still begins although the settings are open already. The second tap on the picture
    // then leads to step 2 as usual.
    EXPECT_EQ(Guide().GetCurGuideID(), 1);
    Tap(Head);
    EXPECT_EQ(Guide().GetCurGuideID(), 2);
    Tap("setting/case/login1");
    EXPECT_EQ(Guide().GetCurGuideID(), 3);
}

TEST_F(CNewRoleGuideManagerTest, TheServerRemembersWhatWasShown) {
    // This tap begins step 2, so steps 1 and 2 are both reported. Entering under the same name
    // brings those reports back.
    Tap(Head);
    Enter("newcomer");
    Wait(1000);
    EXPECT_EQ(Guide().GetCurGuideID(), 3) << "its screen is there, that of the second has gone";
}

// The point 300, 400 lies outside the picture. Of the 60 touches in the loop the moves and drags
// do not count, and the 20 presses are just within the limit. The 21st press ends the step but is
// itself still swallowed, so the player does not hit a button with it; the next tap gets through.
TEST_F(CNewRoleGuideManagerTest, KeepsOtherTouchesAwayUntilThePlayerInsists) {
    for (const unsigned message :
         {Vendrake::INPUT_TOUCH_MOVED, Vendrake::INPUT_DRAG, Vendrake::INPUT_TOUCH_BEGAN})
        for (int time = 0; time < 20; ++time) EXPECT_TRUE(Guide().FilterTouch(message, 300, 400));
    EXPECT_EQ(Guide().GetCurGuideID(), 1);
    EXPECT_TRUE(Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 300, 400));
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    EXPECT_TRUE(EffectsOn(nullptr).empty());
    Tap(Plus);
    EXPECT_TRUE(IsShown("confirm2"));
}

// Step 1 takes 20 misses, as many as it bears, and then step 2 takes 20 of its own. If the count
// carried over, the first miss of step 2 would be the 21st and would end it.
TEST_F(CNewRoleGuideManagerTest, EachStepCountsItsOwnMisses) {
    GUI::Window* const plus = &WindowOf(Plus);
    for (const int step : {1, 2}) {
        if (step == 2) StartGuideStep(step, plus, plus);
        for (int miss = 0; miss < 20; ++miss)
            Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 300, 400);
        EXPECT_EQ(Guide().GetCurGuideID(), step);
    }
}

// The argument is not the step that ends. Passing the campaign page leaves the shown step alone,
// while passing GuideLeaveSettings ends it, though the shown step is GuideHead.
TEST_F(CNewRoleGuideManagerTest, AScreenEndsTheShownStepOnlyWhenItsOwnIsDue) {
    FinishGuideStepIfDue(GuideCampaignPage);
    EXPECT_EQ(Guide().GetCurGuideID(), GuideHead);
    FinishGuideStepIfDue(GuideLeaveSettings);
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
}

TEST_F(CNewRoleGuideManagerTest, TheRightTapCountsAfterSeveralWrongOnes) {
    for (int tap = 0; tap < 5; ++tap) Tap(Plus);
    EXPECT_FALSE(IsShown("confirm2"));
    Tap(Head);
    EXPECT_EQ(Guide().GetCurGuideID(), 2);
}

TEST_F(CNewRoleGuideManagerTest, AFingerThatOnlyEndsOnTheWindowDoesNotEndTheStep) {
    // The place of the press decides, so this touch counts for nothing although it ends on the
    // centre of the picture. The second touch begins there and moves by 2 and 1 pixels, which is
    // still a tap.
    Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 300, 400);
    Guide().FilterTouch(Vendrake::INPUT_TOUCH_ENDED, 56, 80);
    EXPECT_EQ(Guide().GetCurGuideID(), 1);
    Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 56, 80);
    Guide().FilterTouch(Vendrake::INPUT_TOUCH_ENDED, 58, 81);
    // The id falls to 0 and not to 2, because FilterTouch alone does not press the picture and so
    // the settings stay closed.
    EXPECT_EQ(Guide().GetCurGuideID(), 0) << "a tap does";
}

TEST_F(CNewRoleGuideManagerTest, AFingerThatWasDownBeforeAStepBeganDoesNotEndIt) {
    // The press belongs to step 1 and the release comes during step 2, which marks the same
    // window. If a step accepted a release without its own press, one tap could end two steps.
    Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 56, 80);
    Guide().FinishGuide();
    Guide().StartGuideOrg(2, &WindowOf("topcontrol"), &WindowOf(Head));
    Guide().FilterTouch(Vendrake::INPUT_TOUCH_ENDED, 56, 80);
    EXPECT_EQ(Guide().GetCurGuideID(), 2);
}

TEST_F(CNewRoleGuideManagerTest, AFingerThatSlipsTooFarForATapDoesNotEndTheStep) {
    // Both ends lie 16 by 10 pixels from the centre, on opposite sides. The finger thus covers 32
    // by 20 pixels, too far for a tap.
    Play("drag 40 70 72 90 0.3");
    EXPECT_FALSE(IsShown("setting"));
    EXPECT_EQ(Guide().GetCurGuideID(), 1);
    Touch(platform::Finger::Down, 40, 70);
    // Goes 60 pixels to the right and back to the start. Comparing the first point with the last
    // would give a distance of 0 and take this for a tap.
    for (const float x : {100, 40}) Touch(platform::Finger::Moved, x, 70);
    Touch(platform::Finger::Up, 40, 70);
    Wait(500);
    EXPECT_FALSE(IsShown("setting"));
    EXPECT_EQ(Guide().GetCurGuideID(), 1) << "though it comes back";
    Tap(Head);
    EXPECT_EQ(Guide().GetCurGuideID(), 2);
}

TEST_F(CNewRoleGuideManagerTest, AWindowHearsThatTheFingerLeavesIt) {
    // False lets a touch through to the windows. Once the press has gone through, the move and the
    // release must follow even outside the picture, or the window would not learn that the finger
    // has gone. A new press outside is held back again.
    EXPECT_FALSE(Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 56, 80));
    EXPECT_FALSE(Guide().FilterTouch(Vendrake::INPUT_TOUCH_MOVED, 300, 400));
    EXPECT_FALSE(Guide().FilterTouch(Vendrake::INPUT_TOUCH_ENDED, 300, 400));
    EXPECT_EQ(Guide().GetCurGuideID(), 1);
    EXPECT_TRUE(Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 300, 400));
}

TEST_F(CNewRoleGuideManagerTest, AStepWaitsForTheOneBeforeItAndForItsWindow) {
    GUI::Window* const plus = &WindowOf(Plus);
    // Step 5 does not replace step 1, since step 4 before it is still open. The request is not
    // kept for later either, as 5 is absent from the reports at the end.
    Guide().StartGuideOrg(5, plus, plus);
    EXPECT_EQ(Guide().GetCurGuideID(), 1);

    // Points step 4 at a button in a dialog that is not open yet. So step 3 overtakes it, though
    // it is asked for later, and step 4 begins when the dialog opens.
    Record(4).button = Record(4).usebutton = L"confirm2/queren";
    Guide().StartGuide(4);
    Guide().StartGuide(3);
    Frames(3);
    EXPECT_EQ(Guide().GetCurGuideID(), 1);
    Guide().FinishGuide();
    Frames();
    EXPECT_EQ(Guide().GetCurGuideID(), 3);
    Guide().FinishGuide();
    Frames();
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    Open<CConfirm2Dlg>();
    EXPECT_EQ(Guide().GetCurGuideID(), 4);
    EXPECT_THAT(Reported(), ElementsAre(1, 3, 4));
}

TEST_F(CNewRoleGuideManagerTest, AStepWhoseWindowGoesIsGivenUpAndStaysFinished) {
    Open<CConfirm2Dlg>();
    // Binds the step to a dialog that the test can close while the step is current.
    Guide().StartGuideOrg(2, &WindowOf("confirm2"), &WindowOf("confirm2/queren"));
    Frames();
    CConfirm2Dlg::CloseDialog();
    Frames();
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    EXPECT_FALSE(IsShown("*guidedlg"));
    EXPECT_TRUE(EffectsOn(nullptr).empty());

    Tap(Head);  // opens the settings, where step 2 usually begins
    // Step 2 was reported when it began, so giving it up does not bring it back at its usual
    // place.
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    EXPECT_THAT(Reported(), ElementsAre(1, 2));
}

// The level is written straight into the role, so it is the question itself that sends the report.
// Step 9 is still open at level 5 and counts as finished at level 6; the second call sends nothing
// more.
TEST_F(CNewRoleGuideManagerTest, StepsOfLowerLevelsAreReportedOnceAndNeverShown) {
    MainRole().GetRoleDetail().level = 5;
    EXPECT_FALSE(Guide().isGuideFinish(9));
    MainRole().GetRoleDetail().level = 6;
    EXPECT_TRUE(Guide().isGuideFinish(9));
    EXPECT_TRUE(Guide().isGuideFinish(9));
    EXPECT_THAT(Reported(), ElementsAre(1, 9));
}

TEST_F(CNewRoleGuideManagerTest, ANewListOfTheServerLeavesNothingOfTheOldSteps) {
    EXPECT_TRUE(WindowOf(Head).isGuidePending());
    SShowedBeginnerTips list;
    // Contains step 1, which is on the screen at this moment, and 7 without the steps just before
    // it. Text, ring and pending mark of the old step must all go, or the picture would not work
    // as an ordinary button again.
    list.guideIds = {1, 2, 7};
    Receive(list);
    EXPECT_FALSE(IsShown("*guidedlg"));
    EXPECT_TRUE(EffectsOn(nullptr).empty());
    EXPECT_FALSE(WindowOf(Head).isGuidePending());
    EXPECT_TRUE(Guide().isGuideFinish(7));
    Tap(Head);
    EXPECT_TRUE(IsShown("setting"));
}

TEST_F(CNewRoleGuideManagerTest, AScreenThatIsOpenedBeforeItsStepDoesNotCoverItsPopups) {
    Guide().FinishGuide();
    // The guide has not reached its step on this page. If the page were raised to the top anyway,
    // the popup that comes from using the item would lie beneath it and could not be closed.
    Open<CMainPackDlg>();
    Wait(1000);
    Tap("0mainpackitem/use");
    Tap("battlereward/sure");
    EXPECT_FALSE(IsShown("battlereward/sure"));
}

TEST_F(CNewRoleGuideManagerTest, ALostConnectionFreesTheScreen) {
    Play("lose-connection\nuntil network");
    EXPECT_FALSE(IsShown("*guidedlg"));
    EXPECT_FALSE(Guide().FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 320, 500));
}

// A lost connection closes the screen of the current step. So the guide goes on from a step that
// begins at the home screen.
TEST_F(CNewRoleGuideManagerTest, AfterALostConnectionItGoesOnFromTheHomeScreen) {
    // Pairs the first unreported step with the one at which the guide goes on. With due 7, steps 1
    // to 6 are reported and the guide goes back to 3; with due 8 it goes forward to 11 instead.
    const struct {
        int due;
        int resumed;
    } cases[] = {{2, 3},   {3, 3},   {7, 3},   {8, 11},  {10, 11}, {11, 11}, {12, 11}, {13, 13},
                 {16, 13}, {17, 18}, {19, 18}, {20, 22}, {23, 22}, {24, 25}, {26, 25}};
    int player = 0;
    for (const auto& [due, resumed] : cases) {
        SCOPED_TRACE(due);
        Enter("newcomer" + std::to_string(++player));
        for (int step = 1; step < due; ++step) Guide().SendGuideFinish(step);
        Reconnect();
        Wait(1000);
        EXPECT_EQ(Guide().GetCurGuideID(), resumed);
    }

    // Showing step 1 has already reported it, and yet it comes again. In the pair of 2 and 3 above
    // step 1 was finished, while here it was merely shown.
    Enter("newcomer0");
    Wait(1000);
    ASSERT_EQ(Guide().GetCurGuideID(), 1);
    Reconnect();
    Wait(1000);
    EXPECT_EQ(Guide().GetCurGuideID(), 1) << "nobody has followed it yet";
}

TEST_F(CNewRoleGuideManagerTest, LeadsOnWhoeverInvitesNobody) {
    for (const bool closesTheGame : {false, true}) {
        const std::string player = closesTheGame ? "sleepy newcomer" : "shy newcomer";
        Enter(player);
        Wait(1000);
        for (int step = 1; step < GuideAddFriend; ++step) Guide().SendGuideFinish(step);
        // The offer of a stranger begins GuideAddFriend. The player then ignores it, either by
        // closing the window or, in the second round, by entering again while it is open.
        helper::msg::SGetHelperInfo stranger;
        stranger.heroId = 9106;
        Receive(stranger);
        ASSERT_EQ(Guide().GetCurGuideID(), GuideAddFriend);
        if (closesTheGame) Enter(player);
        // The bound keeps the test from running forever if a window does not close.
        for (int tap = 0; tap < 20 && IsShown("battlereward/close1"); ++tap)
            Tap("battlereward/close1");
        Wait(1000);
        EXPECT_EQ(Guide().GetCurGuideID(), GuideRecruitPage) << player;
    }
}

TEST_F(CNewRoleGuideManagerTest, LeadsOnWhoeverHasDrawnAndPlacedTheNewHeroAlready) {
    constexpr int SilverDraw = 2;
    for (int step = 1; step < GuideDraw; ++step) Guide().SendGuideFinish(step);
    // Draws without the market page, so the guide has not led the player there when the page opens
    // later. The hero's card that follows has to be closed before the next tap.
    CSolderGetDlg::RequestDraw(SilverDraw);
    Wait(2000);
    CHeroInfoDlg::CloseDialog();
    Tap("maincontrol/market");
    Wait(MillisecondsToSlideIn);
    EXPECT_EQ(Guide().GetCurGuideID(), GuideLineupPage);

    Troop place;
    // The hero drawn last stands at the end of the list. With it placed, the lineup page has
    // nothing left to ask for, and the guide goes on to the home page.
    place.heroKey = Role().role.heroes.back().heroKey;
    Role().role.troops.push_back(place);
    refreshTroops(Role());
    Tap("maincontrol/zhenxing");
    Wait(MillisecondsToSlideIn);
    EXPECT_EQ(Guide().GetCurGuideID(), GuideHomePage);
}

TEST_F(CNewRoleGuideManagerTest, LeadsOnWhoeverHasUsedTheItemsAndClaimedThePresentAlready) {
    // Step 1 would hold back the following taps, which claim the present ahead of its step.
    Guide().ClearCurGuide();
    Tap("maininterface/wodezhenrong/xinlu");
    Tap("0newrolerewarditem/buy");
    Tap("battlereward/sure");
    for (int step = 1; step < GuideUseItem; ++step) Guide().SendGuideFinish(step);
    // Takes the whole count of each stack, so that GuideUseItem has nothing left to point at. The
    // frames afterwards let the game hear of it before the page opens.
    for (const CItem* item : MainRole().GetItemsByBag(BagTypes::Items))
        server::takeItem(Role(), BagTypes::Items, item->m_nKey, item->m_nNum);
    Frames();
    Open<CMainPackDlg>();
    Wait(MillisecondsToSlideIn);
    EXPECT_EQ(Guide().GetCurGuideID(), GuideHomePageAgain);

    Tap("maincontrol/home");
    Wait(MillisecondsToSlideIn);
    EXPECT_EQ(Guide().GetCurGuideID(), GuideRewards);
    Tap("maininterface/wodezhenrong/xinlu");
    Wait(MillisecondsToSlideIn);
    EXPECT_EQ(Guide().GetCurGuideID(), GuideCampaignPageAgain);
}

TEST_F(CNewRoleGuideManagerTest, LeadsOnFromTheHomeScreenWhoeverWasAheadOfIt) {
    const struct {
        int last;
        int next;
    } cases[] = {{GuideVictory, GuideRecruitPage},
                 {GuideUseItem, GuideRewards},
                 {GuideClaim, GuideCampaignPageAgain}};
    for (const auto& [last, next] : cases) {
        Enter("newcomer" + std::to_string(last));
        // There is no wait after Enter, so these reports are in before the home screen looks for
        // its step. The next step need not be the following number, since some steps are passed
        // over.
        for (int step = 1; step <= last; ++step) Guide().SendGuideFinish(step);
        Wait(1000);
        EXPECT_EQ(Guide().GetCurGuideID(), next);
    }
}

TEST_F(CNewRoleGuideManagerTest, WaitsAtHomeForTheNoticeOfALevelAndTheHelperAfterIt) {
    // With the value 5 an offer of a helper is still to come after the notice, and the guide waits
    // for it. With 0 none is due, and it goes straight on.
    for (const auto& [helperValue, next] : {std::pair(5, GuideAddFriend), {0, GuideRecruitPage}}) {
        Enter("promoted newcomer" + std::to_string(helperValue));
        Wait(1000);
        Guide().ClearCurGuide();
        for (int step = 1; step <= GuideVictory; ++step) Guide().SendGuideFinish(step);
        fight::msg::SSendBattleScript script;
        script.result.helperValue = helperValue;
        Receive(script);
        CBattleManager::GetInstance()->OnBattleEnd();
        CBattleFailResultDlg::CloseDialog();
        Tap("maincontrol/zhenxing");
        // Raises the notice of the new level while the player is on another page. Back at home the
        // guide must stay silent until that notice is confirmed.
        MainRole().m_nNewLevel = 2;
        MainRole().onPlayLevelUpEffect();
        Tap("maincontrol/home");
        Wait(3000);
        EXPECT_EQ(Guide().GetCurGuideID(), 0);
        // Holding the answers keeps the server from sending an offer of its own, so the stranger
        // comes exactly when Receive is called.
        SetAnswers(Answers::Held);
        Tap("confirm2/queren");
        if (helperValue > 0) {
            helper::msg::SGetHelperInfo stranger;
            stranger.heroId = 9106;
            Receive(stranger);
        }
        EXPECT_EQ(Guide().GetCurGuideID(), next);
        SetAnswers(Answers::On);
    }
}

TEST_F(CNewRoleGuideManagerTest, PointsAtTheCardOfAnItemThatComesAtHome) {
    for (const int delay : {200, 1000}) {  // while the home screen slides in, and afterwards
        Enter("hasty newcomer" + std::to_string(delay));
        for (int step = 1; step < GuideUseItem; ++step) Guide().SendGuideFinish(step);
        Open<CMainPackDlg>();
        Wait(MillisecondsToSlideIn);
        // The answer to using the item is held until the player is at home, so that the card comes
        // up there and not on the pack page.
        SetAnswers(Answers::Held);
        PlayAtOnce("tap 0mainpackitem/use\nwait 60\ntap 50 922");
        Wait(delay);
        ASSERT_TRUE(IsShown("maininterface"));
        SetAnswers(Answers::On);
        Wait(1000);
        EXPECT_EQ(Guide().GetCurGuideID(), GuideItemCard) << delay;
    }
}

TEST_F(CNewRoleGuideManagerTest, ACardThatComesDuringAStepCanBeClosed) {
    const CItem& bundle = *MainRole().GetItemsByBag(BagTypes::Items).front();
    item::SShowAddItem gains;
    gains.items = {{bundle.m_nKey, static_cast<int16_t>(bundle.m_nID), 1}};
    Receive(gains);
    // Step 1 is still current and keeps other touches away, but the card has to accept its own
    // button, or the player would be stuck behind it.
    Tap("battlereward/sure");
    EXPECT_FALSE(IsShown("battlereward/sure"));
}

TEST_F(CNewRoleGuideManagerTest, EachStepOfTheDemoShowsItsTextAndAStepWithoutOneEnds) {
    GUI::Window* const plus = &WindowOf(Plus);
    // StartGuideOrg wants the step before to be finished. Marking step 2 lets the loop begin with
    // 3, and each round then prepares the next.
    Guide().SetGuideState(2, true);
    Record(26).text = L"<T t=\"Well done\"/>";
    for (int step = 3; step <= 26; ++step) {
        Guide().StartGuideOrg(step, plus, plus);
        const GUI::Vector2 middle = plus->getUnclippedOuterRect().getCentre();
        EXPECT_EQ(EffectsOn(nullptr).at(0)->GetLocation().x, int(middle.d_x)) << step;
        EXPECT_EQ(EffectsOn(nullptr).at(0)->GetLocation().y, int(middle.d_y)) << step;
        Frames();
        // Exactly one text may be found. A second one would mean that the dialog of the previous
        // step was left open.
        EXPECT_THAT(TextsOf("*guidedlg/text"), ElementsAre(testing::Not(""))) << step;
    }
    EXPECT_THAT(TextsOf("*guidedlg/text"), ElementsAre("Well done"));
    Guide().FinishGuide();
    Record(30002).text.clear();
    Guide().StartGuide(30002, plus, plus);
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    EXPECT_FALSE(IsShown("*guidedlg"));
}

TEST_F(CNewRoleGuideManagerTest, AStepOnALinkTakesOnlyTheLinkAndIsNotReportedAsAnother) {
    GUI::RichEditbox& box = TextWithLink();
    Guide().StartGuide(30001, &box, &box);
    Frames();
    const GUI::Rect link = Guide().GetClickRect(30001);
    // The word before the link pushes its left edge to the right, and a width of about 50 covers
    // the link alone instead of the whole box.
    EXPECT_GT(link.d_left, box.GetScreenPos().d_x + 20);
    EXPECT_NEAR(link.getWidth(), 50, 15);
    EXPECT_TRUE(Guide().isGuideFinish(30001));
    EXPECT_THAT(Reported(), ElementsAre(1));
}

TEST_F(CNewRoleGuideManagerTest, SomeStepsKeepTheirWindowsOrNeedNone) {
    GUI::Window* const plus = &WindowOf(Plus);
    Guide().FinishGuide();
    // A hidden window keeps the step waiting; it begins once the window is shown.
    plus->hide();
    Guide().StartGuide(30002, plus, plus);
    EXPECT_EQ(Guide().GetCurGuideID(), 0);
    plus->show();
    Frames();
    EXPECT_EQ(Guide().GetGuideIDByHighLightWnd(plus), 30002);
    // Moves the button and returns how far the ring went with it, after two frames in which the
    // guide can follow.
    const auto ringMovesBy = [&](float distance) {
        const int before = EffectsOn(nullptr).at(0)->GetLocation().x;
        plus->setXPosition(plus->getXPosition() + GUI::UDim(0, distance));
        Frames(2);
        return EffectsOn(nullptr).at(0)->GetLocation().x - before;
    };
    EXPECT_EQ(ringMovesBy(-40), -40);

    // These steps leave the ring where it began, and hiding the window does not end them. The call
    // of show undoes the hiding of the round before.
    for (const int step : {30004, 30008}) {
        Guide().FinishGuide();
        plus->show();
        Guide().StartGuide(step, plus, plus);
        EXPECT_EQ(ringMovesBy(40), 0);
        plus->hide();
        Frames(2);
        EXPECT_EQ(Guide().GetCurGuideID(), step);
    }
}

TEST_F(CNewRoleGuideManagerTest, AHintRunsRoundItsWindowUntilThatIsPressed) {
    Guide().FinishGuide();
    Record(5).screen = 0;
    Record(5).usebutton = L"topcontrol/di/addti";  // a window of 48 x 48 pixels
    Guide().StartGuide(5);
    GUI::Window* const plus = &WindowOf(Plus);
    ASSERT_EQ(EffectsOn(plus).size(), 1u);
    EXPECT_TRUE(plus->isGuidePending()) << "some windows report a press only then";
    const auto [left, top] = plus->GetScreenPos();
    // The effect runs clockwise from the upper left corner at 80 pixels a second, so each half
    // second adds 40. After 80 pixels it has passed the upper edge of 48 and gone 32 down the
    // right one. After 200 it has finished the round of 192 and stands 8 pixels into the next.
    for (const auto& [x, y] : {std::pair(40, 0), {48, 32}, {24, 48}, {0, 32}, {8, 0}}) {
        Guide().Run(0.5F);
        EXPECT_EQ(EffectsOn(plus)[0]->GetLocation().x, left + x);
        EXPECT_EQ(EffectsOn(plus)[0]->GetLocation().y, top + y);
    }
    Tap(Plus);
    EXPECT_TRUE(EffectsOn(plus).empty());
    EXPECT_TRUE(IsShown("confirm2"));
    EXPECT_THAT(Reported(), ElementsAre(1, 5));
}

TEST_F(CNewRoleGuideManagerTest, AHintOnALinkGoesWithItsWindow) {
    Guide().FinishGuide();
    Record(30019).usebutton = L"topcontrol/di/addti";
    Guide().StartGuide(30019);
    EXPECT_TRUE(EffectsOn(&WindowOf(Plus)).empty()) << "it has no link";

    GUI::RichEditbox& box = TextWithLink();
    Record(30019).usebutton = L"confirm2/case/text";
    Guide().StartGuide(30019);
    EXPECT_NEAR(Guide().GetHighLightRectByWnd(&box).getWidth(), 50, 15);
    CConfirm2Dlg::CloseDialog();
    Frames(3);
    // The box went with its dialog, so the check uses the number of the step and not the
    // reference. An empty rectangle shows that the hint has let go of the window.
    EXPECT_EQ(Guide().GetHighLightRect(30019).getWidth(), 0);
}

}  // namespace
