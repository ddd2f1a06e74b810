/*
 * Checks the exploration dialog, where a request leads to an encounter with a monster, a boss or
 * another player. The figure met grows and fades in for three seconds, then the dialog confirms
 * the start by itself and waits for the server, and a main view ends that wait. Most tests switch
 * the answers off and hand in each message themselves, so that they can look at the state between
 * two of them. The others cover prices, vigour and the report of defeated players and monsters.
 */
#include "game/stages/modes/CTanxianDlg.h"

#include "config/battle.h"
#include "game/home/shared/Screens.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/modes/CTanxianResultDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Window.h"
#include "protocols/Explore.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp::play::explore;

namespace {

using CTanxianDlgTest = ScreenTest;

// Steps the dialog by hand with run, which counts in seconds, whereas Wait counts in milliseconds.
TEST_F(CTanxianDlgTest, ConfirmsOnceInTheFrameAfterTheThirdSecond) {
    Enter();
    auto& dialog = Open<CTanxianDlg>();
    SetAnswers(Answers::Off);
    SExploreResult encounter;
    encounter.kind = 2;
    encounter.npcId = 19001;
    encounter.npcName = L"The Ogre";
    dialog.onGetMonsType(encounter);
    // The width grows evenly from half of 512: 256 + 512 / 6 * t gives 341.3, 426.7 and 512 after
    // one, two and three seconds. The alpha rises faster and is full after two.
    for (const auto& [size, alpha] : {std::pair(341.3F, 0.5F), {426.7F, 1.F}, {512.F, 1.F}}) {
        dialog.run(1);
        EXPECT_NEAR(WindowOf("tanxian/person").getPixelSize().d_width, size, 0.5);
        EXPECT_NEAR(WindowOf("tanxian/person").getAlpha(), alpha, 0.01);
    }
    dialog.run(0.1F);
    EXPECT_EQ(TextOf("tanxian/back/yudao"), "The Ogre blocks the way!");
    EXPECT_FALSE(IsShown("tanxian/jiangli"));
    EXPECT_FALSE(IsEnabled("tanxian/btn2")) << "the same fight would begin twice";

    Wait(1000);
    // A whole second of further frames passes here, so a confirmation repeated in each frame would
    // be counted more than once.
    EXPECT_EQ(Sent<CConfirmStart>().size(), 1u);
    EXPECT_TRUE(IsShown("tanxian/jiangli"));
    EXPECT_FALSE(IsShown("tanxian/back/yudao"));
    EXPECT_TRUE(IsEnabled("tanxian/btn2"));
    EXPECT_TRUE(IsWaiting());
    // A view instead of a battle also counts as an answer. Without this the dialog would go on
    // waiting after an encounter that is not fought.
    Receive(SMainView());
    EXPECT_FALSE(IsWaiting()) << "not every encounter is fought";
    EXPECT_EQ(WindowOf("tanxian/person").getAlpha(), 0);
}

TEST_F(CTanxianDlgTest, WhoeverIsMetIsNamedAndComesNearer) {
    Enter();
    Open<CTanxianDlg>();
    SetAnswers(Answers::Off);
    // The fields of all three kinds are filled at once, so a text or picture taken from the wrong
    // kind shows up.
    SExploreResult encounter;
    encounter.monsterName = L"A Wolf";
    encounter.monsterPicture = 9107;
    encounter.npcName = L"The Ogre";
    encounter.npcId = 19001;
    encounter.roleName = L"Ada";
    encounter.camp = 2;
    encounter.rolePicture = 9102;
    CIconManager& icons = *CIconManager::GetInstance();
    // A boss comes with an id alone, and its picture is looked up in the table. The monster and
    // the role bring their picture numbers in the message.
    const int ogre = dravel::gsp::battle::GetcbattlenpcconfigTableInstance().getRecorder(19001).pic;
    const struct {
        int kind;
        std::string text;
        const GUI::Image* picture;
    } cases[] = {
        {EncounterKinds::Monster, MessageText(489, {L"A Wolf"}), icons.GetRoleBigByID(9107)},
        {EncounterKinds::Boss, MessageText(488, {L"The Ogre"}), icons.GetRoleMiddleByID(ogre)},
        {EncounterKinds::Role, MessageText(490, {L"Briarholt", L"Ada"}),
         icons.GetRoleBigByID(9102)}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.kind);
        encounter.kind = c.kind;
        Receive(encounter);
        EXPECT_EQ(TextOf("tanxian/back/yudao"), c.text);
        EXPECT_EQ(PropertyOf("tanxian/person", "Image"),
                  GUI::PropertyHelper::imageToString(c.picture));
        EXPECT_EQ(WindowOf("tanxian/personfuc").getYPosition().d_offset,
                  c.kind == EncounterKinds::Boss ? 100 : 0)
            << "a boss has a smaller picture";
        EXPECT_FALSE(IsEnabled("tanxian/btn2"));
        ForgetSent();
        // Five seconds are well past the three of the approach. The view that follows ends the
        // wait, so the next encounter starts from a quiet dialog.
        Wait(5000);
        EXPECT_EQ(Sent<CConfirmStart>().size(), 1u);
        Receive(SMainView());
    }
}

TEST_F(CTanxianDlgTest, AViewShowsWhatThereIsToMeetAndToWin) {
    Enter();
    Open<CTanxianDlg>();
    SetAnswers(Answers::Off);
    SMainView view;
    view.reward1 = 3001;
    view.reward2 = 3208;
    view.reward3 = 3006;
    // The three counts differ, so two of them shown in each other's place would be noticed.
    view.roles = 4;
    view.monsters = 5;
    view.bosses = 6;
    view.inspiration = 1;
    Receive(view);
    EXPECT_EQ(Filled::In("tanxian"), R"(/back/yudao: hidden
/btn1: Disabled=True
/huoli: 23/23
/jiangli/1: frame=newcontrol11/wupinkuang3 icon=newicon0/1001
/jiangli/2: frame=newcontrol11/wupinkuang3 icon=newicon0/1014
/jiangli/3: frame=newcontrol11/wupinkuang3 icon=newicon0/1006
/jiangli/name1: Hot Stew
/jiangli/name2: Training Pill
/jiangli/name3: Truce Banner
/numboss: 6
/numhuihe1: 1
/nummos: 5
/numpvp: 4
/person: Disabled=True
)");
    // The button is disabled once the inspiration is used, and a view with 0 has to enable it
    // again.
    view.inspiration = 0;
    Receive(view);
    EXPECT_TRUE(IsEnabled("tanxian/btn1"));
    // Mode 1 is what the dialog sends before a choice is made, and mode 0 pays with gold. The tap
    // at the end of the first round makes the change for the second.
    for (const int mode : {1, 0}) {
        ForgetSent();
        Tap("tanxian/btn2");
        EXPECT_EQ(Sent<CExplore>().at(0).mode, mode);
        // Answers the request, so that the button can send again in the next round.
        Receive(SExploreResult());
        Tap("tanxian/background/ratio/yb");  // pays gold from now on
    }
}

TEST_F(CTanxianDlgTest, ShowsHowMuchVigourIsLeft) {
    Enter();
    Open<CTanxianDlg>();
    server::take(Role(), server::Currency::Vigour, 5);
    Frames();
    EXPECT_EQ(TextOf("tanxian/huoli"), "18/23");
    // The second dialog shows the same vigour, so it starts from the 18 left by the first and goes
    // down to 13.
    Open<CZhanmoDlg>();
    server::take(Role(), server::Currency::Vigour, 5);
    Frames();
    EXPECT_EQ(TextOf("zhanmo/huoli"), "13/23");
}

TEST_F(CTanxianDlgTest, AnUnknownEncounterOpensItAndIsNeverConfirmed) {
    Enter();
    SExploreResult encounter;
    // No encounter has this kind. The dialog still opens and shows its text, but the time that
    // confirms the known kinds passes without a request.
    encounter.kind = 4;
    Receive(encounter);
    Wait(5000);
    EXPECT_TRUE(IsShown("tanxian/back/yudao"));
    EXPECT_TRUE(Sent<CConfirmStart>().empty());
}

TEST_F(CTanxianDlgTest, WhoWasMetAndLeftIsNotPaidForAgain) {
    const int gold = Enter().role.yuanbao;
    // Each visit is closed before the three seconds are over. The second tap meets whoever is
    // still waiting, so the 10 gold are taken once and not twice.
    for (int visit = 0; visit < 2; ++visit) {
        Open<CTanxianDlg>();
        Tap("tanxian/background/ratio/yb");
        Tap("tanxian/btn2");
        EXPECT_TRUE(IsShown("tanxian/back/yudao"));
        CTanxianDlg::CloseDialog();
    }
    EXPECT_EQ(Role().role.yuanbao, gold - 10);
}

TEST_F(CTanxianDlgTest, TheReportSkipsTheOwnCampAndNamesTheMonsters) {
    // The camp is set before entering, because the client learns it when it enters.
    RoleOf("veteran").role.camp = 3;
    Enter();
    SPVPHistoryView players;
    // Pairs of camp and kills: the own camp is 3, and camp 9 does not exist.
    players.kills = {{1, 2}, {3, 50}, {4, INT32_MAX}, {9, 50}};
    Receive(players);
    EXPECT_FALSE(IsShown("tanzhanbao"));

    Open<CTanxianDlg>();
    Tap("tanxian/btn3");
    Receive(players);
    // Skipping the own camp moves the later ones up, so the third row shows camp 4.
    EXPECT_EQ(PropertyOf("tanzhanbao/personkill/camp3", "Image"), MainRole().GetCampIcon(4));
    EXPECT_EQ(TextOf("tanzhanbao/personkill/2"), "0");
    // 2 + 2,147,483,647. Neither the own camp's 50 nor those of camp 9 are added, and the sum
    // needs more than 32 bits.
    EXPECT_EQ(TextOf("tanzhanbao/personkill/txttotal"), "2147483649");

    Tap("tanzhanbao/btn2");
    EXPECT_EQ(Sent<CFightPVMHistory>().size(), 1u);
    SPVMHistoryView monsters;
    // Sent in this order, but listed the other way round: number 2 comes first.
    monsters.kills = {{101, 5}, {2, 7}};
    Receive(monsters);
    EXPECT_EQ(Filled::In("0tanxianitem"), R"(/back/chengjiuname: The Bellfounder
/back/chengjiuname2: 7
/back/icon: frame=newcontrol21/wupinkuang5 icon=rolehead/9802
)");
    EXPECT_EQ(Filled::In("1tanxianitem"), R"(/back/chengjiuname: 低级小怪
/back/chengjiuname2: 5
/back/icon: frame=newcontrol21/wupinkuang1 icon=rolehead/9107
)");
    EXPECT_FALSE(IsEnabled("tanzhanbao/btn2"));
    EXPECT_FALSE(IsShown("tanzhanbao/personkill"));

    ForgetSent();
    Tap("tanzhanbao/btn1");
    // Going back to the first page asks for its numbers again instead of showing the old ones.
    EXPECT_EQ(Sent<CFightPVPHistory>().size(), 1u);
    EXPECT_TRUE(IsShown("tanzhanbao/personkill"));
}

}  // namespace
