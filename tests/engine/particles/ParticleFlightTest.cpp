// Follows particles from frame to frame. Compares their places, turns, sizes and colours with what
// the description says. The frames are 1/8 second long, so that the places are exact.
#include <gtest/gtest.h>

#include <set>

#include "platform/Clock.h"
#include "tests/engine/particles/ParticleStage.h"

namespace Vendrake {
namespace {

constexpr float Frame = 0.125f;

class FlightTest : public ParticleStage {
protected:
    // A particle on the screen is drawn half a pixel to the left of its place and above it.
    static void ExpectAt(const ParticleRenderer::Quad& particle, const FPOINT& place) {
        // The expected place is given without the half pixel, so that callers can write the plain
        // sums. The tolerance of 0.01 covers float rounding only.
        EXPECT_NEAR(particle.place.x, place.x - 0.5f, 0.01);
        EXPECT_NEAR(particle.place.y, place.y - 0.5f, 0.01);
    }
    // The direction in degrees, clockwise from the right, from -180 to 180.
    static float DirectionOf(const FPOINT& way) {
        // Since y grows downwards on the screen, atan2 counts clockwise here: a way of {0, 1}
        // gives 90 and {0, -1} gives -90. Expected angles above 180 must therefore be written with
        // 360 taken off.
        return std::atan2(way.y, way.x) * DegreesOfRadian;
    }
};

// One particle with a life of 2 seconds is followed through 16 steps, so part runs from 0 to
// exactly 1 and the drawing at the very end of the life is checked as well.
TEST_F(FlightTest, AParticleIsDrivenAndChangesItsLook) {
    PSParameter parameter;
    parameter.emitter = {300, 200};
    const int system = Make(std::string(OneAtOnce) +
                                "fEmissionDirection=90\nfSpeedMin=40\nfSpeedMax=40\nfPSLzoom=2\n"
                                "fGravity=1\nfRadialAcc=2\nfTangAcc=4\nfParticleLifeMin=2\n"
                                "fParticleLifeMax=2\nfParSizeStrtY=2\nfParSizeEndX=3\n"
                                "bParticleColorChange=1\nnParColorStrtR=10\nnParColorStrtG=20\n"
                                "nParColorStrtB=30\nnParColorEndR=90\nnParColorEndG=180\n"
                                "nParColorEndB=190\nnParAlphaStrt=200\nnParAlphaEnd=40\n"
                                "nParAlphaMid=120\nfParAlphaMidTime=0.25\nfParSpinEnd=80",
                            parameter);
    for (int frame = 0; frame <= 16; ++frame) {
        SCOPED_TRACE(frame);
        const auto particles = UpdateAndDraw(system, Frame);
        ASSERT_EQ(particles.size(), 1u);
        const auto& particle = particles[0];
        // Each frame moves the particle and then accelerates it. An acceleration of 1 stands for
        // 10 pixels per second squared, and the zoom doubles every way.
        const float time = float(frame) * Frame, part = float(frame) / 16;
        // The move comes before the acceleration, so the first step gains nothing and the sum of
        // the gains is frame * (frame - 1) / 2. At frame 4 that is 6, and driven is 2 * 10 / 64 *
        // 6 = 1.875.
        const float driven = 2 * 10 * Frame * Frame * float(frame * (frame - 1)) / 2;
        // Gravity 1 pulls down and the radial 2 pushes up, away from the emitter, which leaves 1 -
        // 2 upwards; the tangential 4 goes to the right. At frame 4 the place is {300 + 7.5, 200 -
        // 40 - 1.875}. Both pushes keep the direction of the start, although the particle drifts
        // sideways.
        ExpectAt(particle, {300 + 4 * driven, 200 - 2 * 40 * time + (1 - 2) * driven});
        // The vector top runs along the picture's upper edge and size is its diagonal, so size -
        // top is the side. At frame 8 the edge is 2 * 20 = 40 long and the side 2 * 15 = 30.
        EXPECT_NEAR(VectorLength(particle.top), 2 * (10 + 20 * part), 0.01);
        EXPECT_NEAR(VectorLength(particle.size - particle.top), 2 * (20 - 10 * part), 0.01);
        // The turn goes evenly from 0 to 80 degrees, 5 a frame. The tolerance leaves room for an
        // error of half a degree.
        EXPECT_NEAR(DirectionOf(particle.top), 80 * part, 0.51);
        const float channels[] = {10 + 80 * part, 20 + 160 * part, 30 + 160 * part};
        // Red is in the lowest byte, then green, then blue. The shift binds more tightly than the
        // mask, so i = 1 at frame 8 reads green as 20 + 160 / 2 = 100.
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(float(particle.colour >> 8 * i & 255), channels[i], 1) << i;
        // The opacity jumps at a quarter of the life instead of bending there. It falls from 200
        // to 185 at frame 3, is 120 - 20 = 100 at frame 4, and ends at 120 - 80 = 40.
        EXPECT_NEAR(float(particle.colour >> 24), (frame < 4 ? 200 : 120) - 80 * part, 1);
    }
    // The particle is gone after its 17th drawing, and the next update shows a new one with the
    // first colours: 0x1E is blue 30, 0x14 green 20 and 0x0A red 10.
    EXPECT_EQ(UpdateAndDraw(system, Frame).at(0).colour & 0xFFFFFF, 0x1E140Au) << "the next one";
}

// The particle starts in the middle of a 640 x 480 screen and makes one step that ends just before
// or just behind the limit. Each pair of cases thus encloses the limit from both sides.
TEST_F(FlightTest, ComesInAgainAtTheOtherSideOfTheScreen) {
    struct Case {
        const char* direction;
        int way;
        FPOINT place;
    };
    // A particle is 10 wide, and leaves the screen when it is 5 away from it.
    for (const auto& [direction, way, place] : std::vector<Case>{{"0", 324, {644, 240}},
                                                                 {"0", 328, {-2, 240}},
                                                                 {"180", 324, {-4, 240}},
                                                                 {"180", 328, {642, 240}},
                                                                 {"-90", 244, {320, 484}},
                                                                 {"-90", 248, {320, -2}},
                                                                 {"90", 244, {320, -4}}}) {
        SCOPED_TRACE(std::string(direction) + ' ' + std::to_string(way));
        PSParameter parameter;
        parameter.onScreen = true;
        parameter.screenVertices = false;  // has no effect on this motion
        // A step lasts 1/8 second, so a speed of way * 8 moves the particle by exactly way pixels.
        const std::string speed = std::to_string(way * 8);
        const int system = Make(std::string(OneAtOnce) + "nMoveType=2\nfSpeedMin=" + speed +
                                    "\nfSpeedMax=" + speed + "\nfEmissionDirection=" + direction,
                                parameter);
        ExpectAt(UpdateAndDraw(system, 0).at(0), {320, 240});
        ExpectAt(UpdateAndDraw(system, Frame).at(0), place);
    }

    PSParameter parameter;
    parameter.positionScaleMode = 1;
    // In mode 1 the place is multiplied by the second scale, so the middle {320, 240} becomes
    // {160, 120}.
    parameter.positionScales[1] = 0.5f;
    ExpectAt(UpdateAndDraw(Make(std::string(OneAtOnce) + "nMoveType=2", parameter), 0).at(0),
             {160, 120});

    parameter = {};
    parameter.onScreen = true;
    const int system = Make(std::string(OneAtOnce) + "nMoveType=2", parameter);
    // The particle has to exist before the parameter changes, because the check is about one that
    // is already on its way.
    manager.UpdateParticleSystem(system, 0);
    parameter.screenVertices = false;
    manager.ModifyParticleSystem(system, parameter);
    // The view moves 3 to the right and 7 down. A particle that now belongs to the world appears
    // shifted the other way, at 320 - 3 and 240 - 7.
    manager.OnViewportUpdate({3, 7, 643, 487});
    ExpectAt(UpdateAndDraw(system, 0).at(0), {317, 233});
}

TEST_F(FlightTest, RainFallsFromTheWholeUpperEdgeOfTheScreen) {
    const int system = Make("bEmitterType=0\nnSysMaxParticles=200\nnPosType=1\nnMoveType=2");
    // The set sorts the places, so its first and last elements are the leftmost and the rightmost
    // drop. With 200 drops over 640 pixels, about 3 pixels apart on average, the ends are almost
    // certainly met within 20.
    std::set<float> places;
    for (const auto& drop : UpdateAndDraw(system, 0)) {
        places.insert(drop.place.x);
        EXPECT_EQ(drop.place.y, -0.5f);
    }
    EXPECT_NEAR(*places.begin(), 0, 20);
    EXPECT_NEAR(*places.rbegin(), 640, 20);
}

// Three systems are tried: one that walks once around from the corner, one whose emission points
// out of the rectangle, and one whose particles start at chance places along the edge.
TEST_F(FlightTest, WalksAroundTheRectangle) {
    PSParameter parameter;
    parameter.emitter = {300, 200};
    const std::string rectangle = std::string(OneAtOnce) +
                                  "nPosType=3\nnMotionToPath=1\nbPathOrder=1\nfPSLzoom=2\n"
                                  "nRctLeft=-40\nnRctTop=-20\nnRctRight=65\nnRctBottom=33\n";
    const int system = Make(rectangle + "fSpeedMin=80\nfSpeedMax=80", parameter);
    // The particle moves in steps of 10, and turns after the first step that leads beyond a corner.
    FPOINT place{-40, -20};
    // From -40, eleven steps lead to 70, the first place beyond 65; six lead from -20 to 40,
    // beyond 33; twelve lead back from 70 to -50, beyond -40; and six lead up from 40 to -20. The
    // overshoot stays in the place until the round is complete.
    const std::pair<FPOINT, int> sides[] = {
        {{10, 0}, 11}, {{0, 10}, 6}, {{-10, 0}, 12}, {{0, -10}, 6}};
    ExpectAt(UpdateAndDraw(system, Frame).at(0), parameter.emitter + place * 2);
    for (const auto& [step, count] : sides)
        for (int i = 0; i < count; ++i) {
            place += step;
            ExpectAt(UpdateAndDraw(system, Frame).at(0), parameter.emitter + place * 2);
        }
    // After the last side the particle stands at {-50, -20}, and the next update puts it on the
    // first corner itself, {-40, -20}, so that the overshoot does not add up from round to round.
    ExpectAt(UpdateAndDraw(system, Frame).at(0), parameter.emitter + FPOINT{-80, -40});

    const int outwards =
        Make(rectangle + "fSpeedMin=4\nfSpeedMax=4\nfEmissionDirection=180", parameter);
    // The first step of half a unit still follows the emission direction and leaves the rectangle.
    // The particle is then set back on the corner and goes on to the right along the upper side.
    for (const float x : {-40.f, -40.5f, -40.f, -39.5f})
        ExpectAt(UpdateAndDraw(outwards, Frame).at(0), parameter.emitter + FPOINT{x, -20} * 2);

    const int fromAnywhere = Make(
        "bEmitterType=0\nnSysMaxParticles=60\nnPosType=3\nnMotionToPath=1\nfSpeedMin=80\n"
        "fSpeedMax=80",
        parameter);
    // The first update brings the particles out. The second spends their first step, which would
    // still follow the emission direction, with no time, so that the measured step already follows
    // the side.
    for (int i = 0; i < 2; ++i) manager.UpdateParticleSystem(fromAnywhere, 0);
    const auto before = Draw(fromAnywhere), after = UpdateAndDraw(fromAnywhere, Frame);
    std::set<float> below;
    // No particle starts or ends between the two drawings, so the same index means the same
    // particle in both.
    for (size_t i = 0; i < after.size(); ++i)
        if (before[i].place.y == 249.5f) below.insert(after[i].place.x - before[i].place.x);
    // Comparing with a set of one element also fails when no particle was on the lower side, so
    // the check cannot pass for want of particles.
    EXPECT_EQ(below, std::set<float>{-10}) << "those on the lower side go to the left";
}

// Places on the path are reckoned in points: a speed of 4 advances 4 points a second, and one life
// of a second covers 4 points. A path's y points up, so point 4, {40, 4}, is drawn at {140, 96}.
TEST_F(FlightTest, EachParticleGoesOnWhereTheLastOneLeftThePath) {
    std::vector<CPOINT> points;
    for (int i = 0; i < 20; ++i) points.push_back({10 * i, i});
    SavePath(points);
    PSParameter parameter;
    parameter.emitter = {100, 100};
    const int system = Make(std::string(OneAtOnce) +
                                "nPosType=4\nstrFullPathFile=way.pth\nnMotionToPath=1\n"
                                "nParticlePathInitPosType=2\nfSpeedMin=4\nfSpeedMax=4\n"
                                "fParticleLifeMin=1\nfParticleLifeMax=1",
                            parameter);
    // Each life takes nine updates, the start and eight steps. The lives end at points 4, 8, 12
    // and 16, and the fifth would reach 20, which on a path of 20 points is point 0 again.
    for (const int last : {4, 8, 12, 16, 0}) {
        for (int i = 0; i < 8; ++i) manager.UpdateParticleSystem(system, Frame);
        ExpectAt(UpdateAndDraw(system, Frame).at(0), {100 + 10.f * last, 100 - 1.f * last});
    }
    for (int i = 0; i < 9; ++i) manager.UpdateParticleSystem(system, Frame);
    // The life before the reset has ended at point 4. Without the reset the next one would end at
    // point 8, {180, 92}; after it the particle starts from the first point and ends at 4 again.
    manager.ResetParticleSystem(system);
    for (int i = 0; i < 8; ++i) manager.UpdateParticleSystem(system, Frame);
    ExpectAt(UpdateAndDraw(system, Frame).at(0), {140, 96});

    // One particle a second lives for half a second. Its last place waits for the next particle,
    // unless the system is reset meanwhile.
    const int sparse = Make(
        "nEmissionRate=1\nnPosType=4\nstrFullPathFile=way.pth\nnMotionToPath=1\n"
        "nParticlePathInitPosType=2\nfSpeedMin=8\nfSpeedMax=8\n"
        "fParticleLifeMin=0.5\nfParticleLifeMax=0.5",
        parameter);
    // At one particle a second the first comes at the 8th update and lives for 4 steps, so after
    // 14 updates it is gone and the next, due at the 16th, is not yet there.
    for (int i = 0; i < 14; ++i) manager.UpdateParticleSystem(sparse, Frame);
    EXPECT_EQ(manager.GetNumActiveParticles(sparse), 0);
    manager.ResetParticleSystem(sparse);
    for (int i = 0; i < 8; ++i) manager.UpdateParticleSystem(sparse, Frame);
    // After the reset the new particle comes at the 8th update, at the first point, and the 9th
    // moves it by 8 / 8 = 1 point to {10, 1}. A place kept from before would have put it farther
    // along.
    ExpectAt(UpdateAndDraw(sparse, Frame).at(0), {110, 99});
}

TEST_F(FlightTest, ChanceChoosesAmongAllPointsOfAPathAndAllFrames) {
    SavePath({{0, 0}, {30, 0}, {60, 0}, {90, 0}, {120, 0}});
    PSParameter parameter;
    parameter.emitter = {100, 100};
    // The choice of the starting point has to be the same for particles that stay where they begin
    // and for those that follow the path.
    for (const char* moves : {"", "nMotionToPath=1\n"}) {
        const int system = Make(std::string(moves) +
                                    "bEmitterType=0\nnSysMaxParticles=100\nnPosType=4\n"
                                    "strFullPathFile=way.pth\nnParticlePathInitPosType=1\n"
                                    "nNumPointFullPath=5\nnColNum=3\nnRowNum=2\nnTextureNum=5",
                                parameter, 4);
        ASSERT_TRUE(manager.SetKeyPointIndex(system, 2)) << "the path ends at its third point";
        manager.UpdateParticleSystem(system, 0);
        std::set<std::pair<int, int>> places, texels;
        for (const auto& particle : UpdateAndDraw(system, 0)) {
            // Places and texels are rounded to whole numbers, since tiny float differences would
            // otherwise make several set elements out of one place.
            places.emplace(std::lround(particle.place.x + 0.5f),
                           std::lround(particle.place.y + 0.5f));
            // Three columns have their middles at 1/6, 3/6 and 5/6, and two rows at 1/4 and 3/4,
            // so the factors 6 and 4 give odd whole numbers. The sixth cell, {5, 3}, must not
            // occur, because only 5 of the 6 are in use.
            texels.emplace(std::lround(particle.texel.x * 6), std::lround(particle.texel.y * 4));
        }
        EXPECT_EQ(places, (std::set<std::pair<int, int>>{{100, 100}, {130, 100}, {160, 100}}));
        EXPECT_EQ(texels, (std::set<std::pair<int, int>>{{1, 1}, {3, 1}, {5, 1}, {1, 3}, {3, 3}}));
        EXPECT_TRUE(manager.SetKeyPointIndex(system, 0)) << "or at its first one";
    }
    const int inTurn = Make(
        "bEmitterType=0\nnSysMaxParticles=9\nnPosType=4\nstrFullPathFile=way.pth\n"
        "nParticlePathInitPosType=2",
        parameter);
    // The nine particles come out together, before any has left the path, so there is no last
    // place to go on from and each begins at the first point.
    for (const auto& particle : UpdateAndDraw(inTurn, 0)) ExpectAt(particle, {100, 100});
}

// The path has 16 points: five to the right, including the corner, and eleven upwards. Ending it
// at index 8 leaves nine points in use, and both the rate and the greatest number of particles
// shrink with it.
TEST_F(FlightTest, PartOfAPathGetsItsShareOfTheParticles) {
    std::vector<CPOINT> points;
    for (int i = 0; i <= 4; ++i) points.push_back({10 * i, 0});
    for (int i = 1; i <= 11; ++i) points.push_back({40, 10 * i});
    SavePath(points);
    PSParameter parameter;
    parameter.emitter = {100, 200};
    const int system = Make(
        "nPosType=4\nstrFullPathFile=way.pth\nbPathOrder=1\nnNumPointFullPath=16\n"
        "nSysMaxParticles=24\nnEmissionRate=16\nnEmitterSpeed=16\nnAlignToPath=1\n"
        "fAlignToMotionAngle=10",
        parameter);
    EXPECT_FALSE(manager.SetKeyPointIndex(system, 16)) << "the path ends before";
    ASSERT_TRUE(manager.SetKeyPointIndex(system, 8));
    for (int i = 1; i < 12; ++i) manager.UpdateParticleSystem(system, Frame);
    const auto particles = UpdateAndDraw(system, Frame);
    // Twelve updates last 1.5 seconds, in which a rate of 16 would give 24 particles. Index 8 out
    // of 16 halves that to 12, one for each update.
    ASSERT_EQ(particles.size(), 12u) << "half as many as usual";
    for (int i = 0; i < 12; ++i) {
        SCOPED_TRACE(i);
        // The emitter goes one point on for each particle and returns to the start after the
        // ninth, so particle 9 is at point 0 again.
        const int index = i % 9;
        ExpectAt(particles[i], {100 + 10.f * float(std::min(index, 4)),
                                200 - 10.f * float(std::max(index - 4, 0))});
        // A particle's angle is that of the way back along the path, plus 10 degrees.
        if (i < 8) {
            // The upper edge lies a quarter turn clockwise from the particle's angle. On the way
            // right the way back is 180, and 180 + 10 + 90 = 280; on the way up it is 90, and 90 +
            // 10 + 90 = 190. The corner, particle 4, already has the angle of the second stretch.
            EXPECT_NEAR(DirectionOf(particles[i].top), i < 4 ? 280 - 360 : 190 - 360, 0.1);
        }
    }
    // One more update leaves the number at 12, because the limit of 24 is halved as well. The
    // index -1 then keeps the living particles, while setting 8 afterwards removes them.
    UpdateAndDraw(system, Frame);
    EXPECT_FALSE(manager.SetKeyPointIndex(system, -1)) << "the whole path again";
    EXPECT_EQ(manager.GetNumActiveParticles(system), 12);
    EXPECT_TRUE(manager.SetKeyPointIndex(system, 8));
    EXPECT_EQ(manager.GetNumActiveParticles(system), 0) << "it begins anew";

    // A cast to a reference throws when the type is another one, so the test fails here instead of
    // going on with a null pointer.
    auto& changed = dynamic_cast<CGeneralParticleSystem&>(*manager.GetParticleSysByHandle(system));
    changed.SetPathVector({{70, 0}, {80, 0}, {100, 0}});
    std::set<int> places;
    // The new path has only three points, fewer than the end index of 8, so it is used to its end.
    // The path's x is added to the emitter's 100.
    for (int i = 0; i < 6; ++i)
        for (const auto& particle : UpdateAndDraw(system, Frame))
            places.insert(std::lround(particle.place.x + 0.5f));
    EXPECT_EQ(places, (std::set<int>{170, 180, 200})) << "the whole of a shorter path";
}

// The emission spread is the full width, so 80 means 40 to either side, whereas the random parts
// of the spin and of the frame rate are reached to either side in full. With 200 particles the
// outermost values lie within 3 degrees of the limits.
TEST_F(FlightTest, DirectionsTurnsAndFrameRatesAreSpreadAboutTheirMiddle) {
    WriteDisk("effect/particle/texture/dot.tga", "60x10");
    PSParameter parameter;
    parameter.emitter = {300, 200};
    const int system = Make(
        "bEmitterType=0\nnSysMaxParticles=200\nfEmissionDirection=30\nfEmissionSpread=80\n"
        "fSpeedMin=400\nfSpeedMax=400\nfParSpinStrt=50\nfParSpinEnd=50\nfSpinRandom=20\n"
        "nColNum=6\nnTextureNum=6\nbSingleParticleAni=1\nbParticleAniTextureIndex1=1\n"
        "nAniPlaySpeed=24\nfAniSpeedRand=16",
        parameter, 4);
    const auto before = UpdateAndDraw(system, 0), after = UpdateAndDraw(system, Frame);
    ASSERT_EQ(after.size(), 200u);
    std::set<float> directions, turns;
    std::set<int> frames;
    for (size_t i = 0; i < after.size(); ++i) {
        directions.insert(DirectionOf(after[i].place - before[i].place));
        turns.insert(DirectionOf(before[i].top));
        // Frame rates lie between 24 - 16 = 8 and 24 + 16 = 40 a second, which in 1/8 second is 1
        // to 5 frames. A texel is in the middle of its frame, so for frame 2 the product is 2.5
        // and is cut to 2.
        frames.insert(int(after[i].texel.x * 6));
    }
    EXPECT_EQ(frames, (std::set<int>{1, 2, 3, 4, 5}));
    // The keys count directions anticlockwise and DirectionOf counts clockwise, hence -30 for an
    // emission direction of 30. The spin is clockwise in both and keeps its sign.
    EXPECT_NEAR(*directions.begin(), -30 - 40, 3);
    EXPECT_NEAR(*directions.rbegin(), -30 + 40, 3);
    EXPECT_NEAR(*turns.begin(), 50 - 20, 3);
    EXPECT_NEAR(*turns.rbegin(), 50 + 20, 3);
}

TEST_F(FlightTest, MayBeginAtAnyAngleAndTurnOnFromThere) {
    const int system =
        Make("bEmitterType=0\nnSysMaxParticles=100\nnParticleRandAngle=1\nfSpinRandom=20");
    const auto first = UpdateAndDraw(system, 0), last = UpdateAndDraw(system, 10);
    std::set<int> quarters;
    for (size_t i = 0; i < last.size(); ++i) {
        const float start = DirectionOf(first[i].top);
        quarters.insert(int(start + 180) / 90);
        // A particle turns by twice 20 degrees, or by less if its angle would exceed 360 degrees.
        EXPECT_NEAR(std::remainder(DirectionOf(last[i].top) - start, 360.f), 30, 11);
    }
    EXPECT_EQ(quarters.size(), 4u);
}

// Start and end values are equal for both angles, so the result does not depend on the particle's
// age. The emitter stands at 40 degrees and spins by 5; each case shows which of these numbers
// enter the particle's turn or its picture's.
TEST_F(FlightTest, ParticlesAndTheirPicturesTurnWithTheEmitterOrNot) {
    WriteDisk("effect/particle/texture/dot.tga", "40x10");
    struct Case {
        const char* keys;
        bool isOnScreen;
        float turn, pictureTurn;  // in degrees
    };
    const std::string usual = std::string(OneAtOnce) +
                              "fParSpinStrt=30\nfParSpinEnd=30\nfParAngleStrt=20\nfParAngleEnd=20\n"
                              "fEmitterSpin=5\n";
    for (const auto& [keys, isOnScreen, turn, pictureTurn] :
         std::vector<Case>{{"", true, 30, 20},
                           {"nMoveType=1", true, 30, 20 - 45},
                           {"nAlignToEmitter=1", true, 70, 20},
                           {"nAlignToMotion=1\nfAlignToMotionAngle=15\nfEmissionDirection=10", true,
                            40 - 10 + 15, 20},
                           {"nColNum=2\nnTextureNum=2", true, 30, 0},
                           {"", false, -30, 20},
                           {"nMoveType=1\nnAlignToEmitter=1", false, -30, 20},
                           {"nColNum=2\nnTextureNum=2", false, -30, 20}}) {
        SCOPED_TRACE(std::string(keys) + (isOnScreen ? "" : " in the world"));
        PSParameter parameter;
        parameter.emitterAngle = 40 * RadiansOfDegree;
        parameter.screenVertices = isOnScreen;
        const auto particle = UpdateAndDraw(Make(usual + keys, parameter, 4), 0).at(0);
        EXPECT_NEAR(DirectionOf(particle.top), turn, 0.01);
        EXPECT_NEAR(DirectionOf(particle.topTexels), pictureTurn, 0.01);
    }
}

// The picture of 40 x 10 is 60 x 15 after the scale of 3 and the zoom of 0.5. The two scales
// differ, 2 and 4, so that the result tells which of them was used for what.
TEST_F(FlightTest, IsScaledWithTheWorldAndTurnsAboutItsPivot) {
    WriteDisk("effect/particle/texture/dot.tga", "40x10");
    struct Case {
        const char* keys;
        int scaleMode;
        FPOINT place, right, down;  // right: along the picture's upper edge; down: along its side
    };
    for (const auto& [keys, scaleMode, place, right, down] :
         std::vector<Case>{{"", 0, {60, 50}, {60, 0}, {0, 15}},
                           {"", 1, {240, 200}, {120, 0}, {0, 30}},
                           {"", 2, {240, 200}, {240, 0}, {0, 60}},
                           {"fRotateCentX=0.5\nfRotateCentY=1", 0, {30, 35}, {60, 0}, {0, 15}},
                           {"fRotateCentX=0.5\nfParSpinStrt=90\nfParSpinEnd=90",
                            0,
                            {60, 20},
                            {0, 60},
                            {-15, 0}}}) {
        SCOPED_TRACE(std::string(keys) + ' ' + std::to_string(scaleMode));
        PSParameter parameter;
        parameter.emitter = {60, 50};
        parameter.scale = 3;
        parameter.positionScaleMode = scaleMode;
        parameter.positionScales[0] = 2;
        parameter.positionScales[1] = 4;
        const int system = Make(std::string(OneAtOnce) + "fPSLzoom=0.5\n" + keys, parameter);
        const auto particle = UpdateAndDraw(system, 0).at(0);
        ExpectAt(particle, place);
        EXPECT_NEAR(particle.top.x, right.x, 0.01);
        EXPECT_NEAR(particle.top.y, right.y, 0.01);
        EXPECT_NEAR(particle.size.x, right.x + down.x, 0.01);
        EXPECT_NEAR(particle.size.y, right.y + down.y, 0.01);
    }
}

// The target lies to the right of the emitter, and that overrides the emission direction of 90,
// which alone would send the particle up.
TEST_F(FlightTest, KeepsTheTargetThatItWasMadeWith) {
    manager.OnViewportUpdate({100, 50, 740, 530});
    PSParameter parameter;
    parameter.emitter = {200, 250};
    parameter.track = {600, 250};
    const int system = Make(
        std::string(OneAtOnce) + "bTrackFx=1\nfSpeedMin=80\nfSpeedMax=80\nfEmissionDirection=90",
        parameter);
    manager.UpdateParticleSystem(system, Frame);
    parameter.track = {100, 0};
    // The new target lies up and to the left, so a particle that followed it would leave the line
    // y = 199.5 in the next steps.
    manager.ModifyParticleSystem(system, parameter);
    const FPOINT before = UpdateAndDraw(system, Frame).at(0).place;
    // The view starts at {100, 50}, so the emitter is at {100, 200} on the screen; one step of 80
    // / 8 = 10 and the half pixel give 109.5 and 199.5.
    EXPECT_NEAR(before.x, 109.5, 0.2);
    EXPECT_NEAR(before.y, 199.5, 0.2);
    const auto particle = UpdateAndDraw(system, Frame).at(0);
    EXPECT_NEAR(particle.place.x - before.x, 10, 0.01);
    EXPECT_NEAR(particle.place.y - before.y, 0, 0.01);
    EXPECT_NEAR(DirectionOf(particle.top), 90, 0.01) << "its upper side points at the target";
}

// Each particle lives for half a second and then begins again, in the same frame.
TEST_F(FlightTest, BeginsAgainAtTheEmitterWithItsFirstFrameAndAnotherSpeed) {
    PSParameter parameter;
    parameter.emitter = {100, 100};
    parameter.cycle = true;
    const int system = Make(
        "nSysMaxParticles=1\nnEmissionRate=8\nfParticleLifeMin=0.5\nfParticleLifeMax=0.5\n"
        "fSpeedMin=80\nfSpeedMax=800\nnColNum=3\nnRowNum=2\nnTextureNum=6\n"
        "bSingleParticleAni=1\nbParticleAniTextureIndex1=1\nnAniPlaySpeed=8",
        parameter, 4);
    std::set<float> steps;
    for (int life = 0; life < 3; ++life) {
        // A life of half a second has five drawings, the start and four steps. The next update
        // shows the same particle at the emitter again, with no empty frame between.
        for (int frame = 0; frame < 5; ++frame) {
            SCOPED_TRACE(std::to_string(life) + ' ' + std::to_string(frame));
            const auto particle = UpdateAndDraw(system, Frame).at(0);
            if (frame == 0) ExpectAt(particle, parameter.emitter);
            // The first step is 10 to 100 pixels long, depending on the speed drawn by chance.
            // Three different lengths show that each life draws its own.
            if (frame == 1) steps.insert(particle.place.x + 0.5f - parameter.emitter.x);
            // At 8 frames a second the picture changes with each update: drawings 0 to 2 go
            // through the upper row, 3 and 4 through the first two cells of the lower one.
            // Beginning again must also return to the first cell.
            EXPECT_NEAR(particle.texel.x, (float(frame % 3) + 0.5f) / 3, 1e-5);
            EXPECT_NEAR(particle.texel.y, frame < 3 ? 0.25f : 0.75f, 1e-5);
        }
        // The emitter moves between two lives, so the next start shows that the place is taken
        // anew and not remembered.
        parameter.emitter += {50, 30};
        manager.ModifyParticleSystem(system, parameter);
    }
    EXPECT_EQ(steps.size(), 3u);
}

TEST_F(FlightTest, CirclesAroundTheCentreWithItsEmitter) {
    for (const float turn : {90.f, -90.f}) {
        PSParameter parameter;
        parameter.emitter = {100, 100};
        parameter.emitterAngle = 30 * RadiansOfDegree;
        const int system = Make(std::string(OneAtOnce) +
                                    "nMoveType=1\nfSpeedMin=80\nfSpeedMax=80\n"
                                    "pointEmitterSpinCentX=10\npointEmitterSpinCentY=4",
                                parameter);
        const FPOINT start = UpdateAndDraw(system, 0).at(0).place;
        parameter.emitter = {110, 95};
        parameter.emitterAngle += turn * RadiansOfDegree;
        manager.ModifyParticleSystem(system, parameter);
        // First the particle moves with the emitter, and then it turns about the centre.
        const FPOINT centre{119.5f, 98.5f};
        const FPOINT place = centre + Turn(int(turn))(start + FPOINT{10, -5} - centre);
        // No time passes in this update, so the whole change of place comes from the emitter. The
        // step after it shows that the direction of flight has turned as well, to 30 + 90 = 120 or
        // 30 - 90 = -60.
        const FPOINT turned = UpdateAndDraw(system, 0).at(0).place;
        EXPECT_NEAR(turned.x, place.x, 0.02);
        EXPECT_NEAR(turned.y, place.y, 0.02);
        const FPOINT flown = UpdateAndDraw(system, Frame).at(0).place - turned;
        EXPECT_NEAR(DirectionOf(flown), 30 + turn, 1.1);
    }
}

// A particle's angle is that of the way back along the path, plus 10 degrees. This is seen one
// frame later.
TEST_F(FlightTest, TurnsWithThePathThatItTakes) {
    // The path goes right and then, from its third point, up. A speed of 8 advances one point an
    // update.
    SavePath({{0, 0}, {10, 0}, {20, 0}, {20, 10}, {20, 20}});
    const int system = Make(std::string(OneAtOnce) +
                            "nPosType=4\nstrFullPathFile=way.pth\nnMotionToPath=1\nfSpeedMin=8\n"
                            "fSpeedMax=8\nnAlignToPath=1\nfAlignToMotionAngle=10");
    for (int i = 0; i < 2; ++i) manager.UpdateParticleSystem(system, Frame);
    // The third update brings the particle to the corner, where it still has the angle of the way
    // right, 280. Two updates later it has that of the way up, 190.
    EXPECT_NEAR(DirectionOf(UpdateAndDraw(system, Frame).at(0).top), 280 - 360, 0.1);
    manager.UpdateParticleSystem(system, Frame);
    EXPECT_NEAR(DirectionOf(UpdateAndDraw(system, Frame).at(0).top), 190 - 360, 0.1);
}

// With no point to go to, a particle stays at the emitter, here {100, 100}, in spite of its speed.
TEST_F(FlightTest, StaysInOnePlaceOnAPathWithoutPoints) {
    SavePath({});
    const int system = Make(std::string(OneAtOnce) +
                            "nPosType=4\nstrFullPathFile=way.pth\nnMotionToPath=1\nfSpeedMin=80\n"
                            "fSpeedMax=80");
    for (int i = 0; i < 3; ++i) ExpectAt(UpdateAndDraw(system, Frame).at(0), {100, 100});
}

TEST_F(FlightTest, StopsAtALineWithItsFirstFrameAndItsLastTurns) {
    WriteDisk("effect/particle/texture/dot.tga", "30x30");
    PSParameter parameter;
    // The line is slanted and passes x = 20 at height 0. The second update would carry the
    // particle 160 / 8 = 20 pixels, just onto it.
    parameter.blockLines = {{{17, -50}, {23, 50}}};
    const auto stopped = [&](const std::string& keys) {
        const int system =
            Make(std::string(OneAtOnce) +
                     "fSpeedMin=160\nfSpeedMax=160\nfParSpinEnd=50\nfParAngleEnd=20\n" + keys,
                 parameter, 4);
        manager.UpdateParticleSystem(system, Frame);
        return UpdateAndDraw(system, Frame).at(0);
    };
    // Only one of many steps has passed, so a flying particle would have turned very little by
    // now. The full 50 and 20 degrees show that stopping jumps to the end values.
    EXPECT_NEAR(DirectionOf(stopped("").top), 50, 0.1);
    EXPECT_NEAR(DirectionOf(stopped("").topTexels), 20, 0.1);
    const auto animated = stopped(
        "nColNum=3\nnTextureNum=3\nbSingleParticleAni=1\nbParticleAniTextureIndex1=1\n"
        "nAniPlaySpeed=8");
    // At 8 frames a second the second update would otherwise show the second cell, at 1.5 / 3. A
    // stopped particle goes back to the first, at 0.5 / 3.
    EXPECT_NEAR(animated.texel.x, 0.5f / 3, 1e-5);
}

TEST_F(FlightTest, APathTurnsAndGrowsWithItsEmitter) {
    SavePath({{30, 10}, {40, 10}});
    PSParameter parameter;
    parameter.emitter = {100, 100};
    parameter.emitterAngle = 90 * RadiansOfDegree;
    parameter.scale = 2;
    const int system = Make(
        std::string(OneAtOnce) + "nPosType=4\nstrFullPathFile=way.pth\nnMotionToPath=1", parameter);
    manager.UpdateParticleSystem(system, 0);
    const FPOINT place = UpdateAndDraw(system, 0).at(0).place;
    // The first point {30, 10} is {30, -10} on the screen, since a path's y points up. A quarter
    // turn clockwise makes it {10, 30}, and the scale doubles that to {20, 60}.
    EXPECT_NEAR(place.x, 100 + 2 * 10, 1.1);
    EXPECT_NEAR(place.y, 100 + 2 * 30, 1.1);
}

TEST_F(FlightTest, ANewTintIsForThoseThatStartAnew) {
    PSParameter parameter;
    parameter.cycle = true;
    const int system = Make(
        "nSysMaxParticles=1\nnEmissionRate=8\nfParticleLifeMin=0.5\nfParticleLifeMax=0.5\n"
        "nParColorStrtR=200\nnParColorStrtG=100\nnParColorStrtB=50\nnParColorEndR=200\n"
        "nParColorEndG=100\nnParColorEndB=50",
        parameter);
    manager.UpdateParticleSystem(system, Frame);
    // In this value blue is the lowest byte, while in a drawn colour it is red. The tint keeps
    // blue only.
    parameter.vertexColour = 0xFF0000FF;
    manager.ModifyParticleSystem(system, parameter);
    // The living particle has four steps left and keeps the untinted 0x3264C8: blue 50, green 100,
    // red 200. The next update starts it anew, and the tint leaves 0x320000, blue 50 alone.
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(UpdateAndDraw(system, Frame).at(0).colour & 0xFFFFFF, 0x3264C8u) << i;
    EXPECT_EQ(UpdateAndDraw(system, Frame).at(0).colour & 0xFFFFFF, 0x320000u) << "only blue";
}

// Three systems are made: one for layer 3, one for layer 4, and one that names layer 3 but is not
// drawn by layer. Only the first may appear when layer 3 is drawn.
TEST_F(FlightTest, TimePassesByTheClockUnlessTheCallerTellsIt) {
    platform::ManualClock clock;
    PSParameter parameter;
    parameter.emitter = {100, 100};
    parameter.drawnByLayer = true;
    parameter.layer = 3;
    const int system = Make(std::string(OneAtOnce) + "fSpeedMin=1000\nfSpeedMax=1000", parameter);
    parameter.layer = 4;
    Make(std::string(OneAtOnce), parameter);
    parameter.layer = 3;
    parameter.drawnByLayer = false;
    const int other = Make(std::string(OneAtOnce), parameter);

    const auto placeAfter = [&](double seconds) {
        clock.advance(seconds);
        // The renderer gathers quads until it is emptied, so without this the count of 1 would
        // include earlier drawings.
        particleRenderer.particles.clear();
        manager.RenderParticleSystemByLayer(3);
        // The lambda returns a value, so it cannot contain an ASSERT. If the list is empty, at(0)
        // throws instead of reading beyond the end.
        EXPECT_EQ(particleRenderer.particles.size(), 1u);
        return particleRenderer.particles.at(0).place.x + 0.5f;
    };
    // The 9 seconds do not move the particle: it only appears now, at its start. From here on each
    // 0.05 seconds are 50 pixels.
    EXPECT_EQ(placeAfter(9), 100);
    EXPECT_NEAR(placeAfter(0.05), 150, 0.01);
    clock.advance(0.05);
    EXPECT_NEAR(Draw(system).at(0).place.x, 149.5, 0.01) << "the caller has updated it";
    // Drawing alone did not use up the clock's time, so this update covers 0.05 + 0.05 = 0.1
    // seconds and 100 pixels. A gap of 0.1 still counts, while the 0.101 of the next line moves
    // nothing.
    EXPECT_NEAR(placeAfter(0.05), 250, 0.01);
    EXPECT_NEAR(placeAfter(0.101), 250, 0.01) << "that was a pause";
    manager.SetStopFlag(system, true);
    EXPECT_NEAR(placeAfter(0.05), 250, 0.01);
    manager.SetStopFlag(system, false);
    // The time that passed during the stop is not made up for: the particle goes on from 250 by
    // 50.
    EXPECT_NEAR(placeAfter(0.05), 300, 0.01);

    parameter.layer = 5;
    parameter.drawnByLayer = true;
    // The third system gets both the layer and the flag after it was made, and both take effect
    // without making it again.
    manager.ModifyParticleSystem(other, parameter);
    particleRenderer.particles.clear();
    manager.RenderParticleSystemByLayer(5);
    EXPECT_EQ(particleRenderer.particles.size(), 1u);
}

// --- The pieces of a picture

class PiecesTest : public FlightTest {
protected:
    // The picture is 100 x 40 and fills half of its texture's width. The middles of its two pieces
    // are at (25, 20) and (75, 20).
    int MakePieces(const std::string& keys, const PSParameter& parameter = {}) {
        Save("effect/particle/vertex/halves.vtx", shapesOfVersion(4));
        const int system = Make("nAbsrtactPsl=1\nstrVtxsObjectPath=halves.vtx\n" + keys, parameter);
        const int picture = particleRenderer.LoadPictureFromMem("100x40", 6, nullptr, {}, {});
        // A failed EXPECT lets the function go on and return its handle; an ASSERT is not possible
        // in a function that returns a value.
        EXPECT_TRUE(manager.SetSpecialPsTexture(system, picture, 0.5f, 1));
        EXPECT_EQ(manager.GetSpecialPSTextureHandle(system), picture);
        return system;
    }
    // The middle of the first piece, which is a triangle.
    static FPOINT MiddleOf(const ParticleRenderer::Quad& piece, const FPOINT& scale) {
        // The last corner of a piece lies 25 to the left of its middle and 20 above it, before
        // scaling. The same sum therefore serves the second piece: its last corner is at 50, and
        // 50 + 25 = 75.
        return piece.last + FPOINT{25 * scale.x + 0.5f, 20 * scale.y + 0.5f};
    }
};

TEST_F(PiecesTest, TwoPiecesFlyApartAndFall) {
    const int system =
        MakePieces("fSpeedMin=40\nfSpeedMax=40\nfGravity=10\nfRadialAcc=10\nnDestBlendMode=3");
    const FPOINT scale{2, 3};
    ASSERT_TRUE(manager.SetSpecialPsScale(system, scale.x, scale.y));
    for (int frame = 0; frame < 8; ++frame) {
        SCOPED_TRACE(frame);
        const auto pieces = UpdateAndDraw(system, Frame);
        ASSERT_EQ(pieces.size(), 2u);
        // Unlike a plain particle, a piece is accelerated before it moves, so the sum is frame *
        // (frame + 1) / 2. At frame 1 it has fallen 100 / 64 = 1.5625.
        const float fallen = 100 * Frame * Frame * float(frame * (frame + 1)) / 2;
        // The radial push equals the fall in size, so it adds the same amount to the 5 pixels a
        // frame. The first piece goes right and the second left; at frame 1 the first is at 2 *
        // (25 + 6.5625) = 63.125.
        const float way = 5 * float(frame) + fallen;
        for (int i = 0; i < 2; ++i) {
            const FPOINT middle = MiddleOf(pieces[i], scale);
            EXPECT_NEAR(middle.x, scale.x * (i == 0 ? 25 + way : 75 - way), 0.01) << i;
            EXPECT_NEAR(middle.y, scale.y * (20 + fallen), 0.01) << i;
            EXPECT_NEAR(pieces[i].top.x, 25 * scale.x, 0.01);
            EXPECT_NEAR(pieces[i].top.y, -40 * scale.y, 0.01);
            EXPECT_NEAR(pieces[i].size.x, -25 * scale.x, 0.01);
            // The picture fills half of the texture and each piece half of the picture, so the
            // pieces begin 0.25 apart. The middle corner is another 0.125 to the right.
            EXPECT_EQ(pieces[i].lastTexel.x, i * 0.25f);
            EXPECT_EQ(pieces[i].topLeftTexel.x, 0.125f + i * 0.25f);
            EXPECT_EQ(pieces[i].topLeftTexel.y, 1);
        }
    }
    EXPECT_TRUE(particleRenderer.state == (PSL_RENDSTATE{ALPHABLEND_ONE, ALPHABLEND_ONE}));

    const int turned = MakePieces("fParSpinStrt=90\nfParSpinEnd=90");
    const auto piece = UpdateAndDraw(turned, Frame).at(0);
    // A quarter turn clockwise takes {x, y} to {-y, x}, so the edge {25, -40} becomes {40, 25}.
    EXPECT_NEAR(piece.top.x, 40, 0.01);
    EXPECT_NEAR(piece.top.y, 25, 0.01);
}

TEST_F(PiecesTest, APieceMayHaveAnyNumberOfCorners) {
    const int system = MakePieces("");
    const SHAPE shape{{0, 0}, {{0, 0}, {0.5f, 0}, {1, 0.5f}, {0.5f, 1}, {0, 1}}};
    manager.SetSpecialPsVertexs(system, {shape});
    const auto quads = UpdateAndDraw(system, Frame);
    ASSERT_EQ(quads.size(), 2u) << "a rectangle and a triangle";
    // The corners come in reverse order, so each part begins at the last one, (0, 40).
    const std::pair<FPOINT, FPOINT> expected[] = {{{100, -20}, {50, 0}}, {{0, -40}, {0, 0}}};
    for (int i = 0; i < 2; ++i) {
        const auto& [size, last] = expected[i];
        EXPECT_NEAR(quads[i].size.x, size.x, 0.01) << i;
        EXPECT_NEAR(quads[i].size.y, size.y, 0.01) << i;
        EXPECT_NEAR(quads[i].last.x, last.x - 0.5f, 0.01) << i;
        EXPECT_NEAR(quads[i].last.y, last.y - 0.5f, 0.01) << i;
    }
}

TEST_F(PiecesTest, BeginAgainAtTheirPlaceWhenTheyLoopOrGetAnotherPicture) {
    PSParameter parameter;
    parameter.cycle = true;
    const int system = MakePieces(
        "fSpeedMin=40\nfSpeedMax=40\nfParticleLifeMin=0.5\nfParticleLifeMax=0.5", parameter);
    for (int round = 0; round < 3; ++round)
        for (int frame = 0; frame < 5; ++frame) {
            const auto pieces = UpdateAndDraw(system, Frame);
            ASSERT_EQ(pieces.size(), 2u);
            EXPECT_NEAR(MiddleOf(pieces[0], {1, 1}).x, 25 + 5 * frame, 0.01) << round;
            EXPECT_NEAR(MiddleOf(pieces[1], {1, 1}).x, 75 - 5 * frame, 0.01) << round;
            // Full opacity occurs only in the first drawing of a life, so this checks both the
            // fading and its new beginning.
            EXPECT_EQ(pieces[0].colour >> 24 == 255, frame == 0) << "it fades anew";
            EXPECT_EQ(pieces[0].colour >> 16 & 255, 0u) << "yellow or red";
        }
    const int other = particleRenderer.LoadPictureFromMem("200x40", 6, nullptr, {}, {});
    // Another picture removes the living pieces, and the next update makes new ones. The edge that
    // was 25 of 100 wide is now 50 of 200.
    ASSERT_TRUE(manager.SetSpecialPsTexture(system, other, 1, 1));
    EXPECT_EQ(manager.GetNumActiveParticles(system), 0);
    EXPECT_NEAR(UpdateAndDraw(system, Frame).at(1).size.x, -50, 0.01);
}

TEST_F(PiecesTest, MoveWithTheWorldOrWithTheEmitter) {
    const std::pair<const char*, FPOINT> cases[] = {
        {"nMoveType=0", {-3, -7}}, {"nMoveType=1", {10, 5}}, {"nMoveType=2", {-3, -7}}};
    for (const auto& [keys, way] : cases) {
        // The round before has moved the view, so it is set back first; otherwise the later update
        // of the view would change nothing.
        manager.OnViewportUpdate({0, 0, 640, 480});
        PSParameter parameter;
        const int system = MakePieces(keys, parameter);
        const FPOINT before = UpdateAndDraw(system, 0).at(1).place;
        parameter.emitter += {10, 5};
        manager.ModifyParticleSystem(system, parameter);
        manager.OnViewportUpdate({3, 7, 643, 487});
        // The view moves by {3, 7} and the emitter by {10, 5} at once. A piece follows exactly one
        // of them: with nMoveType=1 the emitter, otherwise the world, which appears to move by
        // {-3, -7}.
        const FPOINT moved = UpdateAndDraw(system, 0).at(1).place - before;
        EXPECT_EQ(moved.x, way.x) << keys;
        EXPECT_EQ(moved.y, way.y) << keys;
    }
}

// One piece flies down and the other one up, 100 pixels a frame. At the bottom a piece's age starts
// again, but its life does not get longer. At the top it gets older by a tenth of its life.
TEST_F(PiecesTest, ThoseThatLeaveTheScreenComeBackAndLiveNoLonger) {
    const int system = MakePieces(
        "nMoveType=2\nfEmissionDirection=90\nfSpeedMin=800\nfSpeedMax=800\n"
        "fParticleLifeMin=1\nfParticleLifeMax=1");
    // Pieces come back after the screen's bare height: 520 becomes 520 - 480 = 40 and -80 becomes
    // 400. The second piece leaves at the top twice and is 0.2 seconds older, so in the eighth row
    // it has 0.875 + 0.2 seconds behind it, more than its life of 1, and is missing. The last row
    // shows both starting again.
    const std::vector<std::vector<float>> heights{{20, 20},   {120, 400}, {220, 300}, {320, 200},
                                                  {420, 100}, {40, 0},    {140, 380}, {240},
                                                  {340},      {20, 20}};
    for (const std::vector<float>& expected : heights) {
        const auto pieces = UpdateAndDraw(system, Frame);
        ASSERT_EQ(pieces.size(), expected.size());
        for (size_t i = 0; i < pieces.size(); ++i)
            EXPECT_NEAR(MiddleOf(pieces[i], {1, 1}).y, expected[i], 0.01) << i;
    }

    PSParameter endless;
    endless.cycle = true;
    const int reused = MakePieces(
        "nMoveType=2\nfEmissionDirection=90\nfSpeedMin=800\nfSpeedMax=800\n"
        "fParticleLifeMin=1\nfParticleLifeMax=1",
        endless);
    for (int life = 0; life < 3; ++life) {
        std::vector<VKCOLOR> colours;
        for (const float height : {20, 120, 220, 320, 420, 40, 140, 240, 340}) {
            const auto piece = UpdateAndDraw(reused, Frame).at(0);
            EXPECT_NEAR(MiddleOf(piece, {1, 1}).y, height, 0.01) << life;
            colours.push_back(piece.colour);
        }
        // The piece comes back at the bottom between drawings 4 and 5, and its age is then 0.
        // Drawing 6 is thus one step later, like drawing 1, and must have the same colour.
        EXPECT_EQ(colours[6], colours[1]) << "it looks like a new one";
    }

    const int across = MakePieces("nMoveType=2\nfSpeedMin=4800\nfSpeedMax=4800");
    manager.UpdateParticleSystem(across, Frame);
    const auto pieces = UpdateAndDraw(across, Frame);
    // A step is 4800 / 8 = 600 pixels. The first piece gets to 625 and is still on the screen; the
    // second would be at -525 and comes back at 115. With the next step the first gets to 1225 and
    // comes back at 585.
    EXPECT_NEAR(MiddleOf(pieces.at(0), {1, 1}).x, 625, 0.01);
    EXPECT_NEAR(MiddleOf(pieces.at(1), {1, 1}).x, 75 - 600 + 640, 0.01);
    EXPECT_NEAR(MiddleOf(UpdateAndDraw(across, Frame).at(0), {1, 1}).x, 625 + 600 - 640, 0.01);
}

}  // namespace
}  // namespace Vendrake
