/*
 * Checks the notice of a new level and the guide that points to what the level unlocks. The level
 * is kept in m_nNewLevel and an event announces it. The notice then opens at once or waits until a
 * battle, a story or the choice of a helper is out of the way. A level whose record has a caption
 * also gets the guide, which swallows taps beside a rectangle until the player follows it or
 * insists. Most tests raise the event by hand through Reach, without the effect that comes first
 * in play.
 */
#include "game/home/CLevelUpDlg.h"

#include "config/attr.h"
#include "engine/core/EngineInput.h"
#include "engine/effects/IEffect.h"
#include "game/events/CEventDlg.h"
#include "game/events/CTimetaskDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CLevelUpGuideDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CBattleFailResultDlg.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "game/stages/CJuqingDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "game/stages/StageParts.h"
#include "protocols/Attr.h"
#include "protocols/Fight.h"
#include "protocols/Helper.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/IsOpen.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

constexpr const char* GoButton = "confirm2/case/text/go";
// The record of this level has a caption and a destination, so it brings up both the button and
// the guide. Tests that need another destination alter this record.
constexpr int BloodBattleLevel = 8;

class CLevelUpDlgTest : public ScreenTest, protected AlteredRecords {
protected:
    CLevelUpDlgTest() { Enter("veteran"); }

    // Stores the level before raising the event, because the notice takes the level from the role.
    // The frames let the notice open where nothing holds it back. The level of the role itself
    // stays as it was.
    void Reach(int level) {
        MainRole().m_nNewLevel = level;
        MainRole().m_eventLevelUpShown.Bingo();
        Frames(3);
    }
    // Null while no guide is open, so tests use it as a condition too.
    static CLevelUpGuideDlg* Guide() { return CLevelUpGuideDlg::m_sSingletonDlg; }
    // Counts the effects that belong to no window. Both the ring of the guide and the effect of a
    // new level are found among them.
    static size_t Rings() {
        return CGameUImanager::GetInstance()->getUIEffectsByWindow(nullptr).size();
    }
};

TEST_F(CLevelUpDlgTest, FollowsTheEffectAndHasNoWayToShowOnAPlainLevel) {
    // Level 30 needs 16000 points, so this gives exactly level 31, whose record names nothing new.
    server::giveExperience(Role(), 16000);
    Frames(3);
    MainRole().onPlayLevelUpEffect();
    Play("expect confirm2/case/text You have reached level 31.");
    // The level is cleared once the notice has taken it, so the same level is not announced twice.
    EXPECT_EQ(MainRole().m_nNewLevel, 0);
    EXPECT_FALSE(IsShown(GoButton));
    EXPECT_FALSE(Guide());
    ForgetSent();
    Tap("confirm2/queren");
    EXPECT_FALSE(IsShown("confirm2"));
    EXPECT_TRUE(SentTypes().empty()) << "there was no helper";
}

TEST_F(CLevelUpDlgTest, TheEffectOfASecondLevelReplacesTheFirstAndCanBeStopped) {
    // Other effects may be running already, so the test compares with the count before instead of
    // a fixed number.
    const size_t before = Rings();
    MainRole().onPlayLevelUpEffect();
    MainRole().onPlayLevelUpEffect();
    EXPECT_EQ(Rings(), before + 1);
    MainRole().StopLevelUpEffect();
    EXPECT_EQ(Rings(), before);
}

TEST_F(CLevelUpDlgTest, TheGuideLetsOnlyTheWayToWhatIsNewBeTapped) {
    Reach(BloodBattleLevel);
    Wait(1000);
    Picture("levelup");
    EXPECT_EQ(
        WindowOf(GoButton).getText(),
        GUI::String(attr::GetclevelconfigTableInstance().getRecorder(BloodBattleLevel).buttontext));
    EXPECT_FALSE(IsShown("confirm2/queren"));
    EXPECT_EQ(TextOf("juqing/text"), "恭喜您升级了，解锁的新的功能，快去看看吧！\n");
    for (const char* adviser : {"juqing/head", "confirm2/case/pic"})
        EXPECT_EQ(PropertyOf(adviser, "Image"), "set:zuozhe image:1") << "the camp's adviser";
    // Puts another window over the guide. It has to return to the top within the next frame, or
    // taps would pass it by.
    KeepInFront(WindowOf("maincontrol"));
    Frames();
    EXPECT_TRUE(Guide()->GetWindow()->isTopOfZOrder());
    // x = 300 lies left of the guide's rectangle, which begins at 460, so the tap must not reach
    // the windows below.
    Play("tap 300 575");
    EXPECT_TRUE(IsShown("confirm2"));
    ASSERT_EQ(Rings(), 1u);
    const auto* const ring = CGameUImanager::GetInstance()->getUIEffectsByWindow(nullptr)[0];
    // The ring sits in the middle of the rectangle: (460 + 600) / 2 = 530 and (550 + 600) / 2 =
    // 575.
    EXPECT_EQ(ring->GetLocation().x, 530);
    EXPECT_EQ(ring->GetLocation().y, 575);

    SetAnswers(Answers::Off);
    // The tap is played without the frames that usually follow, to catch the moment when the guide
    // has gone but the notice has not.
    PlayAtOnce(std::string("tap ") + GoButton);
    EXPECT_FALSE(IsShown("confirm2/queren")) << "it would only flash";
    Wait(400);
    EXPECT_EQ(Sent<fight::msg::CEnterBloodBattle>().size(), 1u);
    EXPECT_EQ(PropertyOf("maincontrol/home", "Selected"), "False");
    EXPECT_FALSE(Guide());
    EXPECT_EQ(Rings(), 0u);
}

TEST_F(CLevelUpDlgTest, TheGuideGivesWayAtTheEleventhPressBesideItsRectangle) {
    Reach(BloodBattleLevel);
    EXPECT_TRUE(CLevelUpGuideDlg::isClickRect(460, 550));
    EXPECT_TRUE(CLevelUpGuideDlg::isClickRect(600, 600));
    // x = 459 is one point outside. Ten moves and then ten presses there are all swallowed. Only
    // presses count, or the guide would already give way during the second round.
    for (const unsigned message : {Vendrake::INPUT_TOUCH_MOVED, Vendrake::INPUT_TOUCH_BEGAN})
        for (int time = 0; time < 10; ++time) EXPECT_TRUE(Guide()->FilterTouch(message, 459, 575));
    // A move is swallowed inside the rectangle too, and it must not start the count again.
    EXPECT_TRUE(Guide()->FilterTouch(Vendrake::INPUT_TOUCH_MOVED, 500, 575));
    // The eleventh press closes the guide and is let through. Returning false passes it on to the
    // windows below.
    EXPECT_FALSE(Guide()->FilterTouch(Vendrake::INPUT_TOUCH_BEGAN, 459, 575));
    EXPECT_FALSE(Guide());
    Wait(1000);
    // Without the guide the player needs another way out, so the plain button comes back.
    EXPECT_TRUE(IsShown("confirm2/queren"));
}

TEST_F(CLevelUpDlgTest, LeadsToTheScreenThatTheLevelNames) {
    const struct {
        const wchar_t* number;
        bool (*isOpen)();
        // Tells whether the screen shows the status bar. The bar is hidden before each tap, so
        // where it is seen the destination has brought it back.
        bool hasStatusBar = true;
    } destinations[] = {{L"1", IsOpen<CMyBattleHerosDlg>, false},
                        {L"2", IsOpen<CEquipDlg>},
                        {L"3", IsOpen<CTiantiDlg>},
                        {L"4", IsOpen<CEventDlg>},
                        {L"5", IsOpen<CHeroDlg>},
                        {L"6", IsOpen<CEquipDlg>},
                        {L"7", IsOpen<CTimetaskDlg>},
                        {L"9", IsOpen<CZhenyingFightDlg>, false},
                        {L"10", IsOpen<CZhanmoDlg>},
                        {L"11", IsOpen<CFragmentDlg>},
                        {L"12", IsOpen<CTeamOperDlg>},
                        {L"13", IsOpen<CTanxianDlg>},
                        {L"14", IsOpen<CLevelUpDlg>, false}};
    for (const auto& destination : destinations) {
        // The destination is a number kept as text in the level's record, so one level can stand
        // in for all of them.
        Alter(attr::GetclevelconfigTableInstance(), BloodBattleLevel).layout = destination.number;
        Reach(BloodBattleLevel);
        ShowStatusBar(false);
        Tap(GoButton);
        EXPECT_TRUE(destination.isOpen()) << destination.number;
        EXPECT_EQ(IsShown("topcontrol/base"), destination.hasStatusBar) << destination.number;
    }
}

TEST_F(CLevelUpDlgTest, WhatIsStillLockedSaysSo) {
    // The role is at level 1 while the notice speaks of level 8, so the destinations named here
    // are still locked and answer with a tip.
    MainRole().GetRoleDetail().level = 1;
    for (const auto& [number, message] : {std::pair(L"9", 383), {L"10", 436}, {L"11", 435}}) {
        Alter(attr::GetclevelconfigTableInstance(), BloodBattleLevel).layout = number;
        Reach(BloodBattleLevel);
        Tap(GoButton);
        EXPECT_EQ(LastTip(), MessageText(message));
        Wait(5000);
    }
}

TEST_F(CLevelUpDlgTest, ACaptionWithoutADestinationShowsTheGuideButNoButton) {
    // The guide depends on the caption and the button on the destination, and only the latter is
    // removed here.
    Alter(attr::GetclevelconfigTableInstance(), BloodBattleLevel).layout.clear();
    Reach(BloodBattleLevel);
    EXPECT_FALSE(IsShown(GoButton));
    EXPECT_TRUE(Guide());
}

TEST_F(CLevelUpDlgTest, ComesInFrontOfWhatThePlayerHasOpenedMeanwhile) {
    // What this opens lies on the screen before the notice comes. The tap works only if the notice
    // is in front of it.
    PrepareStageBattle(1041);
    Frames(3);
    Reach(31);
    Tap("confirm2/queren");
    EXPECT_FALSE(IsShown("confirm2"));
}

TEST_F(CLevelUpDlgTest, AsksForNoHelperOnceTheNextOneIsToBeChosen) {
    fight::msg::SSendBattleScript script;
    // The battle has a helper, which could make the closing notice ask for information about them.
    // With the next battle already being prepared, that request must not go out.
    script.result.helperValue = 5;
    Receive(script);
    CBattleManager::GetInstance()->OnBattleEnd();
    // The result of the battle has to be closed, because the choice of the next helper follows
    // from here.
    CBattleFailResultDlg::CloseDialog();
    PrepareStageBattle(1041);
    Frames(3);
    Reach(31);
    Tap("confirm2/queren");
    EXPECT_TRUE(CBattleFriendChooseDlg::m_sSingletonDlg);
    EXPECT_TRUE(Sent<helper::msg::CGetHelperInfo>().empty());
}

TEST_F(CLevelUpDlgTest, WaitsForTheEndOfAStoryAndComesInFrontOfWhatFollows) {
    MainRole().m_nLastBattleId = 1041;
    // The story runs before the battle of this stage, and its last page leads on to the choice of
    // a helper.
    Show(&CJuqingDlg::onInitDataWithRecord, 1041);
    Reach(BloodBattleLevel);
    EXPECT_FALSE(Guide()) << "it would swallow the taps";
    // The answer with the helpers is held back, which stretches the moment between the end of the
    // story and the opening of the choice.
    SetAnswers(Answers::Held);
    while (CJuqingDlg::m_sSingletonDlg) CJuqingDlg::m_sSingletonDlg->onMouseUpJuqing();
    Frames(3);
    EXPECT_FALSE(Guide()) << "the helpers are still on their way";
    // Now the held answer arrives. The choice opens first and the notice comes in front of it.
    SetAnswers(Answers::On);
    Frames(3);
    EXPECT_TRUE(CBattleFriendChooseDlg::m_sSingletonDlg);
    EXPECT_TRUE(Guide());
    Tap(GoButton);
    EXPECT_FALSE(Guide());
}

TEST_F(CLevelUpDlgTest, WaitsForTheEndOfABattle) {
    // Reach is not used here, because the notice must be absent directly after the event and come
    // only when the state has changed back.
    GetGameApplication()->SetGameState(CGameApplication::StateBattle);
    MainRole().m_nNewLevel = 31;
    MainRole().m_eventLevelUpShown.Bingo();
    EXPECT_FALSE(CLevelUpDlg::m_sSingletonDlg);
    GetGameApplication()->SetGameState(CGameApplication::StateWorld);
    Frames(3);
    EXPECT_TRUE(CLevelUpDlg::m_sSingletonDlg);
}

TEST_F(CLevelUpDlgTest, StaysWhenThePlayerHasJustTappedForAnotherPage) {
    // The tap is played without waiting, so the other page is still on its way when the level is
    // announced. Its opening must not close the notice.
    PlayAtOnce("tap maincontrol/zhenxing");
    Reach(31);
    Wait(1000);
    EXPECT_TRUE(CMyBattleHerosDlg::m_sSingletonDlg);
    EXPECT_TRUE(CLevelUpDlg::m_sSingletonDlg);
}

TEST_F(CLevelUpDlgTest, AnotherRoleHearsNothingOfIt) {
    GetGameApplication()->SetGameState(CGameApplication::StateBattle);
    MainRole().m_nNewLevel = 31;
    MainRole().m_eventLevelUpShown.Bingo();
    // The notice was still waiting for the battle to end when the role changed. The stored level
    // belongs to the former role and must go with it.
    Enter("master");
    Frames(3);
    EXPECT_FALSE(CLevelUpDlg::m_sSingletonDlg);
}

TEST_F(CLevelUpDlgTest, DoesNotLieOverTheBoxOfALostConnection) {
    Play("lose-connection\n until network");
    Reach(BloodBattleLevel);
    // Neither the notice nor the guide's ring may cover the box that offers to connect again.
    EXPECT_EQ(Rings(), 0u);
    Reconnect();
    // The announcement is dropped and not kept for later: it does not come up after the connection
    // is back either.
    EXPECT_FALSE(CLevelUpDlg::m_sSingletonDlg);
}

TEST_F(CLevelUpDlgTest, DoesNotLieOverTheChoiceOfARole) {
    Enter("captain");
    Play("lose-connection\n until network");
    // After this login the player is choosing a role, so no role is in play that the level could
    // belong to.
    LogInAgain();
    Reach(BloodBattleLevel);
    EXPECT_TRUE(IsShown("rolechoose"));
    EXPECT_FALSE(CLevelUpDlg::m_sSingletonDlg);
}

TEST_F(CLevelUpDlgTest, TheGuideGoesWithTheNotice) {
    Reach(BloodBattleLevel);
    ASSERT_TRUE(Guide());
    // Closes the notice directly and not by its button, so the guide must follow on every way of
    // closing.
    CLevelUpDlg::CloseDialog();
    EXPECT_FALSE(Guide());
}

TEST_F(CLevelUpDlgTest, StaysInFrontOfAPurchaseBoxWhoseWindowsHaveItsNames) {
    // The purchase box comes after the notice in the first round and before it in the second. In
    // both orders the notice must be the one in front.
    for (const bool isFirst : {true, false}) {
        if (!isFirst) Receive(attr::SYuanbaoNotEnough());
        Reach(31);
        if (isFirst) Receive(attr::SYuanbaoNotEnough());
        // Both boxes use the same window names, so the tests tap by caption. OK has to reach the
        // notice, and Cancel then finds the purchase box still open.
        Play("tap-text OK");
        EXPECT_FALSE(CLevelUpDlg::m_sSingletonDlg);
        EXPECT_TRUE(CConfirm2Dlg::m_sSingletonDlg);
        Play("tap-text Cancel");
        EXPECT_FALSE(CConfirm2Dlg::m_sSingletonDlg);
    }
}

}  // namespace
