// How particles are emitted, move and look.
#include <gtest/gtest.h>

#include <cfloat>
#include <climits>

#include "platform/Clock.h"
#include "tests/engine/particles/ParticleStage.h"
#include "tests/engine/ResourceRoot.h"

namespace Vendrake {
namespace {

// --- Maths and fading

TEST(ParticleMath, CurvesBendAndNeverLeaveTheirTable) {
    // The values fit a power: up to a curve of 0.5 it is left to the power of 2 * curve, so 0.25
    // with 0.25 gives the root, 0.5. Above that it is mirrored: 0.25 with 0.75 gives 1 -
    // sqrt(0.75) = 0.1339746. Inputs outside 0 to 1 count as the nearest limit, and NAN as 1.
    struct Case {
        float left, curve, value;
    };
    for (const auto& [left, curve, value] : std::vector<Case>{{0.5f, 0.5f, 0.5f},
                                                              {0.25f, 0.25f, 0.5f},
                                                              {0.25f, 0.75f, 0.1339746f},
                                                              {0.3f, 0, 1},
                                                              {1, 0.5f, 1},
                                                              {0, 0.5f, 0},
                                                              {-7, 0.5f, 0},
                                                              {9, 0.5f, 1},
                                                              {0.5f, 99, 0},
                                                              {NAN, 0.5f, 1}})
        EXPECT_NEAR(GetPowfLerpValue(left, curve), value, 1e-4) << left << ' ' << curve;
}

TEST(ParticleMath, TurnsAreThoseOfWholeDegreesOrBetween) {
    EXPECT_EQ(VKSIN(-90), -1);
    EXPECT_EQ(VKSIN(270), -1);
    EXPECT_EQ(VKCOS(720), 1);
    // INT_MIN has no positive counterpart in an int, so an angle must be brought into range
    // without being negated first. A whole turn more must not change the result.
    EXPECT_EQ(VKSIN(INT_MIN), VKSIN(INT_MIN + 360));
    // Whole degrees can come from a table, but 30.5 lies between two of them and must still be
    // exact to four places.
    EXPECT_NEAR(Turn::Exact(30.5f).sin, 0.5075384f, 1e-4);
}

TEST(ParticleMath, ChanceKeepsWithinItsLimits) {
    for (int i = 0; i < 1000; ++i) {
        // The limits may come in either order; here the greater one is first.
        const int whole = RandomNumber(9, 3);
        EXPECT_TRUE(whole >= 3 && whole <= 9) << whole;
        const float part = RandomNumber(1.f, -1.f);
        EXPECT_TRUE(part >= -1 && part <= 1) << part;
        // The result does not matter here. The distance between these limits is 2^32 - 1, which an
        // int cannot hold, so the call itself is the test.
        RandomNumber(INT_MIN, INT_MAX);
    }
    EXPECT_EQ(RandomNumber(5, 5), 5);
    // Limits that are almost equal count as equal and give the first one exactly.
    EXPECT_EQ(RandomNumber(2.f, 2.000001f), 2);
}

TEST(CParticle, FadesInTwoHalvesAndDies) {
    CParticle particle;
    particle.life = 4;
    particle.middleAlpha = 128;
    particle.startColour = {200, 100, 0, 255};
    particle.endColour = {0, 40, 80, 0};
    particle.alphaCurve = particle.colourCurve = 0.5f;
    // Both halves use the share of the whole life that is left. At age 1 this is 0.75, so alpha is
    // 128 + 127 * 0.75 = 223. At age 2 the second half has begun: 0 + 128 * 0.5 = 64. Alpha
    // therefore jumps at half-time.
    for (const auto& [age, alpha] : std::vector<std::pair<float, int>>{{1, 223}, {2, 64}, {4, 0}}) {
        EXPECT_TRUE(particle.Update(age - particle.age));
        EXPECT_EQ(particle.colour.alpha, alpha) << age;
        if (age == 1) {
            // With 0.75 left, red is 200 * 0.75 = 150 (0x96), green is 40 + 60 * 0.75 = 85 (0x55)
            // and blue is 80 * 0.25 = 20 (0x14).
            EXPECT_EQ(particle.colour.Bytes() & 0xFFFFFF, 0x145596u) << "blue, green, red";
        }
    }
    // At exactly its full age of 4 the particle was still alive. Only a step beyond that ends it.
    EXPECT_FALSE(particle.Update(0.1f));
}

TEST(ParticleMath, PathsAreScaledThenTurnedThenMirrored) {
    for (const auto& [mirror, place] : std::vector<std::pair<int, CPOINT>>{
             {0, {13, 16}}, {1, {-13, 16}}, {2, {13, -16}}, {3, {-13, -16}}}) {
        std::vector<CPOINT> points{{0, 0}, {10, 4}};
        // Doubled, the second point is 20, 8. Turned by 30 degrees it becomes 13.3, 16.9, which is
        // cut to 13, 16. Mirroring comes last and merely changes signs: 1 flips x, 2 flips y and 3
        // flips both. Mirroring before the turn would give other numbers.
        TransformPoint(points, 2, 30, mirror);
        EXPECT_EQ(points, (std::vector<CPOINT>{{0, 0}, place})) << mirror;
    }
}

TEST(ParticleMath, MeasuresToTheNearestPointOfALine) {
    const LINE line{{0, 0}, {10, 0}};
    // Beside the line, the distance is the perpendicular one. Beyond an end, it is the distance to
    // that end, so both points below have a 3-4-5 triangle.
    EXPECT_EQ(PointToLineMinDis({4, 3}, line), 3);
    EXPECT_EQ(PointToLineMinDis({-3, 4}, line), 5);
    EXPECT_EQ(PointToLineMinDis({13, 4}, line), 5);
    EXPECT_EQ(PointToLineMinDis({3, 4}, {}), 5) << "a line without length";
    // The line runs along 30, 40 with a length of 50, and the point is 10, 5 away from its start.
    // The cross product 10 * 40 - 5 * 30 = 250, divided by 50, gives 5.
    EXPECT_EQ(PointToLineMinDis({111, 107}, {{101, 102}, {131, 142}}), 5) << "a line that slopes";
}

TEST(ParticleMath, APointIsOnALineOnlyBetweenItsEnds) {
    const LINE line{{0, 0}, {10, 20}};
    EXPECT_TRUE(PtInLine({5, 10}, line));
    // Swapping the ends must make no difference.
    EXPECT_TRUE(PtInLine({9, 18}, {line.to, line.from}));
    // The ends themselves do not count. 2, 13 lies within the rectangle around the line but beside
    // it, and 11, 22 lies on its continuation.
    for (const CPOINT& point : {line.from, line.to, CPOINT{2, 13}, {11, 22}})
        EXPECT_FALSE(PtInLine(point, line)) << point.x << ' ' << point.y;
}

TEST(ParticleMath, CurvesBendTowardsTheirHandles) {
    const CPOINT curve[] = {{0, 0}, {0, 80}, {80, 80}, {80, 0}};
    // The two inner points only attract the curve. At 0.25 the exact point is 12.5, 45, and the
    // fraction is cut off.
    for (const auto& [part, point] : std::vector<std::pair<float, CPOINT>>{
             {0, {0, 0}}, {0.25f, {12, 45}}, {0.5f, {40, 60}}, {1, {80, 0}}})
        EXPECT_EQ(Computer3BezierCurvePoint(part, curve), point) << part;
}

TEST(ParticleMath, TheAngleBetweenVectorsDoesNotDependOnTheirLength) {
    // The product of the vectors is 48 and their lengths are 5 and 10, so the cosine is 0.96 and
    // the angle 0.28379 in radians.
    EXPECT_NEAR(Computer2VectorAngle({3, 4}, {8, 6}), 0.28379, 1e-4);
    EXPECT_NEAR(Computer2VectorAngle({0, 5}, {-2, -2}), 2.35619, 1e-4);
    EXPECT_NEAR(Computer2VectorAngle({0.5f, 0}, {0, 0.5f}), 1.5708, 1e-4);
    // A vector without length has no direction. The answer is 0 instead of a division by zero.
    EXPECT_EQ(Computer2VectorAngle({0, 0}, {1, 2}), 0);
}

// --- Emission

class EmissionTest : public ParticleStage {
protected:
    int Count(int system) const { return manager.GetNumActiveParticles(system); }
};

TEST_F(EmissionTest, KeepsItsRate) {
    const int system = Make("nEmissionRate=30");
    // Each step is worth 0.3 particles, and the remainder is carried over: the sums are 0.3, 0.6,
    // 0.9, 1.2, 1.5, 1.8 and 2.1. Without the carry, such short frames would never emit anything.
    for (int count : {0, 0, 0, 1, 1, 1, 2}) {
        EXPECT_TRUE(manager.UpdateParticleSystem(system, 0.01f));
        EXPECT_EQ(Count(system), count);
    }
}

TEST_F(EmissionTest, BurstsComeWhole) {
    const int system =
        Make("bEmitterType=0\nnSysMaxParticles=7\nfParticleLifeMin=0.1\nfParticleLifeMax=0.1");
    // After the second step the burst is 0.08 old, after the third it would be past 0.1. The next
    // burst comes in the same update, so the count never shows a gap.
    for (int count : {7, 7, 7, 7, 7}) {
        manager.UpdateParticleSystem(system, 0.08f);
        EXPECT_EQ(Count(system), count) << "the next come when all of the last are gone";
    }

    const int uneven =
        Make("bEmitterType=0\nnSysMaxParticles=7\nfParticleLifeMin=0.1\nfParticleLifeMax=2");
    int bursts = 0;
    // Covers 8 seconds. No particle lives longer than 2, so at least three bursts must begin.
    for (int i = 0, before = 0; i < 100; ++i) {
        const auto particles = UpdateAndDraw(uneven, 0.08f);
        // The number can only grow through a new burst. An alpha of 255 in the top byte then
        // proves that each particle is fresh, and that none is left over from the last burst.
        if (int(particles.size()) > before) {
            ++bursts;
            for (const auto& particle : particles) EXPECT_EQ(particle.colour >> 24, 255u);
        }
        before = int(particles.size());
    }
    EXPECT_GT(bursts, 2);
}

TEST_F(EmissionTest, ReusedParticlesStandForNewOnes) {
    PSParameter endless;
    endless.cycle = true;
    const int system =
        Make("nEmissionRate=100\nfParticleLifeMin=0.07\nfParticleLifeMax=0.07", endless);
    manager.UpdateParticleSystem(system, 0.1f);
    EXPECT_EQ(Count(system), 10);
    // In an endless system a dead particle begins again in its place instead of leaving the list.
    // The first ten and the five of the next step make 15, and from then on the dead ones supply
    // what is emitted.
    for (int i = 0; i < 20; ++i) manager.UpdateParticleSystem(system, 0.05f);
    EXPECT_EQ(Count(system), 15) << "five came before the first died";
    // Resetting also forgets the reusable particles, otherwise the count would stay at 15.
    manager.ResetParticleSystem(system);
    manager.UpdateParticleSystem(system, 0.1f);
    EXPECT_EQ(Count(system), 10) << "as at first";

    const int uneven =
        Make("nEmissionRate=80\nfParticleLifeMin=0.1\nfParticleLifeMax=1.9\nfSysLife=99", endless);
    // Four seconds at 80 per second, with a mean life of one second, should keep about 80 alive.
    // Lives of very different length must not bring the emission to a halt for good.
    for (int i = 0; i < 80; ++i) manager.UpdateParticleSystem(uneven, 0.05f);
    EXPECT_GT(Count(uneven), 70) << "emission only pauses";
}

TEST_F(EmissionTest, AfterAPauseParticlesAreOlderButInTheirPlace) {
    for (bool endless : {false, true}) {
        PSParameter parameter;
        parameter.cycle = endless;
        const int system =
            Make("nEmissionRate=10\nfSpeedMin=50\nfSpeedMax=50\nfSysLife=99", parameter);
        const auto before = UpdateAndDraw(system, 0.1f);
        // A single step of 5 seconds stands for a pause. It emits none of the 50 particles that
        // the rate would allow and moves nothing.
        const auto after = UpdateAndDraw(system, 5);
        ASSERT_EQ(after.size(), 1u);
        EXPECT_EQ(after[0].place.x, before[0].place.x);
        // Only in the system that ends does the pause make the particle older, which shows in its
        // faded colour. In the endless one its look is unchanged.
        EXPECT_EQ(after[0].colour == before[0].colour, endless);
        // An ordinary step moves it again: 50 a second for 0.05 seconds is 2.5.
        EXPECT_NEAR(UpdateAndDraw(system, 0.05f)[0].place.x, before[0].place.x + 2.5, 1e-3);
    }
}

struct Listener : IParticleNotify {
    void OnParticleSystemEnd() override { ++ends; }
    void OnParticleSystemCycle() override { ++cycles; }
    int ends = 0, cycles = 0;
};

TEST_F(EmissionTest, TellsOfItsEndAndOfEachCycle) {
    for (bool endless : {false, true}) {
        PSParameter parameter;
        parameter.cycle = endless;
        const int system =
            Make("nEmissionRate=10\nfSysLife=0.5\nfParticleLifeMin=0.2\nfParticleLifeMax=0.2",
                 parameter);
        // `deaf` is inserted and removed again before the first update, so it must hear nothing.
        Listener listener, deaf;
        manager.InsertParticleNotify(system, &listener);
        EXPECT_TRUE(manager.InsertParticleNotify(system, &deaf));
        EXPECT_TRUE(manager.RemoveParticleNotify(system, &deaf));
        bool goesOn = true;
        // Twelve steps make 1.2 seconds. The endless system completes its life of 0.5 twice in
        // that time. The other one stops the loop with its first false, by which time it must have
        // reported its end exactly once.
        for (int i = 0; i < 12 && goesOn; ++i) goesOn = manager.UpdateParticleSystem(system, 0.1f);
        EXPECT_EQ(goesOn, endless);
        EXPECT_EQ(listener.ends, endless ? 0 : 1);
        EXPECT_EQ(listener.cycles, endless ? 2 : 0);
        EXPECT_EQ(deaf.ends + deaf.cycles, 0);
    }
}

TEST_F(EmissionTest, TellsOfItsEndAlsoWhenTheClockDrivesIt) {
    platform::ManualClock clock;
    Listener listener;
    const int system = Make("fSysLife=0.5\nfParticleLifeMin=0.2\nfParticleLifeMax=0.2");
    manager.InsertParticleNotify(system, &listener);
    for (int i = 0; i < 12; ++i) {
        clock.advance(0.09);
        // With false as its second argument, rendering also updates the system, by the time that
        // has passed on the clock. Twelve steps of 0.09 make 1.08 seconds, more than the lives of
        // the system and its last particle together.
        manager.RenderParticleSystem(system, false, true);
    }
    EXPECT_GT(listener.ends, 0);
    EXPECT_FALSE(manager.RenderParticleSystem(system, false, true));
}

TEST_F(EmissionTest, AListenerMayDeleteTheSystem) {
    // Deletes the system from within its own update, so the manager must not touch the system
    // after this call returns.
    struct Deleter : IParticleNotify {
        explicit Deleter(ParticleManager& manager) : manager(manager) {}
        void OnParticleSystemEnd() override { EXPECT_TRUE(manager.DeleteParticleSystem(system)); }
        void OnParticleSystemCycle() override {}
        ParticleManager& manager;
        int system = 0;
    } deleter(manager);
    // A life of 0 makes the system end with its first update.
    deleter.system = Make("fSysLife=0");
    manager.InsertParticleNotify(deleter.system, &deleter);
    // Although inserted twice, the listener may be called just once: a second call would find no
    // system to delete and would fail the expectation inside it.
    manager.InsertParticleNotify(deleter.system, &deleter);
    EXPECT_FALSE(manager.UpdateParticleSystem(deleter.system, 0.1f));
    EXPECT_EQ(manager.GetParticleSystemCount(), 0);
}

TEST_F(EmissionTest, EndsWhenItsLastParticleHasGone) {
    const int system =
        Make("nEmissionRate=10\nfSysLife=0.15\nfParticleLifeMin=0.35\nfParticleLifeMax=0.35");
    // One particle appears at 0.1 seconds. At 0.2 the life of the system is over, so no second one
    // follows. The first is 0.3 old after the fourth step and exceeds 0.35 in the fifth, which is
    // when the system ends.
    for (const int count : {1, 1, 1, 1, 0}) {
        EXPECT_EQ(manager.UpdateParticleSystem(system, 0.1f), count > 0);
        EXPECT_EQ(Count(system), count);
    }
}

// `fits` checks where particles begin, relative to the emitter at (100, 60).
TEST_F(EmissionTest, PlacesThemOnTheShapeOfTheEmitter) {
    struct Case {
        const char* keys;
        // A plain function pointer, so the lambdas in the table must not capture anything.
        bool (*fits)(float x, float y);
    };
    // Being static, it can be used by the lambdas below without a capture, which they need to
    // convert to function pointers.
    static const auto near = [](float a, float b) { return std::abs(a - b) < 0.02f; };
    // The third case turns the emitter by 90 degrees around 10, 4. Its own place is -10, -4 from
    // there, which becomes 4, -10 and so 14, -6. For the ellipses, doubling y makes a circle of
    // 20, or of 10 once fPSLzoom halves it.
    for (const auto& [keys, fits] : std::vector<Case>{
             {"nPosType=0", [](float x, float y) { return near(x, 0) && near(y, 0); }},
             {"nPosType=0\nnInterfacePsl=1\nptInterfacialCenterX=30\nptInterfacialCenterY=-20",
              [](float x, float y) { return near(x, 30) && near(y, -20); }},
             {"nPosType=0\nfEmitterSpin=90\npointEmitterSpinCentX=10\npointEmitterSpinCentY=4",
              [](float x, float y) { return near(x, 14) && near(y, -6); }},
             {"nPosType=1\nfPointX0=-40\nfPointX1=40",
              [](float x, float y) { return std::abs(x) <= 40 && near(y, 0); }},
             {"nPosType=1\nfPointX0=-40\nfPointX1=40\nfEmitterSpin=90",
              [](float x, float y) { return near(x, 0) && std::abs(y) <= 40; }},
             {"nPosType=2\nnSysPosRadiusX=20\nnSysPosRadiusY=10",
              [](float x, float y) { return near(std::hypot(x, y * 2), 20); }},
             {"nPosType=2\nnSysPosRadiusX=20\nnSysPosRadiusY=10\nbParFillMode=1\nfPSLzoom=0.5",
              [](float x, float y) { return std::hypot(x, y * 2) <= 10.1f; }},
             {"nPosType=3\nnRctLeft=-9\nnRctRight=9\nnRctTop=-5\nnRctBottom=5",
              [](float x, float y) {
                  return (near(std::abs(x), 9) && std::abs(y) < 5.1f) ||
                         (near(std::abs(y), 5) && std::abs(x) < 9.1f);
              }},
             {"nPosType=3\nbPathOrder=1",
              [](float x, float y) { return near(x, -50) && near(y, -50); }}}) {
        PSParameter parameter;
        parameter.emitter = {100, 60};
        // The usual rate gives 20 particles in 0.2 seconds. Quads are drawn half a pixel to the
        // left and above, hence the 99.5 and 59.5 that are subtracted below.
        const auto particles = UpdateAndDraw(Make(keys, parameter), 0.2f);
        ASSERT_EQ(particles.size(), 20u);
        for (const auto& particle : particles)
            EXPECT_TRUE(fits(particle.place.x - 99.5f, particle.place.y - 59.5f))
                << keys << ": " << particle.place.x << ' ' << particle.place.y;
    }
}

TEST_F(EmissionTest, AFilledShapeEmitsFromItsMiddleToo) {
    for (const char* shape : {"nPosType=2", "nPosType=3"})
        for (const bool isFilled : {false, true}) {
            const auto particles =
                UpdateAndDraw(Make("bEmitterType=0\nnSysMaxParticles=200\n" + std::string(shape) +
                                   (isFilled ? "\nbParFillMode=1" : "")),
                              0);
            // Without fill mode, the particles keep to the outline, so none may come within 40 of
            // the emitter at 400, 400. With it, some of the 200 must; the stage seeds the random
            // numbers, so the outcome does not vary.
            const auto isInTheMiddle = [](const ParticleRenderer::Quad& particle) {
                return VectorLength(particle.place - FPOINT{400, 400}) < 40;
            };
            EXPECT_EQ(std::any_of(particles.begin(), particles.end(), isInTheMiddle), isFilled)
                << shape;
        }
}

// --- Motion

class MotionTest : public ParticleStage {
protected:
    // How far a single particle moves in a second.
    FPOINT MoveOf(const std::string& keys, const PSParameter& parameter = {}) {
        // OneAtOnce releases a single particle, so the index 0 used below refers to the same one
        // throughout.
        return MoveOf(Make(OneAtOnce + keys, parameter));
    }
    // The first update creates the particle, and ten more make up the second. One long step would
    // not do, since a pause leaves particles in their place.
    FPOINT MoveOf(int system) {
        const FPOINT before = UpdateAndDraw(system, 0.1f)[0].place;
        for (int i = 0; i < 9; ++i) manager.UpdateParticleSystem(system, 0.1f);
        return UpdateAndDraw(system, 0.1f)[0].place - before;
    }
};

TEST_F(MotionTest, SpeedAndAccelerationsMoveThem) {
    struct Case {
        const char* keys;
        FPOINT way;
    };
    // Speeds are pixels per second, and fPSLzoom multiplies them. A direction of 90 points up,
    // where y is smaller. The 45 of the accelerations is 0 + 1 + ... + 9: over ten steps, the
    // speed grows by 10 with each, and a step covers a tenth of the speed.
    for (const auto& [keys, way] : std::vector<Case>{
             {"fSpeedMin=50\nfSpeedMax=50", {50, 0}},
             {"nMoveType=1\nfSpeedMin=-50\nfSpeedMax=-50", {-50, 0}},
             {"fSpeedMin=50\nfSpeedMax=50\nfEmissionDirection=90\nfPSLzoom=2", {0, -100}},
             {"fGravity=10", {0, 45}},
             {"fRadialAcc=10", {45, 0}},
             {"fTangAcc=10\nfEmissionDirection=-90", {-45, 0}}}) {
        const FPOINT moved = MoveOf(keys);
        EXPECT_NEAR(moved.x, way.x, 0.1) << keys;
        EXPECT_NEAR(moved.y, way.y, 0.1) << keys;
    }
}

TEST_F(MotionTest, AccelerationsDifferByChanceFromRunToRun) {
    // Each pair names the side on which the acceleration acts. A tangential one is at right angles
    // to the radial one, so at direction 0 it moves the particle along y.
    for (const auto& [keys, side] : {std::pair("fGravity=10\nfGravityRand=4", &FPOINT::y),
                                     {"fRadialAcc=10\nfRadialAccRand=4", &FPOINT::x},
                                     {"fTangAcc=10\nfTangAccRand=4", &FPOINT::y}}) {
        const int system = Make(OneAtOnce + std::string(keys));
        // The first run replaces both values, because the ways here are positive.
        float least = FLT_MAX, greatest = 0;
        for (int run = 0; run < 30; ++run) {
            // Each run must draw new random values, although the system and its description remain
            // the same.
            manager.ResetParticleSystem(system);
            const float way = MoveOf(system).*side;
            least = std::min(least, way);
            greatest = std::max(greatest, way);
        }
        // A spread of 4 around 10 gives 6 to 14, which is 0.6 to 1.4 of the usual way of 45.
        // Thirty runs should come close to both limits, but need not reach them.
        EXPECT_NEAR(least, 45 * 0.6, 5) << keys;
        EXPECT_NEAR(greatest, 45 * 1.4, 5) << keys;
    }
}

TEST_F(MotionTest, TheViewportMovesWhatStandsInTheWorld) {
    for (const bool onScreen : {false, true}) {
        PSParameter parameter;
        parameter.onScreen = onScreen;
        parameter.emitter = {300, 200};
        manager.OnViewportUpdate({3, 7, 643, 487});
        const int system = Make(OneAtOnce, parameter);
        const FPOINT before = UpdateAndDraw(system, 0)[0].place;
        // What stands in the world is drawn relative to the top left corner of the viewport, 3, 7.
        // What stands on the screen ignores it.
        EXPECT_EQ(before.x, 299.5f - (onScreen ? 0 : 3));
        EXPECT_EQ(before.y, 199.5f - (onScreen ? 0 : 7));
        manager.OnViewportUpdate({13, 27, 653, 507});
        const FPOINT moved = UpdateAndDraw(system, 0)[0].place - before;
        EXPECT_EQ(moved.x, onScreen ? 0 : -10);
        EXPECT_EQ(moved.y, onScreen ? 0 : -20);

        // Switches a living particle to the other kind. It must not jump when this happens; only
        // later moves of the viewport count by the new rule.
        parameter.onScreen = !onScreen;
        manager.ModifyParticleSystem(system, parameter);
        manager.OnViewportUpdate({43, 67, 683, 547});
        const FPOINT now = UpdateAndDraw(system, 0)[0].place - before;
        // The viewport moves on by 30, 40. A particle that has just joined the world goes back by
        // that much, while one that has just joined the screen keeps the -10, -20 that it had
        // already.
        EXPECT_EQ(now.x, onScreen ? -30 : -10) << "it now stands in the other place";
        EXPECT_EQ(now.y, onScreen ? -40 : -20);
    }
}

TEST_F(MotionTest, FollowsTheEmitter) {
    PSParameter parameter;
    parameter.emitter = {100, 100};
    const int system =
        Make(std::string(OneAtOnce) + "nMoveType=1\nfSpeedMin=10\nfSpeedMax=10", parameter);
    // The first update creates the particle, the second moves it by 1 to the right of the emitter.
    manager.UpdateParticleSystem(system, 0);
    manager.UpdateParticleSystem(system, 0.1f);
    parameter.emitter = {110, 95};
    // A quarter turn in radians, unlike the angles in descriptions, which are in degrees.
    parameter.emitterAngle = 1.570796f;
    // The cast passes only the PSModifyParam part of the parameter, which holds what changes while
    // a system runs.
    manager.ModifyParticleSystem(system, static_cast<const PSModifyParam&>(parameter));
    const FPOINT turned = UpdateAndDraw(system, 0)[0].place;
    EXPECT_NEAR(turned.x, 109.5, 0.01);
    EXPECT_NEAR(turned.y, 95.5, 0.01) << "what was beside the emitter is below it";
    // The direction of flight has turned too: the next step of 1 leads down instead of to the
    // right.
    EXPECT_NEAR(UpdateAndDraw(system, 0.1f)[0].place.y, 96.5, 0.01);
}

TEST_F(MotionTest, AimsAtTheHoleToTheNearestDegree) {
    PSParameter parameter;
    parameter.emitter = {100, 100};
    // Seen from the emitter, the hole lies 0.86 degrees below the horizontal. So the particle must
    // fly at 1 degree.
    const int system = Make(std::string(OneAtOnce) +
                                "nAlignToHole=1\npointParticleHoleX=2000\npointParticleHoleY=30\n"
                                "fSpeedMin=1000\nfSpeedMax=1000",
                            parameter);
    manager.UpdateParticleSystem(system, 0);
    const FPOINT start = UpdateAndDraw(system, 0)[0].place;
    const FPOINT way = UpdateAndDraw(system, 0.1f)[0].place - start;
    // The tolerance is tight enough to tell the two angles apart: over 100 pixels, 1 degree gives
    // 1.75 down, while the true 0.86 degrees would give 1.50.
    EXPECT_NEAR(way.x, 100 * VKCOS(1), 0.01);
    EXPECT_NEAR(way.y, 100 * VKSIN(1), 0.01);

    // The hole moves with the emitter. Seen from the particle, it then lies 15.5 degrees below.
    parameter.emitter.y = 600;
    manager.ModifyParticleSystem(system, static_cast<const PSModifyParam&>(parameter));
    const FPOINT turn = UpdateAndDraw(system, 0)[0].place;
    const FPOINT next = UpdateAndDraw(system, 0.1f)[0].place - turn;
    EXPECT_NEAR(std::atan2(next.y, next.x) * DegreesOfRadian, 15.5, 1);
}

TEST_F(MotionTest, WhatLeavesTheScreenComesBack) {
    const int system =
        Make(std::string(OneAtOnce) + "nMoveType=2\nnPosType=0\nfSpeedMin=4000\nfSpeedMax=4000");
    EXPECT_EQ(UpdateAndDraw(system, 0)[0].place.x, 319.5f);
    // 400 pixels in one step lead beyond the right edge at 640. The particle comes back by 650,
    // the width of the screen and its own, so that it enters from outside instead of popping up at
    // the edge.
    EXPECT_EQ(UpdateAndDraw(system, 0.1f)[0].place.x, 719.5f - 650) << "a particle is 10 wide";

    const int rising = Make(std::string(OneAtOnce) +
                            "nMoveType=2\nfEmissionDirection=90\nfSpeedMin=3000\nfSpeedMax=3000");
    EXPECT_EQ(UpdateAndDraw(rising, 0).size(), 1u);
    // It has risen by 300 and is out of sight, but is not put back at the bottom.
    EXPECT_TRUE(UpdateAndDraw(rising, 0.1f).empty()) << "but not from above";
}

TEST_F(MotionTest, OneSystemIsGivenAnotherPath) {
    Describe("way", std::string(OneAtOnce) +
                        "nPosType=4\nstrFullPathFile=way.pth\nfSpeedMax=0\nfPathZoom=2");
    CPslPathObject path;
    path.isFull = true;
    path.points = {{10, 0}, {20, 0}, {30, 0}};
    Save("effect/particle/path/way.pth", path);
    PSParameter parameter;
    // The half cancels the half pixel by which quads are shifted, so the x that is drawn equals
    // the x on the path.
    parameter.emitter = {0.5f, 100};
    const int changed = manager.CreateParticleSystem(L"way", parameter, true, false);
    const int other = manager.CreateParticleSystem(L"way", parameter, true, false);
    // The setters for paths belong to the general kind of system. A cast to a reference throws if
    // the system is of another kind, instead of yielding a null pointer.
    auto& system = dynamic_cast<CGeneralParticleSystem&>(*manager.GetParticleSysByHandle(changed));
    // Sets the points as they are, without the zoom of 2, and for this system alone. The other one
    // still starts at 10 * 2 = 20, so the shared description is unchanged.
    system.SetPathVector({{70, 0}});
    EXPECT_EQ(UpdateAndDraw(changed, 0).at(0).place.x, 70);
    EXPECT_EQ(UpdateAndDraw(other, 0).at(0).place.x, 20);

    const ResourceRoot documents;
    const XBuffer curve = pathOfVersion(3, {80, 0});
    documents.write("artres/effect/particle/path/new.pth", {curve.constbegin(), curve.constend()});
    EXPECT_FALSE(system.SetPSLPathPointVector(L"none.pth"));
    // These steps lead back to the folder that holds new.pth, so the file would be found. It is
    // the form of the name that is refused.
    EXPECT_FALSE(system.SetPSLPathPointVector(L"..\\path/new.pth"));
    ASSERT_TRUE(system.SetPSLPathPointVector(L"new.pth"));
    EXPECT_EQ(system.Description().pathPointCount, 27);
    // The living particle keeps the place that it got from the old path. Only a new one starts on
    // the new path.
    system.Reset();
    EXPECT_EQ(UpdateAndDraw(changed, 0).at(0).place.x, 0);

    path.points = {{60, 7}, {80, 9}};
    XBuffer points;
    path.SaveToMem(points);
    documents.write("artres/effect/particle/path/new.pth",
                    {points.constbegin(), points.constend()});
    // Reads the file again whose name was set above, which has new contents by now.
    ASSERT_TRUE(system.LoadFullPathPoint());
    system.Reset();
    const FPOINT start = UpdateAndDraw(changed, 0).at(0).place;
    EXPECT_EQ(start.x, 120) << "the description doubles its path";
    // The y of a path points up, so twice 7 is subtracted from the place of the emitter.
    EXPECT_EQ(start.y, 99.5f - 14);
}

TEST_F(MotionTest, LinesStopOrReflect) {
    PSParameter blocked, reflected;
    // Lines are given relative to the emitter. This one crosses its height at x = 20.
    blocked.blockLines = {{{17, -50}, {23, 50}}};
    // If both of the equal lines took effect, the second reflection would cancel the first and the
    // particle would fly on.
    reflected.reflectLines = {blocked.blockLines[0], blocked.blockLines[0]};  // the first counts
    const char keys[] = "fSpeedMin=50\nfSpeedMax=50\nfEmissionDirection=1";
    EXPECT_NEAR(MoveOf(keys, blocked).x, 20, 0.1);
    // The line leans by 3.5 degrees, so the way back leans by 7.
    const FPOINT back = MoveOf(keys, reflected);
    // Of the 50 pixels, 20 lead to the line and 30 lead back, so it ends 10 behind its start.
    EXPECT_NEAR(back.x, 20 - 30, 0.5);
    EXPECT_NEAR(back.y, 30 * VKSIN(7), 1);
    EXPECT_NEAR(MoveOf("fGravity=10", reflected).y, 45, 0.1) << "which meets no line";
}

TEST_F(MotionTest, TakesThePath) {
    SavePath({{0, 5}, {10, 0}, {20, 0}, {30, 0}, {30, 10}});
    PSParameter parameter;
    parameter.emitter = {100, 100};
    // The file was saved as way.pth, so the upper case also shows that case does not matter in the
    // names of paths.
    const std::string onPath = std::string(OneAtOnce) + "nPosType=4\nstrFullPathFile=WAY.pth\n";
    const auto placeAfter = [&](const std::string& keys) {
        const int system = Make(onPath + keys, parameter);
        // Creates the particle without moving it. The ten steps that follow are then exactly one
        // second of motion.
        manager.UpdateParticleSystem(system, 0);
        for (int i = 0; i < 10; ++i) manager.UpdateParticleSystem(system, 0.1f);
        return Draw(system).at(0).place;
    };
    const std::string moves = "nMotionToPath=1\n";
    // On a path, the speed counts points per second. 2.5 points lead past the third one, at 20,
    // and 4.5 lead to the last one, at 30, 10.
    EXPECT_NEAR(placeAfter(moves + "fSpeedMin=2.5\nfSpeedMax=2.5").x, 119.5, 0.01);
    EXPECT_NEAR(placeAfter(moves + "fSpeedMin=4.5\nfSpeedMax=4.5").y, 89.5, 0.01)
        << "its y points up";
    EXPECT_NEAR(placeAfter(moves + "fSpeedMin=-2.5\nfSpeedMax=-2.5").x, 129.5, 0.01)
        << "backwards from the end";
    // Without nMotionToPath the particle stays where it begins, which is the first point of the
    // path: 0, 5, with y pointing up.
    const FPOINT start = placeAfter("nParticlePathInitPosType=0");
    EXPECT_NEAR(start.x, 99.5, 0.01);
    EXPECT_NEAR(start.y, 94.5, 0.01);
    // Four systems were made above, so this is the fifth. The blank before the equals sign keeps
    // the second entry from being taken as a damaging repetition.
    EXPECT_EQ(Make(onPath + "strFullPathFile =none.pth\n"), 2 + 3) << "the first key counts";
    Describe("lost", "nPosType=4\nstrFullPathFile=none.pth");
    // The path is read together with the description. So the creation fails although no pictures
    // are asked for, unlike with a missing picture.
    EXPECT_EQ(manager.CreateParticleSystem(L"lost", {}, false, false), 0);
    EXPECT_EQ(manager.GetLastError(), ParticleManager::NO_PATH);
}

TEST_F(MotionTest, TheEmitterTakesThePathToo) {
    std::vector<CPOINT> points;
    for (int i = 0; i < 20; ++i) points.push_back({10 * i, 0});
    SavePath(points);
    const int system = Make(
        "nPosType=4\nstrFullPathFile=way.pth\nbPathOrder=1\nnEmitterSpeed=10\nnEmissionRate=10");
    // The emitter advances ten points and releases ten particles a second, so it passes one point,
    // or 10 pixels, per particle.
    for (int i = 0; i < 9; ++i) manager.UpdateParticleSystem(system, 0.1f);
    const auto particles = UpdateAndDraw(system, 0.1f);
    ASSERT_GT(particles.size(), 5u);
    // Begins with the distance between the second and the third particle; the one between the
    // first two is left unchecked.
    for (size_t i = 2; i < particles.size(); ++i)
        EXPECT_NEAR(particles[i].place.x - particles[i - 1].place.x, 10, 0.01) << i;
}

TEST_F(MotionTest, SpeedsAreMeantForTheGivenNumberOfPathPoints) {
    Save("effect/particle/path/curve.pth", pathOfVersion(3, {80, 0}));
    // Two systems read the same path file. The speed must be right in both.
    for (int i = 0; i < 2; ++i) {
        // The description assumes 9 points, but the curve yields 27. Speeds are therefore tripled:
        // 3 becomes 9 points a second, which takes the same time for the whole path.
        const int system = Make(std::string(OneAtOnce) +
                                "nPosType=4\nstrFullPathFile=curve.pth\nnNumPointFullPath=9\n"
                                "nMotionToPath=1\nfSpeedMin=3\nfSpeedMax=3");
        manager.UpdateParticleSystem(system, 0);
        const float start = Draw(system)[0].place.x;
        for (int i = 0; i < 10; ++i) manager.UpdateParticleSystem(system, 0.1f);
        EXPECT_GT(Draw(system)[0].place.x - start, 15) << "nine of 27 points in a second";
        const PSL& psl = manager.GetParticleSysByHandle(system)->Description();
        // Three times the usual 100. If the shared description were scaled once per system, the
        // second round would find 900.
        EXPECT_EQ(psl.emitterSpeed, 300);
        EXPECT_EQ(psl.pathPointCount, 27);
    }
}

// --- Changes of an existing system

TEST_F(EmissionTest, AStretchedEmitterHasMoreParticles) {
    struct Case {
        const char* keys;
        float line, width, height;
        int particles;
        FPOINT area;  // over which the particles are spread; {}: not checked
    };
    // The number grows with the emitter. A line of 100 stretched to 300 has 300 particles, and
    // 2000 is the most. A sloping line or a side of 0 changes nothing. Rectangles go by area, 2 *
    // 1, but with nMotionToPath by circumference: 600 / 400 = 1.5.
    for (const auto& [keys, line, width, height, particles, area] : std::vector<Case>{
             {"nPosType=1\nfPointX0=-50\nfPointX1=50", 300, 0, 0, 300, {300, 0}},
             {"nPosType=1\nfPointX0=-50\nfPointX1=50", 50, 0, 0, 50, {50, 0}},
             {"nPosType=1\nfPointX0=-50\nfPointX1=50", 1e9, 0, 0, 2000, {}},
             {"nPosType=1\nfPointX0=-50\nfPointX1=50\nfPointY1=50", 300, 0, 0, 100, {100, 50}},
             {"nPosType=1\nnMoveType=2", 320, 0, 0, 50, {320, 0}},
             {"nPosType=3", 0, 200, 100, 200, {200, 100}},
             {"nPosType=3", 0, 0, 200, 100, {100, 100}},
             {"nPosType=3\nnMotionToPath=1", 0, 200, 100, 150, {200, 100}},
             {"nPosType=3\nnRctLeft=50", 0, 200, 100, 100, {0, 100}},
             {"nPosType=3\nnRctTop=50", 0, 200, 100, 100, {100, 0}}}) {
        const int system = Make(std::string("bEmitterType=0\nnSysMaxParticles=100\n") + keys);
        PSModifyParam parameter;
        parameter.lineLength = line;
        parameter.rectWidth = width;
        parameter.rectHeight = height;
        // Must come before the first update, since the burst takes its number and its places from
        // the changed emitter.
        manager.ModifyParticleSystem(system, parameter);
        manager.UpdateParticleSystem(system, 0);
        EXPECT_EQ(Count(system), particles) << keys;
        if (IsEqualFloat(area.x + area.y, 0)) continue;
        // Starts with reversed extremes, so the first particle replaces all four.
        FPOINT least{FLT_MAX, FLT_MAX}, greatest{-FLT_MAX, -FLT_MAX};
        for (const auto& particle : Draw(system)) {
            least = {std::min(least.x, particle.place.x), std::min(least.y, particle.place.y)};
            greatest = {std::max(greatest.x, particle.place.x),
                        std::max(greatest.y, particle.place.y)};
        }
        // Random places rarely reach the very ends, hence the tenth. For a side of 0 the tolerance
        // is 0 too, so the particles must lie exactly in line.
        EXPECT_NEAR(greatest.x - least.x, area.x, area.x * 0.1f) << keys;
        EXPECT_NEAR(greatest.y - least.y, area.y, area.y * 0.1f) << keys;
    }
}

TEST_F(EmissionTest, LinkedSystemsStretchAndTurnWithTheirEnds) {
    // Both ways are 100 long, one level and one sloping, so the same stretching must result from
    // either.
    for (const FPOINT& createdWay : {FPOINT{100, 0}, {60, -80}}) {
        PSParameter parameter;
        parameter.linked = true;
        parameter.createdLink[0] = {10, 90};
        parameter.createdLink[1] = parameter.createdLink[0] + createdWay;
        const int system = Make(
            "nPosType=1\nbEmitterType=0\nnSysMaxParticles=4\n"
            "fParticleLifeMin=0.1\nfParticleLifeMax=0.1",
            parameter);
        for (const int made :
             {system, Make("nInterfacePsl=1\nptInterfacialCenterX=30", parameter)}) {
            // The emitter of a linked system is the middle between its ends. The 30 of the second
            // system, which shifts its particles, must not show here.
            const FPOINT middle = manager.GetParticleSystemInfo(made).emitter;
            EXPECT_EQ(middle.x, 10 + createdWay.x / 2);
            EXPECT_EQ(middle.y, 90 + createdWay.y / 2);
        }
        parameter.link[0] = {200, 100};
        parameter.link[1] = {320, 260};
        // The new way is 120, 160, which is 200 long and thus twice the old one.
        manager.ModifyParticleSystem(system, static_cast<const PSModifyParam&>(parameter));
        const auto particles = UpdateAndDraw(system, 0);
        ASSERT_EQ(particles.size(), 4u);
        // The four particles divide the way evenly, in steps of 120 / 4 = 30 and 160 / 4 = 40, and
        // the last place before the end stays free.
        for (int i = 0; i < 4; ++i) {
            EXPECT_NEAR(particles[i].place.x, 200 + 30 * i, 1.5);
            EXPECT_NEAR(particles[i].place.y, 100 + 40 * i, 1.5);
            EXPECT_NEAR(VectorLength(particles[i].top), 20, 0.01) << "the way is twice as long";
        }
        // The first burst lived 0.1 seconds, so these are new particles. They must use the changed
        // ends as well, not those from the creation.
        const auto next = UpdateAndDraw(system, 0.15f);
        ASSERT_EQ(next.size(), 4u);
        for (const auto& particle : next)
            EXPECT_NEAR(particle.place.y, 180, 81.5) << "they stay between the ends";
    }
}

// --- The look of particles

class LookTest : public ParticleStage {};

TEST_F(LookTest, FramesAreCutFromThePicture) {
    // Replaces the small picture of the stage. This has to happen before Make, which loads it.
    WriteDisk("effect/particle/texture/dot.tga", "256x128");
    struct Case {
        const char* keys;
        FPOINT topLeft;
    };
    for (const auto& [keys, topLeft] :
         std::vector<Case>{{"", {0.25f, 0.5f}},
                           {"\nbUVmirrorh=1", {0.5f, 0.5f}},
                           {"\nbUVmirrorh=1\nbUVmirrorv=1", {0.5f, 1}}}) {
        const int system =
            Make(std::string("bEmitterType=0\nnSysMaxParticles=1\nnColNum=4\nnRowNum=2\n"
                             "nTextureNum=6\nbSingleParticleAni=1\nbParticleAniTextureIndex1=1\n"
                             "nAniPlaySpeed=50\nfParAngleStrt=30\nfParAngleEnd=30") +
                     keys,
                 {}, 4);
        // Starts the animation at its first frame. In the 0.1 seconds that follow, a speed of 50
        // advances it by five frames.
        manager.UpdateParticleSystem(system, 0);
        const auto particle = UpdateAndDraw(system, 0.1f).at(0);
        EXPECT_EQ(particle.size.x, 64) << "a quarter of the picture's width";
        EXPECT_EQ(particle.size.y, 64) << "half of its height";
        // The sixth frame is the second one of the second row. With four columns and two rows its
        // middle is 1.5 / 4 = 0.375 and 1.5 / 2 = 0.75, and mirroring must not move it, as it
        // merely swaps the corners.
        EXPECT_NEAR(particle.texel.x, 0.375, 1e-5) << "the sixth frame";
        EXPECT_NEAR(particle.texel.y, 0.75, 1e-5);
        EXPECT_NEAR(particle.topLeftTexel.x, topLeft.x, 1e-5) << keys;
        EXPECT_NEAR(particle.topLeftTexel.y, topLeft.y, 1e-5) << keys;
    }
    // A grid without columns, rows or frames cannot be cut, so no system is made. The last error
    // then names the picture.
    for (const char* none : {"nColNum=0", "nRowNum=-1", "nTextureNum=0"})
        EXPECT_EQ(Make(none, {}, 4), 0) << none;
    EXPECT_EQ(manager.GetLastError(), ParticleManager::NO_PICTURE);
}

TEST_F(LookTest, SizesDifferByChanceAcrossOrDownOrBoth) {
    struct Case {
        const char* type;
        bool across, down;
        // Whether a particle of 20 x 10 may get this size.
        bool (*fits)(float width, float height);
    };
    static const auto near = [](float a, float b) { return std::abs(a - b) < 0.01f; };
    // Type 0 adds the same amount to both sides, so width stays height + 10. Type 1 changes the
    // width and type 2 the height. Type 3 scales both, which keeps the ratio of 2 to 1.
    for (const auto& [type, across, down, fits] : std::vector<Case>{
             {"0", true, true, [](float width, float height) { return near(width, height + 10); }},
             {"1", true, false, [](float, float height) { return near(height, 10); }},
             {"2", false, true, [](float width, float) { return near(width, 20); }},
             {"3", true, true,
              [](float width, float height) { return near(width, height * 2); }}}) {
        const int system = Make(std::string("bEmitterType=0\nnSysMaxParticles=9\nfSizeRandom=0.5\n"
                                            "fParSizeStrtX=2\nfParSizeEndX=2\n"
                                            "nParticleSizeRandType=") +
                                type);
        const auto particles = UpdateAndDraw(system, 0);
        // The chance is drawn once per particle. If it were drawn with each update, the sizes
        // would differ after these 5 seconds.
        const auto later = UpdateAndDraw(system, 5);
        ASSERT_EQ(later.size(), 9u);
        for (size_t i = 0; i < later.size(); ++i) {
            EXPECT_TRUE(fits(particles[i].size.x, particles[i].size.y)) << type;
            EXPECT_NEAR(later[i].size.x, particles[i].size.x, 0.01) << "for its whole life";
            EXPECT_NEAR(later[i].size.y, particles[i].size.y, 0.01) << type;
        }
        // Compares with the first particle. A difference of more than one pixel in any of the
        // others proves that chance acts on this side.
        const auto differs = [&](float FPOINT::*side) {
            return std::any_of(particles.begin(), particles.end(), [&](const auto& particle) {
                return std::abs(particle.size.*side - particles[0].size.*side) > 1;
            });
        };
        EXPECT_EQ(differs(&FPOINT::x), across) << type;
        EXPECT_EQ(differs(&FPOINT::y), down) << type;
    }
    // A spread this large would make some sizes negative, which would turn the quads over. They
    // have to stop at 0.
    const int system = Make("bEmitterType=0\nnSysMaxParticles=50\nfSizeRandom=5");
    for (const float seconds : {0.f, 10.f})
        for (const auto& particle : UpdateAndDraw(system, seconds)) EXPECT_GE(particle.size.x, 0);
    for (const auto& particle : UpdateAndDraw(Make("nParticleSizeRandType=4"), 0.1f))
        EXPECT_EQ(particle.size.x, 0) << "an unknown type";
}

TEST_F(LookTest, ParticlesAreTintedAndBlended) {
    PSParameter parameter;
    // The tint has red above green and blue, while drawn colours have red in the lowest byte.
    parameter.vertexColour = 0x80FF0000;
    const int system = Make(
        "bEmitterType=0\nnSysMaxParticles=1\nnDestBlendMode=2\nnParColorStrtR=200\n"
        "nParColorStrtG=100\nnParColorStrtB=50\nnParColorEndR=200\nnParColorEndG=100\n"
        "nParColorEndB=50",
        parameter);
    // The tint multiplies the colour: red keeps its 200, which is 0xC8, and green and blue become
    // 0. Its alpha of 0x80 has no effect here.
    EXPECT_EQ(UpdateAndDraw(system, 0).at(0).colour, 0xFF0000C8) << "red comes first";
    EXPECT_TRUE(particleRenderer.state == (PSL_RENDSTATE{ALPHABLEND_SRCALPHA, ALPHABLEND_ONE}));
    // The blend modes reach the renderer with the drawing, so the system needs at least one
    // particle by then.
    UpdateAndDraw(Make("nDestBlendMode=6\nBlendMode=D3DTOP_ADD"), 0.2f);
    EXPECT_TRUE(particleRenderer.state ==
                (PSL_RENDSTATE{ALPHABLEND_SRCALPHA, ALPHABLEND_INVSRCALPHA}));
    EXPECT_EQ(particleRenderer.colourBlend, VKTOP_ADD);
}

TEST_F(LookTest, WhatIsOutOfSightOrInABlindAreaIsNotDrawn) {
    struct Case {
        FPOINT emitter;
        size_t drawn;
    };
    // Particles are 10 wide and drawn half a pixel to the left and above. At -4.5 the right edge
    // just touches 0, at -5 it is at -0.5 and out of sight. On the other side, 643 begins at 637.5
    // and 646 at 640.5.
    for (const auto& [emitter, drawn] : std::vector<Case>{{{320, 240}, 1},
                                                          {{-4.5f, 240}, 1},
                                                          {{-5, 240}, 0},
                                                          {{643, 240}, 1},
                                                          {{646, 240}, 0},
                                                          {{320, -6}, 0},
                                                          {{320, 486}, 0},
                                                          {{100, 100}, 1}}) {
        PSParameter parameter;
        parameter.emitter = emitter;
        const int system = Make("bEmitterType=0\nnSysMaxParticles=1", parameter);
        EXPECT_EQ(UpdateAndDraw(system, 0).size(), drawn) << emitter.x << ' ' << emitter.y;
        // Blind areas count from the emitter, where the particle stands at 0, 0, so the same area
        // hides it wherever the emitter is. Its border belongs to it; the two areas below miss the
        // particle by one.
        parameter.blindAreas = {{0, 0, 9, 9}};
        manager.ModifyParticleSystem(system, static_cast<const PSModifyParam&>(parameter));
        // Draws without another update, so the new areas must apply to particles that already
        // exist.
        EXPECT_EQ(Draw(system).size(), 0u);
        parameter.blindAreas = {{1, 0, 9, 9}, {0, 1, 9, 9}};
        manager.ModifyParticleSystem(system, static_cast<const PSModifyParam&>(parameter));
        EXPECT_EQ(Draw(system).size(), drawn) << "just beside the areas";
    }
}

// --- A picture that breaks into pieces

TEST_F(LookTest, APictureStandsAndThenBreaks) {
    Save("effect/particle/vertex/halves.vtx", shapesOfVersion(4));
    const int system = Make(
        "nAbsrtactPsl=1\nstrVtxsObjectPath=Halves.vtx\nnDirMotion=1\nfSpeedMin=10\n"
        "fSpeedMax=10");
    EXPECT_FALSE(manager.UpdateParticleSystem(system, 0.1f)) << "it has no picture yet";
    EXPECT_FALSE(manager.SetSpecialPsTexture(system, 99, 0.5f, 1)) << "there is no such picture";
    // 6 is the length of the text, without its terminating zero.
    const int picture = particleRenderer.LoadPictureFromMem("100x40", 6, nullptr, {}, {});
    EXPECT_TRUE(manager.SetSpecialPsTexture(system, picture, 0.5f, 1));
    // Giving the same picture with the same values again changes nothing and is answered with
    // false.
    EXPECT_FALSE(manager.SetSpecialPsTexture(system, picture, 0.5f, 1));
    // For this time the picture stands whole. The first update ends at 0.1, before it breaks, and
    // the second at 0.2, after that.
    EXPECT_TRUE(manager.SetSilentTime(system, 0.15f));
    EXPECT_FALSE(manager.SetSilentTime(system + 1, 0.15f));

    EXPECT_TRUE(manager.UpdateParticleSystem(system, 0.1f));
    const auto whole = Draw(system);
    ASSERT_EQ(whole.size(), 1u);
    EXPECT_EQ(whole[0].size.x, 640) << "over the whole screen";
    // The fourth corner is the bottom left one, again shifted by half a pixel, and it shows the
    // bottom left of the picture.
    EXPECT_EQ(std::pair(whole[0].last.x, whole[0].last.y), std::pair(-0.5f, 479.5f));
    EXPECT_EQ(std::pair(whole[0].lastTexel.x, whole[0].lastTexel.y), std::pair(0.f, 1.f));
    // The whole picture is drawn, but is not a particle.
    EXPECT_EQ(manager.GetNumActiveParticles(system), 0);

    EXPECT_EQ(UpdateAndDraw(system, 0.1f).size(), 2u);
    const auto before = Draw(system);
    const auto after = UpdateAndDraw(system, 0.1f);
    // The pieces lie in the left and the right half, so flying away from the middle takes them in
    // opposite directions, by 10 * 0.1 = 1.
    EXPECT_NEAR(after[0].place.x - before[0].place.x, -1, 0.01) << "away from the middle";
    EXPECT_NEAR(after[1].place.x - before[1].place.x, 1, 0.01);
    // The picture and the silent time survive the reset, so neither has to be set again.
    manager.ResetParticleSystem(system);
    EXPECT_EQ(UpdateAndDraw(system, 0.1f).size(), 1u) << "it stands again";
}

TEST_F(LookTest, OnlyParticlesOnTheScreenAreCollectedForLater) {
    Save("effect/particle/vertex/halves.vtx", shapesOfVersion(4));
    const int pieces = Make("nAbsrtactPsl=1\nstrVtxsObjectPath=halves.vtx");
    manager.SetSpecialPsTexture(
        pieces, particleRenderer.LoadPictureFromMem("100x40", 6, nullptr, {}, {}), 1, 1);
    PSParameter inTheWorld;
    inTheWorld.screenVertices = false;
    const std::string one = "bEmitterType=0\nnSysMaxParticles=1";
    // Particles in screen coordinates are held back when the last argument is false. Those in the
    // world and the pieces of a picture are drawn at once.
    for (const auto& [system, drawnAtOnce] :
         {std::pair{Make(one), 0u}, {Make(one, inTheWorld), 1u}, {pieces, 2u}}) {
        // Draw cannot be used here, since it passes true as the last argument.
        particleRenderer.particles.clear();
        manager.UpdateParticleSystem(system, 0);
        manager.RenderParticleSystem(system, true, false);
        EXPECT_EQ(particleRenderer.particles.size(), drawnAtOnce);
    }
}

TEST_F(LookTest, PiecesThatBeginAnewLiveAsLongAsTheFirst) {
    Save("effect/particle/vertex/halves.vtx", shapesOfVersion(4));
    const int system = Make(
        "nAbsrtactPsl=1\nstrVtxsObjectPath=halves.vtx\nnMoveType=2\nfGravity=140\n"
        "fParticleLifeMin=1\nfParticleLifeMax=1");
    manager.SetSpecialPsTexture(
        system, particleRenderer.LoadPictureFromMem("100x40", 6, nullptr, {}, {}), 1, 1);
    // Nine steps make 0.9 seconds, just short of the life of 1 second, so the pieces still exist
    // when they are measured.
    const auto fall = [&] {
        for (int i = 0; i < 9; ++i) manager.UpdateParticleSystem(system, 0.1f);
        return Draw(system)[0].place.y;
    };
    const float first = fall();
    EXPECT_LT(first, 100) << "out at the bottom, and in again at the top";
    manager.ResetParticleSystem(system);
    // If the pieces kept their age over the reset, they would die after another 0.1 seconds. The
    // exact match also requires that speed and place start as they did at first.
    EXPECT_EQ(fall(), first);
}

TEST_F(LookTest, PiecesCanBeReplacedAndGoOnThroughLongFrames) {
    platform::ManualClock clock;
    Save("effect/particle/vertex/halves.vtx", shapesOfVersion(4));
    const int system =
        Make("nAbsrtactPsl=1\nstrVtxsObjectPath=halves.vtx\nfSpeedMin=100\nfSpeedMax=100");
    manager.SetSpecialPsTexture(
        system, particleRenderer.LoadPictureFromMem("100x40", 6, nullptr, {}, {}), 1, 1);
    EXPECT_EQ(UpdateAndDraw(system, 0).size(), 2u);
    // Puts three equal shapes in the place of the two from the file, while the system is already
    // running.
    manager.SetSpecialPsVertexs(system,
                                std::vector<SHAPE>(3, {{0.5f, 0.5f}, {{0, 0}, {1, 0}, {1, 1}}}));
    // From this call on the clock drives the system, so it has to come before the place is noted:
    // the next call measures its time from here.
    ASSERT_TRUE(manager.RenderParticleSystem(system, false, true));
    ASSERT_EQ(Draw(system).size(), 3u);
    const float before = Draw(system)[0].place.x;
    clock.advance(0.15);
    EXPECT_TRUE(manager.RenderParticleSystem(system, false, true));
    // The frame of 0.15 seconds counts in full, 100 * 0.15 = 15, and is not taken for a pause in
    // which nothing moves.
    EXPECT_NEAR(Draw(system)[0].place.x - before, 15, 0.1);
}

}  // namespace
}  // namespace Vendrake
