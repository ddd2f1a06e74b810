// The battles of the demo's server, their scripts, and the sides that fight.
#include "demo/server/Fight.h"

#include <gmock/gmock.h>

#include "config/battle.h"
#include "config/item.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using testing::ElementsAre;
using FightTest = ServerTest;

constexpr int Figure = 11011;
// As the leader of npcWaves, this figure takes up more room in its wave than one fighter.
constexpr int Boss = 11014;

// Replays the script of a battle, and keeps track of the fighters on the field. Checks that each
// record fits them.
class Playback {
public:
    // Positions up to SlotCount are the player's own, the next SlotCount are the enemy's, and
    // higher ones are reserves. Reserves get their army here but no side until they enter the
    // field. An army of 0 in the script stands for a full one.
    explicit Playback(const fight::msg::SSendBattleScript& script) {
        for (const auto& [key, info] : script.fighters) {
            army_[info.pos] = info.army > 0 ? info.army : info.maxArmy;
            if (info.pos <= 2 * SlotCount) isOwn_[info.pos] = info.pos <= SlotCount;
        }
        // The three waves are played in order. A record without an attacker replaces fallen
        // fighters. After a wave, the fallen who were not replaced leave the field, so the next
        // wave cannot hit or replace them.
        for (const auto* wave : {&script.demos1, &script.demos2, &script.demos3}) {
            for (const fight::BattleDemo& record : *wave) {
                record.attacker ? attack(record) : replace(record);
                if (record.flag) kinds.insert(wave == &script.demos1 ? "picture" : "late picture");
                round = record.round;
            }
            for (const auto& [position, army] : army_)
                if (army == 0) isOwn_.erase(position);
        }
        if (!script.demos3.empty()) kinds.insert("third wave");
    }

    // Counts entries, not armies. This is right once a wave is over, because the fallen have been
    // removed by then.
    int standing(bool own) const {
        return static_cast<int>(std::count_if(
            isOwn_.begin(), isOwn_.end(), [&](const auto& unit) { return unit.second == own; }));
    }

    // The damage dealt by the player's side, and the number of its own fighters who fell. Both are
    // compared with the outcome of the battle.
    int64_t damage = 0;
    int losses = 0;
    int round = 0;
    std::set<std::string> kinds;

private:
    // A failed assertion leaves only this function and the replay goes on, so the caller has to
    // ask for failures itself.
    void attack(const fight::BattleDemo& record) {
        ASSERT_TRUE(isOwn_.count(record.attacker) && army_[record.attacker] > 0);
        ASSERT_TRUE(findRecord(item::GetcskillconfigTableInstance(), record.skillId));
        ASSERT_FALSE(record.targets.empty());
        const bool isOwn = isOwn_[record.attacker];
        kinds.insert(record.targets.size() > 1 ? "area" : "blow");
        for (const fight::TargetDemo& target : record.targets) {
            ASSERT_TRUE(isOwn_.count(target.pos) && isOwn_[target.pos] != isOwn);
            ASSERT_LT(target.value, 0);
            // Values are negative, and a blow may not take more than the target has left: a
            // fighter with 100 can lose at most 100. Flag 2 has to appear exactly when the army
            // reaches 0.
            ASSERT_GE(army_[target.pos] += target.value, 0);
            ASSERT_EQ(target.flag == 2, army_[target.pos] == 0);
            damage -= isOwn ? target.value : 0;
            losses += !isOwn && target.flag == 2;
        }
    }

    void replace(const fight::BattleDemo& record) {
        bool hasEnded = false;
        for (const fight::TargetDemo& target : record.targets) {
            ASSERT_TRUE(isOwn_.count(target.pos) && army_[target.pos] == 0);
            // A value of -1 means that no reserve takes this place. Such places come last in a
            // record, so a reserve after one of them is an error.
            if (target.value == -1) {
                hasEnded = true;
                kinds.insert("empty place");
                continue;
            }
            ASSERT_TRUE(!hasEnded && !isOwn_.count(target.value) && army_[target.value] > 0);
            // The reserve inherits the side of the fallen fighter, whose entry may therefore be
            // erased only after this.
            isOwn_[target.value] = isOwn_[target.pos];
            kinds.insert(isOwn_[target.pos] ? "own reserve" : "enemy reserve");
            isOwn_.erase(target.pos);
        }
    }

    // The army left at each position, with the reserves included from the start.
    std::map<int, int> army_;
    // By FighterInfo::pos: whether the fighter is the player's own. A fallen fighter stays in here
    // until a reserve replaces it, or the wave ends.
    std::map<int, bool> isOwn_;
};

// Draws a battle from the world's dice. The two players are picked independently, so one may meet
// itself. In about 70 of 100 battles, one to three waves of figures replace the rival's side.
Battle anyBattle(World& world) {
    Dice& dice = world.dice;
    Player& player = *dice.pick(world.rivals());
    Battle battle{sideOf(player), {sideOf(*dice.pick(world.rivals()))}};
    for (int helpers = dice.between(0, 3); helpers > 0; --helpers)
        battle.own.add(captainOf(*dice.pick(world.rivals())), dice.between(0, 6));
    if (dice.chance(70))
        battle.waves = npcWaves(dice.pick(idsOf(battle::GetcbattlenpcconfigTableInstance())),
                                player.role.level + dice.between(0, 40), dice.between(1, 3),
                                dice.between(1, 8));
    // Now and then a fighter of the last wave starts with part of its army, so that the scripts
    // also cover sides that are already weakened.
    if (dice.chance(20)) battle.waves.back().slots.begin()->second.armyLeft = 100;
    return battle;
}

TEST_F(FightTest, EveryScriptCanBePlayedAndItsNumbersAddUp) {
    std::set<std::string> kinds;
    std::set<int> stars;
    for (int i = 0; i < 1000; ++i) {
        const Outcome outcome = runBattle(anyBattle(world), world.dice);
        const Playback played(outcome.script);
        // The replay's assertions do not end this test, so it has to stop here at the first script
        // that does not fit.
        ASSERT_FALSE(HasFailure()) << "battle " << i;
        ASSERT_EQ(played.damage, outcome.damage);
        ASSERT_EQ(played.round, outcome.rounds);
        ASSERT_EQ(played.standing(false) == 0, outcome.won);
        // The sign tells who won and the number tells the last round: 12 is a victory in round 12,
        // and -30 a defeat at the limit of rounds.
        ASSERT_EQ(outcome.script.result.outcome, outcome.won ? played.round : -played.round);
        ASSERT_TRUE(outcome.won || played.standing(true) == 0 || outcome.rounds == 30);
        ASSERT_EQ(outcome.stars == 3, outcome.won && played.losses == 0);
        ASSERT_GT(outcome.script.encode().size(), 0u) << "too large to be sent";
        kinds.insert(played.kinds.begin(), played.kinds.end());
        stars.insert(outcome.script.result.stars);
    }
    // Shows that the random battles really reached these cases. The set is sorted and compared as
    // a whole, so a picture in a later wave would fail the test too.
    EXPECT_THAT(kinds, ElementsAre("area", "blow", "empty place", "enemy reserve", "own reserve",
                                   "picture", "third wave"));
    EXPECT_THAT(stars, ElementsAre(0, 1, 2, 3));
}

TEST_F(FightTest, WhoCannotHurtEachOtherStopAfterTheLastRound) {
    Side wall;
    // An enormous army without any attack, on both sides, so that nobody falls before the limit.
    // Whoever attacks has then not won. A side without fighters is refused before any fight.
    wall.add({Figure, 1, 0, {1e12, 0, 0, 0, 0}, {{4711}}});
    const Outcome outcome = runBattle({wall, {wall}}, world.dice);
    EXPECT_FALSE(outcome.won);
    EXPECT_EQ(outcome.rounds, 30);
    EXPECT_THROW(runBattle({wall, {Side()}}, world.dice), Refusal);
}

TEST_F(FightTest, ARivalOfALowLevelFightsWithPartOfItsStrengthAndAPlayerWithAll) {
    Player& rival = *world.rivals().front();
    // A rival fights with half of its strength at levels 1 and 15, with three quarters at 25, and
    // with all of it at 35 and 70. Speed is never reduced. At level 25, an attack of 400 would
    // count as 300.
    const struct {
        Player& player;
        int16_t level;
        double share;
    } cases[] = {{rival, 1, 0.5}, {rival, 15, 0.5}, {rival, 25, 0.75},
                 {rival, 35, 1},  {rival, 70, 1},   {enter("new"), 15, 1}};
    for (const auto& each : cases) {
        each.player.role.level = each.level;
        const Stats whole = captainOf(each.player).stats;
        const Stats used = sideOf(each.player).slots.at(1).stats;
        EXPECT_THAT((std::array{used.army, used.attack, used.defence, used.wisdom, used.speed}),
                    ElementsAre(whole.army * each.share, whole.attack * each.share,
                                whole.defence * each.share, whole.wisdom * each.share, whole.speed))
            << "level " << each.level;
    }
}

// The positions that the fighter at position 1 hits with this skill.
std::set<int> positionsHit(const Battle& battle, int skill, Dice& dice) {
    // Reads only the first wave and only the blows made with this skill, so blows by others or
    // with another skill do not blur the result.
    std::set<int> positions;
    const Outcome outcome = runBattle(battle, dice);
    for (const fight::BattleDemo& record : outcome.script.demos1)
        if (record.attacker == 1 && record.skillId == skill)
            for (const fight::TargetDemo& target : record.targets) positions.insert(target.pos);
    return positions;
}

TEST_F(FightTest, ABlowAlongAColumnHitsTheColumnThatTheGameShows) {
    constexpr int ColumnSkill = 5125;
    const Fighter wall{Figure, 1, 0, {1e9, 0, 0, 0, 0}, {{ColumnSkill}}};
    const struct {
        // Enemy slot n is position SlotCount + n, so 10 is slot 4 and 12 is slot 6. The attacker
        // in slot 1 faces the column of slots 1 and 4, and slot 4 is hit although slot 2 stands
        // further forward. If that column is empty, the blow goes to slot 6 and not to slot 2.
        std::vector<int> enemies;
        int hit;
    } cases[] = {{{2, 4}, 10}, {{2, 6}, 12}};
    for (const auto& [enemies, hit] : cases) {
        Battle battle{{{{1, wall}}, {}}, {Side()}};
        for (const int slot : enemies) battle.waves[0].add(wall, slot);
        EXPECT_THAT(positionsHit(battle, ColumnSkill, world.dice), ElementsAre(hit));
    }
}

TEST_F(FightTest, ABlowAtARowHitsAllOfIt) {
    constexpr int BackRowSkill = 5123, RowSkill = 5124;
    const Fighter wall{Figure, 1, 0, {1e9, 0, 0, 0, 0}, {}};
    // With all six enemy slots filled, the back row is positions 10 to 12 and the front row 7 to
    // 9. The enemies have no attack and huge armies, so the rows stay complete.
    for (const auto& [skill, first] : {std::pair(BackRowSkill, 10), {RowSkill, 7}}) {
        Fighter attacker = wall;
        attacker.skills = {{skill}};
        Battle battle{{{{1, attacker}}, {}}, {Side()}};
        for (int slot = 1; slot <= SlotCount; ++slot) battle.waves[0].add(wall, slot);
        EXPECT_THAT(positionsHit(battle, skill, world.dice),
                    ElementsAre(first, first + 1, first + 2));
    }
}

TEST_F(FightTest, TheSameSeedGivesTheSameBattle) {
    const Battle battle{sideOf(enter("veteran")), npcWaves(Boss, 30, 3, 5)};
    const auto script = [&](uint32_t seed) {
        // Each run gets dice of its own. Shared dice would go on where the last battle stopped,
        // and the two runs with seed 1 would differ.
        Dice dice(seed);
        return runBattle(battle, dice).script.encode();
    };
    EXPECT_TRUE(script(1) == script(1));
    EXPECT_FALSE(script(1) == script(2));
}

TEST_F(FightTest, PlayersBeatFiguresOfTheirLevelButNotFarStrongerOnes) {
    // Counts victories in 50 battles. The expected counts are 50 or 0, so luck must not be able to
    // turn these pairings round.
    const auto wins = [&](const Battle& battle) {
        int count = 0;
        for (int i = 0; i < 50; ++i) count += runBattle(battle, world.dice).won;
        return count;
    };
    EXPECT_EQ(wins({sideOf(enter("new")), npcWaves(Figure, 1, 1, 1)}), 50);
    EXPECT_EQ(wins({sideOf(enter("veteran")), npcWaves(Boss, 30, 3, 4)}), 50);
    EXPECT_EQ(wins({sideOf(enter("veteran")), npcWaves(Boss, 100, 3, 6)}), 0);
}

TEST_F(FightTest, TheLeaderComesWithTheLastWaveInItsMiddle) {
    const std::vector<Side> waves = npcWaves(Boss, 30, 3, 5);
    ASSERT_EQ(waves.size(), 3u);
    // Compares two truths: the leader stands in slot 2 exactly when the wave is the last one.
    for (const Side& wave : waves) EXPECT_EQ(wave.slots.at(2).id == Boss, &wave == &waves.back());
    EXPECT_EQ(waves[0].slots.size(), 5u);
    EXPECT_EQ(waves[2].slots.size(), 3u) << "a boss leaves less room";
}

TEST_F(FightTest, WhoComesWithTheNextWaveTakesHisOwnSlot) {
    const Fighter giant{Figure, 1, 0, {1e6, 1e6, 0, 0, 9}, {}};
    const Fighter dwarf{Figure, 1, 0, {1, 1, 0, 0, 1}, {}};
    // The giant beats both dwarfs of the first wave, and a single dwarf follows for slot 2. The
    // last record therefore names position SlotCount + 2 first, filled by the first reserve,
    // although the place before it is empty as well.
    const Battle battle{{{{1, giant}}, {}}, {{{{1, dwarf}, {2, dwarf}}, {}}, {{{2, dwarf}}, {}}}};
    const auto replaced = runBattle(battle, world.dice).script.demos1.back().targets;
    ASSERT_EQ(replaced.size(), 2u);
    EXPECT_EQ(replaced.front().pos, SlotCount + 2);
    EXPECT_EQ(replaced.front().value, 2 * SlotCount + 1);
}

TEST_F(FightTest, AReserveStandsWhereTheFallenStood) {
    constexpr int FirstReserve = 2 * SlotCount + 1;
    const Fighter wall{Figure, 1, 0, {1e9, 0, 0, 0, 0}, {}};
    const Fighter dwarf{Figure, 1, 0, {1, 0, 0, 0, 0}, {}};
    // The attacker in slot 3 faces the dwarf in enemy slot 3, whose army of 1 falls even to a
    // fighter without attack. The reserve takes over that place but keeps its own number, so the
    // blows that follow name FirstReserve and not the wall in slot 1.
    const Battle battle{{{{3, wall}}, {}}, {{{{1, wall}, {3, dwarf}}, {wall}}}};
    std::set<int> positions;
    const Outcome outcome = runBattle(battle, world.dice);
    for (const fight::BattleDemo& record : outcome.script.demos1)
        if (record.attacker == 3) positions.insert(record.targets.front().pos);
    EXPECT_THAT(positions, ElementsAre(SlotCount + 3, FirstReserve)) << "straight ahead";
}

TEST_F(FightTest, TheFormationHoldsJustTheTroop) {
    Player& player = enter("veteran");
    // Member 99 does not exist and slot 9 is beyond the field, so both entries are dropped.
    // Members 2 and 1 keep slots 3 and 6. Members 3, 4 and 5 then fill the free slots 1, 2 and 4
    // in order.
    player.state<Formation>().slots = {{1, 99}, {3, 2}, {6, 1}, {9, 3}};
    const std::map<int32_t, int32_t> expected = {{1, 3}, {2, 4}, {3, 2}, {4, 5}, {6, 1}};
    EXPECT_EQ(formationOf(player), expected);
    EXPECT_EQ(sideOf(player).slots.at(6).id, 9106);
    EXPECT_EQ(captainOf(player).id, 9106);
    // The number of evolutions goes into the lower four bits of the quality, under the colour: 5 *
    // 16 + 2 = 82. The captain stands in slot 6, which is also his position in the script.
    player.role.heroes.front().evolution = 2;
    const auto fighters = runBattle({sideOf(player), {sideOf(player)}}, world.dice).script.fighters;
    EXPECT_EQ(fighters.at(6).quality, 5 << 4 | 2) << "the colour of the frame and the evolutions";
}

}  // namespace
}  // namespace server
