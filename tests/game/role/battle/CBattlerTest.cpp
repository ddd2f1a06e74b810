#include "tests/game/role/battle/BattleStage.h"

namespace {

using testing::ElementsAre;

class CBattlerTest : public BattleStage {
protected:
    // Plays a battle up to the start of this attack. By default all twelve fighters take part.
    void Begin(const Demo& attack) {
        if (script.fighters.empty()) Stand({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
        script.demos1 = {attack};
        Send();
        UntilItPlays(attack.attacker, eActionPulse);
    }
    void AddSkill(int id, const std::string& attributes) {
        Add("item.cskillconfig",
            "id='" + std::to_string(id) + "' action1='5' action2='2' waittime='100' " + attributes);
    }
    // Creates the effect of a death, which shows the pictures "<name>0" and "<name>1".
    void MakeDeath(const std::string& name) {
        MakeAnimation(name, 2, 400);
        const auto folder = root / ("effect/animation/skill/dead_" + name);
        const std::string file = "dead_" + name + "_00";
        std::filesystem::create_directories(folder);
        std::filesystem::rename(root / ("effect/ani/" + name + ".vpk"), folder / (file + ".vpk"));
        std::filesystem::rename(root / ("effect/ani/" + name), folder / file);
    }
    // The width of the filled part of the bar at this height.
    float Filled(const std::string& layer, float y) const {
        float width = 0;
        for (const Quad& quad : Quads(layer))
            if (std::abs(quad.place.top - y) < 2) width += quad.place.Width();
        return width;
    }
};

TEST_F(CBattlerTest, MovesAsItsActionSays) {
    const struct {
        int id;
        enumActions kind;
        int time;
        SLocation offset;  // from the fighter's place
        int duration;
        // the attacker's place, for eActionHitFly; the target's is {300, 300}
        SLocation attacker = {0, 0};
    } cases[] = {
        {1, eActionLunge, 150, {0, -60}, 600},
        {7, eActionLunge, 275, {0, 30}, 600},
        {1, eActionRecoilVertical, 100, {0, 80}, 1000},
        {7, eActionRecoilVertical, 200, {0, 40}, 1000},
        {7, eActionRecoilHorizontal, 100, {30, 0}, 1000},
        {2, eActionEnterDrop, 900, {0, -750}, 1900},
        {2, eActionEnterDrop, 1300, {0, 12}, 1900},
        {5, eActionEnterDrop, 1300, {0, -12}, 1900},
        {1, eActionEnterDropTurn, 100, {-125, -1050}, 1900},
        {6, eActionEnterDropTurn, 100, {400, -1050}, 1900},
        {6, eActionEnterDropTurn, 1300, {-15, 12}, 1900},
        {1, eActionArrive, 0, {0, 500}, 600},
        {7, eActionArrive, 350, {0, 60}, 600},
        {1, eActionLeap, 300, {0, 80}, 1200},  // a leap without a target: 80 pixels backwards
        {1, eActionLeap, 550, {0, 0}, 1200},
        {1, eActionPulse, 200, {0, 0}, 1400},
        {1, eActionFadeOut, 200, {0, 0}, 500},
        {7, eActionEnterFade, 200, {0, 0}, 1900},
        {1, eActionHide, 200, {0, 0}, 600},
        {7, eActionHitFly, 450, {0, -369.45f}, 700, {300, 600}},
        {1, eActionHitFly, 450, {0, 421.2f}, 700, {300, 100}},
        {7, eActionHitFly, 150, {25, -165.25f}, 1000, {500, 600}},
        {7, eActionHitFly, 150, {250, -165.25f}, 700, {100, 600}},
        {1, eActionHitFly, 150, {25, 184}, 700, {500, 100}},
        {1, eActionHitFly, 150, {260, 169}, 1000, {100, 100}},
    };
    Stand({1, 2, 5, 6, 7});
    for (const auto& [id, kind, time, offset, duration, attacker] : cases) {
        SCOPED_TRACE(testing::Message() << id << " plays " << kind << " for " << time);
        Send();
        CBattler& fighter = Fighter(id);
        fighter.SetTrueLocation(fighter.GetLocation());
        fighter.playHitFlyAction(attacker, {300, 300});
        fighter.PlayAction(kind, 0);
        for (int step = 0; step <= time; step += FrameTime) fighter.Tick(step, FrameTime);
        EXPECT_THAT(fighter.GetTrueLocation() - fighter.GetLocation(), IsAt(offset.x, offset.y));
        fighter.Tick(duration, FrameTime);
        EXPECT_FALSE(fighter.IsIdle());
        fighter.Tick(duration + 1, 1);
        EXPECT_TRUE(fighter.IsIdle());
    }
}

TEST_F(CBattlerTest, FadesGrowsAndTurnsAsItsActionSays) {
    const struct {
        int id;
        enumActions kind;
        int time;
        float alpha, scale, angle;
    } cases[] = {{1, eActionFadeOut, 200, 0.5f, 1, 0},
                 {7, eActionEnterFade, 100, 0.8f, 1, 0},
                 {7, eActionEnterFade, 1300, 0.7f, 1, 0},
                 {2, eActionEnterDrop, 100, 1, 1.2f, 0},
                 {1, eActionEnterDropTurn, 150, 1, 1.2f, -0.375f},
                 {3, eActionEnterDropTurn, 150, 1, 1.2f, 0.375f},
                 {1, eActionPulse, 150, 0.8125f, 1.225f, 0},
                 {1, eActionLeap, 150, 1, 1.2f, -0.2f},
                 {7, eActionHitFly, 150, 1, 1.1f, -1.5429f},
                 {1, eActionHitFly, 150, 1, 1.1f, -2.4f}};
    Stand({1, 2, 3, 7});
    Send();
    for (const auto& [id, kind, time, alpha, scale, angle] : cases) {
        SCOPED_TRACE(testing::Message() << id << " plays " << kind << " for " << time);
        Fighter(id).playHitFlyAction({500, 300}, {300, 300});
        const auto action = CActionManager::CreateAction(kind, &Fighter(id));
        action->Start(0, 0, 0);
        CPicture card;
        for (int step = 0; step <= time; step += FrameTime) action->Affect(&card, step);
        EXPECT_NEAR(card.GetAlpha(), alpha, 0.001);
        EXPECT_NEAR(card.GetScale(), scale, 0.001);
        EXPECT_NEAR(card.GetPose().rotation, angle, 0.001);
    }
}

TEST_F(CBattlerTest, LeapsShortOfItsOneTarget) {
    Add("item.cskillconfig", "id='1' action1='8' action2='2'");
    Stand({1, 9});
    script.demos1 = {Attack(1, {{9, -1, 0}}, 1)};
    Send();
    UntilItPlays(1, eActionLeap);
    Wait(300);
    EXPECT_THAT(Fighter(1).GetTrueLocation(), IsAt(400, 230.5 + 80));
}

TEST_F(CBattlerTest, AHitLandsAfterTheSkillsDelayAndDrainsTheBar) {
    constexpr float BarTop = 433;
    MakeEffect("skill/cut/cut");
    MakeEffect("number/subhp/6");
    AddSkill(1, "vpk2='cut'");
    Stand({1, 8});
    Begin(Attack(1, {{8, -600, 0}}, 1));
    Wait(100);
    EXPECT_EQ(Fighter(8).GetStrength(), 1000);
    EXPECT_THAT(Quads("cut0"), testing::IsEmpty());

    Frame();
    EXPECT_EQ(Fighter(8).GetStrength(), 400);
    EXPECT_THAT(Places("cut0"), ElementsAre(IsAt(317, 428)));
    EXPECT_THAT(Places("60"), ElementsAre(IsAt(322 - 37, 348)));
    Wait(400);
    EXPECT_EQ(Filled("roleyellow", BarTop), 42);
    EXPECT_EQ(Filled("roleorange", BarTop), 42);
    EXPECT_EQ(Filled("rolered", BarTop), 105);
}

TEST_F(CBattlerTest, ABarStaysWithinItsEnds) {
    const struct {
        int army, value;
        float filled;
    } cases[] = {{1000, -5000, 0}, {1000, INT_MAX, 105}, {0, -1, 0}, {-5, INT_MIN, 0}};
    for (const auto& [army, value, filled] : cases) {
        Stand({1});
        Stand({8}, Monster, army);
        Begin(Attack(1, {{8, value, 0}}));
        Wait(900);
        EXPECT_EQ(Filled("roleyellow", 433), filled) << army << " " << value;
        EXPECT_EQ(Filled("roleorange", 433), filled) << army << " " << value;
    }
}

TEST_F(CBattlerTest, FallsInTheWayOfTheSkill) {
    const struct {
        int fallKind;
        enumActions action;
        bool isDead;
    } cases[] = {{0, eActionDie, true},        {4, eActionHitFly, true},
                 {5, eActionSplitDeath, true}, {6, eActionSplitDeathLong, true},
                 {99, eActionNone, false},     {7, eActionNone, false}};
    for (const auto& way : cases)
        AddSkill(way.fallKind + 1, "vpk2='cut' deadTypes='" + std::to_string(way.fallKind) + "'");
    for (const auto& [fallKind, action, isDead] : cases) {
        SCOPED_TRACE(fallKind);
        Begin(Attack(1, {{8, -1000, Falls}}, fallKind + 1));
        Wait(1025);
        EXPECT_EQ(Fighter(8).GetActionKind(), action);
        Until([&] { return Fighter(8).IsIdle(); });
        EXPECT_EQ(Fighter(8).IsDead(), isDead);
    }
}

TEST_F(CBattlerTest, AStampStaysWhereItsFighterStood) {
    Add("item.cskillconfig", "id='1' action1='5' action2='2' vpk2='cut' deadTypes='4'");
    // This skill hides its target, which then dies.
    Add("item.cskillconfig", "id='2' action1='5' action2='12'");
    for (const int skill : {1, 2}) {
        Begin(Attack(1, {{8, -1000, Falls}}, skill));
        while (!Fighter(8).IsStamped()) Frame(10);
        for (; IsPlaying(); Frame(10)) {
            ASSERT_TRUE(Fighter(8).IsStamped()) << skill;
            ASSERT_THAT(Fighter(8).GetStampLocation(), IsAt(260, 280.5)) << skill;
        }
    }
}

TEST_F(CBattlerTest, TheEffectOfADeathRunsThroughOnce) {
    MakeDeath("ice");
    AddSkill(1, "vpk2='cut' deadTypes='2'");
    Begin(Attack(1, {{8, -1000, Falls}}, 1));
    UntilItPlays(8, eActionDie);
    EXPECT_EQ(Until([&] { return !Quads("ice0").empty(); }), 375);
    EXPECT_EQ(Until([&] { return !Quads("ice1").empty(); }), 250);
}

// An effect that starts to play before its position is set would appear in the corner of the screen
// for a frame.
TEST_F(CBattlerTest, EveryEffectIsFirstSeenWhereItThenIs) {
    constexpr float FastestFlight = 40;  // pixels in a frame
    for (const char* effect :
         {"ui/diaoxue/diaoxue", "number/subhp/1", "skill/cut/cut", "skill/wave/wave",
          "skill/dart/dart", "cg/cg101", "skill/skillname/fire"})
        MakeEffect(effect);
    const std::set<std::string> pictures = {"diaoxue0", "10",     "cut0",  "wave0",
                                            "dart0",    "cg1010", "fire0", "ice0"};
    MakeDeath("ice");
    AddSkill(1, "vpk2='cut' namevpk='fire'");
    AddSkill(2, "vpk2='wave' effecttype='1' aimTypes='6' fanzhuan='1'");
    AddSkill(3, "vpk2='dart' effecttype='2' aimTypes='2' deadTypes='2'");
    Stand({1, 2, 3, 7, 9});
    Stand({8}, Boss);
    for (const int skill : {1, 2, 3})
        for (const auto& [attacker, target] : {std::pair(1, 7), {7, 2}, {2, 8}, {8, 3}})
            script.demos1.push_back(Attack(
                attacker, {{uint8_t(target), -111, skill == 3 ? Falls : uint8_t()}}, skill, 1));
    Send();

    std::map<std::string, std::vector<Quad>> before;
    std::set<std::string> seen;
    for (Frame(); IsPlaying(); Frame()) {
        for (const std::string& picture : pictures) {
            const std::vector<Quad> now = Quads(picture);
            const std::vector<Quad> then = std::exchange(before[picture], now);
            if (now.empty() || now.size() != then.size()) continue;
            seen.insert(picture);
            for (size_t i = 0; i < now.size(); ++i) {
                const auto& from = then[i].place;
                const auto& to = now[i].place;
                ASSERT_LT(std::hypot(to.left - from.left, to.top - from.top), FastestFlight)
                    << picture;
                ASSERT_NEAR(to.Width(), from.Width(), 0.01) << picture;
            }
        }
    }
    EXPECT_EQ(seen.size(), pictures.size());
}

TEST_F(CBattlerTest, AnAreaEffectLiesOnceOverAllWhomItHits) {
    const struct {
        int aim, attacker;
        uint8_t first, second;
        SLocation place;
    } cases[] = {{1, 1, 7, 9, {320, 348}},  {2, 1, 10, 11, {320, 131}}, {2, 7, 4, 5, {320, 846}},
                 {3, 7, 6, 4, {320, 846}},  {3, 7, 1, 2, {320, 629}},   {4, 3, 9, 12, {517, 239}},
                 {4, 10, 1, 4, {117, 738}}, {6, 1, 7, 12, {320, 239}}};
    MakeEffect("skill/wave/wave_1");
    MakeEffect("skill/wave/wave_3");
    for (const int aim : {1, 2, 3, 4, 6})
        AddSkill(aim, "vpk2='wave_' effecttype='1' aimTypes='" + std::to_string(aim) + "'");
    for (const auto& [aim, attacker, first, second, place] : cases) {
        Begin(Attack(attacker, {{first, -1, 0}, {second, -1, 0}}, aim));
        Wait(200);
        EXPECT_THAT(Places(first < Position::Opposing ? "wave_10" : "wave_30"),
                    ElementsAre(IsAt(place.x, place.y)))
            << aim << " by " << attacker;
    }
}

TEST_F(CBattlerTest, AnEffectForOneTargetLiesOverEach) {
    MakeEffect("skill/cut/cut");
    AddSkill(1, "vpk2='cut' effecttype='1' aimTypes='5'");
    Begin(Attack(1, {{7, -1, 0}, {9, -1, 0}}, 1));
    Wait(200);
    EXPECT_THAT(Places("cut0"), ElementsAre(IsAt(117, 348), IsAt(517, 348)));
}

TEST_F(CBattlerTest, AMissileFliesToEachTarget) {
    MakeEffect("skill/dart/dart");
    AddSkill(1, "vpk2='dart' effecttype='2' aimTypes='2'");
    Begin(Attack(2, {{10, -1, 0}, {12, -1, 0}, {77, -1, 0}}, 1));
    Wait(400);  // missiles have 65 % of the usual speed: 256 of this flight's 500 ms have passed
    EXPECT_THAT(Places("dart0"), ElementsAre(IsAt(215, 374), IsAt(419, 374)));
    const auto [left, right] = std::pair(Quads("dart0")[0].place, Quads("dart0")[1].place);
    EXPECT_GT(left.Width(), left.Height()) << "leans to the left";
    EXPECT_LT(right.Width(), right.Height()) << "leans to the right";
}

TEST_F(CBattlerTest, AColumnSkillTakesTheRightmostColumnWhenItsOwnIsEmpty) {
    Stand({1, 8, 9, 11});
    Send();
    EXPECT_EQ(Battle().GetVerticalFightPos(&Fighter(1)), 6);
    EXPECT_EQ(Battle().GetVerticalFightPos(&Fighter(8)), 1);
    Fighter(1).setHeroVisible(false);
    EXPECT_EQ(Battle().GetVerticalFightPos(&Fighter(8)), -1);
}

TEST_F(CBattlerTest, AWeakenedBossKeepsItsLongBarUntilItIsHit) {
    constexpr float BarTop = 399;
    Stand({1});
    Stand({8}, Boss);
    script.fighters[8].army = 500;
    Begin(Attack(1, {{8, -250, 0}}));
    EXPECT_EQ(Filled("roleorange", BarTop), 240);
    Until([&] { return Fighter(8).GetStrength() == 250; });
    EXPECT_NEAR(Filled("roleorange", Fighter(8).GetTrueLocation().y + 280), 120 - 6, 1);
    Wait(500);
    EXPECT_EQ(Filled("roleorange", BarTop), 60);
}

TEST_F(CBattlerTest, ABossStandsLargeInTheMiddleUnlessTheOpponentsAreHeroes) {
    Add("battle.cbattlenpcconfig", "id='3' battletype='1' dravel='3'");
    Stand({5});
    Stand({7}, Boss);
    Stand({8}, 3);
    script.fighters[7].army = 500;
    Send();
    EXPECT_THAT(Fighter(5).GetLocation(), IsAt(200, 729));
    EXPECT_THAT(Fighter(7).GetLocation(), IsAt(197.5, 119.5));
    EXPECT_EQ(Fighter(7).GetName(), L"Boss");
    EXPECT_EQ(Fighter(7).GetStrength(), 500);
    EXPECT_EQ(Fighter(7).IsLight(&Fighter(8)), -1);
    EXPECT_EQ(Fighter(8).IsLight(&Fighter(7)), 1);
    EXPECT_EQ(Fighter(7).IsLight(Fighter(7).GetTarget()), 0);

    script.battleKind = 1;
    Send();
    EXPECT_THAT(Fighter(7).GetLocation(), IsAt(0, 230.5));
    EXPECT_EQ(Fighter(7).GetName(), L"Boss");
}

}  // namespace
