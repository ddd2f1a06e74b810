// Particle descriptions, and the files that belong to them.
#include <gtest/gtest.h>

#include <climits>
#include <variant>

#include "tests/engine/particles/ParticleStage.h"

namespace Vendrake {
namespace {

// Feeds particle descriptions and their companion files to the loaders and compares the fields
// that come out. Descriptions are text, which Read turns into a buffer and loads into a PSL, so a
// test states its input as lines and then looks at plain fields. The companion files are built as
// bytes, loaded, saved and, depending on the test, loaded again or compared byte for byte, so
// reading and writing check each other. Cutting such a file short at each possible length must
// make its load fail. The remaining tests work on values in memory: angles along a path, and
// numbers packed into cells of fixed width.
class PslTest : public ParticleStage {
protected:
    static bool Read(const std::string& text, PSL& psl) { return LoadPSLFromMem(Text(text), psl); }
};

TEST_F(PslTest, ReadsWhatTheLinesSay) {
    const std::string header = "[ParticleSystem 2.00]\n";
    std::string thousandLines = header;
    for (int i = 2; i <= 1000; ++i) thousandLines += "\n";
    struct Case {
        std::string text;
        int maxParticles;  // 0: the text is refused
    };
    for (const auto& [text, maxParticles] :
         std::vector<Case>{{header, 1000},
                           {"\r\n\n" + header, 1000},
                           {"ab\n" + header, 0},
                           {"[ParticleSystem 5.00]\n", 0},
                           {"", 0},
                           {header + "  nSysMaxParticles =  300 \r\n", 300},
                           {header + "nSysMaxParticles=300\nnSysMaxParticles =200\n", 300},
                           {header + "nSysMaxParticles=300\nnSysMaxParticles=300\n", 0},
                           {header + "nSysMaxParticles=300", 1000},
                           {header + std::string(400, 'x') + "\nnSysMaxParticles=300\n", 300},
                           {thousandLines + "nSysMaxParticles=300\n", 1000}}) {
        PSL psl;
        // The text is printed on failure because the cases have no names.
        EXPECT_EQ(Read(text, psl), maxParticles > 0) << text;
        if (maxParticles > 0) {
            EXPECT_EQ(psl.maxParticles, maxParticles) << text;
        }
    }
}

// Gives each number a value of its own, so that no key can be taken for another.
TEST_F(PslTest, EachKeySetsItsOwnValue) {
    PSL psl;
    // The table holds pointers into psl, so psl must stay in place while they are used. Assigning
    // a fresh value to it, as the loop over the switches does, keeps them valid.
    const std::pair<const char*, std::variant<int*, float*>> numbers[] = {
        {"nPSConfigReq", &psl.systemLevel},
        {"nPosType", &psl.positionType},
        {"nParticlePathInitPosType", &psl.pathStart},
        {"nParticleSizeRandType", &psl.sizeRandomType},
        {"nMoveType", &psl.moveType},
        {"fPointX0", &psl.line[0].x},
        {"fPointY0", &psl.line[0].y},
        {"fPointX1", &psl.line[1].x},
        {"fPointY1", &psl.line[1].y},
        {"pointEmitterSpinCentX", &psl.spinCentre.x},
        {"pointEmitterSpinCentY", &psl.spinCentre.y},
        {"pointParticleHoleX", &psl.hole.x},
        {"pointParticleHoleY", &psl.hole.y},
        {"nSysPosRadiusX", &psl.radii.x},
        {"nSysPosRadiusY", &psl.radii.y},
        {"nRctLeft", &psl.rect.left},
        {"nRctTop", &psl.rect.top},
        {"nRctRight", &psl.rect.right},
        {"nRctBottom", &psl.rect.bottom},
        {"fPathZoom", &psl.pathZoom},
        {"fPathSpin", &psl.pathSpin},
        {"nPathMirrorType", &psl.pathMirror},
        {"nNumPointFullPath", &psl.pathPointCount},
        {"nAniPlaySpeed", &psl.frameRate.value},
        {"fAniSpeedRand", &psl.frameRate.random},
        {"nSysMaxParticles", &psl.maxParticles},
        {"fSysLife", &psl.life},
        {"nEmissionRate", &psl.emissionRate},
        {"nEmitterSpeed", &psl.emitterSpeed},
        {"fParticleLifeMin", &psl.particleLife.min},
        {"fParticleLifeMax", &psl.particleLife.max},
        {"fEmissionDirection", &psl.direction},
        {"fEmissionSpread", &psl.directionSpread},
        {"fSpeedMin", &psl.speed.min},
        {"fSpeedMax", &psl.speed.max},
        {"fGravity", &psl.gravity.value},
        {"fGravityRand", &psl.gravity.random},
        {"fRadialAcc", &psl.radial.value},
        {"fRadialAccRand", &psl.radial.random},
        {"fTangAcc", &psl.tangential.value},
        {"fTangAccRand", &psl.tangential.random},
        {"fParSizeStrtX", &psl.startSize.x},
        {"fParSizeStrtY", &psl.startSize.y},
        {"fParSizeEndX", &psl.endSize.x},
        {"fParSizeEndY", &psl.endSize.y},
        {"fParSizeVar", &psl.sizeCurve},
        {"fSizeRandom", &psl.sizeRandom},
        {"fParSpinStrt", &psl.spin.start},
        {"fParSpinEnd", &psl.spin.end},
        {"fParSpinVar", &psl.spin.curve},
        {"fSpinRandom", &psl.spin.random},
        {"fRotateCentX", &psl.pivot.x},
        {"fRotateCentY", &psl.pivot.y},
        {"fParAngleStrt", &psl.angle.start},
        {"fParAngleEnd", &psl.angle.end},
        {"fParAngleVar", &psl.angle.curve},
        {"fAngleRandom", &psl.angle.random},
        {"fAlignToMotionAngle", &psl.alignedAngle},
        {"nParAlphaStrt", &psl.startAlpha},
        {"nParAlphaMid", &psl.middleAlpha},
        {"nParAlphaEnd", &psl.endAlpha},
        {"fParAlphaVar", &psl.alphaCurve},
        {"fParAlphaMidTime", &psl.middleAlphaTime},
        {"nParColorStrtR", &psl.startColour.red},
        {"nParColorStrtG", &psl.startColour.green},
        {"nParColorStrtB", &psl.startColour.blue},
        {"nParColorEndR", &psl.endColour.red},
        {"nParColorEndG", &psl.endColour.green},
        {"nParColorEndB", &psl.endColour.blue},
        {"fParColorVar", &psl.colourCurve},
        {"fPSLzoom", &psl.zoom},
        {"fEmitterSpin", &psl.emitterSpin},
        {"nDestBlendMode", &psl.screenBlend},
        {"nRowNum", &psl.rows},
        {"nColNum", &psl.columns},
        {"nTextureNum", &psl.frames},
        {"rctMaxBoxL", &psl.box.left},
        {"rctMaxBoxT", &psl.box.top},
        {"rctMaxBoxR", &psl.box.right},
        {"rctMaxBoxB", &psl.box.bottom},
        {"ptInterfacialCenterX", &psl.interfaceCentre.x},
        {"ptInterfacialCenterY", &psl.interfaceCentre.y},
        {"nSkillEffectSpritePoint", &psl.effectBindType}};
    // Version 4 is needed for the whole table to be read, since nColNum has no effect in earlier
    // versions.
    std::string text = "[ParticleSystem 4.00]\n";
    // Numbering starts above 1000, so the first key gets 1001 and the second 1002. Both loops walk
    // the table in the same order, so restarting from 1000 gives the same number for the same key.
    int last = 1000;
    for (const auto& [key, field] : numbers)
        text += std::string(key) + "=" + std::to_string(++last) + "\n";
    ASSERT_TRUE(Read(text, psl));
    last = 1000;
    for (const auto& [key, field] : numbers)
        EXPECT_EQ(std::visit([](auto* number) { return int(*number); }, field), ++last) << key;
    EXPECT_FALSE(Read("fSysLife=3\n", psl)) << "without a version";

    const std::pair<const char*, bool*> switches[] = {
        {"nDirMotion", &psl.fliesApart},
        {"bPathOrder", &psl.isPathInOrder},
        {"bUVmirrorh", &psl.isMirroredX},
        {"bUVmirrorv", &psl.isMirroredY},
        {"bParFillMode", &psl.isFilled},
        {"bEmitterType", &psl.isContinuous},
        {"bSingleParticleAni", &psl.isAnimated},
        {"bParticleAniTextureIndex1", &psl.startsAtFirstFrame},
        {"bParticleColorChange", &psl.changesColour},
        {"bParticleColorRand", &psl.hasAnyColour},
        {"bTrackFx", &psl.aimsAtTrack},
        {"nAlignToMotion", &psl.alignsToMotion},
        {"nAlignToPath", &psl.alignsToPath},
        {"nMotionToPath", &psl.movesOnPath},
        {"nAlignToEmitter", &psl.alignsToEmitter},
        {"nAlignToHole", &psl.aimsAtHole},
        {"nParticleRandAngle", &psl.spin.anyAngle},
        {"nParticleRandAngleSelf", &psl.angle.anyAngle},
        {"nInterfacePsl", &psl.isInterface}};
    for (const auto& [key, field] : switches) {
        // Each switch starts from the defaults, so a change made by the previous key cannot hide
        // or cause a difference.
        psl = {};
        std::vector<bool> expected;
        // The expected list must be made before Read changes psl. It holds the defaults with only
        // the tested switch turned over: a default of true becomes false for that key and stays
        // true for the others. The keys are compared as pointers, which works because both come
        // from the same table.
        for (const auto& [other, value] : switches) expected.push_back(*value != (other == key));
        ASSERT_TRUE(Read("[ParticleSystem 4.00]\n" + std::string(key) + "=" +
                             std::to_string(int{!*field}) + "\n",
                         psl));
        std::vector<bool> read;
        for (const auto& [other, value] : switches) read.push_back(*value);
        EXPECT_EQ(read, expected) << key;
    }

    psl = {};
    ASSERT_TRUE(
        Read("[ParticleSystem 4.00]\nnAbsrtactPsl=1\nstrVtxsObjectPath=a.vtx\nnPosType=4\n"
             "strFullPathFile=b.pth\n",
             psl));
    EXPECT_EQ(psl.shapeFile, L"a.vtx");
    EXPECT_EQ(psl.pathFile, L"b.pth");
}

TEST_F(PslTest, VersionsDiffer) {
    for (int version = 1; version <= 4; ++version) {
        SCOPED_TRACE(version);
        PSL psl;
        ASSERT_TRUE(Read("[ParticleSystem " + std::to_string(version) +
                             ".00]\nfGravityMin=10\nfGravityMax=30\nfRadialAccMin=1\n"
                             "fRadialAccMax=5\nfTangAccMin=2\nfTangAccMax=8\nfSpinRandom=7\n"
                             "nParticleRandAngle=1\nnColNum=4\nBlendMode=d3dtop_add\n"
                             "TextureNum=2\nTexture1=a.tga\n",
                         psl));
        // Version 1 gives a lowest and a highest value, and the middle is kept: (10 + 30) / 2 =
        // 20, (1 + 5) / 2 = 3 and (2 + 8) / 2 = 5. Later versions ignore these keys and leave 0.
        EXPECT_EQ(psl.gravity.value, version == 1 ? 20 : 0);
        EXPECT_EQ(psl.radial.value, version == 1 ? 3 : 0);
        EXPECT_EQ(psl.tangential.value, version == 1 ? 5 : 0);
        // The random spin counts from version 3 on, and the columns only in version 4; before that
        // they keep 0 and 1.
        EXPECT_EQ(psl.spin.random, version <= 2 ? 0 : 7);
        EXPECT_EQ(psl.columns, version == 4 ? 4 : 1);
        EXPECT_EQ(psl.colourBlend, VKTOP_ADD);
        // TextureNum sets the length of the list, so the texture without a name stays as an empty
        // entry and a.tga keeps index 1.
        EXPECT_EQ(psl.textures, (std::vector<std::wstring>{L"", L"a.tga"}));
    }
}

TEST(ParticlePath, ReadsEveryVersionAndSamplesTheCurve) {
    struct Case {
        int version, length;
        float distance;
        size_t points;
    };
    // The number of points is the length divided by the distance, rounded up: 84 / 8 = 10.5 gives
    // 11, and 80 / 3 gives 27. A curve without length gives none. The longest one would give over
    // 700 million, but the result stops at 65537.
    for (const auto& [version, length, distance, points] :
         std::vector<Case>{{1, 80, 8, 10},
                           {2, 84, 8, 11},
                           {3, 80, 3, 27},
                           {3, 0, 8, 0},
                           {3, INT_MAX, 3, 65537}}) {
        CPslPathObject path, again;
        ASSERT_TRUE(path.LoadFromMem(pathOfVersion(version, {length, 0})));
        XBuffer written;
        ASSERT_TRUE(path.SaveToMem(written));
        ASSERT_TRUE(again.LoadFromMem(written));
        // The third tag is there from version 3 on; a path from an older file has 0 after being
        // saved and read again.
        EXPECT_EQ(again.keyPoints[1].thirdTag, version >= 3 ? 3 : 0);
        EXPECT_EQ(again.Sample(distance).size(), points) << version << ' ' << length;
    }
    CPslPathObject path;
    const XBuffer whole = pathOfVersion(3, {80, 0});
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_FALSE(path.LoadFromMem(whole.constbegin(), size)) << size;
    EXPECT_FALSE(path.LoadFromMem(pathOfVersion(3, {80, 0}, -1)));

    // A fresh object keeps anything left by the refused loads out of the straight path.
    path = {};
    path.isStraight = true;
    path.keyPoints.resize(2);
    path.keyPoints[1].position = {80, 5};
    XBuffer straight;
    path.SaveToMem(straight);
    CPslPathObject read;
    ASSERT_TRUE(read.LoadFromMem(straight));
    // A straight path returns its key points and ignores the distance: two points here, where a
    // curve 80 long gave ten. The first is the default position of a key point.
    EXPECT_EQ(read.Sample(8), (std::vector<CPOINT>{{0, 0}, {80, 5}}));
}

// The angles lead back along the path, clockwise from straight up. The y of a path points up.
TEST(ParticlePath, HasADirectionAtEachPoint) {
    const PSL::Path path =
        ComputePathAngle({{0, 0}, {1, 0}, {2, 0}, {2, 0}, {2, 30}, {-8, 30}, {-8, 0}, {-9, 0}});
    // Each angle looks from the next point back to this one. From (2, 30) the path goes on to (-8,
    // 30), so back is to the right, which is 90. The repeated point (2, 0) has no direction and
    // keeps the 270 before it, and the last point takes the angle of the one before.
    const float angles[] = {270, 270, 270, 180, 90, 0, 90, 90};
    ASSERT_EQ(path.size(), std::size(angles));
    for (size_t i = 0; i < path.size(); ++i) EXPECT_NEAR(path[i].angle, angles[i], 0.01) << i;
    EXPECT_EQ(path[5].place.x, -8);
    EXPECT_EQ(path[5].place.y, 30);
    // The step from the first point alone would give 270. The second step goes up, so back is
    // down, 180, and the first and last points take that as well.
    for (const PSL::PathPoint& point : ComputePathAngle({{0, 0}, {9, 0}, {9, 5}}))
        EXPECT_NEAR(point.angle, 180, 0.01) << "the first point has the angle of the second";
    for (const PSL::PathPoint& point : ComputePathAngle({{0, 0}, {9, 0}}))
        EXPECT_EQ(point.angle, 0) << "two points are too few";
}

TEST(ParticleShapes, ReadsEveryVersion) {
    for (int version = 1; version <= 4; ++version) {
        SCOPED_TRACE(version);
        PSVertexsObject shapes, again;
        const XBuffer whole = shapesOfVersion(version);
        ASSERT_TRUE(shapes.LoadFromMem(whole));
        XBuffer written;
        ASSERT_TRUE(shapes.SaveToMem(written));
        ASSERT_TRUE(again.LoadFromMem(written));
        ASSERT_EQ(again.shapes.size(), 2u);
        // One row for each version, found by version - 1. Versions 2 and 3 share a header, and
        // only version 4 fills the last number.
        const std::array<int32_t, 4> headers[] = {
            {1, 0, 0, 0}, {0, 1, 2, 0}, {0, 1, 2, 0}, {0, 1, 2, 3}};
        EXPECT_EQ(again.header, headers[version - 1]);
        EXPECT_EQ(again.shapes[1].centre.x, 0.75f);
        EXPECT_EQ(again.shapes[1].vertices[2].y, 1);
        // The object already holds a good load here, and a shortened file must still be refused.
        for (size_t size = 0; size < whole.size(); ++size)
            EXPECT_FALSE(shapes.LoadFromMem(whole.constbegin(), size)) << size;
    }
}

TEST(ParticleFiles, ThoseOfEditorsAreWrittenAsTheyAreRead) {
    // Taking the base class lets one check serve the three kinds of file. A failed ASSERT inside
    // it ends only the check and not the test, so the test goes on to look at the object.
    const auto check = [](PObject& object, const XBuffer& whole) {
        for (size_t size = 0; size < whole.size(); ++size)
            EXPECT_FALSE(object.LoadFromMem(whole.constbegin(), size)) << size;
        XBuffer written;
        ASSERT_TRUE(object.LoadFromMem(whole) && object.SaveToMem(written));
        // Both ends are passed, so a difference in length fails as well as a difference in bytes.
        EXPECT_TRUE(std::equal(whole.constbegin(), whole.constend(), written.constbegin(),
                               written.constend()));
    };
    XOStream way, emitter, group;
    way(3, 1, 0, 2, CPOINT{1, 2}, CPOINT{3, 4});
    CPslPathObject path;
    check(path, way.buffer());
    EXPECT_EQ(path.points, (std::vector<CPOINT>{{1, 2}, {3, 4}}));

    emitter(1, 0.5f, 10.f, 20.f, 30.f, 1, CRECT{1, 2, 3, 4}, 0, 1, CRECT{5, 6, 7, 8});
    CPsParamObject parameters;
    check(parameters, emitter.buffer());
    EXPECT_EQ(parameters.rectWidth, 20);
    // The end of the line comes from the last two numbers of the second rectangle, 7 and 8. Using
    // at makes an empty list throw instead of being read out of bounds.
    EXPECT_EQ(parameters.reflectLines.at(0).to, (CPOINT{7, 8}));

    // The 8 is the size of the name in bytes: two characters of four bytes each. The braces make
    // the letter an int, so it is written as wide as the character after it.
    group(1, 1, 8, int{'a'}, 0x1F525, 3, 4);
    pslgroupobject list;
    check(list, group.buffer());
    EXPECT_EQ(list.groups.at(0).name, L"a\U0001F525");
    EXPECT_EQ(list.groups.at(0).values[1], 4);
}

TEST(ParticlePath, ReadsAKeyPointFromCells) {
    // Cells are five characters wide and need no space between them: 1234567890 splits into 12345
    // and 67890, and "   -45" into -4 and the 5 that starts the next cell.
    const PSLValues values{{L"whole", L"1234567890    3   -45    6    7    8"}, {L"short", L"9"}};
    PATHPOINT point;
    EXPECT_FALSE(ReadProperty(values, L"none", point));
    ASSERT_TRUE(ReadProperty(values, L"whole", point));
    EXPECT_EQ(point.position, (CPOINT{12345, 67890}));
    EXPECT_EQ(point.tags, (CPOINT{3, -4}));
    EXPECT_EQ(point.outgoing, (CPOINT{7, 8}));
    // The same point is used again, so this also shows that cells missing from a short text become
    // 0 and do not keep the earlier 67890.
    ASSERT_TRUE(ReadProperty(values, L"short", point));
    EXPECT_EQ(point.position, (CPOINT{9, 0}));
    std::wstring cells = L"/1:0,,";
    ResetCell5Byte(cells);
    // Only the first five characters are cleaned: the slash, the colon and the first comma become
    // spaces, the digits stay, and the sixth character, a comma too, is left alone.
    EXPECT_EQ(cells, L" 1 0 ,");
}

}  // namespace
}  // namespace Vendrake
