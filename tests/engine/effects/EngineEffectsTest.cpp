// Effects that the game shows at places on the screen instead of in the world.
#include "engine/effects/EngineEffects.h"

#include "tests/engine/effects/EffectStage.h"

namespace Vendrake {
namespace {

// Checks the owner of effects that are drawn straight on the screen. Create() hands out plain
// pointers, Update() moves all effects on, and Release() stops one at once but deletes it only in
// the next Update(), so that listeners may release effects while they are being told something.
// Hold() keeps files in memory apart from any effect, until Release() with their name or Clear().
class EngineEffectsTest : public EffectStage {
protected:
    EngineEffectsTest() {
        MakeAnimation("burn");
        // Far from the origin, so that a picture moved with the world would have its left edge at
        // -1005 instead of -5.
        view = {1000, 1000, 2000, 2000};
    }
    std::string Shown(IEffect* effect) {
        return Drawn([&] { shown.Draw(effect); });
    }
    EngineEffects shown{*this};
};

TEST_F(EngineEffectsTest, PlayUntilTheyAreReleased) {
    IEffect* effect = shown.Create(L"ani/burn", false);
    Listener listener;
    effect->AddNotify(&listener);
    shown.Update(0);
    shown.Update(500);
    EXPECT_EQ(Shown(effect), "burn1 ") << "in its second pass";
    EXPECT_EQ(renderer.drawn.front().place.left, -5) << "it does not move with the world";
    shown.Release(effect);
    EXPECT_EQ(listener.take(), "end stop ") << "it lives until the next update";
    EXPECT_EQ(Shown(effect), "");
    shown.Update(1);
    EXPECT_EQ(listener.take(), "delete ");
    EXPECT_EQ(Shown(effect), "") << "a pointer to what is gone";
    shown.Release(effect);
    shown.Draw(nullptr);
}

TEST_F(EngineEffectsTest, WhatCannotBeShownIsNoEffect) {
    EXPECT_EQ(shown.Create(L"geffect/missing", true), nullptr);
    EXPECT_EQ(shown.Create(L"ani/missing", true), nullptr);
}

TEST_F(EngineEffectsTest, ListenersMayMakeAndReleaseEffects) {
    struct Replacer : Listener {
        // Runs inside Update(), so both the release and the creation change the collection that is
        // being updated.
        void OnEnd(IEffect* effect) override {
            shown->Release(effect);
            next = shown->Create(L"ani/burn", false);
            next->AddNotify(this);
        }
        EngineEffects* shown;
        IEffect* next = nullptr;
    } replacer;
    replacer.shown = &shown;
    IEffect* first = shown.Create(L"ani/burn", false);
    first->AddNotify(&replacer);
    for (int i = 0; i < 20; ++i) shown.Update(200);
    // The newest effect may have been made in the last round. It needs an update of its own before
    // it shows anything.
    shown.Update(0);
    EXPECT_NE(Shown(replacer.next), "");
    EXPECT_EQ(replacer.take().substr(0, 12), "stop delete ");
    shown.Clear();
}

TEST_F(EngineEffectsTest, HeldFilesStayInMemory) {
    EXPECT_FALSE(shown.Hold(L"geffect/missing"));
    EXPECT_TRUE(shown.Hold(L"ani/burn"));
    EXPECT_TRUE(shown.Hold(L"ani/burn"));
    animations.GarbageCollection(now + 400'000);
    EXPECT_EQ(renderer.pictures.size(), 4u);
    shown.Release(L"ani/burn");
    shown.Release(L"ani/burn");
    animations.GarbageCollection(now + 400'000);
    EXPECT_TRUE(renderer.pictures.empty());
    EXPECT_TRUE(shown.Hold(L"ani/burn"));
    // Clear() ends holds as well, not just effects.
    shown.Clear();
    animations.GarbageCollection(now + 400'000);
    EXPECT_TRUE(renderer.pictures.empty());
}

}  // namespace
}  // namespace Vendrake
