#include "game/events/CTimetaskDlg.h"

#include <gmock/gmock.h>

#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "protocols/Attr.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "protocols/Task.h"
#include "tests/game/Filled.h"
#include "tests/game/ScreenTest.h"

using namespace dravel::gsp;
using testing::ElementsAre;

namespace {

constexpr int64_t Minute = server::World::Minute;

class CTimetaskDlgTest : public ScreenTest {
protected:
    void OpenHall() { Open<CTimetaskDlg>().Init(); }

    void Occupy(const std::vector<uint8_t>& places, const std::vector<uint8_t>& done = {}) {
        task::SSendHeroTimeTasks message;
        message.finishedIds = done;
        for (const uint8_t place : places)
            message.tasks.push_back({place, 1, World().now() + Minute});
        Receive(message);
    }

    void SetVip(int8_t level) {
        attr::SRefreshVipLevel message;
        message.vipLevel = level;
        Receive(message);
    }

    static TrainingPlace::State StateOf(int place) { return MainRole().m_CurDoTasks[place].state; }
};

TEST_F(CTimetaskDlgTest, ListsTheShortestFirstAndThenThoseOfTheNextVipLevel) {
    Enter("veteran");
    OpenHall();
    EXPECT_THAT(TextsOf("*mtaskitem/back/time"), ElementsAre("00:30:00", "01:00:00", "02:00:00",
                                                             "04:00:00", "08:00:00", "04:00:00"));
    EXPECT_EQ(TextOf("0mtaskitem/back/price"), "600");
    EXPECT_EQ(TextOf("2mtaskitem/back/price"), "20");
    EXPECT_EQ(PropertyOf("0mtaskitem/back/icon", "Image"), "set:newbutton1 image:Xianjin");
    EXPECT_EQ(PropertyOf("2mtaskitem/back/icon", "Image"), "set:newbutton1 image:5");
    EXPECT_EQ(TextOf("5mtaskitem/back/name1"), "VIP4 needed");
    EXPECT_FALSE(IsEnabled("5mtaskitem/back/go"));
}

TEST_F(CTimetaskDlgTest, ATaskShowsItsResultTakesAPlaceAndIsDoneForTheDay) {
    server::Player& player = Enter("veteran");
    const int64_t silver = player.role.money;
    task::CBeginHeroTimeTask request;
    request.slot = 1;
    request.taskId = 1;
    request.heroKey = player.role.troops.front().heroKey;
    SendToServer(request);
    request.slot = 2;
    SendToServer(request);
    Wait(800);
    EXPECT_TRUE(IsShown("texiao"));
    EXPECT_FALSE(IsShown("confirm4"));
    EXPECT_FALSE(IsShown("timetask"));
    Wait(400);
    EXPECT_EQ(TextOf("confirm4/case/expadd"), "240") << "twice as much on a Wednesday";
    EXPECT_EQ(server::ownHero(player, request.heroKey).extExp, 240);
    EXPECT_EQ(player.role.money, silver - 600);
    Tap("confirm4/case/button");
    EXPECT_THAT(TextOf("timetask/case/task1/time"), testing::StartsWith("00:29:5"));
    EXPECT_EQ(TextOf("0mtaskitem/back/name"), "Forced march");

    Reconnect();
    EXPECT_EQ(CTimetaskDlg::GetNewTaskPos(), 1);
    Wait(30 * Minute);
    EXPECT_EQ(CTimetaskDlg::GetNewTaskPos(), 0);
    OpenHall();
    Wait(14 * 60 * Minute);
    EXPECT_EQ(TextOf("0mtaskitem/back/name"), "Sword drill");
}

TEST_F(CTimetaskDlgTest, ATaskNeedsAPlaceAndItsSilver) {
    server::Player& player = Enter("veteran");
    OpenHall();
    server::take(player, server::Currency::Silver, player.role.money - 599);
    Tap("0mtaskitem/back/go");
    EXPECT_EQ(LastTip(), MessageText(212));

    EXPECT_TRUE(MainRole().HasNews(News::Stronger, 1));
    Occupy({0, 1, 2, 5});
    EXPECT_FALSE(MainRole().HasNews(News::Stronger, 1));
    Tap("2mtaskitem/back/go");
    EXPECT_EQ(LastTip(), MessageText(213));
    Occupy({2});
    EXPECT_EQ(CTimetaskDlg::GetNewTaskPos(), 0);
}

TEST_F(CTimetaskDlgTest, TheLastSilverBuysATaskInTheFirstFreePlace) {
    server::Player& player = Enter("veteran");
    OpenHall();
    Occupy({1}, {1});
    EXPECT_EQ(TextOf("0mtaskitem/back/price"), "1200") << "the first task is done for the day";
    server::take(player, server::Currency::Silver, player.role.money - 1200);
    Tap("0mtaskitem/back/go");
    TapRow("*militarychooseitem/check", "Dorrin");
    SetAnswers(Answers::Off);
    Tap("militarychoose/sure");
    const auto request = Sent<task::CBeginHeroTimeTask>().at(0);
    EXPECT_EQ(request.slot, 2);
    EXPECT_EQ(request.taskId, 2);
    EXPECT_EQ(request.heroKey, MainRole().GetHeroKeyInTroopListByPos(2));
}

TEST_F(CTimetaskDlgTest, TellsOfItsNewsOnlyWhenItChanges) {
    Enter("veteran");
    int told = 0;
    const auto observer = MainRole().m_eventNewsChange.Observe([&told] { ++told; });
    Frames(10);
    EXPECT_EQ(told, 0);
    Occupy({1, 2});
    Frames(10);
    EXPECT_EQ(told, 1);
    Wait(Minute);
    EXPECT_EQ(told, 2);
}

TEST_F(CTimetaskDlgTest, TheRaidBossIsNewsWhileItIsThere) {
    Enter("veteran");
    SetAnswers(Answers::Off);
    for (const int8_t status : {1, 0}) {
        play::SPlayStatus message;
        message.playId = play::PlayType::RaidBoss;
        message.status = status;
        message.time = World().now() + Minute;
        Receive(message);
        Wait(1000);
        const std::vector<int>& news = MainRole().m_vecNotifyIds;
        EXPECT_EQ(std::count(news.begin(), news.end(), NewsIds::RaidBoss), status);
    }
}

TEST_F(CTimetaskDlgTest, ATaskRunsOnBehindALock) {
    Enter("master");
    OpenHall();
    Occupy({4});
    SetVip(5);
    EXPECT_TRUE(IsShown("timetask/case/task1/lock"));
    SetVip(6);
    EXPECT_EQ(StateOf(3), TrainingPlace::Busy);
    Wait(Minute);
    EXPECT_TRUE(IsShown("timetask/case/task4/text"));
}

TEST_F(CTimetaskDlgTest, StandsStillUntilLevel15AndItsThirdPlaceOpensAt32) {
    Enter("Nora");
    MainRole().GetRoleDetail().level = 14;
    Occupy({1});
    Wait(2 * Minute);
    EXPECT_EQ(StateOf(0), TrainingPlace::Busy);
    EXPECT_FALSE(MainRole().HasNews(News::Stronger, 1));
    for (const int level : {15, 31, 32}) {
        MainRole().GetRoleDetail().level = static_cast<int16_t>(level);
        Frames();
        EXPECT_EQ(StateOf(0), TrainingPlace::Free);
        EXPECT_EQ(StateOf(2), level < 32 ? TrainingPlace::Locked : TrainingPlace::Free);
    }
}

TEST_F(CTimetaskDlgTest, ShowsTheStateOfEachPlaceAndWhatATaskBrings) {
    server::Player& player = Enter("veteran");
    OpenHall();
    Occupy({2});
    EXPECT_EQ(Filled::In("timetask"), R"(/case/image/task2: Disabled=True
/case/image/task3: Disabled=True
/case/image/task4: Disabled=True
/case/task1/lock: Disabled=True
/case/task1/lock/opens: Disabled=True
/case/task1/lock/picture: Disabled=True
/case/task2/name: Disabled=True
/case/task2/text: hidden
/case/task2/time: 00:00:.. Disabled=True
/case/task3/lock: Disabled=True
/case/task3/lock/opens: Disabled=True
/case/task3/lock/picture: Disabled=True
/case/task3/name: Disabled=True
/case/task3/text: hidden
/case/task4/name: Disabled=True
/case/task4/text: hidden
/case/tips/scroll/empty: hidden
)");
    EXPECT_EQ(Filled::In("2mtaskitem/back"), R"(/back/icon: Image=newbutton1/5
/back/name: Sparring with Brannoc
/back/name1: hidden
/back/price: 20
/back/time: 02:00:..
/back/time1: 750
)");
    EXPECT_EQ(Filled::In("5mtaskitem/back"), R"(/back/go: Disabled=True
/back/icon: hidden
/back/name: Lessons from the Admiral
/back/name1: VIP4 needed
/back/price: hidden
/back/time: 04:00:..
/back/time1: 2400
)");
    task::CBeginHeroTimeTask request;
    request.slot = 1;
    request.taskId = 2;
    request.heroKey = player.role.troops.back().heroKey;
    SendToServer(request);
    Wait(1200);
    EXPECT_EQ(Filled::In("confirm4"), R"(confirm4: AlwaysOnTop=True
/case/a/pro: CurrentProgress=0.478261
/case/expadd: 540
/case/expadd1: 2+47.8%
/case/expadd11: 01:00:..
/case/expadd3: 240
/case/pic: Image=zuozhe/1
)");
}

}  // namespace
