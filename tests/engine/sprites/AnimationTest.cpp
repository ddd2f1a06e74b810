// Tests animation packs of old and new versions, and how animations are loaded and released.
#include <gtest/gtest.h>

#include "platform/Flaws.h"
#include "tests/engine/ResourceRoot.h"
#include "tests/engine/Stage.h"

namespace Vendrake {
namespace {

// Checks how directions map to stored pictures, how animation packs are read from bytes, and how
// animations are loaded, hit by the mouse and released. packOfVersion() writes the bytes of a
// small pack, which the first pack tests parse directly and AnimationTest saves as a file. There,
// reading the pack and loading its pictures are separate steps, and background work goes on only
// while files.OnUpdate() is called. Tests therefore call it until a state is reached or the
// background has dropped its reference.
TEST(AniInfo, LayoutsSayWhichPicturesStandForADirection) {
    struct Case {
        int layout, direction, stored;
        bool mirrored, tests;
    };
    // A stored direction of -1 means that there is no picture. Layout 5 stores the directions 0 to
    // 4 and mirrors the rest: direction 5 uses 8 - 5 = 3 and direction 7 uses 1. Layout 8 stores
    // one picture for direction 3 and mirrors it for 5, which TestDir nevertheless denies.
    // Directions outside 0 to 7 have none.
    for (const auto& [layout, direction, stored, mirrored, tests] :
         std::vector<Case>{{0, 0, -1, false, false},
                           {1, 6, 0, false, true},
                           {2, 7, 7, false, true},
                           {3, 5, 2, false, true},
                           {3, 0, -1, false, false},
                           {4, 5, 2, false, true},
                           {5, 4, 4, false, true},
                           {5, 5, 3, true, true},
                           {5, 7, 1, true, true},
                           {6, 0, 0, false, true},
                           {7, 7, 1, false, true},
                           {8, 3, 0, false, true},
                           {8, 5, 0, true, false},
                           {9, 0, -1, false, false},
                           {2, 8, -1, false, false},
                           {2, -1, -1, false, false}}) {
        AniInfo info;
        info.layout = layout;
        EXPECT_EQ(info.StoredDirection(direction), stored) << layout << ' ' << direction;
        EXPECT_EQ(info.IsMirrored(direction), mirrored) << layout << ' ' << direction;
        EXPECT_EQ(info.TestDir(direction), tests) << layout << ' ' << direction;
    }
}

// Returns the file of an animation pack with two pictures. By default, they are two frames for the
// direction DIR_DOWN_RIGHT.
XBuffer packOfVersion(int version, int layout = 8, int parts = 1, int frames = 2) {
    // The versions differ in what surrounds the common fields. Version 10 puts its origin first
    // and has two further points of 99, 99, which readers must skip. Version 11 has no origin,
    // later ones put it behind the two base points, and version 14 adds outlines. Two pictures are
    // written whatever `parts` and `frames` say, so a caller can claim more than there are.
    XOStream to;
    to << version;
    for (int number : {1, 21, 0, 1000, parts, frames, layout, 8, 2, 7}) to << number;
    if (version == 10) to << CPOINT{3, 4};
    to << CPOINT{-20, 1};
    if (version == 10) to << CPOINT{99, 99};
    to << CPOINT{20, 2};
    if (version == 10) to << CPOINT{99, 99};
    if (version >= 12) to << CPOINT{5, 6};
    to << CRECT{-8, -30, 8, 0};
    for (const wchar_t* picture : {L"/a.tga", L"/b.tga"}) {
        to << CRECT{-5, -10, 5, 0} << std::wstring(picture) << FRECT{0, 0, 1, 1};
        if (version >= 14) to << std::vector<CPOINT>{{1, 1}, {9, 1}, {5, 9}};
    }
    return to.buffer();
}

TEST(PAniPack, ReadsEveryVersion) {
    const std::vector<CPOINT> whole{{0, 0}, {9, 0}, {9, 9}, {0, 9}};
    struct Case {
        int version;
        CPOINT origin;
        CRECT place;
        std::vector<CPOINT> outline;
    };
    // In version 10 the places still include the origin, which loading subtracts: -5 - 3 = -8 and
    // -10 - 4 = -14. Before version 14 the outline is the whole picture, whose 10 pixels run from
    // 0 to 9.
    for (const auto& [version, origin, place, outline] :
         std::vector<Case>{{10, {3, 4}, {-8, -14, 2, -4}, whole},
                           {11, {0, 0}, {-5, -10, 5, 0}, whole},
                           {12, {5, 6}, {-5, -10, 5, 0}, whole},
                           {13, {5, 6}, {-5, -10, 5, 0}, whole},
                           {14, {5, 6}, {-5, -10, 5, 0}, {{1, 1}, {9, 1}, {5, 9}}}}) {
        SCOPED_TRACE(version);
        PAniPack stored;
        ASSERT_TRUE(stored.LoadFromMem(packOfVersion(version)));
        XBuffer written;
        // Saving and loading once more shows that the converted places are not converted a second
        // time.
        ASSERT_TRUE(stored.SaveToMem(written));
        PAniPack pack;
        ASSERT_TRUE(pack.LoadFromMem(written)) << "as the newest version";
        EXPECT_EQ(pack.playTime, 1000);
        EXPECT_EQ(pack.baseLeft, (CPOINT{-20, 1}));
        EXPECT_EQ(pack.baseRight, (CPOINT{20, 2}));
        EXPECT_EQ(pack.origin, origin);
        ASSERT_EQ(pack.sections.size(), 2u);
        EXPECT_EQ(pack.sections[1].picture, L"/b.tga");
        EXPECT_EQ(pack.sections[1].place, place);
        EXPECT_EQ(pack.sections[1].outline, outline);
    }
}

TEST(PAniPack, RefusesWhatTheBytesCannotHold) {
    PAniPack pack;
    EXPECT_FALSE(pack.LoadFromMem(packOfVersion(9)));
    const XBuffer whole = packOfVersion(14);
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_FALSE(pack.LoadFromMem(whole.constbegin(), size)) << size;
    constexpr int Huge = 0x7FFFFFFF;
    // The counts must be checked before they are multiplied. In 32 bits, Huge * Huge would wrap to
    // 1 and (1 << 30) * 4 to 0, while -1 * -2 gives 2, just the number of pictures in the file.
    EXPECT_FALSE(pack.LoadFromMem(packOfVersion(14, 8, Huge, Huge)));
    EXPECT_FALSE(pack.LoadFromMem(packOfVersion(14, 2, 1 << 30, 1 << 2)));
    EXPECT_FALSE(pack.LoadFromMem(packOfVersion(14, 8, -1, -2)));
    // Layout 9 stores no direction, so it needs no pictures, and the huge counts are set to 0
    // instead of being refused.
    ASSERT_TRUE(pack.LoadFromMem(packOfVersion(14, 9, Huge, Huge)));
    EXPECT_EQ(pack.parts, 0) << "nobody counts to such a number of pictures that are not there";
}

TEST(PAniPack, LimitsPlacesSoThatSumsCannotOverflow) {
    // Far fits into an int, but the width of a box from -Far to Far would be 4'000'000'000 and
    // does not. Limited to 1 << 24, such sums stay small.
    constexpr int Far = 2'000'000'000, Farthest = 1 << 24;
    PAniPack stored;
    stored.layout = stored.parts = stored.frames = 1;
    stored.baseLeft = stored.baseRight = stored.origin = {-Far, Far};
    stored.box = {-Far, -Far, Far, Far};
    stored.sections = {{stored.box, L"/a.tga", {}, {{Far, -Far}}}};
    XBuffer written;
    ASSERT_TRUE(stored.SaveToMem(written));
    PAniPack pack;
    ASSERT_TRUE(pack.LoadFromMem(written));
    for (const CPOINT& point : {pack.baseLeft, pack.baseRight, pack.origin})
        EXPECT_EQ(point, (CPOINT{-Farthest, Farthest}));
    for (const CRECT& area : {pack.box, pack.sections.at(0).place})
        EXPECT_EQ(area, (CRECT{-Farthest, -Farthest, Farthest, Farthest}));
    EXPECT_EQ(pack.sections[0].outline.at(0), (CPOINT{Farthest, -Farthest}));
}

class AnimationTest : public Stage {
protected:
    // The pictures of a pack lie in a folder with its name, so /a.tga in walk.vpk is
    // sprite/walk/a.tga. Their contents, a and b, let a test tell which one the renderer got.
    AnimationTest() {
        Save("sprite/walk.vpk", packOfVersion(14));
        WriteDisk("sprite/walk/a.tga", "a");
        WriteDisk("sprite/walk/b.tga", "b");
    }
    // Returns only once the state is reached, so a state that never comes would keep the test
    // waiting.
    void waitFor(const XAni& ani, XAni::State state) {
        while (ani.GetState() != state) files.OnUpdate();
    }
    const std::wstring walk = L"/sprite/walk.vpk";
};

TEST_F(AnimationTest, LoadsAtOnceOrInTheBackground) {
    AniRef user(walk);
    const auto ani = user.Get(animations, true);
    EXPECT_EQ(ani->GetState(), XAni::ANI_READING);
    // Asking again without waiting in the background finishes the reading at once, for the same
    // animation.
    EXPECT_EQ(user.Get(animations, false), ani);
    EXPECT_EQ(ani->GetState(), XAni::ANI_READ) << "whoever cannot wait need not";
    animations.AsyncLoadAni(ani);
    waitFor(*ani, XAni::ANI_LOADED);
    EXPECT_EQ(renderer.pictures.size(), 2u);
    EXPECT_EQ(renderer.pictures.at(ani->GetPic(DIR_DOWN_LEFT, 1, 0)->picture->handle), "b");
    EXPECT_EQ(ani->GetPic(DIR_DOWN, 1, 0), nullptr);
    // The pack has the frames 0 and 1 and the single part 0, so these lie just outside on either
    // side.
    for (const auto& [frame, part] : {std::pair{2, 0}, {-1, 0}, {0, 1}, {0, -1}})
        EXPECT_EQ(ani->GetPic(DIR_DOWN_RIGHT, frame, part), nullptr) << frame << ' ' << part;
}

TEST_F(AnimationTest, PicturesLoadedAtOnceAreNotLoadedAgainByTheBackground) {
    const auto ani = animations.GetAni(walk, false);
    // The background load is started first and overtaken by the direct one. A third reference
    // belongs to the background, so when the count is back at 2 its work is over, and it must not
    // have added pictures.
    animations.AsyncLoadAni(ani);
    EXPECT_TRUE(animations.SyncLoadAni(*ani));
    EXPECT_EQ(ani->GetState(), XAni::ANI_LOADED);
    while (ani.use_count() > 2) files.OnUpdate();
    EXPECT_EQ(renderer.pictures.size(), 2u);
}

TEST_F(AnimationTest, WithoutOnePictureThereIsNone) {
    std::filesystem::remove(root / "sprite/walk/b.tga");
    const auto ani = animations.GetAni(walk, false);
    animations.AsyncLoadAni(ani);
    // The picture a can be read, but an animation with gaps is not kept, so a is not left in the
    // renderer either.
    waitFor(*ani, XAni::ANI_EMPTY);
    EXPECT_TRUE(renderer.pictures.empty());
}

TEST_F(AnimationTest, WhatIsMissingOrBrokenShowsTheErrorAnimation) {
    WriteDisk("sprite/broken.vpk", "no animation");
    platform::FlawWatcher flaws;
    const auto broken = animations.GetAni(L"/sprite/broken.vpk", false);
    animations.SyncLoadAni(*broken);
    EXPECT_EQ(broken->GetState(), XAni::ANI_EMPTY);
    EXPECT_EQ(flaws.take().at(0).text, "the file /sprite/broken.vpk is damaged");
    // The error animation is saved only now, so the broken pack above had nothing to fall back on.
    // It replaces the missing pack, but its pictures are still looked for in the folder of the
    // path that was asked for.
    Save("error/error.vpk", packOfVersion(14));
    const auto ani = animations.GetAni(L"/sprite/run.vpk", true);
    waitFor(*ani, XAni::ANI_READ);
    EXPECT_EQ(ani->GetPic(DIR_DOWN_RIGHT, 0, 0)->picture->path, L"/sprite/run/a.tga");
    EXPECT_EQ(flaws.take().size(), 1u) << "what is missing is not called damaged too";
}

TEST_F(AnimationTest, WhatNobodyUsesIsForgotten) {
    AniRef user(walk);
    const auto load = [&] { animations.SyncLoadAni(*user.Get(animations)); };
    // Only the time passed to the collection moves on; `now`, the time of the last use, stays.
    const auto collectAfter = [&](int milliseconds) {
        animations.GarbageCollection(now + milliseconds);
        return renderer.pictures.size();
    };
    load();
    now += 100'000;
    load();
    // Counted from the first load this would be 120'000 milliseconds, so the pictures survive only
    // because the second load renewed the time.
    EXPECT_EQ(collectAfter(20'000), 2u) << "it was used again";
    auto held = user.Get(animations);
    EXPECT_EQ(collectAfter(400'000), 2u);
    const XWeakRef<XAni> watched = held;
    held.reset();
    // Pictures go after more than 20'000 milliseconds without use, the animation itself after more
    // than 300'000. Exactly at a limit they stay, and while somebody holds the animation nothing
    // goes.
    EXPECT_EQ(collectAfter(20'001), 0u);
    EXPECT_EQ(collectAfter(300'000), 0u);
    EXPECT_FALSE(watched.expired());
    collectAfter(300'001);
    EXPECT_TRUE(watched.expired());
    animations.SyncLoadAni(*animations.GetAni(walk, false));
    EXPECT_EQ(collectAfter(20'000), 2u) << "and found again";
}

TEST_F(AnimationTest, APathWithoutASlashLiesBelowTheDocuments) {
    const ResourceRoot documents;
    const XBuffer pack = packOfVersion(14);
    documents.write("own/walk.vpk", {pack.constbegin(), pack.constend()});
    const auto ani = animations.GetAni(L"own/walk.vpk", true);
    EXPECT_EQ(ani->GetState(), XAni::ANI_READ);
    EXPECT_FALSE(animations.SyncLoadAni(*ani)) << "its pictures are in no package";
}

TEST_F(AnimationTest, MayBeFreedWhileItsPicturesAreRead) {
    const auto ani = animations.GetAni(walk, false);
    animations.AsyncLoadAni(ani);
    // The first load is still under way when its pictures are freed and asked for again. Whatever
    // it brings must not be added to the second load, so there are 2 pictures and not 4.
    animations.FreeAniPic(*ani);
    animations.AsyncLoadAni(ani);
    while (ani.use_count() > 2) files.OnUpdate();
    EXPECT_EQ(ani->GetState(), XAni::ANI_LOADED);
    EXPECT_EQ(renderer.pictures.size(), 2u);
    animations.Destroy();
    EXPECT_TRUE(renderer.pictures.empty());
    EXPECT_EQ(ani->GetPic(DIR_DOWN_RIGHT, 0, 0), nullptr);
    EXPECT_TRUE(animations.GetAni(walk, false)->GetPic(DIR_DOWN_RIGHT, 0, 0)) << "read anew";
}

TEST_F(AnimationTest, ASectionIsReplacedOnlyInADirectionThatIsStored) {
    const auto ani = animations.GetAni(walk, false);
    // 0x28 has the bits 3 and 5 set, for the stored direction and its mirror image.
    EXPECT_EQ(ani->GetDirMask(), 0x28);
    XAni::XPic section;
    section.outline = VKPolygon({{0, 0}, {9, 0}, {9, 9}, {0, 9}});
    // DIR_DOWN_LEFT only borrows the pictures of DIR_DOWN_RIGHT, so it cannot be replaced on its
    // own. It does show a section replaced there, and unmirrored: mirrored, the square would lie
    // at x from -9 to 0 and miss 5.
    EXPECT_FALSE(ani->SetPic(DIR_DOWN_LEFT, 0, 0, section));
    EXPECT_FALSE(ani->SetPic(DIR_DOWN_RIGHT, 2, 0, section));
    EXPECT_TRUE(ani->SetPic(DIR_DOWN_RIGHT, 0, 0, section));
    EXPECT_TRUE(ani->TestPoint(DIR_DOWN_LEFT, 0, {5, 5}, MOUSE_TEST_OUTLINE)) << "not mirrored";
    EXPECT_FALSE(ani->TestPoint(DIR_DOWN_LEFT, 1, {5, 5}, MOUSE_TEST_OUTLINE)) << "another frame";
}

TEST_F(AnimationTest, IsHitWhereItsMirrorImageIsSeen) {
    PAniPack pack;
    pack.layout = 5;
    pack.parts = pack.frames = 1;
    for (int direction = 0; direction < 5; ++direction)
        pack.sections.push_back(
            {{2, -20, 12, 0}, L"/a.tga", {0, 0, 1, 1}, {{0, 0}, {10, 0}, {10, 20}, {0, 20}}});
    Save("sprite/turn.vpk", pack);
    const auto ani = animations.GetAni(L"/sprite/turn.vpk", false);
    // The place runs from x = 2 to 12, and mirrored from -12 to -2. So 7 is hit only on the right
    // and -7 only on the left. No picture is loaded yet, as the outline comes from the pack.
    for (const auto& [direction, side] : {std::pair{DIR_RIGHT, 1}, {DIR_LEFT, -1}}) {
        EXPECT_TRUE(ani->TestPoint(direction, 0, {side * 7, -5}, MOUSE_TEST_OUTLINE)) << side;
        EXPECT_FALSE(ani->TestPoint(direction, 0, {side * -7, -5}, MOUSE_TEST_OUTLINE)) << side;
    }
    WriteDisk("sprite/turn/a.tga", "a");
    animations.AsyncLoadAni(ani);
    waitFor(*ani, XAni::ANI_LOADED);
    EXPECT_EQ(renderer.pictures.size(), 1u) << "the same for all directions";
}

TEST_F(AnimationTest, IsHitWithinItsOutline) {
    const auto ani = animations.GetAni(walk, false);
    const auto isHit = [&](int direction, CPOINT point, VKMOUSE_TEST_MODE mode) {
        return ani->TestPoint(direction, 0, point, mode);
    };
    // The outline is relative to the corner of the place at -5, -10. The point -2, -8 becomes 3, 2
    // and lies in the triangle; -4, -2 becomes 1, 8, where the triangle is already narrow, and
    // misses it.
    EXPECT_TRUE(isHit(DIR_DOWN_RIGHT, {-2, -8}, MOUSE_TEST_OUTLINE));
    EXPECT_FALSE(isHit(DIR_DOWN_RIGHT, {-4, -2}, MOUSE_TEST_OUTLINE)) << "in a corner";
    EXPECT_FALSE(isHit(DIR_DOWN_RIGHT, {-2, -8}, MOUSE_TEST_ALPHA));
    EXPECT_FALSE(isHit(DIR_DOWN, {-2, -8}, MOUSE_TEST_OUTLINE));
}

}  // namespace
}  // namespace Vendrake
