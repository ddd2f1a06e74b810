// The dialogs after a battle, and what can happen on the way to them.
#include "game/stages/CBattleResultDlg.h"

#include "config/item.h"
#include "config/Numbers.h"
#include "demo/server/Fight.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/CBattleManager.h"
#include "game/shell/CGameApplication.h"
#include "game/stages/CBattleFailResultDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/Image.h"
#include "protocols/CampWar.h"
#include "protocols/Helper.h"
#include "tests/game/ScreenTest.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

using Script = fight::msg::SSendBattleScript;

constexpr int Fragment = 4151;
constexpr const char* AdviceButton = "battlereward2/case/case4/back1/button";

class CBattleResultDlgTest : public ScreenTest {
protected:
    void SetUp() override { Enter(); }

    // Runs a battle on the demo server to get a script that can be played, then replaces its
    // result with an empty one that has only the outcome. Fields that a test does not set
    // therefore keep their defaults, and the outcome need not agree with the fight on the screen.
    // A positive outcome opens the dialog of a victory, a negative one that of a defeat.
    Script Battle(int outcome) {
        const server::Battle battle{server::sideOf(Role()), server::npcWaves(11011, 5, 1, 3)};
        Script script = server::runBattle(battle, World().dice).script;
        script.result = {};
        script.result.outcome = int8_t(outcome);
        return script;
    }

    static bool InBattle() {
        return GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
    }

    // Ends the battle through its manager instead of the button, and lets frames pass so that the
    // result can open. A failed ASSERT leaves only this method, and the test goes on after it.
    void Skip() {
        ASSERT_TRUE(InBattle());
        CBattleManager::GetInstance()->OnBattleEnd();
        Frames();
    }

    // Skips the battle with the button, and goes on at once with lines of a play script.
    void SkipAndTap(const Script& script, const std::string& taps) {
        Receive(script);
        // The press at 320 915 is the one on the skip button. The further taps belong to the same
        // script, so that their distance from that press is set by the waits alone.
        PlayAtOnce("wait 3000\n tap 320 400\n wait 1000\n hold 320 915 0.04\n" + taps +
                   "wait 1000\n");
    }

    // Lets the battle run to its own end. The bound on the loop turns a battle that never ends
    // into a failure instead of a hang, and the last call of Frames gives the result time to open.
    void WatchToTheEnd() {
        ASSERT_TRUE(InBattle());
        for (int frame = 0; frame < 5000 && InBattle(); ++frame) Frames();
        ASSERT_FALSE(InBattle());
        Frames();
    }

    void Fight(const Script& script) {
        Receive(script);
        Skip();
    }

    // Shows a defeat with this advice, which the dialog draws by lot.
    void Advise(const std::string& advice) {
        // With even rolls the rarest advice comes up about 3 times in 10, so missing it 200 times
        // has a chance of about 0.7^200, or 1e-31. An advice that the player cannot get, such as
        // cultivating without pills, ends in the failure below.
        constexpr int MostDraws = 200;
        for (int draw = 0; draw < MostDraws; ++draw) {
            CBattleFailResultDlg::CloseDialog();
            Show(&CBattleFailResultDlg::Init, fight::BattleResult(), 0);
            Frames();
            if (TextOf(AdviceButton) == advice) return;
        }
        FAIL() << advice;
    }
};

TEST_F(CBattleResultDlgTest, ShowsEachVictoryAnewInTheSameDialog) {
    Script bare = Battle(1);
    bare.result.stars = 1;
    // The kind of battle changes the label at num312: a campaign shows message 377, while the next
    // battle, which leaves the kind alone, shows Points.
    bare.battleKind = fight::BattleType::Campaign;
    Fight(bare);
    EXPECT_EQ(TextsOf("battlereward/case/case3/star*").size(), 1U);
    EXPECT_EQ(TextOf("*/case3/num"), "1");
    EXPECT_FALSE(IsShown("battlereward/case/item"));
    EXPECT_FALSE(IsShown("battlereward/case/itemname"));
    EXPECT_TRUE(IsShown("battlereward/case/nothing"));
    EXPECT_EQ(TextOf("*/num312"), MessageText(377));

    // The second result differs from the first in each field that is checked, so a leftover from
    // the first victory would show: three stars after one, and a prize after none.
    Script rich = Battle(2);
    rich.result.stars = 3;
    rich.result.money = 1200;
    rich.result.reward = 35;
    rich.result.itemId = Fragment;
    rich.result.itemKey = server::giveItem(Role(), Fragment).itemKey;
    Fight(rich);
    EXPECT_EQ(TextsOf("battlereward/case/case3/star*").size(), 3U);
    EXPECT_EQ(TextOf("*/case3/num"), "2");
    EXPECT_EQ(TextOf("*/case3/money"), "1200");
    EXPECT_EQ(TextOf("*/case3/reward"), "35");
    EXPECT_EQ(TextOf("*/num312"), "Points");
    EXPECT_FALSE(IsShown("battlereward/case/nothing"));
    const auto& prize = item::GetcitemattrTableInstance().getRecorder(Fragment);
    EXPECT_EQ(TextOf("battlereward/case/itemname"), ws2s(prize.name));
    EXPECT_EQ(CellOf("battlereward/case/item").GetImage()->getName(), std::to_string(prize.icon));
    EXPECT_TRUE(std::isdigit(TextOf("battlereward/case/itemdescribe").at(0))) << "pieces needed";
    constexpr int OnItsWay = 30'000;
    // The player has no item with this key, as when the result arrives before the item does. The
    // number of pieces must then still be found, from the item's id.
    rich.result.itemKey = OnItsWay;
    Fight(rich);
    EXPECT_TRUE(std::isdigit(TextOf("battlereward/case/itemdescribe").at(0)));

    rich.result.itemNum = 7;
    // The cell is looked up once and read after each of the next fights. That works only because
    // the dialog is kept and filled anew.
    const auto& cell = CellOf("battlereward/case/item");
    // The key also decides whether the amount is drawn in the corner: with 0 the cell shows 7,
    // with -1 it shows no number although itemNum is still 7.
    for (const int key : {0, -1}) {
        rich.result.itemKey = key;
        Fight(rich);
        const GUI::CellTextUnit* const count = cell.GetTextUnit(GUI::ItemCellTextBottomRight);
        EXPECT_EQ(count ? count->text : "", key < 0 ? "" : "7") << key;
    }

    // This button plays the same battle again, so Skip finds one running and the same prize has to
    // come back.
    Tap("battlereward/sure1");
    Skip();
    EXPECT_TRUE(IsShown("battlereward/case/item"));
}

TEST_F(CBattleResultDlgTest, AsksAboutTheHelperUnlessALevelIsWaiting) {
    SetAnswers(Answers::Off);
    Script script = Battle(1);
    script.result.helperValue = 5;
    // With 0 no new level waits and closing the result asks for the helper once. With 31 the
    // notice of the level comes first, and no request may go out.
    for (const int newLevel : {0, 31}) {
        ForgetSent();
        MainRole().m_nNewLevel = newLevel;
        Fight(script);
        Tap("battlereward/sure");
        EXPECT_FALSE(IsShown("battlereward"));
        EXPECT_EQ(Sent<helper::msg::CGetHelperInfo>().size(), newLevel ? 0U : 1U);
    }
}

TEST_F(CBattleResultDlgTest, AVictoryAndADefeatTakeEachOthersPlace) {
    for (const int outcome : {-2, 1, -3}) {
        Script script = Battle(outcome);
        // Each turn has figures of its own: -2 gives 702 and 48, 1 gives 699 and 51, and -3 gives
        // 703 and 47. A dialog that kept older figures would fail. The outcome itself is shown
        // without its sign, so -3 reads 3.
        script.result.money = 700 - outcome;
        script.result.reward = 50 + outcome;
        Fight(script);
        const std::string dialog = outcome > 0 ? "battlereward" : "battlereward2";
        EXPECT_EQ(IsShown("battlereward/sure"), outcome > 0);
        EXPECT_EQ(IsShown("battlereward2/sure"), outcome < 0);
        EXPECT_EQ(TextOf(dialog + "/case/case3/num"), std::to_string(std::abs(outcome)));
        EXPECT_EQ(TextOf(dialog + "/case/case3/money"), std::to_string(700 - outcome));
        EXPECT_EQ(TextOf(dialog + "/case/case3/reward"), std::to_string(50 + outcome));
    }
}

TEST_F(CBattleResultDlgTest, TheItemLeadsToItsList) {
    // The kind of item, seen from its id, decides which screen opens. Two kinds lead to the same
    // equipment screen.
    const std::pair<int, const char*> lists[] = {{3001, "mainpack"},
                                                 {4101, "equip"},
                                                 {Fragment, "suipian"},
                                                 {5121, "equip"},
                                                 {6101, "military"}};
    for (const auto& [id, list] : lists) {
        Script script = Battle(1);
        script.result.itemId = int16_t(id);
        script.result.itemKey = server::giveItem(Role(), id).itemKey;
        script.result.helperValue = 5;
        Fight(script);
        MainRole().m_nEquipTab = 3;  // as if the player had last looked at the mounts
        Tap("battlereward/case/item");
        EXPECT_FALSE(IsShown("battlereward"));
        EXPECT_TRUE(IsShown(list)) << id;
        // The tab set above must be overruled, or the new piece would lie in a list that is not
        // shown.
        if (id == 4101) {
            EXPECT_EQ(PropertyOf("equip/all", "Selected"), "True");
        }
    }
    // The last item of the loop was 6101, so its screen is still open and shows the tab that
    // belongs to it.
    EXPECT_EQ(PropertyOf("military/aron", "Selected"), "True");
    EXPECT_TRUE(Sent<helper::msg::CGetHelperInfo>().empty()) << "the helper would lie over it";
}

TEST_F(CBattleResultDlgTest, ASoulIsScrolledToThoughTheListIsLong) {
    // Fills the list with 48 souls, from 6101 to 6608. The prize is another 6608, the highest of
    // these ids, so it can be seen only if the list scrolls down.
    for (int camp = 1; camp <= 6; ++camp)
        for (int place = 1; place <= 8; ++place)
            server::giveItem(Role(), 6000 + 100 * camp + place);
    Script script = Battle(1);
    script.result.itemId = 6608;
    script.result.itemKey = server::giveItem(Role(), 6608).itemKey;
    Fight(script);
    Tap("battlereward/case/item");
    auto& list = static_cast<GUI::ScrollablePane&>(WindowOf("military/case/militarylist"));
    EXPECT_GT(list.getVerticalScrollPosition(), 0);
}

TEST_F(CBattleResultDlgTest, AFragmentLeadsBackFromItsHoldersAndBelowItsLevelOn) {
    Script script = Battle(1);
    script.result.itemId = Fragment;
    script.result.itemKey = server::giveItem(Role(), Fragment).itemKey;
    script.result.helperValue = 5;
    // Leaves the fragments' dialog open on the holders of a piece. The tap on the prize has to
    // turn it back to the player's own items instead of merely bringing it to the front.
    Open<CFragmentDlg>().RefreshEnemy();
    Fight(script);
    Tap("battlereward/case/item");
    EXPECT_TRUE(IsShown("suipian/case1/wupin"));
    EXPECT_FALSE(IsShown("suipian/case1/qiangduo"));

    SetAnswers(Answers::Off);
    // The dialog is closed first, so that the missing singleton below proves that the tap did not
    // open it.
    CFragmentDlg::CloseDialog();
    // Level 1 is too low for the fragments, so the tap brings a tip. As no other screen has
    // opened, the request for the helper goes out after all.
    MainRole().GetRoleDetail().level = 1;
    Fight(script);
    Tap("battlereward/case/item");
    EXPECT_EQ(LastTip(), MessageText(435));
    EXPECT_FALSE(CFragmentDlg::m_sSingletonDlg);
    EXPECT_EQ(Sent<helper::msg::CGetHelperInfo>().size(), 1u);
}

TEST_F(CBattleResultDlgTest, ANewLevelIsToldWhicheverWayLeadsOut) {
    Script victory = Battle(1);
    victory.result.itemId = Fragment;
    // These are the two ways out of a victory and two out of a defeat. Some lead to another
    // screen, and the notice of the level must not get lost there.
    const std::pair<Script, const char*> ways[] = {{victory, "battlereward/sure"},
                                                   {victory, "battlereward/case/item"},
                                                   {Battle(-1), "battlereward2/sure"},
                                                   {Battle(-1), AdviceButton}};
    for (const auto& [script, button] : ways) {
        // The level is set on each turn, so that each way out has one to tell.
        MainRole().m_nNewLevel = 31;
        Fight(script);
        Tap(button);
        // Waits for the notice, confirms it and waits until it is gone, so that the next battle
        // does not start beneath it.
        Play("until confirm2/queren\n tap confirm2/queren\n gone confirm2");
    }
}

TEST_F(CBattleResultDlgTest, ThePrizeThatWasTappedStaysInFrontAfterTheNoticeOfALevel) {
    Script victory = Battle(1);
    victory.result.itemId = Fragment;
    // Both reasons for a further window are present, the level and the helper. The notice may
    // come, but confirming it must not send the request for the helper, whose window would cover
    // the prize.
    victory.result.helperValue = 5;
    MainRole().m_nNewLevel = 31;
    Fight(victory);
    Tap("battlereward/case/item");
    Play("until confirm2/queren\n tap confirm2/queren\n gone confirm2");
    EXPECT_TRUE(Sent<helper::msg::CGetHelperInfo>().empty());
}

TEST_F(CBattleResultDlgTest, EachAdviceAfterADefeatLeadsToItsScreen) {
    // Without a pill the advice to cultivate is never drawn, and Advise would give up on it.
    server::giveItem(Role(), KnownItems::TrainingPill);
    const std::pair<std::string, const char*> ways[] = {{MessageText(140), "maininterface"},
                                                        {MessageText(138), "military"},
                                                        {"Equipment", "equip"}};
    for (const auto& [advice, screen] : ways) {
        Advise(advice);
        Tap(AdviceButton);
        EXPECT_TRUE(IsShown(screen)) << advice;
        EXPECT_FALSE(IsShown("battlereward2")) << advice;
    }
}

// Goes through each roll from 0 to 100, which makes 101 in all. Without pills, 31 of them say to
// try again and 70 point to the equipment. With pills, 40 go to cultivating and 30 to the
// equipment, which leaves the same 31 for trying again: the pills take their share from the
// equipment alone.
TEST(CBattleFailResultDlg, AdvisesCultivatingOnlyThoseWhoHavePills) {
    using Advice = CBattleFailResultDlg::Advice;
    std::map<Advice, int> counts[2];
    for (const bool hasPills : {false, true})
        for (int roll = 0; roll <= 100; ++roll)
            ++counts[hasPills][CBattleFailResultDlg::ChooseAdvice(roll, hasPills)];
    EXPECT_EQ(counts[false], (std::map<Advice, int>{{Advice::TryAgain, 31}, {Advice::Equip, 70}}));
    EXPECT_EQ(counts[true][Advice::Cultivate], 40);
    EXPECT_EQ(counts[true][Advice::Equip], 30);
}

// --- Events during a battle and after it

TEST_F(CBattleResultDlgTest, ASecondScriptTakesThePlaceOfTheFirstAndOfItsResult) {
    // The first victory is being watched again when the second script arrives in the middle of it.
    // Only the defeat may be shown at the end, so neither the first result nor its dialog may come
    // back.
    Fight(Battle(1));
    Tap("battlereward/sure1");
    Frames(150);
    Receive(Battle(-3));
    WatchToTheEnd();
    EXPECT_FALSE(IsShown("battlereward"));
    EXPECT_EQ(TextOf("battlereward2/case/case3/num"), "3");
    Tap("battlereward2/sure");
    EXPECT_FALSE(IsShown("battlereward2"));
}

TEST_F(CBattleResultDlgTest, IsReachedAfterALostContextAndTheBackground) {
    Receive(Battle(1));
    // The drawing context is lost during the battle, and the game then goes to the background and
    // returns. The battle must still run to its end and open a result that can be closed.
    Play("frames 120\nlose-context\nframes 20\nbackground\nforeground\n");
    WatchToTheEnd();
    Tap("battlereward/sure");
    EXPECT_FALSE(IsShown("battlereward"));
}

TEST_F(CBattleResultDlgTest, ALostConnectionIsMendedAfterTheBattle) {
    Receive(Battle(1));
    // The battle needs nothing more from the server, so it plays on without a connection. The
    // notice about the network is expected only once the battle is over.
    Play("frames 120\nlose-connection\nframes 5\n");
    WatchToTheEnd();
    Play("show network/image/\n");
    Reconnect();
    // After the reconnection a new battle has to work in full, including watching it again from
    // its result.
    Fight(Battle(-1));
    Tap("battlereward2/sure1");
    Skip();
    Tap("battlereward2/sure");
}

TEST_F(CBattleResultDlgTest, CanBeWatchedAgainThoughACampWarHasEndedMeanwhile) {
    Receive(Battle(1));
    // The news of the camp war comes while the battle runs. It must not take away the script,
    // which the button for watching again still needs.
    Receive(campwar::msg::SSendCampWarEndInfo());
    Skip();
    Tap("battlereward/sure1");
    WatchToTheEnd();
    EXPECT_TRUE(IsShown("battlereward"));
}

TEST_F(CBattleResultDlgTest, ADoubleTapPressesNothingBehindIt) {
    constexpr const char* Boosts = "xuezhan/case/image/buff/gongjitisheng";
    Play(
        "tap maincontrol/richang\n tap bianqiang/case/copper/ok\n"
        "tap xuezhan/case/image/zhandou/choose0\n tap zhenxing1/kaishizhandou\n"
        "until battlereward 180\n wait 500\n");
    // The point 490 730 lies on the result's button and also on one of the boosts behind it. The
    // second tap comes 300 ms after the first, when the result is already closing, and must not
    // reach the boost.
    PlayAtOnce("hold 490 730 0.08\n wait 300\n tap 490 730\n wait 1000\n");
    EXPECT_FALSE(IsShown("battlereward"));
    EXPECT_TRUE(IsShown(Boosts));
    // A later tap at the same point does press the boost. Without this check, the test would also
    // pass if nothing lay there.
    PlayAtOnce("tap 490 730\n wait 1000\n");
    EXPECT_FALSE(IsShown(Boosts)) << "one of them lies there";
}

TEST_F(CBattleResultDlgTest, ADoubleTapOnTheAdvisersCloseOpensNoBattle) {
    Enter("master");
    Play(
        "tap maincontrol/ladder\n tap createcopylevel/case/back/return\n"
        "tap 2createcopyitem/back/go\n show 2createcopylevelitem\n");
    Advise(MessageText(140));
    // The point 500 616 closes the adviser and also lies on a battle of the stage behind it. The
    // pair of presses may only close the adviser, and the single press afterwards proves that a
    // battle is there to be opened.
    PlayAtOnce("wait 1000\n hold 500 616 0.04\n wait 300\n hold 500 616 0.04\n wait 1000\n");
    EXPECT_FALSE(IsShown("battlereward2"));
    EXPECT_FALSE(IsShown("stageimageexp"));
    PlayAtOnce("hold 500 616 0.04\n wait 1000\n");
    EXPECT_TRUE(IsShown("stageimageexp")) << "one of them lies there";
}

TEST_F(CBattleResultDlgTest, ASecondTapOnSkipDoesNotCloseTheResult) {
    for (const int outcome : {1, -1})
        for (const int pause : {20, 80, 140}) {
            // The product tells all six cases apart: -80 is the defeat with a pause of 80 ms.
            SCOPED_TRACE(outcome * pause);
            Script script = Battle(outcome);
            script.result.itemId = Fragment;
            script.result.itemKey = server::giveItem(Role(), Fragment).itemKey;
            SkipAndTap(script, "wait " + std::to_string(pause) + "\n hold 320 915 0.04\n");
            // The button can be tapped only if the second press has left the result open.
            Tap(outcome > 0 ? "battlereward/sure" : "battlereward2/sure");
        }
}

TEST_F(CBattleResultDlgTest, TakesTheTapsOfAnImpatientPlayer) {
    // Presses the place of the result's button, about 200 ms after whatever came before.
    const std::string goOn = "wait 200\n hold 460 734 0.04\n";
    // The first of these presses may come too early for the new dialog, but a player who keeps
    // pressing has to get through without waiting for a pause.
    SkipAndTap(Battle(1), goOn + goOn + goOn);
    EXPECT_FALSE(IsShown("battlereward"));

    Receive(Battle(1));
    // Presses during the battle must not be saved up for the result. After it opens, two presses
    // are still too early and three more close it.
    PlayAtOnce(goOn + goOn);
    Skip();
    PlayAtOnce(goOn + goOn);
    EXPECT_TRUE(IsShown("battlereward")) << "it has only just opened";
    PlayAtOnce(goOn + goOn + goOn);
    EXPECT_FALSE(IsShown("battlereward"));
}

TEST_F(CBattleResultDlgTest, ALogoutEndsTheBattleWithoutAResult) {
    Receive(Battle(1));
    Frames(120);
    Enter("master");
    EXPECT_FALSE(InBattle());
    // Waits a full minute, so that an end of the old battle that was still pending would have come
    // up by now in the other account.
    Wait(60'000);
    EXPECT_FALSE(IsShown("battlereward"));
    Fight(Battle(1));
    Tap("battlereward/sure");
}

}  // namespace
