// Tests the rows of the ladder, and the duels of a day with their rewards.
#include "demo/server/Ladder.h"

#include <gmock/gmock.h>

#include "config/attr.h"
#include "demo/server/Fight.h"
#include "protocols/Fight.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using fight::LadderRoleInfo;
using testing::ElementsAre;

class LadderTest : public ServerTest {
protected:
    fight::msg::SEnterLadder page() {
        request(fight::msg::CEnterLadder());
        return received<fight::msg::SEnterLadder>().at(0);
    }
    int challenge(const LadderRoleInfo& opponent) {
        fight::msg::CFightLadderRole duel;
        duel.myRank = static_cast<int16_t>(ladderRankOf(*client->player()));
        duel.targetRank = opponent.rank;
        duel.targetId = opponent.roleId;
        return request(duel);
    }
};

TEST_F(LadderTest, ARowDescribesWhoHoldsThePlace) {
    enter("veteran");
    request(fight::msg::CGetLadderRankList());
    const auto rows = received<fight::msg::SEnterLadder>().at(0).roles;
    ASSERT_EQ(rows.size(), 30u);
    int players = 0;
    for (const LadderRoleInfo& row : rows) {
        LadderRoleInfo expected;
        expected.rank = row.rank;
        expected.kind = fight::LadderRowKinds::RankEntry;
        expected.bag = row.bag;
        if (Player* const holder = world.find(row.roleId)) {
            const Fighter captain = captainOf(*holder);
            expected.camp = static_cast<uint8_t>(holder->role.camp);
            expected.roleId = holder->role.roleId;
            expected.name = holder->role.roleName;
            expected.level = holder->role.level;
            expected.heroIds = {{captain.id, static_cast<uint8_t>(captain.color)}};
            ++players;
        } else {
            expected.camp = static_cast<uint8_t>(row.rank % 6 + 1);
            expected.level = row.rank == 1 ? 100 : row.rank <= 3 ? 88 : row.rank <= 10 ? 76 : 64;
            expected.heroIds = {{row.heroIds.begin()->first, uint8_t{1}}};
        }
        EXPECT_EQ(textOf(row), textOf(expected));
        EXPECT_GT(row.bag.score, 0);
    }
    EXPECT_GT(players, 0);
}

TEST_F(LadderTest, ADaysDuelsAreCountedAndPayWhatTheyShow) {
    Player& player = enter("veteran");
    giveExperience(player, 10'000'000);
    const int most =
        attr::GetclevelconfigTableInstance().getRecorder(player.role.level).invitetimes;
    for (int used = 0; used < most; ++used) {
        const auto before = page();
        const int64_t silver = player.role.money;
        EXPECT_EQ(before.usedFights, used);
        LadderRoleInfo opponent;
        for (const LadderRoleInfo& row : before.roles)
            if (row.rank == before.myRank - 1) opponent = row;
        ASSERT_EQ(challenge(opponent), 0);
        EXPECT_THAT(told<attr::SRefreshBiwu>(), ElementsAre(std::to_string(used + 1)));
        EXPECT_EQ(received<fight::msg::SFightLadderRole>().size(), 1u);
        const auto result = received<fight::msg::SSendBattleScript>().at(0).result;
        EXPECT_EQ(player.role.money, silver + result.money);
        const auto after = page();
        EXPECT_EQ(after.myScore, before.myScore + result.reward);
        EXPECT_EQ(after.myRank, before.myRank - (result.outcome > 0));
    }
    EXPECT_EQ(challenge(page().roles.front()), refusal::NoMoreToday);
    messages.clear();
    world.advanceTo(world.now() + World::Day);
    EXPECT_THAT(told<attr::SRefreshBiwu>(), ElementsAre("0"));
    LadderRoleInfo first;
    first.rank = 1;
    EXPECT_EQ(challenge(first), refusal::Impossible) << "it is not on the player's page";
}

}  // namespace
}  // namespace server
