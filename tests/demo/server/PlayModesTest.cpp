// Tests the play modes (the lucky wheel, the raid boss, exploration, training and others): their
// rules, their rewards, and the notices that they send without a request.
#include <algorithm>

#include "config/battle.h"
#include "config/item.h"
#include "config/main.h"
#include "config/task.h"
#include "demo/server/Fight.h"
#include "demo/server/Friendships.h"
#include "demo/server/Preparation.h"
#include "protocols/CampWar.h"
#include "protocols/Chips.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Helper.h"
#include "protocols/Heroes.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/RaidBoss.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"
#include "tests/demo/ServerTest.h"

namespace server {
namespace {

using namespace play;

using PlayModesTest = ServerTest;

// Follows the marks of the wheels through a day: they are set at the login, go out when the wheel
// is opened, and return with the next day.
TEST_F(PlayModesTest, AWheelIsMarkedEachDayUntilItsFreeDrawIsSeen) {
    enter("veteran");
    EXPECT_FALSE(hasNews(NewsIds::FirstExtraWheel + 1)) << "it takes VIP 5";
    turntable::CMainView look;
    for (const int id : {NewsIds::Wheel, NewsIds::FirstExtraWheel}) {
        EXPECT_TRUE(hasNews(id));
        // Raised before each request, so the first mark is checked with one wheel and the second
        // mark with the wheel after it.
        ++look.wheel;
        request(look);
        EXPECT_FALSE(hasNews(id));
    }
    constexpr int BoardIsNew = 631;
    // No draw has been made yet, so there is no reason to replace the board.
    EXPECT_EQ(request(turntable::CFlushTurnTable()), BoardIsNew);
    world.advanceTo(world.now() + World::Day);
    EXPECT_TRUE(hasNews(NewsIds::Wheel));
}

TEST_F(PlayModesTest, ASpecialDrawCostsSilverAndLeavesTheFreeOne) {
    const Player& player = enter("veteran");
    // The special draw has to come first. It must leave the free draw in place, which the ordinary
    // draw then uses up without costing silver.
    for (const int kind : {turntable::DrawKinds::Special, turntable::DrawKinds::Ordinary}) {
        const bool isSpecial = kind == turntable::DrawKinds::Special;
        const int64_t silver = player.role.money;
        turntable::CTurnTable draw;
        draw.kind = static_cast<int8_t>(kind);
        request(draw);
        EXPECT_EQ(received<turntable::STurnTable>().at(0).freeDraw, isSpecial);
        // Both sides are bool: silver is spent exactly when the draw is special.
        EXPECT_EQ(player.role.money < silver, isSpecial);
    }
}

TEST_F(PlayModesTest, AVipLevelThatOpensAWheelOffersItAtTheNextLogin) {
    // Enters twice. The first entry is only used to set the VIP level on the role, and its
    // messages are dropped, so what is returned comes from the second login.
    const auto offersAt = [this](int vipLevel) {
        enter("veteran").role.vipLevel = static_cast<int8_t>(vipLevel);
        messages.clear();
        enter("veteran");
        return received<turntable::SVipTurnTableState>();
    };
    EXPECT_TRUE(offersAt(4).empty());
    const auto offers = offersAt(5);
    ASSERT_EQ(offers.size(), 1u);
    // Level 5 adds the second and the fourth wheel to the offer but not the third.
    EXPECT_EQ(std::tie(offers[0].wheel2, offers[0].wheel3, offers[0].wheel4), std::tuple(1, 0, 1));
    // The level has not changed since the last call, so the same offer must not come again.
    EXPECT_TRUE(offersAt(5).empty());
}

TEST_F(PlayModesTest, ARaidBossWaitsUntilItEscapesAndStaminaBringsTheNext) {
    // Asks for the status of the play with number 1 and returns whether it is 1, which means here
    // that a boss can be fought.
    const auto waits = [this] {
        CPlayStatus question;
        question.playId = 1;
        request(question);
        return received<SPlayStatus>().at(0).status == 1;
    };
    enter("novice");
    EXPECT_FALSE(waits());
    Player& player = enter("veteran");
    // Opening the view makes sure that a boss is there, and its hour begins.
    request(raidboss::CMainView());
    EXPECT_TRUE(waits());
    world.advanceTo(world.now() + World::Hour);
    EXPECT_FALSE(waits());
    // The escaped boss is not replaced by the passing of time but by the 10 points of stamina that
    // are spent.
    take(player, Currency::Stamina, 10);
    EXPECT_TRUE(waits());
}

TEST_F(PlayModesTest, ARaidBossKeepsItsWoundsAndEachAttackEarnsHonour) {
    Player& player = enter("veteran");
    // A copy, since the loop cuts the player's troop down to one hero and puts it back after each
    // attack.
    const std::list<Troop> troop = player.role.troops;
    request(raidboss::CMainView());
    raidboss::SRankView ranking;
    // The first pass fights a fresh boss and the second fights the same one with its wounds.
    for (const bool isWounded : {false, true}) {
        player.role.troops.resize(1);  // a single hero, so that the boss survives
        request(raidboss::CAttack());
        const auto script = received<fight::msg::SSendBattleScript>().at(0);
        const fight::FighterInfo& boss = script.fighters.at(SlotCount + 2);
        // In the first script the boss's army is 0, though it is unhurt. In the second it is above
        // 0 and, by the next line, below the maximum, because the first attack's wounds remain.
        EXPECT_EQ(boss.army > 0, isWounded);
        EXPECT_LT(boss.army, boss.maxArmy);

        player.role.troops = troop;
        // Keeps the honour of the previous pass before ranking is overwritten. In the first pass
        // this is the value of an empty message.
        const int honour = ranking.honour;
        request(raidboss::CRankView());
        ranking = received<raidboss::SRankView>().at(0);
        EXPECT_GT(ranking.honour, honour);
    }

    // The full troop attacks once in each round, and then 10 points of stamina and a look at the
    // view prepare the next one. This earns enough honour for a place among the first three.
    for (int bosses = 1; bosses <= 3; ++bosses) {
        request(raidboss::CAttack());
        take(player, Currency::Stamina, 10);
        request(raidboss::CMainView());
    }
    request(raidboss::CRankView());
    ranking = received<raidboss::SRankView>().at(0);
    // ASSERT, because the next line steps rank - 1 rows into the list. Ranks start at 1, so the
    // first row belongs to rank 1.
    ASSERT_LE(ranking.rank, 3);
    EXPECT_EQ(std::next(ranking.roles.begin(), ranking.rank - 1)->roleId, player.role.roleId);
}

TEST_F(PlayModesTest, ABeatenRaidBossLeavesAPrizeAndHonourBuysAwards) {
    Player& player = enter("veteran");
    EXPECT_FALSE(received<SPlayStatus>().empty()) << "at the login";
    // Makes the player strong enough to win with a single attack, which the test requires below.
    giveExperience(player, 10'000'000);
    request(raidboss::CMainView());
    const auto boss = received<raidboss::SMainView>().at(0);
    EXPECT_EQ(boss.bossLevel, 60);
    // The clock stands still between the request and this line, so the time can be compared
    // exactly.
    EXPECT_EQ(boss.escapeTime, world.now() + World::Hour);
    EXPECT_TRUE(received<item::SShowAddItem>().empty());
    request(raidboss::CAttack());
    ASSERT_GT(received<fight::msg::SSendBattleScript>().at(0).result.outcome, 0);
    // The boss is beaten, so there is nothing left to attack until a new one comes.
    EXPECT_EQ(request(raidboss::CAttack()), refusal::Impossible);
    // The prize is not given by the attack. It comes with the next look at the view, which is why
    // no item was shown before.
    request(raidboss::CMainView());
    EXPECT_EQ(received<item::SShowAddItem>().size(), 1u);
    const auto view = received<raidboss::SMainView>().at(0);

    request(raidboss::CRankView());
    const auto ranking = received<raidboss::SRankView>().at(0);
    EXPECT_EQ(std::tie(view.rank, view.honour), std::tie(ranking.rank, ranking.honour));
    raidboss::SExchangeView awards;
    awards.rank = ranking.rank;
    // Destroying the boss's whole army has earned 200.
    awards.totalHonour = 200;
    // The expected message is built by hand and compared as text, so the list of awards and its
    // order must match too.
    awards.awardIds = {1, 2, 3, 4, 5};
    request(raidboss::CExchangeView());
    EXPECT_EQ(told<raidboss::SExchangeView>(), std::vector{textOf(awards)});
    CExchange purchase;
    purchase.awardId = 1;
    purchase.kind = ExchangeKinds::RaidBoss;
    // The award costs 100: the first purchase leaves 100 of the 200, the second leaves 0, and the
    // third is refused.
    EXPECT_EQ(request(purchase), 0);
    EXPECT_EQ(received<item::SShowAddItem>().at(0).items.at(0).itemNum, 5);
    awards.totalHonour = 100;
    // A purchase sends the list of awards again with the honour that is left.
    EXPECT_EQ(told<raidboss::SExchangeView>(), std::vector{textOf(awards)});
    EXPECT_EQ(request(purchase), 0) << "with the last of the honour";
    EXPECT_EQ(request(purchase), refusal::NoPoints);
}

TEST_F(PlayModesTest, TheLevelThatOpensTheRaidBossAnnouncesIt) {
    Player& player = enter("newcomer");
    // Below the required level the login reports the play as closed.
    EXPECT_EQ(received<SPlayStatus>().back().status, 0);
    while (!hasFeature(player, Feature::RaidBoss)) giveExperience(player, 100);
    // No request was sent in between. The status must come from the gain of a level itself, and
    // back() reads the latest one.
    EXPECT_EQ(received<SPlayStatus>().back().status, 1);
}

TEST_F(PlayModesTest, AnExplorationsViewCountsEveryVictoryAndPromisesItsPrize) {
    enter("veteran");
    // Counts on the test's side. The view's three counters must add up to this number after each
    // fight, whether it was won or lost.
    int victories = 0;
    for (int fights = 0; fights < 20; ++fights) {
        request(explore::CExplore());
        const int kind = received<explore::SExploreResult>().at(0).kind;
        request(explore::CConfirmStart());
        const auto result = received<fight::msg::SSendBattleScript>().at(0).result;
        const auto view = received<explore::SMainView>().at(0);
        if (result.outcome > 0) {
            ++victories;
            // The view names one prize for each kind of encounter, and a victory must bring the
            // one of the kind that was met.
            EXPECT_EQ(result.itemId, kind == explore::EncounterKinds::Monster ? view.reward1
                                     : kind == explore::EncounterKinds::Role  ? view.reward2
                                                                              : view.reward3);
        }
        EXPECT_EQ(view.monsters + view.roles + view.bosses, victories);
    }
    // The prize is checked only after victories, so most of the 20 fights must be won for the test
    // to mean much.
    EXPECT_GT(victories, 10);
}

TEST_F(PlayModesTest, AnEncounterIsDescribedAndItsVictoryIsListed) {
    Player& player = enter("veteran");
    // The run of 80 encounters is long, so the player gets more vigour for it.
    give(player, Currency::Vigour, 100);
    std::set<int> kinds;
    std::map<int32_t, int32_t> rivals;  // number of beaten rivals by camp
    for (int encounters = 0; encounters < 80; ++encounters) {
        request(explore::CExplore());
        const auto met = received<explore::SExploreResult>().at(0);
        // Starts empty. A rival must come without the fields of a monster or boss, and those
        // without the fields of a rival, or the texts differ.
        explore::SExploreResult expected;
        expected.kind = met.kind;
        if (met.kind == explore::EncounterKinds::Role) {
            // The rival must be a real player of this world, whose camp, name and captain then
            // have to match the description.
            Player* const rival = world.findByName(met.roleName);
            ASSERT_TRUE(rival);
            expected.camp = rival->role.camp;
            expected.roleName = rival->role.roleName;
            expected.rolePicture = captainOf(*rival).id;
        } else {
            const bool isBoss = met.kind == explore::EncounterKinds::Boss;
            const auto& figures = battle::GetcbattlenpcconfigTableInstance();
            // Only a boss has an npcId and the name that belongs to it. A common monster has 0 and
            // an empty name.
            expected.npcId = isBoss ? met.npcId : 0;
            expected.npcName = isBoss ? figures.getRecorder(met.npcId).name : L"";
            // The monster's name and picture are copied from the answer, so they are not compared.
            // The two lines below check only that a boss has no monsterName and that only a boss
            // has an npcId.
            expected.monsterName = met.monsterName;
            expected.monsterPicture = met.monsterPicture;
            EXPECT_EQ(met.monsterName.empty(), isBoss);
            EXPECT_EQ(met.npcId > 0, isBoss);
        }
        EXPECT_EQ(textOf(met), textOf(expected));
        kinds.insert(met.kind);

        request(explore::CConfirmStart());
        const auto result = received<fight::msg::SSendBattleScript>().at(0).result;
        // A defeat brings no prize and does not count in the history.
        if (result.outcome <= 0) continue;
        // The prize must really lie in the bag that belongs to its id, under the key that the
        // battle reported.
        EXPECT_EQ(ownItem(player, bagOf(result.itemId), result.itemKey).itemId, result.itemId);
        if (met.kind == explore::EncounterKinds::Role) ++rivals[met.camp];
    }
    // Makes sure that both branches above were used and all three kinds of encounters were met.
    EXPECT_EQ(kinds.size(), 3u);
    request(explore::CFightPVPHistory());
    const auto history = received<explore::SPVPHistoryView>().at(0);
    // The history counts victories over rivals only, by camp. A camp without any must be absent,
    // as it is in the map kept here.
    EXPECT_EQ(history.kills, rivals);
    EXPECT_EQ(history.title, L"Riverwise") << "for 16 to 59 victories";
}

TEST_F(PlayModesTest, AnInspirationLastsForTenFights) {
    const Player& player = enter("veteran");
    const int gold = player.role.yuanbao;
    EXPECT_EQ(request(explore::CRequestGuWu()), 0);
    // It cannot be bought again while it lasts, and the next line shows that the second request
    // cost nothing: 20 gold for both.
    EXPECT_EQ(request(explore::CRequestGuWu()), refusal::Impossible);
    EXPECT_EQ(player.role.yuanbao, gold - 20);
    // The view after the first fight shows 9 and after the tenth 0, and then a new one can be
    // bought.
    for (int left = 9; left >= 0; --left) {
        request(explore::CExplore());
        request(explore::CConfirmStart());
        EXPECT_EQ(received<explore::SMainView>().at(0).inspiration, left);
    }
    EXPECT_EQ(request(explore::CRequestGuWu()), 0);
}

TEST_F(PlayModesTest, ATrainingCostsItsPriceAndTeachesTwiceAsMuchOnWednesdays) {
    Player& player = enter("veteran");
    player.role.vipLevel = 6;
    // A reference, so extExp below shows the new value after each training.
    const Hero& hero = player.role.heroes.front();
    task::CBeginHeroTimeTask training;
    training.heroKey = hero.heroKey;
    // The price in silver and the experience grow with the player's level, which is 30.
    const struct {
        // At level 30 the first row costs 600 silver and teaches 120, and the second costs 20 gold
        // and teaches 750. The rows use different slots, since the first training is still running
        // when the second begins.
        int slot, task, silver, gold, experience, minutes;
    } cases[] = {{1, 1, 20 * 30, 0, 4 * 30, 30}, {4, 4, 0, 20, 25 * 30, 120}};
    for (const auto& each : cases) {
        const int64_t silver = player.role.money;
        // Copies of the values before the request, as hero and player change with it.
        const int gold = player.role.yuanbao, experience = hero.extExp;
        training.slot = static_cast<uint8_t>(each.slot);
        training.taskId = static_cast<uint8_t>(each.task);
        EXPECT_EQ(request(training), 0);
        EXPECT_EQ(silver - player.role.money, each.silver);
        EXPECT_EQ(gold - player.role.yuanbao, each.gold);
        // The table holds the plain experience. The gain is twice as much, 240 and 1500, because
        // the test's clock stands on a Wednesday.
        EXPECT_EQ(hero.extExp - experience, 2 * each.experience);
        task::SRefreshHeroTimeTask expected;
        // The third value is the end of the training. The clock has not moved since the request,
        // so it can be computed here.
        expected.task = {training.slot, training.taskId,
                         world.now() + each.minutes * World::Minute};
        expected.heroKey = hero.heroKey;
        EXPECT_EQ(told<task::SRefreshHeroTimeTask>(), std::vector{textOf(expected)});
    }
}

TEST_F(PlayModesTest, ATrainingIsDoneOnceADay) {
    const Player& player = enter("veteran");
    task::CBeginHeroTimeTask training;
    training.heroKey = player.role.troops.front().heroKey;
    training.taskId = training.slot = 1;
    // The second pass repeats everything on the next day and shows that the refusal was only for
    // that day.
    for (int day = 1; day <= 2; ++day) {
        EXPECT_EQ(request(training), 0);
        // Differs only in the task and not in the slot, so the place must be what refuses it.
        task::CBeginHeroTimeTask another = training;
        another.taskId = 2;
        EXPECT_EQ(request(another), refusal::Impossible) << "the place is taken";
        // An hour is longer than this training takes. The slot is free again, so the refusal below
        // has the other reason.
        world.advanceTo(world.now() + World::Hour);
        EXPECT_EQ(request(training), refusal::NoMoreToday);
        world.advanceTo(world.now() + World::Day);
    }
}

TEST_F(PlayModesTest, TheNewsOfACampWarHoldThePlayersOwnBuff) {
    const Player& player = enter("veteran");
    request(campwar::msg::CGetCampWarMainView());
    // Lets the war that was announced by the first view come closer before the player starts to
    // fight and buys the buffs.
    world.advanceTo(world.now() + 20 * World::Second);
    request(campwar::msg::CStartCampWarFight());
    request(campwar::msg::CAddAllCampWarBuff());

    request(campwar::msg::CGetCampWarMainView());
    // The buff's news must come with this view, in exactly one message, and one of its entries
    // must bear the player's own name.
    const auto news = received<campwar::msg::SAutoAllCampWarBuff>();
    ASSERT_EQ(news.size(), 1u);
    EXPECT_TRUE(std::any_of(news[0].messages.begin(), news[0].messages.end(),
                            [&](const auto& buff) { return buff.name == player.role.roleName; }));

    // After a minute of war there must be reports, and the player must be listed as having joined.
    world.advanceTo(world.now() + World::Minute);
    request(campwar::msg::CGetCampWarMainView());
    EXPECT_FALSE(received<campwar::msg::SCampWarMessages>().at(0).messages.empty());
    EXPECT_EQ(received<campwar::msg::SGetCampWarMainView>().at(0).joined, 1);
}

TEST_F(PlayModesTest, WhoCheersJoinsTheWarAndPaysOnlyFromItsLevelOn) {
    Player& player = enter("veteran");
    EXPECT_EQ(request(campwar::msg::CGetCampWarMainView()), 0);
    EXPECT_EQ(received<campwar::msg::SSendCampWarEndInfo>().size(), 1u) << "of the rivals' war";
    world.advanceTo(world.now() + 20 * World::Second);
    // No CStartCampWarFight was sent, so it is the cheer that makes the player join.
    EXPECT_EQ(request(campwar::msg::CAddCampWarBuff()), 0);
    ASSERT_EQ(received<campwar::msg::SGetCampWarMainView>().size(), 1u);
    EXPECT_EQ(received<campwar::msg::SGetCampWarMainView>()[0].joined, 1);

    // One level below the one that opens the camp war. Set directly, after the player has already
    // joined, so the cheer has to check the level itself.
    player.role.level = 13;
    const int gold = player.role.yuanbao;
    EXPECT_EQ(request(campwar::msg::CAddCampWarBuff()), refusal::LevelTooLow);
    // The level must be checked before the price is taken.
    EXPECT_EQ(player.role.yuanbao, gold);
}

TEST_F(PlayModesTest, AHiredSwordEarnsPointsAndNobodyIsThanked) {
    Player& player = enter("veteran");
    // The first heroes have keys that are also numbers of places in the formation. This hero's key
    // is higher, so the test notices if the server mixes up keys and places.
    player.role.troops.back().heroKey = giveHero(player, 9103).heroKey;
    request(helper::msg::CHelpers());
    // The hired sword is the last one in the list of helpers.
    const helper::Helpers sword = received<helper::msg::SHelpers>().at(0).helpers.back();
    helper::msg::CSaveSelectHelpers choice;
    choice.helperKind = 1;
    choice.roleId = sword.roleId;
    choice.helperType = sword.helperType;
    request(choice);
    request(form::msg::CGetForm());
    form::msg::CChangeForm formation;
    // The loop below raises helperSlot until it reaches a number that no slot has. The helper thus
    // gets the first free place after the starting value.
    formation.slots = received<form::msg::SGetFrom>().at(0).slots;
    while (formation.slots.count(++formation.helperSlot)) continue;
    EXPECT_EQ(request(formation), 0);

    // A copy of the points before the reward, so that the gain of 5 can be checked.
    const auto points = player.state<Friendships>().points;
    // The result 0 is the id of nobody: there is no friend to thank, but the points are earned
    // nevertheless.
    EXPECT_EQ(rewardHelp(player), 0);
    EXPECT_EQ(player.state<Friendships>().points, points + 5);
}

TEST_F(PlayModesTest, AChaptersPrizeIsWhatItsRowPromises) {
    Player& player = enter("veteran");
    const auto before = std::pair(player.role.money, player.role.exp);
    stage::CgetStageAward claim;
    claim.stageId = 103;
    EXPECT_EQ(request(claim), 0);
    // The table holds its numbers as wide strings, so the gains are turned into text for the
    // comparison.
    const auto& promise = task::GetcfubenconfigTableInstance().getRecorder(103);
    EXPECT_EQ(std::to_wstring(player.role.money - before.first), promise.rewardemoney);
    // This difference equals the prize only as long as no new level is reached, because a new
    // level starts with the experience that is left over.
    EXPECT_EQ(std::to_wstring(player.role.exp - before.second), promise.rewardexp);
    EXPECT_EQ(received<item::SShowAddItem>().at(0).items.size(), 3u);
}

// Level 14 opens the camp war. The game shows the notice of a new level after a battle, but not
// after a chapter's prize. So no such prize may bring level 14.
TEST_F(PlayModesTest, NoChaptersPrizeBringsLevelFourteen) {
    Player& player = enter("newcomer");
    for (const int chapter : {101, 102}) {
        // The battles of a chapter are numbered from its id: chapter 101 has 1011 to 1019. Their
        // experience is given as if each had been won once.
        for (int battle = chapter * 10 + 1; battle < chapter * 10 + 10; ++battle)
            giveExperience(player,
                           recordOf(task::GetcguankaconfigTableInstance(), battle).expreward);
        // Read after the battles and before the prize, so only the prize is tested. It may bring
        // no new level at all, which is stricter than the rule needs.
        const int level = player.role.level;
        const auto& record = recordOf(task::GetcfubenconfigTableInstance(), chapter);
        giveExperience(player, StringCover::WStrToNum<int>(record.rewardexp));
        EXPECT_EQ(player.role.level, level) << chapter;
    }
    // The newcomer stops just below level 14, so a change to these rewards in the tables can
    // easily break the rule.
    EXPECT_EQ(player.role.level, 13);
}

TEST_F(PlayModesTest, WhoHasFoughtInWarsReadsOfTheirPrizesAndGetsAll) {
    const Player& player = enter("veteran");
    // Called for its effect only: the letters that came before are read, and the loop sees just
    // those of its own wars.
    newLetters();
    int promised = 0;
    // Whoever comes 10 minutes after the view is too late and gets no letter. After 1 or 5 minutes
    // the war can still be joined, and one letter follows.
    for (const auto& [minutes, letters] :
         {std::pair(10, std::vector<int>()), {1, std::vector{615}}, {5, std::vector{615}}}) {
        request(campwar::msg::CGetCampWarMainView());
        world.advanceTo(world.now() + minutes * World::Minute);
        request(campwar::msg::CStartCampWarFight());
        // Gives the war time to end, because the letter comes only then.
        world.advanceTo(world.now() + 10 * World::Minute);
        EXPECT_EQ(newLetters(), letters) << "joined after " << minutes;
        const auto reply = received<msg::SReplySysMsg>().at(0);
        // The second parameter of a letter is the gold that it promises, sent as text. The first
        // pass has no letters and adds nothing.
        for (const msg::SysMsg& letter : reply.messages)
            promised +=
                StringCover::WStrToNum<int>(StringCover::OctectToWString(letter.parameters.at(1)));
    }
    const int gold = player.role.yuanbao;
    // A single request pays the prizes of both wars, so the gold must rise by the whole sum.
    request(campwar::msg::CGetCampWarPrize());
    EXPECT_EQ(player.role.yuanbao, gold + promised) << "for both wars";
}

TEST_F(PlayModesTest, TheFirstToReachAGoalHasItsAwardWhoeverLooksFirst) {
    Player& older = enter("ann");
    enter("bob").role.vipLevel = 10;
    // Comes after bob's new level and before ann's. The server must note here that bob was first,
    // although nobody has opened the page yet.
    request(CGameTime());
    older.role.vipLevel = 10;
    enter("ann");
    // Ann looks first and now has the same VIP level, but the goal must still bear bob's name.
    request(task::CGetAchievementInfo());
    const auto page = received<task::SSendGlobalAchievementInfo>().at(0).achievements;
    EXPECT_EQ(std::count_if(page.begin(), page.end(), [](auto& one) { return one.name == L"bob"; }),
              1);
    // A goal has a name exactly when somebody has reached it.
    for (const auto& one : page)
        EXPECT_EQ(one.state == task::AchievementStates::NotReached, one.name.empty()) << one.id;
}

TEST_F(PlayModesTest, EachCampHasItsOwnFirstsWhoseAwardsAreAnnounced) {
    enter("ann").role.level = 80;
    // Lets the server note ann's level before bob reaches the same one.
    request(CGameTime());
    Player& bob = enter("bob");
    // Bob is only the second with level 80, but the first in camp 2, so his camp's page must name
    // him once.
    bob.role.camp = 2;
    bob.role.level = 80;
    task::CGetAchievementInfo question;
    question.page = task::AchievementPages::Camp;
    request(question);
    const auto page = received<task::SSendCampAchievementInfo>().at(0).achievements;
    EXPECT_EQ(std::count_if(page.begin(), page.end(), [](auto& one) { return one.name == L"bob"; }),
              1);

    task::CGetAchievementAward claim;
    claim.page = task::AchievementPages::Personal;
    // Takes the personal awards out of the way without looking at the answers. The notice that
    // follows the last claim must then be about the camp's award, which is still waiting.
    for (claim.id = 100; claim.id <= 102; ++claim.id) request(claim);
    EXPECT_FALSE(received<task::SIsAchievementExist>().empty()) << "that of his camp waits";
}

TEST_F(PlayModesTest, ABattleDropsThingsOfTheOwnCamp) {
    Player& player = enter("veteran");
    // Set before the battles, so the drops have to follow the player's present camp.
    player.role.camp = 2;
    for (const int battle : {1012, 1015, 1018}) {
        stage::CFightStageBattle challenge;
        challenge.battleId = static_cast<int16_t>(battle);
        EXPECT_EQ(request(challenge), 0);
        const int drop = received<fight::msg::SSendBattleScript>().at(0).result.itemId;
        // Looks the dropped item up in the item table, and on failure prints its id.
        EXPECT_EQ(item::GetcitemattrTableInstance().getRecorder(drop).camp, player.role.camp)
            << drop;
    }
}

TEST_F(PlayModesTest, EachModeTellsANewcomerTheLevelThatOpensIt) {
    enter("newcomer");
    // The feature's number is the key of its record in the table, and the notice must carry that
    // record's level as its only parameter.
    const auto expectRefusal = [this](Feature feature, const aio::Protocol& message) {
        const auto& record =
            main::GetCPlayUnlockConfigTableInstance().getRecorder(static_cast<int>(feature));
        // The requests below are sent with empty fields. The level must therefore be checked
        // before the contents, or another refusal, such as that for a missing hero, would come
        // first.
        EXPECT_EQ(request(message), refusal::LevelTooLow) << record.id;
        EXPECT_TRUE(received<msg::SSendMsgNotify>().at(0).parameters == encoded({record.unlockLev}))
            << record.id;
    };
    expectRefusal(Feature::Ladder, fight::msg::CFightLadderRole());
    // Each way into the camp war needs its own check, so all three are tried.
    expectRefusal(Feature::CampWar, campwar::msg::CGetCampWarMainView());
    expectRefusal(Feature::CampWar, campwar::msg::CStartCampWarFight());
    expectRefusal(Feature::CampWar, campwar::msg::CAutoCampWar());
    expectRefusal(Feature::TrainingHall, task::CBeginHeroTimeTask());
    expectRefusal(Feature::BloodBattle, fight::msg::CBeginBloodFight());
    expectRefusal(Feature::RaidBoss, raidboss::CMainView());
    expectRefusal(Feature::Fragments, chips::msg::CGetChipsRoleInfo());
    expectRefusal(Feature::Evolution, hero::CUpgradeHero());
    expectRefusal(Feature::Cultivation, hero::CRequestXiulian());
    expectRefusal(Feature::Recasting, item::CRenewEquip());
    expectRefusal(Feature::Enhancing, item::CRefineEquip());
    expectRefusal(Feature::Exploration, explore::CExplore());
}

TEST_F(PlayModesTest, EachRewardIsTakenOnce) {
    const Player& player = enter("veteran");
    // Moves the clock from 10 to 12 o'clock, because the first meal (CGetLiangCao) is served at 11.
    world.advanceTo(world.now() + 2 * World::Hour);
    // Sends a claim twice. The first answer is not looked at, but if it was refused for another
    // reason, the second would hardly be AlreadyTaken. Stamina, silver and experience are copied
    // in between and must not change any more.
    const auto expectOnce = [&](const aio::Protocol& claim) {
        request(claim);
        const auto before = std::tuple(player.role.tili, player.role.money, player.role.exp);
        EXPECT_EQ(request(claim), refusal::AlreadyTaken) << claim.getType();
        EXPECT_EQ(std::tuple(player.role.tili, player.role.money, player.role.exp), before);
    };
    expectOnce(task::CGetLiangCao());
    expectOnce(task::CGetQiandaoReward());
    task::CGetAchievementAward achievement;
    achievement.id = 101;
    achievement.page = task::AchievementPages::Personal;
    expectOnce(achievement);
    task::CGetDengluActivityReward day;
    day.id = 10;
    expectOnce(day);
    task::CGetRookieActivityAward present;
    present.id = 1;
    expectOnce(present);
    // The second present is taken only once here, because the notice that follows it is what
    // matters.
    present.id = 2;
    request(present);
    EXPECT_FALSE(received<SNotifyNew>().empty()) << "the game forgets its mark, but a third waits";
    stage::CGetStageReward stars;
    stars.stageId = 103;
    expectOnce(stars);
    stage::CgetStageAward chapter;
    chapter.stageId = 103;
    expectOnce(chapter);
}

TEST_F(PlayModesTest, ASignInThatMidnightOvertakesIsStillFree) {
    const Player& player = enter("veteran");
    // The clock now stands five seconds after midnight, so day 10 is already yesterday.
    world.advanceTo(world.now() + world.untilNext(World::Day) + 5 * World::Second);
    // Day 10 ended only moments ago and costs nothing. Day 9 is really late and costs 20 gold.
    for (const auto& [day, price] : {std::pair(10, 0), {9, 20}}) {
        const int gold = player.role.yuanbao;
        task::CGetDengluActivityReward claim;
        claim.id = day;
        EXPECT_EQ(request(claim), 0);
        EXPECT_EQ(gold - player.role.yuanbao, price) << day;
    }
}

}  // namespace
}  // namespace server
