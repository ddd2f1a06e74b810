// Tests the rows of the ladder, and the duels with their rewards and letters.
#include "demo/server/Ladder.h"

#include <gmock/gmock.h>

#include "config/attr.h"
#include "demo/server/Fight.h"
#include "protocols/Fight.h"
#include "protocols/Heroes.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using fight::LadderRoleInfo;
using testing::ElementsAre;

class LadderTest : public ServerTest {
protected:
    // Opens the ladder and returns a copy of the answer. Ranks change with each victory, so tests
    // ask for a new page before they choose an opponent.
    fight::msg::SEnterLadder page() {
        request(fight::msg::CEnterLadder());
        return received<fight::msg::SEnterLadder>().at(0);
    }
    // Sends a duel in the name of the player who entered last and returns the code. The player's
    // own rank is looked up at this moment, while the opponent's rank and id come from the given
    // row.
    int challenge(const LadderRoleInfo& opponent) {
        fight::msg::CFightLadderRole duel;
        duel.myRank = static_cast<int16_t>(ladderRankOf(*client->player()));
        duel.targetRank = opponent.rank;
        duel.targetId = opponent.roleId;
        return request(duel);
    }
    // Finds the row just above the player's. If there is none, for instance because the player is
    // first, the test is marked as failed and goes on with an empty row.
    static LadderRoleInfo oneAbove(const fight::msg::SEnterLadder& page) {
        for (const LadderRoleInfo& row : page.roles)
            if (row.rank == page.myRank - 1) return row;
        ADD_FAILURE() << "nobody stands above the player";
        return {};
    }
};

TEST_F(LadderTest, ARowDescribesWhoHoldsThePlace) {
    enter("veteran");
    request(fight::msg::CGetLadderRankList());
    const auto rows = received<fight::msg::SEnterLadder>().at(0).roles;
    ASSERT_EQ(rows.size(), 30u);
    int players = 0;
    for (const LadderRoleInfo& row : rows) {
        // Starts empty and gets only the fields that the row should have. As the texts are
        // compared, a surplus value in another field is noticed too.
        LadderRoleInfo expected;
        expected.rank = row.rank;
        expected.kind = fight::LadderRowKinds::RankEntry;
        // Copied from the row, so the comparison says nothing about the bag. Its score is checked
        // below.
        expected.bag = row.bag;
        // A place without a player has a roleId that finds nobody, and its row follows from the
        // rank alone.
        if (Player* const holder = world.find(row.roleId)) {
            const Fighter captain = captainOf(*holder);
            expected.camp = static_cast<uint8_t>(holder->role.camp);
            expected.roleId = holder->role.roleId;
            expected.name = holder->role.roleName;
            expected.level = holder->role.level;
            expected.heroIds = {{captain.id, static_cast<uint8_t>(captain.color)}};
            ++players;
        } else {
            // Gives a camp from 1 to 6: rank 1 has camp 2, rank 5 has camp 6 and rank 6 has camp
            // 1.
            expected.camp = static_cast<uint8_t>(row.rank % 6 + 1);
            expected.level = row.rank == 1 ? 100 : row.rank <= 3 ? 88 : row.rank <= 10 ? 76 : 64;
            // The hero's id is taken over from the row, so only its colour and the number of
            // heroes are checked.
            expected.heroIds = {{row.heroIds.begin()->first, uint8_t{1}}};
        }
        EXPECT_EQ(textOf(row), textOf(expected));
        EXPECT_GT(row.bag.score, 0);
    }
    // Without a player among the rows, the first branch would never have been tested.
    EXPECT_GT(players, 0);
}

TEST_F(LadderTest, ADaysDuelsAreCountedAndPayWhatTheyShow) {
    Player& player = enter("veteran");
    giveExperience(player, 10'000'000);
    // Read after the experience was given, because the number of duels depends on the level.
    const int most =
        attr::GetclevelconfigTableInstance().getRecorder(player.role.level).invitetimes;
    for (int used = 0; used < most; ++used) {
        const auto before = page();
        const int64_t silver = player.role.money;
        EXPECT_EQ(before.usedFights, used);
        ASSERT_EQ(challenge(oneAbove(before)), 0);
        EXPECT_THAT(told<attr::SRefreshBiwu>(), ElementsAre(std::to_string(used + 1)));
        EXPECT_EQ(received<fight::msg::SFightLadderRole>().size(), 1u);
        const auto result = received<fight::msg::SSendBattleScript>().at(0).result;
        EXPECT_EQ(player.role.money, silver + result.money);
        const auto after = page();
        EXPECT_EQ(after.myScore, before.myScore + result.reward);
        // The comparison counts as 1 after a victory and as 0 otherwise, so a lost duel must leave
        // the rank alone.
        EXPECT_EQ(after.myRank, before.myRank - (result.outcome > 0));
    }
    EXPECT_EQ(challenge(page().roles.front()), refusal::NoMoreToday);
    // The count must be announced by the new day itself and not by a request, so older messages
    // are removed first.
    messages.clear();
    world.advanceTo(world.now() + World::Day);
    EXPECT_THAT(told<attr::SRefreshBiwu>(), ElementsAre("0"));
    // The day's count is back at 0, so this refusal comes from the row, which has a rank but no
    // role.
    LadderRoleInfo first;
    first.rank = 1;
    EXPECT_EQ(challenge(first), refusal::Impossible) << "it is not on the player's page";
}

TEST_F(LadderTest, ANewCaptainWinsOneOfTheFirstFights) {
    Player& player = enter("newcomer");
    while (player.role.level < 5) giveExperience(player, 50);
    // One hero from each kind of draw joins, which makes three with the captain.
    for (const int kind : {hero::DrawKinds::Gold, hero::DrawKinds::Silver}) {
        hero::CSelectHero draw;
        draw.kind = static_cast<uint8_t>(kind);
        request(draw);
        hero::CAddTroop join;
        join.heroKey = received<hero::SSelectHero>().at(0).heroKey;
        request(join);
    }
    ASSERT_EQ(player.role.troops.size(), 3u);
    constexpr int Weapon = 4001;  // a weapon from the bundle that a newcomer starts with
    for (Troop& place : player.role.troops)
        if (!place.isCaptain) place.weaponKey = giveItem(player, Weapon).itemKey;

    const int before = ladderRankOf(player);
    // Stops after the first victory. The code 0 means only that the duel took place, not that it
    // was won.
    for (int fights = 0; fights < 5 && ladderRankOf(player) == before; ++fights)
        EXPECT_EQ(challenge(oneAbove(page())), 0);
    EXPECT_EQ(ladderRankOf(player), before - 1);
}

TEST_F(LadderTest, NeighboursHaveDifferentLeaders) {
    enter("newcomer");
    const auto rows = page().roles;
    ASSERT_GT(rows.size(), 5u);
    EXPECT_EQ(
        std::adjacent_find(rows.begin(), rows.end(),
                           [](const auto& a, const auto& b) { return a.heroIds == b.heroIds; }),
        rows.end());
}

TEST_F(LadderTest, WhoIsBeatenReadsOfThePlaceAndLosesNoMoreThanTheLoot) {
    Player& loser = enter("ann");
    request(fight::msg::CGetScoreBag());
    const int bag = received<fight::msg::SEnterLadder>().at(0).bag.score;
    // Measured after the first bag was paid out, so the gain at the end is that of the second bag
    // alone.
    const int64_t before = balance(loser, Currency::LadderScore);
    Player& winner = enter("bob");
    giveExperience(winner, 10'000'000);
    const int winnersRank = ladderRankOf(winner);
    LadderRoleInfo opponent;
    opponent.rank = static_cast<int16_t>(ladderRankOf(loser));
    opponent.roleId = loser.role.roleId;
    // Bob entered last, so he is the one who challenges. If he wins, the two swap places, which
    // the next line requires.
    challenge(opponent);
    ASSERT_EQ(ladderRankOf(loser), winnersRank);

    enter("ann");
    EXPECT_EQ(newLetters(), (std::vector{611, 612, 613}));
    EXPECT_TRUE(hasNews(NewsIds::Ladder));
    const auto rows = page().roles;
    // Opening the page is what removes the mark.
    EXPECT_FALSE(hasNews(NewsIds::Ladder));
    const auto own = std::find_if(rows.begin(), rows.end(), [](const auto& row) {
        return row.kind == fight::LadderRowKinds::OwnRow;
    });
    ASSERT_NE(own, rows.end());
    world.advanceTo(world.now() + World::Day);
    request(fight::msg::CGetScoreBag());
    const int64_t gain = balance(loser, Currency::LadderScore) - before;
    // The bag pays what ann's own row showed after the defeat. For a first bag of 1000, the gain
    // must lie between 901 and 999.
    EXPECT_EQ(gain, own->bag.score);
    EXPECT_LT(gain, bag);
    EXPECT_GT(gain, bag * 9 / 10);
}

}  // namespace
}  // namespace server
