/*
 * Runs scripted battles and compares the drawn pictures and the state of the fighters with fixed
 * numbers. A test puts skills, pictures and fighters in place, lists the attacks in script.demos1
 * and script.demos2, and calls Send; after that, time moves on through Frame, Wait and Until. What
 * a battle needs has to be in the tables and in script before Send. Some tests leave the battle's
 * clock aside and drive a fighter or a lone action by hand. The last tests add fonts, so that
 * names and the round number can be checked too.
 */
#include "engine/render/CFontManager.h"
#include "game/role/battle/CSkill.h"
#include "tests/engine/ResourceRoot.h"
#include "tests/game/role/battle/BattleStage.h"

namespace {

using testing::ElementsAre;

class CBattlerTest : public BattleStage {
protected:
    // Plays a battle up to the start of this attack. By default all twelve fighters take part.
    void Begin(const Demo& attack) {
        // The twelve come in when the test has placed nobody, so Stand has to be called before
        // Begin. The cast stays in script for the next Begin; a test that wants other fighters in
        // its next pass clears it first.
        if (script.fighters.empty()) Stand({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
        script.demos1 = {attack};
        Send();
        // Waits after Begin are counted from the frame in which this pulse starts. A skill that
        // opens with another action needs its own wait, as the leap test with action1 8 shows.
        UntilItPlays(attack.attacker, eActionPulse);
    }
    // The attributes are pasted into the row as they are, so the caller writes name='value' pairs
    // with their quotes. With waittime 100 and frames of 25, a hit shows in the frame at 125, not
    // yet in the one at 100.
    void AddSkill(int id, const std::string& attributes) {
        Add("item.cskillconfig",
            "id='" + std::to_string(id) + "' action1='5' action2='2' waittime='100' " + attributes);
    }
    // Creates the effect of a death, which shows the pictures "<name>0" and "<name>1".
    void MakeDeath(const std::string& name) {
        MakeAnimation(name, 2, 400);
        const auto folder = root / ("effect/animation/skill/dead_" + name);
        const std::string file = "dead_" + name + "_00";
        // The folder has to exist before the renames, which do not create it. The .vpk file and
        // its namesake without an ending move together and keep a common name, for example
        // dead_ice_00.vpk beside dead_ice_00.
        std::filesystem::create_directories(folder);
        std::filesystem::rename(root / ("effect/ani/" + name + ".vpk"), folder / (file + ".vpk"));
        std::filesystem::rename(root / ("effect/ani/" + name), folder / file);
    }
    // How many fighters show a bar. The lowest layer of each bar is full, and has four pieces.
    size_t Bars() const { return Quads("rolered").size() / 4; }
    // The width of this layer of the bar at this height.
    float Filled(const std::string& layer, float y) const {
        // A layer may be drawn in several pieces, so their widths are added up. The x position is
        // not looked at: two fighters in the same row would be summed, so this suits tests with
        // one fighter at that height.
        float width = 0;
        for (const Quad& quad : Quads(layer))
            if (std::abs(quad.place.top - y) < 2) width += quad.place.Width();
        return width;
    }
};

// Positive y points down the screen, and the two sides mirror each other: fighter 1 lunges
// upwards, fighter 7 downwards. At 275 a lunge is half way back between 150 and 400, so 7 is 30
// pixels from its place instead of 60.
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
        {7, eActionHitFly, 200, {0, 0}, 700, {300, 600}},
        {7, eActionHitFly, 450, {0, -245.25f}, 700, {300, 600}},
        {1, eActionHitFly, 450, {0, 234}, 700, {300, 100}},
        {7, eActionHitFly, 200, {25, -255.25f}, 1000, {500, 600}},
        {7, eActionHitFly, 200, {250, -255.25f}, 700, {100, 600}},
        {1, eActionHitFly, 200, {25, 249}, 700, {500, 100}},
        {1, eActionHitFly, 200, {260, 249}, 1000, {100, 100}},
    };
    Stand({1, 2, 5, 6, 7});
    for (const auto& [id, kind, time, offset, duration, attacker] : cases) {
        SCOPED_TRACE(testing::Message() << id << " plays " << kind << " for " << time);
        Send();
        CBattler& fighter = Fighter(id);
        // The entrance may have taken the card away from its place after Send. Putting it back
        // makes the offset measured below start from zero.
        fighter.SetTrueLocation(fighter.GetLocation());
        // Leaves the two points in the fighter, where eActionHitFly finds its direction. The
        // PlayAction after it then starts the kind under test, whichever that is.
        fighter.playHitFlyAction(attacker, {300, 300});
        fighter.PlayAction(kind, 0);
        for (int step = 0; step <= time; step += FrameTime) fighter.Tick(step, FrameTime);
        EXPECT_THAT(fighter.GetTrueLocation() - fighter.GetLocation(), IsAt(offset.x, offset.y));
        // An action still runs at exactly its duration and is over one millisecond later: a lunge
        // is busy at 600 and idle at 601.
        fighter.Tick(duration, FrameTime);
        EXPECT_FALSE(fighter.IsIdle());
        fighter.Tick(duration + 1, 1);
        EXPECT_TRUE(fighter.IsIdle());
    }
}

// Here an action moves a bare picture, so that alpha, scale and angle can be read along with the
// place. Between key moments the values run evenly: eActionEnterDrop falls 762 pixels from 900 to
// 1200, so at 1050 it has done half and is at -750 + 381 = -369.
TEST_F(CBattlerTest, EachActionRunsThroughItsPoses) {
    // The attacker is 200 pixels to one side of the target and level with it. Hit from the right,
    // the fighter drifts 50 pixels sideways and turns by negative angles; hit from the left, it
    // goes 500 or 520 pixels and turns by positive ones.
    constexpr SLocation FromTheRight{500, 300}, FromTheLeft{100, 300};
    const struct {
        int id;
        enumActions kind;
        SLocation attacker;  // for eActionHitFly; the target is at {300, 300}
        // The poses of a case have to be in order of time, since now runs on from one to the next
        // and is not set back. A time between two frames is judged by the earlier one: 480 is
        // compared with the picture of 475.
        struct Pose {
            int time;
            SLocation offset;  // from the fighter's place
            float alpha, scale, angle;
        };
        std::vector<Pose> poses;
    } cases[] = {
        {1,
         eActionLunge,
         {},
         {{50, {0, -30}, 1, 1, 0},
          {150, {0, -60}, 1, 1, 0},
          {275, {0, -30}, 1, 1, 0},
          {400, {}, 1, 1, 0}}},
        {1,
         eActionRecoilVertical,
         {},
         {{50, {0, 40}, 1, 1, 0},
          {150, {0, 20}, 1, 1, 0},
          {250, {0, -6.875f}, 1, 1, 0},
          {325, {0, 4.643f}, 1, 1, 0},
          {350, {}, 1, 1, 0}}},
        {7,
         eActionRecoilHorizontal,
         {},
         {{50, {15, 0}, 1, 1, 0},
          {150, {6, 0}, 1, 1, 0},
          {250, {-1.75f, 0}, 1, 1, 0},
          {325, {2.857f, 0}, 1, 1, 0},
          {350, {}, 1, 1, 0}}},
        {2,
         eActionEnterDrop,
         {},
         {{100, {}, 1, 1.2f, 0},
          {900, {0, -750}, 1, 1.2f, 0},
          {1050, {0, -369}, 1, 1.2f, 0},
          {1300, {0, 12}, 1, 1.2f, 0},
          {1450, {0, 12}, 0.75f, 1.05f, 0},
          {1550, {0, 10.286f}, 0.5f, 0.9f, 0},
          {1650, {0, 6.857f}, 0.8f, 0.95f, 0},
          {1875, {}, 1, 1, 0}}},
        {1,
         eActionPulse,
         {},
         {{150, {}, 0.8125f, 1.225f, 0}, {300, {}, 0.875f, 1.15f, 0}, {425, {}, 1, 1, 0}}},
        {1, eActionFadeOut, {}, {{200, {}, 0.5f, 1, 0}, {450, {}, 0, 1, 0}}},
        {1,
         eActionArrive,
         {},
         {{175, {0, 220}, 1, 1, 0},
          {350, {0, -60}, 1, 1, 0},
          {475, {0, -30}, 1, 1, 0},
          {600, {}, 1, 1, 0}}},
        {7,
         eActionLeap,
         {},
         {{50, {0, -40}, 1, 1.15f, 0},
          {150, {0, -80}, 1, 1.2f, -0.2f},
          {325, {0, -80}, 1, 1, 0.3f},
          {425, {0, -80}, 1, 1, 0},
          {480, {0, -44}, 1, 1, 0},
          {575, {}, 1, 1, 0}}},
        {1,
         eActionHitFly,
         FromTheRight,
         {{50, {6.25f, 62.25f}, 1, 1, -0.8f},
          {150, {18.75f, 186.75f}, 1, 1.1f, -2.4f},
          {300, {37.5f, 373.5f}, 1, 1.2f, -4.8f},
          {500, {50, 498}, 1, 1.2f, -6.4f}}},
        {1,
         eActionHitFly,
         FromTheLeft,
         {{200, {260, 249}, 1, 1.2f, 2.057f}, {700, {520, 498}, 1, 1.2f, 7.2f}}},
        {7,
         eActionHitFly,
         FromTheRight,
         {{200, {25, -255.25f}, 1, 1.2f, -2.057f}, {700, {50, -510.5f}, 1, 1.2f, -7.2f}}},
        {7,
         eActionHitFly,
         FromTheLeft,
         {{200, {250, -255.25f}, 1, 1.2f, 2.5f}, {400, {500, -510.5f}, 1, 1.2f, 5}}},
        // Attacker and target stand at the same place, so the fighter does not fly.
        {1, eActionHitFly, {300, 300}, {{150, {}, 1, 1, 0}}},
        {1,
         eActionEnterDropTurn,
         {},
         {{150, {-125, -1050}, 1, 1.2f, -0.375f},
          {600, {-125, -1050}, 1, 1.2f, -0.5f},
          {950, {-55, -519}, 1, 1.2f, -0.5f},
          {1150, {1, -94.2f}, 1, 1.2f, -0.25f},
          {1300, {15, 12}, 1, 1.2f, 0},
          {1450, {15, 12}, 0.75f, 1.05f, 0},
          {1675, {7.5f, 6}, 0.9f, 0.975f, 0},
          {1875, {}, 1, 1, 0}}},
        {6,
         eActionEnterDropTurn,
         {},
         {{150, {400, -1050}, 1, 1.2f, 0.3f}, {1300, {-15, 12}, 1, 1.2f, 0}}},
        {7,
         eActionEnterFade,
         {},
         {{100, {}, 0.8f, 1, 0},
          {700, {}, 0.6f, 1, 0},
          {1300, {}, 0.7f, 1, 0},
          {1700, {}, 1, 1, 0}}},
    };
    Stand({1, 2, 6, 7});
    Send();
    for (const auto& [id, kind, attacker, poses] : cases) {
        CBattler& fighter = Fighter(id);
        fighter.playHitFlyAction(attacker, {300, 300});
        const auto action = CActionManager::CreateAction(kind, &fighter);
        action->Start(0, 0, 0);
        CPicture card;
        card.SetLocation(fighter.GetLocation());
        int now = 0;
        for (const auto& [time, offset, alpha, scale, angle] : poses) {
            SCOPED_TRACE(testing::Message() << id << " plays " << kind << " for " << time);
            for (; now <= time; now += FrameTime) action->Affect(&card, now);
            EXPECT_THAT(card.GetLocation() - fighter.GetLocation(), IsAt(offset.x, offset.y));
            EXPECT_NEAR(card.GetAlpha(), alpha, 0.001);
            EXPECT_NEAR(card.GetScale(), scale, 0.001);
            EXPECT_NEAR(card.GetPose().rotation, angle, 0.001);
        }
    }
}

// A slow frame may jump over the moment at which a turn ends. So the picture is affected 10 ms
// before that moment and next as much as 650 ms after it, and its rotation then has to be exactly
// 0, not the angle last drawn.
TEST_F(CBattlerTest, ACardIsStraightAfterItsTurnWhicheverFramesAreDrawn) {
    Stand({1});
    Send();
    for (const auto& [kind, end] : {std::pair(eActionLeap, 400), {eActionEnterDropTurn, 1200}}) {
        for (const int later : {10, 110, 300, 650}) {
            // Each gap gets a new action and a new picture, because one that a smaller gap has
            // already straightened would prove nothing.
            const auto action = CActionManager::CreateAction(kind, &Fighter(1));
            action->Start(0, 0, 0);
            CPicture card;
            action->Affect(&card, end - 10);
            EXPECT_NE(card.GetPose().rotation, 0);
            action->Affect(&card, end + later);
            EXPECT_EQ(card.GetPose().rotation, 0) << kind << " after " << later;
        }
    }
}

TEST_F(CBattlerTest, LeapsShortOfItsOneTarget) {
    Add("item.cskillconfig", "id='1' action1='8' action2='2'");
    Stand({1, 9});
    script.demos1 = {Attack(1, {{9, -1, 0}}, 1)};
    Send();
    UntilItPlays(1, eActionLeap);
    Wait(300);
    // The leap ends 80 pixels below the target's corner: 9 stands at (400, 230.5), so 1 arrives at
    // (400, 310.5).
    EXPECT_THAT(Fighter(1).GetTrueLocation(), IsAt(400, 230.5 + 80));
    UntilTheEnd();

    Stand({3, 7});
    script.demos1 = {Attack(3, {{7, -1, 0}}, 1)};
    Send();
    UntilItPlays(3, eActionLeap);
    // The way is a straight line that takes 100 ms. After 25 ms a quarter is done: x is 400 - 100
    // = 300 and y is 512 - 50.375 = 461.625.
    const SLocation from{400, 512}, to{0, 230.5f + 80};
    for (const int passed : {25, 50, 75, 100}) {
        Frame();
        const SLocation place = from + (to - from) * (float(passed) / 100);
        EXPECT_THAT(Fighter(3).GetTrueLocation(), IsAt(place.x, place.y));
    }
}

TEST_F(CBattlerTest, ALungeLeavesFadingImagesBehind) {
    Stand({1});
    Send();
    const CPictureRef card(L"/image/rolered.tga");
    const auto action = CActionManager::CreateAction(eActionLunge, &Fighter(1));
    action->Start(0, 0, 0);
    std::map<int, size_t> images;
    for (int now = 0; now <= 600; now += FrameTime) {
        action->Affect(card.get(), now);
        card->Tick(now, FrameTime);
        Drawn([&] { card->Draw(); });
        // The card itself is one of the drawn quads, hence the minus one: three quads at 50 ms
        // mean two images. At 600 the card is drawn alone.
        images[now] = renderer.drawn.size() - 1;
    }
    EXPECT_EQ(images[50], 2u);
    EXPECT_EQ(images[150], 5u);
    EXPECT_EQ(images[600], 0u);
}

TEST_F(CBattlerTest, WhoActsIsDrawnAboveThoseWhoStand) {
    Stand({1, 2, 8});
    Begin(Attack(1, {{8, -1, 0}}));
    // Each card has one bar, which is drawn with it, in pieces.
    const auto order = [this] {
        std::vector<int> ids;
        for (const Quad& quad : Quads("rolered"))
            for (const int id : {1, 2, 8}) {
                // The first piece of a bar starts at (73, 203) from the corner of its card, cut to
                // whole pixels: for 8 at (200, 230.5) that is (273, 433). The other pieces match
                // nobody, so each fighter is listed once. The list is in drawing order, and a
                // later entry lies above an earlier one.
                const auto [x, y] = Fighter(id).GetTrueLocation() + SLocation{73, 203};
                const bool isIts =
                    quad.place.left == std::trunc(x) && quad.place.top == std::trunc(y);
                if (isIts) ids.push_back(id);
            }
        return ids;
    };
    EXPECT_THAT(order(), ElementsAre(2, 1, 8)) << "the attacker and the target act";
    Fighter(1).PlayAction(eActionLeap, int(now));
    // Draw is called without a new frame, so the places stay comparable. The list is emptied
    // first, or the quads of the previous frame would be counted as well.
    renderer.drawn.clear();
    Battle().Draw(int(now));
    EXPECT_THAT(order(), ElementsAre(2, 8, 1)) << "who leaps is above all others";
}

TEST_F(CBattlerTest, ItsRectangleGrowsWithItsCard) {
    Stand({8});
    Send();
    EXPECT_THAT(Fighter(8).GetRect(), testing::FieldsAre(200, 230.5, 435, 465.5));
    EXPECT_THAT(Fighter(8).GetScaledRect(), testing::FieldsAre(200, 230.5, 435, 465.5));
    Fighter(8).PlayAction(eActionPulse, 0);
    Fighter(8).Tick(200, 25);
    const auto [left, top, right, bottom] = Fighter(8).GetScaledRect();
    // At 200 ms the pulse has scaled the card by 1.3. It grows around its middle, (317.5, 348), so
    // half its side becomes 117.5 * 1.3 = 152.75.
    EXPECT_THAT((SLocation{left, top}), IsAt(317.5 - 152.75, 348 - 152.75));
    EXPECT_THAT((SLocation{right, bottom}), IsAt(317.5 + 152.75, 348 + 152.75));
}

TEST_F(CBattlerTest, EachMarkOfAHitHasItsPlaceAndSize) {
    for (const char* effect : {"ui/diaoxue/diaoxue", "number/subhp/6", "skill/cut/cut"})
        MakeEffect(effect);
    // action2='12': the target is hidden in the end, but does not move.
    Add("item.cskillconfig", "id='1' action1='5' action2='12' vpk2='cut'");
    const struct {
        int target, who, attacker;
        Vendrake::FRECT blood, cut, firstDigit;
    } cases[] = {
        {8,
         Monster,
         1,
         {319.35f, 343.2f, 330.65f, 348},
         {312, 418, 322, 428},
         {291, 336, 303, 348}},
        // The cut is turned round.
        {2, Hero, 7, {319.35f, 624.2f, 330.65f, 629}, {322, 539, 312, 529}, {291, 617, 303, 629}},
        {8, Boss, 1, {321.5f, 240, 332.5f, 249}, {312, 229, 322, 239}, {301, 237, 313, 249}}};
    for (const auto& [target, who, attacker, blood, cut, firstDigit] : cases) {
        // Without this the targets of earlier cases would stay on the field, as Stand adds to the
        // cast.
        script.fighters.clear();
        Stand({1, 7});
        Stand({target}, who);
        Begin(Attack(attacker, {{uint8_t(target), -66, 0}}, 1));
        Wait(200);
        // A picture is called by the last part of its effect's path and a frame number, so the
        // digit 6 is "60". A loss of 66 shows that digit twice, and the first quad is the one
        // compared.
        const std::pair<const char*, Vendrake::FRECT> marks[] = {
            {"diaoxue0", blood}, {"cut0", cut}, {"60", firstDigit}};
        for (const auto& [picture, place] : marks) {
            SCOPED_TRACE(testing::Message() << picture << " on " << target << " " << who);
            ASSERT_FALSE(Quads(picture).empty());
            const Vendrake::FRECT seen = Quads(picture)[0].place;
            EXPECT_NEAR(seen.left, place.left, 0.1);
            EXPECT_NEAR(seen.top, place.top, 0.1);
            EXPECT_NEAR(seen.right, place.right, 0.1);
            EXPECT_NEAR(seen.bottom, place.bottom, 0.1);
        }
        Wait(800);
        EXPECT_EQ(Quads("cut0").empty(), who == Hero) << "only on this side its life is short";
    }
}

TEST_F(CBattlerTest, AHitLandsAfterTheSkillsDelayAndDrainsTheBar) {
    // The card of 8 starts at 230.5 and its bar 203 lower, at 433.5, which is drawn at 433.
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
    // Of 1000 there are 400 left, and a full bar is 105 wide, so the two upper layers end at 105 *
    // 0.4 = 42. The red layer beneath them keeps its full width.
    EXPECT_EQ(Filled("roleyellow", BarTop), 42);
    EXPECT_EQ(Filled("roleorange", BarTop), 42);
    EXPECT_EQ(Filled("rolered", BarTop), 105);
}

TEST_F(CBattlerTest, APlainBlowOrAMissileEndsTheEffectOfTheHitBefore) {
    MakeEffect("skill/cut/cut");
    AddSkill(1, "vpk2='cut'");
    AddSkill(2, "vpk2='dart' effecttype='2' aimTypes='2'");
    Stand({1, 2, 8});
    for (const int next : {PlainBlow, 2}) {
        // Strength tells which hit has landed: 900 after the first, 700 after both. One more Frame
        // follows each time before the pictures are counted, so that the count belongs to the
        // state after the hit.
        script.demos1 = {Attack(1, {{8, -100, 0}}, 1), Attack(2, {{8, -200, 0}}, next)};
        Send();
        Until([&] { return Fighter(8).GetStrength() == 900; });
        Frame();
        EXPECT_EQ(Quads("cut0").size(), 1u);
        Until([&] { return Fighter(8).GetStrength() == 700; });
        Frame();
        EXPECT_THAT(Quads("cut0"), testing::IsEmpty()) << next;
    }
}

TEST_F(CBattlerTest, WhoSurvivesASkillFallsInTheWayOfTheNextOne) {
    // With deadTypes 5 the fall would be eActionSplitDeath. The first hit leaves 900, so nobody
    // falls by it; the second attack names no skill, and the way of falling set by the first must
    // not last until then.
    AddSkill(1, "vpk2='cut' deadTypes='5'");
    Stand({1, 2, 8});
    script.demos1 = {Attack(1, {{8, -100, 0}}, 1), Attack(2, {{8, -900, Falls}})};
    Send();
    Until([&] { return Fighter(8).GetStrength() == 0; });
    // The recoil from the blow plays before the fall, so the action is read after it has ended.
    Until([&] { return Fighter(8).GetActionKind() != eActionRecoilVertical; });
    EXPECT_EQ(Fighter(8).GetActionKind(), eActionDie);
}

TEST_F(CBattlerTest, ABarStaysWithinItsEnds) {
    // The odd values meet the edges of the sum and of the share. 1000 + INT_MAX and -5 + INT_MIN
    // do not fit into an int, yet the bar has to be full and empty. An army of 0 leaves nothing to
    // divide by, and an army of 1 that loses nothing fills the whole 105 pixels.
    const struct {
        int army, value;
        float filled;
    } cases[] = {{1000, -5000, 0}, {1000, INT_MAX, 105}, {1, 0, 105}, {0, -1, 0}, {-5, INT_MIN, 0}};
    for (const auto& [army, value, filled] : cases) {
        Stand({1});
        Stand({8}, Monster, army);
        Begin(Attack(1, {{8, value, 0}}));
        Wait(900);
        EXPECT_EQ(Filled("roleyellow", 433), filled) << army << " " << value;
        EXPECT_EQ(Filled("roleorange", 433), filled) << army << " " << value;
    }
}

TEST_F(CBattlerTest, AnAttackerIsNotHitByItself) {
    // The attacker is among its own targets here. Its -300 has no effect, while the same number
    // takes 8 from 1000 to 700.
    Begin(Attack(1, {{1, -300, 0}, {8, -300, 0}}));
    Wait(900);
    EXPECT_EQ(Fighter(1).GetStrength(), 1000);
    EXPECT_EQ(Fighter(8).GetStrength(), 700);
}

TEST_F(CBattlerTest, FallsInTheWayOfTheSkill) {
    constexpr int Unknown = 7;
    const struct {
        int fallKind;
        enumActions action;
        bool isDead;
    } cases[] = {{0, eActionDie, true},        {4, eActionHitFly, true},
                 {5, eActionSplitDeath, true}, {6, eActionSplitDeathLong, true},
                 {99, eActionNone, false},     {Unknown, eActionNone, false}};
    // The skill's id is the kind of fall plus one, so kind 0 belongs to skill 1 and kind 99 to
    // skill 100.
    for (const auto& way : cases)
        AddSkill(way.fallKind + 1, "vpk2='cut' deadTypes='" + std::to_string(way.fallKind) + "'");
    for (const auto& [fallKind, action, isDead] : cases) {
        SCOPED_TRACE(fallKind);
        Begin(Attack(1, {{8, -1000, Falls}}, fallKind + 1));
        Wait(1025);
        EXPECT_EQ(Fighter(8).GetActionKind(), action);
        // Twelve fighters stand, and the bar in question is the target's. It is still drawn while
        // eActionDie runs, but gone by now for kinds 4, 5, 6 and 99. Kind 7 keeps it to the end,
        // whereas 99 loses it without the fighter counting as dead.
        EXPECT_EQ(Bars(), action == eActionDie || fallKind == Unknown ? 12u : 11u);
        Until([&] { return Fighter(8).IsIdle(); });
        EXPECT_EQ(Fighter(8).IsDead(), isDead);
        Frame();
        EXPECT_EQ(Bars(), fallKind == Unknown ? 12u : 11u);
    }
}

TEST_F(CBattlerTest, AStampStaysWhereItsFighterStood) {
    Add("item.cskillconfig", "id='1' action1='5' action2='2' vpk2='cut' deadTypes='4'");
    // This skill hides its target, which then dies.
    Add("item.cskillconfig", "id='2' action1='5' action2='12'");
    for (const int skill : {1, 2}) {
        Begin(Attack(1, {{8, -1000, Falls}}, skill));
        while (!Fighter(8).IsStamped()) Frame(10);
        // The place is checked every 10 ms until the battle ends. It is the corner of the
        // fighter's own place plus (60, 50), so for 8 it is (260, 280.5), even though skill 1
        // makes the card fly off and skill 2 hides it.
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
    // Until returns the milliseconds that passed, here from the start of the fall to the first
    // picture.
    EXPECT_EQ(Until([&] { return !Quads("ice0").empty(); }), 375);
    const auto [left, top, right, bottom] = Quads("ice0")[0].place;
    // The picture is 11 by 12.5 pixels and has the middle of its lower edge on the middle of the
    // card, (317, 348).
    EXPECT_THAT((SLocation{left, top}), IsAt(317 - 5.5, 348 - 12.5));
    EXPECT_THAT((SLocation{right, bottom}), IsAt(317 + 5.5, 348));
    // Two pictures share the 400 ms given to MakeAnimation, 200 each, and effects run at 0.8 of
    // their speed: 200 / 0.8 = 250.
    EXPECT_EQ(Until([&] { return !Quads("ice1").empty(); }), 250);
    Until([&] { return Fighter(8).IsDead(); });
    // Forty frames of 25 ms make one second between the end of the fall and the stamp, give or
    // take a frame.
    EXPECT_NEAR(Until([&] { return Fighter(8).IsStamped(); }), 40 * FrameTime, FrameTime);
}

TEST_F(CBattlerTest, TheEffectOfAHitGoesOnWhateverFollows) {
    MakeAnimation("cut", 2, 3000);
    // Forty frames at 10 per second last 4000 ms, longer than the 3000 ms of the animation inside,
    // so the composite does not cut it short.
    MakeComposite("skill/cut/cut", "total_frames='40' fps='10'", "<clip res_file='ani/cut'/>");
    MakeEffect("cg/cg101");
    AddSkill(1, "vpk2='cut'");
    Stand({1, 8});
    const Demo hit = Attack(1, {{8, -1, 0}}, 1), withPicture = Attack(1, {}, PlainBlow, 1);
    // After the hit comes nothing, an attack from the second list, or another attack in the same
    // list. That attack has no targets and brings a picture of its own, and none of this may cut
    // off or delay the effect of the hit.
    const std::pair<std::list<Demo>, std::list<Demo>> courses[] = {
        {{hit}, {}}, {{hit}, {withPicture}}, {{hit, withPicture}, {}}};
    for (const auto& [first, second] : courses) {
        script.demos1 = first;
        script.demos2 = second;
        Send();
        Until([&] { return !Quads("cut0").empty(); });
        // The first picture lasts half of 3000 ms, stretched by the speed of 0.8 to 1875 ms, in
        // all three courses alike.
        EXPECT_NEAR(Until([&] { return !Quads("cut1").empty(); }), 1500 / 0.8, 2 * FrameTime);
    }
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
    // Three skills times four pairs give twelve attacks, which go both ways between the sides.
    // Skill 3 alone has the Falls flag, since its deadTypes 2 is what brings in the pictures of
    // "ice".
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
            // Puts this frame's quads into before and takes out those of the previous frame. The
            // two are compared by index, which has a meaning only if their numbers agree; when an
            // effect comes or goes, that frame is passed over.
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
    // Without this the test would pass even if nothing were drawn. Each of the eight pictures has
    // to have been there in two frames running.
    EXPECT_EQ(seen.size(), pictures.size());
}

TEST_F(CBattlerTest, AnAreaEffectLiesOnceOverAllWhomItHits) {
    // Judging by the expected places, aim 1 covers the front row, 2 the back row, 3 the row of
    // those who are hit, 4 a column and 6 the whole side. For 6 against the opponents the height
    // is the middle between the rows: (348 + 131) / 2 = 239.5.
    const struct {
        int aim, attacker;
        uint8_t first, second;
        SLocation place;
    } cases[] = {{1, 1, 7, 9, {320, 348}},  {2, 1, 10, 11, {320, 131}}, {2, 7, 4, 5, {320, 846}},
                 {3, 7, 6, 4, {320, 846}},  {3, 7, 1, 2, {320, 629}},   {4, 3, 9, 12, {517, 239}},
                 {4, 1, 7, 10, {117, 239}}, {4, 10, 1, 4, {117, 738}},  {6, 1, 7, 12, {320, 239}}};
    MakeEffect("skill/wave/wave_1");
    MakeEffect("skill/wave/wave_3");
    for (const int aim : {1, 2, 3, 4, 6})
        AddSkill(aim, "vpk2='wave_' effecttype='1' aimTypes='" + std::to_string(aim) + "'");
    for (const auto& [aim, attacker, first, second, place] : cases) {
        Begin(Attack(attacker, {{first, -1, 0}, {second, -1, 0}}, aim));
        Wait(200);
        // A name in vpk2 that ends in "_" is completed by the side that is hit: 1 for the
        // player's, 3 for the opponents'. ElementsAre with a single place also proves that two
        // targets share one effect.
        EXPECT_THAT(Places(first < Position::Opposing ? "wave_10" : "wave_30"),
                    ElementsAre(IsAt(place.x, place.y)))
            << aim << " by " << attacker;
    }
}

TEST_F(CBattlerTest, AnEffectLiesOverARowThatHasOneFighter) {
    MakeEffect("skill/wave/wave_3");
    for (const int aim : {1, 2})
        AddSkill(aim, "vpk2='wave_' effecttype='1' aimTypes='" + std::to_string(aim) + "'");
    for (const int target : {7, 8, 9, 10, 11, 12})
        for (const int aim : {1, 2}) {
            const bool isInFront = target < 10;
            // The row must hold the target alone, or fighters left from the pass before would fill
            // the other row and bring the effect back.
            script.fighters.clear();
            Stand({1, target});
            Begin(Attack(1, {{uint8_t(target), -1, 0}}, aim));
            Wait(200);
            SCOPED_TRACE(testing::Message() << aim << " on " << target);
            // The effect is due when the aim and the target's row agree: aim 1 with 7, 8 or 9, aim
            // 2 with 10, 11 or 12. In the other six passes the aimed row is empty and nothing may
            // be drawn.
            if ((aim == 1) == isInFront)
                EXPECT_THAT(Places("wave_30"), ElementsAre(IsAt(320, isInFront ? 348 : 131)));
            else
                EXPECT_THAT(Quads("wave_30"), testing::IsEmpty()) << "nobody stands there";
        }
}

TEST_F(CBattlerTest, ASkillMayTurnItsAreaEffectRoundOnThePlayersSide) {
    MakeEffect("skill/wave/wave");
    for (const int flips : {0, 1})
        AddSkill(1 + flips, "vpk2='wave' effecttype='1' aimTypes='6' fanzhuan='" +
                                std::to_string(flips) + "'");
    for (const auto& [attacker, target] : {std::pair(1, 7), {7, 1}})
        for (const int flips : {0, 1}) {
            Begin(Attack(attacker, {{uint8_t(target), -1, 0}}, 1 + flips));
            Wait(200);
            ASSERT_EQ(Quads("wave0").size(), 1u);
            // A negative width means that the picture is mirrored. Of the four passes this is
            // expected in one: the skill with fanzhuan 1 that hits fighter 1. The same skill
            // against 7 leaves the picture as it is.
            EXPECT_EQ(Quads("wave0")[0].place.Width() < 0, flips && target == 1) << target;
        }
}

TEST_F(CBattlerTest, AnEffectForOneTargetLiesOverEach) {
    MakeEffect("skill/cut/cut");
    AddSkill(1, "vpk2='cut' effecttype='1' aimTypes='5'");
    Begin(Attack(1, {{7, -1, 0}, {9, -1, 0}}, 1));
    Wait(200);
    // Aim 5 gives one effect to each target, at the middle of its card, where the aims for an area
    // would give a single one for both.
    EXPECT_THAT(Places("cut0"), ElementsAre(IsAt(117, 348), IsAt(517, 348)));
}

TEST_F(CBattlerTest, AMissileFliesToEachTarget) {
    MakeEffect("skill/dart/dart");
    AddSkill(1, "vpk2='dart' effecttype='2' aimTypes='2'");
    // Nobody stands at 77, so that target gets no missile and two are expected for three entries.
    Begin(Attack(2, {{10, -1, 0}, {12, -1, 0}, {77, -1, 0}}, 1));
    Wait(400);  // about half of the flight is over
    EXPECT_THAT(Places("dart0"), ElementsAre(IsAt(215, 374), IsAt(419, 374)));
    const auto [left, right] = std::pair(Quads("dart0")[0].place, Quads("dart0")[1].place);
    // Turning the square by about -0.38 takes its diagonal from 45 degrees to about 23, which
    // makes the quad wider than high. A positive turn does the opposite.
    EXPECT_GT(left.Width(), left.Height()) << "leans to the left";
    EXPECT_LT(right.Width(), right.Height()) << "leans to the right";
}

TEST_F(CBattlerTest, AMissileIsTurnedByItsWay) {
    // The first number is the slope of the way: from 7 to 6 it is 400 pixels across and 729 -
    // 230.5 = 498.5 down, and atan(400 / 498.5) = 0.6762. The second number is what the flip adds,
    // and it differs from pair to pair.
    const struct {
        int attacker, target;
        bool flips;
        double angle;
    } cases[] = {{2, 12, false, 0.3815},        {2, 10, false, -0.3815},
                 {8, 1, false, 0.6175},         {8, 3, false, 0.6175},
                 {8, 1, true, 0.6175 + 3.1415}, {8, 3, true, 0.6175 + 1.8849},
                 {7, 3, true, 0.9576 + 1.2566}, {7, 6, true, 0.6762 + 1.8849},
                 {8, 6, true, 0.3815 + 2.3561}, {10, 6, true, 0.5098 + 2.0943},
                 {10, 5, true, 0.2726 + 2.5132}};
    MakeEffect("skill/dart/dart");
    for (const int flips : {0, 1})
        AddSkill(1 + flips, "vpk2='dart' effecttype='2' aimTypes='7' fanzhuan='" +
                                std::to_string(flips) + "'");
    for (const auto& [attacker, target, flips, angle] : cases) {
        Begin(Attack(attacker, {{uint8_t(target), -1, 0}}, 1 + flips));
        Frame();
        ASSERT_EQ(Quads("dart0").size(), 1u);
        // The picture is square, so its diagonal runs at 45 degrees until the picture is turned.
        const Vendrake::FRECT place = Quads("dart0")[0].place;
        const double turned = std::atan2(place.Height(), place.Width()) - M_PI / 4;
        // The remainder brings the difference into the range from -pi to pi. Otherwise 0.6175 +
        // 3.1415, which lies beyond what atan2 can return, would seem to be a full turn off.
        EXPECT_NEAR(std::remainder(turned - angle, 2 * M_PI), 0, 0.001)
            << attacker << " to " << target << (flips ? ", flipped" : "");
        // A turn leaves the length of the diagonal alone, so this notices a picture that was
        // stretched on its way.
        EXPECT_NEAR(std::hypot(place.Width(), place.Height()), std::hypot(15, 15), 0.01);
    }
}

TEST_F(CBattlerTest, ASkillNamesAllItsFiles) {
    AddSkill(1, "vpk2='wave_' namevpk='fire' deadTypes='3' battlesound='boom'");
    AddSkill(2, "vpk2='cut' deadTypes='5'");
    // No battle is sent in this test, so the rows added above are loaded explicitly.
    LoadTables();
    const std::wstring deaths = L"animation/skill/dead_thunder/dead_thunder_0";
    const auto [effects, sound] = GetSkillFiles(1, true, 9203);
    // The order counts as well as the names. The number 9203 leads to cg203, and "wave_" stands
    // for one file per side, since the target is not known here.
    EXPECT_THAT(effects, ElementsAre(deaths + L"1", deaths + L"2", L"geffect/skill/skillname/fire",
                                     L"geffect/cg/cg203", L"geffect/skill/wave/wave_1",
                                     L"geffect/skill/wave/wave_3"));
    EXPECT_EQ(sound, "sound/battle/boom.mp3");
    // With false as the second argument the list is one file shorter. Skill 2 names neither a
    // title nor a sound, and its deadTypes 5 adds no files, so its own effect is all that remains.
    EXPECT_EQ(GetSkillFiles(1, false, 9203).effects.size(), 5u);
    EXPECT_THAT(GetSkillFiles(2, true, 9203).effects, ElementsAre(L"geffect/skill/cut/cut"));
    EXPECT_EQ(GetSkillFiles(2, true, 9203).sound, "");
}

TEST_F(CBattlerTest, AColumnSkillTakesTheRightmostColumnWhenItsOwnIsEmpty) {
    Stand({1, 8, 9, 11});
    Send();
    // Nobody faces 1 in its own column, as 7 and 10 are missing, so the column of 9 is taken.
    // Fighter 8 finds its column empty too and gets the only one in use, that of 1. Once 1 is
    // invisible it no longer counts, and -1 says that there is no column left.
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
    // The full bar is 240 wide for 1000. The yellow layer shows the real 500 of 1000 at once, 120
    // pixels, while the orange one starts full.
    EXPECT_EQ(Filled("roleorange", BarTop), 240);
    EXPECT_EQ(Filled("roleyellow", BarTop), 120);
    Until([&] { return Fighter(8).GetStrength() == 250; });
    // The hit first sets the orange layer to the old strength, 120, and it then shrinks by 6 in
    // this first frame, towards 240 * 0.25 = 60. The card is recoiling, so the height of the bar
    // is taken from where the card is now: 280 below its corner, which at rest gives 399.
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
    // The script puts the boss at 7, but its card stands near the middle. With battleKind 1 below,
    // it gets the ordinary place of 7, (0, 230.5).
    EXPECT_THAT(Fighter(7).GetLocation(), IsAt(197.5, 119.5));
    EXPECT_EQ(Fighter(7).GetName(), L"Boss");
    EXPECT_EQ(Fighter(7).GetStrength(), 500);
    // The same pair is asked from both sides, and the answers have to be opposite: -1 and 1.
    // Against its own target the boss gets 0.
    EXPECT_EQ(Fighter(7).IsLight(&Fighter(8)), -1);
    EXPECT_EQ(Fighter(8).IsLight(&Fighter(7)), 1);
    EXPECT_EQ(Fighter(7).IsLight(Fighter(7).GetTarget()), 0);

    script.battleKind = 1;
    Send();
    EXPECT_THAT(Fighter(7).GetLocation(), IsAt(0, 230.5));
    EXPECT_EQ(Fighter(7).GetName(), L"Boss");
}

// Texts are drawn here, too.
class BattleTextsTest : public CBattlerTest {
protected:
    BattleTextsTest() {
        std::filesystem::create_symlink(
            "/usr/share/fonts-droid-fallback/truetype/DroidSansFallback.ttf",
            m_resources.path / "font.ttf");
        m_fonts.AddFontType(0, L"font.ttf", 20);
        // The renderer gets a bare pointer to a member of this class, so the destructor has to
        // take it back.
        renderer.fonts = &m_fonts;
    }
    ~BattleTextsTest() override {
        // The battle goes first, while the fonts its texts were drawn with still exist. The
        // members are destroyed after this body and the renderer, which belongs to the base class,
        // later still, so its pointer must not stay set.
        CBattleManager::RemoveInstance();
        renderer.fonts = nullptr;
    }

    // The left edge of the number of the round, which stands at the top of the screen.
    float RoundEdge() const {
        float left = -1;
        // The round number is recognised by its upper edge at exactly -5. The result stays -1 if
        // no such text is drawn.
        for (const Quad& quad : Quads("text"))
            if (quad.place.top == -5) left = quad.place.left;
        return left;
    }
    // Where the texts are: the middle of each, and its upper edge.
    std::vector<SLocation> Texts() const {
        std::vector<SLocation> texts;
        for (const Quad& quad : Quads("text"))
            texts.push_back({(quad.place.left + quad.place.right) / 2, quad.place.top});
        return texts;
    }

private:
    // Declared before the fonts and so destroyed after them: the folder with the font file lasts
    // as long as the manager that uses it.
    Vendrake::ResourceRoot m_resources;
    Vendrake::CFontManager m_fonts{renderer};
};

TEST_F(BattleTextsTest, NamesStandUnderTheCardsOfAllWhoFight) {
    Stand({1, 5, 7});
    Stand({11}, Boss);
    script.demos1 = {Attack(1, {{7, -1000, Falls}})};
    script.demos1.front().round = 10;
    script.demos2 = {Attack(1, {{11, -1, 0}})};
    Send();
    UntilItPlays(1, eActionEnterDropTurn);
    ASSERT_THAT(Texts(), testing::SizeIs(1)) << "only the round is shown while they enter";
    EXPECT_EQ(RoundEdge(), 510);

    Until([&] { return Battle().AreAllIdle(); });
    Frame();
    // A text may be half a pixel off its middle.
    const SLocation names[] = {{125, 720}, {325, 937}, {125, 438.5f}, {332.5f, 404.5f}};
    ASSERT_THAT(Texts(), testing::SizeIs(5));
    for (size_t i = 0; i < std::size(names); ++i) {
        EXPECT_NEAR(Texts()[i].x, names[i].x, 0.51) << i;
        EXPECT_EQ(Texts()[i].y, names[i].y) << i;
    }

    UntilItPlays(7, eActionDie);
    EXPECT_EQ(RoundEdge(), 490) << "the number has two digits";
    Until([&] { return Fighter(7).IsDead(); });
    Frame();
    EXPECT_THAT(Texts(), testing::SizeIs(4)) << "the fallen have no name";
    Until([&] { return !Battle().GetBattler(7); });
    EXPECT_THAT(Texts(), testing::SizeIs(4)) << "between two waves";

    // The number of texts has to be the same after the graphics context was restored: the round
    // and the names of 1, 5 and 11.
    Battle().OnContextRestored();
    Frame();
    EXPECT_THAT(Texts(), testing::SizeIs(4)) << "the texts are made anew";
}

TEST_F(BattleTextsTest, ANameGoesAndComesWithItsCard) {
    Stand({7, 13});
    // An attack by 0 brings in a reserve: the number beside the target is not a loss here but the
    // position of the newcomer, so 13 replaces 7. Until then 13 shows no name, although it is in
    // the cast.
    script.demos1 = {Attack(0, {{7, 13, 0}})};
    Send();
    UntilItPlays(7, eActionFadeOut);
    EXPECT_THAT(Texts(), testing::SizeIs(2)) << "the round and the name";
    Until([&] { return Fighter(7).IsIdle(); });
    EXPECT_THAT(Texts(), testing::SizeIs(1));
    UntilItPlays(13, eActionArrive);
    // The name must stay away in every frame of the arrival. The loop ends after the Frame that
    // makes 13 idle, so the check below sees the first picture with the name.
    for (; !Fighter(13).IsIdle(); Frame()) EXPECT_THAT(Texts(), testing::SizeIs(1));
    EXPECT_THAT(Texts(), testing::SizeIs(2));
}

}  // namespace
