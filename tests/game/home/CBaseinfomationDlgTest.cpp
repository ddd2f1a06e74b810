/*
 * Checks the page with the role's numbers and the recovery of stamina and vigour that the client
 * works out between the server's messages. The fixture takes three points of each, so tests start
 * at 87/90 and 20/23. SetClock moves the client's clock alone, which shows what the page adds by
 * itself, while Wait lets the server take part too. InitData has to fill the page before recovery
 * is counted, and the counting then goes on after the page is closed.
 */
#include "game/home/CBaseinfomationDlg.h"

#include "config/task.h"
#include "demo/server/Stats.h"
#include "game/home/shared/Screens.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;

namespace {

constexpr int64_t Minute = server::World::Minute;

// The role lacks three points of stamina and three of vigour. A point of stamina comes back after 6
// minutes, a point of vigour after 12.
class CBaseinfomationDlgTest : public ScreenTest, protected AlteredRecords {
protected:
    CBaseinfomationDlgTest() {
        Enter("veteran");
        server::take(Role(), server::Currency::Stamina, 3);
        server::take(Role(), server::Currency::Vigour, 3);
        // The client learns of both losses only when the messages have been handled, so tests must
        // not read its numbers earlier.
        Frames(3);
    }

    static RoleDetail& Mine() { return MainRole().GetRoleDetail(); }
    std::string Field(const std::string& name) { return TextOf("baseinfomation/case/" + name); }

    // Sets the game's clock without a message of the server. `time`: milliseconds since the
    // server's clock started.
    static void SetClock(int64_t time) {
        // The role's time has to be set first, because the recovery is worked out from it. An open
        // page is redrawn last, so that it shows the points just added.
        MainRole().SetServerTime(server::World::FixedStart + time);
        CBaseinfomationDlg::RefreshTiliHuoliAdd();
        IfOpen(&CBaseinfomationDlg::Refresh);
    }
};

TEST_F(CBaseinfomationDlgTest, CountsDownAndAddsBothPointsWhenTheyComeTogether) {
    Open<CBaseinfomationDlg>().InitData();
    // One point came back at minute 6, so 87 becomes 88. The next is due at 12, 5 minutes away,
    // and the last of the three at 18, 11 minutes away. Vigour is full after 3 x 12 = 36 minutes,
    // 29 from now.
    SetClock(7 * Minute);
    EXPECT_EQ(Field("tili"), "88/90");
    EXPECT_EQ(Field("nexttili"), "05:00");
    EXPECT_EQ(Field("alltili"), "11:00");
    EXPECT_EQ(Field("allhuoli"), "29:00");

    // Minute 12 ends the second period of stamina and the first of vigour, so one step must add to
    // both.
    SetClock(12 * Minute);
    EXPECT_EQ(Field("tili"), "89/90");
    EXPECT_EQ(Field("huoli"), "21/23");
    SetClock(18 * Minute);
    // Stamina was full at minute 18. A further period must neither exceed 90 nor start a new
    // countdown.
    SetClock(24 * Minute);
    EXPECT_EQ(Field("tili"), "90/90");
    EXPECT_EQ(Field("nexttili"), "00:00");
}

TEST_F(CBaseinfomationDlgTest, TellsTheRolesNumbers) {
    server::take(Role(), server::Currency::Gold, 1);
    server::give(Role(), server::Currency::Souls, 7);
    server::giveExperience(Role(), 4000);
    Frames(3);
    Open<CBaseinfomationDlg>().InitData();
    const server::Player& role = Role();
    for (const auto& [field, text] : {std::pair<std::string, std::string>("name", "Old Tam"),
                                      {"level", "30"},
                                      {"viplevel", std::to_string(role.role.vipLevel)},
                                      {"yuanbaonum", "19999"},
                                      {"yinliangnum", std::to_string(role.role.money)},
                                      {"yuanhun", std::to_string(role.role.soul)},
                                      {"exp", "4000/16000"},
                                      {"tili", "87/90"},
                                      {"huoli", "20/23"},
                                      {"zhandoushuzi", std::to_string(server::powerOf(role))}})
        EXPECT_EQ(Field(field), text) << field;
    // The time left depends on how long the steps above took, so the test asks only that it
    // changes.
    const std::string left = Field("nexttili");
    Wait(2000);
    EXPECT_NE(Field("nexttili"), left) << "it counts down";
}

TEST_F(CBaseinfomationDlgTest, AddsNothingBeforeThePageHasBeenFilled) {
    SetClock(7 * Minute);
    EXPECT_EQ(Mine().tili, 87);
    // 24 minutes are four periods of 6, one more than the three missing points need.
    EXPECT_EQ(MainRole().m_nTiliFullTime, server::World::FixedStart + 24 * Minute);
}

TEST_F(CBaseinfomationDlgTest, APeriodAddsOnePointWhileThePageIsClosed) {
    Open<CBaseinfomationDlg>().InitData();
    Tap("baseinfomation/sure");
    // The same time is set three times. The period that ended at minute 6 must count at the first
    // call and not again at the others.
    for (int frame = 0; frame < 3; ++frame) SetClock(7 * Minute);
    EXPECT_EQ(Mine().tili, 88);
}

TEST_F(CBaseinfomationDlgTest, APointThatTheServerGivesIsNotCountedTwice) {
    Open<CBaseinfomationDlg>().InitData();
    Tap("baseinfomation/sure");
    EXPECT_FALSE(IsShown("baseinfomation"));
    // The wait stops 3 seconds short of the first point. The single frames then cross that moment,
    // where client and server could each add the point: both must end at 88, not 89.
    Wait(6 * Minute - 3000);
    for (int frame = 0; frame < 300; ++frame) Frames();
    EXPECT_EQ(Role().role.tili, 88);
    EXPECT_EQ(Mine().tili, 88);
}

TEST_F(CBaseinfomationDlgTest, NothingRecoversWithoutAnInterval) {
    // With an interval of zero there is no next point to count down to, so even an hour adds
    // nothing and the time to full reads 00:00.
    Alter(task::GetcbasedatacfgTableInstance(), 1).recoveryInterval = 0;
    Open<CBaseinfomationDlg>().InitData();
    SetClock(60 * Minute);
    EXPECT_EQ(Field("tili"), "87/90");
    EXPECT_EQ(Field("alltili"), "00:00");
}

TEST_F(CBaseinfomationDlgTest, TellsTheDaysOfEitherCard) {
    Mine().monthCardDays = 4;
    for (const auto& [card, line] :
         {std::pair(0, "无周/月卡"), {1, "周卡剩余天数："}, {2, "月卡剩余天数："}}) {
        Mine().monthCard = card;
        Open<CBaseinfomationDlg>().InitData();
        EXPECT_EQ(Field("lyuezhoukanum"), line);
        // The vector holds card != 0 copies of "4": none without a card, where the number must be
        // hidden, and one for either card.
        EXPECT_EQ(TextsOf("baseinfomation/case/kanum"), std::vector<std::string>(card != 0, "4"));
    }
}

}  // namespace
