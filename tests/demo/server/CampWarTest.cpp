// Tests the camp war: its rounds, boosts and chests, its prize, and the offers for its points.
#include <gmock/gmock.h>

#include <algorithm>

#include "protocols/CampWar.h"
#include "protocols/Msg.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using namespace campwar;
using namespace campwar::msg;
using testing::Each;
using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

// Both are results of requests. `PrizePaid` answers a successful claim, so a result other than 0
// is not always a refusal.
constexpr int PrizePaid = 760, TooLate = 761;

class CampWarTest : public ServerTest {
protected:
    void wait(int seconds) {
        // With the record cleared, the first state or log found afterwards is the first one sent
        // during this wait.
        messages.clear();
        world.advanceTo(world.now() + seconds * World::Second);
    }
    // Requests the page of the camp war, and waits for the war that this starts 20 seconds later.
    void beginWar() {
        request(CGetCampWarMainView());
        wait(20);
    }
    // Buys a boost for the whole camp, unlike CAddCampWarBuff, which is the player's own cheer.
    int buyBuff(int type) {
        CAddAllCampWarBuff purchase;
        purchase.buffType = type;
        return request(purchase);
    }
    int setAutomatic(bool on) {
        CAutoCampWar choice;
        choice.on = on;
        request(choice);
        // The outcome stands in the reply message, so the result of the request itself is ignored.
        return received<SAutoCampWar>().at(0).result;
    }
    std::set<int> campsOf(const std::list<RRoleInfo>& roles) {
        std::set<int> camps;
        // Each id must belong to somebody in the world, as the result of the lookup is used
        // unchecked. The set merges equal camps, so a size of 1 means that all come from the same
        // one.
        for (const RRoleInfo& role : roles) camps.insert(world.find(role.roleId)->role.camp);
        return camps;
    }
};

// Keeps the order of the list, so comparing two results also compares the order of the roles.
std::vector<int64_t> idsOf(const std::list<RRoleInfo>& roles) {
    std::vector<int64_t> ids;
    for (const RRoleInfo& role : roles) ids.push_back(role.roleId);
    return ids;
}

TEST_F(CampWarTest, APlayerFightsAllOtherCampsAndSeesEachPointAndThePrize) {
    Player& player = enter("veteran");
    const RoleDetail& role = player.role;
    request(CGetCampWarMainView());
    auto state = received<SSendCampWarState>().at(0);
    EXPECT_EQ(std::tuple(state.state, state.timeLeft), std::tuple(0, 20 * World::Second));
    EXPECT_EQ(request(CStartCampWarFight()), refusal::Impossible) << "nobody fights yet";
    wait(20);

    std::set<int> enemies;
    // `score` counts fights only, `points` also the 100 for each cheer. A first win with a streak
    // of 1 brings 5 + 5 = 10, which makes a score of 10 and 110 points.
    int score = 0;
    int points = 0;
    int64_t deathTime = 0;
    for (int round = 1; round <= 5; ++round) {
        state = received<SSendCampWarState>().at(0);
        EXPECT_EQ(std::tuple(state.state, state.timeLeft), std::tuple(round, 120 * World::Second));
        const std::set<int> camps = campsOf(state.enemyRoles);
        EXPECT_EQ(camps.size(), 1u);
        enemies.insert(camps.begin(), camps.end());

        // Joining once is enough: the player takes part in the later rounds without another
        // request.
        if (round == 1) request(CStartCampWarFight());
        const int gold = role.yuanbao;
        EXPECT_EQ(request(CAddCampWarBuff()), 0);
        EXPECT_EQ(received<SAddCampWarBuff>().at(0).cheerCount, round);
        // Each cheer of the war costs 10 more than the last: 10, 20 and so on up to 50. The gold
        // is copied first because `role` refers to the live state.
        EXPECT_EQ(role.yuanbao, gold - 10 * round);
        points += 100;

        // The fights take place 30 seconds into the round. From then on, cheers and camp boosts
        // come too late.
        wait(30);
        const auto log = received<SCampWarMessages>().at(0);
        const auto fight =
            std::find_if(log.messages.begin(), log.messages.end(),
                         [&](const auto& message) { return message.name == role.roleName; });
        ASSERT_NE(fight, log.messages.end());
        const bool won = fight->result == FightResults::Won;
        EXPECT_EQ(fight->score, won ? 5 + 5 * fight->winStreak : 3);
        // The clock stands at the moment of the fight, so this is the time that the page must
        // report. It stays 0 until the first defeat, and a later defeat replaces it.
        if (!won) deathTime = world.now();
        score += fight->score;
        points += fight->score;
        EXPECT_EQ(std::tuple(log.counter1, log.counter2), std::tuple(score, points));
        EXPECT_EQ(request(CAddCampWarBuff()), TooLate);
        EXPECT_EQ(buyBuff(0), TooLate);

        request(CGetCampWarMainView());
        EXPECT_EQ(received<SSendCampWarState>().at(0).cheerCount, round);
        const auto view = received<SGetCampWarMainView>().at(0);
        EXPECT_EQ(std::tuple(view.joined, view.fightState, view.deathTime, view.counter1,
                             view.counter2, view.cheerCount, view.camp),
                  std::tuple(1, 1, deathTime, score, points, round, role.camp));
        EXPECT_EQ(campsOf(view.ownRoles), std::set<int>{role.camp});
        EXPECT_EQ(idsOf(view.enemyRoles), idsOf(state.enemyRoles));
        // Together with the 30 seconds above this fills the 120 of the round. The record then
        // begins with the state of the next round or, after the fifth, with that of the pause.
        wait(90);
    }
    EXPECT_EQ(enemies, (std::set{2, 3, 4, 5, 6}));
    state = received<SSendCampWarState>().at(0);
    EXPECT_EQ(std::tuple(state.state, state.timeLeft), std::tuple(0, 5 * World::Minute));

    request(CGetCampWarRank());
    const auto lists = received<SGetCampWarRank>().at(0);
    const auto own = std::find_if(lists.roles.begin(), lists.roles.end(),
                                  [&](const auto& row) { return row.roleId == role.roleId; });
    const auto camp = std::find_if(lists.camps.begin(), lists.camps.end(),
                                   [&](const auto& row) { return row.camp == role.camp; });
    ASSERT_NE(own, lists.roles.end());
    ASSERT_NE(camp, lists.camps.end());
    EXPECT_EQ(own->score, score);
    request(CGetCampWarMainView());
    auto end = received<SSendCampWarEndInfo>().at(0);
    EXPECT_EQ(end.winner.camp, lists.camps.front().camp);
    EXPECT_EQ(end.bestRole.roleId, lists.roles.front().roleId);
    EXPECT_EQ(std::tuple(end.counter1, end.counter2, end.myRank, end.endValue, end.hasPrize),
              std::tuple(score, points, own->rank, 1, 1));

    const int gold = role.yuanbao;
    // The first of the six camps pays 120 gold, the last 20.
    const int prize = 20 * (7 - camp->rank);
    EXPECT_EQ(request(CGetCampWarPrize()), PrizePaid);
    // The amount is sent as text, so it is encoded in the same way for the comparison.
    EXPECT_TRUE(received<dravel::gsp::msg::SSendMsgNotify>().at(0).parameters ==
                encoded({std::to_wstring(prize)}));
    EXPECT_EQ(role.yuanbao, gold + prize);
    EXPECT_EQ(request(CGetCampWarPrize()), refusal::AlreadyTaken);
    // Once the prize is taken, both fields about it must change from 1 to 0.
    request(CGetCampWarMainView());
    end = received<SSendCampWarEndInfo>().at(0);
    EXPECT_EQ(std::tuple(end.endValue, end.hasPrize), std::tuple(0, 0));
}

TEST_F(CampWarTest, RivalsAreLeftOverBeforePlayersAndTheWeakestFirst) {
    // Fights a round. Returns those of the player's camp who had no opponent.
    const auto leftOver = [this] {
        // Waits for the log of the fights first, then for the rest of the round, so that the next
        // call meets a new round.
        wait(30);
        const auto log = received<SCampWarMessages>().at(0);
        std::vector<std::wstring> names;
        for (const CampWarMessage& fight : log.messages)
            if (fight.result == FightResults::Bye) names.push_back(fight.name);
        wait(90);
        return names;
    };
    const auto join = [this](int level) {
        // Each level gets its own account, and `enter` makes it the current client. The account
        // "veteran" only starts the war and doesn't join.
        enter("level " + std::to_string(level)).role.level = static_cast<int16_t>(level);
        request(CStartCampWarFight());
    };
    enter("veteran");
    beginWar();
    join(14);
    std::vector<std::wstring> expected;
    // The current client is the player who joined last. The names keep the order of `rivals`,
    // whose first in this camp is expected to be the weakest.
    for (const Player* rival : world.rivals())
        if (rival->role.camp == client->player()->role.camp)
            expected.push_back(rival->role.roleName);
    EXPECT_THAT(leftOver(), ElementsAre(expected.front()));

    for (int level = 15; level <= 23; ++level) join(level);
    // Ten players have joined by now. All rivals of the camp are left over, and so are the two
    // players of the lowest levels, which leaves eight with an opponent.
    expected.insert(expected.end(), {L"level 14", L"level 15"});
    EXPECT_THAT(leftOver(), UnorderedElementsAreArray(expected)) << "ten are too many";
}

// Rivals of a low level fight with a part of their strength only.
TEST_F(CampWarTest, APlayerOfALowLevelMeetsRivalsWhoCanWin) {
    Player& player = enter("veteran");
    for (const int16_t level : {14, 18}) {
        player.role.level = level;
        // The level was set directly, so the troops must be brought in line with it before the
        // war.
        refreshTroops(player);
        beginWar();
        request(CStartCampWarFight());
        int defeats = 0;
        for (int round = 1; round <= 5; ++round) {
            wait(30);
            const auto log = received<SCampWarMessages>().at(0);
            // Adds 1 for a lost fight of this player and 0 for any other message.
            for (const CampWarMessage& fight : log.messages)
                defeats += fight.name == player.role.roleName && fight.result == FightResults::Lost;
            wait(90);
        }
        EXPECT_GT(defeats, 0) << level;
        // Passes the five minutes of pause after a war, so that `beginWar` can start a new one for
        // the second level.
        wait(300);
    }
}

TEST_F(CampWarTest, ACampGetsFiveBoostsOfAKindAndEachFighterBuysOneOfThem) {
    constexpr int Kind = 2;
    // Somebody has to be there to start the war. The loop enters this account again as the first
    // buyer.
    enter("ann").role.level = 30;
    beginWar();
    int count = 0;
    // Six accounts for five boosts: they find 0 to 5 of them bought, so only the last is turned
    // away.
    for (const char* account : {"ann", "bob", "cid", "dora", "ed", "flo"}) {
        Player& player = enter(account);
        player.role.level = 30;
        request(CStartCampWarFight());
        const auto view = received<SGetCampWarMainView>().at(0);
        count = *std::next(view.buffValue.begin(), Kind);
        const bool isAvailable = count < 5;
        EXPECT_THAT(view.buffMax, Each(5));
        EXPECT_EQ(*std::next(view.buffAvailable.begin(), Kind), isAvailable);
        // Enough for the price of 20, so a refusal can't be due to a lack of gold.
        give(player, Currency::Gold, 50);
        const int gold = player.role.yuanbao;
        EXPECT_EQ(buyBuff(Kind), isAvailable ? 0 : int{refusal::Impossible}) << account;
        EXPECT_EQ(player.role.yuanbao, gold - (isAvailable ? 20 : 0));
        const auto news = received<SAddAllCampWarBuff>();
        ASSERT_EQ(news.size(), isAvailable ? 1u : 0u);
        if (!isAvailable) continue;
        EXPECT_EQ(std::tuple(news[0].name, news[0].buffType),
                  std::tuple(player.role.roleName, Kind));
        EXPECT_EQ(*std::next(news[0].buffValue.begin(), Kind), count + 1);
        // The buyer can't buy this kind again even while the camp still has some left, as the
        // second attempt confirms.
        EXPECT_EQ(*std::next(news[0].buffAvailable.begin(), Kind), 0);
        EXPECT_EQ(buyBuff(Kind), refusal::Impossible) << "a second one";
    }
    EXPECT_EQ(count, 5) << "the last one came too late";
}

TEST_F(CampWarTest, WhoFightsAutomaticallyPaysForACheerInEachRoundThatItsGoldAllows) {
    Player& player = enter("veteran");
    // Leaves 9 gold, one less than the first cheer costs.
    take(player, Currency::Gold, player.role.yuanbao - 9);
    EXPECT_EQ(setAutomatic(true), AutoCheerResults::NoMoney);
    // Makes 9 + 1 + 20 = 30. The first round takes 10 and leaves 20, the second takes 20 and
    // leaves nothing, so in the third the number of cheers stays at 2.
    give(player, Currency::Gold, 1 + 20);
    EXPECT_EQ(setAutomatic(true), AutoCheerResults::On);
    beginWar();
    for (const auto& [cheers, gold] : {std::pair(1, 20), {2, 0}, {2, 0}}) {
        const auto state = received<SSendCampWarState>().at(0);
        EXPECT_EQ(std::tuple(state.autoFight, state.cheerCount), std::tuple(1, cheers));
        EXPECT_EQ(player.role.yuanbao, gold);
        wait(120);
    }
    EXPECT_EQ(setAutomatic(false), AutoCheerResults::Off);
    request(CGetCampWarMainView());
    EXPECT_EQ(received<SSendCampWarState>().at(0).autoFight, 0);
}

TEST_F(CampWarTest, AChestFallsEveryEightSecondsTenTimesAWar) {
    enter("veteran");
    EXPECT_EQ(request(CGetCampWarFall()), refusal::Impossible) << "there is no war";
    beginWar();
    // Eleven steps: the chests leave 9 down to 0, and at -1 there is none to take.
    for (int left = 9; left >= -1; --left) {
        // The second request for the same chest still succeeds but brings no item and doesn't
        // lower the number left.
        for (const bool isFirst : {true, false}) {
            EXPECT_EQ(request(CGetCampWarFall()), 0);
            EXPECT_EQ(received<SGetCampWarFall>().at(0).lootLeft, std::max(left, 0));
            EXPECT_EQ(received<item::SShowAddItem>().size(), isFirst && left >= 0 ? 1u : 0u);
        }
        wait(8);
    }
}

TEST_F(CampWarTest, PointsBuyOnlyTheWarsOwnOffers) {
    // The offer of silk costs 200 points. Each CAddCampWarBuff earns 100.
    constexpr int OfferOfTheRaids = 1, Silk = 3208, SilkOffer = 6;
    const Player& player = enter("veteran");
    beginWar();
    CBuyCampWarItem purchase;
    purchase.id = SilkOffer;
    // The player doesn't fight, so the points come from cheers alone: 100 are too few, and the
    // second cheer makes exactly 200.
    request(CAddCampWarBuff());
    EXPECT_EQ(request(purchase), refusal::NoPoints);
    request(CAddCampWarBuff());
    purchase.id = OfferOfTheRaids;
    EXPECT_EQ(request(purchase), refusal::Impossible);
    const int silk = countItems(player, Silk);
    purchase.id = SilkOffer;
    EXPECT_EQ(request(purchase), 0);
    // All 200 are spent, so neither of the two refused purchases has cost or left any points.
    EXPECT_EQ(received<SBuyCampWarItem>().at(0).counter2, 0);
    EXPECT_EQ(countItems(player, Silk), silk + 5);
}

}  // namespace
}  // namespace server
