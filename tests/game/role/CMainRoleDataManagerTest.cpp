/*
 * Checks the model of the player's role: what survives a new login, the server clock, the
 * questions sent to the server, and the values derived from tables and news. Enter() starts the
 * manager with the role's details; messages then arrive through Process(), and time passes through
 * Run(), whose second argument is in milliseconds. Tests that need a connection put it into the
 * login manager and remove that manager at the end. The last two tests examine CBroadcastEvent by
 * itself.
 */
#include "game/role/CMainRoleDataManager.h"

#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/login/CLoginManager.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "tests/game/role/RoleData.h"

using namespace dravel::gsp;

namespace {

using Role = RoleData;

// Refers to the caller's flag, so a test can cut the line by changing its own variable, which has
// to outlive the connection.
struct Connection : KNRP::CNetConnection {
    explicit Connection(const bool& reaches) : isOnline(reaches) {}
    bool Transmit(const aio::Protocol& request) override {
        if (isOnline) sent.push_back(request.getType());
        return isOnline;
    }

    const bool& isOnline;
    std::vector<uint32_t> sent;
};

TEST_F(Role, LeavesNothingToTheNextOne) {
    Table("task.cfubenconfig", Record("id='101'"));
    CMainRoleDataManager& data = Enter();
    data.GetStages().RefreshStage(101, 1, false, false);
    data.RefreshBuyItemNums({{3001, 2}});
    data.m_vecNotifyIds = {1};
    data.m_nNewLevel = 11;
    data.SetRoleDetail(role);
    data.InitRoleDetail();
    // The same role id means that the player has come back, so the purchases stay, while the new
    // level is dropped.
    EXPECT_EQ(data.GetItemBuyNums(3001), 2) << "it came back";
    EXPECT_EQ(data.m_nNewLevel, 0);
    role.roleId = 2;
    data.SetRoleDetail(role);
    EXPECT_EQ(data.GetItemBuyNums(3001), 0);
    EXPECT_FALSE(data.HasNews(News::SignIn));
    EXPECT_FALSE(data.GetStages().GetStage(101));
}

TEST_F(Role, HasANewDayOnce) {
    constexpr int64_t Hour = 3600000;
    role.dayHourOffset = 8;
    // 50 ms before midnight, eight hours east of Greenwich.
    role.serverTime = 100 * 24 * Hour + 16 * Hour - 50;
    CMainRoleDataManager& data = Enter();
    const Listener days(data.m_eventDayChange);
    const Listener frames(data.m_eventFrame);
    // This leaves the clock 1 ms short of midnight. The 49 ms in the login state do not count;
    // then 1 ms reaches midnight, and one more must not announce it again. The clock has moved by
    // 49 + 1 + 1 = 51.
    data.Run(0, 49);
    EXPECT_EQ(days.count, 0);
    GetGameApplication()->SetGameState(CGameApplication::StateLogin);
    data.Run(0, 49);
    EXPECT_EQ(days.count, 0) << "the clock waits for a role in the world";
    GetGameApplication()->SetGameState(CGameApplication::StateWorld);
    data.Run(0, 1);
    data.Run(0, 1);
    EXPECT_EQ(days.count, 1);
    EXPECT_EQ(frames.count, 4);
    EXPECT_EQ(data.GetRoleDetail().serverTime, role.serverTime + 51);
}

TEST_F(Role, AsksForTheTimeAfterALongFrame) {
    role.serverTime = 5000;
    CMainRoleDataManager& data = Enter();
    const bool isOnline = true;
    CLoginManager& login = CLoginManager::NewInstance();
    auto connection = std::make_unique<Connection>(isOnline);
    // The vector lives in the connection, which only changes its owner below, so the reference
    // holds until RemoveInstance().
    const std::vector<uint32_t>& sent = connection->sent;
    login.SetNetConnection(std::move(connection));
    login.GetNetConnection()->SetInWorld();
    data.Run(0, 10000);
    EXPECT_THAT(sent, testing::IsEmpty());
    data.Run(0, 10001);
    EXPECT_THAT(sent, testing::ElementsAre(CGameTime::TYPE));
    CLoginManager::RemoveInstance();
}

TEST_F(Role, KeepsItsClockFromOverflowing) {
    role.serverTime = INT64_MAX;
    CMainRoleDataManager& data = Enter();
    // Adding 20 ms to the greatest value would overflow, which is undefined for signed numbers.
    // The time can come with the role or with a message, so both ways are tried.
    data.Run(0, 20);
    EXPECT_GT(data.GetRoleDetail().serverTime, 0);
    SGameTime message;
    message.time = INT64_MAX;
    message.Process(nullptr, 0);
    data.Run(0, 20);
    EXPECT_GT(data.GetRoleDetail().serverTime, 0);
}

TEST_F(Role, AsksAboutATimedPlayWhenItsTimeHasCome) {
    CMainRoleDataManager& data = Enter();
    play::SPlayStatus message;
    message.playId = 2;
    message.status = 1;
    message.time = 30;
    message.Process(nullptr, 0);
    EXPECT_EQ(data.GetStatusOfEventPlay(2), 1);
    message.playId = 3;
    message.status = 0;
    message.Process(nullptr, 0);

    bool isOnline = true;
    CLoginManager& login = CLoginManager::NewInstance();
    login.SetNetConnection(std::make_unique<Connection>(isOnline));
    const auto isAsked = [&data] {
        data.Run(0, 20);
        // Entry 0 is play 2 and entry 1 is play 3, in the order in which their messages came.
        return data.m_vecEventPlayInfos.at(0).asked;
    };
    for (int early = 0; early < 2; ++early) EXPECT_FALSE(isAsked());
    EXPECT_FALSE(isAsked()) << "the role is not in the world yet";
    login.GetNetConnection()->SetInWorld();
    // A request that can't be sent leaves the play unasked, so that a later frame tries again.
    isOnline = false;
    EXPECT_FALSE(isAsked());
    isOnline = true;
    EXPECT_TRUE(isAsked());
    EXPECT_FALSE(data.m_vecEventPlayInfos.at(1).asked) << "a closed play has no next time";

    // For the same role the question is forgotten but the status is kept, as the check of play 2
    // below shows.
    data.SetRoleDetail(role);
    EXPECT_FALSE(data.m_vecEventPlayInfos.at(0).asked) << "no answer comes on a new connection";
    CLoginManager::RemoveInstance();

    message.status = 2;
    message.Process(nullptr, 0);
    EXPECT_EQ(data.GetStatusOfEventPlay(3), 2);
    EXPECT_EQ(data.GetStatusOfEventPlay(2), 1);

    ++role.roleId;
    data.SetRoleDetail(role);
    EXPECT_EQ(data.GetStatusOfEventPlay(2), -1) << "another role";
}

TEST_F(Role, TellsHowFullItIs) {
    Table("attr.clevelconfig", Record("id='10' levelexp='200' tili='60' canzhan='4' fujiang='2'"));
    role.exp = 50;
    role.tili = 90;
    role.huoli = 5;
    CMainRoleDataManager& data = Enter();
    float ratio = -1;
    EXPECT_EQ(data.GetExpText(ratio), L"50/200");
    // 50 / 200. The ratio is not capped at 1, as 90 / 60 shows, and a maximum of 0 gives 0 instead
    // of a division by zero.
    EXPECT_EQ(ratio, 0.25F);
    EXPECT_EQ(data.GetTiliText(ratio), L"90/60");
    EXPECT_EQ(ratio, 1.5F);
    EXPECT_EQ(data.GetHuoliText(ratio), L"5/0");
    EXPECT_EQ(ratio, 0);
    EXPECT_EQ(data.GetCurMaxBattleHeroNum(), 4);
    EXPECT_EQ(data.GetMaxViceHeroNum(), 2);
    data.GetRoleDetail().level = 11;
    EXPECT_EQ(data.GetExpText(ratio), L"");
    EXPECT_EQ(data.GetCurMaxBattleHeroNum(), 1);
}

TEST_F(Role, HasNews) {
    CMainRoleDataManager& data = Enter();
    const Listener changes(data.m_eventNewsChange);
    SNotifyNew message;
    message.ids = {5, 25, 512, 99};
    message.Process(nullptr, 0);
    EXPECT_EQ(changes.count, 1);
    EXPECT_TRUE(data.HasNews(News::Shop));
    EXPECT_TRUE(data.HasNews(News::Activities));
    EXPECT_TRUE(data.HasNews(News::Activities, 6));
    EXPECT_FALSE(data.HasNews(News::Activities, 5));
    EXPECT_TRUE(data.HasNews(News::LuckyWheel, 2));
    EXPECT_FALSE(data.HasNews(News::SignIn));
    // The news itself has not been removed; the level alone hides it.
    data.GetRoleDetail().level = 1;
    EXPECT_FALSE(data.HasNews(News::Shop)) << "it opens with the second level";
}

TEST_F(Role, AnswersWithoutItsModel) {
    EXPECT_TRUE(MainRoleDataAdapter::IsShieldedState());
    EXPECT_EQ(MainRoleDataAdapter::GetServerTime(), 0);
    EXPECT_EQ(MainRoleDataAdapter::GetNearestHeroTimeTaskTime(), 0);

    role.serverTime = 1000;
    CMainRoleDataManager& data = Enter();
    EXPECT_FALSE(MainRoleDataAdapter::IsShieldedState());
    // 1500 is the earliest but is passed over, so the third time does not take part.
    data.m_nSolderGetFreeTimePoint = {3000, 2000, 1500};
    EXPECT_EQ(MainRoleDataAdapter::GetNearestGetHeroTime(), 2000);
    data.m_nSolderGetFreeTimePoint[0] = 1000;
    EXPECT_EQ(MainRoleDataAdapter::GetNearestGetHeroTime(), 0) << "it is time";

    using Place = TrainingPlace;
    // Locked places are skipped, although 3000 is earlier; of 4000 and 6000 the nearer one wins. A
    // free place makes the result 0.
    data.m_CurDoTasks = {{{5000, Place::Locked}, {4000}, {3000, Place::Locked}, {6000}}};
    EXPECT_EQ(MainRoleDataAdapter::GetNearestHeroTimeTaskTime(), 4000);
    data.m_CurDoTasks[3].state = Place::Free;
    EXPECT_EQ(MainRoleDataAdapter::GetNearestHeroTimeTaskTime(), 0);
}

TEST(BroadcastEvent, ObserversComeAndGoWhileItTells) {
    CBroadcastEvent event;
    struct Window {
        void Hear() {
            ++heard;
            if (onHear) onHear();
        }
        int heard = 0;
        std::function<void()> onHear;
        CBroadcastEvent::Observer observer;
    } first, second, third;
    first.observer = event.Observe(&first, &Window::Hear);
    second.observer = event.Observe(&second, &Window::Hear);
    first.onHear = [&] {
        // Gone before the nested Bingo(), or the first would call itself without end. The second
        // is removed before its turn and so is never told.
        first.observer.reset();
        second.observer.reset();
        third.observer = event.Observe(&third, &Window::Hear);
        event.Bingo();
    };
    // The third hears the inner event that the first sends, but not the outer one, during which it
    // was added.
    event.Bingo();
    EXPECT_EQ(first.heard, 1);
    EXPECT_EQ(second.heard, 0);
    EXPECT_EQ(third.heard, 1) << "once, by the event of the first";
    event.Bingo();
    EXPECT_EQ(first.heard, 1);
    EXPECT_EQ(third.heard, 2);
}

TEST(BroadcastEvent, AFailingObserverKeepsNothingFromTheOthers) {
    CBroadcastEvent event;
    struct Window {
        void Fail() { throw std::runtime_error("a window is missing"); }
        void Hear() { ++heard; }
        int heard = 0;
    } window;
    const auto first = event.Observe(&window, &Window::Fail);
    const auto second = event.Observe(&window, &Window::Hear);
    // The exception has to stop inside Bingo(); if it came out, it would end this test before the
    // check.
    event.Bingo();
    EXPECT_EQ(window.heard, 1);
}

}  // namespace
