// Tests the server's clock and timers, the prepared accounts, and how clients enter and leave.
#include <gmock/gmock.h>

#include "config/main.h"
#include "config/task.h"
#include "demo/server/RealTime.h"
#include "protocols/Heroes.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using testing::ElementsAre;
using WorldTest = ServerTest;

// The repeating timer is due at 1000 and 2000, and 3000 lies just past the target of 2999. The
// nested one is set while the clock stands at 1500, so it is due at 1600. If the clock jumped to
// the target before running the timers, it would count from 2999 instead.
TEST_F(WorldTest, TimersRunInOrderEachAtItsOwnTime) {
    const int64_t start = world.now();
    std::vector<int64_t> times;
    const auto note = [&] { times.push_back(world.now() - start); };
    world.every(1000, note);
    world.after(1500, [&] { world.after(100, note); });
    world.advanceTo(start + 2999);
    // A moment in the past changes nothing: the clock stays at 2999.
    world.advanceTo(start);
    EXPECT_THAT(times, ElementsAre(1000, 1600, 2000));
    EXPECT_EQ(world.now(), start + 2999);
}

TEST_F(WorldTest, TheRealTimeDoesNotFollowTheComputersDate) {
    platform::ManualClock clock;
    const int64_t start = realTime();
    clock.advance(3600);
    EXPECT_EQ(realTime() - start, World::Hour);
}

TEST_F(WorldTest, StaminaComesBackUpToTheLevelsLimit) {
    Player& player = enter("new");
    const int full = player.role.tili;
    take(player, Currency::Stamina, 3);
    // Of the three points taken, one is back when topBarTime has passed, which leaves full - 2.
    // The whole day after that brings back the rest and nothing above the limit.
    world.advanceTo(world.now() + player.role.topBarTime);
    EXPECT_EQ(received<attr::SRefreshTili>().back().tili, full - 2);
    world.advanceTo(world.now() + World::Day);
    EXPECT_EQ(player.role.tili, full);
    request(CGameTime());
    EXPECT_EQ(received<SGameTime>().at(0).time, world.now());
}

TEST_F(WorldTest, TheGameHearsWhatIsUsedUpAtEachLoginAndOfTheNewDay) {
    Player& player = enter("veteran");
    give(player, Currency::Stamina, 100);
    item::CRequestRecover supply;
    for (const int kind : {1, 4, 4}) {
        supply.kind = static_cast<int8_t>(kind);
        request(supply);
    }
    hero::CSelectHero draw;
    draw.kind = hero::DrawKinds::Copper;
    request(draw);
    hero::CSleepWithBeauty visit;
    visit.beautyId = 1;
    request(visit);
    stage::CMopUpStageBattle sweep;
    stage::CResetStageBattleFightNum reset;
    sweep.battleId = reset.battleId = 1013;
    request(sweep);
    // The reset stands between two sweeps of the same battle, and the sweeps still count as 2
    // afterwards: it does not take back what was used today.
    request(reset);
    request(sweep);

    // Reads the newest message of each kind in a fixed order: supplies of kinds 1, 3 and 4, draws,
    // visits, sweeps, resets. back() needs at least one message, so the server must have sent
    // every kind since the last clear().
    const auto used = [this] {
        const auto supplies = received<item::SSendTodayRecoverd>().back();
        return std::vector<int>{supplies.kind1,
                                supplies.kind3,
                                supplies.kind4,
                                received<hero::SSendFreeSelectTime>().back().copperDraws,
                                received<hero::SSendBeautyStatus>().back().visits,
                                received<attr::SRefreshMopUp>().back().mopUpNum,
                                received<attr::SRefreshResetNum>().back().resetNum};
    };
    // With the old messages gone, used() can only see what the new login sends.
    messages.clear();
    enter("veteran");
    EXPECT_THAT(used(), ElementsAre(1, 0, 2, 1, 1, 2, 1));
    messages.clear();
    // Nobody logs in again here, so the zeros must come from messages that the server sends by
    // itself when the day changes.
    world.advanceTo(world.now() + World::Day);
    EXPECT_THAT(used(), testing::Each(0));
}

// A part of the guide begins on the home screen, so whoever comes back can follow it only from
// there.
TEST_F(WorldTest, ANewcomerWhoComesBackSeesTheInterruptedPartOfTheGuideAgain) {
    // Maps a step to the number of steps that count as finished when the player comes back right
    // after it. After step 7 only 2 are finished, so the guide resumes at 3; after step 8 it is
    // already 10, more than the player has reported.
    const std::map<int, size_t> finishedAfter = {
        {1, 0},   {2, 2},   {3, 2},   {7, 2},   {8, 10},  {11, 10}, {12, 10}, {13, 12},
        {16, 12}, {17, 17}, {19, 17}, {20, 21}, {23, 21}, {24, 24}, {25, 24}, {26, 26}};
    EXPECT_EQ(enter("new").role.level, 1);
    EXPECT_TRUE(received<SShowedBeginnerTips>().at(0).guideIds.empty());
    CBeginnerTipShowed step;
    for (step.guideId = 1; step.guideId <= 26; ++step.guideId) {
        request(step);
        const auto expected = finishedAfter.find(step.guideId);
        if (expected == finishedAfter.end()) continue;
        enter("new");
        const std::set<int8_t> finished = received<SShowedBeginnerTips>().at(0).guideIds;
        EXPECT_EQ(finished.size(), expected->second) << expected->first;
        // The set is sorted, so a last id equal to the size means that the finished steps run from
        // 1 without a gap.
        EXPECT_TRUE(finished.empty() || *finished.rbegin() == int(finished.size()));
    }
}

TEST_F(WorldTest, TheVeteranHasEveryFeatureOpenAndTheMasterAHoard) {
    Player& veteran = enter("veteran");
    for (const int feature : idsOf(main::GetCPlayUnlockConfigTableInstance()))
        EXPECT_NO_THROW(requireFeature(veteran, Feature(feature))) << feature;
    const auto shown = received<SShowedBeginnerTips>().at(0).guideIds;
    for (const int step : idsOf(task::GetcarroweffectTableInstance()))
        // Messages store a step in a signed byte, so they cannot name a step above 127.
        EXPECT_TRUE(step > INT8_MAX || shown.count(int8_t(step))) << step;
    EXPECT_EQ(received<stage::SSendStages>().at(0).stages.front().battles.front().battleId, 1019);

    enter("master");
    const RoleDetail master = received<SEnterWorld>().back().role;
    size_t stacks = 0;
    for (const auto& [type, bag] : master.bags) stacks += bag.items.size();
    EXPECT_EQ(master.heroes.size(), 300u);
    EXPECT_EQ(stacks, 500u);
    EXPECT_EQ(rolesOf(world, "captain").size(), 3u);
}

TEST_F(WorldTest, NobodyEntersWithTheRoleOfAnother) {
    const int64_t veteran = rolesOf(world, "veteran").front()->role.roleId;
    for (const int64_t id : {veteran, world.rivals().front()->role.roleId, int64_t{5}}) {
        Client stranger(world, "", [](const aio::Protocol&) {});
        CEnterWorld entry;
        entry.roleId = id;
        stranger.receive(entry);
        stranger.receive(CGameTime());
        EXPECT_FALSE(stranger.player()) << id;
    }
}

TEST_F(WorldTest, TheLastClientToEnterHasTheRole) {
    Player& player = enter("veteran");
    {
        Client second(world, "veteran", [](const aio::Protocol&) {});
        CEnterWorld entry;
        entry.roleId = player.role.roleId;
        second.receive(entry);
        EXPECT_EQ(request(CGameTime()), refusal::Impossible);
        // When the older client goes, the player stays online, because the role now belongs to the
        // second one. Only the end of the second, at the closing brace, takes the player offline.
        client.reset();
        EXPECT_TRUE(player.isOnline());
    }
    EXPECT_FALSE(player.isOnline());
}

TEST_F(WorldTest, WhoEntersWithARoleEndsTheOlderConnection) {
    bool isDisconnected = false;
    Client older(
        world, "veteran", [](const aio::Protocol&) {}, [&] { isDisconnected = true; });
    CEnterWorld entry;
    entry.roleId = rolesOf(world, "veteran").front()->role.roleId;
    older.receive(entry);
    EXPECT_FALSE(isDisconnected);
    enter("veteran");
    EXPECT_TRUE(isDisconnected);
}

TEST_F(WorldTest, AGuestGetsOnlyRolesThatNobodyPlays) {
    std::list<RoleInfo> roles;
    // The cast is unchecked. It holds as long as this client gets nothing but role lists, so send
    // no other request through it.
    Client second(world, GuestAccount, [&](const aio::Protocol& message) {
        roles = static_cast<const SRoleList&>(message).roles;
    });
    enter(GuestAccount);
    second.receive(CRoleList());
    EXPECT_TRUE(roles.empty());
    // Ending the first client frees its role, and the same request now finds it.
    client.reset();
    second.receive(CRoleList());
    EXPECT_EQ(roles.size(), 1u);
}

}  // namespace
}  // namespace server
